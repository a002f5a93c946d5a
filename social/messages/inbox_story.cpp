#include "localportal/social/letters.h"
#include "quillongames/api/messaging/messaging.rpc.h"
#include "social/messages/new_message_controller.h"
#include "social/people/among_people.h"

using namespace stage::literals;

namespace {

namespace messaging = quillongames::api::messaging;

struct InboxScreen : social::AmongPeople {
  localportal::Letters& Post() { return stage.Portal().Get<localportal::Letters>(); }
  std::vector<messaging::Message> In(messaging::MessagesBox box) {
    return Post().Of(*stage.Portal().Get<localportal::Accounts>().Find(Me()), box, messaging::MESSAGE_STATUS_ALL, 1);
  }
  // … without the portal's welcome.
  void Arrive(const std::string& language = "es") {
    AmongPeople::Arrive(language);
    for (const auto& welcome : In(messaging::MESSAGES_BOX_IN)) Post().Delete(Me(), std::stoll(welcome.id()));
  }
  void Open() {
    stage.Run(1_s);
    GoTo("BTN_INBOX");
    stage.Run(1_s);
  }
};

}  // namespace

TEST_F(InboxScreen, ALetterIsReadAnsweredAndThrownAway) {
  Arrive();
  Post().Send(Id("marco"), Me(), "¡Menuda partida la de ayer! ¿Me das la revancha?");
  Post().Send(Id("pili"), Me(), "Cariño, ¿jugamos al chinchón esta tarde?");
  Open();
  stage.Shot("letters");
  GoTo("BTN_Letter");
  stage.Shot("letter");
  GoTo("BTN_Reply");
  stage.Type("FLD_Reply", "¡A las seis!");
  stage.Shot("answer");
  EXPECT_TRUE(stage.Shows("Cariño, ¿jugamos al chinchón esta tarde?")) << "what is answered can be read";
  GoTo("BTN_SendReply");
  stage.Run(1_s);
  stage.Shot("answered");
  EXPECT_TRUE(stage.Shows("¡A las seis!"));
  const auto sent = In(messaging::MESSAGES_BOX_OUT);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent.front().body(), "¡A las seis!");
  GoTo("BTN_Letter");
  GoTo("BTN_Delete");
  stage.Shot("deleted");
  GoTo("BTN_ClosePopup");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::InboxScene));
}

TEST_F(InboxScreen, AVeryLongLetterIsReadWhenItIsOpenedAndAShortOneWhenItIsSeen) {
  Arrive("de");
  std::string story;
  for (int i = 0; i < 40; ++i) story += "Es war einmal ein Kartenspiel. ";
  Post().Send(Id("heike"), Me(), story);
  Post().Send(Id("uwe"), Me(), "Bis morgen!");
  Post().Send(Id("uwe"), Me(), "<b>Fett</b> & mager");
  Open();
  stage.Run(2_s);
  stage.Shot("seen");
  EXPECT_EQ(Post().Unread(Me()), 1);
  Choose("BTN_Letter", 2);
  stage.Run(1_s);
  stage.Shot("long");
  EXPECT_EQ(Post().Unread(Me()), 0);
  GoTo("BTN_ReadUnread");
  stage.Run(3_s);
  EXPECT_EQ(Post().Unread(Me()), 1) << "what was marked by hand stays so";
  GoTo("BTN_Delete");
  stage.Run(1_s);
  EXPECT_EQ(Post().Unread(Me()), 0);
  Choose("TAB_Box", 1);
  stage.Run(1_s);
  stage.Shot("nothing-sent");
  EXPECT_FALSE(stage.Find("BTN_Letter"));
}

TEST_F(InboxScreen, WhoeverThrowsLettersAwaySeesTheNextOnes) {
  Arrive();
  for (int i = 1; i <= 25; ++i) Post().Send(Id("pili"), Me(), "carta " + std::to_string(i));
  Open();
  for (int i = 0; i < 20; ++i) {
    Choose("BTN_Letter", 0);
    stage.Click("BTN_Delete");
    stage.Run(0.5_s);
    if (i == 0) {
      Choose("BTN_Letter", 1);
      EXPECT_FALSE(stage.Shows("carta 25")) << "nor above others";
      GoTo("BTN_Reply");
      stage.Type("FLD_Reply", "Ya voy");
      stage.Run(1_s);
      EXPECT_TRUE(stage.Find("FLD_Reply")) << "the page is read anew below it";
    }
  }
  stage.Run(1_s);
  stage.Shot("moved up");
  EXPECT_TRUE(stage.Shows("carta 5"));
  EXPECT_EQ(In(messaging::MESSAGES_BOX_IN).size(), 5u);

  stage.Portal().Switches().Fail(rpc::Messaging::DeleteMessage::Path, engine::Status::PermissionDenied, 1);
  Choose("BTN_Letter", 0);
  stage.Click("BTN_Delete");
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("carta 5")) << "it is still there";
}

