#pragma once
#include <optional>

#include "engine/sequence.h"
#include "engine/sound.h"
#include "portal/rewards/reward_model.h"
#include "shell/module_controller.h"

namespace portal {

// Shows chips that the player has received. They are credited once, whether the player collects them or closes the
// screen.
class RewardController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString picture MEMBER m_picture NOTIFY changed)
  Q_PROPERTY(QString description MEMBER m_description NOTIFY changed)
  Q_PROPERTY(qreal backgroundAlpha MEMBER m_backgroundAlpha NOTIFY changed)
  Q_PROPERTY(qlonglong amount MEMBER m_amount NOTIFY changed)  // what has not flown to the balance yet
  Q_PROPERTY(bool isCollected MEMBER m_isCollected NOTIFY changed)
  Q_PROPERTY(bool isPouring MEMBER m_isPouring NOTIFY changed)  // chips are on their way

 public:
  // The keys that openers put into the model.
  static constexpr const char *REWARD_CONNECT_SUCCESS_FIRST = "REWARD_CONNECT_SUCCESS_FIRST",
                              *REWARD_CONNECT_SUCCESS_SECOND = "REWARD_CONNECT_SUCCESS_SECOND",
                              *CONNECT_FB_SUCCESS = "CONNECT_FB_SUCCESS", *CONNECT_GO_SUCCESS = "CONNECT_GO_SUCCESS",
                              *CONNECT_AP_SUCCESS = "CONNECT_AP_SUCCESS";

  using Arguments = RewardModel;
  void Given(const RewardModel& model);

 private:
  void Awake() override;
  void Start() override;
  void Destroyed() override;

  void Collect();
  void CollectWithAnimation();
  void Pour();
  void Close();
  void EndCollect();
  void Track(const char* action) const;

  std::optional<RewardModel> m_data;
  bool m_hasEnded = false, m_isAsking = false;
  engine::Motion m_pouring;
  engine::Voice m_sound;

  QString m_title, m_picture, m_description;
  qreal m_backgroundAlpha = 1;
  qlonglong m_amount = 0;
  bool m_isCollected = false, m_isPouring = false;
};

}  // namespace portal
