#include "poker/poker_controller.h"

#include <algorithm>
#include <cmath>

#include "core/storage/player_pref_service.h"
#include "engine/ask.h"
#include "engine/key_fence.h"
#include "poker/strength.h"
#include "poker/told.h"
#include "shell/neighbours.h"
#include "shell/popup/question.h"
#include "shell/texts/mobile_localization.h"
#include "tables/frame/table_sounds.h"
#include "tables/lobby/shared_data.h"
#include "tables/pieces/card_faces.h"
#include "tables/pieces/seat_places.h"
#include "tables/popups/out_of_chips_popup_controller.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace poker {

using shell::MobileLocalization;
using shell::operator""_text;
using tables::CardOf, tables::Look, tables::NumberOf, tables::Place, tables::Spot;

namespace {

constexpr double SecondsOfResult = 5, SecondsOfPayment = 1, SecondsBetweenBlinds = 0.5;
constexpr double SecondsToAim = 0.4, SecondsToReadPrice = 1;
constexpr double SecondsOfPatience = 12;  // a new hand begins earlier, if it can
constexpr size_t MostCards = 15;          // two for each seat, five for all
constexpr const char* SitsOutKey = "POKER_SITS_OUT";

const char* NameOfRank(int rank) {
  static constexpr const char* names[] = {"MINI_POKER_HIGH_CARD"_text,      "MINI_POKER_ROYAL_FLUSH"_text,
                                          "MINI_POKER_STRAIGHT_FLUSH"_text, "MINI_POKER_FOUR_OF_A_KIND"_text,
                                          "MINI_POKER_FULL_HOUSE"_text,     "MINI_POKER_FLUSH"_text,
                                          "MINI_POKER_STRAIGHT"_text,       "MINI_POKER_THREE_OF_A_KIND"_text,
                                          "MINI_POKER_TWO_PAIR"_text,       "MINI_POKER_PAIR"_text};
  return names[rank > 0 && rank < 10 ? rank : 0];
}

double Since(double moment) { return engine::Loop::Current().RealTime() - moment; }

void StopIt(std::optional<engine::Routine>& routine) {
  if (routine) std::exchange(routine, std::nullopt)->Stop();
}

}  // namespace

PokerController::PokerController(QObject* parent) : TableOf(parent) {
  m_game.Rested = [this] { PayRest(); };
}

void PokerController::Awake() {
  On("BTN_Fold", [this] { CheckOrFoldNow(); });
  On("BTN_Call", [this] {
    const bool hadOther = m_priceBefore > 0 && Since(m_priceCame) < SecondsToReadPrice;
    if (!HasJustCome() && !hadOther) CallNow();
  });
  On("BTN_Raise", [this] {
    if (!HasJustCome()) PressRaise();
  });
  On("BTN_Confirm", [this] { Raise(m_amount); });
  const auto offer = [this](int usual, const char* button, auto amount) {
    On(button, [this, amount, usual] { SetAmount(amount(Now()), usual); });
  };
  offer(0, "BTN_Half", [](const State& now) { return now.Pots() / 2; });
  offer(1, "BTN_Pot", [](const State& now) { return now.Pots(); });
  offer(2, "BTN_AllIn", [](const State& now) { return now.MostBet(); });
  On("BTN_Less", [this] { SetAmount(m_amount - Step()); });
  On("BTN_More", [this] { SetAmount(m_amount + Step()); });
  for (const char* way : {"BTN_CloseRaise", "BTN_NoRaise"}) On(way, [this] { Set(m_isRaising, false); });
  for (const bool shows : {true, false})
    On(shows ? "BTN_ShowHand" : "BTN_HideHand", [this, shows] {
      if (!HasJustCome()) Reveal(shows);
    });
  On("BTN_AheadFold", [this] { Choose(CheckOrFold); });
  On("BTN_AheadCall", [this] { Choose(CallThis); });
  On("BTN_AheadAny", [this] { Choose(CallAny); });
  On("BTN_ComeBack", [this] { SitOut(false); });
  OnToggle("TGL_SitOut", [this](bool sitsOut) { SitOut(sitsOut); });
  // Whoever comes back to their seat after a new start still wishes to rest.
  auto& preferences = Get<core::PlayerPrefService>();
  m_sitsOut = Get<tables::SharedData>().KeepsSeat && preferences.GetBool(SitsOutKey);
  preferences.SetBool(SitsOutKey, m_sitsOut);
  const auto open = [this](bool help, bool rules) {
    m_hasHelp = help;
    m_hasRules = rules;
    Q_EMIT changed();
  };
  On("BTN_Help", [this, open] { open(!m_hasHelp, false); });
  On("BTN_Rules", [this, open] { open(false, !m_hasRules); });
  for (const auto* close : {"BTN_Close", "BTN_CloseSide"}) On(close, [open] { open(false, false); });
}

