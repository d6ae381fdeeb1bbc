/*
 * Plays street scenes with the interface attached, keeps pictures of them and checks how people,
 * monsters, cars, fixtures and lamps behave. A scene starts from a generated level or a small map
 * made of rows, is entered with the interface, runs for some turns and is left again before the
 * next one starts. The camera is set by hand before a picture, and a turn is run to draw it.
 */
#include "devices/DirectInput.h"
#include "interface/InGameInterface.h"
#include "mission/creatures/Civilian.h"
#include "mission/level/Cars.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/Explosions.h"
#include "support/CreatureHost.h"
#include "support/Showcase.h"

#include <map>
#include <set>

// What a player sees of the people when cultists come down the street.
class StreetLifeTest : public CreatureHost
{
protected:
    ~StreetLifeTest() override { End(); }

    // Puts the sprite in the middle of the 640 by 480 screen and runs one turn so that the view is
    // drawn from there. Each picture thus moves the mission on by a turn. The position is read
    // before that turn, so a running creature may be a little off the middle.
    void KeepPictureOf(int sprite, const std::string& name)
    {
        const ScreenPoint middle = WorldToPlayfield(g_lpSprite->GetPosition(sprite));
        m_Interface.m_Camera.m_fViewX = static_cast<float>(middle.x - 320);
        m_Interface.m_Camera.m_fViewY = static_cast<float>(middle.y - 240);
        Run(1);
        KeepPicture(name, BackBuffer());
    }

    CDirectInput m_Input;
    CInGameInterface m_Interface;
};

TEST_F(StreetLifeTest, ACrowdRunsAndCowers)
{
    constexpr int CROWD = 14;
    constexpr uint32_t STREET = 3; // with enough to hide behind
    Start({.mission = 0, .levelType = 5, .seed = STREET, .hour = 19}, &m_Interface);
    m_Interface.EnterLocation();
    Run(5);
    const CellPoint squad = Squad().Cell(0);
    std::vector<int> crowd;
    for (int i = 0; i < CROWD; i++)
        crowd.push_back(AddCivilian({squad.x + 1, squad.y - 1, squad.z}, CIVILIAN_UNARMED));
    Run(20);
    KeepPictureOf(Soldier().hSprite, "people");
    // From both ends, whichever way the street runs.
    for (const auto& [dx, dy] : {std::pair{0, -12}, {0, 12}, {-12, 0}, {12, 0}})
        AddCultists({squad.x + dx, squad.y + dy, squad.z}, 2);

    // This gathers everyone who has hidden at any time, so someone who hides twice counts once,
    // while the number below is the most hiding at one moment.
    std::set<int> hidden;
    size_t most = 0;
    for (int turn = 0; turn < 600; turn++)
    {
        Run(1);
        for (SoldierRecord& soldier : Squad().Soldiers())
            soldier.Health = soldier.MaxHealth; // they only watch
        std::vector<int> hiding;
        for (const int person : crowd)
            if (Creature(person).InUse && Creature(person).CurrentAction == CIVILIAN_HIDES)
                hiding.push_back(person);
        hidden.insert(hiding.begin(), hiding.end());
        // With >= a later moment with as many people is pictured again under the same name. The
        // picture runs a turn of its own, so the scene lasts longer than 600 turns.
        if (!hiding.empty() && hiding.size() >= most)
        {
            most = hiding.size();
            KeepPictureOf(Creature(hiding.front()).hSprite, "people-cower");
        }
    }
    EXPECT_GE(hidden.size(), 3u);
    KeepPictureOf(Soldier().hSprite, "fight-in-the-street");
    m_Interface.LeaveLocation();
}

