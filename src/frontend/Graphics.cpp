#include "frontend/Graphics.h"

#include "services/Pacing.h"

#include <cstdio>
#include <string>

namespace
{

constexpr const char* GRAPHICS = "data/graphics/16-bit/";

constexpr const char* SCREEN_FILES[] = {
    "finished/background150399.spr",
    "finished/overlay150399.spr",
    "finished/buttons/english/newgamebtn.spr",
    "finished/buttons/english/multiplayerbtn.spr",
    "finished/buttons/english/optionsbtn.spr",
    "finished/buttons/english/quitbtn.spr",
    "logoanims/headings/game.spr",
    "logoanims/headings/options.spr",
    "logoanims/headings/multiplayer.spr",
    "logoanims/headings/hostgame.spr",
    "logoanims/headings/join game.spr",
    "logoanims/headings/tcpip.spr",
    "logoanims/headings/serial link.spr",
    "logoanims/headings/modem.spr",
    "logoanims/headings/load.spr",
    "logoanims/headings/gametype.spr",
    "logoanims/headings/game selection.spr",
    "logoanims/headings/video.spr",
    "logoanims/headings/Audio.spr",
    "logoanims/headings/control.spr",
    "logoanims/headings/quit.spr",
    "logoanims/headings/pbem.spr",
    "logoanims/headings/configuration.spr",
    "logoanims/headings/clone game.spr",
    "logoanims/headings/training.spr",
};
static_assert(std::size(SCREEN_FILES) == static_cast<size_t>(ScreenPicture::Count));

// Five frames with a number in their name and one for the click.
struct ButtonFiles
{
    FrameList list;
    const char* folder;
    const char* numbered;
    const char* selected;
};
constexpr ButtonFiles BUTTON_FILES[] = {
    {FrameList::Back, "Back", "back", "backselected"},
    {FrameList::LoadGame, "Load Game", "Loadgame", "loadgameselected"},
    {FrameList::Load, "load", "load", "loadselected"},
    {FrameList::StartNewGame, "Start New Game", "newgame", "newgameselected"},
    {FrameList::Host, "Host", "host", "hostselected"},
    {FrameList::Join, "Join", "Join", "Joinselected"},
    {FrameList::TcpIp, "tcpip", "tcpip", "tcpipselected"},
    {FrameList::Ipx, "ipx", "ipx", "ipxselected"},
    {FrameList::SerialLink, "Serial Link", "SerialLink", "SerialLinkselected"},
    {FrameList::Modem, "Modem", "Modem", "Modemselected"},
    {FrameList::Create, "Create", "create", "createselected"},
    {FrameList::JoinBottom, "joinbtm", "join", "joinselected"},
    {FrameList::CloneGame, "clonegame", "clonegame", "clonegameselected"},
    {FrameList::Training, "training", "training", "trainingselected"},
    {FrameList::Start, "start", "start", "startselected"},
    {FrameList::Yes, "yes", "yes", "yesselected"},
    {FrameList::No, "no", "no", "noselected"},
    {FrameList::Apply, "apply", "apply", "applyselected"},
    {FrameList::Video, "Video", "Video", "Videoselected"},
    {FrameList::Audio, "Audio", "Audio", "Audioselected"},
    {FrameList::Control, "Control", "Control", "Controlselected"},
    {FrameList::Publisher, "kavrelgames", "kavrelgames", "kavrelgamesselected"},
    {FrameList::PlayByMail, "pbem", "pbem", "pbemselected"},
    {FrameList::Search, "search", "search", "searchsel"},
    {FrameList::LoadCampaignLobby, "loadcampaignlobby", "loadcamp", "loadcampselected"},
    {FrameList::LoadCampaign, "loadcampaign", "lcamp", "lcampselected"},
    {FrameList::LeftArrow, "leftarw", "leftarw", "leftarwselected"},
    {FrameList::RightArrow, "rightarw", "rightarw", "rightarwselected"},
};

struct ListFiles
{
    FrameList list;
    const char* folder;
    std::array<const char*, 8> files;
};
constexpr ListFiles LIST_FILES[] = {
    {FrameList::TitleSparks, "Frontend/LogoAnims/Normal/Random Frames/",
        {"alltext", "bigright", "scribblebig", "scribblefull", "scribblesmall", "smallleft", "whiteout"}},
    {FrameList::PageSparks, "Frontend/LogoAnims/Overlay/Random Frames/",
        {"alltext", "bigright", "scribblebig", "fullscribble", "scribblesmall", "smallleft", "whiteout"}},
    {FrameList::TeamIcons, "sprites/teamicons/",
        {"dk_blusymb", "dk_greensymb", "l_blusymb", "oransymb", "pinksymb", "purpsymb", "redsymb",
            "yelosymb"}},
    {FrameList::ListBox, "Frontend/LogoAnims/boxes/", {"listbox"}},
    {FrameList::EditBox, "Frontend/LogoAnims/boxes/", {"editbox"}},
    {FrameList::SmallListBox, "Frontend/LogoAnims/boxes/", {"smalllistbox"}},
    {FrameList::TeamRoster, "Frontend/LogoAnims/boxes/", {"team roster"}},
    {FrameList::ChatBox, "Frontend/LogoAnims/boxes/", {"chatbox"}},
    {FrameList::AdvancedBox, "Frontend/LogoAnims/boxes/", {"advancedbox"}},
    {FrameList::PlayerBox, "Frontend/LogoAnims/boxes/", {"playerconbox"}},
    {FrameList::CharacterBox, "Frontend/LogoAnims/boxes/", {"characterbox"}},
    {FrameList::Arrows, "Frontend/LogoAnims/scroll arrows/",
        {"up", "middle", "down", "left", "middlevert", "right", "skinboxarrowleft", "skinboxarrowright"}},
    {FrameList::CheckBox, "Frontend/LogoAnims/scroll arrows/", {"checkbox", "checkboxchkd"}},
};

struct FontFile
{
    const char* name;
    bool coloured;
};
constexpr FontFile FONT_FILES[] = {
    {"verdana10pt", false},
    {"verdana12pt", false},
    {"bookantiqua15pt", true},
    {"bookahilite15pt", true},
    {"bookantiqua20pt", true},
    {"bookanthilite15pt", true},
    {"verdana20pt", false},
};
static_assert(std::size(FONT_FILES) == static_cast<size_t>(FrontEndFont::Count));

FramePtr LoadPicture(const std::string& name)
{
    return LoadImageFile(GRAPHICS + name);
}

std::vector<FramePtr> LoadButton(const ButtonFiles& button)
{
    const std::string folder = std::string("Frontend/LogoAnims/text highlights/") + button.folder + '/';
    std::vector<FramePtr> frames;
    for (const char number : {'1', '2', '3', '4', '5'})
    {
        // The one file that was named with a blank.
        const bool blank = button.list == FrameList::LoadCampaignLobby && number == '4';
        frames.push_back(LoadPicture(folder + button.numbered + '0' + number + (blank ? " .spr" : ".spr")));
    }
    frames.push_back(LoadPicture(folder + button.selected + ".spr"));
    return frames;
}

} // namespace

