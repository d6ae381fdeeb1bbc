// How soldiers get from one animation to the next.

#include "mission/monsters/Monster.h"
#include "mission/squad/GunfireScripts.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/units/UnitGeometry.h"
#include "render/Sprite.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>

// Keeps each soldier's sprite supplied with animations: one plays while others wait in a queue,
// each with an optional heading. In every turn ProcessPendingAnimations looks for scripts that
// have ended, and PlayNext then starts the head of the queue or, if it is empty, lets the current
// action finish and supply something. SetActions replaces the queue without touching what is
// playing, while SetAnimation starts an animation at once and leaves the queue alone, so breaking
// an action off takes both. While a soldier waits for a cell, WaitForCell runs instead and his
// queue stands still. The gun models that soldiers and creatures hold are set here too.
bool SoldierRecord::IsWalking() const
{
    return AnimMoves && !(CurrentSlot && CurrentSlot->Number == ANIMATION_PAUSE_STANDING);
}

// A double has no gun, but looks as its soldier does.
int CPlayerCharacter::ShownWeaponClass(int soldier) const
{
    // A double's soldier is found PLACES_TO_DOUBLE places before it in the same array.
    const bool isDouble = IsDouble(m_Soldiers[soldier].SoldierKind);
    return m_Soldiers[isDouble ? soldier - PLACES_TO_DOUBLE : soldier].HeldWeaponClass;
}

// More than a lookup: it also sets AnimMoves and AnimFires for the new animation, which IsWalking
// and StartAnimation read afterwards. The slot is chosen by the weapon shown, but the class cached
// is the record's own.
const AnimationSlot& CPlayerCharacter::SelectAnimation(int animation, int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    const AnimationInfo& info = GetAnimationInfo(animation);
    record.CachedWeaponClass = record.HeldWeaponClass;
    record.AnimMoves = info.Has(ANIMATION_MOVES);
    record.AnimFires = info.Has(ANIMATION_FIRES);
    return m_Animations.Get(animation, record.Female != 0, ShownWeaponClass(soldier));
}

void CPlayerCharacter::StartAnimation(int soldier, int animation, int frameOffset)
{
    // Tested before anything is changed, so after an illegal number the old animation simply plays
    // on.
    if (animation < 0 || animation >= PLAYER_ANIMATIONS)
    {
        ReportError("Illegal Animation Number in CPLAYERCHARACTER::SELECTANIMATION - %d", animation);
        return;
    }
    SoldierRecord& record = m_Soldiers[soldier];
    record.CurrentSlot = &SelectAnimation(animation, soldier);
    FrameScript script;
    if (record.AnimFires)
        script = GetGunfireScript(record.HeldWeaponClass, record.BurstShots);
    // The frame list is only a fallback, so a gunfire script, when there is one, takes its place
    // and decides the frames of the burst.
    if (script.empty() && animation < std::ssize(m_FrameLists))
        script = m_FrameLists[animation];
    g_lpSprite->StartAnimationScript(record.hSprite, script, record.CurrentSlot->Descriptor, frameOffset);
}

void CPlayerCharacter::SetAnimation(int soldier, int animation)
{
    // Nobody needs these numbers, but the sequence goes on with every action that is broken off.
    for (int i = 0; i < 3; i++)
        GameRand();
    SoldierRecord& record = m_Soldiers[soldier];
    const WorldPoint at = g_lpSprite->GetPosition(record.hSprite);
    record.TileX = CellOf(at.x);
    record.TileY = CellOf(at.y);
    record.TileLevel = RoundedLevel(at.z);
    StartAnimation(soldier, animation);
}

int CPlayerCharacter::CurrentAnimation(int soldier) const
{
    const AnimationSlot* const slot = m_Soldiers[soldier].CurrentSlot;
    return slot ? slot->Number : -1;
}

// Both queues are replaced as a whole and must match place by place, because PlayNext shifts them
// together. A heading of -1 leaves the soldier facing as he does.
void CPlayerCharacter::SetActions(
    int soldier, const AnimationQueue& animations, const AnimationQueue& headings)
{
    m_Soldiers[soldier].PendingAnimations = animations;
    m_Soldiers[soldier].PendingParams = headings;
}

void CPlayerCharacter::ProcessPendingAnimations()
{
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        SoldierRecord& record = m_Soldiers[soldier];
        constexpr int32_t LAST_CUE = 10;
        // Counts from 0 to 10 and starts again, a round of 11 turns. It stands before the test
        // below, so it also runs for places that are dead or empty.
        record.CueCounter = record.CueCounter < LAST_CUE ? record.CueCounter + 1 : 0;
        if (record.Dead || record.hSprite == -1 || (!record.Present && record.CurrentAction != ACTION_DYING))
            continue;
        if (record.WaitingForCell)
            WaitForCell(soldier);
        else if (g_lpSprite->IsScriptFinished(record.hSprite))
            PlayNext(soldier);
    }
}

