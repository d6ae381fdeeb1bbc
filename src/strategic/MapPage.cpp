/*
 * Turns the mouse and keys of each pass into scrolling, steps through jobs, nests and sites, and
 * the opening of a job in the panel. Update first notes new jobs and lost sites and follows what
 * friends have open; an open panel then gets the input, and only without one do the view,
 * overview, cards, site rows and city get their turn. The scroll position is kept in the campaign,
 * while the page remembers which job, nest and site it showed last. In a shared campaign a click
 * merely asks the shared headquarters to open a job, and FollowFriends opens the panel once that
 * job is the common one.
 */
#include "strategic/MapPage.h"

#include "campaign/CampaignTexts.h"
#include "campaign/City.h"
#include "campaign/CityMissions.h"
#include "campaign/Decisions.h"
#include "campaign/MissionParameters.h"
#include "campaign/OwnMissions.h"
#include "campaign/SharedCampaign.h"
#include "campaign/SharedHeadquarters.h"
#include "campaign/Stages.h"
#include "devices/DirectInput.h"
#include "interface/InterfaceSounds.h"
#include "network/Network.h"
#include "services/GameFlags.h"
#include "strategic/CityJobs.h"
#include "strategic/CityView.h"
#include "strategic/StrategicScreen.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <utility>

namespace
{

constexpr SoundEffectId NEW_JOB = 189;

// The job whose sign on the map is there; -1: none.
int JobAt(int x, int y)
{
    const std::vector<int> jobs = ListJobs();
    const auto job = std::ranges::find_if(jobs,
        [=](int slot)
        {
            const HqPoint sign = PointOf(g_lpCampaign->m_Missions[slot].Cell());
            // The place that answers is a square reaching SIGN_SIZE to each side, twice as far as
            // the drawn sign, so a near miss still counts. Where two signs overlap, the first job
            // in the list wins.
            return std::max(std::abs(sign.x - x), std::abs(sign.y - y)) <= SIGN_SIZE;
        });
    return job == jobs.end() ? -1 : *job;
}

// After the last one comes the first again.
template <class Value> Value NextOf(const std::vector<Value>& list, const Value& present)
{
    const auto found = std::ranges::find(list, present);
    // A value that is not in the list leads to the first one too, which is how the initial -1
    // works: in {2, 5, 7}, 5 gives 7, while 7 and -1 both give 2. The list must not be empty.
    return found == list.end() || found + 1 == list.end() ? list.front() : *(found + 1);
}

std::string JobText(const CityMission& mission)
{
    std::string text(LabelOfMission(EffectiveMissionNumber(mission)).name);
    if (IsPressing(mission))
        text += ", " + std::to_string(TimeLeft(mission) / HOUR) + " hours left";
    return text + "\rClick: see what it is about and choose who goes.";
}

std::string NestText(CityCell cell)
{
    // ClickMap refuses with this same text when no one can set out, so what the pointer shows and
    // what a click answers agree.
    if (CanSetOutFor(cell))
        return IsLedByHost() ? "A nest of the brood.\rYour host says when you set out against it."
                             : "A nest of the brood.\rClick: set out against it.";
    return g_lpCampaign->m_nStage == STAGE_OF_THE_MIND
               ? "A nest of the brood. It will live as long as the Mind does.\rThe portal leads there."
               : "A nest of the brood. We do not know yet how to destroy it.\rHold our sites until we do.";
}

} // namespace

MapPage::MapPage(CStrategicScreen& hq) : HqPage(hq), m_Panel(hq) {}

ScreenRect MapPage::SiteRowPlace(int row)
{
    // Drawing, clicks and descriptions all take the place from here, so they cannot drift apart.
    // Rows are 36 apart and 34 high, which leaves a gap of 2.
    return ScreenRect::Sized(HQ_STATE.left, 200 + 36 * row, HQ_STATE.Width(), 34);
}

ScreenRect MapPage::CardPlace(int row)
{
    return ScreenRect::Sized(HQ_CHOICES.left, 172 + 28 * row, 120, 26);
}

