/*
 * Carries interface choices from one mission to the next through the words of m_InterfaceState in
 * the game state. RecallInterface and RememberInterface mirror each other: display mode and
 * see-through mode go straight to and from globals, while hidden panels and groups travel in
 * KeptInterface. ShowTrainingHelp uses words of the same array to note which texts were already
 * shown.
 */
#include "interface/InterfaceMemory.h"

#include "campaign/GameState.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <span>

// Words of the stored state.
enum StateWord
{
    NAMES_SHOWN,
    PANELS_HIDDEN,
    SEE_THROUGH, // steps from the mode at the start
    HELP_GIVEN,  // and one more word for each further text
    GROUPS = 8,  // four words
};

// See-through is stored as steps from this mode, so a zeroed state recalls it. Were there 3 modes,
// this would be 2: mode 0 is stored as (0 + 3 - 2) % 3 = 1 and recalled as (2 + 1) % 3 = 0.
constexpr int FIRST_SEE_THROUGH = SEE_THROUGH_MODES - 1;

KeptInterface RecallInterface()
{
    const auto& state = g_lpGameState->m_InterfaceState;
    g_lpSprite->scene.displayMode = state[NAMES_SHOWN] == 0 ? 1 : 0;
    // A stored count out of range leaves the current mode as it is.
    if (const int steps = state[SEE_THROUGH]; steps >= 0 && steps < SEE_THROUGH_MODES)
        g_nSeeThroughMode = (FIRST_SEE_THROUGH + steps) % SEE_THROUGH_MODES;
    KeptInterface kept{.panelsHidden = state[PANELS_HIDDEN] != 0};
    std::ranges::transform(std::span(state).subspan<GROUPS, 4>(), kept.groups.begin(),
        [](int32_t group) { return static_cast<uint8_t>(group); });
    return kept;
}

void RememberInterface(const KeptInterface& kept)
{
    auto& state = g_lpGameState->m_InterfaceState;
    state[NAMES_SHOWN] = g_lpSprite->scene.displayMode == 0;
    state[PANELS_HIDDEN] = kept.panelsHidden;
    std::ranges::copy(kept.groups, state.begin() + GROUPS);
    state[SEE_THROUGH] = (g_nSeeThroughMode + SEE_THROUGH_MODES - FIRST_SEE_THROUGH) % SEE_THROUGH_MODES;
}

void ShowTrainingHelp(TrainingHelp help)
{
    constexpr const char* TEXTS[] = {"Your soldiers are selected: they have bars above them.\rClick the "
                                     "ground to send them there.\rClick one to select him alone, with Shift "
                                     "one more,\ror drag a frame around several.",
        "The soldier looks wherever you drag the mouse.\rTurn him to what he has to watch.",
        "The pointer is a sight now: a click fires at what is under it.\rWhoever is too far away goes nearer "
        "first.",
        "Everybody who is selected fires at the same thing.\rSelect a single soldier to save ammunition."};
    if (help == TrainingHelp::None || !g_bTraining)
        return;
    const int text = static_cast<int>(help) - 1;
    // The four texts take words 3 to 6. A sixth text would reach word 8, where the groups begin.
    int32_t& isGiven = g_lpGameState->m_InterfaceState.at(HELP_GIVEN + text);
    if (isGiven != 0)
        return;
    isGiven = 1;
    g_lpNetwork->RunMessageBox(TEXTS[text], BOX_TICK);
}
