#pragma once

#include "map/Geometry.h"
#include "mission/level/CarTable.h"
#include "mission/level/Trains.h"
#include "services/EventReceiver.h"
#include "services/StateHash.h"

#include <array>
#include <memory>
#include <optional>
#include <span>
#include <vector>

class MapGrid;

// A parked car or lorry, or something that bursts like one. Its picture is cut into upright strips, so that
// whoever walks around it is before some of them and behind others.
class CCar : public CEventReceiver
{
public:
    enum State
    {
        Stands,
        Shakes,
        ShakesBack, // into its place
        Burns,
        BurntOut,
    };

    CCar(const CarShape& shape, int type, const CellPoint& cell, const PictureSeries& pictures, bool isWreck);

    // True when that was too much for it. Of all the strips that a blast reaches only one counts.
    bool OnEvent(const MapEvent& event) override;
    void Update();
    void Destroy();

    bool IsWhole() const { return m_State < Burns; }
    bool OwnsSprite(int slot) const;
    int FirstSprite() const; // what the squad aims at
    CellPoint Middle() const;
    void Hash(StateHash& hash) const;

    const CarShape& m_Shape;
    int m_nType;
    CellPoint m_Low; // the corners of its box
    CellPoint m_High;
    State m_State = Stands;

private:
    static constexpr int FIRST_LOWER = 4; // part of the picture of the wreck
    static constexpr int PARTS = 8;

    void AddStrip(int part, const PictureSeries& pictures, int frame, int strips, int strip);
    void FillCells() const;
    void LeaveCells() const;
    WorldPoint ExactMiddle() const;
    WorldPoint FindBurstCorner() const;
    void Shake(int dx, int dy) const;
    void Burn();
    void BlastAround() const;
    void CatchFire();

    int m_nHealth = 0;
    int m_nTurnsToFire = 0;
    int m_nTurnsToStand = 20; // as a wreck, when it has burnt out
    int m_nShakes = 0;
    bool m_bHitThisTurn = false;
    bool m_bHasBlasted = false;
    std::array<int, PARTS> m_Parts;
    std::optional<ExplosionSequence> m_Burst;
};

// The cars of a zone.
class CCars
{
public:
    // From their codes on the map. What burst before the squad left is found as a wreck.
    void CreateFromMap(const MapGrid& grid);
    void Update();
    void Hash(StateHash& hash) const;

    // Their places in the list, or -1: the first car near the cell, and the one that the sprite shows.
    int FindCarAt(const CellPoint& cell) const;
    int FindBySprite(int slot) const;
    // Its shape as a CarType, or -1.
    int FindCarBySprite(int slot) const;
    bool IsOnRails(const CellPoint& cell) const; // where a train comes by

    std::vector<std::unique_ptr<CCar>> m_Cars;
    std::vector<CTrain> m_Trains; // one on each kind of track

private:
    void AddTrain(CTrain::Track track, const CellPoint& cell);
    const PictureSeries& PicturesOf(int type);

    std::array<std::optional<PictureSeries>, CAR_TYPES> m_Pictures;
};

extern CCars* g_lpCars;

// Command 94: another machine has seen a car burst.
void DestroyCarOf(int sprite);
