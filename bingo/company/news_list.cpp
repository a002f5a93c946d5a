#include "bingo/company/news_list.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "shell/texts/text_table.h"

namespace bingo {

using rules::bingo::NotificationModel;
using shell::operator""_text;

bool NewsList::IsListed(const NotificationModel& news) {
  const bool isFromNobody =
      news.notificationType == "GIFT_COLLECTABLE" && news.userID.empty() && news.avatar.asset_id.empty();
  return news.notificationType != "BADGES" && !isFromNobody;
}

const std::string& NewsList::UserOf(const NotificationModel& news) {
  return news.notificationType.starts_with("GIFT") && !news.userFrom.empty() ? news.userFrom : news.userID;
}

std::vector<NewsList::Prize> NewsList::PrizesOf(const NotificationModel& news) {
  std::vector<Prize> prizes = {{"BINGO_POT"_text, std::atoll(news.superBingoPrize.c_str())},
                               {"HUD_BINGO"_text, std::atoll(news.bingoPrize.c_str())},
                               {"HUD_TWOLINE"_text, std::atoll(news.doubleLinePrize.c_str())},
                               {"HUD_LINE"_text, std::atoll(news.linePrize.c_str())}};
  std::erase_if(prizes, [](const Prize& prize) { return prize.chips <= 0; });
  return prizes;
}

int64_t NewsList::ChipsOf(const NotificationModel& news) {
  int64_t chips = 0;
  for (const auto& prize : PrizesOf(news)) chips += prize.chips;
  return chips;
}

std::vector<NotificationModel> NewsList::Listed() const {
  std::vector<NotificationModel> listed;
  for (const auto& news : All)
    if (IsListed(news) && listed.size() < MAX_NOTIFICATIONS_TO_SHOW) listed.push_back(news);
  return listed;
}

int NewsList::Unread() const {
  return int(std::ranges::count_if(All, [](const auto& news) { return IsListed(news) && !news.isRead; }));
}

std::vector<std::string> NewsList::Read() {
  std::vector<std::string> read;
  for (auto& news : All)
    if (!std::exchange(news.isRead, true)) read.push_back(news.notificationID);
  return read;
}

void NewsList::Read(const std::vector<std::string>& ids) {
  for (const auto& id : ids)
    if (auto* news = Find(id)) news->isRead = true;
}

std::string NewsList::ReadGiftOf(const std::string& giver) {
  if (All.empty() || UserOf(All.front()) != giver || std::exchange(All.front().isRead, true)) return {};
  return All.front().notificationID;
}

NotificationModel* NewsList::Find(const std::string& id) {
  const auto found = std::ranges::find(All, id, &NotificationModel::notificationID);
  return found == All.end() ? nullptr : &*found;
}

void NewsList::Answer(const std::string& id) {
  if (auto* news = Find(id)) {
    news->isThanked = true;
    Thanking = id;
  }
}

void NewsList::Take(const rules::bingo::NewNotification& told) {
  std::erase_if(All, [&](const auto& news) { return news.notificationID == told.notification.notificationID; });
  All.insert(All.begin(), told.notification);
}

void NewsList::Take(const rules::bingo::GiftCardsSuccess& told) { Finish(told.undeliveredUsers == 0); }

void NewsList::Finish(bool isDelivered) {
  auto* news = Find(std::exchange(Thanking, {}));
  if (news && !isDelivered) news->isThanked = false;
}

}  // namespace bingo
