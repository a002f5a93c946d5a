// What the portal plays at tute for whoever lets the time run out.
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include "localportal/tables/tute.h"
#include "rules/cards_told.h"

namespace localportal::tute {
namespace {

TEST(TuteResidents, WhoLetsTheTimeRunOutPlaysTheCheapestCardAndNothingElse) {
  // Clubs are trumps; a horse and king of cups could be declared, and the seven changed for the king of trumps.
  const std::string match = R"(mode: MODE_1_VS_1
    dealer { trump { rank: 12 suit: 1 } trump_suit: 1 deck { cards {} cards {} } }
    round { next_trick_allowed_announcements { kind: ANNOUNCEMENT_KIND_TWENTY suit: 3 } }
    players { id: "me" )";
  struct Case {
    const char* Hand;
    rules::Card Played;
    std::vector<int> Sung = {};
  };
  for (const auto& [hand, played, sung] : std::vector<Case>{
           {"hand { rank: 11 suit: 3 } hand { rank: 12 suit: 3 } hand { rank: 7 suit: 1 } hand { rank: 5 suit: 2 }",
            {5, 2}},
           {"hand { rank: 11 suit: 3 } hand { rank: 12 suit: 3 } hand { rank: 7 suit: 1 }", {7, 1}},
           {"hand { rank: 6 suit: 2 } hand { rank: 2 suit: 3 } hand { rank: 2 suit: 1 }", {2, 3}},
           {"hand { rank: 11 suit: 3 } hand { rank: 12 suit: 3 } hand { rank: 1 suit: 2 }", {1, 2}},
           {"hand { rank: 11 suit: 3 } hand { rank: 12 suit: 3 } hand { rank: 1 suit: 2 }", {11, 3}, {3}},
           {"hand { rank: 11 suit: 1 } hand { rank: 12 suit: 1 } hand { rank: 1 suit: 2 }", {1, 2}, {3, 4}}}) {
    wire::Match seen;
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(match + hand + "}", &seen));
    Mind mind(1);
    mind.StandsIn = true;
    wire::PlayRequest request;
    ASSERT_TRUE(NextCall(seen, sung, 0, mind).UnpackTo(&request)) << hand;
    EXPECT_EQ(rules::CardFrom(request.card()), played);
  }
}

}  // namespace
}  // namespace localportal::tute
