#pragma once
#include <QtCore/QStringList>
#include <QtCore/QVariantList>

#include "blackjack/play.h"
#include "blackjack/state.h"
#include "engine/doors/recorder.h"
#include "engine/latest.h"
#include "shell/popup/news.h"
#include "tables/frame/game_controller.h"

namespace blackjack {

// The table on the screen: one player against the dealer.
class BlackJackController : public tables::GameController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(tables::Pieces* cards READ Cards CONSTANT)
  Q_PROPERTY(QVariantMap dealer MEMBER m_dealer NOTIFY changed)  // a HandLook, like each of my hands
  Q_PROPERTY(QVariantList hands MEMBER m_hands NOTIFY changed)
  Q_PROPERTY(QStringList actions MEMBER m_actions NOTIFY changed)  // what I may do, by the portal's names
  Q_PROPERTY(QString advice MEMBER m_advice NOTIFY changed)        // the one of them that is gold
  Q_PROPERTY(qlonglong more MEMBER m_more NOTIFY changed)          // what it costs to double or split
  Q_PROPERTY(bool isAsking MEMBER m_isAsking NOTIFY changed)       // the portal hasn't answered yet
  Q_PROPERTY(qlonglong stake MEMBER m_stake NOTIFY changed)
  Q_PROPERTY(bool isTooDear MEMBER m_isTooDear NOTIFY changed)
  Q_PROPERTY(bool hasOtherStake MEMBER m_hasOtherStake NOTIFY changed)
  Q_PROPERTY(bool isInsuring MEMBER m_isInsuring NOTIFY changed)     // it is on offer
  Q_PROPERTY(qlonglong insurance MEMBER m_insurance NOTIFY changed)  // what it costs
  Q_PROPERTY(qlonglong insured MEMBER m_insured NOTIFY changed)      // what I have paid for it
  Q_PROPERTY(qlonglong sum MEMBER m_sum NOTIFY changed)              // all that the round has brought
  Q_PROPERTY(bool hasBlackjack MEMBER m_hasBlackjack NOTIFY changed)
  Q_PROPERTY(QString mood MEMBER m_mood NOTIFY changed)  // the dealer's: "", "-glad" or "-sorry"
  Q_PROPERTY(QString match MEMBER m_match NOTIFY changed)
  Q_PROPERTY(QString lastMatch MEMBER m_lastMatch NOTIFY changed)

 public:
  explicit BlackJackController(QObject* parent = nullptr) : GameController(parent) {}
  ~BlackJackController() override { EndLife(); }

  tables::Pieces* Cards() { return &m_cards; }
  const Play& Hand() const { return m_play; }

 private:
  void Begin() override;
  const char* ReasonToStay() const override;
  void PrepareToLeave(Going, engine::Reply<engine::Nothing> ready) override { PlayOut(std::move(ready)); }

  engine::Routine Load();
  void ChangeStake(int by);
  void Press(const std::string& action);
  engine::Routine Round(std::string action, int64_t cost);
  engine::Routine PlayOut(engine::Reply<engine::Nothing> done);
  void TellMissed(const GameSnapshot& hand);
  engine::Routine Recover(bool isTooDear);
  engine::Routine Reveal();
  engine::Routine TellStates();
  engine::Routine ReadChips();
  void SeeChips();
  void Hear(const State::Step& step);

  void Show();
  void ShowCards();
  void ClearTable();
  void Report(const std::string& event, engine::TextPairs more = {}) const;
  engine::TextPairs AboutMatch() const;

  Play m_play;
  State m_state;
  std::vector<int64_t> m_bets;
  engine::Latest m_round;
  int m_failures = 0;
  bool m_isBusy = true;                       // the portal is asked, or its answer is being shown
  bool m_isAsking = false;                    // only the former
  std::optional<shell::News::Pause> m_quiet;  // while a hand is played

  tables::Pieces m_cards;
  QVariantMap m_dealer;
  QVariantList m_hands;
  QStringList m_actions;
  qlonglong m_stake = 0, m_more = 0, m_insurance = 0, m_insured = 0, m_sum = 0;
  bool m_isInsuring = false, m_hasBlackjack = false, m_isTooDear = false, m_hasOtherStake = false;
  QString m_advice, m_mood, m_match, m_lastMatch;
};

}  // namespace blackjack
