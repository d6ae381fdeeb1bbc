#include "network/ChatLines.h"

#include "devices/ChatLine.h"
#include "devices/DirectInput.h"
#include "devices/MixerVolumes.h"
#include "devices/SoundEffects.h"
#include "network/Network.h"
#include "network/Session.h"
#include "services/ByteWriter.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <charconv>
#include <utility>

namespace
{

constexpr size_t LONGEST_LINE = 128;
constexpr size_t LONGEST_CODE = 3;
constexpr std::string_view LABEL_END = ": ";
constexpr int VOICES = 4;

// Behind the last label's end stands a text's number, and the voice that says it.
std::string Decode(std::string_view text)
{
    const size_t labelEnd = text.rfind(LABEL_END);
    if (labelEnd == std::string_view::npos || labelEnd < 2)
        return {};
    const std::string_view code = text.substr(labelEnd + LABEL_END.size());
    if (code.empty() || code.size() > LONGEST_CODE)
        return {};
    const auto byte = [&code](size_t place)
    { return place < code.size() ? static_cast<uint8_t>(code[place]) : 0; };
    const int number = byte(0) | byte(1) << 8;
    const int voice = byte(2);
    const int phrase = number - TEXT_SPEECH_1;
    if (phrase >= 0 && phrase < CHAT_PHRASES && voice < VOICES && g_pSoundEffects)
        g_pSoundEffects->Play(FIRST_MULTIPLAYER_VOICE + CHAT_PHRASES * voice + phrase);
    return std::string(text.substr(0, labelEnd + LABEL_END.size())) + NetworkText(number);
}

// The volume, from 0 to 255, that a number from 0 to 100 behind a command's word stands for.
uint8_t ReadVolume(std::string_view text)
{
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    int percent = 0;
    std::from_chars(text.data(), text.data() + text.size(), percent);
    return static_cast<uint8_t>(std::clamp(percent, 0, 100) * 255 / 100);
}

} // namespace

// Who speaks, and in which colour, is told by where a line comes from.
void CNetwork::ListenToChat()
{
    const auto tell = [this](const std::string& name, int text)
    { ReceiveChatText({.kind = 'S', .colour = SYSTEM_COLOUR, .text = name + ' ' + NetworkText(text)}); };

    m_pSession->SetHandler(MESSAGE_CHAT,
        [this](const Message& message)
        {
            ByteReader payload = message.Payload();
            ChatText line;
            line.kind = static_cast<char>(payload.U8());
            payload.Skip(1);
            const PlayerNode* const speaker = m_pSession->GetPlayers().Find(message.from);
            if (!speaker || std::string_view("ATat").find(line.kind) == std::string_view::npos)
                return;
            line.colour = static_cast<uint8_t>(speaker->index);
            const bool isCoded = line.kind == 'a' || line.kind == 't';
            std::string text = payload.Text(std::min(payload.Left(), isCoded ? LONGEST_CODE : LONGEST_LINE));
            if (!isCoded) // or whoever starts a new row could speak for others
                std::erase_if(text, [](char letter) { return static_cast<uint8_t>(letter) < ' '; });
            line.text = speaker->name + std::string(LABEL_END) + text;
            ReceiveChatText(line);
        });
    m_pSession->SetHandler(MESSAGE_PLAYER_GONE,
        [tell](const Message& message)
        {
            ByteReader payload = message.Payload();
            tell(ReadPlayerGone(payload).name, TEXT_HAS_LEFT);
        });
    m_pSession->SetHandler(MESSAGE_HOST,
        [this, tell](const Message& message)
        {
            if (const PlayerNode* const host = m_pSession->GetPlayers().Find(message.from))
                tell(host->name, TEXT_IS_HOST);
        });
}

void CNetwork::TellWhoIsHere()
{
    if (m_pSession->IsHostAwaited())
        return;
    std::vector<uint32_t> present;
    std::vector<uint32_t> missed;
    for (const PlayerNode& player : m_pSession->GetPlayers().m_Nodes)
    {
        present.push_back(player.id);
        const bool isMissed = m_pSession->IsMissed(player.id);
        if (isMissed)
            missed.push_back(player.id);
        if (player.id != m_pSession->GetLocalId() && std::ranges::count(m_Greeted, player.id) == 0)
            SendChatText(CHAT_SYSTEM_LOCAL, player.name + " is here.");
        else if (isMissed != (std::ranges::count(m_Missed, player.id) != 0))
            SendChatText(CHAT_SYSTEM_LOCAL,
                isMissed ? "No word from " + player.name + " at the moment." : player.name + " is back.");
    }
    if (m_Greeted.size() > 1 && present.size() == 1)
        SendChatText(CHAT_SYSTEM_LOCAL, "You go on alone.");
    m_Greeted = std::move(present);
    m_Missed = std::move(missed);
}

