#pragma once

#include "campaign/TeamGame.h"
#include "frontend/Widgets.h"

#include <memory>
#include <span>
#include <vector>

// A row for each setting. Everybody sees what is chosen; only the host chooses.
class LobbyOptions
{
public:
    LobbyOptions(WidgetTable& page, std::span<const TeamOption> options, const Place& place, int rowHeight,
        int choiceX, int right);
    void Show(const TeamGame& game, bool isHost); // before the page runs
    bool TakeOver(TeamGame& game) const;          // after it; true when something was changed

private:
    struct Row
    {
        std::unique_ptr<Label> label;
        std::unique_ptr<ChoiceField> choice;
    };
    const std::span<const TeamOption> m_Options;
    std::vector<Row> m_Rows;
};
