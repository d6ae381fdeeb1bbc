/*
 * Plays battles drawn from a seed in a small town and reports a fault when a soldier, a plate or a
 * thing stays in a state that should have passed. Play builds the town, lets a player click and
 * disturb for some hundred turns, and then has EndInPeace send everybody somewhere. Step runs a
 * single turn: it notes what each soldier is about, runs the mission, takes in the orders that
 * were heeded, and then counts for how long anything has been wrong. What the soldiers were told
 * is kept in m_Minds, which the checks of the battle and of its end both read. Faults are text,
 * and an empty string means none.
 */
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/squad/CommandedSoldiers.h"
#include "network/CommandUnits.h"
#include "support/ParkedCar.h"
#include "support/SquadBattle.h"

namespace
{

// Streets between a roof with a ladder, one with stairs, and a gap that a moving floor crosses.
const MapRows TOWN = {
    "    ....................        ",
    "    ....................        ",
    "    ....#.........##....        ",
    "    ....#...............        ",
    "    ..............#.....        ",
    "    ..........E...#.....        ",
    "    ..............#.....        ",
    "    ....................        ",
    "    ....###.............        ",
    "    ..............##....        ",
    "    ....................        ",
    "    ........                    ",
    "    ........      ......        ",
    "    .........     ......        ",
    "    ........      ......        ",
};
// The roofs take up columns 0 to 3 and 27 to 31 of the first ten rows.
constexpr int COLUMNS = 32, ROOF_ROWS = 10, ROOF_LEVELS = 6; // above the streets
constexpr int LADDER = 3, STAIRS = 24, STAIRS_ROOF = 27;     // columns

// This gives the cell where somebody stands, not the floor below it. IsPlateRight compares it
// directly with the cell of a soldier.
constexpr CellPoint Street(int column, int row)
{
    return {SmallMap::LEFT + column, SmallMap::TOP + row, SmallMap::GROUND};
}
constexpr CellPoint PLATES[] = {Street(10, 7), Street(17, 7), Street(7, 1)};
constexpr CellPoint CACHES[] = {Street(6, 9), Street(21, 1)}, SWITCHES[] = {Street(8, 2), Street(18, 5)};

// What somebody is on his way to do.
struct Errand
{
    // An action of -1 means that he has nothing to do. Two errands are the same only if both
    // action and cell agree, which is how old ones are counted and erased.
    int action = -1;
    CellPoint cell;
    bool operator==(const Errand&) const = default;
};

} // namespace

// A squad is led by somebody who clicks wherever he likes, while enemies come and go.
class SquadBattlesTest : public SquadBattle
{
protected:
    std::string Play(uint32_t seed) override
    {
        // The fixture may play several battles, and neither counts of turns nor old orders may
        // pass from one to the next.
        m_nTurn = m_nWrongPlates = 0;
        m_Minds = {};
        m_Things.clear();
        BeginInTown(seed);
        HastyPlayer player(seed, m_Floors, FindSights());
        for (int soldier = 0; soldier < MEMBERS; soldier++)
            Equip(soldier, player);
        PrepareForms();

        std::string fault;
        for (int left = 300 + 100 * player.Draw(6); left > 0 && fault.empty(); left--)
        {
            // One stretch of 30 turns in four is hasty. With 149 to 120 turns left the quotient is
            // 4, which is haste; with 119 to 90 it is 3, which is not. The last 29 turns are hasty
            // as well, so the peace afterwards begins in the midst of things.
            const bool isInHaste = left / 30 % 4 == 0;
            if (player.IsLucky(isInHaste ? 20 : 4))
                player.Act();
            if (player.IsLucky(1))
                Disturb(player);
            fault = Step();
        }
        return fault.empty() ? EndInPeace(player) : fault;
    }

private:
    // After an order has been heard, what he was told last is never among what is over; Hear sees
    // to that.
    struct Mind
    {
        Errand told;                        // last
        std::vector<Errand> over;           // what he was told before
        std::map<std::string, int> plights; // for how many turns
    };

    // --- Before it begins.

