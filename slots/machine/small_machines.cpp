#include "slots/machine/small_machines.h"

#include <algorithm>

namespace slots {

void SmallMachines::List(const std::vector<std::vector<Machine>>& rows,
                         const std::function<bool(const Machine&)>& mayPlay) {
  std::vector<Place> places;
  for (const auto& row : rows) {
    Place place;
    std::ranges::copy_if(row, std::back_inserter(place.Listed), mayPlay);
    if (!place.Listed.empty() && places.size() < Room) places.push_back(std::move(place));
  }
  // Those that play go on.
  for (size_t at = 0; at < std::min(places.size(), m_places.size()); ++at)
    if (std::ranges::count(places[at].Listed, m_places[at].Chosen, &Machine::GameId))
      places[at].Chosen = m_places[at].Chosen;
  m_places = std::move(places);
}

void SmallMachines::Fill() {
  for (size_t at = 0; at < m_places.size(); ++at)
    if (const auto choice = ChoiceAt(at); m_places[at].Chosen < 0 && !choice.empty())
      m_places[at].Chosen = choice.front().GameId;
}

void SmallMachines::Choose(size_t place, int gameId) {
  if (place < m_places.size() && std::ranges::count(ChoiceAt(place), gameId, &Machine::GameId))
    m_places[place].Chosen = gameId;
}

std::vector<SmallMachines::Machine> SmallMachines::ChoiceAt(size_t place) const {
  std::vector<Machine> choice;
  if (place < m_places.size())
    std::ranges::copy_if(m_places[place].Listed, std::back_inserter(choice), [&](const Machine& machine) {
      return machine.GameId == m_places[place].Chosen || !std::ranges::count(m_places, machine.GameId, &Place::Chosen);
    });
  return choice;
}

}  // namespace slots
