// Our own houses, what they need, and what it means to lose them.

#include "MissionTexts.h"

namespace
{

// Of a house that is attacked: the case, what to do in the first weeks and later, the sentence for the fight,
// and what is said when it is lost. Then the same once more for the last house of its kind.
constexpr MissionText TEXTS[] = {
    {"HQ", R"(They are inside one of our headquarters, and more are on the way. Hold it until none is left.
**
Some are in the rooms. The others don't wait until you are done with those: they come in waves, half a minute apart,
for three minutes at the most. Until then hold one room, with two people where they see a door, and reload whenever it
is quiet. Then look for the rest, in the rooms and around the house.

Our people are in there, too. Some have guns, and the cook has a pan.
**
It is the old story: some are inside, and the others come in waves, half a minute apart. They know the house by now.
So do you. Hold the doors while they come. Whoever is left then is in some room or outside, and you have to go and
look.

Our people are under the tables. Don't shoot through them.
**
Hold the doors while they come. Then look for those who are left, inside and outside: it ends with the last of them.
**
The house is gone, and all that stood in it. We have others. They are farther away from everything.
**
They are inside our last headquarters. If it falls, nobody is left who could send you anywhere.
**
Some are inside. Hold the doors, for the others are coming already, in waves, half a minute apart, for three minutes at
the most. Then clear the rooms, and look around the house.

There is no other house to go to. So nobody goes.
**
It began in these rooms. Some of them are inside, and the others come in waves, half a minute apart, as always. Hold the
doors until the last wave, then clear the rooms.

There is no other house. So nobody goes.
**
Hold the doors while they come, then clear the rooms. This is our last house.
**
The last headquarters fell a little before four. Whoever could walk has left by the canal.

Somebody has taken the map from the wall, with all the moustaches. In another city there will be a wall for it. Here
it is over.)"},

    {"FCP", R"(The command post is under attack. Keep its machines running until the last attacker has fallen.
Take more medikits and magazines than usual.
**
They come for the machines, and shoot at whoever stands between. Stand between: when the last machine is broken, or the
last of you has fallen, the post is lost. Some are inside already, the others follow in waves, half a minute apart.

There are many of them. Press O and choose "Hold position" for all, kneel side by side, and bandage early.
**
They know by now what they have to break. See where the machines stand, and put somebody beside each before you go
hunting. Others come in waves, half a minute apart, for three minutes at the most.
**
Protect the machines, and leave none of the attackers alive.
**
The post is lost, and its machines with it. From now on the ways are longer, and there are more corners on them.
**
Our last command post is under attack. Without it no squad finds its way to anybody.
**
They want the machines. When the last one is broken, it is over for all of us, so stand between. Some are inside
already, and the others come in waves, half a minute apart.
**
Once more they want the machines, and once more you stand between. Put somebody beside each. They come in waves, half
a minute apart, for three minutes at the most. After that we sleep, in turns.
**
Protect the machines. This is our last post.
**
The last machine stopped at twenty to five, in the middle of a word. Since then the radio only hisses.

There are still people who would go out tonight. There is nobody left to tell them where. Here it is over.)"},

    {"lab", R"(They have come to the lab for what we keep there. Hold it until none of them is left. Take more
medikits and magazines than usual.
**
Some are in the rooms, and the others follow in waves, half a minute apart, for three minutes at the most. Watch the
doors until the last wave, then clear the house.

Those in white coats are ours. They have been told to lie down, and won't.
**
What we keep there has been calling for days, and now it is being fetched. Hold the doors against the waves, half a
minute apart, then clear the rooms.

Those in white coats are ours. Don't lean on the jars.
**
Hold the doors while they come, then clear the rooms. White coats are ours.
**
The lab has burned out. Soane has saved one notebook and the cat. Another lab will go on from there.
**
They are in our last laboratory. If we lose it, we shall never know what we are fighting.
**
Some are inside. Hold the doors first: the others come in waves, half a minute apart, for three minutes at the most.

All that we have learned stands on these shelves. Aim.
**
They want back what is theirs, and with it all that we have learned. Hold the doors, clear the rooms, and let nobody
carry anything out. They come in waves, half a minute apart.
**
Hold the doors while they come, then clear the rooms. This is our last lab.
**
The last laboratory is lost. There was an answer in it, half written down.

The brood will not ask the question again. Here it is over.)"},

    {"uplink",
        R"(The uplink is cut off, and nobody outside can hear us. Find it and carry it out, or we have lost.
**
It is small enough for one pair of hands. They have put it where they can look at it, and they won't leave it alone.
Whoever picks it up stays in the middle, and the others bring him home. If it stays there, so do we.
**
Find the uplink and carry it out. Without it all is lost.
**
The uplink is lost. For a while somebody outside will go on calling us, every evening at seven, and then less often.

The maps will be drawn without this city. Here it is over.)"},

    {"hqpickup", R"(A load has to leave the city. Leave nobody who could stop it.)"},

    {"hqsupply", R"(Our supplies come down beside a flare. Fetch them, before somebody else does.
**
The aircraft needs *1 seconds, and it doesn't circle twice. Clear the ground around the flare until then. When the
crate has landed and opened, take what was in it and leave. The Faithful like to unpack other people's things.
**
Wait by the flare for *1 seconds, take the load, and leave.)"},

    {"training", R"(Nobody dies here. Whoever falls gets up afterwards and makes the tea.
**
The yard is ours, the street is made of boards, and those who play the Faithful have been looking forward to it. They
come back until the time is up; if you have switched that off, it may end sooner, with the last of them. Try something
that you wouldn't dare to try outside.

Whoever isn't selected fights on his own, and runs from grenades and for cover. Press O and choose "Hold position" for
those who are to stay together.
**
Beat whoever comes, until the time is up or nobody is left.)"},
};

} // namespace

// Every entry is a key and one raw string whose parts are divided by lines of two stars; a blank
// line merely starts a new paragraph within a part. A part is known by its place, so a divider
// added or dropped shifts whatever follows it. HQ, FCP and lab have ten parts, five for an
// ordinary house and five for the last one. uplink has four, hqsupply and training have three and
// no words for a loss, and hqpickup has the case alone. In hqsupply *1 stands where the seconds
// belong, in the long text and in the short one.
std::span<const MissionText> HouseMissions()
{
    // The span takes its length from the array, seven entries now, so a new mission needs no count
    // to be changed. Nothing is copied: the span points into TEXTS, which lives as long as the
    // program. A table built inside this function would be gone by the time the caller reads it.
    return TEXTS;
}
