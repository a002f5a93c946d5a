#pragma once
#include "belote/state.h"
#include "quillongames/api/game/belote/belote.rpc.h"
#include "tables/frame/match_of.h"
#include "tables/tricks/trick_cards.h"

namespace belote {

// The table of belote: who takes the trump, and what the player may do with the cards.
class BeloteController : public tables::MatchOf<State, rpc::Belote::SubmitRematchVote, rpc::Belote::ReadyForNextRound> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(tables::TrickCards* trick READ Trick CONSTANT)
  Q_PROPERTY(bool hasTable MEMBER m_hasTable NOTIFY changed)
  Q_PROPERTY(bool isDealing MEMBER m_isDealing NOTIFY changed)
  // The question for the trump: the proposed card, or the suits to choose from. 0: none, 1 and 2: which pass.
  Q_PROPERTY(int question MEMBER m_question NOTIFY changed)
  Q_PROPERTY(QString proposed MEMBER m_proposed NOTIFY changed)
  Q_PROPERTY(QVariantList barred MEMBER m_barred NOTIFY changed)     // suits that may not be named
  Q_PROPERTY(QStringList declared MEMBER m_declared NOTIFY changed)  // cards that somebody has laid open
  Q_PROPERTY(int called MEMBER m_called NOTIFY changed)              // 1: belote, 2: rebelote, just now

 public:
  explicit BeloteController(QObject* parent = nullptr);
  tables::TrickCards* Trick() { return &m_trick; }

 private:
  void Awake() override;
  void Shows() override;
  void ShowQuestion();
  void Advise();
  void PlayCard(const rules::Card& card);
  template <class Method>
  void Answer(typename Method::Request request = {});

  tables::TrickCards m_trick;
  bool m_hasTable = false, m_isDealing = false;
  enum class Turn { Others, Mine, Chosen } m_turn = Turn::Others;  // as it was told
  int m_question = 0, m_called = 0;
  QString m_proposed;
  QVariantList m_barred;
  QStringList m_declared;
};

}  // namespace belote
