#pragma once
#include <QtCore/QPointer>
#include <string>

#include "engine/control.h"
#include "portal/hud/neighbours.h"

namespace social {

// The way to any player, from wherever one is touched or asked for: the player's own profile, or somebody else's sheet,
// from which it goes on to their profile and to letters, and back.
class ProfileDirector : public portal::IProfileDirector {
 public:
  ProfileDirector();

  void ShowUser(const std::string& userId, const std::string& userName) override;
  void ShowUserSheet(const std::string& userId, const std::string& userName);

  // A profile, or a letter to be written. Then the player is back where they were: in that scene, or, without one, at
  // the sheet.
  void ShowUserProfile(const std::string& userId, const std::string& userName, const std::string& backTo = {});
  void OpenUserInbox(const std::string& userId, const std::string& userName, const std::string& backTo = {});
  void AskToRemoveFriend(const std::string& userId, const std::string& userName);

  // The face that was touched to see who it is, in the units of the screen. Empty if it was something else, or is gone.
  QRectF Face() const;

 private:
  void Show(const std::string& userId, const std::string& userName);

  QPointer<engine::Control> m_touched;  // the last one of all
  QPointer<engine::Control> m_face;
};

}  // namespace social
