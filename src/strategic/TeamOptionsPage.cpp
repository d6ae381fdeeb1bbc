/*
 * Writes each lobby option as a caption with its value, counting through the three option lists in
 * one go so that they share columns, and then has the volumes drawn.
 */
#include "strategic/TeamOptionsPage.h"

#include "campaign/TeamLobby.h"
#include "strategic/StrategicScreen.h"

void TeamOptionsPage::Draw() const
{
    constexpr int COLUMN_WIDTH = 226;
    constexpr int MARGIN = 6;
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const TeamGame& game = GetTeamGame();
    int number = 0;
    for (const auto& options : {PlayerOptions(), MapOptions(), RuleOptions()})
        for (const TeamOption& option : options)
        {
            const ScreenRect row = RowPlace(number % ROWS);
            // Integer division picks the column: the entry numbered ROWS starts again at the top,
            // 226 pixels further right.
            const int left = row.left + MARGIN + number / ROWS * COLUMN_WIDTH;
            const std::string value = option.say(game, game.*option.member);
            drawing.Text(left, row.top + 3, NetworkText(option.text), drawing.m_Small, SkinDrawing::MIDDLE);
            // Set back by its own width, so that the values end at one right edge.
            drawing.Text(left + COLUMN_WIDTH - 3 * MARGIN - drawing.m_Small.GetTextWidth(value), row.top + 3,
                value, drawing.m_Small);
            number++;
        }
    DrawVolumes();
}

std::string TeamOptionsPage::Describe(int x, int y) const
{
    return y < RowPlace(ROWS).top ? "What you have agreed on in the lobby." : OptionsPage::Describe(x, y);
}
