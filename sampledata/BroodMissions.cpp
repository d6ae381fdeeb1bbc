// Missions against what the brood has laid, built or sent.

#include "MissionTexts.h"

namespace
{

// Each entry is a name and a text whose records are divided by lines of two stars. The first
// record is the opening for all; after it come pairs, a long version and then its short one. So a
// text has an odd number of records: three with one pair, as in objTWOd, five in bstrong, seven
// with three pairs. A record left out or added alone would shift long and short against each
// other. *1 stands for what the mission fills in: seconds in objTWOd, a number of crates in
// objTWOc, the name of a thing in objFOURhone. The sentence around it must suit that.
constexpr MissionText TEXTS[] = {
    {"objTWOa", R"(Eggs lie here in fours, and each four have a shield. Leave no egg whole.
**
No bullet gets through a shield. Look for the glowing cell near by and shoot that first: the shield goes, and the
eggs are only eggs. Now and then something lives underneath that was fond of them.
**
Shoot the glowing cell, then the eggs. Leave none.
**
The eggs are warm, and they knock when one knocks. Somebody tried. Where the air flickers, shoot the cell that feeds
it, and stand back when an egg bursts: sometimes the ground comes up behind it.
**
Cells first, then eggs. Stand back when they burst.
**
Four eggs eat as much as a street, so the brood has sent somebody to feed them. Start with whoever walks, go on with
whatever glows, and finish with the eggs.
**
First the guards, then the cell, then the eggs.)"},

    {"objTWOc", R"(The brood travels in crates now. Destroy every one of them, before somebody signs for it.
**
There are *1 of them. A few stand in each of several places, and they are tougher than they look. Your map shows them.
Where they stand close together, something that bursts saves you half the work. Look into none of them.
**
Destroy all *1 crates. Your map shows them.
**
The carrier has delivered *1 such crates and never asked what was in them. Then one thanked him. Your map shows where he
put them. Leave none, and don't listen at them.
**
There are *1 crates. None may be left.
**
Each of the *1 crates has an address on it, and we know some of the people. They have promised not to open the door.
Your map shows where the crates stand. If you meet somebody beside them, he isn't there by chance.
**
Destroy all *1 crates, guarded or not.)"},

    {"objTWOd", R"(The brood has put out its eggs to ripen, in heaps of two to six. Leave none of them whole.
**
They have no shield and no patience. Something wakes up here in *1 seconds, so begin with the heap that lies nearest,
and don't stop in between.
**
Destroy every egg. It gets worse in *1 seconds.)"},

    {"objFOURa", R"(There are eggs between the houses, in fours, each below a shield. Leave no egg whole.
**
Shoot the glowing cell near by, and the shield is gone. Then shoot the eggs. People live here who would like to go on
doing so: look what is behind an egg before you fire.
**
Shoot the glowing cell, then the eggs. Mind the people.
**
The children gave them names before anybody called us. They have counted at least three heaps of four, and they
can touch none of them. Each has a cell near by, which glows. Break it.
**
At least three heaps of four. Cells first, then eggs.
**
When these hatch, the street will be too small for both sides. Look for them in the open, keep your distance when
they burst, and don't leave before the last one has.
**
Leave no egg whole, and keep your distance.)"},

    {"objFOURe", R"(It is quiet there, and it won't be for long. Find what comes up, and leave nothing alive.
**
You have *1 seconds. Spend them on getting together and looking round. Then they are there, all at once, all over
the quarter. They won't look for you. Look for them, one group after the other, until none of them is left.
**
They come up after *1 seconds. Then go and look for them, and kill all.
**
The dogs left this morning, the rats at noon. Our man on the roof gives it *1 seconds after you arrive. They stay
where they come up until somebody is near. So go from street to street, and get behind a wall when something stirs.
**
They come up after *1 seconds, and stay there. Look for them street by street.
**
Something under the streets is waiting until there is somebody to eat. That is you. In *1 seconds it lays the table,
in several places at once. Visit them all, and see to it that dinner chokes them.
**
In *1 seconds they are there. Stay together, find them all, and leave none.)"},

    // Not offered by any campaign so far: only whoever tests missions gets there.
    {"objFOURhone", R"(The brood tries out something new here. Leave nobody to tell it whether it worked.
**
It is *1. We don't know what it does when it is finished, and we needn't.
**
Leave nobody alive who has seen it work.
**
The neighbours hear *1 at night, and then they don't hear the neighbours. Go and end that.
**
Leave nobody alive who works on it.
**
First there was a smell, then there was *1. Whoever stands near it belongs to it.
**
Whoever stands near it has to go.)"},
    {"objFOURhmulti",
        R"(The brood tries out several new things here. Leave nobody to tell it which one worked.
**
There are *1. We don't know what they do when they are finished, and we needn't.
**
Leave nobody alive who has seen them work.
**
The neighbours hear *1 at night, and then they don't hear the neighbours. Go and end that.
**
Leave nobody alive who works on them.
**
First there was a smell, then there were *1. Whoever stands near them belongs to them.
**
Whoever stands near them has to go.)"},

    {"ObjFOURi", R"(Cells stand in the street and glow, and the brood feeds on them. Shoot every one.
**
They stand a few at a time, with a little light around them. Shoot them from some steps away: under one or the other
sleeps a worm. People live here. They will come to see who has put out the lamps.
**
Shoot every glowing cell, from some steps away.
**
The council put up a notice that the new lamps are not the council's. Nobody has read it since. Where one glows,
others are near. Break them all, and don't stand where the ground is loose.
**
Where one glows, there are more. Mind loose ground.
**
As long as they glow, the brood here doesn't tire. It doesn't like to leave them alone either. So expect company at
every cell, deal with it first, and then put out the light.
**
First their guards, then the cells. All of them.)"},

    {"objFOURmbrood", R"(The brood has moved into a street where people still live.
**
Leave nothing alive that hunts there. Some tenants have found guns and stand their ground, more or less. Keep them
behind you, and don't shoot at what only screams.
**
Leave no creature alive. Tenants with guns are friends.
**
They ring at the doors now. Somebody taught them that. Go through the whole street, let the creatures come to you
where you can see them, and stop when there is nobody left who shouldn't be there.
**
Go through the whole street. No creature may be left.
**
The people here have been told to leave and have asked where to. So the others have to go instead, all of them. Ten
tenants with guns are waiting for somebody who knows how it is done. Look confident.
**
All creatures have to go. The tenants stay.)"},

    {"objFOURt", R"(We want to know what walks here at night. Flares mark where our beacons have to stand.
**
The beacons lie ready where you start. Take one in hand, press U, click beside a flare, and go on to the next. What
they are to count is there already, so don't let it count you.
**
Put one beacon beside every flare.
**
Somebody in this street has supper with the door locked and the light out, and writes down what goes by. His pencil
is nearly finished. Beacons can do it better. One beside every flare, and nobody has to look any more. U and a click
put down what is in hand.
**
Every flare needs a beacon. They lie where you start.
**
This is about legwork, not about heroes. Share the beacons, keep off the middle of the street, and leave when the last
flare has gone out. U and a click put down what is in hand.
**
When the last flare is out, you are done.)"},

    {"objFOURv", R"(The brood has built machines here, and more of its kind are on the way to them.
**
In *1 seconds they arrive. Until then nobody guards the machines, so don't lose time: there are five to nine,
and it ends when the last one is destroyed, whoever is there by then.
**
Destroy every machine. More of them come in *1 seconds.
**
Fenn has looked at a drawing of these machines for a whole evening, and then turned it face down. Shoot them to
pieces. If you are still at it in *1 seconds, you will have helpers of the wrong kind.
**
Shoot the machines to pieces, if you can within *1 seconds.
**
They breathe, they drip, and they are not finished. Those who can finish them need another *1 seconds to get here.
Explosives are quicker than bullets, and both are quicker than regret.
**
Destroy all machines. Others will be here in *1 seconds.)"},

    {"bstrong", R"(From here the brood attacks our houses. Leave no egg, no machine and nothing that walks.
**
Two dozen eggs, more or less, lie about in heaps, and three or four machines stand among them. Take one heap after the other and
clear the ground around it first. It ends when everything is gone, so look into every yard.
**
Every egg, every machine, every creature.
**
For weeks we have counted them when they came. Now we count them where they come from. Take plenty of
magazines, save what explodes for the heaps, and don't go home before it is quiet. Really quiet.
**
Use explosives on the heaps. It ends when nothing is left.)"},

    {"transport", R"(The brood is moving house. A van stands ready, and its eggs lie about to be loaded.
**
Destroy the van and every egg. They lie in threes, and those who carry them stay near. Start with the van: it is the
only thing here that can leave without you.
**
Destroy the van and every egg.)"},
};

} // namespace

// Gives out the whole table, including the two entries that no campaign offers; nothing in the
// result tells them apart from the others. The span owns nothing and only points at the table,
// which lasts as long as the program, so a caller may keep it and must not free it. The texts are
// constant and the same at every call, with *1 still in them.
std::span<const MissionText> BroodMissions()
{
    // The array turns into a span by itself and brings its own length, thirteen entries now. A new
    // mission therefore needs only its entry above and no count to be changed. An empty entry put
    // at the end as a mark would be counted as a mission.
    return TEXTS;
}
