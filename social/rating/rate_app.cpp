#include "social/rating/rate_app.h"

#include "core/storage/date_text.h"
#include "core/storage/player_pref_service.h"
#include "liveops/live_ops_service.h"

namespace social {

using core::PlayerPrefService;
using core::PlayerPrefUtils;

namespace {

const engine::Provides<portal::IRateApp, RateApp> providesRating;

}  // namespace

bool RateApp::IsAvailable(const std::string& decissionPoint, const shell::Callback<>& ratedUp) {
  auto& preferences = Get<PlayerPrefService>();
  const auto now = engine::Loop::Current().Utc();
  if (!preferences.HasKey(FirstSessionKey)) preferences.SetString(FirstSessionKey, core::DateText(now));
  if (!Get<liveops::LiveOpsService>().CheckDecissionPoints(decissionPoint)) return false;
  if (preferences.HasKey(PlayerPrefUtils::RateShownAmountKey)) {
    const auto since = core::ReadDate(preferences.GetString(FirstSessionKey));
    const int64_t refusals = preferences.GetInt(PlayerPrefUtils::RateShownAmountKey);
    if (!since || refusals < 0 || refusals >= MostRefusals ||
        std::chrono::abs(now - *since) < std::chrono::hours(HOURS_BETWEEN_RATEAPP))
      return false;
  }
  m_ratedUp = ratedUp;
  return true;
}

void RateApp::Rated() { Get<PlayerPrefService>().SetInt(PlayerPrefUtils::RateShownAmountKey, -1); }

void RateApp::Postpone() {
  auto& preferences = Get<PlayerPrefService>();
  const bool isFirst = !preferences.HasKey(PlayerPrefUtils::RateShownAmountKey);
  const int64_t refusals = isFirst ? 0 : preferences.GetInt(PlayerPrefUtils::RateShownAmountKey) + 1;
  preferences.SetString(FirstSessionKey, core::DateText(engine::Loop::Current().Utc()));
  preferences.SetInt(PlayerPrefUtils::RateShownAmountKey, refusals);
}

}  // namespace social
