#pragma once
#include <string>

#include "rules/jogodobicho.h"

// Bets as the portal's messages have them. This room knows no messages, so the caller brings their type.
namespace rules::jogodobicho {

template <class Message>
Bet BetIn(const Message& message) {
  Bet bet;
  for (const auto animal : message.animal().value()) bet.Animals.push_back(int(animal));
  if (message.has_advanced()) bet = {{}, int(message.advanced().unit_type()) + 1, int(message.advanced().value())};
  return bet;
}

template <class Message>
void PutInto(Message& message, const Bet& bet, const std::string& id) {
  if (bet.Animals.empty()) {
    auto& advanced = *message.mutable_advanced();
    advanced.set_unit_type(decltype(advanced.unit_type())(bet.Digits - 1));
    advanced.set_value(bet.Number);
    advanced.set_id(id);
    return;
  }
  auto& animals = *message.mutable_animal();
  for (const int animal : bet.Animals) animals.add_value(decltype(animals.value(0))(animal));
  animals.set_id(id);
}

}  // namespace rules::jogodobicho
