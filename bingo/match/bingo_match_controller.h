#pragma once
#include <QtCore/QVariant>

#include "bingo/bingo_service.h"
#include "bingo/match/match_events.h"
#include "bingo/match/sight.h"
#include "core/described.h"
#include "engine/component.h"
#include "engine/latest.h"
#include "portal/lobby/hubs/summons.h"
#include "shell/popup/news.h"

namespace bingo {

// One card of mine, for QML. Each has its own signal, since a ball changes few of them.
class CardOnCloth : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The match has them")
  Q_PROPERTY(QVariantList numbers MEMBER m_numbers CONSTANT)
  Q_PROPERTY(int stars MEMBER m_stars CONSTANT)        // a bit for each cell that hides one
  Q_PROPERTY(QVariantMap gems MEMBER m_gems CONSTANT)  // their colours, by cell
  Q_PROPERTY(int number READ Number NOTIFY changed)
  Q_PROPERTY(int place READ Place NOTIFY changed)
  Q_PROPERTY(int marks READ Marks NOTIFY changed)
  Q_PROPERTY(int waiting READ Waiting NOTIFY changed)
  Q_PROPERTY(int missing READ Missing NOTIFY changed)
  Q_PROPERTY(int row READ Row NOTIFY changed)
  Q_PROPERTY(int wanted READ Wanted NOTIFY changed)
  Q_PROPERTY(int hit READ Hit NOTIFY changed)

 public:
  CardOnCloth(const rules::bingo::Card& card, QObject* parent);
  void Show(const SeenCard& seen);

  int Number() const { return m_seen.Number; }
  int Place() const { return m_seen.Place; }
  int Marks() const { return int(m_seen.Marks); }
  int Waiting() const { return int(m_seen.Waiting); }
  int Missing() const { return m_seen.Missing; }
  int Row() const { return m_seen.Row; }
  int Wanted() const { return m_seen.Wanted; }
  int Hit() const { return m_seen.Hit; }

 Q_SIGNALS:
  void changed();

 private:
  QVariantList m_numbers;
  int m_stars = 0;
  QVariantMap m_gems;
  SeenCard m_seen;
};

// The match on the cloth: balls, my cards, prizes and who wins them. One routine shows it, ball by ball.
class BingoMatchController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)    // cards of mine play, or are still shown
  Q_PROPERTY(bool isRunning READ IsRunning NOTIFY changed)  // balls are called, also without cards of mine
  Q_PROPERTY(bool moves MEMBER m_moves NOTIFY changed)      // not while a running match is put before the player
  Q_PROPERTY(bool slides MEMBER m_slides NOTIFY changed)    // few cards have changed places
  Q_PROPERTY(bool isFalling MEMBER m_isFalling NOTIFY changed)
  Q_PROPERTY(double speed MEMBER m_speed NOTIFY changed)
  Q_PROPERTY(QVariantList balls MEMBER m_balls NOTIFY changed)  // in their order
  Q_PROPERTY(int seen READ Seen NOTIFY changed)                 // so many of them have rolled in
  Q_PROPERTY(QVariantList cards MEMBER m_cards NOTIFY dealt)    // CardOnCloth
  Q_PROPERTY(int goal MEMBER m_goal NOTIFY changed)             // 1 a line, 2 two of them, 3 the bingo
  // Of the line, two lines, the bingo and the super bingo: see ShownPrize.
  Q_PROPERTY(QVariantList prizes MEMBER m_prizes NOTIFY changed)
  // See ShownWin; empty unless winners are shown.
  Q_PROPERTY(QVariantMap win MEMBER m_win NOTIFY changed)
  Q_PROPERTY(int untilMatch MEMBER m_untilMatch NOTIFY changed)  // seconds, while winners are shown

 public:
  explicit BingoMatchController(QObject* parent = nullptr) : Component(parent) {}
  ~BingoMatchController() override { EndLife(); }

  // Where such treasures are counted, on this screen.
  Q_INVOKABLE QPointF counterOf(const QString& treasure) const;
  Q_INVOKABLE void arrived(const QString& treasure, int count);  // a token, at its counter

 Q_SIGNALS:
  void dealt();
  // Something lay on this cell: "star" with its points, or "blue", "green" or "red" with the number of gems.
  void found(int card, int cell, const QString& treasure, int count);

 private:
  struct ShownPrize {
    int64_t amount = 0;
    std::optional<int> ball = {};  // until which the super bingo can be won; 0: not told
    std::string userId = {}, winner = {}, picture = {};
    bool hasProfile = false;  // with an account
    int others = 0;           // winners
    FIELDS(amount, ball, userId, winner, picture, hasProfile, others)
  };
  struct ShownWin {
    struct Winner {
      std::string userId, name, picture;
      FIELDS(userId, name, picture)
    };
    std::string prize;
    int ball = 1;
    bool isMine = false;
    std::vector<Winner> winners;
    int64_t amount = 0, share = 0;  // of all, and mine among them
    int points = 0;
    int card = -1;  // mine that has won
    FIELDS(prize, ball, isMine, winners, amount, share, points, card)
  };
  void Awake() override;
  void Destroyed() override { Close(); }

  const Match& Now() const { return Get<BingoService>().Client.Match(); }
  int Seen() const { return int(m_sight.Seen()); }
  bool IsRunning() const { return m_isOpen || (!m_isOver && !m_balls.empty()); }
  void Open(bool isUnderWay);
  void Close();
  void TellEnd();
  void GoOn();
  engine::Routine Flow();
  engine::Routine ShowWinners(Match::Win win);
  void Strike(int number);
  void Show();
  void ShowPrizes();
  void AddWinners();
  void ShowTension();

  Sight m_sight;
  std::vector<ShownPrize> m_board;
  std::optional<shell::News::Pause> m_calm;  // nothing else comes while my cards play
  engine::Latest m_flow;
  portal::Summons m_summons{*this};
  bool m_isOver = false, m_isTense = false, m_hasBingo = false;
  bool m_isLate = false;  // I watch, and somebody had won before I came
  int m_points = 0;       // that my cards have brought in this match

  bool m_isOpen = false, m_moves = true, m_isFalling = false, m_slides = true;
  double m_speed = 1;
  QVariantList m_balls, m_cards, m_prizes;
  int m_goal = 1, m_untilMatch = 0;
  QVariantMap m_win;
};

}  // namespace bingo
