// Soldiers come into being when a mission starts, and stand up again in every zone that they enter.

#include "campaign/CharacterDatabase.h"
#include "campaign/ItemNumber.h"
#include "campaign/Looks.h"
#include "mission/level/Level.h"
#include "mission/level/LevelVariables.h"
#include "mission/location/Location.h"
#include "mission/squad/CarriedItems.h"
#include "mission/squad/PlayerCharacter.h"
#include "mission/weapons/WorldItems.h"
#include "render/Sprite.h"
#include "services/Random.h"
#include "services/Report.h"

#include <algorithm>
#include <string_view>

namespace
{

constexpr int MEETING_ZONE = 3; // of the monastery, where the companion joins the squad

WorldPoint PlaceOf(const DeploymentPoint& point)
{
    return CellCorner(point.Cell());
}

// The corner of the cell from which a new soldier is placed.
WorldPoint FindPlace(int point, int32_t kind)
{
    // Places are tried in this order: the numbered point, the companion's fixed place in the
    // monastery, the first point whose kind is POINT_FIRST_LINK or higher, the first point of all,
    // and fixed coordinates where the zone has no points. So a place is found in every case.
    const std::vector<DeploymentPoint>& points = g_lpZoneMap->deployment.points;
    if (point >= 0 && point < std::ssize(points))
        return PlaceOf(points[point]);
    if (kind == SOLDIER_COMPANION && g_lpLevel->m_nLevelType == LEVEL_MONASTERY)
        return {160, 160, 80};

    DebugPrint("No Player Deployment Position Found\nUsing Special ");
    const auto link =
        std::ranges::find_if(points, [](const DeploymentPoint& at) { return at.kind >= POINT_FIRST_LINK; });
    if (link != points.end())
        return PlaceOf(*link);
    ReportError("No Player Deployment Points Found");
    return points.empty() ? WorldPoint{96, 96, 48} : PlaceOf(points.front());
}

// The first point of the kind that can be seen, or any of the zone's that can.
WorldPoint FindEntry(int kind)
{
    const std::vector<DeploymentPoint>& points = g_lpZoneMap->deployment.points;
    const auto isSeen = [](const DeploymentPoint& point)
    {
        const ScreenPoint at = WorldToPlayfield(PlaceOf(point));
        return at.x > 0 && at.x < PLAYFIELD_WIDTH && at.y > 0 && at.y < PLAYFIELD_DEPTH;
    };
    const auto first = std::ranges::find(points, kind, &DeploymentPoint::kind);
    // The search starts at the first point of the kind but does not ask for the kind again. With
    // kinds 5, 7, 7, 9 and 7 wanted, it looks at the second, third and fourth point. Where the
    // kind is missing the range is empty, and the warning below follows.
    auto found = std::find_if(first, points.end(), isSeen);
    if (found == points.end())
    {
        ReportWarning("No Player Deployment Position Using Deployment Number %d ", kind);
        found = std::ranges::find_if(points, isSeen);
    }
    // -1 is no point's number and SOLDIER_OWN is not the companion, so FindPlace goes straight on
    // to its link points and the fallbacks after them.
    return found == points.end() ? FindPlace(-1, SOLDIER_OWN) : PlaceOf(*found);
}

// The companion of a level waits in one of its zones, and out of sight in the others.
WorldPoint FindCompanionsEntry()
{
    constexpr int MEETING_POINT = 58;
    if (g_lpLevel->m_nZone == MEETING_ZONE)
        if (const int point = g_lpLocation->ChooseDeploymentPoint(MEETING_POINT, 0); point != -1)
            return PlaceOf(g_lpZoneMap->deployment.points[point]);
    return {64, 64, 64};
}

// Teams are told apart by their colours. Empty for a voice that has no body of its own.
std::string TeamSkin(int team, int voiceBase)
{
    struct Body
    {
        int voiceBase;
        std::string_view name;
        char letter;
    };
    constexpr Body BODIES[] = {{352, "men/man", 'b'}, {423, "men/man", 'a'}, {565, "men/man", 'a'},
        {494, "men/man", 'h'}, {636, "women/fem", 'a'}, {778, "women/fem", 'a'}, {707, "women/fem", 'b'},
        {849, "women/fem", 'h'}};
    const Body* const body = std::ranges::find(BODIES, voiceBase, &Body::voiceBase);
    // Teams count from 1, so team 1 takes TEAM_COLOURS[0]: voice 352 in team 1 becomes men/man,
    // that first colour and the letter b. A team of 0 or beyond the colours gives the empty name,
    // and TakeSkin then keeps the texture of the kit.
    if (body == std::end(BODIES) || team < 1 || team > std::ssize(TEAM_COLOURS))
        return {};
    return std::string(body->name) + std::string(TEAM_COLOURS[team - 1]) + body->letter;
}

// Reads team, voice and kind from the record, so CreateSoldier has to fill these in first. StandAt
// makes the sprite from the skin name that is put together here and can only follow.
void TakeSkin(SoldierRecord& soldier, const KitRecord& kit)
{
    soldier.SkinName = kit.m_szTexture;
    if (g_lpGameState->IsTeamGame())
        if (const std::string skin = TeamSkin(soldier.Team, soldier.VoiceBase); !skin.empty())
            soldier.SkinName = skin;
    soldier.ArmourVariant = 1;
    soldier.SpriteSkinName = soldier.SkinName + (soldier.SoldierKind == SOLDIER_COMPANION ? "" : "1");
}

int PowerBaseOf(const SoldierRecord& soldier)
{
    switch (soldier.Speciality)
    {
    case 1:
    case 3:
        return 10;
    case 2:
        return 5;
    case 4:
    case 5:
    case 8:
        return soldier.MaxSkill;
    default:
        return 0;
    }
}

// Works on a copy of the member or, for a roster slot that the database does not know, on a new
// one, so that what follows needs no test for null. The pointer is kept for the mark at the end,
// which has to reach the database's own record.
void TakeAbilities(SoldierRecord& soldier)
{
    constexpr int32_t USUAL_SKILL = 25;
    MemberRecord* const known = g_lpCharacterDatabase->GetMemberById(soldier.RosterSlot);
    const MemberRecord member = known ? *known : NewMember();

    // At least 1, since std::clamp below needs an upper bound that is not under its lower one.
    // Halving keeps to the same limit: 75 becomes 37, and a member with 60 health then starts with
    // 37.
    soldier.MaxHealth = std::max(member.m_nMaxHealth, 1);
    if (g_lpGameState->IsTeamGame() && !g_lpGameState->m_GameOptions[OPTION_FULL_HEALTH])
        soldier.MaxHealth = std::max(soldier.MaxHealth / 2, 1); // for short fights
    soldier.Health = std::clamp(member.m_nHealth, 1, soldier.MaxHealth);
    soldier.Speciality = member.m_nSpeciality;
    // Anything outside 1 to 100 becomes 25, which also keeps a zero out of the division below.
    // Skill 25 gives an interval of 40, skill 100 one of 10.
    soldier.Skill = member.m_nSkill >= 1 && member.m_nSkill <= 100 ? member.m_nSkill : USUAL_SKILL;
    soldier.MaxSkill = soldier.Skill;
    soldier.SkillRecoveryInterval = 1000 / soldier.Skill;
    // Has to come after Speciality and MaxSkill, as PowerBaseOf reads both: for specialities 4, 5
    // and 8 the base is the skill itself.
    soldier.PowerBase = PowerBaseOf(soldier);
    soldier.PowerKind = member.m_nPowerKind;
    soldier.PowerEnergy = member.m_PowerEnergy;
    soldier.PowerSetting = g_lpGameState->IsTeamGame() ? 0 : member.m_nPowerSetting;
    if (known && soldier.Speciality == SPECIALITY_CARRIER)
        known->m_bSpecialityUsed = 1;
}

// Those who belong to no player.
void TakePlainAbilities(SoldierRecord& soldier)
{
    const bool isLarge = g_lpLevel->m_nLevelType == LEVEL_MONASTERY;
    // The level counts before the kind: in the monastery the companion has 10000 like the others,
    // elsewhere 500 against their 100.
    soldier.MaxHealth = isLarge ? 10000 : soldier.SoldierKind == SOLDIER_COMPANION ? 500 : 100;
    soldier.SetHealth(soldier.MaxHealth);
}

// Goes through the gun's ammunition in the order of its list and takes the first for which the kit
// holds a magazine. That entry is blanked, or TakeKit would hand out the same magazine again as a
// loose item.
void LoadFromKit(ItemRecord& gun, std::span<KitItem> kit)
{
    if (!IsGun(gun))
        return;
    for (const int32_t ammunition : g_lpCharacterDatabase->GetWeaponById(gun.ItemId)->m_AmmoIds)
        if (const auto magazine =
                std::ranges::find(kit, KitItem{ITEM_MAGAZINE, static_cast<uint8_t>(ammunition)});
            ammunition > 0 && magazine != kit.end())
        {
            *magazine = {};
            gun.Magazine = g_lpWorldItems->AddWorldWeapon(ammunition, ITEM_MAGAZINE, {}, ITEM_LOADED);
            return;
        }
}

} // namespace

