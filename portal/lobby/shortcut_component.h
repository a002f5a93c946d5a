#pragma once
#include <string>

#include "engine/component.h"
#include "portal/lobby/shortcut.h"

namespace portal {

// A tile of the lobby at work: it lies in the tile's control, and hands on what the tile leads to when that is tapped.
class ShortcutComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(portal::Shortcut shortcut MEMBER m_shortcut)
  Q_PROPERTY(bool isFeatured MEMBER m_isFeatured)
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString badge MEMBER m_badge NOTIFY changed)
  Q_PROPERTY(QString status MEMBER m_status NOTIFY changed)  // as Tile shows it

 public:
  using Component::Component;

  const Shortcut& Data() const { return m_shortcut; }
  void OnClick();

 private:
  void Awake() override;
  void ShowTexts();
  void TrackClick() const;

  Shortcut m_shortcut;
  bool m_isFeatured = false;
  QString m_title, m_badge, m_status = QStringLiteral("ready");
};

}  // namespace portal
