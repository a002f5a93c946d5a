#pragma once
#include <QtCore/QVariantList>

#include "shell/callback.h"
#include "shell/module_controller.h"
#include "slots/platform/lobby_calls.h"

namespace slots {

struct SlotsMissions {
  int32_t EventSetId = 0;
  shell::Callback<int64_t> PlayMachine;  // gets the step's EventItemId
};

// The map of missions. Machines are played outside of it; the wheel is turned and the chest opened here.
class SlotsMissionsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString land MEMBER m_land NOTIFY changed)  // the addresses of its pictures
  Q_PROPERTY(QString logo MEMBER m_logo NOTIFY changed)
  Q_PROPERTY(int minutesLeft MEMBER m_minutesLeft NOTIFY changed)
  Q_PROPERTY(qlonglong prize MEMBER m_prize NOTIFY changed)  // of all of it; 0 if the platform doesn't tell
  // For each: kind and status as EventSet::Item has them, title, picture, chips
  Q_PROPERTY(QVariantList steps MEMBER m_steps NOTIFY changed)
  Q_PROPERTY(int open MEMBER m_open NOTIFY changed)  // the kind of the step that is next; 0 without one
  Q_PROPERTY(bool isBusy MEMBER m_isBusy NOTIFY changed)

 public:
  using Arguments = SlotsMissions;
  using ModuleController::ModuleController;
  void Given(const SlotsMissions& missions) { m_given = missions; }

 private:
  void Awake() override;
  void Read();
  void Play(const EventSet::Item& step);
  engine::Routine PlayHere(EventSet::Item step);

  SlotsMissions m_given;
  EventSet m_set;

  QString m_title, m_land, m_logo;
  int m_minutesLeft = 0, m_open = 0;
  qlonglong m_prize = 0;
  QVariantList m_steps;
  bool m_isBusy = false;
};

}  // namespace slots
