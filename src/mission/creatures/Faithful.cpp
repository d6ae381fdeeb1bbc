/*
 * Creates and revives cultists, halts them, and handles their wounds and deaths. On creation Arm
 * turns the rough kind asked for into a variant with a gun and a row of statistics; skin, health
 * and first animation follow from that, so it has to run first. All of it works on the
 * MonsterRecord found by its index, and the CurrentAction, Frame and NextActions left there are
 * what the choices of later turns go on from. Whether the variant counts as armed decides between
 * two sets of animations.
 */
#include "mission/creatures/Faithful.h"

#include "campaign/CharacterDatabase.h"
#include "devices/SoundEffects.h"
#include "display/ImageFile.h"
#include "mission/creatures/CreatureClasses.h"
#include "mission/creatures/FaithfulAnimations.h"
#include "mission/location/Location.h"
#include "mission/monsters/Monster.h"
#include "mission/monsters/MonsterCommands.h"
#include "mission/squad/GunfireScripts.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Gore.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"

namespace
{

constexpr int CLIMBING[] = {
    FAITHFUL_STAIRS_UP, FAITHFUL_STAIRS_DOWN, FAITHFUL_LADDER_UP, FAITHFUL_LADDER_DOWN};
constexpr int BUSY[] = {HUNTER_TURNS, HUNTER_DIES};

// stairsUp and ladderUp are the same actions as in CLIMBING, so a change to one list has to be
// made in the other.
constexpr ClimbTable CLIMB{.stairsUp = FAITHFUL_STAIRS_UP,
    .ladderUp = FAITHFUL_LADDER_UP,
    .toLadderUp = FAITHFUL_TO_LADDER_UP,
    .ladderUpLevel = FAITHFUL_LADDER_UP_LEVEL,
    .offLadderUp = FAITHFUL_OFF_LADDER_UP,
    .toLadderDown = FAITHFUL_TO_LADDER_DOWN,
    .ladderDownLevel = FAITHFUL_LADDER_DOWN_LEVEL,
    .offLadderDown = FAITHFUL_OFF_LADDER_DOWN,
    .turnAbout = FAITHFUL_TURN_ABOUT};

// Built at the first call and shared from then on, so it is ready whenever a constructor asks for
// it, whatever the order in which static objects are set up. VOICES is static as well and lives as
// long as the table.
const CreatureTable& FaithfulTable()
{
    static constexpr std::array VOICES = {68, 69, 70, 71, 72, 73, 74, 75};
    static const CreatureTable TABLE{.className = "CFaithful",
        .frameLists = "Data/Animations/Frame Lists/Faithful.dat",
        .animationPaths = {"Data/Animations/Faithful/_fm_"},
        .animations = FaithfulAnimations(),
        .body = CREATURE_BODIES[MONSTER_FAITHFUL],
        .standingAnimation = FAITHFUL_STAND,
        .climbingActions = CLIMBING,
        .busyActions = BUSY,
        .surerByCell = 10,
        .blow = {.reach = 50, .fixedDamage = 10, .kind = DAMAGE_FAITHFUL_BLOW},
        .gore = {.hit = 19, .fall = 19, .tornApart = 20},
        .voices = VOICES,
        .callsOnItsWay = false};
    return TABLE;
}

// The rows of their statistics.
enum Statistics : int32_t
{
    STATS_USUAL = 15,
    STATS_LEADER = 52,
    STATS_GROUP_LEADER = 53,
    STATS_TRAINING = 59, // and the next two
};

// Club models have consecutive numbers from FIRST_CLUB on, here 17 to 23.
constexpr int CLUBS = 7;

// The row of a gun file that says which vertices hold it.
enum Attachment : int32_t
{
    HELD_LEFT = 1,
    HELD_ON_SHOULDER = 2,
    HELD_RIGHT = 3,
};

// The remainder is 0 to 15, so the names run from faithful/faith1 to faithful/faith16.
std::string DrawSkin()
{
    constexpr int ROBES = 16;
    return "faithful/faith" + std::to_string(1 + GameRand() % ROBES);
}

std::string DrawMonksSkin()
{
    constexpr std::array<const char*, 4> MONKS = {
        "faithful/faithtibet", "faithful/faithtibet2", "faithful/faithtibet3", "faithful/faithtibet4"};
    return MONKS[GameRand() % MONKS.size()];
}

// Takes both the kind asked for and the variant that Arm made of it, since the leader is known by
// his variant and the others by their request. The order of the tests matters: a leader keeps his
// own skin in any mission, and an ally (request 2) wears a common robe even where the rest are
// monks.
std::string SkinOf(int request, int variant)
{
    const int mission = g_lpGameState->m_nMission;
    // The special skin is used only if its file is there; otherwise the leader looks as he does
    // elsewhere.
    if (variant == FAITHFUL_LEADER)
        return mission == MISSION_HUNTER &&
                       DataFileExists("Data/Graphics/16-Bit/Textures", "faithful/faithhunter.spr")
                   ? "faithful/faithhunter"
                   : "faithful/faithleader";
    if (request == 2)
        return DrawSkin();
    if (mission == MISSION_TOTEM || (mission == MISSION_MONASTERY && request == 0))
        return DrawMonksSkin();
    return mission == MISSION_TRAINING && request == 0 ? "faithful/faithctd" : DrawSkin();
}

constexpr int SEEN_RED = 1; // through walls

bool Coin()
{
    return GameRand() % 2 == 1;
}

} // namespace

