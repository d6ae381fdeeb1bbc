// What briefings and debriefings have in common, whatever the mission is.

#include "Contents.h"
#include "DataSet.h"
#include "MissionTexts.h"

#include <string>

namespace
{

// By their numbers, which the screens know. Some were never given.
constexpr std::string_view SPECIAL_ORDERS = R"(
The special order
**
Be done within *1 seconds, whatever else happens.
**
Be done within *1 seconds.
**
-
**
-
**
-
**
The lab wants an Initiate in one piece. Four shove grenades lie ready where you start. Throw one off its feet with
them: a bullet spoils it. Keep your people selected meanwhile, for whoever is left alone shoots.
**
The lab wants a Satyr in one piece. Four shove grenades lie ready where you start. Throw it off its feet with them
while it is a beast: a bullet spoils it. Keep your people selected meanwhile, for whoever is left alone shoots.
**
The lab wants a Kindred in one piece. Four shove grenades lie ready where you start. Throw it off its feet with them,
where it has room to fall. There may be only one, so keep your people selected: whoever is left alone shoots it.
**
The lab wants a Spawn in one piece. Four shove grenades lie ready where you start. Throw it off its feet with them,
where it has room to fall. There may be only one, so keep your people selected: whoever is left alone shoots it.
**
The lab wants a Titan in one piece. Four shove grenades lie ready where you start. Throw it off its feet with them,
where it has room to fall. There may be only one, so keep your people selected: whoever is left alone shoots it.
**
Hurt nothing that lives there, not even them. The people have been brought away, and the lab wants to see what the others
do when nobody shoots.
**
Hurt nothing that lives there.
**
Nothing may explode: no grenade, no rocket, no charge. There is gas in the pipes, and in some of the cellars.
**
Use nothing that explodes.
**
Break nothing. Doors, cars, lamps and all that stands about belong to people who would like to come back.
**
Damage nothing that stands there.
**
Look around, and remember what you see. That is all, for once.
**
A flare burns somewhere near, and *1 parcels lie ready where you start. Put all of them down beside it. Friends
will fetch them.)";

// The text of one debriefing. Both have the same eleven records in the same order, divided by
// lines of two stars; a dash keeps the place of one that says nothing, so that those behind it
// don't move up.
struct Debriefing
{
    // Without folder and ending, as in the lists below.
    std::string_view file;
    std::string_view records;
};
// A star is the name of a soldier.
constexpr Debriefing DEBRIEFINGS[] = {
    {"fdebriefing", R"(Report
**
The special order
**
-
**
Done.
**
It went wrong.
**
-
**
Hits
**
* needs a rest and has gone home.
**
* did not come back.
**
-
**
Kills)"},
    {"bdebriefing", R"(Report
**
The special order
**
-
**
That is done.
**
Not this time.
**
-
**
Hits
**
* can't go on and has been sent to bed.
**
* has not come back.
**
-
**
Kills)"},
};

// A line for each thing that a mission may be about, in the order of their numbers.
struct ThingList
{
    std::string_view file;
    // One name to a line. The last one needs its line break too, for the end mark is put directly
    // behind it.
    std::string_view names;
};
// Where single things and several share a list, the second half repeats the order of the first:
// the machine that fouls the air is the second line, and several of them are five lines on, the
// seventh.
constexpr ThingList THINGS[] = {
    {"four c objectives", R"(radio beacon
air sampler
seismograph
ultrasonic horn
spectroscope
jamming set
)"},
    {"City ancient objects", R"(clay tablet
stone knife
golden ankh
scroll
small statue
)"},
    {"crashitem", R"(medical report
disc
folder of papers
steel case
sealed vial
)"},
    // Single ones, then several.
    {"brooddev", R"(a machine that drinks light
a machine that fouls the air
a machine that hums people to sleep
an incubator
a machine without a name
machines that drink light
machines that foul the air
machines that hum people to sleep
incubators
machines without a name
)"},
};

// The debriefing asks what stands in the last line; the others were never given.
std::string ListOptions()
{
    constexpr int UNUSED = 16;
    std::string lines;
    for (int i = 0; i < UNUSED; i++)
        lines += "-\n";
    return lines + "Go home without spending the new experience?\n";
}

} // namespace

// Writes the special orders, both debriefings, the lists of things and the options, each as a text
// file of its own.
void AddBriefingTexts(DataSet& set)
{
    // "crashitem" becomes data\levels\text\crashitem.txt. Spaces in a name stay as they are.
    const auto add = [&set](std::string_view file, std::string_view text)
    { set.AddText(std::string("data\\levels\\text\\").append(file) + ".txt", text); };

    // Special orders and debriefings are made of records, which may run over several lines and go
    // through JoinRecordLines first. The lists below don't, because there each line is an entry of
    // its own.
    add("add objectives", JoinRecordLines(SPECIAL_ORDERS));
    for (const Debriefing& debriefing : DEBRIEFINGS)
        add(debriefing.file, JoinRecordLines(debriefing.records));
    // The four hashes come on a line of their own after the last name.
    for (const ThingList& list : THINGS)
        add(list.file, std::string(list.names) + "####\n");
    add("ingameoptions", ListOptions());
}
