#pragma once
#include "bingo/bingo_controller.h"
#include "bingo/bingo_service.h"
#include "engine/control.h"
#include "localportal/bingo/hall.h"
#include "localportal/people/residents.h"
#include "portal/lobby/lobby_on_stage.h"

namespace bingo {

// A player who comes to bingo through the whole app, as players do.
struct BingoStory : portal::LobbyStory {
  void ComeIn(const std::string& language = "es", bool isTaught = false) {
    stage.Portal().Get<localportal::BingoPlayers>().TeachesNewcomers = isTaught;
    stage.Portal().Get<localportal::Residents>().Wake();
    Enter(portal::LinkToGame("bingo"), language);
    ASSERT_TRUE(stage.RunUntil([this] { return !PlaceOnScreen().empty(); }, {30}));
    stage.Run({1});
  }
  // The lobby, the list of rooms or a room; empty on the way in.
  std::string PlaceOnScreen() {
    const auto* bingo = stage.Scenes().FindComponent<BingoController>();
    return bingo ? bingo->property("place").toString().toStdString() : std::string();
  }
  // Into this room, whose next match is not about to begin.
  void GoTo(const std::string& room) {
    Client().GoTo(room);
    ASSERT_TRUE(stage.RunUntil([&] { return Client().Place().IsThere() && Client().Place().In() == room; }, {30}));
    stage.Run({1});
  }
  void Choose(const char* control, int index) {
    auto* one = dynamic_cast<engine::Control*>(stage.Find(control));
    ASSERT_TRUE(one) << "there is no " << control;
    one->select(index);
    stage.Run({0.6});
  }
  BingoClient& Client() { return stage.Get<BingoService>().Client; }
  localportal::BingoHall& Hall() { return stage.Portal().Get<localportal::BingoHall>(); }
  int64_t Me() { return std::atoll(Client().Account().User.ID.c_str()); }
};

}  // namespace bingo
