/*
 * Carries out what players change in their headquarters, as plain values that can travel between
 * machines. Decide passes a value to the shared headquarters if there is one; otherwise CarryOut
 * does the work at once and Answer keeps the result until TakeAnswers fetches it. WriteDecision
 * and ReadDecision turn a value into seven numbers and back, and must keep the same order and the
 * same meaning for each kind. What is read passes IsDecisionSound before it is accepted.
 */
#include "campaign/Decisions.h"

#include "campaign/Campaign.h"
#include "campaign/Depot.h"
#include "campaign/EquipChanges.h"
#include "campaign/Kits.h"
#include "campaign/Recruits.h"
#include "campaign/Roster.h"
#include "campaign/SharedCampaign.h"
#include "campaign/SharedHeadquarters.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"
#include "services/StateHash.h"

#include <algorithm>
#include <array>
#include <utility>

namespace
{

std::vector<DecisionAnswer> g_Answers;

bool IsWeapon(KitItem item)
{
    return g_lpCharacterDatabase->IsWeaponOfClass(item.m_nId, item.m_nClass);
}

// The id alone doesn't tell which table it belongs to, so the sender's weapon flag picks one. An
// unknown id gives an empty item.
KitItem FindItem(bool isWeapon, int32_t id)
{
    const auto item = [](const auto* record) { return record ? record->AsItem() : KitItem(); };
    return isWeapon ? item(g_lpCharacterDatabase->GetWeaponById(id))
                    : item(g_lpCharacterDatabase->GetEquipmentById(id));
}

// The place is trusted only while the person there still has the right mark. If 3 was meant and
// the recruit at 1 has left the list meanwhile, the mark is found at 2. Nobody found gives -1.
int FindRecruit(const Decision& decision)
{
    const std::vector<MemberRecord>& recruits = g_lpCampaign->m_Recruits;
    const int32_t place = decision.recruit;
    if (place >= 0 && place < std::ssize(recruits) && MarkOf(recruits[place]) == decision.person)
        return place; // another one may have the same name
    const auto found = std::ranges::find(recruits, decision.person, MarkOf);
    return found == recruits.end() ? -1 : static_cast<int>(found - recruits.begin());
}

// --- Eight letters as two numbers, the first letter lowest.

std::array<uint32_t, 2> PackLetters(const std::string& text)
{
    std::array<uint32_t, 2> packed{};
    // "ABCDE" becomes 0x44434241 and 0x45. The cast to uint8_t keeps a letter above 127 from
    // filling the higher bytes with ones.
    for (size_t i = 0; i < std::min(text.size(), MemberRecord::LONGEST_NICKNAME); i++)
        packed[i / 4] |= uint32_t{static_cast<uint8_t>(text[i])} << 8 * (i % 4);
    return packed;
}

std::string UnpackLetters(const std::array<uint32_t, 2>& packed)
{
    std::string text;
    // Zero bytes are the padding of short names and are left out, so "ABCDE" comes back with five
    // letters.
    for (size_t i = 0; i < MemberRecord::LONGEST_NICKNAME; i++)
        if (const auto letter = static_cast<char>(packed[i / 4] >> 8 * (i % 4)))
            text += letter;
    return text;
}

} // namespace

uint32_t MarkOf(const MemberRecord& person)
{
    // Only the name goes in, not the place, so the mark still fits after the list has moved up.
    StateHash mark;
    for (const char letter : person.m_szName)
        mark.Add(letter);
    return mark.Value();
}

std::vector<int> ListMembers(uint32_t members)
{
    std::vector<int> places;
    // The places come out in rising order: 0b100101 gives 0, 2 and 5. Bits from MEMBERS upwards
    // are ignored.
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (members >> member & 1)
            places.push_back(member);
    return places;
}

void Decide(const Decision& decision)
{
    if (SharedHeadquarters* const shared = FindSharedHeadquarters())
        shared->Decide(decision);
    else
        Answer(decision, CarryOut(decision));
}

void DecideOrders()
{
    if (SharedHeadquarters* const shared = FindSharedHeadquarters())
        shared->DecideOrders();
    else
        CarryOutOrders();
}

void CarryOutOrders()
{
    const GameRandScope scope(MomentSeed(MOMENT_DECISION));
    SettleOrders();
}

void Answer(const Decision& decision, int result)
{
    g_Answers.push_back({decision, result});
}

std::vector<DecisionAnswer> TakeAnswers()
{
    // The exchange leaves an empty list behind, so an answer is handed out only once.
    return std::exchange(g_Answers, {});
}

bool IsDecisionSound(const Decision& decision)
{
    // This comes first because the member's number is used for IsMemberGone below.
    if (decision.member < 0 || decision.member >= CGameState::MEMBERS)
        return false;
    switch (decision.kind)
    {
    // These pass whatever else they hold. A recruit who is gone, for example, only shows in
    // CarryOut, where FindRecruit answers -1.
    case DecisionKind::Hire:
    case DecisionKind::Refill:
    case DecisionKind::AnswerCache:
    case DecisionKind::SetOut:
        return true;
    case DecisionKind::Give:
    case DecisionKind::HandBack:
    case DecisionKind::MarkQuickItem:
        // An item without a place in the item tables has no stock or supply to work with.
        return !IsMemberGone(decision.member) && FindItemKind(decision.item) != -1;
    case DecisionKind::TakeOff:
    case DecisionKind::GiveRemembered:
    case DecisionKind::Rename:
    case DecisionKind::Remember:
        return !IsMemberGone(decision.member);
    }
    return false; // another machine's number, which is no kind
}

