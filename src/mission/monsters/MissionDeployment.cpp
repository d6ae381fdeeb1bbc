/*
 * Creates the groups of monsters and civilians that a mission begins with. DeployMissionMonsters
 * serves fixed counts first, then team games, and otherwise runs the steps of those DEPLOYMENTS
 * rows that fit the mission and the campaign stage; a mission without a row gets random groups.
 * The steps are functions without arguments, so templates carry their counts, triggers and places,
 * and they work on the shared g_lpMonster. Groups with something to guard are first created and
 * then moved there or given a goal. Numbers and sizes come from the difficulty, the stage and
 * GameRand.
 */
#include "campaign/CitySites.h"
#include "campaign/GameState.h"
#include "campaign/LevelType.h"
#include "mission/creatures/Civilian.h"
#include "mission/level/Cars.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/ObjectTypes.h"
#include "mission/objective/Objective.h"
#include "mission/objective/Verdict.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>

namespace
{

int Difficulty()
{
    // The result indexes arrays of three entries and scales counts, so it has to stay within 0 to
    // 2 whatever is stored.
    return std::clamp(g_lpGameState->m_nDifficulty, 0, 2);
}
bool IsEarly() // only cultists are about
{
    return g_lpGameState->m_nCampaignStage < 2;
}

// The number of groups that a mission without a rule of its own begins with.
int CountGroups()
{
    // Integer division rounds the extra groups down. After six won missions the count is 10, which
    // gives 10, 12 or 15 groups by difficulty. Each level has its own ceiling, and a value outside
    // the three levels has none.
    const int count = g_lpGameState->m_nMissionsWon + 4;
    switch (g_lpGameState->m_nDifficulty)
    {
    case 0:
        return std::min(count, 12);
    case 1:
        return std::min(count + count / 4, 15);
    case 2:
        return std::min(count + count / 2, 18);
    default:
        return count;
    }
}

constexpr int MOST_GROUPS = 13; // of cultists, for one rule

// For the first two stages; tenths on the easy and on the hard level.
int AdjustGroups(int count, int hard)
{
    // The division rounds down: 4 becomes 2 on the easy level, and 5 on the hard one with 13
    // tenths. A count of 1 becomes 0 on the easy level, so the callers raise the result to at
    // least 1.
    constexpr int EASY = 6;
    return Difficulty() == 0 ? count * EASY / 10 : Difficulty() == 2 ? count * hard / 10 : count;
}
int DrawCultists()
{
    // Gives 3 on the easy level, 3 or 4 on the normal one and 3 to 5 on the hard one.
    return 3 + GameRand() % (Difficulty() + 1);
}

// --- What is guarded.

using Sprites = std::vector<int32_t>;

Sprites Markers()
{
    return Progress().markers;
}
Sprites FirstMarkers()
{
    Sprites markers = Markers();
    // Taking the smaller size means that the list is only ever shortened. Growing it would add
    // zeros, which would pass for sprite numbers.
    markers.resize(std::min<size_t>(markers.size(), 2));
    return markers;
}
Sprites Vehicles()
{
    Sprites sprites;
    for (const VehicleRecord& vehicle : Progress().vehicles)
        sprites.push_back(vehicle.sprite);
    return sprites;
}
Sprites TrackedSprites()
{
    return g_lpMonster->m_TrackedIds;
}
Sprites EverySecondEmbryo()
{
    Sprites sprites = g_lpObjective->m_Targets.Sprites();
    // Every other entry is blanked rather than removed, so 7, 8, 9 becomes 7, -1, 9.
    // FilterSpriteList drops the blanks afterwards.
    for (size_t i = 1; i < sprites.size(); i += 2)
        sprites[i] = -1;
    return sprites;
}
int FirstOf(const Sprites& sprites)
{
    // With -1 for an empty list, PlaceGroupAtSprite leaves the guards where they were created, so
    // they exist even if there is nothing to guard.
    return sprites.empty() ? -1 : sprites.front();
}

// --- What the rules are made of.

template <int COUNT> void Faithful()
{
    g_lpMonster->DeployFaithfulGroups(COUNT);
}
// They come for the squad, as soon as the mission wakes them.
template <int COUNT, int TRIGGER> void Assault()
{
    g_lpMonster->DeployAssaultGroups(COUNT, TRIGGER);
}
template <int COUNT> void AssaultOnEntry()
{
    g_lpMonster->DeployAssaultGroups(COUNT, 1, g_lpLocation->m_Deployed, DEPLOY_NEAR_SQUAD);
}
template <int COUNT, Sprites (*SPRITES)()> void GuardsOfFirst()
{
    // The list is fetched when the step runs, not when the table is built, so it holds the sprites
    // of the present mission.
    g_lpMonster->DeployGuardsAtSprite(COUNT, FirstOf(SPRITES()));
}
void StageGroups()
{
    g_lpMonster->ComposeStageGroups();
}
void StageGroupsThatWait()
{
    // DeployTargetGroup uses the same trigger for MISSION_WAIT_FOR_BROOD, so the wanted creature
    // comes on the same signal as these groups. Change both together.
    constexpr int TRIGGER = 4;
    g_lpMonster->ComposeStageGroups({}, TRIGGER);
}
template <Sprites (*SPRITES)()> void StageGroupsAt()
{
    // Thinning the list leaves out places near the squad's arrival and keeps the others apart from
    // each other.
    g_lpMonster->ComposeStageGroups(CMonster::FilterSpriteList(SPRITES()));
}
// The more dangerous, the more of them are where the squad has to go.
template <int EASY, int NORMAL, int HARD> void StageGroupsAtGoal()
{
    constexpr std::array COUNTS = {EASY, NORMAL, HARD};
    const int goal = FirstOf(Markers());
    // The parentheses matter: they make a list of so many copies of the goal, while braces would
    // make a list of two numbers. On the hard level the counts 1, 2, 3 give the goal three times.
    // FilterSpriteList must not be applied here, as it would reduce the copies to one at most.
    g_lpMonster->ComposeStageGroups(Sprites(goal == -1 ? 0 : COUNTS.at(Difficulty()), goal));
}
template <DeploymentPlace PLACE> void GroupsOf()
{
    g_lpMonster->PickGroupComposition(PLACE);
}
void People()
{
    g_lpMonster->DeployCivilians();
}

void Leader()
{
    g_lpMonster->CreateGroup(
        {.type = MONSTER_FAITHFUL, .count = 1, .variant = LED_VARIANT, .behaviourMode = 1});
}
void LeaderAndGuards()
{
    const int group = g_lpMonster->CreateGroup({.type = MONSTER_FAITHFUL,
        .count = 6,
        .behaviour = BEHAVIOUR_HOLD,
        .variant = LED_VARIANT,
        .behaviourMode = 1});
    // BEHAVIOUR_HOLD needs a goal, because GoToGoal does nothing without one. The group therefore
    // guards the cell on which its leader was placed. If there is no leader, no goal is set here.
    if (const auto cell = g_lpMonster->GetGroupLeaderCell(group))
        g_lpMonster->SetGroupGoal(group, *cell);
}
// It stays in its lair.
template <MonsterType TYPE> void Ruler()
{
    const int group = g_lpMonster->CreateGroup(
        {.type = TYPE, .count = 1, .behaviour = BEHAVIOUR_HOLD, .variant = LED_VARIANT, .behaviourMode = 1});
    if (const auto cell = g_lpMonster->GetGroupLeaderCell(group))
        g_lpMonster->SetGroupGoal(group, *cell);
}

// --- Single missions.

void Initiates()
{
    // The tally adds one group for each unit, on top of four, and each group has two to four
    // members.
    const int groups = g_lpGameState->m_BroodTallies[2] + 4;
    for (int i = 0; i < groups; i++)
        g_lpMonster->CreateGroup({.type = MONSTER_INITIATE, .count = 2 + GameRand() % 3, .behaviourMode = 1});
}

void GuardsOfGenerators()
{
    Sprites generators = CMonster::FilterSpriteList(Vehicles());
    // The list is brought to exactly two entries. If only one generator passed the filter, the
    // second entry is -1 and its guards stay where they were created; a third generator would be
    // cut off.
    generators.resize(2, -1); // the same guards come where there is room for one
    for (const int32_t generator : generators)
        g_lpMonster->DeployGuardsAtSprite(1, generator);
}

void GuardsOfLostItems()
{
    constexpr int TRIGGER = 10;
    const Sprites items = CMonster::FilterSpriteList(FirstMarkers());
    // Only the first item that passes the filter is guarded. The filter can drop both when they
    // lie near the squad's arrival, hence the check before front().
    if (!items.empty())
        g_lpMonster->DeployAssaultGroups(1, TRIGGER, CellOfSprite(items.front()), DEPLOY_BY_MISSION);
}

// At every second one that is not where the squad arrives.
void GuardsOfCars()
{
    constexpr int NEAR = 640;
    const WorldPoint squad = FloorCentre(g_lpLocation->m_Deployed);
    for (const auto& car : g_lpCars->m_Cars)
    {
        const WorldPoint at = FloorCentre(car->Middle());
        // The distance is tested first, so a car near the squad uses up no random draw. The others
        // have an even chance of guards.
        if (DistanceBetweenPoints(at, squad) > NEAR && GameRand() % 2 == 1)
            g_lpMonster->DeployAssaultGroups(1, 0,
                CPlayerCharacter::FindNearbyStandingCell(
                    car->Middle(), [](const CellPoint& /*cell*/) { return true; }),
                DEPLOY_FAR_AWAY, RESPAWN_NEVER);
    }
}

void GuardsOfVan()
{
    // Both groups go to the same vehicle. There is room because PlaceGroupAtCell looks for a
    // standing cell for each member.
    for (int i = 0; i < 2; i++)
        g_lpMonster->PlaceGroupAtSprite(
            g_lpMonster->CreateGroup(
                {.type = MONSTER_FAITHFUL, .count = 3, .behaviour = BEHAVIOUR_HOLD, .behaviourMode = 1}),
            FirstOf(Vehicles()));
}

void GuardsOfConvoy()
{
    constexpr size_t MOST = 4;
    const Sprites trucks = CMonster::FilterSpriteList(TrackedSprites());
    // The filter has already dropped trucks that stand close together, so at most four separate
    // places get guards, one group of three each.
    for (size_t i = 0; i < std::min(trucks.size(), MOST); i++)
        g_lpMonster->PlaceGroupAtSprite(
            g_lpMonster->CreateGroup(
                {.type = MONSTER_FAITHFUL, .count = 3, .behaviour = BEHAVIOUR_HOLD, .behaviourMode = 1}),
            trucks[i]);
}

// Wherever they kneel, they pray to it.
void FaceTotem()
{
    const int totem = FirstOf(Vehicles());
    if (totem == -1)
        return;
    const WorldPoint at = FloorCentre(g_lpSprite->GetCell(totem));
    // This turns the members of all groups that exist at this moment, so the step has to stay last
    // in its row. Groups created after it would keep their own direction.
    for (const MonsterGroup& group : g_lpMonster->m_Groups)
        for (const GroupMember& member : group.Members)
            if (member.Record != -1)
            {
                const int monk = g_lpMonster->m_Records[member.Record].hSprite;
                g_lpSprite->SetAngles(monk, AngleBetweenPoints(g_lpSprite->GetPosition(monk), at), 0);
            }
}

// They gather at the device and come back as long as it works.
void Besiegers()
{
    const auto besiege = [](MonsterType type, int count)
    {
        g_lpMonster->CreateGroup({.type = type,
            .count = count,
            .behaviour = BEHAVIOUR_GATHER,
            .respawnState = RESPAWN_ALWAYS,
            .behaviourMode = 2,
            .trigger = 1,
            .deploymentMode = DEPLOY_BY_MISSION});
    };
    // In the early stages this is the number of groups. Later it sets the passes, each with one
    // group of both types: 3 gives two passes and four groups, 4 gives three passes and six
    // groups.
    const int groups = Difficulty() == 0 ? 3 : 4;
    if (IsEarly())
        for (int i = 0; i < groups; i++)
            besiege(MONSTER_FAITHFUL, DrawCultists());
    else
        for (int i = 0; i <= groups / 2; i++)
            for (const MonsterType type : {MONSTER_FAITHFUL, MONSTER_INITIATE})
                besiege(type, 2 + GameRand() % 3);
}

void Ambushers()
{
    // Makes 4, 6 or 8 groups by difficulty. From the third stage on they are larger as well, with
    // 5 to 8 members instead of 3 to 5.
    const int groups = 4 + 2 * Difficulty();
    for (int i = 0; i < groups; i++)
        g_lpMonster->CreateGroup({.type = IsEarly() ? MONSTER_FAITHFUL : MONSTER_INITIATE,
            .count = IsEarly() ? 3 + GameRand() % 3 : 5 + GameRand() % 4,
            .behaviourMode = 2});
}

// Some are there already, and then two groups come at a time.
template <GroupBehaviour BEHAVIOUR, int FEWEST, int SIZES> void Attackers()
{
    constexpr int FIRST_TRIGGER = 10;
    const int waves = 2 + 2 * Difficulty();
    for (int i = 0; i < waves; i++)
        g_lpMonster->CreateGroup({.type = MONSTER_FAITHFUL,
            .count = FEWEST + GameRand() % SIZES,
            .behaviour = BEHAVIOUR,
            .behaviourMode = 2,
            .deploymentMode = DEPLOY_ANYWHERE});
    // Halving the index gives two neighbouring groups the same trigger. On the easy level there
    // are two waves, so four groups get the triggers 10, 10, 11 and 11.
    for (int i = 0; i < 2 * waves; i++)
        g_lpMonster->CreateGroup({.type = MONSTER_FAITHFUL,
            .count = 3 + GameRand() % 3,
            .behaviour = BEHAVIOUR,
            .respawnState = RESPAWN_ONCE,
            .behaviourMode = 2,
            .trigger = FIRST_TRIGGER + i / 2,
            .deploymentMode = DEPLOY_ANYWHERE_AGAIN});
}

// The more attacks are under way, the more want the supplies.
void Looters()
{
    constexpr int MOST = 15;
    // The ceiling is reached at 13 active entries; more of them add no further groups.
    const int groups = std::min(CountActiveTableEntries() + 2, MOST);
    for (int i = 0; i < groups; i++)
        g_lpMonster->CreateGroup({.type = MONSTER_FAITHFUL, .count = 3 + GameRand() % 3, .behaviourMode = 2});
}

// Crates belong together, all other things have guards of their own.
void GuardsOfStronghold()
{
    bool hasCrate = false;
    // std::exchange returns the old flag and sets it, so the first crate passes and later ones do
    // not. For other types the condition is already true and the flag is left alone.
    for (const VehicleRecord& vehicle : Progress().vehicles)
        if (vehicle.type != OBJECT_CRATE || !std::exchange(hasCrate, true))
            g_lpMonster->DeployGuardsAtSprite(1, vehicle.sprite);
}

// In training: in small groups, as many as were asked for.
void Opponents()
{
    const std::array<int32_t, 5>& options = g_lpGameState->m_TrainingOptions;
    // The types are prepared although no group of them is created here, and before the first
    // opponent is.
    for (const MonsterType other : {MONSTER_INITIATE, MONSTER_SATYR, MONSTER_SPAWN})
        g_lpMonster->InitialiseMonsters(other); // whose senses they may have
    for (int left = options[TRAINING_COUNT]; left > 0;)
    {
        // The smaller of draw and remainder keeps the total exact. Seven opponents may come as 4,
        // 2 and 1, so the last group can be a single one. A count of zero creates nobody.
        const int size = std::min(2 + GameRand() % 3, left);
        g_lpMonster->CreateGroup({.type = MONSTER_FAITHFUL,
            .count = size,
            .respawnState = options[TRAINING_RETURN] != 0 ? RESPAWN_ALWAYS : RESPAWN_NEVER,
            .behaviourMode = 1});
        left -= size;
    }
}

// --- Places of several zones.

void GroupsOfMaya()
{
    constexpr int LAST_ZONE = 9;
    constexpr std::array PLACES = {MAYAN_JUNGLE, MAYAN_CITY, MAYAN_INTERIOR};
    // Cast to an unsigned type, a negative group number becomes very large, so the one comparison
    // below refuses it as well as numbers past the end.
    const auto place = static_cast<size_t>(g_lpLevel->Zone().monsterGroup);
    if (place < PLACES.size())
        g_lpMonster->PickGroupComposition(PLACES[place]);
    if (g_lpLevel->m_nZone == LAST_ZONE)
        Ruler<MONSTER_MATRIARCH>();
}

void GroupsOfSubmarineBase()
{
    const bool isOutside = g_lpLevel->m_nLevelType == LEVEL_SOUTH_ICE;
    // Outside, the number of the zone tells whether there are silos; inside, its monster group
    // does. Silos take precedence in the choice below.
    const bool hasSilos = isOutside ? g_lpLevel->m_nZone == 1 : g_lpLevel->Zone().monsterGroup != 0;
    g_lpMonster->PickGroupComposition(hasSilos    ? RUSSIAN_SILOS
                                      : isOutside ? RUSSIAN_EXTERIOR
                                                  : RUSSIAN_OTHER);
}

void GroupsOfMonastery()
{
    const bool isInside = g_lpLevel->m_nLevelType == LEVEL_MONASTERY_INSIDE;
    if (isInside && g_lpLevel->m_nZone == 1)
        Ruler<MONSTER_MATRIARCH>();
    g_lpMonster->PickGroupComposition(isInside ? TIBETAN_INTERIOR : TIBETIAN_EXTERIOR);
}

void GroupsOfHive()
{
    // Indexed by the zone's monster group, so the order is fixed. Groups 2 and 4 share one
    // composition, which is why MACHINE_ROOM stands here twice.
    constexpr std::array PLACES = {
        HIVE_ENTRANCE, EGG_CHAMBER, MACHINE_ROOM, TETRARCH_CHAMBER, MACHINE_ROOM, PLAGUE_GENERATOR};
    // The variable counts only in MISSION_PORTAL_HIVE. In the other hives the ruler is created
    // wherever the zone has one.
    const bool hasFallen =
        g_lpGameState->m_nMission == MISSION_PORTAL_HIVE && g_lpLevel->m_aLevelVars[HIVE_TETRARCH_DEAD] != 0;
    if (g_lpLevel->Zone().hasTetrarch && !hasFallen)
        Ruler<MONSTER_TETRARCH>();
    const auto place = static_cast<size_t>(g_lpLevel->Zone().monsterGroup);
    if (place < PLACES.size())
        g_lpMonster->PickGroupComposition(PLACES[place]);
}

// Those who wait in the walls of a lair, one by one.
void LurkersOfLair()
{
    constexpr std::array FEWEST = {8, 16, 24}, SPREAD = {8, 9, 8};
    // This makes 8 to 15 lurkers on the easy level, 16 to 24 on the normal one and 24 to 31 on the
    // hard one, each a group of its own that returns.
    const int count = FEWEST.at(Difficulty()) + GameRand() % SPREAD.at(Difficulty());
    for (int i = 0; i < count; i++)
        g_lpMonster->CreateGroup({.type = MONSTER_INITIATE,
            .count = 1,
            .respawnState = RESPAWN_ALWAYS,
            .behaviourMode = 1,
            .trigger = TRIGGER_AMBUSH,
            .deploymentMode = DEPLOY_ANYWHERE});
}

void GroupsOfMind()
{
    constexpr int LAST_ZONE = 2;
    if (g_lpLevel->m_nZone != LAST_ZONE)
        return g_lpMonster->PickGroupComposition(MIND);
    // Two, four or six pairs by difficulty. The flags on the points are cleared before each pair,
    // so that marks left by an earlier one do not narrow the choice for the next.
    for (int i = 0; i < 2 * Difficulty() + 2; i++)
    {
        for (DeploymentPoint& point : g_lpZoneMap->deployment.OfKinds(POINT_BEASTS, POINT_BROOD))
            point.used = false;
        g_lpMonster->CreateGroup({.type = MONSTER_KINDRED,
            .count = 2,
            .respawnState = RESPAWN_ALWAYS,
            .behaviourMode = 2,
            .trigger = 1,
            .deploymentMode = DEPLOY_NEAR_SQUAD});
    }
    g_lpMonster->CreateGroup({.type = MONSTER_MIND, .count = 1, .behaviourMode = 1});
}

// --- The rules.

enum Stages
{
    ALWAYS,
    EARLY, // the first two
    // From campaign stage 2 on, where IsEarly turns false.
    LATER,
};
// One row of the table: its steps run if the mission is in the set and the stage fits.
// MISSION_STREET_CELLS has two rows, so at stage 0 only its people come, and from stage 2 on the
// stage groups at the markers come after them.
struct Deployment
{
    TypeSet missions;
    Stages stages;
    // Entries that a row does not fill are null and are skipped when it runs. A row with more than
    // five steps needs a larger array.
    std::array<void (*)(), 5> steps;
};

// Who is there, in this order. Those of several rows for one mission all come.
constexpr Deployment DEPLOYMENTS[] = {
    {{MISSION_CULTISTS}, ALWAYS, {Faithful<8>, People}},
    {{MISSION_DISGUISED_INITIATES}, ALWAYS, {Initiates, People}},
    {{MISSION_DEACON}, ALWAYS, {LeaderAndGuards, Faithful<4>}}, {{MISSION_STREET_CELLS}, ALWAYS, {People}},
    {{MISSION_CHARGED_CELLS, MISSION_STREET_CELLS}, LATER, {StageGroupsAt<Markers>}},
    {{MISSION_INSTRUMENTS}, LATER, {StageGroups}},
    {{MISSION_RIPE_EGGS, MISSION_PORTAL}, ALWAYS, {StageGroups}},
    {{MISSION_TWIN_GENERATORS}, EARLY, {Faithful<4>, GuardsOfGenerators, Assault<2, 2>}},
    {{MISSION_TWIN_GENERATORS}, LATER, {StageGroupsAt<Vehicles>}},
    {{MISSION_TWO_SWITCHES}, EARLY, {Faithful<4>, Assault<2, 2>}},
    {{MISSION_TWO_SWITCHES}, LATER, {StageGroups}},
    {{MISSION_LOST_ITEMS}, EARLY, {Faithful<4>, GuardsOfLostItems, AssaultOnEntry<1>}},
    {{MISSION_LOST_ITEMS}, LATER, {StageGroupsAt<FirstMarkers>}}, {{MISSION_STREET_EGGS}, ALWAYS, {People}},
    {{MISSION_SHIELDED_EGGS, MISSION_STREET_EGGS}, LATER, {StageGroupsAt<TrackedSprites>}},
    {{MISSION_VAN}, ALWAYS, {Faithful<3>, GuardsOfVan, AssaultOnEntry<2>}},
    {{MISSION_CRATES, MISSION_BROOD_STRONGHOLD}, LATER, {StageGroupsAt<Vehicles>}},
    {{MISSION_GUARDED_DEVICE}, EARLY, {Faithful<2>, Besiegers}},
    {{MISSION_GUARDED_DEVICE}, LATER, {StageGroups, Besiegers}},
    {{MISSION_DEVICE}, EARLY, {Faithful<4>, GuardsOfFirst<2, Markers>, AssaultOnEntry<1>, People}},
    {{MISSION_DEVICE}, LATER, {StageGroupsAtGoal<1, 1, 1>, People}},
    {{MISSION_CONTACT}, EARLY, {Faithful<3>, AssaultOnEntry<1>}}, {{MISSION_CONTACT}, LATER, {StageGroups}},
    {{MISSION_WAIT_FOR_BROOD, MISSION_BROOD_MACHINES}, ALWAYS, {StageGroupsThatWait}},
    {{MISSION_HUNTER}, ALWAYS, {Leader}}, {{MISSION_HUNTER}, LATER, {StageGroups}},
    {{MISSION_ARTEFACT, MISSION_CRASH_ITEM, MISSION_UPLINK, MISSION_HEART}, LATER,
        {StageGroupsAtGoal<1, 2, 3>}},
    {{MISSION_UPLINK}, EARLY, {Faithful<5>}},
    {{MISSION_ARTEFACT, MISSION_CRASH_ITEM, MISSION_UPLINK}, ALWAYS, {People}},
    {{MISSION_TOTEM}, ALWAYS, {Faithful<2>, GuardsOfFirst<4, Vehicles>, AssaultOnEntry<1>, FaceTotem}},
    {{MISSION_PEOPLE_IN_NEED}, EARLY, {People, Faithful<5>}},
    {{MISSION_PEOPLE_IN_NEED}, LATER, {StageGroups, People}},
    {{MISSION_ARMOURED_CAR}, ALWAYS, {Faithful<2>, GuardsOfFirst<3, Vehicles>, AssaultOnEntry<1>}},
    {{MISSION_SEWER_PUMPS}, ALWAYS, {Faithful<5>}},
    {{MISSION_CARS}, ALWAYS, {Faithful<3>, GuardsOfCars, People}},
    {{MISSION_BINS}, ALWAYS, {Faithful<4>, Assault<2, 10>, Assault<2, 11>}},
    {{MISSION_UNBORN}, LATER, {StageGroupsAt<EverySecondEmbryo>}},
    {{MISSION_BEACONS}, LATER, {StageGroupsAt<Markers>}},
    {{MISSION_CONVOY}, EARLY, {Faithful<3>, GuardsOfConvoy, AssaultOnEntry<2>}},
    {{MISSION_WALKING_MACHINES, MISSION_CONVOY}, LATER, {StageGroupsAt<TrackedSprites>}},
    {{MISSION_UNBORN, MISSION_BEACONS, MISSION_WALKING_MACHINES, MISSION_CONVOY}, ALWAYS, {People}},
    {{MISSION_MAYA}, ALWAYS, {GroupsOfMaya}}, {{MISSION_SUBMARINE_BASE}, ALWAYS, {GroupsOfSubmarineBase}},
    {{MISSION_MONASTERY}, ALWAYS, {GroupsOfMonastery}}, {{MISSION_AMBUSH}, ALWAYS, {Ambushers}},
    {{MISSION_HQ, MISSION_LAST_HQ}, ALWAYS, {People, Attackers<BEHAVIOUR_WANDER, 2, 4>}},
    {{MISSION_FCP, MISSION_LAST_FCP}, ALWAYS, {Attackers<BEHAVIOUR_DESTROY_OBJECTS, 2, 4>}},
    {{MISSION_LAB, MISSION_LAST_LAB}, ALWAYS, {People, Attackers<BEHAVIOUR_DESTROY_OBJECTS, 3, 3>}},
    {{MISSION_SUPPLIES}, ALWAYS, {Looters, People}}, {NEST_ENTRANCES, LATER, {StageGroupsAtGoal<1, 2, 4>}},
    {{MISSION_LAIR}, ALWAYS, {Ruler<MONSTER_MATRIARCH>, GroupsOf<LAIR>, LurkersOfLair}},
    {{MISSION_HIVE, MISSION_PORTAL_HIVE, MISSION_PLAGUE_HIVE}, ALWAYS, {GroupsOfHive}},
    {{MISSION_TRAINING}, ALWAYS, {Opponents}},
    {{MISSION_CULT_STRONGHOLD}, ALWAYS, {GuardsOfStronghold, LeaderAndGuards, Faithful<4>}},
    {{MISSION_MIND}, ALWAYS, {GroupsOfMind}}, {{MISSION_SHIP}, ALWAYS, {GroupsOf<UFO>}},
    {{MISSION_DEVELOPMENT, MISSION_DEVELOPMENTS}, ALWAYS, {}}, // only the specimen
};

} // namespace

