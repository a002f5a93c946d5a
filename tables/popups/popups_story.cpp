// The popups that tables and their lobby share.
#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/table_lobby.h"
#include "iam/api/banning/v1/banning.rpc.h"
#include "net/session_service.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"
#include "tables/popups/out_of_chips_popup_controller.h"
#include "tables/popups/time_left.h"
#include "tables/popups/tutorial_popup_controller.h"

using namespace stage::literals;
namespace banning = iam::api::banning::v1;

namespace {

struct Listener : engine::Owner {};

// Something of the tables in a scene of its own.
void PutOnStage(stage::Stage& stage, const char* qml) {
  const auto opening = stage.Scenes().Load("ProbeScene");
  stage.RunUntil([&] { return opening.IsDone(); });
  QQmlComponent component(&stage.Scenes().Qml());
  component.setData(qml, QUrl(QStringLiteral("qrc:/rooms/tables/Popup.qml")));
  auto* item = qobject_cast<QQuickItem*>(component.create());
  ASSERT_TRUE(item) << component.errorString().toStdString();
  item->setParent(opening.Loaded());
  item->setParentItem(opening.Loaded());
  stage.Run(0.5_s);
}

}  // namespace

STORY(OutOfChips, SaysHowItEnded) {
  stage::SignIn(stage);
  Listener listener;
  std::vector<std::string> heard;
  auto& bus = stage.Get<core::UiBus>();
  bus.On<tables::OnOutOfChipsPopupClosed>(&listener, [&](const auto&) { heard.push_back("closed"); });
  bus.On<tables::OnOutOfChipsPopupClosedByOpeningShop>(&listener, [&](const auto&) { heard.push_back("shop"); });
  stage.Open<tables::OutOfChipsPopupController>();
  stage.Run(0.4_s);
  stage.Shot("chips");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("OUT_OF_CHIPS_VIDEOS")))
      << "there is nothing free in the shop";
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Run(0.1_s);
  stage.Shot("chips-de");
  stage.Click("BTN_OutOfChips");
  stage.Run(1_s);
  stage.Open<tables::OutOfChipsPopupController>();
  stage.Run(0.4_s);
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_THAT(heard, testing::ElementsAre("shop", "closed"));
}

STORY(Kicked, CountsDownToTheEndOfTheBan) {
  stage::SignIn(stage);
  stage.Get<net::SessionService>().SetParentGameId("rummy");
  stage.Portal().On<rpc::Banning::CheckBans>([&](const auto&, const banning::CheckBansRequest& request) {
    banning::CheckBansResponse response;
    if (request.resource_id() != "game:rummy") return response;
    auto& ban = *response.add_bans();
    ban.set_id("b");
    ban.set_resource_id(request.resource_id());
    ban.mutable_create_time()->set_seconds(
        std::chrono::duration_cast<std::chrono::seconds>(stage.Loop().Utc().time_since_epoch()).count());
    ban.mutable_duration()->set_seconds(3725);
    return response;
  });
  PutOnStage(stage, "import tables\nPlayerKickedPopup {}");
  stage.Run(1_s);
  stage.Shot("kicked");
  EXPECT_TRUE(stage.Shows("1h 2m 4s"));
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Banning::CheckBans>().size(), 6u);
}

TEST(KickedTime, IsTold) {
  const std::vector<std::pair<int64_t, const char*>> cases = {
      {86400 + 303, "1d 0h 5m 3s"}, {45, "45s"}, {3610, "1h 0m 10s"}, {120, "2m 0s"}};
  for (const auto& [seconds, text] : cases) EXPECT_EQ(tables::TimeLeft(seconds), text);
}

STORY(Tutorial, TurnsItsPagesAndShowsTheRules) {
  stage::SignIn(stage);
  stage.Get<shell::MobileLocalization>().ParseLocalizationData(R"({"entries": [
      {"key": "PAGE1", "texts": [{"lang": "es", "text": "Robar"}]},
      {"key": "PAGE2", "texts": [{"lang": "es", "text": "Cerrar"}]}]})");
  PutOnStage(stage, R"(
import QtQuick
import shell
import tables
TutorialPopup {
    game: "rummy"
    titles: "PAGE"
    more: "Wer zuerst keine Karten mehr hat, gewinnt."
    TutorialPage {
        text: "Draw a card, lay down what fits, and throw one away."
        Picture { name: "rummy"; size: 300; anchors.centerIn: parent }
    }
    TutorialPage { text: "Whoever has no cards left wins the round." }
})");
  // A scene of a game's own would show it by itself.
  auto* tutorial = engine::Scenes::FindIn<tables::TutorialPopupController>(stage.Scenes().Named("ProbeScene"));
  tutorial->setProperty("isShown", true);
  stage.Run(0.5_s);
  stage.Shot("first");
  EXPECT_FALSE(stage.Find("BTN_Previous"));
  stage.Click("BTN_Next");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Whoever has no cards left wins the round."));
  EXPECT_FALSE(stage.Find("BTN_Next"));
  stage.Click("BTN_Rules");
  stage.Run(0.2_s);
  stage.Shot("rules");
  EXPECT_TRUE(stage.Shows("Cerrar")) << "what a rule is about";
  stage.Click("BTN_Close");
}
