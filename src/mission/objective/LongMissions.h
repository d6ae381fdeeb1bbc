#pragma once

#include "map/Geometry.h"

#include <optional>

// Missions that go on in stages. Each is asked once a turn.
void DefendDevice();     // until its work is done
void EscortContact();    // somebody who is to come home with the squad, and the proof that he has found
void SendWaves();        // against a place of the squad's own
void DropSupplies();     // beside a flare
void AwaitSquadAtNest(); // it wakes when somebody comes near

// A player leads the contact, he follows somebody, was sent to the car or sits in it, and they have the
// proof.
bool IsContactComing();
// Those in the car don't drive off as long as he is on any way at all.
bool IsContactAwaited();
// Then nobody has to send him there.
void LetContactGetIn();
bool HasContactFallen();
// On the map, from the moment on in which somebody has met him.
std::optional<CellPoint> FindContactOnMap();
