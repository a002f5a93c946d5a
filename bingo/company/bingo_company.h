#pragma once
#include <deque>
#include <memory>
#include <optional>

#include "bingo/company/albums.h"
#include "bingo/company/bingo_feed.h"
#include "bingo/company/bingo_gift_controller.h"
#include "bingo/company/news_list.h"
#include "bingo/small/small_games.h"
#include "core/described.h"
#include "engine/component.h"
#include "engine/latest.h"
#include "shell/popup/news.h"

namespace bingo {

// All that is around the match: people, their talk, news and albums. It is told on bingo's bus, like the match.
class BingoCompany : public engine::Service {
 public:
  BingoCompany();

  RoomUsers Users;
  NewsList News;
  bingo::Albums Albums;
  SmallGames Games;
  rules::bingo::CardBonus HourlyCards;  // those that come next
  const std::shared_ptr<BingoFeed>& Feed() const { return m_feed; }
  // What a hand of poker costs, for the next start. It is kept before the cards come: they may lie there unheard of.
  void KeepStake();

  // With the game's scene, the chat's drawer comes and goes.
  void Begin();
  void End();

  // How many cards the player's gems are worth in this room.
  int CardsForGems() const;
  bool IsRoom() const;
  // As they are shown, also if they are no longer here; empty if nobody knows them.
  std::string NameOf(const std::string& user) const;
  // Whether whoever has given cards of this price is here, and so is the player.
  bool CanThank(const std::string& giver, int64_t price) const;
  // The server is about to end, and takes nobody in any more: says so, and whether it is so.
  bool TellClosing() const;

 private:
  void Furnish();

  std::shared_ptr<BingoFeed> m_feed;
  std::string m_room, m_title, m_player;
  bool m_isOpen = false, m_isClosing = false;
};

// On bingo's bus: news, albums or people have changed.
struct OnCompanyChanged {};

// In bingo's scene: what comes by itself, as a small banner or a screen of its own, and what the bars say of it all.
class BingoCompanion : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isCovered MEMBER m_isCovered)  // nobody sees yet what is shown
  Q_PROPERTY(bool isInRoom MEMBER m_isInRoom NOTIFY changed)
  Q_PROPERTY(bool isChatOut MEMBER m_isChatOut NOTIFY changed)
  Q_PROPERTY(QString chatTitle MEMBER m_chatTitle NOTIFY changed)    // the room's
  Q_PROPERTY(QVariantMap chatLine MEMBER m_chatLine NOTIFY changed)  // name, text; or key and values
  Q_PROPERTY(int unreadLines MEMBER m_unreadLines NOTIFY changed)
  Q_PROPERTY(int unreadNews MEMBER m_unreadNews NOTIFY changed)
  Q_PROPERTY(int fullAlbums MEMBER m_fullAlbums NOTIFY changed)
  Q_PROPERTY(int cardsForGems MEMBER m_cardsForGems NOTIFY changed)
  Q_PROPERTY(bool hasSmallGames MEMBER m_hasSmallGames NOTIFY changed)  // they are out
  Q_PROPERTY(int smallGame MEMBER m_smallGame NOTIFY changed)
  // The banner: "gift", "badge" or "prize"; empty if there is none
  Q_PROPERTY(QVariantMap banner MEMBER m_banner NOTIFY changed)

 public:
  static constexpr double AUTOCLOSE_TIME = 2;  // seconds
  using Component::Component;

 private:
  struct Banner {
    std::string kind, title;  // a key
    std::vector<std::string> values;
    int badge = -1;
    FIELDS(kind, title, values, badge)
    std::vector<std::string> Reports = {};  // the news that it tells: read once it has been shown
    std::function<void()> Open;
  };
  void Awake() override;
  void Destroyed() override;
  void HearGifts();
  void HearAnswers();
  void OpenSmallGames(bool areOpen);
  void OpenGift(const BingoGiftController::Arguments& gift);
  void Show();
  void Announce(Banner banner);
  engine::Routine ShowBanners();
  void AskForNews();
  void TellPrizes();
  void Read(const std::vector<std::string>& reports);

  std::deque<Banner> m_banners;  // they wait
  std::optional<Banner> m_shown;
  engine::Latest m_showing;
  std::optional<shell::News::Pause> m_calm;  // nothing else lies over a small game
  int m_level = 0;                           // when the last gift of a level was opened
  bool m_isPlaying = false;                  // cards of mine lie on the cloth
  bool m_isCovered = false, m_isInRoom = false, m_isChatOut = false, m_hasSmallGames = false;
  QString m_chatTitle;
  QVariantMap m_chatLine, m_banner;
  int m_unreadLines = 0, m_unreadNews = 0, m_fullAlbums = 0, m_cardsForGems = 0, m_smallGame = 0;
};

}  // namespace bingo
