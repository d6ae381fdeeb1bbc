/*
 * Supplies placeholder screens for both ends of a mission, each of which answers on its first
 * pass. The briefing resets the outcome when it is made and reports itself accepted. The
 * debriefing concludes the mission when it is made, then asks a single question. Factories not set
 * here stay empty.
 */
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
        // Any answer but the tick leads to the title, and the campaign's threat is then not
        // raised.
        if (g_lpNetwork->RunMessageBox(question, BOX_TICK_AND_CROSS) != ANSWER_TICK)
            return SCREEN_TO_TITLE;
        RaiseCampaignThreat();
        return DEBRIEFING_DONE;
    }
};

} // namespace

ScreenFactories MakeMissingScreens()
{
    ScreenFactories make;
    // The generic parameters swallow whatever the factory's signature passes, so skins are
    // ignored.
    make.briefing = [](auto...) { return MakeArena<MissingBriefing>(); };
    make.debriefing = [](auto...) { return MakeArena<MissingDebriefing>(); };
    make.experience = [](auto...) { return nullptr; }; // only a real debriefing leads there
    return make;
}
