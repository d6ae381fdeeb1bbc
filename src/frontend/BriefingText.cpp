/*
 * Turns the mission held in g_lpGameState into the lines of the briefing, and leaves in that state
 * the pieces that are told again later. ComposeBriefing clears the team scores and has a Composer
 * write the header first, then the text of the place; the form of the place decides which records
 * of which files are taken. The text gathers in m_Text, while m_szTextA to m_szTextD of the game
 * state receive their parts along the way. The finished lines stay in m_BriefingLines, from which
 * WriteReadBriefing writes the file again without drawing anything anew.
 */
#include "frontend/BriefingText.h"

#include "campaign/CampaignCode.h"
#include "campaign/CampaignStart.h"
#include "campaign/CampaignTexts.h"
#include "campaign/LevelType.h"
#include "services/GameFlags.h"
#include "services/LetterCase.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <utility>

namespace
{

// For a mission listed here AddBase starts at record 5 of the mission's file instead of record 0.
constexpr int32_t LAST_BASES[] = {MISSION_LAST_LAB, MISSION_LAST_HQ, MISSION_LAST_FCP};

// A special order: its paragraph and what the debriefing repeats of it.
struct OrderRow
{
    SpecialOrder order;
    int32_t specimen; // 0: any
    size_t record;
    size_t summary; // 0: nothing to repeat; the same record: its first sentence
};
// AddSpecialConditionText takes the first row that fits, and only the specimen rows also compare
// the kind. A kind without a row, such as 5, adds no paragraph and leaves m_szTextD as it was.
constexpr OrderRow ORDERS[] = {
    {ORDER_SPECIMEN, 1, 6, 6},
    {ORDER_SPECIMEN, 2, 8, 8},
    {ORDER_SPECIMEN, 3, 7, 7},
    {ORDER_SPECIMEN, 4, 9, 9},
    {ORDER_SPECIMEN, 6, 10, 10},
    {ORDER_HASTE, 0, 1, 2},
    {ORDER_SPARE_CREATURES, 0, 11, 12},
    {ORDER_NO_EXPLOSIVES, 0, 13, 14},
    {ORDER_SPARE_PROPERTY, 0, 15, 16},
    {ORDER_UNUSED, 0, 17, 0},
    {ORDER_LAY_AT_FLARE, 0, 18, 0},
};

// A number from 0 to count - 1. A count of 0 or 1 gives 0 without drawing, which keeps the
// remainder from dividing by zero and leaves the random sequence where it was.
int Draw(int count)
{
    return count > 1 ? GameRand() % count : 0;
}

// Cuts at the first space after the first full stop: "Go in. Come out." gives "Go in." Without a
// full stop, or without a space behind it, both searches end in npos and the whole text comes
// back.
std::string FirstSentence(const std::string& text)
{
    return text.substr(0, text.find(' ', text.find('.')));
}

std::string Header()
{
    const CGameState& game = *g_lpGameState;
    if (game.IsTeamGame()) // in no campaign
        return "\rMap " + std::to_string(game.m_nRotationIndex) + " of " +
               std::to_string(game.m_nMapRotationLength) + "\r\r" + game.m_szPlaceName1 + "\r\r";
    // The code carries the same three values that CreateCampaign takes, so a player who types it
    // in elsewhere gets this city, difficulty and length.
    const std::string code =
        InCapitals(TextAt(g_CampaignTexts.backTexts, 0) + '-' +
                   WriteCampaignCode({g_nCitySeed, game.m_nDifficulty, game.m_nCampaignLength}));
    // The count starts at 0, so the first mission is shown as 1.
    return '\r' + TextAt(g_CampaignTexts.backTexts, 2) + ' ' + std::to_string(game.m_nMissionCount + 1) +
           "\r\r" + code + "\r\r";
}

class Composer
{
public:
    explicit Composer(std::string_view levelFolder) : m_LevelFolder(levelFolder) {}

