// What a call comes to when lines break, the platform changes its mind, or somebody else signs in.
#include "engine/device.h"
#include "localportal/http.h"
#include "localportal/klavion/gifts.h"
#include "localportal/klavion/timer.h"
#include "net/login_service.h"
#include "net/session_service.h"
#include "slots/platform/gifts.h"
#include "stage/sign_in.h"

using namespace stage::literals;

namespace {

constexpr const char *SpinCall = "/SlotServer/SpinSlot/", *SignInCall = "/Account/LoginWithUserPassword/";
const slots::SpinSlot FairSpin{.lines = 20, .id = 464, .amount = 5};

struct SlotsWish : stage::Story, engine::Owner {
  SlotsWish() {
    stage::SignIn(stage);
    const auto entering = stage.Get<slots::Platform>().Ready();
    stage.RunUntil([&] { return entering.IsDone(); });
  }
  localportal::Http& Web() { return stage.Portal().Get<localportal::Http>(); }
  localportal::Accounts& Accounts() { return stage.Portal().Get<localportal::Accounts>(); }
  int64_t Me() { return std::atoll(stage.Get<net::SessionService>().UserId().c_str()); }
  int64_t ChipsOf(int64_t player) { return Accounts().Find(player)->Chips; }
  void SignInAsSomebodyElse() {
    const int64_t before = Me();
    stage.Get<net::LoginService>().LoginGuest("device-ffffffffffffffffffffffffffffffff", {});
    stage.RunUntil([&] { return Me() && Me() != before; });
  }
  engine::Result<slots::SpinSlot::Answer> Spin(const slots::SpinSlot& spin = FairSpin,
                                               slots::Platform::Wish wish = slots::Platform::NewWish()) {
    std::optional<engine::Result<slots::SpinSlot::Answer>> told;
    stage.Get<slots::Platform>().Ask(spin, {this, [&](const auto& answer) { told = answer; }}, wish);
    stage.RunUntil([&] { return told.has_value(); }, 60_s);
    return *told;
  }
};

}  // namespace

TEST_F(SlotsWish, NobodyPlaysWithSomebodyElsesChips) {
  const int64_t former = Me(), chips = ChipsOf(former);
  Web().Fail(SpinCall, 503, 2);
  std::optional<engine::Status> outcome;
  stage.Get<slots::Platform>().Ask(FairSpin, {this, [&](const auto& told) { outcome = told.Code; }});
  stage.Run(0.2_s);
  SignInAsSomebodyElse();
  const int64_t own = ChipsOf(Me());
  stage.Run(10_s);
  EXPECT_EQ(outcome, engine::Status::Cancelled);
  EXPECT_EQ(ChipsOf(Me()), own) << "a spin that somebody else has asked for";

  Web().ClearSwitches();
  Web().Fail(SignInCall, 503);
  ASSERT_TRUE(Spin());
  EXPECT_NE(ChipsOf(Me()), own);
  EXPECT_EQ(ChipsOf(former), chips);
}

TEST_F(SlotsWish, APassingRefusalIsNone) {
  Web().Fail(SpinCall, 200, 3, R"({"ResultCode": 9})");
  EXPECT_TRUE(Spin());
  Web().Fail(SpinCall, 200, 4, R"({"ResultCode": 9})");
  EXPECT_EQ(Spin().Code, engine::Status::FailedPrecondition);

  Web().Fail(SpinCall, 200, 9, R"({"ResultCode": 1})");
  EXPECT_EQ(Spin().Code, engine::Status::FailedPrecondition) << "signing in anew doesn't help";
  Web().ClearSwitches();
  Web().Cut(SpinCall, 0, 5);
  const auto wish = slots::Platform::NewWish();
  EXPECT_TRUE(slots::Platform::IsInDoubt(Spin(FairSpin, wish).Code));
  const int64_t after = ChipsOf(Me());
  Web().Fail(SpinCall, 200, 9, R"({"ResultCode": 1})");
  EXPECT_TRUE(slots::Platform::IsInDoubt(Spin(FairSpin, wish).Code)) << "it has been served, and nobody knows";
  Web().ClearSwitches();
  EXPECT_TRUE(Spin(FairSpin, wish));
  EXPECT_EQ(ChipsOf(Me()), after);
}

TEST_F(SlotsWish, AMachineThatIsLeftAloneKeepsItsLastSpin) {
  const slots::SpinSlot small{.lines = 20, .id = 2, .amount = 5};
  const auto wish = slots::Platform::NewWish();
  const auto first = Spin(small, wish);
  ASSERT_TRUE(first);
  Accounts().Pay(Me(), 100'000);
  for (int more = 0; more < 60; ++more) Spin({.lines = 20, .id = 464, .amount = 1});
  const int64_t chips = ChipsOf(Me());
  EXPECT_EQ(Spin(small, wish).Data.ResultMatrix, first.Data.ResultMatrix);
  EXPECT_EQ(ChipsOf(Me()), chips) << "it has been paid";
}

TEST_F(SlotsWish, AnIdThatNobodyCouldKeepIsServedToNobody) {
  const int64_t chips = ChipsOf(Me());
  EXPECT_FALSE(Spin(FairSpin, std::string(65, '7')));
  EXPECT_EQ(ChipsOf(Me()), chips);
}

TEST_F(SlotsWish, AGiftWhoseAnswerWasLostHasNotExpired) {
  auto& given = stage.Portal().Get<localportal::SlotsGifts>();
  for (const int64_t chips : {1'000, 300}) given.Give(*Accounts().Find(Me()), given.Chips, chips, 1);
  std::vector<int64_t> ids;
  for (const auto& gift : given.Waiting(*Accounts().Find(Me())))
    if (gift.Is == given.Chips) ids.push_back(gift.Id);
  ASSERT_EQ(ids.size(), 2u);
  const auto collect = [&](const std::vector<int64_t>& gifts) {
    std::optional<engine::Result<slots::CollectGifts::Answer>> told;
    stage.Get<slots::Gifts>().Collect(gifts, {this, [&](const auto& answer) { told = answer; }});
    stage.RunUntil([&] { return told.has_value(); }, 60_s);
    return *told;
  };
  const int64_t before = ChipsOf(Me());
  Web().Cut("/Gift/CollectGifts/", 0, 5);
  EXPECT_FALSE(collect(ids));
  const auto one = collect({ids.back()});
  ASSERT_TRUE(one);
  EXPECT_TRUE(one.Data.expiredGiftIds.empty());
  EXPECT_EQ(one.Data.CollectedGiftIds.size(), 2u);
  EXPECT_EQ(ChipsOf(Me()), before + 1'300);
}

TEST_F(SlotsWish, ATimerThatAWrongClockHasSetIsOver) {
  auto& timer = stage.Portal().Get<localportal::SlotsTimer>();
  timer.Begin(Me());
  EXPECT_GT(timer.SecondsLeft(Me()), 0);
  stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::days(30));
  timer.Begin(Me());
  stage.Loop().SetUtc(stage.Loop().Utc() - std::chrono::days(30));
  EXPECT_EQ(timer.SecondsLeft(Me()), 0);
}
