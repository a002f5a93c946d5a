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

bool PopupController::Show(const PopupData& popup) {
  if (!m_shown.empty()) {
    const auto& current = m_shown.back();
    if (popup == current || popup.priority < current.priority) return false;
    if (!current.markToUnload) Get<INavigationService>().UnloadScene(current.name);
  }
  std::erase(m_shown, popup);
  m_shown.push_back(popup);
  Load(popup.name);
  qInfo("PopupLog: Loaded popup %s", popup.name.c_str());
  return true;
}

void PopupController::Load(const std::string& scene) {
  ++m_loading;
  Get<INavigationService>().LoadScene(scene).Then(this, [this, scene] { OnSceneLoaded(scene); });
}

void PopupController::OnSceneLoaded(const std::string& scene) {
  --m_loading;
  // It may have been closed before it came.
  if (GetCurrentPopup().name != scene) Get<INavigationService>().UnloadScene(scene);
  while (m_loading == 0 && !m_waiting.empty()) {
    const auto next = std::move(m_waiting.front());
    m_waiting.pop_front();
    Show(next);
  }
}

void PopupController::UnloadPopup(const PopupData& popup) {
  if (!m_shown.empty() && popup == m_shown.back()) return UnloadLastPopupScene();
  const auto found = std::find(m_shown.begin(), m_shown.end(), popup);
  if (found != m_shown.end()) {
    if (found->markToUnload) Get<INavigationService>().UnloadScene(popup.name);
    m_shown.erase(found);
  }
  std::erase(m_waiting, popup);
  qInfo("PopupLog: Unloaded popup %s", popup.name.c_str());
}

void PopupController::UnloadLastPopupScene() {
  if (m_shown.empty()) return;
  Get<INavigationService>().UnloadScene(m_shown.back().name);
  m_shown.pop_back();
  // One that closes by itself still has its scene.
  if (!m_shown.empty() && !m_shown.back().markToUnload) Load(m_shown.back().name);
  qInfo("PopupLog: Unloaded last loaded popup");
}

void PopupController::MarkPopupToUnload(const PopupData& popup) {
  const auto found = std::find(m_shown.begin(), m_shown.end(), popup);
  if (found != m_shown.end()) found->markToUnload = true;
}

void PopupController::CleanPopupList() {
  m_shown.clear();
  m_waiting.clear();
  qInfo("PopupLog: List cleaned");
}

}  // namespace core
