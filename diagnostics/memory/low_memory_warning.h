#pragma once
#include "engine/component.h"

namespace diagnostics {

// Tells the player that the device runs short of memory, until they have read it.
class LowMemoryWarning : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(double seconds MEMBER m_seconds CONSTANT)  // in which it comes and goes

 public:
  static constexpr const char* SceneName = "LowMemoryScene";

  using Component::Component;

 private:
  void Awake() override;
  void Start() override { Set(m_isShown, true); }
  engine::Routine Close();

  bool m_isShown = false;
  double m_seconds = 0.1;
};

}  // namespace diagnostics
