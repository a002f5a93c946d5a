#pragma once
#include <array>
#include <optional>

#include "content/game_utils.h"
#include "localportal/accounts/accounts.h"
#include "localportal/klavion/levels.h"
#include "localportal/klavion/machines.h"
#include "localportal/klavion/slots.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "slots/machine/slots_machine_controller.h"

namespace slots {

using namespace stage::literals;

inline constexpr const char* SpinPath = "/SlotServer/SpinSlot/";
inline constexpr int LuckyFair = 464, NightMarket = 2, SeaLantern = 3;
using Outcome = rules::slots::Outcome;

// How often a symbol lies on the first reels.
inline int CountIn(const Outcome& spin, int symbol, size_t reels) {
  int count = 0;
  for (size_t reel = 0; reel < std::min(reels, spin.Shown.size()); ++reel)
    count += int(std::ranges::count(spin.Shown[reel], symbol));
  return count;
}
inline int CountOf(const Outcome& spin, int symbol) { return CountIn(spin, symbol, 100); }

// A player at the machines, on the real screen. The next spin can be chosen.
struct OnStage : portal::LobbyStory {
  void Open(const std::string& link = portal::LinkToGame("slots")) {
    Enter(link);
    SitDown();
    stage.Shot("first spin");
    while (game->property("guidedTo").toInt() > 0) {
      stage.Click("SpinButton");
      Rest();
      stage.Run(0.5_s);
    }
    EXPECT_EQ(Shown(), AtThePortal()) << "the guided spins count together";
  }
  // Another one than the first, for a player who has chips and levels enough. In German, whose words are long.
  void OpenMachine(int gameId) {
    Enter({}, "de");
    stage.Portal().Get<localportal::Accounts>().Pay(Me(), 1'000'000);
    stage.Portal().Get<localportal::SlotsLevels>().Add(Me(), 5000);
    Enter(portal::LinkToGame("slots"), "de");
    SitDown();
    stage.Get<content::GameUtils>().AutoLoadMachineID = gameId;
    stage.Scenes().Unload("SlotsMobile");
    stage.Run(0.5_s);
    stage.Scenes().Load("SlotsMobile");
    SitDown();
  }
  void SitDown() {
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsMobile") && stage.Find("SpinButton"); }, 20_s));
    auto* scene = stage.Scenes().Named("SlotsMobile");
    game = engine::Scenes::FindIn<SlotsMachineController>(scene);
    machine = engine::Scenes::FindIn<MachineController>(scene);
    stage.RunUntil([&] { return game->property("isOpen").toBool(); }, 20_s);
    stage.Run(1_s);
  }
  // A long phone, a tablet and a small window.
  void ShotInAnyWindow(const std::string& what) {
    for (const auto& [width, height] :
         {std::pair(2340, 1080), std::pair(1024, 768), std::pair(1280, 720), std::pair(1920, 1080)}) {
      stage.Scenes().Window().resize(width, height);
      stage.Run(0.5_s);
      stage.Shot(what + " " + std::to_string(width));
    }
  }
  int64_t Me() { return std::atoll(stage.Get<net::SessionService>().UserId().c_str()); }
  int64_t Shown() { return stage.Get<profile::UserSessionData>().Chips; }
  int64_t AtThePortal() {
    return stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId())->Chips;
  }
  bool IsPlaying() { return machine->IsPlaying(); }
  // Until the round is over, whatever it brings: free spins, a treasure, a new level. Or until something else is so.
  void Rest(const std::function<bool()>& isEnough = [] { return false; }) {
    constexpr int Longest = 9000;
    for (int tenths = 1; IsPlaying() && !isEnough() && !HasFailure(); ++tenths) {
      ASSERT_LT(tenths, Longest) << "the round doesn't end";
      stage.Run(0.1_s);
      if (tenths % 10) continue;
      auto asked = stage.Touchable();
      std::erase_if(asked, [](const std::string& name) {
        constexpr std::array answers = {"BTN_Start",  "BTN_Continue", "BTN_Cell",
                                        "BTN_Bottle", "BTN_Chest",    "BTN_Collect"};
        return std::ranges::none_of(answers, [&](const char* answer) { return name.starts_with(answer); });
      });
      if (!asked.empty()) stage.Click(asked[size_t(tenths / 10) % asked.size()]);
    }
  }
  // The next spin is one of these.
  void Fate(int id, const std::function<bool(const Outcome&)>& isSo) {
    const auto& rules = localportal::SlotMachine::All().at(id).Rules;
    for (uint64_t seed = 0; seed < 2'000'000; ++seed) {
      rules::Chance chance(seed);
      if (!isSo(rules.Spin(chance))) continue;
      stage.Portal().Get<localportal::Slots>().Seeds = rules::Chance(seed);
      return;
    }
    FAIL() << "no spin is like that";
  }
  // One of the next free spins shows a block.
  void GrowsSoon() {
    auto& slots = stage.Portal().Get<localportal::Slots>();
    const auto& rules = localportal::SlotMachine::All().at(NightMarket).Rules;
    for (uint64_t seed = 0;; ++seed) {
      rules::Chance chance(seed);
      auto series = slots.SeriesOf(Me(), NightMarket);
      if (rules.Spin(chance, series).Blocks.empty()) continue;
      slots.Seeds = rules::Chance(seed);
      return;
    }
  }
  std::vector<ReelView*> Reels() {
    std::vector<ReelView*> reels;
    for (const auto& view : machine->property("reels").toList()) reels.push_back(view.value<ReelView*>());
    return reels;
  }
  void PickAll() {
    stage.RunUntil([&] { return stage.Find("BTN_Chest1"); });
    for (int chest = 1; !stage.Find("BTN_Start") && !HasFailure(); chest = chest % 10 + 1) {
      stage.Run(0.5_s);
      const auto touchable = stage.Touchable();
      const std::string name = "BTN_Chest" + std::to_string(chest);
      if (std::ranges::find(touchable, name) == touchable.end()) continue;
      stage.Click(name);
      stage.Run(0.5_s);
      if (chest == 3) ShotInAnyWindow("picking");
    }
    stage.Run(1_s);
    stage.Shot("the treasure");
    stage.Click("BTN_Start");
    Rest();
  }
  SlotsMachineController* game = nullptr;
  MachineController* machine = nullptr;
};

}  // namespace slots
