#pragma once
#include <string>

#include "portal/lobby/shortcut.h"
#include "portal/tiles/downloadable_component.h"

namespace portal {

// A tile of the lobby at work: it lies in the tile's control, and hands on what the tile leads to when that is tapped.
class ShortcutComponent : public DownloadableComponent {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(portal::Shortcut shortcut MEMBER m_shortcut)
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString badge MEMBER m_badge NOTIFY changed)
  // On the marketplace's tile: the player, for whom its dresses are. An address.
  Q_PROPERTY(QString avatar MEMBER m_avatar NOTIFY changed)

 public:
  using DownloadableComponent::DownloadableComponent;

  const Shortcut& Data() const { return m_shortcut; }

 private:
  void Awake() override;
  void ShowTexts();
  void ShowAvatar();
  void HandOn();
  void TrackClick() const;

  Shortcut m_shortcut;
  QString m_title, m_badge, m_avatar;
};

}  // namespace portal
