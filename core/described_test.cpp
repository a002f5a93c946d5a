#include "core/described.h"

#include <gtest/gtest.h>

#include <optional>

namespace {

struct Price {
  double Amount = 0;
  std::string Currency = "EUR";
  FIELDS(Amount, Currency)
};
enum class Level { Low, High };
struct Order {
  std::string User, Password;
  int64_t Chips = 0;
  bool IsGift = false;
  Level Urgency = Level::Low;
  std::vector<Price> Prices;
  std::optional<Price> Discount;
  FIELDS(User, Password, Chips, IsGift, Urgency, Prices, Discount)
  SECRETS(Password)
};

}  // namespace

TEST(Described, WritesItsFieldsInOrderAndKeepsSecretsOutOfLogs) {
  const Order order{"ana \"A\"", "hunter2", 9007199254740993, true, Level::High, {{1.5}}, {}};
  const std::string rest =
      R"("Chips":9007199254740993,"IsGift":true,"Urgency":1,"Prices":[{"Amount":1.5,"Currency":"EUR"}],"Discount":null})";
  EXPECT_EQ(core::ToLog(order), R"({"User":"ana \"A\"",)" + rest);
  EXPECT_EQ(core::ToJson(order), R"({"User":"ana \"A\"","Password":"hunter2",)" + rest);

  Order read;
  ASSERT_TRUE(core::FromJson(core::ToJson(order), read));
  EXPECT_EQ(core::ToJson(read), core::ToJson(order));
}

TEST(Described, ReadsWhatIsThereAndLeavesTheRest) {
  Order order{.User = "ana", .Chips = 5, .Prices = {{2}}};
  EXPECT_TRUE(
      core::FromJson(R"({"Chips":"12","IsGift":"yes","User":[7],"Discount":{"Amount":"0.25"},"More":[]})", order));
  EXPECT_EQ(order.User, "ana");
  EXPECT_EQ(order.Chips, 12);
  EXPECT_FALSE(order.IsGift);
  ASSERT_TRUE(order.Discount);
  EXPECT_EQ(order.Discount->Amount, 0.25);
  EXPECT_EQ(order.Prices.size(), 1u);

  for (const auto* text : {"", "{", "[]", "7", "null"}) EXPECT_FALSE(core::FromJson(text, order)) << text;
  int32_t small = 7;
  EXPECT_FALSE(core::FromJson("4294967296", small));
  EXPECT_EQ(small, 7);
  int64_t chips = 7;
  EXPECT_TRUE(core::FromJson(R"("9007199254740993.00")", chips));
  EXPECT_EQ(chips, 9007199254740993);
  for (const auto* text : {R"("1.2.3")", R"("1.5e3")", R"(".5")", R"("15,000")"})
    EXPECT_FALSE(core::FromJson(text, chips)) << text;
  std::vector<std::string> ids;
  EXPECT_TRUE(core::FromJson(R"([9007199254740993, "12", 15000.0, 0.5])", ids));
  EXPECT_EQ(ids, (std::vector<std::string>{"9007199254740993", "12", "15000", "0.5"}));
  double number = 0;
  EXPECT_TRUE(core::FromJson("2.5", number));
  EXPECT_EQ(number, 2.5);
  EXPECT_TRUE(core::FromJson(R"("3,25")", number));
  EXPECT_EQ(number, 3.25);
}
