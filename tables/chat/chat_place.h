#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/component.h"
#include "engine/signal.h"
#include "tables/chat/table_feed.h"

namespace tables {

// On the "f7n" bus: the player sees a table without a seat.
struct OnWatchStartedEvent {
  std::string GroupId;
  FIELDS(GroupId)
};

// Where the player is within a game.
enum class SocialPanelStateIds { UNKNOWN = 0, GAME = 1, ROOMS = 2, TABLE = 3, SPECTATING = 4 };

struct SocialPanelChatTabIds {
  static constexpr const char *ROOM_CHAT = "ROOM_CHAT", *TABLE_CHAT = "TABLE_CHAT", *PRIVATE_CHAT = "PRIVATE_CHAT",
                              *PLAYERS = "PLAYERS";
};

// One tab of the chat's drawer.
struct ChatTab {
  std::string Id;
  std::string Title;  // the room's name; other tabs are named by their id
  std::shared_ptr<ChatFeed> Feed;
  std::string Page = {};  // the address of a QML that stands there instead of lines
};

// The channels of the chat platform, which a room above speaks with.
class IChatChannels : public engine::Service {
 public:
  // Null: this game's tables have none.
  virtual std::shared_ptr<ChatFeed> OfTable(const std::string& game, const std::string& table) = 0;
  virtual std::shared_ptr<ChatFeed> OfRoom(const std::string& game, const std::string& room,
                                           const std::string& name) = 0;
  // The address of the QML that lists who is in a room.
  virtual std::string PlayersPage() const = 0;
};

// Knows where the player is, and so which chats there are. Where there are any, it lays their drawer over the game.
class ChatPlace : public engine::Service {
 public:
  ChatPlace();
  ~ChatPlace() override { EndLife(); }

  SocialPanelStateIds State() const { return m_state; }
  const std::vector<ChatTab>& Tabs() const { return m_tabs; }
  // The room's channel; null outside of rooms.
  const std::shared_ptr<ChatFeed>& Room() const { return m_room; }
  // The tabs of a game that has a chat of its own, which stands beside it and takes it no touch; none takes them back.
  void Bring(std::vector<ChatTab> tabs);
  bool IsBeside() const { return !m_brought.empty(); }
  // The player is asked for something: until it is done the drawer darkens nothing and takes no touch beside it.
  void GiveWay(bool isAsked);
  bool GivesWay() const { return IsBeside() || m_isAsked; }
  // Draws the drawer out at this tab, and there at the talk with one other.
  void Open(const std::string& tab, const std::string& partner = {}) { OnWanted(tab, partner); }
  // Pairs have no secrets from one another's eyes: nobody talks alone there.
  bool IsTableOfTeams() const;
  // Whether the seats say aloud what is said at this table.
  bool HasTalkingSeats() const;

  engine::Signal<> OnChanged, OnGivesWay;
  engine::Signal<const std::string&, const std::string&> OnWanted;
  engine::Signal<const ChatMessageModel&> OnSaid;  // somebody just now, to all at this table

 private:
  struct Facts {
    std::string Game, Room, RoomName, Table;
    bool IsWatching = false;
    bool operator==(const Facts&) const = default;
  };
  void Change(const std::function<void(Facts&)>& change);
  SocialPanelStateIds StateOf(const Facts& facts) const;
  void Move(bool isOtherRoom, bool isOtherTable);
  void FindTabs();
  void Furnish();

  Facts m_facts;
  SocialPanelStateIds m_state = SocialPanelStateIds::UNKNOWN;
  std::shared_ptr<ChatFeed> m_room, m_table;
  std::optional<TableNews> m_news;
  std::vector<ChatTab> m_tabs, m_brought;
  bool m_isAsked = false;
};

// Stands on each screen where there may be a chat, and tells it whether there is one.
class ChatCreatorAndDestroyerComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool hasChat MEMBER m_hasChat NOTIFY changed)
  Q_PROPERTY(bool isOut MEMBER m_isOut NOTIFY changed)  // its drawer, over a part of this screen

 public:
  using Component::Component;

 private:
  void Awake() override;

  bool m_hasChat = false, m_isOut = false;
};

}  // namespace tables
