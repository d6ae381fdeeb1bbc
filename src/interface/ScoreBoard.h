#pragma once

#include "interface/PanelStyle.h"

// Who is ahead where players fight each other, the best first. The mouse passes through.
void PaintScores(const CPanelStyle& style);
int GetTopOfScores(); // on the screen, in a team game
