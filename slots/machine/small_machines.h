#pragma once
#include <functional>
#include <vector>

#include "slots/platform/lobby_calls.h"

namespace slots {

// Which small machines stand beside the large one, without a screen. Each machine plays once: two of a kind would use
// up each other's free spins.
class SmallMachines {
 public:
  using Machine = GetLobby::Answer::SmallMachine;
  static constexpr size_t Room = 2;
  struct Place {
    std::vector<Machine> Listed;
    int Chosen = -1;  // by its GameId
    FIELDS(Listed, Chosen)
  };

  // As the platform lists them. A list without any machine that may be played takes no place.
  void List(const std::vector<std::vector<Machine>>& rows, const std::function<bool(const Machine&)>& mayPlay);
  // Each empty place gets the first machine that plays nowhere yet.
  void Fill();
  void Choose(size_t place, int gameId);

  const std::vector<Place>& Places() const { return m_places; }
  // What can stand there now, with the one that does.
  std::vector<Machine> ChoiceAt(size_t place) const;

 private:
  std::vector<Place> m_places;
};

}  // namespace slots
