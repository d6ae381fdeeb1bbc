/*
 * Picks the creature that a mission is asked to bring back and settles the outcome, all from one
 * table. AskForSpecimen uses up a try when the order is given, and SettleSpecimen later finds the
 * row by the kind stored in the game state. The tries in the campaign also record success, since a
 * specimen brought home sets them to the maximum.
 */
#include "campaign/Specimens.h"

#include "campaign/Depot.h"
#include "campaign/ItemNumber.h"
#include "campaign/NewsEvents.h"
#include "campaign/PersonnelFiles.h"

#include <algorithm>
#include <array>
#include <iterator>

namespace
{

constexpr int32_t MOST_TRIES = 6;

struct Specimen
{
    int32_t stage;
    int32_t kind; // CGameState::m_nSpecimenKind
    int place;    // in CCampaign::m_SpecimenTries and among the news
    int firstFile;
    std::array<int, 2> remedies{};
};
// The first one of a stage that is still wanted is asked for.
constexpr Specimen SPECIMENS[] = {
    {2, 1, 0, 1, {GEAR_WHITE_CANISTER}},                 // Initiate
    {3, 3, 1, 7, {GEAR_MIRROR_COAT}},                    // Satyr
    {4, 4, 2, 10, {GEAR_THUMPER}},                       // Spawn
    {5, 2, 4, 4, {GEAR_AMBER_CANISTER}},                 // Kindred
    {5, 6, 3, 13, {GEAR_GREY_CANISTER, GEAR_SHELL_SUIT}} // Titan
};
constexpr int FILES_OF_A_KIND = 3;

} // namespace

// Relies on the table being sorted by stage: stages 0 to 2 give kind 1, stage 5 gives kind 2, and
// beyond the last row its kind 6 is kept.
int32_t SpecimenKindOfStage(int32_t stage)
{
    const auto* const specimen =
        std::ranges::find_if(SPECIMENS, [stage](const Specimen& wanted) { return wanted.stage >= stage; });
    return specimen == std::end(SPECIMENS) ? std::rbegin(SPECIMENS)->kind : specimen->kind;
}

void AskForSpecimen()
{
    for (const Specimen& specimen : SPECIMENS)
        if (specimen.stage == g_lpGameState->m_nCampaignStage &&
            g_lpCampaign->m_SpecimenTries[specimen.place] < MOST_TRIES)
        {
            // In stage 5 the last row gets its turn once the one before has used up its tries or
            // been brought home.
            g_lpGameState->m_nSpecimenKind = specimen.kind;
            g_lpGameState->m_nSpecialOrder = ORDER_SPECIMEN;
            g_lpGameState->m_bOrderMet = 0;
            g_lpCampaign->m_SpecimenTries[specimen.place]++;
            return;
        }
}

void SettleSpecimen(bool won)
{
    const CGameState& game = *g_lpGameState;
    const auto specimen = std::ranges::find(SPECIMENS, game.m_nSpecimenKind, &Specimen::kind);
    if (game.m_nSpecialOrder != ORDER_SPECIMEN || specimen == std::end(SPECIMENS))
        return;
    int32_t& tries = g_lpCampaign->m_SpecimenTries[specimen->place];
    if (!won || game.m_bOrderMet == 0)
    {
        // Earlier failures bring no news, because the order can still come again.
        if (tries >= MOST_TRIES)
            QueueNewsEvent(NEWS_SPECIMEN_FAILED);
        return;
    }
    tries = MOST_TRIES; // nobody asks for one again
    QueueNewsEvent(NEWS_FIRST_SPECIMEN + specimen->place);
    for (int file = 0; file < FILES_OF_A_KIND; file++)
        MakeFileAvailable(CREATURE_FILES, specimen->firstFile + file);
    for (const int remedy : specimen->remedies)
        if (remedy != 0)
            OfferEquipment(remedy);
    QueueNewsEvent(NEWS_NEW_TECHNOLOGY);
}
