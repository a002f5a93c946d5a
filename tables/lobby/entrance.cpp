#include "tables/lobby/entrance.h"

#include <QtCore/QDateTime>
#include <QtCore/QRandomGenerator>

#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "engine/ask.h"
#include "net/session_service.h"
#include "portal/chips/purse.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/neighbours.h"
#include "profile/user_session_data.h"
#include "rules/noted.h"
#include "rules/refusals.h"
#include "rules/room_id.h"
#include "shell/notices/toast.h"
#include "shell/popup/question.h"
#include "shell/texts/mobile_localization.h"
#include "tables/chat/chat_place.h"
#include "tables/frame/table_sounds.h"
#include "tables/lobby/bets.h"
#include "tables/lobby/lobby_events.h"
#include "tables/lobby/manage_scenes.h"
#include "tables/lobby/mode_card.h"
#include "tables/lobby/shared_data.h"
#include "tables/service/lobby_service.h"
#include "tables/service/rooms_service.h"
#include "tables/service/ulid.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace tables {

using engine::Answer;
using engine::Nothing;
using engine::Reply;
using engine::Result;
using shell::operator""_text;

namespace {

const std::string GroupIdKey = "GroupId";
constexpr const char *PresetIdKey = "PresetId", *ReconnectTimeKey = "ReconnectTime", *InMatchKey = "InMatch";
constexpr int64_t MinutesToReturn = 60;
constexpr const char* Creates = "_create";  // ends the name of what "any" stands for in a new table

std::string MetaOf(const group::Group& table, const std::string& key) {
  const auto found = table.meta().find(key);
  return found == table.meta().end() ? std::string() : found->second;
}

// A stake that is missing or no number suits nobody.
std::optional<uint32_t> BetOf(const group::Group& table) {
  bool isNumber = false;
  const auto bet = QString::fromStdString(MetaOf(table, Entrance::METAKEY_SELECTED_BET)).toUInt(&isNumber);
  return isNumber ? std::optional<uint32_t>(bet) : std::nullopt;
}

std::optional<MatchData> MatchAt(const group::Group& table) {
  const auto* game = GameRecord::Find(table.game_id());
  return game ? game->Read(table.match_descriptor(), table.capacity()) : std::nullopt;
}

// The table stays the player's, whatever else they play meanwhile.
bool IsKept(const std::string& gameId) {
  const auto* game = GameRecord::Find(gameId);
  return game && !game->HasLobby;
}

// All others have gone, and the pot is the player's.
bool IsWonAt(const group::Group& table) { return table.concludable() && Entrance::HasSeatAt(table); }

int FreeSeats(const group::Group& table) { return int(table.capacity()) - table.members_size(); }

}  // namespace

Entrance::Entrance() {
  Get<ManageScenes>();  // hears if the player goes home meanwhile
}

// ---- Finding a table

void Entrance::Find(const TableWish& wish, bool isFirst, Reply<group::Group> reply) {
  game_api::ListGroupsRequest request;
  request.set_game_id(Get<SharedData>().GameID());
  auto& meta = *request.mutable_meta();
  for (const auto& [name, value] : wish.Options)
    if (!name.ends_with(Creates) && value != ModeCard::Any)
      meta[GAME_METAKEY + name] = rules::Notes::Of(request.game_id(), name, value);
  if (meta.empty()) {
    meta[PRESET_ID_METAKEY] = wish.PresetId;
    if (wish.Room) meta[FRIENDLY_ROOM_ID_METAKEY] = wish.Room->id();
  }
  const auto choose = [wish, isFirst, reply = std::move(reply)](const Result<game_api::ListGroupsResponse>& answer) {
    if (!answer) return reply.Fail(answer.Code, answer.Error);
    const group::Group* best = nullptr;
    for (const auto& table : answer.Data.groups()) {
      const auto bet = BetOf(table);
      if (FreeSeats(table) <= 0 || table.options().private_() || (isFirst && table.members().empty())) continue;
      if (!bet || *bet > wish.Bet) continue;
      if (!best || FreeSeats(table) < FreeSeats(*best)) best = &table;
    }
    if (!best) return reply.Fail(engine::Status::NotFound, "There is no such table");
    reply.Succeed(*best);
  };
  Get<LobbyService>().ListGroups(request, {this, choose});
}

