#pragma once

#include <cstddef>
#include <memory>

namespace Platform
{

// Zeroed memory that the system commits as it is touched.
struct ReleasePages
{
    size_t size = 0;
    void operator()(void* pages) const;
};
using Pages = std::unique_ptr<void, ReleasePages>;
Pages ReservePages(size_t size); // null when the system refuses

} // namespace Platform
