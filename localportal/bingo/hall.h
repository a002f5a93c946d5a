#pragma once
#include <memory>
#include <string>
#include <vector>

#include "localportal/bingo/room.h"
#include "localportal/websockets.h"

namespace localportal {

// The bingo server: its lines, who is at the other end, and its rooms.
class BingoHall : public engine::Owner {
 public:
  static constexpr const char* Path = "/bingo";
  static constexpr const char* Lobby = "137";

  explicit BingoHall(Portal& portal);
  ~BingoHall() { EndLife(); }

  BingoRoom* Find(const std::string& room);
  const std::vector<std::unique_ptr<BingoRoom>>& Rooms() const { return m_rooms; }
  BingoBank& Bank() { return m_bank; }

  // To a player who may be away by now: then it is lost, and Welcome tells it when they come back.
  template <rules::bingo::Message Told>
  void Tell(int64_t player, const Told& message) {
    if (player && Of(player)) Send(player, rules::bingo::ToFrame(message));
  }
  void Send(int64_t player, const std::string& frame);

  void Heard(const SocketLine& line, const std::string& frame);
  void Gone(const SocketLine& line);

  // Stakes are kept for a match by this name.
  std::string MatchId(const BingoRoom& room) const { return NameOf(room, room.Played()); }
  std::string NextMatchId(const BingoRoom& room) const;
  // Six cards; they are printed once.
  const std::vector<std::vector<int>>& AnyStrip(rules::Chance& chance) const { return chance.OneOf(m_strips); }

  // What goes wrong, for tests: the next rooms are full; the line breaks before the frame with this number from now.
  int FullRooms = 0, CutBefore = 0;
  int LeastRegulars = 30;  // and up to twice as many

 private:
  struct Guest {
    SocketLine Line;
    int64_t Player = 0;  // nobody yet
    std::string Room = {};
  };
  std::string NameOf(const BingoRoom& room, int match) const { return room.Is().Id + "-" + std::to_string(match); }
  Guest* Of(int64_t player);
  void SignIn(Guest& guest, const rules::bingo::TakeSessionRequest& request);
  void Enter(Guest& guest, const std::string& room);

  Portal& m_portal;
  BingoBank& m_bank;
  std::vector<std::vector<std::vector<int>>> m_strips;
  std::vector<std::shared_ptr<Guest>> m_guests;
  std::vector<std::unique_ptr<BingoRoom>> m_rooms;
  rules::bingo::Reader<Guest&> m_reader;
};

}  // namespace localportal
