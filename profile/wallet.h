#pragma once
#include <cstdint>

#include "quillongames/api/economy/economy.pb.h"

namespace profile {

// The chips in a wallet: its first resource of that type.
inline int64_t ChipsIn(const quillongames::api::economy::Wallet& wallet) {
  for (const auto& resource : wallet.resources())
    if (resource.type() == "chips") return resource.amount();
  return 0;
}

}  // namespace profile
