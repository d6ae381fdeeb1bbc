#pragma once

#include "campaign/Decisions.h"
#include "campaign/Roster.h"
#include "network/Session.h"
#include "services/ByteWriter.h"

#include <cstdint>
#include <deque>
#include <optional>
#include <set>
#include <string>
#include <vector>

class FileTransfer;

// A job that all friends are looking at.
struct SharedJob
{
    bool IsOpen() const { return slot != -1; }

    int32_t slot = -1;
    uint32_t opener = 0;    // the player who has opened it
    RosterAssignment squad; // who leads whom
    bool isGoing = false;   // somebody has said "go"
};

struct FriendsDecision
{
    uint32_t player = 0;
    Decision decision;
};

struct SharedLaunch
{
    MissionStart start;
    RosterAssignment squad;
};

// The headquarters of friends who run one campaign. What somebody decides is a wish until the host has put it
// into one order with all others and with the steps of his clock. Every machine carries that order out, the
// host's included: so all have the same campaign, and nobody gets what another one has just taken.
//
// It works on the campaign that the global pointers name and knows no other globals: a test can have several.
class SharedHeadquarters
{
public:
    SharedHeadquarters(Session& session, FileTransfer& transfer);

    // --- Everybody
    void Enter();  // the headquarters stand, with a campaign that was loaded or has come home
    void Follow(); // once a pass: carries out what has come
    void Decide(const Decision& decision);
    void GoOnAfterGame();                     // the host's campaign has come: the rest builds on it
    std::optional<SharedLaunch> TakeLaunch(); // all set out
    bool HasLaunch() const { return m_Launch.has_value(); }
    std::vector<FriendsDecision> TakeFriendsDecisions(); // that came about since the last time
    bool TakeDifference(); // true once, when this campaign was not the host's any more; that one is coming

    // --- The job: one at a time. Whoever opens or closes it does so for all.
    const SharedJob& Job() const { return m_Job; }
    void OpenJob(int slot);
    void CloseJob() { OpenJob(-1); }
    void Assign(int member, bool take);
    // Why this player cannot take that member, or leave him at home; empty when he can.
    std::string FindObjection(uint32_t player, int member, bool take) const;
    bool MaySetOut(uint32_t player) const; // who has opened the job, and the host
    // Everybody is about to leave. What is decided until then still counts.
    bool IsSettingOut() const { return m_Job.isGoing || IsGoingOn(); }
    bool IsGoingOn() const { return m_Prepared && m_Prepared->isOnward; } // from another mission

    // --- Only the host
    bool IsStill() const { return IsBusy() || m_Prepared; } // time is, from the word "go" on, too
    std::vector<uint32_t> ListAwaited() const;              // players who are behind with the campaign
    std::vector<uint32_t> ListIdle() const;                 // those who have asked for it, and don't fetch it
    void RunClock(int steps);
    void OpenOwnJob(CityCell cell);
    void DecideOrders();
    // Everybody gets ready, and whoever is host then launches the mission, once all have the same campaign.
    void SetOut(int slot, const RosterAssignment& squad, bool isOnward);
    void ComeHome() { m_bAway = false; } // from now on friends may decide something again

private:
    struct PreparedLaunch
    {
        int slot = 0;
        RosterAssignment squad;
        bool isOnward = false; // from another mission, without a rest
    };

    bool IsBusy() const; // on a mission, or somebody fetches the campaign
    bool Keep(const Message& message);
    void AddWish(const Message& wish);
    void Ask(MessageType type, const ByteWriter& payload);

    // The order, on all machines
    void ReadOrder(const Message& message);
    void ReadClock(const Message& message);
    void ReadDecided(const Message& message);
    void ReadJob(const Message& message);
    void ReadOrders(const Message& message);

    // How the host makes it
    void Order(MessageType type, const ByteWriter& payload);
    void SendClock();
    void SendCampaign(bool toAll);
    void TakeOver();
    static void AskAboutFinds();
    void Lead();
    void GrantWishes();
    void GrantDecision(const Message& wish);
    void GrantJob(const Message& wish);
    void GrantMember(const Message& wish);
    void FreeLeaversSoldiers();
    RosterAssignment DealOut(const PreparedLaunch& launch) const;
    void Launch(const PreparedLaunch& launch);

    Session& m_Session;
    FileTransfer& m_Transfer;
    SharedJob m_Job;
    std::optional<SharedLaunch> m_Launch;
    std::vector<FriendsDecision> m_FriendsDecisions;

    std::deque<Message> m_Orders; // have come and are not carried out yet
    bool m_bAwaitsGame = false;   // and all of them come after it
    bool m_bDiffers = false;
    int m_nFetches = 0; // of the campaign, since it was last equal

    bool m_bHost = false;         // and through with what the last one has said
    bool m_bAway = false;         // on a mission
    std::deque<Message> m_Wishes; // not granted yet
    int32_t m_nUnsentSteps = 0;
    bool m_bChanged = false; // since all last compared their campaigns
    int32_t m_nToldSpeed = 0;
    uint32_t m_nQuestion = 0;
    std::set<uint32_t> m_Awaited; // players who have not answered it yet
    std::optional<PreparedLaunch> m_Prepared;
};
