#include "bingo/company/bingo_news_controller.h"

#include <algorithm>

#include "bingo/company/bingo_album_controller.h"
#include "bingo/company/bingo_company.h"
#include "core/navigation.h"
#include "engine/doors/analytics.h"
#include "shell/for_qml.h"
#include "shell/toolkit/player/player_name.h"

namespace bingo {

using rules::bingo::NotificationModel;

void BingoNewsController::Awake() {
  OnSelect("BTN_News", m_listed, [this](const NotificationModel& news) { Act(news); });
  On("BTN_Close", [this] { Unload(); });
  auto& company = Get<BingoCompany>();
  auto& client = Get<BingoService>().Client;
  for (const auto& news : company.News.All)
    if (!news.isRead) m_new.push_back(news.notificationID);
  if (const auto read = company.News.Read(); !read.empty()) client.Ask(rules::bingo::MarkNotificationAsRead{read});
  auto& bus = Get<BingoBus>();
  bus.Send(OnCompanyChanged{});
  bus.On<OnBingoChanged>(this, [this](const auto&) { Show(); });
  bus.On<OnBingoLost>(this, [this](const auto&) { Unload(); });
  Show();
}

void BingoNewsController::Destroyed() { Track("close-notifications"); }

void BingoNewsController::Track(const char* event) {
  Get<engine::EngineAnalytics>().CustomEvent(event, {{"userID", Get<BingoService>().Client.Account().User.ID}});
}

BingoNewsController::Row BingoNewsController::RowOf(const NotificationModel& news) const {
  const auto& company = Get<BingoCompany>();
  const auto& type = news.notificationType;
  const std::string& who = NewsList::UserOf(news);
  const bool isAlbum = type == "GIFT_COLLECTABLE" || type == "GIFT_LEVEL";
  const auto* room = Get<BingoService>().Rooms.Find(news.roomID);
  return {.type = type,
          .name = shell::PlayerName(news.userName),
          .user = who,
          .isNew = std::ranges::count(m_new, news.notificationID) > 0,
          .canAct = isAlbum || (!news.isThanked && (type != "GIFT_CARDS" || company.CanThank(who, news.cardPrice))),
          .isThanks = news.wasUserThanking,
          .cards = news.cards,
          .price = news.cardPrice,
          .chips = NewsList::ChipsOf(news),
          .album = news.collectionID,
          .thing = news.giftID,
          .picture = isAlbum ? company.Albums.PicturesUrl + news.giftID + ".png" : std::string(),
          .room = news.roomID,
          .roomName = room ? room->name : std::string(),
          .prizes = NewsList::PrizesOf(news)};
}

void BingoNewsController::Show() {
  m_listed.Show(Get<BingoCompany>().News.Listed());
  std::vector<Row> rows;
  for (const auto& news : m_listed.All()) rows.push_back(RowOf(news));
  Set(m_news, shell::ForQml(rows));
}

void BingoNewsController::Act(const NotificationModel& news) {
  auto& client = Get<BingoService>().Client;
  auto& company = Get<BingoCompany>();
  const auto& type = news.notificationType;
  Track("open-notifications");
  if (type == "GIFT_CARDS") {
    if (!client.Ask(rules::bingo::GiftCardsToPlayers{client.Match().Room.id, 1, true, {NewsList::UserOf(news)}}))
      return;
    Track("notifications-thanked");
    company.News.Answer(news.notificationID);
  } else if (type == "ASK_CARDS" || type == "REPLY_ASK_CARDS") {
    if (client.Ask(rules::bingo::ReplyAskCards{news.userID})) company.News.Answer(news.notificationID);
  } else if (type == "GIFT_COLLECTABLE" || type == "GIFT_LEVEL") {
    Unload();
    Get<core::INavigationService>().Open<BingoAlbumController>({.Thing = std::atoi(news.giftID.c_str())});
    return;
  }
  Show();
}

}  // namespace bingo
