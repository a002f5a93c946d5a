#include "core/configuration/remote_config_service.h"

#include <QtCore/QByteArray>
#include <QtCore/QDebug>
#include <nlohmann/json.hpp>

#include "core/event_bus.h"
#include "engine/doors/remote_values.h"
#include "engine/packed.h"

namespace core {
namespace {

struct RemoteConfigConfigInfo {
  RemoteConfigEnvironments Environment = RemoteConfigEnvironments::development;
  std::string EnvironmentId;  // by which the service of the other company knows it
  FIELDS(Environment, EnvironmentId)
};
struct RemoteConfigConfig {
  std::vector<RemoteConfigConfigInfo> Environments;
  FIELDS(Environments)
};

std::string TextOf(const Json& value) {
  if (value.is_null()) return {};
  if (value.is_string()) return value.get<std::string>();
  if (value.is_boolean()) return value.get<bool>() ? "True" : "False";
  return value.dump(-1, ' ', false, Json::error_handler_t::replace);
}

}  // namespace

RemoteConfigService::RemoteConfigService() {
  RemoteConfigConfig config;
  FromJson(engine::Packed::Read("RemoteConfigConfig.json").Data, config);
  for (const auto& info : config.Environments) {
    if (info.Environment != RemoteConfigEnvironments::production) continue;
    m_environment = info.Environment;
    Get<engine::RemoteValues>().SelectEnvironment(info.EnvironmentId);
    break;
  }
  FetchRemoteConfigs();
}

void RemoteConfigService::SignIn(const std::string& userId) {
  Get<engine::RemoteValues>().SetUser(userId);
  FetchRemoteConfigs();
}

void RemoteConfigService::FetchRemoteConfigs(engine::Reply<engine::Nothing> onCompleted) {
  using Answer = engine::RemoteValues::Answer;
  Get<engine::RemoteValues>().Fetch(
      {this, [this, onCompleted, fetch = ++m_fetches](const engine::Result<Answer>& answer) {
         const auto values = ReadJson(answer.Data.Json);
         if (!answer || !values.is_object()) {
           qWarning("Error getting the remote config from server: %s", answer.Error.c_str());
           return onCompleted.Fail(answer ? engine::Status::DataLoss : answer.Code, answer.Error);
         }
         qInfo("Remote config fetched from %s", answer.Data.Origin.c_str());
         // Those of the player may overtake those from before the sign-in.
         if (fetch > std::exchange(m_taken, std::max(m_taken, fetch))) Take(values);
         onCompleted.Succeed({});
       }});
}

void RemoteConfigService::Take(const Json& values) {
  m_config.clear();
  described::EachIn(values, [this](const std::string& key, const Json& value) {
    if (auto text = TextOf(value); !text.empty())
      m_config[key] = std::move(text);
    else
      qWarning("Fetch remote config with key %s has null value", key.c_str());
  });
  m_isInitialized = true;
  Get<F7nBus>().Send(OnRemoteConfigFetched());
}

bool RemoteConfigService::ReadFlag(const std::string& text, bool otherwise) {
  const auto flag = QByteArray::fromStdString(text).trimmed().toLower();
  return flag == "true" || (flag != "false" && otherwise);
}

std::string RemoteConfigService::GetConfigListAsString() const {
  std::string list;
  for (const auto& [key, value] : m_config) list += "<b>" + key + "</b>: " + value + " \n";
  return list;
}

}  // namespace core
