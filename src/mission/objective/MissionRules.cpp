// What the events of a mission mean for it, mission by mission.

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "map/ZoneMap.h"
#include "mission/creatures/Faithful.h"
#include "mission/level/Cars.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/LongMissions.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/MissionVehicles.h"
#include "mission/objective/Nests.h"
#include "mission/objective/Objective.h"
#include "mission/objective/SpecialOrders.h"
#include "mission/objective/Verdict.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Gore.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>

namespace
{

// The defaults stand for the turn itself, so CheckMissionRules can judge an empty one. With
// ObjectDamaged, extra is the damage that HurtVehicle and HurtMarker take off.
struct Happening
{
    int sprite = -1;
    MissionEvent event = MissionEvent::EveryTurn;
    int extra = -1;
};
using Condition = bool (*)(const Happening& happening);
using Reaction = void (*)(const Happening& happening);

// --- Conditions.

bool IsOpen(const Happening& /*happening*/)
{
    return IsMissionOpen();
}
bool IsWon(const Happening& /*happening*/)
{
    return g_lpGameState->m_bSuccess != 0;
}
bool IsTimeOver(const Happening& /*happening*/)
{
    return IsTimeUp();
}
// Not the opposite of HasNoTimeLimit: with a limit armed and nothing left of it, neither of the
// two holds.
bool IsTimeRunning(const Happening& /*happening*/)
{
    return g_lpLocation->m_bTimeLimitArmed && g_lpLocation->m_nTimeLimit > 0;
}
bool HasNoTimeLimit(const Happening& /*happening*/)
{
    return !g_lpLocation->m_bTimeLimitArmed;
}

bool IsBroodGone(const Happening& /*happening*/)
{
    return !IsBroodLeft();
}
// Asks for a fallen one as well, because none being left would also hold in a place that never had
// any.
template <MonsterType TYPE, int VARIANT = ANY_VARIANT> bool AreDead(const Happening& /*happening*/)
{
    return HasAnyFallen(TYPE, VARIANT) && !IsAnyLeft(TYPE, VARIANT);
}
// Unlike AreDead it also holds if none of the kind was ever there, so it fits only beside another
// condition, as with the pumps.
template <MonsterType TYPE> bool IsNobodyLeft(const Happening& /*happening*/)
{
    return !IsAnyLeft(TYPE);
}
// One is enough: it leads all others.
template <MonsterType TYPE> bool HasFallen(const Happening& /*happening*/)
{
    return HasAnyFallen(TYPE);
}

template <MapEventClass CLASS> bool IsTarget(const Happening& happening)
{
    return g_lpSprite->Slot(happening.sprite).spriteClass == CLASS;
}
// HurtVehicle and DestroyDevice use the result of FindVehicle without a check, so a rule that
// calls them needs this condition. It also turns away a thing that is already falling, which may
// keep its sprite and record until its end is over.
bool IsVehicle(const Happening& happening)
{
    const VehicleRecord* const vehicle = FindVehicle(happening.sprite);
    return vehicle && vehicle->state < VehicleRecord::FALLING;
}
bool WasAnyVehicle()
{
    return std::ranges::any_of(Progress().vehicles,
        [](const VehicleRecord& vehicle) { return vehicle.state != VehicleRecord::NEVER_PLACED; });
}
// A falling thing still has its sprite and so counts as left. A crate that is destroyed therefore
// lets its mission be won only on the fourth update afterwards, when EndFall clears the sprite.
bool IsNoVehicleLeft(const Happening& /*happening*/)
{
    return WasAnyVehicle() && !IsVehicleLeft();
}
// An empty list must not pass: all_of is true for one, and a mission without markers would be won
// on its first turn.
bool IsNoMarkerLeft(const Happening& /*happening*/)
{
    return !Progress().markers.empty() &&
           std::ranges::all_of(Progress().markers, [](int32_t marker) { return marker == -1; });
}
bool IsEveryPointUsed(const Happening& /*happening*/)
{
    return !Progress().usePoints.empty() &&
           std::ranges::all_of(Progress().usePoints, &MissionProgress::UsePoint::isUsed);
}
// The place had no room for it: then the brood alone has to do.
bool HasNoGoal(const Happening& /*happening*/)
{
    // Embryos and cars are kept outside MissionProgress, so they are looked at only in their own
    // missions; in others a car in the street is no goal.
    const bool isAboutEmbryos = g_lpGameState->m_nMission == MISSION_UNBORN;
    const bool isAboutCars = g_lpGameState->m_nMission == MISSION_CARS;
    return Progress().markers.empty() && Progress().usePoints.empty() && !WasAnyVehicle() &&
           (!isAboutCars || g_lpCars->m_Cars.empty()) &&
           (!isAboutEmbryos || !g_lpObjective->m_Targets.WereAny());
}
bool IsNoEmbryoLeft(const Happening& /*happening*/)
{
    return g_lpObjective->m_Targets.WereAny() && !g_lpObjective->m_Targets.IsAnyLeft();
}
// Also true with no cars at all. The winning rule is spared that case because it goes by
// CarBlownUp, not by the turn.
bool IsNoCarLeft(const Happening& /*happening*/)
{
    return std::ranges::none_of(g_lpCars->m_Cars, [](const auto& car) { return car->IsWhole(); });
}
// A stone on each of the places that are made for them.
bool AreStonesInPlace(const Happening& /*happening*/)
{
    return FindMarksWithoutStone().empty();
}

bool IsForMarker(const Happening& happening)
{
    const int item = g_lpWorldItems->FindBySprite(happening.sprite);
    return item != -1 && IsForMarkedPlace(g_lpWorldItems->m_Items[item]);
}
// Looks for a marker within one cell on x and y, diagonals included, and exactly one level above
// the thing. A thing at 10, 10, 2 finds a marker at 11, 9, 3 but not one at 12, 10, 3. With
// several in reach the first in the list is taken. The pointer leads into the list itself, so
// TakeMarker can clear the entry through it.
int32_t* FindMarkerNear(int sprite)
{
    const CellPoint at = g_lpSprite->GetCell(sprite); // the floor that the thing lies on
    const auto isNear = [&at](int32_t marker)
    {
        const CellPoint cell = g_lpSprite->GetCell(marker);
        return marker != -1 && std::abs(cell.x - at.x) < 2 && std::abs(cell.y - at.y) < 2 &&
               cell.z == at.z + 1;
    };
    const auto marker = std::ranges::find_if(Progress().markers, isNear);
    return marker == Progress().markers.end() ? nullptr : &*marker;
}
bool IsNearMarker(const Happening& happening)
{
    return FindMarkerNear(happening.sprite) != nullptr;
}

bool HasWanted(const Happening& /*happening*/)
{
    return CarriesWantedItems();
}
bool LacksWanted(const Happening& /*happening*/)
{
    return !CarriesWantedItems();
}

template <int USES> bool WasUsed(const Happening& /*happening*/)
{
    return Progress().uses == USES;
}
// ForgetSprites sets the nest to -1 when its zone is left, so a nest that lies elsewhere is not
// taken for a closed one here.
bool IsNestClosed(const Happening& /*happening*/)
{
    return !Progress().isOpen && Progress().nest != -1;
}
// Here the sprite is the soldier's own. UseHeart indexes by soldier and item without checks and
// relies on this having held.
bool HoldsHeart(const Happening& happening)
{
    const int soldier = g_lpPlayerCharacter->FindBySprite(happening.sprite);
    return soldier != -1 && IsHeart(g_lpPlayerCharacter->Soldiers()[soldier].ItemInHand);
}

template <int LEVEL_TYPE, int ZONE> bool IsIn(const Happening& /*happening*/)
{
    return g_lpLevel->m_nLevelType == LEVEL_TYPE && g_lpLevel->m_nZone == ZONE;
}
bool WillReturn(const Happening& /*happening*/)
{
    return g_lpGameState->m_TrainingOptions[TRAINING_RETURN] != 0;
}

// --- Reactions.

void Win(const Happening& /*happening*/)
{
    WinMission();
}
void WinByDestroying(const Happening& /*happening*/)
{
    WinMission(BANNER_OBJECTIVE_DESTROYED);
}
// Nobody has to be told.
void WinInSilence(const Happening& /*happening*/)
{
    g_lpGameState->m_bObjectivesDone = g_lpGameState->m_bSuccess = 1;
    g_lpMessageBanners->Reset();
}
void Lose(const Happening& /*happening*/)
{
    LoseMission();
}
void Reopen(const Happening& /*happening*/)
{
    ReopenMission();
}
void LoseByTime(const Happening& /*happening*/)
{
    LoseMission(BANNER_TIME_LIMIT_REACHED);
}
template <BannerKind NOTICE, int TIMES> void Tell(const Happening& /*happening*/)
{
    ShowNotice(NOTICE, TIMES);
}

template <int TRIGGER> void Wake(const Happening& /*happening*/)
{
    g_lpMonster->ActivateGroupsOnTrigger(TRIGGER);
}
// Goes by kind and ignores triggers. The monastery rule calls it every turn while the stones lie
// in place, so groups that are already active are passed over. The members' sprites are made
// visible, too; a member whose Record is -1 has none to show.
template <MonsterType TYPE> void WakeKind(const Happening& /*happening*/)
{
    for (MonsterGroup& group : g_lpMonster->m_Groups)
        if (group.Type == TYPE && !group.Active)
        {
            CMonster::ActivateGroup(group);
            for (const GroupMember& member : group.Members)
                if (member.Record != -1)
                    g_lpSprite->SetVisible(g_lpMonster->m_Records[member.Record].hSprite, 1);
        }
}
template <int STEPS> void Arm(const Happening& /*happening*/)
{
    ArmTimeLimit(STEPS);
}
void ArmAsAsked(const Happening& /*happening*/)
{
    ArmTimeLimit(g_lpGameState->m_nMissionQuantity);
}
// Only clears the flag and leaves the number standing. HasNoTimeLimit holds again from here on,
// which is what lets MISSION_WAIT_FOR_BROOD be won by killing the brood.
void Disarm(const Happening& /*happening*/)
{
    g_lpLocation->m_bTimeLimitArmed = false;
}
void CountUse(const Happening& /*happening*/)
{
    Progress().uses++;
}
template <int VARIABLE> void SetLevelVariable(const Happening& /*happening*/)
{
    g_lpLevel->m_aLevelVars.at(VARIABLE) = 1;
}

// Every machine lets it fall by itself; this is for one that did not see it.
void Report(CommandType type, int sprite)
{
    // The sprite is sent as a 16-bit number. Callers pass the one the thing had while it stood,
    // not the -1 that its record may hold by then, which would go out as 65535.
    g_lpNetwork->PostOutcome(type, {static_cast<uint16_t>(sprite)});
}

void HurtVehicle(const Happening& happening)
{
    VehicleRecord& vehicle = *FindVehicle(happening.sprite);
    if (IsTarget<EVENT_CLASS_TRUCK>(happening)) // these break in stages
    {
        if (!DamageVehicle(vehicle, happening.extra, happening.sprite))
            return;
        // DamageVehicle leaves the record's sprite and state alone, so both are closed here, or
        // IsVehicleLeft would go on counting the wreck.
        vehicle.sprite = -1;
        vehicle.state = VehicleRecord::GONE;
    }
    else
    {
        // Zero is already the end here, while a motor vehicle still stands at zero. A crate with
        // 25 that takes 20 is DAMAGED with 5 left; 5 more bring it to 0, and DestroyVehicle takes
        // over.
        vehicle.strength -= happening.extra;
        vehicle.state = VehicleRecord::DAMAGED;
        if (vehicle.strength >= 1)
            return;
        DestroyVehicle(vehicle);
    }
    Report(COMMAND_OBJECT_DESTROYED, happening.sprite);
}
void DestroyDevice(const Happening& happening)
{
    DestroyVehicle(*FindVehicle(happening.sprite));
    // The entry becomes -1 rather than being erased, so the other target objects keep their
    // places.
    std::ranges::replace(g_lpMonster->m_TargetObjects, happening.sprite, -1);
    Report(COMMAND_OBJECT_USED, happening.sprite);
}

void TakeMarker(const Happening& happening)
{
    // Dereferenced unchecked: the rule must have IsNearMarker among its conditions. The entry
    // stays as -1 instead of being erased, since IsNoMarkerLeft needs a list that is not empty.
    int32_t& marker = *FindMarkerNear(happening.sprite);
    g_lpSprite->RemoveSprite(marker);
    marker = -1;
}

void DropShield(size_t place)
{
    MissionProgress& progress = Progress();
    // The place is the index of the marker that fed the shield. A mission without shields has an
    // empty list and leaves here, so HurtMarker can call this for whatever marker has burst.
    if (place >= progress.shields.size())
        return;
    for (int32_t& side : progress.shields[place])
    {
        g_lpSprite->RemoveSprite(side);
        side = -1;
    }
    constexpr size_t EGGS = 4;
    // Shield 0 covers vehicles 0 to 3, shield 1 covers 4 to 7. With six vehicles the minimum ends
    // shield 1 after number 5. Eggs without a sprite are passed over, as there is nothing to make
    // a target of.
    for (size_t egg = EGGS * place; egg < std::min(EGGS * (place + 1), progress.vehicles.size()); egg++)
        if (progress.vehicles[egg].sprite != -1)
            MakeTarget(progress.vehicles[egg].sprite, EVENT_CLASS_EGG);
    ShowNotice(BANNER_DEVICE_DESTROYED, 5);
}

void HurtMarker(const Happening& happening)
{
    MissionProgress& progress = Progress();
    const auto marker = std::ranges::find(progress.markers, happening.sprite);
    const size_t place = static_cast<size_t>(marker - progress.markers.begin());
    // The subtraction is part of the test and is kept even when the marker survives. It holds at
    // exactly zero: 10 hits less 10 leave it standing, and one more brings it to -1 and bursts it.
    // A marker without an entry in markerHits cannot be hurt.
    if (place >= progress.markerHits.size() || (progress.markerHits[place] -= happening.extra) >= 0)
        return;
    const CellPoint cell = g_lpSprite->GetCell(happening.sprite);
    WorldPoint at = FloorCentre(cell);
    at.z -= LEVEL_HEIGHT / 2;
    g_lpExplosions->Spawn({.at = at, .type = EXPLOSION_COLUMN, .scorch = true});
    g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, CELL_EMPTY);
    g_lpObjective->m_Worms.Wake(happening.sprite, cell);
    g_lpSprite->RemoveSprite(happening.sprite);
    *marker = -1;
    DropShield(place);
    Report(COMMAND_OBJECT_DESTROYED, happening.sprite);
}

