/*
 * Runs a creature that stays where it was made, turning slowly on the spot and now and then
 * blinking a lid. The table hands the shared giant code its looks and switches off walking and
 * climbing. Create builds the body and starts its resting animation; after that ChooseNextActions
 * queues what to play, while WorkOutNextActions turns the sprite a little on each call.
 */
#include "mission/creatures/Mind.h"

#include "mission/creatures/CreatureClasses.h"
#include "mission/monsters/Monster.h"
#include "mission/squad/AnimationLetters.h"
#include "mission/units/UnitGeometry.h"
#include "render/Sprite.h"
#include "services/Random.h"

namespace
{

using namespace AnimationLetters;

// An entry's position is its animation number, and LIDS below refers to these positions, so an
// entry put in the middle would break the lids.
constexpr auto ANIMATIONS = std::to_array<AnimationInfo>({
    /*  0 */ {"_bm_wiggle", P},
    /*  1 */ {"_bm_opena", P},
    /*  2 */ {"_bm_closea", P},
    /*  3 */ {"_bm_closea", P},
    /*  4 */ {"_bm_openb", P},
    /*  5 */ {"_bm_closeb", P},
    /*  6 */ {"_bm_closeb", P},
    /*  7 */ {"_bm_openc", P},
    /*  8 */ {"_bm_closec", P},
    /*  9 */ {"_bm_closec", P},
    /* 10 */ {"_bm_opend", P},
    /* 11 */ {"_bm_closed", P},
    /* 12 */ {"_bm_closed", P},
});

const GiantTable& MindTable()
{
    static const GiantTable TABLE{.common = {.className = "CMind",
                                      .frameLists = "Data/Animations/Frame Lists/Mind.dat",
                                      .animationPaths = {"Data/Animations/broodmind/"},
                                      .animations = ANIMATIONS,
                                      .isInSections = true,
                                      .body = CREATURE_BODIES[MONSTER_MIND],
                                      .dyingAction = GIANT_DIES,
                                      .deploymentKind = POINT_MIND,
                                      .walks = false,
                                      .climbs = false,
                                      .isHarmless = true},
        .statistics = 45};
    return TABLE;
}

} // namespace

CMind::CMind() : CGiant(MindTable()) {}

bool CMind::Create(int record, const NewCreature& request)
{
    if (!MakeBody(record, MIND_MODEL, "brood mind/", "", request.at, Table().standingAnimation))
        return false;
    PlayAnimation(record, Table().standingAnimation);
    return true;
}

void CMind::Wake(int record)
{
    TakeStep(record, MIND_MODEL);
}

// Health is never lowered here, whatever the kind or amount, and the answer is always true, which
// in CSatyr means that the creature lives on.
bool CMind::TakeDamage(int /*record*/, int /*damage*/, int /*kind*/, int /*attacker*/)
{
    return true;
}

// Now and then it closes one of its four lids, and opens it again.
bool CMind::ChooseNextActions(int record)
{
    struct Lid
    {
        int closing;
        int opening;
    };
    // Each pair is closing, then opening: 12 is "_bm_closed" and 10 is "_bm_opend", so the same
    // lid moves both ways.
    constexpr std::array<Lid, 4> LIDS = {{{12, 10}, {9, 7}, {6, 4}, {3, 1}}};
    constexpr int SELDOM = 5;
    // One remainder in five picks a lid: a draw of 7 leaves 2 and blinks, a draw of 8 leaves 3 and
    // rests.
    if (GameRand() % SELDOM != 2)
        Queue(record, Table().standingAnimation);
    else
    {
        const Lid& lid = LIDS[GameRand() % LIDS.size()];
        Queue(record, lid.closing, lid.opening);
    }
    return true;
}

void CMind::WorkOutNextActions(int record)
{
    // In degrees for each call, so 180 calls make a full circle; NormaliseHeading keeps the sum
    // from growing without end.
    constexpr float TURN = 2;
    const int sprite = Record(record).hSprite;
    g_lpSprite->SetAngles(sprite, NormaliseHeading(g_lpSprite->Slot(sprite).heading + TURN), 0);
}
