/*
 * Puts the camera, the map, the panels and the player's pending action together into one 640 by
 * 480 picture, and turns mouse and keys into commands or local deeds. EnterLocation builds the
 * parts that need a level and a skin; LeaveLocation takes the panels down again, and several
 * methods test for that before they use one. Painting the map is given m_Hits, the same list the
 * map input was built with, so the mouse finds what the last picture showed. m_Hand holds the
 * pending action that the deeds, the map input and the unit panels share. While g_bSuppressDrawing
 * is set, nothing is read from the player and nothing is painted.
 */
#include "interface/InGameInterface.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/GameState.h"
#include "devices/DirectInput.h"
#include "devices/SoundEffects.h"
#include "display/DirectDraw.h"
#include "display/Drawing2D.h"
#include "interface/AmbientSounds.h"
#include "interface/MapView.h"
#include "interface/OwnSoldiers.h"
#include "interface/ScoreBoard.h"
#include "mission/level/Level.h"
#include "mission/location/Location.h"
#include "mission/location/LocationCommands.h"
#include "mission/squad/NameLabels.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/GunTraces.h"
#include "network/Network.h"
#include "platform/Window.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <utility>

// EnterLocation sets this size as the display mode, and the mouse limits, the shaking and the
// flash test all count on it.
constexpr int SCREEN_WIDTH = 640;
constexpr int SCREEN_DEPTH = 480;

CInGameInterface* g_lpInGameInterface = nullptr;

// Handed to the sound surroundings as a callback. It reads g_lpSprite, so it may be called only
// while that is set.
static void FindSoundingSprite(int32_t slot, float& x, float& y, float& z)
{
    const WorldPoint position = g_lpSprite->GetPosition(slot);
    x = position.x;
    y = position.y;
    z = position.z;
}

// The menu is asked for by a command and not opened here. In a team fight no command goes out, and
// the player gets a line of chat instead.
static void AskForMenu()
{
    if (IsTeamFight())
        g_lpNetwork->SendChatText(CHAT_SYSTEM_LOCAL, "This fight has no menu. Ctrl and F12 leave it.");
    else
        g_lpNetwork->PostCommand(COMMAND_OPEN_MENU);
}

// The command carries the wished state and not a mere change: while g_bPaused is false it sends 1.
// Asking twice before the first takes effect therefore asks for the same thing and does not cancel
// out.
static void AskForPause()
{
    if (IsTeamFight() && !g_lpNetwork->DecidesForAll())
        g_lpNetwork->SendChatText(CHAT_SYSTEM_LOCAL, "Only the host can pause this fight.");
    else
        g_lpNetwork->PostCommand(COMMAND_PAUSE, {static_cast<uint16_t>(!g_bPaused)});
}

static FramePtr LoadBar(const char* name)
{
    return LoadImageFromDir("Data/Graphics/16-bit/Sprites/Misc/", name);
}

// Makes only what outlasts a single mission. The panels wait for EnterLocation, because their
// style depends on the mission's skin.
CInGameInterface::CInGameInterface()
    : m_pSprite(MakeArena<CSprite>()),
      m_BarBase(LoadBar("barbase.spr")), m_Bars{LoadBar("bargood.spr"), LoadBar("barfair.spr"),
                                             LoadBar("barpoor.spr")}
{
    g_lpInGameInterface = this;
    g_lpSprite = m_pSprite.get();
    g_SoundSurroundings.slotPosition = FindSoundingSprite;
}

CInGameInterface::~CInGameInterface()
{
    // The callback goes first because it reads g_lpSprite. The sprites themselves are freed after
    // this body, together with the members.
    g_SoundSurroundings.slotPosition = nullptr;
    g_lpSprite = nullptr;
    g_lpInGameInterface = nullptr;
}

