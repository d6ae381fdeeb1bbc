/*
 * Hands a fixed table of functions to the set's AddParts, together with a callback that picks a
 * function by its index and runs it on the part that it is given.
 */
#include "Contents.h"

#include "DataSet.h"

// AddPlaces stands in a lambda because a function pointer doesn't carry default arguments: with
// its three parameters it wouldn't fit the table.
void AddAllContents(DataSet& set)
{
    // In the order of the files in the archives, whichever is ready first.
    static constexpr void (*CONTENTS[])(DataSet&) = {
        AddFonts,
        AddTuning,
        AddMovies,
        AddSounds,
        AddLoadingPictures,
        AddMessages,
        AddPointers,
        AddInterfaceArt,
        AddBanners,
        AddFrontEnd,
        AddMenuParts,
        [](DataSet& part) { AddPlaces(part); },
        AddPalette,
        AddCityMap,
        AddHeadquarters,
        AddSpecialityIcons,
        AddPeople,
        AddGuns,
        AddBeasts,
        AddSpawn,
        AddTitans,
        AddSatyrs,
        AddGiants,
        AddRoster,
        AddRecruitTexts,
        AddHeadquartersTexts,
        AddMissionTexts,
        AddPlaceTexts,
        AddBriefingTexts,
        AddFileTexts,
        AddPortraits,
        AddUniforms,
        AddSharedSprites,
        AddExplosions,
        AddShots,
        AddPowerLights,
        AddGore,
        AddLyingItems,
        AddItemIcons,
        AddSlideshow,
        AddBriefingScreens,
        AddMissionObjects,
        AddTeamThings,
        AddPressedPlates,
        AddCars,
        AddStreetLife,
        AddFixtures,
    };
    // The count comes from the array itself, so a new row needs no change here. CONTENTS is
    // static, which lets the lambda read it without a capture.
    set.AddParts(std::size(CONTENTS), [](DataSet& part, size_t i) { CONTENTS[i](part); });
}
