/*
 * Shows the campaign's news one at a time in a frame over the city map. The queue is
 * g_lpCampaign->m_News, and its front is the event at hand. ShowNewsFlash first lets Open load and
 * wrap the text, then waits on later passes for a key or click, and Close takes the event off the
 * queue and carries out what follows from it. News that ends the campaign stays in the queue and
 * goes to EndCampaign. Open, ShowNewsFlash and Close read the front, so IsOpen has to be true
 * before they are called.
 */
#include "strategic/NewsFlash.h"

#include "campaign/CampaignStart.h"
#include "campaign/CharacterDatabase.h"
#include "campaign/Decisions.h"
#include "campaign/EmailTurn.h"
#include "campaign/NewsEvents.h"
#include "campaign/Settlement.h"
#include "campaign/SharedCampaign.h"
#include "campaign/TextRecords.h"
#include "devices/DirectInput.h"
#include "devices/SmackerPlayer.h"
#include "display/Drawing2D.h"
#include "network/Network.h"
#include "platform/Platform.h"
#include "strategic/CityView.h"
#include "strategic/HqEntry.h"
#include "strategic/StrategicScreen.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <string_view>
#include <vector>

namespace
{

constexpr SoundEffectId SIREN = 195;
constexpr SoundEffectId BLEEP = 181;

constexpr int TEXT_WIDTH = 438;
constexpr int MIDDLE = 394;
constexpr int MARGIN = 14;
constexpr int MAX_HEIGHT = 560;

// The text of an event, while the faithful are the enemy and after the brood has shown itself. Some files
// have a second text for that.
struct Flash
{
    int32_t event;
    std::string_view early;
    std::string_view late;
    int lateEntry = 0;
};
// LoadNewsText takes the first row with the event's number. The last value chooses the entry in
// the late file; the early text is always entry 0.
constexpr Flash FLASHES[] = {
    {NEWS_LAST_BASE, "msgfaithbad", "msgbroodbad"},
    {3, "Matreq", "Matreq"},
    {NEWS_NEW_TECHNOLOGY, "NEWTEC", "NEWTEC"},
    {NEWS_SUPPLY_REQUEST, "MATreq", "MATreq"},
    {NEWS_SUPPLIES_HALTED, "MATfail", "MATfail"},
    {NEWS_SPECIMEN_FAILED, "MSGBADspec", "MSGBADspec"},
    {NEWS_FIRST_SPECIMEN, "MSGSpecINT", "MSGSpecINT"},
    {NEWS_FIRST_SPECIMEN + 1, "MSGSpecSAT", "MSGSpecSAT"},
    {NEWS_FIRST_SPECIMEN + 2, "MSGSpecSPA", "MSGSpecSPA"},
    {NEWS_FIRST_SPECIMEN + 3, "MSGSpecTIT", "MSGSpecTIT"},
    {NEWS_FIRST_SPECIMEN + 4, "MSGSpecKIN", "MSGSpecKIN"},
    {NEWS_CRASH, "MSGhelicrash", "MSGhelicrash"},
    {NEWS_ALL_PORTALS_FOUND, "HIVEall", "HIVEall"},
    {NEWS_CACHE_FOUND, "MSGcache", "MSGcache"},
    {NEWS_FCP_ATTACKED, "FCPAtak", "FCPAtak", 1},
    {NEWS_HQ_ATTACKED, "HQAtak", "HQAtak", 1},
    {NEWS_UPLINK_ATTACKED, "MSGuplinkcapt", "MSGuplinkcapt"},
    {NEWS_LAB_ATTACKED, "LABAtak", "LABAtak", 1},
    {NEWS_SUPPLIES_ARRIVE, "MSGSupplyArrive", "MSGSupplyArrive"},
    {NEWS_SUPPLIES_DEPART, "MSGSupplyDepart", "MSGSupplyDepart"},
    {NEWS_BREEDING_HIVE, "HIVEbreed", "HIVEbreed"},
    {NEWS_PORTAL_HIVE, "HIVEportal", "HIVEportal"},
    {NEWS_PLAGUE_HIVE, "HIVEplague", "HIVEplague"},
    {NEWS_CAMPAIGN_LOST, "msgfaithgameover", "msgbroodgameover"},
    {NEWS_UPLINK_LOST, "MSGuplinklost", "MSGuplinklost"},
    {258, "MSGspecGameOver", "MSGspecGameOver"},
    {NEWS_CAMPAIGN_WON, "MSGvictory", "MSGvictory"},
};
// Three of the eight stages begin without a word.
constexpr std::string_view STAGE_FILES[] = {
    "splashone", "", "splashtwo", "", "", "splashthree", "splashfour", "splashfive"};

KeyedText LoadFlash(std::string_view file, int entry = 0, std::span<const std::string> arguments = {})
{
    // No file name gives an empty text, which Open takes as nothing to show.
    if (file.empty())
        return {};
    return LoadKeyedText(
        std::string("data/levels/text/files/screen flashes/").append(file) + ".txt", entry, arguments);
}

KeyedText MemberFlash(int member, std::string_view his, std::string_view hers)
{
    // Difficulty 0 gives "2", 1 gives "3", and any other value "4".
    constexpr std::array DAYS = {"2", "3", "4"};
    const MemberRecord* const record = g_lpCharacterDatabase->GetMemberById(member + 1);
    if (!record)
        return {};
    const int32_t difficulty = g_lpGameState->m_nDifficulty;
    const std::string arguments[] = {
        "", record->m_szNickname, DAYS[difficulty == 0 || difficulty == 1 ? difficulty : 2]};
    return LoadFlash(record->m_bMale ? his : hers, 0, arguments);
}

} // namespace

