// Players' pictures and names.
#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "shell/toolkit/chat/safe_text.h"
#include "shell/toolkit/player/avatar_display_once_component.h"
#include "shell/toolkit/player/mobile_constants.h"
#include "shell/toolkit/player/open_user_profile.h"
#include "shell/toolkit/player/player_name.h"
#include "stage/stage.h"

using namespace stage::literals;

namespace {

QImage Photo(QColor color, int size = 64) {
  QImage photo(size, size, QImage::Format_RGB32);
  photo.fill(color);
  return photo;
}

// Answers when the test says.
struct Avatars : shell::IAvatarsManager {
  void LoadAvatar(const std::string& userId, const std::string& url, shell::AvatarDisplay,
                  engine::Reply<QImage> reply) override {
    Asked.push_back(userId + " " + url);
    Replies[userId] = std::move(reply);
  }
  std::vector<std::string> Asked;
  std::map<std::string, engine::Reply<QImage>> Replies;
};

struct Seen : engine::Owner {};

}  // namespace

STORY(Avatar, SurvivesBeingGivenAnotherPlayer) {
  auto& avatars = static_cast<Avatars&>(stage.App().Put<shell::IAvatarsManager>(std::make_unique<Avatars>()));
  const auto opening = stage.Scenes().Load("GalleryScene");
  stage.RunUntil([&] { return opening.IsDone(); });
  stage.Click("TAB_Toolkit");
  auto* avatar = stage.Find("BTN_Avatar");
  const auto give = [&](const char* id, const char* url) {
    avatar->setProperty("userId", id);
    avatar->setProperty("userName", id);
    avatar->setProperty("avatarUrl", url);
    stage.Run(0.05_s);
  };
  const auto shown = [&] {
    auto* component = engine::Scenes::FindIn<shell::AvatarDisplayOnceComponent>(avatar);
    const QImage photo = component->property("photo").value<QImage>();
    return photo.isNull() ? QColor() : photo.pixelColor(0, 0);
  };

  give("ana", "http://a/ana");
  give("bea", "http://a/bea");
  avatars.Replies["ana"].Succeed(Photo(Qt::red));  // too late
  EXPECT_FALSE(shown().isValid());
  avatars.Replies["bea"].Succeed(Photo(Qt::green));
  EXPECT_EQ(shown(), QColor(Qt::green));
  stage.Run(0.4_s);
  stage.Shot("photo");

  const auto asked = avatars.Asked.size();
  give("bea", "http://a/bea");
  EXPECT_EQ(shown(), QColor(Qt::green)) << "the same picture stays";
  EXPECT_EQ(avatars.Asked.size(), asked);
  give("bea", "http://a/bea-in-new-clothes");
  EXPECT_EQ(shown(), QColor(Qt::green)) << "until the new one is there";
  avatars.Replies["bea"].Succeed(Photo(Qt::cyan));
  EXPECT_EQ(shown(), QColor(Qt::cyan));

  give("dot", "http://a/dot");
  avatars.Replies["dot"].Succeed(Photo(Qt::blue, 8));
  EXPECT_FALSE(shown().isValid()) << "a dot stands for no picture";
  give("cleo", "http://a/cleo");
  avatars.Replies["cleo"].Fail(engine::Status::NotFound, "gone");
  EXPECT_FALSE(shown().isValid());

  // The slots' lists know names and addresses only: it is the same player, with the same animal.
  const auto animal = [&] {
    return engine::Scenes::FindIn<shell::AvatarDisplayOnceComponent>(avatar)->property("standIn").toString();
  };
  give("77", "");
  const QString known = animal();
  avatar->setProperty("userId", "");
  avatar->setProperty("avatarUrl", "http://a/render?id=77&size=sd");
  stage.Run(0.05_s);
  avatars.Replies["77"].Succeed(Photo(Qt::blue, 8));
  EXPECT_EQ(animal(), known);
  EXPECT_FALSE(known.isEmpty());

  // A line that fails is no answer: the picture comes as soon as it can.
  const auto toldGone = avatars.Asked.size();
  stage.Run(80_s);
  EXPECT_EQ(avatars.Asked.size(), toldGone) << "there is none";
  give("dora", "http://a/dora");
  avatars.Replies["dora"].Fail(engine::Status::Unavailable, "no line");
  stage.Run(6_s);
  avatars.Replies["dora"].Fail(engine::Status::Unavailable, "no line");
  stage.Run(60_s);
  EXPECT_EQ(avatars.Asked.size(), toldGone + 2) << "nobody storms the server";
  stage.Run(15_s);
  avatars.Replies["dora"].Succeed(Photo(Qt::yellow));
  EXPECT_EQ(shown(), QColor(Qt::yellow));

  // Nobody in particular is the player.
  net::OnLoginEvent login;
  login.UserId = "me";
  login.Username = "Lucia";
  stage.Get<net::SessionService>().FillWithLoginData(login);
  stage.Get<profile::UserSessionData>().UserAvatar = "http://a/me";
  give("", "");
  EXPECT_EQ(avatars.Asked.back(), "me http://a/me");

  Seen seen;
  std::vector<std::string> asking;
  stage.Get<core::UiBus>().On<shell::OnOpenUserProfileRequest>(
      &seen, [&](const auto& request) { asking.push_back(request.id + " " + request.name + " " + request.origin); });
  stage.Click("BTN_Avatar");
  give("bea", "http://a/bea");
  avatar->setProperty("origin", "CHAT");
  stage.Click("BTN_Avatar");
  stage.Click("BTN_Chips");
  EXPECT_THAT(asking, testing::ElementsAre("me Lucia ", "bea bea CHAT"));
}

