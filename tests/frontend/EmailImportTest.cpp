/*
 * Passes turn files to the program as if they had been opened from a mail, and checks which are
 * imported, which are reported as already known and which are refused. The fixture writes one real
 * turn, and the tests reuse its bytes under other file names, since the name tells whose game and
 * which mission it is. Import reports success with an empty text, and a refusal must leave
 * folders, load path and running game as they were.
 */
#include "Fuzz.h"
#include "campaign/EmailTurn.h"
#include "campaign/SaveSlots.h"
#include "frontend/FileImport.h"
#include "network/Network.h"
#include "network/ReplayArchive.h"
#include "platform/Files.h"
#include "services/CommandLineFile.h"
#include "support/FullDisk.h"
#include "support/RunningCampaign.h"

namespace
{

// What a friend has sent, or somebody who is none.
class EmailImportTest : public RunningCampaign
{
protected:
    // The replay of mission 3 must be in place before the turn is written. WriteEmailTurn leaves
    // the file's name in g_szSentTurn, from which the bytes are read back.
    EmailImportTest()
    {
        m_Game.SetGameName("Ann");
        m_Game.m_nMissionCount = 3;
        PutFile("player/Replays/Ann/Ann-3-01012026.ARF", PackReplay({{1}, {2}, {3}, {4}}));
        EXPECT_EQ(WriteEmailTurn(), "");
        m_Turn = *Platform::ReadFile("PBEM/Ann/" + g_szSentTurn);
    }
    // The load path and the file given at the start are globals and would reach into the next
    // test.
    ~EmailImportTest() override
    {
        g_nIntroSkip = NO_FILE;
        g_szLoadPath.clear();
    }

    void Receive(const std::string& name, std::span<const uint8_t> bytes) const
    {
        PutFile("mail/" + name, bytes);
        RecogniseCommandLineFile((m_Folder / "mail" / name).string());
    }
    bool HasFolder(const std::string& game) const
    {
        return std::filesystem::exists(m_Folder / "player/PBEM" / game);
    }

    CNetwork m_Network;
    std::vector<uint8_t> m_Turn;
};

TEST_F(EmailImportTest, AnOlderTurnIsNotTakenUnasked)
{
    Receive("Ben-3-01012026.APE", m_Turn);
    EXPECT_FALSE(IsEmailGameKnown());
    ASSERT_EQ(ImportEmailGame(), "");
    EXPECT_EQ(Platform::ListFolder("PBEM/Ben/Replays").size(), 1u);

    struct Row
    {
        const char* name;
        bool isKnown;
    };
    // Ann's turn was sent, Ben's was received.
    for (const Row& row : {Row{"Ann-1-01012026.APE", true}, Row{"Ann-3-01012026.APE", true},
             Row{"Ann-4-01012026.APE", false}, Row{"Ben-2-01012026.APE", true},
             Row{"Ben-3-05012026.APE", true}, Row{"Ben-4-01012026.APE", false}})
    {
        Receive(row.name, m_Turn);
        // A mission up to the last one sent or received is known, whatever its date: Ben-3 of
        // another day counts as known, Ben-4 does not.
        EXPECT_EQ(IsEmailGameKnown(), row.isKnown) << row.name;
    }
    // The last row left Ben-4 as the current file, which was not known. A quick save in Ben's game
    // alone changes the answer.
    PutFile("player/" + QuickSaveIn("PBEM/Ben/Mission Data/"), "a turn that was begun");
    EXPECT_TRUE(IsEmailGameKnown());
}

TEST_F(EmailImportTest, WhatCannotBeUsedChangesNothing)
{
    const EmailTurn turn = *UnpackEmailTurn(m_Turn);
    std::vector<uint8_t> inMission = turn.savedGame;
    inMission.insert(inMission.end(), {1, 0, 0, 0, 0});
    struct Row
    {
        const char* name;
        std::vector<uint8_t> bytes;
    };
    // In order: a turn one byte short, a replay that is none, a saved game with bytes added, a
    // name whose mission differs from the turn's, and a game name that would lead out of the
    // folder.
    const Row rows[] = {
        {"Eve-3-01012026.APE", {m_Turn.begin(), m_Turn.end() - 1}},
        {"Eve-3-01012026.APE", PackEmailTurn({{1, 2, 3}, turn.savedGame})},
        {"Eve-3-01012026.APE", PackEmailTurn({turn.replay, inMission})},
        {"Eve-4-01012026.APE", m_Turn},
        {"..-3-01012026.APE", m_Turn},
    };
    for (const Row& row : rows)
    {
        Receive(row.name, row.bytes);
        EXPECT_NE(ImportEmailGame(), "") << row.name;
    }
    Receive("Eve-3-01012026.APE", m_Turn);
    {
        // The same turn is good, so only the full disk can make this import fail.
        const FullDisk disk(1000);
        EXPECT_NE(ImportEmailGame(), "");
    }
    EXPECT_TRUE(Platform::ListFolder("PBEM/Eve/Mission Data").empty());
    EXPECT_EQ(g_szLoadPath, "");
    EXPECT_EQ(m_Game.m_szGameName, "Ann");
}

TEST_F(EmailImportTest, DamagedTurnsDoNoHarm)
{
    FuzzReader(m_Turn, 25,
        [this](const std::vector<uint8_t>& bytes)
        {
            Receive("Eve-3-01012026.APE", bytes);
            const bool isTaken = ImportEmailGame().empty();
            EXPECT_EQ(HasFolder("Eve"), isTaken);
            // A folder left from one round would spoil the next round's check.
            std::filesystem::remove_all(m_Folder / "player/PBEM/Eve");
        });
}

} // namespace
