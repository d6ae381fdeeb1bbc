/*
 * Turns English text into a string of sounds by rewriting its spelling from a table. The text is
 * first reduced to small letters with single spaces around the words, then read from left to
 * right, and at each place the longest rule that fits supplies the sounds. Whole words,
 * beginnings, endings and single letters share one table, because the spaces in a rule tie it to
 * the edges of a word. Neighbouring words share the space between them, so a rule that ends in a
 * space leaves it for the next match.
 */
#include "Pronunciation.h"

#include <cctype>

namespace
{

// With spaces at both ends a rule is for a whole word, with one in front for a beginning, with one
// behind for an ending. The order of the rules does not matter: two of the same length that fit
// the same place would have the same letters.
struct SpellingRule
{
    // Small letters, apostrophes and edge spaces only, since WordsOf leaves nothing else to match.
    // Neither empty nor a lone space: SoundsOf would not move on after such a rule and would loop
    // for ever.
    std::string_view letters;
    // May be empty, as for the silent e at the end of a word.
    std::string_view sounds;
};

// The longest match counts. A space in the letters is a word's edge.
constexpr SpellingRule SPELLING[] = {
    // Words that no rule gets right.
    {" access ", "a.kses"},
    {" acknowledged ", "a.knOlI,dZ,d"},
    {" alarm ", "@lArm"},
    {" ammo ", "amou"},
    {" apply ", "@.PlAI"},
    {" attack ", "@.ta.k"},
    {" auto ", "O.tou"},
    {" careful ", ".kerf@l"},
    {" character ", ".kar@.k.tR"},
    {" closed ", ".klouz,d"},
    {" come ", ".kVm"},
    {" completed ", ".k@m.Pli.tI,d"},
    {" configuration ", ".k@nfI,GyreIS@n"},
    {" cover ", ".kVvR"},
    {" d'oh ", ",dou"},
    {" data ", ",deI.t@"},
    {" deactivated ", ",dia.k.tIveI.tI,d"},
    {" defence ", ",dIfens"},
    {" defend ", ",dIfen,d"},
    {" denied ", ",dInAI,d"},
    {" device ", ",dIvAIs"},
    {" die ", ",dAI"},
    {" dynamic ", ",dAInamI.k"},
    {" effects ", "Ife.k.ts"},
    {" enemies ", "en@miz"},
    {" enemy ", "en@mi"},
    {" equip ", "I.kwI.P"},
    {" equipment ", "I.kwI.Pm@n.t"},
    {" equipping ", "I.kwI.PIN"},
    {" exit ", "e,GzI.t"},
    {" experience ", "I.ks.PirIens"},
    {" explosives ", "I.ks.PlousIvz"},
    {" firing ", "fAIrIN"},
    {" get ", ",Ge.t"},
    {" go ", ",Gou"},
    {" going ", ",GouIN"},
    {" group ", ",Gru.P"},
    {" have ", "hav"},
    {" here ", "hir"},
    {" i ", "AI"},
    {" i'm ", "AIm"},
    {" individual ", "In,dIvI,dZu@l"},
    {" infrared ", "Infr@re,d"},
    {" is ", "Iz"},
    {" kneel ", "nil"},
    {" laugh ", "laf"},
    {" look ", "lU.k"},
    {" loser ", "luzR"},
    {" many ", "meni"},
    {" me ", "mi"},
    {" medical ", "me,dI.k@l"},
    {" medium ", "mi,di@m"},
    {" mind ", "mAIn,d"},
    {" mission ", "mIS@n"},
    {" move ", "muv"},
    {" moving ", "muvIN"},
    {" mutation ", "myu.teIS@n"},
    {" my ", "mAI"},
    {" no ", "nou"},
    {" noise ", "nOIz"},
    {" nothing ", "nVTIN"},
    {" now ", "nAu"},
    {" objective ", "@,B,dZe.k.tIv"},
    {" of ", "Vv"},
    {" off ", "Of"},
    {" ok ", "ou.keI"},
    {" one ", "wVn"},
    {" open ", "ou.P@n"},
    {" over ", "ouvR"},
    {" partially ", ".PArS@li"},
    {" position ", ".P@zIS@n"},
    {" previous ", ".PriviVs"},
    {" pull ", ".PUl"},
    {" quiet ", ".kwAI@.t"},
    {" reached ", "ri.tS.t"},
    {" ready ", "re,di"},
    {" regroup ", "ri,Gru.P"},
    {" retreat ", "rI.trit"},
    {" satellite ", "sa.t@lAI.t"},
    {" saved ", "seIv,d"},
    {" scared ", "s.ker,d"},
    {" searching ", "sR.tSIN"},
    {" secure ", "sI.kyur"},
    {" some ", "sVm"},
    {" special ", "s.PeS@l"},
    {" support ", "s@.POr.t"},
    {" system ", "sIs.t@m"},
    {" take ", ".teI.k"},
    {" target ", ".tAr,GI.t"},
    {" that ", "Da.t"},
    {" the ", "D@"},
    {" there ", "Der"},
    {" they ", "DeI"},
    {" to ", ".tu"},
    {" translucency ", ".translus@nsi"},
    {" trapped ", ".tra.P.t"},
    {" understood ", "Vn,dRs.tU,d"},
    {" vehicle ", "viI.k@l"},
    {" video ", "vI,diou"},
    {" warning ", "wOrnIN"},
    {" watch ", "wO.tS"},
    {" we ", "wi"},
    {" weapons ", "we.P@nz"},
    {" what ", "wV.t"},
    {" yes ", "yes"},
    {" you ", "yu"},

    // Parts of words.
    {" an", "an"},
    {" re", "ri"},
    {" un", "Vn"},
    {" kn", "n"},
    {"ation", "eIS@n"},
    {"tious", "S@s"},
    {"tion", "S@n"},
    {"sion", "S@n"},
    {"igh", "AI"},
    {"ing ", "IN"},
    {"ound", "Aun,d"},
    {"ture", ".tSR"},
    {"all", "Ol"},
    {"ange", "eIn,dZ"},
    {"dge", ",dZ"},
    {"iles ", "AIlz"},
    {"oor", "Or"},
    {"ow ", "ou"},
    {"ame ", "eIm"},
    {"ave ", "eIv"},
    {"ose ", "ouz"},
    {"ime ", "AIm"},
    {"ade", "eI,d"},
    {"ate ", "eI.t"},
    {"ace ", "eIs"},
    {"ire", "AIR"},
    {"ine ", "AIn"},
    {"ive ", "Iv"},
    {"ile", "AIl"},
    {"ide ", "AI,d"},
    {"one ", "oun"},
    {"ore", "Or"},
    {"old", "oul,d"},
    {"ute ", "yu.t"},
    {"ated ", "eI.tI,d"},
    {"ted ", ".tI,d"},
    {"ed ", ",d"},
    {"es ", "z"},
    {"ee", "i"},
    {"ea", "i"},
    {"oo", "u"},
    {"ou", "Au"},
    {"ow", "Au"},
    {"oa", "ou"},
    {"ai", "eI"},
    {"ay", "eI"},
    {"oy", "OI"},
    {"oi", "OI"},
    {"er", "R"},
    {"ir", "R"},
    {"ur", "R"},
    {"ar", "Ar"},
    {"or", "Or"},
    {"au", "O"},
    {"aw", "O"},
    {"th", "T"},
    {"sh", "S"},
    {"ch", ".tS"},
    {"ck", ".k"},
    {"ph", "f"},
    {"wh", "w"},
    {"qu", ".kw"},
    {"ng", "N"},
    {"ce", "s"},
    {"ci", "sI"},
    {"ge", ",dZ"},
    {"y ", "i"},
    {"e ", ""},
    {"a", "a"},
    {"b", ",B"},
    {"c", ".k"},
    {"d", ",d"},
    {"e", "e"},
    {"f", "f"},
    {"g", ",G"},
    {"h", "h"},
    {"i", "I"},
    {"j", ",dZ"},
    {"k", ".k"},
    {"l", "l"},
    {"m", "m"},
    {"n", "n"},
    {"o", "O"},
    {"p", ".P"},
    {"q", ".k"},
    {"r", "r"},
    {"s", "s"},
    {"t", ".t"},
    {"u", "V"},
    {"v", "v"},
    {"w", "w"},
    {"x", ".ks"},
    {"y", "y"},
    {"z", "z"},
};

// Small letters, with one space around each word.
std::string WordsOf(std::string_view text)
{
    // The leading space lets the first word match rules that begin at an edge. "Go, go!" becomes "
    // go go ", and a text without letters or apostrophes stays a single space.
    std::string words = " ";
    for (const char c : text)
    {
        // The functions of cctype are undefined for negative values, which a plain char beyond
        // ASCII can have.
        const unsigned char letter = static_cast<unsigned char>(c);
        if (std::isalpha(letter) || c == '\'')
            words.push_back(static_cast<char>(std::tolower(letter)));
        else if (words.back() != ' ')
            words.push_back(' ');
    }
    // Text that ends in a letter still needs its closing edge; after a full stop the space is
    // already there.
    if (words.back() != ' ')
        words.push_back(' ');
    return words;
}

} // namespace