void MapPage::Enter()
{
    const bool isFirst = m_Hq.Pass() == 0;
    // Jobs that are already there are noted here and the list of begun ones is dropped, so the
    // next Update neither plays the sound for them nor lets their cards slide in.
    NoteChangedJobs();
    // Cleared before the panel can end this method, or an old change would move the view at a
    // later visit.
    const bool haveJobsChanged = std::exchange(m_bJobsChanged, false);
    if (m_Panel.IsOpen())
        return m_Panel.Reopen();
    // In a shared campaign the common job decides what is open, and FollowFriends sees to that.
    const int left = IsShared() ? -1 : m_Hq.m_Entry.leftMission;
    // Only the first entry leads back to the mission that was left, and only if its slot is still
    // taken.
    if (isFirst && left != -1 && !g_lpCampaign->m_Missions[left].IsFree())
    {
        CentreCity(g_lpCampaign->m_Missions[left].Cell());
        m_nJob = left;
        m_Panel.Open(left, m_Hq.m_Entry.squad);
    }
    else if (std::vector<int> jobs = ListJobs(); haveJobsChanged && !jobs.empty())
    {
        // Sorted by slot, so that the step from m_nJob goes to the next slot in order and every
        // job gets its turn.
        std::ranges::sort(jobs);
        ShowNextOf(jobs);
    }
    else if (isFirst)
        ShowNextSite(SITE_FCP);
}

// A job waits as it is, but friends go on choosing meanwhile.
void MapPage::Leave()
{
    if (IsShared())
        m_Panel.Hide();
}

void MapPage::FollowFriends()
{
    const SharedHeadquarters* const shared = FindSharedHeadquarters();
    if (!shared)
        return;
    const SharedJob& job = shared->Job();
    // The slot can be freed while friends still have it open; the panel must not show an empty
    // mission.
    if (!job.IsOpen() || g_lpCampaign->m_Missions[job.slot].IsFree())
        return m_Panel.Hide();
    // Only a change of job moves the view. Centring in every pass would keep the player from
    // looking around. The squad below is set each time, since friends may change it while the job
    // stays the same.
    if (m_Panel.Slot() != job.slot)
    {
        m_nJob = job.slot;
        CentreCity(g_lpCampaign->m_Missions[job.slot].Cell());
        m_Panel.Open(job.slot, job.squad);
    }
    m_Panel.SetSquad(job.squad);
}

// Nobody is called when a house falls because nobody came.
void MapPage::TellOfLostSites()
{
    struct Loss
    {
        CitySiteKind kind;
        std::string_view one;
        std::string_view many;
    };
    constexpr Loss LOSSES[] = {{SITE_HQ, "a headquarters", "headquarters"},
        {SITE_LAB, "a laboratory", "laboratories"}, {SITE_FCP, "a command post", "command posts"},
        {SITE_FUNDING, "a friend who paid for us", "friends who paid for us"}};

    // Leaving before m_nKnownSites is renewed only puts the news off: a site that falls meanwhile
    // is still found missing later.
    if (m_Hq.Pass() <= CStrategicScreen::FIRST_LOOK || !m_Hq.Told().empty()) // which has to be read first
        return;
    // Nobody knows those who have not paid yet.
    const auto isKnown = [](const CitySite& site) { return site.m_bActive || site.m_nKind == SITE_FCP; };
    // One bit for each site, so SITES must not exceed 32.
    uint32_t standing = 0;
    for (int i = 0; i < CCampaign::SITES; i++)
        standing |= uint32_t{isKnown(g_lpCampaign->m_Sites[i])} << i;
    // What was known before and stands no more: 1011 before and 1001 now leave 0010. A site that
    // has newly appeared sets no bit here and is simply remembered.
    const uint32_t fallen = std::exchange(g_lpCampaign->m_nKnownSites, standing) & ~standing;
    std::vector<std::string> losses;
    for (const Loss& loss : LOSSES)
    {
        int count = 0;
        // The kind comes from the fixed table, because a command post counts as fallen only once
        // its own m_nKind has changed.
        for (int i = 0; i < CCampaign::SITES; i++)
            count += (fallen >> i & 1) != 0 && SITE_KINDS[i] == loss.kind;
        if (count == 1)
            losses.emplace_back(loss.one);
        else if (count > 1)
            losses.push_back(std::to_string(count) + ' ' + std::string(loss.many));
    }
    if (!losses.empty())
        m_Hq.Tell("We have lost " + JoinNames(losses) + '.');
}

