#pragma once
#include <QtCore/QVariant>

#include "bingo/bingo_service.h"
#include "shell/module_controller.h"

namespace bingo {

// The player's cards and the balls. There is one state, and the screen is `seen` balls into its match: a moment behind,
// so that a ball can roll in before its number is marked.
class BingoController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString room MEMBER m_room NOTIFY changed)
  Q_PROPERTY(QString chips MEMBER m_chips NOTIFY changed)
  Q_PROPERTY(QVariantList balls MEMBER m_balls NOTIFY changed)
  Q_PROPERTY(int seen MEMBER m_seen NOTIFY changed)
  Q_PROPERTY(QVariantList cards MEMBER m_cards NOTIFY changed)  // each with id, numbers, missing and place
  Q_PROPERTY(QString won MEMBER m_won NOTIFY changed)
  Q_PROPERTY(int speed MEMBER m_speed NOTIFY changed)
  Q_PROPERTY(bool moves MEMBER m_moves NOTIFY changed)  // not while a running match is put before the player

 public:
  struct Arguments {
    std::string Room;
  };
  void Given(const Arguments& arguments) { m_wanted = arguments.Room; }

 private:
  void Awake() override;
  void Destroyed() override;
  const Match& Now() const { return Get<BingoService>().Client.Match(); }
  engine::Routine Follow();
  void Refresh();

  std::string m_wanted;
  QString m_room, m_chips, m_won;
  QVariantList m_balls, m_cards;
  int m_seen = 0, m_speed = 1;
  bool m_isFollowing = false, m_moves = true;
};

}  // namespace bingo
