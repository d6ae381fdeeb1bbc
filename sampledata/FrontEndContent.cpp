/*
 * Makes the pictures of the menus and adds them to the data set. Two large canvases, the title and
 * the same with a page over it, are drawn once, and nearly everything else is cut from them so
 * that it fits its surroundings without a seam; only the text buttons are drawn on canvases of
 * their own. The flickering names need both canvases before the steady name is on them, the lit
 * words and headings need them after.
 */
#include "Contents.h"
#include "DataSet.h"
#include "FrontEndArt.h"
#include "SmoothText.h"

#include <string>

namespace
{

void Add(DataSet& set, const std::string& name, const Canvas& canvas)
{
    set.AddPicture("frontend\\" + name, canvas.ToPicture(), true);
}

struct Heading
{
    const char* file;
    const char* text;
};
constexpr Heading HEADINGS[] = {
    {"game", "NEW GAME"},
    {"options", "OPTIONS"},
    {"multiplayer", "MULTIPLAYER"},
    {"hostgame", "HOST A GAME"},
    {"join game", "JOIN A GAME"},
    {"tcpip", "BY ADDRESS"},
    {"serial link", "SERIAL LINK"},
    {"modem", "PHONE BOOK"},
    {"load", "LOAD"},
    {"gametype", "KIND OF GAME"},
    {"game selection", "GAMES FOUND"},
    {"video", "VIDEO"},
    {"audio", "AUDIO"},
    {"control", "CONTROLS"},
    {"quit", "REALLY QUIT?"},
    {"pbem", "PLAY BY E-MAIL"},
    {"configuration", "TEAMS AND RULES"},
    {"clone game", "CITY FROM A CODE"},
    {"training", "TRAINING"},
};

void AddHeadings(DataSet& set, const Canvas& page)
{
    constexpr int HEIGHT = 44;
    for (const Heading& heading : HEADINGS)
    {
        // Cut from the page right below the name, from row 79 to 123, so the heading brings along
        // the background of that very place.
        Canvas canvas = page.CutOut(PAGE_LEFT, LOGO_HEIGHT, PAGE_WIDTH, HEIGHT);
        const SmoothText text(heading.text, 20, 3);
        text.Draw(canvas, 15, 27, MENU_AMBER, Mix(MENU_AMBER, MENU_DARK, 0.25f));
        canvas.FillRectangle(15, 35, PAGE_WIDTH - 14, 36, Faded(MENU_GREEN, 0.45f));
        Add(set, std::string("logoanims\\headings\\") + heading.file, canvas);
    }
}

// Buttons that glow up while the mouse is over them.
struct TextButtonArt
{
    const char* folder = nullptr;
    const char* file = nullptr;
    const char* selected = nullptr;
    const char* text = nullptr;
    // Where the words begin. The mark starts 12 pixels further left, so this must not be less than
    // 12: with 14 it begins at column 2.
    int left = 20;
};
// Folder and file together make the name of a picture. "join" and "joinbtm" have the same files
// and differ by their folder alone.
constexpr TextButtonArt TEXT_BUTTONS[] = {
    {"back", "back", "backselected", "BACK", 14},
    {"load game", "loadgame", "loadgameselected", "LOAD GAME"},
    {"load", "load", "loadselected", "LOAD"},
    {"start new game", "newgame", "newgameselected", "NEW CAMPAIGN"},
    {"host", "host", "hostselected", "HOST"},
    {"join", "join", "joinselected", "JOIN"},
    {"tcpip", "tcpip", "tcpipselected", "BY ADDRESS"},
    {"ipx", "ipx", "ipxselected", "THIS NETWORK"},
    {"serial link", "seriallink", "seriallinkselected", "SERIAL LINK"},
    {"modem", "modem", "modemselected", "PHONE BOOK"},
    {"create", "create", "createselected", "CREATE"},
    {"joinbtm", "join", "joinselected", "JOIN"},
    {"clonegame", "clonegame", "clonegameselected", "CITY FROM A CODE"},
    {"training", "training", "trainingselected", "TRAINING"},
    {"start", "start", "startselected", "START"},
    {"yes", "yes", "yesselected", "YES"},
    {"no", "no", "noselected", "NO"},
    {"apply", "apply", "applyselected", "APPLY"},
    {"video", "video", "videoselected", "VIDEO"},
    {"audio", "audio", "audioselected", "AUDIO"},
    {"control", "control", "controlselected", "CONTROLS"},
    {"kavrelgames", "kavrelgames", "kavrelgamesselected", "KAVREL GAMES"},
    {"pbem", "pbem", "pbemselected", "BY E-MAIL"},
    {"search", "search", "searchsel", "SEARCH"},
    {"loadcampaignlobby", "loadcamp", "loadcampselected", "LOAD CAMPAIGN"},
    {"loadcampaign", "lcamp", "lcampselected", "LOAD CAMPAIGN"},
    {"leftarw", "leftarw", "leftarwselected", "<"},
    {"rightarw", "rightarw", "rightarwselected", ">"},
};

void AddTextButtons(DataSet& set)
{
    constexpr int HEIGHT = 32;
    constexpr int BASELINE = 23;
    constexpr int FRAMES = 6;
    for (const TextButtonArt& button : TEXT_BUTTONS)
    {
        const SmoothText text(button.text, 19, 1);
        for (int frame = 0; frame < FRAMES; frame++)
        {
            // Frames 0 to 4 fade in with a light of 0, 0.25, 0.5, 0.75 and 1. Frame 5 is the
            // selected state; its light would be 1.25, but each place that uses light for a colour
            // takes a fixed value for it instead.
            const bool selected = frame == FRAMES - 1;
            const float light = static_cast<float>(frame) / (FRAMES - 2);
            const Colour colour = selected ? MENU_AMBER : Mix(MENU_DIM, MENU_PALE, light);
            // The four pixels on the right leave room for the dark copies, which reach two pixels
            // beyond the letters.
            Canvas canvas(button.left + text.Width() + 4, HEIGHT);
            // The letters' soft edges need something dark to lie on.
            for (const auto& [x, y] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {1, 1}, {2, 2}})
                text.Draw(canvas, button.left + x, BASELINE + y, MENU_DARK, MENU_DARK);
            text.Draw(canvas, button.left, BASELINE, colour,
                Mix(colour, MENU_GREEN, selected ? 0 : 0.2f + 0.4f * light));
            // A mark in the margin points at what the mouse is over.
            const auto edge = static_cast<float>(button.left);
            const Spot mark[] = {{edge - 12, 11}, {edge - 6, 16.5f}, {edge - 12, 22}};
            // Frame 0, without the mouse, has no mark. Frame 1 shows it at a quarter of its
            // strength.
            if (frame > 0)
                canvas.FillPolygon(
                    mark, Mix(MENU_DARK, selected ? MENU_AMBER : MENU_GREEN, selected ? 1 : light));

            std::string name = std::string("logoanims\\text highlights\\") + button.folder + '\\';
            if (selected)
                name += button.selected;
            else
            {
                // Frames count from 0 but names from 1: frame 0 of "back" becomes "back01" and
                // frame 4 "back05". The single digit allows no more than nine such frames.
                name += std::string(button.file) + '0' + static_cast<char>('1' + frame);
                // One file has a blank in its name.
                if (frame == 3 && std::string_view(button.file) == "loadcamp")
                    name += ' ';
            }
            Add(set, name, canvas);
        }
    }
}

