#include <gmock/gmock.h>

#include "engine/scenes.h"
#include "portal/rewards/bets/bet_panel_controller.h"
#include "stage/probe_controller.h"
#include "stage/stage.h"

using namespace stage::literals;
using namespace portal;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct WebSlot : stage::Story, engine::Owner {
  WebSlot() {
    auto& scenes = stage.Scenes();
    stage.Open<stage::ProbeController>({});
    scenes.Spawn("BetPanel", *scenes.Named("ProbeScene"));
    auto& panel = Panel();
    panel.OnSpinAction.Add(this, [this] { Told.push_back("spin"); });
    panel.OnBetChangedAction.Add(this, [this](bool isUp, int from) {
      Told.push_back((isUp ? "more than " : "less than ") + std::to_string(from));
    });
    panel.OnAutoAction.Add(this, [this](bool isOn) { Told.push_back(isOn ? "auto" : "stop"); });
    panel.OnTurboAction.Add(this, [this](bool isOn) { Told.push_back(isOn ? "fast" : "slow"); });
    stage.Run(1.1_s);
  }
  BetPanelController& Panel() { return *BetPanelController::Instance(); }
  std::vector<std::string> Told;
};

}  // namespace

TEST_F(WebSlot, BetPanelTellsWhatThePlayerWants) {
  auto& panel = Panel();
  EXPECT_TRUE(stage.Shows("0"));
  panel.Model()->bets = {100, 250, 1000};
  panel.SetCurrentBet(250);
  panel.SetCurrentBet(300);
  EXPECT_EQ(panel.CurrentBetIndex(), 1);
  panel.SetWinAmount(4200);
  stage.Click("BTN_Increase");
  stage.Click("BTN_Turbo");
  stage.Click("BTN_Spin");
  EXPECT_FALSE(stage.Shows("4200"));
  stage.Click("BTN_Auto");
  EXPECT_THAT(Told, ElementsAre("more than 1", "fast", "spin", "auto"));
}

TEST_F(WebSlot, BetPanelClearsWinsLaterAndShowsFreeSpinsApart) {
  auto& panel = Panel();
  panel.Model()->bets = {100};
  panel.Model()->auto_ = true;
  panel.SetWinAmount(700);
  stage.Run(3_s);
  panel.SetWinAmount(900);  // the first one's time counts
  stage.Run(1.9_s);
  EXPECT_TRUE(stage.Shows("900"));
  stage.Run(0.2_s);
  EXPECT_FALSE(stage.Shows("900"));
  EXPECT_TRUE(stage.Find("BTN_Stop"));
  stage.Click("BTN_Stop");
  EXPECT_THAT(Told, ElementsAre("stop"));

  auto series = std::make_shared<BetPanelModel>(*panel.Model());
  series->free = true;
  series->freeTries = 10;
  panel.SetModel(series);
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("BTN_Stop"));
  EXPECT_TRUE(stage.Shows("900")) << "the win that brought the free spins";
  panel.Model()->freeTotalWinAmount = 5500;
  panel.SetModel(panel.Model());
  EXPECT_TRUE(stage.Shows("5500"));
}
