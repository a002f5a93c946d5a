#pragma once
#include <QtCore/QVariantList>
#include <optional>

#include "engine/component.h"
#include "engine/latest.h"
#include "shell/popup/question.h"
#include "tables/lobby/bets.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/lobby_events.h"
#include "tables/lobby/mode_card.h"
#include "tables/lobby/video_play.h"
#include "tables/popups/after_shop.h"

namespace tables {

class RoomsFlow;

// The lobby that all table games share: a card for each way to sit down, the way to the rooms and to the rules. It
// finds the player a table, asks whether they want their old seat back, and takes them to the room that they came from.
class LobbiesController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)  // a text key
  Q_PROPERTY(QString picture MEMBER m_picture NOTIFY changed)
  Q_PROPERTY(QVariantList cards MEMBER m_cards NOTIFY changed)  // SeatingCard.qml shows one
  Q_PROPERTY(int turned MEMBER m_turned NOTIFY changed)         // the card that shows its back; below 0: none
  Q_PROPERTY(bool hasRooms MEMBER m_hasRooms NOTIFY changed)
  Q_PROPERTY(bool hasTutorial MEMBER m_hasTutorial NOTIFY changed)
  Q_PROPERTY(bool isSearching MEMBER m_isSearching NOTIFY changed)  // a table, and takes no touch
  Q_PROPERTY(bool isBroken MEMBER m_isBroken NOTIFY changed)        // the portal doesn't tell what can be played
  Q_PROPERTY(bool isReady MEMBER m_isReady NOTIFY changed)
  Q_PROPERTY(bool isSeen MEMBER m_isSeen NOTIFY changed)  // the table from which the player comes has gone

 public:
  explicit LobbiesController(QObject* parent = nullptr) : Component(parent) {}

  // For the rooms beside it. The player comes back to the room when they leave the table.
  void JoinTable(const std::string& table, int position, int64_t bet, const rooms::Room& room);
  void WatchTable(const std::string& table, const rooms::Room& room);
  void CreateTable(const ModeCard& card, bool isPrivate, const rooms::Room& room);
  // A friend's table, from the portal.
  void JoinTableDirectly(const std::string& table);
  // At whichever of the room's tables suits.
  void SitDownIn(const rooms::Room& room);
  // Goes on at once unless the player is to be asked whether they mean it.
  void ConfirmVip(VipConfirmationFrom from, TableCategory category, std::function<void()> confirmed);

  // With too few chips it shows the way to the shop instead.
  static bool CanAfford(int64_t bet);
  // What QML needs of a card's options: id, value, isNumber.
  static QVariantList OptionsOf(const ModeCard& card);

 private:
  void Awake() override;
  void Start() override;
  void Destroyed() override;
  void ListenToCards();
  void ListenToPortal();
  void ShowCards();
  void TidyBar();
  engine::Routine AwaitEndOfTable();
  engine::Routine ReadPresets();
  void GoOn();

  engine::Routine AskFor(shell::QuestionModel consent, std::function<void()> given);
  void StopSeating();
  void QuickPlay(size_t card, uint32_t freeBet = 0);
  engine::Routine FindSeat(TableWish wish);
  engine::Routine CreateAndJoin(TableWish wish, bool isPrivate);
  engine::Routine Enter(std::string table, int position, bool isSpectator);
  engine::Routine OfferReturn(std::string table);
  engine::Routine AcceptInvitation(OnJoinInGameInvite invitation);
  std::optional<TableWish> WishOf(const ModeCard& card) const;
  void End(const std::string& error);

  engine::Routine TellOpened();
  void TellConnected();
  void Track(const std::string& what, const char* source) const;

  const GameRecord* m_game = nullptr;
  RoomsFlow* m_rooms = nullptr;
  std::vector<ModeCard> m_models;
  std::optional<VideoPlay> m_video;
  QString m_title, m_picture;
  QVariantList m_cards;
  int m_turned = -1;
  bool m_hasRooms = false, m_hasTutorial = false, m_isSearching = false, m_isBroken = false, m_isReady = false,
       m_isSeen = false;
  engine::Latest m_reading, m_seating;
  AfterShop m_afterShop;
};

}  // namespace tables
