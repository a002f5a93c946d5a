// A match of parcheesi on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "core/navigation.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "parcheesi/parcheesi_controller.h"
#include "stage/sign_in.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

class AtParcheesi : public stage::Story {
 protected:
  void SitDown(const std::string& mode, uint64_t seed = 7) {
    stage::SignIn(stage);
    auto& portal = stage.Portal();
    portal.Get<localportal::Residents>().Wake();
    auto& all = portal.Get<localportal::Tables>();
    all.Seeds = rules::Chance(seed);
    all.Whims = rules::Chance(seed);
    const auto found = all.Search("parcheesi", {{"game_metakey_mode", mode}});
    ASSERT_FALSE(found.empty());
    const std::string id = found.back()->Id();  // the lowest bet
    auto& groups = stage.Get<tables::GroupService>();
    groups.Watch(id, {});
    tables::group::JoinRequest request;
    request.set_group_id(id);
    groups.Join(request, {});
    stage.RunUntil([&] { return groups.currentGroupId == id; });
    const auto opening = stage.Get<core::INavigationService>().LoadScene("ParcheesiScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    m_table = engine::Scenes::FindIn<parcheesi::ParcheesiController>(opening.Loaded());
    ASSERT_TRUE(m_table);
    stage.Run(0.5_s);
  }
  const parcheesi::State& Now() const { return m_table->Now(); }
  void ShotOnce(const std::string& name) {
    if (m_shots.insert(name).second) stage.Shot(name);
  }
  // Touches a pawn if there is a choice, and then the cell that is offered first.
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int moves = 0; moves < 4000 && !isDone(); ++moves) {
      stage.Run(0.25_s);
      if (!Now().MayMove()) continue;
      stage.Run(0.2_s);
      const auto offer = Now().Offers.front();
      if (m_table->property("targets").toList().isEmpty()) {
        if (m_table->property("pointers").toList().isEmpty()) ShotOnce("choose");
        const auto& pawns = m_table->Pawns()->Spots();
        const auto pawn = std::ranges::find(pawns, uint32_t(offer.Pawn()), &tables::Spot::Face);
        stage.Click("PAWN_" + std::to_string(pawn - pawns.begin()));
        stage.Run(0.1_s);
      }
      const auto targets = m_table->property("targets").toList();
      if (targets.isEmpty()) continue;
      if (targets.size() > 2) ShotOnce("targets");
      if (offer.IsReward()) ShotOnce("reward");
      if (offer.IsOpening()) ShotOnce("barrier");
      stage.Click("CELL_" + std::to_string(targets.front().toMap()["cell"].toInt()));
      stage.Run(0.3_s);
    }
    EXPECT_TRUE(isDone());
  }

  parcheesi::ParcheesiController* m_table = nullptr;
  std::set<std::string> m_shots;
};

TEST_F(AtParcheesi, AMatchForTwoIsPlayedToItsEnd) {
  SitDown("OneVsOne");
  PlayUntil([&] { return Now().Is == parcheesi::State::Stage::Ended; });
  stage.Run(1_s);
  stage.Shot("won");
  stage.Run(6_s);
  stage.Shot("end");
}

TEST_F(AtParcheesi, FourRunAgainstEachOther) {
  SitDown("FreeForAll");
  stage.Shot("waiting");
  bool wasCaptured = false;
  PlayUntil([&] {
    if (!m_table->property("banner").toMap().isEmpty() && !std::exchange(wasCaptured, true)) {
      stage.Run(0.4_s);
      stage.Shot("captured");
    }
    return wasCaptured && Now().Last.Turns > 60;
  });
  stage.Shot("race");
}

}  // namespace
