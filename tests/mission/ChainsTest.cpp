/*
 * Plays chains of missions from start to end with an automatic player and checks that each place
 * can be left and leads to the expected next mission. ListChains picks the chains by environment
 * variables, Begin starts the first mission, and Play then alternates between PlayPart and
 * GoOnToNextPlace. On each change of zone the squad's belongings are compared and LookAround
 * checks that everybody is there and the exits can be reached. Wins plays a chain with a
 * vulnerable squad instead and only reports whether it was won.
 */
#include "campaign/CityMissions.h"
#include "campaign/LevelType.h"
#include "map/SearchMarks.h"
#include "map/ZoneMap.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/location/Exits.h"
#include "support/PlayerHost.h"

#include <cstdlib>

// Missions that lead into one another, below the city and far away, each through all zones that are on the
// way. Two short chains every time; LONG_MISSIONS=1 plays all of them, also with people who can be hurt,
// CHAIN=53 those with that mission, from there on if it lies behind a portal, SEED=2 in other places, SQUAD=2
// with so many soldiers.
namespace
{

struct Chain
{
    std::vector<int> missions; // in the order in which the squad comes there
    int levelType;             // of the first
    bool isShort = false;
    // 0 stands for no portal. In the table of chains a portal lies behind the second mission.
    int behindPortal = 0; // the kind of place, if there is a portal
};

class ChainsTest : public PlayerHost
{
protected:
    // The switch is global and outlives the fixture. Each test gets a new fixture and so begins
    // with true, and the test with people who can be hurt turns it off itself.
    ChainsTest() { g_DebugChoice.squadUnhurt = true; }

    // Whole lists of these are compared before and after a change of zone, so one missing soldier,
    // item or round is enough to fail.
    struct Belongings
    {
        int health = 0, items = 0, rounds = 0;
        bool operator==(const Belongings&) const = default;
    };
    // Of all who live, by their places in the squad.
    std::vector<Belongings> ListBelongings() const
    {
        // Health comes first, with one entry for each living soldier, and the items then find
        // their entry by the owner's index. Owners below 0 or past the end are passed over, which
        // keeps the index in range.
        std::vector<Belongings> squad;
        for (const SoldierRecord& soldier : Squad().Soldiers())
            if (IsPlayersSoldier(soldier.SoldierKind) && !soldier.Dead)
                squad.push_back({.health = soldier.Health});
        for (const ItemRecord& item : g_lpWorldItems->m_Items)
            if (item.ItemState == ITEM_CARRIED && item.OwnerSoldier >= 0 &&
                item.OwnerSoldier < std::ssize(squad))
            {
                squad[item.OwnerSoldier].items++;
                squad[item.OwnerSoldier].rounds += item.Rounds;
            }
        return squad;
    }
    // What opens ways, if there is any. Force fields fall for something that is done elsewhere.
    bool CanOpenSomething() const
    {
        // One force field is enough, wherever it is, but a switch counts only while it is up and
        // within the squad's reach.
        if (std::ranges::count(g_lpDoors->m_Records, FORCE_FIELD, &DoorRecord::kind) != 0)
            return true;
        const std::span<const MapCell> cells = m_pLocation->m_pZoneMap->grid.Cells();
        for (int i = 0; i < MAP_CELLS; i++)
            if (cells[i].type == CELL_SWITCH_UP && m_pLocation->CanSquadReach(CellOfPlace(i)))
                return true;
        return false;
    }
    // Whoever comes into a zone is not alone, and finds all ways out of it.
    void LookAround() const
    {
        SCOPED_TRACE("zone " + std::to_string(m_pLevel->m_nZone) + ", " + m_pLevel->Zone().mapName);
        for (const SoldierRecord& soldier : Squad().Soldiers())
            EXPECT_TRUE(!IsPlayersSoldier(soldier.SoldierKind) || soldier.IsInPlay())
                << soldier.ShortName << " was left behind";
        // A deployment point counts only if the map finds the same exit at its cell and the squad
        // can get there.
        const auto leadsOut = [this](const DeploymentPoint& point)
        {
            const CellPoint cell{point.x, point.y, point.level};
            return FindExit(m_pLocation->m_pZoneMap->grid, cell) == point.kind &&
                   m_pLocation->CanSquadReach(cell);
        };
        // An entry of -1 names no exit. While there is still something to open, an exit that
        // cannot be reached yet is accepted.
        for (const int exit : m_pLevel->Zone().exitCodes)
            EXPECT_TRUE(exit == -1 || CanOpenSomething() ||
                        std::ranges::any_of(m_pLocation->m_pZoneMap->deployment.OfKind(exit), leadsOut))
                << "no way to exit " << exit;
        for (const ItemRecord& item : g_lpWorldItems->m_Items)
        {
            const bool isWanted = item.ItemState == ITEM_LYING && item.Zone == m_pLevel->m_nZone &&
                                  item.ItemClass == ITEM_OF_MISSION;
            // The item's cell is one level below that of whoever fetches it: for an item at level
            // 4, the way to level 5 is looked for.
            EXPECT_TRUE(!isWanted || m_pLocation->CanSquadReach({item.cell.x, item.cell.y, item.cell.z + 1}))
                << "nobody gets to item " << item.ItemId;
        }
    }

