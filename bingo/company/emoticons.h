#pragma once
#include <string>
#include <string_view>

namespace bingo {

// Signs that players type for a picture, as bingo's rooms know them: ":)" or "(L)".
bool IsEmoticon(std::string_view text);
// The message with a picture's tag in the place of each.
std::string TranslateEmoticons(std::string message);

}  // namespace bingo
