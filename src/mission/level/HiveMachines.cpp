// The machines of the hives kill whatever stands in their reach. Their plates stop them.

#include "mission/level/BroodParts.h"
#include "mission/level/DoorMotion.h"

#include "campaign/LevelType.h"
#include "mission/level/Cars.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/location/Exits.h"
#include "mission/location/Location.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/Gore.h"
#include "render/Sprite.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{

// Moves the sprite alone, not the record's own point. Most steps below count their way in flagB,
// so that the moves out and back cancel out.
void MoveBy(const DoorRecord& machine, float dx, float dy, float dz)
{
    SpriteSlot& shown = g_lpSprite->Slot(machine.slot);
    shown.x += dx;
    shown.y += dy;
    shown.z += dz;
}

// Jaws and saws come in pairs, six cells apart, that meet in the middle. The tenths of their headings tell
// them apart.
struct Side
{
    int dx;
    int dy;
};
int TenthsOf(const DoorRecord& machine)
{
    const float heading = g_lpSprite->Slot(machine.slot).heading;
    // Rounded, since floats seldom hold tenths exactly: 90.1 is stored as about 90.0999985, which
    // would be cut down to 0 instead of 1.
    return static_cast<int>(std::round((heading - std::floor(heading)) * 10));
}
// Headings above 260 slide along x, the others along y, and tenths other than 0 make the sign
// positive: 270.1 gives {1, 0}, 180 gives {0, -1}.
Side SideOfJaw(const DoorRecord& jaw)
{
    const int sign = TenthsOf(jaw) != 0 ? 1 : -1;
    return g_lpSprite->Slot(jaw.slot).heading > 260 ? Side{sign, 0} : Side{0, sign};
}
// The tenths 0, 1, 2 and 3 give plus x, plus y, minus x and minus y.
Side SideOfSaw(const DoorRecord& saw)
{
    const int tenths = TenthsOf(saw);
    const int sign = tenths < 2 ? 1 : -1;
    return tenths % 2 == 1 ? Side{0, sign} : Side{sign, 0};
}

// The cells beside its own one, that included, in which nobody lives long.
struct Reach
{
    int left = 0, right = 0, up = 0, down = 0;
};
Reach ReachOf(const DoorRecord& machine)
{
    constexpr int CELLS = 3;
    const auto before = [](const Side& side)
    {
        // Its own cell and three ahead: the side {-1, 0} makes left -3 and leaves the rest 0.
        return Reach{std::min(0, CELLS * side.dx), std::max(0, CELLS * side.dx), std::min(0, CELLS * side.dy),
            std::max(0, CELLS * side.dy)};
    };
    if (machine.kind == HIVE_DRILL)
        return {.left = -1, .up = -1};
    if (machine.kind >= HIVE_FIRST_BLADE && machine.kind <= HIVE_LAST_BLADE)
        return g_lpSprite->Slot(machine.slot).heading == 180 ? Reach{.left = -1} : Reach{.up = -1};
    if (machine.kind == HIVE_STAMPER)
        return {.left = -1, .down = 1};
    // Any other kind would be taken for a saw, so ask only for HIVE_DRILL to HIVE_SAW.
    return before(machine.kind == HIVE_JAW ? SideOfJaw(machine) : SideOfSaw(machine));
}

void CrushAround(const DoorRecord& machine)
{
    const CellPoint cell = CellOfDoor(machine);
    const Reach reach = ReachOf(machine);
    for (int y = cell.y + reach.up; y <= cell.y + reach.down; y++)
        for (int x = cell.x + reach.left; x <= cell.x + reach.right; x++)
            CrushIn({x, y, cell.z});
}

