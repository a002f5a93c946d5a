#include "tables/frame/bubbles.h"

#include "shell/for_qml.h"
#include "shell/texts/strings.h"
#include "tables/chat/blocked_users.h"
#include "tables/frame/emojis.h"

namespace tables {
namespace {

constexpr double SecondsOfSpeech = 2;
constexpr int LongestChat = 50;  // characters in a bubble

}  // namespace

void Bubbles::TakeChat(const std::string& sender, const std::string& text, const std::string& id) {
  if (Get<BlockedUsers>().Has(sender) || (!id.empty() && !m_heard.insert(id).second)) return;
  if (!InGameEmojiReferences::IsEmojiCode(text)) {
    const auto open = m_speeches.find(sender);
    const bool goesOn = open != m_speeches.end() && !open->second.Chat.empty();
    return Hang(sender, {.Chat = (goesOn ? open->second.Chat + "\n" : "") + shell::GetPlainText(text)});
  }
  const std::string emoji = InGameEmojiReferences::GetEmojiSprite(text);
  if (!emoji.empty() && !IsMuted(sender)) Hang(sender, {.Emoji = emoji});
}

void Bubbles::Hang(const std::string& player, Speech speech) {
  auto& place = m_speeches[player];
  place.Ending.Stop();
  place = std::move(speech);
  place.Ending = End(player);
  m_changed();
}

engine::Routine Bubbles::End(std::string player) {
  co_await engine::Seconds(SecondsOfSpeech);
  auto& speech = m_speeches[player];
  speech.Says = {};
  speech.Chat.clear();
  speech.Emoji.clear();
  m_changed();
}

void Bubbles::Clear() {
  for (auto& [_, speech] : m_speeches) speech.Ending.Stop();  // it would cut short what is said next
  m_speeches.clear();
}

void Bubbles::ShowAt(QVariantMap& seat, const std::string& player) const {
  seat[QStringLiteral("isMuted")] = IsMuted(player);
  const auto speech = m_speeches.find(player);
  if (speech == m_speeches.end()) return;
  if (!speech->second.Says.key.empty()) seat[QStringLiteral("line")] = shell::ForQml(speech->second.Says);
  seat[QStringLiteral("chat")] = shell::ForQml(shell::TruncateWithEllipsis(speech->second.Chat, LongestChat));
  seat[QStringLiteral("feels")] = shell::ForQml(speech->second.Emoji);
}

}  // namespace tables
