#include "localportal/bingo/hall.h"

#include <algorithm>

#include "localportal/bingo/regulars.h"
#include "localportal/people/residents.h"
#include "localportal/profile/avatars.h"
#include "localportal/social/friendships.h"
#include "localportal/social/presence.h"
#include "localportal/store/payments.h"
#include "rules/bingo_company_messages.h"
#include "rules/refusals.h"

namespace localportal {

using namespace rules::bingo;

namespace {

constexpr int CardsToPay = 20;  // at least so many, before a room is suggested

bool IsForVips(const BingoRoom& room) { return room.Is().Scheme.find("vip") != std::string::npos; }

}  // namespace

BingoHall::BingoHall(Portal& portal)
    : m_portal(portal),
      m_bank(portal.Get<BingoBank>()),
      m_players(portal.Get<BingoPlayers>()),
      m_database(portal.Get<Database>()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_played (account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      " match TEXT NOT NULL, told TEXT NOT NULL)");
  rules::Chance printer(90);
  for (int i = 0; i < 200; ++i) m_strips.push_back(Strip(printer));
  for (const BingoRoom::Kind& kind : {BingoRoom::Kind{"201", "Rose Garden", "normal", 50},
                                      {"202", "Lighthouse", "normal", 100, "room-lighthouse"},
                                      {"203", "Night Express", "express", 100},
                                      {"204", "Thunder Loop", "turbo", 200},
                                      {"205", "Golden Theatre", "vip", 1'000},
                                      {"206", "Moon Palace", "supervip", 5'000}})
    m_rooms.push_back(std::make_unique<BingoRoom>(portal, *this, kind));

  m_reader.On<TakeSessionRequest>([this](Guest& who, const auto& request) { SignIn(who, request); });
  ServeAccounts();
  ServeRooms();
  // What concerns a match goes to the room where the player is.
  BingoRoom::Hears::Each([this]<class Wish>() {
    OnSignedIn<Wish>([this](Guest& who, const Wish& wish) {
      if (auto* room = Find(who.Room)) room->Take(who.Player, wish);
    });
  });
  portal.Get<Residents>().AtMove([this, life = LifeOf()](const Resident&) {
    if (life.Ended()) return;
    for (const auto& room : m_rooms) TellWhoCameAndWent(room->Is().Id);
  });
  portal.Get<Friendships>().AtNews([this, life = LifeOf()](const Friendships::News& news) {
    using Kind = Friendships::News::Kind;
    if (life.Ended() || (news.What != Kind::Made && news.What != Kind::Ended)) return;
    for (const int64_t one : {news.By, news.Other})
      if (Of(one)) Tell(one, FriendListOf(one));
  });
  portal.Get<Accounts>().AtSignOutEverywhere([this](int64_t player) { SendAway(player); });
  for (const auto add : Parts()) add(*this);
  TellExpected("%");
}

void BingoHall::Expect(const std::map<int64_t, BingoPlayed>& played) {
  for (const auto& [player, one] : played)
    m_database.Run("INSERT INTO bingo_played VALUES (?, ?, ?)", {player, one.Match, rules::ToJson(one)});
}

void BingoHall::TellExpected(const std::string& match) {
  m_database.Together([&] {
    const auto rows = m_database.Ask("SELECT account, told FROM bingo_played WHERE match LIKE ?", {match});
    m_database.Run("DELETE FROM bingo_played WHERE match LIKE ?", {match});
    for (const auto& row : rows) {
      BingoPlayed played;
      rules::FromJson(row.Text(1), played);
      AtPlayed(row.Int(0), played);
    }
  });
}

std::vector<void (*)(BingoHall&)>& BingoHall::Parts() {
  static std::vector<void (*)(BingoHall&)> parts;
  return parts;
}

template <class Request>
void BingoHall::OnSignedIn(std::function<void(Guest&, const Request&)> answer) {
  m_reader.On<Request>([answer](Guest& who, const Request& request) {
    if (who.Player) answer(who, request);
  });
}

void BingoHall::ServeAccounts() {
  OnSignedIn<LoginUserRequest>([this](Guest& who, const auto&) {
    Tell(who.Player, LoginResponse{});
    Tell(who.Player, MoneyUpdate{.totalReward = m_portal.Get<Accounts>().Find(who.Player)->Chips});
  });
  OnSignedIn<MoneyUpdateRequest>([this](Guest& who, const auto&) {
    Tell(who.Player, MoneyUpdate{.totalReward = m_portal.Get<Accounts>().Find(who.Player)->Chips});
  });

  OnSignedIn<SetUserPreferences>(
      [this](Guest& who, const SetUserPreferences& request) { m_players.SetPreferences(who.Player, request); });
  OnSignedIn<SetShowTutorial>([this](Guest& who, const SetShowTutorial& request) {
    if (!request.showTutorial) m_players.Teach(who.Player);  // nobody has paid yet if the lesson's own call was lost
    m_players.SetShowTutorial(who.Player, request.showTutorial);
    if (auto* room = Find(who.Room); room && !request.showTutorial) room->WaitForPupil(who.Player);
    Tell(who.Player, ShowTutorialSuccess{std::to_string(who.Player), request.showTutorial});
  });

  OnSignedIn<GetFriends>([this](Guest& who, const auto&) { Tell(who.Player, FriendListOf(who.Player)); });
  const auto other = [this](const std::string& id) {
    const auto account = m_portal.Get<Accounts>().WithId(id);
    return account ? account->Id : 0;
  };
  OnSignedIn<AddFriends>([this, other](Guest& who, const AddFriends& request) {
    const int64_t friendly = other(request.userID);
    const bool success = friendly && friendly != who.Player && !m_portal.Get<Friendships>().Ask(who.Player, friendly);
    Tell(who.Player, AddFriendsResponse{request.userID, success});
  });
  OnSignedIn<AddBlackList>([this, other](Guest& who, const AddBlackList& request) {
    const int64_t unwanted = other(request.userID);
    const bool success = unwanted && unwanted != who.Player;
    if (success) m_portal.Get<Friendships>().Blacklist(who.Player, unwanted);
    Tell(who.Player, AddBlackListResponse{request.userID, success});
  });
  OnSignedIn<RemoveFriend>([this, other](Guest& who, const RemoveFriend& request) {
    const int64_t former = other(request.userID);
    if (former) {
      m_portal.Get<Friendships>().End(who.Player, former);
      m_portal.Get<Friendships>().Unblacklist(who.Player, former);
    }
    Tell(who.Player, RemoveFriendResponse{request.userID, former != 0});
  });
}

void BingoHall::ServeRooms() {
  OnSignedIn<GetRooms>([this](Guest& who, const auto&) { Tell(who.Player, RoomsFor(who.Player)); });
  OnSignedIn<GetFriendsByRoom>([this](Guest& who, const auto&) { Tell(who.Player, FriendsOf(who.Player)); });
  OnSignedIn<AskAllConnectedUsers>([this](Guest& who, const auto&) {
    AllConnectedUsers told{.usersByRoom = Counts()};
    for (const auto& [_, count] : told.usersByRoom) told.totalUsersConnected += count;
    Tell(who.Player, told);
  });
  OnSignedIn<Join>([this](Guest& who, const Join& request) { Enter(who, request.id, request.id); });
  // Whoever comes back goes first where their cards play.
  OnSignedIn<QuickJoin>([this](Guest& who, const QuickJoin& request) {
    const auto room = std::ranges::find_if(m_rooms, [&](const auto& one) { return one->HasCardsOf(who.Player); });
    const bool isTurbo = request.mode == "TURBO";
    Enter(who, (isTurbo || room == m_rooms.end() ? BestFor(who.Player, isTurbo ? "turbo" : "normal") : **room).Is().Id,
          "quickJoin");
  });
  OnSignedIn<rules::bingo::Leave>([this](Guest& who, const rules::bingo::Leave& request) {
    if (who.Room != request.id) return Tell(who.Player, Rejected{request.id, "you are not there"});
    Leave(who, true);
    Tell(who.Player, Left{request.id});
  });
}

BingoRoom* BingoHall::Find(const std::string& room) {
  const auto found = std::ranges::find(m_rooms, room, [](const auto& one) { return one->Is().Id; });
  return found == m_rooms.end() ? nullptr : found->get();
}

BingoHall::Guest* BingoHall::Of(int64_t player) {
  const auto found = std::ranges::find(m_guests, player, [](const auto& guest) { return guest->Player; });
  return found == m_guests.end() ? nullptr : found->get();
}

engine::Routine BingoHall::Came(SocketLine line) {
  co_await engine::RealSeconds(Patience);
  const auto found = std::ranges::find(m_guests, line, [](const auto& guest) { return guest->Line; });
  if (found == m_guests.end() || !(*found)->Player) line.Close(1008, "sign in first");
}

void BingoHall::Heard(const SocketLine& line, const std::string& frame) {
  auto found = std::ranges::find(m_guests, line, [](const auto& guest) { return guest->Line; });
  if (found == m_guests.end()) {
    m_guests.push_back(std::make_shared<Guest>(line));
    found = m_guests.end() - 1;
  }
  const auto guest = *found;  // stays until the answer is finished, even if the line breaks under it
  m_reader.Read(frame, *guest);
}

void BingoHall::Gone(const SocketLine& line) {
  const auto found = std::ranges::find(m_guests, line, [](const auto& guest) { return guest->Line; });
  if (found == m_guests.end()) return;
  const auto guest = std::move(*found);
  m_guests.erase(found);
  Leave(*guest, false);
}

void BingoHall::SignIn(Guest& guest, const TakeSessionRequest& request) {
  const auto account = m_portal.Get<Accounts>().Of({Path, {{"authorization", request.id}}});
  if (!account || account->IdText() != request.clientUUID) return guest.Line.Close(1008, "sign in first");
  if (guest.Player && guest.Player != account->Id) return guest.Line.Close(1008, "somebody else is here");
  if (Guest* older = Of(account->Id); older && older != &guest) {
    const SocketLine line = older->Line;
    line.Send(ToFrame(Rejected{{}, rules::refusals::AlreadyConnected}));
    Gone(line);
    line.Close();
  }
  guest.Player = account->Id;
  Tell(guest.Player, TakeSessionResponse{account->IdText()});
  auto& payments = m_portal.Get<Payments>();
  UserLoginProfile user;
  user.profile.mjID = account->Id;
  user.profile.ID = account->IdText();
  user.profile.alias = account->Username;
  user.profile.economy = {"chips", account->Chips};
  user.profile.avatars = Portrait(account->Id).avatar;
  user.profile.payment_segment = {payments.HasEverBought(account->Id), payments.HasBoughtDearest(account->Id)};
  BingoLoginProfile bingo;
  m_players.Fill(account->Id, user.profile, bingo.profile);
  user.profile.experience = LevelOf(account->Id);
  bingo.profile.initialRooms = RoomsFor(account->Id).rooms.roomsList;
  GameLoginProfile game;
  AtSignIn({account->Id, user.profile, game.profile, bingo.profile});
  Tell(guest.Player, user);  // first: its preferences replace what the other one says
  Tell(guest.Player, game);
  Tell(guest.Player, bingo);
}

LevelProgression BingoHall::LevelOf(int64_t player) {
  int points = 0;
  for (const auto& room : m_rooms) points += room->PointsOf(player);
  return m_players.Level(player, points);
}

void BingoHall::TellProfile(int64_t player) {
  if (!Of(player)) return;
  UserAccount user;
  BingoLoginProfile told;
  m_players.Fill(player, user, told.profile);
  told.profile.initialRooms = RoomsFor(player).rooms.roomsList;
  Tell(player, told);
}

void BingoHall::Enter(Guest& guest, const std::string& id, const std::string& wish) {
  const int64_t player = guest.Player;
  auto* room = Find(id);
  if (!guest.Room.empty() || (!room && id != Lobby)) return Tell(player, Rejected{wish, "not from here"});
  if (room)
    if (const auto reason = Refusal(player, *room); !reason.empty()) return Tell(player, Rejected{wish, reason});
  guest.Room = id;
  for (const auto& other : m_rooms)
    if (other.get() != room) other->Forget(player);
  if (!room)
    return Tell(player, Joined{.id = id,
                               .room = {.id = id, .name = id},
                               .cardBonus = m_players.Bonus(player, BingoPlayers::DearestFreeCard),
                               .gemsPriceForCard = BingoRoom::GemsForCard(0)});
  room->Come(player);
  Tell(player, Subscribed{id});  // to the room's chat
  TellWhoCameAndWent(id);
  ConnectedUsers people;
  for (const int64_t one : m_people[id]) people.chatUsers.push_back(ChatUserOf(one));
  people.total = int(people.chatUsers.size());
  Tell(player, people);
  AtCome(player, id);
}

void BingoHall::Leave(Guest& guest, bool byWish) {
  const std::string id = std::exchange(guest.Room, {});
  auto* room = Find(id);
  if (!room) return;
  byWish ? room->Leave(guest.Player) : room->Go(guest.Player);
  TellWhoCameAndWent(id);
  AtGo(guest.Player, id);
}

void BingoHall::SendAway(int64_t player) {
  const Guest* guest = Of(player);
  if (!guest) return;
  const SocketLine line = guest->Line;
  Gone(line);
  line.Close();
}

std::string BingoHall::RoomOf(int64_t player) {
  const Guest* guest = Of(player);
  return guest ? guest->Room : std::string();
}

std::vector<int64_t> BingoHall::PlayersIn(const std::string& room) const {
  std::vector<int64_t> players;
  for (const auto& guest : m_guests)
    if (guest->Player && guest->Room == room) players.push_back(guest->Player);
  return players;
}

std::string BingoHall::Refusal(int64_t player, const BingoRoom& room) {
  if (FullRooms > 0 && FullRooms-- > 0) return rules::refusals::RoomIsFull;
  if (room.Is().Id == ClosedRoom) return "the room is closed";
  if (room.HasCardsOf(player)) return {};  // their place is kept
  if (Counts()[room.Is().Id] >= MostPlayers) return rules::refusals::RoomIsFull;
  auto& payments = m_portal.Get<Payments>();
  if (room.Is().Scheme == "vip" && !payments.HasEverBought(player)) return rules::refusals::OnlyForVips;
  if (room.Is().Scheme == "supervip" && !payments.HasBoughtDearest(player)) return rules::refusals::OnlyForVips;
  return {};
}

const BingoRoom& BingoHall::BestFor(int64_t player, const std::string& scheme) {
  const int64_t chips = m_portal.Get<Accounts>().Find(player)->Chips;
  const auto counts = Counts();
  const BingoRoom* best = nullptr;
  for (const auto& room : m_rooms) {
    if (IsForVips(*room) || (scheme == "turbo") != (room->Is().Scheme == "turbo")) continue;
    if (best && room->Is().Price * CardsToPay > chips) continue;
    if (!best || counts.at(room->Is().Id) > counts.at(best->Is().Id)) best = room.get();
  }
  return best ? *best : *m_rooms.front();
}

std::map<std::string, int> BingoHall::Counts() const {
  std::map<std::string, int> counts;
  for (const auto& room : m_rooms) counts[room->Is().Id] = room->Heads();
  return counts;
}

rules::bingo::Rooms BingoHall::RoomsFor(int64_t player) {
  rules::bingo::Rooms told;
  const auto friends = FriendsOf(player).friendsByRoom;
  for (const auto& room : m_rooms) {
    const auto& is = room->Is();
    const auto known = friends.find(is.Id);
    told.rooms.roomsList.push_back({.id = is.Id,
                                    .maintenance = is.Id == ClosedRoom,
                                    .name = is.Name,
                                    .jackPotReward = room->Jackpot().Pot,
                                    .priceCard = is.Price,
                                    .maxUsers = MostPlayers,
                                    .totalUsers = room->Heads(),
                                    .image = is.Picture,
                                    .scheme = is.Scheme,
                                    .friends = known == friends.end() ? 0 : int(known->second.size())});
    told.totalPlayers += room->Heads();
  }
  return told;
}

FriendsByRoom BingoHall::FriendsOf(int64_t player) {
  FriendsByRoom told;
  auto friends = m_portal.Get<Friendships>().FriendsOf(player);
  std::erase_if(friends, [this](int64_t one) { return !m_portal.Get<Presence>().IsOnline(one); });
  for (const auto& room : m_rooms)
    for (const int64_t one : PeopleIn(room->Is().Id))
      if (std::ranges::count(friends, one)) told.friendsByRoom[room->Is().Id].push_back(std::to_string(one));
  return told;
}

Friends BingoHall::FriendListOf(int64_t player) {
  auto& friendships = m_portal.Get<Friendships>();
  const auto listed = [this](const std::vector<int64_t>& accounts) {
    std::vector<Friend> list;
    for (const int64_t one : accounts)
      if (const auto account = m_portal.Get<Accounts>().Find(one))
        list.push_back({account->IdText(), account->Username});
    return list;
  };
  return {listed(friendships.FriendsOf(player)), listed(friendships.BlacklistOf(player))};
}

Player BingoHall::Portrait(int64_t account) {
  const auto found = m_portal.Get<Accounts>().Find(account);
  if (!found) return {.id = std::to_string(account)};
  return {.id = found->IdText(),
          .name = found->Username,
          .chips = found->Chips,
          .avatar = BingoAvatar(m_portal, AvatarHashOf(m_portal, *found))};
}

std::set<int64_t> BingoHall::PeopleIn(const std::string& room) {
  std::set<int64_t> people;
  for (const auto& guest : m_guests)
    if (guest->Player && guest->Room == room) people.insert(guest->Player);
  auto& residents = m_portal.Get<Residents>();
  for (const auto& one : residents.All())
    if (const auto at = residents.WhereIs(one.Id); at && at->Game == "bingo" && at->Table == room)
      people.insert(one.Id);
  return people;
}

ChatUser BingoHall::ChatUserOf(int64_t account) {
  const Player who = Portrait(account);
  ChatUser user{.userID = who.id,
                .nickname = who.name,
                .avatar = who.avatar,
                .level = who.level,
                .chips = who.chips,
                .connected = true};
  AtFace(user);
  return user;
}

void BingoHall::TellWhoCameAndWent(const std::string& room) {
  auto& told = m_people[room];
  const auto now = PeopleIn(room);
  const auto before = std::exchange(told, now);
  const auto tellAll = [&](const auto& message) {
    for (const auto& guest : std::vector(m_guests))
      if (guest->Room == room) Tell(guest->Player, message);
  };
  for (const int64_t one : before)
    if (!now.contains(one)) tellAll(DisconnectedUser{std::to_string(one)});
  for (const int64_t one : now)
    if (!before.contains(one)) tellAll(ConnectedUser{ChatUserOf(one)});
}

void BingoHall::Send(int64_t player, const std::string& frame) {
  const Guest* guest = Of(player);
  if (!guest) return;
  const SocketLine line = guest->Line;  // the guest goes with it
  if (CutBefore > 0 && --CutBefore == 0)
    line.Cut();
  else
    line.Send(frame);
}

std::string BingoHall::NextMatchId(const BingoRoom& room) const {
  return NameOf(room, room.Played() + (room.IsPlaying() ? 1 : 0));
}

const Serves bingo([](Portal& portal) {
  portal.Get<BingoBank>();  // gives back what is owed, before anybody looks at their chips
  portal.Get<WebSockets>().On(
      BingoHall::Path,
      {.OnOpen = [&portal](SocketLine line) { portal.Get<BingoHall>().Came(line); },
       .OnText = [&portal](SocketLine line, const std::string& text) { portal.Get<BingoHall>().Heard(line, text); },
       .OnClose =
           [&portal, life = portal.LifeOf()](SocketLine line) {
             if (!life.Ended()) portal.Get<BingoHall>().Gone(line);
           }});
});

}  // namespace localportal