    static void Furnish(SmallMap& map)
    {
        for (int row = 0; row < ROOF_ROWS; row++)
            for (int column = 0; column < COLUMNS; column++)
                if (column <= LADDER || column >= STAIRS_ROOF)
                    map.Raise(At(column, row).x, At(column, row).y, SmallMap::GROUND + ROOF_LEVELS);
        map.AddLadder(At(LADDER, 3).x, At(LADDER, 3).y, ROOF_LEVELS);
        map.AddStairs(At(STAIRS, 6).x, At(STAIRS, 6).y, ROOF_LEVELS);
        for (const CellPoint& plate : PLATES)
            AddPlate(map, plate, 0, 0);
        for (const CellPoint& cache : CACHES)
        {
            // The cache takes the place of the floor, and the solid cell above keeps people from
            // standing on it.
            map.Set(cache.x, cache.y, cache.z - 1, CELL_CACHE);
            map.Set(cache.x, cache.y, cache.z, CELL_SOLID); // it is searched from beside it
        }
        ParkCar(map, CAR_EAST, At(20, 9));

        constexpr int MOVING_FLOOR = 4, NUMBER = 63, TILE = 267, START_OF_PEOPLE = 1;
        // The floor starts in column 12, at the edge of the gap from column 13 to 17. The plates
        // on the two banks, in columns 11 and 18, carry its number, so it can be called from
        // either side.
        const CellPoint floor = At(12, 13), beyond = At(20, 13);
        Mark(map, {floor.x, floor.y, floor.z - 1}, MOVING_FLOOR, NUMBER);
        for (const int bank : {11, 18})
            AddPlate(map, At(bank, 13), NUMBER, TILE);
        MapCell& start = *map.map.grid.Edit(beyond.x, beyond.y, beyond.z);
        start.deployment = 1;
        start.kind = START_OF_PEOPLE;
    }
    void BeginInTown(uint32_t seed)
    {
        constexpr int CONTROL_ROOM = 2; // of the submarine base, where floors move
        // The furnishing has to be known before the battle starts, as the map is built then.
        m_Furnish = Furnish;
        StartBattle(TOWN, seed, {0, 1, 2, 3});
        m_pLevel->m_nZone = CONTROL_ROOM;
        // Levers hang two levels above the cell where somebody stands. FindSights adds the same
        // two for the click.
        for (const CellPoint& lever : SWITCHES)
            g_lpZoneMap->grid.SetCellType(lever.x, lever.y, lever.z + 2, CELL_SWITCH_UP);
        m_Floors.clear();
        for (int row = 0; row < std::ssize(TOWN); row++)
            for (int column = 0; column < COLUMNS; column++)
                for (const int level : {0, ROOF_LEVELS})
                    if (const CellPoint floor{At(column, row).x, At(column, row).y, At(0, 0).z - 1 + level};
                        IsFloor(floor))
                        m_Floors.push_back(floor);
    }
    // What is worth a click, as the mouse finds it.
    static std::vector<CellPoint> FindSights()
    {
        std::vector<CellPoint> sights;
        const auto add = [&sights](const CellPoint& cell, int above) {
            sights.push_back({cell.x, cell.y, cell.z + above});
        };
        for (const CellPoint& plate : PLATES)
            add(plate, -1);
        // The cell of a cache itself is solid, so the click goes to the level below, where
        // CELL_CACHE was set.
        for (const CellPoint& cache : CACHES)
            add(cache, -1);
        for (const CellPoint& lever : SWITCHES)
            add(lever, 2);
        add(At(12, 13), -1); // the moving floor
        return sights;
    }

    // --- The battle.