// ---- What is shown

void PokerController::Shows() {
  Set(m_isStill, IsFresh() || m_game.IsLate());  // before the chips that it holds still
  if (IsFresh()) {
    m_ahead = Nothing;
    StopIt(m_blinding);
    // Nobody looks on at poker: whoever finds no seat has lost it on the way.
    if (IsWatching() && !m_isRemoved) TellRemoved("", "TABLE_SEAT_LOST"_text, "CONTINUE"_text);
    if (MayRest() && !m_isRemoved) Rest();
  }
  if (m_isRemoved || m_sitsOut || !Now().IsIdle())
    StopIt(m_doubting);
  else if (!m_doubting)
    m_doubting = DoubtInTime();
  if (const auto resting = Shown().Resting(); resting != std::exchange(m_resting, resting))
    Say(tables::Line{.key = resting.empty() ? "" : "POKER_RESTS", .Player = resting});
  ShowRoom();
  ShowActions();
  if (DoAhead()) return;  // which shows it all again
  ShowResult();
  ShowStrength();
  ShowChips();
  ShowCards();
}

const char* PokerController::FreeExit() const { return "POKER_EXIT_FREE"_text; }
const char* PokerController::PaidExit() const { return "POKER_EXIT_PAY"_text; }

void PokerController::ShowRoom() {
  const auto& meta = Get<tables::GroupService>().currentGroup.meta();
  const auto id = meta.find("room_id");
  const auto& rooms = rules::poker::Rooms();
  m_room = 0;
  for (size_t i = 0; i < rooms.size(); ++i)
    if (id != meta.end() && id->second == "poker:" + rooms[i].Preset) m_room = int(i);
  m_roomName = QString::fromStdString(rooms[size_t(m_room)].Name);
  m_bigBlind = Now().BigBlind;
}

void PokerController::ShowActions() {
  const State& now = Now();
  const auto may = [this](PlayerAction action) {
    return May([action](const State& state) { return state.May(action); });
  };
  m_mayCheck = may(PLAYER_ACTION_CHECK);
  m_mayCall = may(PLAYER_ACTION_CALL);
  m_isBet = may(PLAYER_ACTION_BET);
  m_mayRaise = May(&State::MayRaise);
  const bool isMyTurn = m_mayCheck || may(PLAYER_ACTION_FOLD), isAskedToShow = may(PLAYER_ACTION_SHOW_HAND);
  if (const auto price = now.Price(); price != m_price) {
    m_priceBefore = std::exchange(m_price, price);
    m_priceCame = engine::Loop::Current().RealTime();
  }
  m_isCallAllIn = now.Mine() && m_price >= now.Mine()->Cash;
  m_isRaiseAllIn = now.LeastBet() >= now.MostBet();
  if (!m_mayRaise) m_isRaising = false;
  const bool isDearer = m_price > m_aheadPrice && (m_ahead == CallThis || m_isCallAllIn);
  if (!now.IsPlaying() || (m_ahead != CheckOrFold && (m_price <= 0 || isDearer))) m_ahead = Nothing;

  const bool areDealt = Shown().Mine() && Shown().Mine()->Hand.size() == InHand;
  m_rests = now.DoIRest();
  const auto view = QString::fromLatin1(isMyTurn                                     ? "turn"
                                        : isAskedToShow                              ? "show"
                                        : now.DoIRest()                              ? "away"
                                        : areDealt && now.MayChooseAhead()           ? "ahead"
                                        : now.IsRunning && now.Mine() && !now.AmIn() ? "wait"
                                                                                     : "");
  if (std::exchange(m_view, view) != view) m_viewCame = engine::Loop::Current().RealTime();
  if (isAskedToShow && !m_hiding) m_hiding = HideInTime();
  if (!isAskedToShow) StopIt(m_hiding);
}

