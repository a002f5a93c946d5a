#include "bingo/bingo_controller.h"
#include "localportal/bingo/hall.h"
#include "localportal/people/residents.h"
#include "stage/sign_in.h"

using namespace stage::literals;

STORY(Bingo, BuysCardsAndSeesThemMarked) {
  stage.Device().Settings["bingo"] =
      stage.Portal().Get<localportal::WebSockets>().Address() + localportal::BingoHall::Path;
  stage.Restart();
  stage::SignIn(stage);
  auto& residents = stage.Portal().Get<localportal::Residents>();
  residents.Wake();
  stage.Open<bingo::BingoController>({.Room = "201"});
  auto& client = stage.Get<bingo::BingoService>().Client;
  stage.RunUntil([&] { return client.Place().IsThere(); });
  EXPECT_EQ(std::ranges::count_if(client.Match().People,
                                  [&](const auto& one) { return residents.IsResident(std::atoll(one.id.c_str())); }),
            3);
  stage.Click("BTN_Buy");
  stage.RunUntil([&] { return client.Match().Balls.size() == 1; });
  EXPECT_EQ(client.Balance(), 10'000 - 4 * 50);
  EXPECT_EQ(client.Match().Cards.size(), 4u);
  stage.Run(0.3_s);
  stage.Shot("first ball");
  stage.RunUntil([&] { return client.Match().Balls.size() == 20; });
  stage.Run(0.4_s);
  stage.Shot("the twentieth rolls in");

  // Back after a lost line: the match went on, and all is marked at once.
  client.Exit();
  stage.Run(5_s);
  stage.Get<bingo::BingoService>().Enter();
  stage.RunUntil([&] { return client.Place().IsThere(); });
  EXPECT_EQ(client.Match().Cards.size(), 4u);
  EXPECT_GT(client.Match().Balls.size(), 20u);
  stage.Run(0.1_s);
  stage.Shot("back again");
  stage.RunUntil([&] { return client.Match().Goal() == rules::bingo::Goal::None; }, 200_s);
  stage.Run(1_s);
  stage.Shot("bingo");
  stage.RunUntil([&] { return !client.Match().IsRunning(); });
}
