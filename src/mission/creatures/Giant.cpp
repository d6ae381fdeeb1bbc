/*
 * Builds, turns and kills creatures made of several sprites that stay in one place. MakeBody makes
 * a sprite for each part of a model, and part i plays the animation i places after the one asked
 * for, there and in Start. A new giant is in GIANT_CREATED; the first ChooseNextActions moves it
 * to GIANT_WATCHES, and only then does WorkOutNextActions turn it, a few degrees at a time.
 * StartAttack is called once the turn is complete and the target lives.
 */
#include "mission/creatures/Giant.h"

#include "mission/monsters/Monster.h"
#include "mission/units/UnitGeometry.h"
#include "mission/weapons/Explosions.h"
#include "mission/weapons/Gore.h"
#include "render/Sprite.h"
#include "services/Random.h"

#include <cstdlib>

// --- Its body.

bool CGiant::MakeBody(int record, const GiantModel& model, const std::string& skins, const char* skinEnd,
    const WorldPoint& point, int animation, int frame)
{
    MonsterRecord& giant = Record(record);
    // The cell that decides what hides the giant. On a floor its level is one below that of the
    // point, so a point on level 3 gives 2; otherwise the model's own level is used and the
    // point's height plays no part.
    const CellPoint cell{CellOf(point.x) + model.behind.x, CellOf(point.y) + model.behind.y,
        model.isOnFloor ? TruncatedLevel(point.z) - 1 : model.behind.z};
    // The first part without a mesh ends the list, so a model with fewer parts must leave no gap
    // before its last one.
    for (size_t i = 0; i < model.parts.size() && model.parts[i].mesh; i++)
    {
        const GiantPart& part = model.parts[i];
        const AnimationSlot* const slot = SELECTANIMATION(animation + static_cast<int>(i), record);
        giant.ModelParts[i] = g_lpDirect3D->LoadMeshRecord(
            std::string("Data/Models/") + part.mesh + ".why", part.textureWidth, part.textureHeight);
        const int sprite =
            giant.ModelParts[i] && slot
                ? g_lpSprite->CreateModelSprite({.position = {point.x + model.place.x,
                                                     point.y + model.place.y, point.z + model.place.z},
                                                    .frameNumber = frame,
                                                    .pool = POOL_FORCED,
                                                    .spriteClass = EVENT_CLASS_CREATURE_SECTION,
                                                    .clickable = i == 0 && !Table().isHarmless,
                                                    .cell = cell},
                      0, giant.ModelParts[i], skins + part.skin + skinEnd, slot->Descriptor)
                : -1;
        giant.hSectionSprites[i] = sprite;
        if (sprite == -1)
        {
            // A missing mesh, animation slot or sprite ends here, and one failed part gives up the
            // whole giant.
            g_lpMonster->FreeSprite(record);
            return false;
        }
        SpriteSlot& made = g_lpSprite->Slot(sprite);
        made.wallMode = 1; // no lamp reaches all of it
        g_lpSprite->SetCoordinateSystem(sprite, WORLD_COORDINATES);
        g_lpDirect3D->SetScale(made.instance, model.scale);
        // The first part becomes the main sprite, whose position and heading stand for the whole.
        // The later ones are linked to it, so it must be made first.
        if (i == 0)
            giant.hSprite = sprite;
        else
            g_lpSprite->LinkBefore(giant.hSprite, sprite);
    }
    giant.SpawnHeight = static_cast<int32_t>(point.z);
    giant.Weapon = m_Giant.statistics;
    TakeStatistics(giant);
    giant.CurrentAction = GIANT_CREATED;
    return true;
}

// Moves the parts by the same offset, so they keep their places beside each other. Each call adds
// the step again, and a second one would carry the giant too far.
void CGiant::TakeStep(int record, const GiantModel& model)
{
    for (const int part : Record(record).hSectionSprites)
    {
        SpriteSlot& moved = g_lpSprite->Slot(part);
        moved.x += model.step.x;
        moved.y += model.step.y;
        moved.z += model.step.z;
    }
}

// The dead stay where they fell.
bool CGiant::Revive(int /*record*/, const WorldPoint& /*at*/)
{
    return false;
}

void CGiant::Start(int record, int animation, FrameScript script)
{
    CCreature::Start(record, animation, script);
    const MonsterRecord& giant = Record(record);
    // Part 0 is the main sprite and is left to the base class. The others start beside it with
    // their own scripts; one without a sprite or an animation is passed over.
    for (int part = 1; part < GIANT_PARTS; part++)
        if (const int sprite = giant.hSectionSprites[part]; sprite != -1)
            if (const AnimationSlot* const slot = SELECTANIMATION(animation + part, record))
                g_lpSprite->StartAnimationScript(sprite, NextScriptOf(animation + part), slot->Descriptor);
}

