#include "minigames/poker_controller.h"

#include "core/storage/player_pref_service.h"
#include "quillongames/api/game/jokerpoker/jokerpoker.rpc.h"
#include "shell/for_qml.h"
#include "shell/sound/music.h"
#include "shell/texts/text_table.h"

namespace minigames {

using namespace quillongames::api::jokerpoker;
using rules::drawpoker::Prize;
using shell::operator""_text;

namespace {

constexpr size_t Hands = 3;
constexpr double Apart = 0.15;
constexpr int64_t MediumWin = 2, BigWin = 14;  // more times the stake than that
constexpr double SecondsOfWin = 5;
constexpr const char* StakedKey = "StakedMiniPoker";  // on the last hand; no snapshot tells it

}  // namespace

MinigamePokerController::MinigamePokerController(QObject* parent) : MinigameController(parent, "minipoker", true) {
  m_game.Changed = [this] { Refresh(); };
  m_game.Showing = [this](const Any& event) { m_hand.Begin(event); };
  m_game.Rested = [this] { Rest(); };
}

void MinigamePokerController::Awake() {
  for (size_t card = 0; card < m_hand.Held.size(); ++card)
    On("CARD_" + std::to_string(card), [this, card] { Toggle(card); });
  On("BTN_MiniAct", [this] { m_isDealt ? Exchange() : Deal(); });
  MinigameController::Awake();
  m_jackpot.Read("minipoker");
}

void MinigamePokerController::Reset(const Any& match) {
  MiniPoker state(OwnTable::Me(), net::ConvertFromAny<MatchSnapshot>(match).value_or(MatchSnapshot()));
  std::vector<int64_t> ladder;  // the stake is for all hands
  for (const int64_t bet : state.Bets) ladder.push_back(bet * int64_t(Hands));
  OfferBets(ladder);
  if (state.Dealt) m_stake = Nearest(ladder, Get<core::PlayerPrefService>().GetInt(StakedKey, m_stake));
  m_hand.Reset(state);
  m_showing.Stop();
  m_win = 0;
  m_game.Reset(std::move(state));
}

void MinigamePokerController::Hear(const Any& event) {
  MiniPoker::Pushed::Read(event, [this](const auto& told) {
    using Event = std::decay_t<decltype(told)>;
    const MiniPoker& now = m_game.Now();
    if constexpr (std::is_same_v<Event, PlayerCashChargedEvent>) Get<portal::Purse>().Spend(now.Spent(told));
    if constexpr (std::is_same_v<Event, PlayerCashPaidEvent>)
      if (now.IsMine(told.player_id())) m_purse.Owe(int64_t(told.amount()));
    if constexpr (std::is_same_v<Event, GoldenCardUpdatedEvent>)
      m_jackpot.Take(int64_t(told.amount()), told.is_active());
    if constexpr (std::is_same_v<Event, GoldenCardGivenEvent>)
      if (told.winner_id() != now.Me) m_jackpot.TellWinner(told.winner_id());
  });
  m_game.Take(event);
}

void MinigamePokerController::Shows() {
  const MiniPoker& state = m_game.Shown();
  PlayFlips(m_hand.Show(state).Mine);
  Set(m_isDealt, bool(state.Dealt));  // how the cards turn is told before them
  m_mayAct = m_table.IsInStep() && !m_game.IsMoving() && m_game.May(&MiniPoker::MayPlay);
  std::vector<PayRow> rows;
  for (int prize = int(Prize::RoyalFlush); prize > 0; --prize)
    rows.push_back(
        {.name = tables::NameOf(Prize(prize)), .sum = m_stake / int64_t(Hands) * rules::drawpoker::Pays(Prize(prize))});
  rows.back().name = "MINIGAME_KINGS"_text;
  m_pays = shell::ForQml(rows);
  m_looks = shell::ForQml(m_hand.Looks(state, Hands));
}

void MinigamePokerController::Toggle(size_t card) {
  if (!m_isDealt || !m_mayAct) return;
  m_hand.Held.flip(card);
  Play("click");
  Refresh();
}

void MinigamePokerController::Deal() {
  if (!m_mayAct || m_stake <= 0) return;
  AfterShop([this] {
    if (!m_game.May(&MiniPoker::MayDeal)) return;
    Get<core::PlayerPrefService>().SetInt(StakedKey, m_stake);
    PlayRequest request;
    request.set_bet(uint64_t(m_stake));
    request.set_number_of_hands(uint32_t(Hands));
    m_showing.Stop();
    m_win = 0;
    m_hand.Held.reset();
    Play("chips");
    Ask<rpc::MiniPoker::Play>(request);
  });
}

void MinigamePokerController::Exchange() {
  if (!m_mayAct) return;
  Ask<rpc::MiniPoker::EndPlay>(m_hand.Exchange(m_game.Now()));
}

template <class Method>
void MinigamePokerController::Ask(typename Method::Request request) {
  m_hand.Clear();
  m_game.Ask();
  Refresh();
  const auto answered = [this](const engine::Result<typename Method::Response>& answer) {
    if (answer) return;
    m_hand.Refuse();
    m_game.Refuse();
    Doubt();
    Refresh();
  };
  Wish<Method>(std::move(request), {this, answered}, {.Tries = net::Retry::WithPause()});
}

// All cards lie open.
void MinigamePokerController::Rest() {
  m_hand.IsTurning = false;
  const auto& last = m_game.Shown().Last;
  if (m_hand.IsPrizeDue && last.IsPaid()) {
    m_hand.IsPrizeDue = false;
    m_purse.PayOut();
    if (last.IsGolden()) {
      Get<portal::Purse>().Read();  // the pot may have been told without its payment
      m_jackpot.TellWinner(OwnTable::Me());
      Get<shell::Music>().Jingle("jingle-jackpot");
    } else if (last.Won > 0) {
      PlayWin(last.Won / std::max<int64_t>(1, m_stake), MediumWin, BigWin);
      m_showing = ShowWin(last.Won, SecondsOfWin);
    }
  }
  Refresh();
}

engine::Routine MinigamePokerController::PlayFlips(int cards) {
  for (int card = 0; card < cards; ++card) {
    Play("card-turn", card % 2 ? 0.6 : 0.8);
    co_await engine::Seconds(Apart);
  }
}

}  // namespace minigames
