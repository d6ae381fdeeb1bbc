/*
 * Overwrites the mission in g_lpGameState with the choices in g_DebugChoice, then fills in the
 * figures that go with that mission and special order. Fields that the chosen mission or order
 * does not use keep their old values.
 */
#include "shell/DebugMission.h"

#include "campaign/GameState.h"
#include "campaign/Kits.h"
#include "campaign/Specimens.h"
#include "services/GameFlags.h"
#include "services/Random.h"

void ApplyDebugMissionChoice()
{
    CGameState& game = *g_lpGameState;
    game.m_nCampaignStage = g_DebugChoice.campaignStage;
    game.m_nLocationKind = g_DebugChoice.locationKind;
    game.m_nMission = g_DebugChoice.missionNumber;
    game.m_nSpecialOrder = g_DebugChoice.specialCondition;

    game.m_szContactTitle = "Doctor";
    game.m_szContactSurname = "Vessel";
    game.m_szPlaceName1 = "Test1";
    game.m_szPlaceName2 = "Test2";
    game.m_nContactTitleKind = 0;
    game.m_nContactArgument = 0;

    switch (game.m_nMission)
    {
    // GameRand() % 3 gives 0 to 2, so the variant is 10, 11 or 12; the next case gives 13 to 18.
    case MISSION_LOST_ITEMS:
        game.m_nVariant = 10 + GameRand() % 3;
        break;
    case MISSION_DEVICE:
        game.m_nVariant = 13 + GameRand() % 6;
        break;
    case MISSION_CULT_STRONGHOLD:
    case MISSION_BROOD_STRONGHOLD:
        game.m_nVariant = 0;
        break;
    default:
        // Of the remaining missions, just those of a team game need a quantity.
        if (game.IsTeamGame())
            game.m_nMissionQuantity = 120;
    }
    switch (game.m_nSpecialOrder)
    {
    case ORDER_SPECIMEN:
        game.m_nSpecimenKind = SpecimenKindOfStage(game.m_nCampaignStage);
        // The order starts as not yet met.
        game.m_bOrderMet = 0;
        break;
    case ORDER_HASTE:
        game.m_nConditionCount = 60;
        break;
    case ORDER_LAY_AT_FLARE:
        game.m_nConditionCount = 4;
        break;
    }
    PickLevelItems(); // which depend on the stage
}