// Builds the record anew in the order in which its parts need each other: kind, team and voice,
// then abilities, skin, body, kit and what is held in the hand. A slot outside the squad is
// ignored.
void CPlayerCharacter::CreateSoldier(
    int dx, int dy, const KitRecord& kit, int point, int slot, SoldierKind kind)
{
    if (slot < 0 || slot >= std::ssize(Soldiers()))
        return;
    if (g_lpLevel->m_nLevelType == LEVEL_MIND && g_lpLevel->Zone().variant == 0 && point >= 0 &&
        kind != SOLDIER_COMPANION)
    {
        // Here the slots are spread over four neighbouring points and not shifted by cells: from
        // point 10, slot 2 goes to 12 and slot 5 to 11.
        point += slot % 4;
        dx = dy = 0;
    }
    const WorldPoint corner = FindPlace(point, kind);
    if (IsPlayersSoldier(kind))
        m_Deployed = TruncatedCell(corner);

    SoldierRecord& soldier = m_Soldiers[slot];
    // Both sprites have to go before the record is wiped, since their handles are lost with it.
    g_lpSprite->RemoveSprite(soldier.hSprite);
    g_lpSprite->RemoveSprite(soldier.DestinationMarker);
    soldier = {};
    soldier.SoldierKind = kind;
    soldier.ShortName = kit.m_szNickname;
    // 0 in the kit becomes -1, for nobody on the roster. KillSoldier tests for this before it
    // marks a kit as dead.
    soldier.RosterSlot = kit.m_nSquadSlot != 0 ? kit.m_nSquadSlot : -1;
    soldier.Female = kit.m_bFemale;
    soldier.VoiceBase = kit.m_nVoiceSetBase;
    // In a runner game the kit's team is ignored: the runner is in team 4 and everybody else in
    // team 1.
    soldier.Team = !IsRunnerGame(g_lpGameState->m_nMission) ? kit.m_nTeam : kit.m_bRunner ? 4 : 1;
    if (kind == SOLDIER_OWN && m_nLocalTeam == 0)
        m_nLocalTeam = soldier.Team;
    soldier.ZoneAtCreation = g_lpLevel->m_nZone;
    soldier.Selected = IsPlayersSoldier(kind);

    if (IsPlayersSoldier(kind))
        TakeAbilities(soldier);
    else
        TakePlainAbilities(soldier);
    soldier.MaxHealthAtStart = soldier.MaxHealth;
    soldier.StartHealth = soldier.Health;
    TakeSkin(soldier, kit);
    StandAt(slot, {corner.x + static_cast<float>(CELL_SIZE * dx),
                      corner.y + static_cast<float>(CELL_SIZE * dy), corner.z});
    soldier.HomeX = soldier.TileX;
    soldier.HomeY = soldier.TileY;
    soldier.HomeLevel = soldier.TileLevel;

    UpdateCarryCapacity(slot);
    if (IsPlayersSoldier(kind))
        TakeKit(slot, kit);
    EquipHeldItem(slot);
    Breathe(slot);

    if (kind == SOLDIER_COMPANION)
    {
        soldier.AnswersWhom = 6;
        soldier.HoldsPlace = 1;
    }
    RestoreSquadSettings(slot);
    soldier.Dead = IsDouble(kind);
    soldier.Present = IsPlayersSoldier(kind);
    g_lpSprite->SetVisible(soldier.hSprite, !soldier.Dead);
    m_nCueCooldown = 0;
    m_nActive = 1;
}

