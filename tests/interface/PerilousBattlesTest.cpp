/*
 * Plays a battle drawn from a seed in a hall full of things that kill, carry off or shut, and
 * reports a fault when somebody who wasn't sent into them comes to harm. Play draws the hall and
 * arms the squad, then has three fights with a change of zone between them, checks after each
 * change what is open and shut, and at last sends three of the four into danger on purpose. All
 * turns of the battle go through Step, which compares the soldiers before and after. Faults travel
 * upwards as text, where an empty string means that all is well, and the first one ends the
 * battle.
 */
#include "campaign/LevelType.h"
#include "map/Sight.h"
#include "mission/level/Level.h"
#include "mission/units/UnitGeometry.h"
#include "support/SquadBattle.h"

namespace
{

// '~' rails, 'm' what a machine reaches, with its plate 'p', 'o' a portal, 'D' a gate that nothing opens and
// 'b' what lies behind it, 'f' a force field, 'P' where a pod may grow, 'x' an exit.
const MapRows HALL = {
    "~~~~~~~~~~~~~~~~~~~~~~~~~~~~",
    "............................",
    "............................",
    "....####..........oo......xx",
    "....#mm...........oO........",
    "....#mMp....E...............",
    "....####.................P..",
    ".....................#######",
    ".......f......P......Dbbbbb#",
    ".......f.............Dbbbbb#",
    ".....................#######",
    ".P.......P.....P............",
    "............................",
};

bool IsOneOf(std::string_view letters, char letter)
{
    return letters.find(letter) != std::string_view::npos;
}

} // namespace

// The same people beside all that kills, takes them away or shuts. They are sent past it, and never into it.
class PerilousBattlesTest : public SquadBattle
{
protected:
    std::string Play(uint32_t seed) override
    {
        // The turns noted in m_Fired and m_RocketFired are compared with m_nTurn, so they have to
        // start again together with it. A turn left over from an earlier battle would lie in the
        // future and count as recent.
        m_nTurn = 0;
        m_Sent = {};
        m_Fired = m_RocketFired = {};
        m_Things.clear();
        Begin(seed);
        HastyPlayer player(seed, m_Floors, m_Floors);
        // m_Floors leaves out the dangerous letters already, but it does hold the plain floor
        // around an exit, where a step too far would take somebody out of the zone.
        player.shuns = [this](const CellPoint& floor)
        { return IsOneOf("~mMoOb", LetterAt(floor)) || IsBesideExit(floor); };
        for (int soldier = 0; soldier < MEMBERS; soldier++)
            Equip(soldier, player);
        PrepareForms();

        std::string fault = Fight(player);
        for (int change = 0; change < 2 && fault.empty(); change++) // there and back
        {
            fault = LeaveZone();
            if (fault.empty())
                fault = FindChange();
            if (fault.empty())
                fault = Fight(player);
        }
        return fault.empty() ? SendIntoDanger() : fault;
    }

private:
    struct Errand
    {
        CommandType command;
        CellPoint cell;
    };

    std::string When() const
    {
        return " in turn " + std::to_string(m_nTurn) + ", zone " + std::to_string(m_pLevel->m_nZone);
    }

    // --- Before it begins.

