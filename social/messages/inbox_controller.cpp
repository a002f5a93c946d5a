#include "social/messages/inbox_controller.h"

#include <QtCore/QDateTime>
#include <algorithm>

#include "core/event_bus.h"
#include "engine/ask.h"
#include "engine/system.h"
#include "friends/messages_service.h"
#include "net/session_service.h"
#include "portal/lobby/lobby_events.h"
#include "shell/texts/dates.h"
#include "social/messages/letter_drafts.h"
#include "social/people/names.h"
#include "social/profile/profile_director.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace social {

using friends::MessagesService;
using messaging::Message;

namespace {

constexpr double SecondsToSee = 1, SecondsToShrink = 0.3;

engine::Loop::Wall WhenOf(const Message& letter) {
  return engine::Loop::Wall(std::chrono::seconds(letter.created_on().seconds()));
}

// The time for one of today, else the day.
QString ShortWhen(const Message& letter) {
  const auto day = [](engine::Loop::Wall moment) {
    const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(moment.time_since_epoch()).count();
    return QDateTime::fromSecsSinceEpoch(seconds).date();
  };
  const auto when = WhenOf(letter), now = engine::Loop::Current().Utc();
  const char* format = day(when) == day(now) ? "H:mm" : day(when).year() == day(now).year() ? "d MMM" : "d";
  return QString::fromStdString(shell::FormatDate(when, format));
}

// Of the two, the one who is not the player.
friends::Person OtherOf(const Message& letter, bool isReceived) {
  friends::Person other = isReceived
                              ? friends::Person{letter.from(), letter.sender_username(), letter.sender_image_url()}
                              : friends::Person{letter.to(), letter.receiver_username(), letter.receiver_image_url()};
  other.PictureUrl = PictureOf(std::move(other.PictureUrl), "med_crop");
  return other;
}

bool IsUnread(const Message& letter, bool isReceived) {
  return isReceived && letter.status() == messaging::MESSAGE_STATUS_UNREAD;
}

}  // namespace

QString InboxController::PrepareTextForLinks(const Message& letter) {
  const QString body = QString::fromStdString(letter.body());
  const auto plain = [](const QString& text) { return text.toHtmlEscaped().replace(u'\n', QStringLiteral("<br>")); };
  if (letter.sender_role() != messaging::MESSAGE_SENDER_ROLE_ADMIN) return plain(body);
  QStringList pieces;
  for (const auto& piece : body.split(u' ')) {
    const bool hasNoScheme = piece.startsWith(QStringLiteral("www."));
    const QString address = (hasNoScheme ? QStringLiteral("https://") : QString()) + piece;
    if (hasNoScheme || piece.startsWith(QStringLiteral("http")))
      pieces += QStringLiteral("<a href=\"%1\">%2</a>").arg(address.toHtmlEscaped(), plain(piece));
    else
      pieces += plain(piece);
  }
  return pieces.join(u' ');
}

QVariant InboxController::List::UpdateContent(const Card& card) {
  const auto& letter = card.Letter;
  auto shown = FaceOf(OtherOf(letter, IsReceived));
  shown.insert({{QStringLiteral("key"), QString::fromStdString(letter.id())},
                {QStringLiteral("when"), ShortWhen(letter)},
                {QStringLiteral("text"), QString::fromStdString(letter.body()).simplified()},
                {QStringLiteral("isUnread"), IsUnread(letter, IsReceived)},
                {QStringLiteral("isOpen"), letter.id() == Open},
                {QStringLiteral("isLeaving"), card.IsLeaving}});
  return shown;
}

void InboxController::Awake() {
  TrackDeed("feature.messaging.inbox.open");
  for (const char* way : {"BTN_ClosePopup", "BTN_Background"}) On(way, [this] { Unload(); });
  OnSelect("TAB_Box", [this](int box) { RequestData(box == 0, 1); });
  On("BTN_PreviousPage", [this] { RequestData(m_box == 0, std::max(1, m_page - 1)); });
  On("BTN_NextPage", [this] { RequestData(m_box == 0, m_page + 1); });
  OnSelect("BTN_Letter", [this](int row) { Show(row); });
  OnText("CARD_Seen", [this](const std::string& id) { SawLetter(id); });
  On("BTN_ReadUnread", [this] {
    if (auto* card = Find(m_letters.Open)) {
      m_toggledByHand.insert(m_letters.Open);
      Mark(m_letters.Open, IsUnread(card->Letter, true));
    }
  });
  On("BTN_Delete", [this] { Delete(m_letters.Open); });
  On("BTN_Profile", [this] {
    const auto* card = Find(m_letters.Open);
    if (!card || IsClosing()) return;
    const auto other = OtherOf(card->Letter, m_box == 0);
    Unload();
    Get<telemetry::ActionTriggersTracker>().PersistLastSourceOneAction();
    Get<portal::IProfileDirector>().ShowUser(other.UserId, other.Username);
  });
  OnText("LNK_Letter", [this](const std::string& address) { Get<engine::System>().OpenUrl(address); });
  ListenToAnswer();
  RequestData(true, 1);
  ReadEarlier();
  // What the player has done with letters may have arrived without an answer.
  Get<core::F7nBus>().On<friends::OnReconnectListener>(this, [this](const auto&) {
    if (!m_isReading) m_reading = Read(true);
  });
}

