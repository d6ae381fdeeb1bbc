#pragma once

#include "Picture.h"

#include <span>
#include <vector>

// Channels from 0 to 255, alpha from 0 to 1.
struct Colour
{
    float red = 0, green = 0, blue = 0;
    float alpha = 1;

    bool operator==(const Colour&) const = default;
};
Colour Mix(const Colour& a, const Colour& b, float share);
inline Colour Faded(const Colour& colour, float alpha)
{
    return {colour.red, colour.green, colour.blue, colour.alpha * alpha};
}

struct Spot
{
    float x = 0, y = 0;
};

// A place to draw well: everything is smooth and blends, and only the finished picture gets the few colours
// and the hard transparency of the game's files. Pixel (0, 0) covers the square from (0, 0) to (1, 1).
class Canvas
{
public:
    // Starts transparent.
    Canvas(int canvasWidth, int canvasHeight);

    void Fill(const Colour& colour);
    Colour At(int x, int y) const; // only inside
    // Each pixel as shader(x, y) says.
    template <class Shader> void Paint(Shader shader)
    {
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                BlendPixel(x, y, shader(x, y));
    }
    void FillRectangle(float left, float top, float right, float bottom, const Colour& colour);
    void FillPolygon(std::span<const Spot> corners, const Colour& colour);
    void FillEllipse(const Spot& centre, float radiusX, float radiusY, const Colour& colour);
    // With round ends, thinning or swelling from one width to the other.
    void DrawLine(std::span<const Spot> path, float startWidth, float endWidth, const Colour& colour);
    // Light that fades to nothing at the radius.
    void AddGlow(const Spot& centre, float radiusX, float radiusY, const Colour& colour);

    void BlendPixel(int x, int y, const Colour& colour, float coverage = 1);
    void DrawCanvas(const Canvas& other, int left, int top, float opacity = 1);
    // Adds the other canvas as light does.
    void AddLight(const Canvas& other, float strength = 1);
    void Blur(int radius);
    Canvas CutOut(int left, int top, int partWidth, int partHeight) const;
    // A smaller copy, each pixel the mean of what it covers.
    Canvas Shrunk(int newWidth, int newHeight) const;

    // In the 565 pixels of the files, dithered; what is more than half transparent becomes so altogether.
    Picture ToPicture() const;

    int width;
    int height;

private:
    // Colours are kept multiplied with their alpha.
    std::vector<Colour> m_Pixels;
};