    std::string Step()
    {
        OfEach<Errand> before;
        OfEach<bool> beganPower{};
        for (int soldier = 0; soldier < MEMBERS; soldier++)
        {
            // This must be read before the turn, for a new order replaces it, and Hear has to know
            // what was replaced.
            before[soldier] = FindErrand(soldier);
            beganPower[soldier] =
                Soldier(soldier).CurrentAction == ACTION_POWER_EFFECT && !Soldier(soldier).TakesShape;
        }
        // What was recorded earlier is dropped, so that the last frame holds the orders of this
        // turn alone.
        m_Frames.clear();
        m_Hashes.clear();
        if (Run(1) != TICK_GOES_ON)
            return "the mission has ended";
        m_nTurn++;
        if (m_bTraced)
            TraceCommands(m_nTurn);
        // Orders are judged after the turn, when it shows in the records whether they had an
        // effect. It has to come before the plights, which ask what is over by now.
        for (const CommandRecord& command : ReadFrame(m_Frames.back()))
            Listen(command, before);

        const std::string when = " in turn " + std::to_string(m_nTurn);
        for (int soldier = 0; soldier < MEMBERS; soldier++)
        {
            if (m_bTraced)
                Trace(m_nTurn, soldier);
            std::string fault = FindPlight(soldier);
            // A lost power takes precedence over any other plight found in the same turn.
            if (beganPower[soldier] && IsPowerLost(soldier))
                fault = "pays for a power in vain";
            if (!fault.empty())
                return std::to_string(soldier) + " " + fault + when;
        }
        const auto* const wrong =
            std::ranges::find_if(PLATES, [this](const CellPoint& plate) { return !IsPlateRight(plate); });
        // This counts turns in a row with any wrong plate, five of which are allowed, as a plate
        // may lag behind the feet. The one named in the sixth turn is the first wrong one then,
        // and needn't be the one that began the count.
        m_nWrongPlates = wrong == std::end(PLATES) ? 0 : m_nWrongPlates + 1;
        constexpr int SHORT = 5;
        return m_nWrongPlates > SHORT ? "the plate at " + Tell(*wrong) + " is wrong" + when : "";
    }

    // --- What they were told.

