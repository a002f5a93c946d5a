#include "localportal/liveops/wheels.h"

#include <gtest/gtest.h>

#include <QtCore/QDateTime>

using Wheel = quillongames::api::liveops::ShowSuperDailyBonus;

TEST(Seasons, DressTheWheelOnTheirDays) {
  const struct {
    const char* Day;
    Wheel::Skin Dress;
    const char* Last = nullptr;
  } cases[] = {
      {"2026-01-06", Wheel::SKIN_NEWYEAR, "2026-01-06"},     {"2026-01-07", Wheel::SKIN_NORMAL},
      {"2026-02-14", Wheel::SKIN_VALENTINES, "2026-02-14"},  {"2026-03-17", Wheel::SKIN_SAINT_PATRICK, "2026-03-17"},
      {"2026-04-05", Wheel::SKIN_EASTER, "2026-04-06"},      {"2027-03-28", Wheel::SKIN_EASTER, "2027-03-29"},
      {"2026-06-15", Wheel::SKIN_ANNIVERSARY, "2026-06-21"}, {"2026-10-31", Wheel::SKIN_HALLOWEEN, "2026-10-31"},
      {"2026-11-27", Wheel::SKIN_BLACKFRIDAY, "2026-11-30"}, {"2030-11-29", Wheel::SKIN_BLACKFRIDAY, "2030-12-02"},
      {"2026-12-24", Wheel::SKIN_XMAS, "2026-12-27"},        {"2026-12-31", Wheel::SKIN_NEWYEAR, "2027-01-06"},
  };
  const auto noon = [](const char* day) {
    return QDate::fromString(QLatin1String(day), Qt::ISODate).startOfDay(Qt::UTC).toSecsSinceEpoch() + 12 * 3600;
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.Day);
    const auto season = localportal::SeasonAt(noon(one.Day));
    EXPECT_EQ(season.Dress, one.Dress);
    EXPECT_EQ(season.EndsAt, one.Last ? noon(one.Last) + 12 * 3600 : 0);
  }
}