std::string Entrance::RoomFor(const TableWish& wish) const {
  if (wish.Room) return wish.Room->id();
  const auto* game = Get<SharedData>().Game();
  if (game && game->BetIn) {  // the dearest one that takes the stake
    const rooms::Room* fitting = nullptr;
    for (const auto& room : Rooms)
      if (game->BetIn(room.name()) <= wish.Bet && (!fitting || game->BetIn(room.name()) > game->BetIn(fitting->name())))
        fitting = &room;
    if (fitting) return fitting->id();
  }
  std::vector<std::string> normal;
  for (const auto& room : Rooms)
    if (!IsVipRoom(room.id())) normal.push_back(room.id());
  if (!normal.empty()) return normal[size_t(QRandomGenerator::global()->bounded(int(normal.size())))];
  return Rooms.empty() ? std::string() : Rooms.front().id();
}

// "rummy:casuals" is called by its last piece, and a room that players have made just as they wrote it.
std::string Entrance::NameOfRoom(const group::Group& table, const std::string& room) const {
  if (table.options().private_() && !std::ranges::count(Rooms, room, &rooms::Room::id))
    return std::string(rules::NameInRoomId(room));
  const std::string piece = room.substr(room.rfind(':') + 1);
  return shell::MobileLocalization::GetOr("ROOM_" + QString::fromStdString(piece).toUpper().toStdString(), piece);
}

void Entrance::Create(const TableWish& wish, bool isPrivate, Reply<std::string> reply) {
  group::CreateRequest request;
  request.set_game_id(Get<SharedData>().GameID());
  request.set_group_id(NewUlid());
  request.set_player_id(Get<net::SessionService>().UserId());
  request.mutable_options()->set_private_(isPrivate);
  auto& meta = *request.mutable_meta();
  meta[PRESET_ID_METAKEY] = wish.PresetId;
  meta[METAKEY_SELECTED_BET] = std::to_string(wish.Bet);
  for (const auto& [name, value] : wish.Options) {
    if (name.ends_with(Creates)) continue;
    const auto drawn = wish.Options.find(name + Creates);
    if (value != ModeCard::Any)
      meta[GAME_METAKEY + name] = rules::Notes::Of(request.game_id(), name, value);
    else if (drawn != wish.Options.end())
      meta[GAME_METAKEY + name] = rules::Notes::Of(request.game_id(), name, drawn->second);
  }

  rooms::AppendGroupRequest place;
  place.set_room_id(RoomFor(wish));
  place.set_player_id(request.player_id());
  place.set_group_id(request.group_id());
  const auto created = [this, place, reply = std::move(reply)](const Result<group::CreateResponse>& answer) {
    if (!answer) return reply.Fail(answer.Code, answer.Error);
    // Out of its room a table is hard to find, but it can be played at.
    Get<RoomsService>().AppendGroup(place, {this, [place, reply](const auto&) { reply.Succeed(place.group_id()); }});
  };
  Get<GroupService>().Create(std::move(request), {this, created});
}

// ---- Taking a seat

// Once whoever asked has heard it, the lobby looks whether the seat was taken all the same.
Reply<Nothing> Entrance::TellingLobby(Reply<Nothing> reply) {
  return {this, [reply = std::move(reply)](const Result<Nothing>& entered) {
            reply(entered);
            if (!entered) Get<core::UiBus>().Send(portal::OnTableJoined{.success = false});
          }};
}

void Entrance::Join(const std::string& table, int position, Reply<Nothing> reply) {
  Cancel();
  m_entering = Enter(table, position, false, TellingLobby(std::move(reply)));
}

void Entrance::JoinNew(const TableWish& wish, bool isPrivate, Reply<Nothing> reply) {
  Cancel();
  m_table.clear();
  m_entering = EnterNew(wish, isPrivate, TellingLobby(std::move(reply)));
}

engine::Routine Entrance::EnterNew(TableWish wish, bool isPrivate, Reply<Nothing> reply) {
  const auto created = co_await engine::Ask(&Entrance::Create, wish, isPrivate);
  if (!created) co_return reply.Fail(created);
  m_entering = Enter(created.Data, AnySeat, false, std::move(reply));
}