STORY(Chat, ReadsAsItWasWritten) {
  const shell::SafeText text;
  const std::vector<std::pair<const char*, const char*>> cases = {
      {"<img src=\"http://evil/x.png\">", "&lt;img src=&quot;http://evil/x.png&quot;&gt;"},
      {"a & <b>b</b>\nc", "a &amp; &lt;b&gt;b&lt;/b&gt;<br>c"},
      {"hi <sprite name=\"1f600\">", "hi 😀"},
      {"<sprite name=\"3c\">b>", "&lt;b&gt;"},
      {"<sprite name=\"d83d\">", "�"},
  };
  for (const auto& [sent, shown] : cases) EXPECT_EQ(text.chat({}, {}, sent), QString(shown)) << sent;
  EXPECT_EQ(text.chat("<i>Ana", Qt::red, "hi"), "<font color=\"#ff0000\">&lt;i&gt;Ana</font>&nbsp; hi");
}

STORY(Player, IsCalledByTheirNameAndAGuestAGuest) {
  const auto signIn = [&](const char* name, bool isGuest) {
    net::OnLoginEvent login;
    login.UserId = "me";
    login.Username = name;
    login.IsGuest = isGuest;
    stage.Get<net::SessionService>().FillWithLoginData(login);
    return shell::MobileConstants::GetDisplayUsername();
  };
  EXPECT_EQ(signIn("lucia", false), "lucia");
  EXPECT_EQ(signIn("", true), "");
  EXPECT_EQ(signIn("a8f3", true), "Invitado");
  EXPECT_EQ(shell::PlayerName("me", "a8f3"), "Invitado") << "wherever a server names them";
  EXPECT_EQ(shell::PlayerName("them", "a8f3"), "A8f3");
}

TEST(PlayerName, BeginsWithCapitals) {
  for (const auto& [name, shown] : {std::pair("blue river", "Blue River"), std::pair("RIVER", "RIVER"),
                                    std::pair("marco_77", "Marco_77"), std::pair("guest2b", "Guest2b"),
                                    std::pair("77ana-maría", "77Ana-María"), std::pair("élodie d'arc", "Élodie D'arc"),
                                    std::pair("McQueen III 🙂", "Mcqueen III 🙂"), std::pair("", "")})
    EXPECT_EQ(shell::PlayerName(name), shown);
}

TEST(MobileUtils, ContainsAnySymbol) {
  for (const char* name : {"", "ana", "ana22"}) EXPECT_FALSE(shell::MobileUtils::ContainsAnySymbol(name)) << name;
  for (const char* name : {"Ana", "ana b", "ana-b", "aña"})
    EXPECT_TRUE(shell::MobileUtils::ContainsAnySymbol(name)) << name;
}
