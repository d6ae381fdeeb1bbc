#pragma once

#include "BodySpace.h"
#include "Canvas.h"

#include <cstdint>

// Somebody who is painted from the knees up.
struct Sitter
{
    enum class HairCut : uint8_t
    {
        Bald,
        Short,
        Cap, // smooth and down to the ears
        Bun,
        Long,
        Curls,
    };
    enum class Arm : uint8_t
    {
        Pistol,
        Rifle,
    };

    bool isWoman = false;
    Colour skin{}, hair{}, jacket{}, mark{};
    HairCut cut = HairCut::Short;
    float beard = 0; // 1: all of the chin
    float width = 1; // of the body
    float jaw = 1;
    float nose = 1;
    Arm arm = Arm::Rifle;
    float bodyTurn = 20; // in degrees, to the viewer's right
    float headTurn = -8;
    float headTilt = 0;
};

enum class Stuff : uint8_t
{
    Skin,
    Lips,
    Eye,
    Hair,
    Jacket,
    Vest,
    Trousers,
    Leather,
    Steel,
};

// The sitter as a solid, in centimetres; the middle of the head is the origin.
class PortraitFigure
{
public:
    struct Surface
    {
        float distance = 1e3f; // about, and never too far
        Stuff stuff = Stuff::Skin;
    };

    explicit PortraitFigure(const Sitter& sitter);

    Surface At(const Vector& place) const;
    // Places as the head and the body see them, for what is painted on them.
    Vector ToHead(const Vector& place) const;
    Vector ToBody(const Vector& place) const;

private:
    struct Angle // asked for at millions of places
    {
        explicit Angle(float degrees);
        float cosine, sine;
    };
    static Vector Turned(const Vector& place, const Angle& angle);
    Surface Head(const Vector& place) const;
    float Hair(const Vector& place, float skull) const;
    Surface Body(const Vector& place) const;
    Surface Gun(const Vector& place) const;

    const Sitter& m_Sitter;
    const Vector m_Grip, m_Support; // the hands
    const Angle m_BodyTurn, m_HeadTurn, m_HeadTilt;
    const Vector m_AlongGun, m_AcrossGun, m_OutOfGun;
};
