/*
 * Sets up and ends the one CNetwork that g_lpNetwork points to, and loads the cursor pictures and
 * the font that the message box draws with.
 */
#include "network/Network.h"

#include "network/FileTransfer.h"
#include "network/Session.h"
#include "platform/Clock.h"

#include <cstdio>

CNetwork* g_lpNetwork = nullptr;

CNetwork::CNetwork()
{
    LoadNetworkTexts();
    g_lpNetwork = this;
}

CNetwork::~CNetwork()
{
    ReleaseDirectPlay();
    g_lpNetwork = nullptr;
}

void CNetwork::LoadCursorSprites()
{
    constexpr const char* FOLDER = "Data/Graphics/16-bit/Sprites/Cursors/MainCursor/";
    for (size_t i = 0; i < m_lpCursorFrames.size(); i++)
    {
        char number[16];
        std::snprintf(number, sizeof number, "%04zu.spr", i);
        m_lpCursorFrames[i] = LoadImageFromDir(FOLDER, std::string("MainCursor") + number);
        m_lpLitCursorFrames[i] = LoadImageFromDir(FOLDER, std::string("MainCursorlit") + number);
    }
    m_lpFont = std::make_unique<CFont>("data/graphics/16-bit/Fonts/verdana10pt.spr");
}

const SpriteFrame* CNetwork::GetCursorFrame(bool lit) const
{
    constexpr uint32_t FRAME_MILLISECONDS = 50;
    const auto& frames = lit ? m_lpLitCursorFrames : m_lpCursorFrames;
    // Each picture stays for 50 milliseconds and the row then starts again: at 1030 milliseconds
    // 1030 / 50 is 20, which in a row of 8 would be number 4.
    return frames[Platform::Milliseconds() / FRAME_MILLISECONDS % frames.size()].get();
}
