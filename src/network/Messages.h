#pragma once

#include "services/ByteReader.h"

#include <cstdint>
#include <span>
#include <vector>

// What the machines of a session tell each other. Every message begins with its u16 type and a u16 sequence
// number that belongs to the transport; all offsets count from there. Later versions may add words at the
// end.
enum MessageType : uint16_t
{
    MESSAGE_HOST = 1, // u32 the new host's id
    MESSAGE_ACKNOWLEDGED = 2,
    MESSAGE_CHAT = 3,
    MESSAGE_JOB_WANTED = 12,  // i32 the job's place among the city's missions; -1: to close the open one
    MESSAGE_JOB = 13,         // i32 the job, u32 who has opened it
    MESSAGE_OWN_MISSION = 16, // for which the host sets out
    MESSAGE_FRAME = 19,
    MESSAGE_FRAME_WANTED = 20, // u16 slot, u16 player, u32 turn
    MESSAGE_PLAYERS = 21,
    MESSAGE_TEAM_CHOICE = 22,   // u16 player, u16 team
    MESSAGE_TEAMS = 23,         // see TeamSetup in campaign/TeamGame.h
    MESSAGE_TEAM_WANTED = 24,   // u16 player
    MESSAGE_COLOUR_CHOICE = 25, // u16 team, i16 direction
    MESSAGE_PLAYERS_WANTED = 26,
    MESSAGE_MEMBER_WANTED = 27, // u16 member, u16 player, u32 0: he stays at home
    MESSAGE_ROSTER = 28,
    MESSAGE_SQUAD = 29,       // who comes to a team game, and with what: see TeamSquads.cpp
    MESSAGE_MAP = 32,         // where it is fought: u8 location, u8 map, i16 runner
    MESSAGE_PLAYER_GONE = 33, // see PlayerGone in Session.h
    MESSAGE_PING = 34,
    MESSAGE_PONG = 35,
    MESSAGE_SAVE_ANNOUNCED = 37,
    MESSAGE_SAVE_CHUNK = 38,
    MESSAGE_SAVE_CHUNK_WANTED = 39,
    MESSAGE_SAVE_WANTED = 40,
    MESSAGE_CITY_CLOCK = 44,    // the host's steps, and what the campaign is then
    MESSAGE_MISSION_START = 46, // see MissionStart in Session.h
    MESSAGE_DECISION = 47,      // a guest's wish, or the host's word and u32 whose wish it was
    MESSAGE_SQUAD_RECORDS = 48,
    MESSAGE_STOCK_ORDERS = 50, // a number for each kind of item
    MESSAGE_FILE_CHUNK_WANTED = 51,
    MESSAGE_FILE_ANNOUNCED = 52,
    MESSAGE_FILE_CHUNK = 53,
    MESSAGE_CLOSE_MENUS = 54,
    MESSAGE_GAME_STATE_WANTED = 55,
    MESSAGE_GAME_STATE = 56,
    LAST_GAME_MESSAGE = 56,

    // How a session comes about and goes on without its host. No handler ever sees them.
    MESSAGE_SEARCH,
    MESSAGE_FOUND,
    MESSAGE_JOIN,
    MESSAGE_WELCOME,
    MESSAGE_REFUSED,
    MESSAGE_GOODBYE,
    MESSAGE_KEPT_START, // a guest hands the next host what only he may still have
    MESSAGE_KEPT_FRAME,
    MESSAGE_FOLLOW,
    MESSAGE_TYPES,
};

constexpr size_t MESSAGE_HEADER = 4;
constexpr size_t LONGEST_MESSAGE = 16384;
constexpr size_t MOST_GONE = 16; // players, of whom a next host is told

// Where this machine is. What makes no sense there is dropped.
enum SessionPhase : uint8_t
{
    PHASE_CITY = 1, // the menus and the headquarters
    PHASE_MISSION = 2,
    ANY_PHASE = 3,
};

// Who hears what a guest says. He speaks for himself; only the host says what holds for all.
enum class Audience : uint8_t
{
    Host,
    All,     // alike: nobody is told anything else than the others
    Anybody, // whom he likes
};

// One that has arrived. The host vouches for who wrote it.
struct Message
{
    uint32_t from = 0; // a player's id
    MessageType type = MESSAGE_CHAT;
    std::vector<uint8_t> bytes; // with the header

    ByteReader Payload() const
    {
        ByteReader reader(bytes);
        reader.Skip(MESSAGE_HEADER);
        return reader;
    }
};

inline MessageType ReadMessageType(std::span<const uint8_t> message)
{
    return static_cast<MessageType>(ByteReader(message).U16());
}

std::vector<uint8_t> MakeMessage(MessageType type, std::span<const uint8_t> payload);

// Asked before anything is done with a message, acknowledging it included. Of a longer one that travels in
// parts, only the first has arrived when it is asked first.
bool IsMessageSound(std::span<const uint8_t> message, bool isWhole, bool isFromHost);
// Frames, pings and the like make no sense when they come late: nobody sends them twice.
bool IsMessageReliable(MessageType type);
bool IsMessageTimely(MessageType type, SessionPhase phase);
Audience GetAudience(MessageType type);
