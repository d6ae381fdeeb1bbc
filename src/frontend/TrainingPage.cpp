/*
 * Sets up a training mission: the constructor fills the choices and the squad list, Run handles
 * the clicks, and Start copies the picks into the game state and asks to leave the front end. The
 * index of a choice carries its meaning, so the texts and the sums in Start have to change
 * together. g_lpGameState must exist before the page is built.
 */
#include "frontend/TrainingPage.h"

#include "campaign/CampaignStart.h"
#include "campaign/CharacterDatabase.h"
#include "network/Network.h"
#include "services/GameFlags.h"

#include <algorithm>

static constexpr int LARGEST_SQUAD = 4;

TrainingPage::TrainingPage(CFrontEnd& frontEnd) : FrontEndPage(frontEnd)
{
    m_Return.m_Choices = {NetworkText(TEXT_ON), NetworkText(TEXT_OFF)};
    m_Time.m_Choices = {NetworkText(TEXT_NUMBER_5), NetworkText(TEXT_NUMBER_10), NetworkText(TEXT_NUMBER_15)};
    m_Weapons.m_Choices = {
        NetworkText(TEXT_WEAPONS_LIGHT), NetworkText(TEXT_NORMAL), NetworkText(TEXT_WEAPONS_HEAVY)};
    m_Senses.m_Choices = {NetworkText(TEXT_TRAINING_FAITHFUL), NetworkText(TEXT_TRAINING_INITIATES),
        NetworkText(TEXT_TRAINING_SATYRS)};

    const size_t members = g_lpGameState->m_TrainingSquad.size();
    // A row is the place in m_TrainingSquad, and the member's id is one higher. A missing member
    // gets an empty name, as a missing row would shift the later marks.
    for (size_t place = 0; place < members; place++)
    {
        const int id = static_cast<int>(place) + 1;
        const MemberRecord* member =
            g_lpCharacterDatabase ? g_lpCharacterDatabase->GetMemberById(id) : nullptr;
        m_Squad.m_Rows.push_back(member ? member->m_szName : std::string());
    }
    m_Squad.m_Marks.resize(members);
    // Marks the first four, so the squad must have at least that many places.
    std::fill_n(m_Squad.m_Marks.begin(), LARGEST_SQUAD, true);
}

void TrainingPage::Run()
{
    m_FrontEnd.RunWidgets(m_Widgets);
    m_FrontEnd.DrawText(std::to_string(m_Count.m_nStep + 1), 550, 385, FrontEndFont::Title);
    if (m_Squad.m_nClickedRow >= 0)
        ToggleMember(m_Squad.m_nClickedRow);
    if (m_Start.m_bClicked)
        Start();
    else if (m_FrontEnd.BackAsked(m_Back))
        m_FrontEnd.GoBack();
}

void TrainingPage::ToggleMember(int row)
{
    std::vector<bool>& marks = m_Squad.m_Marks;
    // A marked row is cleared; an unmarked one is set while fewer than four are marked, so a fifth
    // stays unmarked.
    marks[row] = !marks[row] && std::ranges::count(marks, true) < LARGEST_SQUAD;
}

void TrainingPage::Start()
{
    constexpr int32_t FIVE_MINUTES = 300; // in steps of the mission clock

    CGameState& game = *g_lpGameState;
    std::ranges::copy(m_Squad.m_Marks, game.m_TrainingSquad.begin());
    // Choices 0, 1 and 2 give 300, 600 and 900.
    game.m_TrainingOptions[TRAINING_TIME] = FIVE_MINUTES * (m_Time.m_nChosen + 1);
    game.m_TrainingOptions[TRAINING_WEAPONS] = m_Weapons.m_nChosen;
    game.m_TrainingOptions[TRAINING_SENSES] = m_Senses.m_nChosen;
    game.m_TrainingOptions[TRAINING_COUNT] = m_Count.m_nStep + 1;
    // "On" is the first choice, so index 0 has to be stored as 1.
    game.m_TrainingOptions[TRAINING_RETURN] = m_Return.m_nChosen == 0;
    game.SetGameName("Training");
    g_lpNetwork->m_nGameType = GAME_TRAINING;
    g_DebugChoice.mission = false;
    ResetStrategicScreenEntry();
    m_FrontEnd.PlayClick();
    m_FrontEnd.RequestLeave(FRONT_END_CAMPAIGN, CFrontEnd::LEAVE_PASSES);
}
