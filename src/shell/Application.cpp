/*
 * Builds the long-lived parts of the program in the order in which they need each other, drives
 * them pass by pass and takes them down again. Start reads the settings, mounts the data and opens
 * window, sound and display before it loads the tables and calls MakeGame, which gives the state
 * machine the means to make its screens. RunPass then pumps the events and hands control to that
 * machine until it has ended. Several parts are also reached through globals, which are set when
 * the part is made and cleared when it goes.
 */
#include "shell/Application.h"

#include "campaign/Campaign.h"
#include "campaign/CampaignStart.h"
#include "campaign/CampaignTexts.h"
#include "devices/CDAudio.h"
#include "devices/DirectInput.h"
#include "devices/Mixer.h"
#include "devices/MixerVolumes.h"
#include "devices/SoundSystem.h"
#include "display/DirectDraw.h"
#include "display/PixelFormat.h"
#include "display/SpriteCache.h"
#include "display/blit/BlitterTable.h"
#include "frontend/FileImport.h"
#include "frontend/FrontEnd.h"
#include "interface/InGameInterface.h"
#include "interface/Options.h"
#include "network/Network.h"
#include "platform/Clock.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "platform/Settings.h"
#include "platform/Window.h"
#include "render/Direct3D.h"
#include "services/Archive.h"
#include "services/CommandLineFile.h"
#include "services/GameFlags.h"
#include "services/IniFile.h"
#include "services/MultiplayerLocations.h"
#include "services/Pacing.h"
#include "services/Random.h"
#include "services/Report.h"
#include "services/TweakFile.h"
#include "shell/BriefingScreens.h"
#include "shell/GameStamp.h"
#include "shell/GameStateMachine.h"
#include "shell/HardwareBenchmark.h"
#include "shell/HqScreens.h"
#include "shell/MissionScreens.h"
#include "shell/SessionLink.h"

#include <algorithm>
#include <cstdio>
#include <ctime>

namespace
{

constexpr int FIRST_WIDTH = 640;
constexpr int FIRST_HEIGHT = 480;

class FrontEndScreen : public Screen
{
public:
    int32_t Run() override { return m_FrontEnd.Run(); }

private:
    CFrontEnd m_FrontEnd;
};

// Part of the event pump, so that the game falls silent behind other windows even while it loads.
void FollowActivation()
{
    Platform::Event event;
    // Empties the queue, so after several quick switches the last one decides. Leaving puts the
    // mixer's levels back; returning sets the game's own again and forgets keys from before the
    // switch.
    while (g_pDirectInput && g_pDirectInput->TakeWindowEvent(event))
    {
        g_bApplicationActive = event.kind == Platform::EventKind::Activated;
        if (g_bApplicationActive)
        {
            ApplyGameVolumes();
            g_pDirectInput->ClearKeys();
        }
        else
            RestoreMixerLevels();
    }
}

// It stands until the first screen has loaded, and nobody has to answer.
void AnnounceBenchmark()
{
    // Without a font there is no notice, but Start runs the benchmark all the same.
    if (!g_lpNetwork->m_lpFont)
        return;
    const CFont& font = *g_lpNetwork->m_lpFont;
    constexpr int WIDTH = 330;
    // Three lines of text with ten pixels above and below. A font 12 high gives 56, which on a
    // screen of 480 puts the frame at 212 and the first line at 222.
    const int height = 3 * font.m_nHeight + 20;
    const SurfaceLock screen;
    const int top = (screen.height - height) / 2;
    g_lpNetwork->DrawMessageFrame((screen.width - WIDTH) / 2, top, WIDTH, height);
    int row = top + 10;
    for (const int text : {TEXT_BENCHMARK_TITLE, TEXT_BENCHMARK_1, TEXT_BENCHMARK_2})
    {
        const std::string& line = NetworkText(text);
        font.DrawTextFromTop((screen.width - font.GetTextWidth(line)) / 2, row, line, 255, 255, 255, screen);
        row += font.m_nHeight;
    }
    g_lpDirectDraw->CopyBackToPrimary();
}

void TakeCommandLineFile(const std::string& file)
{
    RecogniseCommandLineFile(file);
    if (g_nIntroSkip != NO_FILE && HasImportName())
        return;
    // A file that cannot be used does not stop the program: Start goes on as if none had been
    // given. The text below tells apart a file that is not there, one that was not recognised and
    // one that was recognised but gave no import name.
    g_nIntroSkip = NO_FILE;
    const std::string text = !Platform::PathExists(file) ? "There is no file " + file + "."
                             : g_szCommandLineFileName.empty()
                                 ? file + " is neither a replay nor a game received by e-mail."
                                 : "The name of " + file + " must be like GAME-NUMBER-DATE, as it once was.";
    if (!Platform::IsHeadless()) // where the box itself is written there
        std::fprintf(stderr, "Drevanox: %s\n", text.c_str());
    Platform::ShowMessageBox("Drevanox", text);
}

void ReadGamma()
{
    std::string text;
    // This looks into text once the setting is read, so text is declared first and outlives it. A
    // setting that is no number gives 10, and one of 25 is cut to 20.
    std::string_view rest = "10";
    if (RegReadString("Gamma", text, 19))
        rest = text;
    g_nGammaLevel = std::clamp(TakeNumber(rest).value_or(10), 1, 20);
}

} // namespace

