/*
 * Clears one member's kit and stores it as a run of fields without names or lengths. Save and Load
 * must therefore agree in order and width, field by field. Load reports no failure and checks no
 * ranges; CGameState::Load does both afterwards.
 */
#include "campaign/KitRecord.h"

#include "services/ByteReader.h"
#include "services/ByteWriter.h"

void KitRecord::Reset(int member)
{
    *this = {};
    // AssignQuickSlot takes this pair for a free mark; the zeros from the line above are not that.
    m_QuickItems.fill({255, 255});
    m_nSquadSlot = static_cast<uint8_t>(member + 1);
}

void KitRecord::Save(ByteWriter& out) const
{
    for (const int32_t value : {m_bFemale, m_nVoiceSetBase, m_nCarried, m_bOnMission, m_bLocal, m_nTeam,
             m_nCarriedToo, m_bRunner, m_nStatus, m_nShotsFired, m_nShotsHit, m_nKills})
        out.I32(value);
    for (const int32_t value : m_TeamScores)
        out.I32(value);
    out.U16(m_nOwner);
    const auto saveItems = [&out](const auto& items)
    {
        for (const KitItem& item : items)
        {
            out.U8(item.m_nClass);
            out.U8(item.m_nId);
        }
    };
    saveItems(m_Items);
    saveItems(m_QuickItems);
    out.U8(m_nSquadSlot);
    // A filler byte, which Load skips; without it the texts would start one byte early.
    out.U8(0);
    out.Text(m_szTexture, 40);
    out.Text(m_szNickname, 10);
}

void KitRecord::Load(ByteReader& in)
{
    for (int32_t* value : {&m_bFemale, &m_nVoiceSetBase, &m_nCarried, &m_bOnMission, &m_bLocal, &m_nTeam,
             &m_nCarriedToo, &m_bRunner, &m_nStatus, &m_nShotsFired, &m_nShotsHit, &m_nKills})
        *value = in.I32();
    for (int32_t& value : m_TeamScores)
        value = in.I32();
    m_nOwner = in.U16();
    const auto loadItems = [&in](auto& items)
    {
        for (KitItem& item : items)
        {
            item.m_nClass = in.U8();
            item.m_nId = in.U8();
        }
    };
    loadItems(m_Items);
    // The last place is always empty after loading, whatever was stored there. Its bytes still
    // have to be read, or the marks would be read from the wrong position.
    m_Items.back() = {};
    loadItems(m_QuickItems);
    m_nSquadSlot = in.U8();
    in.Skip(1);
    m_szTexture = in.Text(40);
    m_szNickname = in.Text(10);
}
