/*
 * Creates people who may join the squad and moves them into the roster. Once for each new day
 * ReceiveRecruits calls AddRecruit, which appends a record to the campaign's waiting list and lets
 * GenerateRecruit fill it; HireRecruit later copies an entry into a free place and erases it from
 * the list. The order of the random draws decides who appears, so a draw added or moved changes
 * the people that follow.
 */
#include "campaign/Recruits.h"

#include "campaign/Campaign.h"
#include "campaign/Kits.h"
#include "campaign/Looks.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace
{

constexpr int LOW_GRADE = 150; // ids of the templates: a man, then a woman
constexpr int MIDDLE_GRADE = 152;
constexpr int HIGH_GRADE = 154;

struct Grades // drawn from 101 numbers
{
    int high;
    int middle;
};
// With 40 and 90, draws 0 to 39 give the high grade, 40 to 89 the middle one and 90 to 100 the low
// one.
constexpr Grades GRADES[] = {{40, 90}, {20, 80}, {10, 60}}; // by difficulty

constexpr int MALE_VOICE = 423;
constexpr int FEMALE_VOICE = 778;

std::string_view Surname(std::string_view name)
{
    // Without a space, find gives npos, and npos + 1 wraps to 0: the whole name then counts as the
    // surname.
    return name.substr(name.find(' ') + 1);
}

bool IsInRoster(std::string_view surname, int32_t ownId)
{
    // The surname may match any part of a member's name, so a short one that is contained in a
    // longer one counts as taken too.
    for (int id = 1; id <= CGameState::MEMBERS; id++)
        if (const MemberRecord* member = g_lpCharacterDatabase->GetMemberById(id);
            member && id != ownId && member->m_szName.find(surname) != std::string::npos)
            return true;
    return false;
}

void DrawName(MemberRecord& recruit)
{
    constexpr int TRIES = 1000; // every surname may be taken

    for (int i = 0; i < TRIES; i++)
    {
        // Two statements fix which draw comes first, as C++ leaves the order of the operands of ^
        // open. Doubling moves bit 14 to bit 15, the one that decides the sex.
        const int high = GameRand() * 2;
        const auto code = static_cast<uint16_t>(high ^ GameRand());
        const std::string name = g_lpCharacterDatabase->BuildGeneratedName(code);
        recruit.m_bMale = (code & 0x8000) == 0;
        recruit.m_szName = name.substr(0, MemberRecord::LONGEST_NAME);
        recruit.m_szNickname = Surname(name).substr(0, MemberRecord::LONGEST_NICKNAME);
        // When the last try fails as well, its name stays although somebody has it.
        if (!IsInRoster(Surname(name), recruit.m_nId))
            return;
    }
}

int DrawGrade()
{
    const Grades& grades = GRADES[g_lpGameState->m_nDifficulty];
    const int draw = GameRand() % 101;
    return draw < grades.high ? HIGH_GRADE : draw < grades.middle ? MIDDLE_GRADE : LOW_GRADE;
}

} // namespace

void GenerateRecruit(MemberRecord& recruit, int kind)
{
    // Has to come first: it settles the sex, which picks the template of the pair below.
    DrawName(recruit);
    const MemberRecord* record =
        g_lpCharacterDatabase->GetMemberById(DrawGrade() + (recruit.m_bMale ? 0 : 1));
    const MemberRecord model = record ? *record : MemberRecord();
    recruit.m_nAccuracy = model.m_nAccuracy + GameRand() % 5;
    recruit.m_nConcealment = model.m_nConcealment + GameRand() % 5;
    recruit.m_nThirdSkill = model.m_nThirdSkill + GameRand() % 5;
    recruit.m_nHealth = model.m_nHealth + GameRand() % 20;
    recruit.m_nMaxHealth = recruit.m_nHealth;
    recruit.m_nView = model.m_nView;
    recruit.m_nSpeciality = 9 + GameRand() % 5; // a class of weapons
    recruit.m_nSkill = 20 + GameRand() % 5;
    // Kind 0 gives pictures 0 to 3, kind 1 gives 8 to 11.
    recruit.m_nPicture = GameRand() % 4 + 8 * kind;
    recruit.m_nVoiceBase = recruit.m_bMale ? MALE_VOICE : FEMALE_VOICE;
    recruit.m_bHired = 1;
    recruit.m_bRecruit = 1;
}

void AddRecruit(int kind)
{
    if (g_lpCampaign->m_Recruits.size() >= CCampaign::MAX_RECRUITS)
        return;
    const CampaignSeedScope scope;
    GenerateRecruit(g_lpCampaign->m_Recruits.emplace_back(NewMember()), kind);
}

void ReceiveRecruits()
{
    constexpr int ENOUGH_PEOPLE = 12;

    CCampaign& campaign = *g_lpCampaign;
    const int32_t day = g_lpGameState->m_nStrategicClock / DAY;
    // Stores the new day and compares the old one, so a clock that jumps several days brings only
    // one delivery.
    if (std::exchange(campaign.m_nWholeDay, day) == day)
        return;
    // The kinds alternate: day 2 gives 1, day 4 gives 0, day 6 gives 1.
    if (day % 2 == 0)
        AddRecruit(day / 2 % 2);
    auto people = static_cast<int>(campaign.m_Recruits.size());
    for (int id = 1; id <= CGameState::MEMBERS; id++)
        if (const MemberRecord* member = g_lpCharacterDatabase->GetMemberById(id))
            people += member->m_bHired != 0;
    // The count rises even when AddRecruit finds the list full, so the loop ends. From 9 people it
    // asks for kinds 1, 0 and 1.
    for (; people < ENOUGH_PEOPLE; people++)
        AddRecruit(people % 2);
}

bool HireRecruit(int recruit)
{
    CCampaign& campaign = *g_lpCampaign;
    if (recruit < 0 || recruit >= std::ssize(campaign.m_Recruits))
        return false;
    for (int place = CCharacterDatabase::FILE_CHARACTERS; place < CGameState::MEMBERS; place++)
    {
        MemberRecord* member = g_lpCharacterDatabase->GetMemberById(place + 1);
        // Somebody who is away but has a time of return keeps his place.
        if (!member || member->m_bHired || member->m_nReturnTime != MemberRecord::NO_RETURN)
            continue;
        *member = campaign.m_Recruits[recruit];
        // The copy brought the recruit's own id; in the roster it must be one above the place.
        member->m_nId = place + 1;
        campaign.m_Recruits.erase(campaign.m_Recruits.begin() + recruit);
        campaign.m_Uniforms[place] = DrawUniform(place);
        g_lpGameState->m_Kits[place].Reset(place);
        AddKitItem(place, STANDARD_ITEM_ID, STANDARD_ITEM_CLASS);
        g_lpGameState->m_ExperienceProfiles[place].fill(-1);
        return true;
    }
    return false;
}
