#include "strategic/FilesPage.h"

#include "strategic/StrategicScreen.h"

void FilesPage::Update(const HqMouse& /*mouse*/) {}

void FilesPage::Draw() const
{
    m_Hq.m_Drawing.Panel(HQ_WINDOW);
}
