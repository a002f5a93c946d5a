#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QPointer>
#include <QtCore/QVariantMap>
#include <QtQml/QQmlListProperty>
#include <QtQuick/QQuickItem>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/component.h"
#include "engine/signal.h"

namespace engine {

// One state of a StateAnimator. `seconds` is how long its motion takes; then it has ended.
class AnimatorState : public QObject {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString name MEMBER Name)
  Q_PROPERTY(double seconds MEMBER Seconds)
  // The state that follows by itself at the end; none stays.
  Q_PROPERTY(QString then MEMBER Then)

 public:
  using QObject::QObject;
  QString Name;
  double Seconds = 0;
  QString Then;
};

// One way from a state to another: `AnimatorRule { from: "closed"; to: "open"; trigger: "Open" }`. All that
// it names must hold.
class AnimatorRule : public QObject {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString from MEMBER From)  // empty: from any state but the one it leads to
  Q_PROPERTY(QString to MEMBER To)
  Q_PROPERTY(QString trigger MEMBER Trigger)      // used up by the way that it opens
  Q_PROPERTY(QVariantMap when MEMBER When)        // parameters that equal these values: ({ Visible: true })
  Q_PROPERTY(QVariantMap atLeast MEMBER AtLeast)  // numbers that are this or more: ({ Level: 3 })
  Q_PROPERTY(QVariantMap below MEMBER Below)
  Q_PROPERTY(bool atEnd MEMBER AtEnd)  // only once the state's seconds have passed

 public:
  using QObject::QObject;
  QString From, To, Trigger;
  QVariantMap When, AtLeast, Below;
  bool AtEnd = false;
};

// Decides in which state something is; QML's own states and transitions show it:
//   Panel {
//       state: motion.current
//       states: [ State { name: "open"; PropertyChanges { … } } ]
//       StateAnimator { id: motion; objectName: "PanelMotion"; initial: "closed"; … }
//   }
// C++ finds it by that name and steers it: `StateAnimator::Named("PanelMotion", this)->Trigger("Open");`
class StateAnimator : public Component {
  Q_OBJECT
  QML_ELEMENT
  Q_CLASSINFO("DefaultProperty", "parts")
  Q_PROPERTY(QQmlListProperty<QObject> parts READ Parts)  // AnimatorState and AnimatorRule
  Q_PROPERTY(QString initial MEMBER m_initial)
  Q_PROPERTY(QString current READ CurrentText NOTIFY currentChanged)

 public:
  using Component::Component;

  // The one of this objectName in the scene that an object lies in; null if there is none.
  static StateAnimator* Named(const std::string& name, const QObject* inSceneOf);

  std::string Current() const { return m_current.toStdString(); }
  bool IsIn(const std::string& state) const { return Current() == state; }
  // Whether the current state's seconds have passed.
  bool HasEnded() const { return m_hasEnded; }

  Q_INVOKABLE void trigger(const QString& name);
  Q_INVOKABLE void set(const QString& parameter, const QVariant& value);
  void Trigger(const std::string& name);
  void ResetTrigger(const std::string& name);
  void SetBool(const std::string& parameter, bool value);
  void SetInt(const std::string& parameter, int value);
  // Enters a state whatever the rules say, also the current one anew.
  void Play(const std::string& state);

  void OnEntered(Owner* owner, std::function<void(const std::string& state)> action);
  // The state's seconds have passed; also told when it has none and was entered.
  void OnEnded(Owner* owner, std::function<void(const std::string& state)> action);

 Q_SIGNALS:
  void currentChanged();

 private:
  void Awake() override;
  void Update(double seconds) override;
  // From the first moment on, so that the scene does not open with a motion into its first state.
  QString CurrentText() const { return m_current.isEmpty() ? m_initial : m_current; }
  QQmlListProperty<QObject> Parts();
  const AnimatorState* Declared(const QString& name) const;
  void Enter(const QString& state);
  void End();
  QString Next();
  void Follow();
  bool Holds(const AnimatorRule& rule) const;

  QList<QObject*> m_parts;
  QString m_initial, m_current;
  std::map<QString, QVariant> m_parameters;
  std::set<QString> m_triggers;
  double m_left = 0;
  bool m_hasEnded = false;
  bool m_isFollowing = false;
  Signal<const std::string&> m_entered, m_ended;
};

}  // namespace engine
