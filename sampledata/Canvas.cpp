/*
 * Draws shapes, light and other canvases with soft edges into a grid of float colours, and turns
 * the result into a 16-bit Picture. Stored pixels have their colour already multiplied by alpha,
 * on a scale of 255 for colour and 1 for alpha; the colours that drawing calls take and At returns
 * do not. Rectangles and ellipses become polygons, polygons and lines become a coverage for each
 * pixel, and BlendPixel lays that over what is there, so the order of calls matters. AddGlow and
 * AddLight add colour and leave alpha alone.
 */
#include "Canvas.h"

#include <algorithm>
#include <cmath>

// A share of 0 gives a and 1 gives b; it is not clamped, so other values go past them.
Colour Mix(const Colour& a, const Colour& b, float share)
{
    const auto mix = [share](float from, float to) { return from + (to - from) * share; };
    return {mix(a.red, b.red), mix(a.green, b.green), mix(a.blue, b.blue), mix(a.alpha, b.alpha)};
}

namespace
{

Colour Scaled(const Colour& colour, float factor)
{
    return {colour.red * factor, colour.green * factor, colour.blue * factor, colour.alpha * factor};
}

Colour Sum(const Colour& a, const Colour& b)
{
    return {a.red + b.red, a.green + b.green, a.blue + b.blue, a.alpha + b.alpha};
}

// Adds to each pixel of a row the share of it that lies between the two places.
void CoverSpan(std::vector<float>& row, float start, float end, float weight)
{
    // From 1.25 to 3.5, pixels 1, 2 and 3 get 0.75, 1 and 0.5 of the weight. After the clamping, a
    // span wholly outside the row touches no pixel.
    start = std::max(start, 0.0f);
    end = std::min(end, static_cast<float>(row.size()));
    for (int x = static_cast<int>(start); static_cast<float>(x) < end; x++)
    {
        const auto left = static_cast<float>(x);
        row[x] += (std::min(end, left + 1) - std::max(start, left)) * weight;
    }
}

// One pass over a line of pixels that lie a stride apart; beyond the ends the last pixel goes on.
void BlurLine(Colour* first, int count, int stride, int radius, std::vector<Colour>& line)
{
    // Works from a copy, because the results overwrite pixels that later sums still need.
    line.resize(count);
    for (int i = 0; i < count; i++)
        line[i] = first[static_cast<ptrdiff_t>(i) * stride];
    const auto at = [&](int i) -> const Colour& { return line[std::clamp(i, 0, count - 1)]; };
    Colour sum = {0, 0, 0, 0};
    for (int i = -radius; i <= radius; i++)
        sum = Sum(sum, at(i));
    const float share = 1.0f / static_cast<float>(2 * radius + 1);
    for (int i = 0; i < count; i++)
    {
        first[static_cast<ptrdiff_t>(i) * stride] = Scaled(sum, share);
        sum = Sum(sum, Sum(at(i + radius + 1), Scaled(at(i - radius), -1)));
    }
}

} // namespace

// m_Pixels is sized from the members width and height, so the class has to declare those two
// before it.
Canvas::Canvas(int canvasWidth, int canvasHeight)
    : width(canvasWidth), height(canvasHeight),
      m_Pixels(static_cast<size_t>(width) * height, Colour{0, 0, 0, 0})
{
}

// Places off the canvas are dropped here, so the shapes need not check. Red 200 with alpha 1 at
// coverage 0.5 on an empty pixel is stored as red 100, alpha 0.5.
void Canvas::BlendPixel(int x, int y, const Colour& colour, float coverage)
{
    if (x < 0 || y < 0 || x >= width || y >= height || coverage <= 0)
        return;
    const float alpha = colour.alpha * std::min(coverage, 1.0f);
    Colour& pixel = m_Pixels[static_cast<size_t>(y) * width + x];
    pixel =
        Sum(Scaled(pixel, 1 - alpha), {colour.red * alpha, colour.green * alpha, colour.blue * alpha, alpha});
}

// Divides alpha out again: a stored red of 100 at alpha 0.5 comes back as 200. The place is not
// checked and must lie on the canvas. Light added where alpha is 0 does not show here.
Colour Canvas::At(int x, int y) const
{
    const Colour& pixel = m_Pixels[static_cast<size_t>(y) * width + x];
    if (pixel.alpha <= 0)
        return {0, 0, 0, 0};
    return {pixel.red / pixel.alpha, pixel.green / pixel.alpha, pixel.blue / pixel.alpha, pixel.alpha};
}