// Entries of finished markers are -1, so a happening without a sprite would match one of them if
// it were not turned away first.
bool IsMarker(const Happening& happening)
{
    return happening.sprite != -1 &&
           std::ranges::find(Progress().markers, happening.sprite) != Progress().markers.end();
}

// A machine that looks like somebody of the street.
void BurstNeighbour(const Happening& happening)
{
    constexpr int PIECES = 22;
    const CellPoint cell = g_lpSprite->GetCell(happening.sprite);
    const auto above = [&cell](int aside, int levels)
    {
        return WorldPoint{static_cast<float>(cell.x * CELL_SIZE + aside),
            static_cast<float>(cell.y * CELL_SIZE + aside),
            static_cast<float>((cell.z + levels) * LEVEL_HEIGHT)};
    };
    g_lpExplosions->Spawn({.at = above(24, 2), .type = EXPLOSION_BLAST, .scorch = (GameRand() & 1) != 0});
    SpawnGore(above(0, 4), PIECES);
    g_lpSprite->RemoveSprite(happening.sprite);
    std::ranges::replace(Progress().markers, happening.sprite, -1);
    Report(COMMAND_OBJECT_USED, happening.sprite);
}

// What they breathe out hurts everybody, wherever he is. It dims eyes and minds, too, for good.
void LetCarsBurst(const Happening& /*happening*/)
{
    constexpr int HALF_HEALTH = 127, SKILL_LEFT = 25;
    for (const auto& car : g_lpCars->m_Cars)
        car->Destroy();
    for (SoldierRecord& soldier : g_lpPlayerCharacter->Soldiers())
    {
        if (!IsPlayersSoldier(soldier.SoldierKind) || !soldier.IsInPlay() || g_DebugChoice.squadUnhurt)
            continue;
        // A quarter is left, rounded down but at least 1, so this alone kills nobody: 90 becomes
        // 22, and 3 becomes 1.
        soldier.SetHealth(std::max(soldier.Health / 4, 1));
        soldier.StartHealth = std::min(soldier.StartHealth, HALF_HEALTH);
        // The skills are cut in the roster's record, not in the soldier's, and only downwards: 60
        // becomes 25, while 10 stays 10. A soldier without such a record loses only health.
        if (MemberRecord* const member = g_lpCharacterDatabase->GetMemberById(soldier.RosterSlot))
            for (int32_t* const skill :
                {&member->m_nAccuracy, &member->m_nConcealment, &member->m_nThirdSkill})
                *skill = std::min(*skill, SKILL_LEFT);
    }
}

