#include "localportal/accounts/once.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "localportal/liveops/bonuses.h"
#include "quillongames/api/blackjack/blackjack.rpc.h"
#include "quillongames/api/liveops/liveops.rpc.h"
#include "stage/peer.h"
#include "stage/town.h"

TEST(Once, ARepetitionCountsOnceAlsoWhenThePortalHasBegunAnew) {
  const auto folder = std::filesystem::temp_directory_path() / ("once-" + std::to_string(getpid()));
  stage::Town town;
  town.Restart(folder);
  bool isThere = false, isPaid = false;
  stage::Peer player(town.Portal().Address(), town.NewDevice(), [&] { isThere = true; });
  town.Until([&] { return isThere; });
  const auto chips = [&] { return town.Portal().Get<localportal::Accounts>().WithId(player.Id())->Chips; };
  const int64_t before = chips();

  localportal::Bonuses::Grant grant;  // a stake for who has none, as often as it takes
  grant.mutable_resource()->set_type("chips");
  grant.mutable_resource()->set_amount(500);
  town.Portal().Get<localportal::Bonuses>().Sign(grant, std::atoll(player.Id().c_str()), "stake");
  quillongames::api::liveops::CallbackRequest request;
  request.add_actions()->PackFrom(grant);
  town.Portal().Switches().LoseAnswer(rpc::LiveOps::Callback::Path);
  player.Call<rpc::LiveOps::Callback>(request, [&](const auto& answer) { isPaid = answer.Ok; });
  town.Settle();
  EXPECT_EQ(chips(), before + 500);
  town.Restart(folder);
  town.Until([&] { return isPaid; });
  EXPECT_EQ(chips(), before + 500);
  town.Restart();
  std::filesystem::remove_all(folder);
}

TEST(Once, NobodyStakesForSomebodyElse) {
  stage::Town town;
  bool isThere = false;
  stage::Peer player(town.Portal().Address(), town.NewDevice(), [&] { isThere = true; });
  town.Until([&] { return isThere; });
  const auto start = [&](const std::string& as) {
    quillongames::api::blackjack::StartRequest request;
    request.set_initial_bet(100);
    request.mutable_user_session()->set_user_id(as);
    std::optional<engine::Status> answered;
    player.Call<rpc::BlackJack::Start>(request, [&](const auto& answer) { answered = answer.Code; });
    town.Until([&] { return answered.has_value(); });
    return *answered;
  };
  EXPECT_EQ(start("another"), engine::Status::PermissionDenied);
  EXPECT_EQ(start(player.Id()), engine::Status::Ok);
}
