#include "core/configuration/remote_config_service.h"
#include "core/described.h"
#include "core/storage/date_text.h"
#include "engine/doors/remote_values.h"
#include "fuzz/reader.h"

namespace {

struct Tried {
  std::string Name;
  std::vector<int> Groups;
  FIELDS(Name, Groups)
};

const Reader remoteConfig("remote-config", [](const std::string& bytes) {
  auto& config = Get<core::RemoteConfigService>();
  Get<engine::PlayRemoteValues>().Given = engine::Result<engine::RemoteValues::Answer>::Success({bytes, "Remote"});
  config.FetchRemoteConfigs();
  for (const char* key : {"a", "b"}) {
    config.GetConfig(key, true);
    config.GetConfig(key, 1);
    config.GetConfig(key, 1.5);
    config.GetConfig(key, Tried());
  }
  config.GetConfigListAsString();
});

const Reader storedValues("stored-values",
                          [](const std::string& bytes) { ReadRecord<std::map<std::string, std::string>>(bytes); });

const Reader date("date", [](const std::string& bytes) {
  if (const auto moment = core::ReadDate(bytes)) core::DateText(*moment);
});

}  // namespace
