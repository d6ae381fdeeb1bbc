/*
 * Keeps one campaign alike on several machines by letting the host put everything in order.
 * Players send wishes; the host queues them, grants them one by one and sends the outcome as
 * orders, which he carries out himself through the same ReadOrder as his friends. Clock messages
 * carry the steps that have passed and a hash of the campaign; a friend whose hash differs fetches
 * the host's campaign, while the others answer that they have compared. A mission is launched only
 * after such a question has been answered. When the host is lost, the next one takes over in Lead
 * and sends his own campaign to everybody.
 */
#include "campaign/SharedHeadquarters.h"

#include "campaign/CampaignClock.h"
#include "campaign/CityMissions.h"
#include "campaign/MissionSetUp.h"
#include "campaign/NewsEvents.h"
#include "campaign/OwnMissions.h"
#include "campaign/SavedCampaign.h"
#include "campaign/SavedGame.h"
#include "campaign/Stages.h"
#include "network/FileTransfer.h"
#include "platform/Platform.h"

#include <algorithm>
#include <array>
#include <utility>

namespace
{

constexpr std::ptrdiff_t MOST_WISHES = 100; // of one player
constexpr size_t MOST_ORDERS = 20000;
constexpr int32_t MOST_STEPS = DAY;
constexpr int32_t FASTEST = 32;
// A campaign that still differs after two fetches in a row is accepted as it is; an equal
// comparison starts the count again.
constexpr int MOST_FETCHES = 2;
constexpr int32_t MOST_ORDERED = 9999; // of a kind
constexpr int SQUAD_SIZE = 4;
// An answer to a comparison travels as MESSAGE_DECISION with this kind. A real decision of kind 0
// would be taken for one by Keep.
constexpr int32_t HAS_COMPARED = 0; // in place of a decision's kind

bool IsThere(int32_t slot)
{
    return slot >= 0 && slot < CCampaign::MISSIONS && !g_lpCampaign->m_Missions[slot].IsFree();
}

// Reads the slot unchecked, so callers have to know that it is a valid one.
bool IsLastBattle(int slot)
{
    return g_lpCampaign->m_Missions[slot].m_nMission == MISSION_MIND;
}

ByteWriter WriteJob(int32_t slot, uint32_t opener)
{
    ByteWriter payload;
    payload.I32(slot);
    payload.U32(opener);
    return payload;
}

// Owners go out in the order of the members, 16 bits each. A member without an owner, -1, becomes
// 0xFFFF.
ByteWriter WriteOwners(const RosterAssignment& squad)
{
    ByteWriter payload;
    for (const int32_t owner : squad.m_Owner)
        payload.U16(static_cast<uint16_t>(owner));
    return payload;
}

RosterAssignment ReadOwners(ByteReader payload)
{
    std::array<uint16_t, CGameState::MEMBERS> owners{};
    for (uint16_t& owner : owners)
        owner = payload.U16();
    RosterAssignment squad;
    squad.SetAll(owners);
    return squad;
}

ByteWriter WriteDecided(const Decision& decision, uint32_t asker)
{
    ByteWriter payload;
    // False marks it as decided, not as a request; ReadDecided throws requests away. The asker
    // stands behind the decision and has to be read in that order.
    WriteDecision(payload, decision, false);
    payload.U32(asker);
    return payload;
}

int CountFitMembers()
{
    int fit = 0;
    for (int member = 0; member < CGameState::MEMBERS; member++)
        fit += !IsMemberUnfit(member);
    return fit;
}

} // namespace

SharedHeadquarters::SharedHeadquarters(Session& session, FileTransfer& transfer)
    : m_Session(session), m_Transfer(transfer)
{
    // Both callbacks hold the address of this object, so it must stay where it is as long as the
    // session may call them. Mission starts join the same queue as the other orders and so keep
    // their place among them.
    session.SetKeeper([this](const Message& message) { return Keep(message); });
    session.SetHandler(
        MESSAGE_MISSION_START, [this](const Message& message) { m_Orders.push_back(message); });
}