// --- What the player does

void MapPage::Update(const HqMouse& mouse)
{
    for (const int slot : NoteChangedJobs())
    {
        // DrawCards measures from this pass how far the card has slid in.
        m_CardPasses[slot] = m_Hq.Pass();
        m_Hq.m_Sounds.Play(NEW_JOB);
    }
    TellOfLostSites();
    FollowFriends();
    if (m_Panel.IsOpen())
    {
        // The panel gets every pass but one with a click beside it. In a shared campaign it gets
        // that too, since one player's click must not close what all have open.
        if (mouse.IsOver(m_Panel.Place()) || !mouse.leftPressed || IsShared())
            return m_Panel.Update(mouse);
        m_Panel.Close(); // a click beside it goes on as usual
    }
    MoveView(mouse);
    // After MoveView, so that a press in the overview has the last word on the position.
    ClickOverview(mouse);

    const std::vector<int> jobs = ListJobs();
    // With a session open, Return belongs to the chat.
    const bool opensChat = g_lpNetwork->IsSessionOpen();
    if (!opensChat && g_pDirectInput->WasKeyStruck(SCAN_RETURN))
    {
        if (jobs.empty())
        {
            // Without jobs Return acts like a click on the nest that ShowNextNest has brought up,
            // unless the view has since moved away from it.
            if (IsCentred(m_Nest))
                ClickMap(m_Nest);
            return;
        }
        // The news and the Tab key lead to a job: it is the one that is meant.
        const auto centred = std::ranges::find_if(
            jobs, [](int slot) { return IsCentred(g_lpCampaign->m_Missions[slot].Cell()); });
        return OpenJob(centred == jobs.end() ? jobs.front() : *centred);
    }
    if (!mouse.leftPressed)
        return;
    for (int row = 0; row < std::ssize(jobs); row++)
        if (mouse.IsOver(CardPlace(row)))
            return OpenJob(jobs[row]);
    for (int row = 0; row < std::ssize(SITE_ROWS); row++)
        if (mouse.IsOver(SiteRowPlace(row)))
            return ShowNextSite(SITE_ROWS[row].kind);
    if (!mouse.IsOver(HQ_WINDOW))
        return;
    // Jobs come before nests, so a sign that covers a nest opens the job.
    if (const int slot = JobAt(mouse.x, mouse.y); slot != -1)
        return OpenJob(slot);
    ClickMap(CellAt(mouse.x, mouse.y));
    // A click that opened nothing may be the start of a drag; MoveView ends it when the button is
    // no longer held.
    if (!m_Panel.IsOpen())
    {
        m_bDragging = true;
        m_DragPoint = {mouse.x, mouse.y};
    }
}

void MapPage::Hear(const DecisionAnswer& answer)
{
    m_Hq.TellWhatIsMissing(ListMembers(answer.decision.members)); // the squad was refilled
}

void MapPage::ClickMap(CityCell cell)
{
    if (!IsTargetShown(cell))
        return;
    if (g_lpCampaign->m_Missions[CCampaign::OWN_MISSION].m_nMission == MISSION_MIND)
        return m_Hq.Refuse("The Mind comes first: its nest cannot wait.");
    if (m_Hq.IsHostsAffair())
        return;
    if (!CanSetOutFor(cell))
        return m_Hq.Refuse(NestText(cell));
    // No panel is opened here: FollowFriends does so when the job has become the common one.
    if (SharedHeadquarters* const shared = FindSharedHeadquarters())
        return shared->OpenOwnJob(cell);
    // The offer has to come first, because OpenJob reads the cell of this slot to centre the view.
    OfferOwnMission(cell);
    OpenJob(CCampaign::OWN_MISSION);
}

