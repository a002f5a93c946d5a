#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace shell {

// Small operations on texts. What they count are characters as UTF-16 does, but none is ever cut in half.

// The text, or its first characters and "...".
std::string TruncateWithEllipsis(std::string_view source, int maxCharacters);
// Parts of so many characters; the last may be shorter. Throws std::invalid_argument unless there is a length.
std::vector<std::string> SplitInParts(std::string_view text, int partLength);
// Only the digits and the letters from A to Z.
std::string RemoveSpecialCharacters(std::string_view text);
// A JSON object of texts. Throws if it is none.
std::map<std::string, std::string> ToDictionary(std::string_view source);

// How a chat message travels: each emoji as <sprite name="1f600">, all else as it is. What is no character becomes �.
std::string GetEmojiText(std::string_view text);
// … and how one is read again, to be shown as plain text.
std::string GetPlainText(std::string_view message);

// One line of a text, from 0; empty if it has fewer.
std::string SplitStringByLines(std::string_view text, int line);
// For a label with textFormat StyledText: all numbers in one colour ("#FFC23D"), and everything else as it reads.
std::string ColorizeNumbersInText(std::string_view text, const std::string& color);

namespace VersionCompare {
enum class Result { BIGGER = 0, SMALLER = 1, EQUAL = 2, CANT_COMPARE = 3 };
// What the first version is to the second. Both must be three numbers with points: 1.10.0 is bigger than 1.9.3.
Result Compare(std::string_view version0, std::string_view version1);
}  // namespace VersionCompare

}  // namespace shell
