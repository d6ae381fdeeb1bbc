#include "frontend/LoadGamePage.h"

#include "campaign/CampaignStart.h"
#include "campaign/EmailTurn.h"
#include "campaign/GameState.h"
#include "campaign/SaveSlots.h"
#include "campaign/SavedGame.h"
#include "devices/DirectInput.h"
#include "frontend/CampaignPages.h"
#include "frontend/FileImport.h"
#include "frontend/SessionPages.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "services/Archive.h"
#include "services/CommandLineFile.h"
#include "services/FileHelpers.h"
#include "services/LetterCase.h"

#include <algorithm>
#include <tuple>

namespace
{

std::string EndingOf(const std::string& name)
{
    const size_t dot = name.rfind('.');
    return dot == std::string::npos ? std::string() : InSmallLetters(name.substr(dot));
}

bool IsWithin(std::string_view folder, const std::string& root)
{
    const std::string_view above = folder.substr(0, root.size());
    const std::string_view below = folder.substr(above.size());
    return ArchiveNameCompare(above, root) == 0 && (below.empty() || below.front() == '/');
}

std::string SavesFolder()
{
    return Platform::PlayerFolder() + "/SaveGames";
}

// Of games by e-mail, which lie beside those that are played alone.
std::string TurnsFolder()
{
    return Platform::PlayerFolder() + "/PBEM";
}

std::string LabelOf(const std::string& name, const char* kind)
{
    const ImportName file = ReadImportName(name);
    return InSmallLetters("<" + file.game + " (" + std::to_string(file.mission) + ") ") + kind;
}

void Refuse(const std::string& reason)
{
    g_lpNetwork->RunMessageBox("This game cannot be loaded.\r" + reason, BOX_TICK);
}

} // namespace

// --- The list

void LoadGamePage::Open()
{
    const std::string wanted = SavesFolder() + (IsShared() ? "/Multiplayer" : "");
    const std::string folder = Platform::FindPath(wanted);
    m_szFolder = folder.empty() ? wanted : folder;
    m_bDrives = false;
    ListFolder();
}

void LoadGamePage::ListFolder()
{
    m_Entries = {{Kind::Parent, {}, NetworkText(TEXT_PARENT_FOLDER)}};
    if (m_bDrives)
        m_Entries = {{Kind::Folder, {}, "[/]"}};
    else
    {
        if (ArchiveNameCompare(m_szFolder, SavesFolder()) == 0 && FileExists(TurnsFolder()))
            m_Entries.push_back({Kind::Folder, TurnsFolder(), "[BY E-MAIL]"});
        for (const auto& entry : Platform::ListFolder(m_szFolder + '/'))
            if (entry.isFolder)
                m_Entries.push_back({Kind::Folder, entry.name, "[" + InCapitals(entry.name) + "]"});
            else
                AddFile(entry.name, entry.modified);
    }
    // Folders by their names, then the quick save, then the newest game.
    std::ranges::stable_sort(m_Entries, {},
        [](const Entry& entry)
        { return std::tuple(std::min(entry.kind, Kind::SavedGame), -entry.modified); });

    m_Where.m_Text = WhereWeAre();
    m_Files.m_Rows.clear();
    for (const Entry& entry : m_Entries)
        m_Files.m_Rows.push_back(entry.label);
    m_Files.m_nSelected = m_Files.m_nTopRow = 0;
    m_OpeningClick = {};
}

// The end of a long path tells more than its beginning.
std::string LoadGamePage::WhereWeAre() const
{
    constexpr int WIDTH = 405;
    if (IsShared())
        return {}; // saved games of friends lie in one place
    const CFont& font = m_FrontEnd.m_Graphics.Font(FrontEndFont::Small);
    std::string path = m_szFolder + '/';
    while (font.GetTextWidth(path) > WIDTH && path.find('/', 4) != std::string::npos)
        path = "..." + path.substr(path.find('/', 4));
    return path;
}

// Those that were played together have a page of their own.
bool LoadGamePage::HasSavedGames() const
{
    return IsByMail() || (IsWithin(m_szFolder, SavesFolder()) &&
                             IsWithin(m_szFolder, SavesFolder() + "/Multiplayer") == IsShared());
}

bool LoadGamePage::IsByMail() const
{
    return !IsShared() && IsWithin(m_szFolder, TurnsFolder());
}

