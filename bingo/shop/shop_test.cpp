#include <gmock/gmock.h>

#include "bingo/shop/card_shop_controller.h"

namespace bingo {

TEST(BingoShop, OffersOneFourAndTheMost) {
  const auto shown = [](int most) {
    std::vector<Shop::Pack> packs;
    for (const int amount : {1, 2, 4, 6, 12, 24}) packs.push_back({std::to_string(amount), amount, 50, amount <= most});
    std::vector<int> amounts;
    for (const auto& pack : CardShopController::Shown(packs)) amounts.push_back(pack.amount);
    return amounts;
  };
  using testing::ElementsAre;
  EXPECT_THAT(shown(24), ElementsAre(1, 4, 12, 24));
  EXPECT_THAT(shown(23), ElementsAre(1, 4, 6, 12));
  EXPECT_THAT(shown(8), ElementsAre(1, 2, 4, 6));
  EXPECT_THAT(shown(1), ElementsAre(1, 2, 4, 6)) << "what can't be had shows what there would be";
  EXPECT_TRUE(CardShopController::Shown({}).empty());
  // The most that is left may be as many as a pack has.
  std::vector<Shop::Pack> packs;
  for (const int amount : {1, 2, 4, 6, 12, 12}) packs.push_back({std::to_string(packs.size()), amount, 50, true});
  const auto once = CardShopController::Shown(packs);
  EXPECT_THAT(once, testing::SizeIs(4));
  EXPECT_EQ(std::ranges::count(once, 12, &Shop::Pack::amount), 1);
}

}  // namespace bingo
