#include "shell/MissingScreens.h"

#include "campaign/CampaignStart.h"
#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/Kits.h"
#include "campaign/LevelType.h"
#include "campaign/MissionSetUp.h"
#include "campaign/StartingKits.h"
#include "network/Network.h"

namespace
{

// Sends the first four members to one district after the other, by day and by night.
class MissingHq : public Screen
{
public:
    explicit MissingHq(ArenaPtr<CCharacterDatabase>& database)
    {
        if (g_bStrategicScreenEntered)
            return;
        g_lpGameState->Reset();
        database.reset(); // never two at a time
        database = MakeArena<CCharacterDatabase>();
        g_bStrategicScreenEntered = true;
    }

    static LevelType DistrictAfter(int32_t last)
    {
        switch (last)
        {
        case LEVEL_UPTOWN_RESIDENTIAL:
            return LEVEL_MIDTOWN_RESIDENTIAL;
        case LEVEL_MIDTOWN_RESIDENTIAL:
            return LEVEL_MIDTOWN_COMMERCIAL;
        default:
            return LEVEL_UPTOWN_RESIDENTIAL;
        }
    }
    int32_t Run() override
    {
        constexpr int SQUAD = 4;
        constexpr int TICKS_AN_HOUR = 34560 / 24;
        CGameState& game = *g_lpGameState;
        for (int member = 0; member < SQUAD; member++)
        {
            GiveStartingKit(member);
            SendAlong(member);
        }
        game.m_nMission = 0;
        game.m_nLocationKind = DistrictAfter(game.m_nLocationKind);
        game.m_nStrategicClock += 13 * TICKS_AN_HOUR;
        PickLevelItems();
        return HQ_LAUNCH;
    }
};

class MissingBriefing : public Screen
{
public:
    int32_t Run() override { return BRIEFING_ACCEPTED; }
};

class Question : public Screen
{
public:
    Question(const char* text, int32_t yes, int32_t no) : m_szText(text), m_nYes(yes), m_nNo(no) {}
    int32_t Run() override
    {
        return g_lpNetwork->RunMessageBox(m_szText, BOX_TICK_AND_CROSS) == ANSWER_TICK ? m_nYes : m_nNo;
    }

private:
    const char* const m_szText;
    const int32_t m_nYes;
    const int32_t m_nNo;
};

} // namespace

ScreenFactories MakeMissingScreens(ArenaPtr<CCharacterDatabase>& database)
{
    ScreenFactories make;
    make.hq = [&database](auto...) { return MakeArena<MissingHq>(database); };
    make.briefing = [](auto...) { return MakeArena<MissingBriefing>(); };
    make.inGameMenu = [](auto...)
    { return MakeArena<Question>("End this mission?", MENU_END_MISSION, MENU_RESUME); };
    make.debriefing = [](auto...)
    { return MakeArena<Question>("The mission is over. Start another?", DEBRIEFING_TO_HQ, SCREEN_TO_TITLE); };
    make.experience = [](auto...) { return nullptr; }; // only a real debriefing leads there
    return make;
}
