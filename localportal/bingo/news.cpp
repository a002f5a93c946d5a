#include "localportal/bingo/news.h"

#include "localportal/bingo/albums.h"
#include "localportal/bingo/gifts.h"
#include "localportal/people/residents.h"

namespace localportal {

using namespace rules::bingo;

namespace {

constexpr int64_t MostNews = 60;
const BingoHall::Has<BingoNews> bingoNews;

}  // namespace

BingoNews::BingoNews(Portal& portal, BingoHall& hall)
    : m_portal(portal), m_hall(hall), m_database(portal.Get<Database>()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_news (id INTEGER PRIMARY KEY AUTOINCREMENT,"
      " account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, other INTEGER NOT NULL, type TEXT NOT NULL,"
      " at INTEGER NOT NULL, read INTEGER NOT NULL DEFAULT 0, answered INTEGER NOT NULL DEFAULT 0, told TEXT NOT "
      "NULL)");
  hall.On<GetListNotifications>([this](int64_t player, const auto&) {
    if (m_database.Ask("SELECT 1 FROM bingo_news WHERE account = ? LIMIT 1", {player}).empty()) Begin(player);
    m_hall.Tell(player, ListOfNotifications{All(player)});
  });
  hall.On<MarkNotificationAsRead>([this](int64_t player, const MarkNotificationAsRead& request) {
    for (const auto& id : request.notificationIds)
      m_database.Run("UPDATE bingo_news SET read = 1 WHERE account = ? AND id = ?",
                     {player, int64_t(std::atoll(id.c_str()))});
  });
  // Whoever wins the bingo can read it again later, and whoever was away hears of each prize.
  hall.AtPlayed.Add(this, [this](int64_t player, const BingoPlayed& played) {
    const bool isHere = m_hall.RoomOf(player) == played.Room;
    NotificationModel report{
        .notificationType = "PRIZE_REPORT", .isRead = isHere, .roomID = played.Room, .matchID = played.Match};
    for (const auto& [goal, chips, isSuper, _] : played.Won)
      (isSuper                    ? report.superBingoPrize
       : goal == Goal::Bingo      ? report.bingoPrize
       : goal == Goal::DoubleLine ? report.doubleLinePrize
                                  : report.linePrize) = std::to_string(chips);
    if (isHere ? played.HasWon(Goal::Bingo) : !played.Won.empty()) Add(player, report);
  });
  hall.On<CardHourlyBonusRequest>([this](int64_t player, const auto&) {
    const auto* room = m_hall.Find(m_hall.RoomOf(player));
    // The room has served it before: the cards are fresh if the hour has just begun.
    if (!room || room->Is().Price > BingoPlayers::DearestFreeCard) return;
    const auto bonus = m_portal.Get<BingoPlayers>().Bonus(player, room->Is().Price);
    if (bonus.secondsToNextCardHourlyBonus < 3599 || HasHeard(player, 0, "HOURLY_BONUS", 3000)) return;
    Add(player, {.notificationType = "HOURLY_BONUS",
                 .cards = bonus.numCards,
                 .cardPrice = bonus.cardPrice,
                 .roomID = room->Is().Id});
  });
}

NotificationModel BingoNews::About(int64_t other, const std::string& type) {
  const Player who = m_hall.Portrait(other);
  return {.userName = who.name, .userID = who.id, .notificationType = type, .userFrom = who.id, .avatar = who.avatar};
}

void BingoNews::Add(int64_t player, NotificationModel news) {
  m_database.Run("INSERT INTO bingo_news (account, other, type, at, read, answered, told) VALUES (?, ?, ?, ?, ?, ?, ?)",
                 {player, int64_t(std::atoll(news.userID.c_str())), news.notificationType, Database::Now(),
                  int64_t(news.isRead), int64_t(news.isThanked), rules::ToJson(news)});
  news.notificationID = std::to_string(m_database.LastId());
  m_database.Run(
      "DELETE FROM bingo_news WHERE account = ? AND id <= (SELECT id FROM bingo_news WHERE account = ?"
      " ORDER BY id DESC LIMIT 1 OFFSET ?)",
      {player, player, MostNews});
  m_hall.Tell(player, NewNotification{news});
}

std::vector<NotificationModel> BingoNews::All(int64_t player) {
  std::vector<NotificationModel> all;
  for (const auto& row :
       m_database.Ask("SELECT id, read, answered, told FROM bingo_news WHERE account = ? ORDER BY id DESC", {player}))
    all.push_back(Read(row));
  return all;
}

NotificationModel BingoNews::Read(const Database::Row& row) {
  NotificationModel news;
  rules::FromJson(row.Text(3), news);
  news.notificationID = std::to_string(row.Int(0));
  news.isRead = row.Int(1) != 0;
  news.isThanked = row.Int(2) != 0;
  return news;
}

std::optional<NotificationModel> BingoNews::Answer(int64_t player, int64_t other,
                                                   std::initializer_list<std::string> types) {
  for (const auto& type : types) {
    const auto rows = m_database.Ask(
        "SELECT id, read, answered, told FROM bingo_news WHERE account = ? AND other = ? AND type = ? AND answered = 0"
        " ORDER BY id LIMIT 1",
        {player, other, type});
    if (rows.empty()) continue;
    m_database.Run("UPDATE bingo_news SET answered = 1 WHERE id = ?", {rows[0].Int(0)});
    return Read(rows[0]);
  }
  return std::nullopt;
}

bool BingoNews::HasHeard(int64_t player, int64_t other, const std::string& type, int64_t seconds) {
  const int64_t now = Database::Now();
  return !m_database
              .Ask("SELECT 1 FROM bingo_news WHERE account = ? AND other = ? AND type = ? AND at > ? AND at <= ?",
                   {player, other, type, now - seconds, now + BingoPlayers::LargestSlip})
              .empty();
}

// A newcomer finds one of each kind, and all that they tell of has really come.
void BingoNews::Begin(int64_t player) {
  auto& residents = m_portal.Get<Residents>();
  constexpr int64_t Price = 50;
  const auto with = [&](const char* key, const char* type, int cards) {
    auto news = About(residents.Named(key).Id, type);
    news.cards = cards;
    news.cardPrice = Price;
    return news;
  };
  auto& albums = m_hall.With<BingoAlbums>();
  Add(player, with("amelie", "ASK_CARDS", 0));
  auto gift = with("lola", "GIFT_COLLECTABLE", 0);
  gift.collectionID = "1";
  gift.giftID = std::to_string(albums.AnyOf(1));
  albums.Give(player, std::atoi(gift.giftID.c_str()));
  Add(player, gift);
  m_hall.With<BingoGifts>().Give(player, Price, 2);
  Add(player, with("carmen", "GIFT_CARDS", 2));
}

}  // namespace localportal
