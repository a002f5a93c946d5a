// What becomes of the tables when the portal begins anew.
#include <gmock/gmock.h>
#include <google/protobuf/util/message_differencer.h>

#include <filesystem>

#include "localportal/accounts/database.h"
#include "localportal/http.h"
#include "localportal/tables/tables_on_stage.h"
#include "quillongames/api/game/group/chat/chat_g.pb.h"
#include "stage/highest_card.h"

namespace localportal {
namespace {

TEST_F(TablesTest, GoesOnWhereItStoodWhenThePortalBeginsAgain) {
  const auto folder = std::filesystem::temp_directory_path() / ("tables-" + std::to_string(getpid()));
  std::filesystem::remove_all(folder);
  m_town.Restart(folder);
  Wake();
  Guest player(m_town);
  const auto table = Make(player, "highest:2-100");
  player.SitDown(table);
  player.Ready(table);
  m_town.Until([&] { return All().Find(table)->At() == Table::Stage::Playing; }, 20);
  m_town.Run(5);
  const auto seen = [&] {
    stage::rummy::Match match;
    All().Find(table)->Snapshot(player.Id()).UnpackTo(&match);
    return match;
  };
  const auto before = seen();
  const auto chips = All().Chips();
  player.Peer.Cut();

  for (const bool isOld : {false, true}) {
    if (isOld)  // as deals were kept before games had pots
      m_town.Portal().Get<Database>().Run(
          "UPDATE tables SET deal = substr(CAST(deal AS BLOB), 1, length(CAST(deal AS BLOB)) - 8) WHERE id = ?",
          {table});
    m_town.Restart(folder);
    ASSERT_NE(All().Find(table), nullptr);
    EXPECT_TRUE(google::protobuf::util::MessageDifferencer::Equals(seen(), before));
  }
  EXPECT_EQ(All().Chips(), chips);
  const auto record = All().Find(table)->Record();
  ASSERT_EQ(record.members_size(), 2);
  for (const auto& member : record.members())
    EXPECT_THAT(member.player().avatar_url(), testing::StartsWith(m_town.Portal().Get<Http>().Address() + "/"));
  m_town.Run(600);
  EXPECT_EQ(All().Find(table)->Matches(), 1) << "it stands still while nobody is here";
  m_town.Run(3600);
  EXPECT_EQ(All().Find(table), nullptr) << "the portal has played it out";
  EXPECT_EQ(All().Chips(), chips);
  m_town.Restart();
  std::filesystem::remove_all(folder);
}

// Who sits there shows each emoji once.
TEST_F(TablesTest, TellsNewEmojiFromThoseBeforeItsRestart) {
  const auto folder = std::filesystem::temp_directory_path() / ("emoji-" + std::to_string(getpid()));
  std::filesystem::remove_all(folder);
  std::string table;
  std::set<std::string> ids;
  for (int i = 0; i < 2; ++i) {
    m_town.Restart(folder);
    Guest guest(m_town);
    if (table.empty()) table = Make(guest, "highest:2-100");
    guest.SitDown(table);
    All().Find(table)->Say(guest.Id(), "InGameEmoji_laugh");
    m_town.Settle();
    const auto heard = guest.All<group::chat::Message>();
    ASSERT_EQ(heard.size(), 1u);
    ids.insert(heard[0].id());
  }
  EXPECT_EQ(ids.size(), 2u);
  m_town.Restart();
  std::filesystem::remove_all(folder);
}

// An update has changed the game, or the disk is damaged: nobody else's table closes, and no stake is lost.
TEST_F(TablesTest, GivesTheStakesBackOfATableThatCannotGoOn) {
  const auto folder = std::filesystem::temp_directory_path() / ("spoilt-" + std::to_string(getpid()));
  bool hasPaid = true;
  for (const char* spoil :
       {"UPDATE tables SET preset = 'highest:gone' WHERE id = ?", "UPDATE tables SET record = x'ff' WHERE id = ?",
        "UPDATE tables SET deal = substr(deal, 1, 20) WHERE id = ?", "UPDATE tables SET deal = '' WHERE id = ?",
        "INSERT INTO table_steps VALUES (?, 99, 0, 0, x'ff', '', 0)"}) {
    std::filesystem::remove_all(folder);
    m_town.Restart(folder);
    Guest first(m_town), second(m_town), third(m_town), fourth(m_town);
    const auto chips = [&](const Guest& of) { return m_town.Portal().Get<Accounts>().WithId(of.Id())->Chips; };
    const int64_t before = chips(first);
    const auto table = Seated(first, second), other = Seated(third, fourth);
    ASSERT_EQ(chips(first), before - 100);
    const int64_t inAll = All().Chips();
    for (auto* guest : {&first, &second, &third, &fourth}) guest->Peer.Cut();
    auto& database = m_town.Portal().Get<Database>();
    if (std::exchange(hasPaid, !hasPaid))  // a hand has paid half of the stakes to its winner
      database.Run("UPDATE table_stakes SET chips = 2 * chips WHERE of = ?", {table});
    database.Run(spoil, {table});

    m_town.Restart(folder);
    EXPECT_EQ(All().Find(table), nullptr) << spoil;
    EXPECT_NE(All().Find(other), nullptr) << spoil;
    EXPECT_EQ(chips(first), before) << spoil;
    EXPECT_EQ(chips(second), before) << spoil;
    EXPECT_EQ(All().Chips(), inAll) << spoil;
  }
  m_town.Restart();
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace localportal
