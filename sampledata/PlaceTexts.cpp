// What is told of the place in which a mission is played.

#include "Contents.h"
#include "DataSet.h"
#include "MissionTexts.h"

#include <array>
#include <string>

namespace
{

// What one sees in the streets of a district, after the words that name the place. While the brood grows, the
// same streets are told anew.
struct Streets
{
    // Each view ends a sentence that Describe begins with a name and a colon, so it starts in
    // lower case: "*1 *2: banks, a hotel and windows as high as a tram." A fourth view doesn't
    // compile, but one left out becomes an empty string, and Describe would still write a record
    // for it.
    std::array<std::string_view, 3> views;
    std::string_view farewell;
};
struct District
{
    // Goes into the path as it stands, so its words and spaces have to be those of the folder
    // under data\levels.
    std::string_view folder;
    Streets early;
    Streets late;
};

// The table decides which names are used: an entry here is told as a street, as grounds and as a
// corner, one in GROUNDS as grounds alone. Moving a folder to the other table therefore changes
// the length of both its texts, from ten records to four. The order of the entries has no effect
// on them.
constexpr District TOWN[] = {
    {"uptown residential",
        {{"tall houses with names instead of numbers, and a canal that nobody looks at. The curtains are "
          "drawn, and behind them somebody moves.",
             "a quiet street with trees in boxes. The bell-plates are of brass, and half of the names on "
             "them have been scratched out.",
             "flats with balconies, and a ladder up to one of the roofs. The dogs have gone. The leads still "
             "hang on the hooks."},
            "Everybody comes home."},
        {{"tall houses, and something taller that leans on them. The canal has stopped, and it is warm.",
             "trees in boxes, with veins in the bark. Nobody has drawn the curtains. There are no curtains.",
             "balconies that have grown together over the street. Lamps still burn in a few rooms. Don't go "
             "and ask."},
            "Everybody comes home. I mean it."}},
    {"uptown commercial",
        {{"banks, a hotel and windows as high as a tram. The mannequins have been turned to face the wall.",
             "wide pavements and nowhere to hide. A clock over the arcade shows ten past four, and has for a "
             "week.",
             "shops that sell one hat at a time. The doormen have left, and the doors are open."},
            "Don't touch the hats. Come home."},
        {{"banks with their shutters burst from inside. The money lies about, and nobody bends down for it.",
             "an arcade full of something that breathes. The clock still shows ten past four, through a "
             "skin.",
             "shop windows, and behind the glass it is dark and moves. What stands there now are not "
             "mannequins."},
            "Come home with what you brought: each other."}},
    {"city midtown residential",
        {{"flats over a canal, every second lamp dead. Behind the curtains they still cook supper.",
             "three storeys on both sides, washing on the lines, and a small park where nobody walks his dog "
             "any more.",
             "a street like yours. There are bins, a few parked cars, and one window in which somebody "
             "waves, then stops."},
            "Everybody comes home."},
        {{"flats with roots on the stairs. On the third floor they have hung out a sheet that says NOT YET.",
             "the washing is still on the lines, and it has grown. The park is no longer a park.",
             "a street like yours was. It is warm underfoot, and the bins have been emptied from below."},
            "Everybody comes home. Supper is late, but it is there."}},
    {"city midtown commercial",
        {{"market stalls under canvas, shops with their shutters down, and a bridge over the canal. It "
          "smells of fish and of something else.",
             "depots and shops, wall to wall. There are parked cars to kneel behind, and a ladder that leads "
             "to a roof.",
             "a shopping street after closing time. It has been after closing time since Tuesday."},
            "Bring everybody back, and some bread."},
        {{"market stalls, and the canvas over them beats slowly, like a heart. The prices are still up.",
             "depots with something soft in the doorways. Use the roofs, where it is only wet.",
             "shops that have been eaten from the back. In the front, everything is still in order."},
            "Bring everybody back. Never mind the bread."}},
    {"city slum commercial",
        {{"pawnshops, a cinema without a roof, and more doors than houses. People here saw it first. Nobody "
          "asked them.",
             "stalls made of other stalls. Every second cellar is lit, and there is singing in one of them.",
             "a street that was poor before it was dangerous. The puddles are deeper than they look."},
            "Mind the puddles, and come home."},
        {{"pawnshops full of things that nobody will fetch. Something has moved in and pays no rent.",
             "cellars that have come up into the street. The singing has stopped. That is worse.",
             "boards, wire and flesh, and not easy to tell apart. Keep to the middle, where you can see your "
             "feet."},
            "Come home, all of you."}},
    {"city slum residential",
        {{"houses that hold each other up. Five families share a tap, and all of them have stopped drinking "
          "from it.",
             "narrow yards and broken stairs. Somebody has painted an eye on each door that said no.",
             "ruins with people in them. They will not open, but they will bang on a pipe when something "
             "comes."},
            "Nobody stays there overnight. You neither."},
        {{"the houses still hold each other up, with a little help. Don't lean on the walls.",
             "yards overgrown from wall to wall. Those who could leave have left. Those who couldn't can be "
             "heard.",
             "ruins, and what has made its bed in them. Nobody bangs on the pipes any more."},
            "Nobody stays there. Nobody."}},
};

// Places that are known by one name, whatever kind of name it is.
constexpr District GROUNDS[] = {
    {"industrial steelworks",
        {{"cold furnaces, rails that lead into the dark, and a hall as large as a cathedral. The night shift "
          "went in on Monday.",
             "slag heaps, cranes and iron stairs. Every step can be heard, theirs as well.",
             "the chimney smokes again. The works have been shut for two years."},
            "Leave by the gate, all of you."},
        {{"the furnaces are warm, and it isn't coal. Roots as thick as a man follow the rails.",
             "iron stairs with something soft on every step. Now nobody hears anybody.",
             "the chimney breathes in, and after a while it breathes out."},
            "Leave by the gate, while there is one."}},
    {"industrial general",
        {{"sheds, tanks and a fence with a hole in it. The watchman's kettle is still warm. The watchman is "
          "not there.",
             "loading ramps and stacks of barrels. Read the labels before you hide behind one.",
             "long halls with broken skylights. By day they made buttons here."},
            "Wipe your feet when you come home."},
        {{"the fence has grown, and the hole with it. Something has licked the tanks clean.",
             "barrels that have hatched. The ramps are slippery, so walk, even if you would rather not.",
             "long halls with a roof of skin. The machines are running, but they make no buttons."},
            "Come home. Leave the boots outside."}},
    {"docks",
        {{"cranes, containers and black water. A ship has been waiting for its crew since Sunday.",
             "warehouses in a row, ropes, rats. The rats are all going the same way. Go the other.",
             "wet planks and fog. One hears the chains before one sees the cranes."},
            "Nobody goes swimming. Come home."},
        {{"the water has a skin, and the ship has been pulled under it up to the bridge.",
             "warehouses, and something that has tied them together. There are no rats left.",
             "the fog is warm, and it smells of breath. The chains have stopped."},
            "Stay away from the water, and come home."}},
};

// Writes one record for each view, in the order of the table, and closes each with a line of two
// stars, the last one too. So the results for several names can be put one after another, and the
// farewell behind them, without adding a separator. The marks *1 and *2 pass through as they are;
// nothing here puts the name of a street in their place.
std::string Describe(std::string_view name, const Streets& streets)
{
    std::string records;
    for (const std::string_view view : streets.views)
        records.append(name).append(": ").append(view).append("\n**\n");
    return records;
}
// Expects records that end in a separator line, as those of Describe do; otherwise the farewell
// would run on from the last view. The four hashes close the whole list, so this is applied once
// to a text, after all its records have been joined. Appending changes the function's own copy,
// not the caller's string.
std::string Finish(std::string records, const Streets& streets)
{
    return records.append(streets.farewell).append("\n####\n");
}

// A street has a name and a word, works too, and a corner has the names of both its streets.
std::string DescribeTown(const Streets& streets)
{
    // Three names times three views give nine records, and the farewell is the tenth. Counted from
    // 0, the street has records 0 to 2, the grounds 3 to 5, the corner 6 to 8, and the farewell is
    // 9. Swapping the calls would change which records speak of a corner. Calling Finish for each
    // name would put three end marks into one text.
    return Finish(Describe("*1 *2", streets) + Describe("The grounds of *1 *2", streets) +
                      Describe("Where *1 meets *2", streets),
        streets);
}
std::string DescribeGrounds(const Streets& streets)
{
    // Three views and the farewell make four records. The name is the one that the middle group in
    // DescribeTown has.
    return Finish(Describe("The grounds of *1 *2", streets), streets);
}

// Where one gets by chance or through a door: how it looks, what to do and, but for the sewers, what to
// beware of.
struct RemotePlace
{
    std::string_view folder;
    // The whole text in one string, with a line of two stars between records and none after the
    // last. Its lines are broken to fit the source, often inside a sentence, so it has to go
    // through JoinRecordLines before it is stored. The views above need no such step: their
    // literals hold no line breaks.
    std::string_view records;
};
// The first three records of each entry tell how the place looks. Those on what to do are other
// wordings of one task, not steps that follow each other: in "oriental internal" each of them
// speaks of the four marks or stones and of twelve steps. A change to the task has to be made in
// all of them. Such numbers are plain words here and are not taken from a mission's data.
constexpr RemotePlace REMOTE[] = {
    {"sewers",
        R"(You were on your way to somebody else. Then the van stood still, and all lamps in the street went
out at once. What did it is under you.
**
The van won't start, the radio is dead, and from the drains comes a hum. This is not the job that you came for. It has
to be done first.
**
Somebody knew which way you would take. They have waited for you down here, with something that drinks a city's light.
**
It stands in the tunnels and drains whatever has a current. Destroy it, and you can drive on. They will try to stop you
on the way.
**
Find the thing that hums and shoot it to pieces. You needn't kill all of them. Save some magazines: the other job still
waits.
**
Go towards the hum. There they will be thickest, and there it stands. When it is broken, the lamps come back, and so
do you.)"},

    {"external submarine base",
        R"(The door has let you out into snow. Below the ice lies a harbour, and somebody has left
the lights on.
**
It is noon, and as dark as at home. There are a fence, a few huts, and a steel door in the ice.
**
Somebody kept submarines here. There are fresh tracks in the snow, and none of them were made by boots.
**
Find the way down into the harbour. Stay together: you only go on when the last of you has come.
**
The brood was here long before it came to us. Go in and see what it was looking for, all of you, and by the same door.
**
There is no way back to the hive. So go down, and take along what you find.
**
The guns on the walls turn towards whatever moves. They can be shot to pieces.)"},

    {"internal submarine base",
        R"(A harbour under the ice. The water is black, the boats are still there, and in one of
them somebody knocks.
**
Concrete, rust and red lamps. On the wall stands, in six languages, that one must not run.
**
It is warmer than outside. Something has seen to that.
**
Go on, past the boats and down. Step on every plate in both silos: together they arm the switch in the control room.
Use it, and then use it once more. Behind it a lift beside the reactor takes you on, as soon as all stand on it.
**
The way leads through the control room. Its switch answers when all plates in both silos have been stepped on, and then
it has to be used twice. The lift beside the reactor leaves when all of you stand on it. What they kept here was not
theirs, and it is older than the ice.
**
The guns on the walls still work. When only one of you is left, the mission is lost.)"},

    {"oriental external",
        R"(The door has let you out on a mountain. Above you stands a monastery. Its bells are ringing,
and nobody pulls them.
**
Thin air, a thousand steps, and at the end of them a gate. The prayer flags hang inwards.
**
Monks lived here for nine hundred years and kept something asleep. Then they stopped answering letters.
**
Two ways lead away from the path up here. First take the one to the guide's hall and destroy both generators there:
until then, the plates of the high gate do nothing. The other way leads to the yards and to that gate: if you come into
yards first, turn back.
**
What they kept is behind the high gate, above the yards. Its plates do nothing while a generator runs in the guide's
hall, and to that hall leads a way of its own, down here. Go there first. Whoever comes into yards has taken the wrong
way.
**
There is no way back to the hive. Destroy both generators in the guide's hall, beside the path: if you come into yards,
you have taken the wrong way. Then go up through the yards, and step on all plates that you find there.
**
You won't get your breath back up here, so don't run without need. When only one of you is left, the mission is lost.)"},

    {"oriental internal",
        R"(It is quiet in here, and it smells of wax. Somebody has swept the floor this morning.
**
Long halls, gold and dust. On the walls somebody has painted how it was done the last time.
**
The candles burn. There are hundreds, and each stands beside a pair of shoes.
**
Take four prayer stones along from the gallery in the first hall. In the innermost one a Matriarch is asleep: lay a
stone on each mark in the floor there. That wakes her, and then she can die: from twelve steps away, for her arms tear
up all the floor around her. Whatever bars the way falls with the totems here and the generators in the side halls.
**
A Matriarch sleeps in the innermost hall and can't be killed like that. Prayer stones from the gallery in the first hall
wake her, one on each of the four marks around her. Then keep twelve steps away. Destroy the totems here and the
generators in both side halls, or the way to her stays shut.
**
Do as it is painted: break the totems, take four prayer stones from the gallery, destroy the generators in both side
halls, lay the stones on the marks inside, and go twelve steps back: she turns faster than anybody runs.
**
When only one of you is left, the mission is lost. The monks had that painted as well, quite large.)"},
};

// Stands apart from REMOTE because two folders share this text, while an entry there is written to
// one. The folder given here is only the first; AddPlaceTexts names the second. In each wording of
// the task two of the four plates open the way to the temple and all four its door, so each also
// has to say that arches there lead to the pyramids still left.
constexpr RemotePlace FOREST = {
    "external maya", R"(The door has let you out into a forest. It is hot, everything screams,
and between the trees there are steps.
**
A stone city, and the forest has nearly eaten it. Nearly: something keeps the paths clear.
**
The air is so wet that matches won't burn. Somebody has built four pyramids here and has not put them on any map.
**
There are four pyramids in the city, and a stone plate in each. Each has an arch of its own in the forest. Two plates
open the way to the last temple, where arches lead to the other two, and all four the door in it. Stay together: you only
go on when the last of you has come.
**
Those who built the city fed something under its last temple. It is still fed. Four arches in the forest lead to four
pyramids with a plate in each. Two plates open the way to that temple, all four its door, and beside it are arches to the
pyramids that are left.
**
There is no way back to the hive. Step on the plates in the four pyramids; to each leads an arch in the forest. After the
second plate the way back takes you to the last temple, with arches to the other two. After the fourth its door opens.
**
In one of the pyramids a Matriarch sits beside the plate, as old as the stones. She needn't die: tread on it and get out
of her reach. When only one of you is left, the mission is lost.)"};

} // namespace

