/*
 * Runs a state machine whose states and rules are declared as parts. Triggers, parameters, Play
 * and the passing of time each end in Follow, which asks Next for a state and enters it until no
 * rule fits. Enter and End tell the listeners, who may call back into the animator; the fields are
 * therefore set before anybody is told.
 */
#include "engine/state_animator.h"

#include "engine/guard.h"
#include "engine/scene.h"
#include "engine/scenes.h"

namespace engine {
namespace {

constexpr int LongestChain = 32;  // states entered at one moment; more of them go round in a circle

bool Equal(const QVariant& a, const QVariant& b) {
  // A bool counts as a number, so a parameter set to 1 meets a rule that wants true.
  const bool areNumbers = a.canConvert<double>() && b.canConvert<double>();
  return areNumbers ? a.toDouble() == b.toDouble() : a.toString() == b.toString();
}

}  // namespace

StateAnimator* StateAnimator::Named(const std::string& name, const QObject* inSceneOf) {
  const auto* scene = Scene::Of(inSceneOf);
  if (!scene) return nullptr;
  for (auto* animator : Scenes::AllIn<StateAnimator>(scene))
    if (animator->objectName().toStdString() == name) return animator;
  return nullptr;
}

QQmlListProperty<QObject> StateAnimator::Parts() { return {this, &m_parts}; }

void StateAnimator::Awake() {
  // Left out if Play has already entered a state. Triggers and parameters set earlier take effect
  // in the Follow below, which does nothing while there is no state.
  if (m_current.isEmpty() && !m_initial.isEmpty()) Enter(m_initial);
  Follow();
}

void StateAnimator::Update(double seconds) {
  if (m_hasEnded || m_current.isEmpty()) return;
  // Time beyond the end is not carried over: the next state begins with its full seconds.
  m_left -= seconds;
  if (m_left > 1e-9) return;
  End();
  Follow();
}

void StateAnimator::trigger(const QString& name) {
  // Kept until a rule uses it up or ResetTrigger takes it back; setting it twice before then
  // counts once.
  m_triggers.insert(name);
  Follow();
}

void StateAnimator::set(const QString& parameter, const QVariant& value) {
  m_parameters[parameter] = value;
  Follow();
}

void StateAnimator::Trigger(const std::string& name) { trigger(QString::fromStdString(name)); }
void StateAnimator::ResetTrigger(const std::string& name) { m_triggers.erase(QString::fromStdString(name)); }
void StateAnimator::SetBool(const std::string& parameter, bool value) { set(QString::fromStdString(parameter), value); }
void StateAnimator::SetInt(const std::string& parameter, int value) { set(QString::fromStdString(parameter), value); }

void StateAnimator::Play(const std::string& state) {
  Enter(QString::fromStdString(state));
  Follow();
}

void StateAnimator::OnEntered(Owner* owner, std::function<void(const std::string&)> action) {
  m_entered.Add(owner, std::move(action));
}
void StateAnimator::OnEnded(Owner* owner, std::function<void(const std::string&)> action) {
  m_ended.Add(owner, std::move(action));
}

const AnimatorState* StateAnimator::Declared(const QString& name) const {
  for (const auto* part : m_parts)
    if (const auto* state = qobject_cast<const AnimatorState*>(part); state && state->Name == name) return state;
  return nullptr;
}

void StateAnimator::Enter(const QString& state) {
  const auto* declared = Declared(state);
  m_current = state;
  // A state needs no AnimatorState of its own; without one it has no seconds and ends as it is
  // entered.
  m_left = declared ? declared->Seconds : 0;
  m_hasEnded = false;
  Q_EMIT currentChanged();
  m_entered(state.toStdString());
  // A listener may have entered another state by now, or this one anew so that its end has been
  // told already.
  if (m_current == state && !m_hasEnded && m_left <= 0) End();
}

void StateAnimator::End() {
  m_hasEnded = true;
  m_ended(Current());
}

bool StateAnimator::Holds(const AnimatorRule& rule) const {
  // A rule without From fits in every state but its own To, or it would enter that again and
  // again.
  if (rule.From.isEmpty() ? rule.To == m_current : rule.From != m_current) return false;
  if (rule.AtEnd && !m_hasEnded) return false;
  if (!rule.Trigger.isEmpty() && !m_triggers.contains(rule.Trigger)) return false;
  const auto fits = [this](const QVariantMap& wanted, auto&& compare) {
    for (auto one = wanted.begin(); one != wanted.end(); ++one) {
      const auto known = m_parameters.find(one.key());
      // What nobody set yet is false, and 0.
      if (!compare(known == m_parameters.end() ? QVariant(0) : known->second, one.value())) return false;
    }
    return true;
  };
  return fits(rule.When, Equal) &&
         fits(rule.AtLeast, [](const QVariant& a, const QVariant& b) { return a.toDouble() >= b.toDouble(); }) &&
         fits(rule.Below, [](const QVariant& a, const QVariant& b) { return a.toDouble() < b.toDouble(); });
}

QString StateAnimator::Next() {
  // The first rule that holds wins, in the order of declaration, and only its trigger is used up.
  for (const auto* part : m_parts) {
    const auto* rule = qobject_cast<const AnimatorRule*>(part);
    if (!rule || !Holds(*rule)) continue;
    m_triggers.erase(rule->Trigger);
    return rule->To;
  }
  // Then is asked only when no rule holds, so a rule goes before the state's own successor.
  const auto* state = m_hasEnded ? Declared(m_current) : nullptr;
  return state ? state->Then : QString();
}

void StateAnimator::Follow() {
  // Whoever hears of a state may set the next parameter: that is looked at here, not on their stack.
  if (m_current.isEmpty() || std::exchange(m_isFollowing, true)) return;
  int chain = 0;
  for (QString next = Next(); !next.isEmpty(); next = Next()) {
    // The 33rd state in one go is reported and not entered.
    if (++chain > LongestChain) {
      ReportFault(objectName().toStdString(), "its states go round in a circle at " + next.toStdString());
      break;
    }
    Enter(next);
  }
  m_isFollowing = false;
}

}  // namespace engine
