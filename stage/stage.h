#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/loop.h"
#include "engine/scenes.h"
#include "localportal/portal.h"

namespace stage {

struct Duration {
  double Seconds;
};
inline namespace literals {
constexpr Duration operator""_s(long double seconds) { return {double(seconds)}; }
constexpr Duration operator""_s(unsigned long long seconds) { return {double(seconds)}; }
}  // namespace literals

// A player with a device, on the real screens, against the local portal. Time passes only in Run, and
// each frame waits until all that was sent, either way, has arrived. What the app complains about fails
// the test: exceptions, QML warnings, critical log lines.
class Stage {
 public:
  Stage();
  ~Stage();

  // The app as it stands. Restart is a new process on the same device: files and credentials stay.
  engine::App& App() { return *m_app; }
  engine::Scenes& Scenes() { return m_app->Get<engine::Scenes>(); }
  localportal::Portal& Portal() { return *m_portal; }
  engine::Loop& Loop() { return *m_loop; }
  template <class T>
  T& Get() {
    return m_app->Get<T>();
  }
  void Restart();
  // The same player takes up another device: nothing stored there yet.
  void ChangeDevice();
  engine::AppOptions& Device() { return m_device; }  // for the next Restart

  template <class Controller>
  Controller& Open(typename Controller::Arguments arguments) {
    return Opened<Controller>(Scenes().template Open<Controller>(std::move(arguments)));
  }
  template <class Controller>
  Controller& Open() {
    return Opened<Controller>(Scenes().template Open<Controller>());
  }
  bool IsOpen(const std::string& scene) { return Scenes().IsLoaded(scene); }

  void Run(Duration time);
  // Runs until it is so, at most for a minute of play; fails the test if it never is.
  bool RunUntil(const std::function<bool()>& condition, Duration longest = {60});
  // Lets everything that was sent arrive, without a frame.
  void Settle();

  // Real mouse and key events on the control of this name, in the scene that lies on top.
  void Click(const std::string& control, Duration held = {});
  // Clicks there and, a fifth of a second later, at the same place again, whatever lies there by then.
  void DoubleClick(const std::string& control);
  // … and drags it to a point of the window.
  void Drag(const std::string& control, QPointF to);
  // Moves the pointer there, or to whatever lies over it, and waits until a tip would show.
  void RestOn(const std::string& control);
  void Type(const std::string& field, const std::string& text);
  void Press(Qt::Key key);
  // The names of all controls that a finger can reach right now.
  std::vector<std::string> Touchable();
  // A visible item by its objectName; null if there is none.
  QQuickItem* Find(const std::string& name);
  // Whether a visible text reads so; if not, says what there is to read.
  testing::AssertionResult Shows(const std::string& text);

  // Saves the window as a picture, if pictures were asked for; the name tells what it shows.
  void Shot(const std::string& name);
  QImage Picture();

  // A warning that the next steps bring about on purpose.
  void Expect(const std::string& partOfWarning);

 private:
  template <class Controller>
  Controller& Opened(const engine::SceneOperation& operation) {
    RunUntil([&] { return operation.IsDone(); });
    auto* scene = operation.Loaded();
    auto* controller = scene ? engine::Scenes::FindIn<Controller>(scene) : nullptr;
    if (!controller) throw std::runtime_error("The scene has not opened");
    return *controller;
  }
  void StartApp();
  void Frame();
  QPointF CenterOf(const std::string& control);
  QPointF Reach(const std::string& control);
  void Mouse(QEvent::Type type, QPointF at, Qt::MouseButtons buttons);

  struct Hidden;
  std::unique_ptr<Hidden> m_hidden;
  std::filesystem::path m_folder;
  engine::AppOptions m_device;
  std::unique_ptr<engine::Loop> m_loop;
  std::unique_ptr<localportal::Portal> m_portal;
  std::unique_ptr<engine::App> m_app;
  int m_devices = 0;
  int m_shots = 0;
};

class Story : public testing::Test {
 protected:
  void TearDown() override;
  Stage stage;
};

// Takes the whole story in a window when it is shown to a person: `./play --story NAME`.
bool IsShown();

}  // namespace stage

// A player's errand: STORY(Popup, AsksBeforeItCloses) { stage.Open<…>(); stage.Click("BTN_Success"); … }
#define STORY(errand, name)                                                                     \
  class errand##_##name##_Story : public ::stage::Story {                                       \
   protected:                                                                                   \
    void TestBody() override;                                                                   \
    static ::testing::TestInfo* const m_registered;                                             \
  };                                                                                            \
  ::testing::TestInfo* const errand##_##name##_Story::m_registered =                            \
      ::testing::RegisterTest(#errand, #name, nullptr, nullptr, __FILE__, __LINE__,             \
                              []() -> ::stage::Story* { return new errand##_##name##_Story; }); \
  void errand##_##name##_Story::TestBody()
