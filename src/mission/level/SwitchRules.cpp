/*
 * Decides what a switch does in each kind of level beyond working the objects that share its
 * number. ApplySwitch and ApplyRelease find the row for the level type and call its handler, which
 * may count plates, speak, move doors or change map cells, and which answers whether the caller
 * shall still open or close the objects of that number. Progress is kept in the level variables
 * and in the cell types of the map grid, so handlers hold no state of their own. The queries at
 * the end read the same state and must follow the same numbers as the handlers.
 */
#include "mission/level/SwitchRules.h"

#include "campaign/GameState.h"
#include "campaign/LevelType.h"
#include "devices/SoundEffects.h"
#include "map/ZoneMap.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/objective/Objective.h"
#include "mission/objective/Verdict.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierAction.h"
#include "mission/turn/TurnView.h"
#include "mission/units/UnitGeometry.h"
#include "render/Sprite.h"
#include "services/Report.h"

#include <algorithm>
#include <array>

namespace
{

// What the base's voice says.
enum Announcement : SoundEffectId
{
    SAYS_ACTIVE = 60,
    SAYS_OFF = 61,
    SAYS_PARTLY_ACTIVE = 91,
    SAYS_ONE_MORE = 180,
    SAYS_REFUSED = 187,
};

void Say(SoundEffectId words)
{
    if (g_pSoundEffects)
        g_pSoundEffects->PlayStreamed(words, false);
}

// Returns a reference, so callers count plates and set flags directly in the state of the level.
int32_t& Variable(int index)
{
    return g_lpLevel->m_aLevelVars.at(index);
}

int Zone()
{
    return g_lpLevel->m_nZone;
}

void SetSwitch(const CellPoint& cell, int type)
{
    g_lpZoneMap->grid.SetCellType(cell.x, cell.y, cell.z, type);
}
// A used cell is neither up nor down: TriggerSwitchAt leaves its picture alone, IsHeldDown and
// UsePair no longer see it, ThrowSwitch passes over it and FindPlatesLeft drops it.
void UseUp(const SwitchUse& use)
{
    SetSwitch(use.cell, CELL_SWITCH_USED);
}

void PlayAtSwitch(const SwitchUse& use, SoundEffectId sound)
{
    const WorldPoint at = FloorCentre(use.cell);
    if (g_pSoundEffects)
        g_pSoundEffects->PlayAt(sound, at.x, at.y, at.z, CSoundEffects::Cached);
}

// Some plates lie in pairs and act while both are down. They stay so then.
bool UsePair(const SwitchUse& use)
{
    // Nine entries are enough for the 3 by 3 cells around the plate, itself included, so the
    // checked access below cannot run over.
    std::array<CellPoint, 9> down;
    size_t count = 0;
    for (int y = use.cell.y - 1; y <= use.cell.y + 1; y++)
        for (int x = use.cell.x - 1; x <= use.cell.x + 1; x++)
            if (const MapCell& cell = g_lpZoneMap->grid.At(x, y, use.cell.z);
                cell.type == CELL_SWITCH_DOWN && cell.link == use.number)
                down.at(count++) = {x, y, use.cell.z};
    // The plate just stepped on has to be down in the map already, as it is counted with its
    // partner. One alone is not enough.
    if (count != 2)
        return false;
    // Once both are used they no longer match the search above, so the same pair cannot be counted
    // a second time.
    for (size_t i = 0; i < count; i++)
        SetSwitch(down.at(i), CELL_SWITCH_USED);
    return true;
}

// --- The submarine base

constexpr int TELEPORTERS[] = {8, 9}; // each leads to the other
constexpr int BASE_GATE = 2;
// Six plates of the east silo and five of the west one, as in CountSiloPlate.
constexpr int PLATES_OF_SILOS = 11;
constexpr int FIRST_TO_STAY = 13; // what the control room's plates have opened or sent from this number on

// The values are compared with the zone number of the level, so the order must not change.
enum BaseZone
{
    BASE_ENTRANCE,
    PEN,
    CONTROL_ROOM,
    EAST_SILO,
    WEST_SILO,
    REACTOR
};

// Asks for four plates, or for fewer when fewer soldiers are left: with three in play, three
// plates are enough.
bool IsBaseGateHeld()
{
    constexpr int PLATES = 4;
    return Variable(BASE_GATE_PLATES) >= OfAllSoldiers(PLATES);
}

// Whoever threw the switch is beside it.
void Teleport(const SwitchUse& use)
{
    constexpr SoundEffectId HUM = 87;
    constexpr int HEIGHT_IN_WALL = 4;
    // Goes back up at once, because ThrowSwitch takes a switch that is down for a release and the
    // next throw would carry nobody.
    SetSwitch(use.cell, CELL_SWITCH_UP);
    g_lpSprite->SetVisible(use.sprite, 0);
    PlayAtSwitch(use, HUM);
    const int partner = use.number == TELEPORTERS[0] ? TELEPORTERS[1] : TELEPORTERS[0];
    // Gives the cell in front of a switch: one further along y for number 8, one further along x
    // for number 9.
    const auto beside = [](const CellPoint& cell, int number)
    {
        return number == TELEPORTERS[0] ? CellPoint{cell.x, cell.y + 1, cell.z}
                                        : CellPoint{cell.x + 1, cell.y, cell.z};
    };

    const std::span<const MapCell> cells = g_lpZoneMap->grid.Cells();
    // The first cell that carries the partner's number is the destination. If the zone has none,
    // nobody moves, though the switch has hummed and sprung back.
    const auto found = std::ranges::find(cells, partner, [](const MapCell& cell) { return int{cell.link}; });
    if (found == cells.end())
        return;
    const int index = static_cast<int>(found - cells.begin());
    // Number 9 at (20, 30, 5) gives (21, 30, 5) here and (21, 30, 1) after the next line, since
    // the switch sits four levels up in its wall.
    CellPoint to = beside(MapGrid::PointAt(index), partner);
    to.z -= HEIGHT_IN_WALL;
    const CellPoint from = beside(use.cell, use.number);
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    for (int i = 0; i < std::ssize(squad.Soldiers()); i++)
    {
        const SoldierRecord& soldier = squad.Soldiers()[i];
        // The command doesn't tell who threw the switch, so he is found by his action and his
        // cell. The height is not compared, as the switch is higher than the soldier. The loop
        // goes on after a match, so others doing the same in that cell are carried along.
        if (soldier.CurrentAction != ACTION_OPERATE_SWITCH)
            continue;
        if (const CellPoint cell = squad.Cell(i); cell.x != from.x || cell.y != from.y)
            continue;
        squad.PlaceSoldierAtCell(i, to);
        if (g_lpLocation->m_lpView && soldier.SoldierKind == SOLDIER_OWN)
            g_lpLocation->m_lpView->ShowUnit(i);
    }
}

// Has to be thrown twice with success. The first time only counts and lights the switch, the
// second sets the variable that makes the answer true, and it stays true for later throws.
bool UseReactorSwitch(const SwitchUse& use)
{
    constexpr int NEEDED = 10;
    // Springs back, also when refused, so that it can be thrown again as a fresh press.
    SetSwitch(use.cell, CELL_SWITCH_UP);
    g_lpSprite->SetVisible(use.sprite, 0);
    // With nine silo plates or fewer nothing is counted, and a refused throw costs no progress.
    if (Variable(BASE_SILO_PLATES) < NEEDED)
        Say(SAYS_REFUSED);
    else
    {
        g_lpPlayfield->SetObjectLight(use.sprite, true);
        const bool isFirst = ++Variable(BASE_REACTOR_SWITCHED) == 1;
        Say(isFirst ? SAYS_PARTLY_ACTIVE : SAYS_ACTIVE);
        if (!isFirst)
            Variable(BASE_REACTOR_OPEN) = 1;
    }
    return Variable(BASE_REACTOR_OPEN) != 0;
}

// It goes where there is no floor.
int DirectionOfFloor(const CellPoint& cell)
{
    const auto typeAt = [&](int dx, int dy)
    { return g_lpZoneMap->grid.GetCellType(cell.x + dx, cell.y + dy, cell.z); };
    const int north = typeAt(0, -1), south = typeAt(0, 1), east = typeAt(1, 0), west = typeAt(-1, 0);
    // Stays -1 if neither pair of opposite neighbours is empty. With all four empty both tests
    // match and the second one wins, which gives FLOOR_TO_PLUS_Y.
    int direction = -1;
    if (north == CELL_EMPTY && south == CELL_EMPTY)
        direction = east != CELL_EMPTY && east != CELL_MOVING_FLOOR ? FLOOR_TO_PLUS_X : FLOOR_TO_MINUS_X;
    if (east == CELL_EMPTY && west == CELL_EMPTY)
        direction = north == CELL_EMPTY || north == CELL_MOVING_FLOOR ? FLOOR_TO_PLUS_Y : FLOOR_TO_MINUS_Y;
    return direction;
}

void CallFloor(const SwitchUse& use)
{
    // The floor is sent whether or not somebody rides on it. The loop below only looks for a
    // rider.
    g_lpDoors->SendFloor(use.number, DirectionOfFloor(use.cell));
    for (const SoldierRecord& soldier : g_lpPlayerCharacter->Soldiers())
    {
        // A rider's own cell is the one above the floor, so the number is read one level below
        // him.
        const CellPoint cell = CellOfSprite(soldier.hSprite);
        if (!soldier.Present || soldier.CurrentAction != ACTION_ON_LIFT ||
            g_lpZoneMap->grid.At(cell.x, cell.y, cell.z - 1).link != use.number)
            continue;
        // Only the first rider found is handed over, and the search ends with him.
        g_lpDoors->SetParam(use.number, soldier.hSprite);
        return;
    }
}

// What a plate brings that belongs to many.
void TellHowFar(int plates, int part, int all)
{
    // Compares for equality, so each of the two announcements belongs to one exact count. With 6
    // and 11, the sixth plate says partly active, the eleventh active and the seventh to tenth one
    // more.
    Say(plates == all ? SAYS_ACTIVE : plates == part ? SAYS_PARTLY_ACTIVE : SAYS_ONE_MORE);
}

void CountSiloPlate(const SwitchUse& use)
{
    constexpr int OF_EAST = 6, OF_WEST = 5;
    // Used up before it counts, so that stepping off and on again cannot add the same plate twice.
    UseUp(use);
    // The count runs through both silos, while the part to compare it with depends on the one the
    // squad is in.
    TellHowFar(++Variable(BASE_SILO_PLATES), Zone() == EAST_SILO ? OF_EAST : OF_WEST, PLATES_OF_SILOS);
}

// True lets UseSwitch open whatever has this number. False means that plates are still missing or
// that the switch has nothing of its own to open.
bool UseInBase(const SwitchUse& use)
{
    constexpr int PEN_DOOR = 4, LIFT_PLATES = 8;
    switch (Zone())
    {
    case BASE_ENTRANCE:
        // Raised before the test below, so the plate that completes the number opens the gate
        // itself.
        if (use.number == BASE_GATE)
            Variable(BASE_GATE_PLATES)++;
        return use.number != BASE_GATE || IsBaseGateHeld();
    case PEN:
        // Other numbers in the pen open at once. Only this door needs both plates of its pair.
        if (use.number != PEN_DOOR || UsePair(use))
            return true;
        Say(SAYS_ONE_MORE);
        return false;
    case CONTROL_ROOM:
        if (std::ranges::count(TELEPORTERS, use.number) != 0)
        {
            Teleport(use);
            return false;
        }
        if (use.number == REACTOR_SWITCH)
            return UseReactorSwitch(use);
        // The floor gets its direction here, and the answer is still true, so the number is also
        // opened in the usual way.
        if (use.number >= FIRST_TO_STAY)
            CallFloor(use);
        return true;
    case EAST_SILO:
    case WEST_SILO:
        CountSiloPlate(use);
        return false;
    default:
        if (Zone() != REACTOR || use.number != REACTOR_LIFT)
            return true;
        UseUp(use);
        // Equality makes the eighth plate the only one that answers true. This number is not
        // lowered for a smaller squad, but used plates keep their count, so they needn't be held
        // together.
        return ++Variable(BASE_LIFT_PLATES) == LIFT_PLATES;
    }
}

bool LeaveInBase(const SwitchUse& use)
{
    if (Zone() == BASE_ENTRANCE && use.number == BASE_GATE)
    {
        int32_t& plates = Variable(BASE_GATE_PLATES);
        // Gate plates count only while somebody stands on them. The answer is false all the same,
        // so a gate that has opened does not close when they are left.
        plates = std::max(plates - 1, 0);
        return false;
    }
    // Everything else in the base closes on release, unless another plate of its number is held.
    return !(Zone() == CONTROL_ROOM && use.number >= FIRST_TO_STAY) &&
           !(Zone() == REACTOR && use.number == REACTOR_LIFT);
}

// --- On the ice

void FadeFields(int plates)
{
    constexpr int FIELDS = 8, GONE = 100;
    // A reference: adding to it below changes the level variable itself.
    int32_t& down = Variable(ICE_FIELD_PLATES_DOWN);
    const int32_t all = Variable(ICE_FIELD_PLATES);
    down += plates;
    // The share of plates down in whole percent: 3 of 8 give 300 / 8 = 37. A zone without such
    // plates gets 100 instead of a division by zero, and the upper limit holds when the count has
    // passed the total.
    g_lpDoors->SetFlagById(FIELDS, all > 0 ? std::min(GONE * down / all, GONE) : GONE);
    g_lpDoors->SetState(FIELDS, FIELD_FADING);
    // Outside zone 1 the last plate fades the fields too, but it is announced like any other.
    const bool isDone = down == all && Zone() == 1;
    Say(isDone ? SAYS_OFF : SAYS_ONE_MORE);
    if (isDone)
    {
        // One above the total, and the count only grows, so the equality above cannot come true
        // again.
        down++; // it is told once
        DebugPrint("ForceField Deactivated\n");
    }
}

constexpr int FIRST_TURRETS = 5, LAST_TURRETS = 7;

// Plates that count towards the fields or the last door answer false, since their effect is made
// here and not through a door of their own number.
bool UseOnIce(const SwitchUse& use)
{
    constexpr int PLATE = 2, PAIR = 3, PAIR_OF_DOOR = 4, OF_MISSION = 10;
    switch (use.number)
    {
    case PLATE:
        UseUp(use);
        FadeFields(1);
        return false;
    case PAIR:
        // The two plates count together, and only when both are down. One alone changes nothing
        // and is not announced.
        if (UsePair(use))
            FadeFields(2);
        return false;
    case PAIR_OF_DOOR:
        if (UsePair(use))
        {
            Variable(ICE_LAST_DOOR) = 1;
            ShowNotice(BANNER_OBJECTIVE_COMPLETE, NOTICE_TIMES);
        }
        return false;
    case OF_MISSION:
        Variable(ICE_SWITCH_USED) = 1;
        return true;
    default:
        // The result of SwitchHazards only decides whether the voice speaks. The objects of the
        // number open in either case.
        if (use.number >= FIRST_TURRETS && use.number <= LAST_TURRETS &&
            g_lpPlayfieldAnims->SwitchHazards(use.number, false))
            Say(SAYS_OFF);
        return true;
    }
}

bool LeaveOnIce(const SwitchUse& use)
{
    // The turrets come back only when the last plate of their number is left. The door needs no
    // such test here, because TriggerSwitchAt makes it for every place.
    if (use.number >= FIRST_TURRETS && use.number <= LAST_TURRETS && !use.isHeldElsewhere &&
        g_lpPlayfieldAnims->SwitchHazards(use.number, true))
        Say(SAYS_ACTIVE);
    return true;
}

// --- Works

bool IsOfWorksMission(int number)
{
    constexpr int OF_MISSION = 10;
    // In any other mission number 10 is an ordinary switch of these levels.
    return g_lpGameState->m_nMission == MISSION_TWO_SWITCHES && number == OF_MISSION;
}

bool UseInWorks(const SwitchUse& use)
{
    if (IsOfWorksMission(use.number))
    {
        g_lpObjective->OnMissionEvent(-1, MissionEvent::SwitchUsed, 0);
        // Keeps the plate from reporting again and takes it off the list of FindPlatesLeft.
        UseUp(use);
    }
    return true;
}

// --- Temples

constexpr int TOMB = 6, PASSAGE = 7, ABYSS = 8; // zones
// UseInTemple counts these numbers and IsPlateOfMission lists them, so both have to share this
// set.
constexpr TypeSet OF_TEMPLES{23, 30, 32, 34};
constexpr int PLATES_OF_TEMPLES = 4;

// Bridges come by pairs of plates: the second one holds for good if the first is down.
struct BridgePlate
{
    int bridge;
    bool isSecond;
};
constexpr int FIRST_BRIDGE_PLATE = 9, LAST_BRIDGE_PLATE = 16;
// Plates 9 and 10 give bridge 0 as first and second, 15 and 16 give bridge 3. Test the number with
// IsBridgePlate before, since the bridge is used as an offset into the level variables.
constexpr BridgePlate BridgeOf(int number)
{
    return {(number - FIRST_BRIDGE_PLATE) / 2, (number - FIRST_BRIDGE_PLATE) % 2 == 1};
}
constexpr bool IsBridgePlate(int number)
{
    return number >= FIRST_BRIDGE_PLATE && number <= LAST_BRIDGE_PLATE;
}

bool HasSquadBegunToLeave()
{
    return g_lpLocation->m_nExitTaken != NO_EXIT;
}

bool UseInTomb(const SwitchUse& use)
{
    constexpr int BOULDER = 6, GATE = 31, SIDE_DOOR = 7, LAST_DOOR = 27;
    switch (use.number)
    {
    case 25:
    case 26:
        // While the gate is still moving the plate is not used up, so it can be stepped on again
        // later.
        if (!g_lpDoors->IsIdle(GATE))
            return false;
        UseUp(use);
        g_lpDoors->SetOpen(GATE, true);
        return true;
    case BOULDER:
        g_lpDoors->SetState(BOULDER, BOULDER_RACING);
        return true;
    case 27:
        // The number of this plate is that of another door, which plate 28 opens. So it opens the
        // side door itself and answers false.
        g_lpDoors->SetOpen(SIDE_DOOR, true);
        return false;
    case 28:
        // The first press opens the last door and answers false. The second opens the gate and
        // also lets the objects of its own number open.
        if (++Variable(MAYA_TOMB_PLATES) == 2)
        {
            g_lpDoors->SetOpen(GATE, true);
            return true;
        }
        UseUp(use);
        g_lpDoors->SetOpen(LAST_DOOR, true);
        return false;
    default:
        return true;
    }
}

bool UseInTemple(const SwitchUse& use)
{
    constexpr SoundEffectId STONE = 11;
    constexpr int LAST_ENTRANCE = 4;
    constexpr TypeSet STAY_IN_ABYSS{17, 21, 22};
    PlayAtSwitch(use, STONE);
    if (use.number >= 1 && use.number <= LAST_ENTRANCE)
        UseUp(use);
    bool opens = true;
    // The answer is kept and not returned at once, because the temple plates below count in the
    // tomb, too.
    if (Zone() == TOMB)
        opens = UseInTomb(use);
    if (OF_TEMPLES.Has(use.number))
    {
        TellHowFar(++Variable(MAYA_TEMPLE_PLATES), PLATES_BEFORE_LAST_TEMPLE, PLATES_OF_TEMPLES);
        UseUp(use);
    }
    // The rules from here on belong to the abyss, where the same numbers mean bridges.
    if (Zone() != ABYSS)
        return opens;
    if (STAY_IN_ABYSS.Has(use.number))
        UseUp(use);
    if (IsBridgePlate(use.number))
    {
        const auto [bridge, isSecond] = BridgeOf(use.number);
        // The order matters. Plate 11 calls bridge 1, and plate 12 then puts it out for good.
        // Plate 12 alone does nothing to these flags, and has to be pressed again once 11 is down.
        if (!isSecond)
            Variable(MAYA_BRIDGES_CALLED + bridge) = 1;
        else if (Variable(MAYA_BRIDGES_CALLED + bridge) != 0)
            Variable(MAYA_BRIDGES_OUT + bridge) = 1;
    }
    return opens;
}

bool LeaveInTemple(const SwitchUse& use)
{
    constexpr SoundEffectId STONE = 12;
    constexpr TypeSet STAY_IN_TOMB{5, 6, 27, 28, 30}, STAY_IN_PASSAGE{33, 34};
    bool stays = (Zone() == TOMB && STAY_IN_TOMB.Has(use.number)) ||
                 (Zone() == PASSAGE && STAY_IN_PASSAGE.Has(use.number));
    if (Zone() == ABYSS && IsBridgePlate(use.number))
    {
        const auto [bridge, isSecond] = BridgeOf(use.number);
        // The last ones have nobody left who could hold it for them.
        if (HasSquadBegunToLeave() && Variable(MAYA_BRIDGES_CALLED + bridge) != 0)
            Variable(MAYA_BRIDGES_OUT + bridge) = 1;
        // Once the bridge is out for good, both of its plates stay down.
        stays = Variable(MAYA_BRIDGES_OUT + bridge) != 0;
        // Leaving the first plate too early takes the call back. Leaving the second one changes
        // nothing, so the partner can go on holding the bridge.
        if (!stays && !isSecond)
            Variable(MAYA_BRIDGES_CALLED + bridge) = 0;
    }
    // Has to be marked before the return: TriggerSwitchAt reads the cell afterwards to decide
    // whether the picture stays.
    if (stays)
        UseUp(use);
    else
        PlayAtSwitch(use, STONE);
    return !stays;
}

// --- Monasteries

constexpr int YARD_DOOR = 2;

bool UseInMonastery(const SwitchUse& use)
{
    constexpr int GATE = 1, GATE_PLATES = 4;
    // In the monasteries the picture shows a plate nobody has stepped on, so it is hidden again
    // after UseSwitch has shown it.
    g_lpSprite->SetVisible(use.sprite, 0);
    if (use.number != YARD_DOOR)
    {
        UseUp(use);
        // Each of these plates is used up and counts once, and the fourth opens the gate.
        if (++Variable(MONASTERY_GATE_PLATES) == GATE_PLATES)
            g_lpDoors->SetOpen(GATE, true);
    }
    else if (Variable(MONASTERY_YARD_DOOR_OPEN) == 0 && Variable(MONASTERY_YARD_GENERATORS_GONE) == 1 &&
             Variable(MONASTERY_COMPANION_MET) == 1)
    {
        // Until the generators are gone and the companion is met, stepping on this plate does
        // nothing. It is not used up, so it can be tried again.
        Variable(MONASTERY_YARD_DOOR_OPEN) = 1;
        g_lpDoors->SetOpen(YARD_DOOR, true);
    }
    return false;
}

// --- The brood

bool UseInLair(const SwitchUse& use)
{
    constexpr int NEEDED = 2, LAST_DOOR = 5;
    UseUp(use);
    const bool isDone = ++Variable(LAIR_PLATES) == NEEDED;
    Say(isDone ? SAYS_ACTIVE : SAYS_PARTLY_ACTIVE);
    // Opens the doors 0 to 5 with the second plate. Before that the condition ends the loop at
    // once.
    for (int id = 0; isDone && id <= LAST_DOOR; id++)
        g_lpDoors->SetOpen(id, true);
    return false;
}

bool UseInMind(const SwitchUse& use)
{
    constexpr int NEEDED = 3;
    UseUp(use);
    // Nothing opens here. The plate only raises the count and is announced.
    Say(++Variable(MIND_PLATES) == NEEDED ? SAYS_ACTIVE : SAYS_PARTLY_ACTIVE);
    return false;
}

// For a release, false means that nothing closes.
bool Stays(const SwitchUse& /*use*/)
{
    return false;
}

struct Place
{
    TypeSet levelTypes;
    // Answers whether the objects of the same number open.
    bool (*use)(const SwitchUse& use);
    bool (*leave)(const SwitchUse& use); // null: whatever it opened closes
};
constexpr Place PLACES[] = {
    {{LEVEL_SUBMARINE_BASE}, UseInBase, LeaveInBase},
    {{LEVEL_SOUTH_ICE}, UseOnIce, LeaveOnIce},
    {{LEVEL_STEELWORKS, LEVEL_INDUSTRIAL}, UseInWorks, nullptr},
    {{LEVEL_MONASTERY}, UseInMonastery, Stays},
    {{LEVEL_MAYA}, UseInTemple, LeaveInTemple},
    {{LEVEL_LAIR, LEVEL_OLD_LAIR}, UseInLair, nullptr},
    {{LEVEL_MIND}, UseInMind, nullptr},
};

// Null for a level type without a row. Its switches then simply open and close what has their
// number.
const Place* FindPlace()
{
    const auto* const place = std::ranges::find_if(
        PLACES, [](const Place& row) { return row.levelTypes.Has(g_lpLevel->m_nLevelType); });
    return place == std::end(PLACES) ? nullptr : place;
}

} // namespace

