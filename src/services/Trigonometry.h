#pragma once

// Our own sine, cosine and arc tangent for everything that changes the game: the C library's may differ in
// the last bit between processors and versions. Angles are in radians and exact to the last digits up to a
// million; the sine of something that is no angle, a thousand million or more, is that of 0.
double GameSin(double angle);
double GameCos(double angle);
double GameAtan(double value);
// From -pi to pi; 0 for the point (0, 0).
double GameAtan2(double y, double x);

constexpr double GAME_PI = 3.14159265358979323846;
