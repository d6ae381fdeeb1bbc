#include "Contents.h"

#include "DataSet.h"

void AddAllContents(DataSet& set)
{
    AddFonts(set);
    AddTuning(set);
    AddMovies(set);
    AddSounds(set);
    AddLoadingPictures(set);
    AddMessages(set);
    AddPointers(set);
    AddInterfaceArt(set);
    AddBanners(set);
    AddFrontEnd(set);
    AddMenuParts(set);
    AddCity(set);
    AddCityMap(set);
    AddHeadquarters(set);
    AddSpecialityIcons(set);
    AddPeople(set);
    AddGuns(set);
    AddBeasts(set);
    AddRoster(set);
    AddRecruitTexts(set);
    AddHeadquartersTexts(set);
    AddMissionTexts(set);
    AddPlaceTexts(set);
    AddBriefingTexts(set);
    AddFileTexts(set);
    AddPortraits(set);
    AddUniforms(set);
    AddSharedSprites(set);
    AddExplosions(set);
    AddShots(set);
    AddGore(set);
    AddLyingItems(set);
    AddItemIcons(set);
    AddSlideshow(set);
    AddBriefingScreens(set);
    AddMissionObjects(set);
    AddTrainingGround(set);
}