    // With pillars in the open: whoever meets somebody there has to find a way between them.
    void DrawHall(uint32_t seed)
    {
        constexpr int MOST_PILLARS = 40;
        m_Hall.assign(HALL.begin(), HALL.end());
        // This generator turns a seed of 0 into 1, so without the one added, seeds 0 and 1 would
        // draw the same hall.
        std::minstd_rand random(seed + 1);
        // These are attempts, from 0 to 39, and not pillars: a spot that is refused isn't drawn
        // again.
        for (auto left = random() % MOST_PILLARS; left > 0; left--)
        {
            // Rows 1 to 11 and columns 1 to 26 of a hall of 13 by 28, so the neighbours looked at
            // below exist on all sides.
            const size_t row = 1 + random() % (m_Hall.size() - 2),
                         column = 1 + random() % (HALL[0].size() - 2);
            // A pillar needs a square of three by three plain cells around it. It therefore never
            // touches a wall, another pillar or anything marked by a letter, not even at a corner,
            // and one can walk around it. Row 1 never gets one, because the rails are in row 0.
            const auto isOpen = [&](size_t line) { return m_Hall[line].substr(column - 1, 3) == "..."; };
            if (isOpen(row - 1) && isOpen(row) && isOpen(row + 1))
                m_Hall[row][column] = '#';
        }
    }
    char LetterAt(const CellPoint& cell) const
    {
        // The level is left out of it, so floors and the cells above them give the same letter.
        // Outside the hall it is a blank, which matches none of the letters asked for;
        // IsBesideExit relies on that at the edges.
        const int column = cell.x - SmallMap::LEFT, row = cell.y - SmallMap::TOP;
        const bool isInHall =
            row >= 0 && row < std::ssize(m_Hall) && column >= 0 && column < std::ssize(m_Hall[row]);
        return isInHall ? m_Hall[row][column] : ' ';
    }
    CellPoint Find(char letter) const // the first one
    {
        CellPoint found;
        ForEachCell(
            [&](const CellPoint& cell, char other)
            {
                // ForEachCell can't be stopped and goes on to the last row, so a cell found
                // earlier has to be kept. An x of -1 means that there is none yet, and it stays so
                // if the letter isn't in the hall.
                if (other == letter && found.x == -1)
                    found = cell;
            });
        return found;
    }
    template <class Action> void ForEachCell(const Action& action) const
    {
        for (int row = 0; row < std::ssize(m_Hall); row++)
            for (int column = 0; column < std::ssize(m_Hall[row]); column++)
                action(At(column, row), m_Hall[row][column]);
    }
    void Furnish(SmallMap& map) const
    {
        constexpr int GATE = 0, FIELD = 2, RAILS = 81, DRILL = 90, DRIVER = 114;
        constexpr int OF_GATE = 5, OF_DRILL = 4, PLATE = 316;
        const auto deploy = [&map](const CellPoint& cell, int kind)
        {
            MapCell& point = *map.map.grid.Edit(cell.x, cell.y, cell.z);
            point.deployment = 1;
            point.kind = static_cast<uint8_t>(kind);
        };
        for (ZoneRecord& zone : m_pLevel->m_Zones)
            zone.variant = WITH_MACHINES;
        // Only the corner of the row is marked, one level down. The switch below has no case for
        // '~', so the other letters of the rails serve LetterAt and Find alone.
        Mark(map, {At(0, 0).x, At(0, 0).y, At(0, 0).z - 1}, RAILS);
        ForEachCell(
            [&](const CellPoint& cell, char letter)
            {
                switch (letter)
                {
                // The machine and its plate share the number OF_DRILL, which ties them together.
                // The gate has a number that no plate here is given, and so it stays shut.
                case 'M':
                    return Mark(map, cell, DRILL, OF_DRILL);
                case 'p':
                    return AddPlate(map, cell, OF_DRILL, PLATE);
                // The driver's cell is part of the portal too, so it falls through and becomes a
                // way out like the three cells marked 'o'.
                case 'O':
                    Mark(map, cell, DRIVER);
                    [[fallthrough]];
                case 'o':
                    return map.Set(cell.x, cell.y, cell.z - 1, CELL_WAY_OUT);
                case 'D':
                    return Mark(map, cell, GATE, OF_GATE);
                case 'f':
                    return Mark(map, cell, FIELD);
                case 'P':
                    return deploy(cell, POINT_OBJECT);
                case 'x':
                    return deploy(cell, POINT_FIRST_LINK);
                default:
                    return;
                }
            });
    }
    void Begin(uint32_t seed)
    {
        constexpr int WITH_PODS = 3;
        m_Enemies.clear();
        m_Furnish = [this](SmallMap& map) { Furnish(map); };
        // The hall has to be drawn before the start, since both the rows and the furnishing are
        // read from m_Hall.
        DrawHall(seed);
        const MapRows rows(m_Hall.begin(), m_Hall.end());
        // Both zones get the same rows, so the letters hold in whichever zone the squad is, and
        // LetterAt needn't ask which one that is.
        StartOnZones({rows, rows}, {.mission = MISSION_PORTAL_HIVE,
                                       .levelType = LEVEL_PORTAL_HIVE,
                                       .seed = seed,
                                       .stage = WITH_PODS});
        // This is the kind that Furnish gives to the points marked 'x', so the first exit of both
        // zones is found there.
        for (ZoneRecord& zone : m_pLevel->m_Zones)
            zone.exitCodes[0] = POINT_FIRST_LINK;
        SeedGameRand(seed);
        Run(2);
        m_Floors.clear();
        ForEachCell(
            [this](const CellPoint& cell, char letter)
            {
                // A floor lies one level below the cell where somebody stands on it. 'P' is left
                // out, as a pod may fill it, and 'x', as it leads away.
                if (IsOneOf(".Efp", letter))
                    m_Floors.push_back({cell.x, cell.y, cell.z - 1});
            });
    }