int CarryOut(const Decision& decision)
{
    const GameRandScope scope(MomentSeed(MOMENT_DECISION));
    const int member = decision.member;
    switch (decision.kind)
    {
    case DecisionKind::TakeOff:
        // The meaning of many depends on the kind: everybody here and for Remember, as many as can
        // be had for Give and HandBack.
        decision.many ? TakeOffAllKits() : StripKit(member);
        break;
    case DecisionKind::GiveRemembered:
        decision.copy ? GiveKitToAll(member) : ApplyRememberedKits(member, decision.many);
        break;
    case DecisionKind::Give:
        return GiveFromStock(member, decision.item, decision.many);
    case DecisionKind::HandBack:
        return ::HandBack(member, decision.item, decision.many);
    case DecisionKind::Rename:
        RenameMember(member, decision.nickname);
        break;
    case DecisionKind::Hire:
        return HireRecruit(FindRecruit(decision));
    case DecisionKind::MarkQuickItem:
        AssignQuickSlot(member, decision.item);
        break;
    case DecisionKind::Remember:
        decision.many ? RememberAllKits() : RememberKit(member);
        break;
    case DecisionKind::Refill:
        // One after the other: whoever stays at home leaves the last magazines to those who go.
        for (const int one : ListMembers(decision.members))
            ApplyRememberedKits(one, false);
        break;
    case DecisionKind::AnswerCache:
        if (!decision.accept)
        {
            // Turning the cache down ends with 1 like any success; 0 is left for an accepted cache
            // that didn't fit as a whole.
            DiscardFoundCache();
            break;
        }
        WeighFoundCache(); // friends may have changed the stock since, or joined later
        return AcceptFoundCache();
    case DecisionKind::SetOut:
        break;
    }
    return 1;
}

// --- Seven numbers: kind, member and five whose meaning depends on the kind.

void WriteDecision(ByteWriter& out, const Decision& decision, bool isRequest)
{
    // Copy and accept share one number, since no kind reads both. For items the weapon flag takes
    // its place.
    bool option = decision.copy || decision.accept;
    std::array<uint32_t, 2> values{};
    switch (decision.kind)
    {
    case DecisionKind::Give:
    case DecisionKind::HandBack:
    case DecisionKind::MarkQuickItem:
        option = IsWeapon(decision.item);
        values[0] = decision.item.m_nId;
        break;
    case DecisionKind::Rename:
        values = PackLetters(decision.nickname);
        break;
    case DecisionKind::Hire:
        // A place below 0 survives the way through uint32_t, because ReadDecision casts it back.
        values = {static_cast<uint32_t>(decision.recruit), decision.person};
        break;
    case DecisionKind::Refill:
        values[0] = decision.members;
        break;
    case DecisionKind::TakeOff:
    case DecisionKind::GiveRemembered:
    case DecisionKind::Remember:
    case DecisionKind::AnswerCache:
    case DecisionKind::SetOut:
        break;
    }
    // Seven numbers of four bytes make up DECISION_SIZE, so a further field must change that
    // constant and ReadDecision too.
    out.I32(static_cast<int32_t>(decision.kind));
    out.I32(decision.member);
    out.U32(decision.many);
    out.U32(isRequest);
    out.U32(values[0]);
    out.U32(values[1]);
    out.U32(option);
}

bool ReadDecision(ByteReader& in, Decision& decision, bool& isRequest)
{
    // Whatever the kind doesn't use keeps its default and not what the caller had in it.
    decision = {};
    // The number may be no kind at all. Then no case below fits, and IsDecisionSound refuses it.
    decision.kind = static_cast<DecisionKind>(in.I32());
    decision.member = in.I32();
    decision.many = in.U32() != 0;
    isRequest = in.U32() != 0;
    std::array<uint32_t, 2> values{};
    values[0] = in.U32();
    values[1] = in.U32();
    const bool option = in.U32() != 0;
    switch (decision.kind)
    {
    case DecisionKind::GiveRemembered:
        decision.copy = option;
        break;
    case DecisionKind::Give:
    case DecisionKind::HandBack:
    case DecisionKind::MarkQuickItem:
        decision.item = FindItem(option, static_cast<int32_t>(values[0]));
        break;
    case DecisionKind::Rename:
        decision.nickname = UnpackLetters(values);
        break;
    case DecisionKind::Hire:
        decision.recruit = static_cast<int32_t>(values[0]);
        decision.person = values[1];
        break;
    case DecisionKind::Refill:
        decision.members = values[0];
        break;
    case DecisionKind::AnswerCache:
        decision.accept = option;
        break;
    case DecisionKind::TakeOff:
    case DecisionKind::Remember:
    case DecisionKind::SetOut:
        break;
    }
    // The check looks at the campaign as it is now: a decision for a member who has gone since it
    // was sent is refused.
    return in.Ok() && IsDecisionSound(decision);
}
