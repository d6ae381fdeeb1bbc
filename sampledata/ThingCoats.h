/*
 * Names the coats, each a colour with a finish, that solid models are painted with, so that steel
 * on a flag's pole and on an emblem's mast is the same steel. They are constants and can be used
 * in other constant tables.
 */
#pragma once

#include "SolidModel.h"

constexpr Coat STEEL = {{126, 136, 146}, Finish::Metal};
constexpr Coat DARK_STEEL = {{66, 74, 84}, Finish::Metal};
constexpr Coat BRASS = {{204, 156, 78}, Finish::Metal};
constexpr Coat COPPER = {{186, 104, 70}, Finish::Metal};
constexpr Coat GOLD = {{244, 196, 72}, Finish::Metal};
constexpr Coat OLIVE = {{112, 128, 82}, Finish::Paint};
constexpr Coat RED = {{196, 62, 48}, Finish::Paint};
constexpr Coat BLUE = {{74, 112, 146}, Finish::Paint};
constexpr Coat CREAM = {{214, 206, 182}, Finish::Paint};
constexpr Coat BOARDS = {{156, 112, 68}, Finish::Wood};
constexpr Coat RUBBER = {{38, 38, 42}, Finish::Plain};
constexpr Coat STONE = {{142, 132, 116}, Finish::Stone};
constexpr Coat PAPER = {{228, 222, 202}, Finish::Plain};
constexpr Coat WARNING = {{232, 184, 44}, Finish::Stripes};
constexpr Coat FLESH = {{84, 116, 62}, Finish::Flesh};
constexpr Coat DARK_FLESH = {{50, 70, 46}, Finish::Flesh};
constexpr Coat PALE_FLESH = {{168, 176, 122}, Finish::Flesh};
constexpr Coat BONE = {{206, 198, 158}, Finish::Stone};
constexpr Coat GREEN_GLOW = {{150, 236, 96}, Finish::Glow};
constexpr Coat AMBER_GLOW = {{255, 196, 84}, Finish::Glow};
constexpr Coat RED_GLOW = {{255, 84, 60}, Finish::Glow};

/* Returns a copy with its light replaced, not added to, so the named coat stays as it is for its
   other uses. */
constexpr Coat Shining(const Coat& coat, float light)
{
    return {coat.colour, coat.finish, light};
}
