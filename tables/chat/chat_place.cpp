#include "tables/chat/chat_place.h"

#include "core/lobby_events.h"
#include "core/navigation.h"
#include "core/table_lobby.h"
#include "engine/scenes.h"
#include "portal/hud/neighbours.h"
#include "tables/chat/blocked_users.h"
#include "tables/chat/chat_controller.h"
#include "tables/lobby/lobby_events.h"
#include "tables/lobby/shared_data.h"
#include "tables/service/group_service.h"

namespace tables {
namespace {

constexpr const char* OnlyRoomsTalk = "jogodobicho";
constexpr const char* ChatScene = core::SceneUtils::ChatScene;
constexpr const char* PanelScene = "ExtendedCanvasScene";  // beside the game, in a browser, with a chat of its own

const char* StateName(SocialPanelStateIds state) {
  static constexpr std::array names = {"UNKNOWN", "GAME", "ROOMS", "TABLE", "SPECTATING"};
  return names[size_t(state)];
}

}  // namespace

ChatPlace::ChatPlace() {
  Get<BlockedUsers>().Refresh();  // before the first line comes
  auto& table = Get<core::F7nBus>();
  table.On<OnClientConnectedWithGroupEvent>(this, [this](const OnClientConnectedWithGroupEvent& event) {
    Change([&](Facts& facts) { facts.Table = event.groupId, facts.IsWatching = false; });
  });
  table.On<OnWatchStartedEvent>(this, [this](const OnWatchStartedEvent& event) {
    Change([&](Facts& facts) { facts.Table = event.GroupId, facts.IsWatching = true; });
  });
  table.On<OnClientDisconnectedFromGroupEvent>(
      this, [this](const auto&) { Change([](Facts& facts) { facts.Table.clear(), facts.IsWatching = false; }); });
  auto& bus = Get<core::UiBus>();
  // A room opens before the player sits down there, and after they have got up.
  bus.On<OnRoomOpened>(this, [this](const OnRoomOpened& event) {
    Change([&](Facts& facts) { facts = {.Room = event.roomId, .RoomName = event.roomName}; });
  });
  const auto leave = [this](const auto&) { Change([](Facts& facts) { facts = {}; }); };
  bus.On<core::OnRoomClosed>(this, leave);
  bus.On<core::OnGameExited>(this, leave);
  bus.On<core::OnSessionFinished>(this, leave);
  bus.On<core::OnPlayerKickedEvent>(this, leave);
}

void ChatPlace::Change(const std::function<void(Facts&)>& change) {
  Facts facts = m_facts;
  change(facts);
  facts.Game = Get<SharedData>().GameID();
  if (const auto& seated = Get<GroupService>().currentGroup.game_id(); facts.Game.empty() && !facts.Table.empty())
    facts.Game = seated;
  if (facts == m_facts) return;
  const bool isOtherTable = facts.Table != m_facts.Table, isOtherRoom = facts.Room != m_facts.Room;
  m_facts = std::move(facts);
  m_state = StateOf(m_facts);
  qInfo("[ChatPlace] ChangeState: state=%s", StateName(m_state));

  Move(isOtherRoom, isOtherTable);
  FindTabs();
  Furnish();
  OnChanged();
}

// From channel to channel. Those that are still needed stay as they are.
void ChatPlace::Move(bool isOtherRoom, bool isOtherTable) {
  auto* channels = Find<IChatChannels>();
  if (isOtherRoom) {
    if (m_room) std::exchange(m_room, nullptr)->LeaveChannel();
    if (!m_facts.Room.empty()) Get<BlockedUsers>().Refresh();
    if (!m_facts.Room.empty() && channels) m_room = channels->OfRoom(m_facts.Game, m_facts.Room, m_facts.RoomName);
  }
  if (!isOtherTable) return;
  m_isAsked = false;
  m_news.reset();
  if (m_table) std::exchange(m_table, nullptr)->LeaveChannel();
  if (m_facts.Table.empty() || m_facts.Game == OnlyRoomsTalk) return;
  Get<BlockedUsers>().Refresh();
  if (channels) m_table = channels->OfTable(m_facts.Game, m_facts.Table);
  if (!m_table) m_table = std::make_shared<TableFeed>();
  m_table->OnLine.Add(this, [this](const std::string& who, const ChatMessageModel& line) {
    if (who.empty() && line.chatMessageType != ChatMessageType::Info && !line.IsOld) OnSaid(line);
  });
  m_news.emplace(m_table);
}

SocialPanelStateIds ChatPlace::StateOf(const Facts& facts) const {
  if (!facts.Table.empty()) return facts.IsWatching ? SocialPanelStateIds::SPECTATING : SocialPanelStateIds::TABLE;
  return facts.Room.empty() ? SocialPanelStateIds::GAME : SocialPanelStateIds::ROOMS;
}

void ChatPlace::Bring(std::vector<ChatTab> tabs) {
  m_brought = std::move(tabs);
  FindTabs();
  Furnish();
  OnChanged();
}

void ChatPlace::GiveWay(bool isAsked) {
  if (std::exchange(m_isAsked, isAsked) != isAsked) OnGivesWay();
}

void ChatPlace::FindTabs() {
  using Ids = SocialPanelChatTabIds;
  m_tabs = m_brought;
  if (m_table) m_tabs.push_back({Ids::TABLE_CHAT, {}, m_table});
  if (m_table && m_state == SocialPanelStateIds::TABLE) m_tabs.push_back({Ids::PRIVATE_CHAT, {}, m_table});
  if (m_room) m_tabs.push_back({Ids::ROOM_CHAT, m_facts.RoomName, m_room});
  if (m_room && m_state == SocialPanelStateIds::ROOMS)
    m_tabs.push_back({Ids::PLAYERS, {}, m_room, Get<IChatChannels>().PlayersPage()});
}

// The drawer stands as long as there is something to say anywhere.
void ChatPlace::Furnish() {
  auto& navigation = Get<core::INavigationService>();
  const bool isThere = navigation.SceneExists(ChatScene);
  if (isThere == (!m_tabs.empty() && !navigation.SceneExists(PanelScene))) return;
  if (!isThere) {
    // The player may have gone on before it stands.
    navigation.LoadScene(ChatScene).Then(this, [this] { Furnish(); });
  } else if (const auto unloading = navigation.UnloadScene(ChatScene)) {
    unloading->Then(this, [this] { Furnish(); });
  }
}

bool ChatPlace::IsTableOfTeams() const {
  const auto& table = Get<GroupService>().currentGroup;
  const auto* game = GameRecord::Find(table.game_id());
  const auto match = game ? game->Read(table.match_descriptor(), table.capacity()) : std::nullopt;
  return m_state == SocialPanelStateIds::TABLE && match && match->HasTeams;
}

bool ChatPlace::HasTalkingSeats() const {
  const auto* game = GameRecord::Find(m_facts.Game);
  return !m_facts.Table.empty() && game && game->HasSeats;
}

void ChatCreatorAndDestroyerComponent::Awake() {
  auto& place = Get<ChatPlace>();
  const auto look = [this, &place] { Set(m_hasChat, !place.Tabs().empty()); };
  place.OnChanged.Add(this, look);
  look();
  Get<core::UiBus>().On<portal::OnSocialPanelChatStateChange>(
      this, [this](const portal::OnSocialPanelChatStateChange& chat) { Set(m_isOut, chat.ChatVisible); });
  const auto* chat = Get<engine::Scenes>().FindComponent<ChatController>();
  Set(m_isOut, chat && chat->IsOver());
}

}  // namespace tables