void CMonster::DeployMissionMonsters()
{
    const CGameState& game = *g_lpGameState;
    // Cleared before the branches, so the tally starts at zero whichever way the groups are
    // chosen.
    g_lpGameState->m_BroodTallies[0] = 0;
    if (g_DebugChoice.creatures)
        return DeployFixedCounts();
    if (game.IsTeamGame())
        return DeployMultiplayerMonsters();

    bool hasRule = false;
    for (const Deployment& row : DEPLOYMENTS)
    {
        if (game.m_nMission > MISSION_SHIP || !row.missions.Has(game.m_nMission))
            continue;
        // Set before the stage is tested: a mission whose rows are all for the other stage still
        // counts as having a rule. MISSION_INSTRUMENTS at stage 0 therefore gets no random groups
        // either.
        hasRule = true;
        // Skips the row if it is for the early stages and they are over, or for the later ones and
        // they have not begun.
        if (row.stages != ALWAYS && (row.stages == EARLY) != IsEarly())
            continue;
        for (void (*const step)() : row.steps)
            if (step)
                step();
    }
    if (!hasRule)
    {
        DeployRandomGroups(CountGroups() + 1);
        // The comparison relies on the order of the level types: the kinds between these two have
        // people in the streets.
        if (game.m_nLocationKind >= LEVEL_UPTOWN_RESIDENTIAL &&
            game.m_nLocationKind <= LEVEL_SLUM_RESIDENTIAL)
            DeployCivilians();
    }
    // Comes on top of either choice, but not in team games or with fixed counts, which have
    // returned above.
    DeployTargetGroup();
}

