#pragma once
#include <QtCore/QString>

#include "engine/component.h"

namespace portal {

// Leads to the videos that pay, from the top bar or from the shop, and tells how many are left today.
class RewardedVideoOpenerComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  // It lies in the shop, which makes room for the videos and comes again after them.
  Q_PROPERTY(bool loadsFromShop MEMBER m_loadsFromShop)
  Q_PROPERTY(bool isOffered MEMBER m_isOffered NOTIFY changed)
  Q_PROPERTY(QString availableAds MEMBER m_availableAds NOTIFY changed)  // empty if there is none

 public:
  using Component::Component;
  void ShowVideoAds();

 private:
  void Awake() override;
  void AskPendingAds();
  void SetAvailableAds(int count);

  bool m_loadsFromShop = false, m_isOffered = false;
  QString m_availableAds;
};

}  // namespace portal