// Whoever is still there when the works go up.
void KillEverybody(const Happening& /*happening*/)
{
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
        if (IsPlayersSoldier(soldiers[soldier].SoldierKind) && soldiers[soldier].IsInPlay())
            g_lpPlayerCharacter->KillSoldier(soldier);
}

void UseHeart(const Happening& happening)
{
    const int soldier = g_lpPlayerCharacter->FindBySprite(happening.sprite);
    const int heart = g_lpPlayerCharacter->Soldiers()[soldier].ItemInHand;
    // Taken from the soldier before the item itself is removed, so that his inventory does not
    // name an item that is gone.
    g_lpPlayerCharacter->RemoveInventoryItem(soldier, heart);
    g_lpWorldItems->RemoveItem(heart);
    g_lpPlayerCharacter->SelectPreferredWeapon(soldier); // whoever goes down needs one
    g_lpPlayerCharacter->UpdateCarryCapacity(soldier);
    g_lpGameState->m_bObjectivesDone = 1;
    OpenNest();
}

// The last of the devices that the squad should have kept.
void LoseDevices(const Happening& /*happening*/)
{
    g_lpGameState->m_bMustLeave = g_lpGameState->m_nEndCountdown = 0;
    LoseMission();
}

// Wraps a function without parameters so that it fits among the reactions. The happening is
// dropped, so such a function has to look up for itself what it works on.
template <void (*RULE)()> void Go(const Happening& /*happening*/)
{
    RULE();
}

