/*
 * Carries the campaign from one mission to the next with plain message boxes and a running clock.
 * Entering it starts a new campaign if none has been entered yet, settles the last mission and
 * hires recruits. Each pass then does the first thing that applies: launch, tell one piece of
 * news, offer missions, ask about leaving, or let time go by. A result of 0 keeps the screen;
 * others tell the caller where to go. The campaign and the clock are global, while the record of
 * what was already offered lasts only as long as the screen.
 */
#include "shell/MissingHq.h"

#include "campaign/CampaignClock.h"
#include "campaign/CampaignStart.h"
#include "campaign/CityMissions.h"
#include "campaign/Depot.h"
#include "campaign/MissionSetUp.h"
#include "campaign/NewsEvents.h"
#include "campaign/OwnMissions.h"
#include "campaign/Recruits.h"
#include "campaign/Settlement.h"
#include "campaign/Stages.h"
#include "campaign/StartingKits.h"
#include "devices/DirectInput.h"
#include "devices/SmackerPlayer.h"
#include "display/DirectDraw.h"
#include "frontend/PickerTables.h"
#include "network/Network.h"
#include "platform/Keys.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <set>
#include <string>
#include <utility>

namespace
{

constexpr int SPEED = 256; // steps of the clock a pass: a day goes by in seconds

constexpr std::pair<int32_t, std::string_view> NEWS_TEXTS[] = {
    {NEWS_LAST_BASE, "Only one of our bases is left."},
    {NEWS_NEW_TECHNOLOGY, "The lab has new equipment for us."},
    {NEWS_SUPPLY_REQUEST, "Supplies are asked for."},
    {NEWS_SUPPLIES_HALTED, "No more supplies get through."},
    {NEWS_SPECIMEN_FAILED, "The specimen was of no use to the lab."},
    {NEWS_CRASH, "Something has crashed in the city."},
    {NEWS_ALL_PORTALS_FOUND, "All portals are found."},
    {NEWS_CACHE_FOUND, "A hidden store was found."},
    {NEWS_FCP_ATTACKED, "Our command post is attacked!"},
    {NEWS_HQ_ATTACKED, "Our headquarters are attacked!"},
    {NEWS_UPLINK_ATTACKED, "The uplink is attacked!"},
    {NEWS_LAB_ATTACKED, "The lab is attacked!"},
    {NEWS_SUPPLIES_ARRIVE, "Supplies are on their way to us."},
    {NEWS_SUPPLIES_DEPART, "Supplies are leaving the city."},
    {NEWS_BREEDING_HIVE, "A breeding hive has grown."},
    {NEWS_PORTAL_HIVE, "A hive with a portal has grown."},
    {NEWS_PLAGUE_HIVE, "A plague hive has grown."},
    {NEWS_CAMPAIGN_LOST, "The brood has won."},
    {NEWS_UPLINK_LOST, "The uplink is lost."},
};

// The stage and the number ranges are tested before the table, so a table entry whose number fell
// into one of those ranges would not be shown. A number that nothing matches still gives a text,
// such as "News 57".
std::string NewsText(int32_t number)
{
    if (number == NEWS_STAGE && g_lpCampaign->m_nStage == 0)
        return "The cult has taken to the streets.\r \r"
               "Soldiers who are selected wait for your orders.\r"
               "Deselect them with a right click, and they fight on their own.";
    if (number == NEWS_STAGE)
        return std::string(PICKER_STAGES[g_lpCampaign->m_nStage]);
    if (number >= NEWS_FIRST_RETURNED && number < NEWS_FIRST_RETURNED + 8)
        return "A soldier is back from the hospital.";
    if (number >= NEWS_FIRST_INJURED && number < NEWS_FIRST_RETURNED)
        return "A soldier is in hospital.";
    if (number >= NEWS_FIRST_SPECIMEN && number < NEWS_CRASH)
        return "The lab has examined a new specimen.";
    const auto* const found =
        std::ranges::find(NEWS_TEXTS, number, &std::pair<int32_t, std::string_view>::first);
    return found == std::end(NEWS_TEXTS) ? "News " + std::to_string(number) : std::string(found->second);
}

std::string TimeText(int32_t clock)
{
    // Days count from 1 and only minutes are padded: one day, nine hours and five minutes on the
    // clock read "Day 2, 9:05".
    const int32_t minute = clock % HOUR / MINUTE;
    return "Day " + std::to_string(clock / DAY + 1) + ", " + std::to_string(clock % DAY / HOUR) +
           (minute < 10 ? ":0" : ":") + std::to_string(minute);
}

std::string Describe(const CityMission& mission)
{
    const int32_t now = g_lpGameState->m_nStrategicClock;
    const int32_t number = EffectiveMissionNumber(mission);
    const std::string_view name = PICKER_MISSIONS[number];
    std::string text = TimeText(now) + "\r";
    // Numbered objectives only tell testers something.
    text.append(name.starts_with("Objective") ? "A call for help" : name);
    text.append("\r").append(PICKER_PLACES[mission.m_nLocationKind].name).append("\rLeave no enemy alive.");
    // The time left appears only when it is under ten days, in whole hours rounded down: two days
    // and five and a half hours give "53 hours left".
    if (mission.m_nDeadline - now < 10 * DAY)
        text += "\r" + std::to_string((mission.m_nDeadline - now) / HOUR) + " hours left";
    return text + "\r \rSend the squad?";
}

bool IsYes(std::string_view question)
{
    // Any answer but the tick counts as no.
    return g_lpNetwork->RunMessageBox(question, BOX_TICK_AND_CROSS) == ANSWER_TICK;
}

RosterAssignment ChooseFittest()
{
    constexpr size_t SQUAD = 4;

    std::vector<std::pair<int32_t, int>> members;
    // Health is stored negated so that the ascending sort puts the healthiest first, and equal
    // health falls back to the lower member number. With 80, 95 and 80 for members 0, 1 and 2 the
    // order is 1, 0, 2. The database counts its ids from 1, hence the + 1.
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (!IsMemberUnfit(member))
            members.emplace_back(-g_lpCharacterDatabase->GetMemberById(member + 1)->m_nHealth, member);
    std::ranges::sort(members);
    RosterAssignment squad;
    // Fewer than four fit members give a smaller squad, possibly an empty one, so callers that
    // need a certain size must check m_nTaken. Choosing also hands out the starting kits.
    for (size_t i = 0; i < std::min(members.size(), SQUAD); i++)
    {
        GiveStartingKit(members[i].second);
        squad.Assign(members[i].second, 0, true);
    }
    return squad;
}

class MissingHq : public Screen
{
public:
    explicit MissingHq(ArenaPtr<CCharacterDatabase>& database)
    {
        // The flag is set in the same step that reads it, so later headquarters keep the database
        // and the campaign they find.
        if (!std::exchange(g_bStrategicScreenEntered, true))
        {
            database.reset(); // never two at a time
            database = MakeArena<CCharacterDatabase>();
            StartNewCampaign();
        }
        m_bLaunches = SettleMission();
        // Hires until HireRecruit refuses, without asking the player; the call in the condition
        // does all the work.
        while (HireRecruit(0))
        {
        }
    }

