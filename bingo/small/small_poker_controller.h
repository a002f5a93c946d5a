#pragma once
#include <bitset>

#include "bingo/small/small_game_controller.h"
#include "rules/cards.h"

namespace bingo {

// Five cards are dealt. Those that are kept stay in three hands, and each gets other cards for the rest.
class SmallPokerController : public SmallGameController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList hands MEMBER m_hands NOTIFY changed)  // see Hand; mine first
  Q_PROPERTY(bool isDealt MEMBER m_isDealt NOTIFY changed)      // some may be exchanged
  Q_PROPERTY(int exchanged MEMBER m_exchanged NOTIFY changed)

 public:
  explicit SmallPokerController(QObject* parent = nullptr) : SmallGameController(parent) {}

 private:
  struct Hand {
    std::vector<std::string> cards{"", "", "", "", ""};  // as PlayingCard shows them
    std::vector<int> held, prized;
    bool isPlayed = false;  // `prized` is known
    std::string prize;      // a text key
    int64_t sum = 0;
    FIELDS(cards, held, prized, isPlayed, prize, sum)
  };
  void Awake() override;
  void Play() override;
  const SmallGames::Game* Told() const override;
  std::vector<SmallPay> Pays() const override;
  bool IsPlaying() const override;
  int64_t Bet() const override;
  void Refresh() override;
  void Hold(size_t place);
  engine::Routine Show(rules::bingo::MiniGamesPokerDealResponse told);
  engine::Routine Show(rules::bingo::MiniGamesPokerDrawResponse told);

  std::array<Hand, 3> m_all;
  std::bitset<5> m_held;
  QVariantList m_hands;
  bool m_isDealt = false, m_isTurning = false;
  int m_exchanged = 0;
};

}  // namespace bingo
