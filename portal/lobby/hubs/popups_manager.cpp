#include "portal/lobby/hubs/popups_manager.h"

#include <QtCore/QDebug>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {

using shell::Callback;
using shell::RateUpDecissionPoints;
using namespace shell::PopupEvents;

namespace {

constexpr const char* RATE_APP_ACTION_NAME = "feature.rate_app.open";

const char* NameOf(RateUpDecissionPoints point) {
  switch (point) {
    case RateUpDecissionPoints::AfterPayment:
      return "AfterPayment";
    case RateUpDecissionPoints::On_Bingo_PrizeWon_Bingo:
      return "On_Bingo_PrizeWon_Bingo";
    case RateUpDecissionPoints::On_Game_Player_Win:
      return "On_Game_Player_Win";
    case RateUpDecissionPoints::Undefined:
      break;
  }
  return "Undefined";
}

template <class... Told>
auto Call(Callback<Told...> callback) {
  return [callback](const Told&... told) mutable { callback(told...); };
}

}  // namespace

PopupsManager::PopupsManager() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnShowErrorPopup>(this, [this](const OnShowErrorPopup& asked) {
    Show(
        {.Title = asked.tittle, .Message = asked.msg, .MainButton = asked.buttonLabel, .OnMain = Call(asked.callback)});
  });
  bus.On<OnShowDialogPopup>(this, [this](const OnShowDialogPopup& asked) {
    Show({.Title = asked.tittle,
          .Message = asked.msg,
          .MainButton = asked.acceptButtonLabel,
          .DenyButton = asked.cancelButtonLabel,
          .OnDeny = Call(asked.callback)});
  });
  bus.On<OnShowCryticalPopup>(this, [this](const OnShowCryticalPopup& asked) {
    Show({.Title = asked.tittle,
          .Message = asked.msg,
          .MainButton = asked.buttonLabel,
          .OnMain = Call(asked.callback),
          .StaysOpen = true});
  });
  bus.On<OnShowInputPopup>(this, [this](const OnShowInputPopup& asked) {
    Show({.Title = asked.tittle,
          .MainButton = asked.buttonLabel,
          .AsksForText = true,
          .Hint = asked.msg,
          .MinCharacters = asked.minCharacters,
          .OnText = Call(asked.callback),
          .HasCross = asked.showCloseButton});
  });
  bus.On<OnShowRateAppPopup>(this, [this](const auto& asked) { ShowRateAppPopup(asked); });
}

void PopupsManager::Show(SimplePopupModel model) {
  m_model = std::move(model);
  auto* popup = Get<engine::Scenes>().FindComponent<SimplePopupController>();
  if (popup && !popup->IsClosing()) return popup->Given(m_model);
  if (Get<engine::Scenes>().IsLoading("SimplePopupScene")) return;  // it takes the latest
  Get<core::INavigationService>().LoadScene("SimplePopupScene", [this](engine::Scene& scene) {
    engine::Scenes::FindIn<SimplePopupController>(&scene)->Given(m_model);
  });
}

void PopupsManager::ClosePopup() {
  if (auto* popup = Get<engine::Scenes>().FindComponent<SimplePopupController>()) popup->Unload();
}

void PopupsManager::ShowRateAppPopup(OnShowRateAppPopup request) {
  bool isEligible = true;
  if (request.decissionPoint == RateUpDecissionPoints::On_Game_Player_Win) {
    auto& preferences = Get<core::PlayerPrefService>();
    isEligible = preferences.GetInt(core::PlayerPrefUtils::PlayerWinKey) == 1;
    preferences.SetInt(core::PlayerPrefUtils::PlayerWinKey, 0);
    preferences.Save();
  }
  const char* name = NameOf(request.decissionPoint);
  auto* rating = Find<IRateApp>();
  if (!rating || !rating->IsAvailable(name, request.ratedUp)) return request.isAvaliableCallback(false);
  if (!isEligible) return;
  request.isAvaliableCallback(true);
  Get<core::INavigationService>().LoadScene(core::SceneUtils::RateAppScene);
  Get<telemetry::ActionTriggersTracker>().TrackTrigger(RATE_APP_ACTION_NAME, name, telemetry::TriggerType::Automatic);
}

}  // namespace portal
