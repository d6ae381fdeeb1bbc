// What soldiers do with their hands at a place: they search it, take what lies there, lay something down,
// use a switch, treat a mate or hand something over.

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "devices/SoundEffects.h"
#include "map/Sight.h"
#include "mission/location/Location.h"
#include "mission/objective/Objective.h"
#include "mission/objective/TeamBattle.h"
#include "mission/objective/UsePoints.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/MissionEvents.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <cmath>

namespace
{

// Assigned as a whole to clear a soldier's list of finds. A slot without an item holds -1.
constexpr std::array<int32_t, 15> NOTHING_FOUND = AllEmpty<15>();

constexpr bool IsAtGround(int action) // and done before the walk has quite ended
{
    return action == ACTION_GO_PICK_UP || action == ACTION_GO_TAKE || action == ACTION_GO_COLLECT ||
           action == ACTION_GO_GROUND_SEARCH;
}
// Relies on the order of the actions: whatever is numbered from the start of a search to the rise
// counts as searching, and so does the walk there.
constexpr bool IsSearch(int action)
{
    return action == ACTION_GO_SEARCH || (action >= ACTION_SEARCH_START && action <= ACTION_RISE);
}
// A square and not a circle, and levels are left out. With 0 cells it asks for the same column.
bool IsNear(int x, int y, const CellPoint& cell, int cells)
{
    return std::abs(x - cell.x) <= cells && std::abs(y - cell.y) <= cells;
}

constexpr bool IsSearchedStanding(const SoldierRecord& soldier)
{
    // While he works at a search, the count holds how many levels he stands below the place, as
    // set by ProcessWorkOrder. From two on it is too high to kneel before, so he reaches up.
    return soldier.ActionCount >= 2;
}

} // namespace

static CellPoint FloorUnder(CellPoint cell)
{
    // An open cell counts as the floor itself; otherwise the floor is the level below the one he
    // stands in.
    if (g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z) != CELL_OPEN)
        cell.z--;
    return cell;
}

CellPoint CPlayerCharacter::ActionFloor(const SoldierRecord& soldier)
{
    return FloorUnder(soldier.ActionCell());
}

// Nobody gets onto what is searched, so that things lie before it.
CellPoint CPlayerCharacter::FloorAtHand(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // ActionFloor is the place worked at. Once something was found, what he holds or drops belongs
    // at his own feet instead.
    return record.CurrentAction == ACTION_SEARCH_FOUND ? FloorUnder(Cell(soldier)) : ActionFloor(record);
}

// --- Orders.

void CPlayerCharacter::TellPlayer(int soldier, const std::string& text) const
{
    if (m_Soldiers[soldier].SoldierKind == SOLDIER_OWN)
        g_lpNetwork->SendChatText(CHAT_SYSTEM_LOCAL, text);
}

