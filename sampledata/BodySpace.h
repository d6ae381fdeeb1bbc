#pragma once

#include <cmath>
#include <numbers>

// Space as a body sees it: x to its right, y up and z forwards.
struct Vector
{
    float x = 0, y = 0, z = 0;

    Vector operator+(const Vector& other) const { return {x + other.x, y + other.y, z + other.z}; }
    Vector operator-(const Vector& other) const { return {x - other.x, y - other.y, z - other.z}; }
    Vector operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
};
inline float Dot(const Vector& a, const Vector& b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline float Length(const Vector& vector)
{
    return std::sqrt(Dot(vector, vector));
}
// The fallback stands in for a vector without direction.
inline Vector Direction(const Vector& vector, const Vector& fallback = {0, 0, 1})
{
    const float length = Length(vector);
    return length > 1e-4f ? vector * (1 / length) : fallback;
}
// Of right and up it is forwards.
inline Vector Cross(const Vector& a, const Vector& b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline Vector Mix(const Vector& a, const Vector& b, float share)
{
    return a + (b - a) * share;
}
inline float Mix(float a, float b, float share)
{
    return a + (b - a) * share;
}

// In degrees: to the right, forwards and down to the right side, done in this order.
struct Turn
{
    float yaw = 0, pitch = 0, roll = 0;
};
inline Turn Mix(const Turn& a, const Turn& b, float share)
{
    return {Mix(a.yaw, b.yaw, share), Mix(a.pitch, b.pitch, share), Mix(a.roll, b.roll, share)};
}

constexpr float RADIANS = std::numbers::pi_v<float> / 180;

// A place and which way right, up and forwards are there.
struct Axes
{
    Vector origin;
    Vector right{1, 0, 0};
    Vector up{0, 1, 0};
    Vector forward{0, 0, 1};

    Vector Way(const Vector& local) const { return right * local.x + up * local.y + forward * local.z; }
    Vector At(const Vector& local) const { return origin + Way(local); }
    Axes Turned(const Turn& turn) const
    {
        const auto spin = [](Vector& from, Vector& to, float degrees)
        {
            const float c = std::cos(degrees * RADIANS);
            const float s = std::sin(degrees * RADIANS);
            const Vector old = from;
            from = from * c + to * s;
            to = to * c - old * s;
        };
        Axes turned = *this;
        spin(turned.forward, turned.right, turn.yaw);
        spin(turned.up, turned.forward, turn.pitch);
        spin(turned.up, turned.right, turn.roll);
        return turned;
    }
};
inline Axes Mix(const Axes& a, const Axes& b, float share)
{
    Axes mixed;
    mixed.origin = Mix(a.origin, b.origin, share);
    mixed.up = Direction(Mix(a.up, b.up, share), a.up);
    const Vector forward = Mix(a.forward, b.forward, share);
    mixed.forward = Direction(forward - mixed.up * Dot(forward, mixed.up), a.forward);
    mixed.right = Cross(mixed.up, mixed.forward);
    return mixed;
}
