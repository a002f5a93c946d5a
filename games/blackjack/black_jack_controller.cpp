#include "blackjack/black_jack_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/scene_utils.h"
#include "core/storage/player_pref_service.h"
#include "diagnostics/tools/game_console.h"
#include "engine/ask.h"
#include "engine/device.h"
#include "engine/doors/analytics.h"
#include "net/session_service.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/popup/question.h"
#include "shell/sound/music.h"
#include "shell/texts/text_table.h"
#include "tables/frame/table_sounds.h"
#include "tables/pieces/card_faces.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace blackjack {
namespace {

using engine::Seconds;
using tables::Look;
using shell::operator""_text;

constexpr float ShareOfChips = 0.03f;  // that the first stake is
constexpr int MostFailures = 5;        // in a visit
// After an answer, until the player can go on.
constexpr double ActionsAfter = 1.5, InsuranceAfter = 3, NextHandAfter = 3.75;

constexpr double SecondsToPlayOut = 2;  // a lost line holds nobody

constexpr const char* UnseenKey = "BlackjackUnseen";  // a hand whose end the player hasn't seen yet

constexpr const char* Actions[] = {"START", "HIT", "STAND", "DOUBLE", "SPLIT", "SURRENDER"};

// Where the cards lie, around the middle of each hand.
constexpr double DealersY = 326, MyY = 676, DealersWidth = 142, MyWidth = 186;
constexpr tables::Place ShoeHere{.X = 1590, .Y = 304, .Width = 120}, UsedHere{.X = 330, .Y = 300, .Width = 120};
constexpr int Used = -1;  // their pile

struct HandLook {
  double x = 0, y = 0, cardWidth = 0, span = 0;
  double edge = 0;  // of the last open card, from the hand's middle
  std::string total;
  int64_t bet = 0;
  std::string result, hue;
  int64_t prize = 0;
  bool isLit = false, isWaiting = false;
  bool isMine = false;  // its chips come back to me
  bool isPush = false;
  FIELDS(x, y, cardWidth, span, edge, total, bet, result, hue, prize, isLit, isWaiting, isMine, isPush)
};

// Hands side by side, smaller the more there are.
struct Layout {
  double X = 960, Y = MyY, Width = MyWidth, Step = 0;

  static Layout Dealer() { return {.Y = DealersY, .Width = DealersWidth, .Step = DealersWidth + 12}; }
  static Layout Mine(size_t hand, size_t hands, size_t cards) {
    const double apart = hands <= 2 ? 560 : hands == 3 ? 470 : 1424 / double(hands);
    const double width = MyWidth * std::max(0.6, 1 - 0.1 * double(hands - 1));
    return {.X = 960 + (double(hand) - double(hands - 1) / 2) * apart,
            .Width = width,
            .Step = width * (cards > 4 ? 0.3 : 0.42)};
  }
  double Span(size_t cards) const { return Width + Step * double(std::max(cards, size_t(1)) - 1); }
  tables::Place At(int index, int of) const {
    return {.X = X - Span(size_t(of)) / 2 + Width / 2 + Step * index,
            .Y = Y - (Y == MyY ? 7 * index : 0),
            .Width = Width,
            .Level = index};
  }
};

std::string HueOf(const State& state, size_t hand) {
  const std::string result = state.ResultOf(hand);
  if (result.empty()) return {};
  if (!state.IsPush(hand) && (result == "win" || result == "blackjack")) return "gold";
  return result == "lose" || result == "busted" ? "red" : "blue";
}

// For statistics: { "Name": "value", … }
std::string Summary(const GameSnapshot& now) {
  const auto& table = now.table();
  const auto textOf = [](bool is) { return is ? "True" : "False"; };
  std::string actions;
  for (const auto& action : now.actions()) actions += (actions.empty() ? "" : ", ") + action.id();
  const engine::TextPairs pairs = {{"ActiveHandId", table.active_hand_id()},
                                   {"Paid", textOf(table.paid())},
                                   {"PlayerId", table.player_id()},
                                   {"PlayerHands", std::to_string(table.player_hands_size())},
                                   {"ShoeSize", std::to_string(table.shoe_size())},
                                   {"State_Id", table.state().id()},
                                   {"State_Final", textOf(table.state().final())},
                                   {"State_Choice", textOf(table.state().choice())},
                                   {"Actions", actions}};
  std::string line;
  for (const auto& [name, value] : pairs) line += (line.empty() ? "" : ", ") + ("\"" + name + "\": \"" + value + "\"");
  return "{ " + line + " }";
}

const char* SoundOf(const std::string& action) {
  const bool takesChips = action == "START" || action == "DOUBLE" || action == "SPLIT" || action == "PAY_INSURANCE";
  return takesChips ? "chips" : "click";
}

void PlaySound(const std::string& sound, double volume = 0) {
  engine::App::Current().Get<tables::GenericAudioManager>().Play(sound, false, volume);
}

}  // namespace

