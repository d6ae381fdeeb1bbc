// Players against each other. Who wins is a matter of points, so each game says what it pays for.

#include "MissionTexts.h"

namespace
{

// Each entry is a name and one long text, cut into parts by lines that hold nothing but two
// asterisks. The parts go in threes: a few words of story, then the rules with their points, then
// the task in a sentence. Where a game has six parts, the second three tell of a variant, as in
// ctf, first with one flag for everybody and then with one for each team. *1 stands where the
// number of minutes belongs. The strings are raw, so line breaks are part of the text. Points and
// seconds are plain words here and have to be kept in step with the games by hand.
constexpr MissionText TEXTS[] = {
    {"ctf",
        R"(There is one flag out there, and everybody wants it. Nobody remembers who put it up.
**
Step on it to take it, and carry it to the mark of your own base: that is worth 10 points, and one more every 5
seconds while it stands there. So somebody should stay with it. Whoever falls drops it, and whoever shoots him gets
a point.
**
Bring the flag to your base and keep it there.
**
Every team has a flag. By tonight one of them should have two.
**
Step on the others' flag to take it, and carry it to the mark of your own base: that is worth 10 points, and one
more every 5 seconds while it stands there. Winning your own flag back is worth 5. Each soldier whom you shoot is
worth one, so it pays to go round him.
**
Bring the others' flags to your base, and keep your own.)"},

    {"arena", R"(An empty quarter, two teams or more, and no plan. The neighbours have gone to the cinema.
**
Each soldier of another team whom you shoot is worth 10 points, and costs his team 5. Stay together: a single
soldier is worth as much as a careful one and is found sooner. It ends after *1 minutes.
**
Shoot the other teams' soldiers. After *1 minutes the points count.)"},

    {"hold", R"(There is a plate in the ground out there. It does nothing at all. You want it.
**
Whoever steps on it takes the post for his team, until somebody else does: that is worth 10 points, and one more
every 10 seconds that you hold it. Its sign shows your colour then. It ends after *1 minutes.
**
Step on the plate and keep the others off it.
**
There are several plates out there, and you cannot stand on all of them.
**
Whoever steps on one takes that post for his team, until somebody else does: that is worth 10 points, and one more
every 10 seconds that you hold it. Their signs show whose they are. It ends after *1 minutes.
**
Take the posts, and keep the others off them.)"},

    {"survive", R"(You come with what you carry. After that you live on what other people have thrown away.
**
Search lockers, bins and boxes, the yellow dots on the small map: every find is worth a point. Each soldier of
another team whom you shoot is worth 10, and he drops all that he has, a white dot. Whoever comes back from the dead
comes with empty hands.
**
Search for things, and shoot the other teams' soldiers.)"},

    {"LR Runner", R"(You are the runner. All the others are not.
**
You have 15 seconds before they start. Each 5 seconds on the run are a point, each hunter whom you shoot is worth
10, and if nobody has got you after *1 minutes, that is worth 50.
**
Keep away from them for *1 minutes.
**
The rules have not changed since they were written, which was just now.
**
You have 15 seconds before they start. Each 5 seconds on the run are a point, each hunter whom you shoot is worth
10, and if nobody has got you after *1 minutes, that is worth 50. If they do get you, you lose 10 and run on.
**
Keep away from them for *1 minutes.)"},

    {"LR Hunter", R"(One of you is running. The others are after him, and so are you.
**
He has a start of 15 seconds. Whoever shoots him gets 5 points. The other hunters are no friends of yours, but no
prey.
**
Find the runner and shoot him.
**
The rules have not changed since they were written, which was just now.
**
He has a start of 15 seconds. Whoever shoots him gets 5 points, and he runs on, so don't go home. If nobody gets
him in *1 minutes, he has won.
**
Find the runner and shoot him, again and again.)"},
};

} // namespace

// Hands out a view of the table and copies nothing. The table is a constant that lasts as long as
// the program, so the view may be kept. The span takes its length from the array, so a new entry
// needs no count to be changed, and the entries come in the order in which they are written above.
// Callers can read the texts through it but not alter them.
std::span<const MissionText> TeamMissions()
{
    return TEXTS;
}