// --- Everybody

// Players read, load or answer a question for minutes, and lose nothing that is said meanwhile.
bool SharedHeadquarters::Keep(const Message& message)
{
    switch (message.type)
    {
    case MESSAGE_SAVE_ANNOUNCED:
        if (m_Session.IsHost())
            return true;  // the last one's, which never comes
        m_Orders.clear(); // the campaign that is coming knows of them
        // From now on new orders pile up unread until GoOnAfterGame, since they build on the
        // campaign that is on its way.
        m_bAwaitsGame = true;
        return false;
    case MESSAGE_DECISION:
    case MESSAGE_JOB_WANTED:
    case MESSAGE_MEMBER_WANTED:
        if (m_Session.IsHost())
        {
            ByteReader payload = message.Payload();
            // The kind is read only from a decision, because the type is asked first. A wish that
            // goes on to AddWish is stored whole and read again from its beginning.
            if (message.type == MESSAGE_DECISION && payload.I32() == HAS_COMPARED)
            {
                // Behind the kind ReadClock writes -1, 0 and 1, which are 12 bytes; then comes the
                // number of the question. An answer to an older question does not count, as the
                // campaign has moved on since.
                payload.Skip(12);
                if (payload.U32() == m_nQuestion)
                    m_Awaited.erase(message.from);
            }
            else if (!m_bAway)
                AddWish(message);
            return true;
        }
        [[fallthrough]];
    case MESSAGE_JOB:
    case MESSAGE_ROSTER:
    case MESSAGE_OWN_MISSION:
    case MESSAGE_CITY_CLOCK:
    case MESSAGE_STOCK_ORDERS:
        // What is too much shows when the campaigns are compared.
        if (message.from == m_Session.GetHostId() && m_Orders.size() < MOST_ORDERS)
            m_Orders.push_back(message);
        return true;
    default:
        return false;
    }
}

void SharedHeadquarters::AddWish(const Message& wish)
{
    // Counted for each sender, so one player who clicks a hundred times cannot crowd out the
    // wishes of the others.
    if (std::ranges::count(m_Wishes, wish.from, &Message::from) < MOST_WISHES)
        m_Wishes.push_back(wish);
}

void SharedHeadquarters::Enter()
{
    m_Job = {};
    m_Launch.reset();
    m_FriendsDecisions.clear();
    m_Awaited.clear(); // what they answered during the mission was not heard
    m_bAway = false;
    // Makes the next RunClock ask for a comparison even if no time has passed.
    m_bChanged = true;
    if (m_Session.IsHost())
        AskAboutFinds();
}

void SharedHeadquarters::GoOnAfterGame()
{
    m_bAwaitsGame = false;
    m_Prepared.reset(); // what this player's own campaign said of it was wrong, perhaps
}

void SharedHeadquarters::Follow()
{
    // Stops as soon as a launch is ready or a campaign has to be fetched. The orders behind it
    // stay in the queue and are read later, on top of the state they were meant for.
    while (!m_bAwaitsGame && !m_Orders.empty() && !m_Launch)
    {
        const Message order = std::move(m_Orders.front());
        m_Orders.pop_front();
        ReadOrder(order);
    }
    if (m_Session.IsHost())
        Lead();
    else
        m_bHost = false;
}

void SharedHeadquarters::Ask(MessageType type, const ByteWriter& payload)
{
    // Whoever is to follow a lost host keeps his wishes until he can grant them.
    if (m_Session.GetHostId() != m_Session.GetLocalId())
        return m_Session.SendToHost(type, payload.Data());
    // The host's own wish goes to the end of the same queue, so friends who asked earlier are
    // served first. It stays there while GrantWishes finds him busy.
    AddWish({m_Session.GetLocalId(), type, MakeMessage(type, payload.Data())});
    GrantWishes();
}

