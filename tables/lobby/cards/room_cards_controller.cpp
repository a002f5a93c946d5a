#include "tables/lobby/cards/room_cards_controller.h"

#include <algorithm>
#include <set>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "engine/ask.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "profile/user_session_data.h"
#include "tables/frame/table_sounds.h"
#include "tables/lobby/bets.h"
#include "tables/lobby/cards/choose_table_controller.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/manage_scenes.h"
#include "tables/lobby/shared_data.h"
#include "tables/service/lobby_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace tables {

namespace {

constexpr size_t RoomsAtAGlance = 4;  // nobody filters them

}  // namespace

void RoomCardsController::Awake() {
  m_game = Get<SharedData>().Game();
  m_isOn = m_game && m_game->ReadRoom;
  for (const bool isPrivate : {false, true})
    OnSelect(isPrivate ? "BTN_PrivateTable" : "BTN_Autoplay", [this, isPrivate](int card) {
      if (size_t(card) < m_shown.size()) Play(m_shown[size_t(card)], isPrivate);
    });
  OnSelect("BTN_RoomTables", [this](int card) { WatchTables(size_t(card)); });
  OnSelect("BTN_Filter", [this](int filter) {
    m_filters->Toggle(size_t(filter));
    ShowRooms();
  });
  On("BTN_Access", [this] { SetLevel(m_level < 0 ? 0 : -1); });
  OnSelect("SLD_Access", [this](int level) { SetLevel(level); });
  On("BTN_Order", [this] {
    m_filters->TurnOrder();
    ShowRooms();
  });
  On("BTN_CloseHelp", [] { PlaySound(LobbiesActionSound::CLOSE_POPUP); });
  if (!m_isOn) return;
  m_video.emplace(m_game->Id, m_game->Type, [this] {
    if (m_filters) ShowRooms();
  });
  OnSelect("BTN_PlayFree", [this](int card) {
    if (size_t(card) < m_shown.size())
      m_video->Show([this, room = m_shown[size_t(card)]](uint32_t) { Play(room, false); });
  });
  On("BTN_Again", [this] {
    if (m_isFailed) m_reading = ReadRooms();
  });
  Get<core::UiBus>().On<portal::OnBalanceUpdated>(this, [this](const auto&) {
    if (m_filters) ShowRooms();  // gold is what the player can pay now
  });
  Get<core::UiBus>().On<portal::OnGameClosed>(this, [this](const auto&) { m_seating.Stop(); });
  Track("lobby", "Roulette lobby");
  m_reading = ReadRooms();
}

void RoomCardsController::Track(const std::string& what, const char* source) const {
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource("game." + m_game->Id + "." + what, source,
                                                                       telemetry::TriggerType::User);
}

engine::Routine RoomCardsController::ReadRooms() {
  Set(m_isFailed, false);
  Set(m_isBusy, true);
  game_api::SettingsRequest request;
  request.set_game_id(m_game->Id);
  std::vector<RoomModel> rooms;
  for (;;) {
    const auto answer = co_await engine::Ask(&LobbyService::ListRooms, request);
    for (const auto& setting : answer.Data.settings()) {
      rooms.push_back(RoomOf(setting));
      m_game->ReadRoom(rooms.back(), setting.configuration());
    }
    if (answer) break;
    Set(m_isFailed, true);
    co_await engine::RealSeconds(SecondsToNextTry);
  }
  Set(m_isBusy, false);
  Set(m_isFailed, false);
  const bool hasMany = rooms.size() > RoomsAtAGlance;
  SetRooms(std::move(rooms), hasMany ? m_game->RoomFilters : std::vector<RoomFilter>());
}

void RoomCardsController::SetRooms(std::vector<RoomModel> rooms, std::vector<RoomFilter> filters) {
  m_all = std::move(rooms);
  m_filters.emplace(std::move(filters));
  m_isOn = true;
  std::set<qulonglong> levels;
  for (const auto& room : m_all)
    if (room.BigBlind) levels.insert(room.ChipsAccess);
  m_levels = {levels.begin(), levels.end()};
  m_level = -1;
  ShowRooms();
}

void RoomCardsController::SetLevel(int level) {
  m_level = std::min(level, int(m_levels.size()) - 1);
  m_filters->SetLeastAccess(m_level < 0 ? 0 : m_levels[m_level].toULongLong());
  ShowRooms();
}

