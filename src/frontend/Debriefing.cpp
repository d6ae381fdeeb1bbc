/*
 * Shows how a mission ended and decides where the player goes next. The constructor concludes the
 * mission, starts the sound and composes the text; RunDebriefing then plays the change of skin, if
 * there is one, before the usual passes of the briefing screen. Press and the answer to the
 * question set m_nResult, which ends the screen. Results are accepted only on the way home through
 * GoHome.
 */
#include "frontend/Debriefing.h"

#include "campaign/CampaignStart.h"
#include "campaign/MissionResults.h"
#include "campaign/RecordedMission.h"
#include "campaign/Stages.h"
#include "campaign/TeamGame.h"
#include "campaign/TextRecords.h"
#include "devices/CDAudio.h"
#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "display/FrameBlits.h"
#include "frontend/DebriefingText.h"
#include "frontend/ExperienceScreen.h"
#include "network/Network.h"
#include "platform/Files.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <iterator>

namespace
{

constexpr SoundEffectId AFTER_VICTORY = 88;
constexpr SoundEffectId AFTER_DEFEAT = 199;
constexpr SoundEffectId REFUSAL = 187;

// The first picture stays for a moment, the others fly by.
constexpr int FIRST_PICTURE_PASSES = 11;
constexpr int PICTURE_PASSES = 2;

// True for missions up to 35, 41 to 45 and 58 to 63. CanPress offers a replay for these alone.
constexpr bool IsSingleMission(int32_t mission)
{
    return mission < 36 || (mission > 40 && mission < 46) || (mission > 57 && mission < 64);
}

// Also vouches that g_lpExperienceScreen exists, which the point buttons in Press rely on.
bool CanLearn()
{
    return g_lpExperienceScreen && g_lpGameState->m_bSuccess &&
           std::ranges::any_of(g_lpGameState->m_Kits, IsLearner);
}

std::string ReadQuestion()
{
    constexpr size_t LINE = 16;
    const std::vector<std::string> lines = ReadTextLines("data/levels/text/ingameoptions.txt");
    // Lines count from 0, so a file needs at least 17 of them; a shorter one gives the built-in
    // question.
    return LINE < lines.size() ? lines[LINE] : "Go home without spending the new experience?";
}

} // namespace

CDebriefing::CDebriefing(int32_t skin, bool morph)
    : CBriefingScreen(skin, SkinFolder(skin, "DeBrief") + "/deBrief.spr",
          {BriefingAction::ScrollUp, BriefingAction::ScrollDown, BriefingAction::Done, BriefingAction::Replay,
              BriefingAction::Points, BriefingAction::Automatic, BriefingAction::Profile}),
      m_szQuestion(ReadQuestion())
{
    // Comes before the sound and the text, which tell of the concluded mission. The argument is
    // true after a replay that was started from a debriefing.
    ConcludeMission(g_nReplayMode == REPLAY_TO_DEBRIEFING);
    m_szReplay = g_szLastReplay;
    if (morph)
        LoadMorph();
    if (g_lpGameState->m_nMission != MISSION_MIND)
    {
        if (g_pCDAudio)
            g_pCDAudio->PlayTrack(255, false, false);
        m_Sounds.PlayStreamed(HasLocalPlayerWon() ? AFTER_VICTORY : AFTER_DEFEAT, true);
    }
    ShowText(ComposeDebriefing().m_Lines);
}

void CDebriefing::LoadMorph()
{
    const bool isFirst = m_nSkin == 1;
    // Starts the pictures; RunDebriefing shows them until the pass is -1.
    m_nMorphPass = 0;
    // The change begins with the background of the skin before: skin 1 starts from skin 0, others
    // from skin 1. For skin 1, picture 3 is n2t003.spr.
    m_Morph[0] = LoadImageFile(SkinFolder(isFirst ? 0 : 1, "DeBrief") + "/deBrief.spr");
    for (int picture = 1; picture < MORPH_PICTURES; picture++)
        m_Morph[picture] = LoadImageFile(std::string("data/graphics/debrief/morph/") +
                                         (isFirst ? "n2t00" : "t2b00") + std::to_string(picture) + ".spr");
}

