#pragma once
#include <string>

#include "engine/app.h"

namespace login {

// The account that the device signs in by itself at the next start. Its credentials lie in the keyring. Whoever has
// signed somebody in stores it here; wait for engine::Secrets::Ready before the first look.
class RememberedAccount : public engine::Service {
 public:
  struct Account {
    std::string Type;      // UserSessionData::LOGINTYPE_…
    std::string Username;  // as the player wrote it
    std::string Password;  // or the other company's token
    std::string UserId;    // there; empty for an account here
    std::string Email;
  };

  // Whether it signs in by itself. The data may outlast that, for the login screen.
  bool IsLogged() const;
  void SetLogged(bool isLogged);
  Account Read() const;
  void Store(const Account& account);
  // A guest's name and password follow from the device.
  void StoreGuest();
  void Forget();

  // Whether somebody has signed in on this device before, also if they signed out again. Where nobody has, the player
  // becomes a guest without being asked.
  bool HasEverSignedIn() const;
  // A new player begins with the first tutorial and the first bonus.
  void BeginAnew();
};

}  // namespace login
