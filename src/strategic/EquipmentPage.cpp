#include "strategic/EquipmentPage.h"

#include "strategic/StrategicScreen.h"

void EquipmentPage::Update(const HqMouse& /*mouse*/) {}

void EquipmentPage::Draw() const
{
    m_Hq.m_Drawing.Panel(HQ_WINDOW);
}
