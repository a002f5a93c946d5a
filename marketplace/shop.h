#pragma once
#include "engine/routine.h"
#include "marketplace/dressing.h"
#include "quillongames/api/bazaar/bazaar.rpc.h"
#include "tables/service/wager.h"

namespace marketplace {

// The way to the portal: what is sold and what is mine, and the save that pays for the basket.
class Shop : public engine::Piece {
 public:
  ~Shop() { EndLife(); }

  // Asks for all of it anew. If it is open what has become of the last save, that is cleared up first.
  engine::Routine Open(engine::Reply<engine::Nothing> isOpen);
  bool IsOpen() const { return m_me != nullptr; }

  Dressing& Me() { return *m_me; }
  const Catalogue& Sells() const { return *m_catalogue; }
  rules::outfit::Bill Price() const { return m_me->Price(Now()); }
  static int64_t Now();  // Unix seconds

  // Pays for the basket, and from now on I wear what I have tried on. Answers with my new picture's address, which may
  // be empty.
  engine::Routine Save(engine::Reply<std::string> saved);
  bool IsInDoubt() const { return m_save.IsInDoubt(); }
  // Whether the portal has refused for lack of chips.
  static bool IsTooDear(const std::string& error) { return error.find("error no enough funds") != std::string::npos; }

 private:
  std::shared_ptr<const Catalogue> m_catalogue;
  std::unique_ptr<Dressing> m_me;
  tables::Wager<rpc::Bazaar::SetOwnerState> m_save;
};

}  // namespace marketplace
