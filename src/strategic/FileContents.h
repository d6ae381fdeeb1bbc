#pragma once

#include "campaign/PersonnelFiles.h"
#include "strategic/HqGraphics.h"

#include <string>
#include <string_view>
#include <vector>

// The files of a section that may be read, its index first.
std::vector<int> ListFiles(FileSection section);
// The index of sections whose first file is one like all others.
constexpr int INDEX_WITHOUT_FILE = -1;

struct FileContents
{
    std::string title{};
    std::string text{};
    HqPicture stage = HqPicture::None; // behind what is shown
    std::string picture{};             // for HqGraphics::Load
    int appearance = -1;               // of a model in its place
};
FileContents LoadFile(FileSection section, int entry);

// The descriptions of things are numbered as a CCampaign::ItemTable.
struct ThingRecord
{
    KitItem item;
    std::string_view name;
    std::string_view description;
    bool isWeapon = false;
};
ThingRecord ThingOfKind(int kind);
