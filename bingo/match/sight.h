#pragma once
#include <cstdint>
#include <set>
#include <vector>

#include "bingo/match.h"

namespace bingo {

// A card as it lies on the cloth.
struct SeenCard {
  int Number = 0, Place = 0;  // which it is, from 1; how many are better
  uint32_t Marks = 0;         // a bit for each of its 27 cells
  uint32_t Waiting = 0;       // the same for those that wait for the player's hand
  int Missing = 0;            // so many numbers, for what is played for
  int Row = -1, Wanted = 0;   // one short: the row that lacks it, unless it is for the bingo, and the number
  int Hit = -1;               // the cell where the newest ball has struck
  bool operator==(const SeenCard&) const = default;
};

// A match as the player sees it: some balls behind what is known, so that each can roll in before its number is marked,
// and a prize can be shown before all play for the next one.
class Sight {
 public:
  // `isUnderWay`: whoever comes back finds all of it marked and shown.
  void Begin(const Match& match, bool isUnderWay);
  // Takes over the balls and prizes that have come since.
  void Follow(const Match& match);

  bool HasBall() const { return m_seen < m_balls.size(); }
  // Marks the next ball. Its number; 0 if it waits for the player's hand.
  int Mark();
  // What has slept in the background marks all at once.
  bool IsFarBehind() const { return m_balls.size() > m_seen + 3; }
  void CatchUp();
  // The next prize to show, once the ball that won it is marked; none if there is none.
  const Match::Win* NextWin() const;
  void PassWin() { ++m_passed; }

  // By hand the player marks each number themselves, on all cards at once. Back to automatic, all is marked.
  void MarkByHand(bool isByHand);
  bool IsByHand() const { return m_isByHand; }
  bool Touch(int number);

  const std::vector<rules::bingo::Card>& Cards() const { return m_cards; }
  const std::vector<int>& Balls() const { return m_balls; }
  size_t Seen() const { return m_seen; }  // so many of them have rolled in
  const std::vector<Match::Win>& Won() const { return m_won; }
  size_t Passed() const { return m_passed; }
  rules::bingo::Goal Goal() const;
  std::vector<SeenCard> Look() const;

 private:
  std::vector<rules::bingo::Card> m_cards;
  std::vector<int> m_balls;
  std::vector<Match::Win> m_won;
  size_t m_seen = 0, m_passed = 0;
  bool m_isByHand = false;
  std::set<int> m_touched;
};

}  // namespace bingo
