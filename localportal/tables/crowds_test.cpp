// What clients can do to the others that are not ours: there is always a seat, company and an answer for the next one.
#include <gmock/gmock.h>

#include "localportal/tables/tables_on_stage.h"
#include "quillongames/api/game/roulette/roulette.pb.h"
#include "stage/highest_card.h"

namespace localportal {
namespace {

using engine::Status;

struct CrowdsTest : TablesTest {
  int ResidentsAt(const std::string& table) {
    int residents = 0;
    const auto record = All().Find(table)->Record();
    for (const auto& member : record.members())
      residents += m_town.Portal().Get<Residents>().IsResident(std::atoll(member.player().id().c_str()));
    return residents;
  }
};

TEST_F(CrowdsTest, NobodyShutsATableToTheOthers) {
  Guest host(m_town), guest(m_town);
  const auto table = Make(host, "highest:4-100");
  host.SitDown(table);
  guest.SitDown(table);
  auto request = guest.About<group::ChangeOptionsRequest>(table);
  request.add_options()->set_private_(true);
  EXPECT_EQ(guest.Call<rpc::Grouping::ChangeOptions>(request).Code, Status::PermissionDenied);
  EXPECT_TRUE(All().Find(table)->IsJoinable());
}

// Else one player could begin match after match until nobody is free any more.
TEST_F(CrowdsTest, WhoPlaysHasNoCompanyAtOtherTables) {
  Wake();
  Guest player(m_town);
  const auto begin = [&] {
    const auto table = Make(player, "highest:4-100");
    player.SitDown(table);
    player.Ready(table);
    m_town.Run(10);
    return table;
  };
  const auto first = begin(), second = begin();
  EXPECT_EQ(ResidentsAt(first), 3);
  EXPECT_EQ(ResidentsAt(second), 0);
  player.Call<rpc::Grouping::Leave>(player.About<group::LeaveRequest>(first));
  m_town.Until([&] { return ResidentsAt(second) == 3; }, 20);
}

// Their line broke while their bets still lay there.
TEST_F(CrowdsTest, WhoHasGoneFromTheWheelHasCompanyElsewhere) {
  Wake();
  Guest player(m_town), other(m_town);
  const auto wheel = Make(other, GameKind::Named("roulette")->Presets().front().Id);
  for (auto* guest : {&player, &other}) guest->SitDown(wheel);
  m_town.Until([&] { return All().Find(wheel)->At() == Table::Stage::Playing; });
  quillongames::api::game::roulette::BetRequest bet;
  bet.set_bet_amount(100);
  bet.add_bet()->mutable_straight_up()->set_number(17);
  ASSERT_FALSE(All().Find(wheel)->Do(player.Id(), Packed(bet), {}).Refused());
  const auto table = Make(player, "highest:4-100");
  player.SitDown(table);  // with the one line that they have
  ASSERT_GE(All().Find(wheel)->SeatOf(player.Id()), 0);
  m_town.Until([&] { return ResidentsAt(table) == 3; }, 10);
}

TEST_F(CrowdsTest, WhoLooksOnEverywhereKeepsNobodyThere) {
  Wake();
  auto& residents = m_town.Portal().Get<Residents>();
  std::deque<Guest> watchers;
  const auto device = m_town.NewDevice();
  const auto isAnybodyFree = [&] { return residents.Next() != nullptr; };
  while (isAnybodyFree()) {
    auto* table = All().Open("watched" + std::to_string(watchers.size()), "highest", {}, {});
    watchers.emplace_back(m_town, device).SitDown(table->Id(), 9);  // there is no such seat
    table->Invite(0);
  }
  m_town.Run(11);
  Guest player(m_town);
  const auto table = Make(player, "highest:4-100");
  player.SitDown(table);
  m_town.Until([&] { return ResidentsAt(table) == 3; }, 8);
  EXPECT_NE(All().Find("watched" + std::to_string(watchers.size() - 1)), nullptr) << "this one is looked at";
}

TEST_F(CrowdsTest, WhoIsReadyWithoutALineHoldsUpTheOthersOnce) {
  Guest first(m_town), second(m_town);
  const auto table = Make(first, "highest:2-100", true);
  Invite(table, {&second});
  first.SitDown(table);
  first.Ready(table);
  for (const bool mayReturn : {true, false}) {
    EXPECT_TRUE(second.SitDown(table).Ok);
    second.Peer.Cut();
    m_town.Settle();
    second.Ready(table);
    m_town.Until([&] { return All().Find(table)->SeatOf(second.Id()) < 0; }, 90);
    EXPECT_EQ(second.SitDown(table).Ok, mayReturn);
  }
}

TEST_F(CrowdsTest, AListIsShortThoughThereAreThousandsOfTables) {
  Wake();
  Guest player(m_town), host(m_town);
  for (int i = 0; i < 200; ++i) All().Open("crowd" + std::to_string(i), "highest", {{"room_id", "highest:2-100"}}, {});
  const auto table = Make(host, "highest:2-100");
  host.SitDown(table);
  std::map<std::string, int> ofStake;
  bool isThere = false;
  const auto list = player.Call<rpc::Lobby::ListGroups>(Search({})).Data;
  for (const auto& one : list.groups()) {
    ++ofStake[one.meta().at("game_metakey_selected_bet")];
    isThere |= one.id() == table;
  }
  EXPECT_EQ(ofStake["100"], 10);
  EXPECT_TRUE(isThere) << "where somebody waits";
}

}  // namespace
}  // namespace localportal
