#include "slots/missions/steps.h"

#include <algorithm>

#include "net/session_service.h"
#include "slots/platform/account.h"

namespace slots {

Steps::Steps() {
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] { m_wishes.clear(); });
}

void Steps::Play(int64_t step, engine::Reply<PlayEventItem::Answer::Prize> reply) {
  const auto wish = m_wishes.try_emplace(step, Platform::NewWish()).first->second;
  Get<Platform>().Ask(PlayEventItem{step},
                      {this,
                       [this, step, reply](const engine::Result<PlayEventItem::Answer>& told) {
                         if (reply.IsGivenUp()) return Get<Account>().Refresh();  // the chips are there all the same
                         if (!told && Platform::IsInDoubt(told.Code)) return reply.Fail(told);
                         m_wishes.erase(step);
                         const auto& items = told.Data.EventItems;
                         const auto played = std::ranges::find(items, step, &PlayEventItem::Answer::Item::EventItemId);
                         if (!told) return reply.Fail(told);
                         if (played == items.end() || !played->Response)
                           return reply.Fail(engine::Status::FailedPrecondition, "nobody tells what it brings");
                         reply.Succeed(*played->Response);
                       }},
                      wish);
}

}  // namespace slots
