// Soldiers kneel beside what they have found, or bend over what lies there, until the player has chosen.

#include "campaign/GameState.h"
#include "devices/SoundEffects.h"
#include "mission/location/Location.h"
#include "mission/objective/Objective.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/Specialities.h"
#include "mission/turn/TurnView.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <vector>

// The soldier stays as it is, with its hands on the ground.
void CPlayerCharacter::StepTake(int soldier)
{
    // The sprite script runs until this frame and is then frozen. A script already paused is
    // turned away below, so the things are offered once for each time he bends down, not at every
    // step.
    constexpr int HANDS_DOWN = 6;
    SpriteSlot& sprite = g_lpSprite->Slot(m_Soldiers[soldier].hSprite);
    if (g_bPaused || sprite.script.paused || CurrentAnimation(soldier) != ANIMATION_TAKE ||
        sprite.frameNumber != HANDS_DOWN)
        return;
    // The pause comes before the offer, because IsKneeling recognises the two taking actions by it
    // and OfferThings may already open a panel or end the kneeling.
    sprite.script.paused = true;
    OfferThings(soldier);
}

// A finished search counts by its action alone. The two taking actions count only once StepTake
// has paused the sprite, so a soldier still bending down is not yet kneeling.
bool CPlayerCharacter::IsKneeling(int soldier) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    return record.CurrentAction == ACTION_SEARCH_FOUND ||
           ((record.CurrentAction == ACTION_TAKE_TO_INVENTORY ||
                record.CurrentAction == ACTION_TAKE_TO_SEARCH) &&
               g_lpSprite->Slot(record.hSprite).script.paused);
}

// May be called for a soldier in whatever state: without a finished search it falls to
// EndInventoryAction, which does nothing for the dead or for other actions.
void CPlayerCharacter::EndKneeling(int soldier)
{
    if (m_Soldiers[soldier].CurrentAction == ACTION_SEARCH_FOUND)
        FinishSearch(soldier);
    else
        EndInventoryAction(soldier);
}

// Sends the end as a command instead of changing the soldier here. The command is chosen by the
// same test that EndKneeling uses.
void CPlayerCharacter::PostEndOfKneeling(int soldier) const
{
    const bool hasSearched = m_Soldiers[soldier].CurrentAction == ACTION_SEARCH_FOUND;
    g_lpNetwork->PostCommand(
        hasSearched ? COMMAND_END_SEARCH : COMMAND_CLOSE_PACK, {static_cast<uint16_t>(soldier)});
}

// Ends in one of two ways: a panel stays open and he keeps kneeling, or everything listed is
// stowed by command and the end is posted. For a pack the list stays empty, so without a panel
// only the end is posted.
void CPlayerCharacter::OfferThings(int soldier) const
{
    if (!IsLedFromHere(m_Soldiers[soldier]))
        return;
    TurnView* const view = g_lpLocation->m_lpView;
    const bool isPack = m_Soldiers[soldier].CurrentAction == ACTION_TAKE_TO_INVENTORY;
    std::vector<int> things;
    for (int item = 0; item < MAX_ITEMS && !isPack; item++)
        if (IsWithinReach(soldier, item))
            things.push_back(item);
    // With nothing in reach only the sound is played. The loop below then has nothing to send, and
    // he gets up again.
    if (things.empty() && !isPack)
    {
        constexpr int NOTHING = 187;
        if (g_pSoundEffects)
            g_pSoundEffects->Play(NOTHING);
    }
    else if (view)
    {
        const CellPoint cell = m_Soldiers[soldier].ActionCell();
        if (isPack)
            view->OpenInventoryPanel(soldier, cell);
        else
            view->OpenSearchPanel(soldier, cell, m_Soldiers[soldier].CurrentAction == ACTION_SEARCH_FOUND);
        // Asking the view for a panel is not enough. If none is open afterwards, nobody could
        // choose or close it, so the code goes on as if there were no view.
        if (view->IsUnitPanelOpen(soldier))
            return;
    }
    // Where nobody chooses, everything is taken: first what the mission is about, last the guns, since the
    // pack may get full.
    const auto value = [](int item)
    { return IsForMarkedPlace(Item(item)) ? int{ITEM_OF_MISSION} : Item(item).ItemClass; };
    // Sorted downwards and stably, so equal values keep the order of their item numbers. Items 7,
    // 9 and 12 with the values 2, 5 and 2 come out as 9, 7, 12.
    std::ranges::stable_sort(things, std::ranges::greater(), value);
    // These commands go ahead of the end of kneeling, since StowItem refuses a soldier who is no
    // longer searching or taking.
    for (const int item : things)
        g_lpNetwork->PostCommand(
            COMMAND_STOW_ITEM, {static_cast<uint16_t>(soldier), static_cast<uint16_t>(item), 0});
    PostEndOfKneeling(soldier);
}

