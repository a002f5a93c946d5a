#include "localportal/social/company.h"

#include <gmock/gmock.h>

#include "localportal/social/friendships.h"
#include "localportal/social/letters.h"
#include "localportal/social/presence.h"
#include "stage/stage.h"

using namespace quillongames::api::messaging;
using namespace stage::literals;
using localportal::Accounts;
using localportal::Friendships;
using localportal::Letters;
using localportal::Presence;
using localportal::Residents;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

localportal::Account NewPlayer(stage::Stage& stage) {
  auto& accounts = stage.Portal().Get<Accounts>();
  const auto ana = accounts.Create("Ana", false);
  google::protobuf::RepeatedPtrField<google::protobuf::Any> data;
  accounts.FillSignIn(ana, Accounts::SignInData(data));
  return ana;
}

}  // namespace

STORY(Company, ANewcomerIsGreetedWithinAMinuteAndNobodyAsksTwice) {
  auto& friendships = stage.Portal().Get<Friendships>();
  const auto before = NewPlayer(stage);
  stage.Run(60_s);
  EXPECT_THAT(friendships.WhoAsked(before.Id), IsEmpty());  // they rest

  auto& residents = stage.Portal().Get<Residents>();
  residents.Wake();
  const auto ana = stage.Portal().Get<Accounts>().Create("Eva", false);
  google::protobuf::RepeatedPtrField<google::protobuf::Any> data;
  stage.Portal().Get<Accounts>().FillSignIn(ana, Accounts::SignInData(data));
  stage.Run(60_s);
  const int64_t pili = residents.Named("pili").Id;
  EXPECT_THAT(friendships.WhoAsked(ana.Id), ElementsAre(pili, residents.Named("marco").Id));

  friendships.End(ana.Id, pili);
  Presence::Availability online;
  online.set_status(Presence::Availability::STATUS_ONLINE);
  stage.Portal().Get<Presence>().Update(ana.Id, online);
  stage.Run(3600_s);
  EXPECT_THAT(friendships.WhoAsked(ana.Id), testing::SizeIs(3));  // others have asked meanwhile
  EXPECT_THAT(friendships.WhoAsked(ana.Id), testing::Not(testing::Contains(pili)));
}

STORY(Company, AnswersRequestsAndLetters) {
  auto& friendships = stage.Portal().Get<Friendships>();
  auto& letters = stage.Portal().Get<Letters>();
  auto& residents = stage.Portal().Get<Residents>();
  const auto ana = NewPlayer(stage);
  for (const auto& one : residents.All()) friendships.Ask(ana.Id, one.Id);
  letters.Send(ana.Id, residents.Named("lola").Id, "Hola, Lola");
  letters.Send(ana.Id, residents.Named("lola").Id, "¿Estás?");
  stage.Run(60_s);
  EXPECT_EQ(friendships.AskedBy(ana.Id).size(), residents.All().size());

  residents.Wake();  // and find what has waited for them
  stage.Run(10_s);
  EXPECT_THAT(friendships.AskedBy(ana.Id), IsEmpty());
  const double friends = double(friendships.FriendsOf(ana.Id).size()) / double(residents.All().size());
  EXPECT_GT(friends, 0.6);
  EXPECT_LT(friends, 0.95);
  stage.Run(50_s);
  const auto inbox = letters.Of(ana, MESSAGES_BOX_IN, MESSAGE_STATUS_ALL, 1);
  ASSERT_EQ(inbox.size(), 2u);  // one answer, and the welcome
  EXPECT_EQ(inbox[0].sender_username(), "Tía Lola");
}
