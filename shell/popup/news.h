#pragma once
#include <functional>
#include <list>
#include <memory>
#include <string>

#include "core/navigation.h"
#include "engine/routine.h"
#include "engine/scenes.h"

namespace shell {

struct NewsManner {
  std::string Once = {};   // no second one of this name while the first waits or is seen
  double Untouched = 0.5;  // seconds for which the player must have left the screen alone
  // Whether this is the place for them; until it is, they let others pass.
  std::function<bool()> When = {};
  // Whether it is too late for them: what has not come by then never does.
  std::function<bool()> IsOld = {};
};

// News that come by themselves: a gift, a badge, a new level, a notice. Each is a screen of its own; first come, first
// shown, one at a time, and none while another screen is open or a finger is busy:
//   Get<News>().Show<GiftController>(this, {.Chips = 500});
// What belongs to a round is no news: the round awaits it.
class News : public engine::Service {
 public:
  using Manner = NewsManner;

  News();

  // Ends when the screen has closed, or if it never came. With its owner, for example a game, it goes; and whoever
  // stops the routine before its turn withdraws it.
  template <class Controller>
  engine::Routine Show(const engine::Owner* owner, typename Controller::Arguments arguments, Manner manner = {}) {
    return Show(
        owner, engine::Scenes::SceneNameOf(Controller::staticMetaObject),
        [arguments = std::move(arguments)](engine::Scene& scene) {
          if (auto* controller = engine::Scenes::FindIn<Controller>(&scene)) controller->Given(arguments);
        },
        std::move(manner));
  }
  engine::Routine Show(const engine::Owner* owner, std::string scene, engine::Scenes::Preparation prepare,
                       Manner manner = {});

  // For what comes by itself and is no screen: a bubble.
  bool ArePaused() const { return *m_pauses > 0; }
  // Nor is another screen open.
  bool HaveRoom() const;

  // While one lives, news wait: a hand is played, a wheel turns.
  class Pause {
   public:
    Pause() : m_pauses(Get<News>().m_pauses) { ++*m_pauses; }
    ~Pause() { --*m_pauses; }
    Pause(const Pause&) = delete;

   private:
    const std::shared_ptr<int> m_pauses;
  };

 private:
  class Place;
  bool MayShow(double untouched) const;

  struct Waiting {
    std::string Once;
    std::function<bool()> When;
    bool IsShown = false;
  };
  std::list<Waiting> m_queue;
  std::shared_ptr<int> m_pauses = std::make_shared<int>(0);  // how many; they may outlive the app
  int m_session = 0;
};

}  // namespace shell