// Hands out the kit in turn: what goes into the hand, the other weapons, their magazines, then the
// rest. Entries are blanked in a local copy as they are used, so each is taken once and RosterKit
// stays whole.
void CPlayerCharacter::TakeKit(int slot, const KitRecord& kit)
{
    SoldierRecord& soldier = m_Soldiers[slot];
    constexpr int LAST_CLASS = 31;
    for (size_t i = 0; i < kit.m_QuickItems.size(); i++)
        if (const KitItem& item = kit.m_QuickItems[i]; item.m_nClass >= 1 && item.m_nClass <= LAST_CLASS)
        {
            soldier.QuickItemClass[i] = item.m_nClass;
            soldier.QuickItemType[i] = item.m_nId;
        }
    std::copy_n(kit.m_Items.begin(), soldier.RosterKit.size(), soldier.RosterKit.begin());

    auto items = soldier.RosterKit; // whoever comes back from the dead is equipped anew
    auto inHand = std::ranges::find(items, kit.m_QuickItems[0]);
    // Where there is no first quick item, or the kit does not contain it, the kit's first entry
    // goes into the hand.
    if (soldier.QuickItemClass[0] == -1 || inHand == items.end())
        inHand = items.begin();
    const auto take = [&](KitItem& item, bool toHand = false)
    {
        if (item.m_nClass > 0)
            g_lpWorldItems->PickUpItem(item.m_nClass, item.m_nId, slot, -1, toHand);
        item = {};
    };
    take(*inHand, true);

    // What is loaded weighs nothing. Whoever comes from another place has filled that room, so his guns are
    // loaded before he takes the rest.
    for (KitItem& item : items)
        if (g_lpCharacterDatabase->IsWeaponOfClass(item.m_nId, item.m_nClass))
            take(item);
    const auto load = [&](int32_t gun)
    {
        if (gun != -1)
            LoadFromKit(Item(gun), items);
        LoadFreshMagazine(slot, gun); // that is built in
    };
    // The gun in hand comes first and so gets the magazine when there is just one that fits two
    // guns.
    load(soldier.ItemInHand);
    std::ranges::for_each(std::array(soldier.Inventory), load);
    for (KitItem& item : items)
        take(item);
    RegroupInventory(slot);
}