void CPlayerCharacter::WaitForCell(int soldier)
{
    // The 61st counted turn ends the wait. Turns at a door return earlier and aren't counted.
    constexpr int32_t LONGEST_WAIT = 60;
    SoldierRecord& record = m_Soldiers[soldier];
    const auto goOn = [&]
    {
        record.WaitingForCell = 0;
        record.WaitTurns = 0;
    };
    // On stairs or a ladder he doesn't wait at all.
    if (record.StairPhase != 0)
        return goOn();

    SetAnimation(soldier, ANIMATION_PAUSE_STANDING);
    if (IsWaitingAtDoor(soldier))
        return;
    const int occupant = IsCellOccupied(record.WaitCellX, record.WaitCellY, record.Level, soldier);
    const int mate = FindBySprite(occupant);
    if (occupant == -1)
        record.WaitCellX = record.WaitCellY = -1;
    // Two who wait for each other would do so for ever. Now this one knows the cell and passes the other.
    if (occupant == -1 || (mate != -1 && m_Soldiers[mate].WaitingForCell) ||
        ++record.WaitTurns > LONGEST_WAIT)
        goOn();
}

// The animation that was played has ended.
void CPlayerCharacter::PlayNext(int soldier)
{
    SoldierRecord& record = m_Soldiers[soldier];
    // References, not copies: what FinishCurrentAction puts into the queue has to be seen by the
    // second test below.
    auto& queue = record.PendingAnimations;
    auto& headings = record.PendingParams;

    TakeOverTurn(record.hSprite);
    if (queue[0] == -1)
        FinishCurrentAction(soldier);
    else if (headings[0] != -1)
        g_lpSprite->SetAngles(record.hSprite, static_cast<float>(headings[0]), 0);

    // Still empty after the action has finished. That is in order if he is dying or if a new
    // script is already running; otherwise he stands, so that he isn't left without an animation.
    if (queue[0] == -1)
    {
        if (record.CurrentAction == ACTION_DYING || !g_lpSprite->IsScriptFinished(record.hSprite))
            return; // something was started at once
        DebugPrint("Illegal PendingAnimations\n");
        queue[0] = ANIMATION_STAND;
    }
    const int animation = queue[0];
    // A queue of A, B, -1 becomes B, -1, -1. The shift doesn't refill the last place, so it is set
    // to -1 by hand; otherwise the last animation of a full queue would come again and again.
    std::shift_left(queue.begin(), queue.end(), 1);
    std::shift_left(headings.begin(), headings.end(), 1);
    queue.back() = headings.back() = -1;
    StartAnimation(soldier, animation);
}

// By the class of a soldier's weapon; the last seven are clubs and other things that cultists swing.
static constexpr std::array<uint8_t, 24> GUN_MODEL_OF = {
    0, 1, 2, 3, 4, 6, 7, 7, 5, 8, 5, 2, 7, 1, 2, 7, 0, 9, 11, 10, 12, 13, 14, 15};

void CPlayerCharacter::SetGunModel(int soldier)
{
    constexpr int SOLDIERS_HANDS = 2;
    // A class beyond the table throws here, while SetMonsterGunModel tests the range and leaves
    // the creature as it is. Several classes share a model: 6, 7 and 12 all give 7.
    const int model = GUN_MODEL_OF.at(ShownWeaponClass(soldier));
    const int instance = g_lpSprite->Slot(m_Soldiers[soldier].hSprite).instance;
    g_lpDirect3D->SetGunAttachPoints(instance, m_GunModels[model], SOLDIERS_HANDS);
    // Model 0, which classes 0 and 16 give, means that no gun mesh is shown.
    g_lpDirect3D->SetGunMesh(instance, model != 0);
    ClearTarget(soldier);
    // A double in play is brought into line at once by the same call, in which ShownWeaponClass
    // reads this soldier's class again.
    if (const int shadow = soldier + PLACES_TO_DOUBLE; shadow < std::ssize(Soldiers()) &&
                                                       IsDouble(m_Soldiers[shadow].SoldierKind) &&
                                                       m_Soldiers[shadow].IsInPlay())
        SetGunModel(shadow);
}

void CPlayerCharacter::SetMonsterGunModel(int creature) const
{
    const MonsterRecord& record = g_lpMonster->m_Records[creature];
    if (record.GunModelKind < 0 || record.GunModelKind >= std::ssize(GUN_MODEL_OF))
        return;
    // Uses the same table as for soldiers, but the attachment comes from the creature's own
    // record.
    const int model = GUN_MODEL_OF[record.GunModelKind];
    const int instance = g_lpSprite->Slot(record.hSprite).instance;
    g_lpDirect3D->SetGunAttachPoints(instance, m_GunModels[model], record.GunAttachment);
    g_lpDirect3D->SetGunMesh(instance, model != 0);
}
