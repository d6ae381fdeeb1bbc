#pragma once

#include "campaign/Campaign.h"

#include <cstdint>
#include <span>
#include <vector>

// The supply depot: what can be ordered, and how much of it is there. And the organisation's own stock, which
// the depot fills.

// The place of a thing in a CCampaign::ItemTable; -1 when there is no such thing.
int FindWeaponKind(int id);
int FindEquipmentKind(int id);
int FindItemKind(KitItem item);
// How many of them are in stock.
int32_t& StockOf(KitItem item);

// Three sets of weapons and equipment, 0 to 2, come one after the other as the campaign goes on.
void OfferItemSet(int set);
void OfferEquipment(int id);
// At the campaign's start some of what the squad carries lies in store.
void StockSpares();
// To be called at the end of every day.
void DailyRestock();

// The weight that may still be ordered: all that is on order has its place already, and what is to be handed
// back gives up its own while it lies in store.
int32_t RoomForOrders();
// The weight that was ordered in their place before soldiers took some of them out again. It isn't sent for.
int32_t OrderedTooMuch();
struct OrderedKind
{
    KitItem item;
    int32_t count = 0;
};
std::vector<OrderedKind> ListOrders(); // settled or not
// Nobody has fetched what is on order, and it only comes along with something new. A closed depot, which
// takes no orders any more, sends it again by itself.
bool WaitsForOrder();
int32_t DepotSupply(int kind); // what is there and not on order
bool CanOrder(int kind);       // or hand it back
// Orders so many more, as far as depot and budget allow; below 0 it takes back the order, then hands back
// what is in stock. What was to be handed back stays only if no order needs its room.
void ChangeOrder(int kind, int32_t change);
// What was handed back goes to the depot at once. What was ordered comes with the next supply mission, which
// this asks for unless one is on its way already; and with it comes what nobody has fetched.
void SettleOrders();
// The supply mission was won.
void DeliverOrders();

// What a squad has found goes to stock. If the budget has no room for it, the player is asked, as long as
// funding sites can still be opened for it; then it waits as the found cache.
void StoreFinds(std::span<const KitItem> finds);
void WeighFoundCache(); // against the budget, after it was loaded
// Opens those sites. False when even they have no room for everything: then all that fits is taken.
bool AcceptFoundCache();
void DiscardFoundCache();
