#pragma once

#include "map/Geometry.h"
#include "mission/squad/AnimationCache.h"
#include "mission/squad/SoldierRecord.h"
#include "render/Direct3D.h"
#include "render/FrameLists.h"
#include "services/EventReceiver.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <span>

// The squad of one mission. Soldiers are named by their place in it.
class CPlayerCharacter : public CEventReceiver
{
public:
    explicit CPlayerCharacter(int size);

    // Every event addressed to a soldier is resolved with all others of the map.
    int32_t OnEvent(int32_t slot, int32_t damage, int32_t squaredDistance, float angle, int32_t damageKind,
        int32_t squadIndex) override;

    void Update();
    void ForgetEvasions(); // before the turn's orders
    void Hash(StateHash& hash) const;

    // The records in use; a place without a soldier has the kind SOLDIER_NOBODY.
    std::span<SoldierRecord> Soldiers() { return std::span(m_Soldiers).first(m_nSize); }
    std::span<const SoldierRecord> Soldiers() const { return std::span(m_Soldiers).first(m_nSize); }
    int FindBySprite(int sprite) const; // -1: the sprite is no soldier's
    WorldPoint Position(int soldier) const { return {m_fPosX[soldier], m_fPosY[soldier], m_fPosZ[soldier]}; }
    CellPoint Cell(int soldier) const
    {
        return {m_nTileX[soldier], m_nTileY[soldier], m_nTileLevel[soldier]};
    }

    // --- SoldierCreation
    // Fills a place of the squad: the soldier stands that many cells beside a deployment point of the zone's
    // table, or wherever there is room for it with point -1.
    void CreateSoldier(int dx, int dy, const KitRecord& kit, int point, int slot, SoldierKind kind);
    // In the zone that was just entered: whoever walked off through the exit stands at the first point of
    // that kind again.
    void DeploySquad(int kind);

    // --- SoldierAnimations
    // Starts an animation at once.
    void SetAnimation(int soldier, int animation);
    // What is played when the present animation has ended; the soldier turns to the headings.
    void SetActions(
        int soldier, const AnimationQueue& animations, const AnimationQueue& headings = NO_ACTIONS);
    void ProcessPendingAnimations();
    void SetGunModel(int soldier);

    // --- SoldierActions
    void WorkOutNextActions();
    void FinishCurrentAction(int soldier); // its animations have ended
    void ChooseIdleAnimation(int soldier);

    // --- SoldierOrders
    void DispatchOrders();
    void ProcessOrders();

    // --- SoldierRoutes
    void ResetRoute(int soldier);

    // --- SoldierPlacement
    bool StopSoldier(int soldier); // false while it climbs or must not be interrupted

    // --- SoldierStance
    void SetStanceBySprite(int sprite, int stance);
    void ClearTarget(int soldier);

    // --- SoldierDodges and SoldierCrowding
    void UpdateCoverSides(int soldier);
    void AvoidCollisions(int soldier);

    // --- SoldierSight
    // The first unit on a cell, by its sprite, other than the given soldier; -1: nobody.
    int IsCellOccupied(int x, int y, int level, int soldier) const;

    // --- SoldierTargets
    void UpdateThreats();
    void CheckLiftPlatform();
    void AutoTarget(int soldier);

    // --- SoldierDamage
    void ApplyDamage(int soldier, float heading, int damage, int kind, int knock, int attacker);
    void DetonatePendingBlasts(int soldier);

    // --- SoldierItems
    void EquipHeldItem(int soldier);
    void RegroupInventory(int soldier); // equal things share a number in the pack
    void LoadFreshMagazine(int soldier, int item);
    void UpdateCarryCapacity(int soldier);
    void UpdateWoundedFlag(int soldier);
    void AutoUseMedikit(int soldier);
    bool UsesAltShotSound(int soldier) const;

    int32_t m_nActive = 0;    // 1 once a soldier was created
    int32_t m_nLocalTeam = 0; // of the player of this machine

    // What an order to fire means, set from its command.
    int32_t m_nOrderTargetId = -1;
    int32_t m_nOrderTargetKind = 0;
    int32_t m_nOrderTargetX = 0;
    int32_t m_nOrderTargetY = 0;
    int32_t m_nOrderTargetLevel = 0;

    // By soldier: the place of the sprite at the beginning of this turn's update, and where it last rested.
    std::array<float, MAX_SQUAD> m_fPosX{};
    std::array<float, MAX_SQUAD> m_fPosY{};
    std::array<float, MAX_SQUAD> m_fPosZ{};
    std::array<int32_t, MAX_SQUAD> m_nTileX{};
    std::array<int32_t, MAX_SQUAD> m_nTileY{};
    std::array<int32_t, MAX_SQUAD> m_nTileLevel{};
    std::array<int32_t, MAX_SQUAD> m_nIdleTileX{};
    std::array<int32_t, MAX_SQUAD> m_nIdleTileY{};
    std::array<int32_t, MAX_SQUAD> m_nIdleTileLevel{};
    std::array<int32_t, MAX_SQUAD> m_nLastKillTick = AllEmpty<MAX_SQUAD>(); // when its death was last posted

    // Where the squad entered, and the way it looked.
    CellPoint m_Deployed;
    int32_t m_nDeployDX = 0;
    int32_t m_nDeployDY = 0;

    int32_t m_nLastCue = -1; // the voice's last words
    int32_t m_nCueCooldown = 0;

    FrameLists m_FrameLists; // by animation

private:
    // --- PlayerCharacter
    void SetPlace(int soldier, const WorldPoint& at);
    void UpdateCellsAndTimers();
    void UpdatePanic(int soldier);
    void CopyPositions();

    // --- SoldierCreation
    void TakeKit(int slot, const KitRecord& kit);
    void StandAt(int slot, const WorldPoint& corner);
    void Breathe(int slot);
    void Appear(int slot);

    // --- SoldierAnimations
    const AnimationSlot& SelectAnimation(int animation, int soldier);
    void StartAnimation(int soldier, int animation, int frameOffset = 0);
    void PlayNext(int soldier);
    void WaitForCell(int soldier);

    // --- SoldierItems
    void UpdateArmourTexture(int soldier);

    std::array<SoldierRecord, MAX_SQUAD> m_Soldiers;
    size_t m_nSize;
    CAnimationCache m_Animations;
    std::array<SharedGun, GUN_MODELS> m_GunModels;
};

extern CPlayerCharacter* g_lpPlayerCharacter;
