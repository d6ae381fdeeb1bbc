// What creatures of all kinds have in common when they come to life.

#include "mission/creatures/CreatureClasses.h"
#include "mission/monsters/Monster.h"
#include "services/Random.h"
#include "services/Report.h"

// Makes the class objects of the creature types on demand and fills the records of creatures, for
// their first life and for later ones. InitialiseMonsters has to succeed for a type before
// CreateMonster accepts it. CreateMonster and RecreateMonsterModel both let the class object do
// its part and then call EnterPlay, which ties sprite and record together. TakeForm moves that tie
// to another sprite while the creature stays in play.
bool CMonster::InitialiseMonsters(int type)
{
    if (type < 0 || type >= MONSTER_TYPES)
    {
        ReportError(" Unknown Monster in InitialiseMonsters ");
        return false;
    }
    std::unique_ptr<CCreature>& made = m_lpClassObjects[type];
    // Made once and then kept. A class without its files is kept too and answers false at the next
    // call.
    if (!made)
        made = MakeCreatureClass(type);
    return made && made->HasFiles();
}

// Works before the class object exists as well: the body then comes from the constant table. The
// type must be a valid index, for it is not checked here.
const CreatureBody& CMonster::BodyOf(const MonsterRecord& creature) const
{
    const std::unique_ptr<CCreature>& made = m_lpClassObjects[creature.MonsterType];
    return made ? made->Table().body : CREATURE_BODIES[creature.MonsterType];
}

int CMonster::CreateMonster(int type, const NewCreature& creature)
{
    if (type < 0 || type >= MONSTER_TYPES || !m_lpClassObjects[type] || !m_lpClassObjects[type]->HasFiles())
    {
        ReportError(" Monster class has not been allocated for monster number %d ", type);
        return -1;
    }
    if (m_nNextFreeRecord >= MAX_MONSTERS)
        return -1;
    // Records are handed out in rising order. The number is taken before Create runs, and a
    // failure does not give it back.
    const int record = m_nNextFreeRecord++;
    // Type and footprint are written before Create, so that the class code finds them in the
    // record.
    m_Records[record].MonsterType = type;
    const Footprint& footprint = m_lpClassObjects[type]->Table().footprint;
    m_Records[record].FootprintWidth = footprint.width;
    m_Records[record].FootprintHeight = footprint.height;
    m_Records[record].ClearanceClass = footprint.clearance;
    if (!m_lpClassObjects[type]->Create(record, creature))
        return -1;
    EnterPlay(record, creature.behaviourMode);
    return record;
}

// Create or Revive must have set hSprite before, since it is used as an index here. InUse is set,
// but Alive is left to the caller or to ActivateGroup.
void CMonster::EnterPlay(int record, int behaviourMode)
{
    MonsterRecord& creature = m_Records[record];
    m_CreatureIds[creature.hSprite] = record;
    // Without this a creature that came back could not report its second death.
    m_DeathReported[record] = false;
    creature.InUse = 1;
    creature.BehaviourMode = behaviourMode;
    creature.Level = TruncatedLevel(g_lpSprite->GetPosition(creature.hSprite).z);
    creature.Heading = GameRand() % 360;
    g_lpSprite->Slot(creature.hSprite).owner = this;
    g_lpSprite->SetCoordinateSystem(creature.hSprite, WORLD_COORDINATES);
    g_lpSprite->SetAngles(creature.hSprite, static_cast<float>(creature.Heading), 0);
    g_lpSprite->SetVisible(creature.hSprite, 0);
}

// The old sprite is untied but not removed; it still belongs to the caller. Whoever aimed at the
// old sprite aims at the new one afterwards, because targets are kept as sprites and not as
// records.
void CMonster::TakeForm(int record, int sprite)
{
    MonsterRecord& creature = m_Records[record];
    const int old = std::exchange(creature.hSprite, sprite);
    m_CreatureIds[old] = -1;
    m_CreatureIds[sprite] = record;
    g_lpSprite->Slot(old).owner = nullptr;
    g_lpSprite->Slot(sprite).owner = this;
    for (MonsterRecord& other : m_Records)
        if (other.TargetCreature == old)
            other.TargetCreature = sprite;
}

bool CMonster::RecreateMonsterModel(int record, int point, int behaviourMode)
{
    const std::vector<DeploymentPoint>& points = g_lpZoneMap->deployment.points;
    const MonsterRecord& dead = m_Records[record];
    if (point < 0 || point >= std::ssize(points) || !m_lpClassObjects[dead.MonsterType])
        return false;
    // Point, class and standing room are checked before the record is touched, so these refusals
    // leave the dead creature as it was.
    WorldPoint at = CellCorner(points[point].Cell());
    if (!FindStandingCellNear(at, ClassOf(record).Table().footprint))
        return false;

    // Of the first life stays what it was and what it carried, and the body, which may still be falling. Only
    // one of each: they come back without end.
    g_lpSprite->RemoveSprite(dead.hOldBody);
    // Starts from the defaults, so target, route and wounds of the first life are gone unless
    // copied below. A field that has to outlast death must be added to this list.
    MonsterRecord revived;
    revived.hOldBody = dead.hSprite;
    revived.MonsterType = dead.MonsterType;
    revived.Variant = dead.Variant;
    revived.GroupId = dead.GroupId;
    revived.GroupBehaviour = dead.GroupBehaviour;
    revived.FootprintWidth = dead.FootprintWidth;
    revived.FootprintHeight = dead.FootprintHeight;
    revived.ClearanceClass = dead.ClearanceClass;
    revived.Weapon = dead.Weapon;
    revived.ModelParts = dead.ModelParts;
    revived.GunAttachment = dead.GunAttachment;
    revived.BaseGunModelKind = dead.BaseGunModelKind;
    revived.AltGunModelKind = dead.AltGunModelKind;
    revived.CarriesGrenades = dead.CarriesGrenades;
    // From here on the name dead refers to the new life, as it is the same record. Everything
    // needed from the old one must have been copied by now.
    m_Records[record] = std::move(revived);
    if (!ClassOf(record).Revive(record, at))
        return false;
    EnterPlay(record, behaviourMode);
    m_Records[record].Alive = 1;
    return true;
}
