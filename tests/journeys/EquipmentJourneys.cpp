#include "journeys/HqJourney.h"

#include "campaign/Depot.h"
#include "campaign/Kits.h"
#include "strategic/EquipmentPage.h"
#include "support/CampaignPlayer.h"

#include <random>

namespace
{

class EquipmentJourney : public HqJourney
{
protected:
    void SetUp() override
    {
        HqJourney::SetUp();
        Strike(SCAN_RETURN);
        Strike(SCAN_F2);
        ASSERT_EQ(g_lpStrategicScreen->Shown(), EQUIPMENT_SCREEN);
    }
    static EquipmentPage& Page() { return static_cast<EquipmentPage&>(g_lpStrategicScreen->Page()); }
    static const KitRecord& Kit() { return g_lpGameState->m_Kits[Page().m_nMember]; }
    void ClickOn(const HqRect& place) { ClickAt(place.left + 20, place.top + 10); }
};

TEST_F(EquipmentJourney, LooksInEverySkin)
{
    for (int skin = 0; skin < 3; skin++)
    {
        g_lpGameState->m_nMissionSkin = skin;
        g_lpStrategicScreen->Finish(HQ_REBUILD);
        Pass(3);
        Strike(SCAN_F2);
        Strike(SCAN_DOWN);
        for (int tab = 0; tab < 3; tab++)
        {
            Strike(SCAN_1 + tab);
            ClickOn(EquipmentPage::StockPlace(0));
            Strike(SCAN_F2);
            Keep("equip" + std::to_string(skin) + std::to_string(tab));
        }
    }
}

} // namespace
