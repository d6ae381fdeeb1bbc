#pragma once

#include "campaign/KitRecord.h"

#include <cstdint>
#include <string>
#include <vector>

class ByteReader;
class ByteWriter;
struct MemberRecord;

// Whatever players change in their headquarters is a decision: a plain value, which comes out alike on every
// machine that has the same campaign. Pages call Decide and nothing else. Later, at the latest in the next
// passes, the answer waits for the page that asked.

enum class DecisionKind : int32_t
{
    TakeOff = 1, // all but the standard item
    GiveRemembered = 2,
    Give = 3, // out of the stock
    HandBack = 4,
    Rename = 5,
    Hire = 6,
    MarkQuickItem = 7,
    Remember = 8,
    Refill = 9, // the remembered kits of those who are to go
    AnswerCache = 10,
    SetOut = 11, // for the job that friends have open
};

struct Decision
{
    bool operator==(const Decision&) const = default;

    DecisionKind kind = DecisionKind::TakeOff;
    int32_t member = 0;     // the place in the roster, 0 to 23
    bool many = false;      // as many as can be had; or everybody's kit
    bool copy = false;      // all others are to have what the member carries now
    bool accept = false;    // the found cache
    KitItem item{};         // to be given, handed back or marked
    std::string nickname{}; // at most MemberRecord::LONGEST_NICKNAME letters
    uint32_t members = 0;   // who is refilled: a bit for each place
    int32_t recruit = 0;    // the place among those who wait ...
    uint32_t person = 0;    // ... and who was meant: somebody before him may have been hired meanwhile
};
uint32_t MarkOf(const MemberRecord& person); // by his name
std::vector<int> ListMembers(uint32_t members);

struct DecisionAnswer
{
    Decision decision;
    int result = 0; // how many things or people it moved; 0: it was refused
};

// Alone it is carried out at once. With friends it takes its place in the order that the host gives, and only
// the machine that asked gets an answer.
void Decide(const Decision& decision);
std::vector<DecisionAnswer> TakeAnswers(); // those that have come since the last time
// Whoever orders is through with it. Nobody else sees an order before.
void DecideOrders();

// --- For whoever carries decisions from machine to machine.

bool IsDecisionSound(const Decision& decision); // it can be carried out, though perhaps without success
int CarryOut(const Decision& decision);         // answers the result
void CarryOutOrders();
void Answer(const Decision& decision, int result);

constexpr size_t DECISION_SIZE = 28;
// The request flag says whether it is a player's wish or the host's word.
void WriteDecision(ByteWriter& out, const Decision& decision, bool isRequest);
bool ReadDecision(ByteReader& in, Decision& decision, bool& isRequest); // false unless it is sound
