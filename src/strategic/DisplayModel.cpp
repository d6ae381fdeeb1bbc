#include "strategic/DisplayModel.h"

void DisplayModel::LoadDisplayModel(int appearance, int kitLevel)
{
    m_nAppearance = appearance;
    m_nKitLevel = kitLevel;
}

void DisplayModel::Step() {}

void DisplayModel::DrawDisplayModel(int /*x*/, int /*y*/) const {}