    // --- The battle.

    std::string Fight(HastyPlayer& player)
    {
        std::string fault;
        for (int left = 200 + 100 * player.Draw(4); left > 0 && fault.empty(); left--)
        {
            if (player.IsLucky(8))
                player.Act();
            if (player.IsLucky(2))
                Disturb(player);
            fault = Step();
        }
        return fault;
    }
    std::string Step()
    {
        OfEach<bool> wasHere, fired;
        for (int soldier = 0; soldier < MEMBERS; soldier++)
        {
            SoldierRecord& record = Soldier(soldier);
            // With full health before the turn, what is missing after it was lost in this turn
            // alone. IsHitByMate reads the strength of a single blow from it.
            record.Health = record.MaxHealth = FULL;
            wasHere[soldier] = record.IsInPlay();
            // Noted before the turn runs, so that the check further down can tell who begins to
            // fire in this turn from those who were at it already.
            fired[soldier] = Fires(soldier) || record.HasFireOrder(); // that may be near
            if (!wasHere[soldier] || !FiresFar(soldier))
                m_RocketFired[soldier] = 0; // somebody has come in its way
        }
        // After the turn the last frame must be the one of this turn, as IsSentToFireAtPlace looks
        // for orders there.
        m_Frames.clear();
        m_Hashes.clear();
        const bool goesOn = Run(1) == TICK_GOES_ON;
        m_nTurn++;
        if (m_bTraced)
            TraceCommands(m_nTurn);
        for (int soldier = 0; soldier < MEMBERS; soldier++)
        {
            if (m_bTraced)
                Trace(m_nTurn, soldier);
            if (Fires(soldier))
                m_Fired[soldier] = m_nTurn;
            if (!fired[soldier] && Fires(soldier) && Soldier(soldier).HeldWeaponClass == HELD_ROCKET &&
                !IsSentToFireAtPlace(soldier) && FiresFar(soldier))
                m_RocketFired[soldier] = m_nTurn;
            // Whoever was gone before the turn has been judged already, and whoever is sent into
            // danger is meant to come to harm.
            if (!wasHere[soldier] || m_Sent[soldier])
                continue;
            if (const std::string fault = FindHarm(soldier); !fault.empty())
                return std::to_string(soldier) + " " + fault + " at " + Tell(Squad().Cell(soldier)) + When();
        }
        // The end of the mission is told last, so that the harm that may have led to it is named
        // first.
        return goesOn ? "" : "the mission has ended" + When();
    }
    std::string FindHarm(int soldier) const
    {
        const SoldierRecord& record = Soldier(soldier);
        // Death is asked about first. Somebody dead who is no longer in play would otherwise be
        // called gone, or pass for one who has left if he fell beside an exit.
        if (record.Dead)
            return "dies";
        if (!record.IsInPlay())
            return IsBesideExit(Squad().Cell(soldier)) ? "" : "is gone";
        if (LetterAt(Squad().Cell(soldier)) == 'b')
            return "is behind the gate";
        return IsHitByMate(soldier) ? "is hit by a mate's rocket" : "";
    }
    // A rocket that flies far bursts among nobody who stands beside whoever fires it.
    bool IsHitByMate(int soldier) const
    {
        // A mate is blamed only if nobody else can be. Of those who fired in the last 20 turns,
        // one who is the victim himself, whose rocket didn't have a clear way, or who is more than
        // two cells off makes the case doubtful, and nothing is reported. Say that in turn 100
        // somebody has 440 of 500 left: 60 is more than BLAST, and a mate beside him who began to
        // fire in turn 97 is 3 turns back, so it is a hit. Had he begun in turn 90, it would be
        // none.
        constexpr int BLAST = 30, TURNS_TO_MATE = 4, TURNS_OF_FLIGHT = 20;
        if (FULL - Soldier(soldier).Health <= BLAST)
            return false;
        bool isHit = false;
        for (int mate = 0; mate < MEMBERS; mate++)
        {
            if (m_Fired[mate] == 0 || m_nTurn - m_Fired[mate] > TURNS_OF_FLIGHT)
                continue;
            if (mate == soldier || m_RocketFired[mate] == 0 || Away(mate, Soldier(soldier)) > BESIDE)
                return false; // it may have been that one's
            isHit |= m_nTurn - m_RocketFired[mate] <= TURNS_TO_MATE;
        }
        return isHit;
    }
    bool Fires(int soldier) const
    {
        constexpr int STANDING = 133, CROUCHING = 139;
        const SoldierRecord& own = Soldier(soldier);
        return own.IsInPlay() &&
               (own.CurrentSlot->Number == STANDING || own.CurrentSlot->Number == CROUCHING);
    }
    bool IsSentToFireAtPlace(int soldier) const // in this very turn
    {
        return std::ranges::any_of(ReadFrame(m_Frames.back()),
            [soldier](const CommandRecord& command)
            {
                // The orders to fire are taken as one unbroken range of types. The first operand
                // has a bit for each soldier, so 4 means soldier 2.
                return command.type >= COMMAND_FIRE_AT_POINT && command.type <= COMMAND_FIRE_AT_GROUND &&
                       (command.operands[0] >> soldier & 1) != 0;
            });
    }
    // At a creature, and nothing stops a rocket before it but the mates at his side.
    bool FiresFar(int soldier) const
    {
        constexpr int FAR = 7 * CELL_SIZE, STRAIGHT = 2, ASIDE = 60, SHOULDER = 40;
        const SpriteSlot& own = SpriteOf(soldier);
        const auto turnTo = [&](const auto& other)
        {
            // Headings go round, so the shorter way is taken: 355 and 5 differ by 350, which gives
            // 10.
            const float turn =
                std::abs(AngleBetweenSprites(Soldier(soldier).hSprite, other.hSprite) - own.heading);
            return std::min(turn, 360 - turn);
        };
        const auto isBefore = [&](const auto& other)
        { return Away(soldier, other) < FAR && turnTo(other) < ASIDE; };
        WorldPoint muzzle = g_lpSprite->GetPosition(Soldier(soldier).hSprite);
        muzzle.z += SHOULDER;
        const auto meetsWall = [&](float aside)
        {
            // Turned aside by 15 degrees, a heading near either end of the circle would leave its
            // range.
            const float heading = NormaliseHeading(own.heading + aside);
            return bool{TraceLineFromNoTarget(*g_lpZoneMap, muzzle, heading, 0, FAR, false)};
        };
        // A target may be at any distance, but none in use, dead or alive, may be within seven
        // cells and 60 degrees to either side. So whatever he aims at is itself at least that far
        // away.
        const auto isTarget = [&](const MonsterRecord& other)
        { return other.InUse && other.Alive && turnTo(other) < STRAIGHT; };
        const auto isBeast = [&](const MonsterRecord& other) { return other.InUse && isBefore(other); };
        // Mates within BESIDE don't count as being in the way, for they are the ones whose safety
        // is tested. He himself is left out by the same comparison, being at no distance from
        // himself.
        const auto isMate = [&](const SoldierRecord& mate)
        { return mate.IsInPlay() && Away(soldier, mate) > BESIDE && isBefore(mate); };
        return std::ranges::any_of(g_lpMonster->m_Records, isTarget) &&
               std::ranges::none_of(g_lpMonster->m_Records, isBeast) &&
               std::ranges::none_of(Squad().Soldiers(), isMate) &&
               std::ranges::none_of(std::array{-15.F, 0.F, 15.F}, meetsWall);
    }
    template <class Unit> int Away(int soldier, const Unit& other) const
    {
        return DistanceBetweenPoints(
            g_lpSprite->GetPosition(Soldier(soldier).hSprite), g_lpSprite->GetPosition(other.hSprite));
    }
    bool IsBesideExit(const CellPoint& cell) const
    {
        // A square of five by five cells. The exit is in columns 26 and 27 of row 3, so column 24
        // of row 5 is beside it and column 23 isn't.
        for (int x = cell.x - 2; x <= cell.x + 2; x++)
            for (int y = cell.y - 2; y <= cell.y + 2; y++)
                if (LetterAt({x, y, cell.z}) == 'x')
                    return true;
        return false;
    }

