#include <gmock/gmock.h>

#include "bingo/company/albums.h"
#include "bingo/company/bad_words.h"
#include "bingo/company/chat_commands.h"
#include "bingo/company/emoticons.h"
#include "bingo/company/news_list.h"
#include "bingo/company/notices.h"
#include "bingo/company/room_users.h"

namespace bingo {
namespace {

using namespace rules::bingo;
using testing::ElementsAre;

TEST(BingoBadWords, ReadDodo) {
  const BadWordsModule module(true, {{"en", {"darn", "heck", "dang "}}});
  for (const auto& [typed, shown] : std::initializer_list<std::pair<const char*, const char*>>{
           {"nice darn", "nice dodo"},
           {"heeeeck!", "dodo"},
           {"DARN it", "dodo it"},
           {"darned thing", "dodoed thing"},
           {"do undarned", "do undarned"},  // harmless words hide many
           {"dangling, dang! daaang", "dangling, dodo dodo"},
           {":P darn", ":P dodo"},
           {"123! :)", "123! :)"},
           {"<sprite name=\"heck\"> heck", "<sprite name=\"heck\"> dodo"},
           {"", ""}})
    EXPECT_EQ(module.CheckMessage(typed, "en"), shown);
  EXPECT_EQ(module.CheckMessage("darn", "tlh"), "darn");
  EXPECT_EQ(BadWordsModule(false, {{"en", {"darn"}}}).CheckMessage("darn", "en"), "darn");
}

TEST(BingoBadWords, HideNoHarmlessOnes) {
  const auto packed = BadWordsModule::Packed(true);
  EXPECT_EQ(packed.CheckMessage("cocks dicks arses", "en"), "dodo dodo dodo");
  for (const auto& [language, harmless] :
       std::initializer_list<std::pair<const char*, const char*>>{{"en", "Arsenal, cocktails and Dickens"},
                                                                  {"it", "i troiani a cazzotti"},
                                                                  {"fr", "une bordelaise en salopette"},
                                                                  {"de", "so eine Schlamperei"}})
    EXPECT_EQ(packed.CheckMessage(harmless, language), harmless);
}

TEST(BingoEmoticons, BecomeThePictureOfTheLongestSign) {
  EXPECT_EQ(TranslateEmoticons("a :(( b"), "a <sprite name=\"1f621\"> b");
  EXPECT_EQ(TranslateEmoticons(">:)"), "<sprite name=\"1f608\">");
  EXPECT_EQ(TranslateEmoticons(":-S"), ":-S");
  EXPECT_EQ(TranslateEmoticons("<sprite=11>:)"), "<sprite=11><sprite name=\"1f642\">") << "right behind an emoji";
  EXPECT_EQ(TranslateEmoticons("<sprite :)"), "<sprite <sprite name=\"1f642\">") << "no tag at all";
}

// Each deed is told three times; who reads which, and in which words.
TEST(BingoNotices, AreReadByWhomTheyAreFor) {
  struct Case {
    const char *Key, *Value, *Reader, *Says;
  };
  const auto nameOf = [](const std::string& id) { return "Mr " + id; };
  for (const auto& [key, value, reader, says] :
       std::initializer_list<Case>{{"COMMAND_QUIET_USER", "45", "bad", "COMMAND_QUIET_USER 45 s"},
                                   {"COMMAND_QUIET_USER", "45", "mod", ""},
                                   {"COMMAND_QUIET_USER", "45", "ann", ""},
                                   {"COMMAND_QUIET_MODERATOR", "60", "mod", "COMMAND_QUIET_MODERATOR Mr bad 1 min"},
                                   {"COMMAND_QUIET_MODERATOR", "60", "bad", ""},
                                   {"COMMAND_QUIET_CHATBOX", "120", "ann", "COMMAND_QUIET_CHATBOX Mr bad 2 min"},
                                   {"COMMAND_QUIET_CHATBOX", "120", "mod", ""},
                                   {"COMMAND_QUIET_CHATBOX", "120", "bad", ""},
                                   {"COMMAND_SKICK_MODERATOR", "59", "mod", "COMMAND_KICK_MODERATOR Mr bad 59 s"},
                                   {"COMMAND_SKICK_CHATBOX", "59", "ann", ""},
                                   {"COMMAND_HIDE_USER", "60", "bad", ""},
                                   {"COMMAND_UNDO_CHATBOX", "KickIP", "ann", "COMMAND_UNDO_KICK_CHATBOX Mr bad"},
                                   {"COMMAND_QUIET_REMAINING_USER", "30", "bad", "COMMAND_QUIET_REMAINING_USER 30 s"},
                                   {"COMMAND_QUIET_FINISHED_USER", "", "bad", "COMMAND_QUIET_FINISHED_USER"},
                                   {"COMMAND_DANCE_CHATBOX", "3", "ann", ""}}) {
    const auto line = NoticeFor({.message = key, .from = "mod", .to = "bad", .commandValue = value, .localize = true},
                                reader, nameOf);
    std::string read = line ? line->key : "";
    if (line)
      for (const auto& one : line->values) read += " " + one;
    EXPECT_EQ(read, says) << key << " for " << reader;
  }
}

TEST(BingoCommands, AreSentOrExplained) {
  const ChatCommandsService::Place place{"mod", "201", [](const std::string& name) {
                                           return std::string(name == "Ann" ? "7" : name == "Nonno Beppe" ? "8" : "");
                                         }};
  const auto run = [&](const char* line) { return ChatCommandsService::ProcessChatCommand(line, place); };
  const auto kick = run("/kick  Ann   60 ");
  ASSERT_TRUE(std::holds_alternative<KickUserChat>(kick.ToSend));
  EXPECT_EQ(std::get<KickUserChat>(kick.ToSend).userId, "7");
  EXPECT_EQ(std::get<KickUserChat>(kick.ToSend).bannedSeconds, "60");
  EXPECT_EQ(std::get<QuietUserChat>(run("/quiet Nonno Beppe 60").ToSend).userId, "8");
  EXPECT_EQ(std::get<UndoChat>(run("/undoquiet Nonno Beppe").ToSend).userId, "8");
  EXPECT_EQ(std::get<Shout>(run("/shout Hello all").ToSend).message, "Hello all");
  EXPECT_EQ(std::get<UndoChat>(run("/undokick Ann").ToSend).command, "kick");
  EXPECT_FALSE(run("hello").IsCommand);
  for (const auto& [line, says] :
       std::initializer_list<std::pair<const char*, const char*>>{{"/Kick Ann 60", "COMMAND_SYNTAX_ERROR"},
                                                                  {"/quiet Nobody 60", "CHAT_INFO_NO_USERID"},
                                                                  {"/quiet Ann abc", "COMMAND_SYNTAX_ERROR"},
                                                                  {"/quiet Ann -5", "COMMAND_ERROR_POSITIVE"},
                                                                  {"/quiet Ann", "CHAT_INFO_NO_PARAMETERS"},
                                                                  {"/quiet Ann 60 60", "CHAT_INFO_NO_PARAMETERS"},
                                                                  {"/shout", "CHAT_INFO_NO_PARAMETERS"},
                                                                  {"/undokick", "CHAT_INFO_NO_PARAMETERS"}}) {
    const auto outcome = run(line);
    EXPECT_TRUE(outcome.IsCommand) << line << " would be said to the whole room";
    EXPECT_TRUE(std::holds_alternative<std::monostate>(outcome.ToSend));
    EXPECT_EQ(outcome.Says.key, says) << line;
  }
}

TEST(BingoUsersList, GroupsWhoIsHere) {
  RoomUsers users;
  users.Take(ConnectedUsers{5,
                            {{.userID = "1", .nickname = "zoe", .level = 9},
                             {.userID = "2", .nickname = "bo", .level = 3},
                             {.userID = "3", .nickname = "amy", .role = "COMMUNITY"},
                             {.userID = "4", .nickname = "shy", .hide = true},
                             {.userID = "5", .nickname = "pest"},
                             {.userID = "6", .nickname = "cleo"}}});
  users.Take(DisconnectedUser{"6"});
  Account me;
  me.User = {.ID = "me", .alias = "me myself"};
  me.Friends = {{"1", "zoe"}};
  me.BlackList = {{"5", "pest"}};
  const auto names = [&](UsersOrder order, bool isReversed) {
    std::vector<std::string> all;
    for (const auto& row : UsersListOf(users, me, {{.id = "2"}}, order, isReversed))
      all.push_back(row.id.empty() ? "#" + std::to_string(row.count) : row.name);
    return all;
  };
  EXPECT_THAT(names(UsersOrder::Name, false),
              ElementsAre("#1", "Amy", "#2", "Me Myself", "Zoe", "#1", "Bo", "#1", "Pest"));
  users.Take(ConnectedUser{{.userID = "7", .nickname = "ada", .level = 5}});
  EXPECT_THAT(names(UsersOrder::Level, true),
              ElementsAre("#1", "Amy", "#2", "Me Myself", "Zoe", "#2", "Bo", "Ada", "#1", "Pest"));
  EXPECT_NE(users.Find("6"), nullptr) << "their lines still have a name";

  me.Take(RemoveFriendResponse{"1", false});
  me.Take(RemoveFriendResponse{"5", true});
  EXPECT_EQ(me.Friends.size(), 1u);
  EXPECT_TRUE(me.BlackList.empty()) << "no other word comes";
}

// Servers name who speaks in more than one way.
TEST(BingoUsersList, KnowsWhoIsMeant) {
  RoomUsers users;
  users.Take(ConnectedUsers{4,
                            {{.userID = "1", .nickname = "ann"},
                             {.userID = "2", .nickname = "Ann"},
                             {.userID = "3", .nickname = "[H] Bo"},
                             {.userID = "4", .nickname = "cleo"}}});
  struct Case {
    const char *From, *To, *Message, *Is;
  };
  for (const auto& [from, to, message, is] : std::initializer_list<Case>{{"4", "", "", "4"},
                                                                         {"Ann", "", "", "2"},
                                                                         {"ann", "", "", "1"},
                                                                         {"Bo", "", "", "3"},
                                                                         {"Cleo", "", "", "4"},
                                                                         {"", "1", "", "1"},
                                                                         {"match", "", "Bingo for [3]!", "3"},
                                                                         {"match", "", "Bingo for [3", ""},
                                                                         {"somebody", "", "", ""},
                                                                         {"", "", "", ""}}) {
    const auto* sender = users.SenderOf({.message = message, .from = from, .to = to});
    EXPECT_EQ(sender ? sender->userID : "", is) << from << message;
  }
  EXPECT_EQ(users.NamesOf("4"), "Cleo");
  EXPECT_EQ(users.NamesOf("[4, 1]"), "Cleo, Ann");
  EXPECT_EQ(users.NamesOf("[abc"), "[abc");
  users.Take(ConnectedUsers{1, {{.userID = "9", .nickname = "new"}}});
  EXPECT_EQ(users.Find("1"), nullptr) << "that was another room";
}

TEST(BingoNewsList, CountsAndAnswers) {
  NewsList news;
  news.Take(ListOfNotifications{{{.notificationID = "2", .userID = "9", .notificationType = "GIFT_CARDS"},
                                 {.notificationID = "1", .notificationType = "GIFT_COLLECTABLE"}}});
  news.Take(NewNotification{{.notificationID = "3", .badgeID = "4", .notificationType = "BADGES"}});
  EXPECT_EQ(news.Unread(), 1) << "badges and gifts from nobody are not listed";
  news.Answer("2");
  EXPECT_TRUE(news.Listed().at(0).isThanked);
  news.Take(GiftCardsSuccess{.undeliveredUsers = 1, .isThanks = true});
  EXPECT_FALSE(news.Listed().at(0).isThanked) << "it did not arrive";
  EXPECT_THAT(news.Read(), ElementsAre("3", "2", "1"));
  EXPECT_TRUE(news.Read().empty());
  news.Take(NewNotification{{.notificationID = "5", .notificationType = "GIFT_CARDS", .userFrom = "8"}});
  EXPECT_EQ(news.ReadGiftOf("9"), "");
  EXPECT_EQ(news.ReadGiftOf("8"), "5") << "the gift itself has been seen";
  EXPECT_EQ(news.ReadGiftOf("8"), "");
  news.Take(UserLoginProfile{});
  EXPECT_TRUE(news.All.empty()) << "these may be somebody else's";
}

TEST(BingoAlbums, AreTradedWhicheverIsOnView) {
  Albums albums;
  GameLoginProfile game;
  game.profile.CollectableCategory = {{.id = 8, .reward = 70, .num = 2, .collectablesList = {{.id = 81}, {.id = 82}}},
                                      {.id = 5, .reward = 50, .num = 1, .collectablesList = {{.id = 51}}}};
  albums.Take(game);
  EXPECT_EQ(albums.All.front().id, 5);
  albums.Take(Collectables{{{.collectable_id = 51, .total = 2}, {.collectable_id = 81, .total = 1}}});
  EXPECT_FALSE(albums.IsFull(*albums.Find(8)));
  albums.Take(BuyCollectableSuccess{82, "OK"});
  EXPECT_TRUE(albums.IsFull(*albums.Find(8)));
  albums.Trading = 8;
  albums.Take(AlbumPrizeSuccess{});
  EXPECT_EQ(albums.Reward, 70);
  EXPECT_EQ(albums.Count(81), 0);
  EXPECT_EQ(albums.Count(51), 2);
  albums.Take(ExchangeCollectableSuccess{51, "FAILED"});
  EXPECT_EQ(albums.Count(51), 2);
}

}  // namespace
}  // namespace bingo