void BlackJackController::Begin() {
  for (const std::string action : Actions) On("BTN_" + action, [this, action] { Press(action); });
  On("BTN_Insure", [this] { Press("PAY_INSURANCE"); });
  On("BTN_NotInsure", [this] { Press("REJECT_INSURANCE"); });
  On("BTN_Less", [this] { ChangeStake(-1); });
  On("BTN_More", [this] { ChangeStake(+1); });
  Get<core::UiBus>().On<portal::OnBalanceUpdated>(this, [this](const auto&) { SeeChips(); });
  auto& console = Get<diagnostics::GameConsole>();
  console.RemoveCommand("blackjack");  // of a table that is still closing
  console.AddCommand(this, {.Command = "blackjack",
                            .HelpText = "Tells how the portal sees the newest hand",
                            .ExecuteCommand = [this](const auto&) {
                              TellStates();
                              return diagnostics::GameConsoleErrors::Ok;
                            }});
  Report("blackjack_started");
  Report("blackjack_init", {{"user_id", Get<net::SessionService>().UserId()}});
  AtEnd([this] { Report("blackjack_exited"); });
  engine::App::Current().AtQuit(this, [this] {
    Report("blackjack_quit", {{"user_id", Get<net::SessionService>().UserId()},
                              {"session_duration", std::to_string(engine::Loop::Current().RealTime())}});
  });
  Load();
}

engine::Routine BlackJackController::Load() {
  ShowLoaded(0.2);
  Report("blackjack_get_settings", {{"user_id", Get<net::SessionService>().UserId()}});
  const auto rules = co_await engine::Ask(m_play, &Play::Ask);
  if (!rules || rules.Data.available_bets().empty())
    co_return CloseGame("ERROR_LOAD_BUNDLE"_text, "POPUP_ERROR_TITLE"_text);
  ShowLoaded(0.7);
  co_await ReadChips();  // a hand that was left behind may have been paid meanwhile

  m_bets.assign(rules.Data.available_bets().begin(), rules.Data.available_bets().end());
  const float wanted = float(Get<profile::UserSessionData>().Chips) * ShareOfChips;
  const auto tooHigh = std::ranges::find_if(m_bets, [wanted](int64_t bet) { return float(bet) >= wanted; });
  m_stake = FirstStake(m_bets, m_bets[size_t(std::max(0, int(tooHigh - m_bets.begin()) - 1))]);
  TellReady(portal::GameIds::Blackjack);
  Get<shell::Music>().Play(this, "music-lounge");
  if (m_play.IsInHand()) {
    m_stake = m_play.Costs("DOUBLE", m_stake);  // as much as the hand's own
    m_quiet.emplace();
    m_round = Reveal();
    co_return;
  }
  TellMissed(m_play.Earlier());
  m_isBusy = false;
  SeeChips();
  m_actions = {QStringLiteral("START")};
  Show();
}

const char* BlackJackController::ReasonToStay() const {
  return m_isAsking || m_play.IsInHand() ? "BLACKJACK_LEAVE"_text : nullptr;
}

void BlackJackController::ChangeStake(int by) {
  if (m_isBusy || m_play.IsInHand() || m_bets.empty()) return;
  Set(m_stake, qlonglong(NextStake(m_bets, m_stake, by, Get<profile::UserSessionData>().Chips)));
  SeeChips();
}

void BlackJackController::SeeChips() {
  const int64_t chips = Get<profile::UserSessionData>().Chips;
  Set(m_isTooDear, m_stake > chips);
  Set(m_hasOtherStake, HasOtherStake(m_bets, m_stake, chips));
}