// A hand that is over stays to be looked at for a while.
void PokerController::ShowResult() {
  const auto& over = Shown().Over.Is;
  if (!over) {
    StopIt(m_clearing);
    m_seenPaid = 0;
    return;
  }
  if (!m_clearing) {
    m_clearing = ClearInTime();
    Announce(tables::Line{});  // that a move was made for me: the result has its place
    const auto nameOf = [this](const std::string& player) { return NameOf(player); };
    m_lastHand = RecordOf(*over, nameOf);
    if (const auto winners = TextOfWinners(over->Ended, Me(), nameOf); !winners.empty())
      Q_EMIT told(QString::fromStdString(winners));
  }
  const auto around = Shown().Around();
  for (; m_seenPaid < over->Paid.size(); ++m_seenPaid)
    for (size_t seat = 0; seat < around.size(); ++seat)
      if (Shown().Places.at(around[seat]).Player == over->Paid[m_seenPaid].Player)
        if (!m_isStill) Q_EMIT paid(over->Paid[m_seenPaid].Pot, int(seat));
}

// Every motion has been seen: the pots that still lie there go to their winners, and who wants to sits out.
void PokerController::PayRest() {
  State paid = Now();
  if (!paid.Over.Is) return;
  if (m_sitsOut) RestInTime();
  paid.Over.Is->PayRest();
  if (paid.Over.Is->Paid.size() > Shown().Over.Is->Paid.size()) m_game.Reset(std::move(paid));
}
engine::Routine PokerController::RestInTime() {
  co_await engine::Seconds(SecondsOfPayment);
  if (MayRest()) Rest();
}

engine::Routine PokerController::ClearInTime() {
  co_await engine::Seconds(SecondsOfResult);
  m_clearing.reset();
  State cleared = Now();
  if (!cleared.Over.Is) co_return;  // the next hand has begun
  cleared.Over.Is.reset();
  m_game.Reset(std::move(cleared));
}

engine::Routine PokerController::DoubtInTime() {
  engine::Result<engine::Nothing> ready;
  while (!ready) {  // they may all be waiting for me
    co_await engine::Seconds(SecondsOfPatience);
    ready = co_await engine::Ask(&tables::GroupService::Ready);
  }
  co_await engine::Seconds(1);
  State doubted = Now();
  doubted.Doubt();
  m_game.Reset(std::move(doubted));
}

void PokerController::ShowStrength() {
  const State& shown = Shown();
  const auto& over = shown.Over.Is;
  m_lit.clear();
  m_winningHand.clear();
  m_handName.clear();
  m_strength = 0;
  const auto& places = over ? over->Places : shown.Places;
  const auto& board = over ? over->Board : shown.Board;
  const auto me = std::ranges::find_if(places, [&](const auto& one) { return one.second.Player == Me(); });
  if (me != places.end() && me->second.Hand.size() == 2) {
    if (me->second.HasFolded) {
      m_handName = QStringLiteral("POK_HAND_FOLDED");
    } else {
      rules::Cards all = board;
      all.insert(all.end(), me->second.Hand.begin(), me->second.Hand.end());
      m_strength = int(std::nearbyint(100 * StrengthOf(me->second.Hand, board)));
      m_handName = QString::fromLatin1(NameOfRank(int(rules::poker::StrengthOf(rules::poker::Best(all)).Is)));
      m_lit = MakingOf(all);
    }
  }
  if (!over) return;
  m_lit.clear();
  for (const auto& prize : over->Ended.prizes()) {
    if (prize.hand_rank() == HAND_RANK_INVALID) continue;
    if (m_winningHand.isEmpty()) m_winningHand = QString::fromLatin1(NameOfRank(prize.hand_rank()));
    for (const auto& [_, cards] : prize.players())
      for (const auto& card : CardsIn(cards.cards(), OnBoard)) m_lit.push_back(card);
  }
}

