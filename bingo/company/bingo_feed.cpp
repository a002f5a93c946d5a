#include "bingo/company/bingo_feed.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "bingo/company/chat_commands.h"
#include "bingo/company/emoticons.h"
#include "bingo/company/notices.h"
#include "bingo/names.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"
#include "shell/texts/strings.h"
#include "shell/toolkit/player/player_name.h"
#include "tables/chat/blocked_users.h"
#include "tables/service/group_service.h"

namespace bingo {

using rules::bingo::ChatUser;
using shell::operator""_text;
using tables::ChatMessageType;
using Tone = tables::ChatMessageModel::Tone;

BingoFeed::BingoFeed(const RoomUsers& users) : m_users(users) {
  auto& bus = Get<BingoBus>();
  bus.On<rules::bingo::EventMessage>(this, [this](const auto& line) { Take(line); });
  bus.On<rules::bingo::PrizeEventMessage>(this, [this](const auto& prize) { Take(prize); });
  bus.On<rules::bingo::Friends>(this, [this](const auto& lists) { Take(lists); });
  const auto hear = [this](const auto&) {
    const auto& account = Get<BingoService>().Client.Account();
    Take({account.Friends, account.BlackList});
  };
  bus.On<rules::bingo::AddBlackListResponse>(this, hear);
  bus.On<rules::bingo::RemoveFriendResponse>(this, hear);
  bus.On<rules::bingo::Joined>(this, [this](const rules::bingo::Joined& told) { Enter(told.room); });
  bus.On<rules::bingo::ChatError>(this, [this](const rules::bingo::ChatError& told) {
    qWarning("[BingoFeed] %s:%s:%s", told.command.c_str(), told.description.c_str(), told.type.c_str());
    Tell({"COMMAND_ERROR"_text, {}}, Tone::Alarm);
  });
  bus.On<rules::bingo::UndoShoutMessage>(this, [this](const auto&) {
    for (auto& [_, talk] : m_conversations) {
      const auto last = std::find_if(talk.Lines.rbegin(), talk.Lines.rend(),
                                     [](const Model& line) { return line.Is == Tone::Shout; });
      if (last != talk.Lines.rend()) talk.Lines.erase(std::next(last).base());
    }
    OnChanged();
  });
  bus.On<rules::bingo::Started>(this, [this](const rules::bingo::Started& match) {
    if (!Get<BingoService>().Client.Account().User.preferences.infoRoom) return;
    const size_t players = Get<BingoService>().Client.Match().People.size();
    const auto count = players > 1 ? tables::Line{"GAME_START_PLAYERSCOUNT"_text, {std::to_string(players)}}
                                   : tables::Line{"GAME_START_PLAYERCOUNT"_text, {}};
    if (Get<BingoService>().Client.IsScripted()) return Tell(count);  // nobody else knows a lesson's match
    Add({}, {.chatMessageType = ChatMessageType::Info,
             .When = Now(),
             .News = count,
             .More = {{"MATCH_IDENTIFIER"_text, {match.id}}},
             .Copy = match.id,
             .IsQuiet = true});
  });
  bus.On<rules::bingo::NextMatchStatusUpdated>(this, [this](const rules::bingo::NextMatchStatusUpdated& told) {
    const auto& match = Get<BingoService>().Client.Match();
    const tables::Line tooFew{"CHAT_NO_ENOUGH_PLAYERS"_text, {}};
    const auto& lines = With({}).Lines;
    const bool isSaid = !lines.empty() && lines.back().News.key == tooFew.key;
    if (told.remainingTime >= 20 && match.People.size() <= 2 && match.Shop.Bought > 0 && !isSaid) Tell(tooFew);
  });
  // Whoever leaves the room gives their place free.
  bus.On<rules::bingo::DisconnectedUser>(this, [this](const auto& gone) {
    if (std::erase(m_talks, gone.userID)) ShowTalks();
  });
}

// ---- What comes

void BingoFeed::Enter(const rules::bingo::Room& room) {
  const auto& client = Get<BingoService>().Client;
  const std::string& me = client.Account().User.ID;
  if (std::exchange(m_reader, me) != me) m_conversations.clear();
  m_conversations.erase(std::string());
  m_talks.clear();
  m_room = room.id == Place::Lobby ? std::string() : room.id;
  ShowTalks();
  if (m_room.empty()) return;
  m_badWords = BadWordsModule::Packed(client.Account().User.preferences.badWordsFilter);
  Add({}, {.chatMessageType = ChatMessageType::Info,
           .When = Now(),
           .Is = Tone::Good,
           .News = {"CHAT_WELCOME"_text, {shell::PlayerName(me, client.Account().User.alias)}},
           .More = {{"CHAT_ADVICE01"_text, {}}},
           .IsQuiet = true});
  if (client.Account().User.preferences.infoRoom)
    Tell({"CHAT_YOU_HAVE_JOINED"_text, {shell::MobileLocalization::GetOr("ROOM_" + room.id, room.name)}});
}

std::string BingoFeed::Checked(const std::string& words) const {
  return m_badWords.CheckMessage(TranslateEmoticons(words), Get<shell::MobileLocalization>().CurrentLanguage());
}

bool BingoFeed::IsFriend(const std::string& id) const {
  return std::ranges::count(Get<BingoService>().Client.Account().Friends, id, &rules::bingo::Friend::UserID) > 0;
}

void BingoFeed::Take(const rules::bingo::EventMessage& line) {
  if (m_room.empty()) return;
  const auto& account = Get<BingoService>().Client.Account();
  const std::string& me = account.User.ID;
  if (line.localize) {
    if (const auto notice = NoticeFor(line, me, [this](const auto& ids) { return m_users.NamesOf(ids); }))
      Tell(*notice, Tone::Alarm);
    return;
  }
  const auto* sender = m_users.SenderOf(line);
  const std::string from = sender ? sender->userID : line.from;
  if (std::ranges::count(account.BlackList, from, &rules::bingo::Friend::UserID) ||
      Get<tables::BlockedUsers>().Has(from))
    return;
  // A line for one reader names them, or is about them instead of the room.
  const std::string reader = line.to.empty() && line.topic != m_room ? line.topic : line.to;
  const bool isPrivate = from != reader && (reader == me || (from == me && m_users.Find(reader)));
  Model model{.Id = line.id,
              .messageText = Checked(line.message),
              .userName = sender ? shell::PlayerName(from, sender->nickname) : std::string(),
              .userId = from,
              .avatarUrl = sender ? PictureOf(sender->avatar, from, "normal") : std::string(),
              .chatMessageType = from == me ? ChatMessageType::Sent : ChatMessageType::Received,
              .When = Now(),
              .Is = sender && sender->role.find("COMMUNITY") != std::string::npos ? Tone::Moderator : Tone::Usual};
  tables::chat::Message told;
  told.set_id(line.id);
  told.set_sender(from);
  told.set_content(line.message);
  told.set_private_(isPrivate);
  if (line.shoutMessage) {
    // Everybody hears it, whomever they talk to.
    model.chatMessageType = ChatMessageType::Info;
    model.News = {"CHAT_USER_MODERATOR"_text, {model.userName}};
    model.More = {{"CHAT_SHOUT"_text, {shell::GetPlainText(model.messageText)}}};
    model.Is = Tone::Shout;
    model.userId.clear();
    Add({}, model);
    for (const auto& who : std::vector(m_talks)) Add(who, model);
  } else if (isPrivate) {
    TakePrivate(from == me ? reader : from, std::move(model));
  } else if ((!sender && from != me) || line.genericMessage) {
    model.chatMessageType = ChatMessageType::Info;
    Add({}, std::move(model));
  } else {
    Add({}, std::move(model));
  }
  if (sender) Get<core::F7nBus>().Send(tables::OnChatMessageReceived{told});
}

// A stranger's first words wait in a talk of their own, whatever the player reads or writes meanwhile.
void BingoFeed::TakePrivate(const std::string& who, Model model) {
  const auto& account = Get<BingoService>().Client.Account();
  const bool isOwn = model.chatMessageType == ChatMessageType::Sent;
  const bool isNew = !std::ranges::count(m_talks, who);
  const bool isStranger = !isOwn && isNew && !IsFriend(who);
  const std::string& wish = account.User.preferences.privateChat;
  const bool isUnwanted = (wish == "NEVER" && !isOwn && isNew) || (wish == "ACCEPT_FRIENDS" && isStranger);
  if (isUnwanted && !account.IsAdmin()) return;
  if (isNew) Open(who);
  if (isStranger && wish == "ASK") m_conversations[who].IsAsking = true;
  Add(who, std::move(model));
}

void BingoFeed::Take(const rules::bingo::PrizeEventMessage& prize) {
  if (m_room.empty() || Get<BingoService>().Client.IsScripted()) return;  // a lesson has prizes of its own
  static const std::map<std::string, const char*, std::less<>> headings = {
      {"LINE", "CHATPRIZE_LINE"_text},
      {"DOUBLE_LINES", "CHATPRIZE_TWO_LINES"_text},
      {"BINGO", "CHATPRIZE_BINGO"_text},
      {"SUPER_BINGO", "CHATPRIZE_SUPERBINGO"_text}};
  Model model{.chatMessageType = ChatMessageType::Info, .When = Now(), .Is = Tone::Prize, .News = {}, .IsQuiet = true};
  if (const auto heading = headings.find(prize.type); heading != headings.end())
    model.More.push_back({heading->second, {std::to_string(Get<BingoService>().Client.Match().Balls.size())}});
  for (size_t i = 0; i < prize.winners.size() && i < prize.playersPrizeInfo.size(); ++i) {
    const auto& won = prize.playersPrizeInfo[i];
    std::vector<std::string> values{shell::PlayerName(prize.winners[i].userID, prize.winners[i].nickname),
                                    shell::ToQuantityFormatString(won.reward, 0)};
    if (won.winningCards > 1) values.push_back(std::to_string(won.winningCards));
    model.More.push_back({won.winningCards > 1 ? "CHAT_USERWONPRIZE_CARDS"_text : "CHAT_USERWONPRIZE_V2"_text, values});
  }
  if (model.More.empty()) return;
  model.News = model.More.front();
  model.More.erase(model.More.begin());
  TellPrize(std::move(model));
}

engine::Routine BingoFeed::TellPrize(Model model) {
  const std::string room = m_room;
  co_await engine::Seconds(SecondsUntilSeen);
  if (room == m_room) Add({}, std::move(model));
}

// Says which list somebody has come to, or gone from.
void BingoFeed::Take(const rules::bingo::Friends& lists) {
  std::deque<std::pair<tables::Line, Tone>> news;  // the chat keeps no more of them
  const auto tell = [&](const auto& from, const auto& others, const char* key, Tone tone) {
    std::set<std::string> known;
    for (const auto& one : others) known.insert(one.UserID);
    for (const auto& one : from) {
      if (known.contains(one.UserID)) continue;
      const auto name = one.Name.empty() ? m_users.NamesOf(one.UserID) : shell::PlayerName(one.Name);
      news.push_back({{key, {name}}, tone});
      if (news.size() > MESSAGES_BUFFER_SIZE) news.pop_front();
    }
  };
  if (m_knowsFriends && !m_room.empty()) {
    tell(lists.friends, m_friends, "FRIEND_SAVED"_text, Tone::Good);
    tell(m_friends, lists.friends, "BINGO_FRIEND_GONE"_text, Tone::Usual);
    tell(lists.blackList, m_blackList, "ADDED_TO_BLACKLIST"_text, Tone::Good);
    tell(m_blackList, lists.blackList, "REMOVED_FROM_BLACKLIST"_text, Tone::Usual);
  }
  for (const auto& [line, tone] : news) Tell(line, tone);
  m_knowsFriends = true;
  m_friends = lists.friends;
  m_blackList = lists.blackList;
}

void BingoFeed::Tell(tables::Line news, Tone tone) {
  Add({},
      {.chatMessageType = ChatMessageType::Info, .When = Now(), .Is = tone, .News = std::move(news), .IsQuiet = true});
}

void BingoFeed::Trim(tables::Conversation& conversation, bool) {
  while (conversation.Lines.size() > MESSAGES_BUFFER_SIZE) conversation.Lines.pop_front();
}

// ---- Talks between two

void BingoFeed::Open(const std::string& who) {
  if (!std::ranges::count(m_talks, who)) m_talks.push_back(who);
  ShowTalks();
}

void BingoFeed::ShowTalks() {
  std::vector<tables::GroupPlayerInfo> partners;
  for (const auto& id : m_talks) {
    const auto* user = m_users.Find(id);
    partners.push_back({id, m_users.NamesOf(id), user ? PictureOf(user->avatar, id, "normal") : std::string()});
  }
  for (const auto& before : Partners())
    if (With(before.id).IsAsking && !std::ranges::count(m_talks, before.id)) partners.push_back(before);
  SetPartners(std::move(partners));
  std::erase_if(m_conversations, [this](const auto& talk) { return !talk.first.empty() && !IsPartner(talk.first); });
}

bool BingoFeed::IsPartner(const std::string& who) const {
  return std::ranges::count(Partners(), who, &tables::GroupPlayerInfo::id) > 0;
}

bool BingoFeed::HasLeft(const std::string& who) const {
  const auto* user = m_users.Find(who);
  return IsPartner(who) && !std::ranges::count(m_talks, who) && !(user && user->connected);
}

bool BingoFeed::BeginTalk(const ChatUser& who) {
  if (std::ranges::count(m_talks, who.userID)) return true;
  const bool isRefused = who.privateChat == "NEVER" || (who.privateChat == "ACCEPT_FRIENDS" && !IsFriend(who.userID));
  if (isRefused) Tell({"PRIVATE_CHAT_REJECTED"_text, {shell::PlayerName(who.nickname)}}, Tone::Alarm);
  const bool isFull = !isRefused && m_talks.size() >= CHAT_MAX_TABS;
  if (isFull) Tell({"LIMIT_OF_PRIVATE_MESSAGES_REACHED"_text, {}}, Tone::Alarm);
  if (isRefused || isFull) return false;
  Open(who.userID);
  return true;
}

void BingoFeed::Close(const std::string& who) {
  std::erase(m_talks, who);
  m_conversations.erase(who);
  ShowTalks();
}

void BingoFeed::Allow(const std::string& who) {
  m_conversations[who].IsAsking = false;
  OnChanged();
}

// ---- What the player says

bool BingoFeed::SendCommand(const std::string& text) {
  auto& client = Get<BingoService>().Client;
  if (!client.Account().IsAdmin()) return false;
  const auto outcome = ChatCommandsService::ProcessChatCommand(
      text, {client.Account().User.ID, m_room, [this](const std::string& name) { return m_users.IdOf(name); }});
  if (!outcome.Says.key.empty()) Tell(outcome.Says, Tone::Alarm);
  std::visit(
      [&](const auto& message) {
        if constexpr (!std::is_same_v<std::decay_t<decltype(message)>, std::monostate>) client.Ask(message);
      },
      outcome.ToSend);
  return outcome.IsCommand;
}

void BingoFeed::Send(const std::string& text, const std::string& to, engine::Reply<engine::Nothing> reply) {
  auto& client = Get<BingoService>().Client;
  if (m_room.empty() || !client.IsReady()) {
    Tell({"CHAT_NO_CONNECTION"_text, {}}, Tone::Alarm);
    return reply.Fail(engine::Status::Unavailable, "");
  }
  if (SendCommand(text)) return reply.Succeed({});
  if (HasLeft(to)) {
    const auto reader = std::ranges::find(Partners(), to, &tables::GroupPlayerInfo::id);
    Add(to, {.chatMessageType = ChatMessageType::Info,
             .When = Now(),
             .News = {"PLAYER_LEFT_ROOM"_text, {reader->name}},
             .IsQuiet = true});
    return reply.Fail(engine::Status::Unavailable, "");
  }
  const double now = engine::Loop::Current().RealTime();
  if (now < m_blockedUntil) {
    Tell({"CHAT_MESSAGES_EXCEEDED"_text, {std::to_string(int(std::ceil(m_blockedUntil - now)))}}, Tone::Alarm);
    return reply.Fail(engine::Status::ResourceExhausted, "");
  }
  const auto& me = client.Account().User.ID;
  const auto& room = client.Match().Room;
  const bool isOut = to.empty() ? client.Ask(rules::bingo::Publish{room.name, room.id, me, text})
                                : client.Ask(rules::bingo::SendPrivateMessage{room.name, to, text});
  if (!isOut) return reply.Fail(engine::Status::Unavailable, "");
  // Each line that follows the one before closely adds to the count.
  if (!m_sent.empty() && now - m_sent.back() >= RESET_MESSAGES_COUNT_TIME) m_sent.clear();
  m_sent.push_back(now);
  if (m_sent.size() >= MAX_MESSAGE_COUNT) {
    m_sent.clear();
    m_blockedUntil = now + UNLOCK_MESSAGES_TIME;
  }
  reply.Succeed({});
}

}  // namespace bingo
