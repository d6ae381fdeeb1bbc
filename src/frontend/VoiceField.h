/*
 * Bundles a frame, a label and a choice of four voices for a page, starting from the voice held in
 * g_lpNetwork.
 */
#pragma once

#include "frontend/Widgets.h"
#include "network/Network.h"

// In which voice the others hear this player's phrases.
class VoiceField
{
public:
    VoiceField(WidgetTable& page, int top)
        : m_Panel(page, {161, top}, FrameList::EditBox),
          m_Label(page, {175, top + 11}, NetworkText(TEXT_VOICE), FrontEndFont::Label),
          m_Choice(page, "voice", {424, top + 11}, {170, top + 12, 558, top + 28})
    {
        m_Choice.m_Choices = {NetworkText(TEXT_VOICE_1), NetworkText(TEXT_VOICE_2), NetworkText(TEXT_VOICE_3),
            NetworkText(TEXT_VOICE_4)};
        // Must lie from 0 to 3, as ChoiceField uses it unchecked as an index.
        m_Choice.m_nChosen = g_lpNetwork->m_nVoice;
    }
    // Until this is called, a new choice stays in the widget alone.
    void TakeOver() const { g_lpNetwork->m_nVoice = m_Choice.m_nChosen; }

private:
    Panel m_Panel;
    Label m_Label;
    ChoiceField m_Choice;
};
