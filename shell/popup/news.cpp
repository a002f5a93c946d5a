#include "shell/popup/news.h"

#include <algorithm>

#include "core/event_bus.h"
#include "shell/portal_events.h"
#include "shell/scene_management.h"

namespace shell {

// In the queue for as long as it lives.
class News::Place {
 public:
  Place(std::list<Waiting>& queue, const Manner& manner)
      : m_queue(queue), m_at(queue.insert(queue.end(), {manner.Once, manner.When})) {}
  ~Place() { m_queue.erase(m_at); }
  Place(const Place&) = delete;
  bool IsNext() const {
    const auto mayCome = [](const Waiting& one) { return !one.When || one.When(); };
    return std::ranges::none_of(m_queue, &Waiting::IsShown) && std::ranges::find_if(m_queue, mayCome) == m_at;
  }
  void TakeScreen() { m_at->IsShown = true; }

 private:
  std::list<Waiting>& m_queue;
  const std::list<Waiting>::iterator m_at;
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
  if (!manner.Once.empty() && std::ranges::count(m_queue, manner.Once, &Waiting::Once)) co_return;
  Place place(m_queue, manner);
  const auto sender = owner->LifeOf();
  const int session = m_session;  // news are for one player
  const auto isOver = [&] { return sender.Ended() || session != m_session; };
  const auto isOld = [&] { return isOver() || (manner.IsOld && manner.IsOld()); };
  const auto isDue = [&] { return isOld() || (MayShow(manner.Untouched) && place.IsNext()); };
  co_await engine::Until(isDue);
  if (isOld()) co_return;
  place.TakeScreen();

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
