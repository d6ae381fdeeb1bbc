// Every plan looks the same from each of its bases. So must every slot: whatever stands in one stands there
// again mirrored at both diagonals, or, where only two teams look at it, as the other one sees it.

#include "places/TeamGrounds.h"
#include "HouseParts.h"
#include "YardGoods.h"
#include "places/MapNames.h"
#include "places/TrainingGround.h"

#include <algorithm>
#include <deque>
#include <iterator>
#include <string>

namespace
{

// One plan is for all games with so many teams. What they fight for is at * or, between three, at %; where
// there are several posts, those at + are the others.
struct Ground
{
    int number;
    int teams;
    std::array<const char*, PLAN_ROWS> slots;
};
// A row is one step of y and a letter one step of x. Apart from the marks that LetterOf replaces,
// a letter without a design in DesignTeamGround, such as '#', leaves its slot empty there.
constexpr Ground GROUNDS[] = {
    {3, 2,
        {
            "   ##       ",
            "  ####      ",
            " ##SO##     ",
            "##SASO##    ",
            "##OSWSO##   ",
            " ##OS*SO##  ",
            "  ##OSWSO## ",
            "   ##OSDS###",
            "    ##OS### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {4, 2,
        {
            "   ##       ",
            "  ####      ",
            " ######     ",
            "########    ",
            "##SttOtt#   ",
            " #U__*__V#  ",
            "  #ggOggS## ",
            "   #########",
            "    ####### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {5, 2,
        {
            "   ##       ",
            "  ####      ",
            " ######     ",
            "###SSOk#    ",
            "###S&jOO#   ",
            " ##OiWSW##  ",
            "  #hOSO#### ",
            "   #OW######",
            "    ####### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {3, 3,
        {
            "   ##       ",
            "  ####      ",
            " ##SO##     ",
            "##SNWS##    ",
            "##OWS+SF#   ",
            " ##S+%WS##  ",
            "  ##SWOSO## ",
            "   #GSSWO###",
            "    ##OO### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {4, 3,
        {
            "   ##       ",
            "  ####      ",
            " ##SO##     ",
            "##SNEO##    ",
            "##OES+SF#   ",
            " ##O+%ES##  ",
            "  ##SESOO## ",
            "   #GSOSO###",
            "    ##OO### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {3, 4,
        {
            "   ##       ",
            "  ####      ",
            " ##WOJ#     ",
            "##WSWOO#    ",
            "##OW+SWO#   ",
            " #HOS*SOK#  ",
            "  #OWS+WO## ",
            "   #OOWSW###",
            "    #LOW### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
    {4, 4,
        {
            "   ##       ",
            "  ####      ",
            " ##OOJ#     ",
            "##OSW!W#    ",
            "##OW+!EW#   ",
            " #H__*__K#  ",
            "  #WE!+WO## ",
            "   #W!WSO###",
            "    #LOO### ",
            "     #####  ",
            "      ###   ",
            "       #    ",
        }},
};

// One plan serves games for a flag, one post or several. At 0 posts '*' becomes 'Z', '%' 'Y' and
// '+' a plain yard 'S'. At 1 they become 'P', 'Q' and 'S'. From 2 on, '*' and '+' are both 'P'
// while '%' turns into 'S'. How many posts there are then depends on the marks in the plan, not on
// the number in the game.
char LetterOf(char mark, const GarrisonGame& game)
{
    const bool isForPosts = game.posts > 0;
    switch (mark)
    {
    case '*':
        return isForPosts ? 'P' : 'Z';
    case '&': // upon the ramp
        return isForPosts ? 'p' : 'z';
    case '%':
        return !isForPosts ? 'Y' : game.posts == 1 ? 'Q' : 'S';
    case '+':
        return game.posts > 1 ? 'P' : 'S';
    default:
        return mark;
    }
}

// Plans point at texts that last as long as the program.
const char* Keep(std::string text)
{
    // A deque leaves its strings in place when one is added at the end. A vector would move them,
    // and a short text may lie inside the string itself, so pointers given out before would
    // dangle. Each call of TeamGrounds adds its texts again.
    static std::deque<std::string> TEXTS;
    return TEXTS.emplace_back(std::move(text)).c_str();
}

constexpr Material YELLOW = {{206, 166, 48}, Grain::Plain};

constexpr int LAST = BlockModel::SIZE - 1;

// Lays the given row along x, its image at the diagonal along y, and both again turned half round.
// AddSandbags gets the low end of a row, so a turned one starts LENGTH - 1 cells earlier. If LAST
// is 9, {3, 1} gives (3, 1) and (4, 8) along x, (1, 3) and (8, 4) along y.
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

// Calls add for the cell, its images at both diagonals and the cell opposite. If LAST is 9, {2, 4}
// gives (2, 4), (5, 7), (4, 2) and (7, 5).
template <class Add> void AddAll(Cell cell, const Add& add)
{
    add(cell);
    add(Cell{LAST - cell.y, LAST - cell.x});
    // Such a cell is its own image at this diagonal, and the two calls below would only repeat
    // those above: {2, 2} gives (2, 2) and (7, 7).
    if (cell.x == cell.y)
        return;
    add(Cell{cell.y, cell.x});
    add(Cell{LAST - cell.x, LAST - cell.y});
}

// The two cells are images of each other at one diagonal, and each lies on the other one, so they
// favour no side.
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

constexpr float END = Cells(BlockModel::SIZE);
constexpr Colour PAINTS[] = {{160, 96, 74}, {106, 126, 136}, {190, 176, 138}, {126, 138, 104}};

// Somebody has left his cars there. They burst.
BlockModel DesignStreet(bool alongX)
{
    BlockModel model;
    AddYard(model);
    AddPaintedRoad(model, alongX ? ROAD_X : ROAD_Y);
    for (const Cell cell : {Cell{1, 2}, {5, 6}})
        AddCar(model, alongX ? cell : Cell{cell.y, cell.x}, alongX ? ROAD_LEFT : ROAD_UP);
    AddCreaturePoints(model);
    return model;
}

// A block of a street that goes on behind it, with a way through. The other side of the street has the same
// turned round.
BlockModel DesignBlock(bool isTurned)
{
    constexpr float HIGH = 60, FRONT = 6;
    // Turned round, each bound is measured from the opposite edge. In cells, 0 to 7 along x
    // becomes 3 to 10 and 3 to 9 along y becomes 1 to 7, less 6 units at each end. Tyres at {8, 1}
    // go to {1, 8} likewise.
    const float near = isTurned ? Cells(3) + 6 : 6, far = isTurned ? END - 6 : Cells(7) - 6;
    const float back = isTurned ? Cells(1) + 6 : Cells(3) + 6, front = isTurned ? Cells(7) - 6 : Cells(9) - 6;
    BlockModel model;
    AddYard(model);
    // The body stops FRONT units short because AddFront's boards reach back from their plane by
    // BOARD, which is 6 as well. If one changes, so must the other, or there is a gap or an
    // overlap.
    model.AddBox({near, back, GROUND_TOP}, {far - FRONT, front - FRONT, GROUND_TOP + HIGH},
        {{118, 112, 100}, Grain::Planks});
    const Colour& paint = PAINTS[isTurned ? 1 : 0];
    AddFront(model, false, front, near, far, HIGH, paint);
    AddFront(model, true, far, back, front, HIGH, paint);
    AddTyres(model, isTurned ? Cell{1, 8} : Cell{8, 1}, 3);
    AddDrums(model, isTurned ? Cell{5, 9} : Cell{4, 0});
    AddCreaturePoints(model);
    return model;
}

// One can go in on every side, and look over the boards.
BlockModel DesignBoardHouse()
{
    // The way in runs from GAP to GAP + 64, over cells 4 and 5. That is the middle of a side, so
    // it stays in place when the house is mirrored.
    constexpr float NEAR = Cells(1) + 10, FAR = Cells(9) - 10, GAP = Cells(4), HIGH = 44;
    BlockModel model;
    AddYard(model);
    model.AddBox({NEAR, NEAR, Levels(1)}, {FAR, FAR, GROUND_TOP}, PLYWOOD);
    for (const bool towardsX : {true, false})
        for (const float plane : {NEAR + 6, FAR})
        {
            // AddFront builds back from its plane. With NEAR + 6 the near boards fill NEAR to NEAR
            // + 6, as the far ones fill FAR - 6 to FAR.
            AddFront(model, towardsX, plane, NEAR, GAP, HIGH, PAINTS[2]);
            AddFront(model, towardsX, plane, GAP + 64, FAR, HIGH, PAINTS[2]);
        }
    AddAll({2, 2}, [&](Cell cell) { AddBin(model, cell); });
    AddCreaturePoints(model);
    return model;
}

constexpr int RAMP = 4; // levels

// The way up to the ramp, towards -y or -x.
BlockModel DesignRampStairs(bool towardsX)
{
    BlockModel model;
    AddYard(model);
    // Four lines side by side make one broad flight. In the plan 'j' lies at +x of the ramp and
    // climbs towards -x, 'i' lies at +y of it and climbs towards -y.
    for (int line = 4; line <= 7; line++)
        AddStairs(model, line, RAMP / 2, GROUND, Look::CONCRETE, RAMP / 2, towardsX);
    AddSandbags(model, towardsX ? Cell{6, 4} : Cell{4, 6}, !towardsX);
    AddCreaturePoints(model);
    return model;
}

struct Base
{
    char letter;
    // Counts the teams of one plan from 0. Bases that never meet in a plan may share a number, as
    // A, N, H, U and h do.
    int order;
    Cell start; // away from the others, and nobody is a step nearer to the middle of the map
};
constexpr Base BASES[] = {{'A', 0, {0, 0}}, {'D', 1, {7, 7}}, {'N', 0, {1, 1}}, {'F', 1, {7, 1}},
    {'G', 2, {1, 7}}, {'H', 0, {0, 4}}, {'J', 1, {4, 0}}, {'K', 2, {7, 4}}, {'L', 3, {4, 7}},
    {'U', 0, {0, 3}}, {'V', 1, {7, 5}}, {'h', 0, {0, 8}}, {'k', 1, {8, 0}}};

BlockModel DesignTeamBase(const Base& base)
{
    constexpr int FLAG = 64, START = 72;
    BlockModel model;
    AddYard(model);
    AddAll({3, 3}, [&](Cell cell) { AddTyres(model, cell, 3); });
    AddAll({3, 6}, [&](Cell cell) { AddTyres(model, cell, 3); });
    // Flags get 64, 66, 68 and 70, starts 72 to 75, and the central flag of DesignPrize is 76. An
    // order of 4 would give a flag the first start's 72 and a start the central flag's 76, so four
    // teams are the limit.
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
        // Squares one upon another, all within the thickness of the ground. The widest has to come
        // first, since a later box replaces what it covers: a yellow rim of 5 units remains, then
        // a dark one of 5, then metal.
        const auto paint = [&](float rim, const Material& material)
        {
            model.AddBox({Cells(cell.x) + rim, Cells(cell.y) + rim, Levels(1)},
                {Cells(cell.x + 1) - rim, Cells(cell.y + 1) - rim, GROUND_TOP}, material);
        };
        paint(0, YELLOW);
        paint(5, Look::DARK_METAL);
        paint(10, Look::METAL);
        AddPlate(model, cell.x, cell.y, GROUND - 1, PLATE, 1);
    }
    return model;
}

// High enough to shoot from.
BlockModel DesignRamp(Prize prize)
{
    BlockModel model = DesignPrize(prize, {4, 4});
    for (const float rim : {0.0f, END - 6})
    {
        model.AddBox({rim, 0, Levels(1)}, {rim + 6, END, GROUND_TOP}, YELLOW);
        model.AddBox({0, rim, Levels(1)}, {END, rim + 6, GROUND_TOP}, YELLOW);
    }
    // Lifts all that has been added so far, the yellow rim too. The concrete has to come after
    // this, or it would go up as well and leave nothing under the yard.
    model.Move(0, 0, RAMP);
    model.AddBox({0, 0, 0}, {END, END, Levels(RAMP)}, Look::CONCRETE);
    return model;
}

} // namespace

std::vector<Plan> TeamGrounds()
{
    std::vector<Plan> plans;
    for (const GarrisonGround& named : GARRISON_GROUNDS)
        for (const GarrisonGame& game : GARRISON_GAMES)
            for (const Ground& ground : GROUNDS)
            {
                // The game has to be for as many teams as the ground, and the plan for the same
                // number and teams. A named ground without an entry in GROUNDS adds nothing.
                if (ground.number != named.number || ground.teams != named.teams || game.teams != named.teams)
                    continue;
                Plan plan{Keep(named.MapOf(game)), named.name, ground.slots};
                // These rows are the plan's own copy of the pointers, so changing them leaves
                // GROUNDS and its marks as they are for the next game.
                for (const char*& row : plan.slots)
                {
                    std::string letters = row;
                    for (char& letter : letters)
                        letter = LetterOf(letter, game);
                    row = Keep(std::move(letters));
                }
                plans.push_back(plan);
            }
    return plans;
}

SlotDesign DesignTeamGround(char letter)
{
    // Three teams cannot stand in a square: what they fight for is nearer to the one in the corner.
    constexpr Cell MIDDLE{4, 4}, BETWEEN_THREE{1, 1};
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
    case 'z':
        return {{DesignRamp(Prize::Flag)}, {}};
    case 'p':
        return {{DesignRamp(Prize::Post)}, {}};
    case 'i':
    case 'j':
        return {{DesignRampStairs(letter == 'j')}, {}};
    case '_':
    case '!':
        return {{DesignStreet(letter == '_')}, {}};
    case 't':
    case 'g':
        return {{DesignBlock(letter == 'g')}, {}};
    case 'E':
        return {{DesignBoardHouse()}, {}};
    default:
        // A letter that no base has gives the end of BASES, which must not be read, hence the test
        // before the base is used.
        const auto* const base = std::ranges::find(BASES, letter, &Base::letter);
        return base == std::end(BASES) ? SlotDesign{} : SlotDesign{{DesignTeamBase(*base)}, {}};
    }
}