void PokerController::ShowChips() {
  const State& shown = Shown();
  m_bets.clear();
  for (const int chair : shown.Around()) {
    const auto& seat = shown.Places.at(chair);
    m_bets.append(QVariantMap{{QStringLiteral("chips"), qlonglong(seat.Bet)},
                              {QStringLiteral("late"), seat.Last == PLAYER_ACTION_BIG_BLIND}});
  }
  m_pots.clear();
  if (!shown.Over.Is) {
    for (const int64_t pot : shown.Collected) m_pots.append(qlonglong(pot));
  } else {
    const auto& over = *shown.Over.Is;
    for (size_t pot = 0; pot < over.Pots.size(); ++pot) {
      const bool isGone = std::ranges::count(over.Paid, int(pot), &State::Result::Payment::Pot) > 0;
      m_pots.append(qlonglong(isGone ? 0 : over.Pots[pot]));
    }
  }
}

void PokerController::ShowCards() {
  const State& shown = Shown();
  std::vector<Spot> spots;
  const auto& places = shown.Over.Is ? shown.Over.Is->Places : shown.Places;
  const auto put = [&](int pile, const rules::Cards& cards) {
    for (size_t i = 0; i < cards.size(); ++i) spots.push_back({NumberOf(cards[i]), pile, int(i), int(cards.size())});
  };
  const auto around = shown.Around();
  for (size_t seat = 0; seat < around.size(); ++seat) {
    const auto place = places.find(around[seat]);
    if (place == places.end() || place->second.Player != shown.Places.at(around[seat]).Player) continue;  // has left
    const int pile = HandOfFirstSeat + int(seat);
    const State::Seat& held = place->second;
    put(pile, held.Hand);
    const int backs = held.Hand.empty() ? held.Backs.Is : 0;
    for (int card = 0; card < backs; ++card) spots.push_back(Spot{0, pile, card, 2});
  }
  put(Board, shown.Over.Is ? shown.Over.Is->Board : shown.Board);
  if (spots.size() < MostCards) spots.resize(MostCards, Spot{0, Deck});
  m_cards.Show(spots, Deck, m_isStill, [this](const Spot& spot) { return LookOf(spot); });
}

Look PokerController::LookOf(const Spot& spot) const {
  Look look;
  if (spot.Face) look.Picture = PictureOf(CardOf(spot.Face));
  look.Seconds = 0.3;
  look.IsLit = spot.Face && std::ranges::count(m_lit, CardOf(spot.Face)) > 0;
  look.IsDimmed = spot.Face && !m_winningHand.isEmpty() && !look.IsLit;
  if (spot.Pile == Deck) {
    look.At = {960, 250, 62};
    look.IsGone = true;
  } else if (spot.Pile == Board) {
    look.At = {648 + 156.0 * spot.Index, 506, 142, 0, spot.Index};
    look.Delay = spot.Index < 3 ? 0.25 * spot.Index : 0;
  } else if (spot.Pile == HandOfFirstSeat) {
    const auto& over = Shown().Over.Is;
    const auto& places = over ? over->Places : Shown().Places;
    const bool hasFolded =
        std::ranges::any_of(places, [&](const auto& one) { return one.second.Player == Me() && one.second.HasFolded; });
    look.At = {862 + 196.0 * spot.Index, 902, 200, spot.Index ? 5.0 : -5.0, 100 + spot.Index};
    if (hasFolded) look.At = {890 + 140.0 * spot.Index, 960, 150, spot.Index ? 8.0 : -8.0, 100 + spot.Index};
    look.IsDimmed |= hasFolded;
  } else {
    const Place hand = tables::SeatPlaces::HandOf(spot.Pile - HandOfFirstSeat, int(Shown().Around().size()));
    const bool isOnRight = hand.X > 1640;  // at the table's right end: there they lie left of the face
    if (spot.Face)
      look.At = {hand.X + (isOnRight ? -130 : 50) + 80.0 * spot.Index, hand.Y + 10, 104, 0, 50 + spot.Index};
    else
      look.At = {hand.X + (isOnRight ? -44 : 18) + 26.0 * spot.Index, hand.Y - 10, 66, spot.Index ? 4.0 : -4.0,
                 50 + spot.Index};
  }
  return look;
}

std::string PokerController::NameOf(const std::string& player) const {
  return FaceOf(player)[QStringLiteral("name")].toString().toStdString();
}

// ---- What the player does

