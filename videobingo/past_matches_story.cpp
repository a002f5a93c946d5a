// What testers ask the machine for in the console.
#include "diagnostics/tools/game_console.h"
#include "localportal/videobingo/videobingo.h"
#include "quillongames/api/videobingo/video_bingo.rpc.h"
#include "videobingo/machine_on_stage.h"

using namespace stage::literals;
using localportal::videobingo::Round;
using videobingo::AtVideoBingo;

TEST_F(AtVideoBingo, APastMatchIsSeenAgainAndCostsNothing) {
  Open("de");
  stage.Click("TGL_Turbo");
  Prepare([](const Round& round, bool hasBonus, bool) { return !hasBonus && round.Offers() == Round::Offer::Paid; });
  const std::string past = Told("match").toString().toStdString();
  stage.Click("BTN_Play");
  Await("offer");
  const auto console = [&](const std::string& line) {
    return stage.Get<diagnostics::GameConsole>().CheckCommand(line);
  };
  EXPECT_EQ(console("replay " + past), diagnostics::GameConsole::Outcome::Executed) << "it stays open and says why";
  stage.Run(1_s);
  EXPECT_EQ(Phase(), "offer") << "not while one is played";
  const auto balls = Told("balls");
  stage.Click("BTN_Finish");
  Await("ready");
  stage.Click("BTN_Swap");
  Await("ready");
  stage.Click("BTN_Turn1");
  stage.Run(0.5_s);
  const auto cards = Told("cards"), match = Told("match"), bar = Told("bar");
  const int64_t chips = Shown(), account = AtThePortal().Chips;

  console("replay " + past);
  Await("drawing");
  EXPECT_NE(Told("cards"), cards);
  stage.Shot("a past match");
  ASSERT_TRUE(stage.RunUntil([&] { return Told("balls") == balls; }, 60_s)) << "the same balls";
  stage.Run(1_s);
  stage.Shot("what it has brought");
  Await("ready");
  EXPECT_EQ(Told("cards"), cards) << "those that were dealt";
  EXPECT_EQ(Told("match"), match);
  EXPECT_EQ(Told("bar"), bar);
  EXPECT_EQ(Told("won"), 0);
  console("replay nonsense");
  Await("ready");
  EXPECT_EQ(Told("cards"), cards);
  EXPECT_EQ(Shown(), chips);
  EXPECT_EQ(AtThePortal().Chips, account);
  stage.Click("BTN_Play");
  Await("drawing");
  EXPECT_EQ(Shown(), chips - 3 * Told("bet").toLongLong()) << "of its own match";
}

// Another portal may pay only then.
TEST_F(AtVideoBingo, PastMatchesAreCollectedButNeverTheOneOnTheMachine) {
  namespace wire = quillongames::api::videobingo;
  Open("de");
  stage.Click("TGL_Turbo");
  Prepare(HasOffer);
  const std::string lost(26, 'A'), open = Told("match").toString().toStdString();
  std::vector<std::string> collected;
  stage.Portal().On<rpc::VideoBingo::Collect>(
      [&](const auto&, const wire::CollectRequest& asked) -> localportal::Answer<wire::CollectResponse> {
        collected.push_back(asked.match_id());
        wire::CollectResponse told;
        if (asked.match_id() == lost) {
          stage.Portal().Get<localportal::Accounts>().Pay(AtThePortal().Id, 700);
          told.set_won(700);
        }
        told.set_wallet_balance(uint64_t(AtThePortal().Chips));
        return told;
      });
  auto& console = stage.Get<diagnostics::GameConsole>();
  const int64_t before = Shown();
  console.CheckCommand("collect " + lost + " short " + lost + " " + open);
  stage.Run(2_s);
  EXPECT_EQ(collected, std::vector{lost});
  EXPECT_EQ(Shown(), before + 700);
  EXPECT_EQ(Shown(), AtThePortal().Chips);

  stage.Click("BTN_Play");
  Await("offer");
  console.CheckCommand("collect " + open + " " + lost);
  stage.Run(2_s);
  EXPECT_EQ(collected, (std::vector{lost, lost}));
  EXPECT_EQ(Phase(), "offer");
  stage.Click("BTN_Finish");
  Await("ready");
  stage.Run(1_s);
  EXPECT_EQ(Shown(), AtThePortal().Chips) << "what was collected meanwhile counts once";
}
