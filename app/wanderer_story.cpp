// A newcomer who touches whatever there is to touch.
#include <QtCore/QRegularExpression>
#include <random>

#include "core/scene_utils.h"
#include "engine/system.h"
#include "localportal/http.h"
#include "portal/lobby/the_lobby_director.h"
#include "stage/stage.h"

using namespace stage::literals;

namespace {

constexpr double SecondsToWander = 300;
constexpr double SecondsToWatch = 15;  // a wheel that turns by itself

struct Wanderer : stage::Story {
  void Enter() {
    stage.Device().Settings["web"] = stage.Portal().Get<localportal::Http>().Address();
    stage.Restart();
    stage.Scenes().Window().show();
    stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
    stage.RunUntil([] { return portal::TheLobbyDirector::Instance() != nullptr; });
    stage.Run(2_s);
  }

  static void Walk(QQuickItem* item, const std::function<void(QQuickItem*)>& visit) {
    if (!item->isVisible() || item->opacity() == 0) return;
    visit(item);
    for (auto* child : item->childItems()) Walk(child, visit);
  }
  // A text key where there should be words.
  std::string RawKey() {
    static const QRegularExpression key(QStringLiteral("\\b[A-Z][A-Z0-9]+(_[A-Z0-9]+)+\\b"));
    std::string found;
    Walk(stage.Scenes().Window().contentItem(), [&](QQuickItem* item) {
      if (const auto match = key.match(item->property("text").toString()); match.hasMatch())
        found = match.captured().toStdString();
    });
    return found;
  }
};

}  // namespace

TEST_F(Wanderer, MeetsNoDeadEnd) {
  Enter();
  std::mt19937 dice(unsigned(qEnvironmentVariableIntValue("VELTRA_WAY")));  // another number, another way
  std::vector<std::string> way;
  const double end = stage.Loop().PlayTime() + SecondsToWander;
  while (stage.Loop().PlayTime() < end) {
    std::vector<std::string> controls;
    ASSERT_TRUE(stage.RunUntil([&] { return !(controls = stage.Touchable()).empty(); }, {SecondsToWatch}))
        << "nothing to touch after " << testing::PrintToString(way);
    way.push_back(controls[dice() % controls.size()]);
    stage.Click(way.back());
    stage.Run({0.5 + double(dice() % 30) / 10});
    ASSERT_EQ(RawKey(), "") << "after " << testing::PrintToString(way);
    if (stage.Get<engine::System>().QuitCode()) Enter();
  }
}
