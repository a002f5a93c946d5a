#pragma once
#include <QtCore/QVariantList>
#include <optional>

#include "engine/latest.h"
#include "slots/machine/look.h"
#include "slots/machine/play.h"
#include "tables/frame/game_controller.h"
#include "tables/lobby/cards/after_shop.h"

namespace slots {

// The machine on the screen. What it is lies in the state and in its look; here is only what happens when.
class SlotsMachineController : public tables::GameController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantMap look MEMBER m_shape NOTIFY changed)  // columns, rows, width, height, gap
  // For each reel: cells, its pictures from just above the window down, and sunk, by how much of a cell.
  Q_PROPERTY(QVariantList reels MEMBER m_shownReels NOTIFY turned)
  Q_PROPERTY(QVariantList lit MEMBER m_lit NOTIFY changed)  // winning cells, row × columns + reel; the others are dim
  Q_PROPERTY(qlonglong stake MEMBER m_stake NOTIFY changed)
  Q_PROPERTY(qlonglong won MEMBER m_won NOTIFY changed)
  Q_PROPERTY(int freeSpins MEMBER m_freeSpins NOTIFY changed)
  Q_PROPERTY(bool isPlaying MEMBER m_isPlaying NOTIFY changed)   // a round is under way
  Q_PROPERTY(bool isInDoubt READ IsInDoubt NOTIFY changed)       // what became of the last spin isn't known yet
  Q_PROPERTY(QString notice MEMBER m_notice NOTIFY changed)      // "BIG", "MEGA", "WHEEL", "FREE" or "LOST"
  Q_PROPERTY(qlonglong noticed MEMBER m_noticed NOTIFY changed)  // its number

 public:
  explicit SlotsMachineController(QObject* parent = nullptr) : GameController(parent) {}
  ~SlotsMachineController() override { EndLife(); }

  const State& Now() const { return m_play.Now(); }

 Q_SIGNALS:
  void turned();  // at each frame of a spin, so it stands apart

 private:
  void Begin() override;
  const char* ReasonToStay() const override;
  std::string ActionOf(const std::string& what) const override { return "game.slots." + what; }

  engine::Routine Load();
  engine::Routine Round();
  engine::Routine Turn();
  engine::Routine PresentWins(SpinSlot::Answer told);
  engine::Routine Notice(const char* what, int64_t number, double seconds);
  engine::Routine Recover();

  void Touch();
  void StopOn(const SpinSlot::Answer& told);
  void StopAtOnce();
  bool IsTurning() const;
  bool Fits(const SpinSlot::Answer& told) const;
  void ShowReels();
  QString PictureOf(int symbol) const;
  void Light(const std::vector<SpinSlot::Answer::Line>& lines);
  void Show();
  bool IsInDoubt() const { return m_play.IsInDoubt() && !m_isPlaying; }

  Play m_play;
  Look m_look;
  std::vector<Reel> m_reels;
  std::vector<std::vector<int>> m_results;  // what they stop on; none until the platform has told
  engine::Latest m_round;
  std::optional<engine::Routine> m_turning;
  tables::AfterShop m_afterShop;
  std::vector<SpinSlot::Answer::Line> m_lines;  // won last
  double m_started = 0;

  QVariantMap m_shape;
  QVariantList m_shownReels, m_lit;
  qlonglong m_stake = 0, m_won = 0, m_noticed = 0;
  int m_freeSpins = 0;
  bool m_isPlaying = false;
  QString m_notice;
};

}  // namespace slots
