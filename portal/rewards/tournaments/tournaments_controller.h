#pragma once
#include <QtCore/QVariant>
#include <set>

#include "content/tournaments_model.h"
#include "engine/latest.h"
#include "shell/module_controller.h"

namespace portal {

// The tournaments that are on, or ended less than a day ago: who leads, and how long the others still have.
class TournamentsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList tabs MEMBER m_tabs NOTIFY changed)  // none for a single tournament
  Q_PROPERTY(int current MEMBER m_current NOTIFY changed)
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString logo MEMBER m_logo NOTIFY changed)
  Q_PROPERTY(QString timeLabel MEMBER m_timeLabel NOTIFY changed)
  Q_PROPERTY(QString time MEMBER m_time NOTIFY changed)
  Q_PROPERTY(QVariantList podium MEMBER m_podium NOTIFY changed)  // the first three
  Q_PROPERTY(QVariantList ranking MEMBER m_ranking NOTIFY changed)

 public:
  using ModuleController::ModuleController;

 private:
  void Awake() override;
  void ShowTournaments();
  void ShowTournamentInfo(int index);
  engine::Routine RemainTimeLoop(std::chrono::sys_seconds endDate);
  void SetRemainingTime(const std::string& time);

  std::vector<content::TournamentsModel> m_tournaments;
  std::set<std::string> m_heard;  // tabs that there have been
  engine::Latest m_countdown;

  QVariantList m_tabs, m_podium, m_ranking;
  int m_current = 0;
  QString m_title, m_logo, m_timeLabel, m_time;
};

}  // namespace portal