void SharedHeadquarters::Decide(const Decision& decision)
{
    ByteWriter payload;
    WriteDecision(payload, decision, true);
    Ask(MESSAGE_DECISION, payload);
}

std::optional<SharedLaunch> SharedHeadquarters::TakeLaunch()
{
    return std::exchange(m_Launch, std::nullopt);
}

std::vector<FriendsDecision> SharedHeadquarters::TakeFriendsDecisions()
{
    // Hands the list over and leaves an empty one, so each decision is told once.
    return std::exchange(m_FriendsDecisions, {});
}

bool SharedHeadquarters::TakeDifference()
{
    return std::exchange(m_bDiffers, false);
}

// --- The order

void SharedHeadquarters::ReadOrder(const Message& message)
{
    // Host and friends both come through here, the host from Order and friends from Follow. What
    // changes the campaign belongs in this path, or the hashes will drift apart.
    switch (message.type)
    {
    case MESSAGE_CITY_CLOCK:
        return ReadClock(message);
    case MESSAGE_DECISION:
        return ReadDecided(message);
    case MESSAGE_JOB:
        return ReadJob(message);
    case MESSAGE_ROSTER:
        m_Job.squad = ReadOwners(message.Payload());
        return;
    case MESSAGE_OWN_MISSION:
    {
        ByteReader payload = message.Payload();
        const int32_t x = payload.I32();
        OfferOwnMission({x, payload.I32()}); // what waits there follows from the campaign
        return;
    }
    case MESSAGE_STOCK_ORDERS:
        return ReadOrders(message);
    default:
        // What remains is a mission start. One whose slot is empty here is ignored; otherwise the
        // launch ends the loop in Follow until TakeLaunch fetches it.
        if (const MissionStart start = ReadMissionStart(message); IsThere(start.mission))
        {
            m_Launch = {start, ReadOwners(ByteReader(start.words))};
            m_Prepared.reset();
        }
    }
}

void SharedHeadquarters::ReadClock(const Message& message)
{
    ByteReader payload = message.Payload();
    const int32_t quiet = payload.I32();
    // The second number, the single step, is of no use here. The order is quiet, single step,
    // steps, hash, question, speed, as SendClock writes it.
    payload.Skip(4);
    const int32_t steps = payload.I32();
    const uint32_t state = payload.U32();
    const uint32_t question = payload.U32();
    const int32_t speed = payload.I32();
    // A number of steps out of range is not run. The comparison below then shows the difference.
    if (steps >= 0 && steps <= MOST_STEPS)
        UpdateClock(steps, quiet != 0);
    g_lpCampaign->m_nClockSpeed = std::clamp(speed, 0, FASTEST);
    if (steps > 0)
        m_Prepared.reset(); // the host has not gone on to another mission after all
    // Must come after the steps, because the host took his hash when he had already run them.
    const bool isEqual = HashCampaign() == state;
    if (isEqual)
        m_nFetches = 0;
    // The first and second difference in a row each fetch the campaign. At the third the answer
    // goes out as if all were equal, or the host would wait for this player without end.
    if (!isEqual && m_nFetches < MOST_FETCHES) // or it will never be
    {
        m_nFetches++;
        m_bDiffers = true;
        m_bAwaitsGame = true;
        m_Transfer.RequestSavedGame();
        // No answer is sent here: the host strikes this player off when he sends the campaign, and
        // then asks again.
        return;
    }
    ByteWriter answer;
    // Laid out so that Keep finds the question behind 4 bytes for the kind and 12 that it skips.
    answer.I32(HAS_COMPARED);
    answer.I32(-1);
    answer.U32(0);
    answer.U32(1);
    answer.U32(question);
    answer.Fill(8);
    m_Session.SendToHost(MESSAGE_DECISION, answer.Data());
}

