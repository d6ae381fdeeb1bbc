/*
 * Holds the line drawings and colours of the button signs, and reads the colours of a skin from
 * the interface colour table. Small builders return parts as LineArt, made of strokes and filled
 * areas, and the plus operator joins them into one sign. The drawings share a grid of about 16 by
 * 16 units with y growing downwards, so parts can be combined without being moved. Other code
 * reaches the finished table through ButtonSigns and asks StandsAlone how a sign is to be placed.
 */
#include "InterfaceSigns.h"

#include "services/InterfaceColours.h"

namespace
{

// The left side is taken by value, so the sum grows in a copy and shared parts such as TURNING can
// be used in several signs. Parts keep their order, left before right, within strokes and areas
// alike.
LineArt operator+(LineArt art, const LineArt& other)
{
    art.strokes.insert(art.strokes.end(), other.strokes.begin(), other.strokes.end());
    art.areas.insert(art.areas.end(), other.areas.begin(), other.areas.end());
    return art;
}

// Repeats the first point at the end so that a stroke runs back to its start. The path must have
// at least one point, since front() of an empty one is undefined.
Path Closed(Path path)
{
    path.push_back(path.front());
    return path;
}

// x and y are the middle. The shape is 2.6 units wide and 8 high, with its tip at y - 4, so the
// three of FireAtWill, at x 3, 8 and 13, keep gaps of 2.4 between them.
LineArt Cartridge(float x, float y)
{
    return {
        {}, {{{x - 1.3f, y + 4}, {x - 1.3f, y - 1.5f}, {x, y - 4}, {x + 1.3f, y - 1.5f}, {x + 1.3f, y + 4}}}};
}

LineArt Cross(float x, float y, float reach)
{
    const float arm = reach * 0.36f;
    return {{}, {{{x - arm, y - reach}, {x + arm, y - reach}, {x + arm, y - arm}, {x + reach, y - arm},
                    {x + reach, y + arm}, {x + arm, y + arm}, {x + arm, y + reach}, {x - arm, y + reach},
                    {x - arm, y + arm}, {x - reach, y + arm}, {x - reach, y - arm}, {x - arm, y - arm}}}};
}

// Again and again, round what stands in the middle.
const LineArt TURNING = {{Arc({8, 8}, 6.6f, 0.06f, 0.8f)}, {{{8.5f, -1.5f}, {13, 1.8f}, {8.5f, 5}}}};

LineArt Person(float x, float y, float size)
{
    const auto at = [&](float across, float down) { return Spot{x + across * size, y + down * size}; };
    return {{}, {Arc(at(0, -4), 2.4f * size), {at(-3.6f, 5), at(-3.2f, 0), at(-1.4f, -1.2f), at(1.4f, -1.2f),
                                                  at(3.2f, 0), at(3.6f, 5)}}};
}

// As far as the waves go.
LineArt Range(int waves)
{
    // The source is a dot in the lower left, and each wave is a quarter arc around it. The radii
    // are 4.9, 8.6 and 12.3, so the third wave already reaches y 1.2 and x 14.8; a fourth would
    // leave the grid. With no waves only the dot remains.
    LineArt art = {{}, {Arc({2.5f, 13.5f}, 2)}};
    for (int i = 1; i <= waves; i++)
        art.strokes.push_back(Arc({2.5f, 13.5f}, 1.2f + 3.7f * static_cast<float>(i), -0.25f, 0));
    return art;
}

// Ten corners, a tenth of a turn apart, lie in turn on radius 8 and 3.4, which gives five tips.
// The centre sits at 8.6 because the lower tips reach less far down than the top one reaches up:
// the star runs from 0.6 to about 15.1.
LineArt Star()
{
    Path star;
    for (int i = 0; i < 10; i++)
    {
        const float radius = i % 2 == 0 ? 8.0f : 3.4f;
        // Only the first point of the arc is wanted, as a way to turn an angle into a Spot. The
        // start runs from -0.25 to 0.65, so it stays below the end of 1.
        star.push_back(Arc({8, 8.6f}, radius, static_cast<float>(i) / 10 - 0.25f, 1).front());
    }
    return {{}, {star}};
}

// Points from left to right and has the same height as Bar, 2 to 14, so the two line up when
// joined, as in ReplayStep.
LineArt Triangle(float left, float right)
{
    return {{}, {{{left, 2}, {right, 8}, {left, 14}}}};
}
LineArt Bar(float left, float right)
{
    return {{}, {{{left, 2}, {right, 2}, {right, 14}, {left, 14}}}};
}

// The frame is left open on the right, where the arrow passes out. The shaft ends at x 11, just
// inside the arrowhead that begins at 10.5, so no gap shows between them.
const LineArt DOOR = {
    {{{7, 1}, {1.5f, 1}, {1.5f, 15}, {7, 15}}, {{6, 8}, {11, 8}}}, {{{15.5f, 8}, {10.5f, 12}, {10.5f, 4}}}};

// Every entry names its sign, and users look it up by that, so the order here is free; if a sign
// stood here twice, HeadSign would take the first. TURNING and DOOR must stay above this table,
// because objects in one source file are initialised in the order of their definition and the
// entries copy them. Signs that look alike, such as Pause and ReplayPause, still need an entry
// each, since each is drawn to a file of its own.
const ButtonArt SIGNS[] = {
    {ButtonSign::NextGun, SIGN_BRASS,
        {{{{9.5f, 10.5f}, {12, 13}, {9.5f, 15.5f}}, {{13, 10.5f}, {15.5f, 13}, {13, 15.5f}}},
            {{{0.5f, 2.5f}, {15, 2.5f}, {15, 6}, {8, 6}, {7.6f, 8.2f}, {5.6f, 8.2f}, {4.6f, 13}, {1, 13},
                {2.2f, 6.4f}, {0.5f, 5.5f}}}}},
    {ButtonSign::Throwable, SIGN_BRASS,
        {{{{9, 1.4f}, {12.5f, 2.4f}, {14, 5.5f}, {14, 9}}},
            {Arc({6.8f, 11}, 4.8f), {{4.4f, 0.5f}, {9.2f, 0.5f}, {9.2f, 4.4f}, {4.4f, 4.4f}}}}},
    {ButtonSign::Medikit, SIGN_HEALTH, Cross(8, 8, 7.2f)},
    {ButtonSign::Reload, SIGN_BRASS, TURNING + Cartridge(8, 8)},
    {ButtonSign::Gather, SIGN_PALE,
        {{{{1, 1}, {4, 4}}, {{15, 1}, {12, 4}}, {{1, 15}, {4, 12}}, {{15, 15}, {12, 12}}},
            {Arc({8, 8}, 2), {{6, 6}, {1.6f, 5.6f}, {5.6f, 1.6f}}, {{10, 6}, {10.4f, 1.6f}, {14.4f, 5.6f}},
                {{6, 10}, {5.6f, 14.4f}, {1.6f, 10.4f}}, {{10, 10}, {14.4f, 10.4f}, {10.4f, 14.4f}}}}},
    {ButtonSign::Aggressive, SIGN_FIRE,
        {{{{2.6f, 7.4f}, {8.6f, 13.4f}}, {{5, 11}, {1.5f, 14.5f}}},
            {{{15.5f, 0.5f}, {14.8f, 4.4f}, {7.2f, 12}, {4, 8.8f}, {11.6f, 1.2f}}}}},
    {ButtonSign::Cautious, SIGN_BRASS,
        {{}, {{{8, 0.5f}, {14.5f, 2.6f}, {14, 9}, {11.5f, 12.8f}, {8, 15.5f}, {4.5f, 12.8f}, {2, 9},
                 {1.5f, 2.6f}}}}},
    {ButtonSign::Sneak, SIGN_CALM,
        {{{{0.5f, 8}, {4, 4.6f}, {8, 3.4f}, {12, 4.6f}, {15.5f, 8}, {12, 11.4f}, {8, 12.6f}, {4, 11.4f},
              {0.5f, 8}},
             {{2, 15}, {14, 1}}},
            {Arc({8, 8}, 2)}}},
    {ButtonSign::FireAtPlace, SIGN_FIRE,
        {{Arc({8, 8}, 5.4f), {{8, 0}, {8, 4.5f}}, {{8, 11.5f}, {8, 16}}, {{0, 8}, {4.5f, 8}},
             {{11.5f, 8}, {16, 8}}},
            {}}},
    {ButtonSign::Stop, SIGN_ALARM,
        {{Closed({{5, 1}, {11, 1}, {15, 5}, {15, 11}, {11, 15}, {5, 15}, {1, 11}, {1, 5}}),
             {{5, 8}, {11, 8}}},
            {}}},
    {ButtonSign::Stand, SIGN_PALE,
        {{{{8, 6}, {8, 10}}, {{8, 10}, {5.6f, 15.5f}}, {{8, 10}, {10.4f, 15.5f}},
             {{4.6f, 9.5f}, {6, 6}, {10, 6}, {11.4f, 9.5f}}},
            {Arc({8, 2.2f}, 2.3f)}}},
    {ButtonSign::Crouch, SIGN_PALE,
        {{{{7, 7.5f}, {6, 11}, {11, 11}, {11, 15}}, {{6, 11}, {5, 15}, {1, 15}}, {{7, 8}, {13.5f, 8}}},
            {Arc({8, 3.6f}, 2.3f)}}},
    {ButtonSign::Lie, SIGN_PALE,
        {{{{10, 10.5f}, {5, 12.5f}, {0.5f, 14.6f}}, {{10, 10.5f}, {12, 14}, {15.5f, 14}},
             {{5, 12.5f}, {6, 14.8f}}},
            {Arc({12.4f, 8}, 2.3f)}}},
    {ButtonSign::Skill, SIGN_CALM, Star()},
    {ButtonSign::Power, SIGN_POWER,
        {{}, {{{10.5f, 0}, {2.5f, 9.2f}, {7.2f, 9.2f}, {5.2f, 16}, {13.5f, 6.4f}, {8.7f, 6.4f}}}}},
    {ButtonSign::Pack, SIGN_BRASS,
        {{Closed({{2, 15}, {2, 6}, {4, 4}, {12, 4}, {14, 6}, {14, 15}}),
             {{5.5f, 4}, {5.5f, 1}, {10.5f, 1}, {10.5f, 4}}, {{2, 9.5f}, {14, 9.5f}}},
            {{{6.5f, 8}, {9.5f, 8}, {9.5f, 12}, {6.5f, 12}}}}},
    {ButtonSign::Orders, SIGN_PALE,
        {{{{0.5f, 3}, {15.5f, 3}}, {{0.5f, 8}, {15.5f, 8}}, {{0.5f, 13}, {15.5f, 13}}},
            {Arc({11, 3}, 2.5f), Arc({4.5f, 8}, 2.5f), Arc({9, 13}, 2.5f)}}},
    {ButtonSign::UseItem, SIGN_PALE,
        {{{{6, 1.5f}, {6, 9}}, {{9, 6.5f}, {9, 9}}, {{12, 7.5f}, {12, 10}}, {{2, 9}, {4, 11.5f}}},
            {{{4.8f, 8.4f}, {13.2f, 8.4f}, {13.2f, 12}, {11.5f, 15.5f}, {6, 15.5f}, {3.4f, 12}}}}},
    {ButtonSign::Map, SIGN_PALE,
        {{Closed({{1, 3.5f}, {5.6f, 1.5f}, {10.4f, 3.5f}, {15, 1.5f}, {15, 12.5f}, {10.4f, 14.5f},
              {5.6f, 12.5f}, {1, 14.5f}}),
             {{5.6f, 1.5f}, {5.6f, 12.5f}}, {{10.4f, 3.5f}, {10.4f, 14.5f}}},
            {}}},
    {ButtonSign::MissionText, SIGN_PALE,
        {{Closed({{2.5f, 1}, {13.5f, 1}, {13.5f, 15}, {2.5f, 15}}), {{5.5f, 5}, {10.5f, 5}},
             {{5.5f, 8}, {10.5f, 8}}, {{5.5f, 11}, {8.5f, 11}}},
            {}}},
    {ButtonSign::Pause, SIGN_BRASS, Bar(3, 6.5f) + Bar(9.5f, 13)},
    {ButtonSign::Menu, SIGN_PALE, {{{{2, 3}, {14, 3}}, {{2, 8}, {14, 8}}, {{2, 13}, {14, 13}}}, {}}},
    {ButtonSign::LargeView, SIGN_PALE,
        {{{{1, 5.5f}, {1, 1}, {5.5f, 1}}, {{10.5f, 1}, {15, 1}, {15, 5.5f}},
             {{15, 10.5f}, {15, 15}, {10.5f, 15}}, {{5.5f, 15}, {1, 15}, {1, 10.5f}}},
            {Arc({8, 8}, 2.4f)}}},
    {ButtonSign::LeaveVehicle, SIGN_CALM, DOOR},
    {ButtonSign::FireAtWill, SIGN_FIRE, Cartridge(3, 8) + Cartridge(8, 8) + Cartridge(13, 8)},
    {ButtonSign::ReturnFire, SIGN_BRASS,
        Cartridge(12, 8) + LineArt{{{{8, 4}, {3, 4}, {1.2f, 6}, {1.2f, 9}, {3, 11}, {4, 11}}},
                               {{{8.8f, 11}, {4, 14.6f}, {4, 7.4f}}}}},
    {ButtonSign::HoldFire, SIGN_ALARM, {{Arc({8, 8}, 6.6f), {{3.4f, 12.6f}, {12.6f, 3.4f}}}, {}}},
    {ButtonSign::LongRange, SIGN_PALE, Range(3)},
    {ButtonSign::MediumRange, SIGN_PALE, Range(2)},
    {ButtonSign::ShortRange, SIGN_PALE, Range(1)},
    {ButtonSign::HoldPosition, SIGN_CALM,
        {{Arc({8, 2.6f}, 1.8f), {{8, 4.5f}, {8, 15}}, {{4.5f, 7}, {11.5f, 7}},
             Arc({8, 8.6f}, 6.2f, 0.03f, 0.47f)},
            {}}},
    {ButtonSign::AutoReload, SIGN_BRASS, TURNING + Cartridge(8, 8)},
    {ButtonSign::AutoMedikit, SIGN_HEALTH, TURNING + Cross(8, 8, 3.4f)},
    {ButtonSign::OneSoldier, SIGN_PALE, Person(8, 8.5f, 1.2f)},
    {ButtonSign::AllSelected, SIGN_PALE,
        Person(2.4f, 7, 0.72f) + Person(13.6f, 7, 0.72f) + Person(8, 9.5f, 0.72f)},
    {ButtonSign::ReplayPlay, SIGN_PALE, Triangle(3.5f, 14)},
    {ButtonSign::ReplayFast, SIGN_PALE, Triangle(1, 8) + Triangle(8, 15)},
    {ButtonSign::ReplayPause, SIGN_PALE, Bar(3, 6.5f) + Bar(9.5f, 13)},
    {ButtonSign::ReplayStep, SIGN_PALE, Bar(2, 5) + Triangle(6.5f, 15)},
    {ButtonSign::ReplayEnd, SIGN_PALE, Bar(2.5f, 13.5f)},
};
// A new sign needs both a drawing here and a file name there, or the build stops. Only the counts
// are compared, so the file name must also be put at the place of the sign's enum value.
static_assert(std::size(SIGNS) == std::size(BUTTON_FILES));

} // namespace

// The table holds three colours in a row for each skin, of which the first and third are used:
// skin 2 reads entries 6 and 8. The index is not checked, so it must be that of a skin in the
// table.
SkinColours ColoursOfSkin(size_t skin)
{
    const auto colour = [skin](size_t shade)
    {
        const InterfaceColour& entry = InterfaceColourTable[3 * skin + shade];
        return Colour{
            static_cast<float>(entry.red), static_cast<float>(entry.green), static_cast<float>(entry.blue)};
    };
    return {colour(0), colour(2)};
}

// A view of the static table, not a copy, so references to its entries stay valid until the
// program ends. It must not be used while other static objects are still being set up, as the
// table may not be filled by then.
std::span<const ButtonArt> ButtonSigns()
{
    return SIGNS;
}

// Rests on the order of the enum: Pause and whatever comes after it count as standing alone, and
// DrawButton then puts them in the middle, slightly larger. Where a new sign goes in the enum
// therefore decides how it is placed.
bool StandsAlone(ButtonSign sign)
{
    return sign >= ButtonSign::Pause;
}
