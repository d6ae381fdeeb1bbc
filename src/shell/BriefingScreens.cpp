/*
 * Wraps the briefing, the debriefing and the experience page as Screens, so that the state machine
 * can run them without knowing their classes. Each wrapper owns its page and passes on the result
 * of one pass. The debriefing does more: it writes the quick save as soon as it is made.
 */
#include "shell/BriefingScreens.h"

#include "campaign/SavedGame.h"
#include "frontend/Briefing.h"
#include "frontend/Debriefing.h"
#include "frontend/ExperienceScreen.h"
#include "network/Network.h"

namespace
{

class BriefingScreen : public Screen
{
public:
    explicit BriefingScreen(int32_t skin) : m_Briefing(skin) {}
    int32_t Run() override { return m_Briefing.RunBriefing(); }

private:
    CBriefing m_Briefing;
};

class DebriefingScreen : public Screen
{
public:
    // The save is written once for each debriefing, before its first Run. If it fails, the player
    // is told why and the debriefing still opens.
    DebriefingScreen(int32_t skin, bool skinAdvanced) : m_Debriefing(skin, skinAdvanced)
    {
        // A mission that was won need not be fought again by whoever closes the window now.
        if (const std::string fault = WriteQuickSave(); !fault.empty())
            g_lpNetwork->RunMessageBox(QUICK_SAVE_FAILED + fault, BOX_TICK);
    }
    int32_t Run() override { return m_Debriefing.RunDebriefing(); }

private:
    CDebriefing m_Debriefing;
};

class ExperienceScreen : public Screen
{
public:
    explicit ExperienceScreen(int32_t skin) : m_Experience(skin) {}
    int32_t Run() override { return m_Experience.Run(); }

private:
    CExperienceScreen m_Experience;
};

} // namespace

ArenaPtr<Screen> MakeBriefing(int32_t skin)
{
    return MakeArena<BriefingScreen>(skin);
}

ArenaPtr<Screen> MakeDebriefing(int32_t skin, bool skinAdvanced)
{
    return MakeArena<DebriefingScreen>(skin, skinAdvanced);
}

ArenaPtr<Screen> MakeExperience(int32_t skin)
{
    return MakeArena<ExperienceScreen>(skin);
}
