#include "tables/chat/chat_controller.h"

#include <algorithm>

#include <QtGui/QClipboard>
#include <QtGui/QGuiApplication>

#include "core/table_lobby.h"
#include "engine/scenes.h"
#include "net/session_service.h"
#include "portal/hud/neighbours.h"
#include "profile/user_session_data.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/dates.h"
#include "shell/texts/emojis.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/strings.h"
#include "shell/toolkit/player/open_user_profile.h"
#include "tables/chat/chat_ban_message_component.h"
#include "tables/chat/emoji_conversor.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace tables {
namespace {

using shell::ForQml;
using shell::operator""_text;
using Ids = SocialPanelChatTabIds;
using telemetry::TriggerType;

constexpr double SecondsOfBubble = 2, SecondsOfShrinking = 0.15;

void TrackChat(const char* action, const char* source = nullptr) {
  auto& tracker = engine::App::Current().Get<telemetry::ActionTriggersTracker>();
  if (source)
    tracker.TrackTriggerWithManualSource(action, source, TriggerType::User);
  else
    tracker.TrackTriggerWithAutoSource(action, TriggerType::User);
}

// The hour; for what isn't of today, the day as well.
std::string HourOf(const ChatMessageModel& line) {
  constexpr double EndOfTime = 9e9;  // no clock goes further
  if (line.When <= 0 || line.When > EndOfTime) return {};
  const engine::Loop::Wall when(
      std::chrono::duration_cast<engine::Loop::Wall::duration>(std::chrono::duration<double>(line.When)));
  const std::string hour = shell::FormatDate(when, "HH:mm"), day = shell::FormatDate(when, "dd/MM/yy");
  return day == shell::FormatDate(engine::Loop::Current().Utc(), "dd/MM/yy") ? hour : hour + " " + day;
}

QVariantMap LineForQml(const ChatMessageModel& line) {
  return {{QStringLiteral("text"), ForQml(line.messageText)},
          {QStringLiteral("plain"), ForQml(shell::GetPlainText(line.messageText))},
          {QStringLiteral("name"), ForQml(line.userName)},
          {QStringLiteral("userId"), ForQml(line.userId)},
          {QStringLiteral("avatar"), ForQml(line.avatarUrl)},
          {QStringLiteral("type"), int(line.chatMessageType)},
          {QStringLiteral("tone"), int(line.Is)},
          {QStringLiteral("when"), ForQml(HourOf(line))},
          {QStringLiteral("key"), ForQml(line.News.key)},
          {QStringLiteral("values"), ForQml(line.News.values)},
          {QStringLiteral("more"), ForQml(line.More)},
          {QStringLiteral("copy"), ForQml(line.Copy)}};
}

}  // namespace

QVariantList ChatController::Emojis() {
  QVariantList all;
  for (const auto& one : shell::Emojis)
    all.append(QVariantMap{{QStringLiteral("name"), QString::fromLatin1(one.Name)},
                           {QStringLiteral("letter"), QString::fromUcs4(&one.Letter, 1)}});
  return all;
}

