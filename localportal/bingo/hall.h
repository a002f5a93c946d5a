#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/signal.h"
#include "localportal/bingo/room.h"
#include "localportal/websockets.h"

namespace localportal {

// The bingo server: its lines, who is at the other end, and its rooms.
class BingoHall : public engine::Owner {
 public:
  static constexpr const char* Path = "/bingo";
  static constexpr const char* Lobby = "137";
  static constexpr int MostPlayers = 120;  // in a room
  static constexpr double Patience = 15;   // seconds for a stranger to sign in

  explicit BingoHall(Portal& portal);
  ~BingoHall() { EndLife(); }

  BingoRoom* Find(const std::string& room);
  const std::vector<std::unique_ptr<BingoRoom>>& Rooms() const { return m_rooms; }
  BingoBank& Bank() { return m_bank; }
  BingoPlayers& Players() { return m_players; }
  // A player or resident, as the others see them.
  rules::bingo::Player Portrait(int64_t account);

  // To a player who may be away by now: then it is lost, and Welcome tells it when they come back.
  template <rules::bingo::Message Told>
  void Tell(int64_t player, const Told& message) {
    if (player && Of(player)) Send(player, rules::bingo::ToFrame(message));
  }
  void Send(int64_t player, const std::string& frame);
  // With the points that running matches have brought so far.
  rules::bingo::LevelProgression LevelOf(int64_t player);
  void TellProfile(int64_t player);  // gems and free cards, as at their sign-in

  // What there is in the hall besides rooms and matches: chat, gifts, albums, small games. Each is made with it, as
  // `static const BingoHall::Has<BingoChat> chat;` says, and hears here what it needs.
  template <class Part>
  Part& With() {
    auto& part = m_parts[typeid(Part)];
    if (!part) part = std::make_shared<Part>(m_portal, *this);
    return *static_cast<Part*>(part.get());
  }
  template <class Part>
  struct Has {
    Has() {
      Parts().push_back([](BingoHall& hall) { hall.With<Part>(); });
    }
  };
  // From players who are signed in, wherever they are.
  template <rules::bingo::Message Request>
  void On(std::function<void(int64_t player, const Request&)> take) {
    m_reader.On<Request>([take = std::move(take)](Guest& who, const Request& request) {
      if (who.Player) take(who.Player, request);
    });
  }
  struct SignedIn {
    int64_t Player;
    rules::bingo::UserAccount& User;
    rules::bingo::GameProfile& Game;
    rules::bingo::BingoProfile& Bingo;
  };
  engine::Signal<const SignedIn&> AtSignIn;        // adds what else the player is to be told, or sends them away
  engine::Signal<rules::bingo::ChatUser&> AtFace;  // how others see somebody in the room
  engine::Signal<int64_t, const std::string&> AtCome, AtGo;  // a player, into which room and out of it
  engine::Signal<const BingoRoom&, const rules::bingo::PrizeCalled&> AtPrize;
  // A match has ended, for each player who held cards in it; nothing has been told of that yet.
  engine::Signal<int64_t, const BingoPlayed&> AtPlayed;
  // What a match that begins will have been for its players. AtPlayed tells it at the end, or when the portal begins
  // again.
  void Expect(const std::map<int64_t, BingoPlayed>& played);
  void TellExpected(const std::string& match);

  bool IsHere(int64_t player) { return Of(player) != nullptr; }
  // Where a player is; empty if they are not signed in.
  std::string RoomOf(int64_t player);
  // Players and residents, who have a profile to look at.
  std::set<int64_t> PeopleIn(const std::string& room);
  rules::bingo::ChatUser ChatUserOf(int64_t account);
  // To all players in a room.
  template <rules::bingo::Message Told>
  void TellRoom(const std::string& room, const Told& message) {
    for (const int64_t one : PlayersIn(room)) Tell(one, message);
  }
  std::vector<int64_t> PlayersIn(const std::string& room) const;
  // Ends the player's line, once they have heard why.
  void SendAway(int64_t player);

  engine::Routine Came(SocketLine line);  // who doesn't sign in soon has to go
  void Heard(const SocketLine& line, const std::string& frame);
  void Gone(const SocketLine& line);

  // Stakes are kept for a match by this name.
  std::string MatchId(const BingoRoom& room) const { return NameOf(room, room.Played()); }
  std::string NextMatchId(const BingoRoom& room) const;
  // Six cards; they are printed once.
  const std::vector<std::vector<int>>& AnyStrip(rules::Chance& chance) const { return chance.OneOf(m_strips); }

  // What goes wrong, for tests: the next rooms are full; the line breaks before the frame with this number from now.
  int FullRooms = 0, CutBefore = 0;
  std::string ClosedRoom;
  bool IsTerse = false;    // leaves out what the app can do without
  int LeastRegulars = 30;  // and up to twice as many
  int FirstSuperBall = SettledBingo::FirstSuperBall;

 private:
  struct Guest {
    SocketLine Line;
    int64_t Player = 0;  // nobody yet
    std::string Room = {};
  };
  std::string NameOf(const BingoRoom& room, int match) const { return room.Is().Id + "-" + std::to_string(match); }
  Guest* Of(int64_t player);
  template <class Request>
  void OnSignedIn(std::function<void(Guest&, const Request&)> answer);
  void ServeAccounts();
  void ServeRooms();

  void SignIn(Guest& guest, const rules::bingo::TakeSessionRequest& request);
  void Enter(Guest& guest, const std::string& room, const std::string& wish);
  void Leave(Guest& guest, bool byWish);
  // Why this player may not come in; empty if they may.
  std::string Refusal(int64_t player, const BingoRoom& room);
  // The fullest room of a kind that the player can pay for a while.
  const BingoRoom& BestFor(int64_t player, const std::string& scheme);
  std::map<std::string, int> Counts() const;
  rules::bingo::Rooms RoomsFor(int64_t player);
  rules::bingo::FriendsByRoom FriendsOf(int64_t player);
  rules::bingo::Friends FriendListOf(int64_t player);

  static std::vector<void (*)(BingoHall&)>& Parts();
  void TellWhoCameAndWent(const std::string& room);

  Portal& m_portal;
  BingoBank& m_bank;
  BingoPlayers& m_players;
  Database& m_database;
  std::vector<std::vector<std::vector<int>>> m_strips;
  std::vector<std::shared_ptr<Guest>> m_guests;
  std::vector<std::unique_ptr<BingoRoom>> m_rooms;
  std::map<std::string, std::set<int64_t>> m_people;  // by room, as its players have been told
  rules::bingo::Reader<Guest&> m_reader;
  std::map<std::type_index, std::shared_ptr<void>> m_parts;  // they go first
};

}  // namespace localportal
