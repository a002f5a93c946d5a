// Rooms: named places for the tables of one game. The public ones are the same for all; a private one is entered with
// its name and password.
#include <algorithm>
#include <deque>

#include "engine/loop.h"
#include "engine/plain_name.h"
#include "localportal/accounts/passwords.h"
#include "localportal/tables/tables.h"
#include "quillongames/api/game/rooms/rooms.rpc.h"

namespace localportal {
namespace {

using engine::Status;
namespace rooms = quillongames::api::game::rooms;

constexpr int Rounds = 20'000;
constexpr size_t MostGuesses = 10;
constexpr double SecondsToGuess = 300;
constexpr size_t ShownTables = 3;
constexpr size_t LongestRoomName = 60;  // of a room, and of its password

class Rooms {
 public:
  explicit Rooms(Portal& portal) : m_portal(portal), m_database(portal.Get<Database>()) {
    m_database.Run(
        "CREATE TABLE IF NOT EXISTS private_rooms (id TEXT PRIMARY KEY, game TEXT NOT NULL, creator INTEGER NOT NULL,"
        "name TEXT NOT NULL, password TEXT NOT NULL, UNIQUE (game, name))");
    AddFoldedNames();
    m_database.Run(  // who knows the password
        "CREATE TABLE IF NOT EXISTS room_guests (room TEXT NOT NULL, player INTEGER NOT NULL, "
        "PRIMARY KEY (room, player))");
  }

  static std::vector<rooms::Room> PublicOf(const std::string& game) {
    std::vector<rooms::Room> list;
    if (const auto* kind = GameKind::Named(game))
      for (const auto& name : kind->Rooms) list.push_back(Told(game + ":" + name, game, name, false));
    return list;
  }

  // What is slow about a password: to compare it with the room's, and to make the hash for a new room. Whoever makes
  // theirs once more may never have heard that it is there.
  Portal::Work Compare(const std::string& game, const std::string& name, const std::string& password) {
    const auto known = Named(game, name);
    if (known.empty() || password.size() > LongestRoomName) return {};
    return
        [password, hash = known.front().Text(1)] { return Passwords::Matches(password, hash) ? hash : std::string(); };
  }
  Portal::Work Hash(const Account& who, const std::string& game, const std::string& name, const std::string& password) {
    const auto known = Named(game, name);
    if (IsOwn(who, known, name)) return Compare(game, name, password);
    if (!IsSound(game, name, password) || !known.empty()) return {};
    return [password] { return Passwords::Hash(password, Rounds); };
  }

  // A wrong name and a wrong password are refused alike, and so is anything after too many of them.
  Answer<rooms::Room> Enter(const Account& who, const std::string& game, const std::string& name,
                            const std::string& fitting) {
    const auto known = Named(game, name);
    auto& wrong = m_wrong[who.Id];
    const double now = engine::Loop::Current().RealTime();
    while (!wrong.empty() && now > wrong.front() + SecondsToGuess) wrong.pop_front();
    const bool isGuessing = wrong.size() >= MostGuesses;
    const bool isRight = !known.empty() && fitting == known.front().Text(1);
    if (!isRight && !isGuessing) wrong.push_back(now);
    if (!isRight || isGuessing) return Refusal{Status::PermissionDenied, "no such room, or another password"};
    Admit(known.front().Text(0), who.Id);
    return Told(known.front().Text(0), game, known.front().Text(2), true);
  }

  Answer<rooms::Room> Make(const Account& who, const rooms::CreatePrivateRequest& wish, const std::string& hash) {
    const auto &game = wish.game_id(), &name = wish.name();
    if (!IsSound(game, name, wish.password()))
      return Refusal{Status::InvalidArgument, "a room needs a game, a name and a password"};
    const auto known = Named(game, name);
    if (IsOwn(who, known, name) && hash == known.front().Text(1)) return Told(known.front().Text(0), game, name, true);
    if (!known.empty()) return Refusal{Status::AlreadyExists, "there is such a room"};
    const std::string id = game + ":" + Passwords::Random(8) + ":" + name;
    m_database.Together([&] {
      m_database.Run("INSERT INTO private_rooms (id, game, creator, name, password, folded) VALUES (?, ?, ?, ?, ?, ?)",
                     {id, game, who.Id, name, hash, Folded(name)});
      Admit(id, who.Id);
    });
    return Told(id, game, name, true);
  }

