/*
 * Holds the constant shapes from which MakeBody builds its giants: meshes, skins, scale and
 * offsets. The header declares them extern, which gives these constexpr definitions external
 * linkage; without that include they would stay private to this file.
 */
#include "mission/creatures/GiantModels.h"

namespace
{

constexpr float HALF_CELL = CELL_SIZE / 2.0F;

// Towers are drawn before the walls behind them, and only their feet are hidden by the floor.
constexpr int FAR_BACK = -20;

} // namespace

// A part's index is added to the animation number, so the parts must keep this order. The level of
// behind is left out because isOnFloor takes it from the point.
constexpr std::array<GiantModel, 3> MATRIARCH_MODELS = {{
    {.parts = {{{"multisection/matriarch/head", "head", 256, 256},
         {"multisection/matriarch/body", "body", 256, 256}, {"multisection/matriarch/larm", "arm", 256, 256},
         {"multisection/matriarch/rarm", "arm", 256, 256}}},
        .scale = 9.5F,
        .place = {-64, CELL_SIZE, -92},
        .behind = {1, 2},
        .isOnFloor = true},
    {.parts = {{{"multisection/matriarch2/head", "head", 512, 256},
         {"multisection/matriarch2/body", "body", 512, 256},
         {"multisection/matriarch2/larm", "arm", 512, 256},
         {"multisection/matriarch2/rarm", "arm", 512, 256}}},
        .scale = 2.5F,
        .place = {-CELL_SIZE, CELL_SIZE, -80},
        .step = {0, 0, 40},
        .behind = {1, 2},
        .isOnFloor = true},
    {.parts = {{{"multisection/matriarch3/head", "head", 512, 256},
         {"multisection/matriarch3/body", "body", 512, 512},
         {"multisection/matriarch3/larm", "arm", 512, 256},
         {"multisection/matriarch3/rarm", "arm", 512, 256}}},
        .scale = 1.8F,
        .place = {0, CELL_SIZE + HALF_CELL, 0},
        .behind = {2, 2},
        .isOnFloor = true},
}};

constexpr GiantModel TETRARCH_MODEL{
    .parts = {{{"multisection/tetrarch/stalk", "stalk", 256, 256},
        {"multisection/tetrarch/body", "body", 512, 512}, {"multisection/tetrarch/larm", "arm", 256, 256},
        {"multisection/tetrarch/rarm", "arm", 256, 256}}},
    .scale = 2.6F,
    .place = {CELL_SIZE + HALF_CELL, CELL_SIZE + HALF_CELL, -3 * LEVEL_HEIGHT},
    .behind = {1 + FAR_BACK, 1 + FAR_BACK, 1}};

// One part is enough, since the first empty entry ends the loop in MakeBody. The step takes it
// from CELL_SIZE + 24 to CELL_SIZE + 16 on both axes.
constexpr GiantModel MIND_MODEL{.parts = {{{"broodmind", "mind", 512, 512}}},
    .scale = 9,
    .place = {CELL_SIZE + 24, CELL_SIZE + 24, 0},
    .step = {-8, -8, 0},
    .behind = {1 + FAR_BACK, 1 + FAR_BACK, 7}};
