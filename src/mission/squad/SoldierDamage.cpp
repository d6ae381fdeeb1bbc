// How soldiers are hurt, thrown back and killed.

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "devices/SoundEffects.h"
#include "map/RouteFinder.h"
#include "mission/location/Location.h"
#include "mission/objective/Objective.h"
#include "mission/objective/SquadVehicle.h"
#include "mission/objective/Verdict.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/Powers.h"
#include "mission/turn/TurnView.h"
#include "mission/weapons/Gore.h"
#include "mission/weapons/LaidThings.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <array>
#include <utility>

namespace
{

// Some kinds are the mission's own: fire, gas and the like reach soldiers as they reach everything else.
constexpr TypeSet MAP_KINDS{
    DAMAGE_PLAIN, DAMAGE_SPARE_7, DAMAGE_FAITHFUL_BLOW, DAMAGE_SATYR_BLOW, DAMAGE_SPARE_13};
// Kinds that ApplyDamage works out itself, with armour and throwing back. A kind in neither set
// has no effect there.
constexpr TypeSet BODY_KINDS{DAMAGE_TEARING, DAMAGE_SPARE_6, DAMAGE_SATYR_BOLT, DAMAGE_SPARE_9,
    DAMAGE_INITIATE_BLOW, DAMAGE_SPAWN_LUMP, DAMAGE_TITAN_ROCKET, DAMAGE_SPAWN_BLOW, DAMAGE_GIANT_BLOW,
    DAMAGE_KINDRED_BLOW, DAMAGE_KINDRED_SHOT, DAMAGE_MATRIARCH_BLAST, DAMAGE_TETRARCH_FIRE};

constexpr int GORE_HIT = 1;
constexpr int GORE_DEATH = 9;

} // namespace

void CPlayerCharacter::ApplyDamage(
    int soldier, float heading, int damage, int kind, int ignoredSprite, int attacker)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (MAP_KINDS.Has(kind))
    {
        TakeHit({.slot = record.hSprite, .damage = damage, .direction = heading, .attacker = attacker});
        return;
    }
    if (!BODY_KINDS.Has(kind) || !record.IsInPlay() || IsDouble(record.SoldierKind) ||
        IsSpared(soldier, attacker))
        return;
    // Settled before the damage is taken, from the state in which the blow meets him. KnockBack
    // cries out by itself, so the other branch has to do it for those who keep their place.
    const bool isThrownBack = record.Stance != STANCE_PRONE && !record.ActionLock &&
                              record.CurrentAction != ACTION_KNOCKED_BACK && HasStandingRoom(soldier);
    if (TakeDamage(soldier, damage, heading, attacker))
        return;
    if (isThrownBack)
        KnockBack(soldier, heading, ignoredSprite);
    else
        PlayPainCry(soldier);
}

// Where teams have agreed on it, nobody hurts his mates. Everybody has to mind his own grenades.
bool CPlayerCharacter::IsSpared(int soldier, int attacker) const
{
    return g_lpGameState->IsTeamGame() && !g_lpGameState->m_GameOptions[OPTION_FRIENDLY_FIRE] &&
           attacker >= 0 && attacker < std::ssize(Soldiers()) && attacker != soldier &&
           m_Soldiers[attacker].Team == m_Soldiers[soldier].Team;
}

// True means that he is dying or that his death has been requested, and ApplyDamage then leaves
// him alone. Armour comes first and the tough halve what is left: 40 against armour of 50 per cent
// gives 20, then 10.
bool CPlayerCharacter::TakeDamage(int soldier, int damage, float heading, int attacker)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.CurrentAction == ACTION_DYING)
        return true;
    if (!g_DebugChoice.squadUnhurt)
    {
        damage = AbsorbWithArmour(soldier, damage);
        if (record.Speciality == SPECIALITY_TOUGH)
        {
            damage /= 2;
            if (MemberRecord* const member = g_lpCharacterDatabase->GetMemberById(record.RosterSlot))
                member->m_bSpecialityUsed = 1;
        }
        record.SetHealth(record.Health - damage);
    }
    record.StartHealth = std::min(record.StartHealth, record.Health);
    // Nobody dies between two floors.
    if (record.Health < 0 && !record.IsOnStairs())
    {
        // Health of exactly 0 is not yet death. On stairs he goes on even below zero, and the call
        // returns false.
        record.UnderAttack = 0;
        RequestDeath(soldier, attacker);
        return true;
    }
    if (damage > 0)
        SpawnGore(Position(soldier), GORE_HIT, heading);
    UpdateWoundedFlag(soldier);
    return false;
}