// It goes on until it is up.
void StepDrill(DoorRecord& drill)
{
    constexpr int DEEPEST = 24, REACHES_FLOOR = 20, DUST = 8;
    constexpr float STEP = 2;
    // A drill held back on its way still ends the round, and stops only at the top.
    if (drill.flagA != 0 && drill.flagB == 0)
        return;
    ShowNextFrame(drill);
    const bool returns = drill.state == MACHINE_RETURNING;
    drill.flagB = static_cast<int8_t>(drill.flagB + (returns ? -1 : 1));
    MoveBy(drill, 0, 0, returns ? STEP : -STEP);
    // It turns when flagB is 25, after 50 units, and goes up by as many. Crushing above 20 thus
    // happens nine times a round: at 21 to 25 going down and at 24 to 21 going up.
    if (!returns && drill.flagB > DEEPEST)
    {
        drill.state = MACHINE_RETURNING;
        WorldPoint floor = g_lpSprite->GetPosition(drill.slot);
        floor.z -= 6 * LEVEL_HEIGHT;
        SpawnGore(floor, DUST);
    }
    else if (returns && drill.flagB <= 0)
        drill.state = DOOR_AT_REST;
    if (drill.flagB > REACHES_FLOOR)
        CrushAround(drill);
}

void StepBlade(DoorRecord& blade)
{
    constexpr int PAUSE = 10;
    const SpriteSlot& shown = g_lpSprite->Slot(blade.slot);
    const int frames = shown.animation ? static_cast<int>(shown.animation->frames.size()) : 0;
    if (blade.flagA != 0 || frames < 2)
        return;
    // Frames run backwards. Frame 0 waits ten extra calls and the middle frame one, counted in
    // flagB.
    const int pause = shown.frameNumber == 0 ? PAUSE : shown.frameNumber == frames / 2 ? 1 : 0;
    if (blade.flagB < pause)
    {
        blade.flagB++;
        return;
    }
    blade.flagB = 0;
    g_lpSprite->SetFrame(blade.slot, (shown.frameNumber + frames - 1) % frames);
    // Looks at the frame after the change: the crush comes once a round, at the step from frame 0
    // to the last one.
    if (shown.frameNumber == frames - 1)
        CrushAround(blade);
}

void StepStamper(DoorRecord& stamper)
{
    constexpr int LOWEST = 24;
    constexpr float RISE = 5, FALL = 10;
    if (stamper.state != MACHINE_RETURNING)
    {
        if (stamper.flagB > 0)
        {
            stamper.flagB--;
            MoveBy(stamper, 0, 0, RISE);
        }
        else if (stamper.flagA == 0)
            stamper.state = MACHINE_RETURNING;
        return;
    }
    // Here MACHINE_RETURNING is the fall. Thirteen falls of 10 units bring flagB from 0 to 26, and
    // 26 rises of 5 bring it back, so the height is kept. As flagA is asked only at the top, a
    // round once begun is finished.
    stamper.flagB += 2;
    MoveBy(stamper, 0, 0, -FALL);
    if (stamper.flagB <= LOWEST)
        return;
    stamper.state = DOOR_AT_REST;
    CrushAround(stamper);
}

// Starts at 1, so the machine's own cell is left out, unlike in ReachOf.
void CrushBefore(const DoorRecord& machine, const Side& side, int cells)
{
    const CellPoint cell = CellOfDoor(machine);
    for (int i = 1; i <= cells; i++)
        CrushIn({cell.x + i * side.dx, cell.y + i * side.dy, cell.z});
}

void StepJaw(DoorRecord& jaw)
{
    constexpr int CLOSED = 48, OPENS_BY = 1, CLOSES_BY = 4;
    constexpr float UNITS = 0.85F;
    constexpr SoundEffectId CLANG = 24;
    if (jaw.flagA != 0)
        return;
    const Side side = SideOfJaw(jaw);
    // Closing takes 13 calls, until flagB is 52, and opening takes 52 calls; both ways make 44.2
    // units.
    const int way = jaw.state == MACHINE_RETURNING ? -OPENS_BY : CLOSES_BY;
    jaw.flagB = static_cast<int8_t>(jaw.flagB + way);
    const float units = UNITS * static_cast<float>(way);
    MoveBy(jaw, units * static_cast<float>(side.dx), units * static_cast<float>(side.dy), 0);
    if (jaw.flagB > CLOSED)
    {
        jaw.state = MACHINE_RETURNING;
        if (side.dx != 0)
            PlayAtDoor(jaw, CLANG);
    }
    else if (jaw.flagB <= 0)
        jaw.state = DOOR_AT_REST;
    CrushBefore(jaw, side, jaw.flagB < 17 ? 1 : jaw.flagB <= 32 ? 2 : 3);
}

