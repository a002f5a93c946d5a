#pragma once
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/owner.h"

class QTimer;

namespace engine {

// The parts of a frame, in the order in which they run.
enum class Phase {
  Scenes,    // scenes asked for arrive or leave
  Updates,   // each component's step
  Routines,  // routines that wait for a frame, seconds or a condition
  LateUpdates,
  EndOfFrame,
  Cleanup,  // what was marked for deletion goes
};

// The main thread: what other threads hand over, the one clock, and frames. Everything that waits,
// waits here, so that a test can run an hour in a moment. Lives longer than the App.
class Loop {
 public:
  enum class Pace { Real, Stepped };
  static constexpr double SecondsAwake = 10;
  using Wall = std::chrono::system_clock::time_point;

  explicit Loop(Pace pace);
  ~Loop();
  Loop(const Loop&) = delete;
  Loop& operator=(const Loop&) = delete;

  static Loop& Current();
  static bool IsRunning();

  // From any thread: runs the work on the main thread soon, outside of frames. Work posted when no
  // loop runs is dropped.
  static void PostIfRunning(std::function<void()> work);

  // The first frame comes at once, the others by themselves, 60 a second, while the process's event loop runs.
  void Start();
  // Lets the next frame come at once: there is something that routines or scenes wait for.
  void Hasten();
  // The player has touched something, or has something new before them.
  void Stir();
  // For so long the player has left the screen alone.
  double SecondsUntouched() const { return RealTime() - m_stirred; }
  // After ten of them, what moves for beauty alone stands still (see Sway), and frames come seldom until there is
  // something to do: a screen that is left alone costs nothing.
  bool IsResting() const { return SecondsUntouched() >= SecondsAwake; }
  // One frame that took so many seconds.
  void Step(double seconds);

  // Seconds since the loop was made; they count on in the background and while the device sleeps.
  double RealTime() const;
  // Seconds of play: scaled, and standing still at scale 0.
  double PlayTime() const { return m_playTime; }
  double FrameTime() const { return m_frameTime; }
  // Seconds since the last frame began. Who has much to do at a stretch looks here when to let the next one come.
  double SinceFrame() const { return RealTime() - m_frameStart; }
  uint64_t Frame() const { return m_frame; }
  void SetTimeScale(double scale) { m_timeScale = scale; }

  Wall Utc() const;
  void SetUtc(Wall now);

  // Calls the action in each frame at its phase, until its owner ends.
  void Each(Phase phase, Owner* owner, std::function<void()> action);

  // Calls `wake` once, in the first later frame whose phase finds `due` true. An empty `due` is true.
  // `at` is the moment on RealTime before which it cannot be due, if that is known.
  void Once(Phase phase, Owner::Life life, std::function<bool()> due, std::function<void()> wake, double at = 0,
            std::function<bool()> isOver = {});
  // The earliest such moment that somebody waits for; 0 if a frame may change something at once, less if nobody waits.
  double NextDue() const;

  // Runs what other threads posted so far.
  void RunPosted();
  bool HasPosted() const;

 private:
  struct Mailbox;
  struct Listener {
    Phase At;
    Owner::Life Life;
    std::function<void()> Action;
  };
  struct Waiter {
    Phase At;
    uint64_t Since;
    Owner::Life Life;
    std::function<bool()> Due;
    std::function<void()> Wake;
    double When = 0;
    std::function<bool()> IsOver;  // whoever waited has been stopped
  };
  void Tick();
  void WakeUp();
  bool IsMoving() const;
  void Run(Phase phase);
  void WakeWaiters(Phase phase);

  const Pace m_pace;
  std::shared_ptr<Mailbox> m_mailbox;
  std::vector<std::shared_ptr<Listener>> m_listeners;
  std::vector<Waiter> m_waiters;
  double m_realTime = 0;
  double m_playTime = 0;
  double m_frameTime = 0;
  double m_frameStart = 0;
  double m_timeScale = 1;
  double m_started = 0;
  double m_lastFrame = 0;
  std::chrono::nanoseconds m_wallOffset{0};
  uint64_t m_frame = 0;
  std::unique_ptr<QTimer> m_timer;
  bool m_isHastened = false;
  bool m_isSeldom = false;  // the next frame is far away
  double m_stirred = 0;
  double m_busyUntil = 0;
};

}  // namespace engine
