/*
 * Creates a creature with two sprites, a man and a beast, and decides whom it hunts, how it takes
 * wounds and how it attacks. MakeForms builds both sprites and starts it as a man; from then on
 * hSprite names the form in use and SatyrState has to agree with it. TryAttack queues a blow or a
 * shot and leaves in Frame what is to follow, which ChooseInFight reads once the animation has
 * ended. Attack sends off the bolts. Fall gives up the sprite that is not in use, so a body has
 * just one.
 */
#include "mission/creatures/Satyr.h"

#include "campaign/ItemNumber.h"
#include "map/RouteFinder.h"
#include "mission/creatures/CreatureClasses.h"
#include "mission/creatures/SatyrAnimations.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterGroup.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "render/Sprite.h"
#include "services/Random.h"

#include <algorithm>

namespace
{

// SPINS is defined again in SatyrMovement.cpp and both must keep the same value, since the spin is
// begun there and tested here.
constexpr int STAIRS_UP = 9, STAIRS_DOWN = 13, SPINS = 18; // actions
constexpr int CLIMBING[] = {STAIRS_UP, STAIRS_DOWN};
constexpr int BUSY[] = {HUNTER_TURNS, HUNTER_DIES, SPINS};
constexpr ClimbTable CLIMB{.stairsUp = STAIRS_UP};

constexpr int ALLY = 1; // a variant

const CreatureTable& SatyrTable()
{
    static constexpr std::array VOICES = {257, 258};
    static const CreatureTable TABLE{.className = "CSatyr",
        .frameLists = "Data/Animations/Frame Lists/Satyr.dat",
        .animationPaths = {"Data/Animations/Satyr/_satcom_"},
        .animations = SatyrAnimations(),
        .body = CREATURE_BODIES[MONSTER_SATYR],
        .standingAnimation = SATYR_STAND,
        .routeMode = WALKS_TO_LADDER,
        .climbingActions = CLIMBING,
        .busyActions = BUSY,
        .surerByCell = 10,
        .blow = {.reach = 50,
            .equipment = GEAR_SATYRS_BLOW,
            .kind = DAMAGE_SATYR_BLOW,
            .equipmentToPeople = GEAR_ULTRASONIC_HORN},
        .gore = {.hit = 3, .fall = 3, .tornApart = 11},
        .voices = VOICES};
    return TABLE;
}

} // namespace

CSatyr::CSatyr() : CHunter(SatyrTable(), CLIMB) {}

// During a spin this still gives the old form, because SatyrState changes only in EndSpin.
bool CSatyr::IsBeast(int record)
{
    return Record(record).SatyrState == SATYR_BEAST;
}

// A creature without a group is not the last of one, and a group that began with a single member
// counts as last from the start.
bool CSatyr::IsLast(int record)
{
    const MonsterGroup* const group = g_lpMonster->FindGroupOfMonster(record);
    return group && group->AliveCount == 1;
}

bool CSatyr::IsLow(int record)
{
    return IsBeast(record) && Record(record).Stance == STANCE_CROUCH;
}

bool CSatyr::IsAllied(int record, bool /*attacking*/) const
{
    return Record(record).Variant == ALLY;
}

int CSatyr::ChooseVariant(const NewGroup& /*group*/) const
{
    return 0;
}

// --- Creation.

bool CSatyr::Create(int record, const NewCreature& request)
{
    WorldPoint at = request.at;
    // Any variant but 0 becomes ALLY. It has to be stored before the next line, where IsAllied
    // reads it.
    Record(record).Variant = request.variant == 0 ? 0 : ALLY;
    // The search for a standing cell is made for everyone, but only an ally is still created when
    // it fails.
    return (g_lpMonster->FindStandingCellNear(at, Table().footprint) || IsAllied(record, false)) &&
           MakeForms(record, at);
}

// Unlike Create, this neither looks for a free cell nor writes Variant, so the creature comes back
// at the given point.
bool CSatyr::Revive(int record, const WorldPoint& at)
{
    return MakeForms(record, at);
}

