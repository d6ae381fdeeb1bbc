#include "mission/turn/CommandTable.h"

void RunCommands(CommandStep /*step*/) {}
