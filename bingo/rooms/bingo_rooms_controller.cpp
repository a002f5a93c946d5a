#include "bingo/rooms/bingo_rooms_controller.h"

#include <algorithm>
#include <random>

#include "bingo/bingo_events.h"
#include "bingo/names.h"
#include "shell/for_qml.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"

namespace bingo {

using rules::bingo::ListedRoom;

constexpr double SecondsBetweenCounts = 15;

void BingoRoomsController::Awake() {
  m_chance = rules::Chance(std::random_device()());
  On("BTN_QuickMatch", [this] { m_entrance.GoToBest("BTN_QUICK_MATCH"); });
  On("BTN_Vip", [this] { m_entrance.GoTo(m_vipRoom, "BTN_VIP"); });
  On("BTN_SuperVip", [this] { m_entrance.GoTo(m_superVipRoom, "BTN_SUPERVIP"); });
  OnSelect("TAB_Price", [this](int index) {
    m_price = index;
    m_centred.clear();
    Show();
  });
  On("BTN_Sort", [this] { Sort(); });
  // A touch brings a room to the middle; there it leads inside.
  OnSelect("BTN_Room", [this](int index) { index == m_current ? EnterCentred() : Centre(index); });
  OnSelect("CRS_Rooms", [this](int index) { Centre(index); });
  On("BTN_Play", [this] { EnterCentred(); });

  auto& bus = Get<BingoBus>();
  const auto show = [this](const auto&) { Show(); };
  bus.On<rules::bingo::Rooms>(this, show);
  bus.On<rules::bingo::AllConnectedUsers>(this, show);
  bus.On<rules::bingo::FriendsByRoom>(this, show);
  bus.On<OnBingoChanged>(this, [this, suggested = std::string()](const auto&) mutable {
    ShowGoing();
    const int64_t chips = Get<BingoService>().Client.Account().Chips();
    if (std::exchange(m_chips, chips) != chips) Show();
    // The room that the server finds best comes to the middle, once.
    const auto& best = Get<BingoService>().Client.Place().Suggested();
    if (best == std::exchange(suggested, best) || best.empty()) return;
    m_centred = best;
    m_price = 0;
    Show();
  });
  Count();
}

engine::Routine BingoRoomsController::Count() {
  while (true) {
    co_await engine::RealSeconds(SecondsBetweenCounts);
    if (!m_isShown) continue;
    auto& client = Get<BingoService>().Client;
    client.Ask(rules::bingo::GetRooms{});  // for their pots
    client.Ask(rules::bingo::GetFriendsByRoom{});
    client.Ask(rules::bingo::AskAllConnectedUsers{});
  }
}

BingoRoomsController::Shown BingoRoomsController::ShownOf(const ListedRoom& room) const {
  const auto& service = Get<BingoService>();
  const std::string title = "ROOM_" + room.id;
  const auto& me = service.Client.Account();
  std::vector<Face> friends;
  if (const auto here = service.Rooms.Friends.find(room.id); here != service.Rooms.Friends.end())
    for (const auto& id : here->second) {
      const auto known = std::ranges::find(me.Friends, id, &rules::bingo::Friend::UserID);
      friends.push_back({id, known == me.Friends.end() ? std::string() : shell::PlayerName(known->Name),
                         PictureOf({.avatar_url = me.User.avatars.avatar_url}, id, "bust")});
    }
  const Entry entry = MayEnter(me, room);
  const bool isHere = room.id == service.Client.Place().In();
  return {.id = room.id,
          .title = shell::MobileLocalization::Get(title).empty() ? "" : title,
          .name = room.name,
          .kind = room.scheme,
          .picture = RoomPictureOf(room.scheme, room.name, room.image),
          .price = room.priceCard,
          .jackpot = room.jackPotReward,
          .players = room.totalUsers,
          .free = me.FreeCards(room.priceCard),
          .friends = friends,
          .isFull = room.totalUsers >= room.maxUsers,
          .isClosed = room.maintenance,
          .isLocked = entry == Entry::OnlyVip || entry == Entry::OnlySuperVip,
          .isBest = room.id == service.Client.Place().Suggested(),
          .isDear = !isHere && me.Chips() >= 0 && me.Chips() < room.priceCard && me.FreeCards(room.priceCard) == 0};
}

void BingoRoomsController::Show() {
  const auto& service = Get<BingoService>();
  auto rooms = service.Rooms.For(service.Client.Account());
  m_playing = service.Rooms.Playing;
  m_friends = 0;
  for (const auto& [_, friends] : service.Rooms.Friends) m_friends += int(friends.size());
  const auto* best = service.Rooms.Find(service.Client.Place().Suggested());
  if (!best && !rooms.empty()) best = &rooms.front();
  m_best = best ? shell::ForQml(ShownOf(*best)) : QVariantMap();
  m_vip = AnyOf("vip", m_vipRoom);
  m_superVip = AnyOf("supervip", m_superVipRoom);

  std::vector<int64_t> prices;
  for (const auto& room : rooms)
    if (prices.empty() || prices.back() != room.priceCard) prices.push_back(room.priceCard);
  m_price = std::clamp(m_price, 0, int(prices.size()));
  m_prices.clear();
  for (const int64_t price : prices) m_prices.append(qlonglong(price));
  std::ranges::stable_sort(rooms, {}, [this](const auto& room) { return std::ranges::find(m_sorted, room.id); });
  m_rooms.clear();
  m_current = 0;
  for (const auto& room : rooms) {
    if (m_price > 0 && room.priceCard != prices[size_t(m_price - 1)]) continue;
    if (room.id == m_centred || (m_centred.empty() && m_sorted.empty() && best && room.id == best->id))
      m_current = int(m_rooms.size());
    m_rooms.append(shell::ForQml(ShownOf(room)));
  }
  ShowGoing();
  Q_EMIT changed();
}

void BingoRoomsController::Sort() {
  m_order = (m_order + 1) % 4;
  const auto& service = Get<BingoService>();
  auto rooms = service.Rooms.For(service.Client.Account());  // by price
  const auto nameOf = [](const ListedRoom& room) {
    return QString::fromStdString(shell::MobileLocalization::GetOr("ROOM_" + room.id, room.name));
  };
  if (m_order == 1) std::ranges::stable_sort(rooms, std::greater(), &ListedRoom::jackPotReward);
  if (m_order == 2) std::ranges::stable_sort(rooms, std::greater(), &ListedRoom::totalUsers);
  if (m_order == 3)
    std::ranges::stable_sort(rooms, [&](const ListedRoom& one, const ListedRoom& other) {
      return nameOf(one).localeAwareCompare(nameOf(other)) < 0;
    });
  m_sorted.clear();
  for (const auto& room : rooms) m_sorted.push_back(room.id);
  Show();
  Centre(0);
}

QVariantMap BingoRoomsController::AnyOf(const std::string& scheme, std::string& chosen) {
  const auto& rooms = Get<BingoService>().Rooms;
  const auto* room = rooms.Find(chosen);
  if (!room) room = rooms.Any(scheme, m_chance);
  chosen = room ? room->id : std::string();
  return room ? shell::ForQml(ShownOf(*room)) : QVariantMap();
}

void BingoRoomsController::ShowGoing() {
  const auto& place = Get<BingoService>().Client.Place();
  Set(m_isInRoom, place.IsThere() && place.In() != Place::Lobby);
  Set(m_going, place.IsThere() ? std::string() : place.Wanted());
}

void BingoRoomsController::draw() { Get<BingoBus>().Send(OnRoomsDrawn{}); }

void BingoRoomsController::Centre(int index) {
  if (index < 0 || index >= int(m_rooms.size())) return;
  m_centred = m_rooms[index].toMap()[QStringLiteral("id")].toString().toStdString();
  Set(m_current, index);
}

void BingoRoomsController::EnterCentred() {
  if (m_current >= int(m_rooms.size())) return;
  const std::string room = m_rooms[m_current].toMap()[QStringLiteral("id")].toString().toStdString();
  m_entrance.GoTo(room, "BTN_OPEN_ROOM_" + room);
}

}  // namespace bingo
