#pragma once

// What a debriefing changes in the campaign, before the headquarters settle the mission: it is counted, its
// experience awarded, and some may take leave. A replay that is only watched changes nothing of that.
void ConcludeMission(bool watched = false);

// The brood learns from every mission whose results were accepted.
void RaiseCampaignThreat();
// The player has accepted them. Among friends the brood learns only once, when all are home.
void AcceptResults();