// Has to agree with what the handlers above count, or FindPlatesLeft would name plates that bring
// the mission nothing. In the silos that is every switch of the zone.
static bool IsPlateOfMission(int number)
{
    switch (g_lpLevel->m_nLevelType)
    {
    case LEVEL_STEELWORKS:
    case LEVEL_INDUSTRIAL:
        return IsOfWorksMission(number);
    case LEVEL_SUBMARINE_BASE:
        return Zone() == EAST_SILO || Zone() == WEST_SILO;
    case LEVEL_MAYA:
        return OF_TEMPLES.Has(number);
    default:
        return false;
    }
}

std::vector<CellPoint> FindPlatesLeft()
{
    std::vector<CellPoint> plates = g_lpPlayfieldAnims->SwitchCells();
    // Only plates still up are kept, so those held down at the moment are left out as well as the
    // used ones.
    std::erase_if(plates,
        [](const CellPoint& cell)
        {
            const MapCell& plate = g_lpZoneMap->grid.At(cell.x, cell.y, cell.z);
            return plate.type != CELL_SWITCH_UP || !IsPlateOfMission(plate.link);
        });
    return plates;
}

std::vector<CellPoint> FindSwitchesToAvoid()
{
    if (g_lpGameState->m_nMission != MISSION_TWO_SWITCHES)
        return {};
    std::vector<CellPoint> places = FindPlatesLeft();
    // The plate is the floor itself, and whoever stands on it is one level higher.
    for (CellPoint& place : places)
        place.z++;
    return places;
}

