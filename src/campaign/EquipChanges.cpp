/*
 * Moves items between the stock and the kits, marks items for quick use, renames members and works
 * out why remembered kits could not be dealt out in full. A chosen item and the magazines of a gun
 * both pass through GiveOne, one piece at a time. Giving and handing back remember the member's
 * kit afterwards, but only when something has moved. FindMissingKits changes nothing: it compares
 * remembered kits with carried ones.
 */
#include "campaign/EquipChanges.h"

#include "campaign/Campaign.h"
#include "campaign/Depot.h"
#include "campaign/Kits.h"
#include "campaign/Roster.h"

#include <algorithm>
#include <iterator>

namespace
{

template <class Change> void ChangeAll(const Change& change)
{
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (!IsMemberGone(member))
            change(member);
}

bool GiveOne(int member, KitItem item)
{
    // A reference, so that the decrement below reaches the stock itself. It comes last: an item
    // that AddKitItem refuses must not be taken out of the stock.
    int32_t& stock = StockOf(item);
    if (stock < 1 || !AddKitItem(member, item.m_nId, item.m_nClass))
        return false;
    stock--;
    return true;
}

void GiveMagazines(int member, const WeaponRecord& gun)
{
    // The answers of GiveOne are ignored below: with too few in stock, or when the kit takes no
    // more, the member gets fewer than four and still keeps the gun.
    constexpr int MAGAZINES = 4;
    const EquipmentRecord* const magazine = g_lpCharacterDatabase->GetEquipmentById(gun.m_AmmoIds[0]);
    if (!magazine || magazine->m_nClass != ITEM_MAGAZINE)
        return;
    for (int i = 0; i < MAGAZINES; i++)
        GiveOne(member, {ITEM_MAGAZINE, static_cast<uint8_t>(magazine->m_nId)});
}

} // namespace

void TakeOffAllKits()
{
    ChangeAll(StripKit);
}

void RememberAllKits()
{
    ChangeAll(RememberKit);
}

int GiveKitToAll(int member)
{
    // Must come first, so that the others are given what the member carries now and not an older
    // kit.
    RememberKit(member);
    return ApplyRememberedKits(member, true, true);
}

int GiveFromStock(int member, KitItem item, bool many)
{
    const WeaponRecord* const gun = g_lpCharacterDatabase->IsWeaponOfClass(item.m_nId, item.m_nClass)
                                        ? g_lpCharacterDatabase->GetWeaponById(item.m_nId)
                                        : nullptr;
    int count = 0;
    // Magazines go in right after each gun, so they claim their room before the next gun is tried.
    // They are not counted in the answer.
    while ((many || count == 0) && GiveOne(member, item))
    {
        count++;
        if (gun)
            GiveMagazines(member, *gun);
    }
    if (count > 0)
        RememberKit(member);
    return count;
}

int HandBack(int member, KitItem item, bool many)
{
    const auto& items = g_lpGameState->m_Kits[member].m_Items;
    int count = 0;
    while (many || count == 0)
    {
        // The reference shows the kit as the last removal left it, so each round has to search
        // again; an index kept from before could be out of date.
        const auto place = std::ranges::find(items, item);
        if (place == items.end() || !RemoveKitItem(member, static_cast<int>(place - items.begin())))
            break;
        count++;
    }
    if (count > 0)
        RememberKit(member);
    return count;
}

void AssignQuickSlot(int member, KitItem item)
{
    // Must stay the pair with which KitRecord::Reset fills the marks.
    constexpr KitItem NONE{255, 255};
    KitRecord& kit = g_lpGameState->m_Kits[member];
    auto& marks = kit.m_QuickItems;
    // What was handed back since is marked no more.
    std::ranges::replace_if(
        marks, [&kit](const KitItem& marked) { return !KitHasItem(kit, marked); }, NONE);
    // With no mark free, all are cleared and this item is not marked either; the next call starts
    // again at the first mark.
    if (const auto free = std::ranges::find(marks, NONE); free != marks.end())
        *free = item;
    else
        marks.fill(NONE);
}