void Entrance::Watch(const std::string& table, Reply<Nothing> reply) {
  Cancel();
  m_entering = Enter(table, AnySeat, true, TellingLobby(std::move(reply)));
}

void Entrance::Cancel() {
  StopAsking();
  if (!IsEntering()) return;
  m_entering.Stop();
  if (m_table.empty()) return;
  auto& tables = Get<GroupService>();
  tables.StopStreams();
  if (Get<SharedData>().KeepsSeat) return tables.Forget();
  // The seat may be taken by now.
  group::LeaveRequest request;
  request.set_group_id(m_table);
  tables.Leave(request, {});
}

engine::Routine Entrance::Enter(std::string table, int position, bool isSpectator, Reply<Nothing> reply) {
  m_table = table;
  PerhapsAt.clear();
  auto& tables = Get<GroupService>();
  auto& shared = Get<SharedData>();
  shared.KeepsSeat = !isSpectator && TableToReturnTo(shared.GameID()) == table;
  co_await engine::When([&tables, &table] { return !tables.IsLeaving(table); });
  const auto watched = co_await engine::Ask(&GroupService::Watch, table);
  std::string error = watched.Error;
  engine::Status code = watched.Code;
  bool maySit = false;
  if (watched && isSpectator) {
    const auto located = co_await Answer<group::LocateResponse>(
        [&](Reply<group::LocateResponse> answer) { tables.LocateCurrent(table, std::move(answer)); });
    error = located.Error, code = located.Code;
  } else if (watched) {
    group::JoinRequest request;
    request.set_group_id(table);
    request.set_position(uint32_t(std::max(position, 0)));
    request.set_strict(position >= 0);
    const auto joined = co_await engine::Ask(&GroupService::Join, request);
    error = joined.Error, code = joined.Code;
    if (joined.MayHaveHappened) {  // then the others wait for the player
      const auto located = co_await Answer<group::LocateResponse>([&](Reply<group::LocateResponse> answer) {
        tables.LocateCurrent(table, std::move(answer), {.Tries = {net::Retry::Growing().Pauses}});
      });
      if (located && HasSeatAt(located.Data.group())) code = engine::Status::Ok;
      maySit = !located && located.Code != engine::Status::NotFound;
    }
  }
  if (code != engine::Status::Ok) {
    tables.StopStreams();
    tables.Forget();
    if (maySit) PerhapsAt = table;  // the lobby offers the way back once there is a line
    if (maySit && !OldSeat()) {
      group::Group unseen;
      unseen.set_id(table);
      Remember(unseen);
    }
    if (rules::refusals::Says(error, rules::refusals::TooFewChipsToSit))
      Get<portal::Purse>().Read();  // spent elsewhere
    co_return reply({.Error = error, .Code = code, .MayHaveHappened = maySit});
  }

  const auto& record = tables.currentGroup;
  shared.IsSpectator = isSpectator;
  shared.PresetId = MetaOf(record, PRESET_ID_METAKEY);
  shared.selectedBet = BetOf(record).value_or(shared.selectedBet);
  const auto room = MetaOf(record, FRIENDLY_ROOM_ID_METAKEY);
  const auto roomName = room.empty() ? std::string() : NameOfRoom(record, room);
  if (!room.empty()) Get<core::UiBus>().Send(OnRoomOpened{room, roomName});
  if (isSpectator) {
    Get<core::F7nBus>().Send(OnWatchStartedEvent{table});
  } else {
    Get<core::F7nBus>().Send(portal::OnPresenceGameOpened{Get<portal::GameHandover>().OpenedGameData, table, roomName});
    Remember(record);
  }
  PlaySound(LobbiesActionSound::ENTER_GROUP);
  const auto shown = co_await engine::Ask(&ManageScenes::JoinGameUnloadLobbies);
  reply(shown);
}

std::string Entrance::KeyOfKept(const std::string& gameId) {
  return GroupIdKey + gameId + engine::App::Current().Get<net::SessionService>().UserId();
}