// --- The rules.

void EndTeamGame()
{
    g_lpObjective->m_Teams.ReachTimeLimit();
}

// Four slots for each at most. Slots that are not filled are null: Judge takes an empty condition
// as met and skips an empty reaction. A rule without reactions still counts as having gone, as in
// training, where it keeps the winning rule below it from being reached. Reactions go from left to
// right.
struct Rule
{
    TypeSet missions;
    MissionEvent event;
    std::array<Condition, 4> conditions{};
    std::array<Reaction, 4> reactions{};
};

constexpr TypeSet TEAM_GAMES{GAME_ONE_FLAG, GAME_FLAGS, GAME_ARENA, GAME_ARENA_KILLS, GAME_POST, GAME_POSTS,
    GAME_SURVIVAL, GAME_SURVIVAL_RANDOM, GAME_RUNNER_RETURNS, GAME_RUNNER};

using enum MissionEvent;
// Of the rules for an event only the first goes whose conditions are met; of those for every turn all.
constexpr Rule RULES[] = {
    // --- Whoever has to die.
    {{MISSION_CULTISTS}, CreatureKilled, {IsOpen, AreDead<MONSTER_FAITHFUL>}, {Win}},
    {{MISSION_DISGUISED_INITIATES}, CreatureKilled, {IsOpen, AreDead<MONSTER_INITIATE>}, {Win}},
    {{MISSION_DEACON, MISSION_HUNTER}, CreatureKilled, {IsOpen, AreDead<MONSTER_FAITHFUL, FAITHFUL_LEADER>},
        {Win, Wake<1>}},
    {{MISSION_CULTISTS, MISSION_DISGUISED_INITIATES, MISSION_DEACON, MISSION_HUNTER, MISSION_PEOPLE_IN_NEED},
        CreatureKilled, {IsOpen, IsBroodGone}, {Win}},
    {{MISSION_WAIT_FOR_BROOD}, CreatureKilled, {IsOpen, HasNoTimeLimit, IsBroodGone}, {Win}},
    {{MISSION_WAIT_FOR_BROOD, MISSION_BROOD_MACHINES}, EveryTurn, {IsTimeOver}, {Disarm, Wake<4>}},
    {{MISSION_PORTAL}, CreatureKilled, {IsNestClosed, IsBroodGone}, {Go<OpenSmallNest>}},
    {{MISSION_TRAINING}, CreatureKilled, {IsOpen, WillReturn}, {}},
    {{MISSION_TRAINING}, CreatureKilled, {IsOpen, IsBroodGone}, {Win}},
    {{MISSION_TRAINING}, EveryTurn, {IsOpen, IsTimeOver}, {Win}},

    // --- What has to be wrecked.
    {{MISSION_CHARGED_CELLS, MISSION_SHIELDED_EGGS, MISSION_STREET_EGGS, MISSION_STREET_CELLS}, ObjectDamaged,
        {IsMarker}, {HurtMarker}},
    {{MISSION_CHARGED_CELLS, MISSION_STREET_CELLS}, EveryTurn, {IsOpen, IsNoMarkerLeft}, {Win}},
    {{MISSION_SHIELDED_EGGS, MISSION_VAN, MISSION_CRATES, MISSION_RIPE_EGGS, MISSION_STREET_EGGS,
         MISSION_TOTEM, MISSION_ARMOURED_CAR, MISSION_SEWER_PUMPS, MISSION_BROOD_MACHINES, MISSION_CONVOY,
         MISSION_MONASTERY, MISSION_AMBUSH, MISSION_CULT_STRONGHOLD, MISSION_BROOD_STRONGHOLD},
        ObjectDamaged, {IsVehicle}, {HurtVehicle}},
    {{MISSION_VAN, MISSION_ARMOURED_CAR}, EveryTurn, {IsOpen, IsNoVehicleLeft}, {WinByDestroying}},
    {{MISSION_TOTEM}, EveryTurn, {IsOpen, IsNoVehicleLeft}, {WinByDestroying, Wake<1>}},
    {{MISSION_CRATES, MISSION_RIPE_EGGS, MISSION_AMBUSH}, EveryTurn, {IsOpen, IsNoVehicleLeft},
        {Win, Wake<1>}},
    {{MISSION_SHIELDED_EGGS, MISSION_STREET_EGGS, MISSION_BROOD_MACHINES, MISSION_CONVOY}, EveryTurn,
        {IsOpen, IsNoVehicleLeft}, {Win}},
    {{MISSION_SEWER_PUMPS}, EveryTurn, {IsOpen, IsNoVehicleLeft, IsNobodyLeft<MONSTER_FAITHFUL>},
        {Win, Wake<1>}},
    {{MISSION_CULT_STRONGHOLD, MISSION_BROOD_STRONGHOLD}, EveryTurn, {IsOpen, IsNoVehicleLeft, IsBroodGone},
        {Win}},
    {{MISSION_RIPE_EGGS}, EveryTurn, {IsTimeOver}, {Disarm, Wake<2>}},

    {{MISSION_UNBORN}, EveryTurn, {IsOpen, IsNoEmbryoLeft}, {Win}},
    {{MISSION_CARS}, CarBlownUp, {IsOpen, IsTimeRunning, IsNoCarLeft}, {Disarm, Win, Wake<1>}},
    {{MISSION_CARS}, EveryTurn, {IsOpen, IsTimeOver}, {Disarm, LetCarsBurst, LoseByTime, Wake<1>}},

    // --- What has to go up together, or shortly after each other.
    {{MISSION_TWIN_GENERATORS}, ObjectUsed, {IsOpen, IsVehicle, HasNoTimeLimit}, {DestroyDevice, Arm<20>}},
    {{MISSION_TWIN_GENERATORS}, ObjectUsed, {IsOpen, IsVehicle, IsTimeRunning},
        {DestroyDevice, Disarm, WinByDestroying, Wake<1>}},
    {{MISSION_WALKING_MACHINES}, ObjectUsed, {IsOpen, IsMarker, HasNoTimeLimit},
        {BurstNeighbour, Tell<BANNER_DEVICE_DESTROYED, 3>, Arm<20>}},
    {{MISSION_WALKING_MACHINES}, ObjectUsed, {IsOpen, IsMarker}, {BurstNeighbour, Disarm, Win}},
    {{MISSION_TWIN_GENERATORS, MISSION_WALKING_MACHINES}, TimeLimitReached, {IsOpen}, {Disarm, Lose}},
    {{MISSION_TWO_SWITCHES}, SwitchUsed, {IsOpen, WasUsed<0>},
        {CountUse, Tell<BANNER_DEVICE_PARTLY_ACTIVE, 3>, Arm<20>}},
    {{MISSION_TWO_SWITCHES}, SwitchUsed, {IsOpen, WasUsed<1>}, {CountUse, Win, ArmAsAsked, Wake<1>}},
    {{MISSION_TWO_SWITCHES}, TimeLimitReached, {WasUsed<2>}, {Disarm, KillEverybody, Lose}},
    {{MISSION_TWO_SWITCHES}, TimeLimitReached, {IsOpen}, {Disarm, Lose, Wake<2>, Wake<1>}},

    // --- What has to be laid down.
    {{MISSION_INSTRUMENTS, MISSION_DEVICE, MISSION_BEACONS}, ItemPutDown, {IsForMarker, IsNearMarker},
        {TakeMarker}},
    {{MISSION_INSTRUMENTS, MISSION_DEVICE, MISSION_BEACONS}, EveryTurn, {IsOpen, IsNoMarkerLeft}, {Win}},
    {{MISSION_BINS}, EveryTurn, {IsOpen, IsEveryPointUsed}, {Win}},

    // --- What has to be brought home.
    {{MISSION_LOST_ITEMS}, ItemPickedUp, {IsOpen, HasWanted}, {Win, Wake<1>}},
    {{MISSION_LOST_ITEMS}, ItemPickedUp, {}, {Wake<1>}},
    {{MISSION_ARTEFACT, MISSION_CRASH_ITEM, MISSION_UPLINK, MISSION_HEART, MISSION_SUPPLIES}, ItemPickedUp,
        {IsOpen, HasWanted}, {Win}},
    {{MISSION_LOST_ITEMS, MISSION_ARTEFACT, MISSION_CRASH_ITEM, MISSION_UPLINK, MISSION_HEART,
         MISSION_SUPPLIES},
        ItemPutDown, {IsWon, LacksWanted}, {Reopen}},

    // --- What takes long.
    {{MISSION_GUARDED_DEVICE}, EveryTurn, {}, {Go<DefendDevice>}},
    {{MISSION_CONTACT}, EveryTurn, {}, {Go<EscortContact>}},
    {{MISSION_SUPPLIES}, EveryTurn, {}, {Go<DropSupplies>}},
    {DEFENCES, EveryTurn, {}, {Go<SendWaves>}},
    {DEFENCES, ObjectUsed, {IsVehicle}, {DestroyDevice}},
    {{MISSION_FCP, MISSION_LAST_FCP}, EveryTurn, {IsOpen, IsNoVehicleLeft}, {LoseDevices}},

    // --- Nests and places far away.
    {NEST_ENTRANCES, EveryTurn, {IsNestClosed, HasNoTimeLimit}, {Go<AwaitSquadAtNest>}},
    {NEST_ENTRANCES, SpecialAction, {IsOpen, IsNestClosed, HoldsHeart, IsTimeRunning}, {UseHeart, Disarm}},
    {NEST_ENTRANCES, TimeLimitReached, {IsOpen}, {Disarm, LoseByTime}},
    {{MISSION_LAIR}, CreatureKilled, {IsOpen, HasFallen<MONSTER_MATRIARCH>}, {WinInSilence}},
    {{MISSION_HIVE, MISSION_PLAGUE_HIVE}, CreatureKilled, {IsOpen, HasFallen<MONSTER_TETRARCH>},
        {WinInSilence}},
    {{MISSION_PORTAL_HIVE}, EveryTurn, {HasFallen<MONSTER_TETRARCH>}, {SetLevelVariable<HIVE_TETRARCH_DEAD>}},
    {{MISSION_MONASTERY}, EveryTurn, {IsIn<LEVEL_MONASTERY_INSIDE, 0>, IsNoVehicleLeft},
        {SetLevelVariable<MONASTERY_TOTEMS_GONE>}},
    {{MISSION_MONASTERY}, EveryTurn, {IsOpen, IsIn<LEVEL_MONASTERY_INSIDE, 1>, AreStonesInPlace},
        {WakeKind<MONSTER_MATRIARCH>}},
    {{MISSION_MONASTERY}, CreatureKilled,
        {IsOpen, IsIn<LEVEL_MONASTERY_INSIDE, 1>, HasFallen<MONSTER_MATRIARCH>}, {WinInSilence}},

    // --- Players against each other.
    {TEAM_GAMES, TimeLimitReached, {IsOpen}, {Go<EndTeamGame>}},

    // --- A goal for which there was no room must not keep the squad there for ever.
    {{MISSION_CHARGED_CELLS, MISSION_INSTRUMENTS, MISSION_TWIN_GENERATORS, MISSION_LOST_ITEMS,
         MISSION_SHIELDED_EGGS, MISSION_VAN, MISSION_CRATES, MISSION_RIPE_EGGS, MISSION_STREET_EGGS,
         MISSION_DEVICE, MISSION_ARTEFACT, MISSION_STREET_CELLS, MISSION_CRASH_ITEM, MISSION_TOTEM,
         MISSION_ARMOURED_CAR, MISSION_SEWER_PUMPS, MISSION_CARS, MISSION_BINS, MISSION_UNBORN,
         MISSION_BEACONS, MISSION_WALKING_MACHINES, MISSION_BROOD_MACHINES, MISSION_UPLINK, MISSION_HEART,
         MISSION_CONVOY, MISSION_AMBUSH, MISSION_CULT_STRONGHOLD, MISSION_BROOD_STRONGHOLD},
        CreatureKilled, {IsOpen, HasNoGoal, IsBroodGone}, {Win}},
};