// The order counts, since parts are built from those before them: the map input and the style come
// first, then the large view, which the squad bar and the overview map are given. Changing it
// would dereference an empty optional.
void CInGameInterface::EnterLocation()
{
    g_lpDirectDraw->SetMode(SCREEN_WIDTH, SCREEN_DEPTH);
    g_pDirectInput->SetMouseLimits(0, 0, SCREEN_WIDTH - 1, SCREEN_DEPTH - 1);
    g_pDirectInput->SetMouseX(SCREEN_WIDTH / 2);
    g_pDirectInput->SetMouseY(SCREEN_DEPTH / 2);
    g_pDirectInput->SetCursorHotSpot(0, 0);
    m_Camera = {};
    m_ReplayBar = {};
    m_Hand = {};
    m_Jolt = {};
    m_MapInput.emplace(m_Camera, m_Hits, m_Hand);
    g_lpCharacterDatabase->LoadIcons();
    m_Style.emplace(g_lpGameState->m_nMissionSkin);
    m_Panels = {};
    m_Panels.Add(m_LargeView.emplace(*m_Style, m_Camera));
    m_Panels.Add(m_SquadBar.emplace(*m_Style, m_Camera, *m_MapInput, *m_LargeView));
    m_Panels.Add(m_OverviewMap.emplace(*m_Style, m_Camera, m_Overview, *m_LargeView));
    m_Panels.Add(m_OrderPad.emplace(m_Deeds, *m_Style));
    m_Signs.emplace(*m_Style);
    m_Panels.Add(m_UnitPanels.emplace(
        *m_Style, CUnitPanels::Surroundings{m_Camera, *m_MapInput, m_Panels, m_Deeds, m_Hand}));
    // The deeds reach the panels through this object at the time they are carried out, so they
    // need the panels to exist by then, not their addresses now.
    SetDeeds();
    g_lpSprite->scene = {.levelType = g_lpLevel->m_nLevelType,
        .displayMode = 1,
        .barBackground = m_BarBase.get(),
        .bars = {m_Bars[0].get(), m_Bars[1].get(), m_Bars[2].get()}};
    // What was remembered is laid over the fresh panels and map input, so it has to come after
    // both are made.
    const KeptInterface kept = RecallInterface();
    m_Panels.m_bHidden = kept.panelsHidden;
    m_MapInput->m_Groups = kept.groups;
    // Called here directly, which also sets m_nZone, so that the next TakeInput does not see a
    // change of zone and do it all again.
    EnterZone();
    // A lead of -1 means nobody, and the camera then stays as it was reset.
    if (const int lead = g_lpLocation->m_nLeadUnit; lead != -1)
        ShowUnit(lead);
}

// What buttons and keys do without a command, or with one that is for nobody in particular.
void CInGameInterface::SetDeeds()
{
    // displayMode starts as 1, so the first press makes it 0, for which Paint shows the unit
    // names, and the next makes it 1 again.
    m_Deeds.Set(LocalDeed::ShowNames, [] { g_lpSprite->scene.displayMode ^= 1; });
    m_Deeds.Set(LocalDeed::ShowPanels,
        [this]
        {
            m_Panels.m_bHidden = !m_Panels.m_bHidden;
            m_LargeView->Close();
        });
    // Where all panels are cleared away, these bring them back: what is open then stays open.
    const auto open = [this](bool isOpen, const auto& toggle)
    {
        // The exchange shows the panels and tells what they were before. Hidden with the pack
        // open: no toggle, and the pack is back. Hidden with the pack closed: the toggle opens it.
        // Not hidden: the toggle opens or closes as usual.
        if (const bool wereHidden = std::exchange(m_Panels.m_bHidden, false); !wereHidden || !isOpen)
            toggle();
    };
    m_Deeds.Set(LocalDeed::ShowMap,
        [this, open] { open(m_OverviewMap->IsLarge(), [this] { m_OverviewMap->ToggleSize(); }); });
    m_Deeds.Set(LocalDeed::Pause, AskForPause);
    m_Deeds.Set(LocalDeed::OpenMenu, AskForMenu);
    m_Deeds.Set(LocalDeed::ShowMissionText,
        [this]
        {
            m_MenuPage = CInGameMenu::Page::MissionText;
            AskForMenu();
        });
    m_Deeds.Set(LocalDeed::ShowPack,
        [this, open]
        {
            // The lowest bit set is the first of the selected soldiers: a mask of binary 1100
            // gives soldier 2.
            const int soldier = std::countr_zero(SelectedUnits());
            open(m_UnitPanels->IsOpen(PanelHead::Pack, soldier), [&] { m_UnitPanels->TogglePack(soldier); });
        });
    m_Deeds.Set(LocalDeed::ShowOrders,
        [this, open]
        {
            const int soldier = std::countr_zero(SelectedUnits());
            open(m_UnitPanels->IsOpen(PanelHead::Orders, soldier),
                [&] { m_UnitPanels->ToggleOrders(soldier); });
        });
}

