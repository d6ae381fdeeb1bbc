// The way to the Mind: nests, hives, and what lies behind their doors.

#include "MissionTexts.h"

namespace
{

// Each entry pairs a name with one raw string, in which a line of ** parts the pieces. The first
// piece sets the scene, and after it the pieces go in pairs: a long telling, then a short one of
// the same task. Seven names have three such pairs and so seven pieces, while "mind" has one pair
// and so three. A piece added or dropped alone would shift long and short against each other.
// Blank lines part nothing: the one before the supper belongs to its piece. Line breaks within the
// quotes are part of the text, and a bracket followed by a quotation mark would end it.
constexpr MissionText TEXTS[] = {
    {"Objpheromone", R"(The first nest keeps a heart that opens all the others. Find it and carry it out.
**
It lies in the open and beats, and they don't leave it alone. Clear the ground around it, let one of you pick it up,
and leave together. Whoever carries it will be followed.
**
Find the heart where they stand guard, and carry it out.
**
Soane says that to them it smells of home. To us it smells of drains. Go where they are thickest, take it, and don't
wait until they have thought about it.
**
The heart is where most of them are. Take it and go.
**
As long as this nest has its heart, we can only knock at the others. You needn't kill all that lives here. You need
two hands free and a way back.
**
You only need the heart, and a way back.)"},

    {"lair-entrance", R"(The nest is shut. A heart lies ready where you start: it opens the mouth.
**
One of you takes the heart in his hand, walks up to the mouth and holds it out. As soon as anybody is near, you have
*1 seconds, and then the mouth never opens again. So clear the way first. When it is open, all who can walk go in.
**
Hold the heart out to the mouth within *1 seconds, or it is lost.
**
It looks like a hole in the road that somebody has sewn up. It notices you from fourteen steps away, and *1 seconds
later it has closed for good, and we have lost it. Stay back until everybody is ready. What goes in does not come out
this way.
**
Keep fourteen steps away until all are ready. Then you have *1 seconds.
**
Fill your magazines, bandage what bleeds, and only then go near. From there on you have *1 seconds to hold the heart out
to the mouth, or you have come for nothing. Below there is nothing that we could send you.
**
Get ready first. Once you are near, the heart has *1 seconds.)"},

    {"lair-inside", R"(Below waits the Matriarch, who has borne all that lives here. The nest dies with her.
**
Her hall is shut until you have stepped on two plates, and until then they come out of the walls. Behind it, spread out,
keep away from the ground in front of her, and fire whatever you have.
**
Kill the Matriarch from far away. If she spits fire, stay behind cover.
**
Don't waste anything on the way down. All that crawls here is hers, and stops when she does. Her doors open when you
have stepped on both plates.
**
Step on both plates. Then go to the Matriarch: the rest stops with her.
**
Two plates open her hall. Behind them, she hardly notices who stands still. So let one of you bandage the wounded
while the others make a noise.
**
Kill the Matriarch. She hardly notices who stands still.)"},

    {"city-Umbilical",
        R"(Under this ground lies the way to the Mind. Leave nothing alive around it, and it opens.
**
When the last creature is dead, the ground opens. It lets one of you through, and whoever has gone waits on the other
side. Choose who it is before you see it.
**
Kill every creature. Then one of you goes through.
**
It looks like a scar, and it has a pulse. It stays shut as long as anything of theirs is alive here. Afterwards one of
you steps down into it. The others come home and don't talk much.
**
The way opens when no creature is left. One goes.
**
Four have to wait on the other side before it can end. Tonight it is one more. Clear the ground, say what has to be
said up here, and let that one go.
**
Clear the ground, and send one of you through.)"},

    {"hive-entrance",
        R"(The hive is shut, and it is awake. A heart lies ready where you start: it opens the mouth. Whoever gets down there
alone has lost.
**
Hold the heart out to the mouth. From fourteen steps away the hive notices you, and *1 seconds later it is too late.
So first clear the way, then go near, all together. Once it is open it stays open, until the last of you is down.
**
Hold the heart out to the mouth, within *1 seconds.
**
This was a nest once. It has grown down, and learned. It gives the heart *1 seconds from the moment you are near, and
not one more. Nobody down there is asleep, so go in with full magazines and a medikit each.
**
Go near when all are ready. Then the heart has *1 seconds.
**
The last squad that went up to such a mouth had forgotten the heart. It lies where you start. Take it in your hand, not
in your bag, and be at the mouth *1 seconds after they have smelt you.
**
Take the heart in your hand. You have *1 seconds.)"},

    {"hive-inside",
        R"(When only one of you is left, the mission is lost. In the deepest room stands a Tetrarch, and all that
lives here moves as it wishes.
**
Its door opens when all great eggs are gone, or both generators. Where the plague has a generator of its own, only that
one counts, whatever else bursts. Use pillars and corners: it only strikes at those whom it sees clearly.
**
All great eggs or both generators open its door; where there is plague, only the plague's own. Then kill the Tetrarch.
**
Its door is fed by all great eggs, or by both generators; where there is plague, by the plague generator alone. They
stand behind shields, and all of those fall when the brass generators of one room have burst. Then let the Tetrarch turn
its head: while it looks at one of you, it doesn't see the others.
**
Destroy all great eggs or both generators, with plague its generator alone. Then take the Tetrarch from two sides.
**
Don't try to clear every room. Its door opens with the last great egg, or with the second generator. Only where there is
plague do these change nothing: there it hangs on the plague generator. When the Tetrarch falls, it is over for all of
them.
**
The last great egg or the second generator opens its door. With plague, only the plague generator does.)"},

    {"hive portal",
        R"(When only one of you is left, the mission is lost. Where you come in, a field bars the way to a portal. It hangs on
the Tetrarch in the deepest room.
**
The Tetrarch's door opens when all great eggs are gone, or both generators. When it falls, the field falls, too, but the
others fight on. Then come back to the first hall. The portal has a room of its own behind it, and is guarded: fight
your way there, and go through together. You go on as you are.
**
All great eggs or both generators, then the Tetrarch. Then back to the first hall, and past the guards to the portal.
**
Save something for later: this hive is only the way to another place, and nobody will fetch you in between. The last
great egg or the second generator opens the Tetrarch's door, and its death opens the room behind the hall where you
began. There they still guard the portal, so bandage and reload before you go in.
**
Eggs or generators, the Tetrarch, and back to the first hall. Save something for the portal's guards, and for what
follows.
**
There is a draught in the first hall, and it smells of snow, or of leaves. It comes through a field that only the
Tetrarch's death takes away. Destroy all great eggs or both generators to get to it, and then remember the way back.
Behind the field is the portal's own room. Those who guard it don't care who has died, so be ready when you step in.
**
Destroy all great eggs or both generators, kill the Tetrarch, and go back to the draught. Its portal is guarded.)"},

    {"mind",
        R"(Behind the last door something thinks for all of them. It has known for a while that you would come.
**
There are four of you, and there is no other way out. As long as one still stands, nothing is lost. Two generators keep
the last door shut. Nothing that we have hurts the Mind, so save your magazines for whatever it sends, and go past it.
Where its halls end the ground is light. One of you has to step in there. It will call him back through all of them, and
he will go. See that he gets there alive, and then it is over. Don't listen to it.

Supper is on the stove.
**
Go past the Mind, and don't shoot at it. Where its halls end one of you has to step into the light. Then bring him back
to the Mind alive.)"},
};

} // namespace

// The tellings of one mission repeat the same conditions in other words, so a changed rule has to
// be changed in each of them. In "hive-inside" all six pieces after the first say that with plague
// its generator alone opens the door. The fourteen steps are written out as a word, in two pieces
// of "lair-entrance" and one of "hive-entrance". The seconds are not: *1 holds their place in
// every piece of these two entries but the first, and a new telling there needs the same mark
// instead of a number.
std::span<const MissionText> NestMissions()
{
    // The span takes its length from the array, so a new entry needs no count changed anywhere.
    // Nothing is copied: the table is constant and lives as long as the program, so callers may
    // keep the span, but can't write through it. Entries come in the order in which they stand
    // above, and no two of the eight share a name. Names differ in their spelling, "hive portal"
    // with a space and "hive-inside" with a hyphen, so a search by name has to match them exactly.
    return TEXTS;
}
