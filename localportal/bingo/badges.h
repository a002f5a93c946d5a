#pragma once
#include "localportal/bingo/news.h"

namespace localportal {

// The nineteen badges: each once, for what its name suggests.
class BingoBadges : public engine::Owner {
 public:
  // As the app numbers them.
  enum Badge {
    AGoodStart,
    PassionForNumbers,
    TuningUp,
    HumanZebra,
    TwiceTheThings,
    WishGranted,
    Traviata,
    TakeTheJackpot,
    GrabTheJackpot,
    ScarredForLife,
    ChrystallineLove,
    Bogey,
    Triplet,
    InUnison,
    TwoDozen,
    BingoCardHunter,
    LevelUp,
    MakingNowBetter,
    CantDoBetter
  };
  static constexpr int Points = 25;

  BingoBadges(Portal& portal, BingoHall& hall);
  ~BingoBadges() { EndLife(); }

  bool Has(int64_t player, Badge badge);
  void Achieve(int64_t player, Badge badge);

 private:
  void Played(int64_t player, const BingoPlayed& played);
  // One more of what a badge counts; it is achieved at the last.
  void Count(int64_t player, Badge badge, int by, int needed);

  Portal& m_portal;
  BingoHall& m_hall;
  BingoNews& m_news;
  Database& m_database;
};

}  // namespace localportal
