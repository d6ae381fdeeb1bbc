#include "mission/weapons/WorldItems.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/objective/MissionObjects.h"
#include "mission/objective/Objective.h"
#include "mission/objective/WantedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SoldierRecord.h"
#include "mission/turn/MissionEvents.h"
#include "mission/weapons/LaidThings.h"
#include "render/Sprite.h"

#include <algorithm>
#include <utility>

CWorldItems* g_lpWorldItems = nullptr;

namespace
{

// The picture of an item that lies there, by its class.
struct ItemLook
{
    int itemClass;
    int picture;
};
constexpr ItemLook LOOKS[] = {{ITEM_PISTOL, 0}, {ITEM_RIFLE, 1}, {ITEM_HEAVY_GUN, 2}, {ITEM_LAUNCHER, 3},
    {ITEM_GRENADE, 4}, {ITEM_ARMOUR, 5}, {ITEM_MAGAZINE, 6}, {ITEM_TOOL, 7}, {ITEM_MEDICINE, 8},
    {ITEM_DEVICE, 9}, {ITEM_CANISTER, 10}, {ITEM_CARGO, 11}, {ITEM_OF_MISSION, 12}};
constexpr int PICTURES = 14;

int PictureOf(int itemClass)
{
    const auto* const look = std::ranges::find(LOOKS, itemClass, &ItemLook::itemClass);
    return look == std::end(LOOKS) ? PICTURES - 1 : look->picture;
}

constexpr bool IsThrowable(int id, int itemClass)
{
    return itemClass == ITEM_GRENADE && id >= GEAR_SPLINTER_GRENADE && id <= GEAR_HEAVY_GRENADE;
}

// Pictures of objects are of many sizes, and all that they show stands near the lower edge.
void StandOn(SpriteSlot& sprite, const WorldPoint& at)
{
    if (IsModelKind(sprite.kind) || sprite.frames.empty() || !sprite.frames.front())
        return;
    sprite.x = at.x;
    sprite.y = at.y;
    sprite.worldOffsetX = -sprite.frames.front()->Width() / 2;
    sprite.worldOffsetY = -sprite.frames.front()->Height() * 3 / 4;
}

} // namespace

CWorldItems::CWorldItems() : m_Pictures("Items/lying", PICTURES) {}

int CWorldItems::TakeItem(int id, int itemClass, bool isLoaded)
{
    const auto place = std::ranges::find(m_Items, ITEM_FREE, &ItemRecord::ItemState);
    if (place == m_Items.end())
        return -1;
    *place = {.ItemState = ITEM_STORED, .ItemClass = itemClass, .ItemId = id};
    const int item = static_cast<int>(place - m_Items.begin());

    if (!g_lpCharacterDatabase->IsWeaponOfClass(id, itemClass))
    {
        const EquipmentRecord* const equipment = g_lpCharacterDatabase->GetEquipmentById(id);
        place->Rounds = equipment ? equipment->m_nCapacity : 0;
    }
    else if (const int ammunition = g_lpCharacterDatabase->GetWeaponById(id)->m_AmmoIds[0];
             isLoaded && ammunition > 0)
        if (const EquipmentRecord* const kind = g_lpCharacterDatabase->GetEquipmentById(ammunition))
            if (const int magazine = TakeItem(ammunition, kind->m_nClass, false); magazine != -1)
            {
                m_Items[magazine].ItemState = ITEM_LOADED;
                place->Magazine = magazine;
            }
    return item;
}

int CWorldItems::AddItem(const NewItem& added)
{
    const int item = added.item != -1 ? added.item : TakeItem(added.id, added.itemClass, added.isLoaded);
    if (item < 0 || item >= MAX_ITEMS)
        return -1;
    ItemRecord& record = m_Items[item];
    record.ItemState = added.state;
    record.OwnerSoldier = added.soldier;
    record.cell = added.floor;
    record.Zone = g_lpLevel->m_nZone;
    record.ExpiryTime = -1;
    // There the satchels are full of instruments.
    const bool isHarmless = g_lpGameState->m_nMission == MISSION_INSTRUMENTS && record.ItemId == SATCHEL.id;
    record.IsArmed = added.soldier != -1 && added.item != -1 && !isHarmless;
    if (added.state != ITEM_LYING)
        return item;
    Show(record, added.inHeap);
    // What lies there from the beginning was put down by nobody.
    if (added.item != -1)
    {
        if (g_lpObjective->OnMissionEvent(record.hSprite, MissionEvent::ItemPutDown, -1))
            Disarm(record);
        else if (added.soldier != -1)
            g_lpObjective->m_Devices.Add(item);
    }
    return item;
}

