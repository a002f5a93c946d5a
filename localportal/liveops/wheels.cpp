#include "localportal/liveops/wheels.h"

#include <QtCore/QDateTime>
#include <algorithm>
#include <vector>

namespace localportal {

using quillongames::api::liveops::ShowSuperDailyBonus;

int SliceOf(const quillongames::api::liveops::ShowRoulette& wheel, int64_t turn, int64_t player, int kind) {
  std::vector<double> chances;
  for (const auto& value : wheel.values())
    chances.push_back(1.0 / double(std::max<int64_t>(1, value.economic_resource().amount())));
  std::vector<int64_t> from = {turn, player};
  if (kind) from.push_back(kind);
  std::seed_seq seed(from.begin(), from.end());
  std::mt19937 dice(seed);
  return std::discrete_distribution<int>(chances.begin(), chances.end())(dice);
}

namespace {

// The first Sunday after the first full moon of spring, by the Gregorian reckoning.
QDate EasterOf(int year) {
  const int moon = year % 19, century = year / 100, rest = year % 100;
  const int epact = (19 * moon + century - century / 4 - (century - (century + 8) / 25 + 1) / 3 + 15) % 30;
  const int weekday = (32 + 2 * (century % 4) + 2 * (rest / 4) - epact - rest % 4) % 7;
  const int shift = (moon + 11 * epact + 22 * weekday) / 451;
  const int day = epact + weekday - 7 * shift + 114;
  return {year, day / 31, day % 31 + 1};
}

// The day after the fourth Thursday of November.
QDate BlackFridayOf(int year) {
  const QDate first(year, 11, 1);
  return first.addDays((Qt::Thursday - first.dayOfWeek() + 7) % 7 + 3 * 7 + 1);
}

}  // namespace

Season SeasonAt(int64_t seconds) {
  const QDate today = QDateTime::fromSecsSinceEpoch(seconds, Qt::UTC).date();
  const int year = today.year();
  const QDate easter = EasterOf(year), friday = BlackFridayOf(year);
  const struct {
    Season::Skin Dress;
    QDate First, Last;
  } seasons[] = {
      {ShowSuperDailyBonus::SKIN_NEWYEAR, {year, 1, 1}, {year, 1, 6}},
      {ShowSuperDailyBonus::SKIN_VALENTINES, {year, 2, 8}, {year, 2, 14}},
      {ShowSuperDailyBonus::SKIN_SAINT_PATRICK, {year, 3, 14}, {year, 3, 17}},
      {ShowSuperDailyBonus::SKIN_EASTER, easter.addDays(-7), easter.addDays(1)},
      {ShowSuperDailyBonus::SKIN_ANNIVERSARY, {year, 6, 15}, {year, 6, 21}},
      {ShowSuperDailyBonus::SKIN_HALLOWEEN, {year, 10, 25}, {year, 10, 31}},
      {ShowSuperDailyBonus::SKIN_BLACKFRIDAY, friday, friday.addDays(3)},
      {ShowSuperDailyBonus::SKIN_XMAS, {year, 12, 15}, {year, 12, 27}},
      {ShowSuperDailyBonus::SKIN_NEWYEAR, {year, 12, 28}, {year + 1, 1, 6}},
  };
  for (const auto& season : seasons)
    if (season.First <= today && today <= season.Last)
      return {season.Dress, season.Last.addDays(1).startOfDay(Qt::UTC).toSecsSinceEpoch()};
  return {};
}

}  // namespace localportal
