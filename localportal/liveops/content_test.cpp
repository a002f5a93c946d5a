#include "localportal/liveops/content.h"
#include "localportal/bingo/bank.h"
#include "localportal/blackjack/blackjack.h"

#include "localportal/leaderboards/leaderboards.h"
#include "localportal/people/residents.h"
#include "localportal/tables/hosts.h"
#include "localportal/tables/tables.h"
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

STORY(LiveOpsContent, RanksThePlayersOfEachTableGame) {
  auto& portal = stage.Portal();
  const auto player = portal.Get<localportal::Accounts>().Create("player", false);
  std::vector<std::string> ranked;
  for (const auto& record : portal.Get<localportal::LiveOpsContent>().For(player))
    for (const auto& entry : record.ops())
      for (const auto& operation : entry.value().operations())
        for (const auto& element : operation.show_lobby().main_lobby().bottom_bar().bottom_bar_element())
          for (const auto& game : element.operation().show_leaderboard().prefixes()) ranked.push_back(game);
  const auto& games = localportal::GameKind::All();
  ASSERT_EQ(int(ranked.size()), std::ranges::count_if(games, [](const auto& one) { return !one.second.IsMiniGame; }));
  for (const auto& game : ranked)
    EXPECT_FALSE(portal.Get<localportal::Leaderboards>().Top(game, {}, 1).empty()) << game;
}

STORY(LiveOpsContent, LetsNewcomersPlayBeforeItAsksAnythingOfThem) {
  auto& portal = stage.Portal();
  portal.Get<localportal::Residents>().Wake();
  const auto player = portal.Get<localportal::Accounts>().Create("player", false);
  const auto due = [&](const char* point) {
    int count = 0;
    const auto content = portal.Get<localportal::LiveOpsContent>().For(player, point);
    for (const auto& entry : content.ops()) count += entry.value().operations_size();
    return count;
  };
  const auto all = [&] {
    return std::vector<int>{due("OnLobby"), due("OnLogin"), due("AfterDailyBonus"), due("On_Bingo_PrizeWon_Bingo")};
  };
  EXPECT_EQ(all(), (std::vector{4, 1, 0, 0})) << "the lobby, two gifts, and when the wheel comes";
  const auto claim = [&](int64_t when) {
    portal.Get<localportal::Database>().Ask("INSERT INTO claims (account, bonus, claimed_at) VALUES (?, 'calendar', ?)",
                                            {player.Id, when});
  };
  claim(localportal::Database::Now());
  EXPECT_EQ(all(), (std::vector{4, 1, 0, 0})) << "still the first day";
  claim(localportal::Database::Now() - 24 * 3600);
  EXPECT_EQ(all(), (std::vector{5, 2, 1, 1}));
}

// Without chips one watches a video, and sits down with what it pays.
STORY(LiveOpsContent, PaysAStakeOnceAndOnlyToWhoeverWatched) {
  auto& portal = stage.Portal();
  auto& accounts = portal.Get<localportal::Accounts>();
  auto& bonuses = portal.Get<localportal::Bonuses>();
  const auto newcomer = accounts.Create("ana", false), eva = accounts.Create("eva", false);
  const auto offered = [&] {
    liveops_api::GiveEconomicResources grant;
    const auto content = portal.Get<localportal::LiveOpsContent>().For(*accounts.Find(newcomer.Id), "OnOpenGame");
    for (const auto& operation : content.ops(0).value().operations())
      if (operation.has_watch_video_to_play())
        operation.watch_video_to_play().callback_request().actions(0).UnpackTo(&grant);
    return grant;
  };
  EXPECT_EQ(offered().resource().amount(), 0) << "they can pay it";
  accounts.Pay(newcomer.Id, 100 - newcomer.Chips);
  auto& table = *portal.Get<localportal::Tables>().Open("cloth", "roulette", {}, {});
  ASSERT_FALSE(table.Join(*accounts.Find(newcomer.Id), 0, false).Refused());
  portal.Get<localportal::Database>().Run("INSERT INTO table_stakes VALUES (?, ?, ?)",
                                          {table.Id(), newcomer.Id, newcomer.Chips - 100});
  EXPECT_EQ(offered().resource().amount(), 0) << "what lies on the cloth can be taken back";
  table.Leave(newcomer.IdText());
  EXPECT_GT(offered().resource().amount(), 0);
  accounts.Pay(newcomer.Id, 5000);
  auto& blackjack = portal.Get<localportal::Blackjack>();
  blackjack.Seeds = rules::Chance(1);
  const auto hand = blackjack.Start(*accounts.Find(newcomer.Id), 5000).Given().table();
  ASSERT_FALSE(hand.paid());
  EXPECT_EQ(offered().resource().amount(), 0) << "the hand may still be won";
  blackjack.EndLeftBehind(*accounts.Find(newcomer.Id));
  accounts.Pay(newcomer.Id, 5000 - accounts.Find(newcomer.Id)->Chips);
  auto& bingo = portal.Get<localportal::BingoBank>();
  ASSERT_TRUE(bingo.Stake(newcomer.Id, "201-0", 5000));
  EXPECT_EQ(offered().resource().amount(), 0) << "the cards may still win";
  bingo.SetAside("201-0", {}, [] {});
  accounts.Pay(newcomer.Id, 100 - accounts.Find(newcomer.Id)->Chips);
  const auto ana = *accounts.Find(newcomer.Id);
  const auto grant = offered();
  ASSERT_GT(grant.resource().amount(), 0);
  auto dearer = grant;
  dearer.mutable_resource()->set_amount(grant.resource().amount() + 1);
  EXPECT_TRUE(bonuses.Claim(eva, grant)) << "it was signed for somebody else";
  EXPECT_TRUE(bonuses.Claim(ana, dearer));
  EXPECT_FALSE(bonuses.Claim(ana, grant));
  EXPECT_TRUE(bonuses.Claim(ana, grant)) << "once more";
  EXPECT_EQ(accounts.WithId(std::to_string(ana.Id))->Chips, ana.Chips + grant.resource().amount());
  EXPECT_EQ(accounts.WithId(std::to_string(eva.Id))->Chips, eva.Chips);
  EXPECT_EQ(offered().resource().amount(), 0);
  accounts.Pay(ana.Id, -5000);
  EXPECT_FALSE(bonuses.Claim(ana, offered())) << "the next video is another one";
}

