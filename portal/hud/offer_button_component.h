#pragma once
#include <QtCore/QPointF>
#include <optional>

#include "engine/component.h"
#include "engine/latest.h"
#include "engine/loop.h"
#include "portal/lobby/liveops/client_liveops_controller.h"

namespace portal {

// The top bar's offer: live-ops switches it on, says how long it stands, and what a press leads through.
class OfferButtonComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isOffered MEMBER m_isOffered NOTIFY changed)
  Q_PROPERTY(QString thumbnail MEMBER m_thumbnail NOTIFY changed)  // the picture's address
  Q_PROPERTY(QString timeLeft MEMBER m_timeLeft NOTIFY changed)    // 26:05:09; empty if it isn't shown
  Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)           // from the press to the last popup's end

 public:
  static constexpr const char *ON_OFFER_BUTTON = "OnOfferButton", *ON_LOBBY = "OnLobby";
  using Component::Component;

  // Where it stands in the window's units, for what grows out of it; none while it is not there.
  std::optional<QPointF> SpawnPoint() const;

 private:
  void Awake() override;
  void SendRefresh();
  engine::Routine RefreshLater();
  void TryToActivateButton();
  void ProcessOnOfferButton();
  engine::Routine UpdateTimer();

  void OnOfferButtonPressed();
  engine::Routine FollowOperations();
  void OnNoMoreLiveopsOperations();

  ClientLiveopsController m_onOfferBtn;
  engine::Loop::Wall m_offerValidUntil;
  engine::Latest m_timer;
  bool m_isPurchased = false;

  bool m_isOffered = false, m_isOpen = false;
  QString m_thumbnail, m_timeLeft;
};

}  // namespace portal
