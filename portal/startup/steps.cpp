#include "portal/startup/steps.h"

#include <QtCore/QDebug>
#include <algorithm>

#include "content/language_provider_service.h"
#include "core/storage/date_text.h"
#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "engine/packed.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/tracking/tracking_service.h"

namespace portal {

using core::PlayerPrefService;
using core::PlayerPrefUtils;
using core::StartupRun;
using shell::MobileLocalization;
using telemetry::TrackingEvents;

void Language_StartupElement::Initialize(StartupRun run) {
  const auto& preferences = Get<PlayerPrefService>();
  auto language = Get<engine::Device>().Facts().Language;
  const auto& known = MobileLocalization::Languages;
  if (std::find(known.begin(), known.end(), language) == known.end()) language = MobileLocalization::ES;
  language = preferences.GetString(PlayerPrefUtils::LanguageKey, language);
  Get<MobileLocalization>().SetLanguage(language);
  Get<content::LanguageProviderService>().SetLanguage(language);
  run.NotifyCompleted();
}

void LocalizationLoader_StartupElement::Initialize(StartupRun run) {
  const auto text = engine::Packed::Read(m_mobileLocalizationJson.toStdString());
  if (!text.Data.empty()) Get<MobileLocalization>().ParseLocalizationData(text.Data);
  run.NotifyCompleted();
}

engine::Routine UpdateClientSessions_StartupElement::UpdateClientSessions(StartupRun run) {
  auto& preferences = Get<PlayerPrefService>();
  // On a new device the account's own count is still on its way.
  co_await engine::When([&preferences] { return !preferences.IsReading(); }, core::PlayerPrefService::LongestReading);

  const int64_t sessions = preferences.GetInt(PlayerPrefUtils::ClientSessionsKey);
  preferences.SetInt(PlayerPrefUtils::ClientSessionsKey, sessions + 1);
  if (sessions == 1) Get<telemetry::TrackingService>().TrackEvent(TrackingEvents::SECOND_SESSION);
  if (sessions == 0)
    preferences.SetString(PlayerPrefUtils::DateFirstSessionKey, core::DateText(engine::Loop::Current().Utc()));
  else
    SendRetentionEvents();
  preferences.Save();
  run.NotifyCompleted();
}

// At most one at each start.
void UpdateClientSessions_StartupElement::SendRetentionEvents() {
  struct Rule {
    int Days;
    const char* Sent;
    TrackingEvents Event;
  };
  static constexpr Rule Rules[] = {{1, "HAS_D1_RETENTION", TrackingEvents::D1RET},
                                   {7, "HAS_D7_RETENTION", TrackingEvents::D7RET},
                                   {14, "HAS_D14_RETENTION", TrackingEvents::D14RET},
                                   {30, "HAS_D30_RETENTION", TrackingEvents::D30RET}};
  auto& preferences = Get<PlayerPrefService>();
  const auto now = engine::Loop::Current().Utc();
  const std::string text = preferences.GetString(PlayerPrefUtils::DateFirstSessionKey);
  if (text.empty() && !preferences.HasKey(Rules[0].Sent))
    return preferences.SetString(PlayerPrefUtils::DateFirstSessionKey, core::DateText(now));
  const auto first = core::ReadDate(text);
  if (!first) return qWarning("[UpdateClientSessions_StartupElement]: Failed parsing DateTime -> %s", text.c_str());
  for (const auto& rule : Rules) {
    if (now - *first <= std::chrono::days(rule.Days) || preferences.HasKey(rule.Sent)) continue;
    preferences.SetInt(rule.Sent, 1);
    return Get<telemetry::TrackingService>().TrackEvent(rule.Event);
  }
}

}  // namespace portal
