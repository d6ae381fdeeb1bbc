#include "frontend/DebriefingText.h"

#include "campaign/CharacterDatabase.h"
#include "network/NetworkTexts.h"
#include "services/GameFlags.h"

#include <algorithm>
#include <iterator>

namespace
{

constexpr std::string_view SEPARATOR = "______________________\r";
constexpr int32_t DEFENCES[] = {41, 42, 60}; // what a lost base means is told, too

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

std::string NameOf(int itemClass, int id)
{
    if (g_lpCharacterDatabase->IsWeaponOfClass(id, itemClass))
        return g_lpCharacterDatabase->GetWeaponById(id)->m_szName;
    const EquipmentRecord* const equipment = g_lpCharacterDatabase->GetEquipmentById(id);
    return equipment ? equipment->m_szName : std::string();
}

class Composer
{
public:
    MissionText Compose()
    {
        if (m_Game.m_MissionEndValues[0] && m_Game.m_bObjectivesLost)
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
        return number < m_Records.size() ? m_Records[number] : std::string();
    }
    std::string Label(size_t number) const
    {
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

    void AddOutcome()
    {
        m_Text.Append(m_Game.m_szTextB + Record(TITLE));
        m_Text.AddTextLine();
        m_Text.Append(m_Game.m_szTextA + "\r\r");
        m_Text.AddTextLine(true);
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
        if (m_Game.m_nSpecialOrder == 0 || m_Game.m_szTextD.empty())
            return;
        m_Text.Append('\r' + Record(ORDER_TITLE));
        m_Text.AddTextLine();
        m_Text.Append(m_Game.m_szTextD + '\r');
        m_Text.AddTextLine(true);
        m_Text.Append(Record(m_Game.m_bOrderMet != 0 ? WON : LOST));
        m_Text.AddTextLine();
    }

    std::string Fate(const KitRecord& kit) const
    {
        const bool isLost = kit.m_nStatus == STATUS_DEAD || kit.m_nStatus == STATUS_GONE_AHEAD;
        std::string line = isLost                             ? Record(FALLEN)
                           : kit.m_nStatus == STATUS_ON_LEAVE ? Record(ON_LEAVE)
                                                              : "*\r";
        for (size_t at = line.find('*'); at != std::string::npos;
             at = line.find('*', at + kit.m_szNickname.size()))
            line.replace(at, 1, kit.m_szNickname);
        return line;
    }

    void AddSquad()
    {
        int32_t others = m_Game.m_nMissionTally; // what fell to nobody's gun
        for (const KitRecord& kit : m_Game.m_Kits)
        {
            if (!kit.m_bOnMission)
                continue;
            others -= kit.m_nKills;
            AddTally(Fate(kit), kit.m_nKills,
                Label(HITS) + ": " + std::to_string(kit.m_nShotsHit) + " / " +
                    std::to_string(kit.m_nShotsFired) + '\r');
        }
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
        auto finds = m_Game.m_LevelItems;
        std::ranges::sort(finds);
        for (auto find = finds.begin(); find != finds.end();)
        {
            const auto next = std::upper_bound(find, finds.end(), *find);
            const auto [itemClass, id] = *find;
            const std::string name =
                itemClass > 0 && itemClass < LAST_CLASS ? NameOf(itemClass, id) : std::string();
            if (!name.empty())
                m_Text.Append(std::to_string(next - find) + " x " + name + '\r');
            find = next;
        }
        if (m_Text.HasRest())
            m_Text.AddTextLine(true);
    }

    static constexpr int32_t LAST_CLASS = 30; // and above it what belongs to missions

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
