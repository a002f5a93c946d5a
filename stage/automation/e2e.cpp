#include "stage/automation/e2e.h"

#include <QtCore/QStringList>
#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

namespace stage {
namespace {

using Json = nlohmann::ordered_json;

constexpr Duration Scrolling = {0.5};
constexpr Duration LongPress = {0.6}, HoldPress = {1};  // longer than the app's controls ask for

void Press(Stage& stage, const std::string& control, const std::string&) { stage.Click(control); }
void LongPressOn(Stage& stage, const std::string& control, const std::string&) { stage.Click(control, LongPress); }
void Hold(Stage& stage, const std::string& control, const std::string&) { stage.Click(control, HoldPress); }
void Fill(Stage& stage, const std::string& field, const std::string& text) {
  stage.Click(field);
  QKeyEvent all(QEvent::KeyPress, Qt::Key_A, Qt::ControlModifier);
  QCoreApplication::sendEvent(&stage.Scenes().Window(), &all);
  stage.Press(Qt::Key_Delete);
  stage.Type(field, text);
}
const std::map<std::string, void (*)(Stage&, const std::string&, const std::string&)> commands = {
    {"press", Press}, {"longpress", LongPressOn}, {"hold", Hold}, {"fill", Fill}};

void ForEachControl(const QQuickItem& item, const std::function<void(const std::string&)>& visit) {
  if (!item.isVisible() || !item.isEnabled() || item.opacity() == 0) return;
  if (qobject_cast<const engine::Control*>(&item) && !item.objectName().isEmpty())
    visit(item.objectName().toStdString());
  for (const auto* child : item.childItems()) ForEachControl(*child, visit);
}

// Elements without a name are passed over: what lies in them counts for the one around them.
void Walk(const QQuickItem& item, const std::set<std::string>& touchable, std::vector<ElementDefinition>& into,
          std::vector<std::string>& allButtons) {
  if (!item.isVisible() || item.opacity() == 0) return;
  const auto* scene = qobject_cast<const engine::Scene*>(&item);
  const std::string name = scene ? scene->Name() : item.objectName().toStdString();
  auto* children = &into;
  if (!name.empty()) {
    ElementDefinition element{.name = name, .type = item.metaObject()->className()};
    element.instanceID = int((reinterpret_cast<uintptr_t>(&item) >> 4) & 0x7fffffff);
    if (qobject_cast<const engine::Control*>(&item) && touchable.contains(name))
      element.buttons.push_back(name + " (" + element.type + ")");
    allButtons.insert(allButtons.end(), element.buttons.begin(), element.buttons.end());
    into.push_back(std::move(element));
    children = &into.back().children;
  }
  for (const auto* child : item.childItems()) Walk(*child, touchable, *children, allButtons);
}

Json Described(const std::vector<ElementDefinition>& elements) {
  Json list = Json::array();
  for (const auto& one : elements)
    list.push_back({{"name", one.name},
                    {"type", one.type},
                    {"instanceID", one.instanceID},
                    {"buttons", one.buttons},
                    {"children", Described(one.children)}});
  return list;
}

bool IsIn(const ElementDefinition& element, const std::string& main, const std::string& sub, bool isInside) {
  isInside = isInside || element.name == main;
  return (isInside && element.name == sub) ||
         std::ranges::any_of(element.children, [&](const auto& child) { return IsIn(child, main, sub, isInside); });
}

}  // namespace

std::string GameData::ToJson() const {
  const Json json = {{"scene", scene}, {"elementDefinitions", Described(elementDefinitions)}, {"buttons", buttons}};
  return json.dump(-1, ' ', false, Json::error_handler_t::replace) + "\n";
}

bool GameData::Exists(const std::string& button) const {
  return std::ranges::any_of(buttons, [&](const std::string& one) { return one.starts_with(button); });
}

bool GameData::CheckAttr(const std::string& main, const std::string& sub) const {
  return !elementDefinitions.empty() && IsIn(elementDefinitions.front(), main, sub, false);
}

GameData E2E::Look() const {
  GameData data;
  auto& scenes = m_stage.Scenes();
  if (const auto* active = scenes.Active()) data.scene = active->Name();
  const auto touchable = m_stage.Touchable();
  data.elementDefinitions.push_back({.name = "Scenes", .type = "QQuickItem"});
  for (const auto* scene : scenes.Window().contentItem()->childItems().value(0)->childItems())
    Walk(*scene, {touchable.begin(), touchable.end()}, data.elementDefinitions[0].children, data.buttons);
  return data;
}

int E2E::Run(const std::string& action, const std::string& element, const std::string& parameter) {
  const auto command = commands.find(action);
  if (command == commands.end() || element.empty()) return 0;
  const auto isReachable = [this](const std::string& control) {
    const auto all = m_stage.Touchable();
    return std::ranges::find(all, control) != all.end();
  };
  std::vector<std::string> found;
  ForEachControl(*m_stage.Scenes().Window().contentItem(), [&](const std::string& name) {
    if (name.find(element) != name.npos && std::ranges::find(found, name) == found.end()) found.push_back(name);
  });
  int count = 0;
  for (const auto& control : found) {
    auto* item = m_stage.Find(control);  // the last one may have closed it, or opened something over it
    if (item && !isReachable(control)) {
      item->forceActiveFocus(Qt::TabFocusReason);  // a list scrolls to it
      m_stage.Run(Scrolling);
    }
    if (!isReachable(control)) continue;
    command->second(m_stage, control, parameter);
    ++count;
  }
  return count;
}

GameData E2E::Answer(const std::string& path) {
  GameData before = Look();
  const auto pieces = QString::fromStdString(path).split(u'|');
  const auto piece = [&](int i) {
    const QString text = pieces.value(i);
    return (i < 2 && text.size() > 1 && text.startsWith(u'/') ? text.mid(1) : text).toStdString();
  };
  Run(piece(0), piece(1), piece(2));
  return before;
}

}  // namespace stage
