#pragma once

// Soldiers in the shape of a creature. The shape is an allied creature that waits outside the map until it is
// needed; while it stands in for a soldier, his own body waits there.

void PrepareForms();                 // for those who may need one in this zone
int FindForm(int type, int variant); // that nobody wears, or -1
void TakeInitiateForm(int soldier);
void LeaveCreatureForm(int soldier);

// --- The shape of somebody who was pointed at, by its sprite.
bool CanTakeShapeOf(int sprite);
void StartTransmute(int soldier, int creature);
void OnTakeCreatureForm(int sprite);
void RevertTransform(int soldier);
void WatchRevertingForm(int soldier);
void OnReleasedByCreature(int sprite);
