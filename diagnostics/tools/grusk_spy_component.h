#pragma once
#include "engine/component.h"

namespace diagnostics {

// Opens the spy panel when a tester taps the version in the settings sixteen times, quickly one after the other.
class GruskSpyComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  static constexpr int MAX_COUNT = 15;
  static constexpr double TIME_BETWEEN_CLICKS = 1;
  static constexpr const char* VersionLabel = "TXT_Version";

  using Component::Component;

 private:
  void Awake() override;
  void OnClick();

  int m_counter = 0;
  double m_lastClick = 0;
};

}  // namespace diagnostics