void Entrance::Remember(const group::Group& table) {
  const auto game = Get<SharedData>().GameID();
  auto& preferences = Get<core::PlayerPrefService>();
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      "game." + game + ".bet", telemetry::TriggerType::Automatic,
      "{\"Bet\":" + std::to_string(preferences.GetInt("TRACK_BET")) + "}");
  if (IsKept(game)) {  // beside the match that the player may come back to
    preferences.SetString(KeyOfKept(game), table.id());
    return preferences.Save();
  }
  if (const auto old = OldSeat(); old && *old != table.id()) GiveUp(*old);
  if (LastTable() != table.id()) preferences.SetBool(InMatchKey, false);
  preferences.SetString(IN_GAME_FLAG_KEY, game);
  preferences.SetString(GroupIdKey, table.id());
  preferences.SetString(PresetIdKey, Get<SharedData>().PresetId);
  RememberTime();
  preferences.Save();
}

void Entrance::RememberTime() {
  const auto now =
      std::chrono::duration_cast<std::chrono::milliseconds>(engine::Loop::Current().Utc().time_since_epoch());
  Get<core::PlayerPrefService>().SetString(ReconnectTimeKey,
                                           QDateTime::fromMSecsSinceEpoch(now.count(), Qt::UTC)
                                               .toString(QStringLiteral("yyyy-MM-ddTHH:mm:ss.zzz0000Z"))
                                               .toStdString());
}

void Entrance::NoteMatch(bool isRunning) {
  auto& preferences = Get<core::PlayerPrefService>();
  if (!preferences.HasKey(IN_GAME_FLAG_KEY) || LastTable() != Get<GroupService>().currentGroupId) return;
  preferences.SetBool(InMatchKey, isRunning);
  if (isRunning) RememberTime();
}

// ---- Coming back

std::optional<std::string> Entrance::TableToReturnTo(const std::string& gameId) const {
  const auto& preferences = Get<core::PlayerPrefService>();
  if (IsKept(gameId)) {
    const auto table = preferences.GetString(KeyOfKept(gameId));
    return table.empty() ? std::nullopt : std::optional(table);
  }
  if (gameId.empty() || preferences.GetString(IN_GAME_FLAG_KEY) != gameId) return std::nullopt;
  if (preferences.GetBool(InMatchKey)) return LastTable();  // the portal knows how long the seat waits
  const auto since =
      QDateTime::fromString(QString::fromStdString(preferences.GetString(ReconnectTimeKey)), Qt::ISODateWithMs);
  if (!since.isValid()) return std::nullopt;
  const auto now = std::chrono::duration_cast<std::chrono::minutes>(engine::Loop::Current().Utc().time_since_epoch());
  if (now.count() - since.toSecsSinceEpoch() / 60 > MinutesToReturn) return std::nullopt;
  return LastTable();
}

std::string Entrance::LastTable() const { return Get<core::PlayerPrefService>().GetString(GroupIdKey); }

bool Entrance::IsSeatGone(const Result<group::LocateResponse>& located) {
  return located ? !HasSeatAt(located.Data.group()) : located.Code == engine::Status::NotFound;
}

bool Entrance::HasMatchBegun(const group::Group& table) {
  const auto match = MatchAt(table);
  return !match || match->isStarted;
}

bool Entrance::HasSeatAt(const group::Group& table) {
  const std::string& me = engine::App::Current().Get<net::SessionService>().UserId();
  return std::ranges::any_of(table.members(),
                             [&](const group::Member& one) { return !one.ghost() && one.player().id() == me; });
}

const char* Entrance::WhySeatIsLost(const group::Group& table) {
  const int64_t price = std::max<int64_t>(BetOf(table).value_or(0), MatchAt(table).value_or(MatchData()).Price());
  return engine::App::Current().Get<profile::UserSessionData>().Chips < price ? "TABLE_TOO_DEAR"_text
                                                                              : "TABLE_SEAT_LOST"_text;
}

engine::Routine Entrance::GetUp(std::string table, bool isWon, Reply<Nothing> gone) {
  if (isWon) co_await engine::Ask(&GroupService::Conclude, table);
  group::LeaveRequest request;
  request.set_group_id(table);
  const auto left = co_await engine::Ask(&GroupService::Leave, request);
  if (!left.MayHaveHappened) LeaveForGood(table);
  gone.Succeed({});
}

