#pragma once
#include <QtCore/QString>
#include <map>

#include "friends/messages_service.h"

namespace social {

// What the player has begun to write to somebody. It stays until it is sent or the session ends, whichever screen it
// was written on.
class LetterDrafts : public engine::Service {
 public:
  LetterDrafts();
  ~LetterDrafts() override { EndLife(); }

  QString To(const std::string& userId) const;
  void Keep(const std::string& userId, const QString& text) { m_drafts[userId] = text; }
  // The player hears how it went, also when the screen has closed meanwhile. The same letter goes once: whoever sends
  // it while it is on its way gets the same answer.
  using Sent = engine::Reply<friends::messaging::SendMessageResponse>;
  void Send(const std::string& userId, const QString& text, Sent reply);
  bool IsOnItsWay(const std::string& userId, const QString& text) const { return m_onTheWay.contains({userId, text}); }

 private:
  std::map<std::string, QString> m_drafts;
  std::map<std::pair<std::string, QString>, std::vector<Sent>> m_onTheWay;
};

}  // namespace social
