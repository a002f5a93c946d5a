#pragma once
#include <QtCore/QVariantList>

#include "engine/sound.h"
#include "roulette/board.h"
#include "roulette/solo/solo_table.h"
#include "rules/chance.h"
#include "shell/module_controller.h"

namespace roulette {

// Round after round alone against the wheel: bets, ten seconds for the ball, five for the result.
class SoloTableController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  // For BettingBoard.qml
  Q_PROPERTY(bool mayBet MEMBER m_mayBet NOTIFY changed)
  Q_PROPERTY(bool hasTrack MEMBER m_hasTrack CONSTANT)
  Q_PROPERTY(QVariantList lit MEMBER m_lit NOTIFY litChanged)
  Q_PROPERTY(QVariantList piles MEMBER m_piles NOTIFY changed)
  Q_PROPERTY(QVariantList spots READ Spots CONSTANT)

  Q_PROPERTY(int view MEMBER m_view NOTIFY changed)        // 0: all of it, 1: the board, 2: the wheel
  Q_PROPERTY(int seconds MEMBER m_seconds NOTIFY changed)  // until the spin
  Q_PROPERTY(QString banner MEMBER m_banner NOTIFY changed)
  Q_PROPERTY(int number MEMBER m_number NOTIFY changed)  // that the ball falls on; -1 while it rests
  Q_PROPERTY(bool hasResult MEMBER m_hasResult NOTIFY changed)
  Q_PROPERTY(QString result MEMBER m_result NOTIFY changed)  // "17 Black"
  Q_PROPERTY(qlonglong won MEMBER m_won NOTIFY changed)
  Q_PROPERTY(qlonglong net MEMBER m_net NOTIFY changed)
  Q_PROPERTY(qlonglong chips MEMBER m_chips NOTIFY changed)
  Q_PROPERTY(qlonglong staked MEMBER m_staked NOTIFY changed)
  Q_PROPERTY(QVariantList values READ Values CONSTANT)
  Q_PROPERTY(qlonglong chip MEMBER m_chip NOTIFY changed)  // in the hand; 0: the eraser
  Q_PROPERTY(bool isAuto MEMBER m_isAuto NOTIFY changed)
  Q_PROPERTY(bool canRepeat MEMBER m_canRepeat NOTIFY changed)
  Q_PROPERTY(bool asksToLeave MEMBER m_asksToLeave NOTIFY changed)
  Q_PROPERTY(bool hasInfo MEMBER m_hasInfo NOTIFY changed)
  Q_PROPERTY(bool isIdle MEMBER m_isIdle NOTIFY changed)  // nobody has bet for a while: are you there?

 public:
  using ModuleController::ModuleController;

  Q_INVOKABLE QString say(const QString& key) const;
  Q_INVOKABLE void point(double x, double y) { Light(SpotsUnder(x, y, false)); }
  Q_INVOKABLE void leave() { Light({}); }
  Q_INVOKABLE void drop(double x, double y) { Bet(SpotsUnder(x, y, false)); }
  // The same on the racetrack.
  Q_INVOKABLE void pointTrack(double x, double y) { Light(SpotsUnder(x, y, true)); }
  Q_INVOKABLE void dropTrack(double x, double y) { Bet(SpotsUnder(x, y, true)); }

  const SoloTable& Table() const { return m_table; }

 Q_SIGNALS:
  void litChanged();  // follows a moving finger, so it stands apart
  void laid(double x, double y, qlonglong by, bool isLarge);

 private:
  void Awake() override;
  void Start() override { Play(); }
  engine::Routine Play();
  engine::Routine Announce(std::string key, double seconds);
  void Draw(const std::string& typed);
  void Show();
  void Look(int view);
  void Sound(const char* clip) const;
  void Speak(const std::string& words);
  engine::Routine SpeakNumber();

  std::vector<Numbers> SpotsUnder(double x, double y, bool onTrack) const;
  void Light(const std::vector<Numbers>& spots);
  void Bet(const std::vector<Numbers>& spots);
  static Point PlaceOfSolo(const Numbers& on);
  static QVariantList Spots();
  static QVariantList Values();

  SoloTable m_table;
  rules::Chance m_chance;
  int m_drawn = -1;  // by the developer's field
  std::string m_typed;
  engine::Voice m_croupier;
  bool m_isSpinning = false;

  bool m_mayBet = true, m_hasTrack = false, m_hasResult = false, m_isAuto = false, m_canRepeat = false,
       m_asksToLeave = false, m_hasInfo = false, m_isIdle = false;
  int m_view = 0, m_seconds = 0, m_number = -1;
  qlonglong m_won = 0, m_net = 0, m_chips = 0, m_staked = 0, m_chip = 5;
  QString m_banner, m_result;
  QVariantList m_lit, m_piles;
};

}  // namespace roulette