void SharedHeadquarters::ReadDecided(const Message& message)
{
    ByteReader payload = message.Payload();
    Decision decision;
    bool isRequest = false;
    if (!ReadDecision(payload, decision, isRequest) || isRequest)
        return;
    const uint32_t asker = payload.U32();
    if (decision.kind == DecisionKind::SetOut)
    {
        // Setting out only marks the job. The launch itself comes later, with the mission start.
        m_Job.isGoing = m_Job.IsOpen();
        return;
    }
    // Carried out on each machine in the same order. The player who asked gets the answer, the
    // others a note of what their friend did, unless nothing came of it.
    const int result = CarryOut(decision);
    if (asker == m_Session.GetLocalId())
        Answer(decision, result);
    else if (result != 0 || decision.kind == DecisionKind::AnswerCache) // or not all of it had room
        m_FriendsDecisions.push_back({asker, decision});
}

void SharedHeadquarters::ReadJob(const Message& message)
{
    ByteReader payload = message.Payload();
    const int32_t slot = payload.I32();
    // Slot -1 closes the job. Another slot must hold a mission here, or the order is dropped.
    if (slot != -1 && !IsThere(slot))
        return;
    constexpr int OWN = CCampaign::OWN_MISSION;
    // An own mission lives only as long as its job is open, so closing it empties the slot; the
    // last battle stays. This has to look at the old job before the next line replaces it.
    if (slot == -1 && m_Job.slot == OWN && !IsLastBattle(OWN))
        g_lpCampaign->m_Missions[OWN] = {};
    // A new job starts without a squad, so a roster must follow it and not go before it.
    m_Job = {slot, payload.U32(), {}, false};
    m_Prepared.reset(); // who closes it has second thoughts
}

void SharedHeadquarters::ReadOrders(const Message& message)
{
    ByteReader payload = message.Payload();
    // Held between -9999 and 9999, so 12000 arrives as 9999. The host reads his own order here too
    // and ends up with the same numbers.
    for (int32_t& order : g_lpCampaign->m_StockOrders)
        order = std::clamp(payload.I32(), -MOST_ORDERED, MOST_ORDERED);
    CarryOutOrders();
}

// --- How the host makes it

void SharedHeadquarters::Order(MessageType type, const ByteWriter& payload)
{
    // Time that has already passed here goes out first, or friends would carry out the order at an
    // earlier hour than the host.
    if (m_nUnsentSteps > 0)
        SendClock();
    m_Session.SendToAll(type, payload.Data());
    ReadOrder({m_Session.GetLocalId(), type, MakeMessage(type, payload.Data())});
    // Set last, because SendClock above clears it. The next clock then compares what the order has
    // made of the campaigns.
    m_bChanged = true;
}

void SharedHeadquarters::SendClock()
{
    ByteWriter payload;
    payload.Fill(8); // neither quiet nor a single step
    // Emptied as it is written, so that no step is told twice. The hash next to it already
    // contains these steps.
    payload.I32(std::exchange(m_nUnsentSteps, 0));
    payload.U32(HashCampaign());
    // A new number for each question lets Keep tell a late answer to an older one from an answer
    // to this.
    payload.U32(++m_nQuestion);
    payload.I32(m_nToldSpeed = g_lpCampaign->m_nClockSpeed);
    m_Session.SendToAll(MESSAGE_CITY_CLOCK, payload.Data());
    m_bChanged = false;
    // The list is filled up again even with those who still owe an earlier answer, as only the
    // newest question counts.
    for (const PlayerNode& player : m_Session.GetPlayers().m_Nodes)
        if (player.id != m_Session.GetLocalId())
            m_Awaited.insert(player.id);
}

std::vector<uint32_t> SharedHeadquarters::ListAwaited() const
{
    std::vector<uint32_t> awaited;
    // Goes through the players who are present, so somebody who left without an answer holds up
    // nobody.
    for (const PlayerNode& player : m_Session.GetPlayers().m_Nodes)
        if (m_Awaited.contains(player.id) || m_Transfer.IsFetching(player.id))
            awaited.push_back(player.id);
    return awaited;
}

