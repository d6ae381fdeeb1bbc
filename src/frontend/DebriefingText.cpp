/*
 * Builds the text shown after a mission and, unless a replay is running, also writes it out
 * together with the mission count. One Composer does the work: it loads its text records and
 * fonts, picks one of three layouts from the game state and hands over the finished text. The
 * layouts are a scoreboard for team games, a short notice when the war is lost, and otherwise the
 * outcome, the special order, a tally for each soldier and, after a success, the finds. Text is
 * appended first and closed with AddTextLine afterwards.
 */
#include "frontend/DebriefingText.h"

#include "campaign/CharacterDatabase.h"
#include "campaign/TeamGame.h"
#include "display/Font.h"
#include "network/Network.h"
#include "network/NetworkTexts.h"
#include "network/Session.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <set>
#include <utility>

namespace
{

constexpr std::string_view SEPARATOR = "______________________\r";
constexpr int32_t DEFENCES[] = {MISSION_HQ, MISSION_FCP, MISSION_LAB}; // what a lost base means is told, too

// Positions in the records read from the debriefing file, so the numbers have to match its order;
// 2, 5 and 9 are not used here. WON and LOST serve twice, for the mission and for the special
// order.
enum DebriefingRecord : size_t
{
    TITLE = 0,
    ORDER_TITLE = 1,
    WON = 3,
    LOST = 4,
    HITS = 6,
    ON_LEAVE = 7,
    FALLEN = 8,
    KILLS = 10,
};

class Composer
{
public:
    // Good for one call per Composer, because the text is moved out of the member; a plain return
    // would copy a member, hence the explicit std::move. The team game is tested first, so a lost
    // war counts only outside it.
    MissionText Compose()
    {
        if (m_Game.IsTeamGame())
            ComposeTeamDebriefing();
        else if (m_Game.m_bDecidesWar && m_Game.m_bObjectivesLost)
            AddDefeat();
        else
        {
            AddOutcome();
            AddOrder();
            m_Text.Append(SEPARATOR);
            m_Text.AddTextLine();
            AddSquad();
            if (m_Game.m_bSuccess)
                AddFinds();
        }
        return std::move(m_Text);
    }

private:
    std::string Record(size_t number) const
    {
        // A file with too few records gives an empty text here instead of an access past the end.
        return number < m_Records.size() ? m_Records[number] : std::string();
    }
    std::string Label(size_t number) const
    {
        // Only the part before the first carriage return is kept, so that a number can follow on
        // the same line. Without one, find returns npos and substr keeps the whole record.
        const std::string record = Record(number);
        return record.substr(0, record.find('\r'));
    }

    // The war is over.
    void AddDefeat()
    {
        m_Text.Append(m_Game.m_szTextB);
        m_Text.Append(m_Game.m_szTextC);
        m_Text.AddTextLine();
    }

    void AddTitle()
    {
        m_Text.Append(m_Game.m_szTextB + Record(TITLE));
        m_Text.AddTextLine();
        m_Text.Append(m_Game.m_szTextA + "\r\r");
        m_Text.AddTextLine(true);
    }

    void AddOutcome()
    {
        AddTitle();
        m_Text.Append(Record(m_Game.m_bSuccess ? WON : LOST));
        if (!m_Game.m_bSuccess && std::ranges::count(DEFENCES, m_Game.m_nMission) > 0)
        {
            m_Text.AddTextLine();
            m_Text.Append(m_Game.m_szTextC);
            m_Text.AddTextLine(true);
        }
    }

    void AddOrder()
    {
        // Without an order, or without a text for it, the section is left out together with its
        // title.
        if (m_Game.m_nSpecialOrder == ORDER_NONE || m_Game.m_szTextD.empty())
            return;
        m_Text.Append('\r' + Record(ORDER_TITLE));
        m_Text.AddTextLine();
        m_Text.Append(m_Game.m_szTextD + '\r');
        m_Text.AddTextLine(true);
        m_Text.Append(Record(m_Game.m_bOrderMet != 0 ? WON : LOST));
        m_Text.AddTextLine();
    }

    // Makes a soldier's line by putting his nickname in place of each asterisk in a record. One
    // who is neither lost nor on leave gets the bare pattern, which comes out as just his name.
    std::string Fate(const KitRecord& kit) const
    {
        const bool isLost = kit.m_nStatus == STATUS_DEAD || kit.m_nStatus == STATUS_GONE_AHEAD;
        std::string line = isLost                             ? Record(FALLEN)
                           : kit.m_nStatus == STATUS_ON_LEAVE ? Record(ON_LEAVE)
                                                              : "*\r";
        // The search goes on behind the inserted name, so an asterisk inside a nickname is not
        // replaced again, which could go on without end. With a nickname of two letters put in at
        // 4, it resumes at 6.
        for (size_t at = line.find('*'); at != std::string::npos;
             at = line.find('*', at + kit.m_szNickname.size()))
            line.replace(at, 1, kit.m_szNickname);
        return line;
    }

