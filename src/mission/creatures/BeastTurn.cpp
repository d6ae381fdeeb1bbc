// How beasts turn, halt and stand.

#include "mission/creatures/Beast.h"
#include "mission/monsters/Monster.h"
#include "render/Sprite.h"

#include <algorithm>

bool CBeast::IsTurning(int record) const
{
    // Goes by the animation alone, so a turn that has played to its end still counts until another
    // animation replaces it.
    const int animation = CurrentAnimation(record);
    return m_Beast.smallTurn.Has(animation) || m_Beast.largeTurn.Has(animation);
}

bool CBeast::NeedsTurn(int record, int heading) const
{
    constexpr float AT_ONCE = 10; // degrees
    // A standing beast ignores 8 degrees, but one in the middle of a turn doesn't, so a turn once
    // begun is brought to its proper end.
    return IsTurning(record) || HeadingDifference(g_lpSprite->Slot(Record(record).hSprite).heading,
                                    static_cast<float>(heading)) > AT_ONCE;
}

float CBeast::HeadingInTurn(int record) const
{
    const MonsterRecord& creature = Record(record);
    const SpriteSlot& sprite = g_lpSprite->Slot(creature.hSprite);
    if (!IsTurning(record) || sprite.script.finished)
        return NormaliseHeading(sprite.heading + sprite.pitch); // where a script leaves what it has turned
    const int animation = CurrentAnimation(record);
    const BeastTurns& turns = m_Beast.smallTurn.Has(animation) ? m_Beast.smallTurn : m_Beast.largeTurn;
    // Progress runs from 0 at the first frame to 1 at the last. For a right turn of 40 degrees
    // with 11 frames, frame 5 gives 0.5, so the body is 20 degrees ahead of the sprite's heading.
    // In the same turn to the left, frame 0 gives the full 40, which is the old heading. The lower
    // bound of 1 keeps a single frame from dividing by zero.
    const auto frames = static_cast<float>(sprite.animation->frames.size() - 1);
    const float done = std::min(static_cast<float>(sprite.frameNumber) / std::max(frames, 1.0F), 1.0F);
    // The script of a turn to the left sets the new heading before its first frame.
    return NormaliseHeading(sprite.heading + turns.degrees * (animation == turns.right ? done : 1 - done));
}

void CBeast::StartTurn(int record, const BeastTurns& turns, bool toRight)
{
    PlayAnimation(record, toRight ? turns.right : turns.left);
    g_lpSprite->RunFrameScript(Record(record).hSprite); // frame and heading belong together
    // Nothing queued earlier may follow the turn, as it was chosen for the old heading.
    Record(record).NextActions = NO_ACTIONS;
}

void CBeast::TurnToHeading(int record)
{
    constexpr float SETTLED = 3, FAR = 35; // degrees
    MonsterRecord& creature = Record(record);
    // Comes first because it may change Heading or the animation, and all values below are read
    // after it.
    if (creature.TargetCreature != -1 && creature.AttackX != -1)
        GoToAttackPosition(record); // which may lead another way
    const bool isTurning = IsTurning(record);
    const bool hasEnded = g_lpSprite->IsScriptFinished(creature.hSprite);
    const float now = HeadingInTurn(record);
    const auto goal = static_cast<float>(creature.Heading);
    // The shorter way round: from 350 to 20 the difference of -330 becomes 30, so right; from 20
    // to 350 it is 330, so left.
    const bool toRight = NormaliseHeading(goal - now) < 180;
    const float left = HeadingDifference(now, goal);
    // Close enough, so the turn is cut short even if frames remain, and the heading is set to the
    // goal exactly.
    if (isTurning && left < SETTLED)
    {
        g_lpSprite->SetAngles(creature.hSprite, goal, 0);
        PlayAnimation(record, m_Beast.pause);
        return;
    }
    if (isTurning && !hasEnded)
    {
        const int animation = CurrentAnimation(record);
        // A turn the right way may run on. One that leads away from the goal is broken off and
        // replaced below.
        if (toRight == (animation == m_Beast.smallTurn.right || animation == m_Beast.largeTurn.right))
            return;
    }
    // Fixes the body where it is seen now, so that the next turn starts there without a jump.
    g_lpSprite->SetAngles(creature.hSprite, now, 0);
    StartTurn(record, left < FAR ? m_Beast.smallTurn : m_Beast.largeTurn, toRight);
}

void CBeast::Stand(int record)
{
    const MonsterRecord& creature = Record(record);
    const int animation = CurrentAnimation(record);
    const bool hasEnded = g_lpSprite->IsScriptFinished(creature.hSprite);
    // A large turn or a pause that still runs is left alone, while a small turn is broken off.
    if (!hasEnded && (m_Beast.largeTurn.Has(animation) || animation == m_Beast.pause))
        return;
    // Must come before the new animation, since HeadingInTurn reads the current one and its frame.
    g_lpSprite->SetAngles(creature.hSprite, HeadingInTurn(record), 0);
    PlayAnimation(record, m_Beast.pause);
}

void CBeast::Stop(int record, bool clears)
{
    MonsterRecord& creature = Record(record);
    const int animation = CurrentAnimation(record);
    // A large turn plays on even here, but the action and the route below are still cleared if
    // asked.
    if (g_lpSprite->IsScriptFinished(creature.hSprite) || !m_Beast.largeTurn.Has(animation))
    {
        g_lpSprite->SetAngles(creature.hSprite, HeadingInTurn(record), 0);
        if (animation != STANDS)
            PlayAnimation(record, STANDS);
    }
    if (!clears)
        return;
    creature.CurrentAction = HUNTER_IDLE;
    g_lpMonster->ClearRoute(record, true);
}
