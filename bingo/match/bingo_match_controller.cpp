#include "bingo/match/bingo_match_controller.h"

#include <algorithm>
#include <numeric>

#include "bingo/bingo_events.h"
#include "bingo/company/bingo_company.h"
#include "bingo/names.h"
#include "engine/key_fence.h"
#include "shell/for_qml.h"
#include "shell/popup/popup_events.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"

namespace bingo {

using rules::bingo::Goal;
using shell::operator""_text;

constexpr double MarkDelay = 0.6;  // from a ball to its mark, in rooms of the usual speed
constexpr double LineShown = 2.6, BingoShown = 2.9, MineShown = 5.2;
constexpr double FallShown = 1.8;  // until the last card has fallen
constexpr double NamesStay = 8;    // so long the winners' names can still be read

namespace {

std::string NameOf(const Match::Win& win, size_t which) { return shell::PlayerName(win.ids[which], win.names[which]); }

}  // namespace

CardOnCloth::CardOnCloth(const rules::bingo::Card& card, QObject* parent)
    : QObject(parent), m_numbers(card.numbers.begin(), card.numbers.end()) {
  const auto cellOf = [&](int number) { return int(std::ranges::find(card.numbers, number) - card.numbers.begin()); };
  for (const auto& star : card.stars) m_stars |= 1 << cellOf(star.ball);
  for (const auto& hidden : card.gems)
    for (size_t i = 0; i < std::min<size_t>(hidden.gems.size(), 3); ++i)
      if (hidden.gems[i] > 0)
        m_gems[QString::number(cellOf(hidden.ball))] =
            std::array{QStringLiteral("blue"), QStringLiteral("green"), QStringLiteral("red")}[i];
}

void CardOnCloth::Show(const SeenCard& seen) {
  if (std::exchange(m_seen, seen) != seen) Q_EMIT changed();
}

void BingoMatchController::Awake() {
  auto& bus = Get<BingoBus>();
  bus.On<rules::bingo::Started>(this, [this](const auto&) { Open(false); });
  bus.On<rules::bingo::Updated>(this, [this](const auto&) { Open(true); });
  bus.On<rules::bingo::Joined>(this, [this](const auto&) { Close(); });
  bus.On<rules::bingo::Left>(this, [this](const auto&) { Close(); });
  bus.On<OnBingoLost>(this, [this](const auto&) { Close(); });
  bus.On<rules::bingo::Ended>(this, [this](const auto&) {
    if (m_isLate) return Close();  // these winners would be taken for those of a match that the player has seen
    m_isOver = true;
  });
  bus.On<rules::bingo::NumberCalled>(this, [this](const auto& ball) {
    if (ball.roomID != Now().Room.id) return;
    if (m_isOver && ball.position == 1) Close();
    if (m_sight.Cards().empty() && !Now().Cards.empty()) Open(false);  // they have waited for the first ball
    if (Get<BingoService>().Client.Place().IsThere())
      Get<BingoBus>().Send(OnBallShown{ball.number, !m_sight.Cards().empty() && !Now().IsTurbo()});
  });
  bus.On<OnBingoChanged>(this, [this](const auto&) {
    const bool isByHand = Get<BingoService>().Client.Account().User.preferences.manualMarking;
    if (isByHand != m_sight.IsByHand()) m_sight.MarkByHand(isByHand);
    if (!m_isOver && Now().IsRunning()) m_sight.Follow(Now());
    GoOn();
    Show();
  });
  OnSelect("BTN_Mark", [this](int number) {
    if (m_sight.Touch(number)) Strike(number);
    Show();
  });
  // Whoever opens the screen late finds a match that runs.
  if (Now().IsRunning()) Open(true);
  Show();
}

void BingoMatchController::Open(bool isUnderWay) {
  Close();
  if (!Now().IsRunning()) return;
  m_sight.Begin(Now(), isUnderWay);
  m_speed = Now().Speed();
  m_isOpen = !m_sight.Cards().empty();
  m_isLate = !m_isOpen && m_sight.Passed() > 0;
  m_moves = !isUnderWay;
  for (const auto& card : m_sight.Cards()) m_cards.push_back(QVariant::fromValue(new CardOnCloth(card, this)));
  Show();
  Q_EMIT dealt();
  m_moves = true;
  Q_EMIT changed();
  if (!m_isOpen) return;
  m_calm.emplace();
  Get<BingoBus>().Send(OnGameStarted{});
}

void BingoMatchController::Close() {
  m_flow.Stop();
  m_summons.End();
  TellEnd();
  const auto gone = std::exchange(m_cards, {});
  m_sight = {};
  m_isOver = m_isLate = m_isFalling = m_hasBingo = false;
  m_points = 0;
  m_win.clear();
  ShowTension();
  if (!gone.empty()) Q_EMIT dealt();
  for (const auto& card : gone) card.value<QObject*>()->deleteLater();
}

void BingoMatchController::TellEnd() {
  m_calm.reset();
  if (std::exchange(m_isOpen, false)) Get<BingoBus>().Send(OnGameEnded{});
}

void BingoMatchController::GoOn() {
  if (!m_flow.IsRunning() && (m_sight.HasBall() || m_sight.NextWin() || m_isOver)) m_flow = Flow();
}

engine::Routine BingoMatchController::Flow() {
  while (true) {
    if (m_sight.IsFarBehind()) {  // the app has slept
      m_sight.CatchUp();
    } else if (m_sight.HasBall()) {
      co_await engine::Seconds(MarkDelay / m_speed);
      if (const int number = m_sight.HasBall() ? m_sight.Mark() : 0) Strike(number);
    } else if (const auto* win = m_sight.NextWin()) {
      if (m_isOpen)
        co_await ShowWinners(*win);
      else
        Get<BingoBus>().Send(OnWin{win->prize, false, true});
      m_sight.PassWin();
    } else {
      break;
    }
    Show();
  }
  if (!m_isOver) co_return;
  if (m_isFalling) co_await engine::Seconds(FallShown);
  TellEnd();
  Show();
  // Whoever is happy may be asked how they like it, but not in the middle of something, nor after their very first
  // match.
  if (std::exchange(m_hasBingo, false) && !Now().Extra)
    Get<core::UiBus>().Send(shell::PopupEvents::OnShowRateAppPopup{
        .decissionPoint = shell::RateUpDecissionPoints::On_Bingo_PrizeWon_Bingo});
  co_await engine::Seconds(NamesStay);
  Close();
  Show();
}

engine::Routine BingoMatchController::ShowWinners(Match::Win win) {
  const auto& account = Get<BingoService>().Client.Account();
  const bool isBingo = win.prize.ends_with("BINGO");
  const auto mine = std::ranges::find(win.ids, account.User.ID);
  const bool isMine = mine != win.ids.end();
  if (isMine) {  // first
    const long at = mine - win.ids.begin();
    std::swap(win.ids.front(), win.ids[size_t(at)]);
    std::swap(win.names.front(), win.names[size_t(at)]);
    std::swap(win.faces.front(), win.faces[size_t(at)]);
    std::swap(win.shares.front(), win.shares[size_t(at)]);
  }
  std::vector<ShownWin::Winner> winners;
  for (size_t i = 0; i < win.ids.size(); ++i) winners.push_back({win.ids[i], NameOf(win, i), win.faces[i]});
  const int64_t paid = std::accumulate(win.shares.begin(), win.shares.end(), int64_t{0});
  Sight called = m_sight;
  called.MarkByHand(false);  // a card wins though its player has marked nothing
  const auto looks = called.Look();
  const auto best = std::ranges::min_element(looks, {}, &SeenCard::Missing);
  m_win = shell::ForQml(ShownWin{.prize = win.prize,
                                 .ball = m_sight.Balls().empty() ? 1 : m_sight.Balls().back(),
                                 .isMine = isMine,
                                 .winners = winners,
                                 .amount = paid > 0 ? paid : win.reward,
                                 .share = isMine && win.ids.size() > 1 ? win.shares.front() : 0,
                                 .points = isMine ? m_points : 0,
                                 .card = isMine && best != looks.end() ? int(best - looks.begin()) : -1});
  Q_EMIT changed();
  Get<BingoBus>().Send(OnWin{win.prize, isMine});
  m_hasBingo |= isMine && isBingo && !Get<BingoService>().Client.IsScripted();
  const auto& client = Get<BingoService>().Client;
  const bool waits = isMine && isBingo;  // until the player sees it, or the next match begins
  if (isMine)
    m_summons.Call(portal::Summons::Forever, [won = m_win](int) {
      const auto share = won[QStringLiteral("share")].toLongLong();
      return shell::MobileLocalization::Get("PRIZE_REPORT_TITLE"_text,
                                            share > 0 ? share : won[QStringLiteral("amount")].toLongLong());
    });
  constexpr double Step = 0.2;
  for (double left = isMine ? MineShown : isBingo ? BingoShown : LineShown; left > 0;) {
    Set(m_untilMatch, int(client.UntilMatch() + 0.5));
    co_await engine::Seconds(Step);
    if (!waits || Get<engine::KeyFences>().LetSee(*this)) left -= Step;
  }
  m_summons.End();
  m_win.clear();
  if (isBingo) m_isFalling = isMine;
  Q_EMIT changed();
}

// A number is marked: what lay on it sets out.
void BingoMatchController::Strike(int number) {
  bool hasTreasure = false, isMine = false;
  const auto& cards = m_sight.Cards();
  for (size_t i = 0; i < cards.size(); ++i) {
    const auto at = std::ranges::find(cards[i].numbers, number);
    if (at == cards[i].numbers.end()) continue;
    isMine = true;
    const int cell = int(at - cards[i].numbers.begin());
    const auto tell = [&](const char* treasure, int count) {
      hasTreasure = true;
      Q_EMIT found(int(i), cell, QString::fromLatin1(treasure), count);
    };
    for (const auto& star : cards[i].stars)
      if (star.ball == number) {
        m_points += star.points;
        tell("star", star.points);
      }
    for (const auto& hidden : cards[i].gems)
      for (size_t color = 0; hidden.ball == number && color < std::min<size_t>(hidden.gems.size(), 3); ++color)
        if (hidden.gems[color] > 0) tell(std::array{"blue", "green", "red"}[color], hidden.gems[color]);
  }
  if (isMine) Get<BingoBus>().Send(OnNumberMarked{number, hasTreasure});
}

QPointF BingoMatchController::counterOf(const QString& treasure) const {
  const QQuickItem* counter = Item(treasure == u"star" ? "IMG_Level" : "IMG_Gems");
  return counter && Holder() ? Holder()->mapFromItem(counter, counter->boundingRect().center()) : QPointF(68, 1010);
}

void BingoMatchController::arrived(const QString& treasure, int count) {
  if (treasure == u"star") {
    if (!m_isOver) Get<BingoBus>().Send(OnPointsGained{count});  // else the server has counted it already
  } else {
    Get<BingoBus>().Send(OnGemsGained{treasure.toStdString(), count});
  }
}

void BingoMatchController::Show() {
  m_balls = QVariantList(m_sight.Balls().begin(), m_sight.Balls().end());
  m_goal = std::max(1, int(m_sight.Goal()));
  if (m_sight.Goal() == Goal::None) m_goal = int(Goal::Bingo);
  const auto looks = m_sight.Look();
  std::vector<CardOnCloth*> cards;
  for (const auto& card : m_cards) cards.push_back(static_cast<CardOnCloth*>(card.value<QObject*>()));
  int moved = 0;
  for (size_t i = 0; i < cards.size(); ++i) moved += cards[i]->Place() != looks[i].Place;
  if (std::exchange(m_slides, moved <= 4) != m_slides) Q_EMIT changed();
  for (size_t i = 0; i < cards.size(); ++i) cards[i]->Show(looks[i]);
  ShowPrizes();
  ShowTension();
  Q_EMIT changed();
}

void BingoMatchController::ShowPrizes() {
  const Match& now = Now();
  const auto amountOf = [&](const char* type) {
    const auto prize = std::ranges::find(now.Board.prizes, type, &rules::bingo::Prize::type);
    return prize == now.Board.prizes.end() ? 0 : prize->reward;
  };
  // The next match has other prizes, but who has won these can still be read.
  if (!m_isOver || m_board.empty()) {
    m_board.clear();
    for (const char* type : {"LINE", "DOUBLE_LINES", "BINGO"}) m_board.push_back({.amount = amountOf(type)});
    const auto& jackpot = now.Board.jackpot;
    m_board.push_back(
        {.amount = jackpot.Pot > 0 || jackpot.Ball > 0 ? amountOf("BINGO") + jackpot.Pot : 0, .ball = jackpot.Ball});
  }
  AddWinners();
  m_prizes = shell::ForQml(m_board);
}

void BingoMatchController::AddWinners() {
  if (!m_isOpen && !Now().IsRunning() && !m_isOver) return;
  for (size_t i = 0; i < std::min(m_sight.Passed(), m_sight.Won().size()); ++i) {
    const auto& win = m_sight.Won()[i];
    if (win.ids.empty()) continue;
    const size_t row = win.prize == "LINE" ? 0 : win.prize == "DOUBLE_LINES" ? 1 : 2;
    const auto mine = std::ranges::find(win.ids, Get<BingoService>().Client.Account().User.ID);
    const size_t first = mine == win.ids.end() ? 0 : size_t(mine - win.ids.begin());
    auto& shown = m_board[row];
    if (win.prize == "SUPER_BINGO") shown.amount = win.reward;  // with the pot
    shown.userId = win.ids[first];
    shown.winner = NameOf(win, first);
    shown.picture = win.faces[first];
    shown.hasProfile = mine != win.ids.end() || Get<BingoCompany>().Users.Find(shown.userId);
    shown.others = int(win.ids.size()) - 1;
  }
}

void BingoMatchController::ShowTension() {
  const auto looks = m_sight.Look();
  const bool isTense = std::ranges::any_of(looks, [](const SeenCard& card) { return card.Missing == 1; });
  if (std::exchange(m_isTense, isTense) == isTense) return;
  if (isTense)
    Get<BingoBus>().Send(OnCardTensionShown{});
  else
    Get<BingoBus>().Send(OnCardTensionHidden{});
}

}  // namespace bingo
