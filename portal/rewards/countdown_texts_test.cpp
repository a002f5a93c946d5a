#include "portal/rewards/countdown_texts.h"

#include "stage/stage.h"

using namespace portal;

namespace {

struct CountdownTexts : stage::Story {};

}  // namespace

TEST_F(CountdownTexts, TellWhatIsLeft) {
  struct Case {
    int64_t Seconds;
    const char *InTwoUnits, *IntoTemplate, *InFull;
  };
  const Case cases[] = {{93'900, "1d 2h", "in 26h 05m", "01d. 02h:05m:00s"},
                        {3725, "1h 2m", "in 01h 02m", "01h:02m:05s"},
                        {3600, "1h 0m", "in 01h 00m", "01h:00m:00s"},
                        {309, "5m 9s", "in 05m 09s", "00h:05m:09s"},
                        {59, "59s", "in 00m 59s", "00h:00m:59s"},
                        {0, "", "in 00m 00s", ""},
                        {-5, "", "in 00m 00s", ""}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.Seconds);
    EXPECT_EQ(InTwoUnits(one.Seconds), one.InTwoUnits);
    EXPECT_EQ(IntoTemplate("in {00}h{00}m", one.Seconds), one.IntoTemplate);
    EXPECT_EQ(InFull(one.Seconds), one.InFull);
  }
}
