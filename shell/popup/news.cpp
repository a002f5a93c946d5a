#include "shell/popup/news.h"

#include <algorithm>

#include "core/event_bus.h"
#include "shell/portal_events.h"
#include "shell/scene_management.h"

namespace shell {

// In the queue for as long as it lives.
class News::Place {
 public:
  Place(std::list<std::string>& queue, std::string name)
      : m_queue(queue), m_at(queue.insert(queue.end(), std::move(name))) {}
  ~Place() { m_queue.erase(m_at); }
  Place(const Place&) = delete;
  bool IsFirst() const { return m_at == m_queue.begin(); }

 private:
  std::list<std::string>& m_queue;
  const std::list<std::string>::iterator m_at;
};

News::News() {
  Get<core::UiBus>().On<OnSessionFinished>(this, [this](const auto&) { ++m_session; });
}

bool News::HaveRoom() const { return !ArePaused() && Get<SceneManagement>().OpenModulesCount() == 0; }

bool News::MayShow(double untouched) const {
  return HaveRoom() && engine::Loop::Current().SecondsUntouched() >= untouched;
}

engine::Routine News::Show(const engine::Owner* owner, std::string scene, engine::Scenes::Preparation prepare,
                           Manner manner) {
  if (!manner.Once.empty() && std::ranges::count(m_queue, manner.Once)) co_return;
  const Place place(m_queue, manner.Once);
  const auto sender = owner->LifeOf();
  const int session = m_session;  // news are for one player
  const auto isOver = [&] { return sender.Ended() || session != m_session; };
  const auto isDue = [&] { return isOver() || (place.IsFirst() && MayShow(manner.Untouched)); };
  co_await engine::Until(isDue);
  if (isOver()) co_return;

  const auto opening = Get<core::INavigationService>().LoadScene(scene, std::move(prepare));
  const auto* loaded = co_await opening;
  auto* screen = loaded ? engine::Scenes::FindIn<ModuleController>(loaded) : nullptr;
  if (!screen) co_return;
  const auto life = screen->LifeOf();
  const auto hasEnded = [&] { return life.Ended() || isOver(); };
  co_await engine::Until(hasEnded);
  if (life.Ended()) co_return;
  screen->Unload();
  const auto hasGone = [&] { return life.Ended(); };
  co_await engine::Until(hasGone);
}

}  // namespace shell
