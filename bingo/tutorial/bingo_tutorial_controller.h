#pragma once
#include "bingo/bingo_service.h"
#include "bingo/tutorial/tutorial_script.h"
#include "engine/component.h"
#include "engine/latest.h"

namespace bingo {

// Leads a newcomer through a first match, which a script plays and they win: cards to take, the match, and the way into
// the next one.
class BingoTutorialController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  // "ask" while nobody knows yet whether there is one, "cards", "wait", "match", "end"; empty: there is none
  Q_PROPERTY(QString step MEMBER m_step NOTIFY changed)

 public:
  explicit BingoTutorialController(QObject* parent = nullptr) : Component(parent) {}
  ~BingoTutorialController() override { EndLife(); }

 private:
  void Awake() override;
  void Destroyed() override { Stop(); }

  BingoClient& Client() const { return Get<BingoService>().Client; }
  bool IsDue() const;
  void Ask();
  engine::Routine Teach();
  engine::Routine Play(TutorialScript::Prizes prizes);
  void ShowWon(int64_t chips);
  void Raise(int64_t chips);  // the balance
  void Stop();
  void Skip();
  void Finish(int64_t unseen = 0);  // chips that are won without a match
  void Count(const std::string& event) const;

  engine::Latest m_flow, m_match;
  std::optional<TutorialScript> m_script;
  std::optional<TutorialScript::Prizes> m_prizes;  // of a lesson that may begin
  bool m_isAsking = false;
  int64_t m_shownChips = 0;  // that the portal hasn't paid yet
  bool m_isRaising = false;
  bool m_isSeen = false;  // the match, until its last card has fallen
  bool m_hasAsked = false, m_hasBought = false, m_isFinished = false;

  QString m_step;
};

}  // namespace bingo