void ChatController::Awake() {
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnChatStateNeedsChange>(this, [this](const auto&) {
    qInfo("[ChatController] OnChatStateNeedsChange");
    Slide(!m_isOut);
  });
  Get<core::F7nBus>().On<core::OnBanCreatedEvent>(this, [this](const auto&) { CheckBan(); });
  Get<core::F7nBus>().On<core::OnBanExpiredEvent>(this, [this](const auto&) { CheckBan(); });
  Get<ChatPlace>().OnChanged.Add(this, [this] { TakeTabs(); });
  Get<ChatPlace>().OnGivesWay.Add(this, [this] { Set(m_givesWay, Get<ChatPlace>().GivesWay()); });

  On("BTN_ShowChat", [this] { Slide(true); });
  On("BTN_HideChat", [this] { Slide(false); });
  OnSelect("TAB_Chat", [this](int tab) { SelectTab(tab, true); });
  OnSelect("BTN_ChatPerson", m_people, [this](const auto& one) { OnPrivateUserChatClicked(one.userID); });
  On("BTN_ChatBack", [this] { OnPrivateUserChatClicked({}); });
  On("BTN_ChatAllow", [this] { EndTalk(true); });
  On("BTN_ChatIgnore", [this] { EndTalk(false); });
  On("BTN_ChatClose", [this] { EndTalk(false); });
  Get<ChatPlace>().OnWanted.Add(this, [this](const auto& tab, const auto& partner) { OnWanted(tab, partner); });
  OnText("INP_Writer", [this](const std::string& text) {
    m_draft = ForQml(text);
    if (const auto open = Open()) m_drafts[{Tab()->Feed.get(), *open}] = m_draft;
  });
  On("INP_Writer", [this] { Write(); });
  On("BTN_ChatEmoji", [this] { Set(m_isPicking, !m_isPicking); });
  OnToggle("INP_Writer", [this](bool isWriting) {
    TrackChat(isWriting ? "feature.chat.keyboard.open" : "feature.chat.keyboard.close", "INP_Writer");
  });
  OnSelect("BTN_ChatLine", m_touchable, [this](const ChatMessageModel& line) {
    if (!line.Copy.empty()) {
      QGuiApplication::clipboard()->setText(ForQml(line.Copy));
      return shell::Toast("CHAT_COPY_CLIPBOARD"_text, true);
    }
    if (!line.userId.empty() && !line.userName.empty())
      Get<core::UiBus>().Send(
          shell::OnOpenUserProfileRequest{.id = line.userId, .name = line.userName, .origin = "CHAT"});
  });
  TakeTabs();
}

void ChatController::Start() { CheckBan(); }

void ChatController::Destroyed() {
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource("feature.chat.destroyed", TriggerType::Automatic);
  Get<core::UiBus>().Send(portal::OnSocialPanelChatStateChange{});
}

// ---- Tabs

void ChatController::TakeTabs() {
  auto& place = Get<ChatPlace>();
  m_chats = place.Tabs();
  if (m_isStanding)
    std::erase_if(m_chats, [](const auto& chat) { return !chat.Page.empty(); });  // it has lists already
  m_ear = std::make_unique<Ear>();
  std::vector<ChatFeed*> known;
  for (const auto& chat : m_chats)
    if (std::ranges::find(known, chat.Feed.get()) == known.end()) {
      known.push_back(chat.Feed.get());
      Listen(*chat.Feed);
    }
  std::erase_if(m_drafts, [&](const auto& draft) { return !std::ranges::count(known, draft.first.first); });
  m_isInRoom = place.State() == SocialPanelStateIds::ROOMS;
  m_isBeside = place.IsBeside();
  m_givesWay = place.GivesWay();
  m_hasPrivateChats = !place.IsTableOfTeams();
  DropBubbles();
  const bool isWatching = place.State() == SocialPanelStateIds::SPECTATING;
  const bool isAtTable = isWatching || place.State() == SocialPanelStateIds::TABLE;
  const bool hasLeftTable = std::exchange(m_isAtTable, isAtTable) && !isAtTable;
  if (m_chats.empty() || hasLeftTable) Slide(false);  // the player looks at where they come to
  if (isWatching) m_chosen = Ids::TABLE_CHAT;
  const auto chosen = std::ranges::find(m_chats, m_chosen, &ChatTab::Id);
  if (chosen == m_chats.end()) m_chosen.clear();
  SelectTab(chosen == m_chats.end() ? 0 : int(chosen - m_chats.begin()), false);
  TellState();
  Raise();
}

// What lies over the game takes room from its bars: the drawer, or in a room its handle.
void ChatController::TellState() {
  const bool isOver = !m_isStanding && !m_chats.empty() && (m_isOut || m_isInRoom);
  Get<core::UiBus>().Send(portal::OnSocialPanelChatStateChange{.ChatActive = isOver, .ChatVisible = isOver && m_isOut});
}