Application::Application() = default;

// Also runs after a Start that failed halfway, when some pointers are still empty; resetting those
// does nothing. The state machine goes first, because it refers to the session and its screens use
// the parts below. The pump step is removed before the input and the mixer that it works on. The
// globals cleared here outlast their objects' destructors, which can therefore still use them.
Application::~Application()
{
    m_pGameStateMachine.reset();
    RemovePumpStep(FollowActivation);
    if (m_pSoundSystem)
        m_pSoundSystem->FreeAllSounds();
    m_pCDAudio.reset();
    g_pCDAudio = nullptr;
    m_pCharacterDatabase.reset();
    m_pCampaign.reset();
    g_lpCampaign = nullptr;
    m_pGameState.reset();
    m_pInGameInterface.reset();
    m_pDirect3D.reset();
    m_pSpriteCache.reset();
    g_lpSpriteCache = nullptr;
    m_pSession.reset();
    m_pNetwork.reset();
    m_pDirectInput.reset();
    m_pDirectDraw.reset();
    m_pSoundSystem.reset();
    g_pSoundSystem = nullptr;
    m_pMixer.reset();
    g_pMixer = nullptr;
    UnmountArchives();
}

bool Application::Start(const std::string& file)
{
    // Must come before the first MakeArena, which needs the arena.
    if (!MemInit(MEMORY_ARENA_SIZE, MEMORY_ARENA_HEADERS))
    {
        Platform::ShowMessageBox("Error", "Unable To Allocate Memory - Check Swap File Space");
        return false;
    }
    uint32_t reports = 0;
    ShowReports(RegReadDword("Reports", reports) && reports != 0);
    uint32_t debugKeys = 0;
    g_bDebugKeys = RegReadDword("DebugKeys", debugKeys) && debugKeys != 0;
    g_nTickCounter = 0;
    ReadGamma();
    Platform::MakeFolder(Platform::TemporaryFolder() + "/Replays");
    // Done before the window opens, so that missing data costs the player no more than a message
    // box.
    if (!MountData())
        return false;
    if (!file.empty())
        TakeCommandLineFile(file);
    const auto now = static_cast<uint32_t>(std::time(nullptr));
    SeedGameRand(now);
    SeedCosmeticRand(now);

    if (!Platform::OpenWindow("Drevanox", FIRST_WIDTH, FIRST_HEIGHT))
    {
        std::fputs("Drevanox cannot open a window: is there a display?\n", stderr);
        return false;
    }
    OpenSound();
    OpenDisplay();
    // The network comes before the benchmark, whose notice is drawn with its font and frame. The
    // stamp includes the check sum of the archives, so they must be mounted by now.
    m_pNetwork = MakeArena<CNetwork>();
    m_pNetwork->m_GameStamp = MakeGameStamp();
    m_pNetwork->LoadCursorSprites();
    m_pNetwork->LoadMessageBoxGraphics(BOX_NORMAL);
    LoadOptions();
    if (IsHardwareBenchmarkDue())
    {
        AnnounceBenchmark();
        RunHardwareBenchmark();
    }
    uint32_t memoryModel = 0;
    // Half size is the rule: full size takes a stored MemModel of exactly 1.
    g_DetailOptions.halfSizeSprites = !RegReadDword("MemModel", memoryModel) || memoryModel != 1;
    // MakeGame hands the session to the state machine by reference, so it must exist by then and
    // live longer.
    m_pSession = std::make_unique<SessionLink>();
    // The city's seed is the state before the draw. Drawing once moves the generator on, so later
    // rolls do not start from that same state.
    g_nCitySeed = GetGameRandState();
    GameRand();
    LoadTweakFile();
    LoadCampaignTexts();
    LoadMultiplayerLocations();
    MakeGame();
    return true;
}

