#pragma once

#include "campaign/KitRecord.h"

#include <span>
#include <string>
#include <string_view>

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

// Marks the item for a key of its own in missions, or takes its mark away. All three are free again when a
// fourth item is marked.
void AssignQuickSlot(int member, KitItem item);

// An empty nickname becomes the surname. Letters that mean something in the files are left out.
void RenameMember(int member, std::string_view nickname);
bool IsNicknameLetter(char letter);

// The names of what these members have to do without, compared with their remembered kits.
std::string ListMissingItems(std::span<const int> members);