void CMonster::DeployTargetGroup()
{
    struct Kind
    {
        int fewest, sizes;
        // With -1 no variant is forced. It also selects the deployment mode below, so the two
        // settings go together.
        int forcedVariant;
    };
    // Where a squad goes on to, it finds enough of them.
    constexpr TypeSet BEYOND{MISSION_LAIR, MISSION_HIVE, MISSION_PORTAL_HIVE, MISSION_PLAGUE_HIVE,
        MISSION_MAYA, MISSION_SUBMARINE_BASE, MISSION_MONASTERY, MISSION_SHIP};
    const CGameState& game = *g_lpGameState;
    Kind kind{};
    const bool isWanted =
        game.m_nSpecialOrder == ORDER_SPECIMEN && !game.m_bOrderMet && !BEYOND.Has(game.m_nMission);
    // Without an open order the switch sees MONSTER_NONE, which ends in the default branch like
    // any kind not listed, and nothing is created.
    switch (isWanted ? game.m_nSpecimenKind : MONSTER_NONE)
    {
    case MONSTER_INITIATE:
    case MONSTER_SATYR:
        kind = {3, 3, -1};
        break;
    case MONSTER_KINDRED:
        kind = {1, 1, 0};
        break;
    case MONSTER_SPAWN:
    case MONSTER_TITAN:
        kind = {1, 1, 2};
        break;
    default:
        return;
    }
    const bool waits = game.m_nMission == MISSION_WAIT_FOR_BROOD;
    // Initiates and satyrs come in groups of 3 to 5, the other kinds alone. For a single size no
    // random number is drawn. In the waiting mission the group has a trigger and may come once
    // more, elsewhere neither.
    CreateGroup({.type = game.m_nSpecimenKind,
        .count = kind.sizes == 1 ? kind.fewest : kind.fewest + GameRand() % kind.sizes,
        .respawnState = waits ? RESPAWN_ONCE : RESPAWN_NEVER,
        .behaviourMode = 1,
        .trigger = waits ? 4 : 0,
        .deploymentMode = kind.forcedVariant == -1 ? DEPLOY_FAR_AWAY : DEPLOY_ON_MAIN_LEVEL,
        .forcedVariant = kind.forcedVariant});
}

