/*
 * Writes variants of a sprite sheet and of a palette to disk and sends them through the ordinary
 * loading, measuring and drawing code. The sheet is lettered in memory and handed over plain and
 * run-length packed. The sprite half compares no results and only has to run through; the palette
 * half also checks the reader's answer.
 */
#include "Fuzz.h"
#include "Lettering.h"
#include "display/Font.h"
#include "display/FrameBlits.h"
#include "display/Palette.h"
#include "support/DisplayFixture.h"

// Fonts, frames and palettes come from files that anybody may have changed.
TEST_F(DisplayFixture, DamagedPicturesNeverLeaveTheirPixels)
{
    Picture letters(200, 12);
    Lettering(false, 11).Draw(letters, 7, 9, "! \" # $ % & ' ( ) A B C D", 0xFFFF);
    for (const bool runLength : {false, true})
        FuzzReader(letters.ToFile(runLength), 400,
            [&](const std::vector<uint8_t>& bytes)
            {
                PutFile("data/damaged.spr", bytes);
                const CFont font("damaged.spr");
                const CColourFont colourFont("damaged.spr");
                std::string text = "A \"B\"\r#\tC \xFF!";
                font.DrawTextFromTop(600, 470, text, 255, 255, 255, BackBuffer());
                colourFont.DrawTextFromTop(-5, -5, text, 255, 0, 255, BackBuffer());
                font.MeasureWrappedText(text, 20, true);
                const FramePtr frame = LoadImageFile("damaged.spr");
                // Negative corners overhang the top left, while row 475 leaves just five rows
                // above the bottom of a 480-row screen.
                BlitFrameToBackBuffer(-3, -2, frame.get());
                BlitFrameToBackBuffer(500, 475, frame.get(), true);
            });

    std::vector<uint8_t> palette(900, 10);
    FuzzReader(palette, 200,
        [&](const std::vector<uint8_t>& bytes)
        {
            PutFile("data/damaged.pcx", bytes);
            PaletteTriples triples{};
            // Length alone decides: whatever the bytes hold, success means there were enough to
            // fill the triples.
            EXPECT_EQ(ReadPcxPalette("damaged.pcx", triples), bytes.size() >= triples.size());
        });
}
