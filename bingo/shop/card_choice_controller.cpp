#include "bingo/shop/card_choice_controller.h"

#include <algorithm>

#include "bingo/bingo_events.h"
#include "bingo/shop/purchase_tracking.h"
#include "shell/for_qml.h"

namespace bingo {

using rules::bingo::Card;

void CardChoiceController::Awake() {
  OnSelect("BTN_Card", m_offer, [this](const Card& card) { Choose(card); });
  On("BTN_Buy", [this] { Buy(); });
  On("BTN_Others", [this] {
    Get<BingoService>().Client.Ask(rules::bingo::SwapCards{});
    Show();
  });
  On("BTN_Close", [this] { Unload(); });
  auto& bus = Get<BingoBus>();
  bus.On<OnBingoChanged>(this, [this](const auto&) { Show(); });
  // The match begins with what is bought, and another room has other cards.
  bus.On<rules::bingo::Started>(this, [this](const auto&) { Unload(); });
  bus.On<rules::bingo::Left>(this, [this](const auto&) { Unload(); });
  bus.On<OnBingoLost>(this, [this](const auto&) { Unload(); });
  Show();
}

void CardChoiceController::Show() {
  auto& client = Get<BingoService>().Client;
  const Match& match = client.Match();
  m_kind = QString::fromStdString(match.Room.config.Scheme);
  m_price = match.CardPrice();
  if (rules::ToJson(m_offer.All()) != rules::ToJson(match.Shop.Cards)) {
    // Cards stay where the player has seen them, also those just bought.
    const auto before = m_offer.All();
    auto offer = match.Shop.Cards;
    const auto placeOf = [&](const Card& card) {
      return std::ranges::find(before, card.id, &Card::id) - before.begin();
    };
    const auto isNew = [&](const Card& card) { return placeOf(card) == std::ssize(before); };
    if (std::ranges::any_of(offer, isNew))
      std::ranges::stable_partition(offer, [](const Card& card) { return !card.purchased; });
    else
      std::ranges::stable_sort(offer, {}, placeOf);
    m_cards.clear();
    for (const auto& card : offer) m_cards.append(shell::ForQml(OnOffer{card.numbers, card.purchased}));
    m_offer.Show(std::move(offer));
  }
  // What is not on offer any more, or bought by now, is not chosen either.
  std::erase_if(m_chosen, [&](int id) {
    const auto card = std::ranges::find(m_offer.All(), id, &Card::id);
    return card == m_offer.All().end() || card->purchased;
  });
  m_shownChosen.clear();
  for (const auto& card : m_offer.All()) m_shownChosen.append(m_chosen.contains(card.id));
  m_count = int(m_chosen.size());
  m_bought = match.Shop.Bought;
  m_isBuying = client.IsAsking<rules::bingo::PurchaseCard>();
  m_isChanging = client.IsAsking<rules::bingo::SwapCards>();
  m_isFull = match.Room.config.CardMax > 0 && match.Shop.Bought >= match.Room.config.CardMax;
  Q_EMIT changed();
}

void CardChoiceController::Choose(const Card& card) {
  if (card.purchased || m_isBuying) return;
  const Match& match = Get<BingoService>().Client.Match();
  const int most = match.Room.config.CardMax;
  if (!m_chosen.erase(card.id) && (most <= 0 || match.Shop.Bought + m_count < most)) m_chosen.insert(card.id);
  Show();
}

void CardChoiceController::Buy() {
  if (m_chosen.empty()) return;
  m_afterShop.Do(m_count * m_price, [this] {
    const std::vector<int> ids(m_chosen.begin(), m_chosen.end());
    Get<BingoBus>().Send(OnManuallyPurchased{"BTN_Buy", m_count, m_price, m_count * m_price});
    if (!Get<BingoService>().Client.Ask(rules::bingo::PurchaseCard{ids})) return;
    TrackPurchase("manual", m_count, m_price);
    Show();
  });
}

}  // namespace bingo
