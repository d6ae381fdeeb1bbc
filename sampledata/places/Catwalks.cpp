/*
 * Builds raised walkways and boards over pits into a BlockModel. AddCatwalks marks cells on a
 * Deck, first a landing in the middle and then an arm towards each open side; Deck::Build draws
 * them only when all are marked, because a cell gets a railing just where no neighbour is marked.
 * One test for the end in x opens the railing, places the stairs and is the answer returned.
 */
#include "places/Catwalks.h"

#include "HouseParts.h"

#include <array>

namespace
{

// Cells of grating that lie side by side, with railings where they end.
class Deck
{
public:
    void Add(int x1, int y1, int x2, int y2)
    {
        for (int y = y1; y <= y2; y++)
            for (int x = x1; x <= x2; x++)
                m_Cells[x + BlockModel::SIZE * y] = true;
    }

    // The stairs arrive from below in y.
    void Build(BlockModel& model, Cell stairs, const CatwalkStyle& style) const
    {
        const float top = Levels(DECK);
        const auto rail = [&](float x1, float y1, float x2, float y2)
        {
            for (const float z : {12.0f, 24.0f})
                model.AddBox({x1, y1, top + z}, {x2, y2, top + z + 2}, style.rail, Body::Loose);
        };
        for (int y = 0; y < BlockModel::SIZE; y++)
            for (int x = 0; x < BlockModel::SIZE; x++)
            {
                if (!Has(x, y))
                    continue;
                const float left = Cells(x);
                const float up = Cells(y);
                model.AddBox({left, up, top - 6}, {left + 32, up + 32, top}, style.frame);
                model.AddBox({left + 3, up + 3, top - 5}, {left + 29, up + 29, top}, style.grating);
                if (!Has(x, y - 1))
                    rail(left, up + 1, left + 32, up + 3);
                // Only the lower edge of the stairs' cell stays open; its other edges follow the
                // usual rule.
                if (!Has(x, y + 1) && (x != stairs.x || y != stairs.y))
                    rail(left, up + 29, left + 32, up + 31);
                if (!Has(x - 1, y))
                    rail(left + 1, up, left + 3, up + 32);
                if (!Has(x + 1, y))
                    rail(left + 29, up, left + 31, up + 32);
            }
    }

private:
    bool Has(int x, int y) const // beyond the slot it goes on
    {
        // Outside counts as grating, so an arm that reaches the border gets no railing across the
        // way into the next slot.
        return x < 0 || y < 0 || x >= BlockModel::SIZE || y >= BlockModel::SIZE ||
               m_Cells[x + BlockModel::SIZE * y];
    }
    std::array<bool, BlockModel::SIZE * BlockModel::SIZE> m_Cells{};
};

} // namespace

bool AddCatwalks(BlockModel& model, int sides, const CatwalkStyle& style)
{
    Deck deck;
    deck.Add(3, 3, 5, 4);
    if ((sides & ROAD_LEFT) != 0)
        deck.Add(0, 3, 2, 4);
    if ((sides & ROAD_RIGHT) != 0)
        deck.Add(6, 3, 9, 4);
    if ((sides & ROAD_UP) != 0)
        deck.Add(3, 0, 4, 2);
    if ((sides & ROAD_DOWN) != 0)
        deck.Add(3, 5, 4, 9);
    // One missing side in x is enough: ROAD_LEFT | ROAD_DOWN still ends in x and gets stairs.
    const bool isEnd = (sides & ROAD_X) != ROAD_X;
    constexpr Cell STAIRS = {5, 4};
    // Cell {-1, -1} matches none that the loops visit, so without stairs the railing has no gap.
    deck.Build(model, isEnd ? STAIRS : Cell{-1, -1}, style);
    model.AddColumn(Cells(3) + 8, Cells(3) + 8, 5, GROUND_TOP, Levels(DECK) - 6, style.frame);
    if (isEnd)
        AddStairs(model, STAIRS.x, STAIRS.y + 4, GROUND, Look::METAL);
    return isEnd;
}

void AddGangplank(BlockModel& model, int x1, int y1, int x2, int y2, const CatwalkStyle& style)
{
    // Both corners are included, hence the + 1 below: from cell 3 to cell 4 the plank is 64 units
    // wide.
    const Place low = {Cells(x1), Cells(y1), GROUND_TOP - 7};
    const Place high = {Cells(x2 + 1), Cells(y2 + 1), GROUND_TOP};
    model.AddBox(low, high, style.frame);
    model.AddBox({low.x + 3, low.y + 3, low.z}, {high.x - 3, high.y - 3, high.z}, style.grating);
}
