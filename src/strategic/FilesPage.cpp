/*
 * Shows one file of the chosen section beside its stage, and lets the player follow links, order
 * things, watch recorded missions and hire recruits. Nearly every change of file ends in Show,
 * which loads and wraps the text once; drawing and the handling of input then work from what it
 * stored. The order panel shares the place of the text, so while it is open the text is shorter,
 * its links are dead and the arrow buttons change the amount. Hiring is only requested here:
 * Decide sends it off and Hear takes the answer.
 */
#include "strategic/FilesPage.h"

#include "campaign/CampaignStart.h"
#include "campaign/Decisions.h"
#include "campaign/Depot.h"
#include "campaign/RecordedMission.h"
#include "campaign/SharedCampaign.h"
#include "devices/DirectInput.h"
#include "display/Drawing2D.h"
#include "display/FrameBlits.h"
#include "interface/InterfaceSounds.h"
#include "network/Network.h"
#include "services/GameFlags.h"
#include "strategic/DisplayModel.h"
#include "strategic/StrategicScreen.h"

#include <algorithm>
#include <set>

namespace
{

constexpr ScreenRect STAGE = ScreenRect::Sized(165, 140, 228, 302);
constexpr ScreenRect TEXT = ScreenRect::Sized(414, 140, 186, 302);
// The middle of the stage across: 165 + 228 / 2 = 279.
constexpr HqPoint FEET{279, 400}; // of a model on the stage
constexpr int LINE_STEP = 40;     // pixels that a turn of the wheel scrolls

struct SectionRow
{
    std::string_view name;
    std::string_view about;
};
// In the order of FileSection; the keys 1 to 5 follow the same order.
constexpr SectionRow SECTIONS[FILE_SECTIONS] = {
    {"Creatures", "What the laboratory has found out about the brood."},
    {"Equipment", "What everything is good for, and how to order more of it."},
    {"Intelligence", "What happened, and advice for the streets."},
    {"Missions", "The papers of every job."},
    {"Team", "Who is with us, and who wants to join."},
};

// Beside the window: how things stand.
constexpr ScreenRect StatePlace(int row)
{
    // Rows are 56 high with a gap of 8, so row 2 begins at 104 + 128 = 232.
    return ScreenRect::Sized(HQ_STATE.left, 104 + 64 * row, HQ_STATE.Width(), 56);
}
// Must stay the index of the recruits among the lines in DrawState, since the click, the hint and
// the outline use it.
constexpr int RECRUITS_ROW = 2; // leads to them

// The marks in the order of the list, so that a comparison notices who came, who went and any
// change of order.
std::vector<uint32_t> ListRecruits()
{
    std::vector<uint32_t> recruits(g_lpCampaign->m_Recruits.size());
    std::ranges::transform(g_lpCampaign->m_Recruits, recruits.begin(), MarkOf);
    return recruits;
}

} // namespace

void FilesPage::Enter()
{
    const std::vector<NewFile>& news = g_lpCampaign->m_NewFiles;
    if (m_Asked)
    {
        // Copied, because the reset destroys the request.
        const FileRequest asked = *m_Asked;
        m_Asked.reset();
        Show(SectionOfGroup(asked.group), asked.index);
        // Show closes the order panel, so it can only be opened afterwards. If the asked thing is
        // not listed, Show has fallen back to the index, and CanPress then refuses the order.
        if (asked.order && CanPress(HqAction::Order))
            m_Order.Open(asked.index);
    }
    else if (!news.empty())
        Show(static_cast<FileSection>(news.front().m_nTab), news.front().m_nEntry);
    else
        Show(m_nSection, Entry());
}

void FilesPage::Leave()
{
    m_Order.Close();
}

// The one place where the shown file changes. It replaces everything that depends on the file
// together: section, entry, text, list of recruits, recording and model. An entry that is not
// listed leads to the first file of the section.
void FilesPage::Show(FileSection section, int entry)
{
    const std::vector<int> files = ListFiles(section);
    if (std::ranges::find(files, entry) == files.end())
        entry = files.front(); // who had it has left us
    m_nSection = section;
    m_Entries[section] = entry;
    m_Order.Close();
    NoteFileRead(section, entry);
    m_File = LoadFile(section, entry);
    // Remembers whom the text was made from; IsListOutdated compares against this.
    m_Recruits = ListRecruits();
    // Recordings are numbered from 1 like the papers, so the index with its -1 asks for number 0.
    // A shared campaign offers none.
    m_szReplay = section == MISSION_SECTION && !IsShared() ? FindReplay(entry + 1) : std::string();
    m_Text.WrapText(m_File.text, TEXT.Width(), m_Hq.m_Drawing.m_Plain);
    if (m_File.appearance != -1)
        m_Hq.m_pModel->LoadDisplayModel(m_File.appearance);
}

