#pragma once

#include <cstdint>

// The supply depot: what can be ordered, and how much of it is there.

// The place of a thing in a CCampaign::ItemTable; -1 when there is no such thing.
int FindWeaponKind(int id);
int FindEquipmentKind(int id);

// Three sets of weapons and equipment, 0 to 2, come one after the other as the campaign goes on.
void OfferItemSet(int set);
// At the campaign's start some of what the squad carries lies in store.
void StockSpares();
// To be called at the end of every day.
void DailyRestock();
