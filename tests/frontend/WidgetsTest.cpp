/*
 * Runs single widgets in a table of their own, with mouse events at exact points or characters
 * passed straight to a field. A widget is given the table when it is made, and RunPass first takes
 * in the posted events and then runs the widgets on them. The tests read the state of the widget
 * after each step, and most steps start from what the step before has left. The last test stores
 * and loads the phone book without any widget.
 */
#include "FrontEndFixture.h"
#include "frontend/PhoneBook.h"

namespace
{

class WidgetsTest : public FrontEndFixture
{
protected:
    WidgetsTest() { Open(); }

    void PassAt(int x, int y)
    {
        Platform::PostEvent({.kind = Platform::EventKind::MouseMoved, .x = x, .y = y});
        RunPass();
    }
    void ClickAt(int x, int y, uint8_t button = 0)
    {
        // Press and release come in separate passes, so that a widget sees the button held down
        // before it is let go.
        Platform::PostEvent({.kind = Platform::EventKind::ButtonDown, .button = button, .x = x, .y = y});
        RunPass();
        Platform::PostEvent({.kind = Platform::EventKind::ButtonUp, .button = button, .x = x, .y = y});
        RunPass();
    }
    void RunPass()
    {
        // The mouse has to be brought up to date first, or the widgets would act on the state of
        // the pass before.
        m_Input.ProcessMouseEvents();
        m_FrontEnd->RunWidgets(m_Table);
        Platform::Sleep(50);
    }

    WidgetTable m_Table;
};

} // namespace

TEST_F(WidgetsTest, ATextFieldIsEditedAtItsCaret)
{
    std::string text;
    TextField field(m_Table, "field", {}, {}, text, 18);
    // Edit takes the keys that move the caret or erase as the characters 1 to 5.
    const std::string_view left = "\x01";
    const std::string_view right = "\x02";
    const std::string_view erase = "\x03";
    const std::string_view home = "\x04";
    const std::string_view end = "\x05";
    // Text and caret carry over from row to row. Erasing in an empty field and moving beyond
    // either end do nothing, and \n is not inserted. The last row types 21 characters after "xcy",
    // of which 15 fit: 3 + 15 = 18.
    const std::pair<std::string, const char*> steps[] = {
        {"\b" + std::string(erase) + "abc", "abc"},
        {std::string(left) + "\b", "ac"},
        {std::string(home) + std::string(left) + "x", "xac"},
        {std::string(erase), "xc"},
        {std::string(end) + std::string(right) + "y\n", "xcy"},
        {"012345678901234567890", "xcy012345678901234"},
    };
    for (const auto& [keys, expected] : steps)
    {
        for (const char key : keys)
            field.Edit(*m_FrontEnd, static_cast<uint8_t>(key));
        EXPECT_EQ(text, expected);
    }
}

TEST_F(WidgetsTest, AListScrollsByLineAndPageAndTakesClicksOnItsRows)
{
    TextList list(m_Table, "list", {100, 100}, {100, 100, 300, 200}, 6);
    for (int i = 0; i < 14; i++)
        list.m_Rows.push_back(std::to_string(i));
    constexpr int BAR = 292;
    struct Step
    {
        int y, top;
    };
    // Six of 14 rows are visible, so the top row can be at most 14 - 6 = 8. A click beside the
    // thumb moves by five rows: 0, 5, then 8 instead of 10, and back from 8 to 3. The arrows at
    // the ends move by one.
    for (const auto& [y, top] : {Step{180, 5}, {180, 8}, {180, 8}, {116, 3}, {195, 4}, {105, 3}})
    {
        ClickAt(BAR, y);
        EXPECT_EQ(list.m_nTopRow, top) << y;
    }
    // This is the second visible row, and with row 3 at the top that is row 4.
    ClickAt(150, 120);
    EXPECT_EQ(list.m_nSelected, 4);

    // A drag of the thumb goes on beside the list.
    Platform::PostEvent({.kind = Platform::EventKind::ButtonDown, .x = BAR, .y = 140});
    RunPass();
    PassAt(500, 400);
    EXPECT_EQ(list.m_nTopRow, 8);
}

TEST_F(WidgetsTest, ASliderCoversItsWholeRangeAndLeavesALevelBeyondItAlone)
{
    Slider slider(m_Table, "slider", {100, 100, 510, 134}, 255);
    // There are 255 levels, from 0 to 254, so this one lies just beyond. The right arrow leaves it
    // alone, and the left one brings it back into the range.
    slider.m_nStep = 255;
    ClickAt(480, 110);
    EXPECT_EQ(slider.m_nStep, 255);
    ClickAt(105, 110);
    EXPECT_EQ(slider.m_nStep, 254);

    Platform::PostEvent({.kind = Platform::EventKind::ButtonDown, .x = 465, .y = 115});
    RunPass();
    for (const auto& [x, step] : {std::pair{123, 0}, {459, 254}, {0, 0}})
    {
        // The mouse is far below the slider, but the drag goes on while the button is held.
        // Positions beyond the end stop at 0.
        PassAt(x, 300);
        EXPECT_EQ(slider.m_nStep, step) << x;
    }
}

TEST_F(WidgetsTest, AChoiceFieldTurnsBothWaysAndTheLastWidgetWins)
{
    const HitArea place = {100, 100, 200, 200};
    ChoiceField below(m_Table, "below", {}, place);
    ChoiceField choice(m_Table, "choice", {}, place);
    below.m_Choices = choice.m_Choices = {"a", "b", "c"};
    // The right button turns backwards, from 0 round to 2, and the left one forwards from 2 to 0.
    // Both fields lie in the same place, and only the one made last gets the clicks.
    ClickAt(150, 150, 1);
    EXPECT_EQ(choice.m_nChosen, 2);
    ClickAt(150, 150);
    EXPECT_EQ(choice.m_nChosen, 0);
    ClickAt(100, 150); // the border is outside
    EXPECT_EQ(choice.m_nChosen, 0);
    EXPECT_EQ(below.m_nChosen, 0);
}

TEST_F(WidgetsTest, ThePhoneBookIsStoredWithoutItsGaps)
{
    // An entry without a name or without a number is a gap and is not stored, which leaves Ann and
    // Dan.
    SavePhoneBook({{"Ann", "1"}, {"", "2"}, {"Cid", ""}, {"Dan", "4"}});
    PhoneBook book = LoadPhoneBook();
    ASSERT_EQ(book.size(), 2u);
    EXPECT_EQ(book[1].name + book[1].number, "Dan4");

    // Two lines make an entry, so these 302 lines hold 151 of them, with a first name and number
    // of 40 characters each. Loading cuts both the list and the texts to their limits.
    std::string tooMuch = std::string(40, 'n') + "\n" + std::string(40, '9');
    for (int i = 0; i < 300; i++)
        tooMuch += "\nx";
    PutFile("player/data/PhoneBook.APB", tooMuch);
    book = LoadPhoneBook();
    EXPECT_EQ(book.size(), PHONE_BOOK_SIZE);
    EXPECT_EQ(book[0].name.size() + book[0].number.size(), 2 * PHONE_BOOK_TEXT);
}
