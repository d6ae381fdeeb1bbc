/*
 * Walks a squad through the linked zones of several missions and checks in each that the soldiers
 * stand well and that monsters are there. Explore goes depth first: it looks around, takes a link
 * with Go, explores from there and returns if a link leads back. A second test uses the same Go to
 * visit a Tetrarch twice and watches the force fields of the first zone. The fixture starts no
 * level itself; each test calls Start once the campaign is in place.
 */
#include "campaign/Campaign.h"
#include "campaign/LevelType.h"
#include "campaign/MissionNumber.h"
#include "map/ZoneMap.h"
#include "mission/level/DoorTable.h"
#include "services/TweakFile.h"
#include "support/CreatureHost.h"

#include <cstdlib>
#include <set>

// Whether a squad gets through sewers and all parts of the brood's nests, and meets somebody there.
class NestsTest : public CreatureHost
{
protected:
    NestsTest()
    {
        LoadTweakFile();
        g_lpCampaign = &m_Campaign;
    }
    ~NestsTest() override
    {
        // The level ends while the campaign pointer is still set, and the pointer is cleared
        // before m_Campaign, which it points to, is destroyed.
        End();
        g_lpCampaign = nullptr;
        g_Tweak = {};
    }

    void LookAround()
    {
        const ZoneRecord& zone = m_pLevel->Zone();
        SCOPED_TRACE("zone " + std::to_string(m_pLevel->m_nZone) + ", " + zone.mapName);
        std::set<std::pair<int, int>> cells;
        for (int soldier = 0; soldier < 4; soldier++)
        {
            const CellPoint& cell = Squad().Cell(soldier);
            EXPECT_TRUE(Squad().Soldiers()[soldier].Present);
            EXPECT_TRUE(m_pLocation->m_pZoneMap->grid.IsCellWalkable(cell.x, cell.y, cell.z))
                << "soldier " << soldier << " at " << cell.x << ", " << cell.y << ", " << cell.z;
            // The level is left out, so two soldiers one above the other count as one place too.
            cells.emplace(cell.x, cell.y);
            const CellPoint& first = Squad().Cell(0);
            // The larger of the two distances counts: 3 cells across and 5 down pass, 6 across and
            // 0 down do not.
            EXPECT_LE(std::max(std::abs(cell.x - first.x), std::abs(cell.y - first.y)), 5)
                << "soldier " << soldier << " is alone";
        }
        EXPECT_EQ(cells.size(), 4u) << "two soldiers in one place";

        int groups = 0;
        bool hasTetrarch = false;
        for (const MonsterGroup& group : Creatures().m_Groups)
        {
            if (group.Type == -1 || group.Type == MONSTER_CIVILIAN)
                continue;
            groups++;
            hasTetrarch |= group.Type == MONSTER_TETRARCH;
        }
        EXPECT_GT(groups, 0) << "nobody is there";
        // Compared both ways: a Tetrarch in a zone whose record has none fails as well.
        EXPECT_EQ(hasTetrarch, zone.hasTetrarch);
        if (std::getenv("SHOWCASE"))
            std::printf("%s: %d groups\n", zone.mapName.c_str(), groups);
        EXPECT_EQ(Run(20), TICK_GOES_ON);
        m_Hashes.clear();
        m_Frames.clear();
    }

    void Go(int link)
    {
        const ZoneRecord& zone = m_pLevel->Zone();
        // Read before ChangeZone, while the current zone is still the one being left.
        const int code = zone.exitCodes[link];
        for (SoldierRecord& soldier : Squad().Soldiers())
        {
            soldier.SavedPosX = 0; // all have walked out
            soldier.ZoneAtCreation = zone.links[link];
        }
        ASSERT_TRUE(ChangeZone(link, code));
    }

    // Into each zone once, and back where a way leads back.
    void Explore()
    {
        // Kept in a local, because the current zone changes with each Go and with the calls
        // further down.
        const int here = m_pLevel->m_nZone;
        m_Seen.insert(here);
        LookAround();
        for (int link = 0; link < ZONE_LINKS; link++)
        {
            const int zone = m_pLevel->m_Zones[here].links[link];
            if (zone == -1 || m_Seen.contains(zone))
                continue;
            Go(link);
            Explore();
            // Asked anew, since the exploring may have ended in a deeper zone that has no way
            // back.
            const ZoneRecord& there = m_pLevel->Zone();
            const auto back = std::ranges::find(there.links, here);
            // The squad cannot return to try the other links of this zone, so the caller looks for
            // a way from wherever it now stands.
            if (back == there.links.end())
                return;
            Go(static_cast<int>(back - there.links.begin()));
        }
    }

    CCampaign m_Campaign;
    std::set<int> m_Seen;
};

TEST_F(NestsTest, SquadsGetEverywhere)
{
    constexpr struct
    {
        // The last number is how many zones must be seen: {50, 20, 5} is mission 50 on level type
        // 20 with five zones.
        int mission, levelType, zones;
    } CASES[] = {{26, 16, 1}, {40, 16, 1}, {47, 18, 1}, {50, 20, 5}, {53, 21, 5}, {56, 22, 5}, {64, 25, 3}};
    for (const auto& [mission, levelType, zones] : CASES)
    {
        SCOPED_TRACE(testing::Message() << "mission " << mission);
        // Zones seen in one mission would be skipped in the next, and the count could still come
        // out right.
        m_Seen.clear();
        Start({.mission = mission, .levelType = levelType, .stage = 3, .hasBrood = true});
        Explore();
        EXPECT_EQ(static_cast<int>(m_Seen.size()), zones);
    }
}

// Its portal is shielded as long as the Tetrarch lives.
TEST_F(NestsTest, TheDeathOfATetrarchOpensThePortal)
{
    constexpr int TURNS_TO_FADE = 130;
    const auto stands = [](const DoorRecord& field)
    {
        // A field stands as long as the map cell at its position is not empty; its record alone
        // does not tell.
        return field.kind == FORCE_FIELD && g_lpZoneMap->grid.GetCellType(CellOf(field.at.x),
                                                CellOf(field.at.y), TruncatedLevel(field.at.z)) != CELL_EMPTY;
    };
    Start({.mission = MISSION_PORTAL_HIVE, .levelType = LEVEL_PORTAL_HIVE, .stage = 6, .hasBrood = true});
    const ZoneRecord& first = m_pLevel->m_Zones[0];
    const auto way = std::ranges::find_if(
        first.links, [this](int zone) { return zone != -1 && m_pLevel->m_Zones[zone].hasTetrarch; });
    // The round without a kill comes first and shows that a visit and the waiting alone leave the
    // portal shielded.
    for (const bool isKilled : {false, true})
    {
        SCOPED_TRACE(isKilled);
        Go(static_cast<int>(way - first.links.begin()));
        for (MonsterGroup& group : Creatures().m_Groups)
            if (group.Type == MONSTER_TETRARCH && isKilled)
            {
                CMonster::ActivateGroup(group);
                Creatures().TakeDamage(group.Members.front().Record, 10000, 0, -1);
            }
        Run(5);
        // Back to the first zone, whose doors are the ones to be looked at.
        Go(0);
        Run(TURNS_TO_FADE);
        EXPECT_EQ(std::ranges::any_of(g_lpDoors->m_Records, stands), !isKilled);
    }
}
