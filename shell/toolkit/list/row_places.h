#pragma once
#include <functional>
#include <vector>

namespace shell {

// Where the rows of a list lie along it, and which row lies at a place. It costs the same for ten rows and ten
// thousand.
class RowPlaces {
 public:
  using SizeOf = std::function<double(int row)>;

  struct Measures {
    double Size = 100;  // of a row that has none of its own
    double Spacing = 0;
    double Before = 0;  // free space ahead of the first row, and after the last
    double After = 0;
  };

  // Without `sizeOf` all rows have the same size.
  void Set(int count, const Measures& measures, const SizeOf& sizeOf = {});

  int Count() const { return m_count; }
  double Length() const;
  double Start(int row) const;
  double Size(int row) const;
  // The first row that reaches beyond this place; Count if none does.
  int RowAt(double place) const;

 private:
  double End(int row) const { return Start(row) + Size(row); }

  int m_count = 0;
  Measures m_measures;
  std::vector<double> m_ends;  // of rows with sizes of their own
};

}  // namespace shell