KeyedText LoadNewsText(int32_t event)
{
    // These cases come before the table because their texts depend on the game, the stage or the
    // member. An event that is found nowhere gives an empty text.
    if (event == NEWS_TURN_SENT)
    {
        const std::string folder =
            Platform::PlayerFolder() + '/' + EmailGameFolder(g_lpGameState->m_szGameName);
        return LoadFlash("PBEM", g_bLastTurn ? 1 : 0, std::array{std::string(), g_szSentTurn, folder});
    }
    const int32_t stage = g_lpCampaign->m_nStage;
    if (event == NEWS_STAGE)
        return LoadFlash(STAGE_FILES[std::clamp(stage, 0, STAGE_OF_THE_MIND)]);
    // The member is part of the number: NEWS_FIRST_INJURED + 5 is member 5. The range ends where
    // that of the returned begins, so the two must stay in this order.
    if (event >= NEWS_FIRST_INJURED && event < NEWS_FIRST_RETURNED)
        return MemberFlash(event - NEWS_FIRST_INJURED, "MSGmaleinjury", "MSGfemaleinjury");
    if (event >= NEWS_FIRST_RETURNED && event < NEWS_FIRST_RETURNED + CCharacterDatabase::FILE_CHARACTERS)
        return MemberFlash(event - NEWS_FIRST_RETURNED, "MSGcharacterbroodmale", "MSGcharacterbroodfemale");
    const auto* const flash = std::ranges::find(FLASHES, event, &Flash::event);
    if (flash == std::end(FLASHES))
        return {};
    // Up to stage 1 the early text is used, from stage 2 on the late one.
    return stage > 1 ? LoadFlash(flash->late, flash->lateEntry) : LoadFlash(flash->early);
}

bool NewsFlash::IsOpen() const
{
    // On any screen other than the map the news waits in the queue.
    return m_Hq.Shown() == MAP_SCREEN && !g_lpCampaign->m_News.empty();
}