// What gets through. Armour that has taken all it can is gone.
int CPlayerCharacter::AbsorbWithArmour(int soldier, int damage)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.ArmourItem == -1 || damage <= 0)
        return damage;
    const int armour = record.ArmourItem;
    ItemRecord& item = g_lpWorldItems->m_Items[armour];
    const EquipmentRecord* const kind = g_lpCharacterDatabase->GetEquipmentById(item.ItemId);
    // The equipment's m_nDamage serves as a percentage: at 40, a blow of 30 loses 12 and 18 get
    // through. An item without an equipment record absorbs nothing.
    const int absorbed = kind ? damage * std::clamp(kind->m_nDamage, 0, 100) / 100 : 0;
    // Rounds is what the armour can still take. With 5 left and 12 absorbed it is used up, but
    // this blow is still lessened by the full 12.
    item.Rounds -= absorbed;
    if (item.Rounds < 0)
    {
        item.Rounds = 0;
        RemoveInventoryItem(soldier, armour);
        DisposeOfItem(armour);
        RegroupInventory(soldier);
    }
    // Even armour of 100 per cent lets one point through.
    return std::max(damage - absorbed, 1);
}

// Posts a command and leaves the dying itself to KillSoldier. Each call stops him where he is, but
// the command goes out again only after 11 ticks: sent at 100, it is held back at 110 and repeated
// at 111.
void CPlayerCharacter::RequestDeath(int soldier, int attacker)
{
    constexpr int32_t BETWEEN_REQUESTS = 11;
    constexpr int NOBODY = 125;
    SoldierRecord& record = m_Soldiers[soldier];
    const auto now = static_cast<int32_t>(g_nTickCounter);
    const bool isNew = m_nLastKillTick[soldier] == -1 || now - m_nLastKillTick[soldier] >= BETWEEN_REQUESTS;
    // They would leave somebody or his papers behind, and nobody has been asked.
    if (isNew && g_lpGameState->m_nMission == MISSION_CONTACT && WasLastToStay(soldier) &&
        !IsOnlyWayHomeLeft())
        StopThoseGoingHome(record.ShortName + " was the last who stayed. The others stop.");
    ResetRoute(soldier);
    SetActions(soldier, NO_ACTIONS);
    record.ActionCounter = 0;
    if (!isNew)
        return;
    m_nLastKillTick[soldier] = now;
    const int killer = attacker >= 0 && attacker < std::ssize(Soldiers()) ? attacker : NOBODY;
    // The soldier is in the upper byte and the killer in the lower: 3 killed by 5 gives 773, and 3
    // killed by no soldier gives 893.
    g_lpNetwork->PostOutcome(COMMAND_SOLDIER_DIES, {static_cast<uint16_t>(soldier << 8 | killer)});
}

// --- Death.

void CPlayerCharacter::KillSoldiersOfPlayer(int player)
{
    // Goes to TakeDamage directly, so neither the kind of damage nor the rule about mates is
    // asked. The attacker of -1 ends up as NOBODY in the command.
    constexpr int MORTAL = 100000;
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
        if (const SoldierRecord& record = m_Soldiers[soldier];
            record.IsInPlay() && IsPlayersSoldier(record.SoldierKind) && OwnerOf(record) == player)
            TakeDamage(soldier, MORTAL, 0, -1);
}

void CPlayerCharacter::KillSoldiersOfDroppedPlayers()
{
    for (int player = 0; player < MAX_PLAYERS; player++)
        if (g_lpNetwork->HasLeft(player))
            KillSoldiersOfPlayer(player);
}

