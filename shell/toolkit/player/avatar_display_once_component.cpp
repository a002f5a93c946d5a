#include "shell/toolkit/player/avatar_display_once_component.h"

#include "core/event_bus.h"
#include "engine/scenes.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "shell/toolkit/picture/remote_picture.h"
#include "shell/toolkit/player/open_user_profile.h"

namespace shell {
AvatarDisplayOnceComponent::AvatarDisplayOnceComponent(QObject* parent) : Component(parent) {
  // Id, name and address change one after the other: it loads when all have.
  connect(this, &AvatarDisplayOnceComponent::bound, this, [this] { m_isToLoad = true; });
}

void AvatarDisplayOnceComponent::Awake() {
  Get<engine::Scenes>().OnGesture(this, [this](engine::Control& control, const engine::Gesture& gesture) {
    if (&control == Holder() && gesture.What == engine::Gesture::Kind::Press) OpenProfile();
  });
}

void AvatarDisplayOnceComponent::Update(double) {
  if (!std::exchange(m_isToLoad, false)) return;
  if (const User user = Bound(); user != m_shown) Load(user);
}

AvatarDisplayOnceComponent::User AvatarDisplayOnceComponent::Bound() const {
  if (m_userId.isEmpty() && m_avatarUrl.isEmpty() && m_origin.isEmpty()) {
    const auto& session = Get<net::SessionService>();
    return {session.UserId(), session.Username(), Get<profile::UserSessionData>().UserAvatar};
  }
  return {m_userId.toStdString(), m_userName.toStdString(), m_avatarUrl.toStdString()};
}

void AvatarDisplayOnceComponent::Load(const User& user) {
  const bool isSamePicture = user.Id == m_shown.Id && user.AvatarUrl == m_shown.AvatarUrl;
  m_shown = user;
  if (isSamePicture) return;
  Set(m_photo, QImage());
  auto* avatars = Find<IAvatarsManager>();
  if (!avatars || user.Id.empty() || user.AvatarUrl.empty()) return;
  avatars->LoadAvatar(user.Id, user.AvatarUrl, AvatarDisplay(m_display),
                      {this, [this, user](const auto& answer) {
                         const QImage& photo = answer.Data;
                         if (user != m_shown || !answer.Ok) return;
                         if (photo.width() > RemotePicture::LeastPixels && photo.height() > RemotePicture::LeastPixels)
                           Set(m_photo, photo);
                       }});
}

void AvatarDisplayOnceComponent::OpenProfile() const {
  const User user = Bound();
  Get<core::UiBus>().Send(OnOpenUserProfileRequest{.id = user.Id, .name = user.Name, .origin = m_origin.toStdString()});
}

}  // namespace shell
