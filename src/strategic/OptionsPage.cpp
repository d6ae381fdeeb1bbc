#include "strategic/OptionsPage.h"

#include "strategic/StrategicScreen.h"

void OptionsPage::Update(const HqMouse& /*mouse*/) {}

void OptionsPage::Draw() const
{
    m_Hq.m_Drawing.Panel(HQ_WINDOW);
}
