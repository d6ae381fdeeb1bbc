/*
 * Holds the tables that describe civilians to the shared creature code, and creates, wounds, stops
 * and stands them. The variant that Create writes into the record steers nearly everything after
 * it: skin, gun, statistics, standing animation and whether the person counts as an ally. Create
 * leaves a person waiting with one animation queued, and Stop brings him back to that same waiting
 * state. What happens between the two is decided in WorkOutNextActions and ChooseNextActions.
 */
#include "mission/creatures/Civilian.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "mission/creatures/CivilianAnimations.h"
#include "mission/monsters/Monster.h"
#include "mission/units/UnitGeometry.h"
#include "services/Random.h"

namespace
{

constexpr int CLIMBING[] = {
    CIVILIAN_STAIRS_UP, CIVILIAN_STAIRS_DOWN, CIVILIAN_LADDER_UP, CIVILIAN_LADDER_DOWN};
constexpr int BUSY[] = {CIVILIAN_DIES};

constexpr ClimbTable CLIMB{.stairsUp = CIVILIAN_STAIRS_UP,
    .ladderUp = CIVILIAN_LADDER_UP,
    .toLadderUp = CIVILIAN_TO_LADDER_UP,
    .ladderUpLevel = CIVILIAN_LADDER_UP_LEVEL,
    .offLadderUp = CIVILIAN_OFF_LADDER_UP,
    .toLadderDown = CIVILIAN_TO_LADDER_DOWN,
    .ladderDownLevel = CIVILIAN_LADDER_DOWN_LEVEL,
    .offLadderDown = CIVILIAN_OFF_LADDER_DOWN,
    .turnAbout = CIVILIAN_TURN_ABOUT};

const CreatureTable& CivilianTable()
{
    // Built at the first call and then kept, so CivilianAnimations() runs once and later callers
    // get the same table.
    static const CreatureTable TABLE{.className = "CCivilian",
        .frameLists = "Data/Animations/Frame Lists/civilians.dat",
        .animationPaths = {"Data/Animations/Civilian/"},
        .animations = CivilianAnimations(),
        .standingAnimation = CIVILIAN_STAND,
        .dyingAction = CIVILIAN_DIES,
        .choosesOnce = true,
        .deploymentKind = POINT_CIVILIANS,
        .flees = true,
        .climbingActions = CLIMBING,
        .busyActions = BUSY,
        .gore = {.hit = 2, .fall = 10, .tornApart = 20}};
    return TABLE;
}

std::string DrawSkin(std::span<const char* const> skins)
{
    // The list must not be empty, as its size is the divisor.
    return std::string("Civilian/") + skins[GameRand() % skins.size()];
}

std::string SkinOf(int variant)
{
    static constexpr std::array SOLDIERS = {"soldier2", "soldier3", "soldier4", "soldier5"};
    // One name stands here twice, so it is drawn about twice as often as the other.
    static constexpr std::array POLICE = {"police", "police", "police2"};
    static constexpr std::array SCIENTISTS = {"scientist", "scientist2", "scientist3", "scientist4"};
    static constexpr std::array TOWNSPEOPLE = {"business", "business2", "business3", "business4", "business5",
        "business6", "business7", "civvie5", "civvie6", "denimguy"};
    if (variant == CIVILIAN_POLICE)
        return DrawSkin(POLICE);
    // Armed people and allies look like soldiers in each mission. The mission matters for the
    // unarmed alone.
    if (variant != CIVILIAN_UNARMED)
        return DrawSkin(SOLDIERS);
    switch (g_lpGameState->m_nMission)
    {
    case MISSION_PEOPLE_IN_NEED:
    case MISSION_HQ:
    case MISSION_LAST_HQ:
        return DrawSkin(SOLDIERS);
    case MISSION_LAB:
    case MISSION_LAST_LAB:
        // One remainder in five gives a soldier, the other four a scientist.
        return GameRand() % 5 == 2 ? DrawSkin(SOLDIERS) : DrawSkin(SCIENTISTS);
    default:
        return DrawSkin(TOWNSPEOPLE);
    }
}

} // namespace

CCivilian::CCivilian() : CClimber(CivilianTable(), CLIMB) {}

bool CCivilian::IsArmed(const MonsterRecord& person)
{
    return person.Variant == CIVILIAN_ARMED || person.Variant == CIVILIAN_POLICE;
}

bool CCivilian::IsAllied(int record, bool attacking) const
{
    // An ally counts as one of the squad's own except when the question is about attacking.
    return Record(record).Variant == CIVILIAN_ALLY && !attacking;
}

