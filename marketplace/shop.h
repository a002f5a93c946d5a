#pragma once
#include "engine/routine.h"
#include "marketplace/dressing.h"
#include "marketplace/saves.h"
#include "rules/refusals.h"

namespace marketplace {

// The way to the portal: what is sold and what is mine, and the save that pays for the basket.
class Shop : public engine::Piece {
 public:
  ~Shop() { EndLife(); }

  enum class Opened { Anew, WithTheSave, AtOtherPrices };
  // Asks for all of it anew. If it is open what has become of the last save, that is cleared up first: the answer says
  // whether it was made after all. If one was refused and its basket costs something else now, that is kept.
  engine::Routine Open(engine::Reply<Opened> isOpen);
  bool IsOpen() const { return m_me != nullptr; }

  Dressing& Me() { return *m_me; }
  const Catalogue& Sells() const { return *m_catalogue; }
  rules::outfit::Bill Price() const { return m_me->Price(Now()); }
  static int64_t Now();  // Unix seconds

  // Pays for the basket what I was shown, and from then on I wear what I have tried on. What is chosen meanwhile is
  // dropped; so is all of it if the save before, whose outcome was open, was made.
  engine::Routine Save(rules::outfit::Bill shown, engine::Reply<engine::Nothing> saved);
  int64_t Paid() const { return m_saves.Paid(); }  // at the last save
  bool IsInDoubt() const { return m_saves.IsInDoubt(); }
  // Whether the portal has refused for lack of chips.
  static bool IsTooDear(const std::string& error) {
    return rules::refusals::Says(error, rules::refusals::TooFewChipsForClothes);
  }

 private:
  engine::Answer<bool> ClearUp();

  std::shared_ptr<const Catalogue> m_catalogue;
  std::unique_ptr<Dressing> m_me;
  Saves& m_saves = Get<Saves>();
  bool m_isRefused = false;  // the last save, and not for lack of chips
};

}  // namespace marketplace
