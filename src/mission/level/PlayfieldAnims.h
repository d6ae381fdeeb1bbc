#pragma once

#include "map/Geometry.h"
#include "mission/weapons/Hits.h"
#include "mission/weapons/PictureSeries.h"
#include "services/StateHash.h"

#include <span>
#include <string>
#include <vector>

class ByteReader;
class ByteWriter;

// A sentry turret as the map places it.
struct TurretPlace
{
    int slot = -1;
    int switchNumber = 0; // of the plate that switches it off; 0 for none
};

// The animated parts of the map, and the one place that decides what a blast or a hit does to whatever a
// sprite shows: all other receivers hand their events on to it.
class CPlayfieldAnims : public CHitReceiver
{
public:
    void Hash(StateHash& hash) const;

    // --- Fixtures, hydrants and exit markers. Load is called once for each zone, before anything is placed.
    void Load();
    void PlaceAnimation(const CellPoint& cell, int animation);
    bool IsFirstAnimation(int slot) const; // of the theme: in some it feeds the force fields
    std::vector<int32_t> FixtureSprites() const;
    // Only its ruin is left. True when it was a lamp.
    bool RuinFixture(int slot);
    // Of a zone that the squad leaves or comes back to.
    void SaveRuins(ByteWriter& out) const;
    void RestoreRuins(ByteReader& in);
    void PlaceHydrant(const CellPoint& cell);
    void RemoveHydrant(int slot);
    void AddExitMarker(const CellPoint& cell);

    // --- Turrets: Turrets.cpp.
    void SetUpHazards(std::span<const TurretPlace> turrets);
    void UpdateHazards();
    bool DamageHazard(int slot, int damage); // true when that destroys it
    // Whether any of those with that number was not so before.
    bool SwitchHazards(int switchNumber, bool on);

    // --- Switches: plates in the floor, in Switches.cpp.
    void AddSwitch(const CellPoint& cell);
    std::vector<CellPoint> SwitchCells() const;
    // A soldier has stepped onto it; and nobody is on it any more.
    void UseSwitch(const CellPoint& cell, int soldier);
    void TriggerSwitchAt(const CellPoint& cell);

private:
    // What moves on the map of a theme, as its file has it.
    struct Animation
    {
        std::vector<uint8_t> script;
        std::vector<FramePtr> pictures;
        std::vector<const SpriteFrame*> frames;
    };
    static bool ReadAnimation(
        ByteReader& file, const std::string& folder, size_t number, Animation& animation);

    struct Fixture
    {
        int32_t sprite = -1;
        bool isRuined = false;
    };

    struct Turret
    {
        enum State
        {
            Off = -1,
            TurnsLeft = 0,
            TurnsRight = 1,
            Tracks = 2,
        };
        int slot = -1; // none once it is destroyed
        int switchNumber = 0;
        int state = TurnsLeft;
        int target = -1; // in the squad
        int turns = 0;   // of this sweep
        int sweep = 0;   // how many it takes
        int pause = 0;   // until it may fire again
        int health = 0;
    };
    static void Sweep(Turret& turret);
    static void LookForTarget(Turret& turret);
    static void Track(Turret& turret);
    static void Fire(Turret& turret);
    static void RuinTurret(Turret& turret);

    struct Switch
    {
        CellPoint cell;
        int32_t sprite = -1; // seen while it is down
    };
    const Switch* FindSwitch(const CellPoint& cell) const;

    std::vector<Animation> m_Animations;
    std::vector<Fixture> m_Fixtures; // in the order of the map
    std::vector<int> m_Hydrants;     // their sprites
    PictureSeries m_HydrantPicture;
    PictureSeries m_ExitMarkerPicture;
    std::vector<Turret> m_Turrets;
    std::vector<Switch> m_Switches;
};

extern CPlayfieldAnims* g_lpPlayfieldAnims;
