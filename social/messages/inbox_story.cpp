#include "localportal/social/letters.h"
#include "social/people/among_people.h"

using namespace stage::literals;

namespace {

using InboxScreen = social::AmongPeople;

}  // namespace

TEST_F(InboxScreen, ALetterIsReadAnsweredAndThrownAway) {
  Arrive();
  auto& post = stage.Portal().Get<localportal::Letters>();
  const auto me = *stage.Portal().Get<localportal::Accounts>().Find(Me());
  for (const auto& welcome :
       post.Of(me, quillongames::api::messaging::MESSAGES_BOX_IN, quillongames::api::messaging::MESSAGE_STATUS_ALL, 1))
    post.Delete(Me(), std::stoll(welcome.id()));
  post.Send(Id("marco"), Me(), "¡Menuda partida la de ayer! ¿Me das la revancha?");
  post.Send(Id("pili"), Me(), "Cariño, ¿jugamos al chinchón esta tarde?");
  stage.Run(1_s);
  GoTo("BTN_INBOX");
  stage.Shot("letters");
  GoTo("BTN_Letter");
  stage.Shot("letter");
  GoTo("BTN_Reply");
  stage.Type("FLD_Message", "¡A las seis!");
  stage.Shot("answer");
  GoTo("BTN_Send");
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::InboxScene)) << "the player is back where they were";
  const auto sent =
      post.Of(me, quillongames::api::messaging::MESSAGES_BOX_OUT, quillongames::api::messaging::MESSAGE_STATUS_ALL, 1);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent.front().body(), "¡A las seis!");
  GoTo("BTN_Letter");
  GoTo("BTN_Delete");
  stage.Shot("deleted");
  GoTo("BTN_ClosePopup");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::InboxScene));
}