bool CSatyr::MakeForms(int record, const WorldPoint& at)
{
    static constexpr std::array SUITS = {"business", "business2", "business3", "business4", "business5",
        "business6", "business7", "civvie5", "civvie6", "denimguy"};
    constexpr int BEASTS = 7, SATYR = 23;
    constexpr int SEEN_RED = 1, UNSEEN = 2; // through walls
    MonsterRecord& creature = Record(record);
    creature.Weapon = SATYR;
    TakeStatistics(creature);

    // Skins are numbered from 1: a draw of 9 leaves 2 and gives "satyr/satyr3".
    creature.SkinName = "satyr/satyr" + std::to_string(1 + GameRand() % BEASTS);
    creature.ModelParts[0] = g_lpDirect3D->LoadMeshRecord("Data/Models/Satyr.why", 256, 128);
    creature.NextActions = Animations(SATYR_STAND);
    if (!MakeSprite(record, at, EVENT_CLASS_CREATURE, SEEN_RED))
        return false;
    // The second MakeSprite below puts the man's sprite into hSprite, so the beast's has to be
    // kept here first.
    creature.hBeastSprite = creature.hSprite;
    g_lpSprite->SetCoordinateSystem(creature.hBeastSprite, WORLD_COORDINATES);
    g_lpSprite->SetVisible(creature.hBeastSprite, 0);
    g_lpSprite->Slot(creature.hBeastSprite).hidden = true;

    // The exchange puts the suit into SkinName for the next sprite and keeps the beast's skin
    // aside. A second exchange below moves the suit to DisguiseSkinName and gives SkinName the
    // beast's skin back.
    const std::string beast =
        std::exchange(creature.SkinName, std::string("Civilian/") + SUITS[GameRand() % SUITS.size()]);
    creature.ModelParts[0] = g_lpDirect3D->LoadMeshRecord("Data/Models/male human.why", 128, 64);
    creature.NextActions = Animations(SATYR_STAND_AS_MAN);
    if (!MakeSprite(record, at, EVENT_CLASS_CREATURE_UNCREDITED, UNSEEN))
    {
        // Without this a failed second sprite would leave the hidden beast behind with no creature
        // to own it.
        g_lpSprite->RemoveSprite(creature.hBeastSprite);
        return false;
    }
    creature.hDisguiseSprite = creature.hSprite;
    creature.DisguiseSkinName = std::exchange(creature.SkinName, beast);
    creature.SatyrState = SATYR_HUMAN;
    creature.CurrentAction = HUNTER_CREATED;
    return true;
}

// --- Whom it hunts.

bool CSatyr::Notices(int record, const Sighting& sighting) const
{
    // Whoever wears this armour variant is not noticed at any distance. A soldier of -1 has no
    // entry in Soldiers(), so that is tested before the index is used.
    constexpr int UNKNOWN_SCENT = 4; // a suit
    return sighting.distance <= Record(record).AttackRange &&
           (sighting.soldier == -1 ||
               g_lpPlayerCharacter->Soldiers()[sighting.soldier].ArmourVariant != UNKNOWN_SCENT);
}

// A dead target is dropped at once. Beyond FARTHEST the creature gives up too, unless it is the
// last of its group and has no order to hold: at 1300 one of three turns back, while a lone
// survivor goes on.
bool CSatyr::DropsTarget(int record) const
{
    constexpr int FARTHEST = 1200;
    const MonsterRecord& creature = Record(record);
    if (!g_lpMonster->IsCreatureAlive(creature.TargetCreature))
        return true;
    return PursuitDistance(record) > FARTHEST &&
           (creature.GroupBehaviour == BEHAVIOUR_HOLD || !IsLast(record));
}

