#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/routine.h"
#include "engine/signal.h"
#include "login/remembered_account.h"
#include "net/login_service.h"
#include "net/register_service.h"

namespace login {

// The accounts that this device has asked the portal for. The portal may have made one though its answer came late or
// never, so each is kept until it is known what has become of it: no player is lost, and nobody's own new name is
// "taken".
class NewAccounts : public engine::Service {
 public:
  using Account = RememberedAccount::Account;
  using Converted = net::RegisterService::Converted;

  // Turns this device's guest into this player, whom the device then remembers. `ask` sends the call. If the answer
  // comes after the caller has given up, the player is told.
  engine::Routine Convert(Account account, std::function<void(Converted)> ask, Converted reply);
  // Makes a new player, who is signed in then, perhaps with the password of an earlier wish, which the answer names. It
  // ends as a lost connection if it takes too long.
  engine::Routine Register(Account account, std::string email, bool gdpr, net::LoginService::Reply reply);

  // After this device's guest has signed in: if the guest has become a player in truth, signs in that one and has the
  // device remember it. Fails if there is none.
  engine::Routine Recover(bool isNewGuest, net::LoginService::Reply reply);

  // A player who signs out is nobody's new account any more. The others stay: a guest may have become one of them.
  void Forget(const Account& player);

  // This device's guest has become a player, early or late.
  engine::Signal<> OnConverted;

 private:
  struct Asked {
    Account Wanted;
    std::string GuestId;  // who was to become it; empty for a new player
    FIELDS(Wanted, GuestId)
    SECRETS(Wanted)
  };
  std::vector<Asked> Read() const;
  void Write(const std::vector<Asked>& all);
  // Whether it was there already.
  bool Keep(const Account& account, const std::string& guestId);
  void Drop(const Account& account);
  // Which one there is, if it isn't the one just asked for.
  void Tell(const Account& account, const Account& wished);
};

}  // namespace login
