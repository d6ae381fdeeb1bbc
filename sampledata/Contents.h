#pragma once

class DataSet;

// Each kind of content has a file of its own and one line here and in the list of Contents.cpp, which makes
// all of them at once.
void AddAllContents(DataSet& set);

void AddFonts(DataSet& set);
void AddTuning(DataSet& set);
void AddMovies(DataSet& set);
void AddSounds(DataSet& set);
void AddLoadingPictures(DataSet& set);
void AddMessages(DataSet& set);
void AddPointers(DataSet& set);
void AddInterfaceArt(DataSet& set);
void AddBanners(DataSet& set);
void AddFrontEnd(DataSet& set);
void AddMenuParts(DataSet& set);
// Of all missions, or only the one whose first folder of level data is named: each takes seconds to draw.
void AddPlaces(DataSet& set, const char* folder = nullptr, bool tells = false);
void AddPalette(DataSet& set);
void AddCityMap(DataSet& set);
void AddMapSigns(DataSet& set); // part of the city map
void AddHeadquarters(DataSet& set);
void AddHqMotion(DataSet& set); // part of the headquarters
void AddPeople(DataSet& set);
void AddGuns(DataSet& set);
void AddBeasts(DataSet& set);
void AddSpawn(DataSet& set);
void AddTitans(DataSet& set);
void AddSatyrs(DataSet& set);
void AddGiants(DataSet& set);
void AddRoster(DataSet& set);
void AddRecruitTexts(DataSet& set);
void AddHeadquartersTexts(DataSet& set);
void AddMissionTexts(DataSet& set);
void AddPlaceTexts(DataSet& set);
void AddBriefingTexts(DataSet& set);
void AddFileTexts(DataSet& set);
void AddSpecialityIcons(DataSet& set);
void AddPortraits(DataSet& set);
void AddUniforms(DataSet& set);
void AddSharedSprites(DataSet& set);
void AddExplosions(DataSet& set);
void AddShots(DataSet& set);
void AddPowerLights(DataSet& set);
void AddGore(DataSet& set);
void AddLyingItems(DataSet& set);
void AddItemIcons(DataSet& set);
void AddSlideshow(DataSet& set);
void AddBriefingScreens(DataSet& set);
void AddMissionObjects(DataSet& set);
void AddTeamThings(DataSet& set);
void AddPressedPlates(DataSet& set);
void AddCars(DataSet& set);
void AddStreetLife(DataSet& set);
void AddFixtures(DataSet& set);