void CDebriefing::RunMorph()
{
    // Passes 0 to 10 show picture 0, passes 11 and 12 picture 1, passes 13 and 14 picture 2.
    const int picture =
        m_nMorphPass < FIRST_PICTURE_PASSES ? 0 : 1 + (m_nMorphPass - FIRST_PICTURE_PASSES) / PICTURE_PASSES;
    BlitFrameToBackBuffer(0, 0, m_Morph[picture].get());
    g_lpDirectDraw->FlipSurface();
    m_nMorphPass++;
    // Ends right after the second pass of the last picture, so the index never reaches
    // MORPH_PICTURES.
    if (m_nMorphPass == FIRST_PICTURE_PASSES + (MORPH_PICTURES - 1) * PICTURE_PASSES)
        m_nMorphPass = -1;
}

int32_t CDebriefing::RunDebriefing()
{
    if (m_nMorphPass == -1)
        return RunPass();
    RunMorph();
    // Zero keeps the screen open, and no input is taken during the pictures.
    return 0;
}

bool CDebriefing::CanPress(BriefingAction action) const
{
    switch (action)
    {
    case BriefingAction::Replay:
        return !g_pDirectInput->m_bInSession && IsSingleMission(g_lpGameState->m_nMission) &&
               g_GameOptions.keepReplays && !m_szReplay.empty();
    case BriefingAction::Points:
    case BriefingAction::Automatic:
    case BriefingAction::Profile:
        return CanLearn();
    default:
        return true;
    }
}

bool CDebriefing::IsOfUse(BriefingAction action) const
{
    // Without all profiles the button is dark but can still be pressed, as CanPress does not ask
    // for them.
    return CBriefingScreen::IsOfUse(action) &&
           (action != BriefingAction::Profile || g_lpExperienceScreen->m_Points.HaveAllProfiles());
}

void CDebriefing::Press(BriefingAction action)
{
    switch (action)
    {
    case BriefingAction::Done: // pressed again, it is an answer
        // With nothing to learn there is no question.
        if (m_bAsks || !CanLearn())
            GoHome();
        else
        {
            m_bAsks = true;
            g_pDirectInput->ClearKeys(); // the key that has led here is no answer
        }
        break;
    case BriefingAction::Replay:
        g_szLoadPath = m_szReplay;
        // Tells the next debriefing that it follows a replay.
        g_nReplayMode = REPLAY_TO_DEBRIEFING;
        m_nResult = DEBRIEFING_TO_HQ;
        break;
    case BriefingAction::Automatic:
        g_lpExperienceScreen->m_Points.AllocatePointsAutomatically();
        // The points are already given out; the experience screen then shows them.
        [[fallthrough]];
    case BriefingAction::Points:
        m_nResult = DEBRIEFING_TO_EXPERIENCE;
        break;
    case BriefingAction::Profile:
        if (g_lpExperienceScreen->m_Points.AllocatePointsByProfile())
            m_nResult = DEBRIEFING_TO_EXPERIENCE;
        else
            m_Sounds.Play(REFUSAL);
        break;
    default:
        break;
    }
}

void CDebriefing::GoHome()
{
    m_bAsks = false;
    m_nResult = DEBRIEFING_DONE;
    AcceptResults();
}

// Whoever leaves without a look at the new experience is asked, for the brood learns meanwhile.
void CDebriefing::DrawQuestion()
{
    if (!m_bAsks)
        return;
    // Called in each pass while the question is up, and gives ANSWER_OPEN until the player
    // decides.
    const int32_t answer = g_lpNetwork->UpdateMessageBox(m_szQuestion, BOX_TICK_AND_CROSS, true);
    if (answer == ANSWER_TICK)
        GoHome();
    else if (answer != ANSWER_OPEN)
    {
        m_bAsks = false;
        m_nResult = DEBRIEFING_TO_EXPERIENCE;
    }
}
