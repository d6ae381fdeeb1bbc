#pragma once

#include "map/Geometry.h"
#include "mission/weapons/Hits.h"
#include "mission/weapons/ItemMarkers.h"
#include "mission/weapons/PictureSeries.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>

class ByteReader;
class ByteWriter;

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
constexpr bool IsItemOrNone(int32_t item)
{
    return item >= -1 && item < MAX_ITEMS;
}

// One thing or weapon in play.
struct ItemRecord
{
    int32_t ItemState = ITEM_FREE;
    int32_t ItemClass = 0;
    int32_t ItemId = 0;
    int32_t Rounds = 0;    // or uses
    int32_t Magazine = -1; // the item loaded into a weapon
    int32_t OwnerSoldier = -1;
    CellPoint cell{}; // the floor that it lies on
    int32_t Zone = 0; // of the level
    int32_t hSprite = -1;
    int32_t ExpiryTime = -1; // by the mission clock
    int32_t IsArmed = 0;     // laid down by the squad, it does what it is for
};

struct NewItem
{
    int soldier = -1;  // who lays it down
    CellPoint floor{}; // the cell that it lies on
    int item = -1;     // an item in play, or -1 for a new one of this kind:
    int id = -1;
    int itemClass = -1;
    bool isLoaded = false; // a weapon with its ammunition built in
    ItemState state = ITEM_LYING;
    bool inHeap = false; // of what a dead soldier carried
};

// All things that somebody carries or could find.
class CWorldItems : public CHitReceiver
{
public:
    CWorldItems();

    // The item, or -1 when all places are taken.
    int AddItem(const NewItem& item);
    int AddWorldWeapon(int id, int itemClass, const CellPoint& floor, ItemState state);
    void LayGun(int id, const CellPoint& floor, int magazines); // beside it
    void RemoveItem(int item, bool withSprite = true);          // without, its wreck stays
    // Gives a soldier an item that exists, or a new one with source -1; into the hand if that is empty. False
    // when there is no room for it or it is too heavy.
    bool PickUpItem(int itemClass, int itemId, int soldier, int source, bool toHand);
    // What lies on a floor, or that of a sprite; -1 for none.
    int FindWorldWeaponAt(const CellPoint& floor, int sprite = -1) const;
    bool LiesAt(int item, const CellPoint& floor) const;
    int FindBySprite(int sprite) const; // wherever it lies
    void ExpireDroppedItems();
    void RestoreAfterLoad(); // shows the lying items of a zone again
    void Hash(StateHash& hash) const;

    // --- ItemSave.cpp: while the squad is between two zones, and nothing is shown
    void Save(ByteWriter& out) const;
    bool Load(ByteReader& in);

    std::array<ItemRecord, MAX_ITEMS> m_Items;
    CItemMarkers m_Markers;

private:
    int TakeItem(int id, int itemClass, bool isLoaded);
    bool LiesHere(const ItemRecord& item) const; // in the zone that is played
    void Show(ItemRecord& item, bool inHeap = false);
    void Hide(ItemRecord& item, bool withSprite = true);
    void Disarm(ItemRecord& item);

    PictureSeries m_Pictures; // of lying items
};

extern CWorldItems* g_lpWorldItems;
