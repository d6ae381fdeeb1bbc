#pragma once

#include "devices/OpeningClick.h"
#include "frontend/CommonWidgets.h"
#include "frontend/FrontEnd.h"
#include "frontend/VoiceField.h"

#include <string>
#include <vector>

// Chooses a file to go on with, anywhere in the tree of folders: a saved game, a replay or a game received by
// e-mail.
class LoadGamePage : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Open() override;
    void Run() override;

private:
    enum class Kind
    {
        Parent,
        Folder,
        QuickSave,
        SavedGame,
        OtherFile, // known by what is in it
    };
    struct Entry
    {
        Kind kind;
        std::string name; // on the disk
        std::string label;
        int64_t modified = 0;
    };

    void ListFolder();
    std::string WhereWeAre() const;
    void AddFile(const std::string& name, int64_t modified);
    bool IsShared() const { return m_FrontEnd.m_nPage == PageId::MultiplayerLoad; }
    bool HasSavedGames() const;
    bool IsByMail() const;
    void Enter(const Entry& entry);
    void Load(const Entry& entry);
    void LoadSavedGame(const Entry& entry, const std::string& path);

    std::string m_szFolder;       // absolute, without a separator at its end; empty for the root
    bool m_bDrives = false;       // they show in place of a folder
    OpeningClick m_OpeningClick;  // of this list
    std::vector<Entry> m_Entries; // as the rows of the list

    Panel m_Panel{m_Widgets, {158, 131}, FrameList::AdvancedBox};
    TextList m_Files{m_Widgets, "files", {174, 142}, {169, 142, 569, 357}, 14};
    Label m_Where{m_Widgets, {163, 366}, {}, FrontEndFont::Small};
    TextButton m_Load{m_Widgets, "load", {146, 564}, {164, 569, 256, 595}, FrameList::Load};
    BackButton m_Back{m_Widgets};
};

// A campaign that was played with friends, to go on with it.
class MultiplayerLoadPage final : public LoadGamePage
{
public:
    using LoadGamePage::LoadGamePage;
    void Run() override
    {
        m_Voice.TakeOver();
        LoadGamePage::Run();
    }

private:
    TextField m_Name{
        m_Widgets, "player name", {161, 397}, {166, 402, 577, 429}, m_FrontEnd.m_szPlayerName, 19};
    Label m_NameLabel{m_Widgets, {160, 372}, NetworkText(TEXT_PLAYER_NAME)};
    VoiceField m_Voice{m_Widgets, 445};
};