// The soldier begins at once where it stands right, else it walks there.
void CPlayerCharacter::ProcessWorkOrder(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const auto order = static_cast<SoldierAction>(record.PendingOrder);
    CellPoint place = record.OrderCell();
    // Every refusal goes through here: the player hears the reason, the order is cancelled and a
    // walk from an earlier order ends too.
    const auto stay = [&](const std::string& reason)
    {
        TellPlayer(soldier, reason + ". " + record.ShortName + " stays.");
        CancelPendingOrder(soldier);
        if (IsOnWay(record.CurrentAction)) // to what he was told before
            StopMove(soldier);
    };
    const bool heals = record.OrderParam1 == HANDLED_PATIENT;
    if (const int worker = FindMateAtWork(soldier, order, place); worker != -1)
        return stay(m_Soldiers[worker].ShortName + (heals ? " is busy" : " is on it already"));

    // The second parameter is the index of the mate when something is given, so it is checked
    // before it is used as one.
    const int mate = record.OrderParam2;
    if (order == ACTION_GO_GIVE)
    {
        if (mate < 0 || mate >= std::ssize(Soldiers()) || mate == soldier)
            return CancelPendingOrder(soldier);
        // The mate may have moved since the order was given, so his present cell counts.
        place = Cell(mate);
    }
    // What the work needs is copied out of the order into the record, because the order is
    // cancelled before the work begins.
    record.SetActionCell(place);
    record.PutDownItem = record.OrderParam1;
    record.ActionCounter = record.OrderParam2;
    record.ActionCount = 0;
    if (order == ACTION_GO_GIVE || order == ACTION_GO_SEARCH)
    {
        // From here on place is where he will stand, while the action cell stays what he works at.
        int lower = FindFreeNeighbourCell(place, soldier);
        CellPoint beside = record.ActionCell();
        // A free cell on a lower level will do for a search but not for handing over. Then a cell
        // on the mate's own level is looked for, diagonals included, and without one there is no
        // room.
        if (order == ACTION_GO_GIVE && lower > 0) // from the street nobody reaches up to a roof
        {
            place = FindNearbyStandingCell(beside,
                [&](const CellPoint& cell) {
                    return cell.z == beside.z && IsNear(cell.x, cell.y, beside, 1) &&
                           IsCellClearOfSprites(cell, soldier);
                });
            lower = place.x == -1 ? -1 : 0;
        }
        // Whoever stands in the right place already needs no free cell beside it.
        if (lower == -1 && !IsAtWork(soldier, order))
        {
            // Asked again without regard to who stands there, just to name the right reason. A
            // result of 0 means that a cell is there but taken. A lower cell, say 2, means the
            // same for a search, but for handing over it is no room at all.
            const int room = FindFreeNeighbourCell(beside, -1); // whoever stands there
            if (room == 0 || (room != -1 && order == ACTION_GO_SEARCH))
                return stay("Others are in the way");
            return stay("There is no room beside " +
                        (order == ACTION_GO_GIVE ? m_Soldiers[mate].ShortName : std::string("it")));
        }
        // IsAtWork compares his level with this, and the search chooses between standing and
        // kneeling by it.
        record.ActionCount = std::max(lower, 0);
        record.OrderX = place.x;
        record.OrderY = place.y;
        record.OrderLevel = place.z;
    }
    if (!IsAtWork(soldier, order))
    {
        ExecutePendingOrder(soldier);
        // When the walk couldn't begin, he doesn't have the ordered action now, and that is how
        // the failure shows.
        if (record.CurrentAction != order)
            stay("No way leads there");
        return;
    }
    // He stands right, so the order is done with before the work sets its own action.
    CancelPendingOrder(soldier);
    BeginWork(soldier, order);
}

// One soldier is enough at each place.
int CPlayerCharacter::FindMateAtWork(int soldier, int order, const CellPoint& place) const
{
    // A finished search uses up its cell and the four next to it, so two searches with one cell
    // between them would share a part of the heap.
    constexpr int SEARCHED_AROUND = 2;
    const auto worker = std::ranges::find_if(Soldiers(),
        [&](const SoldierRecord& mate)
        {
            if (&mate == &m_Soldiers[soldier] || !mate.IsInPlay())
                return false;
            const int action = mate.CurrentAction;
            // Mates who search or walk to a search count by their action cell, and those with the
            // order still pending by their order cell.
            if (order == ACTION_GO_SEARCH)
                return (IsSearch(action) && IsNear(mate.ActionX, mate.ActionY, place, SEARCHED_AROUND)) ||
                       (mate.PendingOrder == order &&
                           IsNear(mate.OrderX, mate.OrderY, place, SEARCHED_AROUND));
            // Handing over, switches and the other orders not named here can be given to several
            // at once.
            if (order != ACTION_GO_TAKE && order != ACTION_GO_GROUND_SEARCH && order != ACTION_GO_COLLECT)
                return false;
            const bool takes =
                action == ACTION_GO_COLLECT || action == ACTION_TAKE || action == ACTION_TAKE_TO_SEARCH;
            return (takes && IsNear(mate.ActionX, mate.ActionY, place, 0)) ||
                   (mate.PendingOrder == ACTION_GO_COLLECT && IsNear(mate.OrderX, mate.OrderY, place, 1));
        });
    // Turns the position found into the soldier's index, or -1 when nobody is at it.
    return worker == Soldiers().end() ? -1 : static_cast<int>(worker - Soldiers().begin());
}

// Tells whether he stands where the work can begin. It reads the action cell and the count, so
// both have to be set before.
bool CPlayerCharacter::IsAtWork(int soldier, int order) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    const CellPoint own = Cell(soldier);
    const CellPoint place = record.ActionCell();
    if (place.x == -1)
        return false;
    // On one of the four sides and exactly as far down as was planned. For a place at (10,10,5)
    // and a count of 2, (11,10,3) is right, but (11,11,3) is not, as diagonals don't count here.
    if (order == ACTION_GO_SEARCH)
        return own.z == place.z - record.ActionCount &&
               std::abs(own.x - place.x) + std::abs(own.y - place.y) == 1;
    if (own.z != place.z)
        return false;
    if (order == ACTION_GO_SWITCH)
        return own == place;
    // All eight cells around the mate will do, but not the mate's own.
    if (order == ACTION_GO_GIVE)
        return own != place && IsNear(own.x, own.y, place, 1);
    // Things on the ground are a matter of distance, not of cells: he may be in the next cell if
    // he is close enough to reach them.
    const int reach = order == ACTION_GO_PICK_UP ? 32 : 40;
    return RoundedDistance2D(Position(soldier), FloorCentre(place)) < reach;
}