// False when no rule had anything to do with it.
bool Judge(const Happening& happening)
{
    const int32_t mission = g_lpGameState->m_nMission;
    bool wasAny = false;
    // The order of the table matters: MISSION_LOST_ITEMS first tries the rule that wins with the
    // wanted item and only then the one that merely wakes the monsters.
    for (const Rule& rule : RULES)
    {
        if (rule.event != happening.event || !rule.missions.Has(mission) ||
            !std::ranges::all_of(
                rule.conditions, [&](Condition condition) { return !condition || condition(happening); }))
            continue;
        for (const Reaction reaction : rule.reactions)
            if (reaction)
                reaction(happening);
        wasAny = true;
        // Without the stop a reaction could make the next rule fit at once: the first switch
        // raises uses from 0 to 1, and the rule for WasUsed<1> below would win the mission with
        // the same switch. For the turn the search goes on, and later rules see what the reactions
        // before them have changed.
        if (happening.event != EveryTurn)
            break;
    }
    return wasAny;
}

} // namespace

// The answer depends on the event. For a hit or a use it is true if a rule went and the sprite's
// slot has no owner any more; for a thing laid down, if the flare counted it or a rule went; for
// other events it is false.
bool CObjective::OnMissionEvent(int sprite, MissionEvent event, int extra)
{
    if (event == ItemPutDown && CountAtFlare(sprite))
        return true;
    const bool wasJudged = Judge({sprite, event, extra});
    // Nobody hits again what has just fallen.
    return event == ObjectDamaged || event == ObjectUsed ? wasJudged && !g_lpSprite->Slot(sprite).owner
                                                         : wasJudged && event == ItemPutDown;
}

void CObjective::CheckMissionRules()
{
    if (g_bPaused)
        return;
    // Goes before the rules, so that a thing whose fall ends this turn is already gone when
    // IsNoVehicleLeft is asked.
    for (VehicleRecord& vehicle : Progress().vehicles)
        UpdateVehicleDamage(vehicle);
    Judge({});
    // Somebody may have left without being killed.
    const auto isHostile = [](const MonsterGroup& group) { return group.Type != MONSTER_CIVILIAN; };
    // A kill without a sprite, made up so that the rules for CreatureKilled get their chance when
    // no hostile group remains. It comes only on a turn where m_nStepTurns is 0, and also when
    // there are no groups at all.
    if (g_bMonstersEnabled && g_lpLocation->m_nStepTurns == 0 &&
        std::ranges::none_of(g_lpMonster->m_Groups, isHostile))
        Judge({.event = CreatureKilled});
    JudgeHaste();
}
