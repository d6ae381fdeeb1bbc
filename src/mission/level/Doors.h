#pragma once

#include "services/StateHash.h"

class ByteReader;
class ByteWriter;

// Doors, and what opens, hatches or works like them: eggs, generators, machines.
class CDoors
{
public:
    void Update();
    // Of a zone that the squad leaves or comes back to.
    void Save(ByteWriter& out) const;
    void Restore(ByteReader& in);
    void Hash(StateHash& hash) const;
};

extern CDoors* g_lpDoors;
