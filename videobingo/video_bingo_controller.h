#pragma once
#include <QtCore/QVariantList>

#include "tables/frame/game_controller.h"
#include "tables/service/by_itself.h"
#include "telemetry/triggers/auto_play.h"
#include "videobingo/look.h"
#include "videobingo/match.h"
#include "videobingo/play.h"

namespace videobingo {

// The machine on the screen. One routine plays a match from the touch on "play" to the next one's cards.
class VideoBingoController : public tables::GameController {
  Q_OBJECT
  QML_ELEMENT
  // "ready"; "busy": the portal is asked; "drawing"; "offer": an extra ball can be bought; "lucky": a number can be
  // chosen; "reveal": a ball is shown step by step
  Q_PROPERTY(QString phase MEMBER m_phase NOTIFY changed)
  Q_PROPERTY(QVariantList cards MEMBER m_cards NOTIFY changed)  // Match::CardLook
  Q_PROPERTY(QVariantList balls MEMBER m_balls NOTIFY changed)
  Q_PROPERTY(int ballsInAll MEMBER m_ballsInAll NOTIFY changed)   // that a match draws
  Q_PROPERTY(QVariantList places MEMBER m_places NOTIFY changed)  // of extra balls, Match::Place
  Q_PROPERTY(QVariantList shapes MEMBER m_shapes NOTIFY changed)  // all that pays, Match::Shape
  Q_PROPERTY(QVariantList lacks MEMBER m_lacks NOTIFY changed)    // of each shape, the last cells that cards still need
  Q_PROPERTY(QVariantMap colors MEMBER m_colors NOTIFY changed)   // by the shape's name
  Q_PROPERTY(QVariantMap bar MEMBER m_bar NOTIFY changed)         // Match::Bar
  Q_PROPERTY(QVariant chance MEMBER m_chance NOTIFY changed)      // the best one, Match::Chance
  Q_PROPERTY(int ball MEMBER m_ball NOTIFY changed)               // in the drum
  Q_PROPERTY(bool isLucky MEMBER m_isLucky NOTIFY changed)        // the ball on offer gets its number from the player
  Q_PROPERTY(int shutter MEMBER m_shutter NOTIFY changed)         // over it: 0 none, 1 shut, 2 a gap, 3 half open
  Q_PROPERTY(bool isRevealed MEMBER m_isRevealed NOTIFY changed)  // the ball shows itself step by step
  Q_PROPERTY(int step MEMBER m_step NOTIFY changed)               // 0: nothing is known of it
  Q_PROPERTY(int steps MEMBER m_steps NOTIFY changed)
  Q_PROPERTY(bool isSelling MEMBER m_isSelling NOTIFY changed)  // extra balls, from the first to the last
  Q_PROPERTY(qlonglong price MEMBER m_price NOTIFY changed)     // of the ball on offer
  Q_PROPERTY(QVariantList bets MEMBER m_bets NOTIFY changed)    // on one card
  Q_PROPERTY(int betIndex MEMBER m_betIndex NOTIFY changed)
  Q_PROPERTY(qlonglong bet MEMBER m_bet NOTIFY changed)  // on one card
  Q_PROPERTY(bool hasOtherBet READ HasOtherBet NOTIFY changed)
  Q_PROPERTY(int cardsIn MEMBER m_cardsIn NOTIFY changed)
  Q_PROPERTY(qlonglong won MEMBER m_won NOTIFY changed)      // until it has gone over into the balance
  Q_PROPERTY(qlonglong bingo MEMBER m_bingo NOTIFY changed)  // what a full card has brought, while that is celebrated
  Q_PROPERTY(QString news MEMBER m_news NOTIFY changed)      // "bingo", "bonus": one number is missing
  Q_PROPERTY(bool canPay READ CanPay NOTIFY changed)         // for a match
  Q_PROPERTY(bool isAutomatic READ IsAutomatic NOTIFY changed)
  Q_PROPERTY(bool isTurbo MEMBER m_isTurbo NOTIFY changed)
  Q_PROPERTY(bool hasHelp MEMBER m_hasHelp NOTIFY changed)
  // What a newcomer is shown: "play", "extra", "collect", "help", "close"; empty for all others.
  Q_PROPERTY(QString lesson MEMBER m_lesson NOTIFY changed)
  Q_PROPERTY(QString tip MEMBER m_tip NOTIFY changed)
  Q_PROPERTY(QString match MEMBER m_matchId NOTIFY changed)
  Q_PROPERTY(QString lastMatch MEMBER m_lastMatch NOTIFY changed)

