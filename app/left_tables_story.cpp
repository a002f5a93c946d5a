// Who leaves a match finds their chips and what the lobby offers as the account is, at each table game with matches and
// also where another portal tells less.
#include "localportal/accounts/accounts.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "net/session_service.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "stage/peer.h"
#include "tables/record/game_record.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

constexpr uint64_t Varied[] = {0, 7};

struct LeftTables : portal::LobbyStory, testing::WithParamInterface<std::tuple<std::string, uint64_t>> {
  using Table = localportal::Table;

  // Into the lobby of a game whose offers are those of every day.
  void Come() {
    Offer({"1-lobby", "4-open-game"});
    stage.Portal().Switches().Vary(std::get<1>(GetParam()));
    stage.Portal().Get<localportal::Residents>().Wake();
    EnterLobbyOf(Game().Id);
  }
  // A match with residents, and with somebody else if asked for: it goes on when the player has left.
  Table& Play(int64_t leastBet, stage::Peer* other = nullptr) {
    const auto& presets = localportal::GameKind::Named(Game().Id)->Presets();
    const localportal::Preset* preset = nullptr;
    for (const auto& one : presets)
      if (one.Chosen.Bet >= leastBet &&
          (!preset || std::pair(one.Chosen.Bet, other ? -one.Seats : one.Seats) <
                          std::pair(preset->Chosen.Bet, other ? -preset->Seats : preset->Seats)))
        preset = &one;
    Accounts().Pay(Me(), preset->Chosen.Bet);
    auto& table = *Tables().Open("left", Game().Id, preset->Meta, {});
    if (other) {
      stage.RunUntil([&] { return !other->Id().empty(); });
      Accounts().Pay(std::stoll(other->Id()), preset->Chosen.Bet);
      const auto about = [&]<class Request>(Request request) {
        request.set_group_id(table.Id());
        request.set_player_id(other->Id());
        return request;
      };
      other->Watch<rpc::Grouping::Watch>(
          about(localportal::group::WatchRequest()), [](const auto&) {}, [](auto) {});
      other->Call<rpc::Grouping::Join>(about(localportal::group::JoinRequest()));
      stage.Run(1_s);
      other->Call<rpc::Grouping::Ready>(about(localportal::group::ReadyRequest()));
    }
    stage.Get<portal::ITableGames>().JoinTableDirectly(table.Id());
    stage.RunUntil([&] { return stage.IsOpen(Game().Scene) && table.At() == Table::Stage::Playing; }, 60_s);
    stage.Run(2_s);
    return table;
  }
  void GoHome() {
    stage.Click("BTN_Home");
    stage.Run(0.6_s);
    if (stage.IsOpen("QuestionScene")) stage.Click("BTN_Success");
  }

  const tables::GameRecord& Game() { return *tables::GameRecord::Find(std::get<0>(GetParam())); }
  localportal::Tables& Tables() { return stage.Portal().Get<localportal::Tables>(); }
  localportal::Accounts& Accounts() { return stage.Portal().Get<localportal::Accounts>(); }
  int64_t Me() { return std::stoll(stage.Get<net::SessionService>().UserId()); }
  int64_t Owned() { return Accounts().Find(Me())->Chips; }
};

}  // namespace

// The stake in a match that goes on without them is lost, though it is not yet won.
TEST_P(LeftTables, OfferAFreePlayToWhoLeavesTheirLastChipsThere) {
  Come();
  stage::Peer other(stage.Portal().Address(), "friend-0123456789abcdef0123456789abcdef", [] {});
  auto& table = Play(5000, &other);
  Accounts().Pay(Me(), -Owned());
  GoHome();
  ASSERT_TRUE(stage.RunUntil(
      [&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen(Game().Scene); }, 10_s));
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_PlayFree"); }, 5_s));
  stage.Shot("a free play");
  EXPECT_EQ(table.At(), Table::Stage::Playing) << "the others go on";
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, 0);
}

// The match is decided, and its last cards are still on their way when the player goes home.
TEST_P(LeftTables, TakeAPrizeAlongThatWasNotSeenYet) {
  Come();
  const auto me = std::to_string(Me());
  for (int match = 1; match <= 12; ++match) {
    Tables().Seeds = rules::Chance(uint64_t(match));
    auto& table = Play(500);
    const int64_t before = Owned();
    // All at once, so that the screen is far behind.
    auto whims = rules::Chance(uint64_t(match));
    const int number = table.Matches();
    while (table.At() == Table::Stage::Playing && table.Matches() == number) {
      const auto& turn = table.Played().InTurn();
      if (turn.Seats.empty()) {
        stage.Run(0.1_s);
        continue;
      }
      const std::string player = table.Played().Dealt().Seats.at(size_t(turn.Seats.front())).Player;
      localportal::Mind mind(whims.Next());
      mind.Skill = player == me ? 1 : 0;
      const auto move = table.Choose(player, mind);
      ASSERT_TRUE(move);
      ASSERT_FALSE(table.Do(player, table.Told(*move, player), {}).Refused());
    }
    const bool isWon = Owned() > before;
    if (isWon) stage.Run(0.2_s);
    GoHome();
    stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen(Game().Scene); }, 30_s);
    stage.Run(3_s);
    EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, Owned()) << "match " << match;
    if (isWon) return;
  }
  FAIL() << "never won";
}

static std::vector<std::string> GamesWithMatchesToLeave() {
  std::vector<std::string> games;
  for (const auto& game : tables::GameRecord::All())
    if (!game.Seatings.empty() && game.ClosesTables) games.push_back(game.Id);
  return games;
}
INSTANTIATE_TEST_SUITE_P(App, LeftTables,
                         testing::Combine(testing::ValuesIn(GamesWithMatchesToLeave()), testing::ValuesIn(Varied)),
                         [](const auto& game) {
                           return std::get<0>(game.param) + (std::get<1>(game.param) ? "Otherwise" : "");
                         });