std::vector<uint32_t> SharedHeadquarters::ListIdle() const
{
    std::vector<uint32_t> idle = ListAwaited();
    // Takes out those whose transfer is still moving; what is left has not answered although
    // nothing is being sent.
    std::erase_if(idle, [this](uint32_t player) { return !m_Transfer.IsIdle(player); });
    return idle;
}

bool SharedHeadquarters::IsBusy() const
{
    return !m_bHost || m_bAway || m_Transfer.IsTransferRunning() || m_Transfer.IsSavedGameWanted();
}

// Nobody is told more than he has read: who is busy for a while gets many steps at once.
void SharedHeadquarters::RunClock(int steps)
{
    if (!m_bHost || m_bAway) // friends would read it only when they are back
        return;
    UpdateClock(steps);
    m_nUnsentSteps += steps;
    // Adds to the mark without clearing it, so a change from an earlier order is not lost while
    // answers are outstanding.
    m_bChanged |= m_nToldSpeed != g_lpCampaign->m_nClockSpeed;
    const bool isDue = (m_nUnsentSteps > 0 || m_bChanged) && ListAwaited().empty();
    // Past half of MOST_STEPS the clock goes out without waiting for answers, because ReadClock
    // refuses more than MOST_STEPS in one message.
    if (isDue || m_nUnsentSteps > MOST_STEPS / 2)
        SendClock();
}

void SharedHeadquarters::Lead()
{
    // True only in the first pass as host, at the start or after the last one was lost, since
    // Follow clears the mark for everybody else.
    if (!std::exchange(m_bHost, true))
        TakeOver();
    // Nobody may join between the decision to set out and the return, as he would have no part in
    // the launch.
    m_Session.SetSessionJoinable(!m_Prepared && !m_bAway);
    if (m_Transfer.IsSavedGameWanted() && !m_Transfer.IsTransferRunning())
        SendCampaign(false);
    // Comes before the wishes, so that places of players who have left can be taken in the same
    // pass.
    FreeLeaversSoldiers();
    GrantWishes();
    // Whoever came along with another campaign would fight another battle.
    if (m_Prepared && !m_bChanged && ListAwaited().empty())
        Launch(*std::exchange(m_Prepared, std::nullopt));
}

// The last host may have told only some of them.
void SharedHeadquarters::TakeOver()
{
    // Orders held back for the campaign of the last host make no sense without it, so they go too.
    if (std::exchange(m_bAwaitsGame, false)) // it will never come
        m_Orders.clear();
    AskAboutFinds();
    // The preparation was known to the last host alone. The mark on the job is what survives him,
    // and the squad is taken from there.
    if (m_Job.isGoing)
        SetOut(m_Job.slot, m_Job.squad, false);
    SendCampaign(true);
}

// Somebody has to answer. The last host may have vanished before, or the squad set out.
void SharedHeadquarters::AskAboutFinds()
{
    if (g_lpCampaign->m_FoundCache != CCampaign::ItemTable{} &&
        !IsNewsWaiting(*g_lpCampaign, NEWS_CACHE_FOUND))
        QueueNewsEvent(NEWS_CACHE_FOUND);
}

