/*
 * Paints the city map's signs as flat shapes and adds them to the data set as numbered 24 x 24
 * pictures. AddMapSigns walks the table SIGNS: for each row it makes a fresh Sign, whose
 * constructor lays down the rim and the dark ground, lets the row's function draw over that, and
 * stores the shrunk result. Later shapes cover earlier ones, so the order of calls within a
 * drawing function is part of the picture: INK over PALE cuts a gap.
 */
#include "Canvas.h"
#include "Contents.h"
#include "DataSet.h"
#include "SmoothText.h"

#include <cmath>
#include <numbers>
#include <string>

// The signs on the city map: what a job is about, and whose a site is.

namespace
{

constexpr int SIZE = 24;
// The canvas measures 24 * 4 = 96 pixels a side. The drawing methods of Sign multiply positions
// and widths by this, so callers stay on the scale of 0 to 24.
constexpr int DETAIL = 4; // drawn this much larger
constexpr Colour INK = {5, 10, 14};
constexpr Colour PALE = {240, 246, 232};
constexpr Colour JOB = {255, 190, 84};
constexpr Colour OURS = {134, 196, 226};
constexpr Colour BROOD = {140, 236, 100};

// Draws in the pixels of the finished sign.
class Sign
{
public:
    // Both forms fill the whole outline with the rim's colour and then a smaller one with INK,
    // which leaves a rim 1.5 pixels wide: 11.5 - 10 for the disc, 2 - 0.5 for the plate with cut
    // corners. Half a pixel stays free at the edges.
    Sign(const Colour& rim, bool round) : m_Canvas(SIZE * DETAIL, SIZE * DETAIL)
    {
        if (round)
        {
            Disc(12, 12, 11.5f, rim);
            Disc(12, 12, 10, INK);
            return;
        }
        const Spot outside[] = {
            {3, 0.5f}, {21, 0.5f}, {23.5f, 3}, {23.5f, 21}, {21, 23.5f}, {3, 23.5f}, {0.5f, 21}, {0.5f, 3}};
        const Spot inside[] = {
            {3.5f, 2}, {20.5f, 2}, {22, 3.5f}, {22, 20.5f}, {20.5f, 22}, {3.5f, 22}, {2, 20.5f}, {2, 3.5f}};
        Shape(outside, rim);
        Shape(inside, INK);
    }
    void Line(std::span<const Spot> path, float width, const Colour& colour = PALE)
    {
        m_Canvas.DrawLine(Enlarged(path), width * DETAIL, width * DETAIL, colour);
    }
    void Shape(std::span<const Spot> corners, const Colour& colour = PALE)
    {
        m_Canvas.FillPolygon(Enlarged(corners), colour);
    }
    void Box(float left, float top, float right, float bottom, const Colour& colour = PALE)
    {
        m_Canvas.FillRectangle(left * DETAIL, top * DETAIL, right * DETAIL, bottom * DETAIL, colour);
    }
    void Disc(float x, float y, float radius, const Colour& colour = PALE)
    {
        m_Canvas.FillEllipse({x * DETAIL, y * DETAIL}, radius * DETAIL, radius * DETAIL, colour);
    }
    // Its first point is on top.
    void Star(const Spot& middle, int points, float outerRadius, float innerRadius)
    {
        std::vector<Spot> corners;
        for (int i = 0; i < 2 * points; i++)
        {
            // Corners alternate between tip and notch, so the step is half of a point's share: 5
            // points make 10 corners, 36 degrees apart.
            const float angle =
                std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(points);
            const float reach = i % 2 == 0 ? outerRadius : innerRadius;
            // y grows downwards, hence the minus: i = 0 gives middle.y - outerRadius, straight
            // above the middle, and the rest follow clockwise.
            corners.push_back({middle.x + std::sin(angle) * reach, middle.y - std::cos(angle) * reach});
        }
        Shape(corners);
    }
    // For drawing that Sign has no method for, such as text. Whoever uses it must multiply by
    // DETAIL himself.
    Canvas& Large() { return m_Canvas; }
    Picture ToPicture() const { return m_Canvas.Shrunk(SIZE, SIZE).ToPicture(); }

private:
    static std::vector<Spot> Enlarged(std::span<const Spot> path)
    {
        std::vector<Spot> large;
        for (const Spot& spot : path)
            large.push_back({spot.x * DETAIL, spot.y * DETAIL});
        return large;
    }

