#pragma once

#include "campaign/Roster.h"
#include "strategic/HqPage.h"
#include "strategic/TextPane.h"

#include <string>
#include <vector>

class CityPicture;

// What a job is about, who goes, and the order to go.
class MissionPanel
{
public:
    explicit MissionPanel(CStrategicScreen& hq);

    bool IsOpen() const { return m_nSlot != -1; }
    int Slot() const { return m_nSlot; }
    // Beside the job, which should be in the middle of the map. Until the player has chosen a squad, the game
    // suggests one.
    void Open(int slot);
    void Open(int slot, const RosterAssignment& squad);
    void Reopen() { Open(m_nSlot, m_Squad); }     // somebody may have been hired meanwhile
    void Close();                                 // a mission that the player thought of himself is forgotten
    void Hide() { m_nSlot = -1; }                 // only here, not for friends
    void SetSquad(const RosterAssignment& squad); // as friends have chosen
    bool TakesReturn() const;                     // to set out

    void Update(const HqMouse& mouse);
    void Draw(CityPicture& city) const;
    std::string Describe(int x, int y) const;

    ScreenRect Place() const;
    ScreenRect RowPlace(int row) const;
    enum Button
    {
        REFILL,
        CANCEL,
        GO,
        BUTTONS,
    };
    ScreenRect ButtonPlace(int button) const;

private:
    void Toggle(size_t row);
    void Press(int button);
    void Refill();
    std::string WhyNotGo() const;
    int Rows() const; // of soldiers
    bool HasOthers() const;
    void ShowOthers();
    void DrawHead(CityPicture& city) const;
    void DrawPlayers(const ScreenRect& place) const;
    void DrawMember(int member, const ScreenRect& place) const;

    CStrategicScreen& m_Hq;
    int m_nSlot = -1;
    int m_nLeft = 0;
    int32_t m_nAmbushChance = 0; // thousandths
    RosterAssignment m_Squad;
    bool m_bChosen;             // by the player: his squad stays until the next mission
    std::vector<int> m_Members; // all who are not gone for good
    int m_nFirstRow = 0;
    TextPane m_Objective;
};

// The squad for the next mission, of those who can go: first those of the last one, then the healthiest. The
// wounded come after all others, but before those who have only their pistol, unless they are badly hurt.
RosterAssignment ChooseSquad(const RosterAssignment& last);
