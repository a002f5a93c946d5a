#pragma once
#include "bingo/small/small_bingo.h"
#include "bingo/small/small_game_controller.h"

namespace bingo {

// The small bingo on the screen: cards are chosen, then a ball comes every 0.6 seconds.
class SmallBingoController : public SmallGameController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isRunning MEMBER m_isRunning NOTIFY changed)
  Q_PROPERTY(QVariantList balls MEMBER m_balls NOTIFY changed)  // the newest first
  Q_PROPERTY(QVariantList cards MEMBER m_cards NOTIFY changed)  // see Look
  Q_PROPERTY(int shown MEMBER m_shown NOTIFY changed)           // the large one
  Q_PROPERTY(int step MEMBER m_step NOTIFY changed)             // of `times`
  Q_PROPERTY(QVariantList times MEMBER m_times NOTIFY changed)  // what a line pays by now, in stakes
  Q_PROPERTY(QVariantList packs MEMBER m_packs NOTIFY changed)  // cards; the first may be free
  Q_PROPERTY(int pack MEMBER m_pack NOTIFY changed)
  Q_PROPERTY(QVariantList forms MEMBER m_forms NOTIFY changed)  // places of what wins

 public:
  static constexpr double TIME_BETWEEN_BALLS = 0.6;
  explicit SmallBingoController(QObject* parent = nullptr) : SmallGameController(parent) {}

 private:
  struct Look {
    std::vector<int> numbers, winning;
    int gift = -1;
    bool isHot = false;
    FIELDS(numbers, winning, gift, isHot)
  };
  void Awake() override;
  void Play() override;
  std::vector<SmallPay> Pays() const override { return {}; }
  bool IsPlaying() const override { return m_isRunning || m_isEnding; }
  void Refresh() override;
  int CardsIn(size_t pack) const;
  void Begin(int cards, bool isFree);
  engine::Routine PlayOn();

  SmallBingo m_game;
  rules::Chance m_chance;
  bool m_isRunning = false, m_isEnding = false;
  QVariantList m_balls, m_cards, m_times, m_packs, m_forms;
  int m_shown = 0, m_step = 0, m_pack = 0;
};

}  // namespace bingo