// Whatever became of the panel, nobody kneels for ever; nor while he is attacked, when nobody leads him.
void CPlayerCharacter::RaiseForgottenSoldiers()
{
    constexpr int LONGEST = 10;
    TurnView* const view = g_lpLocation->m_lpView;
    for (int soldier = 0; soldier < std::ssize(Soldiers()); soldier++)
    {
        const SoldierRecord& record = m_Soldiers[soldier];
        if (record.CurrentAction != ACTION_SEARCH_FOUND)
            ReturnFinds(soldier); // a blow has ended the search
        if (view && IsKneeling(soldier) && !record.Selected &&
            IsTargetInReach(soldier, record.DeferredTarget))
            view->EndChoice(soldier);
        // Counted separately for each soldier, in successive calls of this method.
        int& turns = m_TurnsForgotten[soldier];
        const bool isForgotten = record.Present && IsLedFromHere(record) && IsKneeling(soldier) &&
                                 !(view && view->IsUnitPanelOpen(soldier));
        // A single call with an open panel, or without kneeling, sets the count back. Ten in a row
        // post the end; if he still kneels after that, it is posted again ten calls later.
        turns = isForgotten ? turns + 1 : 0;
        if (turns == LONGEST)
        {
            turns = 0;
            PostEndOfKneeling(soldier);
        }
    }
}

// Two places count: the floor at his hand and his own ItemList. What is on the list need not lie
// on the floor.
bool CPlayerCharacter::IsWithinReach(int soldier, int item) const
{
    const SoldierRecord& record = m_Soldiers[soldier];
    return g_lpWorldItems->LiesAt(item, FloorAtHand(soldier)) ||
           std::ranges::find(record.ItemList, item) != record.ItemList.end();
}

// Works only during a search or while taking. Laying down goes by what he carries, the other ways
// by what is within his reach.
void CPlayerCharacter::StowItem(int soldier, int item, StowWay way, bool wholeStack)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.CurrentAction != ACTION_TAKE_TO_INVENTORY && record.CurrentAction != ACTION_TAKE_TO_SEARCH &&
        record.CurrentAction != ACTION_SEARCH_FOUND)
        return;
    if (way == StowWay::Down)
        return LayDown(soldier, item, wholeStack);
    // A copy, so the rest of the stack is compared with the item as it was before TakeUp worked on
    // it.
    const ItemRecord kind = Item(item);
    // If 5 and 12 are of one kind and the whole stack of 12 is wanted, 5 is taken first, then 12.
    // The first refusal ends the loop, and what was taken before it stays with him.
    for (int other = 0; other < MAX_ITEMS; other++)
        if ((other == item || (wholeStack && IsSameKind(Item(other), kind))) && IsWithinReach(soldier, other))
            if (!TakeUp(soldier, other, way == StowWay::Hand))
                return Say(soldier, WORDS_TOO_MUCH);
}

bool CPlayerCharacter::TakeUp(int soldier, int item, bool toHand)
{
    const ItemRecord taken = Item(item);
    // A refused pick-up returns before list, guns or pack are updated here, and StowItem turns it
    // into words.
    if (!g_lpWorldItems->PickUpItem(taken.ItemClass, taken.ItemId, soldier, item, false))
        return false;
    // Otherwise IsWithinReach would go on finding the item on the list after it has been taken.
    RemoveFromItemList(soldier, item);
    // A new gun gets a magazine, and a new magazine is tried on each carried gun that has none.
    // The loop walks a copy of the pack, since loading may change the pack itself.
    if (IsGun(taken))
        LoadFreshMagazine(soldier, item);
    else if (taken.ItemClass == ITEM_MAGAZINE)
        for (const int32_t gun : std::array(m_Soldiers[soldier].Inventory))
            if (gun != -1 && IsGun(Item(gun)) && Item(gun).Magazine == -1)
                LoadAnother(soldier, gun);
    if (toHand)
        TakeInHand(soldier, item);
    RegroupInventory(soldier);
    UpdateCarryCapacity(soldier);
    return true;
}

