#include "bingo/match/extra_ball_controller.h"

#include <algorithm>

#include "bingo/match/match_events.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/key_fence.h"
#include "portal/rewards/countdown_texts.h"
#include "rules/refusals.h"
#include "shell/notices/toast.h"
#include "shell/popup/news.h"
#include "shell/texts/text_table.h"

namespace bingo {

using rules::bingo::ExtraBallRefusal;
using rules::bingo::ExtraBallRequest;
using shell::operator""_text;

constexpr double FirstDecision = 10, NextDecision = 3;  // seconds
constexpr double Shakes = 2, TurnsOver = 0.5, MissShown = 1, EndShown = 3;

void ExtraBallController::Awake() {
  On("BTN_Purchase", [this] {
    if (m_canPay)
      m_isBought = m_state == u"ask";
    else  // the offer stays while its time runs
      Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
  });
  On("BTN_Refuse", [this] { Refuse(); });
  auto& bus = Get<BingoBus>();
  bus.On<rules::bingo::Ended>(this, [this](const auto&) {
    if (Now() && Now()->IsOpen) m_flow = Offer();
  });
  bus.On<OnBingoChanged>(this, [this](const auto&) {  // too late, or the room is left
    if (m_isOpen && !Now()) Close();
  });
  bus.On<OnBingoLost>(this, [this](const auto&) { Close(); });
  bus.On<rules::bingo::ExtraBallRejected>(this, [this](const rules::bingo::ExtraBallRejected& told) {
    if (m_isOpen) Explain(told.reason);
  });
  bus.On<rules::bingo::ExtraBallTimeout>(this, [this](const auto&) {
    if (m_isOpen && m_state == u"wait") Explain({});
  });
}

engine::Routine ExtraBallController::Offer() {
  const shell::News::Pause calm;
  co_await engine::When([this] { return m_isFree; });
  if (!Now()) co_return;
  const auto& card = Now()->Card;
  m_numbers = QVariantList(card.numbers.begin(), card.numbers.end());
  m_marks = m_wanted = 0;
  for (size_t cell = 0; cell < std::min<size_t>(card.numbers.size(), 27); ++cell) {
    const int number = card.numbers[cell];
    if (number > 0 && std::ranges::count(Now()->Called, number))
      m_marks |= 1 << cell;
    else if (number > 0)
      m_wanted = number;
  }
  m_price = Now()->Price;
  m_reward = Now()->Reward;
  m_balls.clear();
  m_isOpen = true;
  Get<BingoBus>().Send(OnExtraBallOffered{});
  auto& client = Get<BingoService>().Client;
  m_summons.Call(portal::Summons::Forever, [&client](int) {
    const std::string call = shell::MobileLocalization::Get("BINGO_EXTRA_BALL_CALL"_text);
    const std::string left = portal::InTwoUnits(int64_t(client.UntilMatch() + 0.5));
    return left.empty() ? call : call + " (" + left + ")";
  });

  for (m_current = 0; m_current < Most; ++m_current) {
    m_isBought = false;
    m_state = QStringLiteral("ask");
    const double most = m_current == 0 ? FirstDecision : NextDecision;
    for (m_left = most; m_left > 0 && !m_isBought;) {
      if (const double until = client.UntilMatch(); until > 0) m_left = std::min(m_left, until);
      m_share = m_left / most;
      m_canPay = client.Account().Chips() >= m_price;
      m_ballsLeft = 90 - int(Now()->Called.size() + Now()->Drawn.size());
      m_untilMatch = int(client.UntilMatch() + 0.5);
      Q_EMIT changed();
      co_await engine::Seconds(0.1);
      if (Get<engine::KeyFences>().LetSee(*this)) m_left -= 0.1;  // only the next match doesn't wait
    }
    if (!m_isBought) {
      Refuse();
      co_return;
    }
    Set(m_state, "wait");
    client.Ask(ExtraBallRequest{client.Match().Room.id});
    co_await engine::When([this] { return !Now() || int(Now()->Drawn.size()) > m_current; });
    if (!Now()) co_return;
    Set(m_state, "shake");
    Get<BingoBus>().Send(OnExtraBallShaken{});
    co_await engine::Seconds(Shakes);
    m_balls.push_back(Now()->Drawn.at(size_t(m_current)));
    const bool isWon = Now()->Won > 0;
    Get<BingoBus>().Send(OnExtraBallOpened{Now()->Drawn.at(size_t(m_current)), isWon});
    Set(m_state, isWon ? "won" : m_current + 1 == Most ? "lost" : "missed");
    Q_EMIT changed();
    co_await engine::Seconds(TurnsOver + (isWon || m_current + 1 == Most ? EndShown : MissShown));
    if (isWon) break;
  }
  Close();
}

void ExtraBallController::Refuse() {
  if (m_state == u"wait" || m_state == u"shake") return;  // a paid ball is on its way
  auto& client = Get<BingoService>().Client;
  if (m_state != u"won" && m_state != u"lost") client.Ask(ExtraBallRefusal{client.Match().Room.id});
  Close();
}

void ExtraBallController::Explain(const std::string& refusal) {
  if (rules::refusals::Says(refusal, rules::refusals::TooFewChipsAtBingo))
    Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
  else
    shell::Toast("BINGO_NO_EXTRA_BALL"_text, false);
}

void ExtraBallController::Close() {
  m_flow.Stop();
  m_summons.End();
  Set(m_isOpen, false);
  Get<BingoService>().Client.EndExtraBalls();
}

}  // namespace bingo
