#include "engine/loop.h"

#include <malloc.h>
#include <time.h>

#include <QtCore/QCoreApplication>
#include <QtCore/QTimer>
#include <atomic>
#include <mutex>

#include "engine/guard.h"

namespace engine {
namespace {

// Tests begin on the same day each time: an offer that stands on some days only decides nothing.
constexpr Loop::Wall TestedDay = std::chrono::sys_days(std::chrono::June / 17 / 2026) + std::chrono::hours(10);

constexpr int FrameMilliseconds = 16;
constexpr int RestMilliseconds = 100;
constexpr double SecondsBusy = 3;      // after something has arrived: much that follows goes by pauses
constexpr double LongestFrame = 0.25;  // after a pause, play goes on where it stood

// Counts on while the device sleeps, which std::chrono::steady_clock does not.
double SecondsSinceBoot() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

std::mutex currentMutex;
Loop* mainLoop = nullptr;  // the main thread's; there is one main thread in a process

}  // namespace

// What other threads hand over. They may hold it longer than the loop lives.
struct Loop::Mailbox : QObject {
  void Post(std::function<void()> work) {
    {
      std::lock_guard lock(Mutex);
      if (Closed) return;
      Letters.push_back(std::move(work));
      if (std::exchange(Called, true)) return;
    }
    QMetaObject::invokeMethod(
        this, [this] { Open(); }, Qt::QueuedConnection);
  }
  void Open() {
    std::vector<std::function<void()>> letters;
    {
      std::lock_guard lock(Mutex);
      letters.swap(Letters);
      Called = false;
    }
    for (auto& letter : letters) Guarded("Posted work", letter);
    if (mainLoop && !letters.empty()) mainLoop->WakeUp();
  }
  bool Empty() {
    std::lock_guard lock(Mutex);
    return Letters.empty();
  }
  void Close() {
    std::vector<std::function<void()>> dropped;  // destroyed outside of the lock: they may post again
    std::lock_guard lock(Mutex);
    Closed = true;
    dropped.swap(Letters);
  }
  std::mutex Mutex;
  std::vector<std::function<void()>> Letters;
  bool Called = false;
  bool Closed = false;
};

Loop::Loop(Pace pace)
    : m_pace(pace), m_mailbox(std::make_shared<Mailbox>()), m_started(SecondsSinceBoot()), m_lastFrame(m_started) {
  // The other threads do little: a heap for each of them would cost more than it gives. What is large, such as
  // pictures, lies in none, and goes back to the system when it is dropped; tests drop so much that it would take them
  // longer.
  mallopt(M_ARENA_MAX, 2);
  if (pace != Pace::Stepped) mallopt(M_MMAP_THRESHOLD, 256 << 10);
  if (pace == Pace::Stepped) m_wallOffset = TestedDay.time_since_epoch();
  std::lock_guard lock(currentMutex);
  Q_ASSERT(!mainLoop);
  mainLoop = this;
}

Loop::~Loop() {
  {
    std::lock_guard lock(currentMutex);
    mainLoop = nullptr;
  }
  m_mailbox->Close();
}

Loop& Loop::Current() {
  Q_ASSERT(mainLoop);
  return *mainLoop;
}

bool Loop::IsRunning() {
  std::lock_guard lock(currentMutex);
  return mainLoop != nullptr;
}

void Loop::PostIfRunning(std::function<void()> work) {
  std::shared_ptr<Mailbox> mailbox;
  {
    std::lock_guard lock(currentMutex);
    if (!mainLoop) return;
    mailbox = mainLoop->m_mailbox;
  }
  mailbox->Post(std::move(work));
}

void Loop::Start() {
  m_timer = std::make_unique<QTimer>();
  m_timer->setTimerType(Qt::PreciseTimer);
  QObject::connect(m_timer.get(), &QTimer::timeout, m_timer.get(), [this] { Tick(); });
  m_lastFrame = SecondsSinceBoot();
  Tick();
}

void Loop::Tick() {
  m_isHastened = m_isSeldom = false;
  m_timer->start(FrameMilliseconds);
  const double now = SecondsSinceBoot();
  Step(std::min(now - std::exchange(m_lastFrame, now), LongestFrame));
  if (m_isHastened || !IsResting() || IsMoving()) return;
  m_isSeldom = true;
  m_timer->start(RestMilliseconds);
}

void Loop::Stir() {
  m_stirred = RealTime();
  WakeUp();
}

void Loop::WakeUp() {
  m_busyUntil = RealTime() + SecondsBusy;
  if (m_isSeldom) Hasten();
}

// Whether somebody waits for the very next frame, as all motion does.
bool Loop::IsMoving() const {
  return RealTime() < m_busyUntil ||
         std::any_of(m_waiters.begin(), m_waiters.end(), [](const Waiter& waiter) { return !waiter.Due; });
}

void Loop::Hasten() {
  if (m_timer && !std::exchange(m_isHastened, true)) m_timer->start(0);
}

void Loop::Step(double seconds) {
  ++m_frame;
  m_realTime += seconds;
  m_frameTime = seconds * m_timeScale;
  m_playTime += m_frameTime;
  m_frameStart = RealTime();
  for (const auto phase :
       {Phase::Scenes, Phase::Updates, Phase::Routines, Phase::LateUpdates, Phase::EndOfFrame, Phase::Cleanup})
    Run(phase);
}

double Loop::RealTime() const { return m_pace == Pace::Real ? SecondsSinceBoot() - m_started : m_realTime; }

Loop::Wall Loop::Utc() const {
  using std::chrono::duration_cast;
  const auto passed = m_pace == Pace::Real ? std::chrono::system_clock::now().time_since_epoch()
                                           : duration_cast<Wall::duration>(std::chrono::duration<double>(m_realTime));
  return Wall(duration_cast<Wall::duration>(passed + m_wallOffset));
}

void Loop::SetUtc(Wall now) { m_wallOffset += now - Utc(); }

void Loop::Each(Phase phase, Owner* owner, std::function<void()> action) {
  m_listeners.push_back(std::make_shared<Listener>(Listener{phase, owner->LifeOf(), std::move(action)}));
}

void Loop::Once(Phase phase, Owner::Life life, std::function<bool()> due, std::function<void()> wake, double at,
                std::function<bool()> isOver) {
  if (m_isSeldom && !due) Hasten();
  m_waiters.push_back({phase, m_frame, std::move(life), std::move(due), std::move(wake), at, std::move(isOver)});
}

double Loop::NextDue() const {
  double next = -1;
  for (const auto& waiter : m_waiters)
    if (!waiter.Life.Ended() && !(waiter.IsOver && waiter.IsOver()) && (next < 0 || waiter.When < next))
      next = waiter.When;
  return next;
}

void Loop::Run(Phase phase) {
  WakeWaiters(phase);
  std::erase_if(m_listeners, [](const auto& listener) { return listener->Life.Ended(); });
  for (size_t i = 0; i < m_listeners.size(); ++i) {
    const auto listener = m_listeners[i];
    if (listener->At == phase && !listener->Life.Ended()) Guarded("Frame", listener->Action);
  }
}

void Loop::WakeWaiters(Phase phase) {
  // Woken ones may wait again or end others: take out those that are due before calling any.
  std::vector<Waiter> due;
  std::erase_if(m_waiters, [&](Waiter& waiter) {
    if (waiter.Life.Ended() || (waiter.IsOver && waiter.IsOver())) return true;
    if (waiter.At != phase || waiter.Since == m_frame) return false;
    bool isDue = true;
    if (waiter.Due && !Guarded("Condition", [&] { isDue = waiter.Due(); })) isDue = true;
    if (isDue) due.push_back(std::move(waiter));
    return isDue;
  });
  for (auto& waiter : due)
    if (!waiter.Life.Ended()) Guarded("Routine", waiter.Wake);
}

void Loop::RunPosted() { m_mailbox->Open(); }
bool Loop::HasPosted() const { return !m_mailbox->Empty(); }

}  // namespace engine
