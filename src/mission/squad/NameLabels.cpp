#include "mission/squad/NameLabels.h"

#include "display/Font.h"
#include "display/PixelFormat.h"
#include "mission/squad/PlayerCharacter.h"
#include "services/Memory.h"

#include <algorithm>

static FramePtr DrawLabel(const CFont& font, std::string_view name)
{
    const int width = font.GetTextWidth(name), height = font.m_nHeight;
    if (width <= 0 || height <= 0)
        return {};
    const size_t pixels = size_t(width) * height;
    FramePtr label(static_cast<SpriteFrame*>(MemAlloc(sizeof(SpriteFrame) + pixels * sizeof(uint16_t))));
    label->storedWidth = static_cast<uint16_t>(width);
    label->height = static_cast<uint16_t>(height);
    std::fill_n(label->Pixels(), pixels, TRANSPARENT_PIXEL);
    font.DrawText(0, font.m_nBaseline, name, 255, 0, 255, ViewOf(label.get())); // the font's own colours
    return label;
}

void MakeNameLabels()
{
    const CColourFont plain("data\\graphics\\16-bit\\fonts\\10ptveroutline.spr");
    const CColourFont highlighted("data\\graphics\\16-bit\\fonts\\10ptverhilite.spr");
    for (SoldierRecord& soldier : g_lpPlayerCharacter->Soldiers())
    {
        if (soldier.hSprite == -1)
            continue;
        soldier.NameLabelWidth =
            std::max(plain.GetTextWidth(soldier.ShortName), highlighted.GetTextWidth(soldier.ShortName));
        soldier.NameLabel = DrawLabel(plain, soldier.ShortName);
        soldier.NameLabelHilite = DrawLabel(highlighted, soldier.ShortName);
    }
}

const SpriteFrame* GetSoldierOverheadSprite(const SoldierRecord& soldier)
{
    return (soldier.Selected ? soldier.NameLabelHilite : soldier.NameLabel).get();
}
