#pragma once
#include "engine/component.h"
#include "engine/latest.h"
#include "iam/api/banning/v1/banning.pb.h"

namespace tables {

// Tells a player who was thrown out of a game how long that lasts, and goes when it is over. The tables' lobby holds
// it, since that is where such a player lands: PlayerKickedPopup {}.
class PlayerKickedPopupController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(QString left MEMBER m_left NOTIFY changed)  // "1d 0h 5m 3s"

 public:
  explicit PlayerKickedPopupController(QObject* parent = nullptr) : Component(parent) {}

 private:
  using Ban = iam::api::banning::v1::Ban;

  void Awake() override;
  engine::Routine CheckBansOnline();
  void CheckBansLocal();
  engine::Routine CountDown(Ban ban);

  bool m_isShown = false;
  QString m_left;
  engine::Latest m_counting;
};

}  // namespace tables
