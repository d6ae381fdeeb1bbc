#pragma once

// Holes that lead down, into nests and to the Mind.

void OpenSmallNest();
void OpenNest(); // which has a lid
// Whether the soldier on the rim goes down. The first one decides what all others do.
bool EnterNest(int soldier);
