#include "engine/doors/analytics.h"

namespace engine {
namespace {
const Provides<AppAnalytics, PlayAppAnalytics> appAnalytics;
const Provides<EngineAnalytics, PlayEngineAnalytics> engineAnalytics;
const Provides<AdvertisingId, PlayAdvertisingId> advertisingId;
}  // namespace

void PlayAppAnalytics::Start(Reply<Nothing> reply) {
  Record("Start");
  if (m_isHolding)
    m_waiting = std::move(reply);
  else
    reply.Succeed({});
}

void PlayAppAnalytics::Answer(const Result<Nothing>& result) { std::exchange(m_waiting, {})(result); }
void PlayAppAnalytics::SetUser(const std::string& userId) { Record("SetUser " + userId); }
void PlayAppAnalytics::SetUserProperty(const std::string& name, const std::string& value) {
  Record("SetUserProperty", {{name, value}});
}
void PlayAppAnalytics::LogEvent(const std::string& name, const TextPairs& parameters) {
  Record("LogEvent " + name, parameters);
}
void PlayAppAnalytics::LogLogin() { Record("LogLogin"); }
void PlayAppAnalytics::Release() { Record("Release"); }

void PlayEngineAnalytics::SetUser(const std::string& userId) { Record("SetUser " + userId); }
void PlayEngineAnalytics::CustomEvent(const std::string& name, const TextPairs& parameters) {
  Record("CustomEvent " + name, parameters);
}

void PlayAdvertisingId::Get(Reply<Answer> reply) {
  Record("Get");
  reply(Given);
}

}  // namespace engine
