// In team games soldiers come back: from death, or as hunters who gave the runner a start.

#include "campaign/GameState.h"
#include "map/ZoneMap.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/TeamBattle.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/TurnView.h"
#include "network/Network.h"
#include "services/Random.h"

#include <algorithm>

// Whoever had nobody there has looked on from another's shoulder.
static void ShowToPlayer(int soldier)
{
    if (g_lpPlayerCharacter->Soldiers()[soldier].SoldierKind != SOLDIER_OWN)
        return;
    if (g_lpLocation->m_lpView)
        g_lpLocation->m_lpView->RevealOverviewAroundUnit(soldier);
    const int lead = g_lpLocation->m_nLeadUnit;
    if (lead == -1 || g_lpPlayerCharacter->Soldiers()[lead].SoldierKind != SOLDIER_OWN)
        g_lpLocation->ChooseLeadUnit();
}

void CPlayerCharacter::WaitOffMap(int soldier)
{
    m_Soldiers[soldier].Present = m_Soldiers[soldier].Selected = 0;
    g_lpSprite->SetVisible(m_Soldiers[soldier].hSprite, 0);
}

void CPlayerCharacter::LetHuntersCome()
{
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        SoldierRecord& record = m_Soldiers[soldier];
        if (!IsPlayersSoldier(record.SoldierKind) || record.Present || record.Dead || record.hSprite == -1)
            continue;
        record.Present = record.Selected = 1;
        g_lpSprite->SetVisible(record.hSprite, 1);
        ShowToPlayer(soldier);
    }
}

// Beside whoever stands there.
CellPoint CPlayerCharacter::FindRoomAtHome(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const CellPoint home{record.HomeX, record.HomeY, record.HomeLevel};
    const auto isFree = [&](const CellPoint& cell) { return IsCellClearOfSprites(cell, soldier); };
    const CellPoint beside = isFree(home) ? home : FindNearbyStandingCell(home, isFree);
    return beside.x != -1 ? beside : home;
}

// Once a turn while it lies there.
void CPlayerCharacter::AwaitReturn(int soldier)
{
    constexpr int32_t TURNS = 50, TURNS_WITH_FLAGS = 200, NOT_AGAIN = -1000;
    SoldierRecord& record = m_Soldiers[soldier];
    const int32_t mission = g_lpGameState->m_nMission;
    if (!WillReturn(record) || ++record.ActionCounter <= (IsFlagGame(mission) ? TURNS_WITH_FLAGS : TURNS))
        return;
    record.ActionCounter = NOT_AGAIN;
    // Where teams have a home they come back there, otherwise anywhere.
    const bool isAnywhere = mission == GAME_ARENA || mission == GAME_RUNNER_RETURNS;
    const CellPoint cell = isAnywhere ? PickRespawnPoint(soldier) : FindRoomAtHome(soldier);
    g_lpNetwork->PostOutcome(COMMAND_RESPAWN,
        {static_cast<uint16_t>(soldier << 8 | cell.x), static_cast<uint16_t>(cell.y << 8 | cell.z)});
}

void CPlayerCharacter::RespawnSoldier(int soldier, const CellPoint& cell)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (!record.Dead || record.hSprite == -1 || record.RosterSlot < 1)
        return;
    static_cast<SoldierTask&>(record) = {};
    // Somebody else may have come back there in this very turn.
    g_lpLocation->BuildOccupancyGrid();
    const CellPoint place = IsCellClearOfSprites(cell, soldier) ? cell : FindRoomAtHome(soldier);
    g_lpSprite->RemoveSprite(record.hSprite);
    StandAt(soldier, CellCorner(place));
    record.Present = record.Selected = 1;
    record.Dead = record.Wounded = record.PowerLevel = record.ActivePower = 0;
    record.Stance = STANCE_STAND;
    record.MaxHealth = record.MaxHealthAtStart;
    record.SetHealth(record.MaxHealth);
    record.StartHealth = record.Health;
    UpdateCarryCapacity(soldier);
    const int32_t mission = g_lpGameState->m_nMission;
    // Where it is about surviving, they have only what they find.
    if (IsSurvivalGame(mission))
        RegroupInventory(soldier); // and not even their vest
    else
        TakeKit(soldier, g_lpGameState->m_Kits.at(static_cast<size_t>(record.RosterSlot - 1)));
    EquipHeldItem(soldier);
    Breathe(soldier);
    g_lpSprite->SetVisible(record.hSprite, 1);
    ShowToPlayer(soldier);
}
