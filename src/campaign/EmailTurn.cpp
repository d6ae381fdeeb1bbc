/*
 * Puts the replay of a mission and the saved campaign into one file for the next player, and takes
 * such a file apart again. WriteEmailTurn changes the globals and deletes the quick save only
 * after the file was written.
 */
#include "campaign/EmailTurn.h"

#include "campaign/CampaignStart.h"
#include "campaign/GameState.h"
#include "campaign/NewsEvents.h"
#include "campaign/RecordedMission.h"
#include "campaign/SaveSlots.h"
#include "campaign/SavedGame.h"
#include "platform/Files.h"
#include "services/ByteReader.h"
#include "services/ByteWriter.h"

#include <algorithm>

std::string g_szSentTurn;
bool g_bLastTurn = false;

static constexpr std::string_view MARK = "APE0";

std::vector<uint8_t> PackEmailTurn(const EmailTurn& turn)
{
    ByteWriter out;
    out.Text(MARK);
    for (const auto* const part : {&turn.replay, &turn.savedGame})
        out.SizedBytes(*part);
    return out.TakeData();
}

std::optional<EmailTurn> UnpackEmailTurn(std::span<const uint8_t> file)
{
    ByteReader in(file);
    if (in.Text(MARK.size()) != MARK)
        return {};
    EmailTurn turn;
    for (auto* const part : {&turn.replay, &turn.savedGame})
    {
        // Each part has its length in front. The parts must come in the order in which
        // PackEmailTurn wrote them.
        const auto bytes = in.Take(in.U32());
        part->assign(bytes.begin(), bytes.end());
    }
    // A file that ends too early gives no turn, not half of one.
    return in.Ok() ? std::optional(std::move(turn)) : std::nullopt;
}

bool IsReceivedTurn(std::string_view path)
{
    // Without a slash rfind gives npos, and adding 1 makes that 0, so the whole name stays.
    path.remove_prefix(path.rfind('/') + 1);
    return std::ranges::count(path, '-') == 2;
}

static std::string NewTurnName()
{
    const CGameState& game = *g_lpGameState;
    return game.m_szGameName + '-' + std::to_string(game.m_nMissionCount) + '-' + DateInNames() + ".APE";
}

std::string WriteEmailTurn()
{
    const std::string name = NewTurnName();
    const std::string path = EmailGameFolder(g_lpGameState->m_szGameName) + '/' + name;
    const auto replay = Platform::ReadFile(FindReplay(g_lpGameState->m_nMissionCount));
    const auto file =
        PackEmailTurn({.replay = replay.value_or(std::vector<uint8_t>()), .savedGame = ComposeGame(name)});
    // On failure the sender keeps the quick save and can go on.
    if (!Platform::WriteFile(path, file))
        return FullDiskText();
    g_szSentTurn = name;
    g_bLastTurn = IsCampaignOver();
    Platform::DeleteFile(NewSavePath(QUICK_SAVE_SLOT, {}));
    return {};
}
