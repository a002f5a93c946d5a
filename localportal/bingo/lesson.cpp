#include "localportal/bingo/players.h"
#include "localportal/liveops/tutorials.h"
#include "quillongames/api/game/bingo/bingo.pb.h"

namespace localportal {

namespace wire = quillongames::api::game::bingo;

// What the first match brings, which the app plays with a newcomer by a script. Somebody else wins the two lines.
static const std::vector<std::pair<wire::BingoPrize, int64_t>> lessonPrizes{
    {wire::BINGO_PRIZE_LINE, BingoPlayers::FirstLine},
    {wire::BINGO_PRIZE_2LINE, 1200},
    {wire::BINGO_PRIZE_BINGO, BingoPlayers::FirstBingo}};

static quillongames::api::game::tutorial::Tutorial BingoLesson() {
  quillongames::api::game::tutorial::Tutorial lesson;
  for (const auto& [prize, chips] : lessonPrizes) {
    wire::PrizeCalledEvent step;
    step.mutable_reward()->set_bingo_prize(prize);
    step.mutable_reward()->set_amount_per_winner(uint64_t(chips));
    lesson.add_steps()->PackFrom(step);
  }
  return lesson;
}

static const Serves bingoLesson([](Portal& portal) {
  auto& players = portal.Get<BingoPlayers>();
  portal.Get<Tutorials>().Teach(
      "bingo", {.Begin =
                    [&players](const Account& who) {
                      return players.HasLearnt(who.Id) ? quillongames::api::game::tutorial::Tutorial() : BingoLesson();
                    },
                .End = [&players](const Account& who) { players.Teach(who.Id); }});
});

}  // namespace localportal
