/*
 * Loads the pictures of the mission's pointers once, and hands the one asked for to the input
 * device together with its hot spot.
 */
#include "interface/Pointer.h"

#include "devices/DirectInput.h"
#include "network/Network.h"

#include <string>

CPointer::CPointer()
{
    for (const PointerShape shape : MISSION_POINTERS)
        m_Frames[shape] = LoadImageFromDir(
            "Data/Graphics/16-bit/Sprites/Cursors/Mission/", "cursor" + std::to_string(shape) + ".spr");
}

void CPointer::Show(PointerShape shape) const
{
    const auto found = m_Frames.find(shape);
    const bool exists = found != m_Frames.end() && found->second;
    // The plain pointer takes the place of a missing picture, so a sight's middle must not be used
    // with it.
    const ScreenPoint hotSpot = exists ? PointerHotSpot(shape) : ScreenPoint{};
    g_pDirectInput->SetCursorSprite(exists ? found->second.get() : g_lpNetwork->GetCursorFrame());
    g_pDirectInput->SetCursorHotSpot(hotSpot.x, hotSpot.y);
}
