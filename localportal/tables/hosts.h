#pragma once
#include <map>
#include <optional>

#include "localportal/accounts/accounts.h"
#include "localportal/tables/game.h"

namespace localportal {

// A table that somebody can ask for.
struct Preset {
  std::string Id;
  rules::Choice Chosen;
  int Seats = 0;
  int64_t Access = 0;  // chips that one must have to sit down
  Any Options;
  std::map<std::string, std::string> Meta;  // as the tables made from it carry it
};

// The vote for another match: how it is told, and the call that votes, for peers.
struct Ballot {
  std::function<Any(const std::string& match, int64_t startedAt, double seconds)> Started;
  std::function<Any(const std::string& match, const std::string& player, bool accepts)> Voted;
  std::function<Any(const std::string& match)> Finished;
  std::function<Any(bool accepts)> Call;
  const char* Path = nullptr;
};

// All that the tables know of a game.
struct GameKind {
  std::string Id;
  const rules::Offer* Offer = nullptr;
  std::function<std::unique_ptr<Game>()> Make;
  std::function<TableFor<Any>(const rules::Choice&)> Means;
  std::map<std::string, const char*> Paths;  // of its calls, by the full name of their request
  std::optional<Ballot> Vote;
  std::vector<std::string> Rooms = {"casuals", "beginners", "friends", "vip"};  // each has a text "ROOM_" + its name

  // Where rooms differ by what may be staked there: the least bet.
  std::function<uint32_t(const std::string& room)> BetIn;

  // Of rooms that the lobby shows as cards, one for each preset: a text key, and words beside it.
  struct Card {
    std::string Name, Description;
  };
  std::function<GameKind::Card(const rules::Choice&)> Room;
  // What a preset is called after the game's id: "Pro". Without it, the choice is its name.
  std::function<std::string(const rules::Choice&)> PresetName;

  // A small game beside everything else that the player does: nobody is at its table, and no ranking counts it.
  bool IsMiniGame = false;
  // If it has a pot: what all of its tables are told of what is in it now, and of who has won it, if somebody has.
  std::function<std::vector<Any>(const std::string& match, const std::string& winner, int64_t won, int64_t now)>
      PotChanged;

  const std::vector<Preset>& Presets() const;
  const Preset* Find(const std::string& preset) const;

  static std::map<std::string, GameKind>& All();
  // Null if there is no such game.
  static const GameKind* Named(const std::string& id);

 private:
  mutable std::vector<Preset> m_presets;
};

// The request that a game's Choose made, with the table's and the player's id filled in.
Any AsCall(const Any& move, const std::string& table, const std::string& player);

// What a game's calls do at the table that they name.
Answer<std::string> MoveAt(Portal& portal, const Caller& who, const std::string& table, const std::string& player,
                           const Any& move);
// The match as the caller sees it.
Answer<Any> SeenAt(Portal& portal, const Caller& who, const std::string& table, const std::string& player);
Answer<std::string> VoteAt(Portal& portal, const Caller& who, const std::string& table, const std::string& player,
                           bool accepts);

// A game introduces itself in its file: `const Hosts<RummyGame> rummy("rummy", rules::rummy::Offered());`
template <class Game_>
struct Hosts {
  Hosts(const char* id, const rules::Offer& offer) : m_serves([](Portal& portal) { Serve(portal); }) {
    GameKind kind;
    kind.Id = id;
    kind.Offer = &offer;
    kind.Make = [] { return std::make_unique<Game_>(); };
    kind.Means = [](const rules::Choice& choice) {
      const auto table = Game_::Means(choice);
      return TableFor<Any>{table.Seats, Packed(table.Has), table.Access};
    };
    AddPaths(typename Game_::Moves(), kind);
    if constexpr (requires { typename Game_::Vote; }) kind.Vote = BallotOf<typename Game_::Vote>();
    if constexpr (requires { Game_::Rooms(); }) kind.Rooms = Game_::Rooms();
    if constexpr (requires { Game_::Room; }) kind.Room = Game_::Room;
    if constexpr (requires { Game_::LeastBetIn(std::string()); }) kind.BetIn = Game_::LeastBetIn;
    if constexpr (requires { Game_::PresetName; }) kind.PresetName = Game_::PresetName;
    if constexpr (requires { Game_::IsMiniGame; }) kind.IsMiniGame = Game_::IsMiniGame;
    if constexpr (requires { Game_::PotChanged; }) kind.PotChanged = Game_::PotChanged;
    GameKind::All()[id] = std::move(kind);
  }