// The buttons come by themselves: a press at that moment was meant for what lay there before.
bool PokerController::HasJustCome() const { return Since(m_viewCame) < SecondsToAim; }

// Nobody promises a price that they haven't read. Taking a promise back is never too early.
void PokerController::Choose(Ahead ahead) {
  if (m_ahead == ahead) return Set(m_ahead, int(Nothing));
  const double came = ahead == CheckOrFold ? m_viewCame : std::max(m_viewCame, m_priceCame);
  if (Since(came) < SecondsToReadPrice) return;
  m_aheadPrice = m_price;
  Set(m_ahead, int(ahead));
}

bool PokerController::DoAhead() {
  if (m_ahead == Nothing || m_view != QStringLiteral("turn")) return false;
  const bool calls = std::exchange(m_ahead, int(Nothing)) != CheckOrFold;
  if (calls && !(m_mayCall && Get<engine::KeyFences>().LetSee(*this))) return false;  // the turn is theirs
  calls ? CallNow() : CheckOrFoldNow();
  return true;
}

void PokerController::CheckOrFoldNow() {
  if (May([](const State& state) { return state.May(PLAYER_ACTION_CHECK); }))
    Wish<rpc::PokerMatch::Check>({});
  else if (May([](const State& state) { return state.May(PLAYER_ACTION_FOLD); }))
    Wish<rpc::PokerMatch::Fold>({});
}

void PokerController::CallNow() {
  if (May([](const State& state) { return state.May(PLAYER_ACTION_CALL); })) Wish<rpc::PokerMatch::Call>({});
}

// The first press opens the slider, unless there is nothing to choose.
void PokerController::PressRaise() {
  if (!m_mayRaise) return;
  if (m_isRaiseAllIn) return Raise(Now().MostBet());
  m_isRaising = true;
  SetAmount(Now().LeastBet());
}

void PokerController::Raise(int64_t total) {
  const bool isBet = May([](const State& state) { return state.May(PLAYER_ACTION_BET); });
  if (!isBet && !May([](const State& state) { return state.May(PLAYER_ACTION_RAISE); })) return;
  m_isRaising = false;
  if (isBet) {
    BetRequest request;
    request.set_amount(uint64_t(total));
    return Wish<rpc::PokerMatch::Bet>(request);
  }
  RaiseRequest request;
  request.set_increment(uint64_t(total - Now().Highest()));
  Wish<rpc::PokerMatch::Raise>(request);
}

void PokerController::slide(double part) {
  const int64_t least = Now().LeastBet(), most = Now().MostBet();
  SetAmount(least + int64_t(double(most - least) * std::clamp(part, 0.0, 1.0)));
}

// In steps of a quarter of the big blind, upwards.
void PokerController::SetAmount(int64_t total, int usual) {
  const int64_t step = Step();
  m_least = Now().LeastBet();
  m_most = Now().MostBet();
  m_amount = std::clamp<qlonglong>((total + step - 1) / step * step, m_least, std::max(m_least, m_most));
  m_part = m_most > m_least ? double(m_amount - m_least) / double(m_most - m_least) : 1;
  m_usual = usual;
  m_hand.clear();
  if (Shown().Mine())
    for (const auto& card : Shown().Mine()->Hand) m_hand.append(QString::fromStdString(PictureOf(card)));
  Q_EMIT changed();
}

void PokerController::Reveal(bool shows) {
  if (!May([](const State& state) { return state.May(PLAYER_ACTION_SHOW_HAND); })) return;
  if (shows)
    Wish<rpc::PokerMatch::ShowHand>({});
  else
    Wish<rpc::PokerMatch::HideHand>({});
}

engine::Routine PokerController::HideInTime() {
  co_await engine::RealSeconds(SecondsToShow);
  Reveal(false);
}

void PokerController::Track(const char* button) const {
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource("game.poker.bet", button,
                                                                       telemetry::TriggerType::User);
}

// ---- Coming and going