    // One mission, until the squad leaves its place.
    TickResult PlayPart(int longest)
    {
        // The result is TICK_GOES_ON only if the turns ran out. Their number stays in m_nTurns,
        // from which Play reports the time.
        CarefulPlayer player(*m_pLocation, *m_pNetwork, HALF_A_SECOND);
        TickResult result = TICK_GOES_ON;
        for (m_nTurns = 0; m_nTurns < longest && result == TICK_GOES_ON; m_nTurns++)
        {
            player.Think();
            const int zone = m_pLevel->m_nZone;
            // Zone and belongings are noted before the turn, because Pass may change both.
            const std::vector<Belongings> before = ListBelongings();
            result = Pass();
            if (m_pLevel->m_nZone == zone)
                continue;
            if (m_bAll)
                std::printf("   zone %d after %4d s\n", m_pLevel->m_nZone, m_nTurns / 20);
            EXPECT_TRUE(ListBelongings() == before)
                << "something was lost on the way to " << m_pLevel->m_nZone;
            LookAround();
        }
        return result;
    }

    void Begin(const Chain& chain, uint32_t seed)
    {
        std::vector<int> squad{0, 1, 2, 3};
        // SQUAD is held between 2 and 4: 9 gives four soldiers, and a word, which atoi reads as 0,
        // gives two. Fewer would not do, since Play changes the health of soldier 1.
        if (const char* const size = std::getenv("SQUAD"))
            squad.resize(std::clamp(std::atoi(size), 2, 4));
        const CityMission job{
            .m_nX = 20, .m_nY = 15, .m_nMission = chain.missions.front(), .m_nLocationKind = chain.levelType};
        // Only level types within the city's range come with a job, and all others start without
        // one.
        const bool isInCity = chain.levelType >= LEVEL_UPTOWN_RESIDENTIAL && chain.levelType <= LEVEL_DOCKS;
        Start({.mission = chain.missions.front(),
            .levelType = chain.levelType,
            .seed = seed,
            .squad = squad,
            .stage = 3,
            .hasBrood = true,
            .job = isInCity ? &job : nullptr});
        // Each entry gets the same kind of place, so it does not matter which of them is used.
        m_pGame->m_FollowUps.fill(chain.behindPortal);
    }
    static uint32_t FirstSeed()
    {
        const char* const seed = std::getenv("SEED");
        return seed ? static_cast<uint32_t>(std::atoi(seed)) : 1;
    }

    void Play(const Chain& chain)
    {
        // Only the first place is started here. A fatal check below ends this chain alone, and the
        // caller goes on with the next.
        Begin(chain, FirstSeed());
        for (size_t part = 0; part < chain.missions.size(); part++)
        {
            const int mission = chain.missions[part];
            SCOPED_TRACE(testing::Message() << "mission " << mission << " in " << m_pLevel->m_nLevelType);
            ASSERT_EQ(m_pGame->m_nMission, mission);
            // Health below the maximum, 75 of 100 for example, makes it show in the comparison if
            // a change of zone fills it up again.
            Soldier(1).Health = Soldier(1).MaxHealth * 3 / 4;
            // PlayPart looks around only after a change of zone, so the zone in which a place
            // begins is looked at here.
            LookAround();
            const TickResult result = PlayPart(LONGEST);
            if (m_bAll)
                std::printf("%2d in %2d: %s after %3d s in zone %d\n", mission, m_pLevel->m_nLevelType,
                    result == TICK_GOES_ON ? "OPEN"
                    : m_pGame->m_bSuccess  ? "won "
                                           : "LOST",
                    m_nTurns / 20, m_pLevel->m_nZone);
            std::fflush(stdout);
            ASSERT_TRUE(m_pGame->m_bSuccess);
            // For 46 and 47 the first has to end with TICK_NEXT_LOCATION and the second with
            // TICK_OVER.
            const bool isLast = part + 1 == chain.missions.size();
            ASSERT_EQ(result, isLast ? TICK_OVER : TICK_NEXT_LOCATION);
            if (!isLast)
                GoOnToNextPlace();
        }
    }

