#pragma once
#include "engine/component.h"

namespace tables {

// While a table's line is down: one bar and one line of text, from the loss until the table stands as it is now. It
// only shows; the table itself comes back without it. WaitBar.qml draws it.
class ReconnectPopupController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(double value MEMBER m_value NOTIFY changed)  // 0 to 1
  Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)   // a key
  Q_PROPERTY(int first MEMBER m_first NOTIFY changed)     // its values
  Q_PROPERTY(int second MEMBER m_second NOTIFY changed)

 public:
  // Where the bar stands when the line is back, and when nothing is left to wait for.
  static constexpr double ReconnectingPhaseMaxPercentage = 0.25, SyncingPhaseMaxPercentage = 0.85;
  static constexpr double ReconnectingPhaseDefaultDuration = 12, HidePopupDelay = 0.5;

  explicit ReconnectPopupController(QObject* parent = nullptr) : Component(parent) {}

  // The table is there again, or gone for good.
  void Hide();
  // The table begins anew after so many seconds.
  void StartRefreshingPhase(double refreshDelay);

 private:
  void Awake() override;
  void Update(double) override;
  void Lost();
  void Attempt(int index);
  void Fill(double from, double to, double seconds);
  engine::Routine Count(int from);
  engine::Routine Close();

  bool m_isShown = false;
  double m_value = 0;
  QString m_text;
  int m_first = 0, m_second = 0;
  double m_from = 0, m_to = 0, m_start = 0, m_seconds = 0;
  std::optional<engine::Routine> m_ending;
};

}  // namespace tables