void LoadGamePage::AddFile(const std::string& name, int64_t modified)
{
    const std::string ending = EndingOf(name);
    if (ending == ".arf" || ending == ".ape")
    {
        const char* const kind = ending == ".arf" ? "replay>" : "PBEM>";
        m_Entries.push_back({Kind::OtherFile, name, LabelOf(name, kind), modified});
    }
    else if (ending != ".asg" || !HasSavedGames())
        return;
    else if (IsQuickSaveName(name))
        m_Entries.push_back(
            {Kind::QuickSave, name, "<" + InSmallLetters(NetworkText(TEXT_QUICK_SAVE)) + ">", modified});
    else if (IsByMail() && IsReceivedTurn(name))
        m_Entries.push_back({Kind::SavedGame, name, LabelOf(name, "PBEM>"), modified});
    else if (const auto save = ReadSaveName(name))
        m_Entries.push_back({Kind::SavedGame, name,
            InSmallLetters(
                "<" + std::string(save->description) + " (Mission " + std::to_string(save->missions) + ")>"),
            modified});
}

// --- The player's choice

void LoadGamePage::Run()
{
    // The second click on a folder, or on what opened this page, falls into a list that nobody has read.
    if ((g_pDirectInput->GetMouseButtonsPressed() & 1) != 0 && m_OpeningClick.IsRepeated())
        g_pDirectInput->ClearMouseButtons();
    m_Load.m_bDisabled = m_Files.m_nSelected < 0 || m_Entries[m_Files.m_nSelected].kind < Kind::QuickSave;
    const int selected = m_Files.m_nSelected;
    m_FrontEnd.RunWidgets(m_Widgets);
    const int clicked = m_Files.m_nClickedRow;
    const bool isFileMeant = clicked == selected && !m_Load.m_bDisabled && g_pDirectInput->WasDoubleClicked();
    if (clicked >= 0 && !isFileMeant)
        Enter(Entry(m_Entries[clicked]));
    else if (m_Load.m_bClicked || isFileMeant)
    {
        m_FrontEnd.PlayClick();
        Load(m_Entries[m_Files.m_nSelected]);
    }
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

void LoadGamePage::Enter(const Entry& entry)
{
    if (entry.kind > Kind::Folder)
        return;
    if (entry.kind == Kind::Folder)
    {
        if (entry.name.starts_with('/'))
            m_szFolder = entry.name;
        else if (!m_bDrives)
            m_szFolder += '/' + entry.name;
        m_bDrives = false;
    }
    else if (m_szFolder.empty())
        m_bDrives = true;
    else
        m_szFolder.resize(m_szFolder.rfind('/'));
    ListFolder();
}

void LoadGamePage::Load(const Entry& entry)
{
    const std::string path = m_szFolder + '/' + entry.name;
    if (entry.kind != Kind::OtherFile)
        return LoadSavedGame(entry, path);
    // The next front end takes it in as if the player had opened it with the game.
    RecogniseCommandLineFile(path);
    if (g_nIntroSkip != NO_FILE && HasImportName())
        return m_FrontEnd.RequestLeave(FRONT_END_REBUILD, 0);
    g_nIntroSkip = NO_FILE;
    Refuse("It is neither a replay nor a game received by e-mail, or it has lost its name.");
}

// A quick save belongs to the campaign in whose folder it lies; all others tell their own.
void LoadGamePage::LoadSavedGame(const Entry& entry, const std::string& path)
{
    const size_t campaign = IsByMail() ? m_szFolder.rfind('/') : std::string::npos;
    const std::string folder = m_szFolder.substr(0, campaign);
    const std::string game = entry.kind == Kind::QuickSave ? folder.substr(folder.rfind('/') + 1)
                                                           : entry.name.substr(0, entry.name.find('-'));
    if (!IsGameName(game))
        return Refuse("The file does not tell which campaign it belongs to.");
    if (const std::string fault = CheckSavedGame(path); !fault.empty())
        return Refuse(fault);
    if (IsShared())
    {
        m_FrontEnd.m_szGameName = game;
        OpenSession(m_FrontEnd, GAME_COOPERATIVE);
    }
    const int32_t gameType = IsByMail() ? GAME_BY_EMAIL : IsShared() ? GAME_COOPERATIVE : GAME_SINGLE;
    if (!StartCampaign(m_FrontEnd, game, gameType))
        return;
    g_szLoadPath = path;
    g_DebugChoice.mission = false;
}