CFaithful::CFaithful() : CHunter(FaithfulTable(), CLIMB) {}

// Armed means with a gun. A clubman has a model in his hand and still counts as unarmed, so he
// strikes where others shoot. It goes by the variant, so a change of the gun in hand makes no
// difference.
bool CFaithful::IsArmed(const MonsterRecord& creature)
{
    return creature.Variant != FAITHFUL_FIGHTER && creature.Variant != FAITHFUL_CLUBMAN &&
           creature.Variant != FAITHFUL_ALLY;
}

// --- Creation.

// What is asked for is a rough kind; what he carries makes him one of the variants.
void CFaithful::Arm(MonsterRecord& creature, const NewCreature& request)
{
    // The gun is written twice: GunModelKind is the one in hand and may change in a fight,
    // BaseGunModelKind is the one he goes back to.
    const auto become = [&creature](FaithfulVariant variant, Attachment hold, int gun, Statistics row)
    {
        creature.Variant = variant;
        creature.GunAttachment = hold;
        creature.GunModelKind = creature.BaseGunModelKind = gun;
        creature.Weapon = row;
    };
    constexpr int HEAVY_CHANCE = 10;
    // An ordinary request 0 gives a machine gun in 10 of 100 cases; the other 90 are split evenly
    // between rifle and shotgun. Riflemen get grenades in any case, shotgun men in half the cases.
    switch (request.variant)
    {
    case 0:
        if (request.isLeader)
        {
            g_lpGameState->m_BroodTallies[0]++;
            become(FAITHFUL_RIFLEMAN, HELD_ON_SHOULDER, GUN_RIFLE, STATS_GROUP_LEADER);
            // The second gun of a group leader. The rifle stays his base gun, to which he returns
            // after using this one.
            creature.AltGunModelKind = Coin() ? GUN_ROCKETS : GUN_FLAMES;
        }
        else if (GameRand() % 100 < HEAVY_CHANCE)
            become(FAITHFUL_HEAVY_GUNNER, HELD_ON_SHOULDER, GUN_MACHINE_GUN, STATS_GROUP_LEADER);
        else if (Coin())
        {
            become(FAITHFUL_RIFLEMAN, HELD_ON_SHOULDER, GUN_RIFLE, STATS_USUAL);
            creature.CarriesGrenades = 1;
        }
        else
        {
            become(FAITHFUL_GUNNER, HELD_ON_SHOULDER, GUN_SHOTGUN, STATS_USUAL);
            creature.CarriesGrenades = Coin();
        }
        break;
    case 1:
        // One in five fights with bare hands, the other four get a club in either hand.
        if (GameRand() % 5 == 1)
            become(FAITHFUL_FIGHTER, HELD_RIGHT, GUN_NONE, STATS_USUAL);
        else
        {
            const Attachment hand = Coin() ? HELD_RIGHT : HELD_LEFT;
            become(FAITHFUL_CLUBMAN, hand, FIRST_CLUB + GameRand() % CLUBS, STATS_USUAL);
        }
        break;
    case 2:
        become(FAITHFUL_ALLY, HELD_RIGHT, GUN_NONE, STATS_USUAL);
        break;
    default:
        become(FAITHFUL_LEADER, HELD_ON_SHOULDER, GUN_MACHINE_GUN, STATS_LEADER);
        break;
    }
}

