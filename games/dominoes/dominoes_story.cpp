// A match of dominoes on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "core/navigation.h"
#include "dominoes/dominoes_controller.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "stage/sign_in.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

class AtDominoes : public stage::Story {
 protected:
  void SitDown(const std::string& mode) {
    stage::SignIn(stage);
    auto& portal = stage.Portal();
    portal.Get<localportal::Residents>().Wake();
    auto& all = portal.Get<localportal::Tables>();
    all.Seeds = rules::Chance(7);
    all.Whims = rules::Chance(7);
    const auto found = all.Search("dominoes", {{"game_metakey_mode", mode}, {"game_metakey_points", "50"}});
    ASSERT_FALSE(found.empty());
    const std::string id = found.back()->Id();  // the lowest bet
    auto& groups = stage.Get<tables::GroupService>();
    groups.Watch(id, {});
    tables::group::JoinRequest request;
    request.set_group_id(id);
    groups.Join(request, {});
    stage.RunUntil([&] { return groups.currentGroupId == id; });
    const auto opening = stage.Get<core::INavigationService>().LoadScene("DominoesScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    m_table = engine::Scenes::FindIn<dominoes::DominoesController>(opening.Loaded());
    ASSERT_TRUE(m_table);
    stage.Run(1_s);
  }
  const dominoes::State& Now() const { return m_table->Now(); }
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int seconds = 0; seconds < 900 && !isDone(); ++seconds) {
      if (Now().MayPlay()) stage.Run(0.6_s);  // until the screen shows it
      const auto fitting = Now().Fitting();
      if (!fitting.empty()) {
        const auto& tile = fitting.front().Lies;
        const auto mine = std::ranges::find_if(Now().Hand, [&](const auto& one) { return one.Is(tile); });
        stage.Click("PIECE_" + std::to_string(mine->First) + "-" + std::to_string(mine->Second));
        stage.Run(0.2_s);
        if (Now().MayPlay() && std::ranges::count_if(fitting, [&](const auto& one) { return one.Lies.Is(tile); }) > 1) {
          if (!m_hasChosen) stage.Shot("both ends");
          m_hasChosen = true;
          stage.Click("FIT_0");
        }
      } else if (Now().MayTake()) {
        stage.Run(0.5_s);
        if (!m_hasTaken) stage.Shot("stock");
        m_hasTaken = true;
        stage.Click("TILE_" + std::to_string(*Now().Stock.begin()));
      }
      stage.Run(1_s);
    }
    EXPECT_TRUE(isDone());
  }

  dominoes::DominoesController* m_table = nullptr;
  bool m_hasChosen = false, m_hasTaken = false;
};

TEST_F(AtDominoes, AMatchForTwoIsPlayedToItsEnd) {
  SitDown("1_VS_1");
  PlayUntil([&] { return Now().Chain.size() > 5 && Now().MayPlay(); });
  stage.Run(0.5_s);
  stage.Shot("my turn");
  PlayUntil([&] { return Now().LastRound.has_value(); });
  stage.Run(1_s);
  stage.Shot("round over");
  stage.Run(4_s);
  stage.Shot("scores");
  PlayUntil([&] { return Now().Is == dominoes::State::Stage::Ended; });
  stage.Run(12_s);
  stage.Shot("end");
}

TEST_F(AtDominoes, PartnersSitOppositeOneAnother) {
  SitDown("2_VS_2");
  PlayUntil([&] { return Now().Chain.size() > 14; });
  stage.Run(1_s);
  stage.Shot("partners");
}

}  // namespace