// What he holds or occupies is given up first, then the body falls and his orders and targets are
// cleared; the lead and the mission are seen to last. A second call finds him dying or dead and
// does nothing, so nothing is dropped or counted twice.
void CPlayerCharacter::KillSoldier(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (record.Dead || record.hSprite == -1 || record.CurrentAction == ACTION_DYING)
        return;
    if (IsInVehicle(record))
        ReturnSoldierToMap(soldier); // hit as he got in, he falls beside it
    const bool isTeamGame = g_lpGameState->IsTeamGame();
    const bool returns = WillReturn(record);
    // Roster slots count from 1 and kits from 0: slot 3 is kit 2. Deaths in team games are not
    // noted in the kit.
    if (record.RosterSlot != -1 && !isTeamGame)
        g_lpGameState->m_Kits.at(record.RosterSlot - 1).m_nStatus = STATUS_DEAD;
    BreakOffPower(soldier);
    ReleaseStairLink(soldier);
    const CellPoint cell = Cell(soldier);
    const CellPoint floor{cell.x, cell.y, cell.z - 1};
    ReleasePlate(soldier, floor);
    g_lpObjective->m_Teams.LoseFlag(soldier);
    // Asked before and after the drop, so that goods count as lost only when they were carried
    // until now and nobody carries them any more.
    const bool hadGoods = CarriesWantedItems();
    DropEverything(soldier, floor);
    const bool areGoodsLost = hadGoods && !CarriesWantedItems();

    constexpr std::array DEATHS = {58, 107, 109}, SHORT_DEATHS = {59, 108, 110};
    SpawnGore(Position(soldier), GORE_DEATH);
    record.CurrentAction = ACTION_DYING;
    SetActions(soldier, NO_ACTIONS);
    SetAnimation(soldier, (returns ? SHORT_DEATHS : DEATHS).at(record.Stance));
    if (g_pSoundEffects)
    {
        constexpr int CRIES = 59;
        const WorldPoint at = Position(soldier);
        // Two random bits choose among four cries: a voice base of 352 gives 411 to 414.
        g_pSoundEffects->PlayAt(
            record.VoiceBase + CRIES + (CosmeticRand() & 3), at.x, at.y, at.z, CSoundEffects::Streamed);
    }
    if (record.SoldierKind == SOLDIER_COMPANION)
    {
        g_lpGameState->m_bObjectivesDone = 1;
        g_lpGameState->m_bSuccess = 0;
    }

    EndAimedAction(soldier);
    ClearTarget(soldier);
    CancelPendingOrder(soldier);
    ResetRoute(soldier);
    record.Present = record.Selected = record.GoalActive = record.Retaliating = 0;
    record.Dead = 1;
    record.TargetMonster = record.LastTarget = -1;
    ForgetTarget(SOLDIER_ID + soldier); // or they would aim at the body until it rises again
    LoseFollowers(soldier);
    record.DelayedHealth = record.DelayedHealthTicks = -1;
    record.WaitingForCell = 0;
    record.WaitCellX = record.WaitCellY = -1;
    g_lpSprite->SetVisible(record.hSprite, 1);
    // Whoever returns keeps his sprite for it. For the others it becomes the corpse, and the
    // handle of -1 makes a later KillSoldier turn back at once. The sprite has to be made visible
    // before its handle is given away.
    if (!returns)
        record.CorpseSprite = std::exchange(record.hSprite, -1);

    if (g_lpLocation->m_lpView && record.SoldierKind == SOLDIER_OWN)
        g_lpLocation->m_lpView->DropUnit(soldier, Position(soldier));
    if (g_lpLocation->m_nLeadUnit == soldier)
        g_lpLocation->ChooseLeadUnit(soldier);
    if (record.SoldierKind == SOLDIER_COMPANION)
        return; // without whom nothing is left to be done
    if (areGoodsLost && !g_lpGameState->m_bObjectivesLost)
        StopThoseGoingHome("Nobody goes home without what " + record.ShortName + " carried.");
    LeaveVehicleInNeed();
}

// He falls, and nobody has sent the others home with him.
bool CPlayerCharacter::WasLastToStay(int soldier) const
{
    // He is still in the list himself and is left out by his address. He must also have been
    // staying: the fall of one who was on his way home changes nothing for the others.
    const SoldierRecord& record = m_Soldiers[soldier];
    const auto stays = [&](const SoldierRecord& mate) { return &mate != &record && IsStaying(mate); };
    return IsPlayersSoldier(record.SoldierKind) && record.IsInPlay() &&
           record.LastOrder().Action != ACTION_GO_HOME && std::ranges::none_of(Soldiers(), stays);
}

void CPlayerCharacter::StopThoseGoingHome(const std::string& reason)
{
    int own = -1;
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        SoldierRecord& record = m_Soldiers[soldier];
        if (!record.IsInPlay() || record.LastOrder().Action != ACTION_GO_HOME)
            continue;
        if (record.SoldierKind == SOLDIER_OWN)
            own = soldier;
        // If going home was only put off, he loses that order and carries on with what he is
        // doing. Otherwise the pending order is cancelled, and he is halted here unless
        // StopBehindStairs has already seen to it.
        if (std::exchange(record.DeferredOrder, {}).IsGiven())
            continue; // the fight goes on
        CancelPendingOrder(soldier);
        if (!StopBehindStairs(soldier) && IsOnWay(record.CurrentAction))
            StopMove(soldier);
    }
    if (own != -1)
        TellPlayer(own, reason);
}

// Ways cross the outermost cells of the map, but none ends there.
static CellPoint FindFloorToFetchFrom(const CellPoint& floor, const CellPoint& foothold)
{
    const CellPoint standing{floor.x, floor.y, floor.z + 1};
    if (IsOnPlayfield(FloorCentre(standing)))
        return floor;
    // The things are moved to a nearby cell that lies on the playfield and can be reached from the
    // foothold; without one they stay where he fell. The search deals in cells to stand in, one
    // level above their floor, hence the 1 added above and taken off below.
    const std::vector<bool> reach = g_lpLocation->m_pRouteFinder->FindReachable(foothold);
    const CellPoint beside =
        CPlayerCharacter::FindNearbyStandingCell(standing, [&reach](const CellPoint& cell)
            { return IsOnPlayfield(FloorCentre(cell)) && reach[PlaceOf(cell.x, cell.y, cell.z)]; });
    return beside.x == -1 ? floor : CellPoint{beside.x, beside.y, beside.z - 1};
}

