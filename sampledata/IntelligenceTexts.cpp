// What is known of the brood, of the Faithful, and of the work: the first files from the start, the others as
// the campaign goes on. Some are opened before what they speak of has come.

#include "FileTexts.h"

namespace
{

// Each entry has a name with its folder, a title and a text. The texts are raw strings: every line
// break in them is part of the text, quotation marks need no escape, and a bracket followed
// directly by a quotation mark would end them. A line that begins with '@' names another file,
// with the words for it in square brackets. I- numbers stand there without their folder, so
// "@I-241" means "Characters/I-241", while others such as "@Characters/Ines" carry theirs. Whoever
// renames an entry must search all texts for its number. Such lines can also stand in the middle,
// as in I-241.
constexpr FileText FILES[] = {
    {"Start/I-200", "How it began",
        R"(In February the dogs of Pellmoor stopped going into the parks. In March some cellars were warm in the
morning, and by April people had begun to sing in them.

We wrote to everybody who is paid to read letters. One answered, and he is with us now. The police still drive
past twice a night, quickly.

So it is us: a few rooms, a radio, and eight people who can't sleep anyway. Read what lies here before you send
them out. None of it is long, and all of it was learned by somebody who had to walk home afterwards.)"},

    {"Start/I-201", "What can wait",
        R"(A ring on the map is somebody who waits for us. It closes, and then nobody waits there any more.

Every job that we miss brings them a step nearer to the whole city. On a quiet day it is two steps, for then
there was no excuse. More than three calls within a day are one.

A job takes four hours, however short it felt. So don't begin with the nearest: begin with the one that won't be
there in four hours. And if two can't both be done, an attack on our own houses comes first. We can't help
anybody from the pavement.
@I-203[Our houses])"},

    {"Start/I-202", "The Faithful",
        R"(They were neighbours. One of them sold me bread for years, and I would like to know what was in it.

They walk in threes and fours, more of them when things go badly for us. They see far ahead and little of what
is behind them. A shot brings them, and they hear it about as far as the gun reaches; several guns together
carry further.

So come from behind, two at most, and slowly. If they have seen you, get a wall between you and them before you
answer. They don't run away. Whatever they were promised, it must have been good.
@I-204a[Not to be seen])"},

    {"Start/I-203", "Our houses",
        R"(What we have stands in ordinary houses with ordinary bells. There are five kinds of them, and the numbers
beside the map count what is left of each.

Of three kinds we must keep at least one: a headquarters, a laboratory, a command post. When the last of a kind
falls, nobody is left to answer the radio. There is only one uplink, and the same holds for it.

Whoever attacks one of them comes back. After the first time a dotted line creeps from their nest to the house:
click on the place where it starts, clean it out, and they won't.
@I-203a[Headquarters]
@I-203b[Laboratories]
@I-203c[Command posts]
@I-203d[The uplink]
@I-203e[Friends with money])"},

    {"Start/I-203a", "Headquarters",
        R"(Beds, boots, a stove, and a map that somebody has drawn moustaches on. From here we talk the depot out of
what it has least of, so every headquarters that we keep means more armour, medicine and grenades.

When one is attacked, some of them are inside already. The others come in waves, every half minute, for three
minutes at the most. Until then put two people where they can see a door, and reload whenever it is quiet. Then
look for the rest, in the rooms and around the house.

Those who cook there will be under the tables. Try not to shoot through them.
@I-203[Our houses])"},

    {"Start/I-203b", "Laboratories",
        R"(Three rooms that smell of vinegar, and a cold one that smells of something else. The people there sleep
less than we do.

Now and then they ask for a creature, and the briefing then says for which. Do them the favour. What they learn
from it ends as something new on the depot's list, a canister or a coat.

A laboratory is attacked like a headquarters, in waves. It has more glass in it, and what stands in the jars is
not always as dead as the label says.
@I-241[Doctor Soane])"},

    {"Start/I-203c", "Command posts",
        R"(The squad sets out from the command post, and every street on its way is a street in which somebody may be
waiting. Where the brood has grown over the ground, that is ten times as likely. At the worst it is three nights
in ten.

So the chance of an ambush that you see beside a job is a matter of where our post stands. Keep the ground around
it clean, and the way there stays short.

When a post is attacked, its machines count as much as its people. If all of them are broken, it is lost, and it
doesn't help that we have won.
@I-208[The way there])"},

    {"Start/I-203d", "The uplink",
        R"(It stands on a roof, it hums, and it is the only thing in Pellmoor that can be heard outside. Every night
at two somebody reads the names of those who are still alive into it. I don't know who listens. Nobody has told
us to stop.

We have one, and there won't be another. When it is attacked, half of our map is snow: leave everything else and
go. The job is to find it and to carry it out. Give it to whoever runs fastest and let the others walk around him.
@I-203[Our houses])"},

    {"Start/I-203e", "Friends with money",
        R"(A dentist, a widow, a man who owns trams. They have never seen a gun from near by and would like it to stay
that way, so they pay for ours.

Our books are kept in weight. All that lies in the store or hangs on somebody's belt counts, and each of these
friends gives us room for five hundred more. If the brood takes one of their houses, things have to be sold, and
it isn't you who chooses which.

So order what will be used. A rocket launcher that nobody carries is a very heavy way to feel safe.
@I-206[Orders])"},

    {"Start/I-204", "In the street",
        R"(Whoever is selected waits for your word before he fires. Whoever isn't fights as he thinks best, and mostly
he is right. So lead them with a click, and let go of them with the other button before it gets lively. They will
scatter from grenades and for cover. "Hold position", among their orders, keeps them together. Put them side by side
then: nobody fires past a friend's back, and the last of a queue only watches.

Point at one thing with all of them, and it falls over. That is what selecting is for, and it is worth it for
anything that is larger than a person.

Space stops the world. Nobody out there minds, and you may give orders as long as you like. I have seen a lot of
people come home because somebody took a breath.
@I-204a[Not to be seen]
@I-204b[How to hit]
@I-204c[Wounds]
@I-204d[Walls])"},

    {"Start/I-204a", "Not to be seen",
        R"(Whoever stands in the open is seen by everybody who looks that way. Kneeling helps a little. Of those who
lie flat, one look in ten finds something; behind half a wall, one in fifty.

Who runs is noticed, also from behind. Who walks isn't, as long as he has one companion at most: three are a
crowd, and people turn round for a crowd.

A shot ends all of it, for it is heard. Tinker, Magpie, Anvil and the Needle are not. Whoever is hit by one of
these has no idea where it came from, and you should use the time.
@I-204b[How to hit])"},

    {"Start/I-204b", "How to hit",
        R"(Kneel, and you hit a seventh more often; lie down, and it is a quarter. Come nearer than half of what the gun
can reach, and add a fifth. Nearer than four cells hardly anybody misses who was told to fire.

At night a third of all this is gone. From a roof some of it comes back.

Whoever lies hits only what is before him: turn him, and he fires. What bursts, burns or shines can't be fired
lying down at all. And nobody hits well with something that he dislikes: each
of the recruits has one kind of gun that suits him, and his file says which.
@I-248[Old Fenn])"},

    {"Start/I-204c", "Wounds",
        R"(Below a fifth of their health they can't run any more. At a quarter they reach for a medikit by themselves,
if they have one. Press E when you would rather not wait for that.

Whatever you treat out there only holds until you are back, also the red ampoule and Calder's hands. At home the
worst moment of the evening counts: who was down to a third comes in with a third, under however many bandages. The
black ampoule doesn't even hold that long: after a minute it takes back all that it gave.

At home, a bed gives back four tenths of their health in a day. Who has less than a quarter stays in it, whatever
he tells you. They all tell you something.
@Characters/Ines[Ines Calder])"},

    {"Start/I-204d", "Walls",
        R"(Behind a whole wall their bullets don't find you. Behind half a wall every second one does. A wall has two
sides, though, and it only helps against those on the other.

So look where they stand before you look where you run. A corner is good, a window is better, and a doorway is
where everybody aims.

Grenades don't care about walls: they go over them. If you know who sits behind one, press W, and then Alt and a
click. If they know who sits behind yours, be somewhere else.
@I-204[In the street])"},

    {"Start/I-205", "Rounds",
        R"(R fills a magazine from others of its kind, so press it whenever it is quiet. It isn't only for the next
fight: of all magazines that you bring home, only the full ones count. A started one is swept up.

Two for each gun is little, four is right. Warden, Cooper, Terrier and Lancer eat from the same box; if you give
the squad guns of one family, they can share.

And nobody is ever without a gun. The Cricket hardly hurts, but it never runs dry. It has seen more last stands
than all the rest.
@I-248[Old Fenn])"},

    {"Start/I-206", "Orders",
        R"(What you order comes by air, eight hours later, and it falls into some street. Somebody has to stand there.
If nobody does, Teel takes it home again, and it comes along with your next order.

So order a lot at a time, and not on a day on which everything burns. While one delivery is on its way, there will
be no other. When one was missed, she waits for a new order, however small.

Magazines come to the depot every day, the rest when it pleases. What the squad finds on the ground after a
mission that it has won comes home with it, and what fits into no pack goes to the store. It is how we got the
good chairs.
@I-243[Dole at the depot])"},

    {"Start/I-207", "What one learns",
        R"(Every mission teaches them something, and every hit a little. Afterwards you decide what it was: a steadier
hand, a softer step, a thicker skin.

The first steps are cheap, the last ones cost thirty times as much. So four people who are good at something get home
more often than one who is a legend. What you don't spend is kept.

The report counts for "Team" who fell to nobody's gun, but to a car that burst, say. All of us learn from these.

What is learned at night counts twice. A job with hardly anybody to kill teaches a little extra. And if nobody
comes back, nobody has learned anything; I would have thought that goes without saying.
@Charindex[The squad])"},

    {"Start/I-208", "The way there",
        R"(Sometimes the job finds them first. Then they fight where they are stopped, with what they have, and if
enough of them are left, they go on to where they were sent. There is no bed in between, no shop, and no bandage
that still holds.

So nobody leaves with an empty pack because the job is only a small one. The panel of a job shows how likely an
ambush is; E fills all the kits before you send them.

The Faithful like to put a machine into the middle of such a street. It has to be broken, and it is not the one
that shouts.
@I-203c[Command posts])"},

    {"Characters/I-241", "Doctor Soane",
        R"(Amrit Soane cut up frogs for the university until a frog cut back. He runs our laboratories and is polite to
everything that he opens.

He will ask you for creatures, one kind at a time, and he wants them in one piece: knocked over, not shot. If it
goes wrong he asks again, six times for each kind. Then he sighs and works with what he has, which is nothing.
@I-221[How to catch one]

He says that nobody who is sent to him with a bite should be told what he writes on the card. It is only the date.
@I-203b[Laboratories])"},

    {"Characters/I-242", "Marta at the radio",
        R"(That is me. I have this chair, this lamp and the nights. By day I am told that there is a city.

When somebody calls, I slow the clock down, whatever you had set. With plus and minus you make the time pass
faster and slower, and with Space it waits. You won't sleep through anything on my watch.

The Tab key shows you the next who waits, Return opens his card. If I sound short, it is because there are others
on the line. When they come home I always say the same, and it isn't for you to hear.
@I-201[What can wait])"},

    {"Characters/I-243", "Dole at the depot",
        R"(Henrik Dole has never been late, has never been thanked, and has a form for it. What we carry went through
his hands, and he counts with his lips.

When we are attacked a lot, his people want it in writing that we are still worth it. The papers lie at some works
outside, since that is where papers go. Three times he asks politely. The fourth letter says goodbye, whatever you
have brought him, and after that nothing new comes to the depot.

What keeps him from writing is fewer attacks. Every dotted line on the map makes the next letter more likely, so
clean out the nests where they begin.

He sends socks, too. Nobody has ordered them.
@I-206[Orders])"},

    {"Characters/I-244", "Inspector Strake",
        R"(Her station has eleven desks and four policemen. The other seven sing. She hasn't locked them up, since she
needs the cells for evidence, and the evidence moves.

Some of her people still walk their rounds, and some tenants have found guns. They stay with the first of us whom
they meet: send him somewhere, and they come along. Don't count on their guns. They run from whatever they see, and
fire only while they run.

The others will run or cower. Count the hands before you fire: people with nothing in them are on our side, mostly.
@I-202[The Faithful])"},

    {"Characters/I-245", "Deacon Corvin",
        R"(He used to tune pianos. There is a tape of him: a warm voice, no hurry, not a word that one could object to,
and eleven people on it who walk into the river.

There are many deacons now, and they have all learned from him. One stands among his guards and talks.
The guards are good. But all of it hangs on the one who talks: when he falls, the job is done, however many are
left.

So bring the Needle, or a roof, or patience. Don't listen for longer than you have to aim.
@I-202[The Faithful])"},

    {"Characters/I-246", "Teel, who flies",
        R"(Nora Teel has an aeroplane that was built for spraying vines. She comes in under the clouds, pushes out a
crate and goes home without circling, since circling is how one gets to know people.

She throws it where a flare burns, and not before the time on your clock is up. Until then you hold the place.
When the crate has burst, somebody must pick up what was in it and carry it out. To have looked at it is not
enough; we have tried that.

She takes her coffee with salt. Don't ask.
@I-206[Orders])"},

    {"Characters/I-247", "Sister Amity",
        R"(She was with them for a year and left by a coal chute. She makes our soup now, and hums, and stops when she
notices.

What she says about them: nobody is afraid, so don't wait for that. If one has seen you, all of his group know.
They will come from two sides if you let them, never more than two groups at one of us. Whoever stands alone gets
all of it; whoever stands near a friend gets half.

She can't tell what they were promised. She says that it was different for everybody, and that it was true.
@I-202[The Faithful])"},

    {"Characters/I-248", "Old Fenn",
        R"(He repaired street lamps until they stopped sending him bulbs. Most of what you carry has been on his bench,
and he gives it names, so that you bring it back.

His advice is short. A shotgun throws them on their backs: use it where they come through a door. A machine gun
hits little, and it is loud enough to be told from the other side of town. Carry one thing for near and one for
far, and nothing for the look of it.

Against machines, take a charge and lay it on. Bullets only annoy them.
@I-205[Rounds])"},

    {"Stage 1/I-211", "What they sing",
        R"(We have it on tape now. It is a list of streets. They begin at the river and get a little further every night,
and yesterday they had reached ours.

It means that they are not mad, or not only. Somebody plans, and plans by the map as we do. When they attack one
of our houses, the others of that kind may be next: they have noticed what we can't do without.

So if the last call came from a laboratory, leave two healthy people at home tonight. I don't say that they will
be needed. I only write down the streets.
@I-203[Our houses])"},

    {"Stage 1/I-212", "What they carry",
        R"(Most have a rifle from the cellars, which is no worse than ours. Their leaders like shotguns. Some groups
have one with a machine gun, and he is why one should not cross a square.

They throw grenades when they can't see you, so a good wall is good for about ten seconds. After that, go two
steps aside and let them bury the place where you were.

What they drop is yours. If you win, what still lies there comes home with the squad. Their magazines don't fit our
rifles, but Dole takes them as a compliment.
@I-204d[Walls])"},

    {"Stage 1/I-213", "Where attacks begin",
        R"(An attack doesn't fall from the sky. For hours before it they gather in one house, paint a van and quarrel
about who may carry the petrol.

Once they have come we know the house, and a dotted line on the map leads from it to ours. Click on the beginning
of the line. You may go there before they leave again, and then there will be no second time.

It is harder than to wait: there are machines to destroy, there is a deacon, and everybody is at home. But it is
their furniture that gets broken.
@I-245[Deacon Corvin])"},

    {"Stage 1/I-214", "The totems",
        R"(It is a pole of bone and tram cable, as high as a house, and whoever has looked at it for an hour will not
come to supper. They raise one where a street still holds out.

The guards stand close around it and look at it more than at you. Four groups, sometimes; so don't count on quiet
for long. It can be shot to pieces, and explosives are faster.

When it is down, some will come running from all sides. The job is done by then. Don't stay for the argument.
@I-202[The Faithful])"},

    {"Stage 1/I-215", "The warm cellars",
        R"(We have opened one. It was not the boiler. The walls were soft, and they had grown around eleven chairs as a
tree grows around a fence.

There were people on nine of the chairs. They breathed slowly and had something in their mouths like a root.
Ruth counted the pulse of one: four in a minute. Two chairs were empty, and the shoes still stood before them.

Soane says: burn it, and then find the two. We have burned it. If you meet somebody at night who walks without
shoes, don't ask whether he needs help.)"},

    {"Stage 1/I-216", "Two who came back",
        R"(We have found them. They were hanging about at a tram stop, and from afar one would have taken them for
drunk.

They walked like somebody who is carried. They did not look at Jonah, who stood in a doorway ten steps away and
forgot to breathe. When he did remember and moved, both heads turned at once.

He wants it written down that it took a whole magazine. I want it written down that it was the standing still
that saved him, and that he can do it again.
@Characters/Jonah[Jonah Marsh])"},

    {"Stage 1/I-217", "What the altars are for",
        R"(The Faithful don't pray to it. They feed it. What they call an altar is a lid.

We used to think that the brood was a word of theirs. Soane thinks that the Faithful are a word of the brood: the
first thing that it learned to say to us, so that we would open the door.

It won't need them for much longer. When it comes up by itself, the guns will be fewer and the arms longer. Go
through the store, order what throws and burns, and let everybody sleep who can.
@I-241[Doctor Soane])"},

    {"Stage 2/I-220", "The change",
        R"(Since Tuesday nobody sings. In the morning the streets are empty and there is something on the walls that
the rain doesn't take off.

What comes now doesn't think about your gun. It doesn't take cover and doesn't tire. It comes straight on, and that
is the good news: you may choose where it arrives. Find a place with one way in. Put the shotgun in front and the
rifles behind.

On the pavements grow pods: blue ones, purple ones, red ones. Stand right before one of its four sides, and what is
in it gets into you. The lightning among your buttons shows how much. Press B to let it out, or Shift and B to
choose another colour. Everybody has a trick of his own, and nobody likes to talk about it afterwards.
@I-222[What shambles])"},

    {"Stage 2/I-221", "Alive, please",
        R"(Soane wants one of each. He has written a list, in his best hand, and drawn a little box behind every
name.

When the briefing asks for one, four shove grenades lie ready where you start. One of these must knock it over,
and it needs room ahead of it, for it falls on its face. Whatever you shoot, burn or blow up is of no use to him.

So pick them up first, and keep the guns of the others quiet with a click on them all. It pays twice: the lab learns
where that kind is soft, and the night is worth more experience. Without it, the night is worth less.
@EnemyIndex[Creatures])"},

    {"Stage 2/I-222", "What shambles",
        R"(We call them Initiates, since that is what the Faithful call those who are allowed to go downstairs. They come
in packs of five and more.

They are nearly blind to whatever keeps still. Who doesn't move and doesn't fire can let a whole pack go by, and
people have done so, with their eyes shut. One step is enough to end it.

Some have no guns and only their arms; these must come close. Some have one or two guns grown into them. Shoot
those first.
@I-220[The change])"},

    {"Stage 2/I-223", "New neighbours",
        R"(A woman in Vane Street writes that the couple from the third floor have become so quiet. They greet her. They
carry no bags, and they never use the lift.

There are things that can look like us until they have chosen somebody. Then they turn round once, quickly, and
don't look like us any more. We call them Satyrs. They go in pairs.

In a street where all others have run away, whoever still strolls is no tenant. Keep ten steps between you and two
people who are in no hurry.
@I-244[Inspector Strake])"},

    {"Stage 2/I-224", "Something heavy",
        R"(The tram rails in the docks are bent downwards, in pairs, four metres apart. Piotr lay down in one of the
prints and there was room left for his hat.

The large ones are slow to turn. Don't stand together in front of one: go to both sides, and let it make up its
mind. Those with claws only notice what is on their own floor, so a roof is a good place to be.

Rifles are for small things. For these, take a launcher, and mind that it can't be fired lying down.
@Characters/Piotr[Piotr Vance])"},

    {"Stage 2/I-225", "Eggs",
        R"(They lie in fours, as high as a child, and are warm. Around some of them there is a light that stops every
bullet.

The light comes from a cell that glows, a few steps away. Shoot that, and the shield falls. Don't waste rounds
on the eggs before.

Destroy them all, also the small ones at the back. What is in them wakes when it is disturbed, and it is better
disturbed by you, now, than by a postman in a week. Grenades save time where four lie side by side.
@I-226[Under the cells])"},

    {"Stage 2/I-226", "Under the cells",
        R"(What feeds the cells lies below them, and it has a mouth. When a cell bursts, a worm may come up beside it. It
stays where it is, but it spits mines, and these wait for you.

So shoot cells from as far as you can see them, and be on your way before the ground opens. A mine can be shot,
too. Walking around it is cheaper.

Jonah has stepped over one in the dark. He says it purred. He now takes the second place in the line and calls it
tactics.
@I-225[Eggs])"},

    {"Stage 2/I-227", "It looks for ground",
        R"(They used to attack our houses and go home. Now some of them stay, dig, and don't defend themselves while
they do so.

Soane has laid a street map over the places. They are always three blocks apart, like the beds in a garden. He has
not slept since, and he has asked me for the number of the uplink.

If he is right, they will stop coming to us. It will be we who have to go to them. Spend what you have learned,
hire who is good, and keep the command post alive: we shall need short ways.
@I-203c[Command posts])"},

    {"Stage 3/I-230", "The nests",
        R"(A nest covers a block and the eight around it. After some days it is ripe and plants another on each side,
three blocks away, and our houses in between are gone.

All the others are shut as long as the first one lives: it keeps a heart that opens them. So the first nest that
you click on is the one where you will find it. Carry it out.

Then burn the nest that stands nearest to our houses, not the largest. Ground that was cleared stays clean for some
days, which gives you a street to breathe in.
@I-231[Into a nest])"},

    {"Stage 3/I-231", "Into a nest",
        R"(A heart lies ready where you start. Somebody takes it in his hand, walks to the mouth and holds it out.
As soon as you are near, the nest has noticed, and you have a minute, or three if it is sleepy. So clear the way
first, and go near only when everybody is ready.

Once it is open, all who are still alive have to step in. Nobody is fetched later.

There is no van below, and no second bag. Go with full magazines, something that burns, and a medikit for each.
What waits at the bottom has never been woken before.
@I-232[The Matriarch])"},

    {"Stage 3/I-232", "The Matriarch",
        R"(Every nest has one. She fills the room that she sits in, so you can't miss her, and I mean that as advice: fire
whatever you have.

At first you see a pit, and nobody in it. Then she comes up and strikes the ground in front of her, about six steps
away, and it bursts. From twelve steps on her arms reach nobody. Two of the three kinds spit fire as well: against
those, fight from behind something that hides half of you.

She hardly notices who neither moves nor fires. Whoever needs a bandage can have it in a corner, if the others
keep her busy. When she dies, the nest dies with her.
@I-230[The nests])"},

    {"Stage 4/I-250", "When nests grow old",
        R"(Some nests don't spread any more. They grow downwards, and what comes out of them is no longer hungry. It has
orders.

We call these hives. Soane counts eight. They are entered like a nest, with a heart and in a hurry, but nobody
down there is asleep, and the rooms have purposes.

Clear one, and the next gives itself away. Now and then somebody who has found out more falls out of the sky over
the works. Go and look: what is in the wreck can save you a hive.
@I-251[Three kinds of hives])"},

    {"Stage 4/I-251", "Three kinds of hives",
        R"(In some they are born. Clear such a hive, and at least nobody is born there any more.

In some the plague is made, the one that the wind has carried since spring. Clear it, and people open their
windows again.

And some have a door at the bottom. Of these there are three, and only they lead on. As long as we don't know
which is which, all look alike from above. So don't spare your best people for the right one: you will know it when
you are in it.
@I-253[Other skies])"},

    {"Stage 4/I-252", "The Tetrarchs",
        R"(In the deepest room of a hive stands something with four voices, and all of them give orders. When it falls,
the others stop in the middle of a step. Only in a hive with a door do they fight on.

It only strikes at those whom it sees clearly. Pillars, corners, a friend on the other side: whatever makes it turn
its head is worth a magazine. You can't miss it, so don't creep closer than you have to.

Its fire bursts where it lands. If one of you is burning, the others should not run to him. I know that you will.
@I-254[Never alone])"},

    {"Stage 4/I-253", "Other skies",
        R"(Behind the first door there was snow. Tomas brought some along in his cap to prove it, and it was still there in
the morning.

We know of three places now: a harbour under ice, a stone city in a forest, a monastery on a mountain. The brood
was there long before it came to us, and there, too, somebody has fought it. He wrote it on the walls.

You go on from such a door as you are. No bed, no depot. Take what you would take if you never came back, and then
come back.
@I-254[Never alone])"},

    {"Stage 4/I-254", "Never alone",
        R"(This is a rule, and I don't have many. Down in the hives and behind the doors, the last one who stands does
not finish the job. As soon as only one is left, the job is lost, whatever he still has in his magazine.

It is not about courage. Alone, one begins to hear it.

So there are always two who matter: the one in front, and the one who keeps the one in front alive. When you are
down to three, stop, kneel, bandage, and only then go on.
@I-204c[Wounds])"},

    {"Stage 4/I-255", "Their own weapons",
        R"(There are guns that are made of what the hives breathe. Fenn has given them names, Lodestar, Choir, Halo and
Censer, and won't have them in his workshop overnight.

Each of them is a middling gun. But they know each other. When two people fire the same kind at the same time, each
shot is worth three; with a third, it is four. So if you come by some, give everybody the same, select them all, and
point at one thing.

If you mix them, you have four middling guns. Fenn says it is like singing. Amity went out of the room.
@I-248[Old Fenn])"},

    {"Stage 5/I-260", "The Mind",
        R"(Behind the last door something thinks for all of them. It has thought about us for a while.

The way there only ever takes one. Whoever goes through it stays on the other side and waits, and you can't call
him back. When four are there, it begins, without you and without me.

So choose them before you send the first: four who are good together, not the four who are left. Give each a full
pack. They will have nothing else, and it will be a long night.

My rule about the last one doesn't hold there. Whoever still stands can end it, even alone.

I shall leave the radio on.)"},

    {"Characters/I-249", "The ninth",
        R"(There were nine of us at the beginning. The files say eight, since I wrote the files.

Aurel Finch had the idea with the uplink. He said that it might answer if one asked politely, and he went down
into the first cellar with a lamp and a list of questions. We kept his place at the table until May.

Now there is a voice on the empty channel that reads our names at two in the morning, a little before we do. It
gets them all right. If you meet him, he will be kind. Do it from far away.
@I-203d[The uplink])"},
};

} // namespace

// Hands out a view of the table and not a copy. The array is constant and lives as long as the
// program, so callers may keep the span and what it points to, and needn't free anything. The
// entries come in the order of the table, which isn't quite that of their numbers: I-249 stands
// last, after I-260.
std::span<const FileText> IntelligenceTexts()
{
    // The span takes its length from the array's type, so a new entry in the table is included
    // without a count to keep up to date.
    return FILES;
}