void FrontEndGraphics::Load()
{
    // Everything goes before anything comes: the arena need not hold both.
    for (FramePtr& picture : screens)
        picture.reset();
    for (std::vector<FramePtr>& list : frames)
        list.clear();

    for (size_t i = 0; i < fonts.size(); i++)
    {
        const std::string path = std::string(GRAPHICS) + "Fonts/" + FONT_FILES[i].name + ".spr";
        if (FONT_FILES[i].coloured)
            fonts[i] = std::make_unique<CColourFont>(path);
        else
            fonts[i] = std::make_unique<CFont>(path);
    }
    for (size_t i = 0; i < screens.size(); i++)
    {
        screens[i] = LoadPicture(std::string("Frontend/") + SCREEN_FILES[i]);
        PumpEvents();
    }
    for (const ButtonFiles& button : BUTTON_FILES)
    {
        frames[static_cast<size_t>(button.list)] = LoadButton(button);
        PumpEvents();
    }
    for (const ListFiles& list : LIST_FILES)
        for (const char* file : list.files)
            if (file)
                frames[static_cast<size_t>(list.list)].push_back(
                    LoadPicture(std::string(list.folder) + file + ".spr"));
}

const SpriteFrame* FrontEndGraphics::Frame(FrameList list, int frame) const
{
    const std::vector<FramePtr>& all = frames[static_cast<size_t>(list)];
    return frame >= 0 && frame < static_cast<int>(all.size()) ? all[static_cast<size_t>(frame)].get()
                                                              : nullptr;
}