    Canvas m_Canvas;
};

void DrawCult(Sign& sign) // a hood
{
    const Spot hood[] = {{12, 3.5f}, {16.5f, 7}, {18.5f, 13}, {19, 19.5f}, {5, 19.5f}, {5.5f, 13}, {7.5f, 7}};
    sign.Shape(hood);
    const Spot face[] = {{12, 7.5f}, {15, 11}, {14.5f, 16}, {12, 18}, {9.5f, 16}, {9, 11}};
    sign.Shape(face, INK);
    sign.Disc(10.7f, 12.3f, 0.9f, JOB);
    sign.Disc(13.3f, 12.3f, 0.9f, JOB);
}
void DrawCreatures(Sign& sign) // the marks of claws
{
    // One stroke three times, 5 pixels apart. For x = 7 it runs from (9, 4.5) down to (4.5, 19).
    for (const float x : {7.0f, 12.0f, 17.0f})
    {
        const Spot claw[] = {{x + 2, 4.5f}, {x + 1.8f, 9}, {x, 14}, {x - 2.5f, 19}};
        sign.Line(claw, 2);
    }
}
void DrawRescue(Sign& sign)
{
    sign.Box(10, 5, 14, 19);
    sign.Box(5, 10, 19, 14);
}
void DrawFind(Sign& sign)
{
    // The grip goes first so that the disc covers its upper end. The INK disc then leaves a ring
    // 5.5 - 3.6 = 1.9 wide.
    const Spot grip[] = {{13.5f, 13.5f}, {18.5f, 18.5f}};
    sign.Line(grip, 2.8f);
    sign.Disc(10.5f, 10.5f, 5.5f);
    sign.Disc(10.5f, 10.5f, 3.6f, INK);
}
void DrawHold(Sign& sign)
{
    const Spot shield[] = {{12, 4}, {18.5f, 6}, {18, 13}, {12, 20}, {6, 13}, {5.5f, 6}};
    sign.Shape(shield);
    // Darkens the right half alone; the pale border around it remains.
    const Spot half[] = {{12, 6.2f}, {16.7f, 7.6f}, {16.2f, 12.5f}, {12, 17.4f}};
    sign.Shape(half, INK);
}
void DrawDestroy(Sign& sign)
{
    sign.Star({12, 12}, 8, 8.8f, 4.2f);
    sign.Disc(12, 12, 2, INK);
}
void DrawConvoy(Sign& sign)
{
    sign.Box(3.5f, 7.5f, 13.5f, 15.5f);
    const Spot cab[] = {{14.5f, 9.5f}, {18, 9.5f}, {20.5f, 12.5f}, {20.5f, 15.5f}, {14.5f, 15.5f}};
    sign.Shape(cab);
    for (const float x : {7.5f, 17.0f})
    {
        // The larger INK disc parts the wheel from the body by a gap of 0.9.
        sign.Disc(x, 16, 2.8f, INK);
        sign.Disc(x, 16, 1.9f);
    }
}
void DrawSupplies(Sign& sign)
{
    sign.Box(5, 6.5f, 19, 18.5f);
    sign.Box(6.5f, 8, 17.5f, 17, INK);
    const Spot down[] = {{6.5f, 8}, {17.5f, 17}};
    const Spot up[] = {{6.5f, 17}, {17.5f, 8}};
    sign.Line(down, 1.5f);
    sign.Line(up, 1.5f);
}
void DrawHeadquarters(Sign& sign)
{
    sign.Star({12, 12.6f}, 5, 8.6f, 3.5f);
}
void DrawLab(Sign& sign)
{
    const Spot flask[] = {{10, 4.5f}, {14, 4.5f}, {14, 10}, {18.5f, 17.5f}, {17.5f, 19.5f}, {6.5f, 19.5f},
        {5.5f, 17.5f}, {10, 10}};
    sign.Shape(flask);
    const Spot air[] = {
        {11.3f, 6.5f}, {12.7f, 6.5f}, {12.7f, 10.4f}, {14.4f, 13.3f}, {9.6f, 13.3f}, {11.3f, 10.4f}};
    sign.Shape(air, INK);
}
void DrawPost(Sign& sign)
{
    sign.Box(7, 4.5f, 8.8f, 20);
    const Spot flag[] = {{9.5f, 5}, {18.5f, 8.7f}, {9.5f, 12.5f}};
    sign.Shape(flag);
}
void DrawNest(Sign& sign)
{
    for (int i = 0; i < 6; i++)
    {
        // The step is a third of pi, so six arms fill the circle evenly; 0.3 turns them all a
        // little.
        const float angle = static_cast<float>(i) * 1.0471976f + 0.3f;
        // The angle grows with the distance from the middle, which bends the arm. Its inner end at
        // 3 vanishes under the disc of radius 4 that is drawn afterwards.
        const Spot arm[] = {{12 + std::cos(angle) * 3, 12 + std::sin(angle) * 3},
            {12 + std::cos(angle + 0.25f) * 6, 12 + std::sin(angle + 0.25f) * 6},
            {12 + std::cos(angle + 0.75f) * 8.3f, 12 + std::sin(angle + 0.75f) * 8.3f}};
        sign.Line(arm, 1.7f, BROOD);
    }
    sign.Disc(12, 12, 4, BROOD);
    sign.Disc(12, 12, 2.2f);
}
void DrawUplink(Sign& sign)
{
    const Spot dish[] = {{5, 8}, {6.5f, 13}, {11, 17}, {16, 18}};
    sign.Shape(dish);
    const Spot feed[] = {{10.5f, 13}, {14.5f, 9}};
    sign.Line(feed, 1.4f);
    sign.Disc(15, 8.5f, 1.5f);
    for (const float reach : {4.0f, 6.5f})
    {
        Spot wave[5];
        for (int i = 0; i < 5; i++)
        {
            // Runs from -1.5 to -0.1 radians. With y growing downwards that is an arc from nearly
            // straight up to nearly level on the right.
            const float angle = static_cast<float>(i) * 0.35f - 1.5f;
            wave[i] = {14 + std::cos(angle) * reach, 9.5f + std::sin(angle) * reach};
        }
        sign.Line(wave, 1.2f);
    }
    sign.Box(8, 18, 15, 19.5f);
}
void DrawFunding(Sign& sign)
{
    const SmoothText text("$", 15 * DETAIL);
    // Centred by the measured width on the 96 pixels of the large canvas; the 70 is on that scale
    // too.
    text.Draw(sign.Large(), (SIZE * DETAIL - text.Width()) / 2, 70, PALE, PALE);
}

struct SignRow
{
    void (*draw)(Sign& sign);
    Colour rim;
    bool round; // sites are, jobs are not
};
// A row's place is its sign's number: DrawCult makes sign0, DrawFunding sign13. A row put in
// between would renumber all behind it.
constexpr SignRow SIGNS[] = {
    {DrawCult, JOB, false},
    {DrawCreatures, JOB, false},
    {DrawRescue, JOB, false},
    {DrawFind, JOB, false},
    {DrawHold, JOB, false},
    {DrawDestroy, JOB, false},
    {DrawConvoy, JOB, false},
    {DrawSupplies, JOB, false},
    {DrawHeadquarters, OURS, true},
    {DrawLab, OURS, true},
    {DrawPost, OURS, true},
    {DrawNest, BROOD, true},
    {DrawUplink, OURS, true},
    {DrawFunding, OURS, true},
};

} // namespace

void AddMapSigns(DataSet& set)
{
    int number = 0;
    for (const SignRow& row : SIGNS)
    {
        Sign sign(row.rim, row.round);
        row.draw(sign);
        set.AddPicture("sprites\\map tiles\\sign" + std::to_string(number++), sign.ToPicture());
    }
}
