/*
 * Puts the squad's vehicle on the map and works out who is inside, who is outside and what happens
 * when they get in or out. PlaceHummer stores the sprite in the mission's progress, and the others
 * read it from there. Nobody is listed as a passenger: that follows from the soldier's record and
 * that sprite. LeaveGoods and LeaveVehicleInNeed both go by the number of the player's soldiers
 * who are in play.
 */
#include "mission/objective/SquadVehicle.h"

#include "campaign/GameState.h"
#include "map/ZoneMap.h"
#include "mission/location/Location.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/Verdict.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/turn/TurnView.h"
#include "mission/units/Placement.h"
#include "mission/weapons/WorldItems.h"
#include "render/Sprite.h"

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

void PlaceHummer(int side, const CellPoint& entry)
{
    struct Place // beside the entry
    {
        int x, y;                 // of the corner of the cells that it takes
        int width, depth;         // of them
        std::array<int, 4> click; // where the mouse finds it, in its picture
        int cellX, cellY;         // that it is sorted by
        int cornerX, cornerY;
    };
    constexpr std::array<Place, 4> PLACES = {
        {{-2, 0, 3, 5, {50, 40, 160, 120}, 1, 4, -2, 0}, {0, -2, 5, 3, {40, 30, 160, 120}, 4, 1, 0, -2},
            {-2, -4, 3, 5, {50, 40, 160, 120}, 1, 1, -2, -3}, {0, 0, 5, 3, {40, 30, 160, 120}, 4, 3, 0, 0}}};
    constexpr int FIRST_LOOK = 71;
    constexpr int HEIGHT = 4;

    // A reference into the progress, so a failed load leaves -1 there, which IsInVehicle takes for
    // no vehicle.
    int32_t& vehicle = Progress().squadVehicle;
    if (side < 0 || side >= std::ssize(PLACES))
        return;
    // With side 1 and the entry at (10, 10) the box starts at (10, 8) and is 5 wide and 3 deep;
    // the sprite gets (14, 11) as its cell and (10, 8) as its second one, and FindMiddleOfVehicle
    // makes (12, 9) of them.
    const Place& place = PLACES.at(side);
    vehicle = LoadObject(FIRST_LOOK + side, CellCorner(entry), 0);
    if (vehicle == -1)
        return;
    ReplaceCellTypeInBox(g_lpZoneMap->grid, {entry.x + place.x, entry.y + place.y, entry.z}, place.width,
        place.depth, HEIGHT, CELL_EMPTY, CELL_SOLID);
    g_lpSprite->SetHitRect(vehicle, place.click[0], place.click[1], place.click[2], place.click[3]);
    g_lpSprite->SetCell(vehicle, entry.x + place.cellX, entry.y + place.cellY, entry.z);
    g_lpSprite->SetSecondCell(vehicle, entry.x + place.cornerX, entry.y + place.cornerY, entry.z);
    SpriteSlot& shown = g_lpSprite->Slot(vehicle);
    shown.clickable = true;
    shown.spriteClass = EVENT_CLASS_WAY_HOME;
}

CellPoint FindMiddleOfVehicle()
{
    const SpriteSlot& shown = g_lpSprite->Slot(Progress().squadVehicle);
    const CellPoint& front = shown.cell;
    const CellPoint& back = shown.secondCell;
    return {(front.x + back.x) / 2, (front.y + back.y) / 2, front.z};
}

bool IsInVehicle(const SoldierRecord& soldier)
{
    // To have a sprite without being present is what marks a passenger; the dead do not count.
    return IsPlayersSoldier(soldier.SoldierKind) && !soldier.Present && !soldier.Dead &&
           soldier.hSprite != -1 && Progress().squadVehicle != -1 && !Progress().isEntered;
}

bool IsStaying(const SoldierRecord& soldier)
{
    return IsPlayersSoldier(soldier.SoldierKind) && soldier.IsInPlay() && soldier.Health >= 0 &&
           soldier.LastOrder().Action != ACTION_GO_HOME;
}

static int CountOutside()
{
    return static_cast<int>(
        std::ranges::count_if(std::as_const(*g_lpPlayerCharacter).Soldiers(), [](const SoldierRecord& soldier)
            { return IsPlayersSoldier(soldier.SoldierKind) && soldier.IsInPlay(); }));
}

void LeaveGoods(int soldier)
{
    if (!IsMissionOpen() || CountOutside() < 2)
        return;
    const SoldierRecord& record = std::as_const(*g_lpPlayerCharacter).Soldiers()[soldier];
    // A copy, because the loop below takes things out of the inventory that it would otherwise be
    // walking through.
    std::vector<int32_t> carried(record.Inventory.begin(), record.Inventory.end());
    carried.push_back(record.ItemInHand);
    const CellPoint cell = g_lpPlayerCharacter->Cell(soldier);
    for (const int32_t item : carried)
        if (item != -1 && IsForMarkedPlace(g_lpWorldItems->m_Items[item]))
        {
            g_lpPlayerCharacter->RemoveInventoryItem(soldier, item);
            g_lpWorldItems->AddItem({.floor = {cell.x, cell.y, cell.z - 1}, .item = item, .inHeap = true});
        }
}

void LeaveVehicleInNeed()
{
    const std::span<const SoldierRecord> soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    const bool isDone = IsOnlyWayHomeLeft() && !g_lpGameState->m_bObjectivesLost;
    // Nobody gets out while one of them is still in play, or when going home is all that remains
    // and no objective is lost.
    if (isDone || CountOutside() > 0)
        return;
    for (int soldier = 0; soldier < std::ssize(soldiers); soldier++)
        if (IsInVehicle(soldiers[soldier]))
            g_lpPlayerCharacter->ReturnSoldierToMap(soldier);
    g_lpLocation->ChooseLeadUnit();
}