    // --- Where everybody is sent.

    // In peace, with a click now and then, until it has happened.
    std::string SendAll(const std::array<Errand, MEMBERS>& errands, const std::function<bool()>& isDone)
    {
        constexpr int LONGEST = 3000, BETWEEN_CLICKS = 100;
        KillEnemies();
        for (int turn = 0; turn < LONGEST; turn++)
        {
            // Orders are given in turns 0, 100, 200 and so on, thirty times at most.
            if (turn % BETWEEN_CLICKS == 0) // or whoever keeps a place or follows a mate goes back there
                Post(COMMAND_SELECT_FRAMED, {(1 << MEMBERS) - 1});
            for (uint16_t soldier = 0; soldier < MEMBERS && turn % BETWEEN_CLICKS == 0; soldier++)
            {
                const auto& [command, cell] = errands[soldier];
                // Whoever is in another shape has to give it up first, so that the order goes to
                // the soldier himself.
                if (Soldier(soldier).CarrierCreature != -1)
                    EndShape(soldier);
                Post(command, {static_cast<uint16_t>(1 << soldier), static_cast<uint16_t>(cell.x),
                                  static_cast<uint16_t>(cell.y), Floor(cell)});
            }
            if (const std::string fault = Step(); !fault.empty())
                return fault;
            if (isDone())
                return {};
        }
        return "somebody doesn't go where he is sent" + When();
    }
    std::string LeaveZone()
    {
        const Errand leave{COMMAND_LEAVE_BY_EXIT, Find('x')};
        // The zone is remembered by value when the errand begins, and it is done once the level
        // has another one. With two zones, the second journey leads back.
        return SendAll({leave, leave, leave, leave},
            [this, zone = m_pLevel->m_nZone] { return m_pLevel->m_nZone != zone; });
    }
    std::string SendIntoDanger()
    {
        // The fourth isn't marked, so Step goes on watching over him while the others perish, and
        // he is sent to the start, away from it all.
        m_Sent = {true, true, true, false};
        return SendAll({{{COMMAND_LEAVE_BY_FLOOR, Find('o')}, {COMMAND_MOVE, Find('~')},
                           {COMMAND_MOVE, Find('m')}, {COMMAND_MOVE, Find('E')}}},
            [this] { return !Soldier(0).IsInPlay() && Soldier(1).Dead && Soldier(2).Dead; });
    }

