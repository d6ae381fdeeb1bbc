/*
 * Grows pods, or embryos in MISSION_UNBORN, on free object points of the map and follows them
 * until they are destroyed. Create fills m_Targets and m_nLeft; entries are not removed, so a dead
 * target stays in the list with health below 1 and its cell can still be freed later. Damage alone
 * lowers the health and the count, and the other methods go by them. The cell type in the zone map
 * follows the target: CELL_POD while it lives, CELL_SOLID afterwards, until FreeCells empties it.
 */
#include "mission/objective/Targets.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/LevelType.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/PowerTable.h"
#include "mission/squad/Powers.h"
#include "mission/units/Placement.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Hits.h"
#include "render/ScriptCommands.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <array>

namespace
{

constexpr int HEIGHT = 4;    // levels
constexpr int CELL_POD = 51; // the type of its cells

bool AreEmbryos()
{
    return g_lpGameState->m_nMission == MISSION_UNBORN;
}

constexpr int BREATHS = 12, WRECK = 12; // pictures of a pod

// From each picture of its breath it falls together in another way.
using FallScript = std::array<uint8_t, 17>;
// Three leading bytes, eight pictures that carry on from the one shown, and the six of END make up
// the 17. With now at 10 the eight are 11, 0, 1, 2, 3, 4, 5 and 6, so the breath runs on without a
// jump before the wreck.
constexpr auto POD_FALLS = []
{
    std::array<FallScript, BREATHS> scripts{};
    for (int now = 0; now < BREATHS; now++)
    {
        FallScript& script = scripts[now];
        script = {SCRIPT_DELAY, 0, SCRIPT_MODE};
        for (int i = 1; i <= 8; i++)
            script[2 + i] = static_cast<uint8_t>((now + i) % BREATHS);
        constexpr std::array<uint8_t, 6> END{
            0, SCRIPT_LABEL, WRECK, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
        std::ranges::copy(END, script.begin() + 11);
    }
    return scripts;
}();
constexpr uint8_t POD_BREATHES[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, 0, SCRIPT_LABEL, 1, 2, 3, 4, 5, 6, 7, 8, 9,
    10, 11, 0, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
constexpr uint8_t EMBRYO_MOVES[] = {
    SCRIPT_DELAY, 0, SCRIPT_MODE, 0, SCRIPT_LABEL, 1, 2, 3, 4, 0, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};
constexpr uint8_t EMBRYO_DIES[] = {SCRIPT_DELAY, 0, SCRIPT_MODE, 0, 1, 2, 3, 4, 0, 1, 2, 3, 4, SCRIPT_LABEL,
    5, SCRIPT_GO_TOO, SCRIPT_LABEL, SCRIPT_CLOSE};

FrameTable PicturesOf(int variant)
{
    constexpr std::array PODS = {"16-bit/sprites/misc/spores/bspor", "16-bit/sprites/misc/spores/pspor",
        "16-bit/sprites/misc/spores/ospor"};
    return AreEmbryos() ? g_lpObjective->m_Looks.FramesOf("16-bit/sprites/misc/embryo/emb", 1, 6, 3)
                        : g_lpObjective->m_Looks.FramesOf(PODS.at(variant), 1, 13, 3);
}

int PlaceTarget(const CellPoint& cell, int variant)
{
    const FrameTable frames = PicturesOf(variant);
    const WorldPoint corner = CellCorner(cell);
    // Where the upper left corner of the picture comes, so that it grows out of the middle of its cell.
    const WorldPoint at = AreEmbryos() ? WorldPoint{corner.x - 83, corner.y - 21, corner.z}
                                       : WorldPoint{corner.x - 71, corner.y + 10, corner.z};
    const int sprite =
        g_lpSprite->CreateSpriteEx({.position = at, .pool = POOL_FORCED, .cell = cell}, frames, {});
    if (sprite == -1)
        return -1;
    SpriteSlot& made = g_lpSprite->Slot(sprite);
    made.cell = cell;
    made.depthBias = AreEmbryos() ? 262144 : 1048576;
    made.wallMode = !AreEmbryos();
    MakeTarget(sprite, EVENT_CLASS_POD);
    g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
    g_lpSprite->StartScript(
        sprite, AreEmbryos() ? FrameScript(EMBRYO_MOVES) : FrameScript(POD_BREATHES), frames);
    return sprite;
}

int DrawVariant()
{
    const int draw = GameRand() % 100;
    // The values 0 to 49 give variant 0, 50 to 80 give 1 and 81 to 99 give 2, which is 50, 31 and
    // 19 per cent.
    return draw < 50 ? 0 : draw < 81 ? 1 : 2;
}

} // namespace

void Targets::Create()
{
    constexpr std::array SHARES = {40, 50, 60}; // of the places, in per cent
    constexpr int POD = 3;                      // in the table of creatures
    constexpr int FIRST_STAGE = 2;
    const CGameState& game = *g_lpGameState;
    if ((game.m_nCampaignStage < FIRST_STAGE && !AreEmbryos()) || game.m_nMission == MISSION_TRAINING)
        return;
    std::vector<DeploymentPoint*> places;
    for (DeploymentPoint& point : g_lpZoneMap->deployment.OfKind(POINT_OBJECT))
        if (!point.used)
            places.push_back(&point);
    // Whole numbers round down: 7 free places at difficulty 0 make 280 / 100, so 2. With 2 places
    // it would be 0, which is why the embryos get at least 1, though not more than there are
    // places.
    const size_t share = SHARES.at(std::clamp(game.m_nDifficulty, 0, 2)) * places.size() / 100;
    const size_t count = std::min(AreEmbryos() ? std::max<size_t>(share, 1) : share, places.size());

    const CreatureStatRecord* const pod = g_lpCharacterDatabase->GetCreatureById(POD);
    while (m_Targets.size() < count && !places.empty())
    {
        const auto drawn = places.begin() + GameRand() % std::ssize(places);
        DeploymentPoint& place = **drawn;
        // Taken off the list before it is tried, so a place that blocks the way or gets no sprite
        // is not drawn again and the loop must end. There may then be fewer targets than count.
        places.erase(drawn);
        const CellPoint cell = place.Cell();
        if (!g_lpLocation->LeavesWayOpen(1, cell))
            continue;
        const int variant = AreEmbryos() ? 0 : DrawVariant();
        const int sprite = PlaceTarget(cell, variant);
        if (sprite == -1)
            continue;
        place.used = true;
        ReplaceCellTypeInBox(g_lpZoneMap->grid, cell, 1, 1, HEIGHT, CELL_EMPTY, CELL_POD);
        m_Targets.push_back({sprite, variant, pod ? pod->m_nHealth : 1, cell});
    }
    m_nLeft = static_cast<int32_t>(m_Targets.size());
}

bool Targets::Damage(int sprite, int damage)
{
    const auto target = std::ranges::find(m_Targets, sprite, &Target::sprite);
    // The health is tested before it is lowered, so a dead target takes no more hits and m_nLeft
    // goes down once for each. From 5, a hit of 4 leaves 1 and returns false; one more point
    // returns true.
    if (target == m_Targets.end() || target->health < 1 || (target->health -= damage) >= 1)
        return false;
    const CellPoint& cell = target->cell;
    ReplaceCellTypeInBox(g_lpZoneMap->grid, cell, 1, 1, HEIGHT, CELL_POD, CELL_SOLID);
    for (const auto& [type, above] : {std::pair{EXPLOSION_FLESH, 30}, {EXPLOSION_COLUMN, 54}})
        g_lpExplosions->Spawn(
            {.at = {static_cast<float>(cell.x * CELL_SIZE), static_cast<float>(cell.y * CELL_SIZE),
                 static_cast<float>(cell.z * LEVEL_HEIGHT + above)},
                .type = type,
                .delay = 1});
    // Read before the new script starts, since it picks the fall that follows on from this
    // picture. The clamp keeps it inside the 12 scripts.
    const int now = std::clamp(g_lpSprite->Slot(sprite).frameNumber, 0, BREATHS - 1);
    MakeUntouchable(sprite);
    g_lpSprite->StartScript(sprite, AreEmbryos() ? FrameScript(EMBRYO_DIES) : FrameScript(POD_FALLS.at(now)),
        PicturesOf(target->variant));
    m_nLeft--;
    return true;
}

void Targets::Train(int soldier)
{
    constexpr int TURNS = 20;
    constexpr std::array GAINS = {6, 2, 4}; // by variant, as the level that it feeds
    SoldierRecord& record = g_lpPlayerCharacter->Soldiers()[soldier];
    if (m_nLeft == 0 || record.PendingPower || record.IsUsingPower())
        return;
    const CellPoint own = g_lpPlayerCharacter->Cell(soldier);
    for (const Target& target : m_Targets)
    {
        const bool isBeside =
            std::abs(target.cell.x - own.x) + std::abs(target.cell.y - own.y) == 1 && target.cell.z == own.z;
        // The count belongs to the soldier, not to the pod, and stays as it is when he walks away.
        // It goes up only beside a living target; from 0, the first 20 rounds pass and the 21st
        // pays out.
        if (!isBeside || target.health < 1 || ++m_TrainingTurns.at(soldier) <= TURNS)
            continue;
        m_TrainingTurns.at(soldier) = 0;
        record.PowerLevel = target.variant;
        int32_t& energy = record.PowerEnergy.at(POWER_PRICES.at(target.variant).energy);
        // The effect is decided before the gain is added, so it does not show when the energy was
        // already full.
        if (energy < FULL_ENERGY && FindPower(record.PowerKind, target.variant))
            SpawnPowerEffect(g_lpPlayerCharacter->Position(soldier));
        energy = std::min(energy + GAINS.at(target.variant), FULL_ENERGY);
    }
}

void Targets::PressBrood() const
{
    constexpr int FEW = 20; // per cent
    constexpr uint32_t TURNS_BETWEEN = 40;
    const int32_t place = g_lpLevel->m_nLevelType;
    const bool isInCity =
        (place >= LEVEL_UPTOWN_RESIDENTIAL && place <= LEVEL_DOCKS) || place == LEVEL_SEWERS;
    // An empty list has to be ruled out first, as its size is a divisor below. With 1 of 7 pods
    // left the share is 14 and the brood suffers; with 1 of 5 it is 20, which is not few enough.
    if (m_Targets.empty() || AreEmbryos() || !isInCity || g_nTickCounter % TURNS_BETWEEN != 0 ||
        m_nLeft * 100 / std::ssize(m_Targets) >= FEW)
        return;
    const auto isOfBrood = [](const MonsterRecord& creature)
    {
        return creature.InUse && creature.Alive && creature.GroupId != -1 &&
               creature.MonsterType != MONSTER_FAITHFUL && creature.MonsterType != MONSTER_CIVILIAN;
    };
    // The first record that fits is taken, whatever its health, and the hit is then made twice as
    // large as that.
    const auto weakest = std::ranges::find_if(g_lpMonster->m_Records, isOfBrood);
    if (weakest != g_lpMonster->m_Records.end())
        TakeHit({.slot = weakest->hSprite,
            .damage = 2 * weakest->Health,
            .direction = 0,
            .kind = DAMAGE_TEARING});
}

void Targets::FreeCells() const
{
    // Both types are cleared, since the target may be alive or dead by now.
    for (const Target& target : m_Targets)
        for (const int type : {CELL_POD, int{CELL_SOLID}})
            ReplaceCellTypeInBox(g_lpZoneMap->grid, target.cell, 1, 1, HEIGHT, type, CELL_EMPTY);
}

int Targets::LevelFedBy(int sprite) const
{
    const auto pod = std::ranges::find(m_Targets, sprite, &Target::sprite);
    return pod == m_Targets.end() || pod->health < 1 || AreEmbryos() ? -1 : pod->variant;
}

std::vector<int32_t> Targets::Sprites() const
{
    std::vector<int32_t> sprites;
    for (const Target& target : m_Targets)
        if (target.health > 0)
            sprites.push_back(target.sprite);
    return sprites;
}

void Targets::Hash(StateHash& hash) const
{
    // The cell and the variant are left out: they do not change after Create.
    hash.Add(m_nLeft);
    for (const int32_t turns : m_TrainingTurns)
        hash.Add(turns);
    for (const Target& target : m_Targets)
        hash.Add(target.sprite, target.health);
}
