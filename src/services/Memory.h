#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <new>
#include <type_traits>
#include <utility>

// The managed arena: one region from which program-wide objects, screens, file images, pictures, meshes and
// grids are taken. Blocks are zeroed, so that a forgotten field is equal on every machine. The main thread
// alone uses it. Running out ends the program; no caller ever sees a null block.
constexpr size_t MEMORY_ARENA_SIZE = 256u << 20;
constexpr int MEMORY_ARENA_HEADERS = 32768;

bool MemInit(size_t size, int headers);
void* MemAlloc(size_t size);
void MemFree(void* address);

// Owns one object of the arena.
struct ArenaDelete
{
    template <class T> void operator()(T* object) const
    {
        if constexpr (!std::is_trivially_destructible_v<T>)
            object->~T();
        // A derived object may start elsewhere than its base; only classes that share the address are owned.
        MemFree(const_cast<std::remove_cv_t<T>*>(object));
    }
};
template <class T> using ArenaPtr = std::unique_ptr<T, ArenaDelete>;

template <class T, class... Args> ArenaPtr<T> MakeArena(Args&&... args)
{
    static_assert(alignof(T) <= 16);
    return ArenaPtr<T>(new (MemAlloc(sizeof(T))) T(std::forward<Args>(args)...));
}

// A plain block for records and pixels, that is, for types without a destructor.
struct ArenaFree
{
    void operator()(void* block) const { MemFree(block); }
};
template <class T> using ArenaArray = std::unique_ptr<T[], ArenaFree>;

template <class T> ArenaArray<T> MakeArenaArray(size_t count)
{
    static_assert(std::is_trivially_destructible_v<T> && std::is_trivially_copyable_v<T>);
    return ArenaArray<T>(static_cast<T*>(MemAlloc(count * sizeof(T))));
}