void FilesPage::TurnFile(int steps)
{
    const std::vector<int> files = ListFiles(m_nSection);
    const auto count = static_cast<int>(files.size());
    const auto present = static_cast<int>(std::ranges::find(files, Entry()) - files.begin());
    // Adding the count keeps the sum from going negative for a step back: from the first of 5
    // files, (0 - 1 + 5) % 5 gives 4, the last. Steps must not go back by more than the count.
    Show(m_nSection, files[(present + steps + count) % count]);
}

void FilesPage::Update(const HqMouse& mouse)
{
    constexpr int LINE = 6; // pixels a pass, while the key is held

    // Before any click is looked at, because a link names a recruit by place in the list, and an
    // old text would point to the wrong person.
    if (IsListOutdated())
        Show(m_nSection, Entry());
    if (m_File.appearance != -1)
        m_Hq.m_pModel->Step();
    // Returns to the file last read in that section, not to its index. This relies on the scan
    // codes of the digits following one another.
    for (int section = 0; section < FILE_SECTIONS; section++)
        if ((mouse.leftPressed && mouse.IsOver(SectionPlace(section))) ||
            g_pDirectInput->WasKeyStruck(SCAN_1 + section))
        {
            PlayClick();
            return Show(static_cast<FileSection>(section), m_Entries[section]);
        }
    if (!m_Hq.m_bTeams && mouse.leftPressed && mouse.IsOver(StatePlace(RECRUITS_ROW)))
    {
        PlayClick();
        return Show(TEAM_SECTION, RECRUITS_FILE);
    }
    // Ahead of the order panel's turn, so the wheel still moves the description while something is
    // ordered; the keys below do not.
    Scroll(mouse.wheel * LINE_STEP);
    if (m_Order.IsOpen())
        return m_Order.Update(mouse);
    Scroll(LINE * (g_pDirectInput->IsKeyDown(SCAN_DOWN) - g_pDirectInput->IsKeyDown(SCAN_UP)));
    if (const TextLink* const link = mouse.leftPressed ? LinkUnder(mouse) : nullptr)
    {
        PlayClick();
        // Show wraps a new text while the link is still in use, so a copy is passed instead of a
        // pointer into the old text.
        FollowLink(TextLink(*link));
    }
}

// The panel's buttons take the lowest 44 of the 302 pixels. Scrolling, paging and drawing must all
// use this height, or the end of a description could not be reached.
int FilesPage::TextHeight() const
{
    constexpr int ABOVE_ORDER_BUTTONS = 258;
    return m_Order.IsOpen() ? ABOVE_ORDER_BUTTONS : TEXT.Height();
}

void FilesPage::Scroll(int pixels)
{
    m_Text.Scroll(pixels, TextHeight());
}

const TextLink* FilesPage::LinkUnder(const HqMouse& mouse) const
{
    if (m_Order.IsOpen() || !mouse.IsOver(TEXT))
        return nullptr;
    // LinkAt wants a position relative to the corner of the text.
    const TextLink* const link = m_Text.LinkAt(mouse.x - TEXT.left, mouse.y - TEXT.top);
    return link && LeadsSomewhere(*link) ? link : nullptr;
}

// The texts of other data sets may hold any link.
bool FilesPage::LeadsSomewhere(const TextLink& link) const
{
    // An ordinary link gives -1 as its recruit and passes, since ssize is signed. A link to a
    // recruit who is no longer in the list does not.
    return link.group >= 0 && link.group <= PERSONNEL_GROUPS &&
           RecruitOfLink(link) < std::ssize(g_lpCampaign->m_Recruits);
}

// On the list of recruits a link to that same list stands for a person and asks about hiring;
// elsewhere it just opens the list.
void FilesPage::FollowLink(const TextLink& link)
{
    if (const int recruit = RecruitOfLink(link); recruit != -1)
        AskToHire(recruit);
    else
        Show(SectionOfGroup(link.group), link.index);
}

