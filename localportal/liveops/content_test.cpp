#include "localportal/liveops/content.h"

#include "stage/stage.h"

namespace liveops_api = quillongames::api::liveops;

STORY(LiveOpsContent, KnowsTableGamesThatItDoesNotName) {
  auto& content = stage.Portal().Get<localportal::LiveOpsContent>();
  content.Set({});
  const auto* game = content.GameNamed("Rummy");
  ASSERT_TRUE(game);
  EXPECT_EQ(game->game_type(), liveops_api::GAME_TYPE_RUMMY);
  EXPECT_EQ(game->internal_id(), "rummy");
  EXPECT_FALSE(content.GameNamed("whist"));
}
