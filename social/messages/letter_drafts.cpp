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

void LetterDrafts::Send(const std::string& userId, const QString& text,
                        engine::Reply<friends::messaging::SendMessageResponse> reply) {
  const auto sent = [this, userId, text, reply = std::move(reply)](const friends::OnSendMessage& answer) {
    if (answer && To(userId) == text) m_drafts.erase(userId);
    Tell(answer ? "MESSAGE_SEND_SUCCESS"_text : "MESSAGE_SEND_FAIL"_text, answer.Ok);
    reply(answer);
  };
  Get<friends::MessagesService>().SendMessage(userId, text.toStdString(), {this, sent});
}

}  // namespace social
