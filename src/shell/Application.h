#pragma once

#include "services/Memory.h"
#include "strategic/HqEntry.h"

#include <memory>
#include <optional>
#include <string>

class CCDAudio;
class CCampaign;
class CCharacterDatabase;
class CDirect3D;
class CDirectDraw;
class CDirectInput;
class CGameState;
class CGameStateMachine;
class CInGameInterface;
class CMixer;
class CNetwork;
class CSoundSystem;
class CSpriteCache;
class SessionLink;

// The program from its start, after the platform is ready, to its end.
class Application
{
public:
    Application();
    ~Application();
    Application(const Application&) = delete;
    Application& operator=(const Application&) = delete;

    // False when the game cannot go on; the player has been told why. The file is one that was opened with
    // the game, or empty.
    bool Start(const std::string& file);
    // One pass of the main loop; false when the program is over.
    bool RunPass();

private:
    bool MountData();
    void OpenSound();
    void OpenDisplay();
    void MakeGame();

    int32_t m_nShownState = -1; // of the game, in which the last pass began

    // Everything that lives as long as the program. The destructor ends it in the opposite order.
    ArenaPtr<CMixer> m_pMixer;
    ArenaPtr<CSoundSystem> m_pSoundSystem;
    ArenaPtr<CDirectDraw> m_pDirectDraw;
    ArenaPtr<CDirectInput> m_pDirectInput;
    ArenaPtr<CNetwork> m_pNetwork;
    std::unique_ptr<SessionLink> m_pSession;
    ArenaPtr<CSpriteCache> m_pSpriteCache;
    ArenaPtr<CDirect3D> m_pDirect3D;
    ArenaPtr<CInGameInterface> m_pInGameInterface;
    ArenaPtr<CGameState> m_pGameState;
    ArenaPtr<CCampaign> m_pCampaign;
    ArenaPtr<CCharacterDatabase> m_pCharacterDatabase; // from the first campaign on
    std::optional<OwnPlace> m_HqPlace;                 // in the headquarters that are built anew
    ArenaPtr<CCDAudio> m_pCDAudio;
    std::unique_ptr<CGameStateMachine> m_pGameStateMachine;
};
