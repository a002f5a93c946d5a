// Readers of JSON, CSV and other texts.
#include <fstream>
#include <sstream>

#include "bingo/match.h"
#include "bingo/place.h"
#include "content/end_points_configuration.h"
#include "content/remote_service.h"
#include "content/resources_descriptor.h"
#include "content/tournaments_model.h"
#include "core/configuration/remote_config_service.h"
#include "core/storage/date_text.h"
#include "engine/doors/attribution.h"
#include "engine/doors/remote_values.h"
#include "engine/doors/sign_in.h"
#include "engine/preferences.h"
#include "fuzz/reader.h"
#include "login/klavion/klavion_service.h"
#include "login/providers/provider_identity.h"
#include "portal/lobby/the_lobby_provider.h"
#include "portal/startup/force_update_step.h"
#include "slots/machine/look.h"
#include "slots/platform/calls.h"
#include "telemetry/deeplinks/deep_link.h"
#include "telemetry/tracking/tracking_client_attribution.h"
#include "telemetry/tracking/tracking_config.h"

namespace {

template <class Service>
Service& Get() {
  return engine::App::Current().Get<Service>();
}

void Demand(bool isSo, const char* what) {
  if (!isSo) throw std::logic_error(what);
}

// What was read must be written in a form that reads the same.
template <class Record>
void ReadRecord(const std::string& bytes) {
  Record record, again;
  if (!core::FromJson(bytes, record)) return;
  const std::string text = core::ToJson(record);
  Demand(core::FromJson(text, again) && core::ToJson(again) == text, "the record changes when it is written");
  core::ToLog(record);
}

const Reader ranking("ranking", [](const std::string& bytes) { content::TournamentsModel::ReadRanking(bytes); });

const Reader tournaments("tournaments", [](const std::string& bytes) {
  Get<content::EndPointsConfiguration>().tournaments.clear();  // asks nobody for the rankings
  Get<content::RemoteService>().SaveActiveTournament(bytes);
});

const Reader resources("resources", [](const std::string& bytes) {
  auto list = content::ResourcesDescriptor::Read(bytes);
  if (!list) return;
  list->KeepOneOfEach([](const auto&) {});
  const auto merged = content::CompareResourcesDescriptor(*list, *list, {"1.2.3", "Android", "es"});
  for (const auto& resource : merged.listResourceData) merged.Find(resource.productId, resource.resourceId);
  ReadRecord<content::ResourcesDescriptor>(core::ToJson(merged));
});

const Reader remoteFiles("remote-files", [](const std::string& bytes) {
  auto& files = Get<content::RemoteService>();
  files.SaveConfig(bytes);
  files.SaveABTestData(bytes);
  ReadRecord<portal::TheLobbyProvider::RemoteConfiguration>(files.RemoteConfigurationData());
  ReadRecord<content::AbTests>(files.RemoteABTestsData());
});

const Reader remoteConfig("remote-config", [](const std::string& bytes) {
  auto& config = Get<core::RemoteConfigService>();
  Get<engine::PlayRemoteValues>().Given = engine::Result<engine::RemoteValues::Answer>::Success({bytes, "Remote"});
  config.FetchRemoteConfigs();
  for (const char* key : {"a", "b"}) {
    config.GetConfig(key, true);
    config.GetConfig(key, 1);
    config.GetConfig(key, 1.5);
    config.GetConfig(key, content::AbTestConfig());
  }
  config.GetConfigListAsString();
});

const Reader forceUpdate("force-update", [](const std::string& bytes) {
  portal::ForceUpdate update;
  if (core::FromJson(bytes, update) && update.HaveCorrectData()) update.IsMetBy("1.2.3");
  ReadRecord<portal::ForceUpdate>(bytes);
});

const Reader trackingConfig("tracking-config", [](const std::string& bytes) {
  if (const auto config = telemetry::TrackingConfigAsset::Read(bytes))
    config->ClientsOf(telemetry::TrackingEvents::corvane_force_update_popup);
});

// The first line is what brought the link, the rest is the link.
const Reader deepLink("deep-link", [](const std::string& bytes) {
  const size_t end = std::min(bytes.find('\n'), bytes.size());
  const telemetry::DeepLink link(bytes.substr(0, end), bytes.substr(std::min(end + 1, bytes.size())));
  const std::string token = link.GetToken(), log = link.ToString();
  Demand(link == link, "a link leads elsewhere than itself");
  constexpr size_t Long = 12;  // a shorter one may well be a word of the link
  if (token.size() >= Long) Demand(log.find(token) == log.npos, "the log shows a link's token");
});

const Reader attribution("attribution", [](const std::string& bytes) {
  Get<telemetry::TrackingClientAttribution>();
  Get<engine::PlayAttribution>().Tell(engine::Attribution::Moment::ConversionData, bytes);
  Get<engine::PlayAttribution>().Tell(engine::Attribution::Moment::AppOpen, bytes);
});

const Reader facebook("facebook", [](const std::string& bytes) {
  Get<engine::PlayFacebook>().GraphAnswer = engine::Result<std::string>::Success(bytes);
  Get<login::ProviderIdentity>().AskFacebookData("name", {});
});

const Reader slots("slots-platform", [](const std::string& bytes) {
  ReadRecord<login::LoginKlavionResponse>(bytes);
  ReadRecord<login::GetLobbyKlavionResponse>(bytes);
  ReadRecord<login::GetBrandUserInfoResponse>(bytes);
  ReadRecord<slots::GetSlotMachineInfo::Answer>(bytes);
  ReadRecord<slots::SpinSlot::Answer>(bytes);
  ReadRecord<slots::Look>(bytes);
});

// What the bingo server tells, a message a line.
const Reader bingoServer("bingo", [](const std::string& bytes) {
  bingo::Match match;
  bingo::Place place;
  rules::bingo::Reader<> reader;
  reader.Feed(match);
  reader.Feed(place);
  std::istringstream frames(bytes);
  for (std::string frame; std::getline(frames, frame); place.Next()) reader.Read(frame);
  const rules::bingo::Calls calls(match.Balls);
  for (const auto& card : match.Cards) calls.Missing(card.numbers, match.Goal(), int(match.Balls.size()));
});

const Reader storedValues("stored-values",
                          [](const std::string& bytes) { ReadRecord<std::map<std::string, std::string>>(bytes); });

const Reader date("date", [](const std::string& bytes) {
  if (const auto moment = core::ReadDate(bytes)) core::DateText(*moment);
});

// Its file, as it may lie on the disk after an accident.
const Reader preferences("preferences", [](const std::string& bytes) {
  const auto folder = engine::App::Current().Options().DataFolder;
  { std::ofstream(folder / "preferences.txt", std::ios::binary) << bytes; }
  std::vector<std::string> keys;
  {
    engine::Preferences read;
    keys = read.Keys();
    for (const auto& key : keys) {
      read.GetInt(key);
      read.GetFloat(key);
      read.GetString(key);
      read.GetBool(key);
    }
    read.SetBool("written anew", !read.GetBool("written anew"));
  }
  engine::Preferences again;
  for (const auto& key : keys) Demand(again.Has(key), "a preference is lost when they are written");
});

}  // namespace