// Runs once for the first zone from EnterLocation, and later from TakeInput whenever the level's
// zone differs from m_nZone. It drops what was bound to the zone before and prepares names,
// overview and sounds for the new one.
void CInGameInterface::EnterZone()
{
    const ZoneRecord& zone = g_lpLevel->Zone();
    m_nZone = g_lpLevel->m_nZone;
    // The overview is not built here but in the next Paint. Turns that are not drawn leave it due,
    // so it is not lost.
    m_bOverviewDue = true;
    m_MapInput->LetGo();
    m_LargeView->End();
    m_OverviewMap->EnterZone();
    MakeNameLabels();
    m_Camera.m_nViewStepX = m_Camera.m_nViewStepY = 0;
    g_SoundSurroundings.indoors = zone.indoors;
    FillAmbientList(m_AmbientSounds, g_lpLevel->m_nLevelType, zone.variant);
    if (g_pSoundEffects)
        g_pSoundEffects->SetAmbientList(&m_AmbientSounds);
}

void CInGameInterface::LeaveLocation()
{
    RememberInterface({.panelsHidden = m_Panels.m_bHidden}); // the next squad has other people
    // The list is emptied before the panels in it are destroyed.
    m_Panels = {};
    m_OverviewMap.reset();
    m_SquadBar.reset();
    m_LargeView.reset();
    // From here on, calls such as DropUnit or EndChoice find these optionals empty and leave the
    // panels alone. The map input, the style, the signs and the order pad stay until the next
    // EnterLocation replaces them.
    m_UnitPanels.reset();
    g_pDirectInput->SetCursorHotSpot(0, 0);
    if (g_pSoundEffects)
        g_pSoundEffects->SetAmbientList(nullptr);
    g_SoundSurroundings.cameraX = g_SoundSurroundings.cameraY = 0;
    g_SoundSurroundings.indoors = g_SoundSurroundings.holdAtmosphere = false;
}

void CInGameInterface::TakeInput()
{
    // Turns that nobody sees are made up for in one pass, whose input counts once.
    if (g_bSuppressDrawing)
        return;
    g_pDirectInput->ProcessMouseEvents();
    // The panels take the mouse before the camera moves, since HoldMouse below decides whether the
    // camera is frozen.
    m_Panels.TakeMouse();
    // Done before the camera is updated, so that the new zone starts without the scrolling step of
    // the old one.
    if (m_nZone != g_lpLevel->m_nZone)
        EnterZone();
    m_Camera.m_bFrozen = m_Panels.HoldMouse();
    m_Camera.m_bPlayerAims = g_nReplayMode == 0 && m_MapInput->IsAiming();
    m_Camera.UpdateCamera();
    FollowCamera();
}

