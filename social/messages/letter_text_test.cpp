#include <gtest/gtest.h>

#include "social/messages/inbox_controller.h"

TEST(LetterText, HasLinksOnlyFromThePortalAndNeverMarkup) {
  using namespace quillongames::api::messaging;
  const auto shown = [](MessageSenderRole role, const char* body) {
    Message letter;
    letter.set_sender_role(role);
    letter.set_body(body);
    return social::InboxController::PrepareTextForLinks(letter).toStdString();
  };
  constexpr auto Portal = MESSAGE_SENDER_ROLE_ADMIN, Player = MESSAGE_SENDER_ROLE_REGULAR;
  EXPECT_EQ(shown(Portal, "See www.veltra.example  now"),
            "See <a href=\"https://www.veltra.example\">www.veltra.example</a>  now");
  EXPECT_EQ(shown(Portal, "http://a/?b=1&c=\"2\""),
            "<a href=\"http://a/?b=1&amp;c=&quot;2&quot;\">http://a/?b=1&amp;c=&quot;2&quot;</a>");
  EXPECT_EQ(shown(Portal, "(www.veltra.example)"), "(www.veltra.example)");
  EXPECT_EQ(shown(Player, "See www.veltra.example"), "See www.veltra.example");
  EXPECT_EQ(shown(Player, "<img src='http://a'>\n1 < 2"), "&lt;img src='http://a'&gt;<br>1 &lt; 2");
}
