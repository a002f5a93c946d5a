#include "localportal/social/letters.h"

#include <gmock/gmock.h>

#include "localportal/social/friendships.h"
#include "localportal/social/visitor.h"
#include "quillongames/api/messaging/messaging.rpc.h"

using namespace quillongames::api::messaging;
using localportal::Accounts;
using localportal::Friendships;
using localportal::Letters;
using testing::ElementsAre;
using testing::HasSubstr;

STORY(Letters, LieInTwoInboxes) {
  localportal::Visitor ana(stage, "Ana"), leo(stage, "Leo");
  auto& letters = stage.Portal().Get<Letters>();
  const auto bodies = [&](localportal::Visitor& who, MessagesBox box, uint32_t page = 1) {
    GetMessagesRequest request;
    request.set_user_id(who.IdText());
    request.set_box(box);
    request.set_status(MESSAGE_STATUS_ALL);
    request.set_page(page);
    std::vector<std::string> found;
    const auto answer = who.Ask<rpc::Messaging::GetMessages>(request);
    for (const auto& letter : answer.Data.messages()) found.push_back(letter.body());
    return found;
  };

  for (int i = 1; i <= 21; ++i) letters.Send(ana.Id(), leo.Id(), std::to_string(i));
  EXPECT_EQ(bodies(leo, MESSAGES_BOX_IN).front(), "21");
  EXPECT_EQ(bodies(leo, MESSAGES_BOX_IN).size(), 20u);
  EXPECT_THAT(bodies(leo, MESSAGES_BOX_IN, 2), ElementsAre("1"));
  EXPECT_THAT(bodies(ana, MESSAGES_BOX_OUT, 2), ElementsAre("1"));
  EXPECT_EQ(letters.Unread(leo.Id()), 21);

  const int64_t last = letters.Send(leo.Id(), ana.Id(), "hello");
  EXPECT_FALSE(letters.Mark(leo.Id(), last, true));  // only its receiver reads it
  EXPECT_TRUE(letters.Mark(ana.Id(), last, true));
  EXPECT_EQ(letters.Unread(ana.Id()), 0);
  EXPECT_TRUE(letters.Delete(ana.Id(), last));
  EXPECT_FALSE(letters.Delete(ana.Id(), last));
  EXPECT_THAT(bodies(ana, MESSAGES_BOX_IN), ElementsAre());
  EXPECT_THAT(bodies(leo, MESSAGES_BOX_OUT), ElementsAre("hello"));

  // Whoever is blocked learns nothing of it.
  stage.Portal().Get<Friendships>().Block(ana.Id(), leo.Id());
  letters.Send(leo.Id(), ana.Id(), "please");
  EXPECT_THAT(bodies(ana, MESSAGES_BOX_IN), ElementsAre());
  EXPECT_THAT(bodies(leo, MESSAGES_BOX_OUT), ElementsAre("please", "hello"));
}

STORY(Letters, TheFirstIsThePortalsWelcome) {
  auto& accounts = stage.Portal().Get<Accounts>();
  auto& letters = stage.Portal().Get<Letters>();
  const auto ana = accounts.Create("Ana", false);
  google::protobuf::RepeatedPtrField<google::protobuf::Any> data;
  const auto signIn = [&] { accounts.FillSignIn(ana, Accounts::SignInData(data)); };
  signIn();
  accounts.SetLanguage(ana.Id, "de");
  const auto inbox = [&] { return letters.Of(*accounts.Find(ana.Id), MESSAGES_BOX_IN, MESSAGE_STATUS_ALL, 1); };
  ASSERT_EQ(inbox().size(), 1u);
  EXPECT_THAT(inbox()[0].body(), HasSubstr("Willkommen"));
  EXPECT_EQ(inbox()[0].sender_role(), MESSAGE_SENDER_ROLE_ADMIN);
  letters.Delete(ana.Id, std::stoll(inbox()[0].id()));
  signIn();
  EXPECT_EQ(inbox().size(), 0u);
}
