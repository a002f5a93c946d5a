#include "core/popup_controller.h"

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/navigation_events.h"

namespace core {

PopupController::PopupController() {
  Get<UiBus>().On<OnRestartAppEvent>(this, [this](const auto&) { CleanPopupList(); });  // their scenes are gone
}

void PopupController::LoadPopupScene(const PopupData& popup) {
  if (m_loading > 0)
    Queue(popup);
  else
    Show(popup);
}

void PopupController::Queue(const PopupData& popup) {
  const auto& last = m_waiting.empty() ? GetCurrentPopup() : m_waiting.back();
  if (last == popup) return qWarning("Tried to add duped popup");
  if (std::erase(m_waiting, popup) > 0) qInfo("PopupLog: Popup already inside the list, removed from list");
  m_waiting.push_back(popup);
  qInfo("PopupLog: Added popup to list");
}

void PopupController::Show(const PopupData& popup) {
  if (!m_shown.empty()) {
    auto& current = m_shown.back();
    if (popup == current.Popup || popup.priority < current.Popup.priority) return;
    if (!current.Popup.markToUnload) Leave(current);
  }
  if (const auto below = Find(popup); below != m_shown.end()) {
    Leave(*below);
    m_shown.erase(below);
  }
  Load(m_shown.emplace_back(Shown{popup}));
  qInfo("PopupLog: Loaded popup %s", popup.name.c_str());
}

void PopupController::Load(Shown& shown) {
  ++m_loading;
  shown.Scene = Get<INavigationService>().LoadScene(shown.Popup.name);
  shown.Scene.Then(this, [this, operation = shown.Scene] { OnSceneLoaded(operation.Loaded()); });
}

void PopupController::OnSceneLoaded(engine::Scene* scene) {
  --m_loading;
  // It may have been closed or covered before it came.
  const bool isWanted =
      std::any_of(m_shown.begin(), m_shown.end(), [&](const Shown& shown) { return shown.Scene.Loaded() == scene; });
  if (scene && !isWanted) Get<engine::Scenes>().Unload(*scene);
  while (m_loading == 0 && !m_waiting.empty()) {
    const auto next = std::move(m_waiting.front());
    m_waiting.pop_front();
    Show(next);
  }
}

void PopupController::Leave(Shown& shown) {
  const auto operation = std::exchange(shown.Scene, {});
  if (operation.Loaded()) Get<engine::Scenes>().Unload(*operation.Loaded());
}

std::vector<PopupController::Shown>::iterator PopupController::Find(const PopupData& popup) {
  return std::find_if(m_shown.begin(), m_shown.end(), [&](const Shown& shown) { return shown.Popup == popup; });
}

void PopupController::UnloadPopup(const PopupData& popup) {
  if (!m_shown.empty() && popup == m_shown.back().Popup) return UnloadLastPopupScene();
  if (const auto found = Find(popup); found != m_shown.end()) {
    Leave(*found);
    m_shown.erase(found);
  }
  std::erase(m_waiting, popup);
  qInfo("PopupLog: Unloaded popup %s", popup.name.c_str());
}

void PopupController::UnloadLastPopupScene() {
  if (m_shown.empty()) return;
  Leave(m_shown.back());
  m_shown.pop_back();
  // One that closes by itself still has its scene.
  if (!m_shown.empty() && !m_shown.back().Popup.markToUnload) Load(m_shown.back());
  qInfo("PopupLog: Unloaded last loaded popup");
}

void PopupController::MarkPopupToUnload(const PopupData& popup) {
  if (const auto found = Find(popup); found != m_shown.end()) found->Popup.markToUnload = true;
}

void PopupController::CleanPopupList() {
  m_shown.clear();
  m_waiting.clear();
  qInfo("PopupLog: List cleaned");
}

}  // namespace core
