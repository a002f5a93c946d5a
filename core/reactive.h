#pragma once
#include <algorithm>
#include <concepts>
#include <functional>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/owner.h"
#include "engine/signal.h"

namespace core {

// A value that tells of its changes, for models whose views draw them. Whoever begins to listen hears the current
// value at once, so a view is right from its first frame.
template <class Told>
class Reactive {
 public:
  virtual const Told& Value() const = 0;

  void Changed(engine::Owner* owner, std::function<void(const Told&)> handler) {
    m_changed.Add(owner, handler);
    handler(Value());
  }
  void RemoveChanged(engine::Owner* owner) { m_changed.Remove(owner); }

 protected:
  ~Reactive() = default;
  void Raise() { m_changed(Value()); }

 private:
  engine::Signal<const Told&> m_changed;
};

// One value. Setting an equal one changes nothing.
template <class T>
class ReactiveProp : public Reactive<T> {
 public:
  explicit ReactiveProp(T value = {}) : m_value(std::move(value)) {}

  const T& Value() const override { return m_value; }
  void SetValue(T value) {
    if (AreEqual(m_value, value)) return;
    m_value = std::move(value);
    this->Raise();
  }

 private:
  static bool AreEqual(const T& one, const T& other) {
    if constexpr (std::floating_point<T>)
      if (one != one && other != other) return true;  // no number is equal to no number
    return one == other;
  }
  T m_value;
};

// A list. It tells of each call that may have changed it.
template <class T>
class ReactivePropList : public Reactive<std::vector<T>> {
 public:
  const std::vector<T>& Value() const override { return m_list; }
  size_t Count() const { return m_list.size(); }
  const T& operator[](size_t index) const { return m_list.at(index); }

  void Set(std::vector<T> list) {
    Change([&] { m_list = std::move(list); });
  }
  void SetAt(size_t index, T item) {
    Change([&] { m_list.at(index) = std::move(item); });
  }
  void Add(T item) {
    Change([&] { m_list.push_back(std::move(item)); });
  }
  void Insert(size_t index, T item) {
    Change([&] { m_list.insert(m_list.begin() + At(index, m_list.size() + 1), std::move(item)); });
  }
  void RemoveAt(size_t index) {
    Change([&] { m_list.erase(m_list.begin() + At(index, m_list.size())); });
  }
  void Clear() {
    Change([&] { m_list.clear(); });
  }
  // The first that is equal; false if there is none.
  bool Remove(const T& item) {
    const auto found = std::find(m_list.begin(), m_list.end(), item);
    const bool isThere = found != m_list.end();
    Change([&] {
      if (isThere) m_list.erase(found);
    });
    return isThere;
  }

 private:
  void Change(const std::function<void()>& change) {
    change();
    this->Raise();
  }
  static ptrdiff_t At(size_t index, size_t end) {
    if (index >= end) throw std::out_of_range("ReactivePropList");
    return ptrdiff_t(index);
  }
  std::vector<T> m_list;
};

// A value that remembers all it has been, the oldest first.
template <class T>
class ReactiveHistoricProp : public Reactive<ReactiveHistoricProp<T>> {
 public:
  const ReactiveHistoricProp& Value() const override { return *this; }
  const T& CurrentValue() const { return m_currentValue; }
  const std::vector<T>& History() const { return m_history; }
  void SetCurrentValue(T value) {
    m_currentValue = value;
    m_history.push_back(std::move(value));
    this->Raise();
  }

 private:
  T m_currentValue{};
  std::vector<T> m_history;
};

// What follows from another value: `const auto isEven = Map(number, [](int n) { return n % 2 == 0; });`. It tells only
// when its own value changes.
template <class From, class T>
class ReactiveChild : public engine::Owner, public ReactiveProp<T> {
 public:
  ReactiveChild(Reactive<From>& parent, std::function<T(const From&)> transformer)
      : ReactiveProp<T>(transformer ? transformer(parent.Value()) : throw std::invalid_argument("transformer")) {
    parent.Changed(this, [this, transformer](const From& value) { this->SetValue(transformer(value)); });
  }
};

template <class From, class Transform>
auto Map(Reactive<From>& source, Transform transform) {
  return ReactiveChild<From, std::invoke_result_t<Transform, const From&>>(source, transform);
}

}  // namespace core
