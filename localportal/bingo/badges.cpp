#include "localportal/bingo/badges.h"

#include <algorithm>

namespace localportal {

using namespace rules::bingo;

namespace {

const BingoHall::Has<BingoBadges> bingoBadges;
constexpr const char* BadgeNames[] = {"A good start",     "Passion for numbers", "Tuning up",        "Human zebra",
                                      "Twice the things", "Wish granted",        "Traviata",         "Take the jackpot",
                                      "Grab the jackpot", "Scarred for life",    "Crystalline love", "Bogey",
                                      "Triplet",          "In unison",           "Two dozen",        "Card hunter",
                                      "Level up",         "Making now better",   "Can't do better"};

}  // namespace

BingoBadges::BingoBadges(Portal& portal, BingoHall& hall)
    : m_portal(portal), m_hall(hall), m_news(hall.With<BingoNews>()), m_database(portal.Get<Database>()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_badges (account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      " badge INTEGER NOT NULL, count INTEGER NOT NULL, achieved INTEGER NOT NULL, PRIMARY KEY (account, badge))");
  hall.AtPlayed.Add(this, [this](int64_t player, const BingoPlayed& played) { Played(player, played); });
}

bool BingoBadges::Has(int64_t player, Badge badge) {
  return !m_database
              .Ask("SELECT 1 FROM bingo_badges WHERE account = ? AND badge = ? AND achieved = 1",
                   {player, int64_t(badge)})
              .empty();
}

void BingoBadges::Count(int64_t player, Badge badge, int by, int needed) {
  if (by <= 0 || Has(player, badge)) return;
  m_database.Run(
      "INSERT INTO bingo_badges VALUES (?, ?, ?, 0) ON CONFLICT DO UPDATE SET count = count + excluded.count",
      {player, int64_t(badge), int64_t(by)});
  const int count =
      int(m_database.Ask("SELECT count FROM bingo_badges WHERE account = ? AND badge = ?", {player, int64_t(badge)})
              .at(0)
              .Int(0));
  if (count >= needed) return Achieve(player, badge);
  m_hall.Tell(player, BadgeUpdated{BadgeNames[badge], badge, badge, count, needed});
}

void BingoBadges::Achieve(int64_t player, Badge badge) {
  if (Has(player, badge)) return;
  m_database.Run("INSERT INTO bingo_badges VALUES (?, ?, 1, 1) ON CONFLICT DO UPDATE SET achieved = 1",
                 {player, int64_t(badge)});
  m_portal.Get<BingoPlayers>().Earn({{player, {.Points = Points, .Gems = {}}}});
  m_hall.Tell(player, BadgeAchieved{BadgeNames[badge], badge, badge, Points});
  m_news.Add(player,
             {.badgeID = std::to_string(badge), .notificationType = "BADGES", .badgePoints = std::to_string(Points)});
  const auto count =
      m_database.Ask("SELECT COUNT(*) FROM bingo_badges WHERE account = ? AND achieved = 1", {player}).at(0).Int(0);
  if (count == CantDoBetter) Achieve(player, CantDoBetter);  // all the others
}

void BingoBadges::Played(int64_t player, const BingoPlayed& played) {
  const bool isSuper = std::ranges::count(played.Won, true, &BingoPlayed::Prize::IsSuper) > 0;
  const Calls calls(played.Balls);
  const auto missing = [&](Goal goal) {
    int least = 15;
    for (const auto& card : played.Cards) least = std::min(least, calls.Missing(card.numbers, goal, played.Called));
    return least;
  };
  const int cards = int(played.Cards.size());
  Achieve(player, AGoodStart);
  Count(player, PassionForNumbers, 1, 50);
  Count(player, BingoCardHunter, cards, 500);
  if (cards >= 24) Achieve(player, TwoDozen);
  Count(player, TuningUp, played.HasWon(Goal::Line), 1);
  Count(player, HumanZebra, played.HasWon(Goal::Line), 10);
  Count(player, TwiceTheThings, played.HasWon(Goal::DoubleLine), 1);
  Count(player, Traviata, played.HasWon(Goal::DoubleLine), 10);
  Count(player, WishGranted, played.HasWon(Goal::Bingo), 1);
  Count(player, TakeTheJackpot, isSuper, 1);
  Count(player, GrabTheJackpot, isSuper, 3);
  if (played.Won.size() == 3) Achieve(player, Triplet);
  if (std::ranges::count(played.Won, true, &BingoPlayed::Prize::IsShared)) Achieve(player, InUnison);
  if (!played.HasWon(Goal::Bingo) && missing(Goal::Bingo) == 1) Achieve(player, ScarredForLife);
  if (cards >= 12 && played.Won.empty()) Achieve(player, Bogey);
  const Gems gems = m_portal.Get<BingoPlayers>().GemsOf(player);
  if (gems.blue + gems.green + gems.red >= 50) Achieve(player, ChrystallineLove);
  if (m_portal.Get<BingoPlayers>().Level(player).level >= 2) Achieve(player, LevelUp);
}

}  // namespace localportal
