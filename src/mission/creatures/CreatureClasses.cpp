/*
 * Two lookups by monster type: a constant table of body measurements, and a factory that makes the
 * object which runs creatures of that type. The table is read by position, so its rows have to
 * follow the order of the type numbers; the factory names its types, and the order of its cases is
 * free. A creature class fetches its own row when it builds its table, as CFaithful does with
 * CREATURE_BODIES[MONSTER_FAITHFUL].
 */
#include "mission/creatures/CreatureClasses.h"

#include "mission/creatures/Civilian.h"
#include "mission/creatures/Faithful.h"
#include "mission/creatures/Initiate.h"
#include "mission/creatures/Kindred.h"
#include "mission/creatures/Matriarch.h"
#include "mission/creatures/Mind.h"
#include "mission/creatures/Satyr.h"
#include "mission/creatures/Spawn.h"
#include "mission/creatures/Tetrarch.h"
#include "mission/creatures/Titan.h"

// A field left out of a row takes its default from CreatureBody. The compiler rejects a row too
// many, but fills up a missing one with defaults, so a new type in the middle needs its row at the
// same place. The extern declaration in the header is what lets other files link to this constexpr
// array.
constexpr std::array<CreatureBody, MONSTER_TYPES> CREATURE_BODIES = {{
    {.aimHeight = 64}, // Faithful
    {.aimHeight = 64}, // Initiate
    {.size = 3,
        .height = 48,
        .aimHeight = 64,
        .depth = 64,
        .offset = 32,
        .pictureOffset = 32,
        .isAboveThings = true},      // Kindred
    {.height = 48, .aimHeight = 64}, // Satyr
    {.size = 4,
        .height = 64,
        .aimHeight = 64,
        .depth = 96,
        .offset = 32,
        .pictureOffset = 48,
        .isAboveThings = true},                                                                 // Spawn
    {.size = 4, .height = 255, .aimHeight = 160, .depth = 160, .raised = 32, .isHuge = true},   // Tetrarch
    {.size = 3, .height = 64, .aimHeight = 70, .depth = 64, .offset = 32, .pictureOffset = 32}, // Titan
    {.size = 5,
        .before = 2,
        .height = 255,
        .aimHeight = 160,
        .depth = 256,
        .raised = 32,
        .isHuge = true},                     // Matriarch
    {.size = 5, .before = 2, .height = 255}, // Mind
    {},                                      // Civilian
}};

// Each call makes a new object, which the caller owns.
std::unique_ptr<CCreature> MakeCreatureClass(int type)
{
    switch (type)
    {
    case MONSTER_INITIATE:
        return std::make_unique<CInitiate>();
    case MONSTER_KINDRED:
        return std::make_unique<CKindred>();
    case MONSTER_SATYR:
        return std::make_unique<CSatyr>();
    case MONSTER_SPAWN:
        return std::make_unique<CSpawn>();
    case MONSTER_TITAN:
        return std::make_unique<CTitan>();
    case MONSTER_FAITHFUL:
        return std::make_unique<CFaithful>();
    case MONSTER_TETRARCH:
        return std::make_unique<CTetrarch>();
    case MONSTER_MATRIARCH:
        return std::make_unique<CMatriarch>();
    case MONSTER_MIND:
        return std::make_unique<CMind>();
    case MONSTER_CIVILIAN:
        return std::make_unique<CCivilian>();
    default:
        return nullptr;
    }
}
