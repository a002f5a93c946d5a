#include "bingo/shop/card_shop_controller.h"

#include <algorithm>

#include "bingo/bingo_events.h"
#include "bingo/company/bingo_company.h"
#include "bingo/shop/card_choice_controller.h"
#include "bingo/shop/purchase_tracking.h"
#include "core/navigation.h"
#include "rules/refusals.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/text_table.h"

namespace bingo {

using Pack = Shop::Pack;
using shell::operator""_text;

std::vector<Pack> CardShopController::Shown(std::vector<Pack> packs) {
  std::erase_if(packs, [](const Pack& pack) { return pack.amount <= 0; });
  std::ranges::stable_sort(packs, {}, [](const Pack& pack) { return std::pair(pack.amount, !pack.available); });
  const auto again = std::ranges::unique(packs, {}, &Pack::amount);
  packs.erase(again.begin(), again.end());
  // By how much it is worth its place: the largest that can be had, one card, four, then the larger ones; last what
  // can't be had.
  int most = 0;
  for (const auto& pack : packs)
    if (pack.available) most = pack.amount;
  const auto rank = [most](const Pack& pack) {
    if (!pack.available) return 1000 + pack.amount;
    return pack.amount == most ? 0 : pack.amount == 1 ? 1 : pack.amount == 4 ? 2 : 900 - pack.amount;
  };
  std::ranges::stable_sort(packs, {}, rank);
  if (packs.size() > Places) packs.resize(Places);
  std::ranges::stable_sort(packs, {}, &Pack::amount);
  return packs;
}

void CardShopController::Awake() {
  for (int i = 0; i < int(Places); ++i) On("BTN_Pack" + std::to_string(i + 1), [this, i] { Buy(i); });
  On("BTN_FreeCards", [this] { PlayFreeCards(); });
  On("BTN_OwnCards", [this] { Get<core::INavigationService>().Open<CardChoiceController>({}); });
  auto& bus = Get<BingoBus>();
  bus.On<OnBingoChanged>(this, [this](const auto&) { Show(); });
  bus.On<OnBingoLost>(this, [this](const auto&) { Show(); });
  bus.On<rules::bingo::PurchaseRejected>(this, [this](const rules::bingo::PurchaseRejected& told) {
    m_touched = -1;
    using namespace rules::refusals;
    if (told.id == "automatic" && m_hasOrder && Says(told.reason, TooFewChipsAtBingo))
      shell::Toast("AUTOMATIC_PURCHASE_CANCELLED"_text, false);
    if (Says(told.reason, TooFewChipsAtBingo, OnlyForVips))
      Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
    else if (!Says(told.reason, RoomIsFull))
      shell::Toast(Says(told.reason, TooManyCards) ? "BINGO_MOST_CARDS"_text : "BINGO_NOT_BOUGHT"_text, false);
  });
  Show();
}

void CardShopController::Show() {
  auto& client = Get<BingoService>().Client;
  const Shop& shop = client.Match().Shop;
  if (client.Match().Room.id.empty()) {  // keeps its look on the way out, or while the line is lost
    m_buying = -1;
    m_takesFree = false;
    return Q_EMIT changed();
  }
  m_shown = Shown(shop.Packs);
  m_packs.clear();
  m_best = -1;
  for (int i = 0; i < int(m_shown.size()); ++i) {
    const Pack& pack = m_shown[size_t(i)];
    const int64_t total = pack.amount * pack.price;
    m_packs.append(shell::ForQml(
        OnOffer{pack.amount, total, pack.available, pack.available && i > 0 && i + 1 == int(m_shown.size())}));
    if (pack.available && total <= client.Account().Chips() && (m_best < 0 || pack.amount <= 4)) m_best = i;
  }
  const bool hasMore = shop.Bought > std::exchange(m_bought, shop.Bought);
  if (!client.IsAsking<rules::bingo::PurchasePack>()) m_buying = -1;
  // A new order is told of before its first cards are paid; its screen closes once they are.
  if (!Get<core::INavigationService>().SceneExists("CardOrderScene")) m_hasOrder = shop.Running.Matches > 0;
  m_takesFree = client.IsAsking<rules::bingo::PurchaseFreeCard>();
  m_most = client.Match().Room.config.CardMax;
  m_freeCards = std::min(shop.FreeCards, m_most > 0 ? m_most - m_bought : shop.FreeCards);
  Q_EMIT changed();
  if (const int from = hasMore ? std::exchange(m_touched, -1) : -1; from >= 0) Q_EMIT cardsBought(from);
}

void CardShopController::Buy(int index) {
  if (index < 0 || index >= int(m_shown.size())) return;
  if (m_bought == 0 && Get<BingoCompany>().TellClosing()) return;
  const Pack pack = m_shown[size_t(index)];
  m_afterShop.Do(pack.amount * pack.price, [this, pack, index] {
    const std::string source = "BTN_" + pack.id;
    Get<BingoBus>().Send(OnManuallyPurchased{source, pack.amount, pack.price, pack.amount * pack.price});
    auto& client = Get<BingoService>().Client;
    m_touched = index;
    if (!client.Ask(rules::bingo::PurchasePack{pack.id})) return;
    TrackPurchase("fast", pack.amount, pack.price, {{"packID", pack.id}});
    Set(m_buying, client.IsAsking<rules::bingo::PurchasePack>() ? index : -1);
  });
}

void CardShopController::PlayFreeCards() {
  if (m_bought == 0 && Get<BingoCompany>().TellClosing()) return;
  auto& client = Get<BingoService>().Client;
  m_touched = int(Places);
  client.Ask(rules::bingo::PurchaseFreeCard{client.Match().Room.id, m_freeCards});
  Show();
}

}  // namespace bingo