// The name of the game with a flaw in its light.
void AddFlickers(DataSet& set, const Canvas& background, const char* folder, const char* const (&files)[7])
{
    // Each row belongs to the file name at the same index, so the two must be kept in the same
    // order. The first dims all letters alike, the last mainly the seventh.
    constexpr LogoLight FLICKERS[7] = {
        {0.96f, 0.96f, 0.96f, 0.96f, 0.96f, 0.96f, 0.96f, 0.96f},
        {1, 1, 1, 1, 1, 0.98f, 0.95f, 0.92f},
        {1, 0.95f, 1, 0.97f, 1, 0.95f, 1, 1},
        {0.97f, 1, 0.95f, 1, 0.95f, 1, 0.97f, 1},
        {1, 1, 1, 0.93f, 1, 1, 1, 1},
        {0.92f, 0.96f, 1, 1, 1, 1, 1, 1},
        {1, 1, 1, 1, 1, 1, 0.75f, 1},
    };
    // DrawLogo places the letters by the columns of the whole picture, so the part must start at
    // column 0. It is cut down to the columns of the page only once the name is on it.
    const Canvas part = background.CutOut(0, 0, PAGE_LEFT + PAGE_WIDTH, LOGO_HEIGHT);
    for (size_t i = 0; i < std::size(FLICKERS); i++)
    {
        // A fresh copy each time, or the glow of one flicker would add to that of the next.
        Canvas canvas = part;
        DrawLogo(canvas, FLICKERS[i]);
        Add(set, std::string("logoanims\\") + folder + "\\random frames\\" + files[i],
            canvas.CutOut(PAGE_LEFT, 0, PAGE_WIDTH, LOGO_HEIGHT));
    }
}

} // namespace

void AddFrontEnd(DataSet& set)
{
    Canvas title = DrawMenuBackground();
    Canvas page = DrawPageBackground(title);
    AddFlickers(set, title, "normal",
        {"alltext", "bigright", "scribblebig", "scribblefull", "scribblesmall", "smallleft", "whiteout"});
    AddFlickers(set, page, "overlay",
        {"alltext", "bigright", "scribblebig", "fullscribble", "scribblesmall", "smallleft", "whiteout"});

    // Must come after the flickers: with the steady name already beneath them, their dimmer
    // letters would lie on its full light.
    DrawLogo(title, STEADY_LOGO);
    DrawLogo(page, STEADY_LOGO);
    SmoothText("THE OSTREL PROJECT", 13, 14).Draw(title, PAGE_LEFT + 16, 96, MENU_PALE, MENU_GREEN);
    Add(set, "finished\\background150399", title);
    Add(set, "finished\\overlay150399", page.CutOut(PAGE_LEFT, 0, PAGE_WIDTH, PAGE_HEIGHT));
    for (const MenuWord& word : MENU_WORDS)
    {
        // Copied for each word, so that no picture shows two words lit.
        Canvas lit = title;
        DrawLitWord(lit, word);
        Add(set, std::string("finished\\buttons\\english\\") + word.file,
            lit.CutOut(word.left, word.top, word.width, word.height));
    }
    // Comes after the name is drawn, so that any of its glow below row 79 is in the headings too.
    AddHeadings(set, page);
    AddTextButtons(set);
}
