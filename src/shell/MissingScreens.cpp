#include "shell/MissingScreens.h"

#include "campaign/MissionResults.h"
#include "campaign/MissionSetUp.h"
#include "network/Network.h"

namespace
{

class MissingBriefing : public Screen
{
public:
    MissingBriefing() { ClearMissionOutcome(); }
    int32_t Run() override { return BRIEFING_ACCEPTED; }
};

class MissingDebriefing : public Screen
{
public:
    MissingDebriefing() { ConcludeMission(); }
    int32_t Run() override
    {
        const char* const question =
            g_lpGameState->m_bSuccess ? "Mission successful. Go on?" : "Mission failed. Go on?";
        if (g_lpNetwork->RunMessageBox(question, BOX_TICK_AND_CROSS) != ANSWER_TICK)
            return SCREEN_TO_TITLE;
        RaiseCampaignThreat();
        return DEBRIEFING_DONE;
    }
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

ScreenFactories MakeMissingScreens()
{
    ScreenFactories make;
    make.briefing = [](auto...) { return MakeArena<MissingBriefing>(); };
    make.inGameMenu = [](auto...)
    { return MakeArena<Question>("End this mission?", MENU_END_MISSION, MENU_RESUME); };
    make.debriefing = [](auto...) { return MakeArena<MissingDebriefing>(); };
    make.experience = [](auto...) { return nullptr; }; // only a real debriefing leads there
    return make;
}