void CNetwork::RunChatCommand(std::string_view command)
{
    struct DetailCommand
    {
        int word;
        bool DetailOptions::*option;
    };
    constexpr DetailCommand DETAIL_COMMANDS[] = {
        {TEXT_COMMAND_DYNAMIC_LIGHTS, &DetailOptions::dynamicLights},
        {TEXT_COMMAND_SHADOWS, &DetailOptions::shadows},
        {TEXT_COMMAND_PLAYFIELD, &DetailOptions::playfield},
        {TEXT_COMMAND_PARTICLES, &DetailOptions::particles},
        {TEXT_COMMAND_TRANSLUCENT, &DetailOptions::translucent},
    };
    // A missing word is the start of every line, and must not be taken for a command.
    const auto says = [&](int word)
    { return !NetworkText(word).empty() && command.starts_with(NetworkText(word)); };

    if (says(TEXT_COMMAND_QUIT) && IsSessionOpen())
        return m_pSession->CloseSession();
    if (says(TEXT_COMMAND_DISPLAY))
        g_bNamesShown = !g_bNamesShown;
    if (says(TEXT_COMMAND_VIEW))
        g_nSeeThroughMode = (g_nSeeThroughMode + 1) % SEE_THROUGH_MODES;
    if (says(TEXT_COMMAND_EFFECTS_VOLUME))
        SetSFXVolume(ReadVolume(command.substr(NetworkText(TEXT_COMMAND_EFFECTS_VOLUME).size())));
    if (says(TEXT_COMMAND_MUSIC_VOLUME))
        SetCDVolume(ReadVolume(command.substr(NetworkText(TEXT_COMMAND_MUSIC_VOLUME).size())));
    for (const DetailCommand& detail : DETAIL_COMMANDS)
        if (says(detail.word))
            g_DetailOptions.*detail.option = !(g_DetailOptions.*detail.option);
    for (int target = 0; target < 4; target++)
        if (says(TEXT_COMMAND_TARGET_1 + target))
            m_nChatTarget = target;
}

bool CNetwork::IsHeardBy(ChatMode mode, int player) const
{
    const bool isForTeam = mode == CHAT_TEAM || mode == CHAT_CODED_TEAM;
    return !isForTeam || m_TeamList.empty() || std::ranges::find(m_TeamList, player) != m_TeamList.end();
}

void CNetwork::SendChatText(ChatMode mode, std::string_view text)
{
    if (text.starts_with('/') || text.starts_with('\\'))
    {
        RunChatCommand(text.substr(1));
        return;
    }
    const bool fromGame = mode == CHAT_SYSTEM || mode == CHAT_SYSTEM_LOCAL;
    constexpr char KINDS[] = {'T', 'A', 'S', 'S', 'a', 't'};
    ChatText message;
    message.kind = KINDS[mode];
    const int player = IsSessionOpen() ? m_pSession->GetLocalPlayer() : -1;
    message.colour = fromGame || player < 0 ? SYSTEM_COLOUR : static_cast<uint8_t>(player);
    if (fromGame)
        message.text = IsSessionOpen() ? NetworkText(TEXT_SYSTEM_LABEL)
                                       : "News"; // whoever plays alone knows of no network
    else
        message.text = player < 0 ? m_szPlayerName : m_pSession->GetPlayers().GetPlayerName(player);
    message.text += LABEL_END;
    message.text += text;
    if (IsSessionOpen() && !fromGame)
    {
        ByteWriter payload;
        payload.U8(static_cast<uint8_t>(message.kind));
        payload.U8(message.colour);
        payload.Text(text, std::min(text.size(), LONGEST_LINE - 1) + 1);
        for (const PlayerNode& other : m_pSession->GetPlayers().m_Nodes)
            if (IsHeardBy(mode, other.index))
                m_pSession->SendTo(other.id, MESSAGE_CHAT, payload.Data());
    }
    ReceiveChatText(message);
}

