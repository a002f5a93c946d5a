#pragma once
#include <QtCore/QVariant>

#include "bingo/bingo_service.h"
#include "bingo/small/small_games.h"
#include "core/described.h"
#include "engine/component.h"
#include "engine/latest.h"
#include "tables/service/by_itself.h"

namespace bingo {

// What a small game has brought. They are shown in this order.
struct SmallPrize {
  enum Kind { Jackpot, Chips, Experience, Gift } Is = Chips;
  int64_t Amount = 0;
  std::string For = {};  // a gift's receiver
};

// A line of what pays: a text key or pictures, and what it brings now. Of a hand an example, and a sentence about it.
struct SmallPay {
  std::string name;
  std::vector<std::string> pictures, cards;
  std::string brings, tells;  // text keys; `brings`: it is no chips
  int64_t sum = 0;
  FIELDS(name, pictures, cards, brings, tells, sum)
};

// What bingo's small games share: the stake, the pot, what pays, and prizes that are shown one after another.
class SmallGameController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of bingo's small games")
  Q_PROPERTY(qlonglong stake MEMBER m_bet NOTIFY changed)
  Q_PROPERTY(bool hasLess MEMBER m_hasLess NOTIFY changed)
  Q_PROPERTY(bool hasMore MEMBER m_hasMore NOTIFY changed)
  Q_PROPERTY(bool isBusy MEMBER m_isBusy NOTIFY changed)
  Q_PROPERTY(bool isAutomatic READ IsAutomatic NOTIFY changed)
  Q_PROPERTY(qlonglong pot MEMBER m_pot NOTIFY changed)
  Q_PROPERTY(bool isHot MEMBER m_isHot NOTIFY changed)  // it can be won
  Q_PROPERTY(QString potTitle MEMBER m_potTitle NOTIFY changed)
  Q_PROPERTY(int freePlays MEMBER m_freePlays NOTIFY changed)
  Q_PROPERTY(QString freeFrom MEMBER m_freeFrom NOTIFY changed)
  Q_PROPERTY(bool hasPays MEMBER m_hasPays NOTIFY changed)     // the list is open
  Q_PROPERTY(QVariantList pays MEMBER m_pays NOTIFY changed)   // see SmallPay
  Q_PROPERTY(QVariantMap prize MEMBER m_prize NOTIFY changed)  // kind, amount, isPlay, name; or empty

 public:
  static constexpr double TIME_MESSAGE_TO_DESTROY = 2.5;  // seconds

 protected:
  using Component::Component;

  void Awake() override;
  virtual void Play() = 0;
  virtual const SmallGames::Game* Told() const { return nullptr; }  // null: only the device knows it
  virtual std::vector<SmallPay> Pays() const = 0;
  virtual bool IsPlaying() const = 0;
  // What the next play is worth, or the one under way: the player's choice, unless it costs nothing.
  virtual int64_t Bet() const;
  virtual void Refresh();

  virtual void ChangeBet(int by);
  // Takes down what the next play costs. False if that is too much: then the shop is offered.
  bool Stake(SmallGames::Game& game);
  engine::Routine ShowPrizes(std::vector<SmallPrize> prizes);
  bool IsAutomatic() const { return m_byItself.IsOn(); }
  void Sound(const std::string& name);
  void Track(const std::string& event, std::map<std::string, std::string> values = {});
  BingoClient& Client() const;

  tables::ByItself m_byItself{*this, [this] { Q_EMIT changed(); }};
  std::vector<int64_t> m_bets;
  int64_t m_chosen = 0;
  qlonglong m_bet = 0, m_pot = 0;
  int m_freePlays = 0;
  bool m_hasLess = false, m_hasMore = false, m_isBusy = false, m_isHot = false;
  bool m_hasPays = false, m_isGiven = false;
  QString m_potTitle, m_freeFrom;
  QVariantList m_pays;
  QVariantMap m_prize;
  engine::Latest m_playing, m_showing;
};

}  // namespace bingo
