#pragma once

class CGameState;

// What has to be done whenever one screen follows another.

void ResetInputFlags(bool chatAllowed); // nothing typed for one screen may reach the next
void ClearScreen();
void SetScreenMode();
void FadeMusic();
void ClearPlaylist();

// The looks change with the campaign's turning points, after the mission that brought them about.
bool IsSkinDue(const CGameState& game);
bool AdvanceSkin();
