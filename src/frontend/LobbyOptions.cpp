/*
 * Turns a span of team options into rows of a label and a choice field, and carries values between
 * those rows and a TeamGame. The constructor builds the rows once; Show fills them before the page
 * runs, and TakeOver reads them back afterwards.
 */
#include "frontend/LobbyOptions.h"

LobbyOptions::LobbyOptions(WidgetTable& page, std::span<const TeamOption> options, const Place& place,
    int rowHeight, int choiceX, int right)
    : m_Options(options)
{
    int y = place.y;
    for (const TeamOption& option : options)
    {
        const std::string& text = NetworkText(option.text);
        m_Rows.push_back({std::make_unique<Label>(page, Place{place.x, y}, text, FrontEndFont::Label),
            std::make_unique<ChoiceField>(
                page, text, Place{choiceX, y}, HitArea{place.x, y, right, y + rowHeight})});
        y += rowHeight;
    }
}

void LobbyOptions::Show(const TeamGame& game, bool isHost)
{
    for (size_t i = 0; i < m_Rows.size(); i++)
    {
        const TeamOption& option = m_Options[i];
        ChoiceField& choice = *m_Rows[i].choice;
        choice.m_Choices.clear();
        const auto [lowest, highest] = GetRange(game, option);
        for (int value = lowest; value <= highest; value++)
            choice.m_Choices.push_back(option.say(game, value));
        // The field holds an index, not the value: in a range of 2 to 4, a value of 3 is stored as
        // index 1, and TakeOver adds the 2 back.
        choice.m_nChosen = game.*option.member - lowest;
        choice.m_bDisabled = !isHost || lowest == highest;
    }
}

bool LobbyOptions::TakeOver(TeamGame& game) const
{
    // Ranges are taken from this untouched copy, since a member written earlier in the loop could
    // shift the range of a later row.
    const TeamGame before = game;
    for (size_t i = 0; i < m_Rows.size(); i++)
        game.*m_Options[i].member = GetRange(before, m_Options[i]).lowest + m_Rows[i].choice->m_nChosen;
    return game != before;
}
