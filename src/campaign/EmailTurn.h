#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Friends who never have time together play a campaign in turns: each plays one mission and sends what came
// of it as a file.

struct EmailTurn
{
    std::vector<uint8_t> replay; // of the mission; empty when it was not recorded
    std::vector<uint8_t> savedGame;
};
std::vector<uint8_t> PackEmailTurn(const EmailTurn& turn);
std::optional<EmailTurn> UnpackEmailTurn(std::span<const uint8_t> file);
// Of a saved game: whether it is one that a friend has sent, "GAME-MISSIONS-DATE".
bool IsReceivedTurn(std::string_view path);

// Writes the present campaign for the next player, who goes on with it from here: the sender's quick save is
// deleted. Answers what went wrong, in words for the player, or an empty text.
std::string WriteEmailTurn();
extern std::string g_szSentTurn; // the name of that file
extern bool g_bLastTurn;         // the turn that was sent or received last tells how the war ended