    void AddSquad()
    {
        // Begins with the kills of the whole mission and loses those of each soldier who took
        // part: 12 in all, with soldiers at 5 and 4, leaves 3 for the team line.
        int32_t others = m_Game.m_nKills; // what fell to nobody's gun
        for (const KitRecord& kit : m_Game.m_Kits)
        {
            if (!kit.m_bOnMission)
                continue;
            others -= kit.m_nKills;
            AddTally(Fate(kit), kit.m_nKills,
                Label(HITS) + ": " + std::to_string(kit.m_nShotsHit) + " / " +
                    std::to_string(kit.m_nShotsFired) + '\r');
        }
        // The remainder is held at zero in case the soldiers' counts add up to more than the
        // total. Shots are not known for this line, so that part stays empty.
        AddTally(NetworkText(TEXT_TEAM) + '\r', std::max(others, 0), {});
    }

    void AddTally(std::string_view name, int32_t kills, std::string_view shots)
    {
        m_Text.Append(name);
        m_Text.AddTextLine();
        m_Text.Append(Label(KILLS) + ' ' + std::to_string(kills) + '\r');
        m_Text.Append(shots);
        m_Text.AddTextLine(true);
        m_Text.Append(SEPARATOR);
        m_Text.AddTextLine();
    }

    // Each item once.
    void AddFinds()
    {
        // A copy is sorted, since the game state is const here. Sorting brings equal pairs of
        // class and id together, which the counting below depends on.
        auto finds = m_Game.m_LevelItems;
        std::ranges::sort(finds);
        for (auto find = finds.begin(); find != finds.end();)
        {
            // This is the first entry behind the run of equal ones, so its distance from find is
            // the count, and it starts the next run. Sorted A, A, B gives "2 x A" and then "1 x
            // B".
            const auto next = std::upper_bound(find, finds.end(), *find);
            const auto [itemClass, id] = *find;
            const std::string name =
                IsClassOfKits(itemClass) ? g_lpCharacterDatabase->GetItemName(id, itemClass) : std::string();
            // Items outside the kit classes have an empty name, and their whole run is skipped.
            if (!name.empty())
                m_Text.Append(std::to_string(next - find) + " x " + name + '\r');
            find = next;
        }
        if (m_Text.HasRest())
            m_Text.AddTextLine(true);
    }

    // --- Players against each other: what everybody has done for his team.

    void ComposeTeamDebriefing()
    {
        AddTitle();
        m_Text.Append(NameWinner() + "\r");
        m_Text.Append(SEPARATOR);
        m_Text.AddTextLine();
        for (int32_t team = 1; team <= std::ssize(m_Game.m_OperationNames); team++)
            ComposeTeamScores(team);
    }

    // Keeps the best score so far and the names that reached it. With scores 3, 5 and 5 under
    // three names, the first 5 clears the set and the second adds to it, so two names mean a draw.
    // In team games the set holds team names, so level members of one team count once. If no kit
    // can win, the set stays empty and the answer is the same as for a draw.
    std::string NameWinner() const
    {
        const bool hasTeams = !IsRunnerGame(m_Game.m_nMission);
        std::optional<int32_t> best;
        std::set<std::string> winners;
        for (const KitRecord& kit : m_Game.m_Kits)
        {
            if (!CanWin(kit))
                continue;
            const int32_t score = GetScoreThatCounts(kit);
            // While there is no best yet, the score is compared with itself, so the first
            // candidate passes even with a negative score.
            if (score < best.value_or(score))
                continue;
            if (std::exchange(best, score) != score)
                winners.clear();
            winners.insert(
                hasTeams ? m_Game.m_OperationNames.at(static_cast<size_t>(kit.m_nTeam - 1)) : NameOwner(kit));
        }
        return winners.size() == 1 ? *winners.begin() + " wins." : "Nobody wins: the best are level.";
    }

    // Whoever has left is known by his soldier.
    static std::string NameOwner(const KitRecord& kit)
    {
        const Session* const session = g_lpNetwork->m_pSession.get();
        const PlayerNode* const player = session ? session->GetPlayers().FindIndex(kit.m_nOwner) : nullptr;
        return player ? player->name : kit.m_szNickname;
    }

