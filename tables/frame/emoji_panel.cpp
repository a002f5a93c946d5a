#include "tables/frame/emoji_panel.h"

#include <algorithm>

#include "net/session_service.h"
#include "tables/frame/emojis.h"
#include "tables/service/group_service.h"

namespace tables {

void EmojiPace::Sent() {
  m_cooldown = Cooldown;
  if (m_sent == 0) {
    m_sent = 1;
    m_window = 0;
  } else if (m_window > SpamWindow) {
    m_sent = 0;
  } else if (++m_sent == SpamQuantity) {
    m_spamCooldown = SpamCooldown;
    m_sent = 0;
  }
}

void EmojiPace::Pass(double seconds) {
  m_spamCooldown = std::max(0.0, m_spamCooldown - seconds);
  m_cooldown = std::max(0.0, m_cooldown - seconds);
  if (m_cooldown == 0) m_window += seconds;
}

QStringList InGamePlayerEmojiPanel::Emojis() {
  QStringList all;
  for (const char* code : InGameEmojiReferences::Codes) all.append(QString::fromLatin1(code));
  return all;
}

void InGamePlayerEmojiPanel::Awake() {
  On("BTN_Emoji", [this] { OpenClosePanel(); });
  On("BTN_CloseEmoji", [this] { OpenClosePanel(); });
  for (const char* code : InGameEmojiReferences::Codes)
    On(std::string("BTN_Emoji_") + code, [this, code] {
      SendEmojiMessage(code);
      OpenClosePanel();
      m_pace.Sent();
    });
}

void InGamePlayerEmojiPanel::Update(double seconds) {
  m_pace.Pass(seconds);
  Set(m_blocked, m_pace.Left());
}

void InGamePlayerEmojiPanel::OpenClosePanel() {
  if (!m_pace.IsBlocked())
    Set(m_isOpen, !m_isOpen);
  else if (!m_isRefusing)
    Refuse();
}

engine::Routine InGamePlayerEmojiPanel::Refuse() {
  Set(m_isRefusing, true);
  co_await engine::Seconds(1.3);
  Set(m_isRefusing, false);
}

void InGamePlayerEmojiPanel::SendEmojiMessage(const std::string& code) {
  Get<GroupService>().Say(std::string(InGameEmojiReferences::InGameEmojiPrefix) + code);
}

}  // namespace tables