int CWorldItems::AddWorldWeapon(int id, int itemClass, const CellPoint& floor, ItemState state)
{
    return AddItem({.floor = floor, .id = id, .itemClass = itemClass, .state = state});
}

void CWorldItems::LayGun(int id, const CellPoint& floor, int magazines)
{
    const WeaponRecord* const gun = g_lpCharacterDatabase->GetWeaponById(id);
    if (!gun)
        return;
    const EquipmentRecord* const ammunition = g_lpCharacterDatabase->GetEquipmentById(gun->m_AmmoIds[0]);
    const bool isBuiltIn = ammunition && ammunition->IsBuiltIn();
    AddItem({.floor = floor, .id = id, .itemClass = gun->m_nClass, .isLoaded = isBuiltIn, .inHeap = true});
    for (int i = 0; ammunition && !isBuiltIn && i < magazines; i++)
        AddItem({.floor = floor, .id = ammunition->m_nId, .itemClass = ammunition->m_nClass, .inHeap = true});
}

void CWorldItems::Show(ItemRecord& item, bool inHeap)
{
    WorldPoint at = FloorCentre({item.cell.x, item.cell.y, item.cell.z + 1});
    if (inHeap)
    {
        // Well around the middle, so that one sees how much there is, and who has left it. What comes first
        // after a gun lies in front of it, in a row, or both together look like something with wings.
        constexpr std::array<std::array<int, 2>, 9> PLACES = {
            {{0, 0}, {9, 25}, {25, 21}, {-14, -4}, {4, -16}, {18, -14}, {-18, 14}, {18, 4}, {-16, -18}}};
        const auto below = std::ranges::count_if(m_Items, [&](const ItemRecord& other)
            { return &other != &item && LiesHere(other) && other.cell == item.cell; });
        const auto& [x, y] = PLACES[static_cast<size_t>(below) % PLACES.size()];
        at.x += static_cast<float>(x);
        at.y += static_cast<float>(y);
    }
    const LaidKind* const kind = FindLaidKind(item);
    item.hSprite =
        kind ? LoadObject(kind->object, at, kind->armedAs != EVENT_CLASS_NONE && item.IsArmed ? ARMED : 0)
             : g_lpSprite->CreateSpriteEx(
                   {.position = at, .frameNumber = PictureOf(item.ItemClass)}, m_Pictures.Frames(), {});
    if (MapCell* const cell = g_lpZoneMap->grid.Edit(item.cell.x, item.cell.y, item.cell.z))
        cell->item = 1;
    if (item.hSprite == -1)
        return;
    SpriteSlot& shown = g_lpSprite->Slot(item.hSprite);
    shown.cell = item.cell;
    shown.clickable = true;
    shown.spriteClass = IsThrowable(item.ItemId, item.ItemClass) ? EVENT_CLASS_THROWABLE : EVENT_CLASS_NONE;
    if (!kind)
        m_Pictures.Centre(shown);
    else
    {
        StandOn(shown, at);
        if (item.IsArmed)
            shown.spriteClass = kind->armedAs;
        else if (kind->armedAs != EVENT_CLASS_NONE)
            g_lpSprite->StopScript(item.hSprite);
        if (shown.spriteClass == EVENT_CLASS_CLINGING_CHARGE)
            shown.cell.z++; // it is where feet are
    }
    shown.owner = this;
    g_lpSprite->SetCoordinateSystem(item.hSprite, WORLD_COORDINATES);
}

// The mission needs it there as it is.
void CWorldItems::Disarm(ItemRecord& item)
{
    if (std::exchange(item.IsArmed, 0) == 0 || item.hSprite == -1)
        return;
    Hide(item);
    item.ItemState = ITEM_LYING;
    Show(item);
}

