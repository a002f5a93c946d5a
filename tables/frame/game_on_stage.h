#pragma once
#include <map>
#include <set>
#include <stdexcept>

#include "core/navigation.h"
#include "core/scene_utils.h"
#include "localportal/accounts/accounts.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "localportal/tracking/tracking.h"
#include "portal/lobby/neighbours.h"
#include "profile/user_session_data.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"
#include "tables/service/group_service.h"

namespace tables {

using namespace stage::literals;

// Opens a game's lobby, as its tile at home does.
inline void OpenLobby(stage::Stage& stage, portal::liveops_api::GameType type, const std::string& id) {
  auto& opened = stage.Get<portal::GameHandover>().OpenedGameData;
  opened.set_game_type(type);
  opened.set_internal_id(id);
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::LobbiesScene);
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene); });
  stage.Run(1_s);
}

// Turns the pages of a game's tutorial, in the language with the longest words.
inline void ReadTutorial(stage::Stage& stage, const std::string& scene) {
  stage::SignIn(stage);
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  const auto opening = stage.Get<core::INavigationService>().LoadScene(scene);
  stage.RunUntil([&] { return opening.IsDone(); });
  stage.Run(1_s);
  for (int page = 2; stage.Find("BTN_Next"); ++page) {
    stage.Click("BTN_Next");
    stage.Run(0.6_s);
    stage.Shot("page " + std::to_string(page));
  }
  stage.Click("BTN_Rules");
  stage.Run(0.6_s);
  stage.Shot("rules");
}

// What the statistics have heard of matches: "open", "close", "close BTN_Home".
inline std::vector<std::string> MatchesTold(stage::Stage& stage) {
  stage.Run(1_s);
  std::vector<std::string> told;
  for (const auto& action : localportal::TrackedActions(stage.Portal()))
    if (const auto at = action.action_name().find(".match."); at != std::string::npos)
      told.push_back(action.action_name().substr(at + 7) + (action.trigger().empty() ? "" : " " + action.trigger()));
  return told;
}

// Stories of a game: at one of the portal's tables, with residents. A game's own fixture says how it is played.
template <class Controller>
class GameOnStage : public stage::Story {
 protected:
  // The residents are awake, and the same seed brings the same match.
  void SignIn(const std::string& language = "es", uint64_t seed = 7, int64_t chips = 0) {
    const auto me = std::stoll(stage::SignIn(stage).UserId);
    stage.Get<shell::MobileLocalization>().SetLanguage(language);
    localportal::Portal& portal = stage.Portal();
    const char* varied = std::getenv("VELTRA_VARIED");
    portal.Switches().Vary(varied ? std::strtoull(varied, nullptr, 10) : seed);
    if (chips) stage.Get<profile::UserSessionData>().Chips = *portal.Get<localportal::Accounts>().Pay(me, chips);
    portal.Get<localportal::Residents>().Wake();
    Tables().Seeds = rules::Chance(seed);
    Tables().Whims = rules::Chance(seed);
  }
  // `asked`: what the table's record must hold; of those that do, it is the one with the lowest bet.
  void SitDownAt(const std::string& game, const char* scene, const std::map<std::string, std::string>& asked) {
    const auto found = Tables().Search(game, asked);
    ASSERT_FALSE(found.empty());
    Enter(found.back()->Id(), scene);
  }
  void Enter(const std::string& table, const char* scene, bool isWatching = false) {
    auto& groups = stage.Get<GroupService>();
    groups.Watch(table, {});
    group::JoinRequest request;
    request.set_group_id(table);
    if (isWatching)
      groups.LocateCurrent(table, {});
    else
      groups.Join(request, {});
    stage.RunUntil([&] { return groups.currentGroupId == table; });
    stage.Get<core::INavigationService>().LoadScene(scene);
    Arrive(scene);
  }
  // However the player came.
  void Arrive(const char* scene) {
    stage.RunUntil([&] { return stage.IsOpen(scene); }, 10_s);
    m_table = stage.Scenes().template FindComponent<Controller>();
    ASSERT_TRUE(m_table);
    stage.Run(1_s);
  }
  localportal::Tables& Tables() { return stage.Portal().template Get<localportal::Tables>(); }
  localportal::Table& Table() {
    if (auto* table = Tables().Find(m_table->TableId())) return *table;
    throw std::runtime_error("The table has closed");
  }
  const auto& Now() const { return m_table->Now(); }
  bool Is(const char* property) const { return m_table->property(property).toBool(); }

  bool IsSaid(const char* notice) const { return m_table->property("notice").toMap()["key"].toString() == notice; }

  // What was said for my turn goes with it, also if the time runs out.
  void LetTurnPass(const char* notice) {
    EXPECT_TRUE(stage.RunUntil([&] { return !m_table->Shown().MayPlay(); }));
    stage.Run(0.1_s);
    stage.RunUntil([&] { return m_table->Shown().MayPlay() || IsSaid(notice); }, 10_s);
    EXPECT_TRUE(m_table->Shown().MayPlay() || !IsSaid(notice));
  }

  void ShotOnce(const std::string& name) {
    if (!m_shots.insert(name).second) return;
    stage.Run(0.5_s);
    stage.Shot(name);
  }

  // From the last card through the scores to the result, and on to another match at the same table.
  void PlayAnother() {
    const std::string match = Table().Played().Dealt().MatchId;
    const auto* scene = engine::Scene::Of(m_table);
    const double level = scene->z();
    stage.RunUntil([&] { return Is("isScoring"); }, 10_s);
    stage.Run(0.5_s);
    EXPECT_GT(scene->z(), level) << "the portal's bar lies over the scores";
    stage.Shot("last scores");
    stage.Click("BTN_Ready");
    stage.RunUntil([&] { return Is("isEnding"); }, 10_s);
    stage.Run(2_s);
    stage.Shot("end");
    stage.Click("BTN_Rematch");
    stage.Run(1_s);
    stage.Shot("vote");
    EXPECT_TRUE(stage.RunUntil([&] { return Now().IsPlaying() && Table().Played().Dealt().MatchId != match; }));
    EXPECT_EQ(scene->z(), level);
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
    EXPECT_TRUE(IsSaid("TABLE_AUTOPLAY"));

    for (const auto& [_, player] : std::map(Now().Players))
      if (player != m_table->Me()) Table().Leave(player);
    stage.Run(2_s);
    stage.Shot("all others have left");
    stage.RunUntil([&] { return Is("isEnding"); }, 15_s);
    EXPECT_TRUE(Is("hasWon"));
    EXPECT_FALSE(stage.IsOpen("QuestionScene")) << "a win is told as something else";
    stage.Run(2_s);
    stage.Shot("won as the last");
  }

  Controller* m_table = nullptr;

 private:
  std::set<std::string> m_shots;
};

}  // namespace tables
