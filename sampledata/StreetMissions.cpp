// Missions in which something has to be found, placed, brought home or blown up, at the works and in the
// streets.

#include "MissionTexts.h"

namespace
{

// Each entry pairs a key with one raw string, and the "**" lines cut that string into seven parts:
// an opening, then three tellings, each a long part followed by a short one. A new text has to
// keep this rhythm. Marks such as *1 are left open here and differ by entry: in objONEe *1 is a
// number of seconds, in ObjFOURg an object, and in objFOURdMALE *1 and *2 make up a person while
// *3 is the proof. Other numbers, such as the twenty seconds in objONEd, are plain words, so they
// have to be changed by hand when the rule changes.
constexpr MissionText TEXTS[] = {
    // --- At the works

    {"objONEa",
        R"(At the works, somebody is charging cells for the brood. Shoot every one, and mind the ground beside them.
**
They glow, so you will find them. Shoot from a few steps away: under some of them sleeps a worm that wakes when its
cell breaks, and it spits. The brood guards them from above.
**
Shoot every glowing cell, from a few steps away.
**
The night watchman thought that they were lamps, and dusted them. He has described what came out of the ground then,
with both hands, until the nurse asked him to stop. Break them all, and never stand beside one.
**
Break every cell, and never stand beside one.
**
Whatever these cells are for, it begins on Sunday. They stand a few at a time, so where you find one, look for the
next. If the floor moves, move, too.
**
Where one cell stands, there are more. If the floor moves, run.)"},

    {"objONEb", R"(We want to know what goes on at the works. Flares mark where our instruments have to stand.
**
The instruments lie ready where you start, each in a satchel. There are *1, and *1 flares: beside each of them, take
one in hand, press U and click. Carry them all along at once. Nobody likes to walk back for the last one.
**
Put one satchel beside each of the *1 flares.
**
You don't have to fight for this. You have to be in *1 places and leave a satchel there: take it in hand, press U and
click. Go quietly, share the load, and if something large comes by, let it.
**
*1 flares, one satchel beside each. Avoid fights.
**
The one who lit the *1 flares ran all the way and did not look round. He advises the same. The satchels for them lie
ready where you start. Take one in hand, press U, and click. They listen to the ground, so don't drop any.
**
All *1 flares need a satchel. The satchels lie where you start.)"},

    {"objONEd",
        R"(Two generators keep each other alive. Blow up both within twenty seconds, or it was for nothing.
**
Charges lie ready where you start. Put two people beside each generator before anything explodes, and lay a charge
against both at the same time. They burst ten seconds later. Twenty are not enough to walk from one to the other.
**
Both generators within twenty seconds. Split up first.
**
We have tried it with one. It was running again before the smoke had gone. So find both, clear the ground around
them, and only then use the charges from the place where you start. Ten seconds after you lay them down they burst.
**
Find both before you blow up one. Then you have twenty seconds.
**
The foreman says that they never ran so well as since he stopped looking after them. He doesn't go in any more.
You do, in two pairs, with a charge for each pair. Lay it down, go away, and count to ten. Aloud if it helps.
**
Two pairs, two charges, twenty seconds.)"},

    {"objONEe", R"(A force field cuts the works in two. It hangs on two switches in the floor. Step on both.
**
Whoever steps on the first has twenty seconds for the second, so send somebody to each. They glow in the middle of
yards with black and yellow edges. After that you have *1 seconds to get out. One who is late costs the job, so know
your way before you begin.
**
Both floor switches within twenty seconds. Then all out within *1, or the job is lost.
**
The engineer who built it has had doubts. Not about the field: about staying. It goes off with a bang, he says,
*1 seconds after the second switch, and the second must follow the first within twenty. If one of you is still there
then, the job is lost.
**
Twenty seconds between the switches, *1 for all of you to get out.
**
First find both switches. Then find the way out. Then step on one, on the other within twenty seconds, and run:
in *1 seconds none of you may be there, or the job is lost. In this order, please.
**
Find the way out first. You have *1 seconds for it, and one who is late costs the job.)"},

    // One for each thing that the depot may ask for.
    {"objONEf",
        R"(What the depot asks us for lies somewhere at the works. Carry it out before somebody else reads it.
**
This time it is two keys, for one door. They were hidden apart, by somebody careful who is no longer there to ask.
One is of no use. Look for both, and mind who else is looking.
**
Find two keys, and carry both out.
**
This time it is a box of samples. Our man left it there when he heard that he was not alone, and he was right about
that. Find it and take it along. Don't open it in the van.
**
Find the box of samples, and carry it out.
**
This time it is a disc. It holds all that we have ever signed for, so the depot wants it, and so do others. It is no
larger than a saucer. Look on the ground.
**
Find the disc, and carry it out.)"},

    {"ObjFOURk",
        R"(Something came down at the works in the night. Carry home what is left of it, before others do.
**
There was one passenger. The *1 was his luggage, and it was thrown clear. Whoever is there already stands close to it,
which makes it easier to find and harder to take.
**
Look for the *1 where they stand guard, and carry it out.
**
It made no sound until it hit the ground. The pilot won't say where he came from, and he never will. But somebody sent us the *1, and we should like to know why.
**
Find the *1, and leave with it.
**
By morning the brood will have carried off every screw. We only want the *1. Leave the wreck to them, and don't fight
for longer than it takes to pick something up.
**
You only need the *1. Take it and go.)"},

    // --- In the streets

    {"objFOURb", R"(Our device needs a few minutes alone with the brood, and the brood has noticed.
**
It starts when you are beside it and runs for *1 minutes. Stay close: if you leave it alone with them, it is lost.
Save your magazines; whoever falls before you leaves a rifle and some of his. When the time is up it bursts, ten seconds
later. By then be on your way to the car.
**
Stay with the device for *1 minutes. Then run: it bursts.
**
Look for good walls before you go near it, since the *1 minutes begin with your first step towards it. From then on
somebody always has to be near it, or it is lost. At the end it explodes, and you have ten seconds to get away: towards
the car, for the others won't have gone.
**
Never leave it alone for *1 minutes. Then you have ten seconds to get away.
**
Doctor Soane has built it out of a boiler and asks you not to lean on it. It has to be kept company for *1 minutes, and
it can't bear to be left alone, not for a moment. Then it says goodbye, within ten seconds, to the whole street.
**
Stay beside it for *1 minutes. Then you have ten seconds to get away.)"},

    {"objFOURc", R"(A device lies ready where you start. Carry it to the flare and put it down there.
**
This time it is the *1. Take it in hand, press U and click right beside the flare: it does the rest by itself. They have
seen the light, too, so look who stands around it before you step into it.
**
Put the device down beside the flare. They watch the light.
**
This is the *1. Whoever carries it should not be the one who shoots best. Let the others go in front. Beside the flare,
take it in hand, press U and click. When it stands, nobody needs to stay with it.
**
The others go in front of whoever carries the device.
**
We have set up four of these, and each time the lab was pleased and asked for a fifth. This is the fifth, the *1. The
flare burns where it has to stand, and nowhere else will do: take it in hand, press U and click there.
**
It has to stand beside the flare, nowhere else.)"},

    {"objFOURdMALE",
        R"(Somebody who knows too much about the brood is hiding here, with the proof. Bring both home.
**
*1 *2 will come along as soon as one of you is near, and walks where you say. The *3 with the proof is hidden some way off. Fetch both,
and leave together. A dead scientist explains nothing.
**
Find *1 *2 and the *3. Both have to get out.
**
For eleven years *1 *2 wrote letters that nobody answered. Now the brood would like to answer. Bring the *3 as well: it was hidden in time. And never send our guest round a corner first.
**
Keep *1 *2 alive, and bring the *3.
**
There are two things to find here, and only one of them can be frightened. Look for the *3 first if the street is quiet,
and for *1 *2 first if it is not.
**
You need *1 *2, alive, and the *3.)"},

    // Read for women and men.
    {"objFOURdFEMALE",
        R"(Somebody in uniform has seen too much and is hiding here, with the proof. Bring both home.
**
*1 *2 joins you when one of you is near, and takes orders. The *3 with the proof is hidden some way off. You need both, and
one of them can be shot.
**
Find *1 *2 and the *3. Both have to get out.
**
Those who had the same orders as *1 *2 carried them out, and are not available for questions. So this is the only
witness that we shall get. The *3 is hidden in the same streets. Leave with both.
**
*1 *2 must live. Bring the *3, too.
**
The last call from *1 *2 was short, and whispered, and gave two places. In one there is the *3. In the other there is
somebody who has been sitting in the dark since Tuesday. Be gentle, and be quick.
**
You need *1 *2, alive, and the *3.)"},

    {"ObjFOURg", R"(Something very old has come to light here, and the brood wants it back. Carry it out.
**
You will find the *1 where they stand closest together, which is bad news and a good sign. Take it, and don't
stay to discuss who had it first.
**
Look for the *1 where they stand guard, and carry it out.
**
A workman took the *1 home for his wife, and the house has been empty since. It lies in the open
now. They stand around it and don't touch it. You will have to.
**
Find the *1, and leave with it.
**
The museum would put the *1 behind glass. The brood would do something else with it, and we don't want to
learn what. One of you carries it, and the others make room.
**
One carries the *1, and the others make room.)"},

    {"objFOURq",
        R"(What sits in the cars of this street will soon break out. Blow up every car before it does.
**
You have *1 seconds for all of them. Your map shows where they stand: split up, and don't save grenades. Hold Alt and
click on a car to fire at it.
If you are late, they burst by themselves, and what they breathe out will leave little of you. The Faithful keep watch.
**
Blow up every car within *1 seconds.
**
Nobody has driven here since Monday, and yet the windows are steamed up. Start at one end, leave no car out, and keep your distance: they burst. Alt
and a click: fire at one. In *1 seconds it is too late, and you will feel it.
**
No car may be left in *1 seconds.
**
People will complain about their cars. They have not seen the back seats. There are *1 seconds left: don't chase the
Faithful, let them come to you, and go on with the next car. Alt and a click: fire at it.
**
Only the cars count. You have *1 seconds.)"},

    {"objFOURs", R"(Something unborn hangs in this street and is growing. Destroy all of it, however small.
**
It can't defend itself yet. That is why others are there to do it. Keep your eyes on them, and shoot at what hangs
there when it is quiet. One that is left is enough to begin again.
**
Destroy every embryo. Deal with their guards first.
**
In the corner house they heard a heart beat in the wall and sent for a plumber. There is more than one. Go along
every street, and don't look at them for longer than you have to.
**
Go along every street. None of the embryos may be left.
**
Soane wanted to keep one. We had a vote. So take nothing along, leave nothing hanging, and if somebody feels sorry
for them, let somebody else shoot.
**
Take none along, and leave none hanging.)"},

    {"objFOURu",
        R"(Two machines stand here in the shape of people. When one of them falls, the other one warns the city.
**
Bullets do nothing to them. Charges lie ready where you start. Find both machines, put somebody beside each, and
blow them up within twenty seconds.
**
Use charges, and blow up both within twenty seconds.
**
One wears a hat. They have stood there for days, and people greet them. Don't touch the first before somebody stands
beside the second with a charge in his hand: after twenty seconds it is too late.
**
First find both. Then you have twenty seconds for the two.
**
They don't move, they don't eat, and everybody who talks to them comes back a little different. So don't talk. Whoever waits beside the
second one has twenty seconds from the first bang.
**
Twenty seconds after the first, the second must be gone.)"},
};

} // namespace

// The array has internal linkage, so other source files reach the texts through this function and
// not by name. What they get is a read-only view: nothing is copied, built or searched here, and a
// call costs next to nothing. The order of the view is the order of the table. The keys are handed
// over as they are spelled, and the spelling is not uniform: ObjFOURk and ObjFOURg begin with a
// capital letter, objFOURb and others with a small one. An exact comparison has to respect that.
std::span<const MissionText> StreetMissions()
{
    // The array turns into a span that takes its length from the type, so the 14 entries give a
    // span of 14, and a new entry is counted without a change here. The span owns nothing. It may
    // still be kept for as long as the program runs, because the array is a constant with static
    // storage and isn't destroyed before the end. Being constexpr, the table is also ready before
    // any code runs, so that even the initializer of another global may call this. An array local
    // to this function, without static, would leave the caller with a dangling view.
    return TEXTS;
}
