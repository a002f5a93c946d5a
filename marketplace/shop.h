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

  enum class Opened { Anew, WithTheSave };
  // Asks for all of it anew. If it is open what has become of the last save, that is cleared up first: the answer says
  // whether it was made after all.
  engine::Routine Open(engine::Reply<Opened> isOpen);
  bool IsOpen() const { return m_me != nullptr; }

  Dressing& Me() { return *m_me; }
  const Catalogue& Sells() const { return *m_catalogue; }
  rules::outfit::Bill Price() const { return m_me->Price(Now()); }
  static int64_t Now();  // Unix seconds

  // Pays for the basket what I was shown, and from then on I wear what I have tried on. What is chosen meanwhile is
  // dropped.
  engine::Routine Save(rules::outfit::Bill shown, engine::Reply<engine::Nothing> saved);
  int64_t Paid() const { return m_save.Stake(); }  // at the last save
  bool IsInDoubt() const { return m_save.IsInDoubt(); }
  // Whether the portal has refused for lack of chips.
  static bool IsTooDear(const std::string& error) { return error.find("error no enough funds") != std::string::npos; }

 private:
  void TakePicture(const wire::SaveUserStateResponse& saved);

  std::shared_ptr<const Catalogue> m_catalogue;
  std::unique_ptr<Dressing> m_me;
  tables::Wager<rpc::Bazaar::SetOwnerState> m_save;
};

}  // namespace marketplace