void CPlayerCharacter::StepGoToWork(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    // Kept because the walk sets the action to idle when it ends, and the work to begin is known
    // only from it.
    const int action = record.CurrentAction;
    const bool hasArrived = WalkOrStop(soldier);
    // For work on the ground he needn't reach the end of his way. He begins as soon as he is in
    // reach, provided that the walk has not changed what he is doing.
    const bool mayStop = IsAtGround(action) && record.CurrentAction == action;
    if ((hasArrived || mayStop) && IsAtWork(soldier, action))
        BeginWork(soldier, action);
}

// Ends the walk with its route, script and queue, turns him to the place and hands over to the
// start of the work. Idle is set first and the starts below replace it; handing over sets no
// action of its own.
void CPlayerCharacter::BeginWork(int soldier, int order)
{
    SoldierRecord& record = m_Soldiers[soldier];
    ResetRoute(soldier);
    g_lpSprite->StopScript(record.hSprite);
    SetActions(soldier, NO_ACTIONS);
    FaceCell(soldier, record.ActionCell());
    record.CurrentAction = ACTION_IDLE;
    // A blow ends searches and what he does by his skill, but takes nobody's hands off anything else.
    record.ActionLock =
        order != ACTION_GO_SEARCH && order != ACTION_GO_GROUND_SEARCH && order != ACTION_GO_GIVE;
    switch (order)
    {
    case ACTION_GO_SEARCH:
        return StartSearch(soldier);
    case ACTION_GO_PICK_UP:
        return StartPickUp(soldier);
    case ACTION_GO_SWITCH:
        return StartSwitchUse(soldier);
    case ACTION_GO_GIVE:
        StartAnimation(soldier, ANIMATION_PAUSE_STANDING);
        return GiveItem(soldier);
    default:
        // Things on the ground begin with the hands getting free. Kneeling and the rest follow in
        // FinishTake or FinishGroundSearch.
        StartAnimation(soldier, IsArmed(record) ? ANIMATION_SLING : ANIMATION_PAUSE_STANDING);
        record.CurrentAction = order == ACTION_GO_GROUND_SEARCH ? ACTION_GROUND_SEARCH : ACTION_TAKE;
    }
}

// --- The body. Both hands have to be free.

void CPlayerCharacter::PlayEmptyHanded(int soldier, int first, int second)
{
    // An armed soldier has to sling his gun first, so both movements move one place back into the
    // queue. A second of -1 means that nothing follows.
    if (IsArmed(m_Soldiers[soldier]))
    {
        SetAnimation(soldier, ANIMATION_SLING);
        SetActions(soldier, Animations(first, second));
    }
    else
    {
        SetAnimation(soldier, first);
        SetActions(soldier, Animations(second));
    }
}

// The last movements; then the gun comes back from the shoulder.
void CPlayerCharacter::QueueAndDraw(int soldier, AnimationQueue animations)
{
    // The first free slot after the last movement takes the unslinging, so the queue handed in
    // needs at least one slot left at -1.
    if (IsArmed(m_Soldiers[soldier]))
        *std::ranges::find(animations, -1) = ANIMATION_UNSLING;
    SetActions(soldier, animations);
    m_Soldiers[soldier].ActionLock = 1;
}

// Unlike EndMove it leaves the queued animations alone, so he is idle while the last movements
// still play out.
void CPlayerCharacter::EndAsIdle(int soldier)
{
    ResetRoute(soldier);
    m_Soldiers[soldier].CurrentAction = ACTION_IDLE;
}

// --- Searches.