// From the side, in the middle of the street: how each kind comes, strikes and falls.
TEST_F(StreetLifeTest, TheBroodComesStrikesAndFalls)
{
    struct Kind
    {
        const char* name;
        int type;
        int variant;
    };
    constexpr Kind KINDS[] = {{"initiates", MONSTER_INITIATE, -1}, {"satyr", MONSTER_SATYR, -1},
        {"kindred-claw", MONSTER_KINDRED, 0}, {"kindred-gun", MONSTER_KINDRED, 1},
        {"kindred-tail", MONSTER_KINDRED, 2}, {"spawn-mortar", MONSTER_SPAWN, 0},
        {"spawn-guns", MONSTER_SPAWN, 1}, {"spawn-claws", MONSTER_SPAWN, 2},
        {"titan-rockets", MONSTER_TITAN, 0}, {"titan-guns", MONSTER_TITAN, 1},
        {"titan-fists", MONSTER_TITAN, 2}};
    constexpr int LONGEST = 600;
    // The choice is global and outlives this test, so it is set back after the loop to keep it
    // from the tests that follow.
    g_DebugChoice.squadUnhurt = true;
    for (const auto& [name, type, variant] : KINDS)
    {
        SCOPED_TRACE(name);
        StartOnMap(MapRows(20, "E..................."), {.squad = {0}}, &m_Interface);
        m_Interface.EnterLocation();
        Run(1);
        Put(0, At(10, 14));
        Soldier().AutoUse = 0;
        const std::vector<int> group = AddGroup(
            At(10, 4), {.type = type, .count = 1, .behaviour = BEHAVIOUR_STAY, .forcedVariant = variant});
        ASSERT_EQ(group.size(), 1);
        MonsterRecord& creature = Creature(group.front());
        // A reference and not a copy, so that each use below sees the sprite the record holds at
        // that moment.
        const int32_t& sprite = creature.hSprite; // Satyrs have two
        creature.TargetCreature = Soldier().hSprite;
        creature.TargetKind = CREATURE_TARGET_ATTACKER;
        creature.AttackMoveTimer = LONGEST; // Initiates forget those who stand still
        // Waiting for a state instead of a fixed turn suits slow and quick kinds alike. LONGEST
        // ends the wait if the state never comes, and the expectation then fails.
        EXPECT_TRUE(RunUntil(
            [&] { return creature.MovingAnimation && creature.route.State != ROUTE_EMPTY; }, LONGEST));
        Run(8);
        KeepPictureOf(sprite, std::string(name) + "-1-comes");
        EXPECT_TRUE(RunUntil([&] { return creature.FiringAnimation != 0; }, LONGEST));
        Run(9);
        KeepPictureOf(sprite, std::string(name) + "-2-strikes");
        TakeHit({.slot = sprite, .damage = 5000, .attacker = 0});
        Run(18);
        KeepPicture(std::string(name) + "-3-falls", BackBuffer()); // of whom nothing may be left
        EXPECT_FALSE(creature.InUse);
        m_Interface.LeaveLocation();
    }
    g_DebugChoice = {};
}

// The squad arrives beside a car, a hydrant and things that move.
TEST_F(StreetLifeTest, EveryStreetHasSomethingToSee)
{
    for (int levelType = LEVEL_UPTOWN_RESIDENTIAL; levelType <= LEVEL_SLUM_RESIDENTIAL; levelType++)
        for (const int hour : {12, 0})
        {
            Start({.mission = 0, .levelType = levelType, .hour = hour}, &m_Interface);
            m_Interface.EnterLocation();
            Run(40);
            KeepPictureOf(
                Soldier().hSprite, "street-" + std::to_string(levelType) + (hour ? "-day" : "-night"));
            // A class that was not met reads as 0 from the map, so its expectation fails with that
            // count. Fixtures are told by their kind and share one key whatever their class.
            std::map<int, int> seen;
            for (int slot = 0; slot < SPRITE_SLOTS; slot++)
                if (const SpriteSlot& sprite = m_pSprites->Slot(slot); sprite.inUse && sprite.drawn)
                    seen[sprite.kind == SPRITE_FIXTURE ? EVENT_CLASS_FIXTURE : sprite.spriteClass]++;
            EXPECT_GE(seen[EVENT_CLASS_CAR], 1) << levelType;
            EXPECT_GE(seen[EVENT_CLASS_HYDRANT], 1) << levelType;
            EXPECT_GE(seen[EVENT_CLASS_FIXTURE], 3) << levelType;
            EXPECT_LE(g_lpCars->m_Cars.size(), 30) << levelType;
            m_Interface.LeaveLocation();
        }
}