void BlackJackController::Press(const std::string& action) {
  if (m_isBusy || !HasLanded() || !m_play.MayDo(action)) return;
  const std::string event = action == "PAY_INSURANCE"      ? "insurance_True"
                            : action == "REJECT_INSURANCE" ? "insurance_False"
                                                           : QString::fromStdString(action).toLower().toStdString();
  Report("blackjack_" + event, AboutMatch());
  const int64_t cost = m_play.Costs(action, m_stake);
  Afford(cost, [this, action, cost] {
    if (!m_isBusy && m_play.MayDo(action)) m_round = Round(action, cost);
  });
}

// As the portal would do it later. Whoever goes has been told, and hears how it ends.
engine::Routine BlackJackController::PlayOut(engine::Reply<engine::Nothing> done) {
  const auto now = [] { return engine::Loop::Current().RealTime(); };
  const double latest = now() + SecondsToPlayOut;
  const auto isAnswered = [&] { return !m_isAsking || now() >= latest; };
  co_await engine::When(isAnswered);
  while (m_play.IsInHand() && now() < latest) {
    const std::string action = m_play.MoveForAbsent();
    if (!m_play.MayDo(action)) break;
    m_round = Round(action, 0);
    co_await engine::When(isAnswered);
  }
  TellMissed(m_play.Now());
  done.Succeed({});
}

void BlackJackController::TellMissed(const GameSnapshot& hand) {
  auto& preferences = Get<core::PlayerPrefService>();
  if (!hand.table().state().final() || preferences.GetString(UnseenKey) != hand.table().match_id()) return;
  preferences.SetString(UnseenKey, {});
  State missed;
  missed.Take(hand);
  if (const int64_t chips = missed.Pays())
    shell::Toast(chips > missed.Staked() ? "BLACKJACK_MISSED_WIN"_text : "BLACKJACK_MISSED_BACK"_text, true, chips);
  else
    shell::Toast("BLACKJACK_MISSED_LOSS"_text, false);
}

// From the touch until the player can go on.
engine::Routine BlackJackController::Round(std::string action, int64_t cost) {
  m_isBusy = m_isAsking = true;
  if (!m_quiet) m_quiet.emplace();
  m_isInsuring = false;
  m_actions.clear();
  if (action == "START") {
    KeepStake(cost);
    ClearTable();
  }
  Q_EMIT changed();
  PlaySound(SoundOf(action));
  if (cost > 0)
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource("game.blackjack.bet",
                                                                       telemetry::TriggerType::User);
  Spend(cost);
  Owe(cost);
  const std::string before = m_play.Now().table().match_id();
  const auto told = co_await engine::Ask(m_play, &Play::Do, action, cost);
  if (told)
    Owe(told.Data);
  else
    co_await Recover(Play::IsTooDear(told));
  if (const auto& match = m_play.Now().table().match_id(); match != before)  // else none was dealt
    Get<core::PlayerPrefService>().SetString(UnseenKey, match);
  Set(m_isAsking, false);
  if (!IsLeaving()) co_await Reveal();
}

// Says that it went wrong, and finds out how things stand.
engine::Routine BlackJackController::Recover(bool isTooDear) {
  auto about = AboutMatch();
  about.insert(about.begin(), {"error_code", isTooDear ? "ERROR_CODE_ECONOMY" : "ERROR_CODE_OTHER"});
  Report("blackjack_error", about);
  PlaySound("error");
  if (isTooDear) {
    co_await ReadChips();
    const shell::QuestionModel model{.title = "OUT_OF_CHIPS_TITLE"_text,
                                     .description = "ERROR_CODE_ECONOMY"_text,
                                     .decline = "CANCEL"_text,
                                     .success = "OUT_OF_CHIPS_BUY"_text};
    auto question = shell::Question(this, model);
    if ((co_await question).Data == shell::PopupAnswer::Success)
      Get<core::INavigationService>().LoadScene(core::SceneUtils::PaymentsScene);
    co_return;
  }
  while (m_play.IsInDoubt()) {
    const shell::QuestionModel news{
        .title = "POPUP_ERROR_TITLE"_text, .description = "ERROR_CODE_OTHER"_text, .success = "CONTINUE"_text};
    auto telling = shell::Question(this, news);
    co_await telling;
    if (++m_failures > MostFailures) co_return GoToLobby();
    Report("blackjack_snapshot", AboutMatch());
    const auto told = co_await engine::Ask(m_play, &Play::Look);
    if (told) Owe(told.Data);
    if (!told && !m_play.Now().has_table()) co_return GoToLobby();
  }
  co_await ReadChips();
}