bool CGiant::TakesPosition(
    int /*record*/, const MonsterGroup& /*group*/, int /*soldier*/, CellPoint& /*cell*/) const
{
    return false;
}

// It goes nowhere, and what it has begun it ends.
void CGiant::Stop(int /*record*/, bool /*clears*/) {}
void CGiant::Stand(int /*record*/) {}

// --- Wounds.

static void BleedAbove(int sprite, float height, int gore)
{
    WorldPoint at = g_lpSprite->GetPosition(sprite);
    at.z += height;
    SpawnGore(at, gore, g_lpSprite->Slot(sprite).heading);
}

bool CGiant::TakeDamage(int record, int damage, int /*kind*/, int attacker)
{
    constexpr float CHEST = 160;
    MonsterRecord& giant = Record(record);
    giant.Health -= damage;
    BleedAbove(giant.hSprite, CHEST, Table().gore.hit);
    // Zero health still counts as alive: with 10 left, a hit of 10 is survived and a hit of 11
    // kills.
    if (giant.Health >= 0)
        return true;
    Die(record, -1, attacker);
    return false;
}

void CGiant::Fall(int record, int /*animation*/, float /*heading*/)
{
    MonsterRecord& giant = Record(record);
    // The list must hold at least one cry, since its size is the divisor here.
    Cry(record, m_Giant.deathCries[CosmeticRand() % m_Giant.deathCries.size()]);
    PlayAnimation(record, m_Giant.deathAnimation);
    const WorldPoint at = g_lpSprite->GetPosition(giant.hSprite);
    for (const GiantBlast& blast : m_Giant.blasts)
        g_lpExplosions->Spawn({.at = {at.x + blast.at.x, at.y + blast.at.y, at.z + blast.at.z},
            .type = blast.type,
            .scorch = blast.scorch,
            .shake = blast.shake,
            .delay = blast.delay});
    for (const GiantGore& gore : m_Giant.deathGore)
        BleedAbove(giant.hSprite, gore.height, gore.type);
    SpriteSlot& body = g_lpSprite->Slot(giant.hSprite);
    body.owner = nullptr;
    body.clickable = false;
    g_lpMonster->RemoveFromGroup(record, true);
    giant.CurrentAction = Table().dyingAction;
}

// --- What it does.

int CGiant::RestingAnimation(int /*record*/) const
{
    return Table().standingAnimation;
}

int CGiant::ChooseView(int heading) const
{
    return heading;
}

void CGiant::StartAttack(int /*record*/) {}

bool CGiant::ChooseNextActions(int record)
{
    MonsterRecord& giant = Record(record);
    // A giant in any other state spends this call on getting back to watching, so an attack can
    // begin at the next call at the earliest.
    if (giant.CurrentAction != GIANT_WATCHES)
        giant.CurrentAction = GIANT_WATCHES;
    else if (giant.Heading == static_cast<int>(g_lpSprite->Slot(giant.hSprite).heading) &&
             g_lpMonster->IsCreatureAlive(giant.TargetCreature))
        StartAttack(record);
    if (giant.NextActions[0] == -1)
        Queue(record, RestingAnimation(record));
    return true;
}

void CGiant::WorkOutNextActions(int record)
{
    MonsterRecord& giant = Record(record);
    if (giant.CurrentAction != GIANT_WATCHES)
        return;
    const int heading = static_cast<int>(g_lpSprite->Slot(giant.hSprite).heading);
    if (giant.TargetCreature != -1)
        giant.Heading = static_cast<int32_t>(AngleBetweenSprites(giant.hSprite, giant.TargetCreature));
    // Adding 540 keeps the remainder positive and centres the result on zero, from -180 to 179.
    // From 350 to 10 it gives (10 - 350 + 540) % 360 - 180 = 20, and from 10 to 350 it gives -20.
    const int way = (giant.Heading - heading + 540) % 360 - 180; // the shorter one
    const bool arrives = std::abs(way) <= m_Giant.turn;
    if (arrives && giant.TargetCreature == -1)
        giant.Heading = ChooseView(heading);
    // The last step is exactly what is left, so the heading lands on the wanted one instead of
    // swinging past it. ChooseNextActions compares the two for equality and might otherwise never
    // attack.
    const int step = arrives ? way : way > 0 ? m_Giant.turn : -m_Giant.turn;
    g_lpSprite->SetAngles(giant.hSprite, NormaliseHeading(static_cast<float>(heading + step)), 0);
}