 private:
  template <class... Method>
  static void AddPaths(Calls<Method...>, GameKind& kind) {
    ((kind.Paths[Method::Request::descriptor()->full_name()] = Method::Path), ...);
  }
  template <class Vote>
  static Ballot BallotOf() {
    return {[](const std::string& match, int64_t startedAt, double seconds) {
              typename Vote::Started event;
              event.set_match_id(match);
              event.mutable_started_at()->set_seconds(startedAt);
              *event.mutable_duration() = For(seconds);
              return Packed(event);
            },
            [](const std::string& match, const std::string& player, bool accepts) {
              typename Vote::Voted event;
              event.set_match_id(match);
              event.set_player_id(player);
              event.set_vote(decltype(event.vote())(accepts ? Accepts : Refuses));
              return Packed(event);
            },
            [](const std::string& match) {
              typename Vote::Finished event;
              event.set_match_id(match);
              return Packed(event);
            },
            [](bool accepts) {
              typename Vote::Call::Request request;
              request.set_vote(decltype(request.vote())(accepts ? Accepts : Refuses));
              return Packed(request);
            },
            Vote::Call::Path};
  }
  static void Serve(Portal& portal) {
    ServeMoves(portal, typename Game_::Moves());
    if constexpr (requires { typename Game_::Look; }) ServeLook<typename Game_::Look>(portal);
    if constexpr (requires { typename Game_::Vote; }) {
      using Call = typename Game_::Vote::Call;
      portal.On<Call>(
          [&portal](const Caller& who, const typename Call::Request& request) -> Answer<typename Call::Response> {
            const auto answer =
                VoteAt(portal, who, request.group_id(), request.player_id(), int(request.vote()) == Accepts);
            if (answer.Refused()) return *answer.Refused();
            return typename Call::Response();
          });
    }
  }
  template <class Method>
  static void ServeLook(Portal& portal) {
    portal.On<Method>(
        [&portal](const Caller& who, const typename Method::Request& request) -> Answer<typename Method::Response> {
          const auto seen = SeenAt(portal, who, request.group_id(), request.player_id());
          if (seen.Refused()) return *seen.Refused();
          typename Method::Response response;
          seen.Given().UnpackTo(response.mutable_match());
          for (const auto action : Game_::ActionsIn(response.match(), request.player_id()))
            response.add_actions(action);
          return response;
        });
  }
  template <class... Method>
  static void ServeMoves(Portal& portal, Calls<Method...>) {
    (ServeMove<Method>(portal), ...);
  }
  template <class Method>
  static void ServeMove(Portal& portal) {
    portal.On<Method>(
        [&portal](const Caller& who, const typename Method::Request& request) -> Answer<typename Method::Response> {
          const auto answer = MoveAt(portal, who, request.group_id(), CallerIn(request), Packed(request));
          if (answer.Refused()) return *answer.Refused();
          typename Method::Response response;
          response.ParseFromString(answer.Given());
          return response;
        });
  }

  template <class Request>
  static const std::string& CallerIn(const Request& request) {
    if constexpr (requires { request.player_id(); })
      return request.player_id();
    else
      return request.from_player_id();
  }

  static constexpr int Accepts = 1, Refuses = 2;  // in every game's messages
  const Serves m_serves;
};

}  // namespace localportal
