#pragma once

#include "map/Geometry.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>

enum ItemState : int32_t
{
    ITEM_FREE = -1,
    ITEM_CARRIED = 0,
    ITEM_MARKER = 1, // of the place where the squad entered
    ITEM_LYING = 3,
    ITEM_STORED = 4,  // spent, or equipment of the mission that was not found yet
    ITEM_OFFERED = 5, // to a soldier who searches
    ITEM_LOADED = 6,  // a magazine in a weapon
};

constexpr int MAX_ITEMS = 512;

// One thing or weapon in play.
struct ItemRecord
{
    int32_t ItemState = ITEM_FREE;
    int32_t ItemClass = 0;
    int32_t ItemId = 0;
    int32_t Rounds = 0;    // or uses
    int32_t Magazine = -1; // the item loaded into a weapon
    int32_t OwnerSoldier = -1;
    CellPoint cell{};
    int32_t hSprite = -1;
    int32_t ExpiryTime = -1; // by the mission clock
};

class CWorldItems
{
public:
    // The item's index, or -1 when all places are taken. Lying items get a sprite.
    int AddItem(const ItemRecord& item);
    void RemoveItem(int index);
    // Gives a soldier an item that exists, or a new one with source -1; into the hand if that is empty. False
    // when there is no room for it or it is too heavy.
    bool PickUpItem(int itemClass, int itemId, int soldier, int source, bool toHand);
    void ExpireDroppedItems();
    void RestoreAfterLoad(); // shows the lying items of a zone again
    void Hash(StateHash& hash) const;

    std::array<ItemRecord, MAX_ITEMS> m_Items;
};

extern CWorldItems* g_lpWorldItems;