  bool Admits(const std::string& room, int64_t player) {
    return !m_database.Ask("SELECT 1 FROM room_guests WHERE room = ? AND player = ?", {room, player}).empty();
  }

  bool IsPrivate(const std::string& id) {
    return !m_database.Ask("SELECT 1 FROM private_rooms WHERE id = ?", {id}).empty();
  }

  bool Has(const std::string& id, const std::string& game, int64_t player) {
    const auto open = PublicOf(game);
    return std::ranges::count(open, id, &rooms::Room::id) > 0 ||
           (Admits(id, player) &&
            !m_database.Ask("SELECT 1 FROM private_rooms WHERE id = ? AND game = ?", {id, game}).empty());
  }

  // Somebody looks into the room: there is always a table where they can sit down.
  std::vector<Table*> TablesFor(const Account& who, const std::string& id) {
    auto& tables = m_portal.Get<Tables>();
    const std::string game = id.substr(0, id.find(':'));
    std::vector<Table*> here;
    for (auto* table : tables.All())
      if (table->Meta("@room_id") == id) here.push_back(table);
    const auto open = PublicOf(game);
    if (std::ranges::count(open, id, &rooms::Room::id))
      tables.Furnish(game, id, GameKind::Named(game)->BetIn ? 1 : ShownTables, here);
    else if (!Admits(id, who.Id))
      here.clear();
    Tables::Shorten(here);
    return here;
  }

 private:
  static bool IsSound(const std::string& game, const std::string& name, const std::string& password) {
    return GameKind::Named(game) && !name.empty() && !password.empty() && name.size() <= LongestRoomName &&
           password.size() <= LongestRoomName;
  }
  void Admit(const std::string& room, int64_t player) {
    m_database.Run("INSERT OR IGNORE INTO room_guests (room, player) VALUES (?, ?)", {room, player});
  }
  static std::string Folded(const std::string& name) { return engine::PlainName(name).toStdString(); }
  // Rooms from before have none, or others.
  void AddFoldedNames() {
    if (m_database.Ask("SELECT 1 FROM pragma_table_info('private_rooms') WHERE name = 'folded'").empty())
      m_database.Run("ALTER TABLE private_rooms ADD COLUMN folded TEXT NOT NULL DEFAULT ''");
    m_database.Together([this] {
      for (const auto& room : m_database.Ask("SELECT id, name, folded FROM private_rooms"))
        if (const auto folded = Folded(room.Text(1)); folded != room.Text(2))
          m_database.Run("UPDATE private_rooms SET folded = ? WHERE id = ?", {folded, room.Text(0)});
    });
    m_database.Run("CREATE INDEX IF NOT EXISTS rooms_by_name ON private_rooms (game, folded)");
  }
  // People tell each other its name, and phones begin with a capital and end with a blank. The one that is written most
  // alike comes first.
  std::vector<Database::Row> Named(const std::string& game, const std::string& name) {
    return m_database.Ask(
        "SELECT id, password, name, creator FROM private_rooms WHERE game = ? AND folded = ? "
        "ORDER BY name = ? DESC, name = ? COLLATE NOCASE DESC",
        {game, Folded(name), name, name});
  }
  static bool IsOwn(const Account& who, const std::vector<Database::Row>& known, const std::string& name) {
    return !known.empty() && known.front().Text(2) == name && known.front().Int(3) == who.Id;
  }
  static rooms::Room Told(const std::string& id, const std::string& game, const std::string& name, bool isPrivate) {
    rooms::Room room;
    room.set_id(id);
    room.set_game_id(game);
    room.set_name(name);
    room.set_private_(isPrivate);
    return room;
  }