void StepSaw(DoorRecord& saw)
{
    constexpr int STEPS = 60;
    constexpr float UNITS = 3, SWING = 2;
    if (saw.flagA != 0)
        return;
    const Side side = SideOfSaw(saw);
    ShowNextFrame(saw);

    // Steps 0 to 29 go out and 30 to 59 come back, 90 units each way, so flagB alone tells the
    // direction and state is not used.
    const bool isOut = saw.flagB < STEPS / 2;
    const float units = isOut ? UNITS : -UNITS;
    // At step 0 it shifts sideways by 2 units and at step 30 back again, so the two ways run side
    // by side.
    const float swing = saw.flagB % (STEPS / 2) != 0 ? 0 : isOut ? SWING : -SWING;
    MoveBy(saw, units * static_cast<float>(side.dx) + (side.dy != 0 ? swing : 0),
        units * static_cast<float>(side.dy) + (side.dy != 0 ? 0 : swing), 0);
    saw.flagB = static_cast<int8_t>((saw.flagB + 1) % STEPS);
    // Uses flagB after its increase. The saw is farthest out at 30, so 20 to 40 crush three cells,
    // 10 to 19 and 41 to 50 two, and the rest one.
    const int fromMiddle = std::abs(saw.flagB - STEPS / 2);
    CrushBefore(saw, side, fromMiddle <= 10 ? 3 : fromMiddle <= 20 ? 2 : 1);
}

// Only the picture moves: nothing is crushed here, and Kills leaves these kinds out as well.
void StepPress(DoorRecord& press)
{
    if (press.flagA == 0)
        ShowNextFrame(press);
}

// Nobody is left alone behind the portal: when one of the squad has gone through it, no other way is open.
void StepBeam(DoorRecord& beam)
{
    ShowNextFrame(beam);
    // A dead soldier does not count as gone.
    const auto hasGone = [](const SoldierRecord& soldier)
    { return IsPlayersSoldier(soldier.SoldierKind) && !soldier.Dead && !soldier.IsInPlay(); };
    if (g_lpLocation->m_nExitTaken == NO_EXIT &&
        std::ranges::any_of(std::as_const(*g_lpPlayerCharacter).Soldiers(), hasGone))
        CloseExits();
}

struct Machine
{
    int firstKind;
    int lastKind;
    int loop; // that is heard while it runs; 0 for none
    void (*step)(DoorRecord& machine);
};
constexpr Machine MACHINES[] = {
    {HIVE_DRILL, HIVE_DRILL, 35, StepDrill},
    {HIVE_FIRST_BLADE, HIVE_LAST_BLADE, 33, StepBlade},
    {HIVE_STAMPER, HIVE_STAMPER, 35, StepStamper},
    {HIVE_JAW, HIVE_JAW, 35, StepJaw},
    {HIVE_SAW, HIVE_SAW, 35, StepSaw},
    {HIVE_SQUEEZER, HIVE_GRINDER, 35, StepPress},
    {HIVE_LEFT_BEAM, HIVE_LEFT_BEAM, 0, StepBeam},
    {HIVE_RIGHT_BEAM, HIVE_RIGHT_BEAM, 0, StepBeam},
};

