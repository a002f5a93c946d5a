#include <sstream>

#include "bingo/company/albums.h"
#include "bingo/company/bad_words.h"
#include "bingo/company/emoticons.h"
#include "bingo/company/news_list.h"
#include "bingo/company/notices.h"
#include "bingo/company/room_users.h"
#include "bingo/match.h"
#include "bingo/place.h"
#include "bingo/small/small_games.h"
#include "fuzz/reader.h"

namespace {

// What the bingo server tells, a message a line.
const Reader bingoServer("bingo", [](const std::string& bytes) {
  bingo::Match match;
  bingo::Place place;
  bingo::Account account;
  bingo::RoomUsers users;
  bingo::NewsList news;
  bingo::Albums albums;
  bingo::SmallGames games;
  const bingo::BadWordsModule badWords(true, {{"en", {"darn"}}});
  rules::bingo::Reader<> reader;
  reader.Feed(match);
  reader.Feed(place);
  reader.Feed(account);
  reader.Feed(users);
  reader.Feed(news);
  reader.Feed(albums);
  reader.Feed(games);
  reader.On<rules::bingo::EventMessage>([&](const rules::bingo::EventMessage& line) {
    users.SenderOf(line);
    bingo::NoticeFor(line, account.User.ID, [&](const auto& ids) { return users.NamesOf(ids); });
    badWords.CheckMessage(bingo::TranslateEmoticons(line.message), "en");
  });
  std::istringstream frames(bytes);
  for (std::string frame; std::getline(frames, frame); place.Next()) reader.Read(frame);
  const rules::bingo::Calls calls(match.Balls);
  for (const auto& card : match.Cards) calls.Missing(card.numbers, match.Goal(), int(match.Balls.size()));
  bingo::UsersListOf(users, account, match.People, bingo::UsersOrder::Name, false);
  news.Listed();
  news.ReadGiftOf(news.All.empty() ? std::string() : news.All.back().userFrom);
  for (const auto& album : albums.All) albums.IsFull(album);
});

}  // namespace
