// Plays a bingo match with the cards of a pack, and prints the seconds that ten of its seconds took to draw.
#include <QtGui/QGuiApplication>

#include "bingo/bingo_on_stage.h"
#include "frames.h"

namespace {

constexpr int Frames = 600;

class Match : public bingo::BingoStory {
 public:
  void Begin(const std::string& pack) {
    ComeIn();
    ShowWindow(stage);
    GoTo("201");
    const auto& match = Client().Match();
    stage.RunUntil([&] { return !match.IsRunning() && Client().UntilMatch() > 5; }, {200});
    Client().Ask(rules::bingo::PurchasePack{pack});
    stage.RunUntil([&] { return match.Balls.size() == 2; });
  }
  double SecondsToDraw() { return ::SecondsToDraw(stage, Frames); }

 private:
  void TestBody() override {}
};

}  // namespace

int main(int argc, char** argv) {
  QGuiApplication application(argc, argv);
  Match match;
  match.Begin(argc > 1 ? argv[1] : "all");
  Tell(match.SecondsToDraw());
}
