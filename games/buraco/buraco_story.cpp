// A match of buraco on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "buraco/buraco_controller.h"
#include "core/navigation.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "stage/sign_in.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

class AtBuraco : public stage::Story {
 protected:
  void SitDown(const std::string& players, const std::string& mode) {
    stage::SignIn(stage);
    auto& portal = stage.Portal();
    portal.Get<localportal::Residents>().Wake();
    auto& all = portal.Get<localportal::Tables>();
    all.Seeds = rules::Chance(7);
    all.Whims = rules::Chance(7);
    const auto found = all.Search(
        "buraco", {{"game_metakey_players", players}, {"game_metakey_mode", mode}, {"game_metakey_points", "EXPRESS"}});
    ASSERT_FALSE(found.empty());
    const std::string id = found.back()->Id();  // the lowest bet
    auto& groups = stage.Get<tables::GroupService>();
    groups.Watch(id, {});
    tables::group::JoinRequest request;
    request.set_group_id(id);
    groups.Join(request, {});
    stage.RunUntil([&] { return groups.currentGroupId == id; });
    const auto opening = stage.Get<core::INavigationService>().LoadScene("BuracoScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    m_table = engine::Scenes::FindIn<buraco::BuracoController>(opening.Loaded());
    ASSERT_TRUE(m_table);
    stage.Run(1_s);
  }
  const buraco::State& Now() const { return m_table->Now(); }

  // Plays on as a patient player does: draws, lays what the rules find first, and throws the last card.
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int seconds = 0; seconds < 1500 && !isDone(); ++seconds) {
      if (Now().MayPlay()) stage.Run(0.5_s);  // until the screen shows it
      if (Now().MayDraw()) {
        stage.Click("BTN_Deck");
      } else if (Now().MayLay()) {
        const auto layings = rules::buraco::LayingsOf(Now().Hand, Now().Board());
        if (!layings.empty()) {
          for (const auto& card : layings.front().Takes) Raise(card);
          stage.Run(0.2_s);
          if (!m_hasLaid) stage.Shot("may lay");
          m_hasLaid = true;
          stage.Click("BTN_Lay");
        } else {
          Raise(Now().Hand.back());
          stage.Run(0.2_s);
          stage.Click("BTN_Discard");
        }
      }
      stage.Run(1_s);
    }
    EXPECT_TRUE(isDone());
  }
  // The same face may lie on the table too, so the card is touched where my hand has it.
  void Raise(const rules::Card& card) {
    auto& cards = *m_table->Cards();
    for (int item = 0; item < cards.rowCount(); ++item) {
      const auto& spot = cards.Spots()[size_t(item)];
      if (spot.Pile != 10 || spot.Face != uint32_t(card.Suit * 100 + card.Rank) || cards.Looks()[size_t(item)].IsLit)
        continue;
      return cards.touch(item);
    }
  }

  buraco::BuracoController* m_table = nullptr;
  bool m_hasLaid = false;
};

TEST_F(AtBuraco, AMatchIsPlayedToItsEnd) {
  SitDown("2_VS_2", "BURACO_MODE_OPENDIRTY");
  stage.Shot("waiting");
  PlayUntil([&] { return Now().MayDraw(); });
  stage.Run(1_s);
  stage.Shot("my turn");
  PlayUntil([&] { return Now().Melds[0].size() > 2 && Now().Melds[1].size() > 1 && Now().MayDraw(); });
  stage.Run(1_s);
  stage.Shot("melds");
  stage.Click("BTN_Boards");
  stage.Run(1_s);
  stage.Shot("their melds");
  stage.Click("BTN_Boards");
  stage.Run(0.5_s);
  PlayUntil([&] { return Now().LastRound.has_value(); });
  stage.Run(4_s);
  stage.Shot("scores");
  PlayUntil([&] { return Now().Is == buraco::State::Stage::Ended; });
  stage.Run(12_s);
  stage.Shot("end");
  stage.Click("BTN_Rematch");
  EXPECT_TRUE(stage.RunUntil([&] { return Now().Is == buraco::State::Stage::Playing; }));
}

}  // namespace
