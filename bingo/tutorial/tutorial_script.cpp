#include "bingo/tutorial/tutorial_script.h"

#include <algorithm>

#include "rules/bingo.h"

namespace bingo {

using namespace rules::bingo;

const std::vector<int> TutorialScript::Balls{
    8,  72, 11, 68, 81, 57, 19, 41, 24, 53, 7,  32, 67, 58, 20, 14, 74, 17, 49, 25, 75, 73, 26, 29, 10, 89, 69, 3,  35,
    21, 6,  86, 63, 13, 34, 39, 71, 42, 38, 82, 79, 61, 4,  23, 84, 70, 2,  22, 54, 31, 40, 15, 62, 46, 12, 52, 18, 50};

// The given card that wins: its middle row is full with the ball for the line, the whole card with that for the bingo.
const std::vector<int> Winner{3, 0,  25, 34, 0, 0, 63, 0,  82, 8,  19, 0, 0, 41,
                              0, 67, 72, 0,  0, 0, 29, 39, 49, 50, 0,  0, 89};
const std::vector<int> Given{5, 6, 10, 14};

TutorialScript::TutorialScript(std::string room, Prizes prizes, PrizePlayer me, PrizePlayer rival)
    : m_room(std::move(room)), m_prizes(prizes), m_me(std::move(me)), m_rival(std::move(rival)) {
  rules::Chance printer(1);
  while (m_cards.size() < 24)
    for (const auto& numbers : Strip(printer)) m_cards.push_back({.id = int(m_cards.size()), .numbers = numbers});
  m_cards[size_t(Given.front())].numbers = Winner;
}

int TutorialScript::Bought() const { return int(std::ranges::count_if(m_cards, &Card::purchased)); }

CardPurchased TutorialScript::Owned() const {
  CardPurchased owned;
  for (const auto& card : m_cards)
    if (card.purchased) owned.id.push_back(card.id);
  return owned;
}

CardPurchased TutorialScript::Give() {
  for (const int id : Given) m_cards[size_t(id)].purchased = true;
  return Owned();
}

std::optional<CardPurchased> TutorialScript::Buy(const std::string& pack) {
  const auto packs = Shop().quickPurchase.options;
  const auto found = std::ranges::find(packs, pack, &AvailableForPurchaseUpdated::Pack::id);
  if (found == packs.end() || !found->available) return std::nullopt;
  int left = found->amount;
  for (auto& card : m_cards)
    if (!card.purchased && left-- > 0) card.purchased = true;
  return Owned();
}

AvailableForPurchaseUpdated TutorialScript::Shop() const {
  AvailableForPurchaseUpdated shop;
  const int left = int(m_cards.size()) - Bought();
  for (const int amount : {1, 2, 4, 6, 12, 24}) {
    const int cards = amount == 24 ? left : amount;
    shop.quickPurchase.options.push_back({"cardPack" + std::to_string(amount), cards, 0, cards > 0 && cards <= left});
  }
  shop.chooseCards.options = m_cards;
  shop.automaticPurchase = {24, 200, 0};
  shop.purchasedCardsAmount = Bought();
  return shop;
}

Started TutorialScript::Start() const {
  Started match{"tutorial", {}};
  std::ranges::copy_if(m_cards, std::back_inserter(match.cards), &Card::purchased);
  return match;
}

PrizeBoardUpdated TutorialScript::Board() const {
  return {.id = m_room,
          .prizes = {{.type = "LINE", .reward = m_prizes.Line},
                     {.type = "DOUBLE_LINES", .reward = m_prizes.DoubleLines},
                     {.type = "BINGO", .reward = m_prizes.Bingo}},
          .jackpot = {2396, 51},
          .numberOfPlayers = 0,
          .playing = true};
}

NumberCalled TutorialScript::Ball(int position) const { return {position, Balls.at(size_t(position) - 1), m_room}; }

std::optional<PrizeCalled> TutorialScript::PrizeAt(int position) const {
  const auto prize = [&](const char* type, int64_t reward, const PrizePlayer& winner) {
    return PrizeCalled{m_room, {.type = type, .reward = reward}, {winner}, {{reward, 1}}};
  };
  if (position == LineBall) return prize("LINE", m_prizes.Line, m_me);
  if (position == DoubleLinesBall) return prize("DOUBLE_LINES", m_prizes.DoubleLines, m_rival);
  if (position == BingoBall) return prize("BINGO", m_prizes.Bingo, m_me);
  return std::nullopt;
}

}  // namespace bingo
