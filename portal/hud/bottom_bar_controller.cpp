#include "portal/hud/bottom_bar_controller.h"

#include "content/remote_service.h"
#include "core/event_bus.h"
#include "engine/ask.h"
#include "engine/scenes.h"
#include "friends/messages_service.h"
#include "liveops/live_ops_service.h"
#include "portal/events.h"
#include "portal/hud/bottom_bar_element_component.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_events.h"

namespace portal {
namespace {

constexpr const char* Inbox = "BAR_INBOX";
constexpr const char* Tournaments = "TournamentsScene";

}  // namespace

void BottomBarController::Awake() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnLobbyInitialized>(this, [this](const auto&) {
    Initialize();
    Set(m_isShown, true);
  });
  bus.On<OnGameOpened>(this, [this](const auto&) { Set(m_isShown, false); });
  bus.On<OnGameClosed>(this, [this](const auto&) { Set(m_isShown, true); });
  bus.On<OnSessionFinished>(this, [this](const auto&) { Set(m_isShown, false); });
  bus.On<content::OnTournamentArrived>(this, [this](const auto&) {
    for (auto* button : engine::Scenes::AllIn<BottomBarElementComponent>(InScene()))
      if (button->TitleKey() == QLatin1String(Tournaments))
        button->Show(Get<content::RemoteService>().HasActiveTournaments());
  });
  bus.On<OnInboxMessagesRead>(this,
                              [this](const OnInboxMessagesRead& event) { TellUnread(m_unread - event.messagesRead); });
}

void BottomBarController::Initialize() {
  const auto bar = Get<liveops::LiveOpsService>().GetBottomBar();
  const auto find = [&](const std::string& titleKey) {
    const auto found =
        std::find_if(bar.begin(), bar.end(), [&](const auto& element) { return element->title_key() == titleKey; });
    return found == bar.end() ? nullptr : *found;
  };
  for (auto* button : engine::Scenes::AllIn<BottomBarElementComponent>(InScene())) {
    const std::string titleKey = button->TitleKey().toStdString();
    const auto element = find(titleKey);
    if (element) button->SetData(element);
    // Live-ops doesn't know whether a tournament is on.
    if (titleKey == Tournaments)
      button->Show(Get<content::RemoteService>().HasActiveTournaments());
    else if (!element)
      button->Show(false);
  }
  m_counting.Stop();
  if (find(Inbox)) m_counting = CountUnreadMessages();
}

engine::Routine BottomBarController::CountUnreadMessages() {
  while (true) {
    const auto answer = co_await engine::Ask(&friends::MessagesService::CountUnreadMessages);
    if (answer) TellUnread(int(answer.Data.count()));
    co_await engine::RealSeconds(SecondsBetweenCounts);
  }
}

void BottomBarController::TellUnread(int count) {
  m_unread = std::max(0, count);
  Get<core::F7nBus>().Send(OnUnreadMessage{m_unread});
}

}  // namespace portal