// --- Cultists.

void CMonster::DeployFaithfulGroups(int count)
{
    constexpr int HARD = 13;
    // The tally is added after the scaling, so the difficulty does not multiply it. A count of 4
    // on the hard level with a tally of 2 gives 5 + 2 = 7 groups. The result stays between 1 and
    // MOST_GROUPS.
    const int groups =
        std::clamp(AdjustGroups(count, HARD) + g_lpGameState->m_BroodTallies[2], 1, MOST_GROUPS);
    for (int i = 0; i < groups; i++)
        CreateGroup({.type = MONSTER_FAITHFUL, .count = DrawCultists(), .behaviourMode = 1});
}

void CMonster::DeployGuardsAtSprite(int count, int sprite)
{
    constexpr int HARD = 12;
    // From the third stage on this creates nothing, even when the row that calls it has no stage
    // limit. Early on there is at least one group; the hard level adds one only from a count of 5
    // upwards, since 4 * 12 / 10 is still 4.
    const int groups = IsEarly() ? std::clamp(AdjustGroups(count, HARD), 1, MOST_GROUPS) : 0;
    for (int i = 0; i < groups; i++)
        PlaceGroupAtSprite(CreateGroup({.type = MONSTER_FAITHFUL,
                               .count = DrawCultists(),
                               .behaviour = BEHAVIOUR_HOLD,
                               .behaviourMode = 2}),
            sprite);
}

