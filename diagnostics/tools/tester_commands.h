#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/component.h"
#include "engine/latest.h"

namespace diagnostics {

// The console's commands for what only testers open, or what only another portal asks for.
class TesterCommands : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;
  ~TesterCommands() override { EndLife(); }

 private:
  using Words = std::vector<std::string>;  // the command's own name first
  void Awake() override;
  void Destroyed() override;
  // It gets so many words at least, and says whether it could do what they ask for. Then the console closes, unless
  // what it does is to be read there.
  void Add(const char* name, const char* help, size_t words, std::function<bool(const Words&)> execute,
           bool isRead = false);

  engine::Routine Join(std::string table);

  engine::Latest m_joining;
};

}  // namespace diagnostics
