#include "friends/own_presence.h"

#include "core/game_names.h"
#include "core/storage/player_pref_service.h"
#include "friends/presence_friend_service.h"

namespace friends {

using core::PlayerPrefService, core::PlayerPrefUtils;
using presence::Availability;

namespace {

constexpr double LongestPause = 60;

Availability AvailabilityFor(bool isOnline) {
  Availability availability;
  availability.set_status(isOnline ? Availability::STATUS_ONLINE : Availability::STATUS_OFFLINE);
  availability.set_legend(isOnline ? "ONLINE" : "OFFLINE");
  return availability;
}

}  // namespace

void OwnPresence::Begin() {
  Lose();
  m_isListening = true;
  m_isActivityNew = true;
  Say();
}

void OwnPresence::Lose() {
  m_isListening = m_isAsking = false;
  m_toldOnline.reset();
  m_pause = 1;
  ++m_begun;
  m_waiting.Stop();
}

void OwnPresence::SetAway(bool isAway) {
  m_isAway = isAway;
  Say();
}

bool OwnPresence::InvisibleMode() const {
  return Get<PlayerPrefService>().GetInt(PlayerPrefUtils::InvisibleModeKey) > 0;
}

void OwnPresence::SetInvisibleMode(bool isInvisible) {
  Get<PlayerPrefService>().SetInt(PlayerPrefUtils::InvisibleModeKey, isInvisible);
  Say();
}

void OwnPresence::Play(const quillongames::api::liveops::Game& game, const std::string& groupId,
                       const std::string& roomName) {
  presence::Activity activity;
  activity.set_application_id(game.internal_id());
  activity.set_application_name(core::TypeName(game.game_type()));
  activity.set_group_id(groupId);
  if (!roomName.empty()) (*activity.mutable_meta())["RoomName"] = roomName;
  Take(std::move(activity));
}

void OwnPresence::PlayNothing(const std::string& groupId) {
  presence::Activity activity;
  activity.set_application_id(NO_GAME_ACTIVITY_KEY);
  activity.set_application_name(NO_GAME_ACTIVITY_KEY);
  activity.set_group_id(groupId);
  Take(std::move(activity));
}

void OwnPresence::Take(presence::Activity activity) {
  activity.set_details("Details");
  m_activity = std::move(activity);
  m_isActivityNew = true;
  Say();
}

void OwnPresence::Clear() {
  if (m_isListening && !InvisibleMode()) Get<PresenceFriendService>().ClearActivity();
}

void OwnPresence::Say() {
  if (!m_isListening || m_isAsking) return;
  m_waiting.Stop();
  // The account may know that the player wants to be invisible.
  if (Get<PlayerPrefService>().IsReading()) {
    m_waiting = SayIn(0.1);
    return;
  }
  const bool isOnline = !m_isAway && !InvisibleMode();
  if (m_toldOnline != isOnline) return SayAvailability(isOnline);
  if (!isOnline || !m_isActivityNew) return;
  const double now = engine::Loop::Current().RealTime();
  if (const double left = m_activityToldAt + ACTIVITY_UPDATE_COOLDOWN_DURATION - now; left > 1e-6) {
    m_waiting = SayIn(left);
    return;
  }
  m_activityToldAt = now;
  m_isActivityNew = false;
  Get<PresenceFriendService>().UpdateActivity(m_activity);
}

void OwnPresence::SayAvailability(bool isOnline) {
  m_isAsking = true;
  Get<PresenceFriendService>().UpdateAvailability(
      AvailabilityFor(isOnline), {this, [this, isOnline, begun = m_begun](const OnUpdateAvailabilityResponse& answer) {
                                    if (begun != m_begun) return;
                                    m_isAsking = false;
                                    if (answer) {
                                      m_toldOnline = isOnline;
                                      m_isActivityNew = true;
                                      m_pause = 1;
                                      return Say();
                                    }
                                    m_waiting = SayIn(m_pause);
                                    m_pause = std::min(2 * m_pause, LongestPause);
                                  }});
}

engine::Routine OwnPresence::SayIn(double seconds) {
  co_await engine::RealSeconds(seconds);
  Say();
}

}  // namespace friends
