#pragma once

// Tells over the mission's last picture how it went, and waits until that was read.
void ShowEndBanner();
