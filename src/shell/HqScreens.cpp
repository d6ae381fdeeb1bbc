#include "shell/HqScreens.h"

#include "campaign/CampaignStart.h"
#include "campaign/MissionSetUp.h"
#include "campaign/RecordedMission.h"
#include "campaign/SavedGame.h"
#include "campaign/SharedCampaign.h"
#include "network/Network.h"
#include "platform/Platform.h"
#include "services/GameFlags.h"
#include "strategic/StrategicScreen.h"

#include <algorithm>
#include <memory>
#include <utility>

namespace
{

class HqScreen : public Screen
{
public:
    HqScreen(ArenaPtr<CCharacterDatabase>& database, std::optional<OwnPlace>& place) : m_Place(place)
    {
        // Nobody sees the headquarters before a saved mission that goes on.
        std::optional<HqEntry> entry = EnterHeadquarters(database);
        if (!entry || g_bResumePending)
            return;
        entry->place = std::exchange(place, std::nullopt);
        m_pScreen = std::make_unique<CStrategicScreen>(*entry);
    }
    int32_t Run() override
    {
        if (!m_pScreen)
            return g_bResumePending ? HQ_LAUNCH : HQ_TO_FRONT_END;
        const HqResult result = m_pScreen->Run();
        m_Place = m_pScreen->TakePlace();
        return result;
    }
    void Quit() override
    {
        // No box of the game's own waits any more.
        const std::string fault = m_pScreen ? WriteQuickSave() : std::string();
        if (fault.empty())
            return;
        std::string text = QUICK_SAVE_FAILED + fault;
        std::ranges::replace(text, '\r', '\n');
        Platform::ShowMessageBox("Drevanox", text);
    }

private:
    std::optional<OwnPlace>& m_Place;            // for the next headquarters
    std::unique_ptr<CStrategicScreen> m_pScreen; // null when there is no campaign to show
};

// Nobody plans a training: it begins at once.
class TrainingStart : public Screen
{
public:
    int32_t Run() override { return SetUpTrainingMission() ? HQ_LAUNCH : HQ_TO_FRONT_END; }
};

// For a replay the headquarters only set the mission up.
class ReplayStart : public Screen
{
public:
    int32_t Run() override
    {
        const std::string fault = WatchReplay(std::exchange(g_szLoadPath, {}));
        if (fault.empty())
            return HQ_LAUNCH;
        g_lpNetwork->RunMessageBox("This mission cannot be watched.\r" + fault, BOX_TICK);
        return HQ_TO_FRONT_END;
    }
};

} // namespace

ArenaPtr<Screen> MakeHq(
    int32_t gameType, ArenaPtr<CCharacterDatabase>& database, std::optional<OwnPlace>& place)
{
    if (gameType == GAME_TRAINING)
        return MakeArena<TrainingStart>();
    if (g_nReplayMode != 0)
        return MakeArena<ReplayStart>();
    return MakeArena<HqScreen>(database, place);
}

void StepStrategicClock()
{
    if (g_lpStrategicScreen)
        LetTimePass(g_lpStrategicScreen->ClockStepsThisPass());
}
