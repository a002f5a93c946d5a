#include "portal/hud/offer_button_component.h"

#include <QtCore/QDebug>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/scenes.h"
#include "liveops/live_ops_manager.h"
#include "portal/events.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/neighbours.h"
#include "portal/rewards/countdown_texts.h"
#include "shell/popup/popup_events.h"
#include "shell/sound/sound_service.h"

namespace portal {
namespace {

constexpr double BetweenOperations = 0.4;  // one popup has gone, and the next may come
constexpr double BetweenRefreshes = 30;    // of an offer that is over and still there, or that nobody told of

}  // namespace

void OfferButtonComponent::Awake() {
  On("BTN_OFFER", [this] { OnOfferButtonPressed(); });
  auto& bus = Get<core::UiBus>();
  bus.On<OnLobbyInitialized>(this, [this](const auto&) { SendRefresh(); });
  bus.On<OnIAPResult>(this, [this](const OnIAPResult& result) {
    if (!Get<ShopVisit>().IsFromOfferButton) return;
    m_isPurchased |= result.success;
    SendRefresh();
  });
  TryToActivateButton();
}

std::optional<QPointF> OfferButtonComponent::SpawnPoint() const {
  const auto* button = Item("BTN_OFFER");
  if (!button || !button->isVisible() || !InScene()) return std::nullopt;
  return button->mapToItem(InScene(), QPointF(button->width() / 2, button->height() / 2));
}

void OfferButtonComponent::SendRefresh() {
  Get<liveops::LiveOpsManager>().Refresh<liveops_api::OnOfferButton>({this, [this](const auto& answer) {
                                                                        TryToActivateButton();
                                                                        if (!answer) m_timer = RefreshLater();
                                                                      }});
}

engine::Routine OfferButtonComponent::RefreshLater() {
  co_await engine::RealSeconds(BetweenRefreshes);
  SendRefresh();
}

// The lobby's content says whether there is a button, and the button's own whether there is anything behind it.
void OfferButtonComponent::TryToActivateButton() {
  m_onOfferBtn = ClientLiveopsController(ON_OFFER_BUTTON);
  m_isOffered = false;
  m_thumbnail.clear();
  bool isKnown = false;
  const ClientLiveopsController onLobby(ON_LOBBY);
  if (onLobby.Point())
    for (const auto& entry : onLobby.Point()->Operations()) {
      if (!entry->Operation->has_show_offer_button()) continue;
      const auto& offer = entry->Operation->show_offer_button().offer_button();
      m_thumbnail = QString::fromStdString(offer.thumbnail());
      isKnown = true;
      for (const auto& point : offer.button().operation().activate_decision_points().decision_points())
        if (point.has_on_offer_button()) ProcessOnOfferButton();
    }
  if (onLobby.Point() && !isKnown) ProcessOnOfferButton();
  if (!m_isOffered) {
    m_timeLeft.clear();
    m_timer.Stop();
  }
  Q_EMIT changed();
}

void OfferButtonComponent::ProcessOnOfferButton() {
  qInfo("[OfferButtonComponent] Try to activate: %d", m_onOfferBtn.GetOperationsCount());
  m_isOffered = m_onOfferBtn.GetOperationsCount() > 0;
  if (!m_isOffered) return;
  m_timer.Stop();
  m_timeLeft.clear();
  for (const auto& entry : m_onOfferBtn.Point()->Operations()) {
    const auto& info = entry->Operation->meta_info();
    if (!entry->Operation->has_show_popup() || !info.show_remaining_time() || !info.has_until()) continue;
    m_offerValidUntil = engine::Loop::Wall(std::chrono::seconds(info.until().seconds()));
    m_timer = UpdateTimer();
  }
}

// An offer that ends makes room for the next.
engine::Routine OfferButtonComponent::UpdateTimer() {
  bool hasRun = false;
  for (;;) {
    const auto left =
        std::chrono::ceil<std::chrono::seconds>(m_offerValidUntil - engine::Loop::Current().Utc()).count();
    if (left <= 0) break;
    const auto text = TwoDigits(left / 3600) + ":" + TwoDigits(left / 60 % 60) + ":" + TwoDigits(left % 60);
    Set(m_timeLeft, text);
    hasRun = true;
    co_await engine::RealSeconds(1);
  }
  Set(m_timeLeft, QString());
  if (!hasRun) co_await engine::RealSeconds(BetweenRefreshes);
  SendRefresh();
}

void OfferButtonComponent::OnOfferButtonPressed() {
  Get<shell::SoundService>().Play(shell::ClipType::BUTTON_CLICK);
  if (m_isOpen || Get<core::INavigationService>().SceneExists(core::SceneUtils::LiveOpsPopupScene)) return;
  m_onOfferBtn.CheckResetShownOperations();
  if (m_onOfferBtn.GetNotShownOperationsCount() == 0) return;
  Get<ShopVisit>().IsFromOfferButton = true;
  Set(m_isOpen, true);
  FollowOperations();
}

// The queue doesn't tell when it ends in a game, a purchase or a link: it is over when nothing more opens. What
// explains the offer ends it too, but leads on to the offer.
engine::Routine OfferButtonComponent::FollowOperations() {
  bool isExplained = false;
  do {
    const auto queue = m_onOfferBtn;
    queue.RunOperations();
    co_await engine::Seconds(BetweenOperations);
    isExplained = Get<engine::Scenes>().IsLoaded(core::SceneUtils::OfferDialogScene);
    while (!Get<OperationsConsumer>().IsClear()) {
      co_await engine::Until([this] { return Get<OperationsConsumer>().IsClear(); });
      co_await engine::Seconds(isExplained ? 0 : BetweenOperations);
    }
  } while (isExplained && m_onOfferBtn.GetNotShownOperationsCount() > 0);
  OnNoMoreLiveopsOperations();
}

void OfferButtonComponent::OnNoMoreLiveopsOperations() {
  Set(m_isOpen, false);
  Get<ShopVisit>().IsFromOfferButton = false;
  m_onOfferBtn.CheckResetShownOperations();
  if (std::exchange(m_isPurchased, false))
    Get<core::UiBus>().Send(
        shell::PopupEvents::OnShowRateAppPopup{.decissionPoint = shell::RateUpDecissionPoints::AfterPayment});
}

}  // namespace portal
