/*
 * Serves small objects from one free list for each multiple of 8 bytes and passes other sizes on
 * to the arena. Blocks are given back only by the destructor, so no pooled object may be used
 * after the pool.
 */
#include "services/SmallObjectPool.h"

#include "services/Memory.h"

#include <new>

static constexpr size_t OBJECTS_PER_BLOCK = 32;

static bool IsPooled(size_t size)
{
    return size >= 5 && size <= 255;
}

CSmallObjectPool::~CSmallObjectPool()
{
    for (void* block : m_Blocks)
        MemFree(block);
}

void* CSmallObjectPool::Alloc(size_t size)
{
    if (!IsPooled(size))
        return MemAlloc(size);

    size = (size + 7) / 8 * 8;
    // A size of 20 becomes 24 and uses list 3.
    FreeObject*& head = m_FreeHeads[size / 8];
    if (!head)
    {
        auto* const block = static_cast<std::byte*>(MemAlloc(OBJECTS_PER_BLOCK * size));
        m_Blocks.push_back(block);
        // Linked from the last to the first, so that a new block is handed out in rising order of
        // address.
        for (size_t i = OBJECTS_PER_BLOCK; i-- > 0;)
            head = new (block + i * size) FreeObject{head};
    }
    FreeObject* const object = head;
    head = object->next;
    return object;
}

void CSmallObjectPool::Free(void* object, size_t size)
{
    if (!IsPooled(size))
    {
        MemFree(object);
        return;
    }
    // The size must be the one given to Alloc, since it alone chooses the list.
    FreeObject*& head = m_FreeHeads[(size + 7) / 8];
    head = new (object) FreeObject{head};
}
