/*
 * Sorts the platform's events into queues and turns the keyboard's into key states, typed
 * characters and chat messages. TakeEvents runs from the event pump and before each read; key
 * events then wait until FlushKeyPresses or ReadKeyboard works through them in order. Each goes
 * either to the text being typed or to the keys the game sees, depending on m_bTextField and
 * m_bTextEntry at that moment. FlushKeyPresses then settles what the game sees for the whole pass.
 */
#include "devices/DirectInput.h"

#include "devices/ChatLine.h"
#include "platform/Clock.h"
#include "services/Pacing.h"

#include <utility>

static void TakeInputEvents()
{
    g_pDirectInput->TakeEvents();
}

CDirectInput::CDirectInput() : m_nIdleSince(Platform::Milliseconds())
{
    // Set before the pump step is added, because TakeInputEvents uses the pointer untested. The
    // destructor goes the other way round.
    g_pDirectInput = this;
    AddPumpStep(TakeInputEvents);
}

CDirectInput::~CDirectInput()
{
    RemovePumpStep(TakeInputEvents);
    SetCursorSprite(nullptr);
    g_pDirectInput = nullptr;
}

void CDirectInput::TakeEvents()
{
    Platform::Event event;
    while (Platform::TakeEvent(event))
    {
        switch (event.kind)
        {
        case Platform::EventKind::CloseRequest:
            break;
        case Platform::EventKind::Activated:
            m_WindowEvents.push_back(event);
            break;
        case Platform::EventKind::Deactivated:
            // Whatever is let go from now on, another window is told of.
            m_WindowEvents.push_back(event);
            // Queued among the keys so that it releases those pressed before it and not those
            // pressed after.
            m_KeyEvents.push_back(event);
            for (int button = 0; button < 4; ++button)
                ReleaseButton(button, event.time);
            break;
        case Platform::EventKind::KeyDown:
        case Platform::EventKind::KeyUp:
        case Platform::EventKind::KeyRepeat:
        case Platform::EventKind::Character:
            m_KeyEvents.push_back(event);
            break;
        default:
            // Mouse events are not queued here but applied at once.
            ApplyMouseEvent(event);
        }
    }
}

bool CDirectInput::TakeWindowEvent(Platform::Event& event)
{
    TakeEvents();
    if (m_WindowEvents.empty())
        return false;
    event = m_WindowEvents.front();
    m_WindowEvents.pop_front();
    return true;
}

void CDirectInput::FlushKeyPresses()
{
    TakeEvents();
    // Without events the read is skipped, and m_nLastKey keeps its value.
    if (!m_KeyEvents.empty())
        ReadKeyEvents();
    if (!g_bKeyboardEnabled)
        ClearKeys();

    for (Key& key : m_Keys)
    {
        // A tap that begins and ends between two passes arrives with isNew and isUp both set. This
        // pass skips the release and reports the key as pressed; the next finds isNew cleared and
        // lets it go. Clearing it at once would lose the tap.
        if (key.isUp && !key.isNew)
            key.down = key.isUp = false;
        key.pressed = key.down && key.isNew;
        key.struck = key.pressed && key.isStruck;
        key.isNew = key.isStruck = false;
    }
}

void CDirectInput::ReadKeyboard()
{
    TakeEvents();
    // isNew stays set, so a press read here is reported again by the next FlushKeyPresses.
    ReadKeyEvents();
}

void CDirectInput::ReadKeyEvents()
{
    m_nLastKey = -1;
    for (Key& key : m_Keys)
        key.pressed = false;
    for (const Platform::Event& event : m_KeyEvents)
        ApplyKeyEvent(event);
    m_KeyEvents.clear();
    if (!g_bKeyboardEnabled)
        ClearKeys();
}

