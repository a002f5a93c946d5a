#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "rules/bingo_messages.h"

namespace bingo {

// The player at the bingo server: chips, level, rank, preferences, free cards and gems.
struct Account {
  using Hears =
      rules::bingo::Messages<rules::bingo::UserLoginProfile, rules::bingo::BingoLoginProfile, rules::bingo::MoneyUpdate,
                             rules::bingo::LevelProgressionUpgrade, rules::bingo::ShowTutorialSuccess,
                             rules::bingo::UpdateFreeCards, rules::bingo::Friends, rules::bingo::AddBlackListResponse,
                             rules::bingo::RemoveFriendResponse>;

  rules::bingo::UserAccount User;
  rules::bingo::BingoProfile Profile;
  std::vector<rules::bingo::Friend> Friends, BlackList;
  FIELDS(User, Profile, Friends, BlackList)
  bool HasUntold = false;  // preferences that the server hasn't heard of yet: it doesn't change them

  int64_t Chips() const { return User.economy.balance; }  // -1: not told yet
  bool IsSuperVip() const { return User.payment_segment.supervip; }
  bool IsVip() const { return User.payment_segment.gold || IsSuperVip(); }
  bool IsAdmin() const;
  int FreeCards(int64_t price) const;
  void SetFreeCards(int64_t price, int count);
  double Progress() const;  // towards the next level, 0 to 1

  void Take(const rules::bingo::UserLoginProfile& told);
  void Take(const rules::bingo::BingoLoginProfile& told);
  void Take(const rules::bingo::MoneyUpdate& told) { User.economy = {told.type, told.totalReward}; }
  void Take(const rules::bingo::LevelProgressionUpgrade& told) { User.experience = told.experience; }
  void Take(const rules::bingo::ShowTutorialSuccess& told) { Profile.showTutorial = told.showTutorial; }
  void Take(const rules::bingo::UpdateFreeCards& told) {
    SetFreeCards(told.freeCardsStatus.price, told.freeCardsStatus.total);
  }
  void Take(const rules::bingo::Friends& told);
  void Take(const rules::bingo::AddBlackListResponse& told);
  void Take(const rules::bingo::RemoveFriendResponse& told);
};

// Whether the player may enter a room, and if not, why.
enum class Entry { Open, Closed, TooFewChips, OnlyVip, OnlySuperVip };
Entry MayEnter(const Account& who, const rules::bingo::ListedRoom& room);

}  // namespace bingo
