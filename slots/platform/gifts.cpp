#include "slots/platform/gifts.h"

#include <algorithm>

#include "net/session_service.h"

namespace slots {
namespace {

// "11,12" names two.
std::set<std::string> Ids(const std::vector<std::string>& entries) {
  std::set<std::string> ids;
  for (const auto& entry : entries)
    for (size_t start = 0; start <= entry.size();) {
      const size_t end = std::min(entry.find(',', start), entry.size());
      if (end > start) ids.insert(entry.substr(start, end - start));
      start = end + 1;
    }
  return ids;
}

}  // namespace

engine::WebPairs SendGifts::Fields(const Session& who) const {
  std::string receivers;
  for (const auto& id : receivingUserSocialIds) receivers += (receivers.empty() ? "" : ",") + id;
  return who.And({{"socialNetworkGiftRequestId", socialNetworkGiftRequestId},
                  {"receivingUserSocialIds", receivers},
                  {"giftOrigin", std::to_string(giftOrigin)},
                  {"giftType", std::to_string(giftType)}});
}

Gifts::Gifts() {
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] {
    m_active = {};
    m_excluded.clear();
    m_freeSpinsGift = 0;
    m_collecting.clear();
    m_sending.clear();
    m_taking.clear();
  });
}

void Gifts::Take(const GetActiveGifts::Answer& told) {
  m_active = told;
  OnChanged();
}

void Gifts::Refresh() {
  Get<Platform>().Ask(GetActiveGifts{}, {this, [this](const engine::Result<GetActiveGifts::Answer>& told) {
                                           if (told) Take(told.Data);
                                         }});
}

engine::Routine Gifts::Collect(std::vector<int64_t> gifts, engine::Reply<CollectGifts::Answer> reply) {
  const auto ask = [](const std::pair<const std::vector<int64_t>, Platform::Wish>& one) {
    return engine::Answer<CollectGifts::Answer>([&one](engine::Reply<CollectGifts::Answer> answered) {
      Get<Platform>().Collect(CollectGifts{one.first}, std::move(answered), one.second);
    });
  };
  std::vector<int64_t> collected;
  engine::Result<CollectGifts::Answer> told;
  const auto isSettled = [&](const std::vector<int64_t>& asked) {
    if (!told && Platform::IsInDoubt(told.Code)) return false;
    m_collecting.erase(asked);
    const auto& ids = told.Data.CollectedGiftIds;
    collected.insert(collected.end(), ids.begin(), ids.end());
    return true;
  };
  const auto lost = m_collecting;
  for (const auto& one : lost) {
    told = co_await ask(one);
    if (!isSettled(one.first)) co_return reply.Fail(told);
  }
  std::erase_if(gifts, [&](int64_t gift) { return std::ranges::count(collected, gift) > 0; });
  if (!gifts.empty()) {
    const auto one = *m_collecting.emplace(gifts, Platform::NewWish()).first;
    told = co_await ask(one);
    if (!isSettled(gifts) || !told) co_return reply.Fail(told);
  }
  Refresh();
  told.Data.CollectedGiftIds = collected;
  reply(told);
}

engine::Routine Gifts::CollectFreeSpins(int64_t gift, int32_t machine, engine::Reply<int32_t> reply) {
  auto& asked = m_taking[gift];
  std::vector<int32_t> machines{machine};
  for (const auto& [one, _] : asked)
    if (one != machine) machines.push_back(one);
  engine::Result<CollectFreeSpinsGift::Answer> told;
  for (const int32_t one : machines) {
    const auto wish = asked.try_emplace(one, Platform::NewWish()).first->second;
    told = co_await engine::Answer<CollectFreeSpinsGift::Answer>(
        [&](engine::Reply<CollectFreeSpinsGift::Answer> answered) {
          Get<Platform>().Ask(CollectFreeSpinsGift{gift, one}, std::move(answered), wish);
        });
    if (!told && Platform::IsInDoubt(told.Code)) co_return reply.Fail(told);
    asked.erase(one);
    if (!told) continue;
    asked.clear();
    m_freeSpinsGift = gift;
    Refresh();
    co_return reply.Succeed(one);
  }
  Refresh();
  reply.Fail(told);
}

void Gifts::Send(const SendGifts& gifts, engine::Reply<SendGifts::Answer> reply) {
  const auto sent = [this, wanted = gifts.receivingUserSocialIds, reply](engine::Result<SendGifts::Answer> told) {
    told.MayHaveHappened = !told && Platform::IsInDoubt(told.Code);
    if (!told.MayHaveHappened) m_sending.erase(wanted);
    if (!told) return reply(told);
    if (!told.Data.GiftedUsers) return reply.Fail(engine::Status::Unknown, "it names nobody who got one");
    const auto gifted = Ids(*told.Data.GiftedUsers);
    m_excluded.insert(gifted.begin(), gifted.end());
    told.Data.RejectedUsers.clear();
    std::ranges::copy_if(wanted, std::back_inserter(told.Data.RejectedUsers),
                         [&](const std::string& id) { return !gifted.contains(id); });
    reply(told);
  };
  const auto wish = m_sending.try_emplace(gifts.receivingUserSocialIds, Platform::NewWish()).first->second;
  Get<Platform>().Ask(gifts, {this, sent}, wish);
}

void Gifts::ReadExcluded(engine::Reply<engine::Nothing> reply) {
  Get<Platform>().Ask(GetExcludedFriendsList{},
                      {this, [this, reply](const engine::Result<GetExcludedFriendsList::Answer>& told) {
                         if (!told) return reply.Fail(told);
                         m_excluded = Ids(told.Data.GiftedUsers);
                         m_sending.clear();  // whoever isn't among them has got none
                         reply.Succeed({});
                       }});
}

}  // namespace slots
