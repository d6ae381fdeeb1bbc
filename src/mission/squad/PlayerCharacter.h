#pragma once

#include "map/Geometry.h"
#include "mission/squad/SoldierRecord.h"
#include "services/EventReceiver.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <span>

struct KitRecord;

// The squad of one mission.
class CPlayerCharacter : public CEventReceiver
{
public:
    explicit CPlayerCharacter(int size);

    // Every event addressed to a soldier is resolved with all others of the map.
    int32_t OnEvent(int32_t slot, int32_t damage, int32_t squaredDistance, float angle, int32_t damageKind,
        int32_t squadIndex) override;

    // --- SoldierCreation
    // Fills a place of the squad: the soldier stands that many cells beside a deployment point of the zone's
    // table, or wherever there is room for it with point -1.
    void CreateSoldier(int dx, int dy, const KitRecord& kit, int point, int slot, SoldierKind kind);
    // In the zone that was just entered: whoever walked off through the exit stands at the first point of
    // that kind again.
    void DeploySquad(int kind);

    void ApplyDamage(int soldier, float heading, int damage, int kind, int knock, int attacker);

    void Update();
    void ForgetEvasions(); // before the turn's orders
    void Hash(StateHash& hash) const;

    // The records in use; a place without a soldier has the kind SOLDIER_NOBODY.
    std::span<SoldierRecord> Soldiers() { return std::span(m_Soldiers).first(m_nSize); }
    std::span<const SoldierRecord> Soldiers() const { return std::span(m_Soldiers).first(m_nSize); }

    int32_t m_nActive = 0; // 1 once a soldier was created
    int32_t m_nLocalTeam = 0;
    // Where the squad entered, and the way it looked.
    CellPoint m_Deployed;
    int32_t m_nDeployDX = 0;
    int32_t m_nDeployDY = 0;

private:
    std::array<SoldierRecord, MAX_SQUAD> m_Soldiers;
    size_t m_nSize;
};

extern CPlayerCharacter* g_lpPlayerCharacter;
