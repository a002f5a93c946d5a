#include "slots/lobby/lobby_list.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace slots {
namespace {

std::vector<int> Ids(const std::vector<LobbyEntry>& entries) {
  std::vector<int> ids;
  for (const auto& [kind, game] : entries) ids.push_back(kind == LobbyEntry::Soon ? 0 : game.ID);
  return ids;
}

TEST(SlotsLobbyList, PutsMissionsFirstAndFillsItsPages) {
  GetLobby::Answer lobby;
  for (int id = 1; id <= 6; ++id) {
    auto& game = lobby.Games.emplace_back();
    game.ID = id;
    game.Type = id == 2 ? 3 : 1;
    game.AvailableForFSGifts = id % 2 == 0;
  }
  EXPECT_THAT(Ids(LobbyEntries(lobby, false)), ElementsAre(1, 3, 4, 5, 6, 0, 0, 0));
  EXPECT_THAT(Ids(LobbyEntries(lobby, true)), ElementsAre(4, 6, 0, 0));
  lobby.Games[3].GameId = 44;
  EXPECT_THAT(Ids(LobbyEntries(lobby, false, {44})), ElementsAre(1, 3, 0, 5, 6, 0, 0, 0));

  lobby.EventSets = {{.EventSetId = 9, .MinutesToExpire = 5, .EventItems = {{.Response = "3"}}},
                     {.EventSetId = 10, .MinutesToExpire = 0}};
  const auto entries = LobbyEntries(lobby, false);
  EXPECT_THAT(Ids(entries), ElementsAre(-1, 1, 4, 5, 6, 0, 0, 0));
  EXPECT_EQ(entries[0].Game.FeaturedTimer, 300);
}

}  // namespace
}  // namespace slots
