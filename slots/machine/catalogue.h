#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/routine.h"

namespace slots {

// All machines that can be shown: their files lie in the bundle "config", and "# Slot Machines" lists them.
class Catalogue : public engine::Service {
 public:
  // Done when it is read; at once if it has been.
  engine::Routine Read();

  bool Has(const std::string& name) const { return m_texts.contains(NameOf(name)); }
  // How a machine looks, by its name; empty if it isn't known.
  std::string TextOf(const std::string& name) const;
  // Some were called otherwise before.
  std::string NameOf(std::string name) const;
  // When the list was made, as it says itself.
  const std::string& Date() const { return m_date; }

 private:
  std::map<std::string, std::string> m_texts;
  std::vector<std::pair<std::string, std::string>> m_renamed;
  std::string m_date;
};

}  // namespace slots
