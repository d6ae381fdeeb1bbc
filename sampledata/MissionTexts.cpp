// What a mission is about, in the words of those who send the squad.

#include "Contents.h"

#include "DataSet.h"

#include <string>
#include <string_view>

namespace
{

struct MissionText
{
    std::string_view file;
    // In one or two sentences; the headquarters show nothing else of the file. Further records follow after a
    // line with "**".
    std::string_view records;
};

constexpr MissionText CULT[] = {
    {"objectives faithful general",
        R"(They have gathered in the dark, and they know that we are coming. Leave nothing of it standing.)"},
    {"objectives faithful deacon",
        R"(A deacon preaches to a street that has stopped laughing. Get past the guards: when the deacon falls, it is over.)"},
    {"objFOURf",
        R"(One of the Faithful hunts alone and has asked for us by name. Be the first to find the other.)"},
    {"objFOURl",
        R"(The Faithful have raised a totem, and every night more of them kneel before it. Bring it down.)"},
    {"objFOURmfaith", R"(Cultists hold a street, and the people in it. Leave no cultist standing.)"},
    {"objFOURn",
        R"(The Faithful have got hold of an armoured car, but not of a driver. Destroy it before they find one.)"},
    {"objFOURp",
        R"(Down there, something is being pumped into the city's water. Destroy the pumps, and whoever runs them.)"},
    {"objFOURr",
        R"(What the Faithful have stolen lies hidden in the bins of this street. Search those that we have marked.)"},
    {"objTWOb", R"(Their van is loaded and ready to leave. Destroy it where it stands.)"},
    {"cstrong",
        R"(From here the Faithful attack our houses. Destroy their machines, and leave none of them to build new ones.)"},
};

constexpr MissionText WORKS[] = {
    {"objONEa",
        R"(At the works, somebody is charging cells for the brood. Shoot every one, and mind the ground beside them: it is hungry.)"},
    {"objONEb",
        R"(Flares mark where our instruments have to stand. They lie ready where you start: put one down beside each flare.)"},
    {"objONEd",
        R"(Two generators keep each other alive. Blow up both within twenty seconds, or the first one was for nothing.)"},
    {"objONEe",
        R"(A force field hangs on two switches. Throw both within twenty seconds, then leave the works: it will not be long.)"},
    {"objONEf",
        R"(What the depot asks us for lies somewhere at the works. Find it and carry it out, or our shelves stay empty.)"},
    {"ObjFOURk",
        R"(Something came down at the works in the night. Carry home what is left of it, before others do.)"},
};

constexpr MissionText STREETS[] = {
    {"objFOURb",
        R"(Our device needs a few minutes alone with the brood, and the brood has noticed. Stay close to it until it is done.)"},
    {"objFOURc", R"(A device lies ready where you start. Carry it to the flare and put it down there.)"},
    {"objFOURdMALE",
        R"(Somebody who understands the brood is hiding here, with papers that prove it. Bring both home.)"},
    {"objFOURdFEMALE",
        R"(Somebody in uniform has seen too much and is hiding here, with the proof. Bring both home.)"},
    {"ObjFOURg", R"(Something very old has come to light here, and the brood wants it back. Carry it out.)"},
    {"objFOURq",
        R"(What sits in the cars of this street will break out within minutes. Blow up every car before it does.)"},
    {"objFOURs",
        R"(Something unborn hangs in this street and is growing. Destroy all of it, however small.)"},
    {"objFOURt",
        R"(Two machines stand here in the shape of people. Blow up both within twenty seconds, or the other one warns the city.)"},
};

constexpr MissionText BROOD[] = {
    {"objTWOa",
        R"(Eggs lie here in fours, some of them under a shield. Shoot the glowing cell near by to bring it down, and leave no egg whole.)"},
    {"objTWOc",
        R"(The brood travels in crates now. Destroy every one of them, before somebody signs for it.)"},
    {"objFOURa",
        R"(There are eggs between the houses, some of them under a shield. Shoot the glowing cell near by, and leave no egg whole.)"},
    {"objFOURe",
        R"(It is quiet there, and will be for about a minute. Find a good wall, and leave nothing alive that comes.)"},
    {"objFOURhone", R"(The brood tries out something new here. Leave nobody to tell it whether it worked.)"},
    {"objFOURhmulti",
        R"(The brood tries out several new things here. Leave nobody to tell it which one worked.)"},
    {"ObjFOURi",
        R"(Cells stand in the street and glow, and the brood feeds on them. Shoot every one, and mind the ground beside them.)"},
    {"objFOURmbrood",
        R"(The brood has moved into a street where people still live. Leave nothing alive that hunts them.)"},
    {"objFOURu",
        R"(Somebody has supper in this street with the door locked. Set a beacon beside every flare, so that we know what walks past it.)"},
    {"objFOURv",
        R"(The brood has built machines here, and more of its kind are on the way to them. Destroy all before they arrive.)"},
    {"bstrong",
        R"(From here the brood attacks our houses. Leave no egg, no machine and nothing that walks.)"},
    {"transport",
        R"(The brood is moving house, with a van and its eggs beside it. Destroy the van and every egg before it drives on.)"},
};

constexpr MissionText NESTS[] = {
    {"Objpheromone", R"(The first nest keeps a heart that opens all the others. Find it and carry it out.)"},
    {"lair-entrance",
        R"(The nest is shut. A heart lies ready where you start: carry it to the mouth and hold it out, and be quick once you are near.)"},
    {"lair-inside",
        R"(Below waits the Matriarch, who has borne all that lives here. The nest dies with her.)"},
    {"city-Umbilical",
        R"(Under this ground lies the way to the Mind. Leave nothing alive around it, and the way opens.)"},
};

constexpr MissionText HOUSES[] = {
    {"uplink",
        R"(The uplink is cut off, and nobody outside can hear us. Find it and carry it out: without it we have lost.)"},
    {"hqpickup", R"(A load has to leave the city tonight. Leave nobody who could stop it.)"},
    {"hqsupply",
        R"(Our supplies come down beside the flare. Wait for the crate, take what was in it, and leave with it.)"},
    {"HQ",
        R"(They are inside one of our headquarters, and more are on the way. Hold it until none is left.)"},
    {"FCP",
        R"(The command post is under attack. Keep its machines running, and hold out until none of them is left.)"},
    {"lab", R"(They have come to the lab for what we keep there. Hold it until none of them is left.)"},
};

template <class Texts> void Add(DataSet& set, const Texts& texts)
{
    for (const MissionText& text : texts)
        set.AddText("data\\levels\\text\\" + std::string(text.file) + ".txt",
            std::string(text.records).append("\n####\n"));
}

} // namespace

void AddMissionTexts(DataSet& set)
{
    Add(set, CULT);
    Add(set, WORKS);
    Add(set, STREETS);
    Add(set, BROOD);
    Add(set, NESTS);
    Add(set, HOUSES);
}
