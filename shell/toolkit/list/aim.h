#pragma once
#include <string>
#include <vector>

namespace shell {

// A list changes while a finger is on its way to one of its rows: for a moment, a touch means nobody but whoever was
// there before, too.
class Aim {
 public:
  // Who stands in each row from now on.
  void Follow(std::vector<std::string> rows);
  bool Hits(int row) const;

 private:
  bool HasJustChanged() const;

  std::vector<std::string> m_rows, m_before;
  double m_changedAt = -1;
};

}  // namespace shell
