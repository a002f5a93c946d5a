#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QObject>
#include <QtQml/QQmlParserStatus>
#include <QtQuick/QQuickItem>
#include <concepts>
#include <functional>
#include <string>

#include "engine/app.h"
#include "engine/control.h"
#include "engine/routine.h"

namespace engine {

class Scene;

// The part of a scene that decides: an object in its QML, next to the items that it steers. The
// engine calls the steps below; QML never does.
class Component : public QObject, public Piece, public QQmlParserStatus {
  Q_OBJECT
  Q_INTERFACES(QQmlParserStatus)
  QML_ANONYMOUS
  // A component that is not active gets no step, not even Awake, until it is.
  Q_PROPERTY(bool active READ IsActive WRITE SetActive NOTIFY activeChanged)

 public:
  explicit Component(QObject* parent = nullptr);
  ~Component() override;

  bool IsActive() const { return m_active; }
  void SetActive(bool active);

  // The scene that the component lies in, and the item that holds it. None once it is being deleted.
  engine::Scene* InScene() const;
  QQuickItem* Holder() const;
  // An item of the same scene by its objectName, for example to fly something there; null if there is none.
  QQuickItem* Item(const std::string& name) const;

 Q_SIGNALS:
  void activeChanged();
  // For all properties that change together. Awake ends with it, so that what was given shows.
  void changed();

 protected:
  // Changes a property's value and tells the QML that shows it.
  template <class Value, class Given>
  void Set(Value& property, Given&& value) {
    if constexpr (std::is_same_v<Value, QString> && std::is_convertible_v<Given, std::string_view>) {
      Set(property, QString::fromStdString(std::string(value)));
    } else if (!(property == value)) {
      property = std::forward<Given>(value);
      Q_EMIT changed();
    }
  }

  virtual void Awake() {}             // once, when the scene stands; in the order of the scene's text
  virtual void Start() {}             // once, before its first frame, after everybody's Awake
  virtual void Update(double) {}      // each frame, with the seconds since the last one
  virtual void LateUpdate(double) {}  // each frame, after all routines
  virtual void Destroyed() {}         // once, before it goes; only after an Awake

  // Calls back when the control of this name in the same scene is pressed, switched, chosen or edited.
  void On(const std::string& control, std::function<void()> pressed);
  void OnToggle(const std::string& control, std::function<void(bool isOn)> switched);
  void OnSelect(const std::string& control, std::function<void(int index)> chosen);
  // In a list that changes by itself (shell::Listed): hands over the record that the player meant, and its part if
  // asked.
  template <class List, class Chosen>
  void OnSelect(const std::string& control, const List& list, Chosen chosen) {
    Listen(control, Gesture::Kind::Select, [&list, chosen = std::move(chosen)](const Gesture& touch) {
      const auto* meant = list.Meant(touch.Value.toInt(), touch.Held);
      if (!meant) return;
      const auto record = *meant;  // the list may change meanwhile
      if constexpr (std::invocable<decltype(chosen), decltype(record), int>)
        chosen(record, touch.Part);
      else
        chosen(record);
    });
  }
  void OnText(const std::string& control, std::function<void(const std::string& text)> edited);

 private:
  friend class Scenes;
  void Listen(const std::string& control, Gesture::Kind kind, std::function<void(const Gesture&)> handler);
  void classBegin() override {}
  void componentComplete() override;
  void TellDestroyed();

  bool m_active = true;
  bool m_isComplete = false;
  bool m_isAwake = false;
  bool m_isStarted = false;
  bool m_isDestroyed = false;
  const uint64_t m_order;  // QML makes objects in the order of the text, parents first
};

}  // namespace engine
