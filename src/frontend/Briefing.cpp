/*
 * Shows the screen before a mission: the composed text in the base class's scrolling window, the
 * objective display and the moving pictures of the skin. After construction comes
 * BuildBriefingText, which also sets the display mode through ShowText, then RunBriefing once a
 * pass until it returns something other than 0. Within a pass the base class calls CanPress and
 * Press for the buttons, then StepScene and, unless drawing is suppressed, DrawScene.
 */
#include "frontend/Briefing.h"

#include "campaign/MissionSetUp.h"
#include "devices/CDAudio.h"
#include "devices/DirectInput.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "frontend/BriefingText.h"
#include "frontend/Widgets.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

CBriefing* g_lpBriefing = nullptr;

// Numbered pictures on the frame of the screen.
struct BriefingMotion
{
    int skin;
    const char* frames; // below the skin's folder
    int first;
    int count;
    Place place;
    int passes;          // that each frame is shown
    bool swings = false; // to the last frame and back, without a pause
    // In passes; a random 0 to 99 is added to it.
    int leastPause = 0;
    bool isTranslucent = false;

    // The passes of one round: 27 for the bubbles, 16 * 2 = 32 for the steam, 5 * 2 * 2 = 20 for a
    // swinging border.
    int Steps() const { return count * passes * (swings ? 2 : 1); }
};

namespace
{

constexpr SoundEffectId ROOM_TONE = 89;

// These follow at once on what was just played: there is no way back in the middle.
constexpr int32_t SECOND_HALVES[] = {MISSION_MAYA, MISSION_SUBMARINE_BASE, MISSION_MONASTERY, MISSION_AMBUSH,
    MISSION_LAIR, MISSION_HIVE, MISSION_PORTAL_HIVE, MISSION_PLAGUE_HIVE, MISSION_MIND};

// The number in each name is first + frame, so the bubbles run from 0000 to 0026 and the borders
// from 0001 to 0005.
constexpr BriefingMotion MOTIONS[] = {
    {0, "canbubbles%04d.spr", 0, 27, {460, 362}, 1, false, 60, true},
    {1, "7rghtsmkel%04d.spr", 0, 16, {258, 0}, 2, false, 100},
    {2, "anims/btmbrdrpulse%04d.spr", 1, 5, {140, 520}, 2, true},
    {2, "anims/btmrightbrdpulse%04d.spr", 1, 5, {670, 541}, 2, true},
    {2, "anims/topmidbrdrpulse%04d.spr", 1, 5, {401, 0}, 2, true},
    {2, "anims/toprightbrdrpulse%04d.spr", 1, 5, {722, 0}, 2, true},
};

// What moves is heard, softly: the bubbles on the left, the steam on the right.
void PlayMotion(CSoundEffects& sounds, int skin)
{
    constexpr int32_t SOFT = -1000;
    constexpr SoundEffectId BUBBLES = 85;
    constexpr SoundEffectId STEAM = 1026;
    // Only rows that do not swing are heard, and those belong to skins 0 and 1, so the other
    // branch is always the steam, with one of the sounds 1026 to 1028.
    if (skin == 0)
        sounds.PlayEx(BUBBLES, SOFT, -10000, 11025 + CosmeticRand() % 22050);
    else
        sounds.PlayEx(STEAM + CosmeticRand() % 3, SOFT, 5000, 22050);
}

} // namespace

CBriefing::CBriefing(int32_t skin)
    : CBriefingScreen(skin, SkinFolder(skin, "New Brief") + "/Brief.spr",
          {BriefingAction::ScrollUp, BriefingAction::ScrollDown, BriefingAction::Back,
              BriefingAction::Accept})
{
    g_lpBriefing = this;
    ClearMissionOutcome();
    LoadSkinAnimations();
    if (g_pCDAudio)
        g_pCDAudio->PlayTrack(255, false, false);
    m_Sounds.PlayStreamed(ROOM_TONE, true);
}

CBriefing::~CBriefing()
{
    g_lpBriefing = nullptr;
}

void CBriefing::BuildBriefingText(std::string_view levelFolder)
{
    ShowText(ComposeBriefing(levelFolder).m_Lines);
    m_Object.SetUpObjectivePicture();
}

int32_t CBriefing::RunBriefing()
{
    return RunPass();
}

// Only the way back is ever refused: in a session, in training, in a team game and before a second
// half.
bool CBriefing::CanPress(BriefingAction action) const
{
    const int32_t mission = g_lpGameState->m_nMission;
    return action != BriefingAction::Back ||
           (!g_pDirectInput->m_bInSession && !g_bTraining && !IsTeamGame(mission) &&
               std::ranges::count(SECOND_HALVES, mission) == 0);
}

// Scrolling is left to the base class. A result set here is handed out at the end of the same
// pass.
void CBriefing::Press(BriefingAction action)
{
    if (action == BriefingAction::Accept)
        m_nResult = BRIEFING_ACCEPTED;
    else if (action == BriefingAction::Back)
    {
        g_lpGameState->m_szTextD.clear();
        m_nResult = BRIEFING_TO_HQ;
    }
}

void CBriefing::LoadSkinAnimations()
{
    for (const BriefingMotion& row : MOTIONS)
    {
        if (row.skin != m_nSkin)
            continue;
        // The row is kept by its address, which stays good because MOTIONS is static.
        Animation& animation = m_Animations.emplace_back(&row);
        for (int frame = 0; frame < row.count; frame++)
        {
            char name[64];
            std::snprintf(name, sizeof name, row.frames, row.first + frame);
            animation.frames.push_back(LoadImageFromDir(SkinFolder(m_nSkin, "New Brief"), name));
        }
        // A random start from 0 to 19 keeps the borders from pulsing together. The other rows
        // begin at 0, where StepScene plays their sound.
        if (row.swings)
            animation.step = CosmeticRand() % row.Steps();
    }
}

void CBriefing::StepScene()
{
    m_Object.Step();
    for (Animation& animation : m_Animations)
    {
        const BriefingMotion& row = *animation.row;
        if (animation.pause > 0)
        {
            animation.pause--;
            continue;
        }
        // Step 0 with no pause left is the start of a round, so the sound comes once a round.
        if (animation.step == 0 && !row.swings)
            PlayMotion(m_Sounds, m_nSkin);
        animation.step = (animation.step + 1) % row.Steps();
        // The round is over: the bubbles rest for 60 to 159 passes, the steam for 100 to 199, and
        // frame 0 is drawn meanwhile.
        if (animation.step == 0 && !row.swings)
            animation.pause = row.leastPause + CosmeticRand() % 100;
    }
}

void CBriefing::DrawScene() const
{
    for (const Animation& animation : m_Animations)
    {
        const BriefingMotion& row = *animation.row;
        int frame = animation.step / row.passes;
        // The way back is mirrored: with 5 frames, 5 becomes 10 - 1 - 5 = 4 and 9 becomes 0. The
        // first and the last frame thus stand twice as long as the others.
        if (frame >= row.count)
            frame = 2 * row.count - 1 - frame;
        const SpriteFrame* const picture = animation.frames[frame].get();
        if (row.isTranslucent && picture)
            BlitLighten16(row.place.x, row.place.y, picture);
        else
            BlitFrameToBackBuffer(row.place.x, row.place.y, picture);
    }
    m_Object.Draw();
}
