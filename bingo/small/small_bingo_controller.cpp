#include "bingo/small/small_bingo_controller.h"

#include <algorithm>
#include <random>

#include "bingo/company/bingo_company.h"
#include "shell/for_qml.h"
#include "shell/texts/text_table.h"

namespace bingo {

using shell::operator""_text;

constexpr int64_t NewPlayChips = 50'000;

void SmallBingoController::Awake() {
  m_chance = rules::Chance(std::random_device()());
  m_bets.assign(SmallBingo::Bets.begin(), SmallBingo::Bets.end());
  m_times = shell::ForQml(std::vector(SmallBingo::Times.begin(), SmallBingo::Times.end()));
  auto forms = SmallBingo::Forms();
  forms.push_back(SmallBingo::Middle());
  m_forms = shell::ForQml(forms);
  OnSelect("BTN_SmallPack", [this](int pack) {
    m_pack = pack;
    Refresh();
  });
  OnSelect("BTN_SmallCard", [this](int card) { Set(m_shown, card); });
  SmallGameController::Awake();
  m_potTitle = QString::fromLatin1("BINGO_PLAY_CHIPS"_text);
  Refresh();
}

// The first pack holds what is free, as long as there is some.
int SmallBingoController::CardsIn(size_t pack) const {
  const int free = Get<BingoCompany>().Games.FreeCards;
  return pack == 0 && free > 0 ? std::min(free, SmallBingo::Packs.back()) : SmallBingo::Packs[pack];
}

void SmallBingoController::Refresh() {
  const auto& games = Get<BingoCompany>().Games;
  m_pot = games.PlayChips;
  m_freePlays = games.FreeCards;
  m_packs.clear();
  for (size_t i = 0; i < SmallBingo::Packs.size(); ++i) m_packs.append(CardsIn(i));
  const auto& called = m_game.Called();
  m_balls = shell::ForQml(std::vector(called.rbegin(), called.rend()));
  m_step = int(SmallBingo::StepOf(called.size() + (m_isRunning ? 1 : 0)));
  std::vector<Look> looks;
  for (const auto& card : m_game.Cards())
    looks.push_back({{card.Numbers.begin(), card.Numbers.end()}, card.Winning, card.Gift, m_game.IsHot(card)});
  m_cards = shell::ForQml(looks);
  SmallGameController::Refresh();
}

void SmallBingoController::Play() {
  if (m_isEnding) return;
  if (m_isRunning) {  // enough
    m_byItself.Switch(false);
    return Set(m_isRunning, false);
  }
  m_playing = PlayOn();
}

void SmallBingoController::Begin(int cards, bool isFree) {
  auto& games = Get<BingoCompany>().Games;
  const int64_t price = isFree ? 0 : m_bet * cards;
  // They are worth nothing, so there are always new ones.
  if (games.PlayChips < price) games.PlayChips = std::max(NewPlayChips, price);
  games.PlayChips -= price;
  if (isFree) games.FreeCards -= cards;
  m_game.Begin(cards, m_chance);
  m_shown = 0;
  m_isRunning = true;
  Refresh();
}

engine::Routine SmallBingoController::PlayOn() {
  const int cards = CardsIn(size_t(m_pack));
  bool isFree = m_pack == 0 && m_freePlays > 0;
  do {
    Begin(cards, std::exchange(isFree, false));  // as many again, and they are paid
    int64_t won = 0, jackpot = 0;
    while (m_isRunning && !m_game.IsOver()) {
      co_await engine::Seconds(TIME_BETWEEN_BALLS);
      if (!m_isRunning) break;
      const auto wins = m_game.Call();
      const int64_t line = m_bet * SmallBingo::Times[SmallBingo::StepOf(m_game.Called().size())];
      for (const auto win : wins) {
        if (win == SmallBingo::Square) jackpot += m_bet * SmallBingo::Times[0];
        if (win != SmallBingo::Square) won += win == SmallBingo::Line ? line : m_bet;
      }
      Sound(wins.empty() ? "ball-roll" : "chime");
      Refresh();
    }
    m_isRunning = false;
    m_isEnding = true;
    Get<BingoCompany>().Games.PlayChips += won + jackpot;
    Refresh();
    std::vector<SmallPrize> prizes;
    if (jackpot) prizes.push_back({SmallPrize::Jackpot, jackpot});
    if (won) prizes.push_back({SmallPrize::Chips, won});
    m_showing = ShowPrizes(prizes);
    co_await engine::When([this] { return !m_showing.IsRunning(); });
    co_await engine::Seconds(1);
    m_isEnding = false;
  } while (IsAutomatic());
  Refresh();
}

}  // namespace bingo
