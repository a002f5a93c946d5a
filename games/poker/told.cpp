#include "poker/told.h"

#include <algorithm>

#include "shell/texts/mobile_localization.h"
#include "tables/pieces/card_faces.h"

namespace poker {

using shell::MobileLocalization;
using shell::operator""_text;

namespace {

std::string TextOfRank(int rank, int count) {
  static constexpr const char* figures[] = {"J", "Q", "K", "A"};
  if (rank == CARD_RANK_ACE && count > 1) return MobileLocalization::Get("POK_ACES");
  return rank > 10 ? figures[rank - 11] : std::to_string(rank);
}

// The ranks that make the hand: those that it has more of come first.
std::vector<std::string> RanksIn(const Cards& cards) {
  std::map<int, int, std::greater<>> counts;
  for (const auto& card : cards) ++counts[card.Rank];
  std::vector<std::pair<int, int>> order(counts.begin(), counts.end());
  std::ranges::stable_sort(order, std::greater(), &std::pair<int, int>::second);
  std::vector<std::string> names;
  for (const auto& [rank, count] : order) names.push_back(TextOfRank(rank, count));
  names.resize(std::max<size_t>(names.size(), 2));
  return names;
}

std::string TextOfMine(int64_t chips, int rank, const Cards& cards) {
  if (rank == HAND_RANK_INVALID) return MobileLocalization::Get("POK_I_WIN_ONE_PARAM", chips);
  return MobileLocalization::Get("POK_I_WIN_TWO_PARAM", chips, TextOfHand(rank, cards));
}

QVariantMap RowOf(const std::string& text, const Cards& cards) {
  QStringList pictures;
  for (const auto& card : cards) pictures.append(QString::fromStdString(PictureOf(card)));
  return {{QStringLiteral("text"), QString::fromStdString(text)}, {QStringLiteral("cards"), pictures}};
}

}  // namespace

std::string PictureOf(const rules::Card& card) {
  return tables::FrenchPicture(card, {"club", "diamond", "heart", "spade"});
}

std::string TextOfHand(int rank, const Cards& cards) {
  static constexpr const char* names[] = {"",
                                          "POK_RANK_ROYAL_FLUSH"_text,
                                          "POK_RANK_STRAIGHT_FLUSH"_text,
                                          "POK_RANK_POKER"_text,
                                          "POK_RANK_FULL"_text,
                                          "POK_RANK_FLUSH"_text,
                                          "POK_RANK_STRAIGHT"_text,
                                          "POK_RANK_TRIO"_text,
                                          "POK_RANK_DOUBLE_PAIR"_text,
                                          "POK_RANK_PAIR"_text,
                                          "POK_RANK_HIGH_CARD"_text};
  if (rank <= HAND_RANK_INVALID || rank > HAND_RANK_HIGH_CARD) return {};
  const auto ranks = RanksIn(cards);
  return MobileLocalization::Get(names[rank], ranks[0], ranks[1]);
}

std::string TextOfWinner(const std::string& name, int64_t chips, int rank, const Cards& cards) {
  if (rank == HAND_RANK_INVALID) return MobileLocalization::Get("POK_OTHER_WIN_TWO_PARAM", name, chips);
  return MobileLocalization::Get("POK_OTHER_WIN_THREE_PARAM", name, chips, TextOfHand(rank, cards));
}

std::string TextOfWinners(const MatchEndedEvent& ended, const std::string& me, const Names& nameOf) {
  struct Winner {
    std::string Player;
    int64_t Chips = 0;
    int Rank = HAND_RANK_INVALID;
    Cards Best = {};
  };
  std::vector<Winner> winners;
  for (int i = 0; i < ended.prizes_size(); ++i) {
    const auto& prize = ended.prizes(i);
    if (IsUncalled(ended, i)) continue;
    for (const auto& [player, cards] : prize.players()) {
      auto winner = std::ranges::find(winners, player, &Winner::Player);
      if (winner == winners.end()) winner = winners.insert(player == me ? winners.begin() : winners.end(), {player});
      winner->Chips += int64_t(prize.to_pay());
      if (prize.hand_rank() == HAND_RANK_INVALID) continue;
      winner->Rank = prize.hand_rank();
      winner->Best = CardsIn(cards.cards(), OnBoard);
    }
  }
  std::string text;
  for (const auto& [player, chips, rank, best] : winners) {
    const int told = winners.size() == 1 ? rank : int(HAND_RANK_INVALID);
    if (!text.empty()) text += " · ";
    text += player == me ? TextOfMine(chips, told, best) : TextOfWinner(nameOf(player), chips, told, best);
  }
  return text;
}

QVariantList RecordOf(const State::Result& hand, const Names& nameOf) {
  QVariantList rows;
  const auto& prizes = hand.Ended.prizes();
  const bool isCompared =
      std::ranges::any_of(prizes, [](const auto& prize) { return prize.hand_rank() != HAND_RANK_INVALID; });
  if (isCompared) {
    rows.append(RowOf(MobileLocalization::Get("POK_ON_TABLE"), hand.Board));
    for (const auto& [_, seat] : hand.Places)
      if (seat.Last == PLAYER_ACTION_SHOW_HAND && seat.Hand.size() >= 2)
        rows.append(RowOf(MobileLocalization::Get("POK_SHOW_THREE_PARAM", nameOf(seat.Player)), seat.Hand));
  }
  for (int i = 0; i < prizes.size(); ++i) {
    const auto& prize = prizes[i];
    if (IsUncalled(hand.Ended, i)) continue;
    for (const auto& [player, cards] : prize.players())
      rows.append(RowOf(
          TextOfWinner(nameOf(player), int64_t(prize.to_pay()), prize.hand_rank(), CardsIn(cards.cards(), OnBoard)),
          {}));
  }
  return rows;
}

}  // namespace poker
