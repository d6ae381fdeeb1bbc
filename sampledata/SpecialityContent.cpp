// The signs of what soldiers are good at.

#include "Contents.h"
#include "DataSet.h"
#include "HqArt.h"
#include "interface/SpecialityIcons.h"

#include <iterator>

namespace
{

// From 1 on, in squares of 16 units.
const LineArt SIGNS[] = {
    // A bomb whose fuse burns.
    {{{{10.5f, 5}, {12, 2.5f}, {14.5f, 2}}, {{15, 0.5f}, {15.5f, 3.5f}}}, {Arc({7, 10}, 5.2f)}},
    // A case with a cross.
    {{{{1, 4.5f}, {15, 4.5f}, {15, 14.5f}, {1, 14.5f}, {1, 4.5f}},
         {{5.5f, 4}, {5.5f, 1.5f}, {10.5f, 1.5f}, {10.5f, 4}}},
        {{{7, 6.5f}, {9, 6.5f}, {9, 8.5f}, {11, 8.5f}, {11, 10.5f}, {9, 10.5f}, {9, 12.5f}, {7, 12.5f},
            {7, 10.5f}, {5, 10.5f}, {5, 8.5f}, {7, 8.5f}}}},
    // A shield.
    {{{{8, 1}, {14, 3}, {13.5f, 9}, {8, 15}, {2.5f, 9}, {2, 3}, {8, 1}}},
        {{{8, 3.5f}, {8, 12}, {4.7f, 8}, {4.4f, 4.7f}}}},
    // Somebody who is hardly there.
    {{{{1.5f, 2}, {4, 2}}, {{12, 2}, {14.5f, 2}}, {{1.5f, 14}, {4, 14}}, {{12, 14}, {14.5f, 14}},
         Arc({8, 4.5f}, 2.4f, 0.1f, 0.4f), Arc({8, 4.5f}, 2.4f, 0.6f, 0.9f), {{4.5f, 13.5f}, {5, 10}},
         {{6.5f, 8.7f}, {9.5f, 8.7f}}, {{11, 10}, {11.5f, 13.5f}}},
        {}},
    // A leaf.
    {{{{2, 14.5f}, {10, 6}}, {{6, 10.5f}, {6, 7}}, {{7.5f, 8.7f}, {11, 8.7f}},
         {{3.5f, 12}, {3, 6}, {7, 2}, {14.5f, 1.5f}, {14, 9}, {10, 13}, {4.5f, 12.5f}}},
        {}},
    // A weight.
    {{{{4, 8}, {12, 8}}}, {{{1, 5.5f}, {2.5f, 5.5f}, {2.5f, 10.5f}, {1, 10.5f}},
                              {{3, 3}, {5, 3}, {5, 13}, {3, 13}}, {{11, 3}, {13, 3}, {13, 13}, {11, 13}},
                              {{13.5f, 5.5f}, {15, 5.5f}, {15, 10.5f}, {13.5f, 10.5f}}}},
    // Scales.
    {{Arc({5, 4}, 3, 0, 0.5f), Arc({11, 4}, 3, 0, 0.5f), Arc({8, 8}, 3, 0, 0.5f), Arc({2, 8}, 3, 0, 0.25f),
         Arc({14, 8}, 3, 0.25f, 0.5f), Arc({5, 12}, 3, 0, 0.5f), Arc({11, 12}, 3, 0, 0.5f)},
        {}},
    // A flame.
    {{}, {{{8, 0.5f}, {11.5f, 5}, {12, 7}, {13.5f, 5.5f}, {14, 10}, {12, 14}, {8, 15.5f}, {4, 14}, {2, 10},
             {3.5f, 6}, {5.5f, 8}, {6.5f, 4}}}},
    // A handgun.
    {{{{7, 9.5f}, {10, 9.5f}, {10.5f, 7.5f}}},
        {{{1.5f, 3.5f}, {14.5f, 3.5f}, {14.5f, 7}, {7, 7}, {5.5f, 13.5f}, {1.5f, 13.5f}, {3, 7}, {1.5f, 7}}}},
    // A submachine gun.
    {{{{12, 6}, {15.5f, 6}}}, {{{0.5f, 5}, {3, 4}, {12.5f, 4}, {12.5f, 7.5f}, {0.5f, 7.5f}},
                                  {{3, 7.5f}, {5.5f, 7.5f}, {5, 12}, {2.5f, 12}},
                                  {{7.5f, 7.5f}, {9.5f, 7.5f}, {9.5f, 14.5f}, {7.5f, 14.5f}}}},
    // A rifle.
    {{{{10, 6.5f}, {15.8f, 6.5f}}, {{6, 3}, {10, 3}}},
        {{{0.2f, 6.5f}, {4.5f, 5}, {12, 5}, {12, 8}, {5, 8}, {0.2f, 11}},
            {{6.5f, 8}, {9, 8}, {10, 12}, {7.5f, 12}}}},
    // A machine gun on its legs.
    {{{{10, 5.5f}, {15.8f, 5.5f}}, {{12, 6}, {9.5f, 14.5f}}, {{12, 6}, {14.5f, 14.5f}}},
        {{{0.2f, 4}, {11.5f, 4}, {11.5f, 7}, {3, 7}, {0.2f, 9}}, {{5, 7}, {8.5f, 7}, {8.5f, 11}, {5, 11}}}},
    // A grenade.
    {{{{7, 2}, {11.5f, 2}, {13, 7}}, Arc({4.5f, 2.7f}, 1.7f)},
        {{{6, 3}, {9, 3}, {9, 5}, {6, 5}}, Arc({7.5f, 10}, 5)}},
};

} // namespace

// Paints each sign anew for each skin of the headquarters, because its colour comes from the skin.
// The pictures are stored under the names that SpecialityIcon makes, so the same function can find
// them again.
void AddSpecialityIcons(DataSet& set)
{
    constexpr int SIDE = 32;
    // Specialities count from 1, the array from 0, hence the - 1 when the sign is fetched. A sign
    // added at the end of SIGNS gets its pictures without a change here; one put in between would
    // shift the numbers of all behind it. The signed std::ssize lets the int be compared without a
    // warning.
    for (int skin = 0; skin < HQ_SKINS; skin++)
        for (int speciality = 1; speciality <= std::ssize(SIGNS); speciality++)
        {
            // Depends on the skin alone; only its colours for words and for the glint of a box are
            // used.
            const HqLook look(skin);
            Canvas canvas(SIDE, SIDE);
            // Begins with nothing at all on the canvas, so that only the sign itself covers what
            // lies behind the icon.
            canvas.Fill({0, 0, 0, 0});
            // The sign is set around the middle, at 16, 16. Its size of 22 leaves a margin of (32
            // - 22) / 2 = 5 on each side. The colour lies halfway between the skin's words and its
            // glint, so the sign belongs to both.
            PaintArt(canvas, {SIDE / 2, SIDE / 2}, 22, SIGNS[speciality - 1],
                Mix(look.words, look.box.glint, 0.5f));
            set.AddPicture(SpecialityIcon(speciality, skin), canvas.ToPicture(), true);
        }
}
