// Every reader of outside data takes again the inputs that once broke it, and some that are in order.
#include <QtCore/QDirIterator>
#include <QtCore/QFile>

#include "fuzz/reader.h"
#include "stage/stage.h"

namespace {

std::vector<std::string> Names() {
  std::vector<std::string> names;
  for (const auto& [name, _] : Reader::All()) names.push_back(name);
  return names;
}

// JSON that would take the whole stack.
std::string Deep() {
  constexpr size_t Levels = 200'000;
  return R"({"deep_link_value":)" + std::string(Levels, '[') + std::string(Levels, ']') + R"(,"is_first_launch":true})";
}

struct OutsideData : stage::Story, testing::WithParamInterface<std::string> {};

TEST_P(OutsideData, DoesNoHarm) {
  const auto& read = Reader::All().at(GetParam());
  read({});
  read(Deep());
  for (QDirIterator files(":/inputs/" + QString::fromStdString(GetParam()), QDir::Files); files.hasNext();) {
    QFile file(files.next());
    SCOPED_TRACE(file.fileName().toStdString());
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    read(file.readAll().toStdString());
  }
}

INSTANTIATE_TEST_SUITE_P(Reader, OutsideData, testing::ValuesIn(Names()), [](const auto& info) {
  std::string name = info.param;
  std::erase(name, '-');
  return name;
});

}  // namespace
