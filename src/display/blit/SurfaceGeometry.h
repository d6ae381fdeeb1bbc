#pragma once

#include "display/ClipRect.h"

// What the blitters know of the surface they draw to. The display device sets width and depth with each mode
// and the pitch with each lock; whoever draws into a buffer of another pitch sets the pitch for the call and
// puts it back.
inline int m_dwPrimaryPitch = 0; // bytes a row
inline int m_dwPrimaryWidth = 0;
inline int m_dwPrimaryDepth = 0;

inline void SetPrimarySurfacePitch(int pitch)
{
    m_dwPrimaryPitch = pitch;
}
inline void SetPrimarySurfaceWidth(int width)
{
    m_dwPrimaryWidth = width;
}
inline void SetPrimarySurfaceDepth(int depth)
{
    m_dwPrimaryDepth = depth;
}
inline int GetPrimarySurfacePitch()
{
    return m_dwPrimaryPitch;
}
inline int GetPrimarySurfaceWidth()
{
    return m_dwPrimaryWidth;
}
inline int GetPrimarySurfaceDepth()
{
    return m_dwPrimaryDepth;
}

// The clip rectangle. The mask-clear blitters read its right and bottom as exclusive, everybody else as
// inclusive.
inline ClipRect g_BlitClipRect;

// The map's finished picture, and the scratch buffer in which one animation frame is composed against it.
constexpr int PLAYFIELD_WIDTH = 2560;
constexpr int PLAYFIELD_DEPTH = 2240;
constexpr int PLAYFIELD_PITCH = PLAYFIELD_WIDTH * 2;
constexpr int SCRATCH_WIDTH = 640;
constexpr int SCRATCH_DEPTH = 480;
constexpr int SCRATCH_PITCH = SCRATCH_WIDTH * 2;
