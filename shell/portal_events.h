#pragma once
#include <cstdint>
#include <string>

#include "core/described.h"

namespace shell {

// On the UI bus: what the portal's rooms tell the shared screens.

// How a store purchase ended.
struct OnIAPResult {
  bool success = false;
  std::string productId;
  std::string transactionId;
  int64_t chips = 0;
  std::string error;
  FIELDS(success, productId, transactionId, chips, error)
};
// The player turned back in the store.
struct OnIAPProcessCancelled {};

}  // namespace shell
