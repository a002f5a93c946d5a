#include "engine/doors/local_notifications.h"

namespace engine {
namespace {
const Provides<LocalNotifications, PlayLocalNotifications> localNotifications;
}

PlayLocalNotifications::PlayLocalNotifications() {
  Loop::Current().Each(Phase::Updates, this, [this] { DeliverDue(); });
}

void PlayLocalNotifications::AddChannel(const NotificationChannel& channel) { Record("AddChannel " + channel.Id); }

void PlayLocalNotifications::Schedule(const LocalNotification& notification) {
  Record("Schedule " + std::to_string(notification.Id));
  m_scheduled[notification.Id] = notification;
}

void PlayLocalNotifications::Cancel(int id) {
  Record("Cancel " + std::to_string(id));
  m_scheduled.erase(id);
}

void PlayLocalNotifications::CancelAll() {
  Record("CancelAll");
  m_scheduled.clear();
}

void PlayLocalNotifications::Dismiss(int id) {
  Record("Dismiss " + std::to_string(id));
  m_shown.erase(id);
}

void PlayLocalNotifications::DismissAll() {
  Record("DismissAll");
  m_shown.clear();
}

void PlayLocalNotifications::DeliverDue() {
  const auto now = Loop::Current().Utc();
  std::vector<LocalNotification> due;
  for (const auto& [id, notification] : m_scheduled)
    if (!notification.At || *notification.At <= now) due.push_back(notification);
  for (const auto& notification : due) {
    m_scheduled.erase(notification.Id);
    m_shown[notification.Id] = notification;
    m_onReceived(notification);
  }
}

}  // namespace engine
