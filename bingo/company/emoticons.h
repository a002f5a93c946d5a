#pragma once
#include <string>
#include <string_view>

namespace bingo {

// Signs that players type for a picture, as bingo's rooms know them: ":)" or "(L)".
bool IsEmoticon(std::string_view text);
// The message with a picture's tag in the place of each; the tags that it has stay as they are.
std::string TranslateEmoticons(std::string_view message);

}  // namespace bingo
