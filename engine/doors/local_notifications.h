#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/loop.h"
#include "engine/signal.h"

namespace engine {

struct NotificationChannel {
  std::string Id, Name, Description;
  bool ShowsBadge = true, ShowLights = false, Vibrates = true, HighPriority = false;
  int Style = 4;    // 0 none, 2 no sound, 3 default, 4 pops up
  int Privacy = 1;  // on the lock screen: -1 secret, 0 private, 1 public
  std::vector<int64_t> VibrationPattern;
};

struct LocalNotification {
  int Id = 0;
  std::string Title, Body, Subtitle, Group, SmallIcon, LargeIcon;
  std::optional<int> Badge;
  std::optional<Loop::Wall> At;  // none: now
};

// Reminders that the device shows by itself, also while the app is closed.
class LocalNotifications : public Service {
 public:
  virtual void AddChannel(const NotificationChannel& channel) = 0;  // the first is the one that is used
  // One with the same id takes the place of the earlier.
  virtual void Schedule(const LocalNotification& notification) = 0;
  virtual void Cancel(int id) = 0;
  virtual void CancelAll() = 0;
  virtual void Dismiss(int id) = 0;  // one that is shown
  virtual void DismissAll() = 0;
  // The one that opened the app last; -1 if none did.
  virtual int LastOpened() const = 0;
  // Whether players see them here.
  virtual bool AreShown() const = 0;

  // One was delivered while the app ran.
  void OnReceived(Owner* owner, std::function<void(const LocalNotification&)> action) {
    m_onReceived.Add(owner, std::move(action));
  }

 protected:
  Signal<const LocalNotification&> m_onReceived;
};

class PlayLocalNotifications : public LocalNotifications, public Recorder {
 public:
  PlayLocalNotifications();
  void AddChannel(const NotificationChannel& channel) override;
  void Schedule(const LocalNotification& notification) override;
  void Cancel(int id) override;
  void CancelAll() override;
  void Dismiss(int id) override;
  void DismissAll() override;
  int LastOpened() const override { return m_opened; }
  bool AreShown() const override { return App::Current().Options().Sandbox != nullptr; }

  const std::map<int, LocalNotification>& Scheduled() const { return m_scheduled; }
  const std::map<int, LocalNotification>& Shown() const { return m_shown; }
  void OpenWith(int id) { m_opened = id; }

 private:
  void DeliverDue();
  std::map<int, LocalNotification> m_scheduled, m_shown;
  int m_opened = -1;
};

}  // namespace engine