void CPlayerCharacter::StartSearch(int soldier)
{
    // StepSearching counts these down, and the delay sets how long each lasts. With a delay of 0 a
    // search takes 38 steps, with 1 it takes 76.
    constexpr int ROUNDS = 38;
    SoldierRecord& record = m_Soldiers[soldier];
    if (IsSearchedStanding(record))
        PlayEmptyHanded(soldier, ANIMATION_REACH_UP, -1);
    else
        PlayEmptyHanded(soldier, ANIMATION_KNEEL_DOWN, ANIMATION_REACH_IN);
    record.CurrentAction = ACTION_SEARCH_START;

    // The map can make a search longer.
    const CellPoint floor = ActionFloor(record);
    // The kind of the floor cell serves as the delay. Where the map gives none, chance picks 0 or
    // 1.
    const int delay = g_lpZoneMap->grid.At(floor.x, floor.y, floor.z).kind;
    record.ActionCounter = ROUNDS;
    record.SearchDelay = delay != 0 ? delay : GameRand() & 1;
    record.SearchTurns = 0;
}

void CPlayerCharacter::FinishSearchStart(int soldier)
{
    constexpr int RUMMAGING = 64;
    SoldierRecord& record = m_Soldiers[soldier];
    record.CurrentAction = ACTION_SEARCHING;
    if (record.SoldierKind == SOLDIER_OWN && g_pSoundEffects)
        g_pSoundEffects->Play(RUMMAGING);
    // Queues the first movement of the hands, just as after each later round.
    FinishSearchRound(soldier);
}

// Only keeps the movement going for as long as the search lasts. When it ends is decided by the
// counter in StepSearching.
void CPlayerCharacter::FinishSearchRound(int soldier)
{
    Release(soldier);
    const bool stands = IsSearchedStanding(m_Soldiers[soldier]);
    SetActions(soldier, Animations(stands ? ANIMATION_SEARCH_STANDING : ANIMATION_SEARCH));
}

void CPlayerCharacter::StepSearching(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // During a pause the turns are not even counted, since the second part is then not evaluated.
    if (g_bPaused || ++record.SearchTurns <= record.SearchDelay)
        return;
    record.SearchTurns = 0;
    if (--record.ActionCounter >= 1)
        return;

    // Nobody has to search the same heap again.
    MapGrid& grid = g_lpZoneMap->grid;
    const CellPoint floor = ActionFloor(record);
    constexpr std::array<std::array<int, 2>, 5> HEAP = {{{0, 0}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}}};
    // The searched cell and its four neighbours turn from cache to solid ground, whether or not
    // anything is found. This comes before the draw, so that an empty result uses the heap up as
    // well.
    for (const auto& [dx, dy] : HEAP)
        if (const CellPoint cell{floor.x + dx, floor.y + dy, floor.z};
            grid.GetCellType(cell.x, cell.y, cell.z) == CELL_CACHE)
        {
            grid.SetCellType(cell.x, cell.y, cell.z, CELL_SOLID);
            g_lpLocation->AddMapMarker(cell);
        }

    // A use point at this place takes the place of the draw, and the search ends without offering
    // things.
    if (SearchUsePoint(floor))
        return FinishSearch(soldier);

    constexpr int SURE_MISSIONS[] = {MISSION_MAYA, MISSION_SUBMARINE_BASE, MISSION_MONASTERY, MISSION_LAIR,
        MISSION_HIVE, MISSION_PORTAL_HIVE, MISSION_PLAGUE_HIVE, MISSION_SHIP};
    const bool isSure =
        std::ranges::find(SURE_MISSIONS, g_lpGameState->m_nMission) != std::end(SURE_MISSIONS);
    // This single draw starts from the last posted seed. The scope ends with the lambda, so the
    // draws after it are not affected.
    const int draw = []
    {
        const GameRandScope scope(g_nLastPostedSeed);
        return GameRand() % 100;
    }();
    // The draw lies between 0 and 99. At 100 it can't fail, and at 80 the numbers from 80 to 99,
    // one in five, find nothing.
    if (draw >= (isSure ? 100 : 80))
        return FinishSearch(soldier);
    DebugPrint("Searching...\n");
    // Set before the things are offered, since FloorAtHand and LeaveFinds go by this action.
    record.CurrentAction = ACTION_SEARCH_FOUND;
    ScoreFind(soldier);
    DrawSearchFinds(soldier);
    OfferThings(soldier);
}

