/*
 * Switches on and ends the powers that a soldier uses on himself, and finds a cell for a shield.
 * UseSpeciality is a toggle: with a power active it just ends it, otherwise it checks skill and
 * freedom before he hides or changes his shape. EndSpecialityPower undoes the effect once he has
 * room to stand.
 */
#include "mission/squad/Specialities.h"

#include "map/ZoneMap.h"
#include "mission/squad/CommandedSoldiers.h"
#include "mission/squad/CreatureForms.h"
#include "mission/squad/Powers.h"
#include "render/Sprite.h"

void UseSpeciality(int soldier, int target)
{
    CPlayerCharacter& squad = *g_lpPlayerCharacter;
    constexpr int TURNS_A_POINT = 20;
    SoldierRecord& record = Soldiers()[soldier];
    if (record.ActivePower)
    {
        EndPower(soldier);
        return;
    }
    if (record.Skill < record.PowerBase || !IsFreeForPower(soldier))
        return;
    if (record.Speciality == SPECIALITY_HIDER)
    {
        record.ActivePower = 1;
        // A skill of 6 gives 120 turns.
        record.PowerTimer = record.PowerDuration = TURNS_A_POINT * record.Skill;
        g_lpSprite->Slot(record.hSprite).fadeLevel = MOST_FADED;
    }
    else if (record.Speciality == SPECIALITY_SHAPES && CanTakeShapeOf(target))
    {
        // Order, target and movement are cleared before the change begins.
        squad.CancelPendingOrder(soldier);
        squad.ClearTarget(soldier);
        squad.StopSoldier(soldier);
        StartTransmute(soldier, target);
    }
}

bool EndSpecialityPower(int soldier)
{
    SoldierRecord& record = Soldiers()[soldier];
    if (!g_lpPlayerCharacter->HasStandingRoom(soldier))
        return false;
    // All the skill that is left is spent, but only after the test for room, so a refused end
    // costs nothing.
    record.SpendSkill(record.Skill);
    if (record.Speciality == SPECIALITY_HIDER)
        g_lpSprite->Slot(record.hSprite).fadeLevel = 0;
    else if (record.Speciality == SPECIALITY_SHAPES)
        RevertTransform(soldier);
    return true;
}

CellPoint FindRoomForShield(int soldier, CellPoint place)
{
    const ZoneMap& map = *g_lpZoneMap;
    if (map.IsOccupied(place.x, place.y, place.z))
        g_lpPlayerCharacter->FindFreeNeighbourCell(place, soldier); // nobody is walled in
    // What bars a way already would be open when the shield has sunk.
    const bool isBarred = !CPlayerCharacter::CanStandAt(place) ||
                          map.grid.GetCellType(place.x, place.y, place.z) == CELL_CLOSED;
    return isBarred ? CellPoint{} : place;
}
