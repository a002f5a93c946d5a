#include "profile/user_session_data.h"

#include <QtCore/QDateTime>
#include <algorithm>

#include "core/storage/player_pref_service.h"
#include "net/any.h"
#include "net/lower.h"
#include "profile/wallet.h"
#include "quillongames/api/bazaar/bazaar.pb.h"
#include "quillongames/api/login/links.pb.h"
#include "quillongames/api/login/registration.pb.h"
#include "quillongames/api/settings/settings.pb.h"

namespace profile {

namespace login = quillongames::api::login;

namespace {

const net::ReadsLogin reads([](const net::OnLoginEvent& event, const login::LoginResponse& response) {
  engine::App::Current().Get<UserSessionData>().FillWithLoginData(event, response);
});

// The first record of a type; an empty one if there is none.
template <class Record>
Record FirstOf(const login::LoginResponse& response) {
  const auto found = net::GetAnyField<Record>(response.data());
  return found.empty() ? Record() : found.front();
}

std::map<UserLinkPlatforms, std::string> ReadLinks(const login::UserLinks& record) {
  static const std::map<std::string, UserLinkPlatforms> platforms = {{"Facebook", UserLinkPlatforms::Facebook},
                                                                     {"Huawei", UserLinkPlatforms::Huawei},
                                                                     {"Apple", UserLinkPlatforms::Apple},
                                                                     {"Google", UserLinkPlatforms::Google}};
  std::map<UserLinkPlatforms, std::string> links;
  for (const auto& [key, id] : record.links()) {
    if (key.empty()) continue;
    std::string name = key;
    name[0] = char(std::toupper(static_cast<unsigned char>(name[0])));
    const auto platform = platforms.find(name);
    if (platform == platforms.end() || !links.emplace(platform->second, id).second)
      qWarning(
          "[UserSessionData] FillWithLoginData: userLink key=%s not supported in client, add this to enum "
          "UserLinkPlatforms",
          key.c_str());
  }
  return links;
}

// In ticks of 100 ns since the year 1.
int64_t LocalTicks() {
  constexpr int64_t TicksUntil1970 = 621'355'968'000'000'000;
  const auto now = std::chrono::floor<std::chrono::milliseconds>(engine::Loop::Current().Utc()).time_since_epoch();
  const int offset = QDateTime::fromMSecsSinceEpoch(now.count()).offsetFromUtc();
  return TicksUntil1970 + (now.count() + offset * 1000LL) * 10'000;
}

// Three games have one id each, whatever older versions stored.
std::string CurrentId(const std::string& game, const std::string& internalId) {
  if (game == "PokerTexasHoldem") return "vj_poker_texas";
  if (game == "Roulette") return "jogo-ruleta_vj";
  if (game == "Blackjack") return "blackjack";
  return internalId;
}

// The record is read each time: a sign-in may have brought another from the user's other devices.
LastPlayedGames ReadPlayedGames() {
  LastPlayedGames played;
  const auto& preferences = engine::App::Current().Get<core::PlayerPrefService>();
  core::FromJson(preferences.GetString(core::PlayerPrefUtils::LastPlayedGamesKey), played);
  for (auto& entry : played.Games) entry.InternalId = CurrentId(entry.Game, entry.InternalId);
  return played;
}

}  // namespace

void UserSessionData::FillWithLoginData(const net::OnLoginEvent& event, const login::LoginResponse& response) {
  if (event.UserId != m_userId) {
    m_userId = event.UserId;
    m_userBans.Clear();
    m_mbaasBans.Clear();
    IsAdmin = false;
  }
  Chips = event.Wallet ? ChipsIn(*event.Wallet) : 0;
  UserAvatar = FirstOf<quillongames::api::bazaar::Avatar>(response).url();
  AssetsUrl = FirstOf<quillongames::api::settings::Assets>(response).url();
  UserLinks = ReadLinks(FirstOf<login::UserLinks>(response));

  const auto users = net::GetAnyField<api::User>(response.data());
  Gender = users.empty() ? UserGender::Invalid : ParseGender(users.front().gender());
  Language = users.empty() ? "EN" : users.front().lang();

  FacebookConversionReward = GoogleConversionReward = AppleConversionReward = UserPasswordConversionReward = 0;
  const auto rewards = FirstOf<login::ResourcesForGuestUserConversions>(response);
  for (const auto& conversion : rewards.conversions()) {
    const int64_t chips = conversion.resource().amount();
    switch (conversion.guest_conversion_type()) {
      case login::GUEST_CONVERSION_REGULAR:
        UserPasswordConversionReward = chips;
        break;
      case login::GUEST_CONVERSION_FACEBOOK:
        FacebookConversionReward = chips;
        break;
      case login::GUEST_CONVERSION_GOOGLE:
        GoogleConversionReward = chips;
        break;
      case login::GUEST_CONVERSION_APPLE:
        AppleConversionReward = chips;
        break;
      default:
        break;
    }
  }
}

void UserSessionData::FillWithProfileData(const api::UpdateProfileRequest& request) {
  if (request.item_case() == api::UpdateProfileRequest::kGender) Gender = ParseGender(request.gender());
}

int64_t UserSessionData::GetConversionReward(const std::string& loginType) const {
  if (loginType == LOGINTYPE_VJ || loginType == LOGINTYPE_GUEST) return UserPasswordConversionReward;
  if (loginType == LOGINTYPE_FB) return FacebookConversionReward;
  if (loginType == LOGINTYPE_GO) return GoogleConversionReward;
  if (loginType == LOGINTYPE_AP) return AppleConversionReward;
  qWarning("[UserSessionData]: Error getting conversion reward to '%s'", loginType.c_str());
  return 0;
}

std::string UserSessionData::AvatarAt(const std::string& size) const {
  static const std::string standard = "=sd";
  std::string url = UserAvatar;
  for (size_t at = 0; (at = url.find(standard, at)) != url.npos; at += size.size())
    url.replace(at + 1, standard.size() - 1, size);
  return url;
}

std::vector<LastPlayedGamesEntry> UserSessionData::LastPlayedGames() const {
  auto games = ReadPlayedGames().Games;
  std::stable_sort(games.begin(), games.end(),
                   [](const auto& one, const auto& other) { return one.Timestamp < other.Timestamp; });
  return games;
}

void UserSessionData::SetGamePlayed(const std::string& game, const std::string& internalId, bool savePreferences) {
  const std::string id = CurrentId(game, internalId);
  auto played = ReadPlayedGames();
  auto& games = played.Games;
  const auto isSame = [&](const auto& entry) { return entry.Game == game && entry.InternalId == id; };
  if (std::any_of(games.begin(), games.end(), isSame)) return;
  games.push_back({.Game = game, .InternalId = id, .Timestamp = LocalTicks()});
  if (games.size() > MAX_PLAYED_GAMES) games.erase(games.begin(), games.end() - ptrdiff_t(MAX_PLAYED_GAMES));
  auto& preferences = Get<core::PlayerPrefService>();
  preferences.SetString(core::PlayerPrefUtils::LastPlayedGamesKey, core::ToJson(played));
  if (savePreferences) preferences.Save();
}

std::string UserSessionData::GetGameBanedName(const std::string& game) {
  const std::string name = net::Lower(game);
  if (name == "parcheesi") return "parchis";
  if (name == "dominoes") return "domino";
  return name;
}

}  // namespace profile
