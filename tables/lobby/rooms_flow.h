#pragma once
#include <QtCore/QVariantList>
#include <optional>
#include <set>

#include "engine/component.h"
#include "engine/latest.h"
#include "quillongames/api/game/rooms/rooms.pb.h"
#include "shell/toolkit/list/listed.h"
#include "tables/lobby/mode_card.h"

namespace tables {

namespace rooms = quillongames::api::game::rooms;

class LobbiesController;

// The rooms of a game, over its lobby: their list, a private one by name and password, a room's tables as they come and
// go, and a new table there. Each page lies over the one that it was opened from; RoomsPanel.qml shows them.
class RoomsFlow : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(Page page MEMBER m_page NOTIFY changed)
  Q_PROPERTY(bool isBusy MEMBER m_isBusy NOTIFY changed)
  Q_PROPERTY(QVariantList rooms MEMBER m_roomRows NOTIFY changed)  // RoomRow.qml shows one
  Q_PROPERTY(bool isFailed MEMBER m_isFailed NOTIFY changed)       // the page's list has not come

  // The room whose tables are shown: title (a key), name, isPrivate, isVip, players.
  Q_PROPERTY(QVariantMap room MEMBER m_roomShown NOTIFY changed)
  Q_PROPERTY(QVariantList tables MEMBER m_tableRows NOTIFY changed)  // TableCell.qml shows one

  // The new table.
  Q_PROPERTY(QVariantList options MEMBER m_options NOTIFY changed)  // as on the lobby's cards
  Q_PROPERTY(int access MEMBER m_access NOTIFY changed)             // the least chips, where stakes are free
  Q_PROPERTY(bool isDear MEMBER m_isDear NOTIFY changed)            // more than the player has
  Q_PROPERTY(bool isPrivate MEMBER m_isPrivate NOTIFY changed)

  Q_PROPERTY(bool isNameRight MEMBER m_isNameRight NOTIFY changed)

 public:
  enum class Page { None, Rooms, Join, Create, Tables, NewTable };
  Q_ENUM(Page)

  explicit RoomsFlow(QObject* parent = nullptr) : Component(parent) {}

  bool IsOpen() const { return m_page != Page::None; }
  void Launch();
  void GoToRoom(const rooms::Room& room);
  // False if there is nothing to go back from.
  bool GoBack();
  // All at once: a table is on its way, or the player was thrown out.
  void Terminate();

 private:
  void Awake() override;
  void Show(Page page);

  engine::Routine ReadRooms();
  void ShowRooms();
  void Enter(const rooms::Room& room);

  void SendLogin();

  std::optional<MatchData> DataOf(const rooms::Group& table) const;
  engine::Routine KeepTables();
  void TakeTables(const rooms::GroupsResponse& answer);
  void ShowTables();
  QVariantMap RowOf(const rooms::Group& table) const;
  QVariantList SeatsOf(const rooms::Group& table, const MatchData& data, bool mayJoin) const;
  void Join(const rooms::Group& table, int position);

  void ChooseTable();
  void ShowOptions();
  void Make();

  void Track(const std::string& what, const char* source, const std::string& meta = {}) const;
  std::set<std::string> Friends() const;

  struct Row {
    rooms::Room Room;
    std::vector<rooms::Group> Tables;
  };
  LobbiesController* m_lobby = nullptr;
  const GameRecord* m_game = nullptr;
  shell::Listed<Row> m_rooms{[](const Row& row) { return row.Room.id(); }};
  rooms::Room m_room;
  shell::Listed<rooms::Group> m_tables{&rooms::Group::id};
  std::optional<ModeCard> m_newTable;
  std::string m_name, m_password;

  Page m_page = Page::None;
  bool m_isBusy = false, m_isFailed = false, m_isDear = false, m_isPrivate = false, m_isNameRight = false;
  int m_access = 0;
  QVariantList m_roomRows, m_tableRows, m_options;
  QVariantMap m_roomShown;
  engine::Latest m_reading;
};

}  // namespace tables
