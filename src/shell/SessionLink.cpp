#include "shell/SessionLink.h"

#include "network/Network.h"

int32_t SessionLink::GetGameType() const
{
    return g_lpNetwork->m_nGameType;
}

bool SessionLink::AskToGoOnWithout(const std::vector<SessionPlayer>& awaited)
{
    std::string text = NetworkText(TEXT_WAITING_FOR_SQUADS) + "\r";
    for (const SessionPlayer& player : awaited)
        text += player.name + "\r";
    return g_lpNetwork->UpdateMessageBox(text, BOX_CROSS) == ANSWER_CROSS;
}