    Errand FindErrand(int soldier) const
    {
        const SoldierRecord& record = Soldier(soldier);
        // An order that is waiting comes before the one under way, since it is what he was told
        // more recently.
        if (record.PendingOrder != -1)
            return {record.PendingOrder, record.OrderCell()};
        const SoldierOrder order = record.OrderUnderWay();
        return {order.Action, order.Cell};
    }
    // Whether he does as he is told from now on, and forgets what he was told before.
    bool IsHeeded(const CommandRecord& command, int soldier, const Errand& before) const
    {
        const SoldierRecord& record = Soldier(soldier);
        switch (command.type)
        {
        case COMMAND_MOVE: // or he goes to his place of his own accord
        case COMMAND_CRAWL:
            // Somebody who isn't selected and has a goal keeps to that goal, so a move counts for
            // him only if he is selected or has none.
            return TakesOrders(record) && (record.Selected || !record.GoalActive);
        case COMMAND_CALL_GROUP:
        case COMMAND_STOP:
            return TakesOrders(record);
        case COMMAND_GO_HOME:
        case COMMAND_SEARCH:
        case COMMAND_USE_HELD_ITEM:
        case COMMAND_GO_TO_SWITCH:
        case COMMAND_LAY_OR_TAKE:
        case COMMAND_USE_SKILL_AT:
        case COMMAND_GIVE_ITEM:
            // These may be refused, or come to nothing. They count as heeded only if he is about
            // something else than before the turn.
            return FindErrand(soldier) != before;
        case COMMAND_GOAL_OBJECT:
        case COMMAND_GOAL_CAR:
        case COMMAND_GOAL_UNIT:
        case COMMAND_GOAL_CELL:
            // An order to keep a place or to follow has been taken once the goal is active and he
            // is no longer selected.
            return record.GoalActive && !record.Selected;
        case COMMAND_ATTACK_CREATURE:
            return record.TargetMonster == command.operands[1] || record.FireTarget == command.operands[1];
        case COMMAND_FIRE_AT_POINT:
        case COMMAND_FIRE_AT_CAR:
        case COMMAND_FIRE_AT_OBJECT:
        case COMMAND_FIRE_AT_ITEM:
        case COMMAND_FIRE_AT_DEVICE:
        case COMMAND_FIRE_AT_GROUND:
            return record.FireTarget == NO_UNIT && Squad().HasStandingRoom(soldier); // or he refuses
        default:
            return false;
        }
    }
    void Listen(const CommandRecord& command, const OfEach<Errand>& before)
    {
        for (int soldier = 0; soldier < MEMBERS; soldier++)
        {
            // KeepUnits gets a fresh copy for each soldier, so that the command itself stays whole
            // for the next one.
            CommandRecord own = command;
            if (!KeepUnits(own, 1U << soldier) || !IsHeeded(command, soldier, before[soldier]))
                continue;
            Hear(soldier, command.type, before[soldier]);
        }
    }
    void Hear(int soldier, uint32_t order, const Errand& before)
    {
        const SoldierRecord& record = Soldier(soldier);
        Mind& mind = m_Minds[soldier];
        // Both are looked at, because he may have turned to something else since he was last told.
        for (const Errand& old : {mind.told, before})
        {
            // What he took up by himself was never an order, so doing it again later is no
            // relapse.
            const bool isOwnIdea = old.action == ACTION_MOVE_AUTO || old.action == ACTION_APPROACH_TARGET;
            const bool isWalkOn =
                old.action == ACTION_MOVE && order == COMMAND_GOAL_UNIT; // until his mate moves
            if (old.action != -1 && !isOwnIdea && !isWalkOn)
                mind.over.push_back(old);
        }
        mind.told = FindErrand(soldier);
        // Being told the same again makes it valid again. If he is sent to A, then to B, then to
        // A, both places have been put among the old ones, and all entries for A are erased here,
        // which leaves B.
        std::erase(mind.over, mind.told);
        if (record.GoalActive)
            std::erase(mind.over, Errand{ACTION_MOVE, {record.GoalX, record.GoalY, record.GoalLevel}});
        if (record.FireTarget == NO_UNIT) // it may be the same place
            std::erase_if(mind.over, [](const Errand& old) { return old.action == ACTION_MOVE_TO_FIRE; });
    }
    // Whoever keeps a place or follows may come by one where he was sent before.
    bool DoesWhatIsOver(int soldier) const
    {
        return !Soldier(soldier).GoalActive &&
               std::ranges::count(m_Minds[soldier].over, FindErrand(soldier)) != 0;
    }
    // And could get there.
    bool IsAwayFromHisPlace(int soldier) const
    {
        constexpr int LOOKS_AROUND = 4;
        const SoldierRecord& record = Soldier(soldier);
        const CellPoint cell = Squad().Cell(soldier);
        // The longer of the two distances counts: 3 columns and 5 rows make 5, which is away,
        // while 4 and 4 are still within bounds.
        const int away = std::max(std::abs(record.GoalX - cell.x), std::abs(record.GoalY - cell.y));
        return record.GoalActive && record.GoalMode != GOAL_SOLDIER && !record.Selected &&
               TakesOrders(record) && away > LOOKS_AROUND &&
               m_pLocation->m_pRouteFinder->FindReachable(
                   cell)[PlaceOf(record.GoalX, record.GoalY, record.GoalLevel)];
    }

    // --- What must not happen, or not for long.

