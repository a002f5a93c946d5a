#pragma once
#include "social/profile/player_controller.h"

namespace social {

// A player's whole profile. The player's own leads on to where it can be changed.
class ProfileController : public PlayerController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList lines MEMBER m_lines NOTIFY changed)  // {key, text}: only what is told

 public:
  using PlayerController::PlayerController;
  // City, province (country), as far as they are known.
  static std::string FormatAddress(const std::string& country, const std::string& province, const std::string& city);

 private:
  void Awake() override;
  void Destroyed() override;
  void Took(const profile::UserProfile& known) override;
  void TrackScreenViews(bool isOpen);

  QVariantList m_lines;
};

}  // namespace social