  Portal& m_portal;
  Database& m_database;
  std::map<int64_t, std::deque<double>> m_wrong;  // when each player was wrong
};

rooms::Group Summary(const Table& table) {
  const group::Group record = table.Record();
  rooms::Group told;
  told.set_id(record.id());
  told.set_name(record.name());
  told.set_game_id(record.game_id());
  told.set_match_id(record.match_id());
  *told.mutable_match_descriptor() = record.match_descriptor();
  *told.mutable_created_at() = record.created_at();
  for (const auto& member : record.members()) {
    auto& one = *told.add_members();
    one.set_player_id(member.player().id());
    one.set_player_name(member.player().name());
    one.set_player_avatar_url(member.player().avatar_url());
    one.set_position(member.position());
    one.set_ready(member.ready());
    one.set_ghost(member.ghost());
  }
  auto& options = *told.mutable_options();
  options.set_language(record.options().language());
  options.set_capacity(record.capacity());
  // Between two matches there is nothing to see.
  options.set_spectators(record.options().spectators() && table.At() != Table::Stage::Voting);
  options.set_private_(record.options().private_());
  options.set_joinable(record.options().joinable());
  return told;
}

template <class Response>
Answer<Response> WithRoom(const Answer<rooms::Room>& room) {
  if (room.Refused()) return *room.Refused();
  Response response;
  *response.mutable_room() = room.Given();
  return response;
}

// A signed-in player's call with a password, which is hashed or compared beside the main thread.
template <class Method, class Prepare, class Serve>
void OnPassword(Portal& portal, const Prepare& prepare, const Serve& serve) {
  using Request = typename Method::Request;
  using Response = typename Method::Response;
  portal.OnPrepared<Method>(
      [&portal, prepare](const Caller& caller, const Request& request) {
        const auto who = portal.Get<Accounts>().Of(caller);
        return who ? prepare(portal.Get<Rooms>(), *who, request) : Portal::Work();
      },
      [&portal, serve](const Caller& caller, const Request& request, const std::string& done) -> Answer<Response> {
        const auto who = portal.Get<Accounts>().Of(caller);
        if (!who) return Refusal{Status::Unauthenticated, "sign in first"};
        return WithRoom<Response>(serve(portal.Get<Rooms>(), *who, request, done));
      });
}

const Serves roomsServed([](Portal& portal) {
  OnSignedIn<rpc::Rooms::List>(portal, [](const Account&, const rooms::ListRequest& request) {
    rooms::ListResponse response;
    for (const auto& room : Rooms::PublicOf(request.game_id())) *response.add_rooms() = room;
    return response;
  });
  OnPassword<rpc::Rooms::Login>(
      portal,
      [](Rooms& rooms, const Account&, const rooms::LoginRequest& request) {
        return rooms.Compare(request.game_id(), request.name(), request.password());
      },
      [](Rooms& rooms, const Account& who, const rooms::LoginRequest& request, const std::string& fitting) {
        return rooms.Enter(who, request.game_id(), request.name(), fitting);
      });
  OnPassword<rpc::Rooms::CreatePrivate>(
      portal,
      [](Rooms& rooms, const Account& who, const rooms::CreatePrivateRequest& request) {
        return rooms.Hash(who, request.game_id(), request.name(), request.password());
      },
      [](Rooms& rooms, const Account& who, const rooms::CreatePrivateRequest& request, const std::string& hash) {
        return rooms.Make(who, request, hash);
      });
  OnSignedIn<rpc::Rooms::Groups>(portal, [&portal](const Account& who, const rooms::GroupsRequest& request) {
    rooms::GroupsResponse response;
    for (const auto* table : portal.Get<Rooms>().TablesFor(who, request.room_id())) {
      response.add_groups(table->Id());
      *response.add_results() = Summary(*table);
    }
    return response;
  });
  portal.On<rpc::Rooms::AppendGroup>(
      [&portal](const Caller& who, const rooms::AppendGroupRequest& request) -> Answer<rooms::AppendGroupResponse> {
        const auto table = CalledTable(portal, who, request.group_id(), request.player_id());
        if (table.Refused()) return *table.Refused();
        if (!table.Given()->Meta("@room_id").empty()) return rooms::AppendGroupResponse();  // it stays where it is
        if (table.Given()->Record().members_size() > 0) return Refusal{Status::PermissionDenied, "others sit there"};
        const std::string game = table.Given()->GameId();
        const std::string room = request.room_id().empty() ? Rooms::PublicOf(game).front().id() : request.room_id();
        if (!HasRoom(portal, room, game, portal.Get<Accounts>().Of(who)->Id))
          return Refusal{Status::NotFound, "no such room"};
        table.Given()->PutInto(room);
        return rooms::AppendGroupResponse();
      });
});

}  // namespace

bool HasRoom(Portal& portal, const std::string& room, const std::string& game, int64_t player) {
  return portal.Get<Rooms>().Has(room, game, player);
}

bool IsPrivateRoom(Portal& portal, const std::string& room) { return portal.Get<Rooms>().IsPrivate(room); }

bool KnowsRoom(Portal& portal, const std::string& room, int64_t player) {
  return portal.Get<Rooms>().Admits(room, player);
}

}  // namespace localportal