// Adds 26 texts: two for each of the six town districts and the three grounds, one for each of the
// five remote places, one extra file for the harbour in the snow, and the forest's text twice.
// Streets and grounds are told in an early and a late state, the other places in one. No path
// comes up twice, so the order of the steps doesn't matter.
void AddPlaceTexts(DataSet& set)
{
    // Builds a path such as data\levels\docks\FBriefing.txt. It uses append because the folder is
    // a string_view, which + can't join to a string before C++26. The path is a temporary that
    // lasts until AddText has returned. The set is captured by reference, so the texts land in the
    // caller's.
    const auto add = [&set](std::string_view folder, const char* file, std::string_view text)
    { set.AddText(std::string("data\\levels\\").append(folder).append("\\").append(file), text); };

    for (const District& district : TOWN)
    {
        // The early streets belong in FBriefing.txt, the late ones in BBriefing.txt. The names
        // differ in one letter and both texts have the same form, so a mix-up would cause no error
        // and only tell of the streets in the wrong state.
        add(district.folder, "FBriefing.txt", DescribeTown(district.early));
        add(district.folder, "BBriefing.txt", DescribeTown(district.late));
    }
    for (const District& district : GROUNDS)
    {
        add(district.folder, "FBriefing.txt", DescribeGrounds(district.early));
        add(district.folder, "BBriefing.txt", DescribeGrounds(district.late));
    }
    // These texts are neither built from names and views nor given a farewell: the records of the
    // table are stored as JoinRecordLines returns them. A new entry in REMOTE is picked up here
    // without further code.
    for (const RemotePlace& place : REMOTE)
        add(place.folder, "Briefing.txt", JoinRecordLines(place.records));
    // The briefing of this place ends with the guns on the walls, while those of the other
    // submarine base and of both oriental places say in their last record when the mission is
    // lost. Here that sentence has a file of its own, a list of one record, so the end mark
    // follows at once.
    add("external submarine base", "descriptions.txt",
        "When only one of you is left, the mission is lost.\n####\n");
    // The second name is made a string_view by hand because a braced list in a range-based for
    // needs one type throughout, and FOREST.folder is a string_view already. A change to FOREST
    // reaches both folders.
    for (const std::string_view folder : {FOREST.folder, std::string_view("internal maya")})
        add(folder, "Briefing.txt", JoinRecordLines(FOREST.records));
}
