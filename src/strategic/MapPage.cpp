#include "strategic/MapPage.h"

#include "strategic/StrategicScreen.h"

void MapPage::Update(const HqMouse& /*mouse*/) {}

void MapPage::Draw() const
{
    m_Hq.m_Drawing.Panel(HQ_WINDOW);
}
