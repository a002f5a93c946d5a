// The tables as a client meets them on the wire.
#include <gmock/gmock.h>

#include "chat/api/channel/v1/channel.rpc.h"
#include "localportal/social/channels.h"
#include "localportal/social/friendships.h"
#include "localportal/social/presence.h"
#include "localportal/tables/tables_on_stage.h"
#include "quillongames/api/game/group/chat/chat_g.rpc.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "quillongames/api/game/lobby.rpc.h"
#include "quillongames/api/game/poker/poker.pb.h"
#include "quillongames/api/game/rooms/rooms.rpc.h"
#include "quillongames/api/game/roulette/roulette.pb.h"
#include "stage/highest_card.h"

namespace localportal {
namespace {

namespace rooms = quillongames::api::game::rooms;
namespace chat = quillongames::api::game::group::chat;
namespace channel = ::chat::api::channel::v1;
namespace poker = quillongames::api::game::poker;
namespace roulette = quillongames::api::game::roulette;
using engine::Status;
using quillongames::api::game::ListGroupsRequest;
using quillongames::api::game::ListGroupsResponse;

const rules::Offer& WheelOffer() {
  static const rules::Offer offer{{{"players", {"4"}}}, {}, {}};
  return offer;
}

// Rounds by the clock, with people who come and go: whoever throws a card in time pays 10 chips and gets 20 back.
class Wheel : public GameOf<Wheel, stage::rummy::Match, stage::rummy::Options> {
 public:
  using Moves = Calls<rpc::Rummy::Discard>;
  using Charged = stage::rummy::BalanceUpdatedEvent;
  using Paid = stage::rummy::BalanceUpdatedEvent;
  static TableFor<stage::rummy::Options> Means(const rules::Choice&) { return {4, {}}; }

  bool IsOpen() const override { return true; }
  bool NeedsPresence() const override { return true; }
  bool MayBegin(const std::vector<bool>&) const override { return !TakenSeats().empty(); }
  Answer<stage::rummy::DiscardResponse> Do(int seat, const stage::rummy::DiscardRequest&, Effects& effects) {
    if (m_isTurning) return Refusal{Status::FailedPrecondition, "too late"};
    Pay(seat, -10, effects);
    m_bets.insert(PlayerAt(seat));
    return stage::rummy::DiscardResponse();
  }
  void Go(Effects& effects) override {
    if (m_isTurning) return End();
    m_isTurning = true;
    for (const int seat : TakenSeats())
      if (m_bets.contains(PlayerAt(seat))) Pay(seat, 20, effects);
    Pause(7);
  }
  stage::rummy::Match Seen(int, const Moment& moment) const {
    stage::rummy::Match match;
    match.set_return_count(uint32_t(m_bets.size()));
    match.set_started(moment.Left > 0);
    return match;
  }
  stage::rummy::MatchDescriptor Descriptor() const { return {}; }
  static Any Think(const stage::rummy::Match&, int, Mind&) { return {}; }

 private:
  void Gather() override {}
  void Start(Effects&) override { Allow(TakenSeats(), 20); }

