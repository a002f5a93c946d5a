#include "slots/best/slots_best_controller.h"

#include <algorithm>

#include "engine/ask.h"
#include "engine/doors/requests.h"
#include "engine/doors/sign_in.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/text_table.h"
#include "slots/gifts/sent.h"
#include "slots/platform/account.h"

namespace slots {

using shell::operator""_text;

namespace {
constexpr const char* Portal = "Morlisk Slots";  // as friends know it
}

void SlotsBestController::Awake() {
  m_hasFriends = Account::IsSocial();
  On("BTN_Close", [this] { Unload(); });
  On("BTN_All", [this] {
    m_isFriends = false;
    Show(true);
  });
  On("BTN_Friends", [this] {
    m_isFriends = true;
    Show(true);
  });
  On("BTN_Invite", [this] { Invite(); });
  OnSelect("BTN_GiveChips", [this](int row) {
    if (row >= 0 && row < int(m_shown.size())) Give(m_shown[size_t(row)].id);
  });
  Read();
}

engine::Routine SlotsBestController::Read() {
  if (m_hasFriends) co_await engine::Ask(&Gifts::ReadExcluded);
  const auto told = co_await Get<Platform>().Ask(GetLeaderBoardInfo{});
  if (!told) shell::Toast("SLOTS_FRIENDS_LOST"_text, false);
  m_all = Ranking(told.Data.GlobalsData);
  m_friends = Ranking(told.Data.FriendsData);
  for (auto* list : {&m_all, &m_friends})
    for (auto& one : *list) one.canGetGift &= m_hasFriends && Get<Gifts>().CanSendGiftToUser(one.id);
  m_isRead = true;
  Show(true);
}

void SlotsBestController::Show(bool isAnew) {
  m_shown = m_isFriends ? m_friends : m_all;
  const auto bind = [this](int row) -> QVariant { return shell::ForQml(m_shown[size_t(row)]); };
  isAnew ? m_rows.SetRows(int(m_shown.size()), bind) : m_rows.UpdateRows(int(m_shown.size()), bind);
  Q_EMIT changed();
}

// The network lets the player choose whom.
engine::Routine SlotsBestController::Invite() {
  const std::string message = shell::MobileLocalization::Get("SLOTS_INVITE_MESSAGE"_text, Portal);
  const auto asked = co_await engine::Ask(&engine::RequestDialogDoor::Ask, message, std::vector<std::string>());
  if (asked.Code == engine::Status::Cancelled) co_return;
  shell::Toast(asked ? "FRIEND_INVITED"_text : "FRIEND_INVITED_FAILED"_text, asked.Ok);
}

engine::Routine SlotsBestController::Give(std::string id) {
  const auto mayGet = [this, &id](bool may) {
    for (auto* list : {&m_all, &m_friends})
      for (auto& one : *list)
        if (one.id == id) one.canGetGift = may;
    Show(false);
  };
  mayGet(false);
  const std::string message = shell::MobileLocalization::Get("SLOTS_GIFT_MESSAGE"_text);
  const auto asked = co_await engine::Ask(&engine::RequestDialogDoor::Ask, message, std::vector{id});
  if (!asked) co_return mayGet(true);
  const auto facebook = Get<engine::FacebookDoor>().Current();
  const SendGifts gift{.socialNetworkGiftRequestId = facebook ? facebook->UserId : std::string(),
                       .receivingUserSocialIds = {id},
                       .giftOrigin = 1,
                       .giftType = 1};
  const auto told = co_await engine::Ask(&Gifts::Send, gift);
  if (!told) mayGet(true);
  std::map<std::string, std::string> names;
  for (const auto& one : m_shown) names[one.id] = one.name;
  TellSent(told, names);
}

}  // namespace slots
