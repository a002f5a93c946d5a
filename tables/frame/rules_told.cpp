#include "tables/frame/rules_told.h"

#include <algorithm>

#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"

namespace tables {

using shell::MobileLocalization;
using shell::operator""_text;

namespace {

constexpr const char* SignOfPrice = "chip-gold";

// An option's name is a text key or a number.
std::string OptionText(const std::string& name) {
  if (!name.empty() && std::ranges::all_of(name, [](char letter) { return letter >= '0' && letter <= '9'; }))
    return shell::ToQuantityFormatString(name);
  const std::string text = MobileLocalization::Get(name);
  return text.empty() ? MobileLocalization::GetOrText(name) : text;
}

}  // namespace

QVariantList TellRules(const rules::Choice& choice, int64_t bet, int64_t access) {
  QVariantList rules;
  const auto add = [&rules](const char* sign, const char* name, const std::string& text) {
    if (!text.empty())
      rules.append(QVariantMap{{QStringLiteral("sign"), QString::fromLatin1(sign)},
                               {QStringLiteral("name"), QString::fromLatin1(name)},
                               {QStringLiteral("text"), QString::fromStdString(text)}});
  };
  add("users", "RULE_PLAYERS"_text, OptionText(choice["players"]));
  if (bet > 0)
    add(SignOfPrice, "RULE_BET"_text, shell::ToQuantityFormatString(bet));
  else if (access > 0)
    add(SignOfPrice, "SEAT_CHIPS"_text, MobileLocalization::Get("SEAT_CHIPS_LEAST"_text, access));
  add("cards", "RULE_MODE"_text, OptionText(choice["mode"]));
  add("flag-checkered", "RULE_GOAL"_text, OptionText(choice["points"]));
  const int rounds = std::atoi(choice["rounds"].c_str());
  add("flag-checkered", "OPTION_ROUNDS"_text,
      rounds > 0 ? MobileLocalization::Get("GOAL_ROUNDS"_text, rounds) : OptionText(choice["rounds"]));
  return rules;
}

bool TellPrice(const QVariantList& rules) {
  return std::ranges::any_of(
      rules, [](const QVariant& rule) { return rule.toMap()[QStringLiteral("sign")] == QLatin1String(SignOfPrice); });
}

}  // namespace tables
