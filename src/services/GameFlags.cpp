/*
 * Defines the program-wide state and option words with the values they hold when the program
 * starts.
 */
#include "services/GameFlags.h"

int32_t g_nGameState = STATE_START_UP;
uint32_t g_nTickCounter = 0;
bool g_bSuppressDrawing = false;
int32_t g_nReplayMode = 0;
bool g_bAbortToHQ = false;
bool g_bStrategicClockStopped = true;
bool g_bApplicationActive = false;
bool g_bTraining = false;
bool g_bPaused = false;
bool g_bFrozen = false;
bool g_bMonstersEnabled = true;
bool g_bDebugKeys = false;
// Modes count from 0, so this is 2.
int32_t g_nSeeThroughMode = SEE_THROUGH_MODES - 1;
bool g_bNamesShown = false;

DetailOptions g_DetailOptions;
GameOptions g_GameOptions;
DebugChoice g_DebugChoice;
