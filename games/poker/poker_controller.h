#pragma once
#include <QtCore/QVariantList>

#include "engine/latest.h"
#include "poker/state.h"
#include "quillongames/api/game/poker/poker.rpc.h"
#include "tables/frame/table_of.h"
#include "tables/pieces/pieces.h"

namespace poker {

// The poker table: what the player may do, also ahead of their turn, and where cards and chips lie.
class PokerController : public tables::TableOf<State> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(tables::Pieces* cards READ Cards CONSTANT)
  Q_PROPERTY(QVariantList bets MEMBER m_bets NOTIFY changed)  // before each seat, mine first: chips; late, a blind
  Q_PROPERTY(QVariantList pots MEMBER m_pots NOTIFY changed)
  Q_PROPERTY(bool isStill MEMBER m_isStill NOTIFY changed)  // nothing flies after a snapshot, nor what is late
  Q_PROPERTY(int room MEMBER m_room NOTIFY changed)         // from modest to grand: 0 to 3
  Q_PROPERTY(QString roomName MEMBER m_roomName NOTIFY changed)
  Q_PROPERTY(qlonglong bigBlind MEMBER m_bigBlind NOTIFY changed)

  // What the player can do now: "turn", "ahead", "show", "wait" for the next hand, "away", or nothing.
  Q_PROPERTY(QString view MEMBER m_view NOTIFY changed)
  Q_PROPERTY(bool mayCheck MEMBER m_mayCheck NOTIFY changed)
  Q_PROPERTY(bool mayCall MEMBER m_mayCall NOTIFY changed)
  Q_PROPERTY(bool mayRaise MEMBER m_mayRaise NOTIFY changed)
  Q_PROPERTY(bool isBet MEMBER m_isBet NOTIFY changed)  // nobody has bet before
  Q_PROPERTY(bool isCallAllIn MEMBER m_isCallAllIn NOTIFY changed)
  Q_PROPERTY(bool isRaiseAllIn MEMBER m_isRaiseAllIn NOTIFY changed)
  Q_PROPERTY(qlonglong price MEMBER m_price NOTIFY changed)  // of a call
  Q_PROPERTY(int ahead MEMBER m_ahead NOTIFY changed)        // done when it is my turn: see Ahead

  // The slider.
  Q_PROPERTY(bool isRaising MEMBER m_isRaising NOTIFY changed)
  Q_PROPERTY(qlonglong amount MEMBER m_amount NOTIFY changed)
  Q_PROPERTY(double part MEMBER m_part NOTIFY changed)  // from the least to all in
  Q_PROPERTY(qlonglong least MEMBER m_least NOTIFY changed)
  Q_PROPERTY(qlonglong most MEMBER m_most NOTIFY changed)
  Q_PROPERTY(int usual MEMBER m_usual NOTIFY changed)        // half the pot, the pot, all in; below 0: another amount
  Q_PROPERTY(QStringList hand MEMBER m_hand NOTIFY changed)  // mine, which stays in sight: "K-heart"

  Q_PROPERTY(int strength MEMBER m_strength NOTIFY changed)      // of my cards, in percent
  Q_PROPERTY(QString handName MEMBER m_handName NOTIFY changed)  // of my cards; none if I hold none
  Q_PROPERTY(QString winningHand MEMBER m_winningHand NOTIFY changed)
  Q_PROPERTY(bool rests MEMBER m_rests NOTIFY changed)      // the portal deals me no cards
  Q_PROPERTY(bool sitsOut MEMBER m_sitsOut NOTIFY changed)  // as soon as the portal has heard of it, after this hand

  Q_PROPERTY(bool hasHelp MEMBER m_hasHelp NOTIFY changed)
  Q_PROPERTY(bool hasRules MEMBER m_hasRules NOTIFY changed)
  Q_PROPERTY(QVariantList lastHand MEMBER m_lastHand NOTIFY changed)  // see RecordOf

 public:
  enum Ahead { Nothing, CheckOrFold, CallThis, CallAny };
  explicit PokerController(QObject* parent = nullptr);

  tables::Pieces* Cards() { return &m_cards; }
  Q_INVOKABLE void slide(double part);

 Q_SIGNALS:
  void told(const QString& text);  // for the banner
  void paid(int pot, int seat);    // chips set out from a pot

 private:
  enum Pile { Deck, Board, HandOfFirstSeat = 10 };

  void Awake() override;
  void Shows() override;
  void HearOfMatch(const tables::Any& event) override;
  bool HasEnded() const override { return m_isRemoved; }
  bool LeadsAway() const override { return m_isRemoved; }
  bool AsksToLeave() const override { return !Now().IsWaiting(); }
  bool TellsReady() const override { return !Now().DoIRest() && !MayRest(); }
  bool IsAboutToBegin() const override { return !m_isRemoved && !Now().IsPlaying(); }
  const char* FreeExit() const override;
  const char* PaidExit() const override;
  void ShowRoom();
  void ShowActions();
  void ShowStrength();
  void ShowChips();
  void ShowCards();
  void ShowResult();
  void PayRest();
  tables::Look LookOf(const tables::Spot& spot) const;
  std::string NameOf(const std::string& player) const;

  bool HasJustCome() const;
  void Choose(Ahead ahead);
  bool DoAhead();
  void CheckOrFoldNow();
  void CallNow();
  void PressRaise();
  void Raise(int64_t total);
  void SetAmount(int64_t total, int usual = -1);
  int64_t Step() const { return std::max<int64_t>(1, Now().BigBlind / 4); }
  void Track(const char* button) const;
  void Reveal(bool shows);
  engine::Routine HideInTime();
  engine::Routine ClearInTime();
  engine::Routine RestInTime();
  engine::Routine DoubtInTime();
  engine::Routine HearBigBlind();

  void SitOut(bool sitsOut);
  bool MayRest() const { return m_sitsOut && !Now().IsPlaying(); }
  void Rest();
  engine::Routine AskBack();
  void TellRemoved(KickReason reason);
  void TellRemoved(const char* title, const char* why, const char* button);

  tables::Pieces m_cards;
  std::vector<rules::Card> m_lit;
  QVariantList m_bets, m_pots, m_lastHand;
  QString m_view, m_handName, m_winningHand, m_roomName;
  int m_room = 0, m_ahead = Nothing;
  bool m_isStill = false, m_mayCheck = false, m_mayCall = false, m_mayRaise = false, m_isBet = false,
       m_isCallAllIn = false, m_isRaiseAllIn = false, m_isRaising = false, m_sitsOut = false, m_rests = false,
       m_hasHelp = false, m_hasRules = false;
  bool m_isRemoved = false;
  qlonglong m_bigBlind = 0, m_price = 0, m_priceBefore = 0, m_amount = 0, m_least = 0, m_most = 0;
  int m_usual = -1;
  QStringList m_hand;
  double m_part = 0;
  double m_viewCame = 0, m_priceCame = 0;
  int m_strength = 0;
  int64_t m_aheadPrice = 0;
  size_t m_seenPaid = 0;
  std::string m_resting;  // who was said to
  std::optional<engine::Routine> m_hiding, m_clearing, m_blinding, m_doubting;
  engine::Latest m_askingBack;
};

}  // namespace poker
