#include "portal/tutorial/ftue_tutorials.h"

#include <algorithm>
#include <stdexcept>

#include "core/scene_utils.h"
#include "shell/texts/text_table.h"

namespace portal {
namespace {

using core::SceneUtils;
using shell::operator""_text;
using telemetry::TrackingEvents;

const std::vector<FTUETutorial>& All() {
  static const std::vector<FTUETutorial> all = {
      {.Scene = SceneUtils::FTUESelectFirstGameScene,
       .Type = "SELECT_FIRST_GAME",
       .Elements = {{.Message = "FTUE_SELECT_FIRST_GAME"_text, .Focus = "MainShortcuts", .Finger = {0.8, 0.8}}}},
      {.Scene = SceneUtils::FTUEHourlyBonusScene,
       .Type = "HOURLY_BONUS",
       .Elements = {{.Message = "FTUE_HOURLY_BONUS_SHOP"_text,
                     .Focus = "BTN_BUY",
                     .IsDimmed = false,
                     .Until = {"BUY", SceneUtils::PaymentsScene},
                     .Action = "tutorial_hourly_bonus_step1_start"},
                    {.Message = "FTUE_HOURLY_BONUS_COLLECT"_text,
                     .Focus = "BTN_CollectHourlyBonus",
                     .IsDimmed = false,
                     .Until = {FTUEElement::AnyTouch},
                     .Action = "tutorial_hourly_bonus_step2_start"}}},
      {.Scene = SceneUtils::FTUEAvatarScene,
       .Type = "AVATAR",
       .Elements = {{.Message = "FTUE_AVATAR"_text,
                     .Focus = "BTN_BAR_MARKETPLACE",
                     .Until = {SceneUtils::ChooseGenderScene, SceneUtils::BazaarScene}}}},  // newcomers see the first
      {.Scene = SceneUtils::FTUELeaderboardsScene,
       .Type = "LEADERBOARDS",
       .Elements = {{.Message = "FTUE_LEADERBOARDS"_text,
                     .Focus = "BTN_RankingScene",
                     .Until = {"RankingScene"},
                     .AnalyticsEvent = TrackingEvents::feature_leaderboards_tutorial_step1_show_button}},
       .SkipEvent = TrackingEvents::feature_leaderboards_tutorial_skiptutorial},
      {.Scene = SceneUtils::FTUEFriendsScene,
       .Type = "FRIENDS",
       .Elements = {{.Message = "FTUE_FRIENDS_BUTTON"_text,
                     .Focus = "BTN_FRIENDS",
                     .IsDimmed = false,
                     .Until = {FTUEElement::FriendsActivity},
                     .AnalyticsEvent = TrackingEvents::feature_friends_tutorial_step1_show_button},
                    {.Message = "FTUE_FRIENDS_ADD"_text,
                     .Duration = 5,
                     .AnalyticsEvent = TrackingEvents::feature_friends_tutorial_step2_add_friends},
                    {.Message = "FTUE_FRIENDS_RECENT"_text,
                     .Focus = "BTN_AddFriendPage",
                     .IsDimmed = false,
                     .Until = {FTUEElement::RecentlyPlayedWith},
                     .AnalyticsEvent = TrackingEvents::feature_friends_tutorial_step3_show_recently_played},
                    {.Message = "FTUE_FRIENDS_SEARCH"_text,
                     .Duration = 5,
                     .AnalyticsEvent = TrackingEvents::feature_friends_tutorial_step4_search_by_name}},
       .SkipEvent = TrackingEvents::feature_friends_tutorial_skiptutorial},
  };
  return all;
}

}  // namespace

const FTUETutorial& TutorialOf(const std::string& scene) {
  const auto found = std::find_if(All().begin(), All().end(), [&](const auto& one) { return one.Scene == scene; });
  if (found == All().end()) throw std::out_of_range(scene + " is no tutorial");
  return *found;
}

}  // namespace portal
