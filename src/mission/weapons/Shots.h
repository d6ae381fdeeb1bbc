#pragma once

#include "mission/weapons/ArcFlight.h"
#include "mission/weapons/Hits.h"
#include "mission/weapons/PictureSeries.h"
#include "services/StateHash.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

struct ShotKind;

struct NewShot
{
    int owner = -1; // the sprite that fires; the shot flies past it
    WorldPoint from{};
    float heading = 0;
    float elevation = 0; // in degrees; negative ones rise
    int type = 0;        // a row of the ShotTable
    float speed = 0;     // in units a turn
    int delay = 0;       // turns before it leaves
    int damage = 0;
    int radius = 0; // of the blast; 1 reaches only whom the shot hits
    int kind = DAMAGE_PLAIN;
    int soldier = -1;
};

// How to let go of something that flies in an arc.
struct BallisticAim
{
    float elevation = 0;
    float speed = 0;
};

constexpr int MAX_SHOTS = 100;

// Everything that flies, and the charges that were lit.
class CWeaponSystem : public CHitReceiver
{
public:
    CWeaponSystem();

    // Both start 48 above the point, where soldiers hold their guns. The shot's number, or -1 when too many
    // are on their way.
    int FireShot(const NewShot& shot);
    // How to reach a unit's feet or a floor from there. Nothing when a wall or the distance prevents it. The
    // heading is that of the throw, which may lead past the target: then the aim is as far as the target is.
    std::optional<BallisticAim> SolveBallisticAim(
        const WorldPoint& from, const WorldPoint& to, float heading, int type) const;
    // Only seen and heard: whoever fires decides what it does.
    static void FireAlienWeapon(const WorldPoint& from, const WorldPoint& to, int type);

    // An explosive on the ground was reached by a blast; the range is in cells. The farther away, the later
    // it goes off.
    void StartFuse(const WorldPoint& at, int damage, int range, int squaredDistance);
    // The same for one that is lit already: it never goes off later than before.
    void ShortenFuse(int sprite, int squaredDistance);

    // Thrown by that sprite, and yet to burst.
    bool IsGrenadeOut(int owner) const;

    void UpdateShots();
    void ClearAllShots();
    void Hash(StateHash& hash) const;

private:
    enum ShotState : int32_t
    {
        SHOT_FREE,
        SHOT_WAITING,
        SHOT_FLYING,
        SHOT_LIT, // lies on the ground
    };
    struct Shot
    {
        ShotState state = SHOT_FREE;
        NewShot fired;
        const ShotKind* kind = nullptr;
        ArcFlight flight;
        int turns = 0;    // until it leaves or goes off; of those in flight, since it left
        uint32_t lit = 0; // the turn in which that happened
        int sprite = -1;
    };

    Shot* TakeShot(const NewShot& fired, const WorldPoint& at);
    static void Leave(Shot& shot);
    void Fly(Shot& shot);
    void Drop(Shot& shot, const TraceResult& hit); // a grenade that hit something
    void LieDown(Shot& shot, int turns);
    static void Burst(Shot& shot, int unit = -1);
    static void Show(const Shot& shot);
    void LeaveTrail(const Shot& shot, const WorldPoint& from) const;
    static void Remove(Shot& shot);

    std::array<Shot, MAX_SHOTS> m_Shots;
    std::vector<PictureSeries> m_Pictures; // by row of the ShotTable
    PictureSeries m_Puffs;                 // of trails
};

extern CWeaponSystem* g_lpWeaponSystem;

void PlaySoundAt(int sound, const WorldPoint& at); // -1: none
