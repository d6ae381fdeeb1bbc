/*
 * Knows for each type of message who may write it, how long it may be, where it makes sense,
 * whether it is sent reliably and who hears it. All of that stands in one table, which is sorted
 * by type at compile time, so that the questions at the end are mere lookups. MakeMessage builds
 * what those questions are asked about: the header and then the payload.
 */
#include "network/Messages.h"

#include "services/ByteWriter.h"

#include <array>

namespace
{

// One bit each, so that a rule can allow both. A type without a row keeps NOBODY, and
// IsMessageSound then refuses it whoever sends it.
enum Writer : uint8_t
{
    NOBODY = 0,
    HOST = 1,
    GUEST = 2,
    ANYBODY = HOST | GUEST,
};

struct MessageRule
{
    MessageType type = MESSAGE_CHAT;
    uint16_t shortest = 0; // with the header; a later version may add something
    uint16_t longest = 0;
    Writer writer = NOBODY;
    SessionPhase phase = ANY_PHASE;
    bool isReliable = true;
    Audience audience = Audience::Host;
};

constexpr uint16_t MORE_WORDS = 64;
constexpr MessageRule Fixed(MessageType type, uint16_t size, Writer writer, SessionPhase phase = ANY_PHASE,
    bool isReliable = true, Audience audience = Audience::Host)
{
    // The sizes include the header. A MESSAGE_HOST of 8 bytes may thus grow to 72 before it is
    // refused.
    return {type, size, static_cast<uint16_t>(size + MORE_WORDS), writer, phase, isReliable, audience};
}
constexpr bool ONCE = false;
constexpr bool RELIABLE = true;

// Rows may stand in any order. Those without Fixed vary in length: MESSAGE_FOLLOW is a bare header
// of 4 when nobody is gone, and at most 4 + 16 * 32 = 516 bytes.
constexpr MessageRule MESSAGE_RULES[] = {
    Fixed(MESSAGE_HOST, 8, HOST),
    Fixed(MESSAGE_ACKNOWLEDGED, 4, ANYBODY, ANY_PHASE, ONCE),
    {MESSAGE_CHAT, 7, 134, ANYBODY, ANY_PHASE, RELIABLE, Audience::Anybody},
    Fixed(MESSAGE_JOB_WANTED, 8, GUEST, PHASE_CITY),
    Fixed(MESSAGE_JOB, 12, HOST, PHASE_CITY),
    Fixed(MESSAGE_OWN_MISSION, 36, HOST, PHASE_CITY),
    {MESSAGE_FRAME, 29, 20 + 255, ANYBODY, ANY_PHASE, ONCE},
    Fixed(MESSAGE_FRAME_WANTED, 12, ANYBODY, ANY_PHASE, ONCE),
    Fixed(MESSAGE_PLAYERS, 384, HOST),
    Fixed(MESSAGE_TEAM_CHOICE, 8, GUEST, PHASE_CITY),
    Fixed(MESSAGE_TEAMS, 60, ANYBODY, PHASE_CITY),
    Fixed(MESSAGE_TEAM_WANTED, 6, GUEST, PHASE_CITY),
    Fixed(MESSAGE_COLOUR_CHOICE, 8, GUEST, PHASE_CITY),
    Fixed(MESSAGE_PLAYERS_WANTED, 4, GUEST),
    Fixed(MESSAGE_MEMBER_WANTED, 12, GUEST, PHASE_CITY),
    Fixed(MESSAGE_ROSTER, 52, HOST, PHASE_CITY),
    Fixed(MESSAGE_SQUAD, 1604, ANYBODY, PHASE_CITY, RELIABLE, Audience::All),
    Fixed(MESSAGE_MAP, 8, HOST, PHASE_CITY),
    Fixed(MESSAGE_PLAYER_GONE, 36, HOST),
    Fixed(MESSAGE_PING, 28, ANYBODY, ANY_PHASE, ONCE),
    Fixed(MESSAGE_PONG, 28, ANYBODY, ANY_PHASE, ONCE),
    Fixed(MESSAGE_SAVE_ANNOUNCED, 8, HOST, PHASE_CITY),
    Fixed(MESSAGE_SAVE_CHUNK, 4108, HOST, PHASE_CITY),
    Fixed(MESSAGE_SAVE_CHUNK_WANTED, 8, GUEST, PHASE_CITY),
    Fixed(MESSAGE_SAVE_WANTED, 4, GUEST, PHASE_CITY),
    Fixed(MESSAGE_CITY_CLOCK, 28, HOST, PHASE_CITY),
    Fixed(MESSAGE_MISSION_START, 24, HOST),
    Fixed(MESSAGE_DECISION, 32, ANYBODY, PHASE_CITY),
    {MESSAGE_SQUAD_RECORDS, 1632, 8192, ANYBODY, ANY_PHASE, RELIABLE, Audience::All},
    Fixed(MESSAGE_STOCK_ORDERS, 2052, HOST, PHASE_CITY),
    Fixed(MESSAGE_FILE_CHUNK_WANTED, 8, GUEST, PHASE_CITY),
    Fixed(MESSAGE_FILE_ANNOUNCED, 272, HOST, PHASE_CITY),
    Fixed(MESSAGE_FILE_CHUNK, 4108, HOST, PHASE_CITY),
    Fixed(MESSAGE_CLOSE_MENUS, 8, ANYBODY, PHASE_MISSION, RELIABLE, Audience::All),
    Fixed(MESSAGE_GAME_STATE_WANTED, 4, GUEST),
    Fixed(MESSAGE_GAME_STATE, 12280, HOST, PHASE_CITY), // whoever still fights asks for it afterwards
    Fixed(MESSAGE_GOODBYE, 8, ANYBODY, ANY_PHASE, ONCE),
    Fixed(MESSAGE_KEPT_START, 24, GUEST),
    {MESSAGE_KEPT_FRAME, 29, 20 + 255, GUEST},
    {MESSAGE_FOLLOW, 4, 4 + MOST_GONE * 32, GUEST},
};

constexpr std::array<MessageRule, MESSAGE_TYPES> RULES_BY_TYPE = []
{
    std::array<MessageRule, MESSAGE_TYPES> rules{};
    // A type listed twice would keep its last row, and one beyond MESSAGE_TYPES would not compile.
    for (const MessageRule& rule : MESSAGE_RULES)
        rules[rule.type] = rule;
    return rules;
}();

} // namespace

