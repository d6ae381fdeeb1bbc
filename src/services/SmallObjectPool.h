#pragma once

#include <array>
#include <cstddef>
#include <vector>

// Hands out many small records of the arena without a block for each. Objects of 5 to 255 bytes, rounded up
// to multiples of 8, come 32 to a block; what is freed is the next object of its size to be handed out.
class CSmallObjectPool
{
public:
    CSmallObjectPool() = default;
    ~CSmallObjectPool();
    CSmallObjectPool(const CSmallObjectPool&) = delete;
    CSmallObjectPool& operator=(const CSmallObjectPool&) = delete;

    void* Alloc(size_t size);
    void Free(void* object, size_t size);

private:
    struct FreeObject
    {
        FreeObject* next;
    };
    std::array<FreeObject*, 256 / 8 + 1> m_FreeHeads{};
    std::vector<void*> m_Blocks;
};
