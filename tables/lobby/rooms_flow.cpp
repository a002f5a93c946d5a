#include "tables/lobby/rooms_flow.h"

#include <algorithm>
#include <set>

#include "core/configuration/remote_config_service.h"
#include "core/table_lobby.h"
#include "engine/ask.h"
#include "engine/scenes.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "profile/user_session_data.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/toolkit/player/player_name.h"
#include "tables/frame/profile_events.h"
#include "tables/frame/table_friends.h"
#include "tables/frame/table_sounds.h"
#include "tables/frame/tracking_meta.h"
#include "tables/lobby/bets.h"
#include "tables/lobby/lobbies_controller.h"
#include "tables/lobby/lobby_events.h"
#include "tables/lobby/shared_data.h"
#include "tables/service/rooms_service.h"
#include "telemetry/tracking/tracking_service.h"

namespace tables {

using engine::Result;
using shell::ForQml;
using shell::operator""_text;

namespace {

constexpr const char* GROUP_LIST_HAS_REFRESH_TIME = "group_list_has_refresh_time";
constexpr const char* GROUP_LIST_REFRESH_TIME = "group_list_refresh_time";
constexpr double RefreshTime = 3;
constexpr qsizetype LeastLetters = 4, MostLetters = 15;

// The key of a public room's text. A private room has none, nor has one that is newer than the app: there its name
// stands.
std::string TitleOf(const rooms::Room& room) {
  if (room.name().empty()) return "ROOMS_BUTTON"_text;
  return room.private_() ? std::string() : "ROOM_" + ForQml(room.name()).toUpper().toStdString();
}

bool HasRightLength(const std::string& text) {
  const auto letters = ForQml(text).size();
  return letters >= LeastLetters && letters <= MostLetters;
}

}  // namespace

void RoomsFlow::Awake() {
  m_game = Get<SharedData>().Game();
  m_lobby = engine::Scenes::FindIn<LobbiesController>(InScene());
  if (!m_game) return;
  On("BTN_CloseRooms", [this] { GoBack(); });
  On("BTN_Back", [this] { GoBack(); });
  OnSelect("BTN_Room", m_rooms, [this](const Row& row) { Enter(row.Room); });
  On("BTN_JoinPrivate", [this] { Show(Page::Join); });
  On("BTN_CreatePrivate", [this] { Show(Page::Create); });
  On("BTN_ReadAgain", [this] { m_reading = ReadRooms(); });

  OnText("FLD_RoomName", [this](const std::string& text) {
    m_name = text;
    Set(m_isNameRight, HasRightLength(m_name) && HasRightLength(m_password) && m_password.find(' ') == m_password.npos);
  });
  OnText("FLD_RoomPassword", [this](const std::string& text) {
    m_password = text;
    Set(m_isNameRight, HasRightLength(m_name) && HasRightLength(m_password) && m_password.find(' ') == m_password.npos);
  });
  for (const char* way : {"BTN_EnterPrivate", "FLD_RoomPassword"}) On(way, [this] { SendLogin(); });

  OnSelect("BTN_Seat", m_tables, [this](const rooms::Group& table, int seat) { Join(table, seat); });
  OnSelect("BTN_Join", m_tables, [this](const rooms::Group& table) { Join(table, Entrance::AnySeat); });
  OnSelect("BTN_Watch", m_tables, [this](const rooms::Group& table) { m_lobby->WatchTable(table.id(), m_room); });
  On("BTN_NewTable", [this] { ChooseTable(); });

  const auto step = [this](int option, int by) {
    m_newTable->Step(m_newTable->Selectors()[size_t(option)].Id, by);
    ShowOptions();
  };
  OnSelect("BTN_NextOption", [step](int option) { step(option, 1); });
  OnSelect("BTN_PreviousOption", [step](int option) { step(option, -1); });
  OnToggle("TGL_PrivateTable", [this](bool isPrivate) { Set(m_isPrivate, isPrivate || m_room.private_()); });
  On("BTN_Make", [this] { Make(); });
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnBalanceUpdated>(this, [this](const auto&) {
    if (m_page == Page::NewTable) ShowOptions();
  });
  // Whoever is refused sees where a seat is free now.
  bus.On<portal::OnTableJoined>(this, [this](const portal::OnTableJoined& joined) {
    if (!joined.success && m_page == Page::Tables) m_reading = KeepTables();
  });
}

// ---- From page to page

void RoomsFlow::Show(Page page) {
  // A list covers the screen; tables leave the top bar to the player, who looks at the bets.
  const bool isCovered = page == Page::Rooms || page == Page::Join || page == Page::Create;
  if (page != Page::None) Get<core::UiBus>().Send(portal::OnHideHUD{.hide = isCovered});
  m_reading.Stop();
  m_isBusy = m_isFailed = false;
  m_page = page;
  if (page == Page::Join || page == Page::Create) {
    m_name.clear();
    m_password.clear();
    m_isNameRight = false;
  }
  Q_EMIT changed();
  if (page == Page::Rooms) m_reading = ReadRooms();
  if (page == Page::Tables) m_reading = KeepTables();
}

void RoomsFlow::Launch() {
  Track("lobby.open", "BTN_Rooms");
  Get<core::UiBus>().Send(portal::OnRoomsOpened());
  Show(Page::Rooms);
}

void RoomsFlow::GoToRoom(const rooms::Room& room) {
  Track("open", "", core::ToJson(RoomNameMeta{room.name()}));
  m_room = room;
  m_tables.Show({});
  m_tableRows.clear();
  const bool isVip = IsVipRoom(room.id());
  m_roomShown = {{QStringLiteral("title"), ForQml(TitleOf(room))},
                 {QStringLiteral("name"), ForQml(room.name())},
                 {QStringLiteral("isPrivate"), room.private_()},
                 {QStringLiteral("isVip"), isVip},
                 {QStringLiteral("players"), 0}};
  Get<core::UiBus>().Send(OnRoomOpened{room.id(), shell::MobileLocalization::GetOr(TitleOf(room), room.name())});
  PlaySound(LobbiesActionSound::ENTER_ROOM);
  Show(Page::Tables);
}

bool RoomsFlow::GoBack() {
  Get<Entrance>().StopAsking();
  switch (m_page) {
    case Page::None:
      return false;
    case Page::Rooms:
      Terminate();
      break;
    case Page::Join:
    case Page::Create:
      Show(Page::Rooms);
      break;
    case Page::Tables:
      Track("close", "BTN_Back", core::ToJson(RoomNameMeta{m_room.name()}));
      Get<core::UiBus>().Send(core::OnRoomClosed());
      Show(Page::Rooms);
      break;
    case Page::NewTable:
      Show(Page::Tables);
      break;
  }
  return true;
}

void RoomsFlow::Terminate() {
  if (m_page == Page::None) return;
  Track("lobby.close", "BTN_Close");
  Show(Page::None);
  Get<core::UiBus>().Send(portal::OnRoomsClosed());
}

// ---- The rooms

engine::Routine RoomsFlow::ReadRooms() {
  Set(m_isFailed, false);
  Set(m_isBusy, m_rooms.All().empty());
  rooms::ListRequest request;
  request.set_game_id(m_game->Id);
  const auto answer = co_await engine::Ask(&RoomsService::List, request);
  Set(m_isBusy, false);
  Set(m_isFailed, !answer && m_rooms.All().empty());
  if (!answer) co_return;
  std::vector<Row> rows;
  for (const bool isVip : {false, true})
    for (const auto& room : answer.Data.rooms())
      if (IsVipRoom(room.id()) == isVip) rows.push_back({room, {}});
  for (auto& row : rows)
    for (const auto& known : m_rooms.All())
      if (known.Room.id() == row.Room.id()) row.Tables = known.Tables;
  m_rooms.Show(std::move(rows));
  ShowRooms();
  for (const auto& row : m_rooms.All()) {
    rooms::GroupsRequest tables;
    tables.set_room_id(row.Room.id());
    Get<RoomsService>().Groups(tables, {this, [this, id = row.Room.id()](const Result<rooms::GroupsResponse>& found) {
                                          if (!found) return;
                                          auto rows = m_rooms.All();
                                          for (auto& one : rows)
                                            if (one.Room.id() == id)
                                              one.Tables = {found.Data.results().begin(), found.Data.results().end()};
                                          m_rooms.Show(std::move(rows));
                                          ShowRooms();
                                        }});
  }
}

std::set<std::string> RoomsFlow::Friends() const {
  std::set<std::string> ids;
  if (const auto* friends = Find<ITableFriends>())
    for (const auto& one : friends->Online()) ids.insert(one.UserId);
  return ids;
}

void RoomsFlow::ShowRooms() {
  const auto friends = Friends();
  QVariantList rows;
  for (const auto& row : m_rooms.All()) {
    int players = 0;
    uint32_t capacity = 0;
    int64_t lowest = 0, highest = 0;
    QVariantList known;
    for (const auto& table : row.Tables) {
      capacity += table.options().capacity();
      players += table.members_size();
      const auto data = DataOf(table);
      if (data) {
        lowest = lowest ? std::min(lowest, data->Price()) : data->Price();
        highest = std::max(highest, data->Price());
      }
      for (const auto& member : table.members())
        if (friends.contains(member.player_id()))
          known.append(QVariantMap{{QStringLiteral("id"), ForQml(member.player_id())},
                                   {QStringLiteral("name"), ForQml(shell::PlayerName(member.player_name()))},
                                   {QStringLiteral("avatar"), ForQml(member.player_avatar_url())}});
    }
    const bool isTable = m_game->BetIn != nullptr;  // the row stands for it
    rows.append(QVariantMap{
        {QStringLiteral("title"), ForQml(TitleOf(row.Room))},
        {QStringLiteral("name"), ForQml(row.Room.name())},
        {QStringLiteral("seats"), isTable ? capacity : 0},
        {QStringLiteral("stakes"), isTable ? ForQml(m_game->Offer.RangeOf(m_game->BetIn(row.Room.name()))) : QString()},
        {QStringLiteral("isVip"), IsVipRoom(row.Room.id())},
        {QStringLiteral("players"), players},
        {QStringLiteral("lowest"), qlonglong(lowest)},
        {QStringLiteral("highest"), qlonglong(highest)},
        {QStringLiteral("friends"), known}});
  }
  Set(m_roomRows, rows);
}

void RoomsFlow::Enter(const rooms::Room& room) {
  if (m_game->BetIn) return m_lobby->SitDownIn(room);
  const auto category = IsVipRoom(room.id()) ? TableCategory::SUPERVIP : TableCategory::Normal;
  m_lobby->ConfirmVip(VipConfirmationFrom::RoomsList, category, [this, room] { GoToRoom(room); });
}

void RoomsFlow::SendLogin() {
  if (m_isBusy) return;
  const auto refuse = [] { shell::Toast("ERROR_CODE_INVALID_LOGIN"_text, false); };
  if (!m_isNameRight) return refuse();
  Set(m_isBusy, true);
  const auto answered = [this, refuse](const auto& answer) {
    Set(m_isBusy, false);
    if (!answer) return IsLineDead(answer.Error) ? TellFailure(answer.Error) : refuse();
    if (m_page == Page::Join || m_page == Page::Create) GoToRoom(answer.Data.room());
  };
  auto& service = Get<RoomsService>();
  if (m_page == Page::Join) {
    rooms::LoginRequest request;
    request.set_name(m_name);
    request.set_password(m_password);
    request.set_game_id(m_game->Id);
    service.Login(request, {this, answered});
  } else {
    rooms::CreatePrivateRequest request;
    request.set_name(m_name);
    request.set_password(m_password);
    request.set_game_id(m_game->Id);
    request.set_creator_id(Get<net::SessionService>().UserId());
    service.CreatePrivate(request, {this, answered});
  }
}

// ---- A room's tables

std::optional<MatchData> RoomsFlow::DataOf(const rooms::Group& table) const {
  return m_game->Read(table.match_descriptor(), table.options().capacity());
}

engine::Routine RoomsFlow::KeepTables() {
  const auto& config = Get<core::RemoteConfigService>();
  const bool isRepeated = config.GetConfig(GROUP_LIST_HAS_REFRESH_TIME, false);
  const double pause = config.GetConfig(GROUP_LIST_REFRESH_TIME, RefreshTime);
  Set(m_isBusy, m_tables.All().empty());
  for (;;) {
    rooms::GroupsRequest request;
    request.set_room_id(m_room.id());
    const auto answer = co_await engine::Ask(&RoomsService::Groups, request);
    Set(m_isBusy, false);
    Set(m_isFailed, !answer && m_tables.All().empty());
    if (answer) TakeTables(answer.Data);
    if (answer && !isRepeated) co_return;
    co_await engine::RealSeconds(std::max(1.0, pause));
  }
}

// Tables where a seat is free come first, then the full ones, then those where nobody sits.
void RoomsFlow::TakeTables(const rooms::GroupsResponse& answer) {
  const auto rank = [this](const rooms::Group& table) {
    const auto data = DataOf(table);
    const auto players = uint32_t(table.members_size());
    if (players == 0) return 2;
    const bool isClosed = data && data->isStarted && m_game->ClosesTables;
    return isClosed || players >= table.options().capacity() ? 1 : 0;
  };
  std::vector<rooms::Group> tables;
  for (const auto& table : answer.results()) {
    const auto data = DataOf(table);
    if (data && !(data->isStarted && m_game->ClosesTables && table.members().empty())) tables.push_back(table);
  }
  std::sort(tables.begin(), tables.end(), [&](const auto& one, const auto& other) {
    return std::pair(rank(one), one.id()) < std::pair(rank(other), other.id());
  });
  m_tables.Show(std::move(tables));
  ShowTables();
}

void RoomsFlow::ShowTables() {
  QVariantList rows;
  int players = 0;
  for (const auto& table : m_tables.All()) {
    players += table.members_size();
    rows.append(RowOf(table));
  }
  m_tableRows = rows;
  m_roomShown[QStringLiteral("players")] = players;
  Q_EMIT changed();
}

QVariantMap RoomsFlow::RowOf(const rooms::Group& table) const {
  const auto data = *DataOf(table);
  const bool isStarted = data.isStarted && m_game->ClosesTables;
  // Whoever knew the password may sit down at the tables that were made in the room.
  const bool isLocked = table.options().private_() && !m_room.private_();
  const bool isFull = uint32_t(table.members_size()) >= table.options().capacity();
  const bool mayJoin = !isLocked && !isStarted && !isFull;
  const bool isVoting = isStarted && !table.options().spectators();  // on another match
  // The portal plays on for whoever has left, and would show it to them as their own match.
  const bool hasLeft = std::ranges::any_of(table.members(), [this](const auto& member) {
    return member.ghost() && member.player_id() == Get<net::SessionService>().UserId();
  });
  const bool mayWatch =
      !isLocked && isStarted && !isVoting && !hasLeft && !table.members().empty() && MayWatch(*m_game);
  QVariantList options;
  for (const auto& option : m_game->Offer.Options)
    if (option.Id != "players" && !data.choice[option.Id].empty())
      options.append(QVariantMap{{QStringLiteral("id"), ForQml(option.Id)},
                                 {QStringLiteral("value"), ForQml(data.choice[option.Id])}});
  const char* action = mayJoin ? "PLAY"_text : mayWatch ? "TABLE_WATCH"_text : "";
  const char* note = isLocked   ? "TABLE_IS_PRIVATE"_text
                     : isVoting ? "REMATCH_INFO2"_text
                                : "WATCH_GAME_IN_PROGRESS"_text;
  return {{QStringLiteral("options"), options},
          {QStringLiteral("bet"), qlonglong(data.betValue)},
          {QStringLiteral("access"), qlonglong(data.access)},
          {QStringLiteral("isDear"), Get<profile::UserSessionData>().Chips < data.Price()},
          {QStringLiteral("isVip"), m_game->IsVip(data.betValue)},
          {QStringLiteral("hasTeams"), data.HasTeams},
          {QStringLiteral("seats"), SeatsOf(table, data, mayJoin)},
          {QStringLiteral("action"), QString::fromLatin1(action)},
          {QStringLiteral("note"), QString::fromLatin1(*action ? "" : note)}};
}

// From left to right: who sits there, or what a free seat says.
QVariantList RoomsFlow::SeatsOf(const rooms::Group& table, const MatchData& data, bool mayJoin) const {
  const auto friends = Friends();
  const bool isDear = Get<profile::UserSessionData>().Chips < data.Price();
  const char* free = table.options().private_() && !mayJoin ? "locked" : isDear ? "dear" : "free";
  const bool isStarted = data.isStarted && m_game->ClosesTables;
  QVariantList seats;
  for (uint32_t place = 0; place < table.options().capacity(); ++place) {
    const bool isOrdered = data.HasTeams && m_game->SeatOrder.size() == table.options().capacity();
    const uint32_t position = isOrdered ? uint32_t(m_game->SeatOrder[place]) : place;
    const auto found = std::find_if(table.members().begin(), table.members().end(),
                                    [&](const auto& member) { return member.position() == position; });
    if (found == table.members().end()) {
      if (!isStarted)
        seats.append(
            QVariantMap{{QStringLiteral("kind"), QString::fromLatin1(free)}, {QStringLiteral("position"), position}});
      continue;
    }
    seats.append(
        QVariantMap{{QStringLiteral("kind"), found->ghost() ? QStringLiteral("robot") : QString()},
                    {QStringLiteral("id"), ForQml(found->player_id())},
                    {QStringLiteral("name"), ForQml(shell::PlayerName(found->player_id(), found->player_name()))},
                    {QStringLiteral("avatar"), ForQml(found->player_avatar_url())},
                    {QStringLiteral("isFriend"), friends.contains(found->player_id())}});
  }
  return seats;
}

void RoomsFlow::Join(const rooms::Group& table, int position) {
  const auto data = DataOf(table);
  if (table.options().private_() && !m_room.private_()) {
    shell::Toast("PRIVATE_GAME_JOIN_TOAST_DESCRIPTION"_text, false);
    return;
  }
  if (data) m_lobby->JoinTable(table.id(), position, data->Price(), m_room);
}

// ---- A new table

void RoomsFlow::ChooseTable() {
  const auto bets = IsVipRoom(m_room.id()) && !m_room.private_() ? ModeCard::Bets::VIP : ModeCard::Bets::All;
  m_newTable.emplace(*m_game, nullptr, bets, Get<profile::UserSessionData>().Chips);
  m_isPrivate = m_room.private_();
  ShowOptions();
  Show(Page::NewTable);
}

void RoomsFlow::ShowOptions() {
  Set(m_isDear, Get<profile::UserSessionData>().Chips < int64_t(m_newTable->Price()));
  Set(m_access, m_game->AccessTo ? int(m_newTable->Price()) : 0);
  Set(m_options, LobbiesController::OptionsOf(*m_newTable));
}

void RoomsFlow::Make() { m_lobby->CreateTable(*m_newTable, m_isPrivate, m_room); }

void RoomsFlow::Track(const std::string& what, const char* source, const std::string& meta) const {
  Get<telemetry::TrackingService>().TrackTrigger("game." + m_game->Id + ".room." + what, source,
                                                 telemetry::TriggerType::User, meta);
}

}  // namespace tables