// The others read it in their own words, and hear it. A text ends with its first zero byte, so that of the
// first voice is left out.
void CNetwork::SayPhrase(ChatMode mode, int phrase)
{
    const int number = TEXT_SPEECH_1 + phrase;
    std::string code{static_cast<char>(number), static_cast<char>(number >> 8)};
    if (m_nVoice != 0)
        code += static_cast<char>(m_nVoice);
    SendChatText(mode, code);
}

void CNetwork::ReceiveChatText(const ChatText& message)
{
    const bool coded = message.kind == 'a' || message.kind == 't';
    const bool toAll = message.kind == 'A' || message.kind == 'a';
    const bool toTeam = message.kind == 'T' || message.kind == 't';

    ChatLine line;
    line.text = coded ? Decode(message.text) : message.text;
    if (line.text.empty())
        return;
    if (line.text.size() > LONGEST_LINE)
        line.text.resize(LONGEST_LINE);
    line.passesLeft = CHAT_PASSES;
    if (toAll || toTeam)
    {
        line.kind = toAll ? LINE_ALL : LINE_TEAM;
        line.colour = std::min(message.colour, SYSTEM_COLOUR);
    }
    std::shift_right(m_ChatLines.begin(), m_ChatLines.end(), 1);
    m_ChatLines.front() = std::move(line);
}

// With a shadow, to be read on any ground.
void CNetwork::DrawChatText(
    const PixelView& target, int x, int top, std::string_view text, uint8_t colour) const
{
    const InterfaceColour& paint = PLAYER_COLOURS[colour];
    m_lpFont->DrawTextFromTop(x + 1, top + 1, text, 0, 0, 0, target);
    m_lpFont->DrawTextFromTop(x, top, text, paint.red, paint.green, paint.blue, target);
}

// Whom it is for, and as much of the line as has room around the caret.
void CNetwork::DrawTypedLine(const PixelView& target, int top) const
{
    constexpr size_t SEEN_BEHIND_CARET = 5;
    const bool isForTeam = g_pDirectInput->m_nChatRequest == 2;
    const std::string prompt = NetworkText(isForTeam ? TEXT_TEAM : TEXT_CHAT_TO_ALL) + std::string(LABEL_END);
    const int x = m_lpFont->GetTextWidth(prompt);
    DrawChatText(target, 0, top, prompt, SYSTEM_COLOUR);
    if (g_nChatPhrase != NO_PHRASE)
        return DrawChatText(target, x, top, NetworkText(TEXT_SPEECH_1 + g_nChatPhrase), SYSTEM_COLOUR);

    const std::string_view line = g_szChatLine;
    const auto end = static_cast<int>(std::min(g_nChatCaret + SEEN_BEHIND_CARET, line.size()));
    const auto [first, count] = m_lpFont->FitTextEnd(line, target.width - x, end);
    const std::string_view shown = line.substr(first, count);
    DrawChatText(target, x, top, shown, SYSTEM_COLOUR);
    const int caret = m_lpFont->GetTextWidth(shown.substr(0, g_nChatCaret - first));
    if ((g_nTickCounter & 8) == 0)
        DrawChatText(target, x + caret, top, "|", SYSTEM_COLOUR);
}

void CNetwork::DrawChatLines(const PixelView& target, bool all)
{
    for (ChatLine& line : m_ChatLines)
        if (line.passesLeft > 0)
            line.passesLeft--;
    if (!m_lpFont)
        return;

    int bottom = target.height;
    if (g_pDirectInput && g_pDirectInput->m_bTextEntry)
    {
        bottom -= m_lpFont->m_nHeight;
        DrawTypedLine(target, bottom);
    }
    for (const ChatLine& line : m_ChatLines)
    {
        if (line.passesLeft == 0 && !all)
            continue;
        std::string rows = line.text;
        m_lpFont->MeasureWrappedText(rows, target.width, true);
        while (!rows.empty())
        {
            bottom -= m_lpFont->m_nHeight;
            if (bottom < 0)
                return;
            const size_t lastBreak = rows.rfind('\r');
            const size_t start = lastBreak == std::string::npos ? 0 : lastBreak + 1;
            DrawChatText(target, 0, bottom, std::string_view(rows).substr(start), line.colour);
            rows.resize(lastBreak == std::string::npos ? 0 : lastBreak);
        }
    }
}
