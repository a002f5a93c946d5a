#include "bingo/shop/card_order_controller.h"

#include <algorithm>

#include "bingo/shop/purchase_tracking.h"
#include "shell/notices/toast.h"
#include "shell/texts/text_table.h"

namespace bingo {

using shell::operator""_text;

void CardOrderController::Awake() {
  const Shop& shop = Get<BingoService>().Client.Match().Shop;
  m_cards = std::max(1, shop.Running.Cards);
  m_matches = std::max(1, shop.Running.Matches);
  OnSelect("SLD_Cards", [this](int count) { Choose(m_cards, m_mostCards, count); });
  OnSelect("SLD_Matches", [this](int count) { Choose(m_matches, m_mostMatches, count); });
  On("BTN_Order", [this] { Order(); });
  On("BTN_Cancel", [this] {
    if (!Get<BingoService>().Client.EndOrder()) return;
    shell::Toast("AUTOMATIC_PURCHASE_CANCELLED"_text, true);
    Unload();
  });
  On("BTN_Close", [this] { Unload(); });
  auto& bus = Get<BingoBus>();
  bus.On<OnBingoChanged>(this, [this](const auto&) { Show(); });
  bus.On<rules::bingo::Left>(this, [this](const auto&) { Unload(); });
  bus.On<OnBingoLost>(this, [this](const auto&) { Unload(); });
  bus.On<rules::bingo::AutomaticPurchased>(this, [this](const rules::bingo::AutomaticPurchased& told) {
    if (told.status || told.pendingMatches <= 0 || !m_isOwed) return;  // it only says how things stand
    shell::Toast("AUTOMATIC_PURCHASE_SUCCESS"_text, true);
    Unload();
  });
  bus.On<rules::bingo::PurchaseRejected>(this, [this](const auto&) { m_isOwed = false; });
  Show();
}

void CardOrderController::Show() {
  auto& client = Get<BingoService>().Client;
  const Match& match = client.Match();
  m_kind = QString::fromStdString(match.Room.config.Scheme);
  m_price = match.CardPrice();
  m_mostCards = std::max(1, match.Shop.Most.Cards);
  m_mostMatches = std::max(1, match.Shop.Most.Matches);
  m_cards = std::min(m_cards, m_mostCards);
  m_matches = std::min(m_matches, m_mostMatches);
  m_isRunning = match.Shop.Running.Matches > 0;
  m_isOther = m_cards != match.Shop.Running.Cards || m_matches != match.Shop.Running.Matches;
  m_isAsking = client.IsAsking<rules::bingo::AutomaticPurchase>();
  Q_EMIT changed();
}

void CardOrderController::Choose(int& what, int most, int value) {
  what = std::clamp(value, 1, most);
  Show();
}

void CardOrderController::Order() {
  if (!m_isOther) return Unload();
  if (!Get<BingoService>().Client.Ask(rules::bingo::AutomaticPurchase{m_cards, m_matches})) return;
  m_isOwed = true;
  TrackPurchase("automatic", m_cards, m_price,
                {{"numCards", std::to_string(m_cards)},
                 {"numGames", std::to_string(m_matches)},
                 {"price", std::to_string(m_price)}});
  Show();
}

}  // namespace bingo
