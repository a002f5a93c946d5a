#include "portal/lobby/liveops/live_ops_popup_controller.h"

#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/scene_utils.h"
#include "engine/system.h"
#include "localportal/http.h"
#include "shell/neighbours.h"
#include "shell/texts/mobile_localization.h"
#include "stage/stage.h"

using namespace stage::literals;
using portal::LiveOpsPopupController, portal::PopupModel;
using shell::Callback;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr const char* Scene = core::SceneUtils::LiveOpsPopupScene;

// Opens popups and writes down what they tell.
struct Opener : engine::Owner {
  Callback<> Tell(std::string what) {
    return {this, [this, what] { Told.push_back(what); }};
  }
  std::vector<std::string> Told;
};

struct Toasts : shell::IToasts {
  void ShowToast(const std::string& text, bool isPositive) override {
    Shown.push_back((isPositive ? "+ " : "- ") + text);
  }
  std::vector<std::string> Shown;
};

PopupModel Question(Opener& opener) {
  return {.title = "POPUP_CLOSE_APP_TITTLE",
          .description = "POPUP_CLOSE_APP_DESCRIPTION",
          .mainButtonText = "POPUP_CLOSE_APP_STAY",
          .denyButtonText = "POPUP_CLOSE_APP_LEAVE",
          .SuccessAction = opener.Tell("stayed"),
          .DeniedAction = opener.Tell("left"),
          .ToggleSuccessAction = opener.Tell("and more")};
}

PopupModel Offer(Opener& opener) {
  return {.title = "¡Oferta de la feria!",
          .description = "1.500.000 fichas por solo {PRICE}.\nTe quedan {DUETIME}, hasta el {DUEDATE=0:dd/MM}.",
          .hasPayment = true,
          .SpecialAction = opener.Tell("bought"),
          .showRemainingTime = true};
}

}  // namespace

STORY(LiveOpsPopup, SpeaksThePlayersLanguageAndRunsTheChoiceOnceItHasGone) {
  Opener opener;
  stage.Open<LiveOpsPopupController>(Question(opener));
  stage.Run(0.4_s);
  EXPECT_TRUE(stage.Shows("¿Ya te vas?"));
  stage.Shot("Spanish");
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  EXPECT_TRUE(stage.Shows("Gehst du schon?"));

  stage.Click("BTN_Success");
  stage.Run(0.1_s);
  EXPECT_THAT(opener.Told, IsEmpty());
  stage.Run(0.3_s);
  EXPECT_FALSE(stage.IsOpen(Scene));
  EXPECT_THAT(opener.Told, ElementsAre("stayed", "and more"));
}

STORY(LiveOpsPopup, DropsATapThatWasMeantForTheScreenBelow) {
  Opener opener;
  auto& popup = stage.Open<LiveOpsPopupController>(Question(opener));
  stage.Click("BTN_Decline");
  EXPECT_FALSE(popup.IsClosing());
  stage.Run(0.3_s);
  stage.Click("BTN_Decline");
  EXPECT_TRUE(popup.IsClosing());
  popup.Unload();
  stage.Run(1_s);
  EXPECT_THAT(opener.Told, ElementsAre("left"));
}

STORY(LiveOpsPopup, KeepsTheKeysUntilItHasGone) {
  Opener opener;
  stage.Scenes().Load("GalleryScene");  // full of buttons
  stage.Run(0.1_s);
  stage.Open<LiveOpsPopupController>(Question(opener));
  stage.Run(0.4_s);
  for (const char* next : {"BTN_Decline", "BTN_Success", "BTN_Decline"}) {
    stage.Press(Qt::Key_Tab);
    EXPECT_TRUE(stage.Find(next)->hasActiveFocus()) << next;
  }
  stage.Press(Qt::Key_Escape);  // as a tap beside it
  stage.Run(1_s);
  EXPECT_THAT(opener.Told, ElementsAre("left"));

  auto question = Question(opener);
  question.bgClickable = false;
  stage.Open<LiveOpsPopupController>(question);
  stage.Run(0.4_s);
  stage.Press(Qt::Key_Escape);  // it doesn't choose
  EXPECT_TRUE(stage.IsOpen(Scene));
  question.denyButtonText.clear();
  stage.Scenes().FindComponent<LiveOpsPopupController>()->Given(question);
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_THAT(opener.Told, ElementsAre("left", "stayed", "and more"));
}

