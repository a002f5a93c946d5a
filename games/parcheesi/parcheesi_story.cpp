// Matches of parcheesi on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "core/navigation.h"
#include "core/scene_utils.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "parcheesi/parcheesi_controller.h"
#include "portal/lobby/neighbours.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

using parcheesi::Offer, parcheesi::State;

class AtParcheesi : public stage::Story {
 protected:
  void SignIn(uint64_t seed, const std::string& language = "es") {
    stage::SignIn(stage);
    stage.Get<shell::MobileLocalization>().SetLanguage(language);
    stage.Portal().Get<localportal::Residents>().Wake();
    Tables().Seeds = rules::Chance(seed);
    Tables().Whims = rules::Chance(seed);
  }
  // At a table where residents wait for one more.
  void SitDown(const std::string& mode, uint64_t seed = 7, const std::string& language = "es") {
    SignIn(seed, language);
    const auto found = Tables().Search("parcheesi", {{"game_metakey_mode", mode}});
    ASSERT_FALSE(found.empty());
    const std::string id = found.back()->Id();  // the lowest bet
    auto& groups = stage.Get<tables::GroupService>();
    groups.Watch(id, {});
    tables::group::JoinRequest request;
    request.set_group_id(id);
    groups.Join(request, {});
    stage.RunUntil([&] { return groups.currentGroupId == id; });
    stage.Get<core::INavigationService>().LoadScene("ParcheesiScene");
    Arrive();
  }
  void Arrive() {
    stage.RunUntil([&] { return stage.IsOpen("ParcheesiScene"); });
    stage.Run(0.5_s);
    m_table = stage.Scenes().FindComponent<parcheesi::ParcheesiController>();
    ASSERT_TRUE(m_table);
  }
  localportal::Tables& Tables() { return stage.Portal().Get<localportal::Tables>(); }
  localportal::Table& Table() { return *Tables().Find(m_table->TableId()); }
  const State& Now() const { return m_table->Now(); }
  QVariantList Targets() const { return m_table->property("targets").toList(); }

  std::string ItemOf(int pawn) const {
    const auto& spots = m_table->Pawns()->Spots();
    return "PAWN_" + std::to_string(std::ranges::find(spots, uint32_t(pawn), &tables::Spot::Face) - spots.begin());
  }
  // My turn, and all has come to rest.
  bool MayMove() const {
    return Now().MayMove() && m_table->Shown().MayMove() && !m_table->property("notice").toMap().isEmpty();
  }
  void ShotOnce(const std::string& name) {
    if (m_shots.insert(name).second) stage.Shot(name);
  }
  // Touches a pawn if there is a choice, and then the first cell that is lit.
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int moves = 0; moves < 4000 && !isDone(); ++moves) {
      stage.Run(0.25_s);
      if (!Now().MayMove()) continue;
      stage.Run(0.2_s);
      if (isDone() || !Now().MayMove()) continue;
      const Offer offer = Now().Offers.front();
      if (Targets().isEmpty() && MayMove()) {
        ShotOnce("choose a pawn");
        stage.Click(ItemOf(offer.Pawn()));
        stage.Run(0.1_s);
      }
      if (Targets().isEmpty() || !Now().MayMove()) continue;
      ShotOnce(offer.IsReward() ? "reward" : offer.IsOpening() ? "barrier" : offer.IsExit() ? "exit" : "targets");
      stage.Click("CELL_" + std::to_string(Targets().front().toMap()["cell"].toInt()));
      stage.Run(0.3_s);
    }
    EXPECT_TRUE(isDone());
  }

  parcheesi::ParcheesiController* m_table = nullptr;
  std::set<std::string> m_shots;
};

TEST_F(AtParcheesi, ANewcomerPlaysAMatchAndAnotherOne) {
  SignIn(7);
  auto& opened = stage.Get<portal::GameHandover>().OpenedGameData;
  opened.set_game_type(quillongames::api::liveops::GAME_TYPE_PARCHEESI);
  opened.set_internal_id("parcheesi");
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::LobbiesScene);
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene); });
  stage.Run(1_s);
  stage.Shot("lobby");
  stage.Click("BTN_Play");
  Arrive();
  stage.RunUntil([&] { return Now().IsPlaying(); }, 10_s);
  PlayUntil([&] { return Now().Is == State::Stage::Ended; });
  const std::string match = Table().Played().Dealt().MatchId;
  stage.Run(1_s);
  stage.Shot("the last pawn is home");
  stage.Run(3_s);
  stage.Shot("end");
  stage.Click("BTN_Rematch");
  stage.RunUntil([&] { return Now().IsPlaying() && Table().Played().Dealt().MatchId != match; });
  PlayUntil([&] { return Now().Last.Moves > 3; });
}