// Tells everybody who has to know it where the player looks.
void CInGameInterface::FollowCamera()
{
    // The same record serves both ways: a watched replay reads the view from it and moves the
    // camera, while live play writes the camera into it. The sounds follow the camera in either
    // case.
    ReplayView& view = g_lpNetwork->m_ReplayView;
    if (g_nReplayMode != 0)
    {
        m_Camera.m_fViewX = view.scrollX;
        m_Camera.m_fViewY = view.scrollY;
        m_Camera.ConstrainCamera({});
    }
    else
    {
        const ScreenPoint corner = m_Camera.Corner();
        view = {
            static_cast<float>(corner.x), static_cast<float>(corner.y), m_Camera.m_fViewX, m_Camera.m_fViewY};
    }
    g_SoundSurroundings.cameraX = m_Camera.m_fViewX;
    g_SoundSurroundings.cameraY = m_Camera.m_fViewY;
    g_SoundSurroundings.holdAtmosphere = g_bPaused;
}

void CInGameInterface::Paint()
{
    if (g_bSuppressDrawing)
        return;
    g_lpSprite->StepLocalSprites();
    int& phase = g_lpDirectDraw->m_nMarchingPhase;
    // Counts down to 1 and starts over: with a period of 4 it runs 4, 3, 2, 1, 4. A value of 0
    // also leads to the full period.
    phase = phase > 1 ? phase - 1 : MARCHING_PERIOD;
    if (m_bOverviewDue)
        m_Overview.BuildOverview();
    m_bOverviewDue = false;

    SpriteScene& scene = g_lpSprite->scene;
    scene.orderPending = m_Hand.action != PendingAction::None;
    scene.showUnitNames = scene.displayMode == 0 || g_bNamesShown;
    m_SquadBar->WatchForDanger();
    // WatchForDanger above runs even with the panels hidden; only the painting of a window is left
    // out.
    if (!m_Panels.m_bHidden)
        m_SquadBar->PaintNextWindow();
    // The large view takes the place of the normal map. Both are given m_Hits, so the mouse always
    // works on the map that is shown.
    if (m_LargeView->IsOpen())
    {
        m_LargeView->PaintMap(m_Hits);
        m_Jolt = {}; // or it would come when the view is closed
    }
    else
        PaintMap();
    constexpr PanelBox CHAT{4, 334, 500, 50}; // above the order pad
    // From here on the order of painting is the order of layers: panels cover the chat and the
    // selection frame, and the tip comes last so that nothing hides it.
    g_lpNetwork->DrawChatLines(BackBuffer().Part(CHAT.x, CHAT.y, CHAT.width, CHAT.height), false);
    m_MapInput->DrawSelectionFrame();
    m_Panels.Paint();
    PaintSigns();
    PaintTip();
}

void CInGameInterface::PaintSigns()
{
    constexpr int TOP = 440, TOP_WITH_LARGE_VIEW = 420, HINT_TOP = 386;
    m_Signs->PaintBanner(m_LargeView->IsOpen() ? TOP_WITH_LARGE_VIEW : TOP);
    m_Signs->PaintPause();
    m_Signs->PaintLine(HINT_TOP, m_Signs->Hint());
    m_Signs->WarnOfTime();
    // Banner, pause, hint and time warning appear even with the panels hidden. Scores and time
    // limit do not; a small box with the name of the Tab key takes their place.
    if (!m_Panels.m_bHidden)
    {
        PaintScores(*m_Style);
        return m_Signs->PaintTimeLimit();
    }
    constexpr PanelBox CORNER{2, 463, 30, 15};
    m_Style->Glass(CORNER);
    m_Style->Text(CORNER.x + 3, CORNER.y + 1, Platform::KeyName(SCAN_TAB));
}

void CInGameInterface::PaintTip() const
{
    constexpr int TOP = 422, TOP_WITH_LARGE_VIEW = 458; // clear of the banners
    if (!g_pDirectInput->IsMouseIdle())
        return;
    // A panel under the mouse brings its own tip and the place for it. Otherwise the tip is the
    // one the map input has left.
    if (m_Panels.HaveMouse())
        m_Style->Tooltip(m_Panels.TipPlace(), m_Panels.Tip());
    else
        m_Signs->PaintLine(m_LargeView->IsOpen() ? TOP_WITH_LARGE_VIEW : TOP, m_MapInput->m_Tip);
}

