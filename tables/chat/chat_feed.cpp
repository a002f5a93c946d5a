#include "tables/chat/chat_feed.h"

#include <algorithm>
#include <chrono>

#include "shell/texts/mobile_localization.h"

namespace tables {

using shell::operator""_text;

double ChatFeed::Now() {
  return std::chrono::duration<double>(engine::Loop::Current().Utc().time_since_epoch()).count();
}

const Conversation& ChatFeed::With(const std::string& who) const {
  static const Conversation none;
  const auto found = m_conversations.find(who);
  return found == m_conversations.end() ? none : found->second;
}

int ChatFeed::UnreadPrivate() const {
  int unread = 0;
  for (const auto& [who, conversation] : m_conversations)
    if (!who.empty()) unread += conversation.Unread;
  return unread;
}

void ChatFeed::Look(const std::optional<std::string>& who, bool isSeen) {
  m_open = who;
  m_isSeen = isSeen;
  if (who && isSeen) m_conversations[*who].Unread = 0;
}

void ChatFeed::Welcome(const GroupPlayerInfo& who) {
  auto& lines = m_conversations[who.id].Lines;
  if (!lines.empty()) return;
  lines.push_back(
      {.chatMessageType = ChatMessageType::Info, .When = Now(), .News = {"PRIVATE_CHAT_WELCOME_KEY"_text, {who.name}}});
}

// Whoever has left stays until their last words are read.
void ChatFeed::SetPartners(std::vector<GroupPlayerInfo> partners) {
  for (const auto& before : m_partners)
    if (With(before.id).Unread > 0 && !std::ranges::count(partners, before.id, &GroupPlayerInfo::id))
      partners.push_back(before);
  m_partners = std::move(partners);
  OnChanged();
}

void ChatFeed::Tell(Line news, const GroupPlayerInfo& about) {
  Add({}, {.userName = about.name,
           .userId = about.id,
           .chatMessageType = ChatMessageType::Info,
           .When = Now(),
           .News = std::move(news)});
}

void ChatFeed::Add(const std::string& who, ChatMessageModel line) {
  auto& conversation = m_conversations[who];
  const bool isSeen = m_isSeen && m_open == who;
  if (!isSeen && !line.IsQuiet && line.chatMessageType != ChatMessageType::Sent) ++conversation.Unread;
  // Whoever wrote during an outage may have left before its end.
  if (!who.empty() && conversation.Unread > 0 && !std::ranges::count(m_partners, who, &GroupPlayerInfo::id))
    m_partners.push_back({who, line.userName, line.avatarUrl});
  conversation.Lines.push_back(line);
  Trim(conversation, isSeen);
  OnLine(who, line);
}

// What came while nobody looked is kept until somebody has seen it.
void ChatFeed::Trim(Conversation& conversation, bool isSeen) {
  if (isSeen && conversation.Lines.size() >= MAX_TOTAL_MESSAGES) conversation.Lines.pop_front();
}

}  // namespace tables
