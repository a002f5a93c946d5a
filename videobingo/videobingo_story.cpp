// The machine in the whole app, with the mouse alone.
#include "localportal/accounts/database.h"
#include "localportal/videobingo/videobingo.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "videobingo/video_bingo_controller.h"
#include "videobingo/video_bingo_records_controller.h"
#include "videobingo/video_bingo_wheel_controller.h"

using namespace stage::literals;
using localportal::videobingo::Round;

namespace {

struct AtVideoBingo : portal::LobbyStory {
  void Open(const std::string& language = "es") {
    Enter(portal::LinkToGame("videobingo-saturday_night"), language);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("VideoBingoScene") && Phase() == "ready"; }, 20_s));
    stage.Run(1_s);
  }
  videobingo::VideoBingoController* Machine() {
    return engine::Scenes::FindIn<videobingo::VideoBingoController>(stage.Scenes().Named("VideoBingoScene"));
  }
  std::string Phase() { return Machine() ? Machine()->property("phase").toString().toStdString() : ""; }
  void Await(const std::string& phase) {
    ASSERT_TRUE(stage.RunUntil([&] { return Phase() == phase; }, 90_s)) << "it is still " << Phase();
    stage.Run(0.6_s);
  }
  // New cards, and a match for which this holds when all thirty balls have fallen.
  template <class Condition>
  void Prepare(Condition isSo) {
    for (uint64_t seed = 0;; ++seed) {
      rules::Chance chance(seed);
      const uint64_t cards = chance.Next(), draw = chance.Next();
      Round round(cards, draw);
      bool hasBonus = false, hitsBar = false;
      for (int ball = 0; ball < localportal::videobingo::Balls; ++ball) {
        for (const auto& filled : round.Draw()) hasBonus |= localportal::videobingo::Patterns()[filled.Pattern].IsBonus;
        hitsBar |= round.HitsBar();
      }
      if (!isSo(round, hasBonus, hitsBar)) continue;
      stage.Portal().Get<localportal::VideoBingo>().Seeds = rules::Chance(seed);
      break;
    }
    stage.Click("BTN_Swap");
    Await("ready");
  }
  int64_t Shown() { return stage.Get<profile::UserSessionData>().Chips; }
  localportal::Account AtThePortal() {
    return *stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId());
  }
};

}  // namespace

TEST_F(AtVideoBingo, AMatchIsPlayedFromTheTileToItsEnd) {
  Open();
  stage.Shot("machine");
  stage.Click("BTN_More");
  stage.Click("BTN_Less");
  stage.Click("BTN_Help");
  stage.Run(0.5_s);
  stage.Click("BTN_HelpNext");
  stage.Run(0.5_s);
  stage.Shot("patterns");
  stage.Click("BTN_CloseHelp");
  stage.Run(0.5_s);
  Prepare([](const Round& round, bool hasBonus, bool) { return !hasBonus && round.Offers() == Round::Offer::Paid; });
  stage.Click("BTN_Turbo");
  stage.Click("BTN_Play");
  stage.Run(2_s);
  stage.Shot("balls fall");
  Await("offer");
  stage.Click("BTN_Extra");
  Await("offer");
  stage.Shot("an extra ball");
  stage.Click("BTN_Finish");
  Await("ready");
  stage.Shot("collected");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
  stage.Click("BTN_Home");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("VideoBingoScene"); }, 10_s));
}

TEST_F(AtVideoBingo, ABonusPatternBringsRecords) {
  Open("de");
  stage.Click("BTN_Turbo");
  Prepare([](const Round& round, bool hasBonus, bool) { return hasBonus && round.Offers() == Round::Offer::None; });
  stage.Click("BTN_Play");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("VideoBingoRecordsScene"); }, 60_s));
  stage.Run(2_s);
  auto* records =
      engine::Scenes::FindIn<videobingo::VideoBingoRecordsController>(stage.Scenes().Named("VideoBingoRecordsScene"));
  for (int sleeve = 0; records->property("canPick").toBool(); ++sleeve) {
    stage.Click("BTN_Record" + std::to_string(sleeve));
    stage.Run(0.5_s);
  }
  stage.Run(2_s);
  stage.Shot("records");
  Await("ready");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

TEST_F(AtVideoBingo, TheWheelTurnsOnceAndGoes) {
  Enter("", "de");
  stage.Open<videobingo::VideoBingoWheelController>(
      {.Prizes = {250, 500, 1000, 250, 500, 1000, 1500, 3000}, .Index = 7, .Bar = 1000});
  stage.Run(1_s);
  stage.Shot("wheel");
  stage.Click("BTN_Spin");
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("VideoBingoWheelScene"); }, 20_s));
}
