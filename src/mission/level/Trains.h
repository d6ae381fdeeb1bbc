#pragma once

#include "map/Geometry.h"
#include "mission/weapons/PictureSeries.h"
#include "services/StateHash.h"

#include <array>

// A train that crosses the map, waits somewhere beyond it and comes back.
class CTrain
{
public:
    enum Track
    {
        ALONG_X,
        ALONG_Y,
    };
    CTrain(Track track, const CellPoint& cell); // a cell of the track, one level below the train
    void Update();
    bool IsOnTrack(const CellPoint& cell) const;
    void Hash(StateHash& hash) const;

    Track m_Track;

private:
    static constexpr int PARTS = 4;
    static constexpr int LENGTH = 9; // in cells
    static constexpr int HEIGHT = 4; // in levels

    bool IsGone() const;
    void Move();
    // Walls that nobody sees keep everybody from the cells that it fills.
    void SetColumn(int along, int type) const;
    CellPoint CellAt(int along) const;

    CellPoint m_Cell;
    PictureSeries m_Pictures;
    std::array<int, PARTS> m_Parts;
    int m_nWay;      // 1 or -1
    int m_nPlace;    // of its lower end along the track, in world units
    int m_nWait = 0; // turns
    bool m_bWaits = false;
};
