#include "engine/app.h"

#include <cxxabi.h>

#include <QtCore/QtGlobal>
#include <stdexcept>

#include "engine/guard.h"
#include "engine/scenes.h"

namespace engine {
namespace {

App* current = nullptr;  // one at a time

std::string Readable(const char* type) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type, nullptr, nullptr, &status), std::free);
  return status == 0 ? name.get() : type;
}

}  // namespace

void ThrowMissing(const char* type) {
  throw std::logic_error("Nothing provides " + Readable(type) + ": is its room linked, and does it say Provides<…>?");
}

App::App(AppOptions options) : m_options(std::move(options)) {
  Q_ASSERT(!current);
  current = this;
}

App::~App() {
  Quit();
  // The screens end first: they say farewell to services, which a Get would otherwise make anew.
  if (void* scenes = Known(typeid(Scenes))) static_cast<Scenes*>(scenes)->EndLife();
  while (!m_services.empty()) {
    auto last = std::move(m_services.back());
    m_services.pop_back();
    const void* object = dynamic_cast<void*>(last.get());
    last->EndLife();
    last.reset();
    // Known until it is gone: what it takes along still calls it.
    std::erase_if(m_known, [object](const auto& known) { return known.second == object; });
  }
  current = nullptr;
}

App& App::Current() {
  Q_ASSERT(current);
  return *current;
}
bool App::IsRunning() { return current != nullptr; }

std::string App::Setting(const std::string& name, std::string otherwise) const {
  const auto found = m_options.Settings.find(name);
  return found == m_options.Settings.end() ? std::move(otherwise) : found->second;
}

void App::AtQuit(Owner* owner, std::function<void()> action) {
  if (!m_hasQuit) std::erase_if(m_atQuit, [](const auto& asked) { return asked.first.Ended(); });
  m_atQuit.emplace_back(owner->LifeOf(), std::move(action));
}

void App::Quit() {
  if (std::exchange(m_hasQuit, true)) return;
  for (size_t i = 0; i < m_atQuit.size(); ++i) {
    const auto [life, action] = m_atQuit[i];
    if (!life.Ended()) Guarded("Quit", action);
  }
}

std::unordered_map<std::type_index, App::Maker>& App::Makers() {
  static std::unordered_map<std::type_index, Maker> makers;  // filled before main by Provides
  return makers;
}

void* App::Known(std::type_index type) const {
  const auto found = m_known.find(type);
  return found == m_known.end() ? nullptr : found->second;
}

void* App::Make(std::type_index type, const std::function<std::shared_ptr<Service>(void*&)>& make) {
  if (std::find(m_making.begin(), m_making.end(), type) != m_making.end()) {
    std::string circle;
    for (const auto& waiting : m_making) circle += Readable(waiting.name()) + " → ";
    throw std::logic_error("Services need one another while they are made: " + circle + Readable(type.name()));
  }
  m_making.push_back(type);
  void* object = nullptr;
  std::shared_ptr<Service> service;
  try {
    service = make(object);
  } catch (...) {
    m_making.pop_back();
    throw;
  }
  m_making.pop_back();
  m_known[type] = object;
  m_services.push_back(std::move(service));
  return object;
}

}  // namespace engine
