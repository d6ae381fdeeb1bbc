/*
 * Carries the longer missions from stage to stage. What has happened so far is kept in Progress()
 * and in the location's time limit, so a call looks at the present stage, does what is due and
 * returns. Reaching a place or running out of time wakes groups of monsters, arms the clock or
 * settles the mission. The questions about the contact share one lookup among the soldiers, and
 * the code that ends a mission uses them to decide whether the vehicle waits.
 */
#include "mission/objective/LongMissions.h"

#include "campaign/GameState.h"
#include "devices/SoundEffects.h"
#include "map/ZoneMap.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/SquadVehicle.h"
#include "mission/objective/Verdict.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/Placement.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Gore.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "render/ScriptCommands.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <cmath>

static std::span<SoldierRecord> Soldiers()
{
    return g_lpPlayerCharacter->Soldiers();
}

static bool IsWithin(const CellPoint& cell, const CellPoint& centre, int cells)
{
    // A square, not a circle, with its border left out: 7 cells allow a distance of 6 on either
    // axis. The level is ignored.
    return std::abs(cell.x - centre.x) < cells && std::abs(cell.y - centre.y) < cells;
}

static bool IsSquadWithin(const CellPoint& centre, int cells)
{
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
        if (const SoldierRecord& record = Soldiers()[soldier];
            IsPlayersSoldier(record.SoldierKind) && record.IsInPlay() &&
            IsWithin(g_lpPlayerCharacter->Cell(soldier), centre, cells))
            return true;
    return false;
}

// --- The device that has to be defended.

namespace
{

// From SIEGE_BURST on the stage is a counter that grows by one a turn. It goes from 2 to 14 in
// twelve turns, and then the wreck is left behind.
enum SiegeStage
{
    SIEGE_GOES_ON = 0,
    SIEGE_OVER = 1, // the squad had better go
    SIEGE_BURST = 2,
    SIEGE_WRECKED = 14,
};

int CountBesiegers(const CellPoint& device)
{
    constexpr int NEAR = 5;
    return static_cast<int>(std::ranges::count_if(g_lpMonster->m_Records,
        [&](const MonsterRecord& creature)
        {
            // Creatures that still sleep and civilians don't besiege anything. Near means at most
            // four cells away on either axis.
            return creature.InUse && creature.Activated && creature.MonsterType != MONSTER_CIVILIAN &&
                   IsWithin(CellOfSprite(creature.hSprite), device, NEAR);
        }));
}

void BurstDevice(const CellPoint& device)
{
    constexpr int RADIUS = 160, DAMAGE = 100;
    // The point is moved along both axes by the same amount, so the two blasts lie on a diagonal
    // across the device, one level above its cell.
    const auto beside = [&device](int aside)
    {
        return WorldPoint{static_cast<float>(device.x * CELL_SIZE + aside),
            static_cast<float>(device.y * CELL_SIZE + aside),
            static_cast<float>((device.z + 1) * LEVEL_HEIGHT)};
    };
    g_lpExplosions->Spawn({.at = beside(24),
        .type = EXPLOSION_BLAST,
        .scorch = true,
        .radius = RADIUS,
        .damage = DAMAGE,
        .kind = DAMAGE_TEARING});
    g_lpExplosions->Spawn(
        {.at = beside(38), .type = EXPLOSION_BLAST, .scorch = true, .kind = DAMAGE_TEARING});

    constexpr int OTHERS = 12, SPREAD = 6, LATEST = 40;
    // Twelve smaller ones follow within the next 40 turns at most, each after its own random delay
    // of 0 to 39. Where no cell is found nothing is spawned, so there may be fewer.
    for (int i = 0; i < OTHERS; i++)
    {
        const int type = (GameRand() & 1) != 0 ? EXPLOSION_BLAST : EXPLOSION_FIREBALL;
        const int delay = GameRand() % LATEST;
        // The cell picked is the floor, and the explosion belongs on the level above it.
        if (const auto cell = PickRandomCellNear(g_lpZoneMap->grid, device.x, device.y, SPREAD))
            g_lpExplosions->Spawn({.at = FloorCentre({cell->x, cell->y, cell->z + 1}),
                .type = type,
                .scorch = true,
                .radius = 64,
                .damage = 20,
                .kind = DAMAGE_TEARING,
                .delay = delay});
    }
}

void LeaveWreck(int sprite, const CellPoint& device)
{
    constexpr int PIECES = 22;
    // The sprite is hidden but not removed, because DefendDevice goes on asking for its cell every
    // turn.
    g_lpSprite->SetVisible(sprite, 0);
    for (const int levels : {1, 3})
        SpawnGore(FloorCentre({device.x, device.y, device.z + levels}), PIECES);
    ReplaceCellTypeInBox(g_lpZoneMap->grid, device, 2, 2, 4, CELL_OBJECT, CELL_EMPTY);
}

} // namespace

