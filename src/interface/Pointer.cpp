#include "interface/Pointer.h"

#include "devices/DirectInput.h"
#include "network/Network.h"

#include <string>

CPointer::CPointer()
{
    for (const PointerShape shape :
        {POINTER_GO, POINTER_NO_WAY, POINTER_TURN, POINTER_NOTHING, POINTER_KEEP_PLACE})
        m_Frames[shape] = LoadImageFromDir(
            "Data/Graphics/16-bit/Sprites/Cursors/Mission/", "cursor" + std::to_string(shape) + ".spr");
}

void CPointer::Show(PointerShape shape) const
{
    const auto found = m_Frames.find(shape);
    const bool exists = found != m_Frames.end() && found->second;
    g_pDirectInput->SetCursorSprite(exists ? found->second.get() : g_lpNetwork->GetCursorFrame());
}
