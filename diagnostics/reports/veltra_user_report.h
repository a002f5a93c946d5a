#pragma once
#include <QtGui/QImage>

#include "diagnostics/reports/manual_user_report.h"
#include "engine/doors/recorder.h"
#include "shell/module_controller.h"

namespace diagnostics {

// The form in which a tester describes a bug. It goes to the team, or to the service that collects reports. One that
// didn't arrive stays in the form.
class VeltraUserReport : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QImage picture MEMBER m_picture NOTIFY changed)
  Q_PROPERTY(bool reachesTeam MEMBER m_reachesTeam NOTIFY changed)
  Q_PROPERTY(bool reachesService MEMBER m_reachesService NOTIFY changed)
  Q_PROPERTY(bool hasText MEMBER m_hasText NOTIFY changed)
  Q_PROPERTY(bool isSubmitting MEMBER m_isSubmitting NOTIFY changed)
  Q_PROPERTY(QString error MEMBER m_error NOTIFY changed)

 public:
  struct Arguments {
    QImage Picture;  // of the screen before the form came
    engine::TextPairs Smoothness;
  };
  using ModuleController::ModuleController;
  void Given(const Arguments& arguments);

 private:
  void Awake() override;
  void SendToTeam();
  void SendToService();
  void Sent(const engine::Result<engine::Nothing>& answer);
  std::string PictureAsPng() const;

  QImage m_picture;
  engine::TextPairs m_smoothness;
  bool m_reachesTeam = false, m_reachesService = false, m_hasText = false, m_isSubmitting = false;
  QString m_error;
  std::string m_description, m_email;
  std::shared_ptr<ManualUserReport::Report> m_toTeam;  // the last one, which may have arrived in part
  std::string m_toldTeam;                              // its description
};

}  // namespace diagnostics
