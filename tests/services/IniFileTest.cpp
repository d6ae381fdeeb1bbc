/*
 * Feeds short ini texts to CIniFile and checks which values come back, first from memory through
 * Parse and then from a scrambled file on disk. A key that is not found gives nullopt.
 */
#include "services/IniFile.h"

#include "IniWriter.h"
#include "support/HeadlessPlatform.h"

#include <gtest/gtest.h>

namespace
{

CIniFile Parse(std::string_view text)
{
    CIniFile file;
    file.SetText(text);
    return file;
}

using Value = std::optional<std::string>;

} // namespace

TEST(IniFile, FindsValuesHoweverTheyAreSpaced)
{
    for (const char* line : {"KEY=5", "KEY = 5", "   KEY   =   5"})
        EXPECT_EQ(Parse(std::string("[A]\r\n") + line + "\r\n").GetValue("A", "KEY"), Value("5")) << line;
    // The comment is cut off at the semicolon, but the space before it stays in the value.
    EXPECT_EQ(Parse("[A]\r\nKEY = 5 ; five\r\n").GetValue("A", "KEY"), Value("5 "));
}

TEST(IniFile, SectionsAndKeysMatchWhole)
{
    const CIniFile file =
        Parse("[AB]\r\nMAP1 = one\r\nMAP 2 = two\r\n[A]\r\nKEY = 1\r\n[B]\r\nOTHER = 2\r\n[C]\r\nLAST = 3");
    EXPECT_EQ(file.GetValue("AB", "MAP10"), std::nullopt);
    EXPECT_EQ(file.GetValue("AB", "MAP"), std::nullopt);
    EXPECT_EQ(file.GetValue("ABC", "MAP1"), std::nullopt);
    EXPECT_EQ(file.GetValue("A", "MAP1"), std::nullopt);
    EXPECT_EQ(file.GetValue("A", "OTHER"), std::nullopt);
    EXPECT_EQ(file.GetValue("a", "KEY"), std::nullopt);
    EXPECT_EQ(file.GetValueNumbered("AB", "MAP", 2), Value("two"));
    // Line ends in the arguments are dropped, and the two parts of the key are joined to MAP 2.
    EXPECT_EQ(file.GetValueNamed("AB\n", "MAP", "2\n"), Value("two"));
    EXPECT_EQ(file.GetValue("C", "LAST"), std::nullopt) << "a last line without its end is not read";
}

TEST(IniFile, EndsWithTheTextWhateverItsEnd)
{
    for (const char* text : {"", "[", "[A]", "[A]\r", "[A]\r\n", "[A]\r\nK=1\r", "\r\n\r\n"})
        EXPECT_EQ(Parse(text).GetValue("A", "K"), std::nullopt) << text;

    // A line is cut after 1023 characters: KEY= and 1019 x. The remaining xxxxx=7 is then read as
    // a line of its own.
    const std::string longLine = "KEY=" + std::string(1019 + 5, 'x') + "=7";
    const CIniFile file = Parse("[A]\r\n" + longLine + "\r\n");
    EXPECT_EQ(file.GetValue("A", "KEY")->size(), 1019u);
    EXPECT_EQ(file.GetValue("A", "xxxxx"), Value("7"));
}

class IniFileOnDisk : public HeadlessPlatform
{
};

TEST_F(IniFileOnDisk, ReadsWhatTheWriterScrambled)
{
    const auto bytes = WriteIniFile("[A]\nKEY = -12 and more\n");
    PutFile("data/x.ini", bytes);
    CIniFile file;
    EXPECT_FALSE(file.Load("missing.ini"));
    ASSERT_TRUE(file.Load("x.ini"));
    // The number ends at the first character that does not belong to it, so the words after -12
    // are ignored.
    EXPECT_EQ(file.GetNumber("A", "KEY"), -12);
}
