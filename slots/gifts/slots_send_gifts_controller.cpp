#include "slots/gifts/slots_send_gifts_controller.h"

#include <algorithm>

#include "engine/ask.h"
#include "engine/doors/requests.h"
#include "engine/doors/sign_in.h"
#include "engine/plain_name.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/text_table.h"
#include "slots/gifts/sent.h"
#include "slots/platform/platform.h"

namespace slots {
namespace {

using shell::operator""_text;

constexpr int32_t ByButton = 1;  // why a gift is sent

struct FriendShown {
  std::string name, picture;
  bool isChosen = false, canGet = false;
  FIELDS(name, picture, isChosen, canGet)
};

}  // namespace

void SlotsSendGiftsController::Awake() {
  On("BTN_Close", [this] { Unload(); });
  On("BTN_Chips", [this] { Set(m_kind, int(Chips)); });
  On("BTN_FreeSpins", [this] { Set(m_kind, int(FreeSpins)); });
  On("BTN_All", [this] {
    m_onlyPlayers = false;
    Show(true);
  });
  On("BTN_Players", [this] {
    m_onlyPlayers = true;
    Show(true);
  });
  On("BTN_Send", [this] {
    if (!m_isBusy) Send();
  });
  OnText("FLD_Find", [this](const std::string& text) {
    m_wanted = text;
    Show(true);
  });
  OnSelect("BTN_Friend", [this](int row) {
    if (row < 0 || row >= int(m_shown.size()) || !m_shown[size_t(row)].GiftBackAllowed) return;
    const auto& id = m_shown[size_t(row)].SocialNetworkUserId;
    if (!m_chosen.erase(id)) m_chosen.insert(id);
    Show(false);
  });
  Read();
}

// At each opening: who had one meanwhile is grey.
engine::Routine SlotsSendGiftsController::Read() {
  co_await engine::Ask(&Gifts::ReadExcluded);
  const auto told = co_await Get<Platform>().Ask(GetFriendsList{});
  if (!told) shell::Toast("SLOTS_FRIENDS_LOST"_text, false);
  m_friends = told.Data.FriendsData;
  for (auto& one : m_friends) one.GiftBackAllowed &= Get<Gifts>().CanSendGiftToUser(one.SocialNetworkUserId);
  m_isRead = true;
  Show(true);
}

void SlotsSendGiftsController::Show(bool isAnew) {
  const QString wanted = engine::PlainName(m_wanted);
  m_shown.clear();
  std::ranges::copy_if(m_friends, std::back_inserter(m_shown), [&](const Friend& one) {
    return m_chosen.contains(one.SocialNetworkUserId) ||
           ((!m_onlyPlayers || one.IsAppUser) && engine::PlainName(one.Name).contains(wanted));
  });
  const auto bind = [this](int row) -> QVariant {
    const Friend& one = m_shown[size_t(row)];
    return shell::ForQml(
        FriendShown{one.Name, one.PicUrl, m_chosen.contains(one.SocialNetworkUserId), one.GiftBackAllowed});
  };
  isAnew ? m_rows.SetRows(int(m_shown.size()), bind) : m_rows.UpdateRows(int(m_shown.size()), bind);
  m_chosenCount = int(m_chosen.size());
  m_receivers = int(Receivers().size());
  Q_EMIT changed();
}

std::vector<std::string> SlotsSendGiftsController::Receivers() const {
  std::vector<std::string> ids;
  for (const auto& one : m_shown)
    if (one.GiftBackAllowed && (m_chosen.empty() || m_chosen.contains(one.SocialNetworkUserId)))
      ids.push_back(one.SocialNetworkUserId);
  return ids;
}

// The network asks the player once more; then the platform hears of it.
engine::Routine SlotsSendGiftsController::Send() {
  const auto ids = Receivers();
  if (ids.empty()) co_return;
  Set(m_isBusy, true);
  const std::string message = shell::MobileLocalization::Get("SLOTS_GIFT_MESSAGE"_text);
  const auto asked = co_await engine::Ask(&engine::RequestDialogDoor::Ask, message, ids);
  if (!asked) {
    Set(m_isBusy, false);
    co_return;
  }
  const auto facebook = Get<engine::FacebookDoor>().Current();
  const SendGifts gifts{.socialNetworkGiftRequestId = facebook ? facebook->UserId : std::string(),
                        .receivingUserSocialIds = ids,
                        .giftOrigin = ByButton,
                        .giftType = m_kind};
  const auto told = co_await engine::Ask(&Gifts::Send, gifts);
  Set(m_isBusy, false);
  std::map<std::string, std::string> names;
  for (const auto& one : m_friends) names[one.SocialNetworkUserId] = one.Name;
  TellSent(told, names);
  if (told) Unload();
}

}  // namespace slots