    // --- What the place is like when somebody comes there.

    std::string FindChange() const
    {
        std::string fault;
        const bool isNew = !m_pLevel->Zone().visited;
        ForEachCell(
            [&](const CellPoint& cell, char letter)
            {
                const int type = g_lpZoneMap->grid.GetCellType(cell.x, cell.y, cell.z);
                const bool isOpen = IsOneOf(".EPpx", letter);
                // In a zone that hasn't been visited, a pod may stand on 'P'; in one that has,
                // those cells must be free like the rest. The force field has to be solid either
                // way. If several cells are wrong, the last one is told.
                if ((isOpen && type != CELL_EMPTY && !(isNew && letter == 'P')) ||
                    (letter == 'f' && type != CELL_SOLID))
                    fault = Tell(cell) + " is " + (isOpen ? "shut" : "open") + When();
            });
        return fault;
    }

    static constexpr int WITH_MACHINES = 2; // a kind of zone
    static constexpr int FULL = 500;        // health: enough for any blow, and for nothing that crushes
    // FiresFar and IsHitByMate have to share this distance: whoever is nearer doesn't block a
    // rocket, and is the one it must not hurt.
    static constexpr int BESIDE = 2 * CELL_SIZE;
    std::vector<std::string> m_Hall;
    int m_nTurn = 0;
    OfEach<bool> m_Sent;       // into danger
    OfEach<int> m_Fired;       // when he last did
    OfEach<int> m_RocketFired; // far, and nothing has been in its way
};

TEST_F(PerilousBattlesTest, HarmNobodyUnasked)
{
    PlayMany(1);
}
