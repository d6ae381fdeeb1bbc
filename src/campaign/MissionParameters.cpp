/*
 * Fills the game state with the details of a mission: the name of the place, the object it is
 * about, a quantity by difficulty and perhaps a special order. SetMissionParameters reads mission
 * number, difficulty, stage and kind of location from the game state, so these have to be set
 * before. It names the place, applies the mission's row of the table, treats the missions that
 * need more than a row, and rolls for the order last. The draws follow one another in GameRand, so
 * an added or dropped one can change those after it. Fields that a mission doesn't use keep their
 * old values.
 */
#include "campaign/MissionParameters.h"

#include "campaign/CampaignTexts.h"
#include "campaign/LevelType.h"

#include <algorithm>

namespace
{

// Tells how the two place names are to be read. The first is a surname in all three styles; the
// second is a word from the list of places or, at a corner, another surname.
enum NameStyle : int32_t
{
    NAMED_STREET = 0, // a name and a word
    NAMED_WORKS = 1,
    NAMED_CORNER = 2, // two names
};

// What the client may ask for, one bit each: nothing, then the orders from ORDER_SPARE_CREATURES on.
enum OrderBit : uint32_t
{
    // Bit n stands for the order ORDER_SPARE_CREATURES + n - 1, so the value 4, which is bit 2,
    // means the order after ORDER_SPARE_CREATURES. Bits and orders have to keep the same sequence.
    // Bit 4 has no name here and no row allows it.
    NO_ORDER = 1,
    SPARE_CREATURES = 2,
    NO_EXPLOSIVES = 4,
    SPARE_PROPERTY = 8,
    LAY_AT_FLARE = 32,
};
// RollOrder draws bits 0 to 5; an order on a higher bit would need a larger number here.
constexpr int ORDER_BITS = 6;

// By difficulty: (base + 0 to spread - 1) * factor.
struct Quantity
{
    // A base of 0 means that the mission sets no quantity. The convoy has base 4, spread 2 and
    // factor 3 at difficulty 1, which gives 4 * 3 = 12 or 5 * 3 = 15.
    std::array<int32_t, 3> base{};
    std::array<int32_t, 3> spread{1, 1, 1};
    int32_t factor = 1;
};
constexpr std::array<int32_t, 3> Each(int32_t spread)
{
    return {spread, spread, spread};
}

// A run of object numbers, of which one is drawn: {10, 3} means 10, 11 or 12.
struct Objects
{
    int32_t first = 0; // 0: the mission is about none
    int32_t count = 1;
};

// Rows are found by the mission's number, so their order is free. Where chance isn't 0, orders
// needs at least one of bits 0 to 5, or RollOrder would never leave its loop.
struct MissionRow
{
    int32_t mission;
    MissionLabel label;
    bool isAtWorks = false;
    Objects objects{};
    Quantity quantity{};
    int32_t chance = 0; // per cent, of a special order
    uint32_t orders = 0;
};
constexpr uint32_t USUAL = NO_ORDER | SPARE_CREATURES | NO_EXPLOSIVES | SPARE_PROPERTY;
// 180 to 239, 120 to 179 or 60 to 119 for difficulties 0, 1 and 2, so the ranges meet but don't
// overlap.
constexpr Quantity TWO_PARTS{{180, 120, 60}, Each(60)};
// 12 to 15, 16 to 19 or 20 to 23.
constexpr Quantity BEASTS{{12, 16, 20}, Each(4)};
constexpr Objects KEY{20};

// clang-format off
constexpr MissionRow MISSIONS[] = {
    {.mission = MISSION_CULTISTS, .label = {"Cult meeting", SIGN_CULT}, .chance = 30, .orders = NO_ORDER | NO_EXPLOSIVES | SPARE_PROPERTY},
    {.mission = MISSION_DISGUISED_INITIATES, .label = {"Heart of cult", SIGN_CULT}, .chance = 30, .orders = NO_ORDER | NO_EXPLOSIVES | SPARE_PROPERTY},
    {.mission = MISSION_DEACON, .label = {"The deacon", SIGN_CULT}, .chance = 30, .orders = NO_ORDER | NO_EXPLOSIVES | SPARE_PROPERTY},
    {.mission = MISSION_CHARGED_CELLS, .label = {"Energy cells", SIGN_DESTROY}, .isAtWorks = true, .objects = {8}, .quantity = BEASTS, .chance = 20, .orders = NO_ORDER},
    {.mission = MISSION_INSTRUMENTS, .label = {"Set sensors", SIGN_FIND}, .isAtWorks = true, .quantity = {{4, 8, 12}}},
    {.mission = MISSION_TWIN_GENERATORS, .label = {"Generators", SIGN_DESTROY}, .isAtWorks = true},
    {.mission = MISSION_TWO_SWITCHES, .label = {"Force field", SIGN_HOLD}, .isAtWorks = true, .quantity = {{75, 60, 45}, Each(15)}, .chance = 40, .orders = SPARE_CREATURES | SPARE_PROPERTY},
    {.mission = MISSION_LOST_ITEMS, .label = {"Lost samples", SIGN_FIND}, .isAtWorks = true, .objects = {10, 3}, .chance = 20, .orders = USUAL},
    {.mission = MISSION_SHIELDED_EGGS, .label = {"Egg clutch", SIGN_DESTROY}, .quantity = {{12, 18, 24}}},
    {.mission = MISSION_VAN, .label = {"Loaded van", SIGN_DESTROY}},
    {.mission = MISSION_CRATES, .label = {"Brood crates", SIGN_DESTROY}, .quantity = {{8, 16, 20}, Each(4)}},
    {.mission = MISSION_RIPE_EGGS, .label = {"Incubators", SIGN_DESTROY}, .quantity = {{90, 75, 60}, Each(15)}},
    {.mission = MISSION_STREET_EGGS, .label = {"Guarded eggs", SIGN_DESTROY}, .quantity = {{12, 18, 24}}, .chance = 30, .orders = NO_ORDER | LAY_AT_FLARE},
    {.mission = MISSION_GUARDED_DEVICE, .label = {"Under siege", SIGN_HOLD}, .quantity = {{2, 3, 4}}, .chance = 30, .orders = NO_EXPLOSIVES},
    {.mission = MISSION_DEVICE, .label = {"Plant a device", SIGN_FIND}, .objects = {13, 6}, .chance = 30, .orders = USUAL},
    {.mission = MISSION_CONTACT, .label = {"Bring them out", SIGN_RESCUE}},
    {.mission = MISSION_WAIT_FOR_BROOD, .label = {"Sudden swarm", SIGN_CREATURES}, .quantity = {{60, 45, 30}}},
    {.mission = MISSION_HUNTER, .label = {"Lone hunter", SIGN_CULT}},
    {.mission = MISSION_ARTEFACT, .label = {"A relic", SIGN_FIND}},
    {.mission = MISSION_DEVELOPMENT, .label = {"Lost goods", SIGN_FIND}, .objects = {31, 5}},
    {.mission = MISSION_DEVELOPMENTS, .label = {"Lost goods", SIGN_FIND}, .objects = {31, 5}},
    {.mission = MISSION_STREET_CELLS, .label = {"Energy cells", SIGN_DESTROY}, .objects = {8}, .quantity = BEASTS, .chance = 40, .orders = NO_ORDER | NO_EXPLOSIVES},
    {.mission = MISSION_CRASH_ITEM, .label = {"Crash site", SIGN_FIND}, .chance = 40, .orders = USUAL},
    {.mission = MISSION_TOTEM, .label = {"The totem", SIGN_DESTROY}},
    {.mission = MISSION_PEOPLE_IN_NEED, .label = {"Infested block", SIGN_CREATURES}},
    {.mission = MISSION_ARMOURED_CAR, .label = {"Armoured car", SIGN_DESTROY}},
    {.mission = MISSION_SEWER_PUMPS, .label = {"Sewer pumps", SIGN_DESTROY}},
    {.mission = MISSION_CARS, .label = {"Tainted cars", SIGN_DESTROY}, .quantity = {{300, 250, 200}}},
    {.mission = MISSION_BINS, .label = {"Hidden goods", SIGN_FIND}, .quantity = {{8, 12, 16}, {5, 9, 9}}, .chance = 40, .orders = SPARE_CREATURES | NO_EXPLOSIVES | SPARE_PROPERTY | LAY_AT_FLARE},
    {.mission = MISSION_UNBORN, .label = {"Embryos", SIGN_DESTROY}},
    {.mission = MISSION_BEACONS, .label = {"Set beacons", SIGN_FIND}, .quantity = {{3, 6, 9}}, .chance = 45, .orders = SPARE_CREATURES | NO_EXPLOSIVES | SPARE_PROPERTY},
    {.mission = MISSION_WALKING_MACHINES, .label = {"Twin machines", SIGN_DESTROY}},
    {.mission = MISSION_BROOD_MACHINES, .label = {"Brood engines", SIGN_DESTROY}, .quantity = {{120, 90, 60}}},
    {.mission = MISSION_UPLINK, .label = {"Uplink lost", SIGN_UPLINK}},
    {.mission = MISSION_HEART, .label = {"The first nest", SIGN_NEST}},
    {.mission = MISSION_CONVOY, .label = {"Brood convoy", SIGN_CONVOY}, .quantity = {{2, 4, 6}, Each(2), 3}},
    {.mission = MISSION_PORTAL, .label = {"The portal", SIGN_NEST}},
    {.mission = MISSION_AMBUSH, .label = {"Ambush", SIGN_CREATURES}},
    {.mission = MISSION_HQ, .label = {"HQ attacked", SIGN_HQ}},
    {.mission = MISSION_FCP, .label = {"Post attacked", SIGN_POST}},
    {.mission = MISSION_SUPPLIES_OUT, .label = {"Supplies out", SIGN_SUPPLIES}, .quantity = {{120, 105, 90}}},
    {.mission = MISSION_SUPPLIES, .label = {"Supply drop", SIGN_SUPPLIES}, .quantity = {{120, 105, 90}}},
    {.mission = MISSION_SUPPLIES_BOTH_WAYS, .label = {"Supplies", SIGN_SUPPLIES}},
    {.mission = MISSION_LAIR_ENTRANCE, .label = {"Brood nest", SIGN_NEST}, .objects = KEY, .quantity = TWO_PARTS},
    {.mission = MISSION_HIVE_ENTRANCE, .label = {"Brood hive", SIGN_NEST}, .objects = KEY, .quantity = TWO_PARTS},
    {.mission = MISSION_PORTAL_HIVE_ENTRANCE, .label = {"Brood hive", SIGN_NEST}, .objects = KEY, .quantity = TWO_PARTS},
    {.mission = MISSION_PLAGUE_HIVE_ENTRANCE, .label = {"Brood hive", SIGN_NEST}, .objects = KEY, .quantity = TWO_PARTS},
    {.mission = MISSION_CULT_STRONGHOLD, .label = {"Cult fortress", SIGN_CULT}},
    {.mission = MISSION_BROOD_STRONGHOLD, .label = {"Brood fortress", SIGN_NEST}},
    {.mission = MISSION_LAB, .label = {"Lab attacked", SIGN_LAB}},
    {.mission = MISSION_LAST_LAB, .label = {"Lab attacked", SIGN_LAB}},
    {.mission = MISSION_LAST_HQ, .label = {"HQ attacked", SIGN_HQ}},
    {.mission = MISSION_LAST_FCP, .label = {"Post attacked", SIGN_POST}},
    {.mission = MISSION_MIND, .label = {"The Mind", SIGN_NEST}},
};
// clang-format on

std::string DrawText(const std::vector<std::string>& list)
{
    // Drawn even when the list is empty, so that later draws don't depend on whether there are
    // texts.
    const int draw = GameRand();
    return list.empty() ? std::string() : list[draw % list.size()];
}
std::string PlaceWord(int32_t number)
{
    return TextAt(g_CampaignTexts.places, number);
}

// Writes over the name that NamePlace has given, with a drawn surname and one of the words 8 to
// 10.
void NameWorks()
{
    constexpr int32_t FIRST_WORD = 8;
    CGameState& game = *g_lpGameState;
    game.m_szPlaceName1 = DrawText(g_CampaignTexts.surnames);
    game.m_szPlaceName2 = PlaceWord(FIRST_WORD + GameRand() % 3);
    game.m_nNameStyle = NAMED_WORKS;
}

// What the street of a cell is called, for all times.
int32_t StreetWord(int32_t locationKind, int32_t hash)
{
    // The hash has to be 0 or more, as NamePlace makes sure; a negative remainder would point
    // before these tables.
    constexpr int32_t SHOPS[] = {3, 4, 5, 0, 1, 2, 7};
    constexpr int32_t HOMES[] = {3, 4, 5, 6, 1, 2, 7};
    const int32_t usual = 3 + hash % 3;
    switch (locationKind)
    {
    case LEVEL_UPTOWN_COMMERCIAL:
    case LEVEL_MIDTOWN_COMMERCIAL:
        return SHOPS[hash % 7];
    case LEVEL_MIDTOWN_RESIDENTIAL:
        return HOMES[hash % 7];
    case LEVEL_SLUM_RESIDENTIAL:
        // Four remainders out of five give the words 3 to 6, the last one falls back on the usual:
        // 13 gives 3 + 3 = 6, but 9 gives 3 + 9 % 3 = 3.
        return hash % 5 < 4 ? 3 + hash % 5 : usual;
    case LEVEL_SUBMARINE_BASE:
    case LEVEL_UPTOWN_RESIDENTIAL:
    case LEVEL_DOCKS:
        return usual;
    default:
        return hash % 4 == 0 ? 2 : usual;
    }
}

// An even hash makes a corner, whose names are drawn anew with each call. An odd one makes a
// street, named from the hash without a draw, so the cell keeps its name as long as the texts and
// the kind of location do. Cell 3, 4 has 3 * 57 + 4 = 175 and is a street; in the docks its word
// is 3 + 175 % 3 = 4.
void NamePlace(const CityMission& mission)
{
    CGameState& game = *g_lpGameState;
    const std::vector<std::string>& surnames = g_CampaignTexts.surnames;
    const int32_t hash = std::max(mission.m_nX * 57 + mission.m_nY, 0);
    if (hash % 2 == 0)
    {
        game.m_nNameStyle = NAMED_CORNER;
        game.m_szPlaceName1 = DrawText(surnames);
        std::vector<std::string> others = surnames; // no street meets itself
        // Takes out all entries of that name, should the list hold it twice. If no other surname
        // is left, the second name is empty.
        std::erase(others, game.m_szPlaceName1);
        game.m_szPlaceName2 = DrawText(others);
        return;
    }
    game.m_nNameStyle = NAMED_STREET;
    game.m_szPlaceName1 = surnames.empty() ? std::string() : surnames[hash % surnames.size()];
    game.m_szPlaceName2 = PlaceWord(StreetWord(game.m_nLocationKind, hash));
}

// The difficulty is used as an index and has to be 0 to 2. A spread of 1 draws no number, and a
// base of 0 leaves the quantity as it was.
void SetQuantity(const Quantity& quantity)
{
    CGameState& game = *g_lpGameState;
    const int32_t difficulty = game.m_nDifficulty;
    const int32_t base = quantity.base[difficulty];
    const int32_t spread = quantity.spread[difficulty];
    if (base != 0)
        game.m_nMissionQuantity = (base + (spread > 1 ? GameRand() % spread : 0)) * quantity.factor;
}

void SetObject(const Objects& objects)
{
    constexpr int32_t MISSING = 16; // its place is taken by the first one
    constexpr int32_t FIRST = 13;
    if (objects.first == 0)
        return;
    // 16 is turned into 13 after the draw, not drawn again. Of the six numbers from 13 on, 13
    // therefore comes up in two cases, and 14, 15, 17 and 18 in one each.
    const int32_t object = objects.first + (objects.count > 1 ? GameRand() % objects.count : 0);
    g_lpGameState->m_nVariant = object == MISSING ? FIRST : object;
}

// Object and type are counted separately, and the caller has to pass a pair that belongs together.
void SetMapObject(int32_t object, int32_t type)
{
    constexpr int32_t LYING_ABOUT = 31;
    g_lpGameState->m_nVariant = object;
    g_lpGameState->m_nArtefactClass = LYING_ABOUT;
    g_lpGameState->m_nArtefactType = type;
}

// Longer names are left out of the draw; if none fits, one of them is drawn and cut to 8
// characters. Without surnames the result is empty.
std::string DrawShortSurname()
{
    constexpr size_t LONGEST = 8;
    std::vector<std::string> fitting = g_CampaignTexts.surnames;
    std::erase_if(fitting, [](const std::string& name) { return name.size() > LONGEST; });
    return fitting.empty() ? DrawText(g_CampaignTexts.surnames).substr(0, LONGEST) : DrawText(fitting);
}

void SetContact(const CityMission& mission)
{
    struct Titles
    {
        int32_t kind;
        int32_t first;
        int32_t count;
    };
    // Each entry gives the kind, its first title and how many there are: kind 1 has titles 4 to
    // 10. Titles 11 and 12 belong to no entry and aren't drawn.
    constexpr Titles TITLES[] = {{2, 0, 4}, {1, 4, 7}, {0, 13, 2}}; // police, army, science

    CGameState& game = *g_lpGameState;
    const Titles& titles = TITLES[GameRand() % 3];
    game.m_szContactTitle = TextAt(g_CampaignTexts.jobTitles, titles.first + GameRand() % titles.count);
    game.m_nContactTitleKind = titles.kind;
    game.m_szContactSurname = DrawShortSurname();
    game.m_nContactArgument = mission.m_nSite;
    // 0 gives object 27 with type 194, 1 gives 28 with 195.
    const int32_t sex = GameRand() % 2;
    SetMapObject(27 + sex, 194 + sex);
}

void RollOrder(int32_t chance, uint32_t allowed)
{
    constexpr int32_t COUNTS[] = {4, 6, 8}; // by difficulty

    CGameState& game = *g_lpGameState;
    // Up to stage 1, and for missions with a chance of 0, this returns before a number is drawn.
    if (game.m_nCampaignStage <= 1 || chance == 0 || GameRand() % 100 > chance)
        return;
    // Draws again until an allowed bit comes up, so the allowed ones are equally likely. NO_ORDER
    // can be among them: together with two orders it still leaves about a third of these draws
    // without one.
    int bit;
    do
        bit = GameRand() % ORDER_BITS;
    while ((allowed & 1u << bit) == 0);
    if (bit == 0)
        return;
    game.m_nSpecialOrder = ORDER_SPARE_CREATURES + bit - 1;
    // This order also needs a count, which is 4, 6 or 8.
    if (game.m_nSpecialOrder == ORDER_LAY_AT_FLARE)
        game.m_nConditionCount = COUNTS[game.m_nDifficulty];
}

// Gives each of the five pieces once before one comes again. When all are marked the marks are
// cleared, and the new round may begin with the piece given last. The clearing also guarantees an
// unmarked piece, without which the loop below wouldn't end.
int PickUnused(std::array<int32_t, 5>& used)
{
    if (std::ranges::count(used, 0) == 0)
        used = {};
    int piece;
    do
        piece = GameRand() % 5;
    while (used[piece]);
    used[piece] = 1;
    return piece;
}

} // namespace

