#include "bingo/tutorial/bingo_tutorial_controller.h"

#include <algorithm>

#include "bingo/bingo_events.h"
#include "bingo/match/match_events.h"
#include "engine/doors/analytics.h"
#include "liveops/tutorial_service.h"
#include "portal/chips/true_balance.h"
#include "quillongames/api/game/bingo/bingo.pb.h"
#include "shell/notices/toast.h"
#include "shell/popup/news.h"
#include "shell/texts/text_table.h"

namespace bingo {

using namespace rules::bingo;
using shell::operator""_text;

constexpr const char* TutorialGame = "bingo";
constexpr double BallTempo = 1.5, PrizeRest = 1.4, EndStays = 5;
constexpr double MostPatience = 3;  // then the room shows itself, and a lesson waits for the next one

static TutorialScript::Prizes PrizesIn(const liveops::tutorial::Tutorial& lesson) {
  TutorialScript::Prizes prizes;
  for (const auto& step : lesson.steps()) {
    quillongames::api::game::bingo::PrizeCalledEvent event;
    if (!step.UnpackTo(&event)) continue;
    const auto chips = int64_t(event.reward().amount_per_winner());
    if (event.reward().bingo_prize() == quillongames::api::game::bingo::BINGO_PRIZE_LINE) prizes.Line = chips;
    if (event.reward().bingo_prize() == quillongames::api::game::bingo::BINGO_PRIZE_2LINE) prizes.DoubleLines = chips;
    if (event.reward().bingo_prize() == quillongames::api::game::bingo::BINGO_PRIZE_BINGO) prizes.Bingo = chips;
  }
  if (prizes.DoubleLines == 0) prizes.DoubleLines = (prizes.Bingo * 4 + 5) / 10;
  return prizes;
}

void BingoTutorialController::Awake() {
  auto& bus = Get<BingoBus>();
  bus.On<OnBingoChanged>(this, [this](const auto&) {
    if (IsDue()) m_flow = Teach();
  });
  bus.On<Joined>(this, [this](const auto&) { Stop(); });
  bus.On<Left>(this, [this](const auto&) { Stop(); });
  bus.On<OnBingoLost>(this, [this](const auto&) { Stop(); });
  bus.On<PurchasePack>(this, [this](const PurchasePack& wish) {
    if (!m_script) return;
    const auto bought = m_script->Buy(wish.id);
    if (!bought) return;
    m_hasBought = true;
    Client().Play(*bought);
    Client().Play(m_script->Shop());
  });
  bus.On<OnGameStarted>(this, [this](const auto&) { m_isSeen = true; });
  bus.On<OnGameEnded>(this, [this](const auto&) { m_isSeen = false; });
  // The server doesn't know yet what has been shown.
  const auto raise = [this](const auto&) {
    if (!m_isRaising) Raise(m_shownChips);
  };
  bus.On<MoneyUpdate>(this, raise);
  bus.On<UserLoginProfile>(this, raise);
  On("BTN_SkipTutorial", [this] { Skip(); });
  On("BTN_PlayBingo", [this] { Stop(); });
}

bool BingoTutorialController::IsDue() const {
  const auto& place = Client().Place();
  return !m_hasAsked && Client().Account().Profile.showTutorial && place.IsThere() && place.In() != Place::Lobby &&
         !Client().Match().HasStake();
}

void BingoTutorialController::Ask() {
  if (m_isAsking || m_prizes) return;
  liveops::tutorial::StartRequest request;
  request.set_player_id(Client().Account().User.ID);
  request.set_game_id(TutorialGame);
  m_isAsking = true;
  Get<liveops::TutorialService>().Start(request,
                                        {this, [this](const engine::Result<liveops::tutorial::StartResponse>& answer) {
                                           m_isAsking = false;
                                           if (answer && !answer.Data.tutorial().steps().empty())
                                             m_prizes = PrizesIn(answer.Data.tutorial());
                                         }});
}

engine::Routine BingoTutorialController::Teach() {
  m_hasAsked = true;
  const shell::News::Pause calm;
  Ask();
  Set(m_step, "ask");
  const double end = engine::Loop::Current().RealTime() + MostPatience;
  co_await engine::When(
      [this, end] {
        return (!m_isAsking && !Client().Match().Shop.Packs.empty()) || engine::Loop::Current().RealTime() >= end;
      },
      engine::Phase::Routines, end);
  if (!m_prizes || Client().Match().Shop.Packs.empty() || Client().Match().HasStake()) {
    Set(m_step, "");
    co_return;
  }
  const auto prizes = *std::exchange(m_prizes, {});

  m_isFinished = m_hasBought = false;
  for (const char* event : {"FTUE-started", "FTUE-step-1", "FTUE-step-5"}) Count(event);
  Get<BingoBus>().Send(OnBingoTutorialStarted{});
  m_match = Play(prizes);
  Set(m_step, "cards");
  co_await engine::When([this] { return m_hasBought; });
  Set(m_step, "wait");
  co_await engine::When([this] { return !Client().Match().Cards.empty(); });
  Set(m_step, "match");
  co_await engine::When([this] { return !m_match.IsRunning(); });

  Get<BingoBus>().Send(OnBingoTutorialEnded{});
  Count("FTUE-step-10");
  Finish();
  co_await engine::When([this] { return !m_isSeen && !Client().IsScripted() && !Client().Match().Shop.Packs.empty(); });
  Get<BingoBus>().Send(OnBingoTutorialLeadsOn{});
  Set(m_step, "end");
  co_await engine::Seconds(EndStays);
  Count("FTUE-finished");
  Stop();
}

// In the time that a match takes.
engine::Routine BingoTutorialController::Play(TutorialScript::Prizes prizes) {
  const auto& match = Client().Match();
  const auto& me = Client().Account().User;
  PrizePlayer rival{.id = "rival"};  // nobody here has won
  for (const char* name : {"Marco", "Nina", "Theo"})
    if (rival.name.empty() && !std::ranges::count(match.People, name, &Player::name)) rival.name = name;
  m_script.emplace(match.Room.id, prizes,
                   PrizePlayer{me.ID, me.alias, me.avatars.asset_id, me.avatars.avatar_url, me.avatars.hash}, rival);
  Client().BeginScript();
  if (match.IsRunning()) Client().Play(Updated{.roomId = match.Room.id});  // not that of the others
  auto board = m_script->Board();
  if (match.Board.jackpot.Pot > 0) board.jackpot.Pot = match.Board.jackpot.Pot;  // the room's card has promised it
  Client().Play(board);
  Client().Play(m_script->Give());
  Client().Play(m_script->Shop());
  Client().Play(NextMatchStatusUpdated{0});
  co_await engine::When([this] { return m_hasBought; });
  Client().Play(NextMatchStatusUpdated{5});
  co_await engine::Seconds(5);
  Client().Play(m_script->Start());
  for (int ball = 1; ball <= int(TutorialScript::Balls.size()); ++ball) {
    co_await engine::Seconds(BallTempo);
    Client().Play(m_script->Ball(ball));
    const auto prize = m_script->PrizeAt(ball);
    if (!prize) continue;
    Client().Play(*prize);
    if (prize->winners.front().id == me.ID) ShowWon(prize->prize.reward);
    co_await engine::Seconds(PrizeRest);
  }
  co_await engine::Seconds(BallTempo);
  Client().Play(Ended{"tutorial"});
  m_script.reset();
  Client().EndScript();
}

// The chips are shown at once, and paid when the player is through. Who leaves before has not won them.
void BingoTutorialController::ShowWon(int64_t chips) {
  m_shownChips += chips;
  Raise(chips);
}

void BingoTutorialController::Raise(int64_t chips) {
  if (chips == 0 || Client().Account().Chips() < 0) return;
  m_isRaising = true;
  Client().Play(MoneyUpdate{.totalReward = Client().Account().Chips() + chips});
  m_isRaising = false;
}

void BingoTutorialController::Stop() {
  m_match.Stop();
  m_script.reset();
  if (!m_isFinished) ShowWon(-m_shownChips);
  Client().EndScript();
  Set(m_step, "");
  m_hasAsked = m_isFinished;  // cut short, it begins anew in the next room
  m_flow.Stop();
}

void BingoTutorialController::Skip() {
  Get<BingoBus>().Send(OnBingoTutorialSkipped{.source = "BTN_TUTORIAL_SKIP"});
  Count("FTUE-skipped");
  Finish(m_script ? m_script->Won() : 0);
  Stop();
}

void BingoTutorialController::Finish(int64_t unseen) {
  if (std::exchange(m_isFinished, true)) return;
  const std::string player = Client().Account().User.ID;
  liveops::tutorial::FinishRequest request;
  request.set_player_id(player);
  request.set_game_id(TutorialGame);
  const auto booked = [this, unseen](const engine::Result<liveops::tutorial::FinishResponse>& answer) {
    if (answer && unseen > 0) shell::Toast("YOU_WON_X_CHIPS"_text, true, unseen);
    if (answer || m_shownChips == 0) {
      m_shownChips = 0;
      Client().Ask(SetShowTutorial{false});
    } else {
      shell::Toast(shell::WhyNot(answer, "PRIZE_NOT_PAID"_text), false);  // the lesson waits for the next visit
      ShowWon(-m_shownChips);
    }
    Client().Ask(MoneyUpdateRequest{});
  };
  Get<liveops::TutorialService>().Finish(
      request, Get<portal::TrueBalance>().Heed<liveops::tutorial::FinishResponse>({this, booked}),
      net::Retry::GrowingLong());
}

void BingoTutorialController::Count(const std::string& event) const {
  Get<engine::EngineAnalytics>().CustomEvent(event, {{"userID", Client().Account().User.ID}});
}

}  // namespace bingo
