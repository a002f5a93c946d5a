#pragma once
#include <concepts>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/owner.h"

namespace engine {

class App;

// What every part of the app is made from: it owns its callbacks and reaches the services.
class Piece : public Owner {
 protected:
  ~Piece() = default;
  template <class T>
  static T& Get();
  // The same for what may be absent: an interface that no room has implemented yet.
  template <class T>
  static T* Find();
};

// A service: made at first use, once for each App, destroyed in reverse order.
class Service : public Piece {
 public:
  virtual ~Service() = default;
};

// Stands for the machine when a test plays a device: its keyring, which outlives the App. With one, nothing
// leaves the process: no browser opens, no sound is heard, nothing is asked of the system.
struct Sandbox {
  std::map<std::string, std::string> Secrets;
  bool IsLocked = false;  // the player has not opened the keyring yet
};

struct AppOptions {
  std::filesystem::path DataFolder;                       // preferences, cache files, downloaded bundles
  std::vector<std::string> Arguments;                     // what the app was started with, for example a link
  std::unordered_map<std::string, std::string> Settings;  // overrides, for example "portal" = "127.0.0.1:7000"
  std::shared_ptr<engine::Sandbox> Sandbox;               // only in tests
};

// The app from its start to its end, or to a restart of the process: services and what they share.
class App {
 public:
  explicit App(AppOptions options);
  ~App();
  App(const App&) = delete;
  App& operator=(const App&) = delete;

  static App& Current();
  static bool IsRunning();

  template <class T>
  T& Get();
  template <class T>
  T* Find();
  // Puts an object of the caller's in a service's place, for a test or a stand-in.
  template <class T>
  T& Put(std::unique_ptr<T> service);

  const AppOptions& Options() const { return m_options; }
  std::string Setting(const std::string& name, std::string otherwise = {}) const;

  // Runs when the app quits, before anything is destroyed; the first to ask is the first to be told.
  void AtQuit(Owner* owner, std::function<void()> action);
  // Tells everybody once; the destructor does it if nobody has.
  void Quit();

 private:
  template <class I, class T>
  friend struct Provides;
  using Maker = void* (*)(App&);
  struct Entry {
    void* Object;
    std::shared_ptr<Service> Owned;
  };
  static std::unordered_map<std::type_index, Maker>& Makers();
  void* Known(std::type_index type) const;
  void* Make(std::type_index type, const std::function<std::shared_ptr<Service>(void*&)>& make);

  AppOptions m_options;
  std::unordered_map<std::type_index, void*> m_known;
  std::vector<std::shared_ptr<Service>> m_services;  // in the order in which they were finished
  std::vector<std::type_index> m_making;
  std::vector<std::pair<Owner::Life, std::function<void()>>> m_atQuit;
  bool m_hasQuit = false;
};

// Says which class stands behind an interface that a lower room declares:
//   static const Provides<IToasts, Toasts> provides;   // in toasts_controller.cpp
template <class I, class T>
struct Provides {
  static_assert(std::derived_from<T, I>);
  Provides() {
    App::Makers()[typeid(I)] = [](App& app) -> void* { return static_cast<I*>(&app.Get<T>()); };
  }
};

template <class T>
T* App::Find() {
  if (void* known = Known(typeid(T))) return static_cast<T*>(known);
  if constexpr (std::derived_from<T, Service> && !std::is_abstract_v<T>) {
    return static_cast<T*>(Make(typeid(T), [](void*& object) {
      auto service = std::make_shared<T>();
      object = service.get();
      return std::shared_ptr<Service>(std::move(service));
    }));
  } else {
    const auto maker = Makers().find(typeid(T));
    return maker == Makers().end() ? nullptr : static_cast<T*>(maker->second(*this));
  }
}

[[noreturn]] void ThrowMissing(const char* type);

template <class T>
T& App::Get() {
  if (T* found = Find<T>()) return *found;
  ThrowMissing(typeid(T).name());
}

template <class T>
T& App::Put(std::unique_ptr<T> service) {
  T& placed = *service;
  m_known[typeid(T)] = &placed;
  m_services.push_back(std::shared_ptr<Service>(std::move(service)));
  return placed;
}

template <class T>
T& Piece::Get() {
  return App::Current().Get<T>();
}
template <class T>
T* Piece::Find() {
  return App::Current().Find<T>();
}

}  // namespace engine
