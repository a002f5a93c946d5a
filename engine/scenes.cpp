#include "engine/scenes.h"

#include <QtCore/QCoreApplication>
#include <QtCore/QDirIterator>
#include <QtCore/QResource>
#include <QtGui/QFontDatabase>
#include <QtQml/QQmlComponent>
#include <QtQml/QQmlContext>
#include <unordered_set>

#include "engine/focus.h"
#include "engine/guard.h"
#include "engine/hands.h"
#include "engine/loop.h"

namespace engine {
namespace {

constexpr QSizeF Reference(1920, 1080);
const QString Rooms = QStringLiteral(":/rooms");

void AddPackedFonts() {
  static bool added = false;  // fonts belong to the process
  if (std::exchange(added, true)) return;
  for (QDirIterator fonts(QStringLiteral(":/fonts"), {QStringLiteral("*.ttf")}); fonts.hasNext();) {
    // As bytes they are read where they lie; as files Qt would copy each of them twice.
    const QResource font(fonts.next());
    QFontDatabase::addApplicationFontFromData(
        QByteArray::fromRawData(reinterpret_cast<const char*>(font.data()), qsizetype(font.size())));
  }
}

// Without a cache on the disk: a file of it that a full disk cut short would end the app, now and at each start. To
// forbid caches altogether would also forbid the QML that the app was compiled with.
std::unique_ptr<QQmlEngine> MakeQml() {
  qputenv("QML_DISK_CACHE_PATH", "/dev/null");
  // Most bindings run a few times: to make machine code of them, as Qt does at the third call, takes longer than it
  // saves.
  qputenv("QV4_JIT_CALL_THRESHOLD", "200");
  return std::make_unique<QQmlEngine>();
}

}  // namespace

void SceneOperation::Then(Owner* owner, std::function<void()> action) const {
  if (IsDone()) {
    Guarded("Scene operation", action);
    return;
  }
  m_state->Actions.emplace_back(owner->LifeOf(), std::move(action));
}

void SceneOperation::Finish(Scene* loaded) const {
  m_state->IsDone = true;
  m_state->Loaded = loaded;
  for (const auto& [life, action] : std::exchange(m_state->Actions, {}))
    if (!life.Ended()) Guarded("Scene operation", action);
}

Scenes::Scenes() : m_qml(MakeQml()) {
  m_qml->addImportPath(QStringLiteral("qrc") + Rooms);
  for (const auto& room : QDir(Rooms).entryList()) {
    const QString folder = Rooms + u'/' + room + QStringLiteral("/scenes");
    for (const auto& file : QDir(folder).entryList())
      m_files[file.section(u'.', 0, 0).toStdString()] = QUrl(QStringLiteral("qrc") + folder + u'/' + file);
  }
  Prepare(App::Current().Setting("first-scene"));  // is read while the window is being made

  AddPackedFonts();  // before there is a window: it would lay out all text once more

  m_window = std::make_unique<QQuickWindow>();
  m_hands = std::make_unique<Hands>(*m_window);
  m_focus = std::make_unique<Focus>(*m_window);
  m_window->setColor(QColor(0x0E1F45));
  m_window->resize(Reference.toSize());
  m_world = new QQuickItem(m_window->contentItem());
  m_world->setTransformOrigin(QQuickItem::TopLeft);
  QObject::connect(m_window.get(), &QWindow::widthChanged, m_world, [this] { Layout(); });
  QObject::connect(m_window.get(), &QWindow::heightChanged, m_world, [this] { Layout(); });
  Layout();

  auto& loop = Loop::Current();
  loop.Each(Phase::Scenes, this, [this] { ArriveAndLeave(); });
  loop.Each(Phase::Updates, this, [this] {
    AwakeNew();
    StartNew();
    StepAll(false);
  });
  loop.Each(Phase::LateUpdates, this, [this] { StepAll(true); });
  loop.Each(Phase::Cleanup, this, [this] {
    for (auto& [scene, operation] : std::exchange(m_leaving, {})) {
      if (scene) Remove(*scene);
      operation.Finish(nullptr);
    }
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
  });
  AtEnd([this] {
    while (!m_scenes.empty()) Remove(*m_scenes.back());
    // What a list has let go waits for its end below the application, which could no longer draw a text by then.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
  });
}

Scenes::~Scenes() { EndLife(); }

SceneOperation Scenes::Load(const std::string& name, Mode mode, Preparation prepare) {
  SceneOperation operation;
  if (!Knows(name)) {
    ReportFault("Scenes", "There is no scene called " + name);
    operation.Finish(nullptr);
    return operation;
  }
  if (!prepare && mode == Mode::Beside)
    for (const auto& request : m_arriving)
      if (request.Name == name) return request.Operation;
  Prepare(name);
  m_arriving.push_back({name, mode, std::move(prepare), operation});
  m_hands->AwaitScreen(true);
  Loop::Current().Hasten();
  return operation;
}

void Scenes::Prepare(const std::string& name) {
  if (!Knows(name) || !m_prepared.insert(name).second) return;
  // As long as there is a component, what was read for it is kept.
  new QQmlComponent(m_qml.get(), m_files.at(name), QQmlComponent::Asynchronous, m_qml.get());
}

std::optional<SceneOperation> Scenes::Unload(const std::string& name) {
  for (auto scene = m_scenes.rbegin(); scene != m_scenes.rend(); ++scene) {
    const bool isLeaving =
        std::any_of(m_leaving.begin(), m_leaving.end(), [&](const auto& one) { return one.first == *scene; });
    if ((*scene)->Name() == name && !isLeaving) return Unload(**scene);
  }
  const auto coming = std::ranges::find(m_arriving, name, &Request::Name);
  if (coming == m_arriving.end() || IsLoaded(name)) return std::nullopt;
  const auto operation = coming->Operation;
  m_arriving.erase(coming);
  operation.Finish(nullptr);
  return operation;
}

SceneOperation Scenes::Unload(Scene& scene) {
  for (const auto& [leaving, operation] : m_leaving)
    if (leaving == &scene) return operation;
  m_leaving.emplace_back(&scene, SceneOperation());
  return m_leaving.back().second;
}

bool Scenes::IsLoading(const std::string& name) const {
  return std::any_of(m_arriving.begin(), m_arriving.end(),
                     [&](const Request& request) { return request.Name == name; });
}

Scene* Scenes::Named(const std::string& name) const {
  const auto found =
      std::find_if(m_scenes.rbegin(), m_scenes.rend(), [&](Scene* scene) { return scene->Name() == name; });
  return found == m_scenes.rend() ? nullptr : *found;
}

std::vector<Scene*> Scenes::Loaded() const {
  std::vector<Scene*> loaded;
  std::copy_if(m_scenes.begin(), m_scenes.end(), std::back_inserter(loaded),
               [](Scene* scene) { return !scene->IsPersistent(); });
  return loaded;
}

QSizeF Scenes::Units() const { return m_world->size(); }

std::string Scenes::SceneNameOf(const QMetaObject& controller) {
  QString name = QString::fromLatin1(controller.className()).section(QStringLiteral("::"), -1);
  if (name.endsWith(QStringLiteral("Controller"))) name.chop(10);
  return name.toStdString() + "Scene";
}

void Scenes::Walk(const QObject* root, const std::function<void(QObject*)>& visit) {
  // An item's children in the text are its QObject children; what a repeater or loader made may not be, and those alone
  // can be met twice.
  std::unordered_set<const QObject*> seen;
  const auto isNew = [&](QObject* child) {
    const auto* item = qobject_cast<QQuickItem*>(child);
    return !item || !item->parentItem() || item->parentItem() == item->parent() || seen.insert(child).second;
  };
  const std::function<void(const QObject*)> into = [&](const QObject* object) {
    const auto meet = [&](QObject* child) {
      if (!isNew(child)) return;
      visit(child);
      into(child);
    };
    const QObjectList children = object->children();
    for (auto* child : children) meet(child);
    const auto* item = qobject_cast<QQuickItem*>(const_cast<QObject*>(object));
    if (!item) return;
    const auto items = item->childItems();
    for (auto* child : items)
      if (child->parent() != object) meet(child);
  };
  if (root) into(root);
}

void Scenes::ArriveAndLeave() {
  for (auto& request : std::exchange(m_arriving, {})) {
    Scene* scene = Create(request);
    if (!scene) {
      request.Operation.Finish(nullptr);
      continue;
    }
    if (request.How == Mode::Alone) {
      for (auto* other : Loaded())
        if (other != scene) Remove(*other);
      m_active = scene;
    }
    if (!m_active && !scene->IsPersistent()) m_active = scene;
    if (request.Prepare) Guarded(request.Name, [&] { request.Prepare(*scene); });
    AwakeNew();
    m_onLoaded(*scene);
    request.Operation.Finish(scene);
  }
  m_hands->AwaitScreen(!m_arriving.empty());
}

Scene* Scenes::Create(const Request& request) {
  m_isLoading = true;
  QQmlComponent component(m_qml.get(), m_files.at(request.Name));
  QObject* object = component.beginCreate(m_qml->rootContext());
  auto* scene = qobject_cast<Scene*>(object);
  if (scene) {
    scene->m_name = request.Name;
    scene->setParentItem(m_world);
    scene->setSize(m_world->size());
    component.completeCreate();
    scene->setZ(scene->m_level);
    scene->forceActiveFocus();
    m_scenes.push_back(scene);
    Loop::Current().Stir();
  } else {
    if (object) component.completeCreate();
    ReportFault(request.Name, object ? "The root is no Scene" : component.errorString().toStdString());
    delete object;
  }
  m_isLoading = false;
  return scene;
}

QQuickItem* Scenes::Spawn(const std::string& type, QQuickItem& under, const QVariantMap& properties) {
  if (m_types.empty())
    for (QDirIterator files(Rooms, {QStringLiteral("*.qml")}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();) {
      const QFileInfo file(files.next());
      m_types[file.completeBaseName().toStdString()] = QUrl(QStringLiteral("qrc") + file.filePath());
    }
  const auto known = m_types.find(type);
  if (known == m_types.end()) return ReportFault("Scenes", "There is no QML type called " + type), nullptr;
  QQmlComponent component(m_qml.get(), known->second);
  QObject* object = component.beginCreate(m_qml->rootContext());
  auto* item = qobject_cast<QQuickItem*>(object);
  if (item) {
    component.setInitialProperties(item, properties);
    item->setParent(&under);
    item->setParentItem(&under);
  }
  if (object) component.completeCreate();
  if (component.isError() || !item) {
    ReportFault(type, object ? "It is no item" : component.errorString().toStdString());
    delete object;
    return nullptr;
  }
  AwakeNew();
  return item;
}

void Scenes::Remove(Scene& scene) {
  const std::string name = scene.Name();
  const auto leaving = AllIn<Component>(&scene);
  for (auto* component : leaving) component->TellDestroyed();
  for (auto* component : leaving) component->EndLife();
  std::erase(m_scenes, &scene);
  delete &scene;
  m_onUnloaded(name);
}

void Scenes::AwakeNew() {
  while (!m_new.empty()) {
    auto arrived = std::exchange(m_new, {});
    std::sort(arrived.begin(), arrived.end(), [](Component* a, Component* b) { return a->m_order < b->m_order; });
    std::vector<QPointer<Component>> living(arrived.begin(), arrived.end());
    for (const auto& component : living) {
      if (!component || component->m_isAwake) continue;
      component->m_isAwake = true;
      m_components.push_back(component);
      Guarded(component->metaObject()->className(), [&] { component->Awake(); });
      if (component) Q_EMIT component->changed();
    }
  }
}

void Scenes::StartNew() {
  for (size_t i = 0; i < m_components.size(); ++i) {
    auto* component = m_components[i];
    if (!component || component->m_isStarted || !component->m_active) continue;
    component->m_isStarted = true;
    Guarded(component->metaObject()->className(), [&] { component->Start(); });
  }
}

void Scenes::StepAll(bool late) {
  const double seconds = Loop::Current().FrameTime();
  for (size_t i = 0; i < m_components.size(); ++i) {
    auto* component = m_components[i];
    if (!component || !component->m_isStarted || !component->m_active) continue;
    Guarded(component->metaObject()->className(),
            [&] { late ? component->LateUpdate(seconds) : component->Update(seconds); });
  }
  std::erase(m_components, nullptr);
}

void Scenes::Layout() {
  const QSizeF window = m_window->size();
  const double scale = std::min(window.width() / Reference.width(), window.height() / Reference.height());
  if (scale <= 0) return;
  m_world->setScale(scale);
  m_world->setSize(window / scale);
  for (auto* scene : m_scenes) scene->setSize(m_world->size());
}

void Scenes::Arrived(Component* component) {
  if (component->m_active) m_new.push_back(component);
}

void Scenes::Forget(Component* component) {
  std::erase(m_new, component);
  std::replace(m_components.begin(), m_components.end(), component, static_cast<Component*>(nullptr));
}

void Scenes::Tell(Control& control, const Gesture& gesture) {
  m_onGesture(control, gesture);
  if (auto* scene = Scene::Of(&control)) scene->Tell(gesture);
}

}  // namespace engine