void MapPage::OpenJob(int slot)
{
    PlayClick();
    if (SharedHeadquarters* const shared = FindSharedHeadquarters())
        return shared->OpenJob(slot);
    m_nJob = slot;
    CentreCity(g_lpCampaign->m_Missions[slot].Cell());
    m_Panel.Open(slot);
}

void MapPage::ShowNextOf(const std::vector<int>& jobs)
{
    // The caller makes sure that there is a job, as NextOf needs one; Enter and Press both check.
    m_nJob = NextOf(jobs, m_nJob);
    CentreCity(g_lpCampaign->m_Missions[m_nJob].Cell());
}

void MapPage::ShowNextNest()
{
    m_Nest = NextOf(ListOwnTargets(), m_Nest);
    CentreCity(m_Nest);
}

void MapPage::ShowNextSite(CitySiteKind kind)
{
    // The search begins behind the site shown last and ends with that site itself, so a lone one
    // is centred again. From the initial -1 it begins at 0. If no active site of this kind is
    // left, the view stays where it is.
    for (int i = 1; i <= CCampaign::SITES; i++)
    {
        const int number = (m_nSite + i + CCampaign::SITES) % CCampaign::SITES;
        const CitySite& site = g_lpCampaign->m_Sites[number];
        if (site.m_nKind != kind || !site.m_bActive)
            continue;
        m_nSite = number;
        return CentreCity(site.Cell());
    }
}

void MapPage::Press(HqAction action, const HqMouse& /*mouse*/)
{
    if (!IsShared())
        m_Panel.Close();
    // Every other action that arrives here steps through the command posts. Nests get their turn
    // only when nobody calls, and CanPress keeps the button dark when there are none either.
    if (action != HqAction::NextJob)
        ShowNextSite(SITE_FCP);
    else if (ListJobs().empty())
        ShowNextNest();
    else
        ShowNextOf(ListJobs());
}

bool MapPage::HasButton(HqAction action) const
{
    return action != HqAction::Ready;
}

bool MapPage::CanPress(HqAction action) const
{
    return action != HqAction::NextJob || !ListJobs().empty() || !ListOwnTargets().empty();
}

void MapPage::MoveView(const HqMouse& mouse)
{
    constexpr int STEP = 16;
    const CDirectInput& input = *g_pDirectInput;
    const CityCorner corner = ShownCorner();
    // The pointer at the screen's edge scrolls only while the game is in front and no drag in the
    // overview has run over the edge.
    const bool isPointing = g_bApplicationActive && !m_bInOverview;
    const auto isAsked = [&](int key, bool isAtEdge)
    { return input.IsKeyDown(key) || (isPointing && isAtEdge); };
    int x = corner.x;
    int y = corner.y;
    // Each difference is -1, 0 or 1, so opposite keys cancel out and the view moves 16 pixels a
    // pass.
    x += STEP * (isAsked(SCAN_RIGHT, mouse.x >= 799) - isAsked(SCAN_LEFT, mouse.x <= 0));
    y += STEP * (isAsked(SCAN_DOWN, mouse.y >= 599) - isAsked(SCAN_UP, mouse.y <= 0));
    m_bDragging = m_bDragging && mouse.leftHeld;
    if (m_bDragging)
    {
        // The city follows the pointer, so the corner goes the other way: 10 to the right takes 10
        // off x. The drag point is renewed in each pass, so that only the latest movement counts.
        x -= mouse.x - m_DragPoint.x;
        y -= mouse.y - m_DragPoint.y;
        m_DragPoint = {mouse.x, mouse.y};
    }
    if (x == corner.x && y == corner.y)
        return;
    // The wish is stored, read back as the corner that is really shown, and stored again.
    // Otherwise steps against the city's edge would add up and have to be undone before the view
    // moved back.
    g_lpCampaign->m_nScrollX = x;
    g_lpCampaign->m_nScrollY = y;
    const CityCorner moved = ShownCorner();
    g_lpCampaign->m_nScrollX = moved.x;
    g_lpCampaign->m_nScrollY = moved.y;
}

