#pragma once
#include <functional>
#include <optional>

#include "net/any.h"
#include "quillongames/api/game/group/group.pb.h"
#include "quillongames/api/liveops/operation.pb.h"
#include "tables/record/match_data.h"
#include "tables/record/room_model.h"

namespace tables {

namespace liveops_api = quillongames::api::liveops;

// One way to sit down at a game's tables, which is a card in its lobby.
struct Seating {
  std::string Name;                           // "1vs1", "2vs2", "UpTo4": what is tracked and remembered goes by it
  std::map<std::string, std::string> Chosen;  // the options that are settled by it: {"players", "1_VS_1"}
  uint32_t Seats = 2;
  bool HasTeams = false;
};

// What the house knows of a table game. The game's room introduces it, see Introduces; nothing else lists the games.
struct GameRecord {
  std::string Id;  // "rummy"
  liveops_api::GameType Type = liveops_api::GAME_TYPE_INVALID;
  std::string Scene;  // of its table: "RummyScene"
  rules::Offer Offer;
  std::vector<Seating> Seatings;
  std::vector<int> SeatOrder;  // from left to right where pairs stand side by side; as they are numbered if empty
  std::string TutorialScene;   // none if empty

  // Games without matches differ here.
  bool HasVipTables = true;
  bool ClosesTables = true;  // nobody sits down while a match runs
  bool HasSeats = true;      // the player may choose one
  bool Reconnects = true;    // the way back is offered after a restart
  // What it costs to give that seat up for another one, as a text: the stake, if there is none here.
  const char* OldSeatQuestion = nullptr;
  bool AsksFirst = true;  // whether to look at the rooms, before it opens a new table
  bool HasLobby = true;   // else its scene finds a table by itself, which stays the player's until they come again
  bool HasRooms = true;
  // Where rooms list no tables, since they differ only by what may be staked there: the least bet. One sits down at
  // once.
  std::function<uint32_t(const std::string& room)> BetIn = {};
  // Where stakes are free: the least chips that a seat takes.
  std::function<uint32_t(const rules::Choice&)> AccessTo = {};

  // Its rooms are cards, of tables that are all alike: what they say beside the setting, and how they can be filtered.
  tables::ReadRoom ReadRoom;
  std::vector<RoomFilter> RoomFilters;

  // From the game's own messages; without them there is nothing to tell. See Introduces.
  std::function<std::optional<MatchData>(const google::protobuf::Any& descriptor, uint32_t capacity)> Describe;
  // A preset is taken by what it chooses.
  std::function<std::optional<rules::Choice>(const google::protobuf::Any& options, uint32_t capacity)> Choose;

  // None if the message is of another game, or says nothing.
  std::optional<MatchData> Read(const google::protobuf::Any& descriptor, uint32_t capacity) const {
    return Describe ? Describe(descriptor, capacity) : std::nullopt;
  }
  // The seating that a choice asks for; null if there is none of that kind.
  const Seating* SeatingOf(const rules::Choice& choice) const;
  // The preset that stands for a choice; null if the portal has none.
  const quillongames::api::game::group::Preset* PresetOf(
      const rules::Choice& choice, const std::vector<quillongames::api::game::group::Preset>& presets) const;
  bool IsVip(int64_t bet) const;
  // Where stakes are free: whether a seat is dear enough for the VIP room.
  bool IsVipAccess(const rules::Choice& choice) const;

  static const std::vector<GameRecord>& All();
  // In whatever letter case; null if it is no table game.
  static const GameRecord* Find(const std::string& id);
  static const GameRecord* Find(liveops_api::GameType type);
  static void Add(GameRecord record);
};

// What a descriptor says whatever the game, its options aside.
MatchData WithPlayers(const GameRecord& record, const rules::Choice& choice, std::vector<MatchData::Player> players,
                      bool isStarted, uint32_t capacity);

// In the game's room, with the message that describes its matches, and with what its options choose:
//   const tables::Introduces<MatchDescriptor> rummy(
//       {.Id = "rummy", .Type = GAME_TYPE_RUMMY, .Scene = "RummyScene", .Offer = rules::rummy::Offered(), …},
//       [](const Options& options, uint32_t capacity) { return rules::Choice{…}; });
template <class Descriptor = void>
struct Introduces {
  explicit Introduces(GameRecord record) { GameRecord::Add(std::move(record)); }
};
template <class Descriptor>
requires requires(const Descriptor& descriptor) { descriptor.options(); }
struct Introduces<Descriptor> {
  using Options = std::remove_cvref_t<decltype(std::declval<const Descriptor&>().options())>;
  using Chosen = std::function<rules::Choice(const Options& options, uint32_t capacity)>;

  Introduces(GameRecord record, Chosen told) {
    const Chosen chosen = [told = std::move(told), offer = record.Offer](const Options& options, uint32_t capacity) {
      return offer.Meant(told(options, capacity));
    };
    if (!record.Choose)
      record.Choose = [chosen](const google::protobuf::Any& any, uint32_t capacity) -> std::optional<rules::Choice> {
        const auto options = net::ConvertFromAny<Options>(any);
        if (!options) return std::nullopt;
        return chosen(*options, capacity);
      };
    record.Describe = [chosen, id = record.Id](const google::protobuf::Any& any,
                                               uint32_t capacity) -> std::optional<MatchData> {
      const auto descriptor = net::ConvertFromAny<Descriptor>(any);
      if (!descriptor || !descriptor->has_options()) return std::nullopt;
      std::vector<MatchData::Player> players;
      if constexpr (requires { descriptor->participants(); })
        for (const auto& one : descriptor->participants()) players.push_back(PlayerFrom(one));
      auto match =
          WithPlayers(*GameRecord::Find(id), chosen(descriptor->options(), capacity), std::move(players),
                      descriptor->has_started_at() && descriptor->started_at().seconds() != NotStarted, capacity);
      if constexpr (requires { descriptor->options().access_amount(); })
        match.access = int64_t(descriptor->options().access_amount());
      return match;
    };
    GameRecord::Add(std::move(record));
  }

 private:
  static constexpr int64_t NotStarted = -62135596800;  // the first second of year 1

  // Participants are a list of ids, or tell each one's team beside it.
  static MatchData::Player PlayerFrom(const std::string& id) { return {id, {}}; }
  template <class Entry>
  static MatchData::Player PlayerFrom(const Entry& entry) {
    if constexpr (std::is_convertible_v<decltype(entry.second), std::string>)
      return {entry.first, entry.second};
    else
      return {entry.first, std::to_string(int(entry.second))};
  }
};

}  // namespace tables