STORY(LiveOpsPopup, SellsAnOfferWhosePriceComesLate) {
  Opener opener;
  auto& toasts = stage.App().Put<shell::IToasts>(std::make_unique<Toasts>());
  auto offer = Offer(opener);
  offer.dueDate = stage.Loop().Utc() + std::chrono::seconds(49 * 3600 + 5 * 60 + 9);
  auto& popup = stage.Open<LiveOpsPopupController>(offer);
  stage.Run(0.4_s);
  stage.Shot("waiting");
  EXPECT_FALSE(stage.Shows("fichas por solo"));
  offer.Late->SetPricePoint("4,99 €");
  EXPECT_TRUE(stage.Shows("1.500.000 fichas por solo 4,99 €."));
  EXPECT_TRUE(stage.Shows("Te quedan 49:05:0"));
  stage.Run(5_s);
  EXPECT_TRUE(stage.Shows("Te quedan 49:05:0"));
  stage.Run(5_s);
  EXPECT_TRUE(stage.Shows("Te quedan 49:04:5"));

  stage.Click("BTN_Success");
  stage.Click("BTN_Close");  // an answer is on its way: nothing can be pressed
  EXPECT_THAT(opener.Told, ElementsAre("bought"));
  EXPECT_FALSE(popup.IsClosing());
  auto& bus = stage.Get<core::UiBus>();
  bus.Send(shell::OnIAPProcessCancelled());
  stage.Click("BTN_Success");
  bus.Send(shell::OnIAPResult{.success = false});
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen(Scene));
  EXPECT_THAT(static_cast<Toasts&>(toasts).Shown,
              ElementsAre("- La compra no ha salido adelante. Si aun así se te ha cobrado, escríbenos."));
}

STORY(LiveOpsPopup, TakesAnOfferAwayOnceItsTimeIsUp) {
  Opener opener;
  const auto open = [&](int seconds) {
    auto offer = Offer(opener);
    offer.pricePoint = "4,99 €";
    offer.dueDate = stage.Loop().Utc() + std::chrono::seconds(seconds);
    stage.Open<LiveOpsPopupController>(offer);
    stage.Run(3_s);
  };
  open(5);
  EXPECT_TRUE(stage.IsOpen(Scene));
  stage.Run(4_s);
  EXPECT_FALSE(stage.IsOpen(Scene));

  open(5);
  stage.Click("BTN_Success");
  stage.Run(10_s);
  EXPECT_TRUE(stage.IsOpen(Scene)) << "it is being paid";
  stage.Get<core::UiBus>().Send(shell::OnIAPProcessCancelled());
  stage.Run(2_s);
  EXPECT_FALSE(stage.IsOpen(Scene));

  open(-1);
  stage.Run(10_s);
  EXPECT_TRUE(stage.IsOpen(Scene)) << "it has no end, or the clock is wrong";
}

STORY(LiveOpsPopup, TellsOfAnEarlierPurchaseThatWentThrough) {
  Opener opener;
  auto& toasts = stage.App().Put<shell::IToasts>(std::make_unique<Toasts>());
  stage.Open<LiveOpsPopupController>(Question(opener));
  stage.Get<core::UiBus>().Send(shell::OnIAPResult{.success = true, .chips = 1'500'000});
  stage.Run(0.5_s);
  EXPECT_THAT(opener.Told, ElementsAre("left"));
  EXPECT_THAT(static_cast<Toasts&>(toasts).Shown, ElementsAre("+ ¡Tu compra ya está aquí: 1.500.000 fichas!"));
}

STORY(LiveOpsPopup, OpensOnlyWebAddressesOutsideTheApp) {
  auto& popup = stage.Open<LiveOpsPopupController>({.title = "INFO",
                                                    .description = "SOON",
                                                    .mainButtonText = "ACCEPT",
                                                    .hasDeepLink = true,
                                                    .deepLinkURI = "file:///etc/passwd#http",
                                                    .hasExternalLink = true,
                                                    .externalLinkURL = "https://example.com/news"});
  stage.Run(0.4_s);
  stage.Click("BTN_Success");
  EXPECT_FALSE(popup.IsClosing());
  popup.Given({.mainButtonText = "ACCEPT", .hasDeepLink = true, .deepLinkURI = "file:///etc/passwd#http"});
  stage.Click("BTN_Success");
  EXPECT_TRUE(popup.IsClosing());
  EXPECT_THAT(stage.Get<engine::System>().Opened(), ElementsAre("https://example.com/news"));
}

STORY(LiveOpsPopup, HoldsLongTextsAndAPicture) {
  const auto& web = stage.Portal().Get<localportal::Http>();
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Open<LiveOpsPopupController>(
      {.title = "Benachrichtigungseinstellungen für Freundschaftsanfragen",
       .description = "Ein sehr langer Text wird kleiner, damit er auf das Blatt passt.\n\nMöchtest du benachrichtigt "
                      "werden, sobald deine Freundinnen und Freunde eine neue Runde beginnen, "
                      "ein Turnier eröffnen oder dir eine Einladung schicken?",
       .mainButtonText = "Benachrichtigungen einschalten",
       .denyButtonText = "Vielleicht ein andermal",
       .toggleText = "Nicht mehr fragen",
       .backgroundTexture = web.Address() + "/art/gift.png"});
  stage.Run(0.7_s);
  stage.Shot("no room for the picture");
  stage.Scenes().FindComponent<LiveOpsPopupController>()->Given(
      {.title = "Ein Geschenk für dich",
       .description = "Heute gibt es an jedem Tisch doppelt so viele Chips wie sonst. Viel Spaß!",
       .mainButtonText = "Abholen",
       .backgroundTexture = web.Address() + "/art/money.png"});
  stage.Run(0.7_s);
}
