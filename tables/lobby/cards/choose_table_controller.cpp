#include "tables/lobby/cards/choose_table_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "engine/ask.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "shell/toolkit/player/player_name.h"
#include "tables/frame/table_sounds.h"
#include "tables/lobby/bets.h"
#include "tables/lobby/cards/avatar_options_controller.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/manage_scenes.h"
#include "tables/lobby/shared_data.h"
#include "tables/service/lobby_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace tables {

using engine::Answer;
using engine::Nothing;
using engine::Reply;

namespace {

constexpr double BetweenLists = 10;
constexpr int NoSeat = -2;  // for whoever only looks on

}  // namespace

bool ChooseTableController::CanPay() const {
  return Get<profile::UserSessionData>().Chips >= int64_t(m_room.ChipsAccess);
}

void ChooseTableController::Awake() {
  Get<core::UiBus>().On<portal::OnBalanceUpdated>(this, [this](const auto&) { Q_EMIT changed(); });
  On("BTN_BackToRooms", [] { Get<core::INavigationService>().UnloadScene(ManageScenes::ChooseTableScene); });
  On("BTN_OpenTable", [this] {
    PlaySound(LobbiesActionSound::PRESS_BUTTON);
    m_afterShop.SitDown(int64_t(m_room.ChipsAccess), {},
                        [this] { Enter({}, Entrance::AnySeat, "room_lobby.open", "NewGame button"); });
  });
  OnSelect("BTN_SitDown", m_tables, [this](const group::Group& table) { Join(table, Entrance::AnySeat); });
  OnSelect("BTN_Chair", m_tables, [this](const group::Group& table, int seat) {
    PlaySound(LobbiesActionSound::PRESS_BUTTON);
    for (const auto& player : table.players())
      if (player.position() == uint32_t(seat))
        return engine::Scenes::FindIn<AvatarOptionsController>(InScene())->Show(
            player.id(), shell::PlayerName(player.name()), player.avatar_url());
    Join(table, seat);
  });
  OnSelect("BTN_WatchTable", m_tables,
           [this](const group::Group& table) { Enter(table.id(), NoSeat, "table.open", "Watch Button"); });
}

void ChooseTableController::Start() {
  Track("room.open", "Open room button");
  PlaySound(LobbiesActionSound::ENTER_ROOM);
  KeepTables();
}
void ChooseTableController::Destroyed() { Track("room_lobby.close", "Close room button"); }

engine::Routine ChooseTableController::KeepTables() {
  Set(m_isBusy, true);
  game_api::ListGroupsRequest request;
  request.set_game_id(Get<SharedData>().GameID());
  (*request.mutable_meta())[Entrance::PRESET_ID_METAKEY] = m_room.RoomId;
  for (;;) {
    const auto answer = co_await engine::Ask(&LobbyService::ListGroups, request);
    Set(m_isBusy, false);
    if (answer) {
      m_tables.Show({answer.Data.groups().begin(), answer.Data.groups().end()});
      ShowTables();
    }
    co_await engine::RealSeconds(BetweenLists);
  }
}

void ChooseTableController::ShowTables() {
  QVariantList rows;
  for (const auto& table : m_tables.All()) {
    QVariantList seats;
    for (uint32_t position = 0; position < table.capacity(); ++position) {
      QVariantMap seat{{QStringLiteral("position"), position}, {QStringLiteral("kind"), QStringLiteral("free")}};
      for (const auto& player : table.players())
        if (player.position() == position)
          seat = {{QStringLiteral("position"), position},
                  {QStringLiteral("id"), QString::fromStdString(player.id())},
                  {QStringLiteral("name"), QString::fromStdString(shell::PlayerName(player.id(), player.name()))},
                  {QStringLiteral("avatar"), QString::fromStdString(player.avatar_url())}};
      seats.append(seat);
    }
    rows.append(QVariantMap{{QStringLiteral("name"), QString::fromStdString(table.name())},
                            {QStringLiteral("seats"), seats},
                            {QStringLiteral("canPlay"), uint32_t(table.players_size()) < table.capacity()},
                            {QStringLiteral("canWatch"), table.players_size() > 0}});
  }
  Set(m_rows, rows);
}

void ChooseTableController::Join(const group::Group& table, int position) {
  m_afterShop.SitDown(int64_t(m_room.ChipsAccess), table.id(), [this, id = table.id(), position] {
    Enter(id, position, "table.open",
          position < 0 ? "Join Game any position" : "Join Game " + std::to_string(position) + " position");
  });
}

engine::Routine ChooseTableController::Enter(std::string table, int position, std::string opened, std::string source) {
  Set(m_isBusy, true);
  auto& entrance = Get<Entrance>();
  const auto entered = co_await Answer<Nothing>([&](Reply<Nothing> reply) {
    if (table.empty())
      entrance.JoinNew({.PresetId = m_room.RoomId, .Bet = uint32_t(m_room.ChipsAccess)}, false, std::move(reply));
    else
      position == NoSeat ? entrance.Watch(table, std::move(reply)) : entrance.Join(table, position, std::move(reply));
  });
  Set(m_isBusy, false);
  if (!entered) co_return TellFailure(entered.Error);
  Track("room.close", source);
  Track(opened, source);
}

void ChooseTableController::Track(const std::string& what, const std::string& source) const {
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource(
      "game." + Get<SharedData>().GameID() + "." + what, source, telemetry::TriggerType::User);
}

}  // namespace tables
