#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/app.h"
#include "net/login_event.h"
#include "profile/bans.h"
#include "profile/last_played_games.h"
#include "profile/user_profile.h"

namespace profile {

// Accounts elsewhere that belong to an account here.
enum class UserLinkPlatforms { Facebook = 0, Huawei = 1, Apple = 2, Google = 3 };

// Whether the install came from an advertisement.
enum class UserPaidType { None = 0, NonOrganic = 1, Organic = 2 };

// What the app knows of the signed-in user between screens. A sign-in fills it; after that the screens and games
// read and write it as it is, and nobody is told.
class UserSessionData : public engine::Service {
 public:
  static constexpr const char *LOGINTYPE_GUEST = "Guest", *LOGINTYPE_VJ = "Veltra", *LOGINTYPE_FB = "Facebook",
                              *LOGINTYPE_GO = "Google", *LOGINTYPE_AP = "Apple";
  static constexpr size_t MAX_PLAYED_GAMES = 8;

  int64_t Chips = 0;
  std::string UserAvatar;  // address of the picture at its standard size
  UserGender Gender = UserGender::Invalid;
  profile::UserPaidType UserPaidType = profile::UserPaidType::None;
  std::string Language;  // empty until the first sign-in
  std::string AssetsUrl;
  std::map<UserLinkPlatforms, std::string> UserLinks;  // with the ids there
  bool IsAdmin = false;                                // moderates the chat

  // Chips for turning a guest's account into one of this kind.
  int64_t FacebookConversionReward = 0;
  int64_t GoogleConversionReward = 0;
  int64_t AppleConversionReward = 0;
  int64_t UserPasswordConversionReward = 0;
  int64_t GetConversionReward(const std::string& loginType) const;

  // The same picture in other sizes.
  std::string UserAvatarHD() const { return AvatarAt("hd"); }
  std::string UserAvatarMaxi() const { return AvatarAt("maxi"); }
  std::string UserAvatarNormal() const { return AvatarAt("normal"); }
  std::string UserAvatarCabecera() const { return AvatarAt("cabecera"); }

  void FillWithLoginData(const net::OnLoginEvent& event, const quillongames::api::login::LoginResponse& response);
  void FillWithProfileData(const api::UpdateProfileRequest& request);

  // Games opened on this device, and on others by the same user: at most 8, the oldest first. One that is there
  // already keeps its place.
  std::vector<LastPlayedGamesEntry> LastPlayedGames() const;
  void SetGamePlayed(const std::string& game, const std::string& internalId, bool savePreferences);

  // The first ban from the portal's own chats of this scope. None after a failure, too.
  void GetBan(const std::string& userId, ChatBan::Scope scope, ChatBans::Reply reply) {
    m_userBans.Ask(userId, scope, std::move(reply));
  }

  // Bans of the chat platform, which arrive by themselves. The game is the session's parent game.
  void AddMbaaSBan(const ModerationBan& ban) { m_mbaasBans.Add(ban); }
  void RemoveMbaaSBan(const ModerationBan& ban) { m_mbaasBans.Remove(ban); }
  std::optional<ModerationBan> GetMbaaSBanFromChat(const std::string& game) const { return BanOf(game, "chat"); }
  std::optional<ModerationBan> GetMbaaSMute(const std::string& game) const { return BanOf(game, "mute"); }
  std::optional<ModerationBan> GetMbaaSKicked(const std::string& game) const { return BanOf(game, "game"); }
  std::optional<ModerationBan> GetMbaaSBanOfType(const std::string& gameName, const std::string& kind) const {
    return m_mbaasBans.Active(gameName, kind);
  }
  // The game's name as the chat platform writes it.
  static std::string GetGameBanedName(const std::string& game);

 private:
  std::string AvatarAt(const std::string& size) const;
  std::optional<ModerationBan> BanOf(const std::string& game, const std::string& kind) const {
    return GetMbaaSBanOfType(GetGameBanedName(game), kind);
  }

  std::string m_userId;
  ChatBans m_userBans;
  ModerationBans m_mbaasBans;
};

}  // namespace profile