// The others may have left there since the player was asked.
engine::Routine Entrance::GiveUp(std::string oldTable) {
  const auto located = co_await engine::Ask(&GroupService::Locate, oldTable);
  const bool isWon = located && IsWonAt(located.Data.group());
  if (isWon) shell::Toast("OLD_SEAT_WON"_text, true);
  co_await engine::Ask(*this, &Entrance::GetUp, oldTable, isWon);
  Get<portal::Purse>().Read();
}

void Entrance::LeaveForGood(const std::string& table) {
  if (LastTable() == table) Forget();
}

void Entrance::Forget() {
  auto& preferences = Get<core::PlayerPrefService>();
  preferences.DeleteKey(IN_GAME_FLAG_KEY);
  preferences.SetBool(InMatchKey, false);  // other devices keep their own while the account has none
  preferences.Save();                      // else the account brings it back
}

void Entrance::TellEndOfMatch(const std::string& table) {
  if (LastTable() != table) return;
  const bool wasInMatch = Get<core::PlayerPrefService>().GetBool(InMatchKey);
  Forget();
  if (!wasInMatch) return;
  Get<portal::Purse>().Read();
  shell::Toast("TABLE_ENDED_AWAY"_text, true);
}

std::optional<std::string> Entrance::OldSeat() const {
  const auto* game = GameRecord::Find(Get<core::PlayerPrefService>().GetString(IN_GAME_FLAG_KEY));
  return game && game->Reconnects ? TableToReturnTo(game->Id) : std::nullopt;
}

void Entrance::LookAtOldSeat(const std::string& forTable, bool sitsDown, Reply<bool> mayGo) {
  const auto old = OldSeat();
  // Whoever sits there now has been asked already.
  const bool isThere = Get<ManageScenes>().IsInGame() && old == Get<GroupService>().currentGroupId;
  if (!old || *old == forTable || isThere) return mayGo.Succeed(true);
  m_asking = Ask(*old, sitsDown, std::move(mayGo));
}

engine::Routine Entrance::Ask(std::string oldTable, bool sitsDown, Reply<bool> mayGo) {
  const auto located = co_await engine::Ask(&GroupService::Locate, oldTable);
  if (IsSeatGone(located)) {
    TellEndOfMatch(oldTable);
    co_await engine::Ask(&portal::Purse::Read);  // it may have been won
    co_return mayGo.Succeed(true);
  }
  if (mayGo.IsGivenUp()) co_return;
  if (located && IsWonAt(located.Data.group())) {
    const shell::QuestionModel news{
        .title = "OLD_SEAT_WON"_text, .description = "OPPONENTS_LEFT"_text, .success = "CONTINUE"_text};
    auto telling = shell::Question(this, news);
    const auto read = co_await telling;
    const auto still = co_await engine::Ask(&GroupService::Locate, oldTable);
    if (!still || !IsWonAt(still.Data.group())) {  // somebody has come back there
      m_asking = Ask(oldTable, sitsDown, std::move(mayGo));
      co_return;
    }
    co_await engine::Ask(*this, &Entrance::GetUp, oldTable, true);
    co_await engine::Ask(&portal::Purse::Read);
    co_return mayGo.Succeed(read.Data == shell::PopupAnswer::Success);
  }
  const auto* game = GameRecord::Find(Get<core::PlayerPrefService>().GetString(IN_GAME_FLAG_KEY));
  if (!sitsDown || !HasMatchBegun(located.Data.group())) co_return mayGo.Succeed(true);
  const shell::QuestionModel model{
      .title = "RECONNECT"_text,
      .description = game && game->OldSeatQuestion ? game->OldSeatQuestion : "OLD_SEAT_QUESTION"_text,
      .decline = "OLD_SEAT_KEEP"_text,
      .success = "OLD_SEAT_LEAVE"_text,
      .prefersDecline = true};
  auto question = shell::Question(this, model);
  const auto answer = co_await question;
  mayGo.Succeed(answer.Data == shell::PopupAnswer::Success);
}

}  // namespace tables
