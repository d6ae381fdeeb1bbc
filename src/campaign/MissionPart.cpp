/*
 * Turns a mission in progress into bytes and back, and puts what was read into the running
 * campaign. The texts come first, then the moment, which decides how much follows: a start ends
 * there, while the later moments go on with seeds, roster, game state and blocks. Writer and
 * reader pass the same fields in the same order, so a change to one needs its match in the other.
 */
#include "campaign/MissionPart.h"

#include "campaign/CampaignChecks.h"
#include "campaign/SavedCampaign.h"
#include "campaign/SavedFields.h"

namespace
{

constexpr size_t TEXT_SIZE = 4096;
constexpr uint32_t MOST_LINES = 512;
constexpr uint32_t LONGEST_LINE = 65'536;

void WriteTexts(ByteWriter& out, const CGameState& game)
{
    for (const std::string* const text : {&game.m_szTextA, &game.m_szTextB, &game.m_szTextC})
        out.Text(*text, TEXT_SIZE);
    // This byte tells the reader whether a fourth text follows at all.
    out.U8(!game.m_szTextD.empty());
    if (!game.m_szTextD.empty())
        out.Text(game.m_szTextD, TEXT_SIZE);
    out.U32(static_cast<uint32_t>(game.m_BriefingLines.size()));
    for (const BriefingLine& line : game.m_BriefingLines)
    {
        // The reader expects a length and a text only behind a flag that is not zero.
        out.U8(1);
        out.I32(line.m_bSmall);
        out.I32(0);
        // The length counts the zero byte written behind the text: a line of 4 letters gives 5, an
        // empty one 1. That is why the reader refuses a length of 0.
        out.U32(static_cast<uint32_t>(line.m_szText.size() + 1));
        out.Text(line.m_szText);
        out.U8(0);
    }
}

bool ReadTexts(ByteReader& in, CGameState& game)
{
    for (std::string* const text : {&game.m_szTextA, &game.m_szTextB, &game.m_szTextC})
        *text = in.Text(TEXT_SIZE);
    game.m_szTextD = in.U8() != 0 ? in.Text(TEXT_SIZE) : std::string();
    const uint32_t lines = in.U32();
    // Checked before the resize, so that a damaged count cannot ask for a huge list.
    if (lines > MOST_LINES)
        return false;
    game.m_BriefingLines.resize(lines);
    for (BriefingLine& line : game.m_BriefingLines)
    {
        const bool hasText = in.U8() != 0;
        line.m_bSmall = in.I32() != 0;
        in.I32();
        line.m_szText.clear();
        if (!hasText)
            continue;
        const uint32_t length = in.U32();
        if (length == 0 || length > LONGEST_LINE)
            return false;
        line.m_szText = in.Text(length);
    }
    return in.Ok();
}

} // namespace

void MissionPart::PutBack() const
{
    // For a start, only the texts come from the bytes. The rest of game is a copy of the state
    // from when the part was made, and assigning it whole could undo later changes.
    if (moment == Moment::Start)
    {
        g_lpGameState->m_szTextA = game.m_szTextA;
        g_lpGameState->m_szTextB = game.m_szTextB;
        g_lpGameState->m_szTextC = game.m_szTextC;
        g_lpGameState->m_szTextD = game.m_szTextD;
        g_lpGameState->m_BriefingLines = game.m_BriefingLines;
        return;
    }
    *g_lpGameState = game;
    g_lpCharacterDatabase->m_Members = members;
}

std::vector<uint8_t> WriteMissionPart(const MissionPart& part)
{
    const bool isInPlace = part.moment == MissionPart::Moment::NextZone;
    ByteWriter out;
    WriteTexts(out, part.game);
    out.U8(part.moment == MissionPart::Moment::Start);
    if (part.moment == MissionPart::Moment::Start)
        return out.TakeData();
    out.U8(!isInPlace);
    // Written ahead of the game state, which the reader compares with it after loading to detect
    // damage.
    out.I32(part.game.m_nLocationKind);
    out.U32(part.randomState);
    out.U32(part.levelSeed);
    out.I32(part.link);
    out.I32(part.deploymentKind);
    if (isInPlace)
        for (const auto& soldier : part.soldiers)
            PassAll(FieldWriter{out}, soldier);
    WriteRoster(out, part.members);
    part.game.Save(out);
    out.Bytes(part.blocks);
    return out.TakeData();
}

std::optional<MissionPart> ReadMissionPart(std::span<const uint8_t> bytes)
{
    MissionPart part;
    ByteReader in(bytes);
    if (!ReadTexts(in, part.game))
        return {};
    // The part was made with the moment Start, so nothing needs to be set before returning it.
    if (in.U8() != 0)
        return in.Ok() ? std::optional(std::move(part)) : std::nullopt;
    part.moment = in.U8() != 0 ? MissionPart::Moment::NextPlace : MissionPart::Moment::NextZone;
    const int32_t locationKind = in.I32();
    part.randomState = in.U32();
    part.levelSeed = in.U32();
    part.link = in.I32();
    part.deploymentKind = in.I32();
    if (part.moment == MissionPart::Moment::NextZone)
        for (auto& soldier : part.soldiers)
            PassAll(FieldReader{in}, soldier);
    if (ReadRoster(in, CGameState::BLOCK_VERSION, part.members) != SavedGameFault::None ||
        !part.game.Load(in, CGameState::BLOCK_VERSION) || part.game.m_nLocationKind != locationKind)
        return {};
    MendSquad(part.members, part.game);
    // The blocks have no length of their own and take all that is left, so they must stay last.
    const auto blocks = in.Take(in.Left());
    part.blocks.assign(blocks.begin(), blocks.end());
    return part;
}
