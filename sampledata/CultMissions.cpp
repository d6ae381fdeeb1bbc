// Missions against the Faithful.

#include "MissionTexts.h"

namespace
{

// A line of nothing but two asterisks divides a text into parts. The first part is the opening,
// and after it come pairs: a long version and a short one that says the same in a sentence or two.
// The number of parts is therefore odd: nine in the first two rows, five in "cstrong" and seven in
// the others. Whoever adds a version has to add both halves, and there is no divider after the
// last part. In "objFOURf", *1 stands where a person's name belongs; it may begin a line and is
// not a divider.
constexpr MissionText TEXTS[] = {
    // Read for people and, when they have changed, for Initiates.
    {"objectives faithful general",
        R"(They have gathered there, and they know that we are coming. Leave none of them standing.
**
They walk about in small groups, and one group is easier than two. So take them one after the other, and look
behind you in between. People still live there. Mind the windows.
**
They walk in small groups. Leave none of them standing.
**
Somebody on the third floor has counted them for us all week. There are fewer than it sounds like, and they never
stay in one place. Get behind a wall when they come, look for those who don't, and go on until the last one is down.
**
Look for those who don't come to you. It ends with the last one.
**
Yesterday a friend of ours went over to ask for some quiet. We have his hat. There is nobody left to talk to, so
don't. Stay together: they do.
**
Stay together, and leave none of them alive.
**
You needn't hold the street, and you needn't search the houses. Only those who have gathered there count, but all
of them do. When only a few are left, your map shows round which corner they stand.
**
All of them count, and nothing else does. Your map shows the last few.)"},

    {"objectives faithful deacon",
        R"(A deacon preaches to a street that has stopped laughing. When the deacon falls, it is over.
**
The deacon stays in one place, with five around who would rather die than move. The others walk about and come to
the sound of a shot. Do it quietly for as long as you can. Then do it quickly.
**
The deacon stays in one place, with five guards. The others needn't die.
**
We know the voice: it used to sell insurance on the wireless. Now it sells something else, and people buy.
Nobody but the deacon has to die, though some will insist.
**
Only the deacon has to fall.
**
Look for six who stand together: one of them gives the orders. Look from afar before anybody fires. A grenade in
the middle of six saves a lot of talk. There are patrols in the streets around.
**
Look for six who stand together. The deacon is one of them.
**
After the sermon they mean to go from door to door. We would like it to be a short sermon. Go around the patrols
rather than through them, and save your magazines for the guard.
**
Go around the patrols. The deacon's guard is work enough.)"},

    {"objFOURf",
        R"(One of the Faithful hunts alone and has asked for us by name. Be the first to find the other.
**
*1, it is you he wants. He is alone, and he has time. Keep to the walls, stop often, and look round before you
cross a street. Whatever else is out there, only he counts.
**
Find the hunter before he finds you. Nobody else counts.
**
He has written to us. The spelling is poor, but the name is right: *1. He expects somebody who comes running.
So walk.
**
Walk, don't run. Only the hunter has to die.
**
Three of our people went home through these streets and were not seen again. He keeps their keys on a string.
*1 is next on his list. We have a list, too.
**
One man hunts here. See him first.)"},

    {"objFOURl",
        R"(The Faithful have raised a totem, and every night more of them kneel before it. Bring it down.
**
Bullets will do, but a charge is quicker. Its guards face the totem, not the street. When it falls, others set out
for the place where you came in. Be gone by then, or be ready.
**
Destroy the totem. Its guards look at it, not at you.
**
From across the street it looks like a joke. Then one notices that nobody has gone to work for a week. Come from
behind and get close before anybody fires: those who pray don't look round.
**
Come from behind, and destroy the totem.
**
A woman on the corner has written down for us when they pray. They always pray. So don't wait for a pause. Choose
a side, fire at the totem, and leave when it lies there. The rest of them will be on their way.
**
Only the totem counts. Leave as soon as it lies.)"},

    {"objFOURmfaith", R"(Cultists hold a street, and the people in it.
**
Leave no cultist standing. They walk in threes and fours and come to the sound of a shot. Some tenants have found
guns. They are on your side, mostly.
**
Leave no cultist standing. Tenants with guns are friends.
**
They took the shops first, then the stairs, then the names of all who said no. Fight them one group at a time,
until there is none left. And see whom you aim at: not everybody who runs is running at you.
**
Leave no cultist standing. Many who run are only running away.
**
Ten tenants have had enough. They have guns and no idea, and they won't wait for you. If you hear shots, go there
first: where the tenants are, the cultists are, too. Every one of them has to go.
**
Go where the shots are. Every cultist has to go.)"},

    {"objFOURn",
        R"(The Faithful have got hold of an armoured car, but not of a driver. Destroy it before they find one.
**
It stands still, and its gun is silent. Those around it are not. Bring something that explodes, or plenty of
magazines and a good wall to stand behind.
**
Destroy the armoured car. It can't shoot, but its guards can.
**
The army left it there with a full tank, and would rather not have that in writing. You needn't clear the street.
Destroy the car, and go home before anybody counts the dents.
**
Only the car has to be destroyed.
**
Once they can drive it, the first thing that they will drive through is our front door. They keep close to it, so
a grenade that bursts beside it does two jobs.
**
They keep close to the car. A good throw does two jobs.)"},

    {"objFOURp",
        R"(Down there, something is being pumped into the city's water. Destroy the pumps, and whoever runs them.
**
There are about a dozen pumps, and they burst: shoot from a few steps away. Don't leave a cultist behind in some side
tunnel, either: it only ends when the last one is down, too. Shots carry far down there. So do screams.
**
Destroy every pump, and every cultist.
**
Since March the water has tasted of pennies. The waterworks said that it was our teeth. About a dozen pumps are at
it, and the Faithful walk from one to the next. Both have to go. Stand back when a pump bursts, and don't drink
anything.
**
No pump and no cultist may be left.
**
The man who gave us the plan of the tunnels hasn't been down since 1911. So trust your eyes. Go through every
tunnel, stay in sight of each other, and finish those who mind the pumps, then the pumps, from a few steps away.
**
Go through every tunnel: pumps and cultists, all of them.)"},

    {"objFOURr",
        R"(What the Faithful have stolen lies hidden in bins and cupboards. Search those that flicker on your map.
**
Whoever has an arm in a bin sees nothing else. So let one search and the others watch. The Faithful know what they
have hidden there, and they come to look.
**
One searches, the others watch. Every one that flickers on the map counts.
**
It is medicine, mostly, and it belongs to people who need it by Friday. A boy with a bad cough has seen where they
put it. Go to every bin that he has marked, and don't stay for a fight that you can walk away from.
**
Search all that flicker on the map. You needn't win the fights.
**
The dustmen have not come since April, so nobody looks into a bin any more. That was clever of them. Work your way
along the street, and keep a wall between you and the crossings.
**
Search all that flicker on the map.)"},

    {"objTWOb", R"(Their van is loaded and ready to leave. Destroy it where it stands.
**
Two groups of three stand beside it, and others walk about. Shoot at the van from afar, or throw something under
it. What is inside must not come out, so don't be curious.
**
Destroy the van. Two groups stand beside it.
**
It says "Laundry" on the side. The laundry burned down in March. You have no business with those who guard it,
unless they have some with you. When the van burns, go home.
**
Only the van counts. When it burns, go home.
**
Another van like this one went to Southgate last week, and now Southgate doesn't answer. This one must not leave.
The guards stay close to it. That was their idea, not ours.
**
The guards stay close to the van. Blow it up beside them.)"},

    {"cstrong",
        R"(From here the Faithful attack our houses. Destroy what they have gathered there, and leave none of them.
**
You will know it when you see it: a van, a totem, an armoured car or a heap of crates, and guards beside it. A
deacon is there, too. They all come as soon as they hear you: wait for them behind a corner. It ends when all of it is
gone, and all of them.
**
Destroy what is guarded. Then leave none of them standing.
**
They have been to see us often enough. This time we call on them, and they don't expect it. Finish the guards first
and what they guard after that. Then go through the streets until nobody answers.
**
Guards, then what they guard, then everybody else.)"},
};

} // namespace

// Nothing is copied: the span points at a constant table that lasts as long as the program. The
// first row must suit two kinds of enemy, so it only says "they" and never names the Faithful,
// although its own name does. The other rows are free to speak of cultists, deacons and totems.
// What a text promises, such as five guards around the deacon or about a dozen pumps, is wording
// only and isn't tied to any number here, so it has to be kept in step by hand.
std::span<const MissionText> CultMissions()
{
    // The array gives the span its length, ten rows at present. Each text begins directly behind
    // the opening parenthesis, some on the line of the name and some on the next, which makes no
    // difference. A line break after the parenthesis would become part of the opening. Quotation
    // marks, as around "Laundry", need no escape in a raw string.
    return TEXTS;
}