 public:
  explicit VideoBingoController(QObject* parent = nullptr) : GameController(parent) {}
  ~VideoBingoController() override { EndLife(); }

 private:
  struct Wish {
    enum class Is { Buy, Collect, Number, Show } What = Is::Buy;
    std::optional<size_t> Place = {};  // where the ball shall lie
    uint32_t Number = 0;
  };

  void Begin() override;
  const char* ReasonToStay() const override;
  bool GoesOnceFree() const override { return true; }
  bool WaitsForPlayer() const override { return false; }
  std::string ActionOf(const std::string& what) const override { return "game.videobingo." + what; }

  engine::Routine Load();
  void CheckPatterns(const wire::Machine& machine) const;
  engine::Routine Teach();
  void ChooseBet(int index);
  void StepBet(int by);
  std::vector<int64_t> Bets() const;
  int64_t ChipsForACard() const;
  bool HasOtherBet() const { return HasOtherStake(Bets(), m_bet, ChipsForACard()); }
  engine::Routine Swap();
  void PressPlay();
  void Want(const Wish& wish);
  void Buy(std::optional<size_t> place);
  void Choose(uint32_t number);

  bool IsSeen() const;
  engine::Routine PlayMatch();
  engine::Routine Pause(double seconds);
  engine::Routine Release();
  engine::Routine ShowGain(Match::Gain gain);
  engine::Routine SellBalls();
  engine::Routine Uncover(uint32_t ball);
  engine::Routine Reveal(uint32_t ball);
  engine::Routine Collect();
  engine::Routine Celebrate(int64_t chips);

  void AddCommands();
  engine::Routine Replay(std::string match);
  engine::Routine CollectPast(std::vector<std::string> words);

  template <class T>
  void TellFailure(const engine::Result<T>& answer);
  void TakeMatch(const wire::Match& match);

  bool CanChange() const { return IsAt("ready") && !m_play.IsStartInDoubt(); }
  int64_t Chips() const;
  int64_t Stake() const { return m_bet * int64_t(m_state.CardsIn().size()); }
  bool CanPay() const { return Chips() >= Stake() || m_play.IsStartInDoubt(); }
  bool IsAt(const char* phase) const { return m_phase == QLatin1StringView(phase); }
  void Enter(const char* phase);
  bool IsAutomatic() const { return m_byItself.IsOn(); }
  void GoOn();
  void TellBet(const telemetry::AutoPlay::Bet& bet) const;
  void Show();

  Look m_look;
  Play m_play;
  Match m_state;
  std::optional<Wish> m_wish;
  telemetry::AutoPlay m_autoPlay;
  tables::ByItself m_byItself{*this, [this] {
                                IsAutomatic() ? m_autoPlay.SwitchOn() : m_autoPlay.SwitchOff();
                                Q_EMIT changed();
                              }};
  bool m_hasPlayed = false, m_isInMatch = false, m_isPaidOut = false;

  QString m_phase = QStringLiteral("busy"), m_news, m_matchId, m_lastMatch, m_lesson, m_tip;
  QVariantList m_cards, m_balls, m_places, m_shapes, m_lacks, m_bets;
  QVariantMap m_colors, m_bar;
  QVariant m_chance;
  int m_ball = 0, m_shutter = 0, m_step = 0, m_steps = 0, m_betIndex = 0, m_cardsIn = 0, m_ballsInAll = 0;
  qlonglong m_price = 0, m_bet = 0, m_won = 0, m_bingo = 0;
  bool m_isLucky = false, m_isTurbo = false, m_hasHelp = false, m_isRevealed = false, m_isSelling = false;
};

}  // namespace videobingo
