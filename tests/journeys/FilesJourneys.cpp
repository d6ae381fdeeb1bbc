#include "campaign/PersonnelFiles.h"
#include "journeys/HqJourney.h"
#include "strategic/FilesPage.h"

namespace
{

class FilesJourney : public HqJourney
{
protected:
    void SetUp() override
    {
        HqJourney::SetUp();
        Strike(SCAN_RETURN); // the news
        Strike(SCAN_F3);
    }
    static FilesPage& Files() { return static_cast<FilesPage&>(g_lpStrategicScreen->Page()); }
    void ClickOn(const HqRect& place)
    {
        ClickAt((place.left + place.right) / 2, (place.top + place.bottom) / 2);
    }
    static const HqRect& PlaceOf(HqAction action)
    {
        return std::ranges::find(HQ_BUTTONS, action, &HqButton::action)->place;
    }
    void ShowFile(int group, int index, bool order = false)
    {
        g_lpStrategicScreen->ShowFile(group, index, order);
        Pass(2);
    }
};

// To be looked at.
TEST_F(FilesJourney, ShowcaseOfEverySection)
{
    for (int skin = 0; skin < 3; skin++)
    {
        const std::string name = "files" + std::to_string(skin);
        for (int section = 0; section < FILE_SECTIONS; section++)
        {
            ClickOn(FilesPage::SectionPlace(section));
            Keep(name + "-index" + std::to_string(section));
            Strike(SCAN_RIGHT);
            Keep(name + "-first" + std::to_string(section));
        }
        ShowFile(TEAM_FILES, RECRUITS_FILE);
        Keep(name + "-recruits");
        ShowFile(PERSONNEL_GROUPS, 5, true);
        Keep(name + "-order");
        Strike(SCAN_F4);
        Keep(name + "-options");
        g_lpGameState->m_nMissionSkin = skin + 1;
        g_lpStrategicScreen->Finish(HQ_REBUILD);
        Pass(3);
        Strike(SCAN_F3);
    }
}

} // namespace