void CInGameInterface::PaintMap()
{
    // One corner serves the map, the gun traces and the target lines, so they shake together. A
    // second call to ShakenCorner would give another random offset and use up another step of the
    // shaking.
    const SpriteView view{.camera = ShakenCorner(), .origin = {}};
    DrawMapView(view, m_Hits);
    g_lpGunTraces->Draw(view);
    DrawTargetLines(view);
    // The exchange clears the flash as it is read, so a burst whitens a single picture.
    if (std::exchange(m_Jolt.flash, false))
        FillRect16(0, 0, SCREEN_WIDTH, SCREEN_DEPTH, 0xFFFF);
}

// Turns that are made up for take no input, and a watched replay has its own.
static bool TakesOrders()
{
    return !g_bSuppressDrawing && g_nReplayMode == 0;
}

void CInGameInterface::ChooseByKeys()
{
    if (!TakesOrders())
        return;
    // Number 0 stands for the keys 1 and F1, number 3 for 4 and F4. This needs the scan codes of
    // each row to follow one another.
    const auto chooses = [](int number) {
        return g_pDirectInput->WasKeyStruck(SCAN_1 + number) ||
               g_pDirectInput->WasKeyStruck(SCAN_F1 + number);
    };
    if (chooses(0) || chooses(1) || chooses(2) || chooses(3))
        m_LargeView->Close();
    m_MapInput->HandleTacticalInput();
}

void CInGameInterface::HandleMapView()
{
    // A right click with an empty hand is meant for the large view. If something is pending in the
    // hand, the click goes to the map input instead.
    const bool endsLargeView =
        (g_pDirectInput->GetMouseButtonsPressed() & RIGHT_BUTTON) != 0 && m_Hand.IsEmpty();
    // When the large view was closed by this click, the map input is skipped for this pass, so one
    // click does not do two things.
    if (m_Panels.HaveMouse())
        m_MapInput->LeaveMap();
    else if (TakesOrders() && !(endsLargeView && m_LargeView->Close()))
        m_MapInput->HandleMapViewInput();
    if (TakesOrders())
    {
        m_Signs->WatchForIdlers();
        m_Signs->WatchForLastFew();
        m_Signs->WatchForPlates();
    }
    // Dragging is asked first, because its pointer has to stay while the mouse passes over panels
    // and map alike.
    m_Pointer.Show(m_UnitPanels->IsDragging() ? m_UnitPanels->DragPointer()
                   : m_Panels.HaveMouse()     ? POINTER_NORMAL
                                              : m_MapInput->m_Pointer);
}

void CInGameInterface::HandlePanels()
{
    if (!TakesOrders())
        return;
    m_Panels.HandleMouse();
    m_UnitPanels->CloseForgotten();
    m_MapInput->SteerKeyWalk();
    m_Deeds.PressOrderKeys(SelectedUnits());
}

// True when the player was about to do something.
bool CInGameInterface::LetGo()
{
    // Puts an empty hand in its place and judges the one taken out.
    return !std::exchange(m_Hand, {}).IsEmpty();
}

