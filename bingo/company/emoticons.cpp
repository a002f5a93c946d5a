#include "bingo/company/emoticons.h"

#include <algorithm>
#include <array>
#include <utility>

namespace bingo {
namespace {

// The longer ones come before those that they hold.
constexpr std::array<std::pair<std::string_view, std::string_view>, 51> Emoticons{
    {{">:D", "1f608"},  {">:)", "1f608"},  {">:(", "1f621"}, {":((", "1f621"}, {":)", "1f642"},   {":-)", "1f642"},
     {":D", "1f603"},   {":-D", "1f603"},  {":(", "1f641"},  {":-(", "1f641"}, {":|", "1f610"},   {":-|", "1f610"},
     {":S", "1f616"},   {":-s", "1f616"},  {";)", "1f609"},  {";-)", "1f609"}, {":O", "1f632"},   {":-O", "1f632"},
     {":-$", "1f97a"},  {":$", "1f97a"},   {":'(", "1f622"}, {":_(", "1f622"}, {":P", "1f61c"},   {":-P", "1f61c"},
     {"(ok)", "1f44d"}, {"(OK)", "1f44d"}, {"(y)", "1f44d"}, {"(Y)", "1f44d"}, {"(ko)", "1f44e"}, {"(KO)", "1f44e"},
     {"(n)", "1f44e"},  {"(N)", "1f44e"},  {":-&", "1f922"}, {":&", "1f922"},  {"(*)", "2b50"},   {"(L)", "2764"},
     {"(l)", "2764"},   {"(u)", "1f494"},  {"(U)", "1f494"}, {"(k)", "1f48b"}, {"(K)", "1f48b"},  {"(t)", "2615"},
     {"(T)", "2615"},   {"(x)", "1f6ab"},  {"(X)", "1f6ab"}, {"(f)", "1f339"}, {"(F)", "1f339"},  {"(c)", "1f40c"},
     {"(C)", "1f40c"},  {"(o)", "23f0"},   {"(O)", "23f0"}}};

}  // namespace

bool IsEmoticon(std::string_view text) {
  return std::ranges::any_of(Emoticons, [&](const auto& one) { return one.first == text; });
}

std::string TranslateEmoticons(std::string_view message) {
  std::string translated;
  while (!message.empty()) {
    const size_t tag = message.starts_with("<sprite") ? message.find('>') + 1 : 0;
    const auto sign = std::ranges::find_if(Emoticons, [&](const auto& one) { return message.starts_with(one.first); });
    const bool isSign = tag == 0 && sign != Emoticons.end();
    const size_t length = isSign ? sign->first.size() : std::max<size_t>(tag, 1);
    translated +=
        isSign ? "<sprite name=\"" + std::string(sign->second) + "\">" : std::string(message.substr(0, length));
    message.remove_prefix(length);
  }
  return translated;
}

}  // namespace bingo