void SharedHeadquarters::SendCampaign(bool toAll)
{
    // Before the campaign is composed, so that those who keep their own are at the same hour as
    // those who receive this one.
    if (m_nUnsentSteps > 0)
        SendClock(); // to those who don't get it
    std::vector<uint8_t> game = ComposeGame(Platform::TemporaryFolder() + "/tempsave.dat");
    toAll ? m_Transfer.SendSavedGame(std::move(game)) : m_Transfer.SendWantedGame(std::move(game));
    // Questions asked before this campaign are void. The mark below has a new one asked.
    m_Awaited.clear();
    m_bChanged = true;
    if (m_Job.IsOpen())
    {
        // The job is no part of the composed campaign and follows it in three messages. Their
        // order matters: ReadJob empties the squad, so the roster comes after it, and setting out
        // counts only for a job that is open.
        m_Session.SendToAll(MESSAGE_JOB, WriteJob(m_Job.slot, m_Job.opener).Data());
        m_Session.SendToAll(MESSAGE_ROSTER, WriteOwners(m_Job.squad).Data());
        if (m_Job.isGoing)
            m_Session.SendToAll(
                MESSAGE_DECISION, WriteDecided({.kind = DecisionKind::SetOut}, m_Job.opener).Data());
    }
}

void SharedHeadquarters::GrantWishes()
{
    // Asked anew before each wish, because granting one can start a transfer or leave a player
    // behind; the rest then wait for a later pass.
    while (!m_Wishes.empty() && !IsBusy() && !m_Session.IsAnybodyBehind())
    {
        const Message wish = std::move(m_Wishes.front());
        m_Wishes.pop_front();
        if (wish.type == MESSAGE_DECISION)
            GrantDecision(wish);
        else if (wish.type == MESSAGE_JOB_WANTED)
            GrantJob(wish);
        else
            GrantMember(wish);
    }
}

void SharedHeadquarters::GrantDecision(const Message& wish)
{
    ByteReader payload = wish.Payload();
    Decision decision;
    bool isRequest = false;
    const bool isHosts = wish.from == m_Session.GetLocalId();
    // Finds are answered by the host alone; the same wish from a friend is dropped.
    if (!ReadDecision(payload, decision, isRequest) || !isRequest ||
        (decision.kind == DecisionKind::AnswerCache && !isHosts))
        return;
    if (decision.kind == DecisionKind::SetOut)
    {
        // Checked when the wish is granted, not when it was made: an earlier wish in the queue may
        // have closed the job or changed the squad.
        if (!m_Job.IsOpen() || m_Job.isGoing || !MaySetOut(wish.from) ||
            !IsSquadComplete(m_Job.slot, m_Job.squad))
            return;
        SetOut(m_Job.slot, m_Job.squad, false);
    }
    Order(MESSAGE_DECISION, WriteDecided(decision, wish.from));
}

// --- The job

void SharedHeadquarters::OpenJob(int slot)
{
    ByteWriter payload;
    payload.I32(slot);
    Ask(MESSAGE_JOB_WANTED, payload);
}

void SharedHeadquarters::GrantJob(const Message& wish)
{
    const int32_t slot = wish.Payload().I32();
    const bool isHosts = wish.from == m_Session.GetLocalId();
    // A job opens only when none is open and no launch is prepared. An own mission is for the host
    // to open, except for the last battle, which a friend may open too. Slot -1 closes an open
    // job, whoever asks.
    const bool canOpen = IsThere(slot) && !m_Job.IsOpen() && !m_Prepared &&
                         HasStarted(g_lpCampaign->m_Missions[slot]) &&
                         (slot != CCampaign::OWN_MISSION || isHosts || IsLastBattle(slot));
    if (canOpen || (slot == -1 && m_Job.IsOpen()))
        Order(MESSAGE_JOB, WriteJob(slot, wish.from));
}

void SharedHeadquarters::OpenOwnJob(CityCell cell)
{
    GrantWishes(); // a friend may have been quicker
    // Asked after GrantWishes, which may just have opened the job of a friend.
    if (IsStill() || m_Job.IsOpen())
        return;
    if (m_nUnsentSteps > 0)
        SendClock(); // friends compare their campaigns with this one as it is without the job
    if (!OfferOwnMission(cell))
        return;
    const CityMission& mission = g_lpCampaign->m_Missions[CCampaign::OWN_MISSION];
    ByteWriter payload;
    // ReadOrder takes only the first two values, the cell. Everybody works out the rest from his
    // own campaign, the host once more as well.
    for (const int32_t value : {mission.m_nX, mission.m_nY, mission.m_nMission, mission.m_nLocationKind,
             mission.m_nSite, int32_t{CCampaign::OWN_MISSION}, mission.m_nStart, mission.m_nDeadline})
        payload.I32(value);
    Order(MESSAGE_OWN_MISSION, payload);
    // Goes through the queue of wishes like other jobs, after the mission itself has been told,
    // since ReadJob refuses an empty slot.
    OpenJob(CCampaign::OWN_MISSION);
}

