#pragma once
#include "bingo/small/small_game_controller.h"

namespace bingo {

// Three reels beside the match, which stop one after the other.
class SmallSlotController : public SmallGameController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList figures MEMBER m_figures NOTIFY changed)  // 0 to 6
  Q_PROPERTY(int landed MEMBER m_landed NOTIFY changed)             // reels that stand
  Q_PROPERTY(qlonglong win MEMBER m_win NOTIFY changed)
  Q_PROPERTY(qlonglong points MEMBER m_points NOTIFY changed)  // towards the next level

 public:
  explicit SmallSlotController(QObject* parent = nullptr) : SmallGameController(parent) {}

 private:
  void Awake() override;
  void Play() override;
  const SmallGames::Game* Told() const override;
  std::vector<SmallPay> Pays() const override;
  bool IsPlaying() const override;
  void ChangeBet(int by) override;
  engine::Routine Land(rules::bingo::MiniGamesResponse told);

  QVariantList m_figures{6, 6, 6};
  int m_landed = 3;
  qlonglong m_win = 0, m_points = 0;
  bool m_isLanding = false;
};

}  // namespace bingo
