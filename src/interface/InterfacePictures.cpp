/*
 * Loads the panel pictures of one skin once, in the constructor, building each file name from the
 * lists in the header. The arrays are sized by those lists, so a list index is also the enum value
 * by which the getters look a picture up.
 */
#include "interface/InterfacePictures.h"

#include <algorithm>
#include <string>

CInterfacePictures::CInterfacePictures(int skin)
{
    const int lastSkin = static_cast<int>(std::size(INTERFACE_SKIN_FOLDERS)) - 1;
    // A skin number outside the list falls back to the nearest end instead of reading past it.
    const std::string folder = std::string("Data/Graphics/16-bit/Interface/ingame/") +
                               INTERFACE_SKIN_FOLDERS[std::clamp(skin, 0, lastSkin)] + '/';
    const auto load = [&folder](const std::string& name) { return LoadImageFromDir(folder, name + ".spr"); };

    for (size_t sign = 0; sign < m_Buttons.size(); sign++)
        for (size_t look = 0; look < m_Buttons[sign].size(); look++)
            m_Buttons[sign][look] =
                load(std::string("button_") + BUTTON_FILES[sign] + BUTTON_LOOK_FILES[look]);
    for (size_t sign = 0; sign < m_StripSigns.size(); sign++)
        m_StripSigns[sign] = load(std::string("strip_") + STRIP_FILES[sign]);
    for (size_t head = 0; head < m_Heads.size(); head++)
        m_Heads[head] = load(std::string("head_") + PANEL_HEAD_FILES[head].name);
    m_CameraFrame = load("camera_frame");
}
