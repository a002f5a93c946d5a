#include "social/profile/profile_controller.h"

#include "core/event_bus.h"
#include "core/navigation.h"
#include "net/lower.h"
#include "profile/profile_utils.h"
#include "social/friends/recently_played_with.h"
#include "social/people/names.h"
#include "social/profile/album_controller.h"
#include "social/profile/marketplace.h"
#include "social/profile/profile_director.h"
#include "telemetry/tracking/first_day.h"

namespace social {
namespace {

constexpr const char* FirstDayTold = "profile_day0";

}  // namespace

std::string ProfileController::FormatAddress(const std::string& country, const std::string& province,
                                             const std::string& city) {
  if (country.empty() || province.empty()) return country;
  if (city.empty()) return province + ", " + country;
  return city + ", " + province + " (" + country + ")";
}

void ProfileController::Awake() {
  PlayerController::Awake();
  const bool isOwn = property("isOwn").toBool();
  if (!isOwn) Get<core::UiBus>().Send(InteractionWithUserEvent{m_player.UserId});
  for (const char* way : {"BTN_Close", "BTN_Background"})
    On(way, [this, isOwn] {
      if (IsClosing()) return;
      Unload();
      if (!m_player.BackTo.empty())
        Get<core::INavigationService>().LoadScene(m_player.BackTo);
      else if (!isOwn)
        static_cast<ProfileDirector&>(Get<portal::IProfileDirector>())
            .ShowUserSheet(m_player.UserId, m_player.UserName);
    });
  On("BTN_Edit", [this] {
    Unload();
    Get<core::INavigationService>().LoadScene(core::SceneUtils::EditProfileScene);
  });
  On("BTN_AvatarBazaar", [this] {
    Unload();
    OpenMarketplace();
  });
  if (auto* album = engine::Scenes::FindIn<AlbumController>(InScene()))
    album->ShowUserAlbums(m_player.UserId, m_player.UserName);
  TrackScreenViews(true);
}

void ProfileController::Destroyed() { TrackScreenViews(false); }

void ProfileController::Took(const profile::UserProfile& known) {
  if (known.Username.empty()) {
    Tell("ERROR_OTHER"_text, false);
    return Unload();
  }
  const auto model = profile::ProfileUtils::GetProfile(known, m_player.UserId);
  m_lines.clear();
  const auto add = [this](const char* key, const std::string& text) {
    if (!text.empty())
      m_lines.append(QVariantMap{{QStringLiteral("key"), QString::fromLatin1(key)},
                                 {QStringLiteral("text"), QString::fromStdString(text)}});
  };
  if (net::Lower(known.Name) != net::Lower(known.Username)) add("PROFILE_NAME"_text, known.Name);
  add("PROFILE_FROM"_text, FormatAddress(model.Country, model.Province, model.City));
  add("PROFILE_ABOUT_ME"_text,
      model.Description.find("BANEADA%") == std::string::npos ? model.Description : std::string());
  add("PROFILE_AGE"_text, model.Age ? std::to_string(model.Age) : std::string());
  add("PROFILE_SEARCHING_FOR"_text, model.SearchingForAsString);
  add("PROFILE_MY_FAVOURITE_GAMES"_text,
      QString::fromStdString(model.FavouriteGamesAsString).replace(u',', QStringLiteral(", ")).toStdString());
}

void ProfileController::TrackScreenViews(bool isOpen) {
  TrackDeed(std::string("feature.profile.") + (property("isOwn").toBool() ? "main" : "user_profile") +
            (isOpen ? ".open" : ".close"));
  if (isOpen) telemetry::TrackOnFirstDay(telemetry::TrackingEvents::profile_day0, FirstDayTold);
}

}  // namespace social
