#include "login/klavion/klavion_service.h"

#include <algorithm>

#include "content/end_points_configuration.h"
#include "engine/device.h"
#include "engine/doors/sign_in.h"
#include "login/providers/provider_login.h"
#include "login/remembered_account.h"
#include "net/session_service.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/triggers/slots_action_triggerer.h"

namespace login {
namespace {

constexpr const char* ATTR_TECH = "Native";  // the setting "klavion-technology" replaces it
constexpr std::string_view Secrets[] = {"token", "socialNetworkUserToken", "deviceId", "sessionid"};

std::string SocialToken() {
  const auto facebook = engine::App::Current().Get<engine::FacebookDoor>().Current();
  if (facebook && !facebook->Token.empty()) return facebook->Token;
  return engine::App::Current().Get<RememberedAccount>().Read().Password;
}

}  // namespace

std::string KlavionRequest::ToLog() const {
  std::string fields;
  for (const auto& [key, value] : attributes) {
    const bool isSecret = std::find(std::begin(Secrets), std::end(Secrets), key) != std::end(Secrets);
    fields += (fields.empty() ? "[" : ", [") + key + ", " + (isSecret ? std::string() : value) + "]";
  }
  return fields;
}

KlavionService::KlavionService() {
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] {
    LoginResponse.reset();
    LobbyResponse.reset();
    AccountResponse.reset();
  });
}

void KlavionService::SetLobby(GetLobbyKlavionResponse lobby) {
  std::vector<telemetry::SlotsGamesEntry> known;
  for (auto& game : lobby.Games) {
    for (const auto& featured : lobby.FeaturedGames) {
      if (featured.BrandGameId != game.ID) continue;
      game.Featured = true;
      game.FeaturedTimer = featured.SecondsRemaining;
    }
    known.push_back({game.GameId, game.Name, game.IsOpen, game.OpenOnLevel});
  }
  LobbyResponse = std::move(lobby);
  Get<telemetry::SlotsActionTriggerer>().SetLobby(std::move(known));
}

const SlotsGame* KlavionService::GameWith(int gameId) const {
  constexpr int32_t Usual = 1;
  const SlotsGame* found = nullptr;
  if (!LobbyResponse) return found;
  for (const bool isFeatured : {true, false})
    for (const auto& game : LobbyResponse->Games) {
      if (game.GameId != gameId || game.Featured != isFeatured) continue;
      found = &game;
      if (game.Type == Usual) return found;
    }
  return found;
}

bool KlavionService::IsKalambaSlot(int id) const {
  const auto* game = GameWith(id);
  return game && !(game->KalambaMobileLaunchUrl.empty() && game->KalambaLaunchUrl.empty());
}

KlavionRequest KlavionService::LoginWithUserPassword() const {
  const auto& endPoints = Get<content::EndPointsConfiguration>();
  auto& device = Get<engine::Device>();
  const auto& facts = device.Facts();
  const bool isNameMarkup = facts.Name.find_first_of("<>") != std::string::npos;
  KlavionRequest request{"LoginWithUserPassword",
                         endPoints.klavionProdURL + endPoints.klavionCredentials,
                         {{"token", Get<net::SessionService>().Token()},
                          {"brandId", BrandId},
                          {"loginPlatform", PlatformId},
                          {"deviceId", device.Id()},
                          {"deviceName", isNameMarkup ? "deviceName" : facts.Name},
                          {"deviceOSVersion", facts.System},
                          {"deviceClientVersion", facts.AppVersion},
                          {"locale", Get<shell::MobileLocalization>().GetCurrentLanguageKlavionFormat()},
                          {"clientTechnology", engine::App::Current().Setting("klavion-technology", ATTR_TECH)}}};
  if (ProviderLoginOf(Get<RememberedAccount>().Read().Type))
    request.attributes.emplace_back("socialNetworkUserToken", SocialToken());
  request.attributes.emplace_back("isVJM", "true");
  return request;
}

KlavionRequest KlavionService::GetLobby() const {
  return {"GetLobby",
          Get<content::EndPointsConfiguration>().klavionProdURL + "/SlotServer/GetLobby/",
          {{"sessionid", LoginResponse ? LoginResponse->SessionId : std::string()}}};
}

KlavionRequest KlavionService::GetBrandUserInfoRequest() const {
  return {"GetBrandUserInfo",
          Get<content::EndPointsConfiguration>().klavionProdURL + "/Account/GetBrandUserInfo/",
          {{"sessionid", LoginResponse ? LoginResponse->SessionId : std::string()}, {"triggeredFrom", "1"}}};
}

}  // namespace login