TEST_F(InboxScreen, HalfWrittenWordsWaitForWhomTheyAreMeant) {
  Arrive();
  Post().Send(Id("marco"), Me(), "¿Me das la revancha?");
  Post().Send(Id("pili"), Me(), "¿Jugamos?");
  Open();
  Choose("BTN_Letter", 0);
  GoTo("BTN_Reply");
  stage.Type("FLD_Reply", "Claro, abuela");
  Choose("BTN_Letter", 1);
  GoTo("BTN_Reply");
  EXPECT_FALSE(stage.Shows("Claro, abuela"));
  Choose("BTN_Letter", 0);
  stage.DoubleClick("BTN_Reply");
  stage.Run(1_s);
  EXPECT_TRUE(In(messaging::MESSAGES_BOX_OUT).empty()) << "\"Send\" has come there";
  GoTo("BTN_ClosePopup");
  stage.Get<social::NewMessage>().WriteTo(std::to_string(Id("pili")), "Abuela Pili");
  stage.Run(1_s);
  stage.Shot("as it was left");
  stage.Portal().Switches().Delay(rpc::Messaging::SendMessage::Path, 5);
  GoTo("BTN_Send");
  GoTo("BTN_ClosePopup");
  stage.Get<social::NewMessage>().WriteTo(std::to_string(Id("pili")), "Abuela Pili");
  stage.Run(1_s);
  stage.Shot("on its way");
  GoTo("BTN_Send");
  stage.Run(5_s);
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::NewMessageScene));
  ASSERT_EQ(In(messaging::MESSAGES_BOX_OUT).size(), 1u);
  EXPECT_EQ(In(messaging::MESSAGES_BOX_OUT).front().body(), "Claro, abuela");
  stage.Portal().Switches().Clear();
  stage.Get<social::NewMessage>().WriteTo(std::to_string(Id("pili")), "Abuela Pili");
  stage.Run(1_s);
  EXPECT_FALSE(stage.Shows("Claro, abuela")) << "it is sent";
}

TEST_F(InboxScreen, ALetterIsSentOnceAndNotLostOnABadLine) {
  Arrive();
  stage.Get<social::NewMessage>().WriteTo(std::to_string(Id("pili")), "Abuela Pili");
  stage.Run(1_s);
  GoTo("BTN_Send");
  EXPECT_TRUE(In(messaging::MESSAGES_BOX_OUT).empty()) << "there is nothing in it yet";
  stage.Type("FLD_Message", "¡Feliz cumpleaños!");
  stage.Portal().Switches().Fail(rpc::Messaging::SendMessage::Path, engine::Status::PermissionDenied, 1);
  GoTo("BTN_Send");
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::NewMessageScene)) << "the words are still there";
  stage.Portal().Switches().LoseAnswer(rpc::Messaging::SendMessage::Path);
  stage.DoubleClick("BTN_Send");
  stage.Run(5_s);
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::NewMessageScene));
  EXPECT_EQ(In(messaging::MESSAGES_BOX_OUT).size(), 1u);
}

TEST_F(InboxScreen, ALetterThatSeemedLostArrivesOnce) {
  Arrive();
  const auto write = [&](const std::string& words, int lost) {
    stage.Type("FLD_Message", words);
    stage.Portal().Switches().LoseAnswer(rpc::Messaging::SendMessage::Path, lost);
    GoTo("BTN_Send");
    stage.Run(9_s);
  };
  const auto sent = [&] { return In(messaging::MESSAGES_BOX_OUT).size(); };
  const auto begin = [&] {
    stage.Get<social::NewMessage>().WriteTo(std::to_string(Id("pili")), "Abuela Pili");
    stage.Run(1_s);
  };
  begin();
  write("¡Feliz cumpleaños!", 5);
  ASSERT_TRUE(stage.IsOpen(core::SceneUtils::NewMessageScene)) << "nobody knows that it has arrived";
  GoTo("BTN_Send");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::NewMessageScene));
  EXPECT_EQ(sent(), 1u);

  begin();
  write("¡Feliz cumpleaños!", 5);
  EXPECT_EQ(sent(), 2u) << "known to have arrived, the same words are another letter";
  write("¡Y feliz año!", 5);
  EXPECT_EQ(sent(), 3u) << "and so are others";
  stage.Run(300_s);
  GoTo("BTN_Send");
  EXPECT_EQ(sent(), 4u) << "and the same ones much later";
}
