#pragma once
#include <cstdint>
#include <string>

#include "core/described.h"
#include "core/lobby_events.h"

namespace shell {

// On the UI bus: what rooms that come later tell the shared screens and watchers.

// How a store purchase ended.
struct OnIAPResult {
  bool success = false;
  std::string productId;
  std::string transactionId;
  int64_t chips = 0;
  std::string error;
  bool isPaid = false;    // a failure that costs no money again: the chips come as soon as the line is back
  bool isWanted = false;  // an earlier purchase for which the player has just asked
  FIELDS(success, productId, transactionId, chips, error, isPaid, isWanted)
};
// The player turned back in the store.
struct OnIAPProcessCancelled {};

// The player leaves the app for a while to link an account, to make a guest's account their own, or to pay; and is
// done with it.
struct LinkStarted {};
struct LinkCompleted {};
struct ConnectStarted {};
struct ConnectCompleted {};
struct PaymentStarted {};
struct PaymentCompleted {};

using core::OnSessionFinished;

struct OnDailyBonusCollected {
  bool WelcomeBonus = false;
  FIELDS(WelcomeBonus)
};
struct OnHourlyBonusCollectedFinished {};

}  // namespace shell
