#pragma once

// Our own sine, cosine and arc tangent for everything that changes the game: the C library's may differ in
// the last bit between processors and versions. Angles in radians, up
// to a thousand million; the arc tangents give -pi to pi, 0 for the point (0, 0).
double GameSin(double angle);
double GameCos(double angle);
double GameAtan(double value);
double GameAtan2(double y, double x);

constexpr double GAME_PI = 3.14159265358979323846;