// Finds the place of a recruit in m_Recruits by counting the different link numbers before this
// one, or gives -1 if the link is not about a recruit. With the numbers 4, 4, 7 and 9, the link 9
// has 4 and 7 before it and means recruit 2. The text must therefore name the recruits in the
// order of the list.
int FilesPage::RecruitOfLink(const TextLink& link) const
{
    const auto isRecruit = [](const TextLink& other)
    { return other.group == TEAM_FILES && other.index == RECRUITS_FILE; };
    if (m_nSection != TEAM_SECTION || Entry() != RECRUITS_FILE || !isRecruit(link))
        return -1;
    std::set<int> before; // a name over two lines has two records
    for (const TextLink& other : m_Text.m_Links)
        if (isRecruit(other) && other.number < link.number)
            before.insert(other.number);
    return static_cast<int>(before.size());
}

void FilesPage::AskToHire(int recruit)
{
    const std::string name = g_lpCampaign->m_Recruits[recruit].m_szName;
    // Taken before the question, so that the decision carries the mark of the person the player
    // was asked about, even if the list should change in the meantime.
    const uint32_t person = MarkOf(g_lpCampaign->m_Recruits[recruit]);
    if (CStrategicScreen::Ask("Take " + name + " into the squad?", BOX_TICK_AND_CROSS) != ANSWER_TICK)
        return;
    Decide({.kind = DecisionKind::Hire, .recruit = recruit, .person = person});
}

// The result 0 is a refusal. Whoever is still waiting could not be housed; whoever is gone from
// the list was hired by another player first.
void FilesPage::Hear(const DecisionAnswer& answer)
{
    const auto isMeant = [&](const MemberRecord& person) { return MarkOf(person) == answer.decision.person; };
    if (answer.result == 0)
        return m_Hq.Refuse(std::ranges::any_of(g_lpCampaign->m_Recruits, isMeant)
                               ? "All beds are taken."
                               : "Somebody else was quicker: this one has joined already.");
    // The player may have turned to another page before the answer came; then only the message is
    // given.
    if (m_Hq.Shown() == FILES_SCREEN)
        Show(TEAM_SECTION, RECRUITS_FILE);
    const auto hired = std::ranges::find_if(g_lpCharacterDatabase->m_Members, isMeant);
    if (hired != g_lpCharacterDatabase->m_Members.end()) // a friend may have given him another name already
        m_Hq.Tell(hired->m_szName + " is one of us now.\rGive out a kit from the store before the next job.");
}

// Time and friends may go on while somebody reads who wants to join.
bool FilesPage::IsListOutdated() const
{
    // Only the list of recruits can go out of date this way, so the marks are not gathered for
    // other files.
    return m_nSection == TEAM_SECTION && Entry() == RECRUITS_FILE && ListRecruits() != m_Recruits;
}

bool FilesPage::HasNewFile(FileSection section) const
{
    return std::ranges::find(g_lpCampaign->m_NewFiles, static_cast<int32_t>(section), &NewFile::m_nTab) !=
           g_lpCampaign->m_NewFiles.end();
}

// --- Buttons

void FilesPage::Press(HqAction action, const HqMouse& mouse)
{
    // Only matters to the order panel, where Shift changes the amount by 10 at once.
    const int step = mouse.shift ? 10 : 1;
    switch (action)
    {
    case HqAction::FilesUp:
        return m_Order.IsOpen() ? m_Order.Change(-step) : Scroll(-LINE_STEP);
    case HqAction::FilesDown:
        return m_Order.IsOpen() ? m_Order.Change(step) : Scroll(LINE_STEP);
    // A page is one line step shorter than the visible text, so 40 pixels stay in view for the
    // reader: 302 - 40 = 262, or 218 above the order panel.
    case HqAction::PreviousPage:
        return Scroll(LINE_STEP - TextHeight());
    case HqAction::NextPage:
        return Scroll(TextHeight() - LINE_STEP);
    case HqAction::PreviousFile:
        return TurnFile(-1);
    case HqAction::NextFile:
        return TurnFile(1);
    case HqAction::Index:
        return Show(m_nSection, ListFiles(m_nSection).front());
    // One button with three uses: it plays the recording of a mission, opens the panel for a
    // thing, and accepts the order once the panel is open.
    case HqAction::Order:
        if (m_nSection == MISSION_SECTION)
            return m_Hq.Watch(m_szReplay);
        return m_Order.IsOpen() ? m_Order.Press(OrderPanel::ACCEPT) : m_Order.Open(Entry());
    default:
        return;
    }
}

