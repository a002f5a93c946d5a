#pragma once
#include <QtCore/QVariant>
#include <map>
#include <optional>
#include <set>

#include "engine/latest.h"
#include "quillongames/api/messaging/messaging.pb.h"
#include "shell/module_controller.h"
#include "shell/toolkit/list/scroll_rows.h"

namespace social {

namespace messaging = quillongames::api::messaging;

// The player's letters, a page at a time: those received, and those sent. One of them is open, with what the two have
// written before.
class InboxController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int box MEMBER m_box NOTIFY changed)  // 0: received, 1: sent
  Q_PROPERTY(int page MEMBER m_page NOTIFY changed)
  Q_PROPERTY(bool hasNext MEMBER m_hasNext NOTIFY changed)  // another page
  Q_PROPERTY(bool isReading MEMBER m_isReading NOTIFY changed)
  Q_PROPERTY(shell::ScrollRows* letters READ Letters CONSTANT)
  Q_PROPERTY(QVariantMap open MEMBER m_shown NOTIFY changed)  // none if empty
  Q_PROPERTY(bool isAnswering MEMBER m_isAnswering NOTIFY changed)
  Q_PROPERTY(QString answer MEMBER m_answer NOTIFY changed)
  Q_PROPERTY(bool canSend READ CanSend NOTIFY changed)
  Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)
  Q_PROPERTY(QVariantList words MEMBER m_words NOTIFY changed)  // {text, when, isMine}; text is styled

 public:
  using ModuleController::ModuleController;

  // A letter's text for a styled label. In the portal's own letters addresses can be touched.
  static QString PrepareTextForLinks(const messaging::Message& letter);

 private:
  struct Card {
    messaging::Message Letter;
    bool IsLeaving = false;
  };
  class List : public shell::ReuseScroller::BaseController<Card> {
   public:
    using BaseController::BaseController;
    QVariant UpdateContent(const Card& card) override;
    bool IsReceived = true;
    std::string Open;  // by its id
  };

  shell::ScrollRows* Letters() { return &m_letters; }
  void Awake() override;
  void Destroyed() override;
  void RequestData(bool isReceived, int page);
  engine::Routine Read(bool isAgain = false);
  engine::Routine ReadEarlier();
  void Show(int row);
  void ShowOpen();
  void Mark(const std::string& id, bool isRead);
  engine::Routine SawLetter(std::string id);
  engine::Routine Delete(std::string id);
  engine::Routine Shrink(std::string id);
  Card* Find(const std::string& id);

  // Below the letter, which can be read meanwhile.
  void ListenToAnswer();
  bool CanSend() const { return !m_answer.trimmed().isEmpty(); }
  std::string OpenOther();  // with whom the open letter was exchanged
  void SetAnswering(bool isAnswering);
  void SendAnswer();

  List m_letters{[](const Card& card) { return card.Letter.id(); }};
  std::vector<messaging::Message> m_earlier;
  std::map<std::string, std::vector<messaging::Message>> m_answers;  // sent from here, by the letter
  std::set<std::string> m_toggledByHand, m_seen, m_deleted;
  std::multiset<std::string> m_marking;  // as read or unread, on their way to the portal
  engine::Latest m_reading;
  int m_box = 0, m_page = 1;
  bool m_isReading = true, m_hasNext = false, m_isAnswering = false, m_isSending = false;
  QString m_answer;
  QVariantMap m_shown;
  QVariantList m_words;
};

}  // namespace social
