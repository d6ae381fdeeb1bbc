#include "services/Memory.h"

#include "services/MemoryArena.h"
#include "services/Report.h"

// Never released: objects that end with the program may still give back their blocks.
static MemoryArena* g_pArena = nullptr;

bool MemInit(size_t size, int headers)
{
    if (g_pArena)
        return true;
    auto arena = std::make_unique<MemoryArena>();
    if (!arena->Init(size, headers))
        return false;
    g_pArena = arena.release();
    return true;
}

void* MemAlloc(size_t size)
{
    // Tools and tests need no start-up of their own.
    if (!g_pArena && !MemInit(MEMORY_ARENA_SIZE, MEMORY_ARENA_HEADERS))
        FatalStop("Not enough memory\n");
    return g_pArena->Alloc(size);
}

void MemFree(void* address)
{
    if (g_pArena)
        g_pArena->Free(address);
    else if (address)
        FatalStop("Unable to locate the memory block\n");
}
