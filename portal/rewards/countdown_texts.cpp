#include "portal/rewards/countdown_texts.h"

#include <algorithm>

#include "shell/texts/mobile_localization.h"

namespace portal {

using shell::MobileLocalization;

namespace {

constexpr int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

}  // namespace

std::string TwoDigits(int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

void Replace(std::string& text, std::string_view place, const std::string& value) {
  for (size_t at = 0; (at = text.find(place, at)) != text.npos; at += value.size())
    text.replace(at, place.size(), value);
}

std::string InTwoUnits(int64_t seconds) {
  const auto days = std::to_string(seconds / Day) + MobileLocalization::Get("MINI_DAY");
  const auto hours = std::to_string(seconds % Day / Hour) + MobileLocalization::Get("MINI_HOUR");
  const auto minutes = std::to_string(seconds % Hour / Minute) + MobileLocalization::Get("MINI_MINUTE");
  const auto rest = std::to_string(seconds % Minute) + MobileLocalization::Get("MINI_SECOND");
  if (seconds >= Day) return days + " " + hours;
  if (seconds >= Hour) return hours + " " + minutes;
  if (seconds >= Minute) return minutes + " " + rest;
  return seconds > 0 ? rest : std::string();
}

std::string IntoTemplate(std::string text, int64_t seconds) {
  seconds = std::max<int64_t>(0, seconds);
  const bool hasHours = seconds >= Hour;
  const int64_t minutes = seconds % Hour / Minute;
  Replace(text, "{00}h", hasHours ? TwoDigits(seconds / Hour) + "h " : TwoDigits(minutes) + "m ");
  Replace(text, "{00}m", hasHours ? TwoDigits(minutes) + "m" : TwoDigits(seconds % Minute) + "s");
  return text;
}

std::string InFull(int64_t seconds) {
  if (seconds <= 0) return {};
  return (seconds >= Day ? TwoDigits(seconds / Day) + "d. " : std::string()) + TwoDigits(seconds % Day / Hour) +
         "h:" + TwoDigits(seconds % Hour / Minute) + "m:" + TwoDigits(seconds % Minute) + "s";
}

}  // namespace portal
