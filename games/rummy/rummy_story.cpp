// A match of rummy on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "core/navigation.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "rummy/rummy_controller.h"
#include "stage/sign_in.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

class AtRummy : public stage::Story {
 protected:
  // At a table where residents wait for one more.
  void SitDown(const std::string& players, const std::string& points) {
    const auto me = stage::SignIn(stage).UserId;
    auto& portal = stage.Portal();
    portal.Get<localportal::Residents>().Wake();
    auto& tables = portal.Get<localportal::Tables>();
    tables.Seeds = rules::Chance(7);
    tables.Whims = rules::Chance(7);
    const auto found = tables.Search("rummy", {{"game_metakey_players", players}, {"game_metakey_points", points}});
    ASSERT_FALSE(found.empty());
    m_table = found.back()->Id();  // the lowest bet
    auto& groups = stage.Get<tables::GroupService>();
    groups.Watch(m_table, {});
    tables::group::JoinRequest request;
    request.set_group_id(m_table);
    groups.Join(request, {});
    stage.RunUntil([&] { return groups.currentGroupId == m_table; });
    const auto opening = stage.Get<core::INavigationService>().LoadScene("RummyScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    m_controller = engine::Scenes::FindIn<rummy::RummyController>(opening.Loaded());
    ASSERT_TRUE(m_controller);
    stage.Run(1_s);
  }
  rummy::RummyController& Table() { return *m_controller; }
  // Plays on as a patient player does, until the condition holds.
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int seconds = 0; seconds < 600 && !isDone(); ++seconds) {
      const auto& state = Table().Now();
      if (state.MayDraw()) {
        stage.Click("BTN_Deck");
      } else if (state.IsMyTurn() && state.HasDrawn()) {
        const auto melds = rules::rummy::BestSplit(state.Hand);
        if (!melds.empty()) {
          Touch(melds.front().front());
          stage.Run(0.2_s);
          stage.Click("BTN_Lay");
        } else {
          Touch(state.Hand.front());
          stage.Run(0.2_s);
          stage.Click("BTN_Discard");
        }
      }
      stage.Run(1_s);
    }
    EXPECT_TRUE(isDone());
  }
  void Touch(const rules::Card& card) {
    static const std::string ranks[] = {"J", "Q", "K", "A"}, suits[] = {"", "club", "diamond", "spade", "heart"};
    const std::string rank = card.Rank > 10 ? ranks[card.Rank - 11] : std::to_string(card.Rank);
    stage.Click("PIECE_" + rank + "-" + suits[card.Suit]);
  }

  std::string m_table;
  rummy::RummyController* m_controller = nullptr;
};

TEST_F(AtRummy, AWholeMatchIsPlayedWithTheMouse) {
  SitDown("1_VS_1_VS_1_VS_1", "EXPRESS");
  stage.Shot("waiting");
  stage.RunUntil([&] { return Table().Now().IsMyTurn(); });
  stage.Run(2_s);
  stage.Shot("my turn");
  PlayUntil([&] { return Table().Now().Board.size() > 1 && Table().Now().IsMyTurn(); });
  stage.Run(1_s);
  stage.Shot("melds");
  PlayUntil([&] { return Table().Now().LastRound.has_value(); });
  stage.Run(1_s);
  stage.Shot("round over");
  stage.Run(4_s);
  stage.Shot("scores");
  stage.Run(10_s);
  stage.Shot("end");
  // The same table, the next match.
  stage.Click("BTN_Rematch");
  EXPECT_TRUE(stage.RunUntil([&] { return Table().Now().Is == rummy::State::Stage::Playing; }));
}

}  // namespace
