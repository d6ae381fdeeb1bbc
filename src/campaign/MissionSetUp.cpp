#include "campaign/MissionSetUp.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/Kits.h"

#include <iterator>
#include <string_view>

namespace
{

constexpr int ON_MISSION = 3; // m_nStatus

// The clothes of the eight first members; the mission adds the number of the detail.
constexpr std::string_view TEXTURES[] = {"women/sherob", "men/herob", "men/heroc", "women/sherod",
    "men/heroa", "women/sheroc", "women/sheroa", "men/herod"};

std::string_view TextureOf(int member, bool male)
{
    if (member < static_cast<int>(std::size(TEXTURES)))
        return TEXTURES[member];
    return male ? "men/man_dkblu_b" : "women/fem_dkblu_b";
}

} // namespace

void SendAlong(int member, Commander commander)
{
    const MemberRecord* record = g_lpCharacterDatabase->GetMemberById(member + 1);
    if (!record)
        return;
    AddKitItem(member, STANDARD_ITEM_ID, STANDARD_ITEM_CLASS);
    KitRecord& kit = g_lpGameState->m_Kits[member];
    kit.m_nTeam = 1;
    kit.m_bFemale = !record->m_bMale;
    kit.m_bOnMission = 1;
    kit.m_bLocal = commander.isLocal;
    kit.m_nOwner = commander.player;
    kit.m_nStatus = ON_MISSION;
    kit.m_nShotsFired = kit.m_nShotsHit = kit.m_nKills = 0;
    kit.m_nSquadSlot = static_cast<uint8_t>(member + 1);
    kit.m_nVoiceSetBase = record->m_nVoiceBase;
    kit.m_szTexture = TextureOf(member, record->m_bMale);
    kit.m_szNickname = record->m_szNickname;
}