// Lays the colour over the canvas and does not clear it: with alpha below 1 the old pixels show
// through.
void Canvas::Fill(const Colour& colour)
{
    FillRectangle(0, 0, static_cast<float>(width), static_cast<float>(height), colour);
}

void Canvas::FillRectangle(float left, float top, float right, float bottom, const Colour& colour)
{
    const Spot corners[] = {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
    FillPolygon(corners, colour);
}

// Needs at least one corner; the last is joined to the first. Inside is decided by the even-odd
// rule, so where an outline overlaps itself twice there is a hole.
void Canvas::FillPolygon(std::span<const Spot> corners, const Colour& colour)
{
    constexpr int LINES = 4; // looked at in each row of pixels
    const auto [lowest, highest] = std::minmax_element(
        corners.begin(), corners.end(), [](const Spot& a, const Spot& b) { return a.y < b.y; });
    const auto [leftmost, rightmost] = std::minmax_element(
        corners.begin(), corners.end(), [](const Spot& a, const Spot& b) { return a.x < b.x; });
    const int first = std::clamp(static_cast<int>(std::floor(lowest->y)), 0, height);
    const int last = std::clamp(static_cast<int>(std::ceil(highest->y)), 0, height);
    const int left = std::clamp(static_cast<int>(std::floor(leftmost->x)), 0, width);
    const int right = std::clamp(static_cast<int>(std::ceil(rightmost->x)), left, width);

    std::vector<float> row(width);
    std::vector<float> crossings;
    for (int y = first; y < last; y++)
    {
        std::fill(row.begin() + left, row.begin() + right, 0.0f);
        for (int line = 0; line < LINES; line++)
        {
            // The levels lie at 0.125, 0.375, 0.625 and 0.875 of the row, each worth a quarter of
            // the coverage.
            const float level = static_cast<float>(y) + (static_cast<float>(line) + 0.5f) / LINES;
            crossings.clear();
            for (size_t i = 0; i < corners.size(); i++)
            {
                const Spot& a = corners[i];
                const Spot& b = corners[(i + 1) % corners.size()];
                // Counting a corner on the level as above it on one side only keeps the crossings
                // even in number, as the pairing below needs. Level edges never pass, so b.y - a.y
                // is not 0 in the division.
                if ((a.y <= level) != (b.y <= level))
                    crossings.push_back(a.x + (level - a.y) / (b.y - a.y) * (b.x - a.x));
            }
            std::sort(crossings.begin(), crossings.end());
            for (size_t i = 0; i + 1 < crossings.size(); i += 2)
                CoverSpan(row, crossings[i], crossings[i + 1], 1.0f / LINES);
        }
        for (int x = left; x < right; x++)
            BlendPixel(x, y, colour, row[x]);
    }
}

void Canvas::FillEllipse(const Spot& centre, float radiusX, float radiusY, const Colour& colour)
{
    // At radius 100 the straight sides lie at most about 0.12 pixels inside the true curve.
    constexpr int CORNERS = 64;
    std::vector<Spot> corners;
    for (int i = 0; i < CORNERS; i++)
    {
        const float angle = 6.2831853f * static_cast<float>(i) / CORNERS;
        corners.push_back({centre.x + radiusX * std::cos(angle), centre.y + radiusY * std::sin(angle)});
    }
    FillPolygon(corners, colour);
}

void Canvas::DrawLine(std::span<const Spot> path, float startWidth, float endWidth, const Colour& colour)
{
    if (path.size() < 2)
        return;
    const float reach = std::max(startWidth, endWidth) / 2 + 1;
    const auto [west, east] =
        std::minmax_element(path.begin(), path.end(), [](const Spot& a, const Spot& b) { return a.x < b.x; });
    const auto [north, south] =
        std::minmax_element(path.begin(), path.end(), [](const Spot& a, const Spot& b) { return a.y < b.y; });
    const int left = std::clamp(static_cast<int>(west->x - reach), 0, width);
    const int right = std::clamp(static_cast<int>(east->x + reach) + 1, left, width);
    const int top = std::clamp(static_cast<int>(north->y - reach), 0, height);
    const int bottom = std::clamp(static_cast<int>(south->y + reach) + 1, top, height);
    const int span = right - left;

    // The pieces overlap at their joints: each pixel keeps its best coverage and is blended once.
    std::vector<float> coverage(static_cast<size_t>(span) * (bottom - top));
    const auto pieces = static_cast<float>(path.size() - 1);
    for (size_t i = 0; i + 1 < path.size(); i++)
    {
        const Spot& a = path[i];
        const Spot along = {path[i + 1].x - a.x, path[i + 1].y - a.y};
        // Two equal points have length 0. This lower limit keeps the division finite, and the
        // piece comes out as a round dot.
        const float square = std::max(along.x * along.x + along.y * along.y, 1e-6f);
        const int pieceLeft = std::max(left, static_cast<int>(std::min(a.x, path[i + 1].x) - reach));
        const int pieceRight = std::min(right, static_cast<int>(std::max(a.x, path[i + 1].x) + reach) + 1);
        const int pieceTop = std::max(top, static_cast<int>(std::min(a.y, path[i + 1].y) - reach));
        const int pieceBottom = std::min(bottom, static_cast<int>(std::max(a.y, path[i + 1].y) + reach) + 1);
        for (int y = pieceTop; y < pieceBottom; y++)
            for (int x = pieceLeft; x < pieceRight; x++)
            {
                const Spot from = {static_cast<float>(x) + 0.5f - a.x, static_cast<float>(y) + 0.5f - a.y};
                const float share = std::clamp((from.x * along.x + from.y * along.y) / square, 0.0f, 1.0f);
                const float distance = std::hypot(from.x - share * along.x, from.y - share * along.y);
                // The width changes by piece, not by length: with two pieces going from 4 to 2,
                // the joint is 3 wide however long either piece is.
                const float place = (static_cast<float>(i) + share) / pieces;
                const float lineWidth = startWidth + (endWidth - startWidth) * place;
                // A line thinner than a pixel is a fainter one.
                const float covered =
                    std::clamp(lineWidth / 2 + 0.5f - distance, 0.0f, std::min(lineWidth, 1.0f));
                // At a width of 3, a pixel at distance 1 is fully covered, one at 1.5 half, and
                // one at 2 not at all.
                float& best = coverage[static_cast<size_t>(y - top) * span + (x - left)];
                best = std::max(best, covered);
            }
    }
    for (int y = top; y < bottom; y++)
        for (int x = left; x < right; x++)
            BlendPixel(x, y, colour, coverage[static_cast<size_t>(y - top) * span + (x - left)]);
}

// Halfway out, a quarter of the light is left. Both radii must be above 0, as they divide.
// Channels may pass 255 here; ToPicture clamps them.
void Canvas::AddGlow(const Spot& centre, float radiusX, float radiusY, const Colour& colour)
{
    for (int y = std::max(0, static_cast<int>(centre.y - radiusY)); y < height; y++)
    {
        if (static_cast<float>(y) > centre.y + radiusY)
            break;
        for (int x = std::max(0, static_cast<int>(centre.x - radiusX)); x < width; x++)
        {
            const float distance = std::hypot((static_cast<float>(x) + 0.5f - centre.x) / radiusX,
                (static_cast<float>(y) + 0.5f - centre.y) / radiusY);
            if (distance >= 1)
            {
                // Right of the centre the distance only grows, so the row is done. On the left the
                // glow may still come.
                if (static_cast<float>(x) > centre.x)
                    break;
                continue;
            }
            const float light = (1 - distance) * (1 - distance) * colour.alpha;
            Colour& pixel = m_Pixels[static_cast<size_t>(y) * width + x];
            pixel.red += colour.red * light;
            pixel.green += colour.green * light;
            pixel.blue += colour.blue * light;
        }
    }
}

void Canvas::DrawCanvas(const Canvas& other, int left, int top, float opacity)
{
    // x and y count in the other canvas. With left -3, a width of 5 and an other 10 wide, x runs
    // from 3 to 7 and lands on 0 to 4.
    for (int y = std::max(0, -top); y < std::min(other.height, height - top); y++)
        for (int x = std::max(0, -left); x < std::min(other.width, width - left); x++)
        {
            const Colour source = Scaled(other.m_Pixels[static_cast<size_t>(y) * other.width + x], opacity);
            Colour& pixel = m_Pixels[static_cast<size_t>(y + top) * width + x + left];
            pixel = Sum(Scaled(pixel, 1 - source.alpha), source);
        }
}

void Canvas::AddLight(const Canvas& other, float strength)
{
    for (int y = 0; y < std::min(height, other.height); y++)
        for (int x = 0; x < std::min(width, other.width); x++)
        {
            const Colour& light = other.m_Pixels[static_cast<size_t>(y) * other.width + x];
            Colour& pixel = m_Pixels[static_cast<size_t>(y) * width + x];
            pixel.red += light.red * strength;
            pixel.green += light.green * strength;
            pixel.blue += light.blue * strength;
        }
}

void Canvas::Blur(int radius)
{
    std::vector<Colour> line;
    // Three box blurs in a row come close to a Gaussian one and spread a pixel by up to 3 *
    // radius. In a column, neighbours lie width apart, hence the stride.
    for (int pass = 0; pass < 3; pass++)
    {
        for (int y = 0; y < height; y++)
            BlurLine(&m_Pixels[static_cast<size_t>(y) * width], width, 1, radius, line);
        for (int x = 0; x < width; x++)
            BlurLine(&m_Pixels[x], height, width, radius, line);
    }
}

Canvas Canvas::CutOut(int left, int top, int partWidth, int partHeight) const
{
    Canvas part(partWidth, partHeight);
    // The shift brings (left, top) to (0, 0). Whatever lies beyond this canvas stays transparent
    // in the part.
    part.DrawCanvas(*this, -left, -top);
    return part;
}

Canvas Canvas::Shrunk(int newWidth, int newHeight) const
{
    Canvas small(newWidth, newHeight);
    // In whole numbers: an old pixel is newWidth x newHeight units large, a new one width x height.
    const auto overlap = [](int oldPlace, int oldSize, int newPlace, int newSize)
    {
        return std::min((oldPlace + 1) * oldSize, (newPlace + 1) * newSize) -
               std::max(oldPlace * oldSize, newPlace * newSize);
    };
    // Each new pixel averages the old ones by shared area. From width 3 to 2, old pixels span 0-2,
    // 2-4 and 4-6 units and new ones 0-3 and 3-6, so the first takes 2/3 of old pixel 0 and 1/3 of
    // pixel 1. The shares add up to width * height, hence the divisor.
    for (int y = 0; y < newHeight; y++)
        for (int x = 0; x < newWidth; x++)
        {
            Colour sum = {0, 0, 0, 0};
            for (int oldY = y * height / newHeight; oldY * newHeight < (y + 1) * height; oldY++)
                for (int oldX = x * width / newWidth; oldX * newWidth < (x + 1) * width; oldX++)
                {
                    const int share = overlap(oldX, newWidth, x, width) * overlap(oldY, newHeight, y, height);
                    sum = Sum(sum, Scaled(m_Pixels[static_cast<size_t>(oldY) * width + oldX],
                                       static_cast<float>(share) / static_cast<float>(width * height)));
                }
            small.m_Pixels[static_cast<size_t>(y) * newWidth + x] = sum;
        }
    return small;
}

Picture Canvas::ToPicture() const
{
    Picture picture(width, height);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++)
        {
            const Colour& pixel = m_Pixels[static_cast<size_t>(y) * width + x];
            if (pixel.alpha < 0.5f)
                continue;
            // The bits of x ^ y and y, woven in reverse, spread the 64 thresholds evenly over each 8 x 8
            // square.
            int rank = 0;
            // Bit 0 goes in first and ends up highest, so neighbours differ widely: (0, 0) has
            // rank 0, (1, 0) 32, (1, 1) 16 and (0, 1) 48.
            for (int bit = 0; bit < 3; bit++)
                rank = rank << 2 | ((x ^ y) >> bit & 1) << 1 | (y >> bit & 1);
            const float threshold = (static_cast<float>(rank) + 0.5f) / 64;
            const auto reduce = [&](float channel, int largest)
            {
                // Adding the threshold before cutting off the fraction rounds up a fitting part of
                // the pixels: an opaque red of 100 is 12.16 steps, so about one pixel in six gets
                // 13 and the rest 12.
                const float steps = channel / pixel.alpha * static_cast<float>(largest) / 255;
                return std::clamp(static_cast<int>(steps + threshold), 0, largest);
            };
            const int colour =
                reduce(pixel.red, 31) << 11 | reduce(pixel.green, 63) << 5 | reduce(pixel.blue, 31);
            // A visible colour that happens to equal the mark for a transparent pixel gets the
            // lowest bit of green set.
            picture.Set(x, y, static_cast<uint16_t>(colour == TRANSPARENT_PIXEL ? colour | 1 << 5 : colour));
        }
    return picture;
}
