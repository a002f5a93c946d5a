#include "slots/gifts/slots_gifts_controller.h"

#include <algorithm>

#include "core/navigation.h"
#include "engine/doors/sign_in.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"
#include "shell/texts/text_table.h"
#include "slots/gifts/sent.h"
#include "slots/lobby/lobby_sounds.h"

namespace slots {
namespace {

using shell::operator""_text;

constexpr int32_t FreeSpinsGift = 2, ToReturn = 3;  // kinds of gifts, and why one is sent

struct GiftShown {
  std::string name, picture;
  bool isSpins = false;
  int64_t amount = 0;
  int32_t minutes = 0;
  bool canCollect = false, canReturn = false;
  FIELDS(name, picture, isSpins, amount, minutes, canCollect, canReturn)
};

struct SpinsOfGift {
  int64_t FreeSpinsAmount = 0;
  FIELDS(FreeSpinsAmount)
};

int64_t AmountOf(const Gift& gift) {
  if (gift.GiftType != FreeSpinsGift) return std::atoll(gift.Value.c_str());
  SpinsOfGift spins;
  core::FromJson(gift.Value, spins);
  return spins.FreeSpinsAmount;
}

}  // namespace

void SlotsGiftsController::Awake() {
  On("BTN_Close", [this] { Unload(); });
  AtEnd([] { Get<Gifts>().Refresh(); });  // what friends have returned meanwhile
  On("BTN_CollectAll", [this] { Collect(m_gifts.All()); });
  On("BTN_ReturnAll", [this] { Return(m_gifts.All()); });
  On("BTN_SendGifts", [this] {
    Get<core::INavigationService>().LoadScene("SlotsSendGiftsScene");
    Unload();
  });
  OnSelect("BTN_CollectGift", m_gifts, [this](const Gift& gift) { Collect({gift}); });
  OnSelect("BTN_ReturnGift", m_gifts, [this](const Gift& gift) { Return({gift}); });
  Get<Gifts>().OnChanged.Add(this, [this] { Read(); });
  Read();
}

void SlotsGiftsController::Read() {
  const auto& active = Get<Gifts>().Active();
  auto all = active.ActiveGifts;
  all.insert(all.end(), active.FreeSpinsGifts.begin(), active.FreeSpinsGifts.end());
  m_gifts.Show(std::move(all));
  const auto& gifts = m_gifts.All();
  const auto mayReturn = [this](const Gift& gift) {
    return gift.IsGiftBackAllowed && !m_returned.contains(gift.SenderSocialNetworkId);
  };
  m_isEmpty = gifts.empty();
  m_canCollectAll = active.FreeSpinsGifts.empty() && std::ranges::any_of(gifts, [this](const Gift& gift) {
                      return !m_collected.contains(gift.ActiveGiftId);
                    });
  m_canReturnAll = std::ranges::any_of(gifts, mayReturn);
  m_rows.UpdateRows(int(gifts.size()), [this, &gifts, mayReturn](int row) -> QVariant {
    const Gift& gift = gifts[size_t(row)];
    return shell::ForQml(GiftShown{.name = gift.SenderFirstName + " " + gift.SenderLastName,
                                   .picture = gift.SenderPicUrl,
                                   .isSpins = gift.GiftType == FreeSpinsGift,
                                   .amount = AmountOf(gift),
                                   .minutes = gift.MinutesToExpire,
                                   .canCollect = !m_collected.contains(gift.ActiveGiftId),
                                   .canReturn = mayReturn(gift)});
  });
  Q_EMIT changed();
}

// Chips come at once; for free spins the player chooses a machine in the lobby.
void SlotsGiftsController::Collect(const std::vector<Gift>& gifts) {
  std::vector<int64_t> chips;
  for (const auto& gift : gifts) {
    if (!m_collected.insert(gift.ActiveGiftId).second) continue;
    if (gift.GiftType == FreeSpinsGift) {
      m_given.ChooseMachine(gift.ActiveGiftId);
      return Unload();
    }
    chips.push_back(gift.ActiveGiftId);
  }
  if (chips.empty()) return;
  Get<LobbySounds>().Play("11_Collect");
  Get<Gifts>().Collect(chips, {this, [this, chips](const engine::Result<CollectGifts::Answer>& told) {
                                 if (told) {  // the list is on its way
                                   if (!told.Data.expiredGiftIds.empty()) shell::Toast("SLOTS_GIFT_ENDED"_text, false);
                                   return;
                                 }
                                 for (const int64_t id : chips) m_collected.erase(id);
                                 shell::Toast("SLOTS_GIFT_LOST"_text, false);
                                 Read();
                               }});
  Read();
}

// Each kind of gift is answered with the same.
void SlotsGiftsController::Return(const std::vector<Gift>& gifts) {
  std::map<int32_t, std::vector<std::string>> senders;
  std::map<std::string, std::string> names;
  for (const auto& gift : gifts) {
    if (!gift.IsGiftBackAllowed || !m_returned.insert(gift.SenderSocialNetworkId).second) continue;
    const std::string& id = senders[gift.GiftType].emplace_back(std::to_string(gift.SenderSocialNetworkId));
    names[id] = gift.SenderFirstName;
  }
  const auto facebook = Get<engine::FacebookDoor>().Current();
  for (const auto& [kind, ids] : senders)
    Get<Gifts>().Send({.socialNetworkGiftRequestId = facebook ? facebook->UserId : std::string(),
                       .receivingUserSocialIds = ids,
                       .giftOrigin = ToReturn,
                       .giftType = kind},
                      {this, [this, ids, names](const engine::Result<SendGifts::Answer>& told) {
                         if (!told)
                           for (const auto& id : ids) m_returned.erase(std::atoll(id.c_str()));
                         TellSent(told, names);
                         Read();
                       }});
  Read();
}

}  // namespace slots
