// The eight with whom a campaign begins.

#include "FileTexts.h"

namespace
{

// A fixed table of texts, handed out as a whole by CharacterTexts. Each entry has a path, a title
// and a body: eight describe one person each, and the last explains how recruits join. The bodies
// are raw strings, so line breaks, blank lines and marks at the start of a line, such as @ and *,
// reach the reader of the table exactly as typed. Nothing is worked out here: figures in the
// prose, like the shield's ten seconds or the room for sixteen, are plain words and have to be
// changed by hand when the rules of the game change.
constexpr FileText FILES[] = {
    {"Characters/Ines", "Ines Calder",
        R"(Ran the night ward of Saint Barbara's until it had more visitors than patients, and they didn't use the
door. She took the bandages along and left a receipt.

Her gift is medicine. Whoever she treats must stand still for it, and each time she needs longer before she can do
it again. So send her to the worst wound first and give the others a medikit.

She carries the Plover, which is light and forgives a tired hand. Let her walk second: near enough to help, and not
the first thing that anybody sees.
@I-204c[Wounds])"},

    {"Characters/Jonah", "Jonah Marsh",
        R"(Blew up chimneys for the city, always on Sundays, always to applause. One fell the wrong way, onto a cellar
full of people in hoods. He says that he had measured correctly.

His gift is explosives. He knows where a thing is holding itself up, and he is calm near fuses, which can't be said
of those near him.

The Terrier that he carries is for rooms and corners, and useless across a square. He is easily seen. Don't let him
creep: let him come in when there is no more reason to be quiet.
@I-216[Two who came back])"},

    {"Characters/Piotr", "Piotr Vance",
        R"(Carried pianos. He once carried one down again, since the people on the fifth floor had not said thank you.

His gift is strength. He bears more than anybody, throws a grenade twice as far, and what throws others off their
feet makes him cross. Even with hardly any blood left he still runs.

So he takes the spare magazines and the grenades of those who are tired, and the heavy gun as soon as there is one.
Until then he has the Cooper. He hides like a wardrobe. Put him where they will come from, and stand behind him. There
is room for three.
@I-224[Something heavy])"},

    {"Characters/Ruth", "Ruth Okoye",
        R"(Photographed weddings and was in none of the pictures, nor in anybody's memory of the day. For thirty years
she thought that this was a pity.

Her gift is not to be there. As long as she uses it, nothing looks at her, and it lasts until she fires. Also
without it she moves more quietly than the others.

Send her ahead, alone and walking, to see who stands where. Then let her find a roof. She carries a Warden that
reaches across a square, but what suits her is the Needle, as soon as the depot has one.
@I-204a[Not to be seen])"},

    {"Characters/Tomas", "Tomas Bray",
        R"(Boxed for eleven years under the name of The Fence, since people ran into him. He has forgotten most of it and
is told that he won.

His gift is a thick skin. Whatever hits him does half of what it would do to you. Give him the best coat that we
have, and it is half of what is left.

He goes first through doors. He isn't quick to notice things, so somebody with better eyes should tell him which
door. He carries a Plover, which looks like a toy on him, and a photograph of a cat, which he will show you.
@I-204d[Walls])"},

    {"Characters/Mei", "Mei Sandor",
        R"(Taught children to cross the road. In nine years no car has come past her raised hand, and she sees no reason
why anything else should.

Her gift is a shield. Where she puts it up nothing passes for a while, and a corridor that is closed for ten seconds
is a corridor in which somebody can reload.

Keep her in the middle, near whoever is in most trouble. Her Terrier is quick and scatters, so let it speak at short
range only. She has a whistle, too. When she uses it, do what everybody else does.
@I-225[Eggs])"},

    {"Characters/Dalia", "Dalia Quinn",
        R"(Was a stoker at the baths, and a good one: the water was never cold, not even in the winter in which no coal
came. Nobody asked.

Her gift is to look like somebody else. Point at a man of the cult, at an Initiate, at anybody of her size: she
takes his shape for half a minute, and his own friends let her pass. She says that it itches.

In that shape she can walk, and nothing else. A blow or an order to fire brings her back, and then she has to rest
before she can do it again. So let her go round the side and see who stands where, while the rest make noise in
front. And when the Stoker is on the list, order one. She has asked.
@I-248[Old Fenn])"},

    {"Characters/Elias", "Elias Thorn",
        R"(Hunted wolves in the hills for money and then, for nothing, whatever had killed the wolves. It had gone to the
city. So has he.

He has no gift, and he says so before you can ask. He has a rifle. Nobody among us hits as often, and with any gun
of that size in his hands he does more harm than others.

Put him up high, lying down, with a street before him, and tell him what to fire at. If he kneels to look at the
ground, wait for him. He has never been wrong about what went by.
@I-204b[How to hit])"},

    {"Characters/Recruits", "Who wants to join",
        R"(Click on a name to take somebody in. They come in what they stand in, with a Cricket that somebody has lent them.
Give them a kit from the store before you send them anywhere.

*1

They have no gifts, only one kind of gun that suits them. Match the gun to the person: it hits more often, and what
it hits knows about it. Look at their health, too. A hero who falls over at the first shot is a short story.

Every other day somebody knocks who has seen too much to stay at home. If there are too few of us, they come
sooner. There is room for sixteen of them, and I would rather not say why we need so many beds.)"},
};

} // namespace

// The one way to the table from outside, since FILES is in an unnamed namespace. The caller gets a
// view and owns nothing: no text is copied, and the entries can't be changed through it. FILES is
// a constant with static storage, so the view stays valid as long as the program runs, and the
// function may be called at any time, as often as wanted and from several threads, without
// anything being set up first.
std::span<const FileText> CharacterTexts()
{
    // The array turns into a span that takes its length from the array's type, at present nine. A
    // new entry therefore needs no count to be raised, here or in the table. The order is that of
    // the table, from Ines to the page about recruits, and nothing is sorted or checked on the
    // way: two entries with the same path would both be handed out.
    return FILES;
}