// The branches go from the last stage back to the first: bursting, time to leave, waiting for the
// squad, work done, and at the end the danger of losing. The armed time limit tells waiting from
// defending, so both have to be changed together with the stage.
void DefendDevice()
{
    constexpr int COMES_NEAR = 7, KEEPS_NEAR = 14, TOO_MANY = 3;
    constexpr int MINUTE = 60, TIME_TO_LEAVE = 10; // steps
    constexpr SoundEffectId WORK_DONE = 65;
    MissionProgress& progress = Progress();
    CLocation& location = *g_lpLocation;
    const int sprite = progress.markers.empty() ? -1 : progress.markers.front();
    if (sprite == -1)
        return;
    const CellPoint device = g_lpSprite->GetCell(sprite);

    if (progress.siegeStage >= SIEGE_BURST)
    {
        // The counter stops one past SIEGE_WRECKED, so the wreck is made exactly once.
        if (progress.siegeStage <= SIEGE_WRECKED && ++progress.siegeStage == SIEGE_WRECKED)
            LeaveWreck(sprite, device);
    }
    else if (progress.siegeStage == SIEGE_OVER)
    {
        // The same clock now measures the ten steps the squad has to get away. The device bursts
        // when they are over.
        if (location.m_nTimeLimit > 0)
            return;
        location.m_bTimeLimitArmed = false;
        progress.siegeStage = SIEGE_BURST;
        BurstDevice(device);
        WinMission(BANNER_DEVICE_DESTROYED);
    }
    else if (!location.m_bTimeLimitArmed)
    {
        if (IsMissionOpen() && IsSquadWithin(device, COMES_NEAR))
        {
            // A quantity of 10 gives 600 steps. The groups with trigger 1 wake at the same moment.
            ArmTimeLimit(g_lpGameState->m_nMissionQuantity * MINUTE);
            g_lpMonster->ActivateGroupsOnTrigger(1);
        }
    }
    else if (location.m_nTimeLimit <= 0)
    {
        // The stage must change here. With the clock at zero, this branch would otherwise be taken
        // again and the win repeated.
        progress.siegeStage = SIEGE_OVER;
        location.m_nTimeLimit = TIME_TO_LEAVE;
        g_lpMonster->ClearGroupStates();
        WinMission();
        if (g_pSoundEffects)
            g_pSoundEffects->PlayStreamed(WORK_DONE, false);
    }
    else if (!IsSquadWithin(device, KEEPS_NEAR) && CountBesiegers(device) > TOO_MANY)
    {
        location.m_bTimeLimitArmed = false;
        g_lpSprite->SetVisible(sprite, 0);
        LoseMission();
    }
}

// --- Somebody who has to be brought home.

static auto FindContact()
{
    // Gives the end of the list when there is no companion, so callers have to compare before they
    // read anything from it.
    return std::ranges::find(Soldiers(), SOLDIER_COMPANION, &SoldierRecord::SoldierKind);
}

static CellPoint PlaceOf(const SoldierRecord& soldier)
{
    // The index comes from the address, so the soldier must be a reference into the list itself
    // and not a copy.
    return g_lpPlayerCharacter->Cell(static_cast<int>(&soldier - Soldiers().data()));
}

bool HasContactFallen()
{
    const auto contact = FindContact();
    return g_lpGameState->m_nMission == MISSION_CONTACT && contact != Soldiers().end() && contact->Dead;
}

std::optional<CellPoint> FindContactOnMap()
{
    const auto contact = FindContact();
    if (contact == Soldiers().end() || !contact->IsInPlay())
        return {};
    return PlaceOf(*contact);
}

// Where somebody got off, people get in again.
static bool IsAtVehicle(const CellPoint& cell)
{
    // There is no look at the vehicle. The home cells of the player's soldiers stand for it.
    return std::ranges::any_of(Soldiers(),
        [&cell](const SoldierRecord& soldier)
        {
            return IsPlayersSoldier(soldier.SoldierKind) &&
                   cell == CellPoint{soldier.HomeX, soldier.HomeY, soldier.HomeLevel};
        });
}

