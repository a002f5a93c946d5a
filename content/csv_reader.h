#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// A table read from CSV. There is one row more than the text has lines, and two columns more than its longest has
// fields; where no field was, there is nothing.
class CsvGrid {
 public:
  explicit CsvGrid(std::vector<std::vector<std::string>> lines);

  size_t Columns() const { return m_columns; }
  size_t Rows() const { return m_lines.size() + 1; }
  const std::string* At(size_t column, size_t row) const;
  // The same; an empty text where there is nothing.
  std::string Text(size_t column, size_t row) const;

 private:
  std::vector<std::vector<std::string>> m_lines;
  size_t m_columns = 2;
};

struct CSVReader {
  // A field in quotes may hold commas, and "" for a quote, but no line break. Empty lines don't count. A text that ends
  // with a line break has one more line, which is empty: those who read tables leave out the last line for that reason.
  static CsvGrid SplitCsvGrid(std::string_view csvText);
};

}  // namespace content
