#pragma once

#include "map/Geometry.h"

#include <optional>

// Missions that go on in stages. Each is asked once a turn.
void DefendDevice();     // until its work is done
void EscortContact();    // somebody who is to come home with the squad, and the proof that he has found
void SendWaves();        // against a place of the squad's own
void DropSupplies();     // beside a flare
void AwaitSquadAtNest(); // it wakes when somebody comes near

// A player leads the contact, or he follows somebody, or he is on his way to wherever he was sent.
bool IsContactUnderWay();
// Once the others sit in the car nobody has to send him there.
void LetContactGetIn();
// He is, or sits in the car, and they have the proof.
bool IsContactComing();
// On the map, from the moment on in which somebody has met him.
std::optional<CellPoint> FindContactOnMap();