void NewsFlash::Open()
{
    std::vector<int32_t>& news = g_lpCampaign->m_News;
    const int32_t event = news.front();
    KeyedText text = LoadNewsText(event);
    // An event without a text is still closed properly, so that its cell or its decision is dealt
    // with. The end of the campaign has to be seen, though, and gets a title of its own.
    if (text.title.empty() && text.body.empty())
    {
        if (!IsCampaignOver())
            return Close(true); // nothing to be read
        text.title = event == NEWS_TURN_SENT      ? g_szSentTurn
                     : event == NEWS_CAMPAIGN_WON ? "The city is free."
                                                  : "The city is lost.";
    }
    // Relies on the numbers of the attacks lying side by side, from NEWS_FCP_ATTACKED to
    // NEWS_LAB_ATTACKED.
    const bool isAttack = event >= NEWS_FCP_ATTACKED && event <= NEWS_LAB_ATTACKED;
    m_Hq.m_Sounds.Play(isAttack ? SIREN : BLEEP);
    // Has to be added before the text is wrapped. Where the host leads, a click only closes the
    // news, so no choice is offered.
    if (event == NEWS_CACHE_FOUND)
        text.body += IsLedByHost() ? "\nYour host decides what becomes of it.\n"
                                   : "\nLeft click: take it all. Right click: leave it there.\n";
    m_szTitle = text.title;
    m_Text.WrapText(text.body, TEXT_WIDTH, m_Hq.m_Drawing.m_Plain);
    m_bBuilt = true;

    // What comes out of the blue must not be closed by a click that was meant for something else.
    constexpr unsigned QUIET_PASSES = 20, GRACE = 6;
    // If the last flash was closed at pass 95 and this one opens at 100, clicks count at once. If
    // it was closed at 50, they count from pass 106.
    m_nReady = m_Hq.Pass() + (m_Hq.Pass() - m_nClosed > QUIET_PASSES ? GRACE : 0);
}

// Of a size that the frame's pieces fill without a gap.
ScreenRect NewsFlash::Place() const
{
    constexpr int STEP = 22;
    constexpr int SMALLEST = 39;
    constexpr int WIDTH = 485;
    const int needed = m_Text.Height() + m_Hq.m_Drawing.m_Title.m_nHeight + 2 * MARGIN;
    // Rounded up to whole steps: 100 pixels need (61 + 21) / 22 = 3 steps, which makes 39 + 66 =
    // 105. The limit is 521 / 22 = 23 steps, or 545 pixels; longer texts have to be scrolled.
    const int steps = std::min((needed - SMALLEST + STEP - 1) / STEP, (MAX_HEIGHT - SMALLEST) / STEP);
    const int height = SMALLEST + STEP * steps;
    return ScreenRect::Sized(MIDDLE - WIDTH / 2, 300 - height / 2, WIDTH, height);
}

void NewsFlash::ShowNewsFlash(const HqMouse& mouse)
{
    constexpr int WHEEL_STEP = 40;

    g_lpCampaign->m_nAttendedMission = -1; // the news comes before any job
    // The pass that opens a flash handles no input, so a key that closed the one before cannot
    // close this one as well.
    if (!m_bBuilt)
        return Open();
    const CDirectInput& input = *g_pDirectInput;
    const bool isCache = g_lpCampaign->m_News.front() == NEWS_CACHE_FOUND;
    const bool isOver = mouse.IsOver(Place());
    // Must agree with the height that Draw gives the text, or scrolling would stop too early or
    // too late.
    const int textHeight = Place().Height() - m_Hq.m_Drawing.m_Title.m_nHeight - 2 * MARGIN;
    m_Text.Scroll(mouse.wheel * WHEEL_STEP, textHeight);
    // The waiting time holds for the mouse alone; Return, Enter and Escape work from the first
    // pass after opening.
    const bool isMeant = isOver && m_Hq.Pass() >= m_nReady;
    if (input.WasKeyStruck(SCAN_RETURN) || input.WasKeyStruck(SCAN_KEYPAD_ENTER) ||
        (isMeant && mouse.leftPressed))
        Close(true);
    else if (isCache && (input.WasKeyStruck(SCAN_ESCAPE) || (isMeant && mouse.rightPressed)))
        Close(false);
}

