#pragma once
#include <string>

#include "engine/component.h"

namespace videobingo {

enum class Heard {
  Click,
  Ball,
  Marked,
  Chance,
  Star,
  BarIsFull,
  Prize,
  Turn,
  Bought,
  Lucky,
  Choose,
  Step,
  Shown,
  Collected
};

// The clip that belongs to what happens; the later a number is marked or a ball bought, the higher it sounds.
const char* ClipOf(Heard what, int times = 0);

// Beside something on the screen: what is heard when that appears.
//   CustomSoundFX { fx: "shutter" }
class CustomSoundFX : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString fx MEMBER m_fx NOTIFY changed)

 public:
  using Component::Component;
  // Null if the machine has none of this name.
  static const char* ClipOf(const std::string& fx);

 private:
  void Start() override;

  QString m_fx;
};

}  // namespace videobingo