TEST_F(StreetLifeTest, ATrainPassesBehindWhoeverStandsBeforeIt)
{
    constexpr int TRAIN_ALONG_X = 81, TRACK = 4;
    // The train's object has to be known before StartOnMap sets up the map. It goes into row 4 and
    // the soldier into row 5, so the train passes directly behind him.
    m_Furnish = [](SmallMap& map) {
        Mark(map, {At(18, TRACK).x, At(18, TRACK).y, SmallMap::GROUND - 1}, TRAIN_ALONG_X);
    };
    StartOnMap(MapRows(10, "E..................."), {.squad = {0}}, &m_Interface);
    m_Interface.EnterLocation();
    Put(0, At(8, TRACK + 1));
    Post(COMMAND_SELECT_GROUP, {0xF, 0});
    Run(1);
    // With the soldier at 320, 240, the pixel read lies 58 rows above him, where his health bar is
    // expected. A train drawn over the bar would change its colour. The pixel is returned by
    // value, so the second picture cannot alter the first reading.
    const auto healthBar = [&](const char* name)
    {
        KeepPictureOf(Soldier().hSprite, name);
        return *BackBuffer().At(320, 182);
    };
    const uint16_t alone = healthBar("train-comes");
    Run(22);
    EXPECT_EQ(healthBar("train-passes"), alone);
    m_Interface.LeaveLocation();
}

TEST_F(StreetLifeTest, ACarBurstsAndBurnsOut)
{
    Start({.mission = 0, .levelType = LEVEL_UPTOWN_RESIDENTIAL, .hour = 20}, &m_Interface);
    m_Interface.EnterLocation();
    Run(5);
    // The nearest to the squad.
    const CellPoint squad = Squad().Cell(0);
    const auto distance = [&squad](const auto& car)
    { return std::abs(car->Middle().x - squad.x) + std::abs(car->Middle().y - squad.y); };
    CCar& car = **std::ranges::min_element(g_lpCars->m_Cars, {}, distance);
    const int first = car.FirstSprite();
    const WorldPoint at = g_lpSprite->GetPosition(first);
    // KeepPictureOf needs a sprite, so a marker is put at the place noted before the hit. All
    // pictures then show the same spot, whatever becomes of the car's own sprites.
    const auto keep = [&](const std::string& name)
    {
        const int marker = m_pSprites->CreateSprite({.position = at}, {});
        KeepPictureOf(marker, name);
        m_pSprites->RemoveSprite(marker);
    };
    keep("car-1-whole");
    TakeHit({.slot = first, .damage = 1000});
    int turn = 0;
    for (const int until : {3, 6, 12, 40, 200, 420})
    {
        // The list holds turn totals, so only the difference is run: 3, 3, 6, 28, 160 and 220. The
        // turn that each picture adds is not counted here.
        Run(until - turn);
        turn = until;
        // Adding 1000 and cutting off the first digit pads to three places, 3 becoming 003, so the
        // names sort in order.
        keep("car-2-turn" + std::to_string(1000 + until).substr(1));
    }
    EXPECT_EQ(car.m_State, CCar::BurntOut);

    // The nearest hydrant.
    int hydrant = -1, nearest = WORLD_SIZE;
    for (int slot = 0; slot < SPRITE_SLOTS; slot++)
        if (const SpriteSlot& sprite = m_pSprites->Slot(slot);
            sprite.inUse && sprite.spriteClass == EVENT_CLASS_HYDRANT &&
            DistanceBetweenPoints(sprite.x, sprite.y, at.x, at.y) < nearest)
        {
            hydrant = slot;
            nearest = DistanceBetweenPoints(sprite.x, sprite.y, at.x, at.y);
        }
    ASSERT_NE(hydrant, -1);
    const int marker = m_pSprites->CreateSprite({.position = g_lpSprite->GetPosition(hydrant)}, {});
    KeepPictureOf(marker, "hydrant-whole");
    TakeHit({.slot = hydrant});
    Run(5);
    KeepPictureOf(marker, "hydrant");
    m_Interface.LeaveLocation();
}

