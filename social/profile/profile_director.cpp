#include "social/profile/profile_director.h"

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "engine/scenes.h"
#include "net/login_event.h"
#include "net/session_service.h"
#include "shell/scene_management.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/open_user_profile.h"
#include "social/friends/friendship_answers.h"
#include "social/friends/recently_played_with.h"
#include "social/messages/new_message_controller.h"
#include "social/panel/social_panel_profile_controller.h"
#include "social/profile/profile_controller.h"
#include "social/profile/user_sheet_controller.h"
#include "tables/frame/profile_events.h"
#include "tables/lobby/lobby_events.h"
#include "tables/popups/loss.h"

namespace social {

using core::SceneUtils;

namespace {

const engine::Provides<portal::IProfileDirector, ProfileDirector> providesProfiles;
const net::ReadsLogin hearsOfPlayers([](const auto&, const auto&) {
  engine::App::Current().Get<portal::IProfileDirector>();
});

constexpr qreal LargestFace = 420;  // what is wider is a row or a button, not a face

// Of the same screen there is one: it may be on its way after a second touch.
template <class Controller>
void OpenOnce(const std::string& userId, const std::string& userName, const std::string& backTo = {}) {
  auto& app = engine::App::Current();
  const std::string scene = engine::Scenes::SceneNameOf(Controller::staticMetaObject);
  auto* open = app.Get<engine::Scenes>().FindComponent<Controller>();
  if (app.Get<engine::Scenes>().IsLoading(scene) || (open && !open->IsClosing() && open->UserId() == userId)) return;
  if (open) open->Unload();
  app.Get<core::INavigationService>().Open<Controller>(scene, {userId, userName, backTo});
}

}  // namespace

ProfileDirector::ProfileDirector() {
  auto& bus = Get<core::UiBus>();
  const auto showTouched = [this](const auto& event) {
    m_face = m_touched;
    Show(event.id, event.name);
  };
  bus.On<tables::OnProfileShow>(this, showTouched);
  bus.On<shell::OnOpenUserProfileRequest>(this, [showTouched](const auto& event) {
    if (!SocialPanelProfileController::Takes(event)) showTouched(event);
  });
  bus.On<tables::OnOpenNewMessageToUserRequest>(
      this, [this](const auto& event) { Get<NewMessage>().WriteTo(event.id, event.name); });
  Get<engine::Scenes>().OnGesture(this, [this](engine::Control& control, const engine::Gesture& gesture) {
    const bool isTouch = gesture.What == engine::Gesture::Kind::Press || gesture.What == engine::Gesture::Kind::Select;
    if (isTouch) m_touched = &control;
  });
}

QRectF ProfileDirector::Face() const {
  const auto* scene = m_face ? engine::Scene::Of(m_face) : nullptr;
  if (!scene || !m_face->isVisible()) return {};
  const QRectF face = m_face->mapRectToItem(scene, QRectF(0, 0, m_face->width(), m_face->height()));
  return face.width() <= LargestFace && scene->boundingRect().contains(face) ? face : QRectF();
}

void ProfileDirector::ShowUser(const std::string& userId, const std::string& userName) {
  m_face.clear();
  Show(userId, userName);
}

void ProfileDirector::Show(const std::string& userId, const std::string& userName) {
  if (userId.empty()) return;
  userId == Get<net::SessionService>().UserId() ? ShowUserProfile(userId, userName) : ShowUserSheet(userId, userName);
}

void ProfileDirector::ShowUserProfile(const std::string& userId, const std::string& userName,
                                      const std::string& backTo) {
  OpenOnce<ProfileController>(userId, userName, backTo);
}

void ProfileDirector::ShowUserSheet(const std::string& userId, const std::string& userName) {
  OpenOnce<UserSheetController>(userId, userName);
}

void ProfileDirector::OpenUserInbox(const std::string& userId, const std::string& userName, const std::string& backTo) {
  std::function<void()> back;
  if (backTo.empty()) back = [this, userId, userName] { ShowUserSheet(userId, userName); };
  Get<NewMessage>().WriteTo(userId, userName, backTo, std::move(back));
}

void ProfileDirector::AskToRemoveFriend(const std::string& userId, const std::string& userName) {
  const auto back = [this, userId, userName] { ShowUserSheet(userId, userName); };
  const auto remove = [this, userId, userName] {
    EndFriendship(userName, userId);
    ShowUserSheet(userId, userName);
  };
  tables::AskBefore(tables::LossOfFriend(userName), this, remove, back);
}

}  // namespace social
