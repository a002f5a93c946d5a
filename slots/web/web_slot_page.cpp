#include "slots/web/web_slot_page.h"

#include <QtCore/QDebug>
#include <charconv>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "shell/notices/toast.h"
#include "shell/popup/news.h"
#include "shell/texts/text_table.h"
#include "slots/platform/account.h"
#include "slots/platform/platform.h"
#include "slots/wins/rating.h"
#include "slots/wins/slots_level_up_controller.h"
#include "tables/frame/table_sounds.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/slots_action_triggerer.h"

namespace slots {
namespace {

using shell::operator""_text;

constexpr double SecondsAfterSpin = 2, SecondsAfterLoad = 1.5, SecondsBeforeLevel = 2;
constexpr double SecondsToSeeLeap = 0.4, MostSecondsUntilTold = 2;
constexpr int64_t GreatWin = 10;  // stakes
constexpr const char *BaseGame = "BaseGame", *FreeSpins = "FreeSpins";

// What the page's script understands.
constexpr const char *JS_SPIN = "window.Kalamba.GUI.spin();",
                     *JS_START_AUTO_PLAY = "window.Kalamba.GUI.startAutoplay(0);",
                     *JS_STOP_AUTO_PLAY = "window.Kalamba.GUI.stopAutoplay(0);",
                     *JS_SHOW_PLAYTABLE = "window.Kalamba.GUI.showPaytable();",
                     *JS_HIDE_PLAYTABLE = "window.Kalamba.GUI.hidePaytable();",
                     *JS_INCREASE_BET_MULTIPLIER = "HostraIncreaseBetMultiplier();",
                     *JS_RESET_BET_MULTIPLIER = "HostraResetBetMultiplier();",
                     *JS_DECREASE_BET_MULTIPLIER = "HostraDecreaseBetMultiplier();",
                     *JS_LAST_BET_MULTIPLIER = "HostraLastBetMultiplier();",
                     *JS_GET_BASE_COINS = "HostraGetBaseBetInCoins();", *JS_GET_BETS = "HostraGetBets();",
                     *JS_GET_BONUS_SPINS = "HostraGetBonusSpins();";

std::string In(const std::map<std::string, std::string>& fields, const char* name) {
  const auto found = fields.find(name);
  return found == fields.end() ? std::string() : found->second;
}

std::optional<int64_t> Number(const std::string& text) {
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace

WebSlotPage::WebSlotPage(engine::WebView& page, portal::BetPanelController& panel, std::string token)
    : m_page(page), m_panel(panel), m_token(std::move(token)) {
  page.OnMessage(this, [this](const engine::WebView::Message& message) { Hear(message); });
  panel.OnSpinAction.Add(this, [this] { Spin(); });
  panel.OnFreeSpinAction.Add(this, [this] { Run(JS_SPIN); });
  panel.OnAutoAction.Add(this, [this](bool byItself) {
    if (!byItself || IsLeapSeen()) m_byItself.Switch(byItself);
  });
  panel.OnBetChangedAction.Add(this, [this](bool up, int from) { ChangeBet(up, from); });
  panel.OnInfoAction.Add(this, [this] {
    m_isPaytableShown = !m_isPaytableShown;
    Run(m_isPaytableShown ? JS_SHOW_PLAYTABLE : JS_HIDE_PLAYTABLE);
  });
}

void WebSlotPage::Hear(const engine::WebView::Message& message) {
  const auto& [name, told] = message;
  if (name == "gameSpinStart") return StartSpin(told);
  if (name == "gameSpinEnd") return EndSpin(told);
  if (name == "bonusSpins") return CountFreeSpins(told);
  if (name == "gameUiState") return m_panel.SetActionsEnabled(In(told, "isActive") == "true");
  if (name == "betChange")
    if (const auto bet = Number(In(told, "betAmount"))) ReadBets(*bet);
  if (name != "loadEnd") return;
  m_panel.SetActionsEnabled(true);
  AskFreeSpins(SecondsAfterLoad);
}

// The page names the bet only of spins that were not begun here.
void WebSlotPage::StartSpin(const Fields& told) {
  const auto bet = Number(In(told, "betAmount"));
  if (bet && *bet > 0 && !m_panel.Model()->free) Pay(*bet);
  Get<telemetry::SlotsActionTriggerer>().SpinStart();
}

void WebSlotPage::EndSpin(const Fields& told) {
  if (const auto chips = Number(In(told, "balance"))) {
    SetChips(*chips);
  } else {
    qWarning("[WebSlot] A spin ends without a balance");
    m_byItself.Switch(false);  // the page may have refused it
    Get<portal::Purse>().Read();
  }
  m_nextRound = In(told, "nextRoundType");
  if (m_nextRound != BaseGame) return Run(JS_GET_BONUS_SPINS);
  SetFree(false);
  if (const auto won = Number(In(told, "totalWinAmount"))) m_panel.SetWinAmount(*won);
  Redraw();
  m_byItself.Next(m_panel.CurrentBet(), [] {});  // which the page plays, if there are chips for it
}

void WebSlotPage::CountFreeSpins(const Fields& told) {
  const auto free = Number(In(told, "freeSpinsLeft")), bonus = Number(In(told, "bonusSpinsLeft"));
  if (!free || !bonus) return;
  const bool areBoth = *free >= 1 && *bonus >= 1;
  const int64_t left = !areBoth ? *free + *bonus : m_nextRound == FreeSpins ? *free : *bonus;
  auto& model = *m_panel.Model();
  SetFree(left > 0);
  model.freeTries = int(std::max<int64_t>(0, left));
  model.freeBetAmount = m_panel.CurrentBet();
  Redraw();
}

void WebSlotPage::SetFree(bool isFree) {
  m_panel.Model()->free = isFree;
  Get<telemetry::SlotsActionTriggerer>().SetFreeSpins(isFree);
}

engine::Routine WebSlotPage::AskFreeSpins(double later) {
  co_await engine::Seconds(later);
  Run(JS_GET_BONUS_SPINS);
}

void WebSlotPage::ReadBets(int64_t bet) {
  Run(JS_GET_BASE_COINS, {this, [this](const engine::Result<std::string>& said) {
                            if (!said || said.Data.empty()) return;
                            if (const auto base = NumberFrom(JS_GET_BASE_COINS, said.Data)) m_panel.SetBaseBet(*base);
                          }});
  Run(JS_GET_BETS, {this, [this, bet](const engine::Result<std::string>& said) {
                      if (said) TakeBets(said.Data, bet);
                    }});
}

// [1,2,5]: multiples of the base bet.
void WebSlotPage::TakeBets(const std::string& multipliers, int64_t bet) {
  if (multipliers.size() < 3 || multipliers.front() != '[' || multipliers.back() != ']') return;
  std::vector<int64_t> bets;
  for (size_t start = 1; start < multipliers.size();) {
    const size_t end = std::min(multipliers.find(',', start), multipliers.size() - 1);
    const auto times = NumberFrom(JS_GET_BETS, multipliers.substr(start, end - start));
    bets.push_back(times.value_or(0) * m_panel.BaseBet());
    start = end + 1;
  }
  m_panel.Model()->bets = std::move(bets);
  m_panel.Model()->currentBet = 0;
  m_panel.SetCurrentBet(bet);
  Redraw();
  if (!std::exchange(m_isLeaping, false)) return;
  m_panel.ShowLeap();
  m_leapSeenAt = engine::Loop::Current().PlayTime() + SecondsToSeeLeap;
  Get<tables::GenericAudioManager>().Play("stake-leap");
}

void WebSlotPage::Spin() {
  if (!IsLeapSeen()) return;
  m_afterShop.Do(m_panel.CurrentBet(), [this] { RunSpin(); });
}

// The other company may have paid or taken chips that nobody has told here.
engine::Routine WebSlotPage::RunSpin() {
  if (std::exchange(m_isSpinning, true)) co_return;
  const auto told = co_await Get<Platform>().Ask(GetUserBalance{m_token});
  m_isSpinning = false;
  if (!told) co_return shell::Toast("SLOTS_STEP_LOST"_text, false);
  SetChips(int64_t(told.Data.balance));
  const int64_t stake = m_panel.CurrentBet();
  if (Get<profile::UserSessionData>().Chips < stake) co_return Spin();  // by way of the shop
  Run(JS_SPIN, {this, [this, stake](const engine::Result<std::string>& said) {
                  if (!said) return;  // the page plays nothing now
                  Pay(stake);
                  EnableLater();
                }});
}

engine::Routine WebSlotPage::EnableLater() {
  m_panel.SetActionsEnabled(false);
  co_await engine::Seconds(SecondsAfterSpin);
  m_panel.SetActionsEnabled(true);
}

void WebSlotPage::TellAuto() {
  const bool isOn = m_byItself.IsOn();
  Run(isOn ? JS_START_AUTO_PLAY : JS_STOP_AUTO_PLAY,
      {this, [this, isOn](const engine::Result<std::string>& said) {
         if (!said && isOn) return m_byItself.Switch(false);  // the page plays nothing now
         if (m_panel.Model()->auto_ == isOn) return;
         Get<telemetry::SlotsActionTriggerer>().AutoSpinToggle();
         m_panel.Model()->auto_ = isOn;
         Redraw();
       }});
}

// Who wanted less stakes the most after a leap: they have to see it first.
bool WebSlotPage::IsLeapSeen() const { return engine::Loop::Current().PlayTime() >= m_leapSeenAt; }

// The page tells the new bet.
void WebSlotPage::ChangeBet(bool up, int from) {
  const int count = int(m_panel.Model()->bets.size());
  const bool isLast = from + 1 >= count;
  m_isLeaping = count > 1 && (up ? isLast : from <= 0);
  if (m_isLeaping) m_leapSeenAt = engine::Loop::Current().PlayTime() + MostSecondsUntilTold;
  if (up)
    Run(isLast ? JS_RESET_BET_MULTIPLIER : JS_INCREASE_BET_MULTIPLIER);
  else
    Run(from <= 0 ? JS_LAST_BET_MULTIPLIER : JS_DECREASE_BET_MULTIPLIER);
}

void WebSlotPage::Pay(int64_t stake) {
  m_stake = stake;
  Get<portal::Purse>().Spend(stake);
  Learn(stake);
}

void WebSlotPage::SetChips(int64_t chips) {
  const int64_t more = chips - Get<profile::UserSessionData>().Chips;
  if (more) Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = chips});
  if (m_stake > 0 && more >= GreatWin * m_stake) AskForRating(this, [this] { m_byItself.Switch(false); });
}

// Chips staked are experience, here as at every machine.
void WebSlotPage::Learn(int64_t stake) {
  auto& user = Get<login::KlavionService>().AccountResponse;
  if (!user) return;
  SpinSlot::Answer told;
  told.CurrentXP = user->CurrentXP + double(stake);
  Get<Account>().Take(told);
  if (user->NextXP > 0 && user->CurrentXP >= user->NextXP) AskLevel();
}

engine::Routine WebSlotPage::AskLevel() {
  if (std::exchange(m_isAskingLevel, true)) co_return;
  co_await engine::Seconds(SecondsBeforeLevel);
  const auto told = co_await Get<Platform>().Ask(GetUserLevelInformation{});
  const auto& user = Get<login::KlavionService>().AccountResponse;
  if (!told || told.Data.NewLevelName.empty() || !user || told.Data.NewLevelName == user->CurrentLevelName) {
    m_isAskingLevel = false;
    co_return;
  }
  SpinSlot::Answer level;
  level.CurrentXP = told.Data.CurrentXP;
  level.IsNewLevelReached = true;
  level.NewLevelName = told.Data.NewLevelName;
  level.NewLevelNextLevelRequiredXP = told.Data.NewLevelNextLevelRequiredXP;
  level.NewLevelReachedBonusAmount = told.Data.NewLevelReachedBonusAmount;
  level.NewLevelGiftCoinsAmount = told.Data.NewLevelGiftCoinsAmount;
  level.NewLevelMaxBet = told.Data.NewLevelMaxBet;
  level.NewLevelTimerBonusAmount = told.Data.NewLevelTimerBonusAmount;
  level.NextLevelUpBonusAmount = int64_t(told.Data.NextLevelUpBonusAmount);
  const auto seen = Get<shell::News>().Show<SlotsLevelUpController>(this, SlotsLevelUp::Of(level));
  const auto isShown = [&] {
    return seen.IsDone() || Get<core::INavigationService>().SceneExists("SlotsLevelUpScene");
  };
  co_await engine::Until(isShown);
  Get<Account>().Take(level);  // its machine comes when that has been read
  m_isAskingLevel = false;
}

void WebSlotPage::Run(const char* script, engine::Reply<std::string> said) {
  m_page.Run(script, {this, [script, said](const engine::Result<std::string>& result) {
                        if (!result) qWarning("[WebSlot] The page refuses %s", script);
                        said(result);
                      }});
}

std::optional<int64_t> WebSlotPage::NumberFrom(const char* script, const std::string& text) const {
  const auto number = Number(text);
  if (!number) {
    qWarning("[WebSlot] %s says '%s'", script, text.c_str());
    Get<telemetry::TrackingService>().TrackEvent(
        telemetry::TrackingEvents::kalamba_parse_error,
        {{"function", std::string(script).substr(0, std::string_view(script).find('('))}, {"value", text}});
  }
  return number;
}

void WebSlotPage::Redraw() { m_panel.SetModel(m_panel.Model()); }

}  // namespace slots
