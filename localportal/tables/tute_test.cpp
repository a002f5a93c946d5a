// What the portal plays at tute for whoever lets the time run out.
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/tute/tute.pb.h"
#include "rules/cards_told.h"

namespace localportal::tute {
namespace {

namespace wire = quillongames::api::game::tute;

TEST(TuteResidents, WhoLetsTheTimeRunOutPlaysTheCheapestCardAndNothingElse) {
  // Clubs are trumps; a horse and king of cups could be declared, and the seven changed for the king of trumps.
  const std::string match = R"(mode: MODE_1_VS_1
    dealer { trump { rank: 12 suit: 1 } trump_suit: 1 deck { cards {} cards {} } }
    round { next_trick_allowed_announcements { kind: ANNOUNCEMENT_KIND_TWENTY suit: 3 } }
    players { id: "me" )";
  struct Case {
    const char* Hand;
    rules::Card Played;
    int Declared = 0;
  };
  for (const auto& [hand, played, declared] : std::vector<Case>{
           {"hand { rank: 11 suit: 3 } hand { rank: 12 suit: 3 } hand { rank: 7 suit: 1 } hand { rank: 5 suit: 2 }",
            {5, 2}},
           {"hand { rank: 11 suit: 3 } hand { rank: 12 suit: 3 } hand { rank: 7 suit: 1 }", {7, 1}},
           {"hand { rank: 6 suit: 2 } hand { rank: 2 suit: 3 } hand { rank: 2 suit: 1 }", {2, 3}},
           {"hand { rank: 11 suit: 3 } hand { rank: 12 suit: 3 } hand { rank: 1 suit: 2 }", {1, 2}},
           {"hand { rank: 11 suit: 3 } hand { rank: 12 suit: 3 } hand { rank: 1 suit: 2 }", {11, 3}, 20}}) {
    wire::Match seen;
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(match + hand + "}", &seen));
    (*seen.mutable_round()->mutable_summary()->mutable_declaration_points())["me"] = uint32_t(declared);
    Mind mind(1);
    mind.StandsIn = true;
    wire::PlayRequest request;
    ASSERT_TRUE(GameKind::Named("tute")->Make()->Choose(0, Packed(seen), mind).UnpackTo(&request)) << hand;
    EXPECT_EQ(rules::CardFrom(request.card()), played);
  }
}

}  // namespace
}  // namespace localportal::tute
