/*
 * Works out from the mission and its variant which items matter, and checks the items of the world
 * against that. One part finds what has to come home and counts what the returning squad carries;
 * the other deals with things to be laid down at marked places. An empty optional means that
 * nothing is asked for, and it has to be tested before it is read. Nothing is changed here.
 */
#include "mission/objective/WantedItems.h"

#include "campaign/GameState.h"
#include "campaign/ItemNumber.h"
#include "map/ZoneMap.h"
#include "mission/level/Level.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"

#include <algorithm>
#include <array>
#include <utility>

bool MissionItem::Matches(const ItemRecord& item) const
{
    return item.ItemClass == itemClass && item.ItemId == id;
}

std::optional<MissionItem> FindWantedItem()
{
    constexpr MissionItem TWO_PIECES{GEAR_KEY, ITEM_OF_MISSION, 2}, REPORTS{GEAR_DISC},
        CASE{GEAR_BOX_OF_SAMPLES}, PROOF{GEAR_FOLDER_OF_PAPERS};
    constexpr int LOST_PIECES = 10, LOST_REPORTS = 12, CONTACTS_REPORTS = 27; // variants
    const CGameState& game = *g_lpGameState;
    switch (game.m_nMission)
    {
    case MISSION_LOST_ITEMS:
        return game.m_nVariant == LOST_PIECES ? TWO_PIECES : game.m_nVariant == LOST_REPORTS ? REPORTS : CASE;
    case MISSION_CONTACT:
        return game.m_nVariant == CONTACTS_REPORTS ? REPORTS : PROOF;
    case MISSION_ARTEFACT:
    case MISSION_CRASH_ITEM:
        // MissionItem takes the id first and the class second, so the artefact's type serves as
        // the id.
        return MissionItem{game.m_nArtefactType, game.m_nArtefactClass};
    case MISSION_UPLINK:
        return UPLINK;
    case MISSION_HEART:
        return HEART;
    case MISSION_SUPPLIES:
        return SUPPLIES;
    default:
        return {};
    }
}

bool CarriesWantedItems()
{
    const std::optional<MissionItem> wanted = FindWantedItem();
    if (!wanted)
        return true;
    // Whoever comes home with the squad may have it.
    const auto soldiers = std::as_const(*g_lpPlayerCharacter).Soldiers();
    const auto comesAlong = [](const SoldierRecord& soldier)
    {
        return !soldier.Dead &&
               (IsPlayersSoldier(soldier.SoldierKind) || soldier.SoldierKind == SOLDIER_COMPANION);
    };
    const auto carries = [&](const ItemRecord& item)
    {
        // The owner is checked against the list before it is used as an index; an item whose owner
        // is outside it does not count.
        return item.ItemState == ITEM_CARRIED && wanted->Matches(item) && item.OwnerSoldier >= 0 &&
               item.OwnerSoldier < std::ssize(soldiers) && comesAlong(soldiers[item.OwnerSoldier]);
    };
    // Pieces are added up over the squad: the two of TWO_PIECES may be with two different
    // soldiers.
    return std::ranges::count_if(g_lpWorldItems->m_Items, carries) >= wanted->count;
}

std::optional<MissionItem> FindClientsDevice()
{
    constexpr int FIRST_VARIANT = 13;
    constexpr std::array DEVICES = {GEAR_RADIO_BEACON, GEAR_AIR_SAMPLER, GEAR_SEISMOGRAPH,
        GEAR_ULTRASONIC_HORN, GEAR_SPECTROSCOPE, GEAR_JAMMING_SET};
    // Variants 13 to 18 become 0 to 5, from the radio beacon to the jamming set; 12 and 19 fall
    // outside and give nothing.
    const int variant = g_lpGameState->m_nVariant - FIRST_VARIANT;
    if (variant < 0 || variant >= std::ssize(DEVICES))
        return {};
    return MissionItem{DEVICES.at(variant), ITEM_CARGO};
}

bool IsForMarkedPlace(const ItemRecord& item)
{
    switch (g_lpGameState->m_nMission)
    {
    case MISSION_INSTRUMENTS:
        return SATCHEL.Matches(item);
    case MISSION_DEVICE:
    {
        const std::optional<MissionItem> device = FindClientsDevice();
        return device && item.ItemId == device->id;
    }
    case MISSION_BEACONS:
        return item.ItemClass == ITEM_TOOL &&
               (item.ItemId == GEAR_CAMERA_BEACON || item.ItemId == GEAR_SURVEY_BEACON);
    default:
        return false;
    }
}

std::vector<CellPoint> FindMarksWithoutStone()
{
    constexpr int MARK = 80;
    std::vector<CellPoint> bare;
    for (const DeploymentPoint& mark : g_lpZoneMap->deployment.OfKind(MARK))
    {
        const auto liesThere = [&](const ItemRecord& item)
        {
            // One cell off still counts, diagonally too, and the level is not compared. A mark at
            // 30, 40 accepts a stone at 31, 39 but not one at 32, 40.
            return item.ItemState == ITEM_LYING && item.Zone == g_lpLevel->m_nZone &&
                   PRAYER_STONE.Matches(item) && std::abs(item.cell.x - mark.x) < 2 &&
                   std::abs(item.cell.y - mark.y) < 2;
        };
        if (std::ranges::none_of(g_lpWorldItems->m_Items, liesThere))
            bare.push_back(mark.Cell());
    }
    // A zone that has no marks gives an empty list as well, so the list alone does not prove that
    // stones were laid.
    return bare;
}