// Whoever only walks to where he was called stops there.
static bool IsContactOnWayHome()
{
    const std::optional<CellPoint> cell = FindContactOnMap();
    if (!cell)
        return false;
    const SoldierRecord& contact = *FindContact();
    const bool follows = contact.GoalActive && contact.GoalMode == GOAL_SOLDIER;
    const SoldierOrder order = contact.LastOrder();
    // Standing at the vehicle counts as being on the way just when no order is left that would
    // lead him on.
    const bool isThere = !order.IsGiven() && IsAtVehicle(*cell); // and doesn't only walk past
    return contact.Selected || follows || order.Action == ACTION_GO_HOME || isThere;
}

bool IsContactAwaited()
{
    // FindContactOnMap comes first because the later parts read the contact without asking whether
    // he exists.
    return FindContactOnMap() &&
           (g_lpGameState->m_bObjectivesDone || IsContactOnWayHome() || FindContact()->LastOrder().IsGiven());
}

// Needs a contact in the list, which IsContactAwaited has made sure of for its caller.
void LetContactGetIn()
{
    constexpr uint32_t TURNS_BETWEEN = 40; // he may find no way, and has to defend himself
    const auto contact = FindContact();
    const int32_t order = contact->LastOrder().Action;
    // Without an order he is sent again on every fortieth turn. If he has some other order, there
    // is no such wait.
    if (order == -1 && g_nTickCounter % TURNS_BETWEEN != 0)
        return;
    // A contact the player has selected is left alone while he has an order or the proof is
    // missing. One who isn't selected is sent home even in the middle of another order.
    const bool isBusy = contact->Selected && (order != -1 || !CarriesWantedItems());
    if (!isBusy && order != ACTION_GO_HOME)
        g_lpPlayerCharacter->GiveOrder(static_cast<int>(contact - Soldiers().begin()), ACTION_GO_HOME,
            {contact->HomeX, contact->HomeY, contact->HomeLevel});
}

// All of this falls back to false if the proof is dropped, even after he was handed over.
bool IsContactComing()
{
    const MissionProgress& progress = Progress();
    return progress.isMet && CarriesWantedItems() && (progress.isHandedOver || IsContactOnWayHome());
}

// Ends at once if there is no contact or the mission is lost. Otherwise it handles his death, then
// the first meeting, and last whether the way home is open.
void EscortContact()
{
    constexpr int NEAR = 320;
    MissionProgress& progress = Progress();
    CGameState& game = *g_lpGameState;
    const auto contact = FindContact();
    if (contact == Soldiers().end() || game.m_bObjectivesLost)
        return;
    if (contact->Dead)
    {
        g_lpNetwork->SendChatText(CHAT_SYSTEM_LOCAL, contact->ShortName + " has fallen.");
        return LoseMission();
    }

    const auto isNear = [&](const SoldierRecord& soldier)
    {
        return IsPlayersSoldier(soldier.SoldierKind) && soldier.IsInPlay() &&
               DistanceBetweenSprites(soldier.hSprite, contact->hSprite) < NEAR;
    };
    // The meeting happens once. It makes the contact present and wakes the groups with trigger 1.
    if (!progress.isMet && std::ranges::any_of(Soldiers(), isNear))
    {
        progress.isMet = true;
        contact->Present = 1;
        g_lpMonster->ActivateGroupsOnTrigger(1);
    }

    // Nothing more is to be done but to drive home, all together. Once nobody stays they don't drive off
    // without him, wherever he is sent meanwhile.
    progress.isItemFound = CarriesWantedItems();
    // Keeps a finished mission finished although he is no longer on his way, as long as the proof
    // is carried and nobody stays behind.
    const bool isAwaited =
        game.m_bObjectivesDone && progress.isItemFound && std::ranges::none_of(Soldiers(), IsStaying);
    const bool isReady = IsContactComing() || isAwaited;
    // Goes on just when the answer changes. Otherwise the notice would be shown again, or the
    // banners reset, on every turn.
    if (isReady == (game.m_bObjectivesDone != 0))
        return;
    // This can go back to false, for instance when the proof is laid down. The notice is then
    // taken away.
    game.m_bObjectivesDone = isReady;
    if (isReady)
        ShowNotice(BANNER_RETURN_TO_VEHICLE, CMessageBanners::FOR_EVER);
    else
        g_lpMessageBanners->Reset();
}

// --- Attacks on places of the squad's own.

