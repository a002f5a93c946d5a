#include "bingo/account.h"

#include <utility>

namespace bingo {

using rules::bingo::BingoProfile;
using rules::bingo::Friend;

bool Account::IsAdmin() const {
  std::string role = User.role;
  std::ranges::transform(role, role.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
  return role.find("ADMIN") != std::string::npos || role.find("COMMUNITY") != std::string::npos;
}

int Account::FreeCards(int64_t price) const {
  const auto found = std::ranges::find(Profile.availableFreeCards, price, &BingoProfile::FreeCards::price);
  return found == Profile.availableFreeCards.end() ? 0 : found->total;
}

void Account::SetFreeCards(int64_t price, int count) {
  const auto found = std::ranges::find(Profile.availableFreeCards, price, &BingoProfile::FreeCards::price);
  if (found != Profile.availableFreeCards.end())
    found->total = count;
  else if (count > 0)
    Profile.availableFreeCards.push_back({price, count});
}

double Account::Progress() const {
  const auto& level = User.experience;
  const double length = double(level.max_points_by_level) - level.min_points_by_level;
  return length > 0 ? std::clamp((level.points - level.min_points_by_level) / length, 0.0, 1.0) : 0;
}

// The player marks by hand only until they sign in again.
void Account::Take(const rules::bingo::UserLoginProfile& told) {
  const auto mine = std::exchange(User, told.profile).preferences;
  if (HasUntold) User.preferences = mine;
  User.preferences.manualMarking = false;
}

void Account::Take(const rules::bingo::BingoLoginProfile& told) {
  Profile = told.profile;
  if (!HasUntold) User.preferences.showExtraBall = Profile.preferences.showExtraBall;
}

void Account::Take(const rules::bingo::Friends& told) {
  Friends = told.friends;
  BlackList = told.blackList;
}

void Account::Take(const rules::bingo::AddBlackListResponse& told) {
  if (!told.success || std::ranges::find(BlackList, told.userID, &Friend::UserID) != BlackList.end()) return;
  BlackList.push_back({told.userID, {}});
  std::erase_if(Friends, [&](const Friend& one) { return one.UserID == told.userID; });
}

void Account::Take(const rules::bingo::RemoveFriendResponse& told) {
  if (!told.success) return;
  for (auto* list : {&Friends, &BlackList})
    std::erase_if(*list, [&](const Friend& one) { return one.UserID == told.userID; });
}

Entry MayEnter(const Account& who, const rules::bingo::ListedRoom& room) {
  if (room.maintenance) return Entry::Closed;
  if (who.IsAdmin()) return Entry::Open;
  if (room.scheme == "supervip" && !who.IsSuperVip()) return Entry::OnlySuperVip;
  if (room.scheme == "vip" && !who.IsVip()) return Entry::OnlyVip;
  return who.IsVip() || who.Chips() >= room.priceCard || who.FreeCards(room.priceCard) > 0 ? Entry::Open
                                                                                           : Entry::TooFewChips;
}

}  // namespace bingo
