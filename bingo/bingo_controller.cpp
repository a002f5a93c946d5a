#include "bingo/bingo_controller.h"

#include <algorithm>

namespace bingo {

void BingoController::Awake() {
  auto& bus = Get<BingoBus>();
  auto& client = Get<BingoService>().Client;
  On("BTN_Buy", [&client] { client.Ask(rules::bingo::PurchasePack{"4"}); });
  bus.On<OnBingoReady>(this, [this, &client](const auto&) { client.GoTo(m_wanted); });
  bus.On<rules::bingo::NumberCalled>(this, [this](const auto&) {
    if (!m_isFollowing) Follow();
  });
  // Whoever comes into a running match finds everything marked.
  bus.On<rules::bingo::Updated>(this, [this](const auto&) {
    Set(m_moves, false);
    m_seen = int(Now().Balls.size());
    Refresh();
    Set(m_moves, true);
  });
  bus.On<OnBingoChanged>(this, [this](const auto&) { Refresh(); });
  Get<BingoService>().Enter();
}

void BingoController::Destroyed() { Get<BingoService>().Exit(); }

engine::Routine BingoController::Follow() {
  m_isFollowing = true;
  while (m_seen < int(Now().Balls.size())) {
    co_await engine::Seconds(0.6 / Now().Speed());
    if (m_seen < int(Now().Balls.size())) ++m_seen;
    Refresh();
  }
  m_isFollowing = false;
}

void BingoController::Refresh() {
  const Match& now = Now();
  m_seen = std::min(m_seen, int(now.Balls.size()));
  m_room = QString::fromStdString(now.Room.name);
  m_chips = QString::number(Get<BingoService>().Client.Balance());
  m_speed = int(now.Speed());
  m_balls = QVariantList(now.Balls.begin(), now.Balls.end());
  if (m_seen == int(now.Balls.size())) {  // not before its ball lies marked
    m_won.clear();
    if (!now.Won.empty()) m_won = QString::fromStdString(now.Won.back().prize);
    if (!now.Won.empty() && !now.Won.back().names.empty())
      m_won += u' ' + QString::fromStdString(now.Won.back().names.front());
  }

  // Between matches the cards bought for the next one
  std::vector<rules::bingo::Card> cards = now.Cards;
  if (!now.IsRunning())
    std::ranges::copy_if(now.Shop.chooseCards.options, std::back_inserter(cards), &rules::bingo::Card::purchased);
  const rules::bingo::Calls calls(now.Balls);
  std::vector<int> missing;
  for (const auto& card : cards) missing.push_back(calls.Missing(card.numbers, now.Goal(), m_seen));
  m_cards.clear();
  for (size_t i = 0; i < cards.size(); ++i) {
    const auto isBefore = [&](size_t other) { return std::pair(missing[other], other) < std::pair(missing[i], i); };
    int place = 0;
    for (size_t other = 0; other < cards.size(); ++other) place += isBefore(other);
    m_cards.push_back(
        QVariantMap{{QStringLiteral("id"), cards[i].id},
                    {QStringLiteral("numbers"), QVariantList(cards[i].numbers.begin(), cards[i].numbers.end())},
                    {QStringLiteral("missing"), missing[i]},
                    {QStringLiteral("place"), place}});
  }
  Q_EMIT changed();
}

}  // namespace bingo