// Does nothing for an item he doesn't carry. With wholeStack, others of its kind in the pack
// follow it to the same floor.
void CPlayerCharacter::LayDown(int soldier, int item, bool wholeStack)
{
    if (!Carries(soldier, item))
        return;
    const SoldierRecord& record = m_Soldiers[soldier];
    const ItemRecord kind = Item(item);
    const auto put = [&](int index)
    {
        RemoveInventoryItem(soldier, index);
        g_lpWorldItems->AddItem({.soldier = soldier, .floor = FloorAtHand(soldier), .item = index});
    };
    put(item);
    // The pack is copied because put takes entries out of it during the loop, and only after the
    // first item has gone.
    for (const int32_t other : std::array(record.Inventory))
        if (wholeStack && other != -1 && IsSameKind(Item(other), kind))
            put(other);
}

// False means that the sprite belongs to no soldier present. A device that finds no room still
// returns true, as the event has been dealt with.
bool CPlayerCharacter::OnPutDownEvent(int sprite)
{
    const int soldier = FindBySprite(sprite);
    if (soldier == -1 || !m_Soldiers[soldier].Present)
        return false;
    SoldierRecord& record = m_Soldiers[soldier];
    // PutDownItem holds either an item number or one of two marks for devices. For an item, an
    // ActionCounter of 1 asks for the whole stack.
    const bool isShield = record.PutDownItem == HANDLED_SHIBA;
    if (!isShield && record.PutDownItem != HANDLED_BOMBA)
    {
        LayDown(soldier, record.PutDownItem, record.ActionCounter == 1);
        return true;
    }
    constexpr int EFFORT = 10;
    PlacedDevices& devices = g_lpObjective->m_Devices;
    // Only a shield looks for room and may answer with x = -1; a bomba goes to the action cell
    // itself. Skill is spent only when the device was really placed.
    const CellPoint place = isShield ? FindRoomForShield(soldier, record.ActionCell()) : record.ActionCell();
    if (place.x == -1)
        TellPlayer(soldier, record.ShortName + " finds no room for a shield there.");
    else if (isShield ? devices.PlaceShiba(place, record.MaxSkill)
                      : devices.PlaceBomba(place, record.MaxSkill))
        record.SpendSkill(EFFORT);
    else
        TellPlayer(soldier, record.ShortName + " can't make any more of them now.");
    return true;
}

void CPlayerCharacter::EndInventoryAction(int soldier)
{
    const SoldierRecord& record = m_Soldiers[soldier];
    if (record.Dead ||
        (record.CurrentAction != ACTION_TAKE_TO_INVENTORY && record.CurrentAction != ACTION_TAKE_TO_SEARCH))
        return;
    // In team games other than survival, what lies on the floor he worked at is given a limited
    // time when he gets up.
    const int mission = g_lpGameState->m_nMission;
    if (g_lpGameState->IsTeamGame() && !IsSurvivalGame(mission))
        SetItemsExpiry(ActionFloor(record), false);
    // Undoes the pause from StepTake, so that getting up can be played.
    g_lpSprite->Slot(record.hSprite).script.paused = false;
    QueueAndDraw(soldier, Animations(ANIMATION_GET_UP));
    EndAsIdle(soldier);
}

// With a mission clock of 200, things lying on this floor expire at 215; with never they get -1.
void CPlayerCharacter::SetItemsExpiry(const CellPoint& floor, bool never)
{
    constexpr int STEPS = 15;
    for (int item = 0; item < MAX_ITEMS; item++)
        if (g_lpWorldItems->LiesAt(item, floor))
            Item(item).ExpiryTime = never ? -1 : g_lpLocation->m_nMissionClock + STEPS;
}