void MapPage::ClickOverview(const HqMouse& mouse)
{
    const bool isPressed = mouse.leftPressed && mouse.IsOver(OVERVIEW); // and perhaps released already
    // The press alone is enough for one pass, so a click that is already over still centres the
    // view. After that the drag lasts as long as the button is held, even outside the overview.
    m_bInOverview = isPressed || (m_bInOverview && mouse.leftHeld);
    // The limits keep such a drag at the overview's rim. With its left edge at 20 and 2 pixels a
    // cell, x = 50 gives cell 15.
    if (m_bInOverview)
        CentreCity({(std::clamp(mouse.x, OVERVIEW.left, OVERVIEW.right) - OVERVIEW.left) / OVERVIEW_CELL,
            (std::clamp(mouse.y, OVERVIEW.top, OVERVIEW.bottom) - OVERVIEW.top) / OVERVIEW_CELL});
}

std::vector<int> MapPage::NoteChangedJobs()
{
    std::vector<int> begun;
    for (int slot = 0; slot < CCampaign::MISSIONS; slot++)
    {
        // The start time tells one job from the next in the same slot, and -1 stands for no job.
        // The known starts begin at 0, so the first call also takes an empty slot for changed.
        const int32_t start = IsJob(slot) ? g_lpCampaign->m_Missions[slot].m_nStart : -1;
        if (std::exchange(m_KnownStarts[slot], start) == start)
            continue;
        m_bJobsChanged = true;
        // A job that has ended sets the flag but is not reported as begun.
        if (start != -1)
            begun.push_back(slot);
    }
    return begun;
}

std::string MapPage::Describe(int x, int y) const
{
    // The panel lies on top, so it answers first for its own place; beside it, cards, sites and
    // nests still describe themselves.
    if (m_Panel.IsOpen() && m_Panel.Place().Contains(x, y))
        return m_Panel.Describe(x, y);
    const std::vector<int> jobs = ListJobs();
    for (int row = 0; row < std::ssize(jobs); row++)
        if (CardPlace(row).Contains(x, y))
            return JobText(g_lpCampaign->m_Missions[jobs[row]]);
    for (int row = 0; row < std::ssize(SITE_ROWS); row++)
        if (SiteRowPlace(row).Contains(x, y))
            return std::string(SITE_ROWS[row].name) + "\rClick: go there.";
    if (OVERVIEW.Contains(x, y))
        return "The whole city. Click: go there.";
    if (HQ_WINDOW.Contains(x, y))
    {
        if (const int slot = JobAt(x, y); slot != -1)
            return JobText(g_lpCampaign->m_Missions[slot]);
        const CityCell cell = CellAt(x, y);
        if (IsTargetShown(cell))
            return NestText(cell);
        for (const CitySite& site : g_lpCampaign->m_Sites)
            if (site.m_bActive && site.Cell() == cell)
                for (const SiteRow& row : SITE_ROWS)
                    if (row.kind == site.m_nKind)
                        return std::string(row.name);
    }
    // Nothing in particular lies there, so an open panel answers once more before the general
    // hints.
    if (m_Panel.IsOpen())
        return m_Panel.Describe(x, y);
    if (IsLedByHost())
        return m_Hq.TellOfTime() + "\rOpen any job that waits, equip the squad, or press Return to talk.";
    if (jobs.empty())
        return ListOwnTargets().empty()
                   ? "All is quiet. Let time pass faster with the plus key until somebody calls."
                   : "Nobody calls, but the brood does not rest.\r\"Next job\" shows its nests: click on "
                     "one and set out against it.";
    return "Somebody needs help: click on a blinking ring or on its card.\rDrag the city to look around.";
}