void NewsFlash::Hear(const DecisionAnswer& answer)
{
    if (answer.result == 0)
        m_Hq.Refuse("The budget has no room for all of it. The rest stays where it is.");
    // Compares the sites with the copy that Close made before the decision, and moves the map to a
    // site that has changed. Without such a copy the loop does nothing.
    for (size_t i = 0; i < m_SitesBefore.size(); i++)
        if (g_lpCampaign->m_Sites[i] != m_SitesBefore[i])
            CentreCity(m_SitesBefore[i].Cell()); // whoever pays for it
}

void NewsFlash::Close(bool accepted)
{
    // Reset before any of the ways out, so that the next pass builds whatever is then at the
    // front.
    m_bBuilt = false;
    m_nClosed = m_Hq.Pass();
    std::vector<int32_t>& news = g_lpCampaign->m_News;
    const int32_t event = news.front();
    // Tested before the news with a cell, since a higher number would pass that test, too.
    if (event >= FIRST_LAST_NEWS)
        return EndCampaign(event);
    // Such news takes three places in the queue: the event and the two coordinates of its cell.
    // All three have to go, or a coordinate would be read as the next event.
    if (event >= FIRST_NEWS_WITH_CELL)
    {
        CentreCity({news[1], news[2]});
        news.erase(news.begin(), news.begin() + 3);
        return;
    }
    news.erase(news.begin());
    // Only the cache asks a question, so the parameter has no effect on other news, nor where the
    // host decides.
    if (event != NEWS_CACHE_FOUND || IsLedByHost())
        return;
    // Copied before Decide, because Hear needs the sites as they were before the answer.
    m_SitesBefore = g_lpCampaign->m_Sites;
    Decide({.kind = DecisionKind::AnswerCache, .accept = accepted});
}

void NewsFlash::EndCampaign(int32_t event)
{
    // A turn that has been sent needs no film and no second sending, and leads straight to the
    // front end.
    if (event != NEWS_TURN_SENT)
    {
        g_pDirectInput->SetCursorSprite(nullptr);
        PlayFullScreenMovie(FilmOfWar(event == NEWS_CAMPAIGN_WON), FILM_MUST_BE_SEEN);
        // In a game by e-mail the turn still has to go to the other side. If sending fails, the
        // campaign ends here as in any other game.
        if (g_lpNetwork->m_nGameType == GAME_BY_EMAIL && !g_bLastTurn)
        {
            // Only missions that are followed by another one have been counted.
            if (!m_Hq.m_Entry.isMissionOver)
                g_lpGameState->m_nMissionCount++;
            if (SendTurn())
                return; // which is the next of the news
        }
    }
    m_Hq.Finish(HQ_TO_FRONT_END);
}

void NewsFlash::Draw() const
{
    // Between two flashes there is no text to draw, although IsOpen may already be true.
    if (!m_bBuilt)
        return;
    const SkinDrawing& drawing = m_Hq.m_Drawing;
    const ScreenRect place = Place();
    const int titleHeight = drawing.m_Title.m_nHeight;
    DarkenRect16(place.left, place.top, place.Width(), place.Height());
    g_lpNetwork->DrawMessageFrame(place.left, place.top, place.Width(), place.Height());
    // The title's font is picked to suit its width, but the space below it is that of the title
    // font, as in Place.
    drawing.CentredText(
        MIDDLE, place.top + MARGIN, m_szTitle, drawing.PickFontForWidth(m_szTitle, TEXT_WIDTH));
    m_Text.Draw(MIDDLE - TEXT_WIDTH / 2, place.top + MARGIN + titleHeight,
        place.Height() - titleHeight - 2 * MARGIN, drawing.Colour());
}
