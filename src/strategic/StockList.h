#pragma once

#include "campaign/KitRecord.h"

#include <cstdint>
#include <vector>

enum StockTab : int
{
    WEAPONS_TAB,
    AMMUNITION_TAB,
    EQUIPMENT_TAB,
    STOCK_TABS,
};

struct StockRow
{
    KitItem item;
    int32_t weight = 0;
    int32_t inStock = 0;
    int32_t inDepot = 0; // and not on order
};

// All that the squad has or can order. Kits count, too, so that a row stays when its last item was given.
// Magazines for the guns of the kit come first, and what must be ordered comes last. What the kit holds keeps
// its place, too: the next click takes more of it, or nothing, but never something else.
std::vector<StockRow> ListStock(StockTab tab, const KitRecord& kit);
