/*
 * Plays whole missions with a hasty random player, one for each seed, and reports those that end
 * in a way they should not. Play returns an empty text for a good ending, and otherwise what went
 * wrong and in which turn. At first the player clicks at random, then he only tries to bring
 * everybody and the papers home, while now and then somebody falls. A mission may be lost only
 * when the contact or the whole squad is dead, and it has to end before the last turn. All chance
 * comes from the seed, so a failed game can be played again.
 */
#include "mission/objective/SquadVehicle.h"
#include "support/SquadBattle.h"

namespace
{

// The squad's car stands in the middle.
const MapRows TOWN = {
    "......................",
    ".....#................",
    ".....#........##......",
    "..............#.......",
    "......................",
    "...##.................",
    "......................",
    "......................",
    "......................",
    "......................",
    "......................",
    "......................",
    "..#...................",
    "..#..............##...",
    ".................##...",
    ".......E..............",
    "......................",
    "......................",
};
// The contact's place in the squad, and so bit 8 in a mask of units. The mask 0x1FF, bits 0 to 8,
// takes him in.
constexpr int CONTACT = 8;

} // namespace

// Somebody has to be brought home with his papers, while people fall. Whoever leads them clicks wherever he
// likes, but never agrees to lose the mission: then only deaths can lose it.
class ContactEndingsTest : public SquadBattle
{
protected:
    std::string Play(uint32_t seed) override
    {
        constexpr int LONGEST = 4000, BETWEEN_CLICKS = 50;
        Begin(seed);
        HastyPlayer player(seed, m_Floors, m_Floors);
        // Enough health for ordinary fights. LetFall does far more damage than this, so it still
        // kills at once.
        for (SoldierRecord& soldier : Squad().Soldiers())
            soldier.Health = soldier.MaxHealth = 1000;
        const int carrier = player.IsLucky(20) ? CONTACT : player.Draw(MEMBERS);
        // Room enough for the papers, whoever is drawn to carry them.
        Soldier(carrier).CarryCapacity = 100;
        EXPECT_TRUE(
            g_lpWorldItems->PickUpItem(ITEM_OF_MISSION, GEAR_FOLDER_OF_PAPERS, carrier, m_nPapers, false));

        // A multiple of 50, so the first click of BringHome falls exactly on this turn. The clicks
        // after that alternate between choosing people and sending them, by the parity of turn /
        // 50: turn 350 gives 7 and sends, turn 400 gives 8 and chooses.
        const int hurries = 50 * player.Draw(8); // from then on he wants to get home
        for (m_nTurn = 0; m_nTurn < LONGEST; m_nTurn++)
        {
            if (m_nTurn < hurries && player.IsLucky(8) && !IsSomebodyAtDoor())
                ActInHaste(player);
            else if (m_nTurn >= hurries && m_nTurn % BETWEEN_CLICKS == 0)
                BringHome(player, m_nTurn / BETWEEN_CLICKS % 2 == 0);
            if (m_nTurn < hurries && player.IsLucky(1))
                Disturb(player);
            // This goes on after the player has turned home, so the carrier can still fall on the
            // way and leave the papers lying.
            if (m_nTurn % 50 == 0 && player.IsLucky(15))
                LetFall(player.IsLucky(10) ? CONTACT : player.Draw(MEMBERS));
            // Emptied before each turn, so that they hold one turn and do not grow through
            // thousands.
            m_Frames.clear();
            m_Hashes.clear();
            const TickResult result = Run(1);
            if (m_bTraced)
                TraceTurn();
            // Success is fine, and so is a loss with the contact or the whole squad dead. Any
            // other end was brought about without the player's consent.
            if (result != TICK_GOES_ON)
                return m_pGame->m_bSuccess || Soldier(CONTACT).Dead || IsSquadDead()
                           ? ""
                           : "lost unasked" + When();
        }
        return "nobody gets home" + When();
    }

private:
    std::string When() const { return " in turn " + std::to_string(m_nTurn); }
    void Begin(uint32_t seed)
    {
        // Has to be set before StartOnMap, which builds the map. The lists below are emptied
        // because the same object may play several games.
        m_Furnish = [](SmallMap& map) { Mark(map, At(11, 9), FIRST_ENTRY_CODE); };
        m_Enemies.clear();
        m_Things.clear();
        m_bHasChosen = false;
        StartOnMap(TOWN, {.mission = MISSION_CONTACT, .seed = seed, .squad = {0, 1, 2, 3}});
        // Seeded again after the start, so that play begins from the same point however much
        // chance the start has used up.
        SeedGameRand(seed);
        // The contact and the first soldier stand close together, so that they meet within the
        // three turns. The game proper begins only after that.
        Put(CONTACT, At(2, 2));
        Put(0, At(4, 4));
        Run(3);
        EXPECT_TRUE(Progress().isMet);
        const auto papers =
            std::ranges::find(g_lpWorldItems->m_Items, GEAR_FOLDER_OF_PAPERS, &ItemRecord::ItemId);
        // Kept as an index, through which the papers are looked up afresh in each turn.
        m_nPapers = static_cast<int>(papers - g_lpWorldItems->m_Items.begin());
        // The floors are the cells one level below where people stand. They are the places the
        // player may click on.
        m_Floors.clear();
        for (int row = 0; row < std::ssize(TOWN); row++)
            for (int column = 0; column < std::ssize(TOWN[row]); column++)
                if (const CellPoint floor{At(column, row).x, At(column, row).y, At(0, 0).z - 1};
                    IsFloor(floor))
                    m_Floors.push_back(floor);
    }
    void LetFall(int soldier)
    {
        // Somebody who is already out of play is left alone.
        if (Soldier(soldier).IsInPlay())
            Squad().TakeDamage(soldier, 1'000'000, 0, -1);
    }
    // He gets in before anything that is clicked in that turn.
    bool IsSomebodyAtDoor() const
    {
        // Looks into the frame that is about to be carried out. In such a turn the player does not
        // act, since his click would meet a situation that has changed by then.
        return std::ranges::count(
                   ReadFrame(m_pNetwork->GetFrame()), COMMAND_ARRIVED_HOME, &CommandRecord::type) != 0;
    }
    bool IsSquadDead() const
    {
        // Soldiers of another kind do not count, so the squad is dead when all of the player's own
        // are.
        return std::ranges::all_of(Squad().Soldiers(), [](const SoldierRecord& soldier)
            { return !IsPlayersSoldier(soldier.SoldierKind) || soldier.Dead; });
    }
    // He sends people home one after the other or together, changes his mind, and clicks at random.
    void ActInHaste(HastyPlayer& player)
    {
        // Masks of those who can be chosen and of those who stay. Every choice is cut down to the
        // first, so nobody out of reach is selected.
        const uint16_t here = UnitsWhere(HastyPlayer::CanBeChosen), staying = UnitsWhere(IsStaying);
        const auto choose = [&](int units)
        { Post(COMMAND_SELECT_FRAMED, {static_cast<uint16_t>(units & here)}); };
        // A choice made earlier is followed by a click on the car, and the flag is cleared in the
        // same step.
        if (std::exchange(m_bHasChosen, false))
            player.ClickOn(CarUnderMouse());
        else if (player.IsLucky(60))
        {
            // staying & -staying keeps the lowest bit, which sends a single person: 0110 becomes
            // 0010. The other cases take all who stay or simply everybody.
            choose(player.IsLucky(80) ? staying & -staying : player.IsLucky(50) ? staying : 0x1FF);
            m_bHasChosen = true;
        }
        else if (player.IsLucky(30))
            m_pNetwork->PostCommand(*PrepareCall(player.Pick(m_Floors)).command);
        else if (player.IsLucky(50))
            choose(1 << CONTACT);
        else
            player.Act();
    }
    static MapTarget CarUnderMouse()
    {
        return {.isOnMap = true,
            .object = {.slot = Progress().squadVehicle, .spriteClass = EVENT_CLASS_WAY_HOME}};
    }
    // Everybody and everything has to come along.
    void BringHome(HastyPlayer& player, bool chooses)
    {
        // From here on nothing but the player's own clicks should decide how the mission ends.
        KillEnemies();
        const ItemRecord& papers = Item(m_nPapers);
        // The papers lie on the ground when their carrier has fallen. They have to be fetched
        // before anybody is sent to the car.
        const bool areLost = papers.ItemState == ITEM_LYING;
        const uint16_t here = UnitsWhere(HastyPlayer::CanBeChosen);
        // The mask covers the squad without the contact. If none of them can be chosen and the
        // papers are lying about, somebody has to leave the car to fetch them. One is enough, so
        // the search ends with the first.
        if ((here & ((1 << MEMBERS) - 1)) == 0 && areLost)
        {
            for (uint16_t soldier = 0; soldier < MEMBERS; soldier++)
                if (IsInVehicle(Soldier(soldier)))
                    return Post(COMMAND_LEAVE_VEHICLE, {soldier});
        }
        else if (chooses)
            Post(COMMAND_SELECT_FRAMED, {here});
        else if (areLost)
            player.ClickOn({.floor = papers.cell,
                .seen = papers.cell,
                .isOnMap = true,
                .object = {
                    .slot = papers.hSprite, .spriteClass = g_lpSprite->Slot(papers.hSprite).spriteClass}});
        else
            player.ClickOn(CarUnderMouse());
    }
    void TraceTurn()
    {
        TraceCommands(m_nTurn);
        for (const int soldier : {0, 1, 2, 3, CONTACT})
            Trace(m_nTurn, soldier);
    }

    int m_nTurn = 0;
    // Found anew by Begin for each game, since the items are set up again with the map.
    int m_nPapers = -1;
    bool m_bHasChosen = false;
};

TEST_F(ContactEndingsTest, LoseNothingUnasked)
{
    PlayMany(3);
}