void CMonster::DeployAssaultGroups(
    int count, int trigger, const CellPoint& goal, DeploymentMode mode, RespawnState respawnState)
{
    constexpr int HARD = 12;
    // A goal decides the behaviour: with one the groups hold that place, without one they wander.
    const bool hasGoal = goal.x != -1;
    const int groups = IsEarly() ? std::clamp(AdjustGroups(count, HARD), 1, MOST_GROUPS) : 0;
    for (int i = 0; i < groups; i++)
    {
        const int group = CreateGroup({.type = MONSTER_FAITHFUL,
            .count = DrawCultists(),
            .behaviour = hasGoal ? BEHAVIOUR_HOLD : BEHAVIOUR_WANDER,
            .respawnState = respawnState,
            .behaviourMode = hasGoal ? 2 : 1,
            .trigger = trigger,
            .deploymentMode = mode});
        // SetGroupGoal looks the group up by its number, so the group has to exist first.
        if (hasGoal)
            SetGroupGoal(group, goal);
    }
}

namespace
{

// How often a kind of group is drawn, and its size.
struct Share
{
    // The limits are cumulative and must rise, and the last must be 100. CreateOneOf takes the
    // first limit above the draw and uses it without checking that one was found.
    int below; // of a hundred draws
    MonsterType type;
    // Sizes run from fewest to fewest + sizes - 1, so 2 and 4 mean two to five members.
    int fewest, sizes;
};
constexpr Share FIRST_STAGES[] = {{100, MONSTER_FAITHFUL, 2, 4}};
constexpr Share STAGE_TWO[] = {{30, MONSTER_FAITHFUL, 2, 2}, {100, MONSTER_INITIATE, 5, 4}};
constexpr Share STAGE_THREE[] = {
    {20, MONSTER_FAITHFUL, 2, 2}, {40, MONSTER_SATYR, 2, 1}, {100, MONSTER_INITIATE, 2, 3}};
// The chances are the differences between the limits: 10, 30, 25 and 35 in a hundred.
constexpr Share LATER_STAGES[] = {{10, MONSTER_FAITHFUL, 2, 2}, {40, MONSTER_SATYR, 2, 1},
    {65, MONSTER_SPAWN, 1, 1}, {100, MONSTER_INITIATE, 2, 3}};
// Indexed by the campaign stage. The first two entries are the same because both stages have only
// cultists, and the last one serves all stages after it.
constexpr std::span<const Share> STAGES[] = {
    FIRST_STAGES, FIRST_STAGES, STAGE_TWO, STAGE_THREE, LATER_STAGES};

// Between the teams, by the strength that they have agreed on.
constexpr Share WEAK[] = {{100, MONSTER_FAITHFUL, 2, 2}};
constexpr Share MEDIUM[] = {{30, MONSTER_FAITHFUL, 2, 2}, {100, MONSTER_INITIATE, 4, 3}};
constexpr Share STRONG[] = {{10, MONSTER_FAITHFUL, 2, 2}, {40, MONSTER_SATYR, 2, 1},
    {65, MONSTER_SPAWN, 1, 1}, {100, MONSTER_INITIATE, 5, 3}};
constexpr Share STRONGEST[] = {{10, MONSTER_FAITHFUL, 2, 2}, {40, MONSTER_SATYR, 2, 1},
    {55, MONSTER_SPAWN, 1, 1}, {75, MONSTER_INITIATE, 5, 4}, {100, MONSTER_TITAN, 1, 1}};
// In rising order, since the chosen strength, counted from 1, picks the entry.
constexpr std::span<const Share> STRENGTHS[] = {WEAK, MEDIUM, STRONG, STRONGEST};

void CreateOneOf(std::span<const Share> shares, int respawnState = RESPAWN_NEVER)
{
    const int draw = GameRand() % 100;
    // A draw of 62 in LATER_STAGES passes the limits 10 and 40 and stops at 65, which is one
    // MONSTER_SPAWN. A draw equal to a limit belongs to the next entry.
    const Share& share = *std::ranges::find_if(shares, [draw](const Share& s) { return draw < s.below; });
    const int size = share.sizes == 1 ? share.fewest : share.fewest + GameRand() % share.sizes;
    g_lpMonster->CreateGroup(
        {.type = share.type, .count = size, .respawnState = respawnState, .behaviourMode = 1});
}

} // namespace