void RoomCardsController::ShowRooms() {
  m_shown = m_filters->Apply(m_all);
  const auto canPlay = [this](const RoomModel& room) {
    return Get<profile::UserSessionData>().Chips >= int64_t(room.ChipsAccess);
  };
  // For whoever has too few chips.
  const uint32_t paid = m_video ? m_video->Stake() : 0;
  const auto isFree = [&](const RoomModel& room) { return !canPlay(room) && room.ChipsAccess <= paid; };
  const auto offered =
      std::ranges::find_if(m_shown, [&](const auto& room) { return canPlay(room) || isFree(room); });  // in gold
  m_isAscending = m_filters->IsAscending();
  const auto& filters = m_filters->All();
  m_cards.clear();
  for (const auto& room : m_shown) {
    QVariantList icons;
    for (const auto& filter : filters)
      if (!filter.Icon.empty() && filter.Passes(room)) icons.append(QString::fromStdString(filter.Icon));
    m_cards.append(
        QVariantMap{{QStringLiteral("name"), QString::fromStdString(room.Name)},
                    {QStringLiteral("picture"), QString::fromStdString(room.Picture)},
                    {QStringLiteral("players"), qlonglong(room.Players)},
                    {QStringLiteral("access"), qulonglong(room.ChipsAccess)},
                    {QStringLiteral("seconds"), QString::fromStdString(room.Description.substr(0, 2)).toInt()},
                    {QStringLiteral("bigBlind"), qulonglong(room.BigBlind)},
                    {QStringLiteral("betLimit"), qulonglong(room.BetLimit)},
                    {QStringLiteral("canPlay"), canPlay(room)},
                    {QStringLiteral("free"), isFree(room) ? paid : 0},
                    {QStringLiteral("isOffered"), offered != m_shown.end() && &*offered == &room},
                    {QStringLiteral("icons"), icons}});
  }
  m_filterRows.clear();
  for (size_t i = 0; i < filters.size(); ++i)
    m_filterRows.append(QVariantMap{{QStringLiteral("icon"), QString::fromStdString(filters[i].Icon)},
                                    {QStringLiteral("description"), QString::fromStdString(filters[i].Description)},
                                    {QStringLiteral("isOn"), m_filters->IsOn(i)},
                                    {QStringLiteral("isOneOf"), filters[i].IsOneOf}});
  Q_EMIT changed();
}

void RoomCardsController::Play(const RoomModel& room, bool isPrivate) {
  if (m_isBusy) return;
  Set(m_isBusy, true);
  PlaySound(LobbiesActionSound::PRESS_BUTTON);
  m_afterShop.SitDown(
      int64_t(room.ChipsAccess), {}, [this, room, isPrivate] { m_seating = FindOrCreate(room, isPrivate); },
      [this] { Set(m_isBusy, false); });
}

// The portal chooses a table; if it has none, there will be one. A private one is always new.
engine::Routine RoomCardsController::FindOrCreate(RoomModel room, bool isPrivate) {
  std::string table;
  if (!isPrivate) {
    game_api::MatchmakingRequest request;
    request.set_player_id(Get<net::SessionService>().UserId());
    request.set_game_id(m_game->Id);
    (*request.mutable_meta())[Entrance::PRESET_ID_METAKEY] = room.Id;
    const auto found = co_await engine::Ask(&LobbyService::Matchmaking, request);
    if (found) table = found.Data.group().id();
  }
  const TableWish wish{.PresetId = room.Id, .Bet = uint32_t(room.ChipsAccess)};
  const auto joined = co_await engine::Answer<engine::Nothing>([&](engine::Reply<engine::Nothing> reply) {
    auto& entrance = Get<Entrance>();
    table.empty() ? entrance.JoinNew(wish, isPrivate, std::move(reply))
                  : entrance.Join(table, Entrance::AnySeat, std::move(reply));
  });
  if (joined) co_return Track("table.open", isPrivate ? "Private table button" : "Autoplay button");
  Set(m_isBusy, false);
  TellFailure(joined.Error);
}

void RoomCardsController::WatchTables(size_t card) {
  if (card >= m_shown.size()) return;
  PlaySound(LobbiesActionSound::PRESS_BUTTON);
  const auto& room = m_shown[card];
  Get<core::INavigationService>().Open<ChooseTableController>(ManageScenes::ChooseTableScene,
                                                              {room.Id, room.Chairs, room.ChipsAccess});
}

}  // namespace tables
