/*
 * Draws each soldier's name once into two ready-made sprites, one for the normal state and one for
 * the selected state, and keeps both in the soldier's record. GetSoldierOverheadSprite then merely
 * picks one by the Selected flag, so a new name, colour or kind doesn't show until MakeNameLabels
 * has run again.
 */
#include "mission/squad/NameLabels.h"

#include "campaign/GameState.h"
#include "display/Font.h"
#include "display/PixelFormat.h"
#include "mission/squad/CommandedSoldiers.h"
#include "network/ChatLines.h"
#include "services/Memory.h"

#include <algorithm>

static FramePtr DrawLabel(const CFont& font, std::string_view name, const InterfaceColour& colour)
{
    const int width = font.GetTextWidth(name), height = font.m_nHeight;
    // A name that takes up no space gives a null label.
    if (width <= 0 || height <= 0)
        return {};
    const size_t pixels = size_t(width) * height;
    // Header and pixels share one block, with two bytes for each pixel: a label of 60 by 12 needs
    // 1440 bytes after the header.
    FramePtr label(static_cast<SpriteFrame*>(MemAlloc(sizeof(SpriteFrame) + pixels * sizeof(uint16_t))));
    label->storedWidth = static_cast<uint16_t>(width);
    label->height = static_cast<uint16_t>(height);
    std::fill_n(label->Pixels(), pixels, TRANSPARENT_PIXEL);
    font.DrawText(0, font.m_nBaseline, name, colour.red, colour.green, colour.blue, ViewOf(label.get()));
    return label;
}

void MakeNameLabels()
{
    constexpr InterfaceColour COLOURS_OF_FONT{255, 0, 255};
    const CColourFont plain("data\\graphics\\16-bit\\fonts\\10ptveroutline.spr");
    const CColourFont highlighted("data\\graphics\\16-bit\\fonts\\10ptverhilite.spr");
    for (SoldierRecord& soldier : g_lpPlayerCharacter->Soldiers())
    {
        // Whoever has no sprite keeps the labels that the record already held.
        if (soldier.hSprite == -1)
            continue;
        // Whether a friend has selected his soldiers is his affair.
        const bool isFriends = soldier.SoldierKind == SOLDIER_ALLY;
        // All teams choose from the same people.
        const std::string name =
            isFriends && g_lpGameState->IsTeamGame() ? NameOfOwner(soldier) : soldier.ShortName;
        // The wider of both fonts, so that the width fits whichever label is shown: 40 and 44 give
        // 44.
        soldier.NameLabelWidth = std::max(plain.GetTextWidth(name), highlighted.GetTextWidth(name));
        const InterfaceColour& colour = isFriends ? ColourOf(soldier) : COLOURS_OF_FONT;
        soldier.NameLabel = DrawLabel(plain, name, colour);
        soldier.NameLabelHilite = DrawLabel(isFriends ? plain : highlighted, name, colour);
    }
}

const SpriteFrame* GetSoldierOverheadSprite(const SoldierRecord& soldier)
{
    return (soldier.Selected ? soldier.NameLabelHilite : soldier.NameLabel).get();
}