void CInGameInterface::HandleHotKeys()
{
    if (g_bSuppressDrawing)
        return;
    if (g_nReplayMode != 0)
        UpdateBarButtons(true);
    if (TakesOrders())
        m_MapInput->CallGroup();
    m_Deeds.PressLocalKeys(SelectedUnits());
    constexpr uint32_t LOOKED_AROUND = 10; // turns, before anybody shoots
    constexpr float ABOVE_THE_BOX = 110;   // whose first words are about the soldiers in the middle
    // In turn 8 the view is moved by 110, and in turn 10, when the box opens, it is moved back by
    // the same amount. The two shifts must stay equal, or the camera would end up elsewhere.
    if (g_bTraining && g_nTickCounter == LOOKED_AROUND - 2)
        m_Camera.m_fViewY += ABOVE_THE_BOX;
    if (g_bTraining && g_nTickCounter == LOOKED_AROUND)
    {
        ShowTrainingHelp(TrainingHelp::Selecting);
        m_Camera.m_fViewY -= ABOVE_THE_BOX;
    }
    if (g_nTickCounter == LOOKED_AROUND && TakesOrders() && g_lpGameState->m_nMissionCount == 0 &&
        !g_lpGameState->IsTeamGame())
        m_Signs->TellWhoFights();
    // The exchange empties the request, so help that the map input asks for is passed on once.
    ShowTrainingHelp(std::exchange(m_MapInput->m_Help, TrainingHelp::None));
    m_MapInput->AskBeforeAllLeave();
    // The mission may be saved in any turn.
    RememberInterface({m_Panels.m_bHidden, m_MapInput->m_Groups});
    if (g_pDirectInput->IsCtrlDown() && g_pDirectInput->WasKeyStruck(SCAN_F12))
        g_lpNetwork->SendChatText(CHAT_ALL, '/' + NetworkText(TEXT_COMMAND_QUIT));
    // One press undoes one thing: first the pending action, then the panel opened last, and only
    // if there was neither does it ask for the menu. The tests stop at the first that had
    // something to do, so their order matters.
    if (g_pDirectInput->WasKeyStruck(SCAN_ESCAPE) && !LetGo() && !m_Panels.CloseLast())
        AskForMenu();
}

// Whom the selected soldiers aim at.
void CInGameInterface::DrawTargetLines(const SpriteView& view)
{
    const CPlayerCharacter& squad = *g_lpPlayerCharacter;
    for (int soldier = 0; soldier < std::ssize(squad.Soldiers()); soldier++)
    {
        const SoldierRecord& record = squad.Soldiers()[soldier];
        // A fire target goes before a target monster; -1 means none. If neither is set, or the
        // target has no sprite, the line is left out below.
        const int target = record.FireTarget != -1 ? record.FireTarget : record.TargetMonster;
        const int sprite = squad.GetTargetSprite(target);
        if (!record.Selected || !record.Present || record.Dead || sprite == -1)
            continue;
        // Only the first AttackerCount entries count; what lies behind them in the array is not
        // searched.
        const auto end = record.Attackers.begin() + record.AttackerCount;
        const auto attacker = std::find(record.Attackers.begin(), end, target);
        // AttackerFlags runs parallel to Attackers, so the place found in one is the index into
        // the other. The test against end has to come first, since there is no flag for a target
        // that was not found.
        const bool isSeen = attacker != end && record.AttackerFlags[attacker - record.Attackers.begin()] != 0;
        g_lpSprite->DrawTargetLine(
            record.hSprite, sprite, isSeen && squad.IsTargetInReach(soldier, target), view);
    }
}

// The shaking grows weaker with the distance from the middle of the screen, measured along the
// longer of the two axes.
void CInGameInterface::Shake(const WorldPoint& blast)
{
    constexpr int STRONGEST = 8, PIXELS_PER_STEP = 90;
    const ScreenPoint corner = m_Camera.Corner();
    const ScreenPoint place = WorldToPlayfield(blast);
    const int far = std::max(
        std::abs(place.x - corner.x - SCREEN_WIDTH / 2), std::abs(place.y - corner.y - SCREEN_DEPTH / 2));
    // A blast in the middle gives 8, one 450 pixels away 8 - 5 = 3, and from 720 pixels on
    // nothing. The greater value wins, so a distant blast does not calm a strong one.
    m_Jolt.shake = std::max(m_Jolt.shake, STRONGEST - far / PIXELS_PER_STEP);
    if (m_SquadBar)
        m_SquadBar->ShowBlast(blast);
}

