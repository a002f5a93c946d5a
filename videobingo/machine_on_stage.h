/*
 * Lets stories play the video bingo machine inside the app: they open it, click its buttons and
 * follow it through the controller's properties. A match with the wanted features is found by
 * trying seeds on a simulated round and handing the fitting one to the portal. Prepare also stores
 * the cards in m_cards, and PrepareNext simulates with them, so Prepare has to come first.
 */
#pragma once
#include "localportal/content/bundle_store.h"
#include "localportal/liveops/tutorials.h"
#include "localportal/videobingo/videobingo.h"
#include "net/session_service.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "videobingo/look.h"
#include "videobingo/video_bingo_controller.h"
#include "videobingo/video_bingo_records_controller.h"

namespace videobingo {

using namespace stage::literals;

// The machine in the whole app, with the mouse alone.
struct AtVideoBingo : portal::LobbyStory {
  using Round = localportal::videobingo::Round;

  // For somebody who has learnt it.
  void Open(const std::string& language = "es") {
    stage.Portal().Get<localportal::Tutorials>().Teach(
        "videobingo", {.Begin = [](const auto&) { return quillongames::api::game::tutorial::Tutorial(); }});
    OpenAsItIs(language);
  }
  void OpenAsItIs(const std::string& language) {
    Enter(portal::LinkToGame("videobingo-saturday_night"), language);
    // The open scene alone isn't enough; the controller must also say that it is ready.
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("VideoBingoScene") && Phase() == "ready"; }, 20_s));
    stage.Run(1_s);
  }
  // Another machine's record.
  template <class Change>
  void Vary(Change change) {
    // All the files are fetched and put back together, with only machine.json changed.
    auto files = localportal::BundleStore::FilesOf("saturday_night");
    Look look;
    ASSERT_TRUE(core::FromJson(files.at("machine.json"), look));
    change(look);
    files["machine.json"] = core::ToJson(look);
    stage.Portal().Get<localportal::BundleStore>().Put("saturday_night", files);
  }
  VideoBingoController* Machine() {
    return engine::Scenes::FindIn<VideoBingoController>(stage.Scenes().Named("VideoBingoScene"));
  }
  // Without a machine this is an invalid QVariant and Phase() an empty text, so waiting can begin
  // before the controller exists.
  QVariant Told(const char* property) { return Machine() ? Machine()->property(property) : QVariant(); }
  std::string Phase() { return Told("phase").toString().toStdString(); }
  void Await(const std::string& phase) {
    ASSERT_TRUE(stage.RunUntil([&] { return Phase() == phase; }, 90_s)) << "it is still " << Phase();
    stage.Run(0.9_s);  // until new buttons take a touch
  }
  // New cards, and a match for which this holds when all thirty balls have fallen.
  template <class Condition>
  void Prepare(Condition isSo, uint64_t first = 0) {
    // There is no upper end: a condition that no match can meet would keep this searching for
    // ever.
    for (uint64_t seed = first;; ++seed) {
      rules::Chance chance(seed);
      // The first number gives the cards and the second the draw. Holds reads m_cards, so they
      // must be set before it is called.
      m_cards = chance.Next();
      if (!Holds(isSo, chance.Next())) continue;
      // A fresh Chance, since the one above has already given away its two numbers.
      stage.Portal().Get<localportal::VideoBingo>().Seeds = rules::Chance(seed);
      break;
    }
    stage.Click("BTN_Swap");
    Await("ready");
  }
  // The match after this one, which keeps its cards.
  template <class Condition>
  void PrepareNext(Condition isSo) {
    // The cards stay, so here the first number of a seed is the draw, not the second.
    uint64_t seed = 0;
    while (!Holds(isSo, rules::Chance(seed).Next())) ++seed;
    stage.Portal().Get<localportal::VideoBingo>().Seeds = rules::Chance(seed);
  }
  template <class Condition>
  bool Holds(Condition isSo, uint64_t draw) const {
    Round round(m_cards, draw);
    bool hasBonus = false, hitsBar = false;
    // Bonus and bar are gathered over every ball, while the condition sees the round as it stands
    // after the last.
    for (int ball = 0; ball < localportal::videobingo::Balls; ++ball) {
      for (const auto& filled : round.Draw()) hasBonus |= localportal::videobingo::Patterns()[filled.Pattern].IsBonus;
      hitsBar |= round.HitsBar();
    }
    return isSo(round, hasBonus, hitsBar);
  }
  // The unnamed argument is needed for this to serve as a condition for Prepare.
  static bool IsPlain(const Round& round, bool hasBonus, bool) {
    return !hasBonus && round.Offers() == Round::Offer::None;
  }
  static bool HasOffer(const Round& round, bool hasBonus, bool) {
    return !hasBonus && round.Offers() == Round::Offer::Paid;
  }
  void TakeRecords() {
    auto* records = engine::Scenes::FindIn<VideoBingoRecordsController>(stage.Scenes().Named("VideoBingoRecordsScene"));
    // Goes through the sleeves from 0 until no pick is left; the records scene must be open.
    for (int sleeve = 0; records->property("canPick").toBool(); ++sleeve) {
      stage.Click("BTN_Record" + std::to_string(sleeve));
      stage.Run(0.5_s);
    }
  }
  void Give(int64_t chips) {
    // Paid on both sides, so that the app's count and the portal's account move by the same sum.
    stage.Portal().Get<localportal::Accounts>().Pay(AtThePortal().Id, chips);
    stage.Get<profile::UserSessionData>().Chips += chips;
  }
  int64_t Shown() { return stage.Get<profile::UserSessionData>().Chips; }
  localportal::Account AtThePortal() {
    // A copy: ask again after a payment to see the new state.
    return *stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId());
  }

  uint64_t m_cards = 0;
};

}  // namespace videobingo