void Application::MakeGame()
{
    m_pSpriteCache = MakeArena<CSpriteCache>();
    g_lpSpriteCache = m_pSpriteCache.get();
    m_pDirect3D = MakeArena<CDirect3D>();
    m_pDirect3D->Initialise();
    m_pInGameInterface = MakeArena<CInGameInterface>();
    m_pGameState = MakeArena<CGameState>();
    m_pCampaign = MakeArena<CCampaign>();
    g_lpCampaign = m_pCampaign.get();
    m_pCDAudio = MakeArena<CCDAudio>();
    g_pCDAudio = m_pCDAudio.get();
    m_pCDAudio->Open();

    ScreenFactories make;
    // Some of these functions keep a pointer to this Application, so the state machine that holds
    // them must end before it does.
    make.frontEnd = [this]
    {
        m_pCharacterDatabase.reset(); // never two at a time
        m_pCharacterDatabase = MakeArena<CCharacterDatabase>();
        return MakeArena<FrontEndScreen>();
    };
    // The state machine passes a skin, which is ignored here. The place is kept in this object
    // because it has to outlast one headquarters and be there for the next.
    make.hq = [this](auto...) { return MakeHq(m_pSession->GetGameType(), m_pCharacterDatabase, m_HqPlace); };
    make.stepStrategicClock = StepStrategicClock;
    make.level = MakeMissionLevel;
    make.mission = MakeMission;
    make.inGameMenu = MakeInGameMenu;
    make.briefing = MakeBriefing;
    make.debriefing = MakeDebriefing;
    make.experience = MakeExperience;
    m_pGameStateMachine = std::make_unique<CGameStateMachine>(make, *m_pSession);
}

bool Application::MountData()
{
    ClearArchiveIndex();
    // The sprites alone decide whether the game can start; a failure to mount one of the other
    // archives is not reported here.
    const bool found = MountArchive("data\\sprites.clt", "SPR");
    MountArchive("data\\anims.clt", "ANM");
    MountArchive("data\\text.clt", "TXT");
    MountArchive("data\\levels.clt", "MAP");
    MountArchive("data\\patch.clt", "!!!"); // the last one wins
    // Tells the two failures apart: a file that is there but did not mount is called damaged,
    // while one that is not there gets the advice about the folder.
    const std::string file = Platform::FindPath("data/sprites.clt");
    if (!found && !file.empty())
        Platform::ShowMessageBox("Drevanox", "The data file " + file + " is damaged.");
    else if (!found)
        Platform::ShowMessageBox(
            "Drevanox", "The game's data files are not in " + Platform::DataFolder() +
                            ".\nStart Drevanox with --data FOLDER to say where they are.");
    return found;
}

void Application::OpenSound()
{
    m_pMixer = MakeArena<CMixer>();
    g_pMixer = m_pMixer.get();
    LoadGameVolumes();
    m_pMixer->OpenDevice();
    m_pSoundSystem = MakeArena<CSoundSystem>();
    g_pSoundSystem = m_pSoundSystem.get();
    m_pSoundSystem->Initialise(true);
}

void Application::OpenDisplay()
{
    m_pDirectDraw = MakeArena<CDirectDraw>();
    m_pDirectInput = MakeArena<CDirectInput>();
    // From here on the event pump can call FollowActivation, so the input and the mixer must
    // already exist; OpenSound has run before.
    AddPumpStep(FollowActivation);
    // The mode is set before its pixel format is read, and the tables for drawing are filled after
    // both.
    m_pDirectDraw->SetMode(FIRST_WIDTH, FIRST_HEIGHT);
    ReadPixelFormat();
    BuildGammaTable();
    BuildColourTables();
    FillBlitterTable();
}

bool Application::RunPass()
{
    // Behind another window single play stands still; the others of a session do not wait.
    PumpEvents();
    // A screen is painted once before it stands still, or the window would stay black.
    const bool isShown = m_nShownState == g_nGameState;
    // A request to quit gets past this wait, since the state machine has to see it to end the
    // program.
    if (!g_bApplicationActive && isShown && !m_pSession->IsOpen() && !Platform::QuitRequested())
    {
        constexpr uint32_t LONGEST_WAIT = 100;
        Platform::WaitForEvent(LONGEST_WAIT);
        return true;
    }
    // Noted before the tick. If the tick changes the state, the two differ on the next pass, and
    // the new screen runs once even behind another window.
    m_nShownState = g_nGameState;
    m_pGameStateMachine->GameStateTick();
    return !m_pGameStateMachine->HasEnded();
}
