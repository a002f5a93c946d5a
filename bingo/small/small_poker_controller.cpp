#include "bingo/small/small_poker_controller.h"

#include <algorithm>

#include "bingo/company/bingo_company.h"
#include "rules/drawpoker.h"
#include "rules/small_games.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "tables/pieces/card_faces.h"
#include "tables/pieces/draw_poker.h"

namespace bingo {

using namespace rules::bingo;
using shell::operator""_text;

namespace {

constexpr size_t Places = 5;

std::string FaceOf(const std::string& value, const std::string& suit) {
  const rules::Card card = CardOf({value, suit});
  if (card.Rank == 1) return "joker";
  return card.Rank ? tables::FrenchPicture(card, {"heart", "diamond", "club", "spade"}) : std::string();
}

std::vector<std::string> FacesOf(const std::vector<std::string>& values, const std::vector<std::string>& suits) {
  std::vector<std::string> faces(Places);
  for (size_t i = 0; i < Places && i < values.size() && i < suits.size(); ++i) faces[i] = FaceOf(values[i], suits[i]);
  return faces;
}

}  // namespace

void SmallPokerController::Awake() {
  for (size_t place = 0; place < Places; ++place) On("CARD_" + std::to_string(place), [this, place] { Hold(place); });
  auto& bus = Get<BingoBus>();
  bus.On<MiniGamesPokerDealResponse>(this, [this](const MiniGamesPokerDealResponse& told) {
    if (!told.cardsValues.empty()) Track("minigames-poker-deal");
    m_playing = Show(told);
  });
  bus.On<MiniGamesPokerDrawResponse>(this, [this](const MiniGamesPokerDrawResponse& told) {
    if (!told.gameCardsValues.empty()) Track("minigames-poker-draw");
    m_playing = Show(told);
  });
  SmallGameController::Awake();
  // The player has looked at something else meanwhile.
  if (const auto& dealt = Get<BingoCompany>().Games.Dealt) m_playing = Show(*dealt);
}

const SmallGames::Game* SmallPokerController::Told() const { return &Get<BingoCompany>().Games.Poker; }

bool SmallPokerController::IsPlaying() const {
  return m_isTurning || Client().IsAsking<Deal>() || Client().IsAsking<Draw>();
}

int64_t SmallPokerController::Bet() const {
  const int64_t staked = Told()->Staked;
  return !m_isDealt ? SmallGameController::Bet() : staked > 0 ? staked : FreeBet;
}

std::vector<SmallPay> SmallPokerController::Pays() const {
  using rules::drawpoker::Prize;
  static constexpr std::array tells = {"KING_OR_HIGHER_PAIR_DESC"_text,
                                       "TWO_PAIR_DESC"_text,
                                       "THREE_OF_A_KIND_DESC"_text,
                                       "STRAIGHT_DESC"_text,
                                       "FLUSH_DESC"_text,
                                       "FULL_HOUSE_DESC"_text,
                                       "POKER_DESC"_text,
                                       "STRAIGHT_FLUSH_DESC"_text,
                                       "WILD_ROYAL_FLUSH_DESC"_text,
                                       "FIVE_OF_A_KIND_DESC"_text,
                                       "ROYAL_FLUSH_DESC"_text};
  std::vector<SmallPay> rows;
  for (int prize = int(Prize::RoyalFlush); prize > int(Prize::None); --prize)
    rows.push_back({.name = Prize(prize) == Prize::Pair ? "BINGO_SMALL_KINGS"_text : tables::NameOf(Prize(prize)),
                    .cards = tables::ExampleOf(Prize(prize)),
                    .tells = tells[size_t(prize) - 1],
                    .sum = m_bet / 3 * rules::drawpoker::Pays(Prize(prize))});
  return rows;
}

void SmallPokerController::Refresh() {
  m_exchanged = int(Places - m_held.count());
  m_hands.clear();
  for (const auto& hand : m_all) m_hands.append(QVariant(shell::ForQml(hand)));
  SmallGameController::Refresh();
  if (m_isDealt) m_hasLess = m_hasMore = false;
  Q_EMIT changed();
}

void SmallPokerController::Play() {
  if (IsPlaying()) return;
  m_hasPays = false;
  if (m_isDealt) {
    std::vector<int> kept;
    for (size_t i = 0; i < Places; ++i)
      if (m_held[i]) kept.push_back(int(i));
    Client().Ask(Draw{kept});
  } else if (auto& game = Get<BingoCompany>().Games.Poker; Stake(game)) {
    Get<BingoCompany>().KeepStake();
    Client().Ask(Deal{.bet = game.Staked});
  }
  Sound("card-turn");
  Refresh();
}

void SmallPokerController::Hold(size_t place) {
  if (!m_isDealt || IsPlaying()) return;
  m_held.flip(place);
  Sound("card-turn");
  for (auto& hand : m_all) {
    hand.held.clear();
    for (size_t i = 0; i < Places; ++i)
      if (m_held[i]) hand.held.push_back(int(i));
    // What is kept lies open in the others, too.
    if (&hand != &m_all[0])
      for (size_t i = 0; i < Places; ++i) hand.cards[i] = m_held[i] ? m_all[0].cards[i] : std::string();
  }
  Refresh();
}

engine::Routine SmallPokerController::Show(MiniGamesPokerDealResponse told) {
  if (told.cardsValues.size() < Places) {
    shell::Toast("BINGO_SMALL_REFUSED"_text, false);
    Refresh();
    co_return;
  }
  m_isTurning = true;
  m_held.reset();
  m_all = {};
  Refresh();
  co_await engine::Seconds(0.2);
  m_all[0].cards = FacesOf(told.cardsValues, told.cardsSuits);
  Refresh();
  co_await engine::Seconds(0.7);
  m_isTurning = false;
  m_isDealt = true;
  for (const int place : told.awardedCardsPositions)
    if (place >= 0 && place < int(Places)) Hold(size_t(place));
  Refresh();
}

engine::Routine SmallPokerController::Show(MiniGamesPokerDrawResponse told) {
  m_isDealt = false;
  if (told.gameCardsValues.size() < m_all.size() || told.gameCardsSuits.size() < m_all.size()) {
    m_all = {};
    shell::Toast("BINGO_SMALL_REFUSED"_text, false);
    Refresh();
    co_return;
  }
  m_isTurning = true;
  for (size_t i = 0; i < m_all.size(); ++i) {
    auto& hand = m_all[i];
    hand.cards = FacesOf(told.gameCardsValues[i].AsList(), told.gameCardsSuits[i].AsList());
    Sound("card-turn");
    Refresh();
    co_await engine::Seconds(0.7);
    hand.isPlayed = true;
    if (i < told.gameAwardedCardsPositions.size())
      hand.prized = told.gameAwardedCardsPositions[i].awardedCardsPositionList;
    const std::string play = i < told.playValues.size() ? told.playValues[i] : "NONE";
    if (play != "NONE") hand.prize = "MINI_POKER_" + play;
    Refresh();
  }
  if (told.totalPrize > 0) {
    co_await engine::Seconds(0.8);
    m_showing = ShowPrizes({{told.jackpot ? SmallPrize::Jackpot : SmallPrize::Chips, told.totalPrize}});
    co_await engine::When([this] { return !m_showing.IsRunning(); });
  }
  m_isTurning = false;
  m_held.reset();
  Refresh();
}

}  // namespace bingo
