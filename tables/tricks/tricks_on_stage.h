#pragma once
#include <map>
#include <set>

#include "core/navigation.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"
#include "tables/service/group_service.h"

namespace tables {

using namespace stage::literals;

// Stories of a trick game: at one of the portal's tables, with residents. A game's own fixture says how it is played.
template <class Controller>
class TricksOnStage : public stage::Story {
 protected:
  // `asked`: what the table's record must hold; of those that do, it is the one with the lowest bet.
  void SitDownAt(const std::string& game, const char* scene, const std::map<std::string, std::string>& asked,
                 const char* language, uint64_t seed) {
    stage::SignIn(stage);
    stage.Get<shell::MobileLocalization>().SetLanguage(language);
    localportal::Portal& portal = stage.Portal();
    portal.Get<localportal::Residents>().Wake();
    auto& all = portal.Get<localportal::Tables>();
    all.Seeds = rules::Chance(seed);
    all.Whims = rules::Chance(seed);
    const auto found = all.Search(game, asked);
    ASSERT_FALSE(found.empty());
    m_id = found.back()->Id();
    auto& groups = stage.Get<GroupService>();
    groups.Watch(m_id, {});
    group::JoinRequest request;
    request.set_group_id(m_id);
    groups.Join(request, {});
    stage.RunUntil([&] { return groups.currentGroupId == m_id; });
    const auto opening = stage.Get<core::INavigationService>().LoadScene(scene);
    stage.RunUntil([&] { return opening.IsDone(); });
    m_table = engine::Scenes::FindIn<Controller>(opening.Loaded());
    ASSERT_TRUE(m_table);
    stage.Run(1_s);
  }
  localportal::Table& Table() {
    localportal::Portal& portal = stage.Portal();
    return *portal.Get<localportal::Tables>().Find(m_id);
  }
  const auto& Now() const { return m_table->Now(); }
  bool Is(const char* property) const { return m_table->property(property).toBool(); }

  void ShotOnce(const std::string& name) {
    if (!m_shots.insert(name).second) return;
    stage.Run(0.5_s);
    stage.Shot(name);
  }

  // From the last card through the scores to the result, and on to another match at the same table.
  void PlayAnother() {
    const std::string match = Table().Played().Dealt().MatchId;
    stage.RunUntil([&] { return Is("isScoring"); }, 10_s);
    stage.Run(0.5_s);
    stage.Shot("last scores");
    stage.Click("BTN_Ready");
    stage.RunUntil([&] { return Is("isEnding"); }, 10_s);
    stage.Run(2_s);
    stage.Shot("end");
    stage.Click("BTN_Rematch");
    stage.Run(1_s);
    stage.Shot("vote");
    EXPECT_TRUE(stage.RunUntil([&] { return Now().IsPlaying() && Table().Played().Dealt().MatchId != match; }));
  }

  // The line breaks in my turn, then I let the time run out, and at last everybody else leaves.
  void OutliveBadDays() {
    const auto hand = Now().Hand;
    Table().CutLineOf(m_table->Me());
    stage.Run(1.5_s);
    stage.Shot("the line is lost");
    stage.RunUntil([&] { return m_table->IsInStep() && m_table->Shown().MayPlay(); });
    EXPECT_EQ(Now().Hand, hand);
    stage.Run(0.5_s);
    stage.Shot("the line is back");

    stage.RunUntil([&] { return m_table->Shown().Hand != hand; }, 25_s);
    stage.Run(0.5_s);
    stage.Shot("played by the portal");
    EXPECT_EQ(m_table->property("notice").toMap()["key"].toString(), "TRICKS_AUTOPLAY");

    for (const auto& [_, player] : std::map(Now().Players))
      if (player != m_table->Me()) Table().Leave(player);
    stage.Run(2_s);
    stage.Shot("all others have left");
    stage.RunUntil([&] { return Is("isEnding"); }, 15_s);
    EXPECT_TRUE(Is("hasWon"));
    stage.Run(2_s);
    stage.Shot("won as the last");
  }

  Controller* m_table = nullptr;

 private:
  std::string m_id;
  std::set<std::string> m_shots;
};

}  // namespace tables
