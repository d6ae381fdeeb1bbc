/*
 * Carries a mission through one turn in a fixed order, ends that turn towards the network, and
 * reduces the state to one hash for each part. StepTurn moves cars, sprites and effects first,
 * then runs the commands in three steps with rules, doors and clocks between them, and lets
 * creatures and soldiers act last. Its result goes to CloseTurn, which decides whether the turn is
 * ended and with which hashes. The order is part of the game's outcome, so moving a call changes
 * what later ones find.
 */
#include "mission/turn/Turn.h"

#include "campaign/GameState.h"
#include "mission/level/Cars.h"
#include "mission/level/DoorTable.h"
#include "mission/level/Level.h"
#include "mission/level/PlayfieldAnims.h"
#include "mission/level/SmokeEmitters.h"
#include "mission/level/Water.h"
#include "mission/location/Location.h"
#include "mission/location/MessageBanners.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/squad/SquadCommands.h"
#include "mission/turn/CommandTable.h"
#include "mission/turn/TurnView.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Gore.h"
#include "mission/weapons/GunTraces.h"
#include "mission/weapons/Shots.h"
#include "mission/weapons/WorldItems.h"
#include "network/Network.h"
#include "render/Sprite.h"
#include "services/GameFlags.h"
#include "services/Random.h"

#include <algorithm>
#include <bit>

static void StepSpritesAndEffects(CLocation& location)
{
    g_lpSprite->StepSprites(location.m_nMissionClock);
    // Painted after the sprites have moved but before this turn's explosions, water and shots are
    // updated.
    if (location.m_lpView)
        location.m_lpView->Paint();
    // In the turn of arrival the sprites move and are painted, but the effects stand still.
    if (location.m_bJustEntered)
        return;
    g_lpExplosions->Update();
    g_lpSmokeEmitters->Update();
    g_lpWater->Update();
    g_lpWeaponSystem->UpdateShots();
    g_lpGore->DrawGore();
    g_lpGunTraces->Update();
}

TickResult StepTurn()
{
    CLocation& location = *g_lpLocation;
    TurnView* const view = location.m_lpView;
    // Cleared before anything in this turn can set them. The first is read at the end of the turn,
    // the second by HashTurn afterwards, so neither may be cleared in between.
    location.m_bMenuAsked = false;
    location.m_bZoneEntered = false;

    if (view)
        view->TakeInput();
    g_lpCars->Update();
    StepSpritesAndEffects(location);

    if (view)
        view->ChooseByKeys();
    RunCommands(CommandStep::Selection);
    g_lpObjective->CheckMissionRules();
    g_lpDoors->Update();
    RunCommands(CommandStep::Location);
    location.StepClocks();

    if (view)
        view->HandleMapView();
    g_lpPlayerCharacter->ForgetEvasions();
    RunCommands(CommandStep::Orders);
    if (view)
        view->HandlePanels();

    g_lpPlayfieldAnims->UpdateHazards();
    g_lpObjective->Update();
    g_lpMessageBanners->Update();
    // Built after cars, doors and commands have had their turn, and before creatures and soldiers
    // act on it.
    location.BuildOccupancyGrid();
    g_lpMonster->ProcessMonsters();
    g_lpPlayerCharacter->KillSoldiersOfDroppedPlayers();
    g_lpPlayerCharacter->Update();
    g_lpWorldItems->ExpireDroppedItems();
    location.UpdateMapMarkers();

    if (view)
        view->HandleHotKeys();
    // A wish for the menu comes first: CheckMissionEnd isn't called in such a turn.
    return location.m_bMenuAsked ? TICK_TO_MENU : CheckMissionEnd();
}

void CloseTurn(TickResult result)
{
    // Has to be posted before EndTurn, which closes the turn's commands.
    g_lpNetwork->PostRandomState();
    if (g_lpNetwork->IsSessionOpen())
    {
        // The others need this turn's frame even if it was the last.
        g_lpNetwork->EndTurn(HashTurn().parts);
        return;
    }
    const bool hasHealth = result == TICK_GOES_ON && PostHealth();
    // Alone, a turn that ends the mission gets no EndTurn. One that leads to the menu does, but
    // without hashes, since hasHealth is false then.
    if (result != TICK_GOES_ON && result != TICK_TO_MENU)
        return;
    // Alone only for replays, whose frames have room for it behind somebody's health and the random state of
    // every second turn.
    const bool isStated = hasHealth && g_nTickCounter % 2 == 0;
    // The hashes sit in a temporary that lasts until this call returns; the span is good no longer
    // than that.
    g_lpNetwork->EndTurn(isStated ? HashTurn().parts : std::span<const uint32_t>());
}

TurnHashes HashTurn()
{
    // The names below are bound by position and must follow the order of TurnHashes::PARTS, or a
    // difference would be reported under the wrong part.
    std::array<StateHash, TurnHashes::PARTS.size()> parts;
    auto& [clocks, flags, sprites, squad, creatures, items, objects, doors] = parts;

    clocks.Add(GetGameRandState(), GetRuntimeRandState(), g_nLastPostedSeed, g_bPaused);
    g_lpLocation->HashClocks(clocks);
    g_lpLevel->Hash(clocks);
    const CGameState& game = *g_lpGameState;
    flags.Add(game.m_bObjectivesDone, game.m_bObjectivesLost, game.m_bSuccess, game.m_nEndCountdown,
        game.m_bOrderMet);
    g_lpSprite->HashSprites(sprites);
    g_lpPlayerCharacter->Hash(squad);
    g_lpMonster->Hash(creatures);
    g_lpWorldItems->Hash(items);
    g_lpWeaponSystem->Hash(items);
    g_lpExplosions->Hash(items);
    g_lpObjective->Hash(objects);
    g_lpPlayfieldAnims->Hash(objects);
    g_lpMessageBanners->Hash(objects);
    g_lpSmokeEmitters->Hash(objects);
    g_lpWater->Hash(objects);
    g_lpDoors->Hash(doors);
    g_lpCars->Hash(doors);

    // Millions of bytes that seldom change.
    constexpr uint32_t TURNS_BETWEEN_CELLS = 64;
    // Turns 0, 64, 128 and so on, and the turn in which a zone is entered. The bit_cast compiles
    // only while a MapCell is exactly eight bytes.
    if (g_nTickCounter % TURNS_BETWEEN_CELLS == 0 || g_lpLocation->m_bZoneEntered)
        for (const MapCell& cell : g_lpZoneMap->grid.Cells())
            objects.Add(std::bit_cast<uint64_t>(cell));

    TurnHashes hashes;
    std::ranges::transform(parts, hashes.parts.begin(), &StateHash::Value);
    return hashes;
}