bool IsNicknameLetter(char letter)
{
    constexpr std::string_view RESERVED = "@[]*#/";
    // Where char is signed, letters above 127 are negative and would fail the comparison without
    // the cast.
    return static_cast<uint8_t>(letter) >= ' ' && RESERVED.find(letter) == std::string_view::npos;
}

void RenameMember(int member, std::string_view nickname)
{
    MemberRecord* const record = g_lpCharacterDatabase->GetMemberById(member + 1);
    if (!record)
        return;
    std::string name;
    std::ranges::copy_if(nickname, std::back_inserter(name), IsNicknameLetter);
    name.erase(0, name.find_first_not_of(' '));
    // For an empty name find_last_not_of answers npos, and adding 1 wraps to 0, so the length
    // stays 0.
    name.resize(std::min({name.size(), MemberRecord::LONGEST_NICKNAME, name.find_last_not_of(' ') + 1}));

    const std::string whole = record->m_szName;
    // Only the first and the last word survive: "Ann Red Moss" with the nickname "Fox" becomes
    // "Ann Fox Moss". A single word counts as the surname, and the full name then stays as it is.
    const size_t first = whole.find(' ');
    const size_t last = whole.rfind(' ');
    const std::string surname = last == std::string::npos ? whole : whole.substr(last + 1);
    if (last != std::string::npos)
    {
        // A nickname that finds no room between the two would cost a part of the surname.
        const std::string forename = whole.substr(0, first);
        // The 2 is for the spaces: words of 5, 4 and 6 letters need 17. A nickname that does not
        // fit is left out of the full name but still stored as the nickname.
        const bool fits = forename.size() + name.size() + surname.size() + 2 <= MemberRecord::LONGEST_NAME;
        record->m_szName = forename + (name.empty() || !fits ? "" : " " + name) + ' ' + surname;
    }
    record->m_szNickname = name.empty() ? surname.substr(0, MemberRecord::LONGEST_NICKNAME) : name;
}

MissingKits FindMissingKits(std::span<const int> members)
{
    const auto isStandard = [](KitItem item) { return item == KitItem() || item == STANDARD_ITEM; };
    const auto weigh = [](KitItem item)
    { return g_lpCharacterDatabase->GetItemWeight(item.m_nId, item.m_nClass); };
    MissingKits missing;
    for (const int member : members)
    {
        const auto& items = g_lpGameState->m_Kits[member].m_Items;
        const auto& remembered = g_lpCampaign->m_RememberedKits[member];
        const std::string& name = g_lpCharacterDatabase->GetMemberById(member + 1)->m_szNickname;
        bool isShort = false;
        bool isTooHeavy = false;
        int32_t load = weigh(STANDARD_ITEM); // when it was the item's turn
        for (const KitItem& item : remembered)
        {
            if (isStandard(item))
                continue;
            // Counts equal items earlier in the remembered kit, so that duplicates are matched one
            // by one. With two remembered and one carried, the first passes (0 < 1) and the second
            // is missing (1 < 1 fails).
            if (std::count(remembered.data(), &item, item) < std::ranges::count(items, item))
            {
                load += weigh(item);
                continue;
            }
            // An item that would still have fitted was lacking in the stock; otherwise weight kept
            // it out. One member can be short for both reasons and is then in both lists.
            const bool fits = load + weigh(item) <= KitLoadLimit(member);
            (fits ? isShort : isTooHeavy) = true;
            auto& list = fits ? missing.items : missing.heavyItems;
            if (std::ranges::find(list, ItemName(item)) == list.end())
                list.push_back(ItemName(item));
        }
        if (isShort)
            missing.shortMembers.push_back(name);
        if (isTooHeavy)
            missing.heavyMembers.push_back(name);
        if (!isShort && !isTooHeavy && std::ranges::all_of(items, isStandard))
            missing.bareMembers.push_back(name);
    }
    return missing;
}
