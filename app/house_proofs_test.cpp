// What holds at every game against the house, whatever is played there. A player without a screen plays each of them,
// while calls and answers get lost, the disk is full, and portal and app end and begin again:
//
//   chips before + what the player was told = chips now
//   each call counts once, however often it is repeated
//
// `./test --times 5000 House` plays so many steps.
#include <filesystem>
#include <set>

#include "localportal/accounts/once.h"
#include "localportal/http.h"
#include "net/login_service.h"
#include "net/session_service.h"
#include "rules/chance.h"
#include "stage/endurance.h"
#include "stage/town.h"
#include "tables/service/gambler.h"

namespace proofs {
namespace {

class Gambling : public testing::TestWithParam<std::string>, public engine::Owner {
 protected:
  Gambling() : m_chance(stage::Endurance::Seed()) {
    m_folder = std::filesystem::temp_directory_path() / ("house-" + std::to_string(getpid()));
    std::filesystem::remove_all(m_folder);
    std::filesystem::create_directories(m_folder / "app");
    RestartPortal();
  }
  ~Gambling() override {
    EndLife();
    m_gambler.reset();
    m_app.reset();
    std::filesystem::remove_all(m_folder);
  }

  localportal::Http& Web() { return m_town.Portal().Get<localportal::Http>(); }
  int64_t Chips() {
    return m_town.Portal().Get<localportal::Accounts>().WithId(m_app->Get<net::SessionService>().UserId())->Chips;
  }

  void RestartPortal() {
    m_town.Restart(m_folder / "portal");
    m_town.Portal().Get<localportal::Once>().WhenServed = [this](const std::string& call, bool hasChanged) {
      EXPECT_FALSE(m_counted.contains(call)) << "a repetition is served like a new call";
      if (hasChanged) m_counted.insert(call);
    };
  }
  void StartApp() {
    m_gambler.reset();
    m_app.reset();
    Calm();
    m_app = std::make_unique<engine::App>(
        engine::AppOptions{.DataFolder = m_folder / "app",
                           .Settings = {{"portal", m_town.Portal().Address()}, {"web", Web().Address()}},
                           .Sandbox = std::make_shared<engine::Sandbox>()});
    bool isSignedIn = false;
    m_app->Get<net::LoginService>().LoginGuest("device-0123456789abcdef0123456789abcdef",
                                               {this, [&](const net::OnLogin& answer) { isSignedIn = answer.Ok; }});
    m_town.Until([&] { return isSignedIn; });
    m_gambler = tables::Gambler::All().at(GetParam())();
    bool isThere = false;
    m_gambler->Sit({this, [&](const engine::Result<engine::Nothing>& sits) {
                      ASSERT_TRUE(sits) << sits.Error;
                      isThere = true;
                    }});
    m_town.Until([&] { return isThere; });
  }
  void SomebodyPlays() {
    auto& accounts = m_town.Portal().Get<localportal::Accounts>();
    const auto somebody = accounts.Named("somebody").value_or(localportal::Account());
    const auto who = somebody.Id ? somebody : accounts.Create("somebody", false);
    m_town.Portal().Get<localportal::Once>().Answer(who, std::to_string(m_chance.Next()), [&] {
      accounts.Pay(who.Id, 1);
      return localportal::Once::Served{"paid"};
    });
  }
  void Calm() {
    m_town.Portal().Switches().Clear();
    Web().ClearSwitches();
  }

  rules::Chance m_chance;
  std::filesystem::path m_folder;
  stage::Town m_town;
  std::unique_ptr<engine::App> m_app;
  std::unique_ptr<tables::Gambler> m_gambler;
  std::set<std::string> m_counted;  // the ids of calls
};

TEST_P(Gambling, House) {
  StartApp();
  auto& accounts = m_town.Portal().Get<localportal::Accounts>();
  accounts.Pay(std::atoll(m_app->Get<net::SessionService>().UserId().c_str()), 1'000'000);
  const auto happens = [this](int often) { return m_chance.Below(1000) < often; };
  int64_t known = Chips();
  int doubts = 0, restarts = 0, told = 0;
  const int steps = stage::Endurance::Times(300);
  for (int step = 0; step < steps && !HasFailure(); ++step) {
    const int times = m_chance.Below(3) ? 1 : 1 + m_chance.Below(8);  // some outlast the client's patience
    if (happens(60)) Web().Cut("", 0, times), m_town.Portal().Switches().LoseAnswer("", times);
    if (happens(60))
      Web().Fail("", 503, times), m_town.Portal().Switches().Fail("", engine::Status::Unavailable, times);
    if (happens(30)) m_town.Portal().Get<localportal::Once>().FailAfter = 1;
    const bool isEnding = happens(20);
    if (isEnding) Web().Cut("", 0), m_town.Portal().Switches().LoseAnswer("");

    std::optional<engine::Result<int64_t>> outcome;
    m_gambler->Step(m_chance.Next(), {this, [&](const engine::Result<int64_t>& given) { outcome = given; }});
    if (isEnding) {
      if (m_chance.Below(2)) m_town.Settle();  // the call was served, and nobody knows
      RestartPortal();
      ++restarts;
    }
    m_town.Until([&] { return outcome.has_value(); }, 120);
    if (!outcome) break;
    if (*outcome) {
      known += outcome->Data;
      told += outcome->Data != 0;
      EXPECT_EQ(known, Chips()) << "after step " << step;
    } else {
      ++doubts;
    }
    if (happens(*outcome ? 10 : 300)) {  // the phone lies aside, perhaps in the middle of a doubt, and others play on
      m_town.Run(m_chance.Between(60, 3000));
      SomebodyPlays();
    }
    if (happens(5)) {  // whoever comes back hears how things stand, and then nothing for a while
      StartApp();
      known = Chips();
      Web().Fail("", 503, 8), m_town.Portal().Switches().Fail("", engine::Status::Unavailable, 8);
    }
  }
  EXPECT_GT(told, steps / 4);
  EXPECT_GE(int(m_counted.size()), told) << "chips have moved without Once";
  std::printf("%s: %d steps, %d in doubt, %d restarts\n", GetParam().c_str(), steps, doubts, restarts);
}

std::vector<std::string> Games() {
  std::vector<std::string> games;
  for (const auto& [game, _] : tables::Gambler::All()) games.push_back(game);
  return games;
}
INSTANTIATE_TEST_SUITE_P(Games, Gambling, testing::ValuesIn(Games()), [](const auto& game) { return game.param; });

}  // namespace
}  // namespace proofs
