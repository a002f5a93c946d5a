#pragma once
#include <string>

#include "core/described.h"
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
    FIELDS(Type, Username, Password, UserId, Email)
    SECRETS(Username, Password, Email)
  };

  // Whether it signs in by itself. The data may outlast that, for the login screen.
  bool IsLogged() const;
  void SetLogged(bool isLogged);
  // A guest's name and password follow from the device.
  Account Read() const;
  void Store(const Account& account);
  // A player's own account stays at hand for the login screen.
  void StoreGuest();
  // The player has signed out. A guest takes nobody else's account along.
  void Forget();

  // The name and password that a player chose for an account here, and has not signed out of; also while this device's
  // guest plays.
  Account Chosen() const;
  void ForgetPassword();
  // Of the last player who has signed in on this device by name.
  std::string LastName() const;

  // Whether somebody has signed in on this device before, also if they signed out again. Where nobody has, the player
  // becomes a guest without being asked.
  bool HasEverSignedIn() const;
  // The preferences' file may be lost: then the keyring tells who plays here. It may have been closed when a player
  // signed out: then it forgets them once it is open.
  void AgreeWithKeyring();
  // A new player begins with the first tutorial and the first bonus.
  void BeginAnew();

 private:
  void SetType(const std::string& type);
  void ForgetOwnAccount();
};

}  // namespace login
