#include "tables/service/watched_table.h"

#include "localportal/tables/tables.h"
#include "stage/sign_in.h"

using namespace stage::literals;

// Its line comes back by itself, after the player has gone on elsewhere.
STORY(WatchedTable, StaysWithTheDeviceThatOpenedItLast) {
  const auto me = stage::SignIn(stage).UserId;
  auto& table = *stage.Portal().Get<localportal::Tables>().Open("t", "rummy", {}, {});
  tables::WatchedTable phone({}), tablet({});
  phone.Watch("t", me);
  stage.Run(0.5_s);
  table.CutLineOf(me);
  stage.Run(0.1_s);
  tablet.Watch("t", me);
  stage.Run(5_s);
  EXPECT_TRUE(phone.IsOpenElsewhere());
  EXPECT_TRUE(tablet.IsWatching());

  table.CutLineOf(me);
  stage.Run(5_s);
  EXPECT_TRUE(tablet.IsWatching()) << "the newest may come back";

  phone.Watch("t", me);  // the player has opened it there again
  stage.Run(0.5_s);
  EXPECT_TRUE(phone.IsWatching());
  EXPECT_TRUE(tablet.IsOpenElsewhere());
}