    MissionText Compose()
    {
        // May be null; the briefing then consists of the header alone.
        const PlaceBriefing* const place = BriefingOfPlace(m_Game.m_nLocationKind);
        m_Game.m_szTextB = Header();
        m_Game.m_szTextA.clear();
        if (m_Game.m_nSpecialOrder == ORDER_NONE)
            m_Game.m_szTextD.clear(); // that of a nest was told at its mouth
        m_Text.Append(m_Game.m_szTextB);
        if (place)
            AddPlace(*place);
        // Text behind the last line break is not a line yet and would be missing from m_Lines.
        if (m_Text.HasRest())
            m_Text.AddTextLine();
        // A member is not moved on return by itself. The Composer is empty afterwards and serves
        // for one briefing only.
        return std::move(m_Text);
    }

private:
    void AddPlace(const PlaceBriefing& place)
    {
        // Without a file m_Records stays empty, and any record asked of it is reported and read as
        // empty text.
        const std::string file = MissionTextPath(m_Game.m_nMission, m_Game.m_nContactTitleKind);
        if (!file.empty())
            m_Records = ReadMissionTextRecords(file, m_Mission.tokens);
        // These two cases go before the form of the place: training is told as a single mission
        // wherever it is, and the sewer pumps in a remote place are told as a nest.
        if (m_Game.m_nMission == MISSION_TRAINING)
            AddSingle();
        else if (m_Game.m_nMission == MISSION_SEWER_PUMPS && place.form == BriefingForm::Remote)
            AddNest();
        else
            switch (place.form)
            {
            case BriefingForm::City:
                return AddCity(place);
            case BriefingForm::Base:
                return AddBase();
            case BriefingForm::Nest:
                return AddNest();
            case BriefingForm::Single:
                return AddSingle();
            case BriefingForm::Remote:
                return AddRemote(place);
            }
    }

    // The view points into m_Records, which must not be filled again while one is in use.
    std::string_view Record(size_t number) const { return RecordOf(m_Records, number); }
    // A record that is out of range or empty is reported and gives an empty view, so callers can
    // append the result without a check.
    static std::string_view RecordOf(const std::vector<std::string>& records, size_t number)
    {
        if (number < records.size() && !records[number].empty())
            return records[number];
        ReportError("The briefing of mission %d lacks record %zu", g_lpGameState->m_nMission, number);
        return {};
    }
    void AddParagraph(std::string_view text)
    {
        m_Text.Append(text);
        m_Text.Append("\r");
    }

    void AddCity(const PlaceBriefing& place)
    {
        const int32_t mission = m_Game.m_nMission;
        // Stage 2 and later read BBriefing.txt, earlier ones FBriefing.txt. The views that
        // RecordOf gives of these records end with this method.
        const std::vector<std::string> streets = ReadMissionTextRecords(
            std::string(m_LevelFolder) + (m_Game.m_nCampaignStage > 1 ? "BBriefing.txt" : "FBriefing.txt"),
            TextTokens::PlaceNames);
        AddParagraph(Record(0));
        // A crate comes down wherever it likes; in the streets nobody describes the way.
        if (IsTeamGame(mission))
            m_Text.Append("\r");
        else if (mission != MISSION_SUPPLIES || place.first == LEVEL_STEELWORKS)
        {
            // The style is an index into descriptions, so it is forced into 0 to 2.
            const int style = std::clamp(m_Game.m_nNameStyle, 0, 2);
            // Each style has three descriptions in a row: if its entry is 12, one of the records
            // 12 to 14 is told.
            AddParagraph(RecordOf(streets, place.descriptions[style] + Draw(3)));
        }
        AddMissionVariantText();
        if (place.orderStandsApart)
            m_Text.Append("\r");
        if (m_Game.m_nSpecialOrder != ORDER_NONE)
            AddSpecialConditionText();
        m_Text.Append("\r");
        m_Text.Append(RecordOf(streets, place.farewell));
        m_Text.AddTextLine(true);
    }

    void AddMissionVariantText()
    {
        // Variants come as pairs of records: the first is told now, the second goes to m_szTextA.
        if (m_Mission.variants > 0)
        {
            const size_t variant = DrawVariant();
            m_Text.Append(Record(variant));
            m_Game.m_szTextA = Record(variant + 1);
        }
        if (m_Game.m_nMission == MISSION_UPLINK)
            m_Game.m_szTextC = Record(3);
        m_Text.AddTextLine();
    }

    // The record where the chosen pair begins. With firstVariant 1, variant 2 gives 1 + 2 * 2 = 5,
    // so 5 is told and 6 is kept. For lost items the game state has already settled the variant,
    // and 11 there becomes 1; other missions draw one.
    size_t DrawVariant()
    {
        constexpr int32_t FIRST_LOST_ITEM = 10;
        const int variant = m_Game.m_nMission == MISSION_LOST_ITEMS
                                ? std::clamp(m_Game.m_nVariant - FIRST_LOST_ITEM, 0, 2)
                                : Draw(m_Mission.variants);
        return m_Mission.firstVariant + 2 * variant;
    }

