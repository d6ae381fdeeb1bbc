/*
 * A page of picture buttons and a version label, whose Run looks for a click after the widgets
 * have run.
 */
#pragma once

#include "frontend/FrontEnd.h"

// The four buttons at the right edge, drawn after every page.
class MainMenuBar final : public FrontEndPage
{
public:
    using FrontEndPage::FrontEndPage;
    void Run() override;

private:
    // First comes the picture's place, then the area that takes clicks: here from 630, 340 to 800,
    // 400, one pixel inside the picture's corner.
    PictureButton m_NewGame{
        m_Widgets, "new game", {631, 341}, {630, 340, 800, 400}, ScreenPicture::NewGameButton};
    PictureButton m_Options{
        m_Widgets, "options", {613, 409}, {610, 410, 780, 460}, ScreenPicture::OptionsButton};
    PictureButton m_Multiplayer{
        m_Widgets, "multiplayer", {621, 475}, {620, 480, 780, 520}, ScreenPicture::MultiplayerButton};
    PictureButton m_Quit{m_Widgets, "quit", {593, 544}, {590, 540, 760, 590}, ScreenPicture::QuitButton};
    Label m_Version{m_Widgets, {0, 580}, "R2.6.4", FrontEndFont::Small};
};