  std::set<std::string> m_bets;
  bool m_isTurning = false;
};
const Hosts<Wheel> wheel("wheel", WheelOffer());

TEST_F(TablesTest, FindsCompanyAtOnce) {
  Wake();
  Guest newcomer(m_town);
  const auto found =
      newcomer.Call<rpc::Lobby::ListGroups>(Search({{"game_metakey_players", "4"}, {"game_metakey_bet", "BET_LOW"}}));
  ASSERT_EQ(found.Data.groups_size(), 1);
  const auto& table = found.Data.groups(0);
  EXPECT_EQ(table.meta().at("game_metakey_selected_bet"), "100");
  EXPECT_EQ(table.members_size(), 3);
  EXPECT_EQ(table.players_size(), 3);
  EXPECT_FALSE(table.members(0).player().avatar_url().empty());

  ASSERT_TRUE(newcomer.SitDown(table.id()).Ok);
  newcomer.Ready(table.id());
  m_town.Until([&] { return !newcomer.All<stage::rummy::MatchStartedEvent>().empty(); }, 10);
}

TEST_F(TablesTest, SendsResidentsToWhoeverMakesAPublicTable) {
  Wake();
  Guest maker(m_town), friendOfTheirs(m_town);
  const auto open = Make(maker, "highest:4-100"), closed = Make(friendOfTheirs, "highest:4-100", true);
  maker.SitDown(open);
  friendOfTheirs.SitDown(closed);
  m_town.Until([&] { return All().Find(open)->FreeSeats() == 0; }, 10);
  m_town.Until([&] { return !maker.All<chat::Message>().empty(); }, 10);  // they are greeted
  EXPECT_EQ(All().Find(closed)->FreeSeats(), 3);

  group::ChangeOptionsRequest request = friendOfTheirs.About<group::ChangeOptionsRequest>(closed);
  request.add_options()->set_private_(false);
  EXPECT_FALSE(friendOfTheirs.Call<rpc::Grouping::ChangeOptions>(request).Data.options().private_());
  const auto changed = friendOfTheirs.All<group::OptionsChangedEvent>();
  ASSERT_EQ(changed.size(), 1u);
  EXPECT_TRUE(changed[0].before().private_());
  m_town.Until([&] { return All().Find(closed)->FreeSeats() == 0; }, 10);
}

TEST_F(TablesTest, WhatWasSaidInPrivateIsForgottenBeforeStrangersCome) {
  Guest host(m_town), stranger(m_town);
  const auto table = Make(host, "highest:4-100", true);
  host.SitDown(table);
  const auto read = [&] {
    return m_town.Portal().Get<Channels>().HistoryFor(std::atoll(stranger.Id().c_str()), "highest:" + table).size();
  };
  All().Find(table)->Say(host.Id(), "Between the two of us…");
  ASSERT_EQ(read(), 1u);
  auto request = host.About<group::ChangeOptionsRequest>(table);
  request.add_options()->set_private_(false);
  host.Call<rpc::Grouping::ChangeOptions>(request);
  EXPECT_EQ(read(), 0u);
  All().Find(table)->Say(host.Id(), "Welcome!");
  EXPECT_EQ(read(), 1u);
}

// Company comes within seconds, and would take it.
TEST_F(TablesTest, ASeatWaitsForAFriendUntilTheyAnswer) {
  Wake();
  Guest host(m_town), pal(m_town), other(m_town), stranger(m_town);
  const int64_t hostId = std::atoll(host.Id().c_str()), palId = std::atoll(pal.Id().c_str());
  auto& friendships = m_town.Portal().Get<Friendships>();
  for (const int64_t id : {palId, int64_t(std::atoll(other.Id().c_str()))}) {
    friendships.Ask(hostId, id);
    friendships.Accept(id, hostId);
  }
  enum class Answer { Yes, No, None, YesOfAnother };
  for (const auto answer : {Answer::Yes, Answer::No, Answer::None, Answer::YesOfAnother})
    for (const bool isToSeat : {true, false}) {
      const auto id = Make(host, "highest:4-100");
      host.SitDown(id);
      Presence::Invitation invitation;
      invitation.set_group_id(id);
      if (isToSeat) (*invitation.mutable_meta())["GroupPosition"] = "1";
      const auto invited = m_town.Portal().Get<Presence>().Invite(hostId, palId, invitation).Given();
      m_town.Run(30);
      auto& table = *All().Find(id);
      EXPECT_EQ(table.FreeSeats(), 1);
      EXPECT_EQ(stranger.SitDown(id).Code, Status::ResourceExhausted);
      if (answer == Answer::Yes) EXPECT_TRUE(pal.SitDown(id, isToSeat ? 1 : -1).Ok);
      if (answer == Answer::No) m_town.Portal().Get<Presence>().Decline(palId, invited);
      if (answer == Answer::YesOfAnother) EXPECT_TRUE(other.SitDown(id).Ok) << "they see it free, and leave a table";
      m_town.Run(answer == Answer::None ? 35 : 5);
      EXPECT_EQ(table.FreeSeats(), 0);
      for (auto* guest : {&host, &pal, &other})
        guest->Call<rpc::Grouping::Leave>(guest->About<group::LeaveRequest>(id));
    }
}

// Who has just said goodbye looks odd in the next match.
TEST_F(TablesTest, AsksNobodyBackWhoHasJustLeft) {
  Wake();
  Guest player(m_town);
  auto& residents = m_town.Portal().Get<Residents>();
  const auto goer = residents.All().front();
  for (const auto& one : residents.All())
    if (one.Id != goer.Id) residents.Go(one.Id, {.Game = "rummy", .Table = "elsewhere", .Room = {}});
  const auto table = Make(player, "highest:4-100");
  player.SitDown(table);
  const auto isThere = [&] { return All().Find(table)->SeatOf(goer.IdText()) >= 0; };
  m_town.Until(isThere, 10);
  All().Find(table)->Leave(goer.IdText());
  m_town.Run(60);
  EXPECT_FALSE(isThere());
  m_town.Until(isThere, 120);
}

TEST_F(TablesTest, GivesNobodyASecondSeatWhereNothingIsAtStake) {
  Guest player(m_town), other(m_town);
  const auto at = [&](const std::string& table) {
    const auto* found = All().Find(table);
    return found && found->SeatOf(player.Id()) >= 0;
  };
  const auto make = [&](const char* game) { return Make(player, GameKind::Named(game)->Presets().front().Id); };
  const auto match = Seated(player, other), own = make("jokerpoker"), wheel = make("wheel");
  for (const auto& table : {own, wheel}) player.SitDown(table);
  EXPECT_TRUE(at(wheel));
  const auto spin = make("roulette");
  player.SitDown(spin);
  EXPECT_FALSE(at(wheel));
  roulette::BetRequest bet;
  bet.set_bet_amount(100);
  bet.add_bet()->mutable_straight_up()->set_number(17);
  ASSERT_FALSE(All().Find(spin)->Do(player.Id(), Packed(bet), {}).Refused());
  const auto last = make("poker");
  player.SitDown(last);
  for (const auto& kept : {match, own, spin, last}) EXPECT_TRUE(at(kept)) << kept;
}

TEST_F(TablesTest, KeepsOneEmptyTableForEachMaker) {
  Guest maker(m_town), other(m_town);
  const auto played = Make(maker, "highest:2-100"), foreign = Make(other, "highest:2-100");
  maker.SitDown(played);
  const auto own = Make(maker, GameKind::Named("jokerpoker")->Presets().front().Id);
  std::string last;
  for (int i = 0; i < 5; ++i) last = Make(maker, "highest:2-100");
  std::set<std::string> left;
  for (const auto* table : All().All()) left.insert(table->Id());
  EXPECT_EQ(left, (std::set{played, foreign, own, last}));
}

TEST_F(TablesTest, SeatsPeople) {
  Guest first(m_town), second(m_town), third(m_town);
  const auto table = Make(first, "highest:2-100");
  EXPECT_EQ(first.SitDown(table, 1).Data.group().members(0).position(), 1u);
  EXPECT_EQ(first.SitDown(table).Data.group().members(0).position(), 1u) << "a second call gives the same seat";
  EXPECT_THAT(second.SitDown(table, 1).Error, testing::HasSubstr("code(311)"));
  EXPECT_TRUE(second.SitDown(table).Ok);
  EXPECT_THAT(third.SitDown(table).Error, testing::HasSubstr("code(400105)"));

  auto foreign = third.About<group::LeaveRequest>(table);
  foreign.set_player_id(first.Id());
  EXPECT_EQ(third.Call<rpc::Grouping::Leave>(foreign).Code, Status::PermissionDenied);

  const auto rich = Make(third, "highest:2-500000");
  EXPECT_THAT(third.SitDown(rich).Error, testing::HasSubstr("code(400115)"));
}

TEST_F(TablesTest, EndsATableThatAllHaveLeft) {
  Guest winner(m_town), leaver(m_town);
  const auto table = Seated(winner, leaver);
  ASSERT_EQ(All().Find(table)->At(), Table::Stage::Playing);
  EXPECT_FALSE(winner.Call<rpc::Grouping::Conclude>(winner.About<group::ConcludeRequest>(table)).Ok);
  leaver.Call<rpc::Grouping::Leave>(leaver.About<group::LeaveRequest>(table));
  EXPECT_EQ(winner.All<group::BecameConcludableEvent>().size(), 1u);
  EXPECT_TRUE(winner.Call<rpc::Grouping::Conclude>(winner.About<group::ConcludeRequest>(table)).Ok);
  const auto paid = winner.All<stage::rummy::BalanceUpdatedEvent>();
  ASSERT_FALSE(paid.empty());
  EXPECT_EQ(paid.back().player_id(), winner.Id());
  EXPECT_EQ(paid.back().amount(), 200);
  EXPECT_EQ(winner.All<group::TerminatedEvent>().size(), 1u);
  EXPECT_EQ(winner.Ended, Status::Aborted);
  EXPECT_EQ(All().Find(table), nullptr);
}

// Nobody can come back once it may be concluded: who goes home then has won, and needs not wait for the app to say so.
TEST_F(TablesTest, PaysTheLastOneWhoGoesHome) {
  Guest winner(m_town), leaver(m_town);
  const auto table = Seated(winner, leaver);
  const auto chips = [&](const Guest& of) { return m_town.Portal().Get<Accounts>().WithId(of.Id())->Chips; };
  const int64_t before = chips(winner);
  leaver.Call<rpc::Grouping::Leave>(leaver.About<group::LeaveRequest>(table));
  EXPECT_TRUE(winner.Call<rpc::Grouping::Leave>(winner.About<group::LeaveRequest>(table)).Ok);
  EXPECT_EQ(chips(winner), before + 200);
  EXPECT_EQ(chips(leaver), before);
  EXPECT_EQ(All().Find(table), nullptr);
  EXPECT_EQ(WonToday(winner, "highest"), 100) << "what the other one had staked";
}

// Whoever has said that they are ready and then loses their line neither pays nor plays.
TEST_F(TablesTest, BeginsOnceAllAreThere) {
  Guest first(m_town), second(m_town);
  const auto table = Make(first, "highest:2-100", true);
  Invite(table, {&second});
  first.SitDown(table);
  first.Ready(table);
  first.Peer.Cut();
  m_town.Settle();
  second.SitDown(table);
  second.Ready(table);
  EXPECT_EQ(All().Find(table)->At(), Table::Stage::Waiting);
  first.SitDown(table);
  EXPECT_EQ(All().Find(table)->At(), Table::Stage::Playing);
}

// A line that seems lost would come back, and drive out the newer one.
TEST_F(TablesTest, EndsTheLineOfAnOlderDeviceForGood) {
  const auto device = m_town.NewDevice();
  Guest older(m_town, device), newer(m_town, device);
  ASSERT_EQ(older.Id(), newer.Id());
  const auto table = Make(older, "highest:2-100");
  older.SitDown(table);
  newer.SitDown(table);
  EXPECT_EQ(older.Ended, Status::Aborted);
  EXPECT_FALSE(newer.Ended);
}

// … also if it has left the table since.
TEST_F(TablesTest, KnowsWhichDeviceWasThereLast) {
  std::string call;
  m_town.Portal().OnWatch<rpc::Grouping::Watch>([&](const Caller&, const group::WatchRequest& asked, auto line) {
    All().Find(asked.group_id())->Watch(asked.player_id(), call, line);
  });
  Guest host(m_town), player(m_town);
  const auto table = Make(host, "highest:4-100");
  host.SitDown(table);
  const auto isTurnedAway = [&](const std::string& by) {
    call = by;
    player.Ended.reset();
    player.SitDown(table);
    return player.Ended == Status::Aborted;
  };
  EXPECT_FALSE(isTurnedAway("older"));
  EXPECT_FALSE(isTurnedAway("newer"));
  player.Call<rpc::Grouping::Leave>(player.About<group::LeaveRequest>(table));
  EXPECT_TRUE(isTurnedAway("older")) << "its line comes back only now";
  EXPECT_FALSE(isTurnedAway("newest"));
}

// At a full table, where the other waits.
TEST_F(TablesTest, FreesTheSeatOfWhoIsNeverReady) {
  for (const std::string way : {"stays", "blinks", "leaves", "has no line"}) {
    SCOPED_TRACE(way);
    const bool isBlinking = way == "blinks";
    Guest first(m_town), second(m_town);
    const auto table = Make(first, "highest:2-100", true);
    Invite(table, {&second});
    first.SitDown(table);
    first.Ready(table);
    second.SitDown(table);
    if (way == "has no line") second.Peer.Cut();
    for (int seconds = 0; seconds < 80 && All().Find(table)->SeatOf(second.Id()) >= 0; seconds += 5) {
      if (isBlinking) second.Peer.Cut();
      m_town.Run(4.5);
      if (way == "leaves") second.Call<rpc::Grouping::Leave>(second.About<group::LeaveRequest>(table));
      if (isBlinking || way == "leaves") second.SitDown(table);
      m_town.Run(0.5);
    }
    EXPECT_EQ(All().Find(table)->SeatOf(second.Id()), Effects::Nobody);
    EXPECT_GE(All().Find(table)->SeatOf(first.Id()), 0);
    EXPECT_EQ(second.SitDown(table).Ok, way == "has no line");
    if (way == "has no line") continue;
    m_town.Run(120);
    EXPECT_TRUE(second.SitDown(table).Ok);
  }
}

TEST_F(TablesTest, TakesBackTheSeatOfWhoStaysAwayWhileOthersPlay) {
  Guest first(m_town), second(m_town);
  const auto table = Make(first, "wheel:4", true);
  Invite(table, {&second});
  first.SitDown(table);
  second.SitDown(table);
  second.Peer.Cut();
  m_town.Run(280);
  EXPECT_GE(All().Find(table)->SeatOf(second.Id()), 0);
  m_town.Run(60);
  EXPECT_EQ(All().Find(table)->SeatOf(second.Id()), Effects::Nobody);
  EXPECT_GE(All().Find(table)->SeatOf(first.Id()), 0);
}

// Whoever waits for company has a minute to come back, however long the table has stood.
TEST_F(TablesTest, KeepsTheSeatOfWhoLosesTheLineForAMoment) {
  Guest first(m_town), second(m_town);
  const auto table = Make(first, "highest:4-100", true);
  Invite(table, {&second});
  first.SitDown(table);
  second.SitDown(table);
  m_town.Run(75);
  for (int outage = 0; outage < 4; ++outage) {
    second.Peer.Cut();
    m_town.Run(25);
    ASSERT_GE(All().Find(table)->SeatOf(second.Id()), 0);
    second.SitDown(table);
  }
  second.Peer.Cut();
  m_town.Run(85);
  EXPECT_EQ(All().Find(table)->SeatOf(second.Id()), Effects::Nobody);
}

TEST_F(TablesTest, KeepsStrangersFromPrivateTables) {
  Guest host(m_town), friendOfTheirs(m_town), stranger(m_town);
  const auto table = Make(host, "highest:4-100", true);
  EXPECT_EQ(stranger.SitDown(table).Code, Status::PermissionDenied) << "also while nobody sits there";
  EXPECT_EQ(stranger.Ended, Status::PermissionDenied);
  ASSERT_TRUE(host.SitDown(table).Ok);

  auto make = stranger.About<group::CreateRequest>(table);
  make.set_game_id("highest");
  stranger.Call<rpc::Grouping::Create>(make);
  EXPECT_FALSE(stranger.SitDown(table).Ok) << "made once more";

  channel::JoinRequest ear;
  ear.set_connection_id("ear");
  ear.set_channel_id("highest:" + table);
  EXPECT_EQ(stranger.Call<rpc::Channel::Join>(ear).Code, Status::PermissionDenied);
  chat::SendMessageRequest secret;
  secret.set_group_id(table);
  secret.set_content("entre nosotros");
  host.Call<rpc::GroupChat::SendMessage>(secret);
  channel::MessagesRequest read;
  read.set_channel_id(ear.channel_id());
  EXPECT_EQ(stranger.Call<rpc::Channel::Messages>(read).Data.messages_size(), 0);

  const auto invites = [&](const Guest& who, const Guest& whom) {
    const int64_t from = std::atoll(who.Id().c_str()), to = std::atoll(whom.Id().c_str());
    auto& friendships = m_town.Portal().Get<Friendships>();
    friendships.Ask(from, to);
    friendships.Accept(to, from);
    Presence::Invitation invitation;
    invitation.set_group_id(table);
    m_town.Portal().Get<Presence>().Invite(from, to, invitation);
  };
  invites(stranger, friendOfTheirs);
  EXPECT_FALSE(friendOfTheirs.SitDown(table).Ok) << "only who may sit there invites";
  invites(host, friendOfTheirs);
  EXPECT_TRUE(friendOfTheirs.SitDown(table).Ok);
}

TEST_F(TablesTest, TurnsByTheClockWhilePeopleComeAndGo) {
  Guest first(m_town), second(m_town);
  const auto table = Make(first, "wheel:4", true);
  Invite(table, {&second});
  const auto bet = [&](Guest& guest) {
    return guest.Call<rpc::Rummy::Discard>(guest.About<stage::rummy::DiscardRequest>(table));
  };
  first.SitDown(table);
  ASSERT_EQ(All().Find(table)->At(), Table::Stage::Playing) << "nobody has to be ready";
  EXPECT_TRUE(second.SitDown(table).Ok) << "nor to wait for the end";
  EXPECT_TRUE(bet(first).Ok);
  EXPECT_TRUE(bet(second).Ok);
  second.Call<rpc::Grouping::Leave>(second.About<group::LeaveRequest>(table));
  EXPECT_EQ(All().Find(table)->FreeSeats(), 3);
  const auto chips = All().Chips();
  m_town.Run(22);
  EXPECT_FALSE(bet(first).Ok) << "the wheel turns";
  const auto paid = first.All<stage::rummy::BalanceUpdatedEvent>();
  ASSERT_EQ(paid.size(), 3u);
  EXPECT_EQ(paid.back().player_id(), first.Id());
  EXPECT_EQ(paid.back().amount(), 20);
  m_town.Run(8);
  EXPECT_EQ(All().Find(table)->Matches(), 2);
  EXPECT_TRUE(bet(first).Ok);
  EXPECT_EQ(All().Chips(), chips);
}

TEST_F(TablesTest, SendsCompanyIfTheOthersRest) {
  Wake();
  Guest player(m_town), second(m_town), third(m_town);
  const auto table = Make(player, "poker:Beginner");
  for (auto* guest : {&player, &second, &third}) guest->SitDown(table);
  player.Ready(table);
  m_town.Until([&] { return All().Find(table)->At() == Table::Stage::Playing; }, 15);
}

// At a full table a resident makes room for others, but leaves no blind behind.
TEST_F(TablesTest, LetsNobodyGetUpInMidHand) {
  Wake();
  Guest player(m_town);
  const auto table = Make(player, "poker:Beginner");
  All().Find(table)->Invite(1);
  player.SitDown(table);
  ASSERT_EQ(All().Find(table)->FreeSeats(), 0);
  player.Ready(table);
  m_town.Until([&] { return !player.All<group::LeftEvent>().empty(); }, 200);
  bool isPlaying = false;
  for (const auto& heard : player.Heard) {
    if (heard.Is<poker::MatchStartedEvent>()) isPlaying = true;
    if (heard.Is<poker::MatchEndedEvent>()) isPlaying = false;
    if (heard.Is<group::LeftEvent>()) EXPECT_FALSE(isPlaying);
  }
}

// Two have lost all and should go, but the disk is full: the third one must not wait for them for ever.
TEST_F(TablesTest, PlaysOnThoughSomebodyCouldNotBeSentAway) {
  Guest first(m_town), second(m_town), third(m_town);
  const std::vector guests = {&first, &second, &third};
  All().Seeds = rules::Chance(2);
  const auto id = Make(first, "poker:Beginner");
  auto& table = *All().Find(id);
  const auto all = [&](const auto& move) {
    for (auto* guest : guests) table.Do(guest->Id(), Packed(move), {});
  };
  auto& accounts = m_town.Portal().Get<Accounts>();
  for (auto* guest : guests) {
    const int64_t account = std::stoll(guest->Id());
    accounts.Pay(account, 1000 - accounts.Find(account)->Chips);
    guest->SitDown(id);
  }
  for (auto* guest : guests) guest->Ready(id);  // the first two begin at once
  m_town.Run(4);
  all(poker::FoldRequest());
  m_town.Until([&] { return table.Matches() == 2; }, 10);
  m_town.Run(4);
  for (const int more : {900, 800, 700}) {  // all in, whatever the blinds have taken
    poker::RaiseRequest raise;
    raise.set_increment(uint64_t(more));
    all(raise);
  }
  for (int round = 0; round < 2; ++round) all(poker::CallRequest());
  m_town.Until([&] { return first.All<poker::MatchEndedEvent>().size() == 2; }, 40);

  All().FailAfter = 2;
  m_town.Until([&] { return first.All<poker::PlayerKickedEvent>().size() == 2; }, 10);
  EXPECT_EQ(table.FreeSeats(), 3) << "one could not go";
  Wake();
  m_town.Until([&] { return table.Matches() == 3; }, 20);
}

// Small games and the shop are open beside the table.
TEST_F(TablesTest, PlaysPokerWithWhatPlayersOwnByNow) {
  Guest one(m_town), other(m_town);
  All().Seeds = rules::Chance(2);
  const auto id = Make(one, "poker:Beginner");
  auto& table = *All().Find(id);
  auto& accounts = m_town.Portal().Get<Accounts>();
  const auto chipsOf = [&](const Guest& guest) { return accounts.Find(std::stoll(guest.Id()))->Chips; };
  for (auto* guest : {&one, &other}) {
    accounts.Pay(std::stoll(guest->Id()), 1000 - chipsOf(*guest));
    guest->SitDown(id);
  }
  for (auto* guest : {&one, &other}) guest->Ready(id);
  m_town.Run(4);
  auto& caller = table.IsInTurn(one.Id()) ? one : other;
  ASSERT_TRUE(table.IsInTurn(caller.Id()));
  accounts.Pay(std::stoll(caller.Id()), 50 - chipsOf(caller));  // the small blind lies there, and 100 are to be paid
  EXPECT_FALSE(table.Do(caller.Id(), Packed(poker::CallRequest()), {}).Refused());
  EXPECT_EQ(chipsOf(caller), 0);
  m_town.Settle();
  ASSERT_EQ(one.All<poker::CallEvent>().size(), 1u);
  EXPECT_TRUE(one.All<poker::CallEvent>()[0].player().all_in());

  accounts.Pay(std::stoll(caller.Id()), 5000);
  m_town.Until([&] { return one.All<poker::MatchStartedEvent>().size() == 2; }, 60);
  EXPECT_TRUE(one.All<poker::PlayerKickedEvent>().empty()) << "there are chips enough";
  const auto refilled = one.All<poker::PlayerBankRefilledEvent>();
  ASSERT_EQ(refilled.size(), 1u) << "the hand should have been lost";
  EXPECT_EQ(refilled[0].amount(), 5000u);
}

TEST_F(TablesTest, CountsNoChipsAsWonThatWereThePlayersOwn) {
  Wake();
  Guest player(m_town);
  const auto id = All().Search("roulette", {}).front()->Id();
  player.SitDown(id);
  auto& table = *All().Find(id);
  m_town.Until([&] { return table.At() == Table::Stage::Playing; }, 10);
  roulette::BetRequest bet;
  bet.set_bet_amount(1000);
  bet.add_bet()->mutable_straight_up()->set_number(17);
  for (int i = 0; i < 3; ++i) {
    EXPECT_FALSE(table.Do(player.Id(), Packed(bet), {}).Refused());
    EXPECT_FALSE(table.Do(player.Id(), Packed(roulette::DeleteAllRequest()), {}).Refused());
  }
  bet.clear_bet();
  for (const bool isBlack : {false, true}) bet.add_bet()->mutable_red_or_black()->set_black(isBlack);
  EXPECT_FALSE(table.Do(player.Id(), Packed(bet), {}).Refused());
  m_town.Until([&] { return !player.All<roulette::PlayerWonBetEvent>().empty(); }, 60);
  EXPECT_EQ(WonToday(player, "roulette"), 0);
}

TEST_F(TablesTest, CountsAtPokerWhatWasWonFromOthers) {
  Guest one(m_town), other(m_town);
  const auto id = Make(one, "poker:Beginner");
  auto& table = *All().Find(id);
  for (auto* guest : {&one, &other}) guest->SitDown(id);
  for (auto* guest : {&one, &other}) guest->Ready(id);
  m_town.Run(4);
  const bool isFirst = table.IsInTurn(one.Id());
  const auto &bold = isFirst ? one : other, &careful = isFirst ? other : one;
  poker::RaiseRequest raise;
  raise.set_increment(800);
  EXPECT_FALSE(table.Do(bold.Id(), Packed(raise), {}).Refused());
  EXPECT_FALSE(table.Do(careful.Id(), Packed(poker::FoldRequest()), {}).Refused());
  EXPECT_EQ(WonToday(bold, "poker"), 200) << "the big blind";
}

TEST_F(TablesTest, FurnishesItsRooms) {
  Wake();
  Guest visitor(m_town);
  rooms::ListRequest request;
  request.set_game_id("highest");
  const auto list = visitor.Call<rpc::Rooms::List>(request).Data;
  ASSERT_EQ(list.rooms_size(), 4);
  EXPECT_EQ(list.rooms(0).id(), "highest:casuals");

  rooms::GroupsRequest look;
  look.set_room_id("highest:vip");
  const auto tables = visitor.Call<rpc::Rooms::Groups>(look).Data;
  EXPECT_EQ(tables.groups_size(), 3);
  ASSERT_EQ(tables.results_size(), 3);
  EXPECT_GT(tables.results(0).members_size(), 0);
  EXPECT_EQ(All().Find(tables.groups(0))->Has().Chosen.Bet, 500'000u);
  EXPECT_EQ(visitor.Call<rpc::Rooms::Groups>(look).Data.groups_size(), 3) << "a second look changes nothing";

  const size_t before = All().All().size();
  EXPECT_EQ(visitor.Call<rpc::Lobby::ListGroups>(Search({{"@room_id", "highest:nowhere"}})).Data.groups_size(), 0);
  EXPECT_EQ(All().All().size(), before) << "a table stands in a room that there isn't";
  EXPECT_GT(visitor.Call<rpc::Lobby::ListGroups>(Search({{"@room_id", "highest:friends"}})).Data.groups_size(), 0);
}

TEST_F(TablesTest, CarriesWhatIsSaid) {
  Guest first(m_town), second(m_town), third(m_town), stranger(m_town);
  const auto table = Make(first, "highest:4-100", true);
  Invite(table, {&second, &third, &stranger});
  for (auto* guest : {&first, &second, &third}) guest->SitDown(table);
  // Somebody who looks on hears of it by the table's channel.
  std::vector<std::string> overheard;
  channel::ConnectRequest connect;
  connect.set_connection_id("ear");
  connect.set_owner_id(stranger.Id());
  stranger.Peer.Watch<rpc::Channel::Connect>(
      connect,
      [&](const channel::ConnectResponse& pushed) {
        if (pushed.message().has_text()) overheard.push_back(pushed.message().text().body());
      },
      [](Status) {});
  channel::JoinRequest join;
  join.set_connection_id("ear");
  join.set_channel_id("highest:" + table);
  EXPECT_TRUE(stranger.Call<rpc::Channel::Join>(join).Ok);

  chat::SendMessageRequest request;
  request.set_group_id(table);
  request.set_content("¡Hola!");
  request.mutable_group();
  EXPECT_TRUE(first.Call<rpc::GroupChat::SendMessage>(request).Ok);
  EXPECT_FALSE(stranger.Call<rpc::GroupChat::SendMessage>(request).Ok);
  request.set_content("solo para ti");
  request.mutable_user()->set_id(first.Id());
  EXPECT_TRUE(second.Call<rpc::GroupChat::SendMessage>(request).Ok);
  for (const auto* guest : {&first, &second}) {
    const auto heard = guest->All<chat::Message>();
    ASSERT_EQ(heard.size(), guest == &first ? 2u : 1u) << "who whispers hears no echo";
    EXPECT_EQ(heard[0].sender(), first.Id());
    EXPECT_FALSE(heard[0].private_());
    EXPECT_TRUE(heard.size() < 2 || heard[1].private_());
  }

  EXPECT_EQ(third.All<chat::Message>().size(), 1u) << "a whisper is for two";
  EXPECT_THAT(overheard, testing::ElementsAre("¡Hola!"));
  channel::MessagesRequest look;
  look.set_channel_id(join.channel_id());
  EXPECT_EQ(third.Call<rpc::Channel::Messages>(look).Data.messages_size(), 1);
  EXPECT_EQ(first.Call<rpc::Channel::Messages>(look).Data.messages_size(), 2);
}

TEST(Tables, KeepNoRecordWithoutEnd) {
  stage::Town town;
  auto* table = town.Portal().Get<Tables>().Open("one", "wheel", {}, {});
  ASSERT_TRUE(table);
  EXPECT_TRUE(table->ChangeMeta({{"a", std::string(40'000, 'a')}}, false));
  EXPECT_FALSE(table->ChangeMeta({{"b", std::string(40'000, 'b')}}, false));
  EXPECT_FALSE(table->Record().meta().contains("b"));
}

}  // namespace
}  // namespace localportal