void ChatController::Stand(bool isSeen) {
  m_isOut = isSeen;
  std::exchange(m_isStanding, true) ? Refresh() : TakeTabs();
}

void ChatController::Listen(ChatFeed& feed) {
  feed.OnLine.Add(m_ear.get(), [this, &feed](const auto& who, const auto& line) { Heard(feed, who, line); });
  feed.OnChanged.Add(m_ear.get(), [this] { Refresh(); });
}

const ChatTab* ChatController::Tab() const {
  return size_t(m_tab) < m_chats.size() ? &m_chats[size_t(m_tab)] : nullptr;
}

void ChatController::SelectTab(int tab, bool isPressed) {
  if (isPressed && size_t(tab) >= m_chats.size()) return;
  m_tab = tab;
  if (isPressed) m_chosen = Tab()->Id;
  m_isPicking = false;
  m_partner.clear();
  if (isPressed && m_chosen == Ids::PRIVATE_CHAT) TrackChat("feature.chat.private_chat.open");
  if (isPressed && m_chosen == Ids::TABLE_CHAT) TrackChat("feature.chat.public_chat.open");
  Refresh();
  CheckBan();
}

void ChatController::OnPrivateUserChatClicked(const std::string& userId) {
  const auto* tab = Tab();
  if (!tab) return;
  const auto& partners = tab->Feed->Partners();
  const auto partner = std::ranges::find(partners, userId, &GroupPlayerInfo::id);
  m_partner = partner == partners.end() ? std::string() : userId;
  if (partner != partners.end()) tab->Feed->Welcome(*partner);
  m_isPicking = false;
  Refresh();
}

void ChatController::OnWanted(const std::string& tab, const std::string& partner) {
  const auto wanted = std::ranges::find(m_chats, tab, &ChatTab::Id);
  if (wanted == m_chats.end()) return;
  Slide(true);
  SelectTab(int(wanted - m_chats.begin()), true);
  if (!partner.empty()) OnPrivateUserChatClicked(partner);
}

void ChatController::EndTalk(bool isAllowed) {
  const auto* tab = Tab();
  if (!tab || m_partner.empty()) return;
  const std::string partner = m_partner;
  if (!isAllowed) m_partner.clear();
  isAllowed ? tab->Feed->Allow(partner) : tab->Feed->Close(partner);
  Refresh();
}

std::optional<std::string> ChatController::Open() const {
  const auto* tab = Tab();
  if (!tab || !tab->Page.empty()) return std::nullopt;
  if (tab->Id != Ids::PRIVATE_CHAT) return std::string();
  return m_partner.empty() ? std::nullopt : std::optional(m_partner);
}

// ---- What is shown

void ChatController::Refresh() {
  const auto* tab = Tab();
  // Only the partner's own going ends a talk between two.
  const auto isHere = [&](const std::string& id) {
    return tab && std::ranges::find(tab->Feed->Partners(), id, &GroupPlayerInfo::id) != tab->Feed->Partners().end();
  };
  if (!m_partner.empty() && !isHere(m_partner)) m_partner.clear();
  m_page = tab ? ForQml(tab->Page) : QString();
  m_isChoosing = tab && tab->Id == Ids::PRIVATE_CHAT && m_partner.empty();
  GroupPlayerInfo partner;
  if (tab)
    for (const auto& one : tab->Feed->Partners())
      if (one.id == m_partner) partner = one;
  m_partnerId = ForQml(partner.id);
  m_partnerName = ForQml(partner.name);
  m_partnerAvatar = ForQml(partner.avatarUrl);
  const auto open = Open();
  m_draft = open ? m_drafts[{tab->Feed.get(), *open}] : QString();
  m_isAsked = tab && !m_partner.empty() && tab->Feed->With(m_partner).IsAsking;
  m_canClose = tab && tab->Feed->CanClose();
  // Two tabs may be views of one channel.
  for (const auto& chat : m_chats)
    if (!tab || chat.Feed != tab->Feed) chat.Feed->Look(std::nullopt, false);
  if (tab) tab->Feed->Look(open, m_isOut);
  ShowPeople();
  ShowLines();
  Count();
}

