#include "portal/lobby/liveops/live_ops_popup_controller.h"

#include "core/event_bus.h"
#include "engine/system.h"
#include "engine/web.h"
#include "portal/lobby/liveops/purchaser.h"
#include "portal/lobby/the_lobby_director.h"
#include "portal/rewards/countdown_texts.h"
#include "portal/tiles/downloads_tracker.h"
#include "shell/neighbours.h"
#include "shell/scene_management.h"
#include "shell/texts/dates.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"
#include "telemetry/deeplinks/deep_link_manager.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {

using shell::MobileLocalization;
using shell::operator""_text;
using telemetry::ActionTriggersTracker, telemetry::TriggerType;

namespace {

// A finger that was still on the screen when the popup came up has not answered it.
constexpr double SecondsBeforeDeny = 0.3;
constexpr std::string_view PriceTag = "{PRICE}", DueTimeTag = "{DUETIME}", DueDateTag = "{DUEDATE=";

// {DUEDATE=0:dd/MM}: the first such tag, wherever it stands in the text.
void FillDueDate(std::string& text, engine::Loop::Wall dueDate) {
  const size_t start = text.find(DueDateTag);
  const size_t end = text.find('}', start);
  if (start == text.npos || end == text.npos) return;
  const std::string tag = text.substr(start, end + 1 - start);
  const size_t colon = tag.find(':');
  const std::string format = colon == tag.npos ? "d" : tag.substr(colon + 1, tag.size() - colon - 2);
  Replace(text, tag, shell::FormatDate(dueDate, format));
}

}  // namespace

void LiveOpsPopupController::Ending::TriggerCallbacksClosed() {
  (ItsSuccessAction ? Model.SuccessAction : Model.DeniedAction)();
  (ItsSuccessAction ? Model.ToggleSuccessAction : Model.ToggleDeniedAction)();
}

void LiveOpsPopupController::Given(const PopupModel& model) {
  if (!m_ending) {
    m_ending = std::make_shared<Ending>();
    OnModuleClosed(&Get<shell::SceneManagement>(), [ending = m_ending] { ending->TriggerCallbacksClosed(); });
  } else {
    m_ending->Model.Late->Changed.Remove(this);
  }
  m_ending->Model = model;
  m_canEnd = false;
  model.Late->Changed.Add(this, [this] { ShowTexts(); });
  ShowTexts();
}

void LiveOpsPopupController::Awake() {
  if (!m_ending) Given({});
  m_initTime = engine::Loop::Current().RealTime();
  On("BTN_Success", [this] { OnMainButton(); });
  On("BTN_Close", [this] { Close(false); });
  On("BTN_ClosePopup", [this] { OnDeniedAction(); });
  On("BTN_Decline", [this] { OnDeniedAction(); });

  auto& bus = Get<core::UiBus>();
  bus.On<shell::OnIAPResult>(this, [this](const auto& result) { OnPurchase(result); });
  bus.On<shell::OnIAPProcessCancelled>(this, [this](const auto&) { SetPaying(false); });
  bus.On<shell::OnLanguageChanged>(this, [this](const auto&) { ShowTexts(); });
  CountDown();
}

void LiveOpsPopupController::Start() {
  if (m_ending->Model.hasPayment)
    Get<ActionTriggersTracker>().TrackTriggerWithAutoSource("promo.liveops.iap_offer.open", TriggerType::Automatic);
}

void LiveOpsPopupController::Destroyed() {
  if (m_ending->Model.hasPayment)
    Get<ActionTriggersTracker>().TrackTriggerWithAutoSource("promo.liveops.iap_offer.close", TriggerType::User);
}

void LiveOpsPopupController::ShowTexts() {
  auto& model = m_ending->Model;
  if (model.Late->PricePoint) model.pricePoint = *model.Late->PricePoint;
  if (model.Late->MainButtonText) model.mainButtonText = *model.Late->MainButtonText;
  if (model.Late->BackgroundTexture) model.backgroundTexture = *model.Late->BackgroundTexture;

  const auto text = [](const std::string& key) { return QString::fromStdString(MobileLocalization::GetOrText(key)); };
  m_title = text(model.title);
  m_denyButton = text(model.denyButtonText);
  m_toggle = text(model.toggleText);
  m_picture = QString::fromStdString(model.backgroundTexture);
  m_isClosedBeside = model.bgClickable;
  const bool isOffer = model.hasPayment || model.hasDeepLink || model.hasExternalLink;
  m_needsCross = model.denyButtonText.empty() && (model.mainButtonText.empty() || (isOffer && model.bgClickable));
  ShowMainButton();
  ShowDescription();
  Q_EMIT changed();
}