void CPlayerCharacter::DrawSearchFinds(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.ItemList = NOTHING_FOUND;
    auto& items = g_lpWorldItems->m_Items;
    // The first thing in store by the order of the list, not by chance. Magazines don't come
    // alone, only along with a gun.
    const auto first = std::ranges::find_if(items, [](const ItemRecord& item)
        { return item.ItemState == ITEM_STORED && (IsGun(item) || item.ItemClass != ITEM_MAGAZINE); });
    if (first == items.end())
        return;

    size_t count = 0;
    // Being marked as offered keeps a thing from being drawn a second time, here or by another
    // search. The list holds its index in the world's items.
    const auto offer = [&](ItemRecord& item)
    {
        item.ItemState = ITEM_OFFERED;
        record.ItemList[count++] = static_cast<int32_t>(&item - items.data());
    };
    offer(*first);

    // What belongs to it.
    ItemRecord wanted;
    size_t most = 0;
    if (IsGun(*first))
    {
        wanted.ItemId = g_lpCharacterDatabase->GetWeaponById(first->ItemId)->m_AmmoIds[0];
        const EquipmentRecord* const kind =
            wanted.ItemId > 0 ? g_lpCharacterDatabase->GetEquipmentById(wanted.ItemId) : nullptr;
        // A gun whose ammunition is unknown or built in is offered by itself.
        if (!kind || kind->IsBuiltIn())
            return;
        wanted.ItemClass = kind->m_nClass;
        // Five to nine magazines, as far as there are enough in store.
        most = 5 + static_cast<size_t>(GameRand() % 5);
    }
    else if (first->ItemClass == ITEM_DEVICE &&
             (first->ItemId == GEAR_BLISTER || first->ItemId == GEAR_SCREAMER))
    {
        wanted = *first;
        most = 3 + static_cast<size_t>(GameRand() & 3);
    }
    // One more for the first thing, which is in the list already, and no more than the list has
    // room for. A gun makes 6 to 10 things in all, the two devices 4 to 7, and for anything else
    // the limit is 1, so nothing is added.
    most = std::min(most + 1, record.ItemList.size());
    for (ItemRecord& item : items)
        if (count < most && item.ItemState == ITEM_STORED && IsSameKind(item, wanted))
            offer(item);
}

void CPlayerCharacter::RemoveFromItemList(int soldier, int item)
{
    std::ranges::replace(m_Soldiers[soldier].ItemList, item, -1);
}

// What was not taken can be found again.
void CPlayerCharacter::ReturnFinds(int soldier)
{
    // Things that were taken are no longer marked as offered, so they stay with whoever has them.
    for (int32_t& item : m_Soldiers[soldier].ItemList)
        if (item != -1 && Item(item).ItemState == ITEM_OFFERED)
            Item(item).ItemState = ITEM_STORED;
    m_Soldiers[soldier].ItemList = NOTHING_FOUND;
}

void CPlayerCharacter::LeaveFinds(int soldier)
{
    // If he is still kneeling or reaching at the find, he has to get up too, and FinishSearch
    // returns the things on its way.
    if (m_Soldiers[soldier].CurrentAction == ACTION_SEARCH_FOUND)
        FinishSearch(soldier);
    else
        ReturnFinds(soldier);
}

void CPlayerCharacter::FinishSearch(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // Works from the start of a search up to the find. While he already rises, another call
    // changes nothing, so the movements are not queued twice.
    if (record.CurrentAction < ACTION_SEARCH_START || record.CurrentAction >= ACTION_RISE)
        return;
    ReturnFinds(soldier);
    // The movements undo those of StartSearch: he either takes his arms down or gets up from his
    // knees.
    if (IsSearchedStanding(record))
        QueueAndDraw(soldier, Animations(ANIMATION_REACH_DOWN));
    else
        QueueAndDraw(soldier, Animations(ANIMATION_REACH_OUT, ANIMATION_GET_UP));
    record.CurrentAction = ACTION_RISE;
}

void CPlayerCharacter::FinishRise(int soldier)
{
    Release(soldier);
    // The search ends here for good: until now he was rising, which FindMateAtWork still counts as
    // searching.
    EndAsIdle(soldier);
    SetActions(soldier, Animations(ANIMATION_STAND));
}

// --- Things on the ground.

void CPlayerCharacter::FinishTake(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.StairPhase = 0;
    // The same start serves both directions. With something to put down, the work is over once the
    // movements are queued; without it he kneels and stays at the things.
    if (record.PutDownItem != -1)
    {
        QueueAndDraw(soldier, Animations(ANIMATION_KNEEL_DOWN, ANIMATION_PUT_DOWN, ANIMATION_GET_UP));
        return EndAsIdle(soldier);
    }
    SetActions(soldier, Animations(ANIMATION_KNEEL_DOWN, ANIMATION_TAKE));
    record.CurrentAction = ACTION_TAKE_TO_SEARCH;
}