    std::string FindPlight(int soldier)
    {
        const SoldierRecord& record = Soldier(soldier);
        if (!record.IsInPlay())
            return {};
        const SpriteSlot& sprite = SpriteOf(soldier);
        const CellPoint cell = Squad().Cell(soldier);
        // While he is in the shape of a creature, he is that creature's passenger, and the checks
        // on his own sprite and feet don't apply.
        const bool isItself = record.CarrierCreature == -1;
        const bool hasPower = record.PendingPower || record.ActivePower || record.IsUsingPower();
        const bool climbs = record.IsOnStairs() || IsClimbing(record.CurrentAction);
        // Whoever climbs or rides may rightly be between two levels or above an empty cell.
        const bool isOnFoot = isItself && !climbs && !g_lpDoors->IsRiding(record.hSprite);
        const bool rests = isItself && record.CurrentAction == ACTION_IDLE && record.PendingOrder == -1 &&
                           record.DeferredTarget == -1;
        // Each row is a state that may occur for a while, and the number of turns in a row that it
        // may last. All of them are worked out for every soldier in play in each turn.
        const struct
        {
            const char* name;
            bool isSo;
            int longest; // turns
        } plights[] = {
            {"stands over nothing",
                isOnFoot && g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1) == CELL_EMPTY, 40},
            {"hangs between two floors", isOnFoot && sprite.z != static_cast<float>(cell.z * LEVEL_HEIGHT),
                40},
            {"climbs on and on", climbs, 600},
            {"stays locked", record.ActionLock != 0 && record.DeferredTarget == -1, 400},
            {"never sets out", record.PendingOrder != -1, 400},
            {"kneels on", Squad().IsKneeling(soldier), 40},
            {"stays unseen", isItself && sprite.hidden, 40},
            {"stays pale", sprite.fadeLevel != 0 && !hasPower, 40},
            {"never gets done with a power", record.IsUsingPower(), 300},
            {"keeps a power too long", hasPower, LONGEST_POWER + 300},
            {"keeps a shape without its power", !isItself && !hasPower, 5},
            {"stays away from his place", rests && IsAwayFromHisPlace(soldier), 100},
            {"does what he was told before", !record.IsOnStairs() && DoesWhatIsOver(soldier), 10},
        };
        for (const auto& plight : plights)
        {
            // The name is the key of the count, so two rows must not share one. A name met for the
            // first time starts at 0, and a single turn without the plight sets it back. With a
            // limit of 40, the 41st turn in a row is the fault.
            int& turns = m_Minds[soldier].plights[plight.name];
            turns = plight.isSo ? turns + 1 : 0;
            if (turns > plight.longest)
                return plight.name;
        }
        return {};
    }
    // It was broken off before it began.
    bool IsPowerLost(int soldier) const
    {
        constexpr int CALL_IS_OVER = 61;
        const SoldierRecord& record = Soldier(soldier);
        // Step asks this after the turn about those who had the effect under way before it.
        // Whoever still uses the power has lost nothing.
        if (!record.IsInPlay() || record.IsUsingPower())
            return false;
        // Displacing is lost if the counter stands below 61 when he stops: 60 is in vain, 61
        // isn't. Confusing is lost if nothing is pending any more. Other kinds are never reported.
        return record.PowerKind == POWER_DISPLACE ? record.ActionCounter < CALL_IS_OVER
                                                  : record.PowerKind == POWER_CONFUSE && !record.PendingPower;
    }
    // Somebody carries it, or it lies where one can get.
    bool IsThere(int thing) const
    {
        // A thing lies on the floor cell itself, so its cell can be looked up among m_Floors as it
        // is. One that is lying anywhere else counts as lost.
        if (Item(thing).ItemState == ITEM_LYING)
            return std::ranges::count(m_Floors, Item(thing).cell) != 0;
        for (int soldier = 0; soldier < MEMBERS; soldier++)
            if (Squad().Carries(soldier, thing))
                return Item(thing).ItemState == ITEM_CARRIED;
        return false;
    }
    // Down where somebody stands, and only there. A double presses it, too, but doesn't hold it.
    bool IsPlateRight(const CellPoint& cell) const
    {
        bool isHeld = false, isTouched = false;
        // All soldiers of the mission are asked, not only the four members, since doubles press
        // plates too.
        for (int soldier = 0; soldier < std::ssize(Squad().Soldiers()); soldier++)
            if (Soldier(soldier).IsInPlay() && Squad().Cell(soldier) == cell)
                (IsDouble(Soldier(soldier).SoldierKind) ? isTouched : isHeld) = true;
        const bool isDown = g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1) == CELL_SWITCH_DOWN;
        // With a soldier on it, a plate must be down, and with nobody on it, up. With only a
        // double on it, either will do.
        return isDown == isHeld || (isTouched && !isHeld);
    }

    // --- Afterwards.

    std::string Wait(int turns)
    {
        std::string fault;
        for (; turns > 0 && fault.empty(); turns--)
            fault = Step();
        return fault;
    }
    // Whoever still has a power at work gives it up, and everybody goes where he is sent.
    std::string EndInPeace(HastyPlayer& player)
    {
        constexpr int UNTIL_ALL_REST = 400, UNTIL_POWERS_END = 200, LONGEST_WAY = 2000;
        // The goals are drawn and given only after the enemies are gone and the squad has come to
        // rest, so nothing but the way itself can keep anybody from arriving.
        constexpr uint16_t EVERYBODY_OFF = 0xFF00, NOBODY = 0xFFFF;
        KillEnemies();
        Post(COMMAND_SELECT_GROUP, {EVERYBODY_OFF, 0});
        std::string fault = Wait(UNTIL_ALL_REST);
        // All things handed out must have come to rest somewhere by now, either on a floor or with
        // a member of the squad.
        if (const auto lost = std::ranges::find_if(m_Things, [this](int thing) { return !IsThere(thing); });
            lost != m_Things.end())
            fault += "thing " + std::to_string(*lost) + " is lost";
        for (uint16_t soldier = 0; soldier < MEMBERS; soldier++)
        {
            // A power that is only prepared and one already at work are ended by different
            // commands, so the two are asked about separately.
            if (Soldier(soldier).PendingPower)
                Post(COMMAND_USE_POWER, {soldier, 0, NOBODY, 0});
            if (Soldier(soldier).ActivePower)
                Post(COMMAND_USE_SKILL, {soldier, static_cast<uint16_t>(Soldier(soldier).hSprite)});
        }
        if (fault.empty())
            fault = Wait(UNTIL_POWERS_END);

        for (int soldier = 0; soldier < MEMBERS && fault.empty(); soldier++)
        {
            Post(COMMAND_SELECT_UNIT, {static_cast<uint16_t>(1 << soldier), 0});
            // While the moving floor carries him, his cell changes, and a goal drawn from there
            // would be measured from the wrong place. He waits at least two turns, and until he is
            // off it.
            do
                fault += Wait(2);
            while (g_lpDoors->IsRiding(Soldier(soldier).hSprite) && fault.empty());
            Send(soldier, DrawGoal(soldier, player));
            // The turns run through Step, so the order is heard and its cell noted. FindLatecomer
            // compares with that cell.
            fault += Wait(2);
        }
        // All walk at the same time, and the wait ends as soon as nobody is late.
        for (int left = LONGEST_WAY; left > 0 && fault.empty() && FindLatecomer() != -1; left--)
            fault = Step();
        if (const int soldier = FindLatecomer(); fault.empty() && soldier != -1)
            fault = std::to_string(soldier) + " doesn't get to " + Tell(m_Minds[soldier].told.cell);
        return fault;
    }
    int FindLatecomer() const
    {
        for (int soldier = 0; soldier < MEMBERS; soldier++)
        {
            const CellPoint cell = Squad().Cell(soldier);
            // Somebody standing on the moving floor may have been taken away from his goal, so he
            // isn't counted as late.
            const bool isCarriedOff =
                g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z - 1) == CELL_MOVING_FLOOR;
            if (Soldier(soldier).IsInPlay() && !isCarriedOff && cell != m_Minds[soldier].told.cell)
                return soldier;
        }
        return -1;
    }
    // Where a way leads and nothing else happens. He may still be on a ladder.
    CellPoint DrawGoal(int soldier, HastyPlayer& player) const
    {
        constexpr int FAR = 3;
        const CellPoint from = Squad().Cell(soldier);
        // On a ladder he stands on no floor to search from, so the way is looked for from the
        // start in the middle of the streets.
        const CellPoint foothold = IsClimbing(Soldier(soldier).CurrentAction) ? At(14, 5) : from;
        const std::vector<bool> reach = m_pLocation->m_pRouteFinder->FindReachable(foothold);
        std::vector<CellPoint> goals;
        for (const CellPoint& floor : m_Floors)
            if (reach[PlaceOf(floor.x, floor.y, floor.z + 1)] &&
                std::abs(floor.x - from.x) + std::abs(floor.y - from.y) > FAR &&
                g_lpZoneMap->grid.GetCellType(floor.x, floor.y, floor.z) == CELL_SOLID)
                goals.push_back({floor.x, floor.y, floor.z + 1});
        // If there is no such place he is sent to where he is, and nothing is picked from an empty
        // list.
        return goals.empty() ? from : player.Pick(goals);
    }

    int m_nTurn = 0;
    int m_nWrongPlates = 0; // for how many turns
    OfEach<Mind> m_Minds;
};

TEST_F(SquadBattlesTest, LeaveNobodyStuck)
{
    PlayMany(5);
}