void CInGameInterface::Flash(const WorldPoint& burst)
{
    const ScreenPoint corner = m_Camera.Corner();
    const ScreenPoint place = WorldToPlayfield(burst);
    // A burst outside the picture adds nothing, but it does not clear a flash that is already due
    // either. PaintMap clears it.
    m_Jolt.flash |= place.x >= corner.x && place.x < corner.x + SCREEN_WIDTH && place.y >= corner.y &&
                    place.y < corner.y + SCREEN_DEPTH;
}

// The picture dances for as many turns as pixels; what the player points at stays where it was.
ScreenPoint CInGameInterface::ShakenCorner()
{
    ScreenPoint corner = m_Camera.Corner();
    // A pause returns before the countdown, so the shaking waits and goes on afterwards.
    if (m_Jolt.shake <= 0 || g_bPaused)
        return corner;
    // With a shake of 3 the remainder is taken by 7, which moves the corner by -3 to 3 pixels. The
    // clamp keeps the picture inside the playfield at its edges.
    const auto jolt = [this](int at, int most)
    { return std::clamp(at + CosmeticRand() % (2 * m_Jolt.shake + 1) - m_Jolt.shake, 0, most); };
    corner = {jolt(corner.x, PLAYFIELD_WIDTH - SCREEN_WIDTH), jolt(corner.y, PLAYFIELD_DEPTH - SCREEN_DEPTH)};
    m_Jolt.shake--;
    return corner;
}

// The soldier also becomes the camera's lead, until DropUnit takes that back.
void CInGameInterface::ShowUnit(int soldier)
{
    m_Camera.m_nLeadUnit = soldier;
    m_Camera.JumpToUnit(soldier);
    m_Camera.CentreViewOnUnit(soldier);
}

void CInGameInterface::DropUnit(int soldier, const WorldPoint& lastPlace)
{
    if (m_Camera.m_nLeadUnit == soldier)
        m_Camera.m_nLeadUnit = -1; // it may return far from here
    if (m_UnitPanels)
        m_UnitPanels->CloseAllOf(soldier);
    // The camera keeps the last place for a soldier who is no longer there to be looked up.
    m_Camera.SetUnitViewPosition(soldier, lastPlace);
    if (m_SquadBar)
        m_SquadBar->PullDown(soldier, false);
}

void CInGameInterface::OpenInventoryPanel(int soldier, const CellPoint& /*cell*/)
{
    // Without this the panel would open unseen when the player has hidden them all.
    m_Panels.m_bHidden = false;
    m_UnitPanels->OpenKneeling(soldier, PanelHead::Pack);
}

void CInGameInterface::OpenSearchPanel(int soldier, const CellPoint& /*cell*/, bool isSearch)
{
    m_Panels.m_bHidden = false;
    m_UnitPanels->OpenKneeling(soldier, isSearch ? PanelHead::Search : PanelHead::Ground);
}

void CInGameInterface::EndChoice(int soldier)
{
    if (m_UnitPanels)
        m_UnitPanels->EndKneeling(soldier);
}

void CInGameInterface::CloseUnitPanels(int soldier)
{
    if (m_UnitPanels)
        m_UnitPanels->CloseAllOf(soldier);
}

// Asks about kneeling alone: a pack or order panel opened in another way does not count. Outside
// of a mission the answer is no.
bool CInGameInterface::IsUnitPanelOpen(int soldier) const
{
    return m_UnitPanels && m_UnitPanels->IsKneeling(soldier);
}

void CInGameInterface::HideUnitCameraWindow(int soldier)
{
    if (m_SquadBar)
        m_SquadBar->PullDown(soldier, false);
}

void CInGameInterface::RestoreView()
{
    if (m_LargeView)
        m_LargeView->End();
}

void CInGameInterface::RevealOverviewAroundUnit(int soldier)
{
    if (m_OverviewMap)
        m_OverviewMap->RevealAround(soldier);
}

// Needs m_Style, so it may be called only once EnterLocation has run.
void CInGameInterface::UpdateBarButtons(bool isNewPicture)
{
    m_ReplayBar.Update(*m_Style, isNewPicture);
    m_Pointer.Show(POINTER_NORMAL);
}
