#pragma once
#include <deque>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/scenes.h"

namespace core {

enum class Priority { Basic = 0, Important = 1, Error = 2, Assert = 3 };

// A popup that is a whole scene.
struct PopupData {
  int id = -1;
  std::string name;  // the scene's
  core::Priority priority = Priority::Basic;
  bool markToUnload = false;

  bool operator==(const PopupData& other) const {
    return id == other.id && name == other.name && priority == other.priority;
  }
};

// Shows one popup scene at a time: closing it brings back the one before, and a less important one than the
// popup on screen is dropped. Requests that come while one is loading wait for it.
class PopupController : public engine::Service {
 public:
  PopupController();

  void LoadPopupScene(const PopupData& popup);
  void UnloadPopup(const PopupData& popup);
  void UnloadLastPopupScene();
  // The popup closes by itself: the next one does not take its scene away under its last motion.
  void MarkPopupToUnload(const PopupData& popup);
  // Forgets them all; what is on screen stays there.
  void CleanPopupList();
  // The one on screen; without a name if there is none.
  PopupData GetCurrentPopup() const { return m_shown.empty() ? PopupData() : m_shown.back().Popup; }

 private:
  struct Shown {
    PopupData Popup;
    engine::SceneOperation Scene = {};  // its own: two popups may have scenes of one name
  };
  void Queue(const PopupData& popup);
  void Show(const PopupData& popup);
  void Load(Shown& shown);
  void OnSceneLoaded(engine::Scene* scene);
  static void Leave(Shown& shown);
  std::vector<Shown>::iterator Find(const PopupData& popup);

  std::vector<Shown> m_shown;       // the last is on screen, the others lie below it without their scenes
  std::deque<PopupData> m_waiting;  // only while something loads
  int m_loading = 0;
};

}  // namespace core