    void AddSpecialConditionText()
    {
        const std::vector<std::string> records =
            ReadMissionTextRecords("data/levels/text/add objectives.txt", TextTokens::Condition);
        AddParagraph(RecordOf(records, 0));
        const auto order = std::ranges::find_if(ORDERS,
            [this](const OrderRow& row)
            {
                return row.order == m_Game.m_nSpecialOrder &&
                       (row.specimen == 0 || row.specimen == m_Game.m_nSpecimenKind);
            });
        if (order != std::end(ORDERS))
        {
            const std::string text(RecordOf(records, order->record));
            m_Text.Append(text);
            // Three cases from the table: ORDER_UNUSED leaves a bare line break, specimen 1
            // repeats the first sentence of record 6, and ORDER_HASTE tells record 1 but repeats
            // record 2.
            m_Game.m_szTextD = order->summary == 0 ? "\r"
                               : order->summary == order->record
                                   ? FirstSentence(text) + '\r'
                                   : std::string(RecordOf(records, order->summary));
        }
        m_Text.AddTextLine();
    }

    void AddBase()
    {
        const bool isLast = std::ranges::count(LAST_BASES, m_Game.m_nMission) > 0;
        // Each set has five records: opening, first stage, later stages, m_szTextA and m_szTextC.
        // A last base in stage 2 therefore uses 5, 7, 8 and 9.
        const size_t first = isLast ? 5 : 0;
        AddParagraph(Record(first));
        AddParagraph(Record(first + (m_Game.m_nCampaignStage <= 1 ? 1 : 2)));
        m_Game.m_szTextA = Record(first + 3);
        m_Game.m_szTextC = Record(first + 4);
    }

    // Record 0 is common to all variants; the drawn pair follows as in AddMissionVariantText.
    void AddNest()
    {
        const size_t variant = DrawVariant();
        AddParagraph(Record(0));
        AddParagraph(Record(variant));
        m_Game.m_szTextA = Record(variant + 1);
    }

    void AddSingle()
    {
        // The three records in a row begin one before firstVariant, which must be at least 1
        // because first has no sign.
        const size_t first = m_Mission.firstVariant - 1;
        AddParagraph(Record(first));
        AddParagraph(Record(first + 1));
        m_Game.m_szTextA = Record(first + 2);
    }

    void AddRemote(const PlaceBriefing& place)
    {
        const bool isIce = place.first == LEVEL_SOUTH_ICE;
        const std::vector<std::string> records = ReadMissionTextRecords(
            std::string(m_LevelFolder) + "Briefing.txt", isIce ? TextTokens::SpecialData : TextTokens::None);
        // Must stay a reference: the task is recognised below by its address within place.parts,
        // which a copy would not have.
        for (const RecordDraw& part : place.parts)
            if (part.count > 0)
            {
                // A part with first 4 and count 3 tells one of the records 4 to 6; with count 1 it
                // is always the same one.
                const std::string_view told = RecordOf(records, part.first + Draw(part.count));
                AddParagraph(told);
                if (&part == &place.parts[PlaceBriefing::TASK])
                    m_Game.m_szTextA = told;
            }
        if (isIce)
            m_Text.Append(
                RecordOf(ReadMissionTextRecords(std::string(m_LevelFolder) + "descriptions.txt"), 0));
    }

    // Members are set up in this order, and m_Mission needs m_Game.
    CGameState& m_Game = *g_lpGameState;
    const MissionBriefing& m_Mission = BriefingOf(m_Game.m_nMission);
    const std::string_view m_LevelFolder;
    std::vector<std::string> m_Records; // of the mission's file
    MissionText m_Text;
};

} // namespace

MissionText ComposeBriefing(std::string_view levelFolder)
{
    // The mission plays the same for those who read nothing.
    const GameRandScope scope;
    CGameState& game = *g_lpGameState;
    // Before composing, since the header and the name of the file both count from it: training is
    // mission 1.
    if (g_bTraining)
        game.m_nMissionCount = 0;
    game.m_TeamPoints = {};
    for (KitRecord& kit : game.m_Kits)
        kit.m_TeamScores = {};
    MissionText text = Composer(levelFolder).Compose();
    // Kept for WriteReadBriefing, which has no other source for the text.
    game.m_BriefingLines = text.m_Lines;
    text.WriteMissionBriefingFile(game.m_nMissionCount + 1, false);
    return text;
}

void WriteReadBriefing()
{
    MissionText text;
    for (const BriefingLine& line : g_lpGameState->m_BriefingLines)
        text.Append(line.m_szText);
    text.WriteMissionBriefingFile(g_lpGameState->m_nMissionCount + 1, false);
}