bool CSatyr::TakesPosition(int record, const MonsterGroup& /*group*/, int soldier, CellPoint& cell) const
{
    const MonsterRecord& creature = Record(record);
    // A spin or a fight whose next step is already planned must not be broken off; in a fight a
    // new place is taken only while Frame is DECIDES.
    if (creature.CurrentAction == SPINS ||
        (creature.CurrentAction == HUNTER_FIGHTS && creature.Frame != DECIDES))
        return false;
    // Within the same area a new place is worth taking only if the soldier is moving; with no
    // soldier, it is refused.
    return !IsSameArea(creature, cell) ||
           (soldier != -1 && !g_lpPlayerCharacter->Soldiers()[soldier].AnimMoves);
}

// --- Wounds.

bool CSatyr::TakeDamage(int record, int damage, int kind, int attacker)
{
    // These kinds return before Health or the hit marks are touched, so its own kind's bolts
    // cannot wound it.
    constexpr TypeSet HARMLESS{DAMAGE_SATYR_BOLT, DAMAGE_INITIATE_GAS, DAMAGE_STUNNING_GAS, DAMAGE_ICY_WATER};
    constexpr int CRY = 260, CRIES = 2;
    MonsterRecord& creature = Record(record);
    if (HARMLESS.Has(kind))
        return true;
    creature.Health -= damage;
    if (kind == DAMAGE_SHOVE)
        return !IsBeast(record) || !ThrowOver(record, SATYR_FALL, attacker);
    // Exactly zero is still alive: with a Health of 10, damage of 10 leaves it standing and 11
    // kills it.
    if (creature.Health < 0)
    {
        Cry(record, CRY + CosmeticRand() % CRIES);
        // Only a beast that stays whole has a falling animation to play; a man or a torn body
        // passes -1 instead.
        Die(record, IsBeast(record) && !TearsApart(kind) ? SATYR_FALL : -1, attacker);
        return false;
    }
    creature.LastHitTick = g_lpLocation->m_nMissionClock;
    creature.WasHit = 1;
    Bleed(record, Table().gore.hit);
    return true;
}

void CSatyr::Fall(int record, int animation, float heading)
{
    MonsterRecord& creature = Record(record);
    // A reference, so that the -1 below lands in the record itself and the removed sprite's number
    // is not kept.
    int32_t& other =
        creature.hSprite == creature.hBeastSprite ? creature.hDisguiseSprite : creature.hBeastSprite;
    g_lpSprite->RemoveSprite(other);
    other = -1;
    // It may have died half-way between the two.
    SpriteSlot& body = g_lpSprite->Slot(creature.hSprite);
    // In a spin FadeForms fades this form from frame 5 and hides it from frame 20, so without the
    // reset the body could stay half faded or unseen.
    body.hidden = false;
    body.fadeLevel = 0;
    CHunter::Fall(record, animation, heading);
}

// --- Its attacks.

bool CSatyr::TryAttack(int record)
{
    // Both limits are exclusive in their own way: 384 is still in reach of a shot, while 49 is
    // already too far for a blow, which needs 48 or less.
    constexpr int REACH = 384, AT_HAND = 49;
    MonsterRecord& creature = Record(record);
    if (!IsBeast(record) || !HasLiveTarget(record))
        return false;
    const int target = creature.TargetCreature;
    const int distance = DistanceBetweenSprites(creature.hSprite, target);
    if (distance > REACH || CellOfSprite(creature.hSprite).z != CellOfSprite(target).z ||
        !g_lpMonster->HasLineOfFire(creature.hSprite, target, true) || !g_lpMonster->HasStandingRoom(record))
        return false;

    // The walk is ended before the fight begins, or the old script and route would carry it on
    // while it attacks.
    g_lpSprite->StopScript(creature.hSprite);
    g_lpMonster->ClearRoute(record, true);
    creature.CurrentAction = HUNTER_FIGHTS;
    if (IsLow(record))
    {
        // Rising takes this turn. DECIDES makes ChooseInFight call TryAttack again afterwards, and
        // the blow or shot is chosen then.
        creature.Frame = DECIDES;
        Queue(record, SATYR_POP_UP);
        return true;
    }
    FaceTarget(record);
    const bool strikes = distance < AT_HAND;
    // The draw of 0 to 3 covers animations 11 to 14, both kicks and both strikes.
    Queue(record, strikes ? SATYR_KICK_LEFT + GameRand() % 4 : SATYR_FIRE);
    // After a shot the last of a group simply decides anew. Others step aside on a draw of 5 to 9
    // and retreat on 0 to 4. A blow is always followed by a retreat.
    if (!strikes && IsLast(record))
        creature.Frame = DECIDES;
    else if (!strikes && GameRand() % 10 >= 5)
        creature.Frame = STEPS_ASIDE;
    else
    {
        creature.Frame = RETREATS;
        PickRetreat(record);
    }
    if (const int soldier = g_lpPlayerCharacter->FindBySprite(target); soldier != -1)
        g_lpPlayerCharacter->PlayEngagedCue(soldier);
    return true;
}

