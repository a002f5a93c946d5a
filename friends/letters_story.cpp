#include <gmock/gmock.h>

#include "friends/messages_service.h"
#include "friends/on_stage.h"
#include "friends/social_blockade_service.h"
#include "localportal/social/letters.h"
#include "quillongames/api/messaging/messaging.rpc.h"
#include "quillongames/api/social/blockade/blockade.rpc.h"

using namespace stage::literals;
using friends::OnUserBlockade;
using localportal::Letters;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

namespace messaging = friends::messaging;

struct LettersStory : friends::FriendsStory {
  friends::MessagesService& Inbox() { return stage.Get<friends::MessagesService>(); }
  Letters& Post() { return stage.Portal().Get<Letters>(); }

  std::vector<messaging::Message> Read(uint32_t page = 1, messaging::MessagesBox box = messaging::MESSAGES_BOX_IN) {
    const auto answer = Ask<messaging::GetMessagesResponse>([&](auto reply) { Inbox().GetMessages(box, page, reply); });
    return {answer.Data.messages().begin(), answer.Data.messages().end()};
  }
  std::vector<std::string> Texts(uint32_t page = 1, messaging::MessagesBox box = messaging::MESSAGES_BOX_IN) {
    std::vector<std::string> texts;
    for (const auto& letter : Read(page, box)) texts.push_back(letter.body());
    return texts;
  }
  uint32_t Unread() {
    return Ask<messaging::CountUnreadMessagesResponse>([&](auto reply) { Inbox().CountUnreadMessages(reply); })
        .Data.count();
  }
};

}  // namespace

TEST_F(LettersStory, LettersAreReadPagedDeletedAndAnswered) {
  Enter();
  for (const auto& letter : Read()) Inbox().DeleteMessage(letter.id());  // the portal's welcome
  for (int i = 1; i <= 22; ++i) Post().Send(Id("pili"), Me(), "letter " + std::to_string(i));
  stage.Run(1_s);
  EXPECT_EQ(Unread(), 22u);
  const auto newest = Read().front();
  EXPECT_EQ(newest.body() + " from " + newest.sender_username(), "letter 22 from Abuela Pili");
  EXPECT_THAT(Texts(1), SizeIs(20));
  EXPECT_THAT(Texts(2), ElementsAre("letter 2", "letter 1"));
  EXPECT_THAT(Texts(3), IsEmpty());

  Inbox().ChangeMessageReadStatus(newest.id(), true);
  stage.Run(1_s);
  EXPECT_EQ(Unread(), 21u);
  Inbox().ChangeMessageReadStatus(newest.id(), false);
  stage.Run(1_s);
  EXPECT_EQ(Unread(), 22u);
  Inbox().DeleteMessage(newest.id());
  stage.Run(1_s);
  EXPECT_EQ(Texts().front(), "letter 21");
  for (const char* nonsense : {"", "12a", "99999999999"})
    EXPECT_EQ(Ask<messaging::DeleteMessageResponse>([&](auto reply) { Inbox().DeleteMessage(nonsense, reply); }).Code,
              engine::Status::InvalidArgument);

  People().Wake();
  stage.Portal().Switches().LoseAnswer(rpc::Messaging::SendMessage::Path, 3);
  EXPECT_TRUE(Ask<messaging::SendMessageResponse>(
      [&](auto reply) { Inbox().SendMessage(IdText("pili"), "¿Jugamos?", reply); }));
  EXPECT_THAT(Texts(1, messaging::MESSAGES_BOX_OUT), ElementsAre("¿Jugamos?")) << "once, whatever got lost";
  stage.Run(60_s);
  EXPECT_NE(Texts().front(), "letter 21") << "she has answered";
}

TEST_F(LettersStory, TheMutedAreHeardNoMore) {
  Enter();
  Post().Send(Id("pili"), Me(), "kind");
  Post().Send(Id("santi"), Me(), "rude");
  std::vector<std::string> told;
  struct : engine::Owner {
  } chat;
  stage.Get<core::UiBus>().On<OnUserBlockade>(&chat, [&](const OnUserBlockade& event) {
    told.push_back((event.blocked ? "muted " : "unmuted ") + event.userId);
  });
  auto& muting = stage.Get<friends::SocialBlockadeService>();
  const auto mute = [&] {
    return Ask<friends::blockade::BlockResponse>([&](auto reply) { muting.Block(IdText("santi"), reply); });
  };
  const auto muted = [&] {
    return Ask<friends::blockade::ListBlockedResponse>(
        [&](auto reply) { stage.Get<friends::SocialBlockadeService>().ListBlocked(reply); });
  };

  stage.Portal().Switches().Fail(rpc::SocialBlockade::Block::Path, engine::Status::Unavailable, 5);
  EXPECT_FALSE(mute());
  EXPECT_THAT(told, IsEmpty());
  EXPECT_THAT(Texts(), testing::Contains("rude"));

  EXPECT_TRUE(mute());
  EXPECT_THAT(told, ElementsAre("muted " + IdText("santi")));
  // Whichever of the two answers comes first.
  for (const char* slow : {rpc::Messaging::GetMessages::Path, rpc::SocialBlockade::ListBlocked::Path}) {
    Post().Send(Id("santi"), Me(), "ruder");
    stage.Portal().Switches().Delay(slow, 2);
    EXPECT_THAT(Texts(), testing::Not(testing::Contains(testing::HasSubstr("rude")))) << slow;
    stage.Portal().Switches().Clear();
  }
  // There may be older ones behind a page of theirs.
  for (int i = 0; i < 25; ++i) Post().Send(Id("ramon"), Me(), "dull");
  muting.Block(IdText("ramon"));
  stage.Run(1_s);
  EXPECT_THAT(Texts(), testing::Contains("kind"));
  for (const char* one : {"ramon", "santi"}) muting.Unblock(IdText(one));
  stage.Run(1_s);
  EXPECT_EQ(muted().Data.blocked_size(), 0);
  EXPECT_THAT(Texts(), testing::Not(testing::Contains("rude"))) << "gone for good";

  mute();
  stage.Restart();
  Enter();
  EXPECT_THAT(muted().Data.blocked(), ElementsAre(IdText("santi")));
}
