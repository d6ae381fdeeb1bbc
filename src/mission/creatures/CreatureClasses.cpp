#include "mission/creatures/CreatureClasses.h"

#include "mission/creatures/Civilian.h"
#include "mission/creatures/Faithful.h"

std::unique_ptr<CCreature> MakeCreatureClass(int type)
{
    switch (type)
    {
    case MONSTER_FAITHFUL:
    case MONSTER_INITIATE:
    case MONSTER_KINDRED:
    case MONSTER_SATYR:
    case MONSTER_SPAWN:
    case MONSTER_TETRARCH:
    case MONSTER_TITAN:
    case MONSTER_MATRIARCH:
    case MONSTER_MIND:
        return std::make_unique<CFaithful>();
    case MONSTER_CIVILIAN:
        return std::make_unique<CCivilian>();
    default:
        return nullptr;
    }
}
