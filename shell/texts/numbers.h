#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

namespace shell {

// A number with exactly the decimals that it carries: Units / 10^Scale. What is shown of an amount is cut and
// rounded from it, never from a binary fraction.
struct Decimal {
  template <std::integral Number>
  Decimal(Number number) : Units(number) {}
  Decimal(float number);
  Decimal(double number);

  __int128 Units = 0;
  int Scale = 0;
};

// A full amount in the player's language: 1.234.567, or 12,50 with two decimals. Halves are rounded away from zero.
std::string ToQuantityFormatString(Decimal number, int decimalDigits = 0);
// The same of an amount that came as text, with or without separators; 0 if it is none.
std::string ToQuantityFormatString(std::string_view text, int decimalDigits = 0);
// Decimals only where there are any: 12, but 12,50.
std::string ToQuantityFormatStringNonZero(Decimal number, int decimalDigits);

// A short amount, cut and never rounded up: 1,99K, 2,37M, 1B. From a thousand millions on, only devices set to the
// English of the United States count in billions; the others go on with M. Without separators it follows the
// device's language, not the player's.
std::string ToShortcutFormatString(Decimal number, int maxDecimalDigits = 2, bool addDigitSeparator = true);

// A score on a leaderboard: in full up to a million, then "2,5 millones".
std::string Beautifully(int64_t score);

}  // namespace shell