    // By people who can be hurt, with what a campaign has given them by then.
    bool Wins(const Chain& chain, uint32_t seed)
    {
        Begin(chain, seed);
        for (int member = 0; member < 4; member++)
            MakeVeteran(member);
        // Seeded after the preparations, so that random numbers drawn by them do not shift those
        // of the play.
        SeedGameRand(seed);
        const TickResult result = PlayThrough(HALF_A_SECOND, LONGEST);
        // If the turns ran out, the chain counts as not won, whatever the game's flag says.
        const bool hasWon = result != TICK_GOES_ON && m_pGame->m_bSuccess;
        std::printf("%2d, seed %u: %s after %4d s, at last %d in %d zone %d, %d fallen\n",
            chain.missions.front(), seed,
            hasWon                   ? "won "
            : result == TICK_GOES_ON ? "OPEN"
                                     : "LOST",
            m_nTurns / 20, m_pGame->m_nMission, m_pLevel->m_nLevelType, m_pLevel->m_nZone, CountFallen());
        std::fflush(stdout);
        return hasWon;
    }

    std::vector<Chain> ListChains() const;

    // Counted in turns, 20 to a second, which is why the reports divide by 20.
    static constexpr int HALF_A_SECOND = 10;
    static constexpr int LONGEST = 60000; // 50 minutes: monasteries have many halls, and new guards
    // Only the presence of the variable counts, so LONG_MISSIONS=0 plays them all too.
    const bool m_bAll = std::getenv("LONG_MISSIONS") != nullptr;
};

std::vector<Chain> ChainsTest::ListChains() const
{
    constexpr int STREETS = 7;
    std::vector<Chain> chosen;
    const Chain chains[] = {
        {{46, 47}, STREETS, true},
        {{48, 50}, STREETS},
        {{54, 56}, STREETS},
        {{51, 53, 37, 65}, STREETS, false, LEVEL_MAYA},
        {{51, 53, 39, 39}, STREETS, false, LEVEL_MONASTERY},
        {{51, 53, 38, 38, 65}, STREETS, false, LEVEL_SOUTH_ICE},
        {{64}, LEVEL_MIND, true},
    };
    const char* const asked = std::getenv("CHAIN");
    // A copy, because missions may be cut from it below.
    for (Chain chain : chains)
    {
        // Without CHAIN the search is for -1, which is in no chain, and the choice then rests on
        // m_bAll and isShort.
        const auto first = std::ranges::find(chain.missions, asked ? std::atoi(asked) : -1);
        if (asked ? first == chain.missions.end() : !m_bAll && !chain.isShort)
            continue;
        constexpr int BEFORE_PORTAL = 2;
        // CHAIN=37 is found at index 2, behind the portal, so 51 and 53 are cut, and {37, 65}
        // begins in LEVEL_MAYA. CHAIN=53 is at index 1 and leaves the chain whole.
        if (asked && chain.behindPortal != 0 && first - chain.missions.begin() >= BEFORE_PORTAL)
        {
            chain.missions.erase(chain.missions.begin(), first);
            chain.levelType = chain.behindPortal;
        }
        chosen.push_back(chain);
    }
    return chosen;
}

TEST_F(ChainsTest, LeadToTheirEnd)
{
    for (const Chain& chain : ListChains())
        Play(chain);
}

TEST_F(ChainsTest, AreWonByPeopleWhoCanBeHurt)
{
    if (!m_bAll)
        GTEST_SKIP() << "LONG_MISSIONS=1 plays them";
    constexpr int TRIES = 4;
    g_DebugChoice.squadUnhurt = false;
    for (const Chain& chain : ListChains())
    {
        int won = 0;
        // SEED=5 tries 5, 6, 7 and 8, and two wins out of these four are enough.
        for (uint32_t seed = FirstSeed(); seed < FirstSeed() + TRIES; seed++)
            won += Wins(chain, seed);
        EXPECT_GE(2 * won, TRIES) << "from mission " << chain.missions.front();
    }
}

} // namespace
