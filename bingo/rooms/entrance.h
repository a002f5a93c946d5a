#pragma once
#include <string>

#include "bingo/bingo_service.h"
#include "tables/popups/after_shop.h"

namespace bingo {

// The player would like to see all rooms: on bingo's bus.
struct OnRoomsWanted {};

// Takes the player to a room, or tells them why not. Whom only chips keep out goes in as soon as they have them.
class Entrance : public engine::Piece {
 public:
  ~Entrance() { EndLife(); }

  // Tells the player what the server refuses. One entrance does so for all.
  void Listen();

  void GoTo(const std::string& room, const std::string& source);
  // Wherever the server finds it best; the room that it has suggested, if there is one.
  void GoToBest(const std::string& source);

 private:
  void Explain(Entry reason);
  void LookBehind();

  tables::AfterShop m_afterShop;
};

}  // namespace bingo
