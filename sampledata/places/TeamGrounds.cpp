// Every plan looks the same from each of its bases. So must every slot: whatever stands in one stands there
// again mirrored at both diagonals.

#include "places/TeamGrounds.h"
#include "YardGoods.h"
#include "places/TrainingGround.h"

#include <algorithm>
#include <iterator>

namespace
{

// The bases are A and D, for three teams A, F and G, for four H, J, K and L.
constexpr Plan PLANS[] = {
    {"catchflag/flagf1t2 catchflag/flagf2t2", "Two flags",
        {
            "   ##       ",
            "  ####      ",
            " ##SO##     ",
            "##SASO##    ",
            "##OSWSO##   ",
            " ##OSZSO##  ",
            "  ##OSWSO## ",
            "   ##OSDS###",
            "    ##OS### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"catchflag/flagf1t3 catchflag/flagf2t3", "Three flags",
        {
            "   ##       ",
            "  ####      ",
            " ##SO##     ",
            "##SAOS##    ",
            "##OOWOSF#   ",
            " ##SOYWS##  ",
            "  ##SWOSO## ",
            "   #GSSWO###",
            "    ##OO### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"catchflag/flagf1t4", "Four flags",
        {
            "   ##       ",
            "  ####      ",
            " ##WOJ#     ",
            "##WSOSO#    ",
            "##OOSWSO#   ",
            " #HSWZWSK#  ",
            "  #OSWSOO## ",
            "   #OSOSW###",
            "    #LOW### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"holdposition/holdpost1t2", "A post between two teams",
        {
            "   ##       ",
            "  ####      ",
            " ##SO##     ",
            "##SASO##    ",
            "##OSWSO##   ",
            " ##OSPSO##  ",
            "  ##OSWSO## ",
            "   ##OSDS###",
            "    ##OS### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"holdposition/holdpost1t3", "A post between three teams",
        {
            "   ##       ",
            "  ####      ",
            " ##SO##     ",
            "##SAOS##    ",
            "##OOWOSF#   ",
            " ##SOQWS##  ",
            "  ##SWOSO## ",
            "   #GSSWO###",
            "    ##OO### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"holdposition/holdpost2t3", "Two posts",
        {
            "   ##       ",
            "  ####      ",
            " ##SO##     ",
            "##SAOS##    ",
            "##OOWPSF#   ",
            " ##SPOWS##  ",
            "  ##SWOSO## ",
            "   #GSSWO###",
            "    ##OO### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"holdposition/holdpost1t4", "A post between four teams",
        {
            "   ##       ",
            "  ####      ",
            " ##WOJ#     ",
            "##WSOSO#    ",
            "##OOSWSO#   ",
            " #HSWPWSK#  ",
            "  #OSWSOO## ",
            "   #OSOSW###",
            "    #LOW### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {"holdposition/holdpost3t4", "Three posts",
        {
            "   ##       ",
            "  ####      ",
            " ##WOJ#     ",
            "##WSOSO#    ",
            "##OOPWSO#   ",
            " #HSWPWSK#  ",
            "  #OSWPOO## ",
            "   #OSOSW###",
            "    #LOW### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
};

constexpr int LAST = BlockModel::SIZE - 1;

void AddAllSandbags(BlockModel& model, Cell cell)
{
    constexpr int LENGTH = 3;
    for (const bool alongX : {true, false})
    {
        const Cell near = alongX ? cell : Cell{cell.y, cell.x};
        AddSandbags(model, near, alongX);
        const int across = alongX ? LENGTH - 1 : 0;
        AddSandbags(model, {LAST - near.x - across, LAST - near.y - (LENGTH - 1 - across)}, alongX);
    }
}

template <class Add> void AddAll(Cell cell, const Add& add)
{
    add(cell);
    add(Cell{LAST - cell.y, LAST - cell.x});
    if (cell.x == cell.y)
        return;
    add(Cell{cell.y, cell.x});
    add(Cell{LAST - cell.x, LAST - cell.y});
}

void AddCreaturePoints(BlockModel& model)
{
    AddPoint(model, 4, 5, GROUND, POINT_BROOD);
    AddPoint(model, 5, 4, GROUND, POINT_BROOD);
}

// Sandbags to kneel behind, towards every base.
BlockModel DesignOpenYard()
{
    BlockModel model;
    AddYard(model);
    AddAllSandbags(model, {3, 1});
    AddStreetLamp(model, {0, 0}, 1, 0);
    AddStreetLamp(model, {LAST, LAST}, -1, 0);
    AddCreaturePoints(model);
    return model;
}

BlockModel DesignStoreYard()
{
    BlockModel model;
    AddYard(model);
    AddAll({2, 4}, [&](Cell cell) { AddDrums(model, cell); });
    AddAll({1, 7}, [&](Cell cell) { AddTyres(model, cell, 3); });
    AddAll({2, 2}, [&](Cell cell) { AddBin(model, cell); });
    AddCreaturePoints(model);
    return model;
}

// Nobody sees or goes through it: it makes two ways of one.
BlockModel DesignStore()
{
    constexpr Material WALL = {{116, 122, 112}, Grain::Panels};
    constexpr float NEAR = Cells(2) + 4, FAR = Cells(8) - 4, ROOF = GROUND_TOP + 60;
    BlockModel model;
    AddYard(model);
    model.AddBox({NEAR, NEAR, GROUND_TOP}, {FAR, FAR, ROOF}, WALL);
    model.AddBox({NEAR - 3, NEAR - 3, ROOF}, {FAR + 3, FAR + 3, ROOF + 4}, Look::DARK_METAL);
    for (const float bay : {Cells(3), Cells(5)})
    {
        model.AddBox(
            {bay + 6, FAR, GROUND_TOP}, {bay + 58, FAR + 2, GROUND_TOP + 42}, {{74, 96, 92}, Grain::Shutter});
        model.AddBox(
            {FAR, bay + 6, GROUND_TOP}, {FAR + 2, bay + 58, GROUND_TOP + 42}, {{74, 96, 92}, Grain::Shutter});
    }
    return model;
}

struct Base
{
    char letter;
    int order;
    Cell start; // away from the others, and nobody is a step nearer to the middle of the map
};
constexpr Base BASES[] = {{'A', 0, {0, 0}}, {'D', 1, {7, 7}}, {'F', 1, {6, 2}}, {'G', 2, {2, 6}},
    {'H', 0, {0, 4}}, {'J', 1, {4, 0}}, {'K', 2, {7, 4}}, {'L', 3, {4, 7}}};

BlockModel DesignTeamBase(const Base& base)
{
    constexpr int FLAG = 64, START = 72;
    BlockModel model;
    AddYard(model);
    AddAll({3, 3}, [&](Cell cell) { AddTyres(model, cell, 3); });
    AddAll({3, 6}, [&](Cell cell) { AddTyres(model, cell, 3); });
    AddPoint(model, 4, 4, GROUND, FLAG + 2 * base.order);
    AddPoint(model, base.start.x, base.start.y, GROUND, START + base.order);
    return model;
}

enum class Prize
{
    Flag,
    Post,
};
BlockModel DesignPrize(Prize prize, Cell cell)
{
    constexpr int CENTRAL_FLAG = 76, PLATE = 805;
    BlockModel model;
    AddYard(model);
    AddAllSandbags(model, {6, 0});
    AddStreetLamp(model, {0, 0}, 1, 0);
    AddStreetLamp(model, {LAST, LAST}, -1, 0);
    if (prize == Prize::Flag)
        AddPoint(model, cell.x, cell.y, GROUND, CENTRAL_FLAG);
    else
    {
        const auto paint = [&](float rim, const Material& material)
        {
            model.AddBox({Cells(cell.x) + rim, Cells(cell.y) + rim, Levels(1)},
                {Cells(cell.x + 1) - rim, Cells(cell.y + 1) - rim, GROUND_TOP}, material);
        };
        paint(0, {{206, 166, 48}, Grain::Plain});
        paint(5, Look::DARK_METAL);
        paint(10, Look::METAL);
        AddPlate(model, cell.x, cell.y, GROUND - 1, PLATE, 1);
    }
    return model;
}

} // namespace

std::span<const Plan> TeamGrounds()
{
    return PLANS;
}

SlotDesign DesignTeamGround(char letter)
{
    // Three teams cannot stand in a square: what they fight for is nearer to the one in the corner.
    constexpr Cell MIDDLE{4, 4}, BETWEEN_THREE{2, 2};
    switch (letter)
    {
    case 'S':
        return {{DesignOpenYard()}, {}};
    case 'O':
        return {{DesignStoreYard()}, {}};
    case 'W':
        return {{DesignStore()}, {}};
    case 'Z':
        return {{DesignPrize(Prize::Flag, MIDDLE)}, {}};
    case 'Y':
        return {{DesignPrize(Prize::Flag, BETWEEN_THREE)}, {}};
    case 'P':
        return {{DesignPrize(Prize::Post, MIDDLE)}, {}};
    case 'Q':
        return {{DesignPrize(Prize::Post, BETWEEN_THREE)}, {}};
    default:
        const auto* const base = std::ranges::find(BASES, letter, &Base::letter);
        return base == std::end(BASES) ? SlotDesign{} : SlotDesign{{DesignTeamBase(*base)}, {}};
    }
}
