#include "social/messages/letter_drafts.h"

#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "social/people/names.h"

namespace social {

LetterDrafts::LetterDrafts() {
  Get<core::UiBus>().On<core::OnSessionFinished>(this, [this](const auto&) { m_drafts.clear(); });
}

QString LetterDrafts::To(const std::string& userId) const {
  const auto draft = m_drafts.find(userId);
  return draft == m_drafts.end() ? QString() : draft->second;
}

void LetterDrafts::Send(const std::string& userId, const QString& text, Sent reply) {
  auto& waiting = m_onTheWay[{userId, text}];
  waiting.push_back(std::move(reply));
  if (waiting.size() > 1) return;
  const auto sent = [this, userId, text](const friends::OnSendMessage& answer) {
    const auto told = m_onTheWay.extract({userId, text});
    if (answer && To(userId) == text) m_drafts.erase(userId);
    Tell(answer, "MESSAGE_SEND_SUCCESS"_text, "MESSAGE_SEND_FAIL"_text);
    for (const auto& one : told.mapped()) one(answer);
  };
  Get<friends::MessagesService>().SendMessage(userId, text.toStdString(), {this, sent});
}

}  // namespace social