    int32_t Run() override
    {
        // The exchange lets a launch that SettleMission asked for be reported once. The testers'
        // choice is looked at only when there is none.
        if (std::exchange(m_bLaunches, false) || StartForTester())
            return HQ_LAUNCH;
        g_lpDirectDraw->ClearSurface(BACK_BUFFER);
        // News goes before offers, one piece a pass, and the clock stands still until the list is
        // empty.
        if (!g_lpCampaign->m_News.empty())
            return TellNews();
        if (OfferMissions() || OfferOwnMissions())
            return HQ_LAUNCH;
        if (g_pDirectInput->IsKeyDown(SCAN_ESCAPE) && IsYes("Leave the campaign?"))
            return SCREEN_TO_TITLE;
        // Reached only when nothing was told or launched and the player did not leave, so no time
        // passes behind an open question.
        UpdateClock(SPEED);
        ShowTime();
        return 0;
    }

private:
    // Whoever has chosen a mission on the testers' page wants no other.
    static bool StartForTester()
    {
        if (!g_DebugChoice.mission)
            return false;
        // The choice takes over the slot of the player's own missions, and its deadline of NEVER
        // keeps it from running out.
        g_lpCampaign->m_Missions[CCampaign::OWN_MISSION] = {.m_nX = 0,
            .m_nY = 0,
            .m_nMission = g_DebugChoice.missionNumber,
            .m_nLocationKind = g_DebugChoice.locationKind,
            .m_nDeadline = NEVER};
        SetUpMission(CCampaign::OWN_MISSION, ChooseFittest());
        return true;
    }