bool FilesPage::HasButton(HqAction action) const
{
    // An index can be neither ordered nor watched, and the other three sections have nothing for
    // this button.
    return action != HqAction::Order ||
           ((m_nSection == THING_SECTION || m_nSection == MISSION_SECTION) && Entry() != INDEX_WITHOUT_FILE);
}

bool FilesPage::CanPress(HqAction action) const
{
    const bool isOrdering = m_Order.IsOpen();
    switch (action)
    {
    case HqAction::FilesUp:
        // While ordering, the arrows change the amount and so do not depend on how far the text
        // can scroll.
        return isOrdering || m_Text.CanScroll(-1, TextHeight());
    case HqAction::FilesDown:
        return isOrdering || m_Text.CanScroll(1, TextHeight());
    case HqAction::PreviousPage:
        return m_Text.CanScroll(-1, TextHeight());
    case HqAction::NextPage:
        return m_Text.CanScroll(1, TextHeight());
    case HqAction::Order:
        // The index is ruled out before CanOrder is asked, which therefore never gets -1 as a
        // kind.
        return m_nSection == MISSION_SECTION
                   ? !m_szReplay.empty()
                   : m_nSection == THING_SECTION && Entry() != INDEX_WITHOUT_FILE && CanOrder(Entry());
    default:
        return true;
    }
}

// The arrow buttons stand for fewer and more while the panel is open, so they need other lit
// pictures, matching those that Draw puts over them.
HqPicture FilesPage::LitPictureOf(const HqButton& button) const
{
    if (m_Order.IsOpen() && button.action == HqAction::FilesUp)
        return HqPicture::OrderFewerLit;
    if (m_Order.IsOpen() && button.action == HqAction::FilesDown)
        return HqPicture::OrderMoreLit;
    return HqPage::LitPictureOf(button);
}

std::string FilesPage::TipOf(const HqButton& button) const
{
    constexpr int MORE = 29;
    constexpr int FEWER = 30;
    if (m_Order.IsOpen() && button.action == HqAction::FilesUp)
        return m_Hq.TipText({FEWER});
    if (m_Order.IsOpen() && button.action == HqAction::FilesDown)
        return m_Hq.TipText({MORE});
    if (button.action == HqAction::Order && m_nSection == MISSION_SECTION)
        return m_szReplay.empty() ? "No recording" : "Watch this mission";
    // Missions have been answered above, so this only explains why a thing cannot be ordered.
    if (button.action == HqAction::Order && !CanPress(HqAction::Order))
        return g_lpCampaign->m_bSuppliesHalted ? "The depot is closed" : "There is none to be had";
    return HqPage::TipOf(button);
}

std::string FilesPage::Describe(int x, int y) const
{
    for (int section = 0; section < FILE_SECTIONS; section++)
        if (SectionPlace(section).Contains(x, y))
            return std::string(SECTIONS[section].name)
                .append("\r")
                .append(SECTIONS[section].about)
                .append(
                    HasNewFile(static_cast<FileSection>(section)) ? "\rThere is something new to read." : "");
    if (!m_Hq.m_bTeams && StatePlace(RECRUITS_ROW).Contains(x, y))
        return "Who wants to join the squad.\rClick: read about them.";
    if (m_Order.IsOpen())
        return m_Order.Describe(x, y);
    // A mouse with nothing but a position is enough to look up a link.
    if (const TextLink* const link = LinkUnder({.x = x, .y = y}))
        return RecruitOfLink(*link) != -1 ? "Click: take this one into the squad." : "Click: open this file.";
    return "Left and Right turn to the next file, 1 to 5 choose a section.";
}

// --- The picture

void FilesPage::Draw() const
{
    constexpr int TITLE_WIDTH = 430;
    constexpr int MIDDLE = (HQ_WINDOW.left + HQ_WINDOW.right) / 2;
    constexpr int TITLE_TOP = 108;

    const SkinDrawing& drawing = m_Hq.m_Drawing;
    // Picks a font by the width of the title; Cut then shortens whatever is still too long.
    const CFont& font = drawing.PickFontForWidth(m_File.title, TITLE_WIDTH);
    drawing.CentredText(MIDDLE, TITLE_TOP, font.Cut(m_File.title, TITLE_WIDTH), font);
    DrawStage();
    if (m_Order.IsOpen())
    {
        m_Order.Draw(TEXT.left, TEXT.top);
        // Laid over the arrow buttons for as long as they change the amount.
        for (const auto& [action, picture] : {std::pair(HqAction::FilesUp, HqPicture::OrderFewer),
                 std::pair(HqAction::FilesDown, HqPicture::OrderMore)})
            BlitFrameToBackBuffer(PlaceOf(action).left, PlaceOf(action).top, m_Hq.m_Graphics.Get(picture));
    }
    if (!m_Order.IsOpen() || m_Order.ShowsDescription())
        m_Text.Draw(
            TEXT.left, TEXT.top, TextHeight(), drawing.Colour(), LinkUnder(CStrategicScreen::TakeMouse()));
    DrawSections();
    DrawState();
}

