/*
 * Shares loaded pictures through weak references, so the cache itself never keeps a picture in
 * memory; only its holders do.
 */
#include "display/SpriteCache.h"

#include "display/ImageFile.h"
#include "services/LetterCase.h"

CSpriteCache* g_lpSpriteCache = nullptr;

SharedFrame CSpriteCache::Load(std::string_view name, bool keep)
{
    Entry& entry = m_Entries[InSmallLetters(name)];
    entry.keep = keep;
    SharedFrame frame = entry.frame.lock();
    // An expired picture is loaded again, but a failed load is not retried until its entry is
    // erased.
    if (!frame && !entry.missing)
    {
        frame = LoadImageFileHalved(name, "SP2D");
        entry.frame = frame;
        entry.missing = !frame;
    }
    return frame;
}

void CSpriteCache::FreeUnkept()
{
    std::erase_if(m_Entries, [](const auto& entry) { return !entry.second.keep; });
}

void CSpriteCache::FreeAll()
{
    m_Entries.clear();
}