void CPlayerCharacter::DropEverything(int soldier, const CellPoint& floor)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Over an empty cell nothing is dropped, and he keeps what he has.
    if (g_lpZoneMap->grid.GetCellType(floor.x, floor.y, floor.z) == CELL_EMPTY)
        return;
    // Who comes back equipped leaves nothing behind.
    const int32_t mission = g_lpGameState->m_nMission;
    // In team games other than survival the things are removed from the world and not laid down.
    // Either way the reference sets his slot to -1, so that no item is both his and on the floor.
    const bool isTaken = g_lpGameState->IsTeamGame() && !IsSurvivalGame(mission);
    const CellPoint place = FindFloorToFetchFrom(floor, FindFoothold(soldier));
    const auto drop = [&](int32_t& item)
    {
        if (item != -1 && isTaken)
            g_lpWorldItems->RemoveItem(item);
        else if (item != -1)
            g_lpWorldItems->AddItem({.floor = place, .item = item, .inHeap = true});
        item = -1;
    };
    std::ranges::for_each(record.Inventory, drop);
    drop(record.ItemInHand);
}

// --- Blows.

void CPlayerCharacter::KnockBack(int soldier, float heading, int ignoredSprite)
{
    constexpr int ROOM = 100;
    constexpr int BODY_LEVELS = 4;
    SoldierRecord& record = m_Soldiers[soldier];
    PlayPainCry(soldier);
    if (record.Speciality == SPECIALITY_CARRIER || record.IsOnStairs())
        return;

    const bool crouches = record.Stance == STANCE_CROUCH;
    const bool hasRoom = HasRoomAlongHeading(soldier, heading, ROOM, BODY_LEVELS, ignoredSprite) &&
                         MayMoveUnasked(soldier, heading, ROOM);
    SetActions(soldier, NO_ACTIONS);
    // With room there is an even chance that he is knocked over and flips up again. Without room
    // no number is drawn, and he staggers.
    if (hasRoom && (GameRand() & 1) != 0)
    {
        SetAnimation(soldier, crouches ? ANIMATION_KNEELING_KNOCKED_OVER : ANIMATION_KNOCKED_OVER);
        SetActions(soldier, Animations(ANIMATION_FLIP_UP));
    }
    else
        SetAnimation(soldier, crouches ? ANIMATION_KNEELING_STAGGER : ANIMATION_STAGGER);
    GoOnAfterwards(soldier);
    record.WaitingForCell = 0;
    record.CurrentAction = ACTION_KNOCKED_BACK;
    // The heading is the way the blow drives him, so he is turned to face where it came from: 90
    // becomes 270.
    g_lpSprite->SetAngles(record.hSprite, NormaliseHeading(heading + 180), 0);
    if (!record.HasFireOrder())
        record.FireTarget = -1;
    // Held until FinishKnockBack. Meanwhile ApplyDamage sees the lock and does not throw him back
    // a second time.
    record.ActionLock = 1;
}

void CPlayerCharacter::GoOnAfterwards(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const SoldierOrder order = record.OrderUnderWay();
    // An order that is already pending is not replaced, and searches and handing something over
    // are not taken up again.
    if (order.IsGiven() && record.PendingOrder == -1 && order.Action != ACTION_GO_SEARCH &&
        order.Action != ACTION_GO_GROUND_SEARCH && order.Action != ACTION_GO_GIVE)
        record.SetOrder(order);
}

// Ends what KnockBack began: the lock is opened, the old route is dropped, and he comes to rest in
// the stance that he has now.
void CPlayerCharacter::FinishKnockBack(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.ActionLock = 0;
    record.CurrentAction = ACTION_IDLE;
    ResetRoute(soldier);
    SetActions(soldier, Animations(RestingAnimation(record.Stance)));
}

// What was stuck to the soldier goes off around him.
void CPlayerCharacter::DetonatePendingBlasts(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    if (g_bPaused || record.PendingBlasts <= 0 || !record.IsInPlay() ||
        record.CurrentAction == ACTION_DYING || g_lpLocation->m_nMissionClock < record.PendingBlastTime)
        return;
    // All the charges go off in one burst once the mission clock has reached their time. Clearing
    // the count afterwards keeps them from going off again at the next call.
    BurstClingingCharges(Position(soldier), record.PendingBlasts);
    record.PendingBlasts = record.PendingBlastTime = 0;
}
