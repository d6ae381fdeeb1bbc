#include "frontend/ExperienceScreen.h"

CExperienceScreen* g_lpExperienceScreen = nullptr;

CExperienceScreen::CExperienceScreen(int32_t skin) : m_nSkin(skin)
{
    g_lpExperienceScreen = this;
}

CExperienceScreen::~CExperienceScreen()
{
    g_lpExperienceScreen = nullptr;
}

int32_t CExperienceScreen::Run()
{
    return m_nSkin >= 0 ? 1 : 0;
}
