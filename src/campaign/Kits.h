#pragma once

#include "campaign/ItemNumber.h"
#include "campaign/KitRecord.h"

#include <cstdint>
#include <string>
#include <vector>

// The kits of the roster's members between missions. A member is the place in the roster, 0 to 23. The
// heaviest classes of guns stand first, then equipment, magazines last.

// Every member keeps one, whatever else is taken or laid down.
constexpr int STANDARD_ITEM_CLASS = ITEM_PISTOL;
constexpr int STANDARD_ITEM_ID = GUN_CRICKET;
constexpr KitItem STANDARD_ITEM{STANDARD_ITEM_CLASS, STANDARD_ITEM_ID};

// Armour, of which nobody can wear two.
constexpr int FIRST_SUIT = GEAR_PADDED_VEST;
constexpr int LAST_SUIT = GEAR_BASTION;
bool IsSuit(const KitItem& item);

enum class KitFit
{
    Fits,
    SecondSuit,
    TooHeavy,
    NoPlace,
};
KitFit FitIntoKit(int member, KitItem item);
// False, with nothing changed, when it is nothing to be carried, or doesn't fit.
bool AddKitItem(int member, int id, int itemClass);
// 0 or more when A belongs before B.
int CompareKitItems(int idA, int classA, int idB, int classB);

// Takes the item out of that place of the list. False when there is none, or when it is the standard item
// and not forced.
bool RemoveKitItem(int member, int place, bool toStock = true, bool forced = false);
int32_t KitLoad(const KitRecord& kit);
int32_t KitLoadLimit(int member);
bool KitHasItem(const KitRecord& kit, KitItem item);
struct KitGroup // all of a kind
{
    KitItem item;
    int count = 0;
};
std::vector<KitGroup> ListKitGroups(const KitRecord& kit); // in the order of the kit
std::string ItemName(KitItem item);
void StripKit(int member); // to the standard item; the rest goes to stock

// What the member carries now is what he is to have again after a mission.
void RememberKit(int member);
// Gives the member, or everybody, the remembered kit again as far as the stock allows. With copy, all others
// are to have what the member carries now. Answers the first one who went short, or -1.
int ApplyRememberedKits(int member, bool all, bool copy = false);
// Puts all kits in order after a mission has written them: everybody has the standard item, and what is new
// can be ordered from now on. Answers what there was no room for.
std::vector<KitItem> RebuildKits();

// The weight that may still be bought; kits and stock count against it. Below 0 something must go.
int32_t EquipmentBudget();
int32_t BaseEquipmentBudget(); // before anything was bought

// Chooses what will lie in the streets of the next mission, by the stage of the campaign.
void PickLevelItems();