void CMonster::DeployRandomGroups(int count)
{
    const int last = static_cast<int>(std::size(STAGES)) - 1;
    // Each group is drawn separately, so a mission can mix the types of its stage. The clamp keeps
    // the stage within the table at both ends.
    for (int i = 0; i < count; i++)
        CreateOneOf(STAGES[std::clamp(g_lpGameState->m_nCampaignStage, 0, last)]);
}

void CMonster::DeployMultiplayerMonsters()
{
    const auto& options = g_lpGameState->m_GameOptions;
    if (!options[OPTION_CREATURES])
        return;
    // A strength below 1 counts as the weakest and one above the table as the strongest, so the
    // index below stays valid.
    const int strength = std::clamp(options[OPTION_CREATURE_STRENGTH], 1, int(std::size(STRENGTHS)));
    int passes = 0;
    do
    {
        CreateOneOf(
            STRENGTHS[strength - 1], options[OPTION_CREATURES_RETURN] ? RESPAWN_ALWAYS : RESPAWN_NEVER);
        // The limit is drawn anew after each pass. There are at least three groups and at most
        // five: if the draws are even, three in 3 of 9 cases, four in 4 and five in 2.
        passes++;
    } while (passes < 3 + GameRand() % 3);
}

void CMonster::DeployCivilians()
{
    const CGameState& game = *g_lpGameState;
    // The level types in this range have no civilians, and neither has a mission with this special
    // order, even if its row contains People.
    if ((game.m_nLocationKind >= LEVEL_STEELWORKS && game.m_nLocationKind <= LEVEL_DOCKS) ||
        game.m_nSpecialOrder == ORDER_SPARE_CREATURES)
        return;
    const auto deploy = [this](int groups, int size, CivilianVariant variant, DeploymentMode mode)
    {
        for (int i = 0; i < groups; i++)
            CreateGroup({.type = MONSTER_CIVILIAN,
                .count = size,
                .variant = variant,
                .behaviourMode = 1,
                .deploymentMode = mode});
    };
    // These missions have numbers of their own and return before the general draw. The others
    // leave the switch and go on below it.
    switch (game.m_nMission)
    {
    case MISSION_PEOPLE_IN_NEED:
        deploy(2, 5, CIVILIAN_ARMED, DEPLOY_FAR_AWAY);
        return deploy(10 + GameRand() % 10, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
    case MISSION_LAB:
    case MISSION_LAST_LAB:
        return deploy(10 + GameRand() % 10, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
    case MISSION_HQ:
    case MISSION_LAST_HQ:
        deploy(5 + GameRand() % 5, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
        return deploy(5 + GameRand() % 5, 1, CIVILIAN_ARMED, DEPLOY_ANYWHERE);
    default:
        break;
    }
    // One of three mixtures: an armed group of three with seven single people, two police pairs
    // with three people, or ten people alone.
    switch (GameRand() % 3)
    {
    case 0:
        deploy(1, 3, CIVILIAN_ARMED, DEPLOY_ANYWHERE);
        return deploy(7, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
    case 1:
        deploy(2, 2, CIVILIAN_POLICE, DEPLOY_ANYWHERE);
        return deploy(3, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
    default:
        return deploy(10, 1, CIVILIAN_UNARMED, DEPLOY_ANYWHERE);
    }
}

// Groups in the numbers that a tester asked for, and somebody of the people.
void CMonster::DeployFixedCounts()
{
    struct Kind // as the page lists them
    {
        MonsterType type;
        int fewest, sizes;
    };
    // The order has to match creatureCounts, because the same index is used for both.
    constexpr std::array<Kind, 6> KINDS = {{{MONSTER_FAITHFUL, 2, 3}, {MONSTER_INITIATE, 5, 4},
        {MONSTER_SATYR, 2, 1}, {MONSTER_TITAN, 1, 1}, {MONSTER_SPAWN, 1, 1}, {MONSTER_KINDRED, 3, 1}}};
    // Each count is a number of groups, not of creatures: a 2 in the first place makes two groups
    // with two to four members each.
    for (size_t i = 0; i < KINDS.size(); i++)
        for (int group = 0; group < g_DebugChoice.creatureCounts[i]; group++)
        {
            const Kind& kind = KINDS[i];
            const int size = kind.sizes == 1 ? kind.fewest : kind.fewest + GameRand() % kind.sizes;
            CreateGroup({.type = kind.type, .count = size, .behaviourMode = 1});
        }
    // Created even if all the counts are zero, so the mission does not begin without anybody.
    CreateGroup({.type = MONSTER_CIVILIAN,
        .count = 1,
        .variant = CIVILIAN_UNARMED,
        .behaviourMode = 1,
        .deploymentMode = DEPLOY_ANYWHERE});
}
