#pragma once
#include <string>
#include <vector>

#include "quillongames/api/payment/payment.pb.h"
#include "slots/platform/lobby_calls.h"

namespace slots {

// Packs of chips that the platform offers. Only those that can be sold here: the portal credits them, and the device's
// store has a price for them.
struct SlotsOffer {
  static constexpr size_t MostPacks = 3;
  static constexpr int NoEnd = -1;

  std::string Name;
  std::vector<quillongames::api::payment::PricePoint> Packs;  // the cheapest first
  double EndsAt = -1;                                         // on the loop's clock; below 0 if it doesn't
  bool IsChest = false;                                       // the player's own jackpot, which is full

  static SlotsOffer Of(std::string name, std::vector<PaymentOption> packs, int minutes = NoEnd);
  static SlotsOffer OfChest(const GetLobby::Answer::Personal& jackpot);
  bool HasEnd() const { return EndsAt >= 0; }
  double SecondsLeft() const;
  bool IsOver() const { return HasEnd() && SecondsLeft() <= 0; }
  bool IsOpen() const { return !Packs.empty() && !IsOver(); }
};

}  // namespace slots