void ChatController::Count() {
  m_tabs.clear();
  int total = 0;
  for (const auto& chat : m_chats) {
    const int unread = !chat.Page.empty()             ? 0
                       : chat.Id == Ids::PRIVATE_CHAT ? chat.Feed->UnreadPrivate()
                                                      : chat.Feed->With({}).Unread;
    total += unread;
    m_tabs.append(QVariantMap{{QStringLiteral("id"), ForQml(chat.Id)},
                              {QStringLiteral("title"), ForQml(chat.Title)},
                              {QStringLiteral("unread"), unread}});
  }
  if (std::exchange(m_unread, total) != total)
    Get<core::F7nBus>().Send(portal::OnUnreadMessage{.messages = total, .InChat = true});
  Q_EMIT changed();
}

void ChatController::ShowPeople() {
  std::vector<UserChatModel> people;
  if (m_isChoosing && m_hasPrivateChats)
    for (const auto& one : Tab()->Feed->Partners()) {
      const auto& talk = Tab()->Feed->With(one.id);
      const auto last = std::find_if(talk.Lines.rbegin(), talk.Lines.rend(),
                                     [](const auto& line) { return line.chatMessageType != ChatMessageType::Info; });
      const bool isHidden = last == talk.Lines.rend() || talk.IsAsking;
      people.push_back({one.name, one.avatarUrl, isHidden ? std::string() : shell::GetPlainText(last->messageText),
                        one.id, talk.Unread});
    }
  m_people.CellData() = std::move(people);
  m_people.ReloadData(false);
}

void ChatController::ShowLines() {
  m_lines.clear();
  std::vector<ChatMessageModel> lines;
  if (const auto open = Open(); open && !m_isAsked) {
    const auto& said = Tab()->Feed->With(*open).Lines;
    for (const auto& line : said) m_lines.append(LineForQml(line));
    lines.assign(said.rbegin(), said.rend());
  }
  m_touchable.Show(std::move(lines));
  m_lastLine.clear();
  if (m_isInRoom && !m_chats.empty())
    if (const auto& lines = m_chats.front().Feed->With({}).Lines; !lines.empty()) m_lastLine = LineForQml(lines.back());
  Q_EMIT linesChanged();
}

void ChatController::Heard(const ChatFeed& feed, const std::string& who, const ChatMessageModel& line) {
  const auto* tab = Tab();
  const bool isSeen = m_isOut && tab && tab->Feed.get() == &feed && Open() == who;
  // Seats say aloud what is said to all; nobody needs to be told their own words.
  const bool isSaid = line.chatMessageType == ChatMessageType::Sent ||
                      (who.empty() && line.chatMessageType == ChatMessageType::Received &&
                       line.Is != ChatMessageModel::Tone::Spectator && Get<ChatPlace>().HasTalkingSeats() &&
                       &feed != Get<ChatPlace>().Room().get());
  if (!isSeen && !isSaid && !line.IsOld && !m_isInRoom && !m_isStanding && !m_isBeside) {
    auto bubble = LineForQml(line);
    bubble[QStringLiteral("isPrivate")] = !who.empty();
    m_bubbles.push_back(bubble);
    if (!m_bubbling.IsRunning()) m_bubbling = ShowBubbles();
  }
  Refresh();
}

// One after another, each for its time.
engine::Routine ChatController::ShowBubbles() {
  while (!m_bubbles.empty()) {
    while (!m_bubbles.empty()) {
      m_bubble = m_bubbles.front();
      m_bubbles.pop_front();
      Q_EMIT bubbleChanged();
      co_await engine::Seconds(SecondsOfBubble);
    }
    m_bubble.clear();
    Q_EMIT bubbleChanged();
    co_await engine::Seconds(SecondsOfShrinking);
  }
}

void ChatController::DropBubbles() {
  m_bubbles.clear();
  m_bubbling.Stop();
  m_bubble.clear();
  Q_EMIT bubbleChanged();
}

