#pragma once
#include "portal/lobby/hubs/popups_manager.h"

namespace social {

// Decides whether the player may be asked for a rating: never again after one, and at most four times, two days apart.
class RateApp : public portal::IRateApp {
 public:
  static constexpr int HOURS_BETWEEN_RATEAPP = 48, MIN_RATE = 4, MostRefusals = 3;
  static constexpr const char* FirstSessionKey = "first-session-timestamp";

  bool IsAvailable(const std::string& decissionPoint, const shell::Callback<>& ratedUp) override;

  // The popup that opens now tells whoever has asked for it, once.
  shell::Callback<> TakeRatedUp() { return std::exchange(m_ratedUp, {}); }
  void Rated();
  void Postpone();

 private:
  shell::Callback<> m_ratedUp;
};

}  // namespace social
