#pragma once
#include <QtCore/QVariant>
#include <functional>
#include <vector>

#include "engine/component.h"
#include "engine/tween.h"
#include "portal/lobby/shortcut.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace portal {

namespace liveops_api = quillongames::api::liveops;

// Chooses the tiles of the lobby that is on the screen, and fades one lobby out before the next comes.
class TheLobbyView : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  // Tiles beside the others, large ones and small ones: lists of Shortcut.
  Q_PROPERTY(QVariantList featured MEMBER m_featured NOTIFY shortcutsChanged)
  Q_PROPERTY(QVariantList large MEMBER m_large NOTIFY shortcutsChanged)
  Q_PROPERTY(QVariantList small MEMBER m_small NOTIFY shortcutsChanged)
  Q_PROPERTY(bool isMain MEMBER m_isMain NOTIFY shortcutsChanged)
  Q_PROPERTY(double alpha MEMBER m_alpha NOTIFY changed)
  Q_PROPERTY(double slide MEMBER m_slide NOTIFY changed)  // from its place, upwards
  Q_PROPERTY(bool canScroll MEMBER m_canScroll NOTIFY changed)

 public:
  static constexpr double FADE_OUT_DURATION = 0.2, FADE_IN_DURATION = 0.4;
  static constexpr double FADE_OUT_POS_Y = -100;

  using Component::Component;

  // The two large tiles of every player's lobby.
  void InstantiateMainShortcuts();
  void ShowCustomLobby(const liveops_api::CustomLobby& lobby);
  // Takes the tiles away, then calls back.
  void ResetLobby(std::function<void()> onComplete = {});
  void EnableLobbyScroll(bool enable) { Set(m_canScroll, enable); }

  // No other lobby may be asked for until the player sees this one.
  bool IsInTransition = false;

  // The player moves the tiles.
  Q_INVOKABLE void scrolled();

 Q_SIGNALS:
  void shortcutsChanged();
  void placeChanged();  // to another lobby; a game in between changes nothing

 private:
  void Awake() override;
  void Show(liveops_api::CustomLobby lobby);
  void GoTo(liveops_api::GameType place);
  static Shortcut ShortcutOf(const liveops_api::LobbyElement& element);
  static QVariant Featured(Shortcut shortcut);

  liveops_api::CustomLobby m_shown;
  liveops_api::GameType m_place = liveops_api::GAME_TYPE_INVALID;
  QVariantList m_featured, m_large, m_small;
  bool m_isMain = true;
  double m_alpha = 1, m_slide = 0;
  bool m_canScroll = true;
  engine::Motion m_motion;
};

}  // namespace portal
