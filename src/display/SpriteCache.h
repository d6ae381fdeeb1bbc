#pragma once

#include "display/SpriteFrame.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

// A picture with several holders; the last one that lets go frees it.
using SharedFrame = std::shared_ptr<SpriteFrame>;

// Loads each picture file once for all who use it at the same time. Letter case does not matter in names.
class CSpriteCache
{
public:
    // Null when the file can't be loaded; that is remembered too. The latest call decides about keep.
    SharedFrame Load(std::string_view name, bool keep = false);
    // Forgets what was not loaded to be kept, so that it is read anew next time. Holders keep their pictures.
    void FreeUnkept();
    void FreeAll();

private:
    struct Entry
    {
        std::weak_ptr<SpriteFrame> frame;
        bool keep = false;
        bool missing = false;
    };
    std::map<std::string, Entry> m_Entries; // by lower-case name
};
extern CSpriteCache* g_lpSpriteCache; // set by its owner, as long as the program runs
