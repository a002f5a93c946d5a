#pragma once
#include <functional>
#include <string>
#include <vector>

#include "stage/stage.h"

namespace stage {

// What lies on the screen, as those who automate the app from outside read it.
struct ElementDefinition {
  std::string name, type;
  int instanceID = 0;
  std::vector<std::string> buttons;  // its own, if a finger can reach it now: each begins with the element's name
  std::vector<ElementDefinition> children;
};
struct GameData {
  std::string scene;
  std::vector<ElementDefinition> elementDefinitions;  // all of it lies in the first
  std::vector<std::string> buttons;                   // of all elements

  std::string ToJson() const;
  bool Exists(const std::string& button) const;
  // Whether an element of the second name lies in, or is, one of the first.
  bool CheckAttr(const std::string& main, const std::string& sub) const;
};

// Uses the app as somebody else wants it, with the finger and the keyboard: "/press|BTN_Home", "/fill|FLD_Name|Ana".
class E2E {
 public:
  explicit E2E(Stage& stage) : m_stage(stage) {}

  GameData Look() const;
  // Runs a command on every control whose name holds the given part, as long as a finger can reach it. How many there
  // were. Without a part there are none.
  int Run(const std::string& action, const std::string& element, const std::string& parameter = {});
  // The same for a path. The answer is how the screen looked before.
  GameData Answer(const std::string& path);

  Stage& On() { return m_stage; }

 private:
  Stage& m_stage;
};

}  // namespace stage