// A new body in the middle of the cell at that corner.
void CPlayerCharacter::StandAt(int slot, const WorldPoint& corner)
{
    constexpr float HALF_CELL = CELL_SIZE / 2.0F;
    const WorldPoint at{corner.x + HALF_CELL, corner.y + HALF_CELL, corner.z};
    SoldierRecord& soldier = m_Soldiers[slot];
    SetPlace(slot, at);
    soldier.PosX = at.x;
    soldier.PosY = at.y;
    soldier.PosZ = at.z;
    soldier.TileX = m_nTileX[slot];
    soldier.TileY = m_nTileY[slot];
    soldier.TileLevel = soldier.Level = m_nTileLevel[slot];

    const SharedMesh body = g_lpDirect3D->LoadMeshRecord(
        soldier.Female ? "Data/Models/Female Human.why" : "Data/Models/Male Human.why", 128, 64);
    soldier.hSprite = g_lpSprite->CreateModelSprite(
        {.position = at, .pool = POOL_FORCED, .spriteClass = EVENT_CLASS_SOLDIER, .clickable = true}, 0, body,
        soldier.SpriteSkinName, SelectAnimation(ANIMATION_STAND, slot).Descriptor);
    SpriteSlot& sprite = g_lpSprite->Slot(soldier.hSprite);
    sprite.owner = this;
    sprite.compositionMode = 0; // nobody is lost behind a house
    g_lpSprite->SetCoordinateSystem(soldier.hSprite, WORLD_COORDINATES);
    g_lpSprite->SetAngles(soldier.hSprite, 0, 0);
}

