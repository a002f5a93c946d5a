#include "shell/texts/numbers.h"

#include <QtCore/QLocale>
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

#include "engine/device.h"
#include "shell/texts/mobile_localization.h"

namespace shell {
namespace {

constexpr int MostDigits = 28;

__int128 TenTo(int power) {
  __int128 result = 1;
  while (power-- > 0) result *= 10;
  return result;
}

// The nearest decimal with so many digits, which is what a person would call the number.
Decimal Nearest(double number, int digits) {
  Decimal result(0);
  if (!std::isfinite(number) || number == 0) return result;
  char text[40];
  std::snprintf(text, sizeof text, "%.*e", digits - 1, std::abs(number));
  const std::string_view written(text);
  const size_t mark = written.find('e');
  for (const char letter : written.substr(0, mark))
    if (letter >= '0' && letter <= '9') result.Units = result.Units * 10 + (letter - '0');
  result.Scale = digits - 1 - std::atoi(text + mark + 1);
  while (result.Scale > 0 && result.Units % 10 == 0) {
    result.Units /= 10;
    --result.Scale;
  }
  if (result.Scale > MostDigits) return Decimal(0);
  result.Units *= TenTo(std::min(-std::min(result.Scale, 0), MostDigits - digits));
  result.Scale = std::max(result.Scale, 0);
  if (number < 0) result.Units = -result.Units;
  return result;
}

std::string Digits(__int128 number) {
  std::string digits;
  do digits.insert(digits.begin(), char('0' + int(number % 10)));
  while (number /= 10);
  return digits;
}

// Away from zero from the half on.
__int128 RoundedTo(const Decimal& number, int decimals) {
  const __int128 size = number.Units < 0 ? -number.Units : number.Units;
  if (number.Scale <= decimals) return size * TenTo(decimals - number.Scale);
  const __int128 step = TenTo(number.Scale - decimals);
  return (size + step / 2) / step;
}

// QLocale groups Spanish numbers in its own way, so only its marks are used.
std::string Written(const Decimal& number, int decimals, const QLocale& locale, bool isGrouped) {
  const __int128 size = RoundedTo(number, decimals);
  std::string text = Digits(size / TenTo(decimals));
  if (isGrouped)
    for (size_t at = text.size(); at > 3;) text.insert(at -= 3, locale.groupSeparator().toStdString());
  if (decimals > 0) {
    const std::string part = Digits(size % TenTo(decimals));
    text += locale.decimalPoint().toStdString() + std::string(size_t(decimals) - part.size(), '0') + part;
  }
  return number.Units < 0 && size != 0 ? locale.negativeSign().toStdString() + text : text;
}

QLocale PlayersLocale() { return engine::App::Current().Get<MobileLocalization>().Locale(); }

std::string DevicesLocale() {
  const auto& facts = engine::App::Current().Get<engine::Device>().Facts();
  return facts.Language + "_" + facts.Region;
}

}  // namespace

Decimal::Decimal(float number) : Decimal(Nearest(double(number), 7)) {}
Decimal::Decimal(double number) : Decimal(Nearest(number, 15)) {}

std::string ToQuantityFormatString(Decimal number, int decimalDigits) {
  return Written(number, decimalDigits, PlayersLocale(), true);
}

std::string ToQuantityFormatString(std::string_view text, int decimalDigits) {
  std::string digits;
  for (const QChar letter : QString::fromUtf8(text.data(), qsizetype(text.size())))
    if (letter != u',' && letter != u'.' && !letter.isSpace()) digits += letter.toLatin1();
  const size_t sign = digits.starts_with('+') ? 1 : 0;
  int64_t number = 0;
  const char* end = digits.data() + digits.size();
  const auto [read, error] = std::from_chars(digits.data() + sign, end, number);
  return ToQuantityFormatString(Decimal(error == std::errc() && read == end ? number : 0), decimalDigits);
}

std::string ToQuantityFormatStringNonZero(Decimal number, int decimalDigits) {
  return ToQuantityFormatString(number, number.Units % TenTo(number.Scale) == 0 ? 0 : decimalDigits);
}

std::string ToShortcutFormatString(Decimal number, int maxDecimalDigits, bool addDigitSeparator) {
  constexpr int64_t Thousand = 1000, Million = Thousand * Thousand, Billion = Thousand * Million;
  constexpr int64_t Trillion = Thousand * Billion;
  const auto whole = number.Units / TenTo(number.Scale);
  const std::string device = DevicesLocale();

  int zeros = 0;
  const char* suffix = "";
  if (whole >= Trillion && device != "en_US") {
    zeros = 12;
    suffix = "B";
  } else if (whole >= Billion && device == "en_US") {
    zeros = 9;
    suffix = "B";
  } else if (whole >= Million) {
    zeros = 6;
    suffix = "M";
  } else if (whole >= Thousand) {
    zeros = 3;
    suffix = "K";
  }
  if (zeros > 0) {
    number.Scale += zeros;
    if (number.Scale > maxDecimalDigits) {
      number.Units /= TenTo(number.Scale - maxDecimalDigits);
      number.Scale = maxDecimalDigits;
    }
    while (number.Scale > 0 && number.Units % 10 == 0) {
      number.Units /= 10;
      --number.Scale;
    }
  }
  if (!addDigitSeparator) return Written(number, number.Scale, QLocale(QString::fromStdString(device)), false) + suffix;
  return Written(number, std::min(maxDecimalDigits, number.Scale), PlayersLocale(), true) + suffix;
}

std::string Beautifully(int64_t score) {
  constexpr int64_t Million = 1'000'000, Billion = 1'000'000'000;
  if (score < Million) return ToQuantityFormatString(score);
  const bool isBillions = score >= Billion;
  Decimal number(score);
  number.Scale = isBillions ? 9 : 6;
  const bool isOne = score == (isBillions ? Billion : Million);
  const char* const units[2][2] = {{"MINI_MILLIONS"_text, "MINI_MILLION"_text},
                                   {"MINI_BILLIONS"_text, "MINI_BILLION"_text}};
  return ToQuantityFormatString(number, 1) + " " + MobileLocalization::Get(units[isBillions][isOne]);
}

}  // namespace shell
