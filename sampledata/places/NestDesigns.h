#pragma once

#include "places/Cavern.h"

// What the brood digs and grows: tunnels that meet in halls.

struct NestStyle
{
    CavernStyle ground;
    Material flesh; // of whatever grows there
    Material bone;
    Material glow;
    int light = 0; // of what glows
};

// What shuts a way until the squad has earned it.
enum class Barrier
{
    None,
    Door,
    Field,
};

enum class TunnelScene
{
    Plain,
    Eggs,
    Spikes,
};
BlockModel DesignTunnel(const Openings& openings, const NestStyle& style, TunnelScene scene);
// Over what has gathered below.
BlockModel DesignCauseway(const Openings& openings, const NestStyle& style);
// Where the squad climbs down, and where a way leads on to another part of the nest.
BlockModel DesignWayDown(const Openings& openings, const NestStyle& style);
BlockModel DesignWayOn(const Openings& openings, const NestStyle& style, int code, Barrier barrier);
// The other end of a way that nobody takes back.
BlockModel DesignArrival(const Openings& openings, const NestStyle& style, int code);

enum class HallScene
{
    Eggs,
    Clutch, // many more of them
    Cocoons,
    Spikes,
    Lake,
    Terrace, // high ground with steps
};
constexpr int TERRACE = GROUND + 4; // where one stands on it
BlockModel DesignNestHall(const Openings& openings, const NestStyle& style, HallScene scene);
// Whoever rules there rises from a pit.
enum class Ruler
{
    Matriarch,
    Tetrarch,
};
BlockModel DesignThrone(const Openings& openings, const NestStyle& style, Ruler ruler);
// Floor through which the squad leaves this world.
BlockModel DesignPortal(const Openings& openings, const NestStyle& style);
// The Mind itself, and the place in front of it to which its victims walk.
BlockModel DesignMind(const Openings& openings, const NestStyle& style);
// Whoever steps into its middle belongs to the Mind.
BlockModel DesignSnare(const Openings& openings, const NestStyle& style);
BlockModel DesignRock(const NestStyle& style, uint32_t seed);
