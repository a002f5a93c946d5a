#pragma once
#include <optional>

#include "bingo/rooms/entrance.h"
#include "bingo/sound/bingo_sounds.h"
#include "engine/latest.h"
#include "tables/frame/game_controller.h"

namespace bingo {

// The way into bingo and out of it: the cover, the line to its server, and which of its places the player sees.
class BingoController : public tables::GameController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString place MEMBER m_place NOTIFY changed)  // "lobby", "rooms" or "room"; empty on the way in
  Q_PROPERTY(QString tip MEMBER m_tip NOTIFY changed)      // on the cover

 public:
  using GameController::GameController;

 private:
  void Begin() override;
  void Destroyed() override;
  const char* ReasonToStay() const override;
  bool WaitsForPlayer() const override;
  void PrepareToLeave(Going, engine::Reply<engine::Nothing> ready) override { AwaitOrder(std::move(ready)); }
  std::string ActionOf(const std::string& what) const override { return "game.bingo." + what; }

  void Connect();
  engine::Routine Arrive();
  void GoToFriend();
  void Show();
  void ShowRooms(bool areShown, const std::string& source);
  void TellLost(OnBingoLost end);
  void TellJoined();
  void TellPresence(const std::string& room, const std::string& name);
  engine::Routine TellClosingSoon();
  engine::Routine AwaitOrder(engine::Reply<engine::Nothing> ready);
  bool IsInRoom() const { return m_in != Place::Lobby; }

  Entrance m_entrance;
  BingoSounds m_sounds;
  engine::Latest m_arriving;
  std::string m_friendsRoom;
  std::string m_playsIn;            // where something of the player's is at stake: there they go after a lost line
  std::string m_in = Place::Lobby;  // the room that has been told of last
  OnBingoLost m_lost;               // … the line, until the player is signed in again
  QString m_place, m_tip;
  bool m_wantsRooms = false, m_isReady = false;
};

}  // namespace bingo
