#include "bingo/company/gem_exchange_controller.h"

#include <algorithm>

#include "bingo/company/bingo_company.h"
#include "engine/doors/analytics.h"
#include "shell/notices/toast.h"

namespace bingo {

using shell::operator""_text;

void GemExchangeController::Awake() {
  OnSelect("SLD_Cards", [this](int count) {
    m_cards = count;
    Show();
  });
  On("BTN_Exchange", [this] { Exchange(m_cards); });
  On("BTN_Exchange1", [this] { Exchange(1); });
  On("BTN_ExchangeAll", [this] { Exchange(m_most); });
  On("BTN_Close", [this] { Unload(); });
  auto& bus = Get<BingoBus>();
  bus.On<OnBingoChanged>(this, [this](const auto&) { Show(); });
  bus.On<rules::bingo::Left>(this, [this](const auto&) { Unload(); });
  bus.On<OnBingoLost>(this, [this](const auto&) { Unload(); });
  bus.On<rules::bingo::CardExchanged>(this, [this](const rules::bingo::CardExchanged& told) {
    shell::Toast(told.numCards > 1 ? "EXCHANGED_GEMS_FOR_X_CARDS"_text : "EXCHANGED_GEMS_FOR_CARD"_text, true,
                 told.numCards);
    Get<engine::EngineAnalytics>().CustomEvent(
        "exchanged-gems",
        {{"userID", Get<BingoService>().Client.Account().User.ID}, {"numCards", std::to_string(told.numCards)}});
    Unload();
  });
  bus.On<rules::bingo::CardExchangeRejected>(this, [this](const auto&) {
    shell::Toast("BINGO_NOT_EXCHANGED"_text, false);
    Show();
  });
  Get<engine::EngineAnalytics>().CustomEvent("open-gems-popup",
                                             {{"userID", Get<BingoService>().Client.Account().User.ID}});
  m_cards = Get<BingoCompany>().CardsForGems();
  Show();
}

void GemExchangeController::Show() {
  const auto& client = Get<BingoService>().Client;
  const auto &has = client.Account().Profile.gems, &needs = client.Match().GemsForCard;
  m_owned = {has.blue, has.green, has.red};
  m_needed = {needs.blue, needs.green, needs.red};
  m_most = Get<BingoCompany>().CardsForGems();
  m_cards = std::clamp(m_cards, 1, std::max(1, m_most));
  m_isAsking = client.IsAsking<rules::bingo::ExchangeCardByGems>();
  Q_EMIT changed();
}

void GemExchangeController::Exchange(int cards) {
  auto& client = Get<BingoService>().Client;
  if (cards < 1 || cards > m_most) return;
  client.Ask(rules::bingo::ExchangeCardByGems{client.Match().Room.id, cards});
  Show();
}

}  // namespace bingo
