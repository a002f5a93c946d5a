#include "net/introduction.h"

#include <cmath>

#include "core/configuration/ferronide_core.h"
#include "core/language_provider.h"
#include "engine/device.h"
#include "engine/doors/analytics.h"
#include "engine/doors/attribution.h"
#include "net/lower.h"

namespace net {

using namespace quillongames::api::login;

namespace {

const engine::DeviceFacts& Facts() { return engine::App::Current().Get<engine::Device>().Facts(); }

constexpr size_t GuestPart = 15;  // letters of the device's identifier that make the name, and as many the password

std::string GuestWord(const std::string& deviceId, size_t from) {
  std::string word = from < deviceId.size() ? Lower(deviceId.substr(from, GuestPart)) : std::string();
  std::erase(word, '-');
  return word;
}

}  // namespace

bool IsBrowser() { return Facts().Platform == "WebGL"; }

Platform ThisPlatform() {
  if (IsBrowser()) return PLATFORM_WEB;
  return Facts().Platform == "iOS" ? PLATFORM_IOS : PLATFORM_ANDROID;
}

std::string ThisPlatformName() {
  const std::string name = Platform_Name(ThisPlatform()).substr(sizeof("PLATFORM_") - 1);
  return name[0] + Lower(name.substr(1));
}

Client DescribeClient() {
  Client client;
  client.set_platform(ThisPlatform());
  client.set_id(Facts().AppId);
  client.set_version(Facts().AppVersion);
  client.set_app_id(engine::App::Current().Get<core::FerronideCore>().GetConfiguration().androidAppId);
  client.set_engine_version(Facts().EngineVersion);
  client.set_engine(ENGINE_GAME_ENGINE);
  return client;
}

Device DescribeDevice() {
  auto& app = engine::App::Current();
  const auto& facts = Facts();
  const Advertising advertising = DescribeAdvertising();
  Device device;
  device.set_id(app.Get<engine::Device>().Id());
  device.set_os_name(ThisPlatformName());
  device.set_ip(GetIpAddress());
  device.set_ad_id(advertising.Id);
  device.set_ua_id(advertising.InstallId);
  device.set_is_limited_ad_tracking(advertising.IsTracked ? "True" : "False");  // the backend expects it this way round
  const auto* languages = app.Find<core::ILanguageProviderService>();
  device.set_language(languages ? languages->GetLanguage() : facts.Language);
  device.set_model(facts.Model);
  device.set_brand(facts.Name);
  device.set_screen_width(facts.Pixels.width());
  device.set_screen_height(facts.Pixels.height());
  device.set_type(TYPE_MOBILE);
  return device;
}

GeoLocation DescribeLocation() {
  GeoLocation location;
  location.set_country(Facts().Region);
  return location;
}

Advertising DescribeAdvertising() {
  auto& app = engine::App::Current();
  Advertising advertising;
  advertising.InstallId = app.Get<engine::Attribution>().InstallId();
  struct : engine::Owner {
  } now;  // an answer that comes later is of no use any more
  app.Get<engine::AdvertisingId>().Get({&now, [&](const engine::Result<engine::AdvertisingId::Answer>& answer) {
                                          advertising.Id = answer.Data.Id;
                                          advertising.IsTracked = answer.Ok;
                                        }});
  return advertising;
}

std::string GetIpAddress() { return Facts().Address.empty() ? "0.0.0.0" : Facts().Address; }

int GetDeviceType() {
  const auto& facts = Facts();
  const double width = facts.Pixels.width(), height = facts.Pixels.height();
  if (width <= 0 || height <= 0 || facts.DotsPerInch <= 0) return 2;
  const double inches = std::hypot(width, height) / facts.DotsPerInch;
  return inches > 6.5 && int(std::max(width, height)) / int(std::min(width, height)) < 2 ? 3 : 2;
}

GuestCredentials GetGuestCredentials(const std::string& deviceId) {
  return {GuestWord(deviceId, 0), GuestWord(deviceId, GuestPart)};
}

}  // namespace net
