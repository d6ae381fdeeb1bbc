#pragma once

#include <cstdint>

// How a mission of several players ends: what the host has seen counts, and all come home together.

void ListenToResults(); // to be called for each new session

void ForgetResults(); // another mission begins
// This machine is through. The host tells everybody how it went; a guest asks him.
void AskForResults();
bool HasResults();

// After the debriefing each player tells what his own soldiers have learnt, and what experience is left.
void SendSquadHome();
void TellOfSquad(); // once a pass: what a host was told who then fell silent may have reached nobody
bool IsSquadAwaited(uint32_t player);
void ComeHomeTogether(); // nobody is awaited any more
