#include "stage/stage.h"

#include <QtCore/QAbstractAnimation>
#include <QtCore/QCoreApplication>
#include <QtCore/QVariantAnimation>
#include <QtGui/QGuiApplication>
#include <thread>

#include "core/configuration/settings.h"
#include "engine/control.h"
#include "engine/guard.h"
#include "engine/pointer.h"
#include "engine/transit.h"
#include "localportal/bingo/hall.h"
#include "localportal/http.h"
#include "stage/complaints.h"
#include "stage/settle.h"

namespace stage {
namespace {

constexpr double FrameSeconds = 1.0 / 60;

// QML's animations and timers go by the loop's clock.
class Driver : public QAnimationDriver {
 public:
  explicit Driver(engine::Loop& loop) : m_loop(loop), m_start(loop.RealTime()) { install(); }
  ~Driver() override { uninstall(); }
  qint64 elapsed() const override { return qint64((m_loop.RealTime() - m_start) * 1000 + 0.5); }
  void Step() {
    if (isRunning()) advanceAnimation();
  }

 protected:
  void start() override {
    m_start = m_loop.RealTime();
    QAnimationDriver::start();
  }

 private:
  engine::Loop& m_loop;
  double m_start;
};

std::string CurrentStory() {
  const auto* test = testing::UnitTest::GetInstance()->current_test_info();
  return test ? std::string(test->test_suite_name()) + "." + test->name() : "Stage";
}

// A story meets the same fate each time, and with VELTRA_SEED=… another one.
uint64_t Fate() {
  return std::hash<std::string>{}(CurrentStory()) + uint64_t(qEnvironmentVariableIntValue("VELTRA_SEED"));
}

}  // namespace

bool IsShown() { return qEnvironmentVariableIsSet("VELTRA_SHOW"); }

struct Stage::Hidden {
  explicit Hidden(engine::Loop& loop) : Animations(loop) {
    Ticking.setDuration(1000);
    Ticking.setLoopCount(-1);
    Ticking.start();
  }
  Driver Animations;
  // While nothing but pauses and timers runs, Qt would wait by the real clock.
  QVariantAnimation Ticking;
};

Stage::Stage() {
  engine::Transit::Watch().Start(true);
  m_loop = std::make_unique<engine::Loop>(engine::Loop::Pace::Stepped);
  m_hidden = std::make_unique<Hidden>(*m_loop);
  m_portal = std::make_unique<localportal::Portal>(localportal::PortalOptions{.Seed = Fate()});
  m_folder = std::filesystem::temp_directory_path() / ("veltra-" + std::to_string(QCoreApplication::applicationPid()));
  ChangeDevice();
}

Stage::~Stage() {
  m_app.reset();
  m_portal.reset();
  m_hidden.reset();
  m_loop.reset();
  engine::Transit::Watch().Start(false);
  std::error_code ignored;
  std::filesystem::remove_all(m_folder, ignored);
}

void Stage::StartApp() {
  m_device.Settings.try_emplace("portal", m_portal->Address());  // unless a story has put something between
  m_device.Settings["web"] = m_portal->Get<localportal::Http>().Address();
  m_device.Settings.try_emplace("bingo",
                                m_portal->Get<localportal::WebSockets>().Address() + localportal::BingoHall::Path);
  m_device.Settings["reconnect-ms"] = "1";
  core::AddPackedSettings(m_device.Settings);
  std::filesystem::create_directories(m_device.DataFolder);
  m_app = std::make_unique<engine::App>(m_device);
}

void Stage::Restart() {
  m_app.reset();
  StartApp();
}

void Stage::ChangeDevice() {
  m_app.reset();
  m_device = {};
  m_device.DataFolder = m_folder / ("device" + std::to_string(++m_devices));
  m_device.Sandbox = std::make_shared<engine::Sandbox>();
  StartApp();
}

void Stage::Settle() { stage::Settle(*m_loop); }

void Stage::Frame() {
  Settle();
  m_loop->Step(FrameSeconds);
  m_hidden->Animations.Step();
  Settle();
  if (IsShown()) std::this_thread::sleep_for(std::chrono::duration<double>(FrameSeconds));
}

void Stage::Run(Duration time) {
  const double end = m_loop->RealTime() + time.Seconds;
  while (m_loop->RealTime() < end - 1e-9) Frame();
}

bool Stage::RunUntil(const std::function<bool()>& condition, Duration longest) {
  const double end = m_loop->RealTime() + longest.Seconds;
  while (!condition()) {
    if (m_loop->RealTime() >= end) {
      ADD_FAILURE() << "It has not come about in " << longest.Seconds << " seconds of play";
      return false;
    }
    Frame();
  }
  return true;
}

QQuickItem* Stage::Find(const std::string& name) {
  const QString wanted = QString::fromStdString(name);
  auto scenes = Scenes().Window().contentItem()->childItems().value(0)->childItems();
  std::stable_sort(scenes.begin(), scenes.end(), [](auto* a, auto* b) { return a->z() < b->z(); });
  const std::function<QQuickItem*(QQuickItem*)> below = [&](QQuickItem* item) -> QQuickItem* {
    if (!item->isVisible() || item->opacity() == 0) return nullptr;
    if (item->objectName() == wanted) return item;
    const auto children = item->childItems();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
      if (auto* found = below(*child)) return found;
    return nullptr;
  };
  for (auto scene = scenes.rbegin(); scene != scenes.rend(); ++scene)
    if (auto* found = below(*scene)) return found;
  return nullptr;
}

std::vector<std::string> Stage::Touchable() {
  std::vector<std::string> found;
  auto* world = Scenes().Window().contentItem()->childItems().at(0);
  const std::function<void(QQuickItem*)> look = [&](QQuickItem* item) {
    if (!item->isVisible() || item->opacity() == 0) return;
    const QPointF center = item->mapToItem(world, QPointF(item->width() / 2, item->height() / 2));
    if (qobject_cast<engine::Control*>(item) && !item->objectName().isEmpty() && world->contains(center)) {
      auto* touched = engine::Pointer::ItemAt(center);
      while (touched && touched != item) touched = touched->parentItem();
      if (touched) found.push_back(item->objectName().toStdString());
    }
    for (auto* child : item->childItems()) look(child);
  };
  look(world);
  return found;
}

testing::AssertionResult Stage::Shows(const std::string& text) {
  const QString wanted = QString::fromStdString(text);
  QStringList read;
  const std::function<bool(QQuickItem*)> below = [&](QQuickItem* item) {
    if (!item->isVisible() || item->opacity() == 0) return false;
    if (const QString own = item->property("text").toString(); !own.isEmpty()) read += own;
    if (!read.isEmpty() && read.back().contains(wanted)) return true;
    const auto children = item->childItems();
    return std::any_of(children.begin(), children.end(), below);
  };
  if (below(Scenes().Window().contentItem())) return testing::AssertionSuccess();
  read.removeDuplicates();
  return testing::AssertionFailure() << "There is only: " << read.join(u" | ").toStdString();
}

QPointF Stage::CenterOf(const std::string& control) {
  QQuickItem* item = Find(control);
  if (!item)
    throw std::runtime_error("No visible control is called " + control + "; there are " +
                             testing::PrintToString(Touchable()));
  return item->mapToScene(QPointF(item->width() / 2, item->height() / 2));
}

void Stage::Mouse(QEvent::Type type, QPointF at, Qt::MouseButtons buttons) {
  auto& window = Scenes().Window();
  QMouseEvent event(type, at, window.mapToGlobal(at), type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton,
                    buttons, Qt::NoModifier);
  QCoreApplication::sendEvent(&window, &event);
}

QPointF Stage::Reach(const std::string& control) {
  if (!Scenes().Window().isVisible()) Scenes().Window().show();
  Frame();
  Shot(control);
  // Rows and columns put their items in place when the window is drawn, which Qt does by the real clock.
  QEvent draw(QEvent::UpdateRequest);
  QCoreApplication::sendEvent(&Scenes().Window(), &draw);
  return CenterOf(control);
}

void Stage::Click(const std::string& control, Duration held) {
  const QPointF at = Reach(control);
  Mouse(QEvent::MouseButtonPress, at, Qt::LeftButton);
  Frame();
  Run(held);
  Mouse(QEvent::MouseButtonRelease, at, Qt::NoButton);
  Frame();
}

void Stage::DoubleClick(const std::string& control) {
  const QPointF at = Reach(control);
  for (const bool isFirst : {true, false}) {
    Mouse(QEvent::MouseButtonPress, at, Qt::LeftButton);
    Frame();
    Mouse(QEvent::MouseButtonRelease, at, Qt::NoButton);
    Run({isFirst ? 0.15 : 0});
  }
  Frame();
}

void Stage::Drag(const std::string& control, QPointF to) {
  constexpr int steps = 6;
  const QPointF from = Reach(control);
  Mouse(QEvent::MouseButtonPress, from, Qt::LeftButton);
  for (int step = 1; step <= steps; ++step) {
    Frame();
    Mouse(QEvent::MouseMove, from + (to - from) * step / steps, Qt::LeftButton);
  }
  Run({0.1});
  Shot(control + "-dragged");
  Mouse(QEvent::MouseButtonRelease, to, Qt::NoButton);
  Frame();
}

void Stage::RestOn(const std::string& control) {
  Mouse(QEvent::MouseMove, Reach(control), Qt::NoButton);
  Run({1.5});
}

void Stage::Press(Qt::Key key) {
  for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
    QKeyEvent event(type, key, Qt::NoModifier);
    QCoreApplication::sendEvent(&Scenes().Window(), &event);
  }
  Frame();
}

