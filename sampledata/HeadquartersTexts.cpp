// What the headquarters say: the words of their buttons, and the news that the player reads over the map.

#include "Contents.h"

#include "DataSet.h"

#include <string>
#include <string_view>

namespace
{

// By their numbers. Some were never given.
constexpr std::string_view TIPS[] = {
    "City map",
    "Equipment",
    "Files",
    "Options",
    "This kit for everybody",
    "Next soldier",
    "Previous soldier",
    "Up",
    "Down",
    "Left",
    "Right",
    "Next page",
    "Previous page",
    "Next entry",
    "Previous entry",
    "Index",
    "Order or hand back",
    "Everybody as remembered",
    "As remembered",
    "Remember this kit",
    "Take everything off",
    "About weapons",
    "About this",
    "Louder",
    "Softer",
    "-",
    "-",
    "Leave the headquarters",
    "-",
    "More",
    "Fewer",
    "-",
    "Other campaigns",
    "-",
    "-",
    "Back",
    "Save here",
    "Don't save",
    "Open this campaign",
    "Load this",
    "Save under this name",
};

// One message, which becomes one text file. All members are views of literals, so the table can be
// constant and owns no text.
struct Flash
{
    // Becomes the file's name exactly as it is spelt here, in its mixture of capitals and small
    // letters, with only the folder and the ending added. Messages about a man and a woman have
    // separate files, as in MSGmaleinjury and MSGfemaleinjury.
    std::string_view file;
    // Written again above the late text, so both versions always carry the same title.
    std::string_view title;
    // The raw literals keep their line breaks, and these go into the file as they stand. A text
    // ends without one, because the break after it is added when the file is put together. Marks
    // such as *1 and *2 are not replaced here but written out as they are.
    std::string_view text;
    // Left empty where one text serves for the whole campaign. The attacks on the command post,
    // the headquarters and the laboratory have one, in which the brood takes the place of the
    // Faithful. PBEM uses it differently: there it says that the war is over.
    std::string_view lateText{}; // once the brood has shown itself
};
// The rows may stand in any order, as each goes into a file of its own. What matters is that no
// two have the same file name.
constexpr Flash FLASHES[] = {
    {"splashone", "The Faithful march",
        R"(They came out of the cellars last night, armed and singing. The police have stopped answering.
Wherever a ring closes on the map, somebody is still waiting for us: click on it and send the squad.)"},
    {"splashtwo", "Not people",
        R"(What their priests kept under the altars has come upstairs. It has claws, and it does not sing.
Bring a living one to the lab when you are asked to: every answer we have came from there.)"},
    {"splashthree", "The nests",
        R"(The brood has stopped raiding. It is building, and what it covers does not come back by itself.
Click on a nest and burn it out, the nearest to our sites first.)"},
    {"splashfour", "The hives",
        R"(Eight nests have grown into hives, and some of them hold a door that leads out of this city.
Destroy a hive and the next one gives itself away.)"},
    {"splashfive", "The Mind",
        R"(Behind the last door something thinks for all of them. It knows by now that we are coming.
One soldier at a time can go through the portal. When four wait on the other side, it ends.)"},
    {"msgfaithbad", "Only one left",
        R"(The Faithful have burned down all but one of our sites of a kind. If that one falls, so does the city.
Answer every call from it, whatever else is waiting.)"},
    {"msgbroodbad", "Only one left",
        R"(The brood has grown over all but one of our sites of a kind. If that one falls, so does the city.
Answer every call from it, whatever else is waiting.)"},
    {"MATreq", "Empty shelves",
        R"(We are attacked so often that the depot wants a report on whether we are worth it. The fourth time it closes.
Bringing the papers won't change that. Clean out the nests where the dotted lines on your map begin.)"},
    {"MATfail", "The depot closes",
        R"(The depot has asked once too often, and nobody there wants to sign for us any more. What we have is what there is.
Only what is on order still comes. Count your magazines, and bring home what you find.)"},
    {"NEWTEC", "From the lab", R"(Something new has come off the workbench, and it has not exploded twice.
You can order it in the files, under equipment.)"},
    {"MSGBADspec", "Nothing learned",
        R"(The lab has asked for a living one six times, and six times there was nothing to put on the table.
They won't ask again. Whatever that kind could have told us, it keeps to itself.)"},
    {"MSGSpecINT", "The Initiate",
        R"(It was somebody once: there is a tram ticket in what used to be a pocket.
The lab knows its kind now, and has something new for you on the depot's list.)"},
    {"MSGSpecSAT", "The Satyr", R"(It jumped through two panes of safety glass and apologised to neither.
The lab has cut a pattern after its hide. There is something new on the depot's list.)"},
    {"MSGSpecSPA", "The Spawn", R"(The lab asks who thought it wise to carry that through the canteen.
They have found what it cannot bear, and bottled it. There is something new on the depot's list.)"},
    {"MSGSpecTIT", "The Titan", R"(It took eleven people and a lorry to get it through the gate.
The lab has learned from its plates. There is something new on the depot's list.)"},
    {"MSGSpecKIN", "The Kindred", R"(It has learned our names from listening through the wall.
It has also shown the lab a few things. There is something new on the depot's list.)"},
    {"MSGhelicrash", "Lights going down",
        R"(Something fell out of the clouds over the works, and nobody's aircraft are missing.
Get there before the brood does, and bring back whatever is in one piece.)"},
    {"HIVEall", "All doors found", R"(Every hive that hid a door is ash, and one door is still open.
Behind it lies the way to the Mind. It is marked on your map.)"},
    {"MSGcache", "A hidden store",
        R"(The squad has found more than we can account for. Whoever else would like to be a friend may pay for it.
If nobody is left to ask, we keep what the books have room for.)"},
    {"MSGmaleinjury", "*1 is in hospital", R"(He walked home on his own and fell over in the doorway.
The doctors will keep him for about a day. He has asked for his boots twice.)"},
    {"MSGfemaleinjury", "*1 is in hospital", R"(She walked home on her own and fell over in the doorway.
The doctors will keep her for about a day. She has asked for her boots twice.)"},
    {"MSGcharacterbroodmale", "*1 is back", R"(He signed himself out, against advice and through a window.
He can go along on the next job.)"},
    {"MSGcharacterbroodfemale", "*1 is back", R"(She signed herself out, against advice and through a window.
She can go along on the next job.)"},
    {"FCPAtak", "Command post attacked",
        R"(The Faithful are on the stairs of our command post. The radio operator is holding the door with a filing cabinet.
Send the squad before the ring runs out, or the post is gone.)",
        R"(The brood is coming up through the floor of our command post.
Send the squad before the ring runs out, or the post is gone.)"},
    {"HQAtak", "Headquarters attacked",
        R"(The Faithful have found one of our headquarters. They knocked first.
Send the squad before the ring runs out, or the house is gone.)",
        R"(The brood is inside the walls of one of our headquarters, and it is not looking for the door.
Send the squad before the ring runs out, or the house is gone.)"},
    {"LABAtak", "Laboratory attacked",
        R"(The Faithful want what lies in the lab's cold room. The night shift would rather keep it.
Send the squad before the ring runs out, or the lab is gone.)",
        R"(The brood has come to the lab for its own.
Send the squad before the ring runs out, or the lab is gone.)"},
    {"MSGuplinkcapt", "The uplink is silent",
        R"(The station on the roof sends one word over and over, and it is not one of ours.
Take the uplink back before the ring runs out. Without it nobody outside knows that we are alive.)"},
    {"MSGSupplyArrive", "Supplies from the air",
        R"(The aircraft drops our order where somebody lights a flare.
If nobody does, it takes all of it home again, and brings it along with our next order.)"},
    {"MSGSupplyDepart", "A load goes out", R"(What the lab has packed must leave the city tonight.
Hold the street until it is in the air.)"},
    {"HIVEbreed", "A nursery",
        R"(The hive you cleared was where they are born. Others do the same, but this one won't.
Look at your map: it shows every hive that we know of.)"},
    {"HIVEportal", "A door", R"(We know now which hive hides a door. It is marked on your map.
Clear it, and see where the door leads.)"},
    {"HIVEplague", "The source of the plague",
        R"(The hive you cleared made what the wind carried. People are opening their windows.
Look at your map: it shows every hive that we know of.)"},
    {"msgfaithgameover", "The city kneels",
        R"(The last light in our windows went out a little before four. In the streets they are singing.
Somewhere, somebody will have to begin again.)"},
    {"msgbroodgameover", "The city breathes",
        R"(There are no streets any more, only what has grown over them. From far away it looks asleep.
Somewhere, somebody will have to begin again.)"},
    {"MSGuplinklost", "Nobody is listening",
        R"(The uplink has fallen, and with it the last voice that could call for help.
The maps outside this city will be drawn without it.)"},
    {"MSGspecGameOver", "No answer in time",
        R"(The lab has stopped asking. What it needed to know, it will not learn here.)"},
    {"MSGvictory", "The city is silent",
        R"(What thought for all of them thinks no more. Under the streets nothing moves.
Towards morning somebody opened a window, and then a whole street did. You have won this war.)"},
    {"PBEM", "Your turn is over", R"(The next mission is your friend's. Send him this file by e-mail:
*1
It lies in this folder:
*2
He opens it with New game, Load game. When his answer comes, do the same with it.)",
        R"(This war is over, and your friend does not know it yet. Send him this file by e-mail:
*1
It lies in this folder:
*2
He opens it with New game, Load game, and reads how it ended.)"},
};

} // namespace

// Writes two kinds of files from the tables above: a single list with the words of all buttons,
// one to a line, and a separate file for each message. Nothing is read back or checked, so a wrong
// mark or a missing line would only show where the files are used.
void AddHeadquartersTexts(DataSet& set)
{
    // The folder is written with backslashes, doubled because of the literal, and both kinds of
    // files lie under it. The paths added below have to go on in the same manner.
    const std::string folder = "data\\levels\\text\\";
    std::string tips;
    for (const std::string_view tip : TIPS)
        tips.append(tip).append("\n");
    // A tip is found by its line, so the order of the table is part of the format. That is why
    // numbers without words keep a line with a dash: "Leave the headquarters" is the 28th line,
    // and without one of the two dashes before it, it would slip to the 27th and everything after
    // it would move along. New words belong in place of a dash or at the end.
    set.AddText(folder + "Interface Tips.txt", tips);

    // Each row gives exactly one file, whether it has a late text or not.
    for (const Flash& flash : FLASHES)
    {
        // Title and text, each closed by a line break. It takes the text as a parameter so that
        // the early and the late version are built alike, and it holds the row by reference, which
        // is enough because it is used only within this pass of the loop.
        const auto entry = [&flash](std::string_view text)
        { return std::string(flash.title).append("\n").append(text).append("\n"); };
        // The line with two asterisks is written only together with a second version. Without a
        // late text this stays empty, and the file has no trace of it.
        const std::string late = flash.lateText.empty() ? "" : "**\n" + entry(flash.lateText);
        // For LABAtak the file reads: title, early text, a line with **, the title again, late
        // text, and a line with ####. For MSGvictory it is title, text and ####. The last line
        // closes every file, so it stands outside the part that may be missing. A text should not
        // contain a line that consists of either mark, since it would look the same as the real
        // one.
        set.AddText(folder + "files\\screen flashes\\" + std::string(flash.file) + ".txt",
            entry(flash.text) + late + "####\n");
    }
}