void PokerController::HearOfMatch(const tables::Any& event) {
  State::Pushed::Read(event, [this](const auto& told) {
    using Event = std::decay_t<decltype(told)>;
    if constexpr (std::is_same_v<Event, PlayerSeatedEvent>) StopIt(m_doubting);  // they are just coming in
    if constexpr (std::is_same_v<Event, MatchStartedEvent>) {
      m_blinding = HearBigBlind();
    } else if constexpr (std::is_same_v<Event, tables::group::ReadiedEvent>) {
      if (told.player_id() != Me()) return;
      if (told.ready()) return m_askingBack.Stop();
      m_askingBack = AskBack();
    } else if constexpr (requires { told.player().id(); }) {
      // Whoever has promised to call meant a usual bet.
      if constexpr (requires { told.chair_bet(); })
        if (told.player().all_in() && m_ahead != CheckOrFold) m_ahead = Nothing;
      if (told.player().id() != Me()) return;
      if constexpr (std::is_same_v<Event, PlayerInTurnChangedEvent>) Announce(tables::Line{});
      if constexpr (std::is_same_v<Event, PlayerKickedEvent>) TellRemoved(told.reason());
      if constexpr (std::is_same_v<Event, CallEvent>) Track("Call button");
      if constexpr (std::is_same_v<Event, BetEvent>) Track("Bet button");
      if constexpr (std::is_same_v<Event, RaiseEvent>) Track("Raise button");
      if constexpr (std::is_same_v<Event, PlayerBankRefilledEvent>)
        if (auto* toasts = Find<shell::IToasts>())
          toasts->ShowToast(MobileLocalization::Get("POK_CASH_CHARGE", int64_t(told.amount())), true);
    }
  });
}

engine::Routine PokerController::HearBigBlind() {
  co_await engine::Seconds(SecondsBetweenBlinds);
  Get<tables::GenericAudioManager>().Play("chips");
}

// The hand under way is played to its end.
void PokerController::SitOut(bool sitsOut) {
  Set(m_sitsOut, sitsOut);
  Get<core::PlayerPrefService>().SetBool(SitsOutKey, sitsOut);
  if (!sitsOut) Get<tables::GroupService>().Ready({});
  if (MayRest()) Rest();
}
// The portal tells it only if it is news: it may have let me rest while the line was lost.
void PokerController::Rest() {
  Get<tables::GroupService>().NotReady({this, [this](const engine::Result<engine::Nothing>& answer) {
                                          if (!answer || !m_sitsOut) return;
                                          m_sitsOut = false;
                                          tables::group::ReadiedEvent resting;
                                          resting.set_player_id(Me());
                                          tables::Any told;
                                          told.PackFrom(resting);
                                          m_game.Take(told);
                                        }});
}

// Whoever closes it finds a button at the table, too. A hand that they are still in is played to its end, and seen.
engine::Routine PokerController::AskBack() {
  if (Now().IsPlaying())
    co_await engine::When([this] { return !Now().IsPlaying() && !Shown().IsPlaying() && !Shown().Over.Is; });
  const shell::QuestionModel absent{
      .title = "POK_WAITING"_text, .description = "POK_ABSENT"_text, .success = "POK_COME_BACK"_text};
  const shell::QuestionModel sure{.description = "POK_PLAY_QUESTION"_text, .decline = "NO"_text, .success = "YES"_text};
  for (bool plays = false; !plays;) {
    auto telling = shell::Question(this, absent);
    if ((co_await telling).Data != shell::PopupAnswer::Success) co_return;
    auto question = shell::Question(this, sure);
    plays = (co_await question).Data == shell::PopupAnswer::Success;
  }
  SitOut(false);
}

// The seat is lost; that the table may close after it is of no interest.
void PokerController::TellRemoved(KickReason reason) {
  if (reason == KICK_REASON_NO_ENOUGH_ECONOMY)
    TellRemoved("OUT_OF_CHIPS_TITLE"_text,
                tables::AreFreeChipsReady() ? "POK_NOT_ENOUGH_CHIPS_FREE"_text : "POK_NOT_ENOUGH_CHIPS"_text,
                "EXIT"_text);
  else
    TellRemoved("POK_WAITING"_text, "POK_PLAYER_KICKED"_text, "POK_OK"_text);
}
void PokerController::TellRemoved(const char* title, const char* why, const char* button) {
  m_isRemoved = true;
  m_summons.End();
  m_askingBack.Stop();
  shell::Ask({.title = title, .description = why, .success = button, .SuccessAction = {this, [this] { GoToLobby(); }}});
}

}  // namespace poker