void Stage::Type(const std::string& field, const std::string& text) {
  Click(field);
  for (const QChar letter : QString::fromStdString(text)) {
    for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
      QKeyEvent event(type, Qt::Key_unknown, Qt::NoModifier, QString(letter));
      QCoreApplication::sendEvent(&Scenes().Window(), &event);
    }
  }
  Frame();
}

QImage Stage::Picture() {
  auto& window = Scenes().Window();
  if (!window.isVisible()) window.show();
  Frame();
  return window.grabWindow();
}

void Stage::Shot(const std::string& name) {
  const QString folder = qEnvironmentVariable("VELTRA_SHOTS");
  if (folder.isEmpty()) return;
  QDir().mkpath(folder);
  const QString file = QStringLiteral("%1/%2-%3-%4.png")
                           .arg(folder, QString::fromStdString(CurrentStory()).replace(u'/', u'_'))
                           .arg(++m_shots, 2, 10, QLatin1Char('0'))
                           .arg(QString::fromStdString(name).replace(u'/', u'_'));
  if (!Picture().save(file)) ADD_FAILURE() << "Cannot save " << file.toStdString();
}

void Stage::Expect(const std::string& partOfWarning) { Complaints::Expect(partOfWarning); }

void Story::TearDown() {
  if (!HasFatalFailure()) stage.Shot("end");
  for (const auto& complaint : Complaints::Take()) ADD_FAILURE() << "The app complained: " << complaint;
  const auto lastWords = Complaints::LastWords();
  if (HasFailure())
    for (const auto& line : lastWords) std::fprintf(stderr, "log: %s\n", line.c_str());
  if (IsShown())
    while (stage.Scenes().Window().isVisible()) stage.Run({0.1});
}

}  // namespace stage
