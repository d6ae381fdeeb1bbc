/*
 * Runs the menu buttons and turns a click into a page. DirectPlay is released before the page is
 * set, whichever button it was, so no page opens with it held.
 */
#include "frontend/MenuBar.h"

#include "network/Network.h"

void MainMenuBar::Run()
{
    m_FrontEnd.RunWidgets(m_Widgets);
    if (m_NewGame.m_bClicked || m_Options.m_bClicked || m_Multiplayer.m_bClicked || m_Quit.m_bClicked)
        g_lpNetwork->ReleaseDirectPlay();
    if (m_NewGame.m_bClicked)
        m_FrontEnd.SetPage(PageId::SinglePlayer);
    else if (m_Options.m_bClicked)
        m_FrontEnd.SetPage(PageId::Options);
    else if (m_Multiplayer.m_bClicked)
        m_FrontEnd.SetPage(PageId::Multiplayer);
    else if (m_Quit.m_bClicked)
        m_FrontEnd.SetPage(PageId::Quit);
}
