#pragma once
#include <QtCore/QVariantList>
#include <optional>

#include "engine/component.h"
#include "engine/latest.h"
#include "tables/lobby/video_play.h"
#include "tables/popups/after_shop.h"
#include "tables/record/room_model.h"

namespace tables {

struct GameRecord;

// The rooms of a game as cards in a strip, for games whose tables are all alike. One press on a card plays, another
// shows the room's tables. RoomCards.qml shows them.
class RoomCardsController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isOn MEMBER m_isOn NOTIFY changed)  // the game has such rooms
  Q_PROPERTY(bool isBusy MEMBER m_isBusy NOTIFY changed)
  Q_PROPERTY(bool isFailed MEMBER m_isFailed NOTIFY changed)
  // name, picture, players, access, seconds, canPlay, free (the chips that a video pays for it), isOffered (in gold),
  // icons of the filters that it passes
  Q_PROPERTY(QVariantList rooms MEMBER m_cards NOTIFY changed)
  Q_PROPERTY(QVariantList filters MEMBER m_filterRows NOTIFY changed)  // icon, description, isOn, isOneOf
  // What poker's rooms take, from the least chips to the most, and which of it is asked for; below 0, nothing.
  Q_PROPERTY(QVariantList levels MEMBER m_levels NOTIFY changed)
  Q_PROPERTY(int level MEMBER m_level NOTIFY changed)
  Q_PROPERTY(bool isAscending MEMBER m_isAscending NOTIFY changed)

 public:
  explicit RoomCardsController(QObject* parent = nullptr) : Component(parent) {}

  // For games whose rooms come from elsewhere.
  void SetRooms(std::vector<RoomModel> rooms, std::vector<RoomFilter> filters);

 private:
  void Awake() override;
  void Track(const std::string& what, const char* source) const;
  engine::Routine ReadRooms();
  void ShowRooms();
  void SetLevel(int level);
  void Play(const RoomModel& room, bool isPrivate);
  engine::Routine FindOrCreate(RoomModel room, bool isPrivate);
  void WatchTables(size_t card);

  const GameRecord* m_game = nullptr;
  std::vector<RoomModel> m_all, m_shown;
  std::optional<RoomFilters> m_filters;
  engine::Latest m_reading, m_seating;
  AfterShop m_afterShop;
  std::optional<VideoPlay> m_video;
  bool m_isOn = false, m_isBusy = false, m_isFailed = false, m_isAscending = false;
  int m_level = -1;
  QVariantList m_cards, m_filterRows, m_levels;
};

}  // namespace tables
