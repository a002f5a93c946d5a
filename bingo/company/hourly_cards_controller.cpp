#include "bingo/company/hourly_cards_controller.h"

#include <cmath>

#include "bingo/company/bingo_company.h"

namespace bingo {

using rules::bingo::CardHourlyBonusRequest;

void HourlyCardsController::Awake() {
  const auto& offered = Get<BingoCompany>().HourlyCards;
  m_cards = offered.numCards;
  m_price = offered.cardPrice;
  On("BTN_Collect", [this] {
    if (m_isCollected) return Unload();
    Set(m_isAsking, Get<BingoService>().Client.Ask(CardHourlyBonusRequest{}));
  });
  On("BTN_Close", [this] { Unload(); });
  auto& bus = Get<BingoBus>();
  // They stay to be seen until the player has had enough.
  bus.On<rules::bingo::CardHourlyBonusAccepted>(this, [this](const rules::bingo::CardHourlyBonusAccepted& told) {
    m_cards = told.cardBonusNode.numCards;
    m_price = told.cardBonusNode.cardPrice;
    m_isAsking = false;
    Set(m_isCollected, true);
  });
  bus.On<rules::bingo::CardHourlyBonusPriceRejected>(this, [this](const auto&) { Unload(); });
  bus.On<rules::bingo::CardHourlyBonusTimeRejected>(this, [this](const auto&) { Set(m_isAsking, false); });
  bus.On<rules::bingo::Left>(this, [this](const auto&) { Unload(); });
  bus.On<OnBingoLost>(this, [this](const auto&) { Unload(); });
  Count();
}

engine::Routine HourlyCardsController::Count() {
  while (!IsClosing()) {
    Set(m_seconds, m_isCollected ? 0 : int(std::ceil(Get<BingoService>().Client.UntilFreeCards())));
    co_await engine::RealSeconds(0.25);
  }
}

}  // namespace bingo
