// What the portal decides at belote for whoever lets the time run out.
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/belote/belote.pb.h"

namespace localportal::belote {
namespace {

namespace wire = quillongames::api::game::belote;

TEST(BeloteResidents, TakeForOthersOnlyATrumpThatCanHardlyFail) {
  // The queen of hearts is turned up.
  const std::string match = R"(turn: "me" dealer { trump { rank: 12 suit: 3 } trump_election { round: 1 } }
    players { id: "rival" } players { id: "me" hand { rank: 11 suit: 3 } hand { rank: 14 suit: 1 } )";
  struct Case {
    const char* Hand;
    bool TakesForOthers;
  };
  for (const auto& [hand, takesForOthers] :
       std::vector<Case>{{"hand { rank: 10 suit: 3 } hand { rank: 7 suit: 2 } hand { rank: 8 suit: 4 }", false},
                         {"hand { rank: 10 suit: 3 } hand { rank: 9 suit: 3 } hand { rank: 14 suit: 4 }", true}}) {
    wire::MatchView seen;
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(match + hand + "}", &seen));
    Mind mind(1);
    const auto takes = [&] {
      return GameKind::Named("belote")->Make()->Choose(1, Packed(seen), mind).Is<wire::AcceptTrumpRequest>();
    };
    EXPECT_TRUE(takes()) << hand;
    mind.StandsIn = true;
    EXPECT_EQ(takes(), takesForOthers) << hand;
  }
}

}  // namespace
}  // namespace localportal::belote