void SendWaves()
{
    constexpr int FIRST_TRIGGER = 10;
    constexpr int BETWEEN = 30; // steps
    MissionProgress& progress = Progress();
    const int clock = g_lpLocation->m_nMissionClock;
    // As long as waves may still come, killing everything doesn't win. Afterwards the mission is
    // won when no brood is left.
    if (!progress.areWavesPending)
    {
        if (IsMissionOpen() && !IsBroodLeft())
            WinMission();
        return;
    }
    if (clock == 0)
        g_lpMonster->ForceActivateGroupsOnTrigger(0);
    // The first wave is due at 30 steps, the second at 60. The clock stays beyond these marks, so
    // each wave is ticked off to keep it from coming twice.
    for (int wave = 0; wave < std::ssize(progress.hasWaveCome); wave++)
        if (!progress.hasWaveCome.at(wave) && clock >= BETWEEN * (wave + 1))
        {
            progress.hasWaveCome.at(wave) = true;
            // A trigger that wakes nobody means that there are no further waves, and the waiting
            // ends early.
            if (!g_lpMonster->ActivateGroupsOnTrigger(FIRST_TRIGGER + wave))
                progress.areWavesPending = false;
        }
    // After the last wave one more interval passes before the mission can be won.
    if (clock >= BETWEEN * (std::ssize(progress.hasWaveCome) + 1))
        progress.areWavesPending = false;
}

// --- Supplies from the air.

void DropSupplies()
{
    // The drop passes through awaited, falling, landed and open, at most one stage a turn. In the
    // open stage no branch applies, so the supplies are laid out once.
    constexpr float SPEED = 2; // a turn
    MissionProgress& progress = Progress();
    const int flare = progress.markers.empty() ? -1 : progress.markers.front();
    if (flare == -1)
        return;
    const CellPoint cell = g_lpSprite->GetCell(flare);
    const WorldPoint ground = FloorCentre(cell);
    if (progress.drop == MissionProgress::DROP_AWAITED)
    {
        if (!IsTimeUp())
            return;
        g_lpLocation->m_bTimeLimitArmed = false;
        static constexpr uint8_t FALLS[] = {SCRIPT_DELAY, 1, SCRIPT_MODE, SCRIPT_LABEL, 0, 1, 2, 3, 4, 5, 6,
            7, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
        progress.crate = LoadObject(OBJECT_PARACHUTE, ground, 0);
        g_lpSprite->StartScript(progress.crate, FALLS, FramesOfObject(OBJECT_PARACHUTE));
        SpriteSlot& crate = g_lpSprite->Slot(progress.crate);
        crate.depthBias = 1048576; // before all roofs
        // The crate is loaded above the flare's floor and then lifted to the highest level, from
        // where it sinks.
        crate.z = static_cast<float>((MAP_LEVELS - 1) * LEVEL_HEIGHT);
        progress.drop = MissionProgress::DROP_FALLS;
    }
    else if (progress.drop == MissionProgress::DROP_FALLS)
    {
        SpriteSlot& crate = g_lpSprite->Slot(progress.crate);
        // Three units above the ground it sinks to one, and then exactly onto the ground instead
        // of below it. The cell's level has to follow the height.
        crate.z = std::max(crate.z - SPEED, ground.z);
        crate.cell.z = RoundedLevel(crate.z);
        if (crate.z > ground.z)
            return;
        static constexpr uint8_t COLLAPSES[] = {
            SCRIPT_DELAY, 1, SCRIPT_MODE, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, SCRIPT_CLOSE};
        g_lpSprite->StartScript(progress.crate, COLLAPSES, FramesOfObject(OBJECT_PARACHUTE));
        progress.drop = MissionProgress::DROP_LANDED;
    }
    else if (progress.drop == MissionProgress::DROP_LANDED && g_lpSprite->IsScriptFinished(progress.crate))
    {
        // The crate is a mere picture. It goes when its collapse has been played, and a real item
        // takes its place on the floor one level below the flare's cell.
        g_lpSprite->RemoveSprite(progress.crate);
        progress.crate = -1;
        progress.drop = MissionProgress::DROP_OPEN;
        g_lpWorldItems->AddItem(
            {.floor = {cell.x, cell.y, cell.z - 1}, .id = SUPPLIES.id, .itemClass = SUPPLIES.itemClass});
    }
}

// --- A nest whose lid has to be opened.

void AwaitSquadAtNest()
{
    constexpr int NEAR = 14;
    // Expects a nest to be there. The distance is taken from a point two cells further on both
    // axes than the nest's own cell.
    const CellPoint nest = g_lpSprite->GetCell(Progress().nest);
    if (!IsMissionOpen() || !IsSquadWithin({nest.x + 2, nest.y + 2, nest.z}, NEAR))
        return;
    // The quantity is used as steps here, not as minutes like in DefendDevice.
    ArmTimeLimit(g_lpGameState->m_nMissionQuantity);
    g_lpMonster->ActivateGroupsOnTrigger(1);
}
