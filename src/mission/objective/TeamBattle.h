#pragma once

#include "map/Geometry.h"
#include "mission/location/MessageBanners.h"
#include "services/StateHash.h"

#include <cstdint>
#include <vector>

struct CommandRecord;
struct SoldierRecord;

constexpr int FIRST_BASE_FLOOR = 113; // the floors of bases are cells of this type and those after it

// What players fight each other for, and what it is worth. Teams are known by their colours, from 1 on.
class TeamBattle
{
public:
    void PlaceBase(const CellPoint& cell, int order, int team);
    void PlaceFlag(const CellPoint& cell, int team); // 0: one for all
    void AddPost(const CellPoint& plate);            // whoever steps on it takes it
    void Begin();                                    // once all teams stand there

    void Update();            // each turn: points for what is held, and for staying on the run
    void StepOn(int soldier); // another cell
    void PressPost(const CellPoint& plate, int soldier);
    void LoseFlag(int soldier); // it has fallen
    void ReachTimeLimit();
    void End(BannerKind because);

    // What is worth something comes as a command: on every machine on the same turn.
    void TakeFlag(const CommandRecord& command);
    void LayDownFlag(const CommandRecord& command);
    void TakePost(const CommandRecord& command);

    int FindFlagAt(const CellPoint& cell) const; // one that nobody bears, or -1
    bool IsDecided() const;                      // only one team is left of those that came
    void Hash(StateHash& hash) const;

    struct Base
    {
        CellPoint cell;
        int32_t team = 0;
    };
    struct Flag
    {
        int32_t sprite = -1;
        int32_t team = 0;
        int32_t bearer = -1; // a soldier
        int32_t captor = 0;  // the other team in whose base it stands
        int32_t since = 0;   // its last point for that, by the mission clock
    };
    struct Post
    {
        CellPoint plate;
        int32_t sprite = -1;
        int32_t team = 0; // that has it
        int32_t since = 0;
    };
    std::vector<Base> m_Bases;
    std::vector<Flag> m_Flags;
    std::vector<Post> m_Posts;

private:
    static void ShowSymbol(Post& post);
    int FindOwnerOfBase(const CellPoint& cell) const; // 0: there is none
    CellPoint FindRoomInBase(const CellPoint& cell) const;
    void TakeOverPosts();
    void LetHuntersCome();
    void UpdateRunner();

    int32_t m_nTeams = 0;
    int32_t m_nLastRun = 0;
    int32_t m_nLastLook = 0;     // at the posts
    bool m_bHuntersWait = false; // the runner has a start
};

void ScoreEvent(const CommandRecord& command); // COMMAND_UNIT_EVENT
void ScoreFind(int soldier);                   // where points are given for it
// Who shot whom. Of the own team nobody counts.
void RecordSoldierKill(int killer, int victim);
bool IsRunner(const SoldierRecord& soldier); // whom all others hunt
// Whether a soldier who has fallen will be back.
bool WillReturn(const SoldierRecord& soldier);
