#pragma once
#include <optional>

#include "engine/component.h"
#include "engine/latest.h"

namespace portal {

// The row of places below the home lobby. Live-ops fills it; it goes away while a game is open.
class BottomBarController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)

 public:
  static constexpr double SecondsBetweenCounts = 60;

  using Component::Component;

 private:
  void Awake() override;
  void Initialize();
  // Live-ops lists the inbox with this row, but its button is in the top bar, which is told how much waits there.
  engine::Routine CountUnreadMessages();
  void TellUnread(int count);

  bool m_isShown = false;
  int m_unread = 0;
  engine::Latest m_counting;
};

}  // namespace portal
