#include "mission/level/Level.h"

CLevel* g_lpLevel = nullptr;

CLevel::CLevel()
{
    g_lpLevel = this;
}

CLevel::~CLevel()
{
    g_lpLevel = nullptr;
}

bool CLevel::LoadLevel(int32_t levelType)
{
    m_nLevelType = levelType;
    return false;
}

void CLevel::Hash(StateHash& hash) const
{
    hash.Add(m_nLevelType, m_nZone, m_nHive);
    for (const int32_t value : m_aLevelVars)
        hash.Add(value);
}
