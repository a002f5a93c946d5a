#include "core/reactive.h"

#include <gmock/gmock.h>

#include <limits>

using testing::ElementsAre;

namespace {

struct View : engine::Owner {
  template <class Told>
  void Follow(core::Reactive<Told>& value, std::function<int(const Told&)> read) {
    value.Changed(this, [this, read](const Told& told) { Seen.push_back(read(told)); });
  }
  std::vector<int> Seen;
};

}  // namespace

TEST(Reactive, ViewIsDrawnAtOnceAndAfterEachChange) {
  core::ReactiveProp<int> number(5);
  View view;
  {
    View gone;
    gone.Follow<int>(number, [](int n) { return n; });
    number.SetValue(6);
    EXPECT_THAT(gone.Seen, ElementsAre(5, 6));
  }
  view.Follow<int>(number, [](int n) { return n; });
  number.SetValue(6);
  number.SetValue(7);
  number.RemoveChanged(&view);
  number.SetValue(8);
  EXPECT_THAT(view.Seen, ElementsAre(6, 7));

  core::ReactiveProp<double> price(std::numeric_limits<double>::quiet_NaN());
  View shop;
  shop.Follow<double>(price, [](double) { return 0; });
  price.SetValue(std::numeric_limits<double>::quiet_NaN());
  EXPECT_EQ(shop.Seen.size(), 1u);
}

TEST(Reactive, ListTellsOfEachCallAndKeepsItsBounds) {
  core::ReactivePropList<int> list;
  View view;
  view.Follow<std::vector<int>>(list, [](const auto& items) { return int(items.size()); });
  list.Add(1);
  list.Insert(0, 2);
  EXPECT_FALSE(list.Remove(9));
  EXPECT_TRUE(list.Remove(1));
  EXPECT_THROW(list.RemoveAt(1), std::out_of_range);
  list.Set({3, 4});
  EXPECT_EQ(list[1], 4);
  EXPECT_THAT(view.Seen, ElementsAre(0, 1, 2, 2, 1, 2));
}

TEST(Reactive, HistoryKeepsEqualValuesToo) {
  core::ReactiveHistoricProp<int> winner;
  View view;
  view.Follow<core::ReactiveHistoricProp<int>>(winner, [](const auto& value) { return value.CurrentValue(); });
  for (const int number : {3, 3, 4}) winner.SetCurrentValue(number);
  EXPECT_THAT(winner.History(), ElementsAre(3, 3, 4));
  EXPECT_THAT(view.Seen, ElementsAre(0, 3, 3, 4));
}

TEST(Reactive, MappedValueTellsOnlyOfItsOwnChanges) {
  core::ReactiveProp<int> number(2);
  auto isEven = core::Map(number, [](int n) { return n % 2 == 0; });
  View view;
  view.Follow<bool>(isEven, [](bool even) { return even; });
  number.SetValue(4);
  number.SetValue(5);
  EXPECT_THAT(view.Seen, ElementsAre(1, 0));
  EXPECT_THROW((core::ReactiveChild<int, int>(number, nullptr)), std::invalid_argument);
}