// Each call marks a piece as used in the game state, so it should be called once for each piece
// that is placed.
int PickUnusedArtifact()
{
    return PickUnused(g_lpGameState->m_ArtifactsPlaced);
}
int PickUnusedCrashItem()
{
    return PickUnused(g_lpGameState->m_CrashItemsPlaced);
}

MissionLabel LabelOfMission(int32_t number)
{
    const auto row = std::ranges::find(MISSIONS, number, &MissionRow::mission);
    // Missions without a row, such as MISSION_MAYA or MISSION_TRAINING, get this general text.
    return row == std::end(MISSIONS) ? MissionLabel{"A call for help"} : row->label;
}

void SetMissionParameters(const CityMission& mission)
{
    CGameState& game = *g_lpGameState;
    // Has to come before the row is applied, because NameWorks replaces the name for missions at
    // works.
    NamePlace(mission);
    const auto row = std::ranges::find(MISSIONS, game.m_nMission, &MissionRow::mission);
    const bool hasRow = row != std::end(MISSIONS);
    if (hasRow)
    {
        if (row->isAtWorks)
            NameWorks();
        SetObject(row->objects);
        SetQuantity(row->quantity);
    }
    // Comes after the row, so what is written to m_nVariant here stands.
    switch (game.m_nMission)
    {
    case MISSION_CONTACT:
        SetContact(mission);
        break;
    case MISSION_ARTEFACT:
    {
        const int piece = PickUnusedArtifact();
        // Pieces 0 to 4 become objects 21 to 25 with types 198 to 202.
        SetMapObject(21 + piece, 198 + piece);
        break;
    }
    case MISSION_CRASH_ITEM:
    {
        const int piece = PickUnusedCrashItem();
        // Pieces 0 to 4 become objects 26 to 30 with types 193 to 197.
        SetMapObject(26 + piece, 193 + piece);
        break;
    }
    case MISSION_HQ:
    case MISSION_LAST_HQ:
        game.m_nLevelArgument = mission.m_nSite;
        break;
    case MISSION_CULT_STRONGHOLD:
    case MISSION_BROOD_STRONGHOLD:
        // For strongholds the variant holds the site and not an object.
        game.m_nVariant = mission.m_nSite;
        g_lpCampaign->m_bCountsVictories = 0;
        break;
    }
    // An order that was set before the call is kept. Without a row there is nothing to roll with,
    // and the iterator mustn't be dereferenced.
    if (game.m_nSpecialOrder == ORDER_NONE && hasRow)
        RollOrder(row->chance, row->orders);
}
