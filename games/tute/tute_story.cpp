// A match of tute on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "core/navigation.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "stage/sign_in.h"
#include "tables/service/group_service.h"
#include "tute/tute_controller.h"

using namespace stage::literals;

namespace {

class AtTute : public stage::Story {
 protected:
  void SitDown(const std::string& mode, const std::string& rounds, uint64_t seed = 7) {
    stage::SignIn(stage);
    auto& portal = stage.Portal();
    portal.Get<localportal::Residents>().Wake();
    auto& all = portal.Get<localportal::Tables>();
    all.Seeds = rules::Chance(seed);
    all.Whims = rules::Chance(seed);
    const auto found = all.Search("tute", {{"game_metakey_mode", mode}, {"game_metakey_rounds", rounds}});
    ASSERT_FALSE(found.empty());
    const std::string id = found.back()->Id();  // the lowest bet
    auto& groups = stage.Get<tables::GroupService>();
    groups.Watch(id, {});
    tables::group::JoinRequest request;
    request.set_group_id(id);
    groups.Join(request, {});
    stage.RunUntil([&] { return groups.currentGroupId == id; });
    const auto opening = stage.Get<core::INavigationService>().LoadScene("TuteScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    m_table = engine::Scenes::FindIn<tute::TuteController>(opening.Loaded());
    ASSERT_TRUE(m_table);
    stage.Run(1_s);
  }
  const tute::State& Now() const { return m_table->Now(); }
  // With the mouse alone: declares and exchanges when it can, and plays the first card that may be played.
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int steps = 0; steps < 3000 && !isDone(); ++steps) {
      const auto& shown = m_table->Shown();
      if (m_table->property("mayChangeTrump").toBool()) {
        ShotOnce("exchange");
        stage.Click("PIECE_" + m_table->Trick()->PictureOf(shown.Upturned).toStdString());
        ++m_exchanges;
      } else if (m_table->property("mayDeclare").toBool()) {
        ShotOnce("may declare");
        stage.Click("BTN_Declare");
        stage.Run(0.5_s);
        ShotOnce("declare");
        stage.Click(shown.Offered.HasTute ? "BTN_Tute" : "BTN_Sing_" + std::to_string(shown.Offered.Suits.front()));
        stage.Run(1_s);
        ShotOnce("declared");
        ++m_declared;
      } else if (shown.MayPlay()) {
        const auto card = std::ranges::find_if(shown.Hand, [&](const auto& one) { return shown.MayPlay(one); });
        if (card != shown.Hand.end()) {
          ShotOnce(shown.Lying.empty() ? "I lead" : "my turn");
          stage.Click("PIECE_" + m_table->Trick()->PictureOf(*card).toStdString());
        }
      } else if (m_table->property("isScoring").toBool() && !m_table->property("isReady").toBool()) {
        ShotOnce("scores");
        stage.Click("BTN_Ready");
      }
      if (!shown.IsTrumpLying() && shown.IsTrumpChosen()) ShotOnce("trump is gone");
      stage.Run(0.5_s);
    }
    EXPECT_TRUE(isDone());
  }
  void ShotOnce(const std::string& name) {
    if (!m_shots.insert(name).second) return;
    stage.Run(0.5_s);
    stage.Shot(name);
  }

  tute::TuteController* m_table = nullptr;
  std::set<std::string> m_shots;
  int m_exchanges = 0, m_declared = 0;
};

TEST_F(AtTute, TwoPlayToTheEndOfAMatch) {
  SitDown("1_VS_1", "2");
  stage.Shot("waiting");
  PlayUntil([&] { return Now().Is == tute::State::Stage::Ended; });
  stage.Run(14_s);
  stage.Shot("end");
}

TEST_F(AtTute, PairsPlayARound) {
  SitDown("2_VS_2", "1");
  PlayUntil([&] { return Now().Is == tute::State::Stage::Ended; });
  EXPECT_EQ(m_table->Shown().Sides().size(), 2u);
}

TEST_F(AtTute, ThreePlayForThemselves) {
  SitDown("1_VS_1_VS_1", "2");
  PlayUntil([&] { return Now().Is == tute::State::Stage::Between; });
  EXPECT_TRUE(m_table->Shown().Sides().empty());
}

STORY(TuteTutorial, TellsTheRules) {
  stage::SignIn(stage);
  const auto opening = stage.Get<core::INavigationService>().LoadScene("TuteTutorialScene");
  stage.RunUntil([&] { return opening.IsDone(); });
  stage.Run(1_s);
  for (int page = 1; page < 5; ++page) {
    stage.Shot("page " + std::to_string(page));
    stage.Click("BTN_Next");
    stage.Run(0.6_s);
  }
  stage.Click("BTN_Rules");
  stage.Run(0.6_s);
  stage.Shot("rules");
}

}  // namespace
