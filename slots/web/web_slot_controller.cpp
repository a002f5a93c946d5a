#include "slots/web/web_slot_controller.h"

#include <QtCore/QDebug>
#include <QtCore/QUrl>

#include "core/event_bus.h"
#include "core/scene_utils.h"
#include "engine/device.h"
#include "engine/packed.h"
#include "engine/scenes.h"
#include "engine/web_form.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "portal/hud/hud_view.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/the_lobby_controller.h"
#include "shell/popup/question.h"
#include "shell/sound/sound_service.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/text_table.h"
#include "shell/toolkit/web/web_view_service.h"
#include "slots/platform/account_calls.h"
#include "slots/platform/platform.h"
#include "slots/platform/slots_floor.h"

namespace slots {
namespace {

using engine::Answer, shell::operator""_text;

constexpr const char *MuteMusic = "window.Kalamba.GUI.muteMusic();", *MuteSound = "window.Kalamba.GUI.muteSound();",
                     *UnmuteSound = "window.Kalamba.GUI.unmuteSound();",
                     *UnmuteMusic = "window.Kalamba.GUI.unmuteMusic();";
constexpr double SecondsBeforeSound = 15, TopBar = 138, BelowBar = 50, BesideButtons = 144;

// How the game shall look inside the portal.
constexpr const char* BadgeParameters = R"({"showGameUi":true,"showGameInfoBar":true,"showLoaderContinueButton":false,)"
                                        R"("showMobileSoundPrompt":false,"skipInsufficientFundsCheck":true})";

// As the other company calls the player's language.
std::string LanguageCode() {
  const std::string language = engine::App::Current().Get<shell::MobileLocalization>().CurrentLanguage();
  for (const auto& [two, three] : {std::pair("es", "spa"), std::pair("fr", "fra"), std::pair("it", "ita"),
                                   std::pair("pt", "por"), std::pair("de", "ger")})
    if (language == two) return three;
  return "eng";
}

std::string Filled(std::string pattern, const std::vector<std::string>& values) {
  for (size_t i = 0; i < values.size(); ++i) {
    const std::string tag = "{" + std::to_string(i) + "}";
    for (size_t at = 0; (at = pattern.find(tag, at)) != pattern.npos; at += values[i].size())
      pattern.replace(at, tag.size(), values[i]);
  }
  return pattern;
}

// The portal's bars ask for it whatever is open.
struct WebSlotView : portal::IWebSlotView {
  void SetActive(bool isActive) override {
    if (auto* slot = Get<engine::Scenes>().FindComponent<WebSlotController>()) slot->SetActive(isActive);
  }
};
const engine::Provides<portal::IWebSlotView, WebSlotView> providesWebSlot;

}  // namespace

std::string WebSlotController::ParseQueryParameter(const std::string& url, const std::string& name) {
  const size_t question = url.find('?');
  const std::string query = question == url.npos ? url : url.substr(question + 1);
  for (size_t start = 0; start <= query.size();) {
    const size_t end = std::min(query.find('&', start), query.size());
    const std::string piece = query.substr(start, end - start);
    if (const size_t equals = piece.find('='); equals != piece.npos && piece.substr(0, equals) == name)
      return piece.substr(equals + 1);
    start = end + 1;
  }
  return {};
}

WebSlotController::~WebSlotController() {
  EndLife();
  if (!engine::App::IsRunning() || !m_page) return;
  auto& app = engine::App::Current();
  app.Get<shell::WebViewService>().DisposeCurrentWebView();
  app.Get<Platform>().Ask(CloseGame{}, {});
  app.Get<portal::Purse>().Read();  // the page may not have told what its last spin has paid
}

void WebSlotController::Awake() {
  On("BTN_Machines", [] { engine::App::Current().Get<SlotsFloor>().GoTo(SlotsFloor::Lobby); });
  auto& scenes = Get<engine::Scenes>();
  // The lobby holds the scene that it closes, over which this one lies.
  Get<core::UiBus>().On<portal::OnGameClosed>(this, [this, &scenes](const auto&) { scenes.Spawn("Hold", *InScene()); });
  const auto* bar = scenes.FindComponent<portal::HUDView>();
  if (const QQuickItem* buttons = bar ? bar->GetLateralButtons() : nullptr) {  // which come with the game
    const auto makeRoom = [this, buttons] { Set(m_left, buttons->width() > 0 ? buttons->width() + BesideButtons : 0); };
    connect(buttons, &QQuickItem::widthChanged, this, makeRoom);
    makeRoom();
  }
  Set(m_top, TopBar + BelowBar);
  scenes.OnLoaded(this, [this](const engine::Scene& scene) {
    if (scene.Name() != SceneName && scene.Name() != core::SceneUtils::ToastsScene) m_over.insert(scene.Name());
    ShowOrHide();
  });
  scenes.OnUnloaded(this, [this](const std::string& scene) {
    m_over.erase(scene);
    ShowOrHide();
  });
  Open();
}

std::string WebSlotController::AddressFor(const std::string& token) const {
  const auto& game = m_given.Game;
  const std::string& address =
      game.KalambaMobileLaunchUrl.empty() ? game.KalambaLaunchUrl : game.KalambaMobileLaunchUrl;
  return Filled(address, {token, "false", LanguageCode()}) + "&" +
         engine::Encoded({{"badgeParameters", BadgeParameters}});
}

engine::Routine WebSlotController::Open() {
  co_await engine::NextFrame();
  if (auto* panel = portal::BetPanelController::Instance()) panel->SetActionsEnabled(false);
  co_await Get<Platform>().Ready();
  const auto told = co_await Get<Platform>().Ask(GetKalambaUserToken{m_given.Game.ID});
  if (told && !told.Data.Token.empty()) {
    m_given.Admitted.Succeed({});
    co_return Load(AddressFor(told.Data.Token), told.Data.Token);
  }
  m_given.Opened.Fail(told ? engine::Status::DataLoss : told.Code, "no token");
}

void WebSlotController::Load(const std::string& url, const std::string& token) {
  const QUrl address(QString::fromStdString(url));
  const std::string pictures = engine::App::Current().Setting(
      "web-slot-pictures", (address.scheme() + "://" + address.authority()).toStdString());
  Set(m_background, QString::fromStdString(pictures + "/static/assets/" + ParseQueryParameter(url, "gameCode") +
                                           "/Backgrounds/background@0.5x.jpg"));
  auto& service = Get<shell::WebViewService>();
  const auto loaded = [this, token](const engine::Result<engine::Nothing>& result) {
    auto* page = Get<shell::WebViewService>().GetCurrentWebView();
    auto* panel = portal::BetPanelController::Instance();
    if (!result || !page || !panel) return m_given.Opened.Fail(engine::Status::Unavailable, "the page doesn't come");
    m_page.emplace(*page, *panel, token);
    page->Run(engine::Packed::Read("web/slot_page.js").Data);
    m_isLoaded = true;
    ShowOrHide();
    FixSound();
    Get<shell::SoundService>().OnSoundChangedCallback(this, [this](bool isOn) {
      isOn ? Tell({UnmuteSound, UnmuteMusic}) : Tell({MuteMusic, MuteSound});
    });
    m_given.Opened.Succeed({});
  };
  const auto closed = [](const engine::Result<engine::Nothing>& result) {
    auto* lobby = portal::TheLobbyController::Instance();
    if (!lobby || result.Code == engine::Status::Cancelled) return;
    lobby->CloseCurrentGame();
    if (!result)
      shell::Ask({.title = "POPUP_ERROR_TITLE"_text, .description = "ERROR_OTHER"_text, .success = "ACCEPT"_text});
  };
  service.OpenWebView(url, m_place, {this, loaded}, {this, closed});
}

// The page begins silent on some devices, whatever its own switch says.
engine::Routine WebSlotController::FixSound() {
  if (!Get<shell::SoundService>().Enabled()) co_return void(Tell({MuteMusic, MuteSound}));
  co_await engine::Seconds(SecondsBeforeSound);
  if (!Get<shell::SoundService>().Enabled()) co_return;
  Tell({MuteMusic, MuteSound, UnmuteSound, UnmuteMusic});
}

// One after the other.
engine::Routine WebSlotController::Tell(std::vector<const char*> scripts) {
  for (const char* script : scripts)
    co_await Answer<std::string>([script](engine::Reply<std::string> said) {
      if (auto* page = Get<shell::WebViewService>().GetCurrentWebView()) return page->Run(script, std::move(said));
      said.Fail(engine::Status::Unavailable, "it is closed");
    });
}

void WebSlotController::SetActive(bool isActive) {
  m_isActive = isActive;
  ShowOrHide();
}

void WebSlotController::ShowOrHide() {
  const bool isSeen = m_isLoaded && m_isActive && m_over.empty();
  if (isSeen == m_isSeen) return;
  Set(m_isSeen, isSeen);
  if (m_page && !isSeen) m_page->Hide();
  auto* page = Get<shell::WebViewService>().GetCurrentWebView();
  if (!page) return;
  page->SetOpacity(isSeen ? 1 : 0);
  isSeen ? page->Show(true, shell::WebViewService::FADE_DURATION, {}) : page->Hide(false, 0, {});
}

}  // namespace slots