void InboxController::Destroyed() { TrackDeed("feature.messaging.inbox.close"); }

InboxController::Card* InboxController::Find(const std::string& id) {
  auto& cards = m_letters.CellData();
  const auto found = std::ranges::find_if(cards, [&](const Card& card) { return card.Letter.id() == id; });
  return found == cards.end() ? nullptr : &*found;
}

// ---- A page

void InboxController::RequestData(bool isReceived, int page) {
  m_box = isReceived ? 0 : 1;
  m_page = page;
  m_isReading = true;
  m_hasNext = false;
  m_letters.IsReceived = isReceived;
  m_letters.Open.clear();
  m_letters.ClearData();
  ShowOpen();
  m_reading.Stop();  // only the last one asked for counts
  m_reading = Read();
}

// When it is read again, the open letter stays, whatever has moved to other pages.
engine::Routine InboxController::Read(bool isAgain) {
  const auto box = m_box == 0 ? messaging::MESSAGES_BOX_IN : messaging::MESSAGES_BOX_OUT;
  int page = m_page;
  const auto answer = co_await engine::Ask(&MessagesService::GetMessages, box, uint32_t(page));
  if (!answer && isAgain) co_return;  // what is there still tells more than nothing
  if (!answer) {
    qWarning("[InboxController] failed GetMessagesRequest (error: %s).", answer.Error.c_str());
    Tell("FAILED_MESSAGES_GET"_text, false);
    co_return Unload();
  }
  std::vector<Card> cards;
  for (const auto& letter : answer.Data.messages()) {
    const auto* known = Find(letter.id());
    if (!known && m_deleted.contains(letter.id())) continue;
    cards.push_back(known ? *known : Card{letter});
    if (!m_marking.contains(letter.id())) cards.back().Letter = letter;
  }
  const auto isOpen = [this](const Card& card) { return card.Letter.id() == m_letters.Open; };
  if (const auto* open = Find(m_letters.Open); open && std::ranges::none_of(cards, isOpen)) cards.push_back(*open);
  Set(m_isReading, false);
  m_letters.CellData() = std::move(cards);
  m_letters.ReloadData(!isAgain);
  if (answer.Data.messages().empty()) co_return Set(m_hasNext, false);
  ++page;  // nobody tells how many there are
  const auto next = co_await engine::Ask(&MessagesService::GetMessages, box, uint32_t(page));
  Set(m_hasNext, !next || !next.Data.messages().empty());
}

engine::Routine InboxController::ReadEarlier() {
  const auto isRead = [this] { return !m_isReading; };
  co_await engine::Until(isRead);  // and all from muted players has been thrown away
  for (const auto box : {messaging::MESSAGES_BOX_IN, messaging::MESSAGES_BOX_OUT}) {
    const auto answer = co_await engine::Ask(&MessagesService::GetMessages, box, 1);
    m_earlier.insert(m_earlier.end(), answer.Data.messages().begin(), answer.Data.messages().end());
  }
  ShowOpen();
}

// ---- The open letter

// The player's own hand moves them: whoever throws one away means the next at once.
void InboxController::Show(int row) {
  if (size_t(row) >= m_letters.CellData().size()) return;
  const auto& letter = m_letters.CellData()[size_t(row)].Letter;
  if (m_letters.Open != letter.id()) SetAnswering(false);
  m_letters.Open = letter.id();
  if (IsUnread(letter, m_box == 0)) Mark(letter.id(), true);
  ShowOpen();
  m_letters.ReloadData(false);
}

void InboxController::ShowOpen() {
  m_shown.clear();
  m_words.clear();
  if (const auto* card = Find(m_letters.Open)) {
    const auto& letter = card->Letter;
    const auto other = OtherOf(letter, m_box == 0);
    const bool isAdmin = m_box == 0 && letter.sender_role() == messaging::MESSAGE_SENDER_ROLE_ADMIN;
    m_shown = FaceOf(other);
    m_shown.insert(
        {{QStringLiteral("role"), QString::fromLatin1(isAdmin ? "ADMIN"_text : "USER"_text)},
         {QStringLiteral("when"), QString::fromStdString(shell::FormatDate(WhenOf(letter), "H:mm, dd/MM/yyyy"))},
         {QStringLiteral("isUnread"), IsUnread(letter, m_box == 0)},
         {QStringLiteral("isReceived"), m_box == 0},
         {QStringLiteral("canReply"), m_box == 0 && !other.UserId.empty()}});

    const std::string& me = Get<net::SessionService>().UserId();
    std::vector<const Message*> words{&letter};
    for (const auto& one : m_earlier)
      if (one.id() != letter.id() && !other.UserId.empty() &&
          (one.from() == other.UserId || one.to() == other.UserId) && WhenOf(one) <= WhenOf(letter))
        words.push_back(&one);
    std::ranges::sort(words, {},
                      [](const Message* one) { return std::pair(WhenOf(*one), std::atoll(one->id().c_str())); });
    for (const auto& one : m_answers[letter.id()]) words.push_back(&one);
    for (const auto* one : words)
      m_words.append(QVariantMap{{QStringLiteral("text"), PrepareTextForLinks(*one)},
                                 {QStringLiteral("when"), ShortWhen(*one)},
                                 {QStringLiteral("isMine"), one->from() == me}});
  }
  Q_EMIT changed();
}

