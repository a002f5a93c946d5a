#include "localportal/bingo/albums.h"

#include <QtCore/QFile>
#include <algorithm>

#include "localportal/bingo/talk.h"
#include "localportal/http.h"
#include "localportal/people/residents.h"
#include "rules/refusals.h"

namespace localportal {

using namespace rules::bingo;
using engine::RealSeconds;

namespace {

constexpr size_t MostAtOnce = 3;  // gifts of levels
constexpr const char* PicturesPath = "/bingo/collectables/";
const BingoHall::Has<BingoAlbums> bingoAlbums;

struct Thing {
  const char* Picture;
  int64_t Price;
};
constexpr Thing Things[3][6] = {
    {{"ferris-wheel", 900}, {"carousel", 900}, {"teddy", 1200}, {"balloon", 500}, {"popcorn", 500}, {"lollipop", 600}},
    {{"shell", 800}, {"parasol", 1500}, {"crab", 1800}, {"octopus", 2400}, {"palm", 2000}, {"ice-cream", 1000}},
    {{"cupcake", 3000}, {"donut", 2500}, {"chocolate", 3500}, {"honey", 4000}, {"cookie", 2500}, {"candy", 5000}}};

std::string Packed(const std::string& picture) {
  QFile file(QStringLiteral(":/art/%1.png").arg(QString::fromStdString(picture)));
  return file.open(QIODevice::ReadOnly) ? file.readAll().toStdString() : std::string();
}

}  // namespace

const std::vector<CollectableCategory>& BingoAlbums::All() {
  static const std::vector<CollectableCategory> albums = [] {
    std::vector<CollectableCategory> all;
    for (int album = 1; album <= 3; ++album) {
      CollectableCategory& one = all.emplace_back();
      one = {.id = album, .type = "chips", .max = MostOfAKind, .num = album};
      for (int i = 0; i < 6; ++i) {
        const auto& [picture, price] = Things[album - 1][i];
        const std::string number = std::to_string(i + 1);  // apps sort them by name
        one.collectablesList.push_back({.id = album * 10 + i + 1, .price = price, .name = number + " " + picture});
        one.reward += price / BingoAlbums::PriceToPrize;
      }
    }
    return all;
  }();
  return albums;
}

const CollectableCategory* BingoAlbums::AlbumOf(int thing) {
  for (const auto& album : All())
    if (std::ranges::count(album.collectablesList, thing, &Collectable::id)) return &album;
  return nullptr;
}

BingoAlbums::BingoAlbums(Portal& portal, BingoHall& hall)
    : m_portal(portal), m_hall(hall), m_news(hall.With<BingoNews>()), m_database(portal.Get<Database>()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_things (account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      " thing INTEGER NOT NULL, count INTEGER NOT NULL, PRIMARY KEY (account, thing))");
  PayForOldThings();
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_level_gifts (account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,"
      " given INTEGER NOT NULL)");
  auto& http = portal.Get<Http>();
  for (const auto& album : All())
    for (const auto& thing : album.collectablesList)
      http.Serve(PicturesPath + std::to_string(thing.id) + ".png", Packed(thing.name.substr(2)), "image/png");
  http.Serve("/bingo/gift.png", Packed("gift"), "image/png");

  hall.AtSignIn.Add(this, [this](const BingoHall::SignedIn& who) {
    who.Game.CollectableCategory = All();
    who.Game.Collections_base_url = m_portal.Get<Http>().Address() + PicturesPath;
    who.Game.Gift_url = m_portal.Get<Http>().Address() + "/bingo/gift.png";
  });
  hall.On<GetCollectables>([this](int64_t player, const auto&) {
    Collectables told;
    for (const auto& row :
         m_database.Ask("SELECT thing, count FROM bingo_things WHERE account = ? AND count > 0", {player}))
      told.collectables.push_back({.id = int(row.Int(0)),
                                   .collectable_id = int(row.Int(0)),
                                   .user_id = std::to_string(player),
                                   .total = int(row.Int(1))});
    m_hall.Tell(player, told);
  });
  hall.On<AlbumPrize>([this](int64_t player, const auto& wish) { Take(player, wish); });
  hall.On<BuyCollectable>([this](int64_t player, const auto& wish) { Take(player, wish); });
  hall.On<ExchangeCollectable>([this](int64_t player, const auto& gift) { Take(player, gift); });
  hall.AtPlayed.Add(this, [this](int64_t player, const BingoPlayed&) { GiveLevelGifts(player); });
}

// Albums once brought all that their things cost. What those from then bring less now, their owners get in chips.
void BingoAlbums::PayForOldThings() {
  m_database.Together([this] {
    if (m_database.Remembered("album prizes", "whole") != "whole") return;
    m_database.Run("UPDATE remembered SET value = 'tenth' WHERE name = 'album prizes'");
    std::map<int64_t, int64_t> due;
    for (const auto& row : m_database.Ask("SELECT account, thing, count FROM bingo_things")) {
      const int64_t price = PriceOf(int(row.Int(1)));
      due[row.Int(0)] += row.Int(2) * (price - price / PriceToPrize);
    }
    m_hall.Bank().Pay(due);
  });
}

int BingoAlbums::AnyOf(int album) {
  const auto& things = All().at(size_t(album) - 1).collectablesList;
  return things[m_portal.Get<Residents>().Below(things.size())].id;
}

int64_t BingoAlbums::PriceOf(int thing) {
  return std::ranges::find(AlbumOf(thing)->collectablesList, thing, &Collectable::id)->price;
}

int BingoAlbums::CountOf(int64_t player, int thing) {
  const auto rows =
      m_database.Ask("SELECT count FROM bingo_things WHERE account = ? AND thing = ?", {player, int64_t(thing)});
  return rows.empty() ? 0 : int(rows[0].Int(0));
}

void BingoAlbums::Add(int64_t player, int thing, int count) {
  m_database.Run("INSERT INTO bingo_things VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET count = count + excluded.count",
                 {player, int64_t(thing), int64_t(count)});
}

void BingoAlbums::Take(int64_t player, const AlbumPrize& wish) {
  const auto album = std::ranges::find(All(), wish.albumID, &CollectableCategory::id);
  const auto refuse = [&](const char* reason) {
    m_hall.Tell(player, AlbumPrizeRejected{std::to_string(wish.albumID), reason});
  };
  if (album == All().end()) return refuse("there is no such album");
  for (const auto& thing : album->collectablesList)
    if (CountOf(player, thing.id) < 1) return refuse("it is not full");
  std::optional<int64_t> balance;
  try {
    balance = m_hall.Bank().Trade(player, -album->reward, [&] {
      for (const auto& thing : album->collectablesList) Add(player, thing.id, -1);
    });
  } catch (const std::exception&) {
    return refuse("try again");
  }
  m_hall.Tell(player, AlbumPrizeSuccess{});
  m_hall.Tell(player, MoneyUpdate{.totalReward = balance.value()});
}

void BingoAlbums::Take(int64_t player, const BuyCollectable& wish) {
  const auto refuse = [&](const char* reason) {
    m_hall.Tell(player, BuyCollectableRejected{std::to_string(wish.collectableId), reason});
  };
  const auto* album = AlbumOf(wish.collectableId);
  if (!album) return refuse("there is no such thing");
  if (CountOf(player, wish.collectableId) >= album->max) return refuse("that is enough");
  const auto thing = std::ranges::find(album->collectablesList, wish.collectableId, &Collectable::id);
  std::optional<int64_t> balance;
  try {
    balance = m_hall.Bank().Trade(player, thing->price, [&] { Add(player, thing->id, 1); });
  } catch (const std::exception&) {
    return refuse("try again");
  }
  if (!balance) return refuse(rules::refusals::TooFewChipsAtBingo);
  m_hall.Tell(player, BuyCollectableSuccess{thing->id, "OK"});
  m_hall.Tell(player, MoneyUpdate{.totalReward = *balance});
}

void BingoAlbums::Take(int64_t player, const ExchangeCollectable& gift) {
  const int thing = gift.collectableID;
  const int64_t to = std::atoll(gift.userTo.c_str());
  const auto refuse = [&](int id, const char* status) {
    m_hall.Tell(player, ExchangeCollectableRejected{id, status, gift.userTo, thing});
  };
  if (!AlbumOf(thing) || CountOf(player, thing) < 1) return refuse(1, "you have none");
  if (to == player || !m_portal.Get<Accounts>().Find(to)) return refuse(2, "nobody");
  if (CountOf(to, thing) >= MostOfAKind)
    return refuse(ExchangeCollectableRejected::ReceiverHasMost, "they have enough");
  m_database.Together([&] {
    Add(player, thing, -1);
    Add(to, thing, 1);
  });
  m_hall.Tell(player, ExchangeCollectableSuccess{thing, "OK"});
  if (m_portal.Get<Residents>().IsResident(to))
    Return(to, player, PriceOf(thing));
  else
    Hand(player, to, thing);
}

void BingoAlbums::Hand(int64_t from, int64_t to, int thing) {
  const auto* album = AlbumOf(thing);
  m_hall.Tell(to, ReceiveCollectable{from ? std::to_string(from) : std::string(), thing, album->id, "chips"});
  auto news = from ? m_news.About(from, "GIFT_COLLECTABLE") : NotificationModel{.notificationType = "GIFT_LEVEL"};
  news.collectionID = std::to_string(album->id);
  news.giftID = std::to_string(thing);
  m_news.Add(to, news);
}

// Something that is not dearer.
engine::Routine BingoAlbums::Return(int64_t resident, int64_t player, int64_t price) {
  auto& residents = m_portal.Get<Residents>();
  if (!residents.AreAwake() || m_hall.With<BingoTalk>().IsHidden(player) || residents.Below(3) == 0) co_return;
  co_await RealSeconds(residents.Between(5, 20));
  std::vector<int> things;
  for (const auto& album : All())
    for (const auto& one : album.collectablesList)
      if (one.price <= price) things.push_back(one.id);
  const int thing = things[residents.Below(things.size())];
  if (m_hall.RoomOf(player).empty() || CountOf(player, thing) >= MostOfAKind) co_return;
  Give(player, thing);
  Hand(resident, player, thing);
}

void BingoAlbums::GiveLevelGifts(int64_t player) {
  const auto level = m_portal.Get<BingoPlayers>().Level(player);
  const int length = level.max_points_by_level - level.min_points_by_level;
  const int64_t due = (level.level - 1) * int64_t(BingoPlayers::GiftsInLevel) +
                      int64_t(level.points - level.min_points_by_level) * BingoPlayers::GiftsInLevel / length;
  m_database.Run("INSERT OR IGNORE INTO bingo_level_gifts VALUES (?, 0)", {player});
  const int64_t given = m_database.Ask("SELECT given FROM bingo_level_gifts WHERE account = ?", {player}).at(0).Int(0);
  if (due <= given) return;
  std::vector<int> gifts;
  m_database.Together([&] {
    int64_t next = given;  // further ones come after the next match
    for (; next < due && gifts.size() < MostAtOnce; ++next) {
      int thing = AnyOf(1 + int(m_portal.Get<Residents>().Below(3)));
      for (int tries = 0; CountOf(player, thing) >= MostOfAKind && tries < 20; ++tries)
        thing = AnyOf(1 + int(m_portal.Get<Residents>().Below(3)));
      if (CountOf(player, thing) >= MostOfAKind) continue;
      Give(player, thing);
      gifts.push_back(thing);
    }
    m_database.Run("UPDATE bingo_level_gifts SET given = ? WHERE account = ?", {next, player});
  });
  for (const int thing : gifts) Hand(0, player, thing);
}

}  // namespace localportal