void CPlayerCharacter::FinishGroundSearch(int soldier)
{
    // A patient is treated standing, with the movements of a high search. Everything else here is
    // done on the knees.
    if (m_Soldiers[soldier].PutDownItem == HANDLED_PATIENT)
        QueueAndDraw(
            soldier, Animations(ANIMATION_REACH_UP, ANIMATION_SEARCH_STANDING_ONCE, ANIMATION_REACH_DOWN));
    else
        QueueAndDraw(soldier, Animations(ANIMATION_KNEEL_DOWN, ANIMATION_PUT_DOWN, ANIMATION_GET_UP));
    EndAsIdle(soldier);
}

void CPlayerCharacter::FinishTakeRound(int soldier)
{
    // Queues the same movement again, so he stays on his knees until something else ends it.
    SetActions(soldier, Animations(ANIMATION_TAKE));
}

// --- Using things.

void CPlayerCharacter::StartPickUp(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    record.CurrentAction = ACTION_PICK_UP;
    // For a mate he stays on his feet, and FinishPickUp treats him when this animation is over.
    if (record.PutDownItem == HANDLED_MATE)
        return SetAnimation(soldier, ANIMATION_PAUSE_STANDING);
    PlayEmptyHanded(soldier, ANIMATION_KNEEL_DOWN, ANIMATION_PICK_UP_FROM_PACK);
}

void CPlayerCharacter::FinishPickUp(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // What was ordered takes effect now, after the first movements. The animations queued further
    // down just bring him back up.
    const int handled = record.PutDownItem;
    if (handled == HANDLED_MISSION_ITEM)
        g_lpObjective->OnMissionEvent(record.hSprite, MissionEvent::SpecialAction, -1);
    else if (handled == HANDLED_BASE_1 || handled == HANDLED_BASE_2)
    {
        const int itemClass = handled == HANDLED_BASE_1 ? ITEM_BASE_1 : ITEM_BASE_2;
        // Looks for a base item of this kind lying at the place and links it with what he holds.
        // The loop ends early once his hand is empty.
        for (int item = 0; item < MAX_ITEMS && record.ItemInHand != -1; item++)
            if (Item(item).ItemClass == itemClass && g_lpWorldItems->LiesAt(item, ActionFloor(record)))
                g_lpWorldItems->m_Markers.LinkMarkedItem(item, record.ItemInHand);
    }
    else if (handled == HANDLED_ITEM_IN_HAND)
        LayDown(soldier, record.ItemInHand, false);
    else if (handled == HANDLED_MATE && record.ItemInHand != -1)
        TreatMate(soldier);

    // Relies on the order of the HANDLED values: those in this range knelt down in StartPickUp and
    // have to get up again. A mate lies in it too, but he was treated standing.
    if (handled >= HANDLED_MISSION_ITEM && handled <= HANDLED_ITEM_IN_HAND && handled != HANDLED_MATE)
        QueueAndDraw(soldier, Animations(ANIMATION_REACH_BACK, ANIMATION_GET_UP));
    else
    {
        SetActions(soldier, Animations(ANIMATION_STAND));
        record.ActionLock = 1;
    }
    // Comes after the queue is filled, which it leaves as it is.
    EndAsIdle(soldier);
}

void CPlayerCharacter::StartSwitchUse(int soldier)
{
    constexpr int SWITCH_TOWARDS_MINUS_X = 2;
    SoldierRecord& record = m_Soldiers[soldier];
    // For switches this field holds the side the switch is on. 270 looks towards smaller x, and
    // every other value gives 0, towards smaller y.
    g_lpSprite->SetAngles(record.hSprite, record.PutDownItem == SWITCH_TOWARDS_MINUS_X ? 270.0F : 0.0F, 0);
    if (!IsArmed(record))
    {
        StartAnimation(soldier, ANIMATION_USE_SWITCH);
        SetActions(soldier, Animations(ANIMATION_STAND));
    }
    else if (GetAnimationHold(record.HeldWeaponClass) == HOLD_PISTOL)
    {
        StartAnimation(soldier, ANIMATION_LOWER_PISTOL);
        SetActions(soldier,
            Animations(ANIMATION_SLING, ANIMATION_USE_SWITCH, ANIMATION_UNSLING, ANIMATION_RAISE_GUN));
    }
    else
    {
        StartAnimation(soldier, ANIMATION_SLING);
        SetActions(soldier, Animations(ANIMATION_USE_SWITCH, ANIMATION_UNSLING));
    }
    // Common to all three ways, and set last, when the animations are under way.
    record.CurrentAction = ACTION_OPERATE_SWITCH;
}