void CDirectInput::ApplyKeyEvent(const Platform::Event& event)
{
    // Decided before the event is applied, so the one that opens the chat line is not typed into
    // it.
    const bool typing = m_bTextField || m_bTextEntry;
    if (event.kind == Platform::EventKind::Character)
    {
        if (typing)
            Type(event.character);
        return;
    }

    // To the game a repeat is no new press; only the editing keys act on it.
    if (event.kind == Platform::EventKind::KeyRepeat)
    {
        if (typing)
            TypeEditKey(event.key);
        return;
    }

    const bool down = event.kind == Platform::EventKind::KeyDown;
    if (event.kind == Platform::EventKind::Deactivated)
    {
        for (Key& key : m_Keys)
            key.held = false;
    }
    else
    {
        // Kept up to date during typing too, so that it is known which keys are still held when
        // the game gets them back.
        m_Keys[event.scanCode].held = down;
        m_Keys[event.scanCode].isStruck |= down;
    }

    if (!typing)
    {
        // When the chat line opens, all keys go up for the game; otherwise one held at that moment
        // would stay down while the player types.
        if (g_bKeyboardEnabled)
            UpdateKeys(OpenChatLine());
        return;
    }

    if (down)
    {
        TypeEditKey(event.key);
        // Only a Return pressed with the line already open may finish it. If another key opens the
        // line while the first Return is still held, letting go of that Return must not close it
        // again.
        if (event.key == KEY_RETURN)
            m_bReturnTyped = m_bTextEntry;
    }
    else if (m_bTextEntry && ((event.key == KEY_RETURN && m_bReturnTyped) || event.key == KEY_ESCAPE))
    {
        // Not on the way down: the same press would open the line again, or the menu.
        if (event.key == KEY_RETURN && (!g_szChatLine.empty() || g_nChatPhrase != NO_PHRASE))
            m_ChatMessages.push_back({g_szChatLine, m_nChatRequest, g_nChatPhrase});
        // Escape, or Return on an empty line with no phrase chosen, ends up here without a
        // message.
        ClearChatLine();
        m_bTextEntry = false;
        // Left set, it would make OpenChatLine open the line again at the next key event.
        m_nChatRequest = 0;
    }
}

// The key that asks for the line must not be typed into it, so the line opens with the next change.
bool CDirectInput::OpenChatLine()
{
    // Return going down only notes the request, and the game still sees that key. The next event,
    // usually its release, opens the line.
    if (m_nChatRequest != 0)
    {
        m_bTextEntry = true;
        m_bReturnTyped = false;
        ClearChatLine();
        return true;
    }
    if (m_bChatAllowed && m_bInSession)
    {
        if (m_Keys[SCAN_RETURN].held)
            m_nChatRequest = 1;
        else if (m_Keys[SCAN_BACKSPACE].held)
            m_nChatRequest = 2;
    }
    return false;
}

void CDirectInput::UpdateKeys(bool allUp)
{
    for (int code = 0; code < 256; ++code)
    {
        Key& key = m_Keys[code];
        if (key.held && !allUp)
        {
            // A key not yet reported isn't counted twice, unless it was let go and pressed again
            // in between. With several new presses m_nLastKey ends as the highest scan code.
            if (!key.isNew || key.isUp)
            {
                key.pressed = true;
                m_nLastKey = code;
            }
            key.down = key.isNew = true;
            key.isUp = false;
        }
        else if (key.isNew)
            key.isUp = true;
        else
            key.down = key.pressed = key.isUp = false;
    }
}

void CDirectInput::ClearKeys()
{
    for (Key& key : m_Keys)
        key = {.held = key.held};
}

void CDirectInput::TypeEditKey(uint8_t key)
{
    // Keys without a case type nothing here; printable characters arrive as Character events.
    switch (key)
    {
    case KEY_LEFT:
        return Type(TEXT_EDIT_LEFT);
    case KEY_RIGHT:
        return Type(TEXT_EDIT_RIGHT);
    case KEY_DELETE:
        return Type(TEXT_EDIT_DELETE);
    case KEY_HOME:
        return Type(TEXT_EDIT_HOME);
    case KEY_END:
        return Type(TEXT_EDIT_END);
    case KEY_UP:
        return Type(TEXT_EDIT_UP);
    case KEY_DOWN:
        return Type(TEXT_EDIT_DOWN);
    }
}

void CDirectInput::Type(uint8_t character)
{
    // A page's text field takes precedence over the chat line if both are set.
    if (m_bTextField)
        m_TypedCharacters.push_back(character);
    else
        ChatLineKey(character);
}

uint8_t CDirectInput::TakeTypedCharacter()
{
    if (m_TypedCharacters.empty())
        return 0;
    const uint8_t character = m_TypedCharacters.front();
    m_TypedCharacters.pop_front();
    return character;
}

bool CDirectInput::TakeChatMessage(ChatMessage& message)
{
    if (m_ChatMessages.empty())
        return false;
    message = std::move(m_ChatMessages.front());
    m_ChatMessages.pop_front();
    return true;
}
