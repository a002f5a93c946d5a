/*
 * Plays invitations between Ana and residents who are her friends, and checks who sits where
 * afterwards. The first story calls OfferSeat directly; the others send an invitation through
 * Presence and let a few seconds pass for the answer. What the residents send is read back from
 * the database.
 */
#include "localportal/social/companions.h"

#include <gmock/gmock.h>

#include "localportal/social/friendships.h"
#include "localportal/tables/tables.h"
#include "stage/stage.h"

using namespace stage::literals;
using localportal::Companions;
using localportal::Presence;
using localportal::Tables;

namespace {

struct CompanionsStory : stage::Story {
  localportal::Residents& People() { return stage.Portal().Get<localportal::Residents>(); }
  // Both halves of the friendship are made here, so it does not hang on whether the resident feels
  // like accepting.
  const localportal::Resident& Friend(const std::string& name) {
    const auto& one = People().Named(name);
    auto& friendships = stage.Portal().Get<localportal::Friendships>();
    friendships.Ask(Ana.Id, one.Id);
    friendships.Accept(one.Id, Ana.Id);
    return one;
  }
  // The stories count on an answered invitation being gone from this table. The query sets no
  // order, so it suits checks on one row or none.
  std::vector<Presence::Invitation> Invitations() {
    std::vector<Presence::Invitation> all;
    for (const auto& row : stage.Portal().Get<localportal::Database>().Ask("SELECT event FROM invitations"))
      all.emplace_back().ParseFromString(row.Text(0));
    return all;
  }
  localportal::Account Ana = stage.Portal().Get<localportal::Accounts>().Create("Ana", false);
  Companions& Them = stage.Portal().Get<Companions>();
};

}  // namespace

TEST_F(CompanionsStory, AFriendKeepsASeatThatCanBeTaken) {
  const auto& nerea = Friend("nerea");
  ASSERT_TRUE(Them.OfferSeat(nerea, Ana.Id));
  const auto all = Invitations();
  ASSERT_EQ(all.size(), 1u);
  // A copy, because operator[] on a protobuf map needs one that can be changed.
  auto meta = all[0].meta();
  auto* table = stage.Portal().Get<Tables>().Find(all[0].group_id());
  ASSERT_TRUE(table);
  EXPECT_NE(table->SeatOf(nerea.IdText()), localportal::Effects::Nobody);
  EXPECT_EQ(meta["PresetId"], table->Has().Id);
  // Ana takes the very seat that was named, which shows that it was really free.
  const int seat = std::atoi(meta["GroupPosition"].c_str());
  EXPECT_FALSE(table->Join(Ana, uint32_t(seat), true).Refused());
  EXPECT_EQ(table->SeatOf(Ana.IdText()), seat);
}

TEST_F(CompanionsStory, AFriendWhoIsInvitedToAGameKeepsASeatThere) {
  const auto& pili = Friend("pili");
  People().Wake();
  Presence::Invitation invitation;
  invitation.set_game_id("Rummy");
  (*invitation.mutable_meta())["InternalId"] = "rummy";
  // No group id is set, so pili has to open a table and invite Ana back. The one invitation left
  // is therefore pili's.
  stage.Portal().Get<Presence>().Invite(Ana.Id, pili.Id, invitation);
  stage.Run(5_s);
  const auto all = Invitations();
  ASSERT_EQ(all.size(), 1u);
  EXPECT_EQ(all[0].sender_id(), pili.IdText());
  EXPECT_EQ(stage.Portal().Get<Tables>().Find(all[0].group_id())->GameId(), "rummy");
}

TEST_F(CompanionsStory, AnInvitedFriendComesOverUnlessOthersNeedThem) {
  const auto& pili = Friend("pili");
  const auto& heike = Friend("heike");
  People().Wake();
  // Gives pili a table to leave. Nobody else sits there, so nothing holds them back.
  auto* idle = Them.TableOf(pili);
  ASSERT_TRUE(idle);
  auto& tables = stage.Portal().Get<Tables>();
  localportal::group::GroupOptions closed;
  closed.set_private_(true);
  auto* table = tables.Open("anas-table", "rummy", {}, closed);
  // The table is private, so Ana is admitted before she joins.
  table->Admit(Ana.Id);
  ASSERT_FALSE(table->Join(Ana, 0, true).Refused());

  Presence::Invitation invitation;
  invitation.set_game_id("Rummy");
  invitation.set_group_id(table->Id());
  (*invitation.mutable_meta())["GroupPosition"] = "1";
  auto& presence = stage.Portal().Get<Presence>();
  presence.Invite(Ana.Id, pili.Id, invitation);
  stage.Run(5_s);
  EXPECT_EQ(table->SeatOf(pili.IdText()), 1);

  const auto eva = stage.Portal().Get<localportal::Accounts>().Create("Eva", false);
  auto* other = Them.TableOf(heike);
  ASSERT_TRUE(other);
  // The story does not know which seat heike took, so it tries them from 0 upwards until one is
  // free.
  int seat = 0;
  while (other->Join(eva, uint32_t(seat), true).Refused()) ++seat;
  // Eva now sits with heike, and that alone must keep heike from leaving.
  presence.Invite(Ana.Id, heike.Id, invitation);
  stage.Run(5_s);
  EXPECT_EQ(table->SeatOf(heike.IdText()), localportal::Effects::Nobody);
  EXPECT_THAT(Invitations(), testing::IsEmpty()) << "declined";
}