bool CCivilian::DropsTarget(int record) const
{
    constexpr int FARTHEST = 1200;
    const MonsterRecord& person = Record(record);
    // Life is tested first, so the distance is measured to a living target only. At exactly 1200
    // the target is kept.
    return !g_lpMonster->IsCreatureAlive(person.TargetCreature) ||
           DistanceBetweenSprites(person.hSprite, person.TargetCreature) > FARTHEST;
}

bool CCivilian::TakesPosition(
    int /*record*/, const MonsterGroup& /*group*/, int /*soldier*/, CellPoint& /*cell*/) const
{
    // Civilians turn down whatever place a group offers them, and the cell stays as it was.
    return false;
}

bool CCivilian::Create(int record, const NewCreature& request)
{
    // With the rows of their statistics.
    struct Kind
    {
        int gun;
        int statistics;
    };
    // Indexed by variant, so the order must follow CivilianVariant: armed people get gun 2 and row
    // 14, police gun 1 and row 12, the other two gun 0 and row 9.
    constexpr std::array<Kind, 4> KINDS = {{{2, 14}, {1, 12}, {0, 9}, {0, 9}}};
    constexpr int ON_SHOULDER = 2;
    constexpr int UNSEEN = 2; // through walls
    if (request.variant < 0 || request.variant >= std::ssize(KINDS))
        return false;
    WorldPoint at = request.at;
    // The search stands first so that it is made for allies too, but they are created even when it
    // finds no cell.
    if (!g_lpMonster->FindStandingCellNear(at, Table().footprint) && request.variant != CIVILIAN_ALLY)
        return false;

    MonsterRecord& person = Record(record);
    person.Variant = request.variant;
    person.SkinName = SkinOf(request.variant);
    person.ModelParts[0] = g_lpDirect3D->LoadMeshRecord("Data/Models/Civilian.why", 128, 64);
    person.GunAttachment = ON_SHOULDER;
    person.GunModelKind = person.BaseGunModelKind = KINDS[request.variant].gun;
    person.Weapon = KINDS[request.variant].statistics;
    TakeStatistics(person);
    // Replaces the health after TakeStatistics, so it must stay behind that call. Without a row
    // the earlier value remains.
    if (const CreatureStatRecord* const row = g_lpCharacterDatabase->GetCreatureById(person.Weapon))
        person.Health = row->m_nHealth;
    person.CurrentAction = CIVILIAN_WAITS;
    person.NextActions = NO_ACTIONS;
    // DefaultAnimation reads the variant from the record, which therefore has to be set by now.
    person.NextActions[0] = DefaultAnimation(record);
    return MakeSprite(record, at, EVENT_CLASS_CREATURE_UNCREDITED, UNSEEN);
}

// People have one life.
bool CCivilian::Revive(int /*record*/, const WorldPoint& /*at*/)
{
    return false;
}

bool CCivilian::TakeDamage(int record, int damage, int kind, int /*attacker*/)
{
    MonsterRecord& person = Record(record);
    // This kind does nothing at all to civilians, not even bleeding.
    if (kind == DAMAGE_INITIATE_GAS)
        return true;
    person.Health -= damage;
    // As with beasts, 0 is still alive: a person with 5 health survives 5 damage and dies of 6.
    if (person.Health >= 0)
    {
        Bleed(record, Table().gore.hit);
        return true;
    }
    CryOfDeath(record);
    // Torn apart, a person has no fall to play, so -1 is sent. Otherwise ChooseFall picks between
    // falling ahead and falling back.
    g_lpMonster->SendDeathMessage(record,
        kind == DAMAGE_TEARING ? -1 : ChooseFall(record, CIVILIAN_FALL_AHEAD, CIVILIAN_FALL_BACK),
        g_lpSprite->Slot(person.hSprite).heading, -1);
    person.NextActions = NO_ACTIONS;
    return false;
}

void CCivilian::Stop(int record, bool clears)
{
    MonsterRecord& person = Record(record);
    // Compared first, so that a person who already stands doesn't begin the animation again.
    if (CurrentAnimation(record) != DefaultAnimation(record))
        PlayAnimation(record, DefaultAnimation(record));
    if (!clears)
        return;
    person.CurrentAction = CIVILIAN_WAITS;
    g_lpMonster->ClearRoute(record, true);
}

void CCivilian::Stand(int record)
{
    // Starts the animation whether or not it is already playing. Whoever calls this in every turn
    // has to check that first, as FollowRouteStep does.
    const int variant = Record(record).Variant;
    PlayAnimation(record, variant == CIVILIAN_ARMED    ? CIVILIAN_READY_ARMED
                          : variant == CIVILIAN_POLICE ? CIVILIAN_READY_POLICE
                                                       : CIVILIAN_READY);
}
