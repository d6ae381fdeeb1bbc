/*
 * Shows a loading picture with its bar for as long as an object lives; without display or input
 * device, constructor and destructor both do nothing.
 */
#include "mission/location/LoadingPicture.h"

#include "devices/DirectInput.h"
#include "display/DirectDraw.h"
#include "display/LoadingBar.h"

CLoadingPicture::CLoadingPicture(bool isShown) : m_bShown(isShown && g_lpDirectDraw && g_pDirectInput)
{
    if (!m_bShown)
        return;
    g_pDirectInput->SetCursorSprite(nullptr);
    ShowLoadingPicture("Data/Graphics/16-bit/loading/loading16.spr");
    StartLoadingBar(15);
    SetLoadingBarTarget(100);
}

CLoadingPicture::~CLoadingPicture()
{
    if (!m_bShown)
        return;
    FinishLoadingBar();
    StopLoadingBar();
}