std::vector<uint8_t> MakeMessage(MessageType type, std::span<const uint8_t> payload)
{
    ByteWriter message;
    message.U16(type);
    // Holds the place of the sequence number, which is the transport's to fill.
    message.U16(0);
    message.Bytes(payload);
    return message.TakeData();
}

bool IsMessageSound(std::span<const uint8_t> message, bool isWhole, bool isFromHost)
{
    const MessageType type = ReadMessageType(message);
    if (type >= MESSAGE_TYPES)
        return false;
    const MessageRule& rule = RULES_BY_TYPE[type];
    // The upper limit holds for a first part too, but the lower one has to wait for the whole:
    // 1000 bytes of a MESSAGE_GAME_STATE are fine as a part and too short as a message.
    return (rule.writer & (isFromHost ? HOST : GUEST)) != 0 && message.size() <= rule.longest &&
           (!isWhole || message.size() >= rule.shortest);
}

bool IsMessageReliable(MessageType type)
{
    return type < MESSAGE_TYPES && RULES_BY_TYPE[type].isReliable;
}

bool IsMessageTimely(MessageType type, SessionPhase phase)
{
    // A type without a row has ANY_PHASE and passes here, so IsMessageSound has to be asked as
    // well.
    return type < MESSAGE_TYPES && (RULES_BY_TYPE[type].phase & phase) != 0;
}

Audience GetAudience(MessageType type)
{
    return type < MESSAGE_TYPES ? RULES_BY_TYPE[type].audience : Audience::Host;
}
