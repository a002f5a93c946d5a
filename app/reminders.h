#pragma once
#include "engine/doors/local_notifications.h"

// Reminders on a desktop. Who has the app open needs none, so they wait in it; when it ends, timers of the user's
// systemd take them over. Those last until the user logs out, and leave nothing behind.
class Reminders : public engine::PlayLocalNotifications {
 public:
  Reminders();
  bool AreShown() const override { return m_areShown; }

 private:
  void HandOver();
  const bool m_areShown;
  const QString m_units;  // how their names begin
};