engine::Routine BlackJackController::TellStates() {
  if (!m_play.Now().has_table()) co_return qInfo("blackjack: no hand has been dealt yet");
  const auto told = co_await engine::Ask(m_play, &Play::AskStates);
  if (told) qInfo("blackjack: %s", told.Data.ShortDebugString().c_str());
}

// What is read holds all that was paid until now.
engine::Routine BlackJackController::ReadChips() { co_await engine::Ask(&portal::Purse::Read); }

// Shows step by step what the portal has told.
engine::Routine BlackJackController::Reveal() {
  const auto moment = [] { return engine::Loop::Current().PlayTime(); };
  const double came = moment();
  bool isNew = m_state.Take(m_play.Now());
  auto about = AboutMatch();
  about.emplace_back("data", Summary(m_play.Now()));
  Report("blackjack_snapshot", about);
  if (const auto match = QString::fromStdString(m_state.Told().match_id()); match != m_match)
    m_lastMatch = std::exchange(m_match, match);

  const bool hasNews = m_state.Next().has_value();
  // The cards of a new hand wait until those before are gone; if it wasn't dealt, those don't come back.
  if (isNew ? !hasNews : hasNews || m_play.IsInHand()) Show();
  while (const auto step = m_state.Next()) {
    co_await Seconds(step->After);
    if (std::exchange(isNew, false))
      m_cards.Show({}, State::Shoe, true, [](const auto&) { return Look{.At = ShoeHere}; });
    m_state.See(*step);
    Hear(*step);
    Show();
  }
  PayOut();
  const double after = m_play.OffersInsurance() ? InsuranceAfter : m_play.IsInHand() ? ActionsAfter : NextHandAfter;
  if (hasNews || m_play.IsInHand()) co_await Seconds(std::max(0.0, came + after - moment()));
  m_isBusy = false;
  SetInRound(m_play.IsInHand());  // which the portal ends by itself if the player stays away
  if (!m_play.IsInHand()) m_quiet.reset();
  SeeChips();
  m_isInsuring = m_play.OffersInsurance();
  m_insurance = m_play.Costs("PAY_INSURANCE", m_stake);
  m_more = m_play.Costs("DOUBLE", m_stake);
  for (const char* action : Actions)
    if (m_play.MayDo(action)) m_actions.append(QString::fromLatin1(action));
  m_advice = QString::fromStdString(m_play.MoveForAbsent());
  PlaySound(m_isInsuring ? "chime" : "click", 0.4);
  Q_EMIT changed();
}

void BlackJackController::Hear(const State::Step& step) {
  switch (step.What) {
    case State::Is::Card:
    case State::Is::DealersCard:
    case State::Is::Turn:
      return PlaySound("card-turn");
    case State::Is::Result: {
      const std::string hue = HueOf(m_state, step.Hand);
      if (m_state.ResultOf(step.Hand) != "blackjack" || m_state.IsPush(step.Hand))
        return PlaySound(hue == "gold" ? "jingle-win" : hue == "red" ? "jingle-lose" : "notice");
      m_hasBlackjack = true;
      Get<shell::Music>().Jingle("jingle-big");
      return;
    }
    case State::Is::Sum:
      Get<core::PlayerPrefService>().SetString(UnseenKey, {});
      m_sum = m_state.Pays();
      PayOut();
      if (m_sum == 0) return;
      PlaySound("chip-shower", m_sum > m_state.Staked() ? 1 : 0.3);
      return Report("blackjack_win", {{"user_id", Get<net::SessionService>().UserId()},
                                      {"bet_amount", std::to_string(m_stake)},
                                      {"win_amount", std::to_string(m_sum)}});
    default:
      return;
  }
}

// What lies there goes to the used cards.
void BlackJackController::ClearTable() {
  std::vector<tables::Spot> spots;
  for (auto spot : m_state.Spots()) {
    spot.Pile = Used;
    spots.push_back(spot);
  }
  m_cards.Show(spots, State::Shoe, false, [](const tables::Spot& spot) {
    return Look{.At = spot.Pile == Used ? UsedHere : ShoeHere, .IsGone = true};
  });
  m_hands.clear();
  m_dealer.clear();
  m_mood.clear();
  m_sum = m_insured = 0;
  m_hasBlackjack = false;
}