// "The enemy" gives "D@ en@mi ": a space between the words and one at the end, none in front. Text
// without words gives an empty string.
std::string SoundsOf(std::string_view text)
{
    const std::string words = WordsOf(text);
    std::string sounds;
    for (size_t at = 0; at < words.size();)
    {
        const std::string_view rest = std::string_view(words).substr(at);
        const SpellingRule* best = nullptr;
        // Longest, not first: in "nation" the n stands alone, then "ation" wins over "a" and gives
        // "eIS@n".
        for (const SpellingRule& rule : SPELLING)
            if (rest.starts_with(rule.letters) && (!best || rule.letters.size() > best->letters.size()))
                best = &rule;
        // Each letter from a to z has a rule of its own, so what gets here is a space that begins
        // no rule, or an apostrophe. The space is kept unless it is the very first, the apostrophe
        // is dropped without a sound.
        if (!best)
        {
            if (words[at] == ' ' && at != 0)
                sounds.push_back(' ');
            at++;
            continue;
        }
        // The rule has swallowed the space between two words, which still has to appear in the
        // sounds.
        if (best->letters.front() == ' ' && at != 0)
            sounds.push_back(' ');
        // Only for rules of one letter: in "hello" the first l is passed over and the second one
        // sounds, while "ee" and "oo" have rules of their own.
        const bool isDouble = best->letters.size() == 1 && rest.size() > 1 && rest[0] == rest[1];
        if (!isDouble) // sounds once
            sounds += best->sounds;
        // The space behind a word is also the one before the next.
        at += best->letters.size() - (best->letters.back() == ' ' ? 1 : 0);
    }
    return sounds;
}
