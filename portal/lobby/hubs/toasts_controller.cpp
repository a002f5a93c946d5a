#include "portal/lobby/hubs/toasts_controller.h"

#include <QtCore/QDebug>

#include "core/scene_utils.h"
#include "engine/scenes.h"
#include "portal/hud/hud_view.h"
#include "shell/scene_management.h"

namespace portal {
namespace {

const engine::Provides<shell::IToasts, Toasts> provides;

}  // namespace

void ToastsController::Given(const Arguments& toast) {
  m_text = QString::fromStdString(toast.Text);
  m_isPositive = toast.IsPositive;
  m_picture = QString::fromStdString(toast.Picture);
  m_progress = toast.Progress;
  m_claimed = toast.Claimed;
  m_isCall = toast.IsCall;
  m_canClaim = m_isCall ? bool(toast.Claimed) : !toast.Picture.empty() && toast.Progress >= 1;
  const auto* bar = Get<engine::Scenes>().FindComponent<HUDView>();
  m_isBelowBar = bar && bar->IsOpened() && Get<shell::SceneManagement>().OpenModulesCount() == 0;
}

void ToastsController::Awake() {
  On("BTN_Claim", [this] {
    if (!std::exchange(m_canClaim, false)) return;
    if (const auto claimed = std::exchange(m_claimed, {})) claimed();
    m_showing = Go();
  });
}

void ToastsController::ShowInstead(const Arguments& toast) {
  auto& scenes = engine::App::Current().Get<engine::Scenes>();
  if (auto* shown = scenes.FindComponent<ToastsController>()) {
    shown->Given(toast);
    Q_EMIT shown->changed();
    shown->m_showing = shown->Show();
  } else if (!scenes.IsLoading(core::SceneUtils::ToastsScene)) {
    scenes.Open<ToastsController>(toast);
  }
}

engine::Routine ToastsController::Show() {
  co_await engine::NextFrame();  // it is seen to come in
  Set(m_isShown, true);
  co_await engine::RealSeconds(m_isCall ? SecondsOfCall : SecondsShown);
  co_await Go();
}

engine::Routine ToastsController::Go() {
  Set(m_isShown, false);
  co_await engine::RealSeconds(SecondsToGo);
  Get<engine::Scenes>().Unload(*InScene());
}

void Toasts::ShowToast(const std::string& text, bool isPositive) {
  auto& scenes = Get<engine::Scenes>();
  const auto* shown = scenes.FindComponent<ToastsController>();
  if (shown ? !shown->IsCall() : scenes.IsLoading(core::SceneUtils::ToastsScene))
    return qInfo("[ToastsView] Requested a toast show while another one is happening");
  ToastsController::ShowInstead({text, isPositive});
}

}  // namespace portal
