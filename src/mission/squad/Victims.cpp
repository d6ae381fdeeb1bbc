/*
 * Turns a soldier into a victim and walks him to the end of the mission. StepIntoLight starts the
 * animation and the effect, OnTurnedVictim marks the soldier and changes his looks, and LeadVictim
 * sends him to the deployment point or, once he is there, declares success. The Victim flag links
 * the stages: it closes the first and opens the last.
 */
#include "mission/squad/Victims.h"

#include "campaign/GameState.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/monsters/Monster.h"
#include "mission/objective/Objective.h"
#include "mission/squad/PlayerCharacter.h"
#include "render/ScriptCommands.h"

#include <algorithm>
#include <array>

constexpr int POINT_BEFORE_MIND = 77;
constexpr int TURNS_INTO_VICTIM = 188; // an animation

bool StepIntoLight(int soldier)
{
    constexpr int LAST_ZONE = 2;
    constexpr CellPoint LIGHT{75, 75, 1};
    if (g_lpGameState->m_nMission != MISSION_MIND || g_lpLevel->m_nLevelType != LEVEL_MIND ||
        g_lpLevel->m_nZone != LAST_ZONE)
        return false;
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    SoldierRecord& record = squad.Soldiers()[soldier];
    if (record.Victim || squad.Cell(soldier) != LIGHT)
        return false;
    // While the animation runs the answer stays true, but the effect and the creature groups are
    // not started a second time.
    if (squad.CurrentAnimation(soldier) == TURNS_INTO_VICTIM)
        return true;
    record.Selected = 0;
    SpawnTeleportEffect(squad.Position(soldier));
    squad.SetAnimation(soldier, TURNS_INTO_VICTIM);
    g_lpMonster->ActivateGroupsOnTrigger(1);
    return true;
}

void OnTurnedVictim(int sprite)
{
    // A sprite that belongs to no soldier gives -1 and is ignored.
    const int soldier = g_lpPlayerCharacter->FindBySprite(sprite);
    if (soldier == -1)
        return;
    SoldierRecord& record = g_lpPlayerCharacter->Soldiers()[soldier];
    // Has to be set before LeadVictim is called below, which turns away anybody who is not yet a
    // victim.
    record.Victim = 1;
    g_lpDirect3D->SetInstanceTexture(
        g_lpSprite->Slot(sprite).instance, record.Female ? "women/femvictim" : "men/malvictim");
    LeadVictim(soldier);
}

void LeadVictim(int soldier)
{
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    if (g_lpGameState->m_nMission != MISSION_MIND || !squad.Soldiers()[soldier].Victim)
        return;
    const auto points = g_lpZoneMap->deployment.OfKind(POINT_BEFORE_MIND);
    if (points.empty())
        return;
    const CellPoint place = points.front().Cell();
    // One order may not bring him all the way, so each further call repeats it until his cell is
    // the point's own.
    if (squad.Cell(soldier) == place)
        g_lpGameState->m_bSuccess = g_lpGameState->m_bObjectivesDone = 1;
    else
        squad.GiveOrder(soldier, ACTION_MOVE, place);
}

void SpawnTeleportEffect(const WorldPoint& at)
{
    constexpr int FRAMES = 31;
    static constexpr auto SCRIPT = []
    {
        // 36 bytes: three to begin with, the frame numbers 0 to 30 at places 3 to 33, then
        // SCRIPT_REMOVE at 34 and SCRIPT_CLOSE at 35.
        std::array<uint8_t, FRAMES + 5> script{SCRIPT_DELAY, 0, SCRIPT_MODE};
        for (int frame = 0; frame < FRAMES; frame++)
            script[3 + frame] = static_cast<uint8_t>(frame);
        script[FRAMES + 3] = SCRIPT_REMOVE;
        script[FRAMES + 4] = SCRIPT_CLOSE;
        return script;
    }();
    const FrameTable frames =
        g_lpObjective->m_Looks.FramesOf("16-Bit/Sprites/Misc/transmute/tely", 0, FRAMES, 2);
    // Only the picture is shifted; the cell comes from the unshifted point, so the effect belongs
    // to the cell of whoever stands there.
    const int light = g_lpSprite->CreateSpriteEx(
        {.position = {at.x - 72, at.y - 25, at.z}, .cell = TruncatedCell(at)}, frames, {});
    // Without a sprite there is nothing to set up, and -1 must not be used as a slot below.
    if (light == -1)
        return;
    g_lpSprite->SetCoordinateSystem(light, WORLD_COORDINATES);
    g_lpSprite->StartScript(light, SCRIPT, frames);
    g_lpSprite->Slot(light).depthBias = 1048576; // before whoever stands in it
}
