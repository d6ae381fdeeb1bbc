/*
 * Lists the scores of a team game and paints them in a box that grows upwards from a fixed lower
 * edge. ListScores goes through the soldiers and makes the rows, PlaceOf derives the box from
 * their number, and PaintScores draws them. The list is made anew on each call, so GetTopOfScores
 * agrees with what is painted as long as the scores' rows stay the same.
 */
#include "interface/ScoreBoard.h"

#include "campaign/GameState.h"
#include "campaign/TeamGame.h"
#include "display/Drawing2D.h"
#include "display/PixelFormat.h"
#include "mission/objective/TeamBattle.h"
#include "mission/squad/CommandedSoldiers.h"

#include <algorithm>
#include <string>
#include <vector>

namespace
{

struct Row
{
    std::string name;
    int32_t points = 0;
    int32_t team = 0;
    InterfaceColour colour{};
    bool isOwn = false;
};

// Where all hunt the runner, each has points of his own.
std::vector<Row> ListScores()
{
    const CGameState& game = *g_lpGameState;
    std::vector<Row> rows;
    for (const SoldierRecord& soldier : Soldiers())
    {
        // Slots and teams count from 1, and lower values mean none. They have to be sorted out
        // here, before 1 is taken off to get an index.
        if (!IsPlayersSoldier(soldier.SoldierKind) || soldier.RosterSlot < 1 || soldier.Team < 1)
            continue;
        const KitRecord& kit = game.m_Kits.at(static_cast<size_t>(soldier.RosterSlot - 1));
        const bool isOwn = soldier.SoldierKind == SOLDIER_OWN;
        if (!CanWin(kit))
            continue;
        // In a runner game each soldier gets a row. Otherwise the first one of a team makes the
        // row and lends it the colour, and later ones can only mark it as the player's own.
        if (IsRunnerGame(game.m_nMission))
            rows.push_back({NameOfOwner(soldier) + (IsRunner(soldier) ? " runs" : ""),
                kit.m_TeamScores[TALLY_POINTS], soldier.Team, ColourOf(soldier), isOwn});
        else if (const auto row = std::ranges::find(rows, soldier.Team, &Row::team); row != rows.end())
            row->isOwn |= isOwn;
        else
            rows.push_back({game.m_OperationNames.at(static_cast<size_t>(soldier.Team - 1)),
                game.m_TeamPoints.at(static_cast<size_t>(soldier.Team)), soldier.Team, ColourOf(soldier),
                isOwn});
    }
    // Rows with equal points keep the order in which their soldiers were found.
    std::ranges::stable_sort(rows, std::greater(), &Row::points);
    return rows;
}

constexpr int ROW = 13;

PanelBox PlaceOf(const std::vector<Row>& rows)
{
    constexpr int LEFT = 509, BOTTOM = 347, WIDTH = 128; // above the time that is left
    // Three rows give 3 * 13 + 2 = 41, so the box starts at 347 - 41 = 306.
    const int depth = ROW * static_cast<int>(rows.size()) + 2;
    return {LEFT, BOTTOM - depth, WIDTH, depth};
}

} // namespace

int GetTopOfScores()
{
    return PlaceOf(ListScores()).y;
}

void PaintScores(const CPanelStyle& style)
{
    if (!g_lpGameState->IsTeamGame())
        return;
    constexpr int MARGIN = 4, MARK = 7;
    const std::vector<Row> rows = ListScores();
    const PanelBox place = PlaceOf(rows);
    style.Glass(place);
    int y = place.y + 1;
    for (const Row& row : rows)
    {
        FillRect16(place.x + MARGIN, y + (ROW - MARK) / 2, MARK, MARK, RgbToPixel16(row.colour));
        const std::string points = std::to_string(row.points);
        // Four margins and the mark take 16 + 7 = 23 of the 128 pixels, which leaves 105 for name
        // and points together. The points are drawn whole, and the name loses letters from its end
        // until it fits.
        const int room = place.width - 4 * MARGIN - MARK - style.m_Font.GetTextWidth(points);
        std::string name = row.name;
        while (style.m_Font.GetTextWidth(name) > room)
            name.pop_back();
        const CPanelStyle::Shade shade = row.isOwn ? CPanelStyle::WHITE : CPanelStyle::GREY;
        const int top = y + (ROW - style.m_Font.m_nHeight) / 2;
        style.Text(place.x + 2 * MARGIN + MARK, top, name, shade);
        style.TextEndingAt(place.x + place.width - MARGIN, top, points, shade);
        y += ROW;
    }
}
