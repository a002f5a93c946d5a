/*
 * Cuts CSV text into a grid of strings. SplitCsvGrid takes the text line by line, SplitLine cuts a
 * line into fields with ClosingQuote finding where a quoted one ends, and CsvGrid keeps the result
 * and answers for places outside it. No input is refused: a quote that closes nothing stays in the
 * text.
 */
#include "content/csv_reader.h"

#include <algorithm>

namespace content {
namespace {

std::string Unescaped(std::string_view field) {
  std::string text;
  for (size_t i = 0; i < field.size(); ++i) {
    text += field[i];
    if (field.substr(i, 2) == "\"\"") ++i;
  }
  return text;
}

// Where the closing quote of a quoted field stands; none if the line does not begin with such a field.
std::optional<size_t> ClosingQuote(std::string_view line) {
  if (!line.starts_with('"')) return std::nullopt;
  std::optional<size_t> lastPair;
  for (size_t i = 1; i < line.size(); ++i) {
    if (line[i] != '"') continue;
    const bool isPair = line.substr(i, 2) == "\"\"";
    // With i at 1 the quotes enclose nothing, so "",x doesn't begin with a quoted field; SplitLine
    // then takes "" as plain text, which Unescaped turns into one quote.
    if (!isPair) return i > 1 ? std::optional(i) : std::nullopt;
    if (i > 1) lastPair = i;
    ++i;
  }
  return lastPair;  // nothing else closes it
}

std::vector<std::string> SplitLine(std::string_view line) {
  std::vector<std::string> fields;
  while (!line.empty()) {
    const auto closing = ClosingQuote(line);
    const size_t end = closing ? *closing + 1 : std::min(line.find(','), line.size());
    fields.push_back(Unescaped(closing ? line.substr(1, *closing - 1) : line.substr(0, end)));
    line.remove_prefix(end);
    // Only one comma goes, so a,,b has an empty field in the middle, while a comma at the end of
    // the line adds none.
    if (line.starts_with(',')) line.remove_prefix(1);
  }
  return fields;
}

}  // namespace

CsvGrid::CsvGrid(std::vector<std::vector<std::string>> lines) : m_lines(std::move(lines)) {
  // Reads the member, since the parameter has been moved from.
  for (const auto& line : m_lines) m_columns = std::max(m_columns, line.size() + 2);
}

const std::string* CsvGrid::At(size_t column, size_t row) const {
  return row < m_lines.size() && column < m_lines[row].size() ? &m_lines[row][column] : nullptr;
}

std::string CsvGrid::Text(size_t column, size_t row) const {
  const auto* field = At(column, row);
  return field ? *field : std::string();
}

CsvGrid CSVReader::SplitCsvGrid(std::string_view csvText) {
  std::vector<std::vector<std::string>> lines;
  while (true) {
    const size_t end = std::min(csvText.find_first_of("\r\n"), csvText.size());
    lines.push_back(SplitLine(csvText.substr(0, end)));
    if (end == csvText.size()) return CsvGrid(std::move(lines));
    csvText.remove_prefix(std::min(csvText.find_first_not_of("\r\n", end), csvText.size()));
  }
}

}  // namespace content
