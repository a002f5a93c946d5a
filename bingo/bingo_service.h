#pragma once
#include "bingo/bingo_client.h"
#include "bingo/rooms/room_list.h"
#include "bingo/rooms/room_places.h"

namespace bingo {

constexpr double SecondsUntilSeen = 1.5;  // from a ball's call until it has rolled in

// The app's own place at the bingo server, for whoever is signed in at the portal. What the player has there, the top
// bar shows.
class BingoService : public engine::Service {
 public:
  BingoService();

  void Enter();
  void Exit();
  // Whether the player may go to this room; also if they have free cards for it.
  Entry MayEnter(const std::string& room) const;

  BingoClient Client{Get<BingoBus>()};
  RoomList Rooms;
  RoomPlaces People;  // in the room

 private:
  void TellPortal();
  void TellAnalytics();

  int64_t m_chips = -1;     // that the bar shows; -1: it is told them in any case
  bool m_isAsking = false;  // for chips that come from elsewhere
  int m_level = -1, m_points = -1;
  bool m_hasBeenSomewhere = false;  // since the player came to bingo
};

}  // namespace bingo
