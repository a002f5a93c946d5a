/*
 * Runs SplitCsvGrid over a table of texts, each with the lines and fields expected of it, and
 * checks the grid's size, its fields and the places just past them.
 */
#include "content/csv_reader.h"

#include <gmock/gmock.h>

using content::CSVReader;

TEST(Csv, SplitsIntoLinesAndFields) {
  using Lines = std::vector<std::vector<std::string>>;
  // An inner {} is a line without fields, such as the one after a final break.
  const std::pair<const char*, Lines> cases[] = {
      {"a,b\nc", {{"a", "b"}, {"c"}}},
      {"a,,b,", {{"a", "", "b"}}},
      {",a , b", {{"", "a ", " b"}}},
      {"\"a,b\",c", {{"a,b", "c"}}},
      {"\"say \"\"hi\"\"\"", {{"say \"hi\""}}},
      {"\"\",x", {{"\"", "x"}}},
      {"5\" disc,\"a\"b,c", {{"5\" disc", "a", "b", "c"}}},
      {"\"never closed,b", {{"\"never closed", "b"}}},
      {"\"a\"\"", {{"a", "\""}}},
      {"a\r\n\r\nb\n", {{"a"}, {"b"}, {}}},
      {"\na", {{}, {"a"}}},
      {"", {{}}},
  };
  for (const auto& [text, lines] : cases) {
    const auto grid = CSVReader::SplitCsvGrid(text);
    ASSERT_EQ(grid.Rows(), lines.size() + 1) << text;
    size_t longest = 0;
    for (size_t row = 0; row < lines.size(); ++row) {
      longest = std::max(longest, lines[row].size());
      for (size_t column = 0; column < lines[row].size(); ++column)
        EXPECT_EQ(grid.Text(column, row), lines[row][column]) << text << " at " << column << ", " << row;
      // One past the end of a line there must be nothing, not even an empty text.
      EXPECT_FALSE(grid.At(lines[row].size(), row)) << text;
    }
    EXPECT_EQ(grid.Columns(), longest + 2) << text;
  }
}
