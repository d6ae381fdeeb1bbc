#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct SessionPlayer
{
    uint32_t id = 0;
    std::string name;
    bool isLocal = false;
    bool isReady = false;            // for the next mission
    bool isAwaitedWithSquad = false; // after a mission
};

// What the state machine asks of the network.
class SessionLink
{
public:
    virtual ~SessionLink() = default;

    virtual bool IsOpen() const;
    virtual int32_t GetGameType() const;
    virtual void ReceiveMessages();
    // True once, after the session has ended under the player or the player has left it.
    virtual bool TakeReturnToFrontEnd();

    // Asked only in a session.
    virtual std::vector<SessionPlayer> GetPlayers() const;
    virtual void Leave();
    // One pass of a box that names whom everybody waits for, until the player goes on without them.
    virtual void AskToGoOnWithout(const std::vector<SessionPlayer>& awaited);

    // The menu of a mission stops it for all, and the first who goes on closes it for all.
    virtual void CloseMenus();
    virtual bool HaveMenusClosed() const;

    // Before a mission of teams: the host launches it once all are ready, and the squads that came in take
    // their places.
    virtual bool HasLaunched();
    virtual void TakeSquadSetups();

    // After it: the squads come home, and the host's state of the game is everybody's.
    virtual void SendSquadRecords();
    virtual void BringSquadsHome(); // once nobody is awaited
    virtual void RequestGameState();
    virtual bool HasGameState() const;

private:
    bool m_bWasOpen = false;
};