void SharedHeadquarters::Assign(int member, bool take)
{
    ByteWriter payload;
    payload.U16(static_cast<uint16_t>(member));
    payload.U16(static_cast<uint16_t>(m_Session.GetLocalPlayer()));
    payload.U32(take);
    Ask(MESSAGE_MEMBER_WANTED, payload);
}

// An empty text means that the change is allowed. GrantMember asks the same question again, so
// what a player was told beforehand and what the host decides follow one set of rules.
std::string SharedHeadquarters::FindObjection(uint32_t player, int member, bool take) const
{
    const Players& players = m_Session.GetPlayers();
    const PlayerNode* const node = players.Find(player);
    if (!node || !m_Job.IsOpen() || IsLastBattle(m_Job.slot))
        return "Nobody chooses now.";
    if (m_Job.isGoing)
        return "You are setting out.";
    const bool isHost = player == m_Session.GetHostId();
    const int32_t owner = m_Job.squad.m_Owner[member];
    if (!take)
    {
        // Members are sent home by the player who leads them or by the host.
        if (owner == node->index || isHost)
            return {};
        const PlayerNode* const leader = players.FindIndex(owner);
        const bool isHosts = leader && leader->id == m_Session.GetHostId();
        return "Only " + players.GetPlayerName(owner) + (isHosts ? "" : " or the host") +
               " can leave this one at home.";
    }
    if (owner != -1)
        return players.GetPlayerName(owner) + " leads this one.";
    if (IsMemberUnfit(member))
        return "This one is not fit.";
    // Fewer fit members mean fewer places: with three fit and one taken two are left, not three.
    const int places = std::min(SQUAD_SIZE, CountFitMembers()) - m_Job.squad.m_nTaken;
    if (places < 1)
        return m_Job.squad.m_PerPlayer[node->index] > 0 || isHost
                   ? "Four can go. Leave somebody else at home first."
                   : "Four go already. Ask a friend to leave you a place.";
    const auto hasNobody = [&](const PlayerNode& other)
    { return other.id != player && m_Job.squad.m_PerPlayer[other.index] == 0; };
    // Counts the other players who lead nobody yet. With two places left and two friends waiting,
    // a player who already has somebody is refused; with three places he may take one more.
    const auto waiting = std::ranges::count_if(players.m_Nodes, hasNobody);
    // The host need not wait for a friend who is away.
    if (!isHost && m_Job.squad.m_PerPlayer[node->index] > 0 && places <= waiting)
        return "Leave a place for " + std::ranges::find_if(players.m_Nodes, hasNobody)->name + '.';
    return {};
}

void SharedHeadquarters::GrantMember(const Message& wish)
{
    ByteReader payload = wish.Payload();
    const int member = payload.U16();
    payload.Skip(2); // whoever he says he is
    const bool take = payload.U32() != 0;
    // The number is checked before FindObjection uses it as an index. An empty objection also
    // proves that the player is known, which the lookup below relies on.
    if (member >= CGameState::MEMBERS || !FindObjection(wish.from, member, take).empty())
        return;
    // A copy, as the job itself changes when the roster order is read. When a member is left at
    // home his present owner counts, who need not be the one who asked.
    RosterAssignment squad = m_Job.squad;
    const int32_t owner = take ? m_Session.GetPlayers().Find(wish.from)->index : squad.m_Owner[member];
    if (squad.Assign(member, owner, take))
        Order(MESSAGE_ROSTER, WriteOwners(squad));
}