PlateCount CountPlates()
{
    // The last temple counts its own door, too.
    if (g_lpLevel->m_nLevelType == LEVEL_MAYA)
        return {std::min(Variable(MAYA_TEMPLE_PLATES), PLATES_OF_TEMPLES), PLATES_OF_TEMPLES};
    // Once the reactor is open there is nothing left to count, and the empty result says so.
    if (g_lpLevel->m_nLevelType == LEVEL_SUBMARINE_BASE && Variable(BASE_REACTOR_OPEN) == 0)
        return {Variable(BASE_SILO_PLATES), PLATES_OF_SILOS};
    return {};
}

int OfAllSoldiers(int wanted)
{
    const auto left =
        std::ranges::count_if(std::as_const(*g_lpPlayerCharacter).Soldiers(), [](const SoldierRecord& soldier)
            { return soldier.IsInPlay() && IsPlayersSoldier(soldier.SoldierKind); });
    // Three left of four wanted give 3, six left give 4. With nobody left it is still 1, so that
    // no plate at all never counts as enough.
    return std::clamp(static_cast<int>(left), 1, wanted);
}

bool IsBridgeHeld()
{
    constexpr int BRIDGES = (LAST_BRIDGE_PLATE - FIRST_BRIDGE_PLATE + 1) / 2;
    if (g_lpLevel->m_nLevelType != LEVEL_MAYA || Zone() != ABYSS || HasSquadBegunToLeave())
        return false;
    // A bridge that is called but not yet out for good depends on its first plate. Once the squad
    // is leaving, LeaveInTemple settles it, so the test above answers false.
    for (int bridge = 0; bridge < BRIDGES; bridge++)
        if (Variable(MAYA_BRIDGES_CALLED + bridge) != 0 && Variable(MAYA_BRIDGES_OUT + bridge) == 0)
            return true;
    return false;
}