// ---- In and out

// Over the game, whose scene may have opened later.
void ChatController::Raise() {
  auto* scene = InScene();
  const auto scenes = scene->parentItem()->childItems();
  if (scenes.last() != scene) scene->stackAfter(scenes.last());
}

// A second wish turns it round where it is.
void ChatController::Slide(bool isOut) {
  if (m_isStanding || m_isOut == isOut) return;
  m_sliding.Stop();
  m_isOut = isOut;
  m_isPicking = false;
  m_showState = ChatShowState::Transitioning;
  if (isOut) {
    Raise();
    DropBubbles();
    CheckBan();
  }
  Refresh();
  TellState();
  m_sliding = EndSlide(isOut);
}

bool ChatController::GoesIn() {
  auto* chat = engine::App::Current().Get<engine::Scenes>().FindComponent<ChatController>();
  if (!chat || !chat->IsOver()) return false;
  chat->Slide(false);
  return true;
}

engine::Routine ChatController::EndSlide(bool isOut) {
  co_await engine::RealSeconds(SlideSeconds);
  m_showState = isOut ? ChatShowState::Showing : ChatShowState::Hidden;
  TrackChat(isOut ? "feature.chat.open" : "feature.chat.close", "BTN_OpenCloseChat");
}

// ---- Writing

void ChatController::Write() {
  const auto open = Open();
  const QString text = m_draft.trimmed();
  if (text.isEmpty() || !open || m_isBanned || m_isAsked) return;
  const std::pair<const ChatFeed*, std::string> talk(Tab()->Feed.get(), *open);
  m_drafts.erase(talk);
  m_draft.clear();
  m_isPicking = false;
  Q_EMIT changed();
  TrackChat("feature.chat.message.send");
  const auto sent = [this, text, talk](const engine::Result<engine::Nothing>& answer) {
    if (answer) return;
    qWarning("[ChatController] Send message has failed, error: %s", answer.Error.c_str());
    if (!answer.Error.empty())  // else the talk has told why
      shell::Toast(shell::WhyNot(answer, "SEND_CHAT_MESSAGE_FAILED"_text), false);
    const bool isStillThere =
        std::ranges::any_of(m_chats, [&](const auto& chat) { return chat.Feed.get() == talk.first; });
    if (!isStillThere || !m_drafts[talk].isEmpty()) return;
    m_drafts[talk] = text;
    Refresh();
  };
  Tab()->Feed->Send(EmojiConversor::Instance().ToMessage(text.toStdString()), *open, {this, sent});
}

void ChatController::CheckBan() {
  using Found = engine::Result<std::optional<profile::ChatBan>>;
  Get<profile::UserSessionData>().GetBan(
      Get<net::SessionService>().UserId(), profile::ChatBan::SCOPE_CHAT,
      {this, [this](const Found& answer) {
         if (!answer || !answer.Data) return CheckModerationBan();
         const auto& ban = *answer.Data;
         SetBan(ban.has_until() ? std::optional(int64_t(ban.until().seconds())) : std::nullopt);
       }});
}

void ChatController::CheckModerationBan() {
  const auto ban = Get<profile::UserSessionData>().GetMbaaSBanFromChat(Get<net::SessionService>().ParentGameId());
  auto until = Tab() ? Tab()->Feed->BannedUntil() : std::nullopt;
  if (ban) until = std::max(until, std::optional(ban->create_time().seconds() + ban->duration().seconds()));
  if (until)
    SetBan(until);
  else
    UnsetBan();
}

void ChatController::SetBan(std::optional<int64_t> until) {
  Set(m_isBanned, true);
  if (auto* notice = engine::Scenes::FindIn<ChatBanMessageComponent>(InScene())) notice->Show(until);
}

void ChatController::UnsetBan() {
  Set(m_isBanned, false);
  if (auto* notice = engine::Scenes::FindIn<ChatBanMessageComponent>(InScene())) notice->Hide();
}

}  // namespace tables
