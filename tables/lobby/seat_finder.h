#pragma once
#include <string>

#include "engine/app.h"
#include "engine/latest.h"
#include "engine/reply.h"
#include "tables/service/group_service.h"

namespace tables {

// Takes a seat for the player of a game without a lobby, which is opened before it has a table.
class SeatFinder : public engine::Piece {
 public:
  struct Wish {
    std::string Game;
    // For one player alone it is the table that they had; for company, one with a free seat. Else it is a new one.
    bool IsForOne = false;
    uint32_t (*LeastBet)(const Any& options) = nullptr;  // reads what the preset's options ask for
  };

  ~SeatFinder() { EndLife(); }
  // A new search ends the one before it.
  void Find(Wish wish, engine::Reply<engine::Nothing> seated) { m_search = Search(std::move(wish), std::move(seated)); }
  void Stop() { m_search.Stop(); }

 private:
  engine::Routine Search(Wish wish, engine::Reply<engine::Nothing> seated);

  engine::Latest m_search;
};

}  // namespace tables