// There the chips stay the player's, who could get up with them and watch the next video.
STORY(LiveOpsContent, PaysNoMoreForAVideoThanTheCheapestSeatAtPoker) {
  auto& portal = stage.Portal();
  auto player = portal.Get<localportal::Accounts>().Create("player", false);
  player.Chips = 0;
  const auto& presets = localportal::GameKind::Named("poker")->Presets();
  const int64_t least = std::ranges::min_element(presets, {}, &localportal::Preset::Access)->Access;
  const auto content = portal.Get<localportal::LiveOpsContent>().For(player, "OnOpenGame");
  int offers = 0;
  for (const auto& operation : content.ops(0).value().operations()) {
    const auto& video = operation.watch_video_to_play();
    if (video.game_type() != liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM) continue;
    ++offers;
    liveops_api::GiveEconomicResources grant;
    ASSERT_TRUE(video.callback_request().actions(0).UnpackTo(&grant));
    EXPECT_EQ(video.economic_resource().amount(), least);
    EXPECT_EQ(grant.resource().amount(), least);
  }
  EXPECT_EQ(offers, 1);
}

// A second device may still show what the first has collected.
STORY(LiveOpsContent, PaysNoPrizeAgainTheNextDay) {
  auto& portal = stage.Portal();
  auto& bonuses = portal.Get<localportal::Bonuses>();
  const auto player = portal.Get<localportal::Accounts>().Create("player", false);
  const auto tomorrow = [&] { stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::hours(24)); };
  for (const char* bonus : {"wheel", "calendar", "videos"}) {
    SCOPED_TRACE(bonus);
    localportal::Bonuses::Grant grant;
    grant.mutable_resource()->set_type("chips");
    grant.mutable_resource()->set_amount(15000);
    bonuses.Sign(grant, player.Id, bonus);
    tomorrow();
    EXPECT_FALSE(bonuses.Claim(player, grant)) << "the app was open at midnight";
    EXPECT_TRUE(bonuses.Claim(player, grant));
    tomorrow();
    EXPECT_TRUE(bonuses.Claim(player, grant));
  }
}

STORY(LiveOpsContent, PaysNothingAgainWhoseClockIsSetBack) {
  auto& portal = stage.Portal();
  auto& bonuses = portal.Get<localportal::Bonuses>();
  const auto player = portal.Get<localportal::Accounts>().Create("player", false);
  const auto midnight = engine::Loop::Wall(std::chrono::seconds(localportal::Bonuses::Midnight()));
  const auto isPaid = [&](const char* bonus) {
    localportal::Bonuses::Grant grant;
    grant.mutable_resource()->set_type("chips");
    grant.mutable_resource()->set_amount(500);
    bonuses.Sign(grant, player.Id, bonus);
    return !bonuses.Claim(player, grant);
  };
  for (const auto& [bonus, isPaidAgain] : {std::pair("wheel", false), {"calendar", false}, {"hourly", true}}) {
    stage.Loop().SetUtc(midnight + std::chrono::hours(12));
    EXPECT_TRUE(isPaid(bonus));
    stage.Loop().SetUtc(midnight + std::chrono::hours(11));
    EXPECT_EQ(isPaid(bonus), isPaidAgain) << bonus;
  }
  EXPECT_TRUE(isPaid("welcome-gift"));
  stage.Loop().SetUtc(midnight - std::chrono::hours(48));
  EXPECT_FALSE(isPaid("welcome-gift"));
}
