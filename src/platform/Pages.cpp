/*
 * Hands out anonymous zeroed mappings, each owned by a pointer whose deleter carries the size that
 * munmap needs.
 */
#include "platform/Pages.h"

#include <sys/mman.h>

namespace Platform
{

void ReleasePages::operator()(void* pages) const
{
    munmap(pages, size);
}

Pages ReservePages(size_t size)
{
    void* const pages =
        mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
    // mmap reports failure as MAP_FAILED, which is not null, and unique_ptr skips its deleter only
    // for null.
    return Pages(pages == MAP_FAILED ? nullptr : pages, ReleasePages{size});
}

} // namespace Platform
