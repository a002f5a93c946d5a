#pragma once
#include <QtCore/QVariantList>
#include <map>

#include "engine/component.h"
#include "tables/frame/facts.h"
#include "tables/service/gate.h"

namespace tables {

// The frame that all table games share: seats and faces, turns, speech, waiting, invitations, lost lines, leaving. It
// knows no game: TableOf gives it one. TableFrame.qml shows it, with the game's pieces as its content.
class TableController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of tables")
  // Me first, then clockwise; what each holds stands in TableSeat.qml.
  Q_PROPERTY(QVariantList seats MEMBER m_seats NOTIFY changed)
  Q_PROPERTY(qlonglong pot MEMBER m_pot NOTIFY changed)
  Q_PROPERTY(QString notice MEMBER m_notice NOTIFY changed)
  Q_PROPERTY(bool isPlaying MEMBER m_isPlaying NOTIFY changed)

 public:
  explicit TableController(QObject* parent = nullptr) : Component(parent) {}

  const std::string& Me() const;
  const std::string& TableId() const;
  // Whether what was heard is all there is. If not, nobody may act on it.
  bool IsInStep() const;

 protected:
  struct TableFacts {
    std::vector<SeatFacts> Seats;
    TurnFacts Turn;
    bool IsPlaying = false;
    bool WasPlaying = false;
    int64_t Pot = 0;
    std::vector<SideFacts> Sides;
  };

  // The game's own properties follow here: what is shown, or what the player may do, has changed.
  virtual void Shows() {}

  // A line in the middle of the table until another one takes its place; a key, or empty.
  void Say(const Line& notice);

  // From TableOf.
  virtual void ResetState(const Any& match) = 0;
  virtual void TakeEvent(const Any& event) = 0;
  virtual TableFacts Facts() const = 0;
  void Refresh();
  void StartClock(double seconds);
  void Play(const Cue& cue);
  void Spend(int64_t chips);

 private:
  QVariantList m_seats;
  qlonglong m_pot = 0;
  QString m_notice;
  bool m_isPlaying = false;
};

}  // namespace tables
