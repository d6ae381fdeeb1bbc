#pragma once

// Missions that go on in stages. Each is asked once a turn.
void DefendDevice();     // until its work is done
void EscortContact();    // somebody who is to come home with the squad, and the proof that he has found
void SendWaves();        // against a place of the squad's own
void DropSupplies();     // beside a flare
void AwaitSquadAtNest(); // it wakes when somebody comes near

// A player leads the contact, or has sent him home.
bool IsContactUnderWay();
// He is, or sits in the car, and they have the proof.
bool IsContactComing();
