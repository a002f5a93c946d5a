/*
 * Checks the text helpers with plain inputs and with those at their edges: emoji at a cut, broken
 * UTF-8, unknown tags and versions that aren't three numbers. Each test calls the functions
 * directly and needs no stage or other set-up.
 */
#include "shell/texts/strings.h"

#include <gmock/gmock.h>

using namespace shell;
using testing::ElementsAre;
using VersionCompare::Result;

TEST(Strings, AreCutBetweenCharacters) {
  EXPECT_EQ(TruncateWithEllipsis("abcdef", 3), "abc...");
  EXPECT_EQ(TruncateWithEllipsis("abc", 3), "abc");
  // The emoji takes units 3 and 4, so a cut after 3 would halve it and goes back to 2.
  EXPECT_EQ(TruncateWithEllipsis("Añ😀", 3), "Añ...");
  // Not even the first emoji fits into one unit, so only the dots remain.
  EXPECT_EQ(TruncateWithEllipsis("😀😀", 1), "...");
  EXPECT_THAT(SplitInParts("abcdefg", 3), ElementsAre("abc", "def", "g"));
  EXPECT_THAT(SplitInParts("😀😀a", 1), ElementsAre("😀", "😀", "a"));
  EXPECT_THAT(SplitInParts("", 1), ElementsAre());
  EXPECT_THROW(SplitInParts("abc", 0), std::invalid_argument);
  EXPECT_EQ(RemoveSpecialCharacters("Año-2025_x!"), "Ao2025x");
  EXPECT_EQ(SplitStringByLines("one\ntwo", 1), "two");
  EXPECT_EQ(SplitStringByLines("one\ntwo", 2), "");
}

TEST(Strings, EmojiTravelAsTagsAndNothingElseBecomesMarkup) {
  EXPECT_EQ(GetEmojiText("hi😀 ❤"), "hi<sprite name=\"1f600\"> ❤");
  // These three bytes would encode a lone surrogate, which UTF-8 forbids; each byte becomes a
  // replacement character of its own.
  EXPECT_EQ(GetEmojiText("\xed\xa0\xbd!"), "\uFFFD\uFFFD\uFFFD!") << "half a character";
  EXPECT_EQ(GetPlainText("hi<sprite name=\"1f600\"> <b>you</b>"), "hi😀 <b>you</b>");
  EXPECT_EQ(GetPlainText("<sprite name=\"ffffff\">"), "\uFFFD");
  EXPECT_EQ(GetPlainText("<sprite=0><sprite=\"AtlasEmojis\" name=\"wink\">"), "😂😉");
  // A number past the end of the list and a name that is neither known nor hexadecimal both leave
  // their tags untouched.
  EXPECT_EQ(GetPlainText("<sprite=9999> <sprite name=\"nobody\">"), "<sprite=9999> <sprite name=\"nobody\">");
  EXPECT_EQ(ColorizeNumbersInText("Win 250 <b>chips</b>, it's 7", "#FF0000"),
            "Win <font color=\"#FF0000\">250</font> &lt;b&gt;chips&lt;/b&gt;, it's <font color=\"#FF0000\">7</font>");
}

TEST(Strings, VersionsCompareByNumber) {
  const struct {
    const char *First, *Second;
    Result What;
  } cases[] = {{"1.10.0", "1.9.3", Result::BIGGER},
               {"1.2.3", "1.3.0", Result::SMALLER},
               {"1.2.3", " 1.2.3", Result::EQUAL},
               {"1.2", "1.2.0", Result::CANT_COMPARE},
               {"1.2.3-beta", "1.2.3", Result::CANT_COMPARE},
               {"", "", Result::CANT_COMPARE}};
  // The first version is printed on failure to tell which case it was.
  for (const auto& [first, second, what] : cases) EXPECT_EQ(VersionCompare::Compare(first, second), what) << first;
}
