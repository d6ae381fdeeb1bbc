// What the laboratory has learned: of each kind what it is, how to fight it, and what was made against it.
// All three are opened when a specimen has been brought home.

#include "FileTexts.h"

namespace
{

// The three texts of a kind are its rows 1, 2 and Dev, in that order. A line that starts with @
// names another row without its folder, then gives words for it in brackets. These lines make a
// ring: 1 names 2 and Dev, 2 names Dev, and Dev names 1, so each text leads to both others.
// Whoever renames a row has to change the @ lines as well: "Satyr Dev", for instance, is named in
// Satyr1 and in Satyr2. The words in brackets needn't be the title: "How to fight it" leads to
// "Against Satyrs".
constexpr FileText FILES[] = {
    {"Brood Creatures/Initiate1", "The Initiate",
        R"(It was somebody once. There is a tram ticket in what used to be a pocket, and the hand still closes when one
says the name of the street.

The brood keeps the legs and the back and grows the rest anew. Some have long arms and nothing else. Some have one
gun in place of a hand, some have two, and these spit something that burns. They walk in packs and climb stairs like
anybody who comes home late.

They don't feel what they are doing. Soane is quite sure of it, and I have decided to believe him.
@Initiate2[How to fight it]
@Initiate Dev[The white canister])"},

    {"Brood Creatures/Initiate2", "Against Initiates",
        R"(It sees movement and nothing else. Who keeps still and holds fire is a lamp post. So if a pack comes up the
street and you are not ready, stop, and let it go by. Everybody must stop, also those who are not selected.

If you are ready, let them come close together and use a grenade. They don't take cover. Shoot those with guns
first; the others can only reach you with their arms.

Should you ever come by a Shell suit, put it on. It smells of their own kind, and whoever wears it may walk through
the middle of a pack. Nobody has done so twice.
@Initiate Dev[The white canister])"},

    {"Brood Creatures/Initiate Dev", "The white canister",
        R"(Soane noticed that they breathe through the root in their mouths, all at the same pace. So he made something
for them to breathe.

The canister bursts into a mist that is deadly for Initiates and does nothing to us. Throw it into the thick of a
pack, or into a room before you go in, and count to ten.

It is wasted on a single one, and on anybody else. Keep one back for stairs: a pack that climbs them in a row
breathes in a row, too.
@Initiate1[The Initiate])"},

    {"Brood Creatures/Kindred1", "The Kindred",
        R"(It is as large as a horse, it goes on four legs, and it listens. This one stood in the cold room for three days
with its head at the wall. On the fourth it said our names, in the voices of those who had called them.

There are three sorts of it. Some have claws, some guns, and some a tail that strikes over their own head. None can
do anything to you from more than eight steps away. They run the eight steps quickly.

They guard what matters to the brood, mostly in threes. Where Kindred stand about, there is something behind them.
@Kindred2[How to fight it]
@Kindred Dev[The amber canister])"},

    {"Brood Creatures/Kindred2", "Against Kindred",
        R"(It looks at your hands. Somebody who holds nothing is nobody to a Kindred, as long as no gun is fired. So
whoever only has to get past one puts everything away first, and tries to think of supper.

If it has to be a fight, have it from afar. Rifles from a roof are best: those with a tail don't even notice what is
on another floor.

An ordinary hit that kills it will throw it back some way. See to it that none of us stands behind it. It weighs as
much as a piano; ask Piotr.
@Kindred Dev[The amber canister])"},

    {"Brood Creatures/Kindred Dev", "The amber canister",
        R"(A Kindred is held together by its joints, and these are the only part of it that the brood has done in a hurry.

The amber canister is glue and acid. It is made for Kindred, and what it does to them is not nice to look at. Throw
it at the feet and step back, for they will still want to reach you.

It smells of honey. Soane has put a label on it since the night shift had toast.
@Kindred1[The Kindred])"},

    {"Brood Creatures/Satyr1", "The Satyr",
        R"(It has two bodies and wears one at a time. The first is a man in a good suit. It strolls,
it doesn't run from shots, and it smiles at dogs.

When it has chosen somebody it turns round once on its heel, and then it has horns. It jumps, it kicks, and when it
has hit somebody it is off again before one has turned.

They come in pairs. The one that we have here has changed back and asks, very politely, for a glass of water. Don't
go in.
@Satyr2[How to fight it]
@Satyr Dev[The mirror coat])"},

    {"Brood Creatures/Satyr2", "Against Satyrs",
        R"(It only strikes at those who stand on its own level. One flight of stairs, and it has to come up; that is where
you wait for it.

It hits and runs, so don't run after it. Stand with your backs to a wall, leave the squad unselected, and let
everybody fire when it comes by. Grenades always arrive where it was.

Don't think that the second one will lose heart when the first is dead. It gets worse: a Satyr that is left alone
fires two bolts where it fired one. So wound neither. Kill one, breathe in, and be ready.
@Satyr Dev[The mirror coat])"},

    {"Brood Creatures/Satyr Dev", "The mirror coat",
        R"(Under its hide the Satyr has a second one, like a very fine net, and that is how it looks like whom it likes.
Soane's people have unpicked it and woven it anew.

The coat stops two fifths of what hits you. That is good, but it isn't why you want one. A Satyr sees itself in it
and looks elsewhere. Whoever wears the coat is not attacked by Satyrs, as if they were neighbours.

The others of the squad still are. So give it to somebody who shoots well and has steady nerves.
@Satyr1[The Satyr])"},

    {"Brood Creatures/Spawn1", "The Spawn",
        R"(Think of a crab. Now think of a tram. It came through the gate of the laboratory sideways, and we have built the
gate anew around it.

Some have claws for whoever is near, and a tail for all others whom they see: something runs along the ground and
bursts. Some have a gun on each side and fire left and right in turn. And some throw lumps in a high arc that burst
where they come down; walls are of no use against these.

It goes alone, since it needs nobody. One notices it by the spoons in the drawer.
@Spawn2[How to fight it]
@Spawn Dev[The thumper])"},

    {"Brood Creatures/Spawn2", "Against Spawn",
        R"(Its guns and lumps reach twelve steps and not one more. A rifle reaches farther, and a rocket does it better. So
begin early, and go backwards while you fire.

Those with claws stand and lash as long as they see you, so put a corner in between. They don't notice whoever is on
another floor. From a balcony they are a target and you are the weather.

Don't stand close together, for everything that it throws bursts. And don't go near it when you think that it is
dead. It is, but the floor under it may not know yet.
@Spawn Dev[The thumper])"},

    {"Brood Creatures/Spawn Dev", "The thumper",
        R"(It feels the ground with its feet, and it thinks that whatever beats in the ground is its mother.

The thumper beats. Put it down, and every Spawn within twenty steps forgets you and goes to see.
When one arrives, the thumper bursts, and the fun is over.

So put it where the way is long and open, and stand at the side of the way and not at its end. It doesn't work up or
down a staircase. Fenn has tried it on the cat, who left the room with dignity.
@Spawn1[The Spawn])"},

    {"Brood Creatures/Titan1", "The Titan",
        R"(It took eleven people and a lorry to get it through the gate, and the lorry isn't what it was.

Two legs, plates like cellar doors, and a head that one only finds in the drawings. Some carry rockets on their
shoulders, some have guns, and some have only arms, which will do. Nothing throws it back and little makes it stop.

Soane has found the plates hollow, and under them it is as soft as anybody. He has put his hand on it and says that
it was shivering.
@Titan2[How to fight it]
@Titan Dev[The grey canister])"},

    {"Brood Creatures/Titan2", "Against Titans",
        R"(Ten steps: that is where it notices everything. Farther away it only sees who moves or fires. So whoever has the
launcher should already kneel when it comes round the corner.

It picks one of us and stays with him. That one shouldn't be a hero. He should run, round a house if there is one,
while the others fire at its back.

Use what was made for tanks: Halberd, Gisarme, heavy grenades. A rifle will do it in the end, and you will have time
to think about how many magazines you brought.
@Titan Dev[The grey canister])"},

    {"Brood Creatures/Titan Dev", "The grey canister",
        R"(We have found nothing that poisons a Titan. But there is something that makes it wonder.

When the grey canister bursts beside one, it stops, forgets whom it was after, and stands there for a quarter of a
minute. It takes no harm. The harm is your part: have everybody ready before you throw, select them all, and point
at it.

To the other creatures it does nothing whatever. And don't use it to run away unless you must. It will remember, a
quarter of a minute later, and it has long legs.

From the hide we have sewn the Shell suit. Initiates and Spawn take whoever wears it for one of theirs.
@Titan1[The Titan])"},
};

} // namespace

// The span only points at the table and copies nothing. The table is a constant that lives as long
// as the program, so the span and the rows behind it may be kept. Some facts are told in two
// places and have to agree: Initiate2 recommends the Shell suit, and the end of Titan Dev tells
// where it comes from and whom it deceives. Distances and times, such as the eight steps of the
// Kindred or the twenty of the thumper, are mere words here, so a change of the rules elsewhere
// doesn't reach them.
std::span<const FileText> CreatureTexts()
{
    // The length of the span is taken from the array, now five kinds with three rows each, fifteen
    // in all. A new row is therefore handed out without a count to adjust. The texts are raw
    // strings: line breaks and empty lines between paragraphs belong to them, and a closing
    // parenthesis followed by a quotation mark would end one early.
    return FILES;
}
