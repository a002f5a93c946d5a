#include "shell/toolkit/player/avatar_display_once_component.h"

#include <QtCore/QUrlQuery>
#include <algorithm>
#include <array>

#include "core/event_bus.h"
#include "engine/ask.h"
#include "engine/scenes.h"
#include "friends/known_people.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "shell/toolkit/picture/remote_picture.h"
#include "shell/toolkit/player/open_user_profile.h"

namespace shell {
namespace {

constexpr double FirstPause = 5, LongPause = 70;
constexpr std::array Animals = {"bear", "butterfly", "cat", "deer",    "dog",    "eagle", "elephant", "horse",
                                "lion", "monkey",    "pig", "peacock", "rabbit", "ram",   "rooster",  "tiger"};

QString AnimalOf(const std::string& player) {
  if (player.empty()) return {};
  return QStringLiteral("animal-") + QLatin1String(Animals[std::hash<std::string>()(player) % Animals.size()]);
}

}  // namespace

AvatarDisplayOnceComponent::AvatarDisplayOnceComponent(QObject* parent) : Component(parent) {
  // Id, name and address change one after the other: it loads when all have.
  connect(this, &AvatarDisplayOnceComponent::bound, this, [this] { m_isToLoad = true; });
}

void AvatarDisplayOnceComponent::Awake() {
  if (m_looksUp) Get<friends::KnownPeople>().OnLearnt(this, [this] { m_isToLoad = true; });
  Get<engine::Scenes>().OnGesture(this, [this](engine::Control& control, const engine::Gesture& gesture) {
    if (&control == Holder() && gesture.What == engine::Gesture::Kind::Press) OpenProfile();
  });
}

void AvatarDisplayOnceComponent::Update(double) {
  if (!std::exchange(m_isToLoad, false)) return;
  if (const User user = Bound(); user != m_shown) Load(user);
}

// The addresses of players' pictures name them.
std::string AvatarDisplayOnceComponent::User::Key() const {
  if (!Id.empty()) return Id;
  const QUrl address(QString::fromStdString(AvatarUrl));
  const std::string id = QUrlQuery(address).queryItemValue(QStringLiteral("id")).toStdString();
  return id.empty() ? Name : id;
}

AvatarDisplayOnceComponent::User AvatarDisplayOnceComponent::Bound() const {
  if (m_userId.isEmpty() && m_userName.isEmpty() && m_avatarUrl.isEmpty() && m_origin.isEmpty()) {
    const auto& session = Get<net::SessionService>();
    return {session.UserId(), session.Username(), Get<profile::UserSessionData>().UserAvatar};
  }
  User user{m_userId.toStdString(), m_userName.toStdString(), m_avatarUrl.toStdString()};
  if (m_looksUp && user.AvatarUrl.empty()) {
    const auto person = Get<friends::KnownPeople>().Find(user.Id);
    user.AvatarUrl = person.PictureUrl;
    user.IsKnown = !person.Username.empty();
  }
  return user;
}

void AvatarDisplayOnceComponent::Load(const User& user) {
  const std::string key = user.Key();
  const bool isSamePlayer = key == m_shown.Key();
  const bool isSamePicture = isSamePlayer && user.AvatarUrl == m_shown.AvatarUrl && user.IsKnown == m_shown.IsKnown;
  const bool hasAddress = Find<IAvatarsManager>() && !key.empty() && !user.AvatarUrl.empty();
  m_shown = user;
  if (isSamePicture) return;
  m_loading.Stop();
  if (!isSamePlayer || !hasAddress) Set(m_photo, QImage());  // in new clothes they are the same player
  Set(m_standIn, hasAddress || !user.IsKnown ? QString() : AnimalOf(key));
  if (hasAddress) m_loading = Fetch(user);
}

// What a bad line has kept back is asked for again, but ever more seldom.
engine::Routine AvatarDisplayOnceComponent::Fetch(User user) {
  for (double pause = FirstPause;; pause = std::max(LongPause, 2 * pause)) {
    const auto answer =
        co_await engine::Ask(&IAvatarsManager::LoadAvatar, user.Key(), user.AvatarUrl, AvatarDisplay(m_display));
    const QImage& photo = answer.Data;
    const bool isPhoto = std::min(photo.width(), photo.height()) > RemotePicture::LeastPixels;
    if (answer || answer.Code == engine::Status::NotFound) {
      Set(m_photo, isPhoto ? photo : QImage());
      if (!isPhoto) Set(m_standIn, AnimalOf(user.Key()));
      co_return;
    }
    co_await engine::RealSeconds(pause);
  }
}

void AvatarDisplayOnceComponent::OpenProfile() const {
  const User user = Bound();
  Get<core::UiBus>().Send(OnOpenUserProfileRequest{.id = user.Id, .name = user.Name, .origin = m_origin.toStdString()});
}

}  // namespace shell