void BlackJackController::ShowCards() {
  const auto& told = m_state.Told();
  const size_t hands = size_t(told.player_hands_size());
  const bool areSeveral = hands > 1;
  m_cards.Show(m_state.Spots(), State::Shoe, false, [&](const tables::Spot& spot) -> Look {
    if (spot.Pile == State::Shoe) return {.At = ShoeHere, .IsGone = true};
    const std::string picture =
        spot.Face ? tables::FrenchPicture(tables::CardOf(spot.Face), {"spade", "heart", "diamond", "club"}) : "";
    if (spot.Pile == State::Dealer) {
      auto place = Layout::Dealer().At(spot.Index, spot.Of);
      if (m_state.IsPeeking() && spot.Index == 1) {  // it turns a little around its lower left corner
        place.Angle = -9;
        place.X -= 10;
        place.Y -= 14;
      }
      return {.Picture = picture, .At = place};
    }
    const size_t hand = size_t(spot.Pile - State::Mine);
    const bool hasLost = HueOf(m_state, hand) == "red";
    return {.Picture = picture,
            .At = Layout::Mine(hand, hands, m_state.CardsOf(hand)).At(spot.Index, spot.Of),
            .IsLit = areSeveral && !m_state.IsOver() && m_state.IsInPlay(hand),
            .IsDimmed = hasLost || !m_state.IsInPlay(hand)};
  });
}

void BlackJackController::Show() {
  ShowCards();
  const auto& told = m_state.Told();
  const size_t hands = size_t(told.player_hands_size());
  std::vector<HandLook> looks;
  for (size_t i = 0; i < hands; ++i) {
    const size_t cards = m_state.CardsOf(i);
    const auto layout = Layout::Mine(i, hands, cards);
    const auto& hand = told.player_hands(int(i));
    const std::string result = m_state.ResultOf(i), hue = HueOf(m_state, i);
    looks.push_back({.x = layout.X,
                     .y = layout.Y,
                     .cardWidth = layout.Width,
                     .span = layout.Span(cards),
                     .edge = layout.Span(cards) / 2,
                     .total = m_state.TotalOf(i),
                     .bet = int64_t(hand.bet()),
                     .result = result,
                     .hue = hue,
                     .prize = result.empty() ? 0 : int64_t(hand.payoff()),
                     .isLit = hands > 1 && !m_state.IsOver() && m_state.IsInPlay(i),
                     .isWaiting = !m_state.IsInPlay(i),
                     .isMine = hue != "red",
                     .isPush = m_state.IsPush(i)});
  }
  m_hands = shell::ForQml(looks);
  const auto layout = Layout::Dealer();
  const size_t cards = m_state.DealersCards();
  const bool isHidden = cards == 2 && m_state.Spots()[1].Face == 0;
  m_dealer = shell::ForQml(HandLook{.x = layout.X,
                                    .y = layout.Y,
                                    .cardWidth = layout.Width,
                                    .span = layout.Span(cards),
                                    .edge = layout.Span(cards) / 2 - (isHidden ? layout.Step : 0),
                                    .total = m_state.DealersTotal()});
  m_insured = 0;
  for (const auto& hand : told.player_hands()) m_insured += m_state.HasSum() ? 0 : qlonglong(hand.insurance());
  if (m_state.HasSum()) {
    const int64_t won = m_state.Pays() - m_state.Staked();
    m_mood = won > 0 ? QStringLiteral("-glad") : won < 0 ? QStringLiteral("-sorry") : QString();
  }
  Q_EMIT changed();
}

void BlackJackController::Report(const std::string& event, engine::TextPairs more) const {
  auto& device = Get<engine::Device>();
  more.insert(more.begin(), {{"device_id", device.Id()}, {"platform", device.Facts().Platform}});
  Get<engine::EngineAnalytics>().CustomEvent(event, more);
}

engine::TextPairs BlackJackController::AboutMatch() const {
  return {{"match_id", m_play.Now().table().match_id()}, {"bet_amount", std::to_string(m_stake)}};
}

}  // namespace blackjack
