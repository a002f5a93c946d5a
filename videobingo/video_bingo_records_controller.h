#pragma once
#include <QtCore/QVariantList>
#include <vector>

#include "engine/tween.h"
#include "shell/module_controller.h"

namespace videobingo {

// The picking game: sleeves with a record in each. The player takes them out until the red one ends it.
struct BonusRecords {
  std::vector<int64_t> Prizes;  // in the order in which they are taken out
  size_t Picks = 0;             // how many, before the end
  bool AreDragged = false;      // out of their sleeves to a place of their own; else a touch is enough
  bool IsFirst = false;         // a hand shows how it goes
};

class VideoBingoRecordsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList records MEMBER m_records NOTIFY changed)  // look: "", "won", "end" or "missed"; prize
  Q_PROPERTY(int lit MEMBER m_lit NOTIFY changed)                   // so many sleeves are there
  Q_PROPERTY(bool canPick MEMBER m_canPick NOTIFY changed)
  Q_PROPERTY(double sum MEMBER m_sum NOTIFY changed)
  Q_PROPERTY(bool areDragged MEMBER m_areDragged NOTIFY changed)
  Q_PROPERTY(bool isFirst MEMBER m_isFirst NOTIFY changed)

 public:
  static constexpr size_t MostRecords = 16;

  using Arguments = BonusRecords;
  using ModuleController::ModuleController;
  void Given(const BonusRecords& game) {
    m_game = game;
    m_areDragged = game.AreDragged;
    m_isFirst = game.IsFirst;
  }

 private:
  struct Sleeve {
    std::string look;
    int64_t prize = 0;
    FIELDS(look, prize)
  };
  void Awake() override;
  engine::Routine Begin();
  void Pick(size_t sleeve);
  engine::Routine End();
  void CountTo(int64_t sum);
  void Show();

  BonusRecords m_game;
  std::vector<Sleeve> m_sleeves;
  size_t m_picked = 0;
  int64_t m_won = 0;
  QVariantList m_records;
  int m_lit = 0;
  engine::Motion m_counting;
  bool m_canPick = false, m_areDragged = false, m_isFirst = false;
  double m_sum = 0;
};

}  // namespace videobingo
