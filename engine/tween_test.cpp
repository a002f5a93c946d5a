#include "engine/tween.h"

#include <gmock/gmock.h>

#include "engine/sequence.h"
#include "stage/stage.h"

using engine::Ease;
using engine::Motion;
using engine::Sequence;
using engine::Tween;
using testing::ElementsAre;
using namespace stage::literals;

namespace {

struct Mover : engine::Owner {
  std::vector<std::string> Diary;
  double At = 0;

  std::function<void()> Note(std::string what) {
    return [this, what] { Diary.push_back(what); };
  }
  std::function<void(double)> Go() {
    return [this](double part) { At = part; };
  }
  engine::Routine MoveAndTell() {
    co_await Tween(1, Go(), Ease::OutCubic);
    Note("there")();
    co_await Sequence().Append(Tween(1, 0.0, 100.0, Go())).Wait(1);
    Note("waited")();
  }
};

struct TweenTest : stage::Story {
  Mover You;
};

}  // namespace

TEST_F(TweenTest, ValuesArriveExactly) {
  int64_t chips = 0;
  double angle = 0;
  QColor colour;
  QPointF place;
  constexpr int64_t Many = (int64_t(1) << 62) + 1;  // no double holds it
  Tween(0.5, int64_t(5), Many, [&](int64_t value) { chips = value; }).Start(&You);
  Tween(
      0.5, 0.0, 1080.0, [&](double value) { angle = value; }, Ease::Linear)
      .Start(&You);
  Tween(
      0.5, QColor(Qt::black), Qt::white, [&](const QColor& value) { colour = value; }, Ease::OutBack)
      .Start(&You);
  Tween(
      0.5, QPointF(0, 10), QPointF(20, 0), [&](QPointF value) { place = value; }, Ease::Linear)
      .Start(&You);
  stage.Run(0.25_s);
  EXPECT_NEAR(angle, 540, 20);
  EXPECT_NEAR(place.x(), 10, 1);
  stage.Run(0.3_s);
  EXPECT_EQ(chips, Many);
  EXPECT_EQ(angle, 1080);
  EXPECT_EQ(colour, QColor(Qt::white));
  EXPECT_EQ(place, QPointF(20, 0));
}

TEST_F(TweenTest, EveryCurveStartsAndEndsWhereItShould) {
  for (int curve = int(Ease::Linear); curve <= int(Ease::InOutBounce); ++curve) {
    EXPECT_EQ(engine::Eased(Ease(curve), 0), 0) << curve;
    EXPECT_EQ(engine::Eased(Ease(curve), 1), 1) << curve;
  }
  EXPECT_GT(engine::Eased(Ease::OutBack, 0.7), 1);
  EXPECT_NEAR(engine::Eased(Ease::OutCubic, 0.5), 0.875, 1e-9);
}

TEST_F(TweenTest, StopCallsNobodyAndFinishCallsAll) {
  const auto start = [this](const std::string& name) {
    return Sequence()
        .Append(Tween(1, You.Go()).OnComplete(You.Note(name + " moved")))
        .Call(You.Note(name + " called"))
        .OnComplete(You.Note(name + " done"))
        .Start(&You);
  };
  const Motion stopped = start("stopped");
  stage.Run(0.5_s);
  stopped.Stop();
  EXPECT_FALSE(stopped.IsRunning());
  const Motion finished = start("finished");
  stage.Run(0.1_s);
  finished.Finish();
  EXPECT_EQ(You.At, 1);
  finished.Finish();
  stage.Run(3_s);
  EXPECT_THAT(You.Diary, ElementsAre("finished moved", "finished called", "finished done"));
}

TEST_F(TweenTest, ASequenceKeepsItsOrder) {
  double other = 0;
  const Motion motion = Sequence()
                            .Append(Tween(0.2, You.Go()).OnComplete(You.Note("first")))
                            .Join(Tween(0.1, [&](double part) { other = part; }).OnComplete(You.Note("joined")))
                            .Wait(0.5)
                            .Call(You.Note("called"))
                            .Insert(0.05, Tween(0, {}).OnComplete(You.Note("inserted")))
                            .OnComplete(You.Note("end"))
                            .Start(&You);
  stage.Run(0.3_s);
  EXPECT_THAT(You.Diary, ElementsAre("inserted", "joined", "first"));
  EXPECT_TRUE(motion.IsRunning());
  stage.Run(0.5_s);
  EXPECT_THAT(You.Diary, ElementsAre("inserted", "joined", "first", "called", "end"));
  EXPECT_FALSE(motion.IsRunning());
}

TEST_F(TweenTest, RepeatsForAsLongAsItIsWanted) {
  int laps = 0;
  Sequence().Append(Tween(0.1, You.Go()).OnComplete([&] { ++laps; })).Repeat(3).OnComplete(You.Note("end")).Start(&You);
  const Motion endless = Sequence().Call(You.Note("again")).Wait(1).Repeat().Start(&You);
  stage.Run(2.5_s);
  EXPECT_EQ(laps, 3);
  EXPECT_THAT(You.Diary, ElementsAre("again", "end", "again", "again"));
  endless.Stop();
}

TEST_F(TweenTest, ARoutineWaitsForItAndTakesItAlong) {
  const auto routine = You.MoveAndTell();
  stage.Run(1.1_s);
  EXPECT_THAT(You.Diary, ElementsAre("there"));
  routine.Stop();
  const double at = You.At;
  stage.Run(3_s);
  EXPECT_EQ(You.At, at);
  You.MoveAndTell();
  stage.Run(3.1_s);
  EXPECT_THAT(You.Diary, ElementsAre("there", "there", "waited"));
}

TEST_F(TweenTest, PlayPausesAndTheRestMovesOn) {
  double real = 0;
  Tween(1, You.Go(), Ease::Linear).Start(&You);
  Tween(1, [&](double part) { real = part; }).On(engine::Clock::Real).Start(&You);
  stage.Loop().SetTimeScale(0);
  stage.Run(2_s);
  EXPECT_EQ(You.At, 0);
  EXPECT_EQ(real, 1);
}

TEST_F(TweenTest, ItsOwnerMayGoAnyTimeEvenInAStep) {
  int steps = 0;
  auto gone = std::make_unique<Mover>();
  Sequence()
      .Append(Tween(1,
                    [&](double) {
                      ++steps;
                      gone.reset();
                    }))
      .Join(Tween(1, [&](double) { ++steps; }))
      .OnComplete([&] { ++steps; })
      .Start(gone.get());
  stage.Run(2_s);
  EXPECT_EQ(steps, 1);

  stage.Expect("Tween: no card");
  Sequence()
      .Append(Tween(0.1, [](double) { throw std::runtime_error("no card"); }))
      .OnComplete(You.Note("went on"))
      .Start(&You);
  stage.Run(1_s);
  EXPECT_THAT(You.Diary, ElementsAre("went on"));
}
