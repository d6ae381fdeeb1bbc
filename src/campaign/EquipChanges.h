#pragma once

#include "campaign/KitRecord.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

// What players change in the squad's kits. Each is one decision, and the same on every machine. A member is
// the place in the roster, 0 to 23.

void TakeOffAllKits();
void RememberAllKits();
// Everybody is to carry what the member does now, as far as the stock allows. Answers the first one who went
// short, or -1.
int GiveKitToAll(int member);

// Out of the stock: one, or as many as there are and he can carry. A gun brings its magazines. Answers how
// many; what the member carries then is his remembered kit.
int GiveFromStock(int member, KitItem item, bool many);
// The same back into the stock.
int HandBack(int member, KitItem item, bool many);

// Marks the item: one key takes these in hand in missions, one after the other. All three marks are free
// again when a fourth item is marked.
void AssignQuickSlot(int member, KitItem item);

// An empty nickname becomes the surname. Letters that mean something in the files are left out.
void RenameMember(int member, std::string_view nickname);
bool IsNicknameLetter(char letter);

// What has come of giving these members their remembered kits. All are names.
struct MissingKits
{
    std::vector<std::string> items;        // that were too few
    std::vector<std::string> shortMembers; // who have to do without some of them
    std::vector<std::string> bareMembers;  // for whom nothing is remembered: recruits, mostly
    std::vector<std::string> heavyItems;   // that are more than somebody can carry
    std::vector<std::string> heavyMembers; // who leave some of them behind
};
MissingKits FindMissingKits(std::span<const int> members);