TEST_F(AtParcheesi, FourRunAgainstEachOther) {
  SitDown("FreeForAll", 7, "de");
  stage.Shot("waiting");
  bool wasCaptured = false;
  PlayUntil([&] {
    if (!m_table->property("banner").toMap().isEmpty() && !std::exchange(wasCaptured, true)) {
      stage.Run(0.4_s);
      stage.Shot("captured");
    }
    return wasCaptured && Now().Last.Turns > 40;
  });
}

// Three ways to play, and what the board says to those who do not.
TEST_F(AtParcheesi, PawnsAreDraggedAndDicePressed) {
  SitDown("OneVsOne", 11, "en");
  const auto hasChoice = [&] {
    return MayMove() && Targets().isEmpty() && !Now().Offers.front().IsExit() && !Now().Offers.front().IsReward();
  };
  PlayUntil(hasChoice);
  stage.Run(5.5_s);
  stage.Shot("whoever hesitates is helped");
  // Dragged beside the board it returns; over a lit cell it stays.
  Offer offer = Now().Offers.front();
  stage.Drag(ItemOf(offer.Pawn()), {200, 300});
  stage.Run(0.5_s);
  EXPECT_EQ(Now().Board.At[size_t(offer.Pawn())], offer.From());
  stage.Click(ItemOf(offer.Pawn()));
  stage.Run(0.2_s);
  const auto* cell = stage.Find("CELL_" + std::to_string(offer.To()));
  ASSERT_TRUE(cell);
  stage.Drag(ItemOf(offer.Pawn()), cell->mapToScene({cell->width() / 2, cell->height() / 2}));
  stage.RunUntil([&] { return Now().Board.At[size_t(offer.Pawn())] == offer.To(); }, 2_s);

  PlayUntil(hasChoice);
  offer = Now().Offers.front();
  stage.Click(ItemOf(offer.Pawn()));
  stage.Run(0.2_s);
  if (Now().OfferWith(offer.Pawn(), {"0", "1"})) {
    stage.Click("DIE_1");
    stage.Run(0.2_s);
    stage.Click("DIE_0");
  } else {
    stage.Click("DIE_" + offer.With().front());
  }
  stage.RunUntil([&] { return Now().Board.At[size_t(offer.Pawn())] != offer.From(); }, 2_s);
}

TEST_F(AtParcheesi, ALostLineAndAnEmptyTableAreOutlived) {
  SitDown("OneVsOne", 7, "de");
  PlayUntil([&] { return MayMove() && Now().Last.Turns > 4; });
  const auto board = Now().Board;
  Table().CutLineOf(m_table->Me());
  stage.Run(1.5_s);
  stage.Shot("the line is lost");
  stage.RunUntil([&] { return m_table->IsInStep() && MayMove(); });
  EXPECT_EQ(Now().Board, board);
  PlayUntil([&] { return Now().Board != board; });

  stage.Run(21_s);  // nobody touches anything: the portal plays
  stage.Shot("played by the portal");
  for (const auto& player :
       {Now().PlayerOf(rules::parcheesi::Color::Yellow), Now().PlayerOf(rules::parcheesi::Color::Red)})
    if (player != m_table->Me()) Table().Leave(player);
  stage.Run(2_s);
  stage.Shot("all others have left");
  stage.RunUntil([&] { return m_table->property("isEnding").toBool(); }, 15_s);
  EXPECT_TRUE(m_table->property("hasWon").toBool());
  stage.Run(1_s);
  stage.Shot("won as the last");
}

TEST_F(AtParcheesi, PartnersRunTogether) {
  SitDown("TwoVsTwo", 7, "de");
  PlayUntil([&] { return Now().Last.Turns > 12; });
  stage.Shot("partners");
}

}  // namespace