void StepMachine(DoorRecord& machine)
{
    const auto* const row = std::ranges::find_if(MACHINES,
        [&](const Machine& kind) { return machine.kind >= kind.firstKind && machine.kind <= kind.lastKind; });
    if (row == std::end(MACHINES))
        return;
    // A request to open holds the machine back and one to shut lets it run, with its sound to
    // match. It is taken before the step, so it works in the same call. Rows without a loop leave
    // the request pending.
    if (machine.requestPending && row->loop != 0)
    {
        machine.requestPending = false;
        machine.flagA = machine.openRequest;
        if (machine.flagA != 0)
            StopDoorLoop(machine);
        else
            StartLoopAt(machine.slot, row->loop);
    }
    row->step(machine);
}

bool Kills(const DoorRecord& machine)
{
    // The theme must be asked too, because the same numbers name other objects elsewhere, such as
    // GENERATOR for 9.
    constexpr TypeSet HIVES{LEVEL_FIRST_HIVE, LEVEL_PORTAL_HIVE, LEVEL_LAST_HIVE};
    return machine.kind >= HIVE_DRILL && machine.kind <= HIVE_SAW && HIVES.Has(g_lpLevel->m_nLevelType);
}

bool Reaches(const DoorRecord& machine, const CellPoint& cell)
{
    if (!Kills(machine))
        return false;
    const CellPoint at = CellOfDoor(machine);
    const Reach reach = ReachOf(machine);
    return cell.x >= at.x + reach.left && cell.x <= at.x + reach.right && cell.y >= at.y + reach.up &&
           cell.y <= at.y + reach.down;
}

} // namespace

bool CDoors::IsInReachOfMachine(const CellPoint& cell) const
{
    // Counts the whole reach whether the machine runs or not; IsDeadly asks for flagA as well.
    return std::ranges::any_of(m_Records, [&](const DoorRecord& machine) { return Reaches(machine, cell); });
}

bool CDoors::IsDeadly(const CellPoint& cell) const
{
    return std::ranges::any_of(
        m_Records, [&](const DoorRecord& machine) { return machine.flagA == 0 && Reaches(machine, cell); });
}

bool CDoors::IsMachineHeldBack() const
{
    return std::ranges::any_of(
        m_Records, [](const DoorRecord& machine) { return machine.flagA != 0 && Kills(machine); });
}

void CDoors::ApplyHiveRules()
{
    constexpr int EGG_CHAMBERS = 1, TETRARCH_DOOR = 13;
    const CLevel& level = *g_lpLevel;
    auto& variables = g_lpLevel->m_aLevelVars;
    const auto feedsShields = [](const auto& car)
    { return car->m_Shape.type == BRASS_GENERATOR && car->m_State != CCar::BurntOut; };
    // The variable keeps the fields from being dropped again on each call. With no brass generator
    // among the cars the test holds too.
    if (variables[HIVE_SHIELDS_DOWN] == 0 && level.Zone().variant == EGG_CHAMBERS &&
        std::ranges::none_of(g_lpCars->m_Cars, feedsShields))
    {
        variables[HIVE_SHIELDS_DOWN] = 1;
        DropForceFields();
    }
    BareGeneratorCore();
    int32_t& tetrarch = variables[HIVE_TETRARCH_DEAD];
    // In zone 0 a 1 drops the fields and becomes 2, so it happens once. Any other zone turns 2
    // back into 1, so they are dropped anew after a return.
    if (level.m_nZone != 0)
    {
        if (tetrarch == 2)
            tetrarch = 1;
        return;
    }
    if (variables[HIVE_TETRARCH_DOOR] != 0)
        SetOpen(TETRARCH_DOOR, true);
    if (tetrarch == 1)
    {
        DropForceFields();
        tetrarch = 2;
    }
}

void CDoors::UpdateHive()
{
    // The rules go first, so that the loop finds their requests in the same call. Nothing called
    // in the loop may add to m_Records, as a vector that grows can invalidate the iteration.
    ApplyHiveRules();
    for (DoorRecord& door : m_Records)
        if (door.kind <= LAST_DOOR_KIND)
            UpdateDoor(door);
        else if (door.kind == FORCE_FIELD)
            FadeField(door);
        else if (IsBroodPart(door.kind))
            StepBroodPart(door);
        else
            StepMachine(door);
}
