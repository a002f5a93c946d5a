#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/popup_body.h"
#include "core/scene_manager_module.h"
#include "engine/reply.h"

namespace core {

// Which scene shows the popups of a type. The room that has the scene says so beside its view:
//   static const PopupConfig shown(PopupType::UserProfile, "ProfilePopupScene");
struct PopupConfig {
  PopupConfig(PopupType type, std::string scene);
  // Empty if there is none.
  static std::string GetPopupViewTemplateByType(PopupType type);
};

// The popups that lie over the scenes. While one is open, the game state is Popup.
class PopupManagerModule : public engine::Piece {
 public:
  explicit PopupManagerModule(SceneManagerModule& scenes) : m_scenes(scenes) {}

  void OpenPopup(std::shared_ptr<PopupModel> model, engine::Reply<engine::Nothing> onPopupLoaded);
  void ClosePopup(const PopupModel& model);
  // For a restart, which unloads their scenes.
  void ForgetPopups() { m_popupsOpened.clear(); }

  bool IsPopupOpened(const PopupModel& model) const { return BodyOf(model) != nullptr; }
  bool IsAnyPopupOpened() const { return !m_popupsOpened.empty(); }

 private:
  using Body = std::shared_ptr<PopupBody>;
  Body BodyOf(const PopupModel& model) const;
  void Show(const Body& body, const engine::Reply<engine::Nothing>& onPopupLoaded);
  // Takes it off the screen at once, without a word to its model. False if it was off already.
  bool DestroyPopup(const Body& body);
  void Leave(const Body& body);

  SceneManagerModule& m_scenes;
  std::vector<Body> m_popupsOpened;
};

}  // namespace core
