#include "core/storage/date_text.h"

#include <gtest/gtest.h>

TEST(DateText, ReadsWhatAnyVersionHasWritten) {
  const engine::Loop::Wall moment(std::chrono::seconds(1614877509));
  EXPECT_EQ(core::DateText(moment), "2021-03-04T17:05:09Z");
  for (const auto* text : {"2021-03-04T17:05:09Z", "2021-03-04T18:05:09+01:00", "2021-03-04 17:05:09",
                           "3/4/2021 5:05:09 PM", "04/03/2021 17:05:09", "04.03.2021 17:05:09"})
    EXPECT_EQ(core::ReadDate(text), moment) << text;
  EXPECT_FALSE(core::ReadDate("yesterday"));
  EXPECT_FALSE(core::ReadDate(""));
  EXPECT_FALSE(core::ReadDate("12/31/9999 11:59:59 PM"));
}
