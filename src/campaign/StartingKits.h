#pragma once

// What a member of the roster, 0 to 23, brings along when the campaign starts or on being hired. It replaces
// the kit.
void GiveStartingKit(int member);