    static int32_t TellNews()
    {
        const bool isOver = IsCampaignOver();
        std::vector<int32_t>& news = g_lpCampaign->m_News;
        const int32_t number = news.front();
        const bool hasCell = number >= FIRST_NEWS_WITH_CELL && number < FIRST_LAST_NEWS;
        // News with a cell takes up three entries, the number and two more, and other news one.
        // Erasing the wrong count would make the next pass read part of a cell as a news number.
        news.erase(news.begin(), news.begin() + (hasCell ? 3 : 1));
        const std::string text = TimeText(g_lpGameState->m_nStrategicClock) + "\r" + NewsText(number);
        if (number == NEWS_CACHE_FOUND)
            AcceptFoundCache();
        // The box is shown in both cases, but once the campaign is over the answer no longer
        // matters: the film and the way to the front end follow either way.
        const bool goesOn =
            IsYes(text + (isOver ? "\r \rThe city is lost." : "\r \rGo on with the campaign?"));
        if (!isOver)
            return goesOn ? 0 : SCREEN_TO_TITLE;
        PlayFullScreenMovie("data/FMV/mix_losegame.smk");
        return HQ_TO_FRONT_END;
    }

    bool Offer(int slot)
    {
        const CityMission& mission = g_lpCampaign->m_Missions[slot];
        const RosterAssignment squad = ChooseFittest();
        const bool isLastBattle = mission.m_nMission == LAST_BATTLE; // its squad waits there
        // This test comes before the mission is noted as asked, so one that fails for want of
        // soldiers can still be offered when more are fit.
        if (!isLastBattle && (squad.m_nTaken == 0 || squad.m_nTaken < RequiredSquad(mission)))
            return false;
        // The insert notes the mission before the question is put, so a second pass with the same
        // slot and start stops here without a box. A new mission in that slot with another start
        // is asked about again.
        if (!m_Declined.insert({slot, mission.m_nStart}).second || !IsYes(Describe(mission)))
            return false;
        LaunchMission(slot, squad);
        return true;
    }

    bool OfferMissions()
    {
        for (int slot = 0; slot < CCampaign::MISSIONS; slot++)
            if (HasStarted(g_lpCampaign->m_Missions[slot]) && Offer(slot))
                return true;
        return false;
    }

    // One a day, while nobody asks for help.
    bool OfferOwnMissions()
    {
        const int32_t day = g_lpGameState->m_nStrategicClock / DAY;
        // The initial -1 matches no day, so day 0 can have an offer too. Any started mission
        // blocks own ones, even one the player has declined.
        if (m_nOwnOffer == day || std::ranges::any_of(g_lpCampaign->m_Missions, HasStarted))
            return false;
        const std::vector<CityCell> targets = ListOwnTargets();
        if (targets.empty() || !OfferOwnMission(targets.front()))
            return false;
        // Noted only once a mission has been prepared, so a pass without a target leaves the day
        // open for another try.
        m_nOwnOffer = day;
        if (Offer(CCampaign::OWN_MISSION))
            return true;
        // An offer that was not taken is cleared from the slot, so that it does not stay in the
        // campaign as a mission.
        g_lpCampaign->m_Missions[CCampaign::OWN_MISSION] = {};
        return false;
    }

    static void ShowTime()
    {
        constexpr int WIDTH = 200;
        constexpr int HEIGHT = 40;
        if (g_lpNetwork->m_lpFont)
        {
            const CFont& font = *g_lpNetwork->m_lpFont;
            // The lock ends with this block, before the surface is flipped below. Without a font
            // nothing is drawn, but the flip still takes place.
            const SurfaceLock screen;
            const std::string text = TimeText(g_lpGameState->m_nStrategicClock);
            // Frame and text are centred separately: on a screen 480 high the frame starts at 220,
            // and a font 16 high puts the text at 220 + 12 = 232.
            const int top = (screen.height - HEIGHT) / 2;
            g_lpNetwork->DrawMessageFrame((screen.width - WIDTH) / 2, top, WIDTH, HEIGHT);
            font.DrawTextFromTop((screen.width - font.GetTextWidth(text)) / 2,
                top + (HEIGHT - font.m_nHeight) / 2, text, 255, 255, 255, screen);
        }
        g_lpDirectDraw->FlipSurface();
    }

    bool m_bLaunches = false;
    int32_t m_nOwnOffer = -1;                     // the day of the last one
    std::set<std::pair<int, int32_t>> m_Declined; // slots and starts: nobody is asked twice
};

} // namespace

ArenaPtr<Screen> MakeMissingHq(ArenaPtr<CCharacterDatabase>& database)
{
    // The caller's pointer is passed on by reference because the constructor may replace the
    // database it holds.
    return MakeArena<MissingHq>(database);
}
