#include "core/fsm.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

enum class Step { A, B, C, Unknown };
std::string_view NameOf(Step step) { return std::string_view("ABC?").substr(size_t(step), 1); }

struct FsmTest : testing::Test, engine::Owner {
  FsmTest() {
    for (const auto step : {Step::A, Step::B, Step::C}) {
      const std::string name(NameOf(step));
      Fsm.AddState(
          {.Is = step,
           .Transitions = {{Step::C, {}}, {Step::B, [this] { return IsOpen; }}, {Step::C, [this] { return IsOpen; }}},
           .OnActivate = [this, name] { Heard.push_back("+" + name); },
           .OnDeactivate = [this, name] { Heard.push_back("-" + name); }});
    }
    Fsm.OnFSMStateChanged.Add(this, [this](Step from, Step to) {
      Heard.push_back(std::string(NameOf(from)) + ">" + std::string(NameOf(to)));
    });
    Fsm.SetFirstState(Step::A);
    Fsm.InitFsm();
  }
  core::FsmController<Step> Fsm;
  std::vector<std::string> Heard;
  bool IsOpen = false;
};

}  // namespace

TEST_F(FsmTest, TakesTheFirstOpenTransitionAndNoneWithoutAGuard) {
  Fsm.Update(0.1);
  EXPECT_EQ(Fsm.Current(), Step::A);
  IsOpen = true;
  Fsm.Update(0.1);
  EXPECT_THAT(Heard, ElementsAre("+A", "-A", "+B", "A>B"));
}

TEST_F(FsmTest, StaysWhereItIsWhenThereIsNowhereToGo) {
  Fsm.SetState(Step::C);
  Heard.clear();
  Fsm.SetState(Step::C);  // there already
  EXPECT_THAT(Heard, ElementsAre());
  Fsm.SetState(Step::Unknown);
  EXPECT_EQ(Fsm.Current(), Step::C);
}
