#pragma once

#include "interface/InterfaceButtons.h"

#include <array>
#include <cstdint>
#include <functional>
#include <string>

// Does what buttons and keys say. Soldiers are a bit each.
class CButtonDeeds
{
public:
    explicit CButtonDeeds(PlayerHand& hand) : m_Hand(hand) {}

    // Clicks, speaks its word and does it; whatever can't be done now is refused with a bleep.
    void Press(const InterfaceButton& button, uint16_t units);
    // With Shift, or the other mouse button: chooses among what the button can do.
    void PressAside(const InterfaceButton& button, uint16_t units);
    // All that were struck in this pass. With Ctrl held, letters are for other things.
    void PressOrderKeys(uint16_t units);
    void PressLocalKeys(uint16_t units); // also while nobody takes orders

    const PlayerHand& Hand() const { return m_Hand; }
    std::string WhyNot(const InterfaceButton& button, uint16_t units) const; // empty: it can be done
    bool IsInForce(const InterfaceButton& button, uint16_t units) const;     // for all of them
    std::string Tip(const InterfaceButton& button, uint16_t units) const;

    // What no rule knows of. A deed that nobody has set is refused.
    void Set(LocalDeed deed, std::function<void()> run)
    {
        m_Local.at(static_cast<size_t>(deed)) = std::move(run);
    }

private:
    void PressKeys(uint16_t units, bool isLocal);
    void Do(const InterfaceButton& button, uint16_t units);

    PlayerHand& m_Hand;
    std::array<std::function<void()>, static_cast<size_t>(LocalDeed::Count)> m_Local;
};
