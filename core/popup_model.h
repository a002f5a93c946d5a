#pragma once
#include "engine/signal.h"

namespace core {

enum class PopupType { None = -1, UserProfile = 0 };

// What one popup shows, and whom it tells of its opening and closing. Two popups are the same if they have the
// same model object.
class PopupModel {
 public:
  PopupModel() = default;
  PopupModel(const PopupModel&) = delete;
  PopupModel& operator=(const PopupModel&) = delete;
  virtual ~PopupModel() = default;

  virtual core::PopupType PopupType() const = 0;

  engine::Signal<PopupModel&> OnPopupBeginOpen, OnPopupOpened, OnPopupBeginClose, OnPopupClosed;
  // Whether a second popup with this very model may open beside the first, rather than in its place.
  bool AllowMultipleInstances = false;
};

}  // namespace core