// Answers false if there is no cell to stand on, which leaves the record untouched, or if the
// sprite can't be made. The search works on a copy of the place, so the request keeps its own. It
// runs for an ally too, but he is created even if it fails.
bool CFaithful::Create(int record, const NewCreature& request)
{
    constexpr int ALLY_REQUEST = 2;
    MonsterRecord& creature = Record(record);
    WorldPoint at = request.at;
    if (!g_lpMonster->FindStandingCellNear(at, Table().footprint) && request.variant != ALLY_REQUEST)
        return false;

    Arm(creature, request);
    creature.SkinName = SkinOf(request.variant, creature.Variant);
    creature.ModelParts[0] = g_lpDirect3D->LoadMeshRecord("Data/Models/Male Human.why", 128, 64);
    if (g_lpGameState->m_nMission == MISSION_TRAINING)
    {
        // Replaces the row that Arm chose, so it has to come before TakeStatistics. The option is
        // held to 0 to 2, which gives rows 59 to 61. Difficulty doesn't count in training.
        creature.Weapon =
            STATS_TRAINING + std::clamp(g_lpGameState->m_TrainingOptions[TRAINING_WEAPONS], 0, 2);
        TakeStatistics(creature);
    }
    else
    {
        TakeStatistics(creature);
        const int difficulty = g_lpGameState->m_nDifficulty;
        // A tenth in whole numbers: 45 health gives 4, so he starts with 41 at difficulty 0, 45 at
        // 1 and 53 at 2. Below 10 health the difficulty changes nothing.
        const int tenth = creature.Health / 10;
        creature.Health += difficulty == 0 ? -tenth : difficulty == 2 ? 2 * tenth : 0;
    }

    creature.CurrentAction = HUNTER_CREATED;
    creature.NextActions = NO_ACTIONS;
    creature.NextActions[0] = IsArmed(creature) ? FAITHFUL_STAND_ARMED : FAITHFUL_STAND;
    if (!MakeSprite(record, at, EVENT_CLASS_CREATURE, SEEN_RED))
        return false;
    if (g_lpGameState->m_nMission == MISSION_TOTEM && creature.Variant != FAITHFUL_ALLY)
    {
        // Replaces the idle start set above. An armed man slings his gun first and has the start
        // of the prayer queued behind it. Frame is already STEP_PRAYS, so the next choice in
        // ChoosePrayer goes straight on to the prayer itself.
        creature.CurrentAction = FAITHFUL_PRAYS;
        creature.Frame = STEP_PRAYS;
        creature.NextActions[0] = FAITHFUL_START_PRAYING;
        PlayAnimation(record, IsArmed(creature) ? FAITHFUL_SLING : FAITHFUL_START_PRAYING);
    }
    return true;
}

bool CFaithful::Revive(int record, const WorldPoint& at)
{
    // Variant, base gun and row of statistics stay as Arm left them; only what may have changed in
    // his first life is set again.
    MonsterRecord& creature = Record(record);
    creature.SkinName = g_lpGameState->m_nMission == MISSION_TRAINING ? "faithful/faithctd" : DrawSkin();
    creature.GunModelKind = creature.BaseGunModelKind;
    creature.CommandMode = 0;
    TakeStatistics(creature);
    creature.CurrentAction = HUNTER_CREATED;
    creature.NextActions = NO_ACTIONS;
    creature.NextActions[0] = IsArmed(creature) ? FAITHFUL_STAND_ARMED : FAITHFUL_STAND;
    return MakeSprite(record, at, EVENT_CLASS_CREATURE, SEEN_RED);
}