void LiveOpsPopupController::ShowMainButton() {
  const auto& model = m_ending->Model;
  std::string text = model.mainButtonText;
  if (!model.hasPayment || !model.buttonShowsPrice) text = MobileLocalization::GetOrText(text);
  if (model.hasPayment && text.empty()) text = PriceTag;
  m_isButtonWaiting = m_isPaying || (text.find(PriceTag) != text.npos && model.pricePoint.empty());
  if (m_isButtonWaiting) text.clear();
  Replace(text, PriceTag, model.pricePoint);
  m_mainButton = QString::fromStdString(text);
}

void LiveOpsPopupController::ShowDescription() {
  const auto& model = m_ending->Model;
  std::string text = MobileLocalization::GetOrText(model.description);
  m_isDescriptionWaiting = text.find(PriceTag) != text.npos && model.pricePoint.empty();
  if (m_isDescriptionWaiting) text.clear();
  Replace(text, PriceTag, model.pricePoint);
  if (model.showRemainingTime) {
    m_canEnd |= model.dueDate > engine::Loop::Current().Utc();
    Replace(text, DueTimeTag, shell::TimeUntil(model.dueDate));
    FillDueDate(text, model.dueDate);
  }
  m_description = QString::fromStdString(text);
}

engine::Routine LiveOpsPopupController::CountDown() {
  while (true) {
    co_await engine::RealSeconds(1);
    if (!m_ending->Model.showRemainingTime) continue;
    const bool isOver = m_ending->Model.dueDate <= engine::Loop::Current().Utc();
    if (isOver && m_canEnd && !m_isPaying) co_return Close(false);
    ShowDescription();
    Q_EMIT changed();
  }
}

void LiveOpsPopupController::OnMainButton() {
  const auto& model = m_ending->Model;
  if (model.hasExternalLink) {
    Get<engine::System>().OpenUrl(model.externalLinkURL);
  } else if (model.hasDeepLink) {
    OnDeepLink();
  } else if (model.hasPayment) {
    m_paymentStarted = true;
    SetPaying(true);
    m_ending->Model.SpecialAction();
  } else {
    Close(true);
  }
}

void LiveOpsPopupController::SetPaying(bool isPaying) {
  m_isPaying = isPaying;
  SetTouchable(!isPaying && !IsClosing());
  ShowTexts();
}

void LiveOpsPopupController::OnDeniedAction() {
  if (engine::Loop::Current().RealTime() >= m_initTime + SecondsBeforeDeny) Close(false);
}

void LiveOpsPopupController::Close(bool itsSuccessAction) {
  if (IsClosing()) return;
  m_ending->ItsSuccessAction = itsSuccessAction;
  Unload();
  Get<DownloadsTracker>().PopUpReset();
}

void LiveOpsPopupController::OnDeepLink() {
  if (auto* director = TheLobbyDirector::Instance()) director->PauseShowLiveOpsPopups();
  Unload();
  const std::string& uri = m_ending->Model.deepLinkURI;
  if (engine::Web::IsAddress(uri))
    Get<engine::System>().OpenUrl(uri);
  else
    Get<core::UiBus>().Send(telemetry::DeepLinkEvents::OnInternalDeepLink{uri});
}

void LiveOpsPopupController::OnPurchase(const shell::OnIAPResult& result) {
  Close(false);
  m_ending->Model.SpecialActionSucces(result, m_paymentStarted);
  auto* toasts = Find<shell::IToasts>();
  if (!toasts || m_paymentStarted == result.success || result.isPaid) return;
  const auto* purchaser = Find<IMobilePurchaser>();
  const char* failed =
      purchaser && !purchaser->WasAtTill() ? "PURCHASE_NOT_PAID"_text : "GENERIC_POPUP_FAILED_PAYMENT"_text;
  std::string text = MobileLocalization::Get(m_paymentStarted ? failed : "RECOVER_FAILED_PURCHASE");
  Replace(text, "%CHIPS%", shell::ToQuantityFormatString(result.chips));
  toasts->ShowToast(text, result.success);
}

}  // namespace portal