bool IsHighGateBarred()
{
    return g_lpLevel->m_nLevelType == LEVEL_MONASTERY && Variable(MONASTERY_YARD_GENERATORS_GONE) == 0 &&
           IsHeldDown(YARD_DOOR);
}

bool IsTeleporter(const CellPoint& cell)
{
    // The zone is tested as well, because numbers 8 and 9 have this meaning in the control room
    // only.
    return g_lpLevel->m_nLevelType == LEVEL_SUBMARINE_BASE && Zone() == CONTROL_ROOM &&
           std::ranges::count(TELEPORTERS, int{g_lpZoneMap->grid.At(cell.x, cell.y, cell.z).link}) != 0;
}

bool HasReactorLift()
{
    return g_lpLevel->m_nLevelType == LEVEL_SUBMARINE_BASE && Zone() == REACTOR;
}

// To be called when the squad shrinks: with three plates down and four soldiers the gate is shut,
// and when the fourth dies three are enough, though nobody steps on a plate. It tests the zone but
// not the level type, so it is meant for the submarine base.
void OpenBaseGate()
{
    if (Zone() == BASE_ENTRANCE && IsBaseGateHeld())
        g_lpDoors->SetOpen(BASE_GATE, true);
}

bool ApplySwitch(const SwitchUse& use)
{
    const Place* const place = FindPlace();
    return !place || place->use(use);
}

bool ApplyRelease(const SwitchUse& use)
{
    const Place* const place = FindPlace();
    return !place || !place->leave || place->leave(use);
}
