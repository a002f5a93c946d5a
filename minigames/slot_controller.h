#pragma once
#include <QtCore/QVariantList>

#include "engine/sound.h"
#include "minigames/minigame_controller.h"
#include "minigames/slot_state.h"
#include "tables/service/by_itself.h"

namespace minigames {

// The mini slot: three reels that stop one after the other, by lever, by button, or again and again by themselves.
class MinigameSlotController : public MinigameController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList figures MEMBER m_shown NOTIFY changed)  // where the reels stop: 0 to 6
  Q_PROPERTY(int landed MEMBER m_landed NOTIFY changed)           // reels that stand; 3: all
  Q_PROPERTY(QVariantList lit MEMBER m_lit NOTIFY changed)        // those that have won
  Q_PROPERTY(bool isSpinning MEMBER m_isSpinning NOTIFY changed)
  Q_PROPERTY(bool isAutomatic READ IsAutomatic NOTIFY changed)
  Q_PROPERTY(bool isJackpot MEMBER m_isJackpot NOTIFY changed)  // … is in the win
  Q_PROPERTY(bool mayAct MEMBER m_mayAct NOTIFY changed)
  Q_PROPERTY(bool mayChangeStake READ MayChangeStake NOTIFY changed)

 public:
  explicit MinigameSlotController(QObject* parent = nullptr) : MinigameController(parent, "minislot", false) {}
  ~MinigameSlotController() override;

  const MiniSlot& Now() const { return m_state; }

 private:
  void Awake() override;
  void Reset(const Any& match) override;
  void Hear(const Any& event) override;
  void Shows() override;
  bool IsInRound() const override { return m_isSpinning; }
  bool MayChangeStake() const override { return m_mayAct && !IsInDoubt(); }
  bool IsInDoubt() const { return !m_id.empty() && !m_isSpinning; }

  bool IsAutomatic() const { return m_byItself.IsOn(); }
  void Press();
  void Begin();
  engine::Routine Spin();
  void ShowPrize(int64_t prize);
  void Stand(const MiniSlot::Figures& figures);

  tables::ByItself m_byItself{*this, [this] { Refresh(); }};
  MiniSlot m_state;
  SpinRequest m_asked;
  std::string m_id;          // of the last spin's call; none once its outcome is known
  int64_t m_jackpotWon = 0;  // and not shown yet
  engine::Latest m_spin;
  engine::Voice m_rolling;

  QVariantList m_shown{6, 6, 6}, m_lit;
  int m_landed = 3;
  bool m_isSpinning = false, m_isJackpot = false, m_mayAct = false;
};

}  // namespace minigames
