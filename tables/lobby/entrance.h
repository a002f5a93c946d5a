#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/latest.h"
#include "quillongames/api/game/rooms/rooms.pb.h"
#include "tables/service/group_service.h"

namespace tables {

namespace rooms = quillongames::api::game::rooms;

// A table as a player asks for it.
struct TableWish {
  std::string PresetId;
  uint32_t Bet = 0;
  std::map<std::string, std::string> Options;  // by name, see ModeCard::Options
  std::optional<rooms::Room> Room;
};

// The one way to a table, wherever the player comes from: it is watched, then joined, then shown. Whoever asks hears
// how it ended and tells the player; nothing is left half done.
class Entrance : public engine::Service {
 public:
  static constexpr const char* IN_GAME_FLAG_KEY = "InGameFlag";
  static constexpr const char* PRESET_ID_METAKEY = "room_id";  // a table's preset, not its room
  static constexpr const char* FRIENDLY_ROOM_ID_METAKEY = "@room_id";
  static constexpr const char* GAME_METAKEY = "game_metakey_";
  static constexpr const char* METAKEY_SELECTED_BET = "game_metakey_selected_bet";
  static constexpr int AnySeat = -1;

  Entrance();
  ~Entrance() override { EndLife(); }

  // The fullest table that suits and has a free seat. The first search passes over empty ones. Not found if there is
  // none.
  void Find(const TableWish& wish, bool isFirst, engine::Reply<group::Group> reply);
  // If it fails and may have happened, the player perhaps sits there: nobody looks for another table then.
  void Join(const std::string& table, int position, engine::Reply<engine::Nothing> reply);
  // At a table that is made for the player.
  void JoinNew(const TableWish& wish, bool isPrivate, engine::Reply<engine::Nothing> reply);
  void Watch(const std::string& table, engine::Reply<engine::Nothing> reply);
  // The player goes elsewhere, also from the question about an old seat. A seat that they had before stays theirs.
  void Cancel();
  bool IsEntering() const { return m_entering.IsRunning(); }

  // The seat that the player had before the app ended; none if that is too long ago, unless a match ran there.
  std::optional<std::string> TableToReturnTo(const std::string& gameId) const;
  // The one where they sat last, however long ago.
  std::string LastTable() const;
  static bool HasSeatAt(const group::Group& table);  // and nobody has taken it over
  static bool IsSeatGone(const engine::Result<group::LocateResponse>& located);
  // Unless the table says that none has.
  static bool HasMatchBegun(const group::Group& table);
  // Where the player sits, a match runs now or has ended. Their seat waits for them as if they had just sat down.
  void NoteMatch(bool isRunning);
  // The player's seat there is gone, and is forgotten. If a match has gone on without them, they hear of its end.
  void TellEndOfMatch(const std::string& table);
  // As a text, once the balance was read: a table plays on without those who can't pay for it.
  static const char* WhySeatIsLost(const group::Group& table);
  // Where the device remembers a table for one: each player's own.
  static std::string KeyOfKept(const std::string& gameId);
  // Leaves a table. The last one left there has won, and takes the prize along; so does whoever goes before they have
  // seen it.
  engine::Routine GetUp(std::string table, bool isWon, engine::Reply<engine::Nothing> gone);
  // The player has got up there, and is not asked again whether they want to go back. Another seat may still wait.
  void LeaveForGood(const std::string& table);
  // The match that still waits for the player is gone.
  void Forget();
  // Whoever sits down at another table gives up the match that still waits for them, and is asked before: whether they
  // may sit down. If none waits, or hasn't begun, that is so at once. The old seat stays theirs until they have the new
  // one, unless they have won there.
  void AskForOldSeat(const std::string& forTable, engine::Reply<bool> mayGo) {
    LookAtOldSeat(forTable, true, std::move(mayGo));
  }
  // The same for whoever lacks chips for the new one: they only get what the old match may have brought them.
  void TakeOldPrize(const std::string& forTable, engine::Reply<bool> mayGo) {
    LookAtOldSeat(forTable, false, std::move(mayGo));
  }
  // The player has turned back, perhaps before they saw the question.
  void StopAsking() { m_asking.Stop(); }

  // Where the player perhaps has a seat: the line broke while they took it. Whoever looks it up takes the name away.
  std::string PerhapsAt;
  // Where new tables go if no room was chosen.
  std::vector<rooms::Room> Rooms;

 private:
  engine::Reply<engine::Nothing> TellingLobby(engine::Reply<engine::Nothing> reply);
  // Makes a table and puts it into a room; answers with its id.
  void Create(const TableWish& wish, bool isPrivate, engine::Reply<std::string> reply);
  engine::Routine EnterNew(TableWish wish, bool isPrivate, engine::Reply<engine::Nothing> reply);
  engine::Routine Enter(std::string table, int position, bool isSpectator, engine::Reply<engine::Nothing> reply);
  void LookAtOldSeat(const std::string& forTable, bool sitsDown, engine::Reply<bool> mayGo);
  engine::Routine Ask(std::string oldTable, bool sitsDown, engine::Reply<bool> mayGo);
  std::optional<std::string> OldSeat() const;
  void Remember(const group::Group& table);
  void RememberTime();
  engine::Routine GiveUp(std::string oldTable);
  std::string RoomFor(const TableWish& wish) const;
  std::string NameOfRoom(const group::Group& table, const std::string& room) const;

  std::string m_table;  // that is being entered; none while it is still being made
  engine::Latest m_entering, m_asking;
};

}  // namespace tables