// --- Halts.

void CFaithful::Stop(int record, bool clears)
{
    // Frame and ClassPhase go back to 0 in either case, so a step of a fight is forgotten. Without
    // clears the action and the route stay, and he can go on with them; with it he becomes idle
    // and loses the route.
    MonsterRecord& creature = Record(record);
    g_lpSprite->StopScript(creature.hSprite);
    creature.Frame = creature.ClassPhase = 0;
    // From a crouch he has to rise before he can stand, and ActionTick notes when that began.
    if (creature.Stance == STANCE_CROUCH)
    {
        PlayAnimation(record, FAITHFUL_RISE);
        creature.ActionTick = g_lpLocation->m_nMissionClock;
    }
    else if (CurrentAnimation(record) != DefaultAnimation(record))
        PlayAnimation(record, DefaultAnimation(record));
    creature.Stance = STANCE_STAND;
    if (clears)
    {
        creature.CurrentAction = HUNTER_IDLE;
        g_lpMonster->ClearRoute(record, true);
    }
}

void CFaithful::Stand(int record)
{
    // Unlike Stop it leaves Frame, action and route alone, and it ends in the ready pose. It
    // starts that animation even if it is already playing, so callers that run in every turn have
    // to check first.
    MonsterRecord& creature = Record(record);
    g_lpSprite->StopScript(creature.hSprite);
    creature.Stance = STANCE_STAND;
    PlayAnimation(record, IsArmed(creature) ? FAITHFUL_READY_ARMED : FAITHFUL_READY);
}

// --- Wounds and death.

int CFaithful::ChooseFall(int record) const
{
    if (Record(record).Stance != STANCE_CROUCH)
        return CHunter::ChooseFall(record, FAITHFUL_FALL_AHEAD, FAITHFUL_FALL_BACK);
    // There is one fall from a crouch, whichever way he faces, so -1 takes the place of the fall
    // backwards.
    return CHunter::ChooseFall(record, FAITHFUL_FALL_CROUCHING, -1);
}

// Answers true while he lives and false once he is dead. Harmless kinds of damage return before
// anything is changed.
bool CFaithful::TakeDamage(int record, int damage, int kind, int attacker)
{
    constexpr int PAIN = 486, CRIES = 4;
    constexpr int SILENCE = 2; // steps of the clock between two cries

    MonsterRecord& creature = Record(record);
    if (IsHarmlessToPeople(kind))
        return true;

    creature.Health -= damage;
    // Health of 0 is still alive: with 10 left, a hit of 10 leaves him standing and one of 11
    // kills him.
    if (creature.Health >= 0)
    {
        const int clock = g_lpLocation->m_nMissionClock;
        // Draws 0 to 7, and only 0 to 3 are cries, so about half the hits are silent; the sounds
        // are 486 to 489.
        const int cry = CosmeticRand() % (2 * CRIES);
        // LastHitTick moves with each wound, whether he cried or not. After a hit at 10 he can cry
        // again from 13 on, but another hit at 12 puts that off to 15.
        if ((creature.LastHitTick == -1 || clock > creature.LastHitTick + SILENCE) && cry < CRIES)
            Cry(record, PAIN + cry);
        Bleed(record, Table().gore.hit);
        creature.WasHit = 1;
        creature.LastHitTick = clock;
        return true;
    }

    CryOfDeath(record);
    const float heading = g_lpSprite->Slot(creature.hSprite).heading;
    // -1 means no fall, either because he is torn apart or because there is no room for one. His
    // weapon is dropped only if there is a fall.
    const int fall = TearsApart(kind) ? -1 : ChooseFall(record);
    if (fall != -1)
        PostWeaponDrop(creature, attacker);
    g_lpMonster->SendDeathMessage(record, fall, heading, attacker);
    creature.NextActions = NO_ACTIONS;
    return false;
}
