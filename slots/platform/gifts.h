#pragma once
#include <set>

#include "engine/signal.h"
#include "slots/platform/gift_calls.h"
#include "slots/platform/platform.h"

namespace slots {

// What friends and the house give at the slots: chips, and free spins for a machine of the player's choice.
class Gifts : public engine::Service {
 public:
  Gifts();

  const GetActiveGifts::Answer& Active() const { return m_active; }
  void Take(const GetActiveGifts::Answer& told);
  void Refresh();

  // What was asked for before and nobody has heard of comes first.
  engine::Routine Collect(std::vector<int64_t> gifts, engine::Reply<CollectGifts::Answer> reply);
  // For the machine with this ID, which begins them when it opens next. Answers with the one where they are: another,
  // if they were taken there before and nobody heard of it.
  engine::Routine CollectFreeSpins(int64_t gift, int32_t machine, engine::Reply<int32_t> reply);
  // The one that was taken to a machine last; 0 if there is none.
  int64_t FreeSpinsGift() const { return m_freeSpinsGift; }

  // Those who got none stand in the answer's RejectedUsers.
  void Send(const SendGifts& gifts, engine::Reply<SendGifts::Answer> reply);
  void ReadExcluded(engine::Reply<engine::Nothing> reply);
  bool CanSendGiftToUser(const std::string& userId) const { return !m_excluded.contains(userId); }

  engine::Signal<> OnChanged;

 private:
  GetActiveGifts::Answer m_active;
  std::set<std::string> m_excluded;
  int64_t m_freeSpinsGift = 0;
  // Whose outcome isn't known
  std::map<std::vector<int64_t>, Platform::Wish> m_collecting;
  std::map<std::vector<std::string>, Platform::Wish> m_sending;   // by who is to get one
  std::map<int64_t, std::map<int32_t, Platform::Wish>> m_taking;  // by gift and machine
};

}  // namespace slots