// ---- The answer

void InboxController::ListenToAnswer() {
  On("BTN_Reply", [this] { SetAnswering(true); });
  On("BTN_CancelReply", [this] { SetAnswering(false); });
  OnText("FLD_Reply", [this](const std::string& text) {
    Set(m_answer, QString::fromStdString(text));
    if (const auto to = OpenOther(); !to.empty()) Get<LetterDrafts>().Keep(to, m_answer);
  });
  On("BTN_SendReply", [this] { SendAnswer(); });
}

std::string InboxController::OpenOther() {
  const auto* card = Find(m_letters.Open);
  return card ? OtherOf(card->Letter, m_box == 0).UserId : std::string();
}

void InboxController::SetAnswering(bool isAnswering) {
  if (m_isAnswering != isAnswering)
    TrackDeed(isAnswering ? "feature.messaging.editor.open" : "feature.messaging.editor.close");
  if (isAnswering) m_answer = Get<LetterDrafts>().To(OpenOther());
  Set(m_isAnswering, isAnswering);
  if (isAnswering && Get<LetterDrafts>().IsOnItsWay(OpenOther(), m_answer)) SendAnswer();
}

void InboxController::SendAnswer() {
  if (!Find(m_letters.Open) || m_isSending || !CanSend()) return;
  Message answer;
  answer.set_from(Get<net::SessionService>().UserId());
  answer.set_to(OpenOther());
  answer.set_body(m_answer.toStdString());
  Set(m_isSending, true);
  const auto sent = [this, answer, letter = m_letters.Open](const friends::OnSendMessage& told) mutable {
    Set(m_isSending, false);
    if (!told) return;
    const auto now = std::chrono::floor<std::chrono::seconds>(engine::Loop::Current().Utc());
    answer.mutable_created_on()->set_seconds(now.time_since_epoch().count());
    m_answers[letter].push_back(answer);
    if (m_letters.Open == letter) SetAnswering(false);
    ShowOpen();
  };
  Get<LetterDrafts>().Send(answer.to(), m_answer, {this, sent});
}

// ---- Read, unread, gone

void InboxController::Mark(const std::string& id, bool isRead) {
  auto* card = Find(id);
  if (!card || IsUnread(card->Letter, true) != isRead) return;
  card->Letter.set_status(isRead ? messaging::MESSAGE_STATUS_READ : messaging::MESSAGE_STATUS_UNREAD);
  m_marking.insert(id);
  Get<MessagesService>().ChangeMessageReadStatus(
      id, isRead, {this, [this, id](const friends::OnChangeMessageReadStatus& told) {
                     m_marking.extract(id);
                     if (!told) Tell(shell::WhyNot(told, "MESSAGE_STATUS_CHANGE_FAIL"_text), false);
                   }});
  Get<core::UiBus>().Send(portal::OnInboxMessagesRead{isRead ? 1 : -1});
  m_letters.ReloadData(false);
  ShowOpen();
}

// A short letter that lies in view all of a second has been read.
engine::Routine InboxController::SawLetter(std::string id) {
  if (!m_seen.insert(id).second) co_return;
  co_await engine::Seconds(SecondsToSee);
  if (const auto* card = Find(id); card && IsUnread(card->Letter, m_box == 0) && !m_toggledByHand.contains(id))
    Mark(id, true);
}

engine::Routine InboxController::Delete(std::string id) {
  auto* card = Find(id);
  if (!card || card->IsLeaving) co_return;
  if (IsUnread(card->Letter, m_box == 0)) Mark(id, true);
  card->IsLeaving = true;
  m_letters.Open.clear();
  m_letters.ReloadData(false);
  ShowOpen();
  m_deleted.insert(id);
  Shrink(id);
  const auto told = co_await engine::Ask(&MessagesService::DeleteMessage, id);
  Tell(told, "DELETE_MESSAGE_SUCCES"_text, "DELETE_MESSAGE_FAIL"_text);
  if (told) {
    std::erase_if(m_earlier, [&](const Message& one) { return one.id() == id; });
    ShowOpen();
  } else {
    m_deleted.erase(id);
  }
  const auto hasGone = [&] { return !Find(id); };
  co_await engine::Until(hasGone);
  m_reading = Read(!m_isReading);  // others have moved up to this page, or the letter is still there
}

engine::Routine InboxController::Shrink(std::string id) {
  co_await engine::Seconds(SecondsToShrink);
  std::erase_if(m_letters.CellData(), [&](const Card& one) { return one.Letter.id() == id; });
  m_letters.ReloadData(false);
}

}  // namespace social