void FilesPage::DrawStage() const
{
    const HqGraphics& graphics = m_Hq.m_Graphics;
    BlitFrameToBackBuffer(STAGE.left, STAGE.top, graphics.Get(m_File.stage));
    // A model takes precedence over a picture. A picture is centred on the stage, and if there is
    // none to load, the stage stays bare.
    if (m_File.appearance != -1)
        m_Hq.m_pModel->DrawDisplayModel(FEET.x, FEET.y);
    else if (const SpriteFrame* const picture =
                 m_File.picture.empty() ? nullptr : graphics.Load(m_File.picture))
        BlitLighten16(STAGE.left + (STAGE.Width() - picture->Width()) / 2,
            STAGE.top + (STAGE.Height() - picture->Height()) / 2, picture);
    graphics.DrawCorners(STAGE, HqPicture::FileTopLeft);
    if (!HasButton(HqAction::Order))
        return;
    // The stage lies over the button that the background has there.
    const ScreenRect& order = PlaceOf(HqAction::Order);
    // A mission gets the replay picture. For a thing, the piece of the background that holds the
    // button is copied back over the stage, to the same place it came from. The blit takes left,
    // top, right, bottom, while ScreenRect is ordered left, right, top, bottom.
    if (m_nSection == MISSION_SECTION)
        BlitFrameToBackBuffer(order.left, order.top, graphics.Get(HqPicture::Replay));
    else if (const SpriteFrame* const background = m_Hq.Background())
        BlitFramePart(0, 0, background, {order.left, order.top, order.right, order.bottom}, BackBuffer());
}

void FilesPage::DrawSections() const
{
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const HqMouse mouse = CStrategicScreen::TakeMouse();
    for (int section = 0; section < FILE_SECTIONS; section++)
    {
        const ScreenRect place = SectionPlace(section);
        const bool hasNew = HasNewFile(static_cast<FileSection>(section));
        const bool isShining = hasNew && m_Hq.IsBlinkOn();
        drawing.Panel(place);
        // The mouse alone gives a single outline; the open section and a blinking one get a second
        // line inside it.
        if (section == m_nSection || mouse.IsOver(place) || isShining)
            drawing.Outline(place, drawing.Pixel());
        if (section == m_nSection || isShining)
            drawing.Outline({place.left + 1, place.right - 1, place.top + 1, place.bottom - 1},
                drawing.Pixel(SkinDrawing::MIDDLE));
        // The name moves up by 8 pixels to make room for the word below it.
        drawing.CentredText((place.left + place.right) / 2, place.top + (hasNew ? 12 : 20),
            SECTIONS[section].name, drawing.m_Plain);
        if (hasNew)
            drawing.CentredText((place.left + place.right) / 2, place.top + 32, "new", drawing.m_Small);
    }
}

void FilesPage::DrawState() const
{
    const std::vector<int> files = ListFiles(m_nSection);
    // Counts from 0, hence the 1 added below: the third of seven files reads "3 / 7".
    const auto number = std::ranges::find(files, Entry()) - files.begin();
    const std::pair<std::string_view, std::string> lines[] = {
        {"File", std::to_string(number + 1) + " / " + std::to_string(files.size())},
        {"New", std::to_string(g_lpCampaign->m_NewFiles.size())},
        {"Recruits", std::to_string(g_lpCampaign->m_Recruits.size())},
        {"Budget", std::to_string(RoomForOrders())},
    };
    // In this case only the first line is drawn, which is why Update and Describe also ignore the
    // row of recruits then.
    const int rows = m_Hq.m_bTeams ? 1 : static_cast<int>(std::ssize(lines)); // nobody recruits or orders
    for (int row = 0; row < rows; row++)
    {
        const auto& [words, value] = lines[row];
        const ScreenRect place = StatePlace(row);
        DrawFact(place, words, value);
        if (row == RECRUITS_ROW && CStrategicScreen::TakeMouse().IsOver(place))
            m_Hq.m_Drawing.Outline(place, m_Hq.m_Drawing.Pixel());
    }
}
