#include "tables/frame/invite_list_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "engine/plain_name.h"
#include "portal/hud/not_open_yet.h"
#include "shell/notices/toast.h"
#include "shell/texts/text_table.h"
#include "tables/lobby/entrance.h"
#include "tables/service/events.h"
#include "tables/service/group_service.h"

namespace tables {

using shell::operator""_text;

void InGameInviteListController::Awake() {
  On("BTN_Close", [this] { CloseInviteList(); });
  OnText("FLD_Friend", [this](const std::string& filter) { FilterList(filter); });
  OnSelect("BTN_InviteFriend", m_friends, [this](const OnlineFriend& one) { InvitePlayer(one); });
  Get<core::F7nBus>().On<OnGroupDataChangedEvent>(this, [this](const OnGroupDataChangedEvent& changed) {
    const auto sitsThere = [this](const auto& one) { return !one.ghost() && int(one.position()) == m_position; };
    if (std::ranges::any_of(changed.group.members(), sitsThere)) CloseInviteList();
  });
}

void InGameInviteListController::Show(int position, bool isAlly) {
  const auto* friends = Find<ITableFriends>();
  if (!friends) return portal::TellNotOpenYet();
  m_position = position;
  m_isAlly = isAlly;
  m_all = friends->Online();
  std::erase_if(m_all, [this](const OnlineFriend& one) { return one.GroupId == Get<GroupService>().currentGroupId; });
  m_isEmpty = m_all.empty();
  m_isOpen = true;
  FilterList({});
  Q_EMIT changed();
}

void InGameInviteListController::CloseInviteList() { Set(m_isOpen, false); }

void InGameInviteListController::FilterList(const std::string& filter) {
  const QString start = engine::PlainName(filter);
  std::vector<OnlineFriend> found;
  std::copy_if(m_all.begin(), m_all.end(), std::back_inserter(found),
               [&](const OnlineFriend& one) { return engine::PlainName(one.Username).startsWith(start); });
  m_friends.SetCellData(std::move(found));
}

void InGameInviteListController::InvitePlayer(const OnlineFriend& one) {
  if (m_onInvitation) return;
  m_onInvitation = true;
  const auto answered = [this, position = m_position](const engine::Result<engine::Nothing>& answer) {
    m_onInvitation = false;
    if (answer && position == m_position) CloseInviteList();
    m_telling = Tell(answer, position);
  };
  Get<ITableFriends>().InvitePlayerToTable(one.UserId, m_position, m_isAlly, {this, answered});
}

engine::Routine InGameInviteListController::Tell(engine::Result<engine::Nothing> answer, int position) {
  m_telling.Stop();
  const char *invited = "FRIEND_INVITED"_text, *refused = "FRIEND_INVITED_FAILED"_text;
  if (position == Entrance::AnySeat || answer.MayHaveHappened)  // no seat could say it, or not in so few words
    co_return shell::Toast(answer, invited, refused);
  m_toldPosition = position;
  m_told = QString::fromLatin1(answer ? invited : refused);
  Q_EMIT changed();
  co_await engine::Seconds(1.6);
  Set(m_told, QString());
}

}  // namespace tables