void CWorldItems::Hide(ItemRecord& item, bool withSprite)
{
    if (!LiesHere(item))
        return;
    if (withSprite)
        g_lpSprite->RemoveSprite(item.hSprite);
    item.hSprite = -1;
    item.ItemState = ITEM_STORED;
    if (FindWorldWeaponAt(item.cell) == -1)
        if (MapCell* const cell = g_lpZoneMap->grid.Edit(item.cell.x, item.cell.y, item.cell.z))
            cell->item = 0;
}

void CWorldItems::RemoveItem(int item, bool withSprite)
{
    if (item < 0 || item >= MAX_ITEMS)
        return;
    ItemRecord& record = m_Items[item];
    m_Markers.RemoveItemMarker(item);
    Hide(record, withSprite);
    const int magazine = record.Magazine;
    record = {};
    if (magazine != -1 && m_Items[magazine].ItemState == ITEM_LOADED)
        RemoveItem(magazine);
}

bool CWorldItems::PickUpItem(int itemClass, int itemId, int soldier, int source, bool toHand)
{
    SoldierRecord& carrier = g_lpPlayerCharacter->Soldiers()[soldier];
    const auto place = std::ranges::find(carrier.Inventory, -1);
    toHand &= carrier.ItemInHand == -1;
    if ((!toHand && place == carrier.Inventory.end()) ||
        g_lpCharacterDatabase->GetItemWeight(itemId, itemClass) > carrier.CarryCapacity)
        return false;
    const bool isNew = source == -1;
    if (isNew)
        source = TakeItem(itemId, itemClass, false);
    if (source == -1)
        return false;

    ItemRecord& item = m_Items[source];
    m_Markers.RemoveItemMarker(source);
    const bool wasFound = !isNew && item.ItemState != ITEM_CARRIED;
    Hide(item);
    item.ItemState = ITEM_CARRIED;
    item.OwnerSoldier = soldier;
    item.ExpiryTime = -1;
    item.IsArmed = 0;
    (toHand ? carrier.ItemInHand : *place) = source;
    g_lpPlayerCharacter->UpdateCarryCapacity(soldier);
    if (wasFound)
        g_lpObjective->OnMissionEvent(carrier.hSprite, MissionEvent::ItemPickedUp, source);
    return true;
}

bool CWorldItems::LiesHere(const ItemRecord& item) const
{
    return item.ItemState == ITEM_LYING && item.Zone == g_lpLevel->m_nZone;
}

bool CWorldItems::LiesAt(int item, const CellPoint& floor) const
{
    return item >= 0 && item < MAX_ITEMS && LiesHere(m_Items[item]) && m_Items[item].cell == floor;
}

int CWorldItems::FindWorldWeaponAt(const CellPoint& floor, int sprite) const
{
    const auto found = std::ranges::find_if(m_Items, [&](const ItemRecord& item)
        { return LiesHere(item) && item.cell == floor && (sprite == -1 || item.hSprite == sprite); });
    return found == m_Items.end() ? -1 : static_cast<int>(found - m_Items.begin());
}

int CWorldItems::FindBySprite(int sprite) const
{
    const auto found = std::ranges::find(m_Items, sprite, &ItemRecord::hSprite);
    return sprite == -1 || found == m_Items.end() ? -1 : static_cast<int>(found - m_Items.begin());
}

void CWorldItems::ExpireDroppedItems()
{
    if (!g_lpGameState->IsTeamGame())
        return;
    for (int item = 0; item < MAX_ITEMS; item++)
        if (const ItemRecord& record = m_Items[item]; record.ItemState == ITEM_LYING &&
                                                      record.ExpiryTime != -1 &&
                                                      g_lpLocation->m_nMissionClock >= record.ExpiryTime)
            RemoveItem(item);
}

void CWorldItems::RestoreAfterLoad()
{
    for (ItemRecord& item : m_Items)
        if (LiesHere(item))
            Show(item);
}

void CWorldItems::Hash(StateHash& hash) const
{
    m_Markers.Hash(hash);
    for (const ItemRecord& item : m_Items)
        if (item.ItemState != ITEM_FREE)
            hash.Add(item.ItemState, item.ItemClass, item.ItemId, item.Rounds, item.Magazine,
                item.OwnerSoldier, item.cell.x, item.cell.y, item.cell.z, item.Zone, item.hSprite,
                item.ExpiryTime, item.IsArmed);
}