void SharedHeadquarters::FreeLeaversSoldiers()
{
    RosterAssignment squad = m_Job.squad;
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (const int32_t owner = squad.m_Owner[member];
            owner != -1 && !m_Session.GetPlayers().FindIndex(owner))
            squad.Assign(member, owner, false);
    // Nothing goes out while the squad is as before, which matters because this runs in every pass
    // of the host.
    if (m_Job.IsOpen() && squad.m_nTaken != m_Job.squad.m_nTaken)
        Order(MESSAGE_ROSTER, WriteOwners(squad));
}

// The last host's opener may have left; the host of the moment may then still set out.
bool SharedHeadquarters::MaySetOut(uint32_t player) const
{
    return player == m_Job.opener || player == m_Session.GetHostId();
}

void SharedHeadquarters::DecideOrders()
{
    if (!m_bHost || m_bAway)
        return;
    ByteWriter payload;
    for (const int32_t order : g_lpCampaign->m_StockOrders)
        payload.I32(order);
    // The whole table goes out, so friends end with the same numbers whatever they had before.
    Order(MESSAGE_STOCK_ORDERS, payload); // also when the last order was taken back
}

// --- Setting out

void SharedHeadquarters::SetOut(int slot, const RosterAssignment& squad, bool isOnward)
{
    // Only prepares. The mark makes RunClock ask for a comparison, and Lead launches once nobody
    // is awaited and nothing has changed since. Closing the job, or time that passes on a friend's
    // side, drops the preparation.
    m_Prepared = {slot, squad, isOnward};
    m_bChanged = true; // one more question, to be sure
}

// After an ambush everybody keeps his own. Those of a friend who has left are dealt out again, and so are
// those who wait at the Mind.
RosterAssignment SharedHeadquarters::DealOut(const PreparedLaunch& launch) const
{
    const Players& players = m_Session.GetPlayers();
    const bool isLastBattle = IsLastBattle(launch.slot);
    std::vector<int> leaders;
    for (int player = 0; player < MAX_PLAYERS; player++)
        if (players.FindIndex(player))
            leaders.push_back(player);
    std::array<uint16_t, CGameState::MEMBERS> owners{};
    // 0xFFFF stands for nobody, as in WriteOwners.
    owners.fill(0xFFFF);
    std::array<int, MAX_PLAYERS> led{};
    const auto give = [&](int member, int leader)
    {
        owners[member] = static_cast<uint16_t>(leader);
        led[leader]++;
    };
    std::vector<int> others;
    for (int member = 0; member < CGameState::MEMBERS; member++)
        if (const int32_t owner = launch.squad.m_Owner[member]; !isLastBattle && players.FindIndex(owner))
            give(member, owner);
        else if (isLastBattle ? IsMemberAtMind(member)
                              : launch.squad.m_State[member] != RosterAssignment::FREE)
            others.push_back(member);
    // Each goes to the player with the fewest so far, the lowest number among equals. If players 0
    // and 1 lead two and one, the first goes to player 1 and the next to player 0, which makes
    // three and two.
    for (const int member : others)
        give(member, *std::ranges::min_element(leaders, {}, [&led](int leader) { return led[leader]; }));
    RosterAssignment squad;
    squad.SetAll(owners);
    return squad;
}

void SharedHeadquarters::Launch(const PreparedLaunch& launch)
{
    // From here until Enter the clock stands still and wishes that arrive are dropped by Keep,
    // since the campaign must not change during the mission.
    m_bAway = true;
    // All in one message: a host who vanishes now leaves nobody with half of it.
    m_Session.SendMissionStart(MomentSeed(MOMENT_SET_UP), launch.slot,
        !launch.isOnward && !g_DebugChoice.mission, WriteOwners(DealOut(launch)).Data());
}