    void ComposeTeamScores(int32_t team)
    {
        // Still true after the loop if the team had nobody on the mission, and then no separator
        // is written. The exchange below stands before the runner test, so the flag also falls
        // where no team line is due.
        bool isFirst = true;
        for (const KitRecord& kit : m_Game.m_Kits)
        {
            if (!kit.m_bOnMission || kit.m_nTeam != team)
                continue;
            // Where all hunt the runner nobody has a team.
            if (std::exchange(isFirst, false) && !IsRunnerGame(m_Game.m_nMission))
                AddScoreLine(m_Game.m_OperationNames.at(team - 1), m_Game.m_TeamPoints.at(team));
            AddScoreLine("  " + kit.m_szNickname, kit.m_TeamScores[TALLY_POINTS]);
            AddDeeds(kit);
        }
        if (isFirst)
            return;
        m_Text.Append(SEPARATOR);
        m_Text.AddTextLine();
    }

    void AddDeeds(const KitRecord& kit)
    {
        struct Deed
        {
            int32_t first, last; // missions
            NetworkTextId text;
            TeamTally tally;
        };
        // A row applies from its first to its last mission, both included. Rows may overlap, so
        // one game can get several lines.
        static constexpr Deed DEEDS[] = {
            {GAME_ONE_FLAG, GAME_SURVIVAL_RANDOM, TEXT_TALLY_KILLS, TALLY_SOLDIERS_SHOT},
            {GAME_ONE_FLAG, GAME_FLAGS, TEXT_TALLY_FLAGS_CAPTURED, TALLY_FLAGS_CAPTURED},
            {GAME_FLAGS, GAME_FLAGS, TEXT_TALLY_FLAGS_RETURNED, TALLY_FLAGS_RETURNED},
            {GAME_POST, GAME_POSTS, TEXT_TALLY_POSTS, TALLY_POSTS_TAKEN},
        };
        // The extra line is dropped when it would only repeat the nickname, which NameOwner
        // returns if it finds no player.
        const std::string owner = CanWin(kit) ? NameOwner(kit) : NetworkText(TEXT_HAS_LEFT);
        if (owner != kit.m_szNickname)
        {
            m_Text.Append("     " + owner + '\r');
            m_Text.AddTextLine(true);
        }
        if (IsRunnerGame(m_Game.m_nMission))
            AddScoreLine(NetworkText(kit.m_bRunner ? TEXT_TALLY_HUNTERS : TEXT_TALLY_RUNNERS),
                kit.m_TeamScores[kit.m_bRunner ? TALLY_HUNTERS_SHOT : TALLY_RUNNERS_SHOT], true);
        for (const Deed& deed : DEEDS)
            if (deed.first <= m_Game.m_nMission && m_Game.m_nMission <= deed.last)
                AddScoreLine(NetworkText(deed.text), kit.m_TeamScores[deed.tally], true);
    }

    // The number stands at the right edge, behind dots.
    void AddScoreLine(std::string_view label, int32_t value, bool isSmall = false)
    {
        constexpr int WIDTH = 285;
        constexpr char DOT = 25; // a pixel wide
        std::string line = (isSmall ? "          " : "") + std::string(label);
        const std::string number = std::to_string(value);
        // As a dot is one pixel wide, the missing pixels are also the number of dots: a text of
        // 240 pixels gets 45. A text wider than WIDTH gets none; a negative count would turn into
        // a huge one in append.
        const int width = (isSmall ? m_Small : m_Large).GetTextWidth(line + number);
        line.append(std::max(WIDTH - width, 0), DOT);
        m_Text.Append(line + number + '\r');
        m_Text.AddTextLine(isSmall);
    }

    const CFont m_Large{"data/graphics/16-bit/Fonts/verdana20pt.spr"};
    const CFont m_Small{"data/graphics/16-bit/Fonts/verdana10pt.spr"};

    // Has to be declared before m_Records, whose initialiser reads the campaign stage through it;
    // members are initialised in the order of declaration.
    const CGameState& m_Game = *g_lpGameState;
    const std::vector<std::string> m_Records =
        ReadMissionTextRecords(m_Game.m_nCampaignStage == 0 ? "data/levels/text/fdebriefing.txt"
                                                            : "data/levels/text/bdebriefing.txt",
            TextTokens::Raw);
    MissionText m_Text;
};

} // namespace

MissionText ComposeDebriefing()
{
    MissionText text = Composer().Compose();
    if (g_nReplayMode == 0) // or it would be there once more
        text.WriteMissionBriefingFile(g_lpGameState->m_nMissionCount, true);
    return text;
}
