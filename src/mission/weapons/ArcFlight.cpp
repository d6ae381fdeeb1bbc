/*
 * Moves thrown things along an arc, one traced straight piece a turn, with the speed kept as
 * separate rise and forward parts.
 */
#include "mission/weapons/ArcFlight.h"

#include "services/Trigonometry.h"

#include <cmath>

constexpr float DEGREES = 57.2957763671875F; // to the radian

ArcFlight StartArc(const WorldPoint& from, float heading, float elevation, float speed)
{
    const double angle = elevation / DEGREES;
    // An elevation of -30 at speed 20 gives a rise of 10, which falls to 0 after five free steps.
    return {from, heading, static_cast<float>(-GameSin(angle) * speed),
        static_cast<float>(GameCos(angle) * speed)};
}

TraceResult StepArc(const ZoneMap& map, ArcFlight& flight, bool unitsStop)
{
    constexpr float FALL = 2;
    const float length = std::sqrt(flight.rise * flight.rise + flight.forward * flight.forward);
    const float elevation = static_cast<float>(GameAtan2(flight.rise, flight.forward)) * -DEGREES;
    const TraceResult step =
        TraceLineFromNoTarget(map, flight.at, flight.heading, elevation, length, unitsStop);
    flight.at = step.end;
    if (!step)
        flight.rise -= FALL;
    return step;
}
