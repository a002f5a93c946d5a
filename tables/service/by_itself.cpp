#include "tables/service/by_itself.h"

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/key_fence.h"
#include "engine/system.h"
#include "profile/user_session_data.h"

namespace tables {

ByItself::ByItself(const engine::Component& game, std::function<void()> switched)
    : m_game(game), m_switched(std::move(switched)) {
  Get<core::UiBus>().On<OnWishToLeave>(this, [this](const auto&) { Switch(false); });
  Get<engine::System>().OnUnseen(this, [this] { Switch(false); });
}

void ByItself::Switch(bool isOn) {
  if (std::exchange(m_isOn, isOn) != isOn) m_switched();
}

engine::Routine ByItself::Next(int64_t stake, std::function<void()> play, std::function<void()> tooDear) {
  const auto next = Go(stake, std::move(play), std::move(tooDear));
  m_next = next;
  return next;
}

engine::Routine ByItself::Go(int64_t stake, std::function<void()> play, std::function<void()> tooDear) {
  co_await Seen();
  if (!m_isOn) co_return;
  if (Get<profile::UserSessionData>().Chips >= stake) co_return play();
  Switch(false);
  if (tooDear) co_return tooDear();
  Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
}

engine::Routine ByItself::Seen() {
  constexpr int FramesToOpen = 4;
  for (int frame = 0; frame < FramesToOpen; ++frame) co_await engine::NextFrame();
  co_await engine::When([this] { return Get<engine::KeyFences>().LetPlay(m_game); });
}

}  // namespace tables
