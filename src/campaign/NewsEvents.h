#pragma once

#include "campaign/Campaign.h"

// What the headquarters tell the player, by the numbers of the news flashes.
enum NewsEvent : int32_t
{
    NEWS_STAGE = 1,
    NEWS_LAST_BASE = 2,
    NEWS_NEW_TECHNOLOGY = 4,
    NEWS_SUPPLY_REQUEST = 5,
    NEWS_SUPPLIES_HALTED = 6,
    NEWS_SPECIMEN_FAILED = 7,
    NEWS_FIRST_SPECIMEN = 8, // Initiate, Satyr, Spawn, Titan, Kindred
    NEWS_CRASH = 13,
    NEWS_ALL_PORTALS_FOUND = 14,
    NEWS_CACHE_FOUND = 15,
    NEWS_FIRST_INJURED = 16, // by the place in the roster, 0 to 7
    NEWS_FIRST_RETURNED = 24,
    // With a cell of the city:
    NEWS_FCP_ATTACKED = 128,
    NEWS_HQ_ATTACKED = 129,
    NEWS_UPLINK_ATTACKED = 130,
    NEWS_LAB_ATTACKED = 131,
    NEWS_SUPPLIES_ARRIVE = 132,
    NEWS_SUPPLIES_DEPART = 133,
    NEWS_BREEDING_HIVE = 134,
    NEWS_PORTAL_HIVE = 135,
    NEWS_PLAGUE_HIVE = 136,
    // The end of the campaign:
    NEWS_CAMPAIGN_LOST = 256,
    NEWS_UPLINK_LOST = 257,
    NEWS_TURN_SENT = 259,    // it goes on elsewhere
    NEWS_CAMPAIGN_WON = 260, // by e-mail, where no film tells it
};

constexpr int32_t FIRST_NEWS_WITH_CELL = 128;
constexpr int32_t FIRST_LAST_NEWS = 256;

bool IsNewsWaiting(const CCampaign& campaign, int32_t event);
// Nothing may happen any more.
bool IsCampaignOver();
// Numbers that the queue has no room for are dropped; one that ends the campaign replaces all others.
void QueueNewsEvent(int32_t event, CityCell cell = {});

// For the brood. Every third one brings an attack.
void AddVictoryPoint();
