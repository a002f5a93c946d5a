// Tables at which one player sits alone: joker poker and the small games of the top bar.
#include <gtest/gtest.h>

#include <filesystem>

#include "localportal/tables/tables.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "quillongames/api/game/jokerpoker/jokerpoker.rpc.h"
#include "quillongames/api/game/minislot/minislot.rpc.h"
#include "stage/peer.h"
#include "stage/town.h"

namespace localportal {
namespace {

namespace joker = quillongames::api::jokerpoker;
namespace spins = quillongames::api::minislot;

struct OwnTable : testing::Test {
  OwnTable() : m_folder(std::filesystem::temp_directory_path() / ("own-table-" + std::to_string(getpid()))) {
    m_town.Restart(m_folder);
    bool isThere = false;
    m_player = std::make_unique<stage::Peer>(m_town.Portal().Address(), m_town.NewDevice(), [&] { isThere = true; });
    m_town.Until([&] { return isThere; });
  }
  ~OwnTable() override {
    m_player.reset();
    m_town.Restart();
    std::filesystem::remove_all(m_folder);
  }
  void SitDown(const std::string& game) {
    Tables().Open("mine", game, {}, {});
    Watch();
    ASSERT_FALSE(Table()->Join(*m_town.Portal().Get<Accounts>().WithId(m_player->Id()), 0, false).Refused());
  }
  void Watch() {
    m_player->Watch<rpc::Grouping::Watch>(
        About<group::WatchRequest>(), [](const auto&) {}, [](auto) {});
    m_town.Settle();
  }
  template <class Request>
  Request About() {
    Request request;
    request.set_group_id("mine");
    request.set_player_id(m_player->Id());
    return request;
  }
  localportal::Tables& Tables() { return m_town.Portal().Get<localportal::Tables>(); }
  localportal::Table* Table() { return Tables().Find("mine"); }
  int64_t Chips() { return m_town.Portal().Get<Accounts>().WithId(m_player->Id())->Chips; }
  template <class Snapshot>
  Snapshot Seen() {
    Snapshot seen;
    Table()->Snapshot(m_player->Id()).UnpackTo(&seen);
    return seen;
  }

  const std::filesystem::path m_folder;
  stage::Town m_town;
  std::unique_ptr<stage::Peer> m_player;
};

}  // namespace

// A spin is a whole match: its repetition comes when the next one runs.
TEST_F(OwnTable, ASpinWhoseAnswerGotLostCountsOnce) {
  SitDown("minislot");
  const int64_t before = Chips();
  auto request = About<spins::SpinRequest>();
  request.set_bet(300);
  std::optional<int64_t> prize;
  m_town.Portal().Switches().LoseAnswer(rpc::Minislot::Spin::Path);
  m_player->Call<rpc::Minislot::Spin>(request, [&](const auto& answer) { prize = int64_t(answer.Data.prize()); });
  m_town.Settle();
  const int64_t after = Chips();
  m_town.Restart(m_folder);
  m_town.Until([&] { return prize.has_value(); });
  EXPECT_EQ(Chips(), after);
  EXPECT_EQ(after, before - 300 + *prize);
}

TEST_F(OwnTable, TakesOnlyStakesThatItOffers) {
  SitDown("jokerpoker");
  const int64_t before = Chips();
  for (const auto& [bet, hands] : {std::pair(100, 0), {100, 11}, {101, 10}, {70, 10}, {0, 1}}) {
    auto request = About<joker::PlayRequest>();
    request.set_bet(uint64_t(bet));
    request.set_number_of_hands(uint32_t(hands));
    std::optional<engine::Status> answered;
    m_player->Call<rpc::JokerPoker::Play>(request, [&](const auto& answer) { answered = answer.Code; });
    m_town.Until([&] { return answered.has_value(); });
    EXPECT_EQ(*answered, engine::Status::InvalidArgument) << bet << " for " << hands;
  }
  EXPECT_EQ(Chips(), before);
}

// Whoever goes away over a dealt hand finds it again; after an hour the portal has played it for them.
TEST_F(OwnTable, ADealtHandWaitsAnHour) {
  SitDown("jokerpoker");
  const int64_t before = Chips();
  auto request = About<joker::PlayRequest>();
  request.set_bet(1'000);
  request.set_number_of_hands(10);
  m_player->Call<rpc::JokerPoker::Play>(request);
  m_town.Settle();
  const auto dealt = Seen<joker::MatchSnapshot>();
  ASSERT_EQ(dealt.last_action(), joker::PLAYER_ACTION_PLAY);
  m_player->Cut();
  m_town.Run(3'000);
  EXPECT_EQ(Seen<joker::MatchSnapshot>().primary_hand().ShortDebugString(), dealt.primary_hand().ShortDebugString());
  const auto isOver = [&] { return Seen<joker::MatchSnapshot>().last_action() == joker::PLAYER_ACTION_END_PLAY; };
  m_town.Until(isOver, 620);
  const auto over = Seen<joker::MatchSnapshot>();
  EXPECT_EQ(over.secondary_hands_size(), 9);
  EXPECT_EQ(Chips(), before - 1'000 + int64_t(over.total_won()));
  for (int card = 0; card < 5; ++card)
    if (dealt.primary_hand().cards(card).is_held())
      EXPECT_EQ(over.secondary_hands(4).cards(card).rank(), dealt.primary_hand().cards(card).rank());
}

}  // namespace localportal