int CSatyr::PickSidestep(int record) const
{
    constexpr int VAULT = 96, STEP = 32;
    const float heading = g_lpSprite->Slot(Record(record).hSprite).heading;
    const auto hasRoom = [&](float turn, int way)
    { return g_lpMonster->HasRoomToFlyBack(record, heading + turn, way, Table().footprint.height); };
    // A draw of 0 prefers the vault to the left and 1 the one to the right, each taking the other
    // side when its own is blocked. A draw of 2 allows only the short step to the left and gives
    // -1 without trying the vaults.
    const int draw = GameRand() % 3;
    if (draw == 2)
        return hasRoom(-90, STEP) ? SATYR_STEP_LEFT : -1;
    const bool canGoLeft = hasRoom(-90, VAULT), canGoRight = hasRoom(90, VAULT);
    if (canGoLeft && (draw == 0 || !canGoRight))
        return SATYR_VAULT_LEFT;
    return canGoRight ? SATYR_VAULT_RIGHT : -1;
}

void CSatyr::PickRetreat(int record)
{
    constexpr int STEPS = 8;
    MonsterRecord& creature = Record(record);
    const std::vector<ReachedCell> cells = g_lpLocation->m_pRouteFinder->FloodReachable(
        {.start = CellOfSprite(creature.hSprite), .generations = STEPS});
    // The attack cell is then left as it was; ChooseInFight checks it for -1 before going there.
    if (cells.empty())
        return;
    // The choice runs from the first waiting cell to the end of the list. With 30 cells and the
    // first waiting one at index 22, it is drawn from the 8 at 22 to 29; if none is waiting, all
    // 30 are open to it.
    const auto far = std::ranges::find(cells, REACHED_WAITING, &ReachedCell::kind);
    const auto first = far == cells.end() ? cells.begin() : far;
    const CellPoint& cell = first[GameRand() % (cells.end() - first)].cell;
    creature.SetAttackCell(cell);
}

// The last one of a group fires twice, and one of the bolts flies straight.
void CSatyr::Attack(int record, int targetStance)
{
    constexpr float BESIDE = 10; // degrees
    const MonsterRecord& creature = Record(record);
    // Measured once, before fire turns the sprite, so that both bolts of a double shot are laid
    // from the same line.
    const float heading = AngleBetweenSprites(creature.hSprite, creature.TargetCreature);
    const auto fire = [&](float turn)
    {
        const float way = NormaliseHeading(heading + turn);
        g_lpSprite->SetAngles(creature.hSprite, way, 0);
        g_lpMonster->FireCreaturesShot(record,
            {.type = 9,
                .ammunition = GEAR_SATYRS_BOLT,
                .heading = way,
                .elevation = ElevationToTarget(creature.hSprite, creature.TargetCreature, targetStance, 0),
                .reachOfCell = CELL_SIZE,
                .damageKind = DAMAGE_SATYR_BOLT});
    };
    if (IsLast(record))
    {
        fire(0);
        fire(GameRand() % 2 == 1 ? BESIDE : -BESIDE);
    }
    else
        fire(DrawMiss(record));
    // Called once for the whole attack, even when two bolts were fired.
    g_lpMonster->ReactToAttack(creature.TargetCreature, record);
}