// Everybody begins somewhere else in his breath.
void CPlayerCharacter::Breathe(int slot)
{
    SoldierRecord& soldier = m_Soldiers[slot];
    soldier.CurrentAction = ACTION_CREATED;
    soldier.ActionLock = 0;
    soldier.CueCounter = GameRand() % 10;
    SetActions(slot, Animations(ANIMATION_STAND));
    StartAnimation(slot, ANIMATION_STAND, GameRand() % 30);
}

// Whoever has come along through the exit.
void CPlayerCharacter::Appear(int slot)
{
    SoldierRecord& soldier = m_Soldiers[slot];
    // This holds for everybody but the companion, whose values are replaced below: for it neither
    // Dead nor ZoneAtCreation counts, just the zone and whether it has been met.
    bool isSeen = !soldier.Dead && soldier.ZoneAtCreation == g_lpLevel->m_nZone;
    soldier.Present = isSeen;
    if (soldier.SoldierKind == SOLDIER_COMPANION)
    {
        isSeen = g_lpLevel->m_nZone == MEETING_ZONE; // also before they have met
        soldier.Present = isSeen && g_lpLevel->m_aLevelVars[MONASTERY_COMPANION_MET] != 0;
    }
    soldier.Selected = soldier.Present && IsPlayersSoldier(soldier.SoldierKind);
    g_lpSprite->SetVisible(soldier.hSprite, isSeen);
}

void CPlayerCharacter::DeploySquad(int kind)
{
    const WorldPoint entry = FindEntry(kind);
    std::array<bool, MAX_SQUAD> comes{};
    for (int slot = 0; slot < std::ssize(Soldiers()); slot++)
    {
        SoldierRecord& soldier = m_Soldiers[slot];
        if (soldier.SoldierKind == SOLDIER_NOBODY)
            continue;
        // A double takes the answer of the slot PLACES_TO_DOUBLE before its own, so the slots have
        // to be gone through upwards. For the others a SavedPosX of 0 is the sign that they come
        // along, and it is set to -1 again below.
        comes[slot] = IsDouble(soldier.SoldierKind)
                          ? comes[slot - PLACES_TO_DOUBLE]
                          : soldier.SavedPosX == 0 || soldier.SoldierKind == SOLDIER_COMPANION;
        if (!comes[slot])
        {
            soldier.Dead = 1;
            soldier.Present = 0;
            soldier.hSprite = -1;
            continue;
        }
        soldier.Dead |= IsDouble(soldier.SoldierKind);
        // The assignment goes through a reference to the SoldierTask base and resets that part
        // alone. The rest of the record comes along into the new zone.
        static_cast<SoldierTask&>(soldier) = {};
        soldier.SavedPosX = soldier.SavedPosY = soldier.SavedPosZ = -1;
        soldier.EndStance = STANCE_STAND;
        // Two by two, and the shadows where their soldiers are.
        const auto right = static_cast<float>(slot % 2 * CELL_SIZE);
        // Slot 1 stands one cell to the right, slot 2 one down, slot 3 both, and slot 4 is back at
        // the entry.
        const auto down = static_cast<float>(slot / 2 % 2 * CELL_SIZE);
        StandAt(slot, soldier.SoldierKind == SOLDIER_COMPANION
                          ? FindCompanionsEntry()
                          : WorldPoint{entry.x + right, entry.y + down, entry.z});
        SetGunModel(slot);
        Breathe(slot);
        Appear(slot);
    }
    m_nCueCooldown = 0;
    m_nActive = 1;
}
