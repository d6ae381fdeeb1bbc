#pragma once

#include "campaign/Campaign.h"
#include "campaign/ItemNumber.h"
#include "services/TweakFile.h"
#include "support/CarefulPlayer.h"
#include "support/CreatureHost.h"

#include <optional>

// Whole missions, played by somebody who looks after his squad.
class PlayerHost : public CreatureHost
{
protected:
    PlayerHost()
    {
        LoadTweakFile();
        g_lpCampaign = &m_Campaign;
    }
    ~PlayerHost() override
    {
        End();
        g_lpCampaign = nullptr;
        g_Tweak = {};
        g_DebugChoice = {};
    }

    // What a campaign has given somebody by its last stages: a long rifle, as many hard rounds as he can
    // carry, and practice.
    static void MakeVeteran(int member)
    {
        KitRecord& kit = g_lpGameState->m_Kits[member];
        kit.m_Items = {};
        const WeaponRecord& gun = *g_lpCharacterDatabase->GetWeaponById(GUN_LANCER);
        kit.m_QuickItems = {{gun.AsItem()}};
        const auto add = [member](int id)
        { return AddKitItem(member, id, g_lpCharacterDatabase->GetEquipmentById(id)->m_nClass); };
        AddKitItem(member, STANDARD_ITEM_ID, STANDARD_ITEM_CLASS);
        AddKitItem(member, gun.m_nId, gun.m_nClass);
        for (const int id :
            {GEAR_PLATED_VEST, GEAR_SURGEONS_BAG, GEAR_SURGEONS_BAG, GEAR_GRENADE, GEAR_GRENADE})
            add(id);
        while (add(GEAR_HARD_ROUNDS))
            ;
        MemberRecord& person = *g_lpCharacterDatabase->GetMemberById(member + 1);
        person.m_nHealth = person.m_nMaxHealth = 180;
        person.m_nAccuracy = 60;
    }
    // Nobody has time to keep the hashes of all that.
    TickResult Pass()
    {
        m_Hashes.clear();
        m_Frames.clear();
        return Run(1);
    }
    // Until the mission is over, or for so many turns.
    TickResult PlayOn(CarefulPlayer& player, int longest)
    {
        TickResult result = TICK_GOES_ON;
        for (m_nTurns = 0; m_nTurns < longest && result == TICK_GOES_ON; m_nTurns++)
        {
            player.Think();
            result = Pass();
        }
        return result;
    }
    // From place to place, until the last one is over, or that mission leads into another one. Afterwards
    // m_nTurns counts those of all places.
    TickResult PlayThrough(int turnsBetween, int longestPlace, std::optional<int> mission = {})
    {
        TickResult result = TICK_NEXT_LOCATION;
        int turns = 0;
        while (result == TICK_NEXT_LOCATION && m_pGame->m_nMission == mission.value_or(m_pGame->m_nMission))
        {
            GoOnToNextPlace();
            CarefulPlayer player(*m_pLocation, *m_pNetwork, turnsBetween);
            result = PlayOn(player, longestPlace);
            turns += m_nTurns;
        }
        m_nTurns = turns;
        return result;
    }
    // In all places of the mission.
    static int CountFallen()
    {
        return static_cast<int>(std::ranges::count_if(g_lpGameState->m_Kits,
            [](const KitRecord& member) { return member.m_bOnMission && member.m_nStatus == STATUS_DEAD; }));
    }

    CCampaign m_Campaign;
    int m_nTurns = 0; // of what was played last
};