TEST_F(StreetLifeTest, BurstsAreTheSameForEverybody)
{
    // Plays the same scene with or without a view and returns a copy of its turn hashes. Both
    // plays must run the same number of turns, so a picture, which costs a turn, may not be taken
    // for one of them alone.
    const auto play = [this](TurnView* view)
    {
        Start({.mission = 0, .levelType = LEVEL_MIDTOWN_RESIDENTIAL, .hour = 22}, view);
        if (view)
            m_Interface.EnterLocation();
        Run(10);
        for (int slot = 0; slot < SPRITE_SLOTS; slot++)
            if (m_pSprites->Slot(slot).inUse && m_pSprites->Slot(slot).spriteClass == EVENT_CLASS_HYDRANT)
                TakeHit({.slot = slot});
        // Turns run while this list is being walked, which holds only as long as a turn neither
        // adds cars to it nor takes them out.
        for (const auto& car : g_lpCars->m_Cars)
        {
            car->Destroy();
            Run(20);
        }
        Run(400);
        if (view)
            m_Interface.LeaveLocation();
        return m_Hashes;
    };
    const std::vector<TurnHashes> seen = play(&m_Interface);
    const std::vector<TurnHashes> unseen = play(nullptr);
    ASSERT_EQ(seen.size(), unseen.size());
    // Stopping at the first difference names the turn and the part where the two plays separate,
    // and not all that follows from it.
    for (size_t turn = 0; turn < seen.size(); turn++)
        for (size_t part = 0; part < TurnHashes::PARTS.size(); part++)
            ASSERT_EQ(seen[turn].parts[part], unseen[turn].parts[part])
                << turn << ' ' << TurnHashes::PARTS[part];
}

// Lamps that blink draw a part of the map anew, but what lies around it must not grow darker.
TEST_F(StreetLifeTest, MarksStayAsTheyAreBesideBlinkingLamps)
{
    Start({.mission = 0, .levelType = LEVEL_MIDTOWN_RESIDENTIAL, .hour = 0}, &m_Interface);
    m_Interface.EnterLocation();
    const WorldPoint at = FloorCentre(Squad().Cell(0));
    g_lpExplosions->Spawn({.at = at, .type = 10, .scorch = true});
    Run(100);
    // Copies the 200 by 200 pixels around the burst from the playfield's own picture. Each row is
    // read in one run from its first pixel, so the whole square must lie inside that picture.
    const auto picture = [&]
    {
        constexpr int AROUND = 100;
        const ScreenPoint middle = WorldToPlayfield(at);
        std::vector<uint16_t> pixels;
        for (int y = middle.y - AROUND; y < middle.y + AROUND; y++)
        {
            const uint16_t* const row = m_pLocation->m_pPlayfield->Picture().At(middle.x - AROUND, y);
            pixels.insert(pixels.end(), row, row + 2 * AROUND);
        }
        return pixels;
    };
    CPlayfield& playfield = *m_pLocation->m_pPlayfield;
    constexpr int LAMP = OBJECT_LIGHTS - 1;
    const CellPoint beside{CellOf(at.x) + 3, CellOf(at.y), TruncatedLevel(at.z) + 1};
    ASSERT_GT(playfield.BuildObjectLight(LAMP, beside, 3, 15, 8, 8), 0);
    const auto blink = [&]
    {
        for (const bool on : {true, false})
        {
            playfield.SetObjectLight(LAMP, on);
            Run(1);
        }
        return picture();
    };
    // The first blink is the measure, and not the picture before it. If redrawing laid the scorch
    // on again each time, the second copy would be darker than the first.
    const std::vector<uint16_t> once = blink();
    EXPECT_EQ(blink(), once);
    m_Interface.LeaveLocation();
}
