#include "portal/chips/spent_chips.h"

#include <charconv>

#include "core/storage/player_pref_service.h"
#include "net/session_service.h"
#include "telemetry/tracking/tracking_service.h"

namespace portal {
namespace {

using telemetry::TrackingEvents;

constexpr const char* SumKey = "ACCOMULATED_CHIPS";

struct Milestone {
  int64_t Chips;
  const char* SentKey;
  TrackingEvents Event;
};
constexpr Milestone Milestones[] = {{100'000, "CHIPS_100K_SENDED", TrackingEvents::Chips100k},
                                    {500'000, "CHIPS_500K_SENDED", TrackingEvents::Chips500k},
                                    {1'000'000, "CHIPS_1M_SENDED", TrackingEvents::Chips1M},
                                    {10'000'000, "CHIPS_10M_SENDED", TrackingEvents::Chips10M},
                                    {100'000'000, "CHIPS_100M_SENDED", TrackingEvents::Chips100M},
                                    {500'000'000, "CHIPS_500M_SENDED", TrackingEvents::Chips500M},
                                    {800'000'000, "CHIPS_800M_SENDED", TrackingEvents::Chips800M},
                                    {1'000'000'000, "CHIPS_1000M_SENDED", TrackingEvents::Chips1000M}};

}  // namespace

void SpentChips::Add(int64_t chips) {
  auto& preferences = Get<core::PlayerPrefService>();
  const std::string text = preferences.GetString(SumKey);
  int64_t total = 0;
  std::from_chars(text.data(), text.data() + text.size(), total);
  total += chips;
  preferences.SetString(SumKey, std::to_string(total));
  TellMilestones(total);
  preferences.Save();
}

void SpentChips::TellMilestones(int64_t total) const {
  auto& preferences = Get<core::PlayerPrefService>();
  for (const auto& milestone : Milestones) {
    if (total < milestone.Chips) return;
    if (preferences.HasKey(milestone.SentKey)) continue;
    preferences.SetInt(milestone.SentKey, 1);
    Get<telemetry::TrackingService>().TrackEvent(milestone.Event, {{"UserId", Get<net::SessionService>().UserId()}});
  }
}

}  // namespace portal
