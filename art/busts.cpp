// Draws the portal's residents as far as the waist, in what they wear, and the newcomers:
//   busts CATALOGUE.json RESIDENTS.json LAYERS FOLDER
#include <QtCore/QFile>
#include <QtCore/QThreadPool>

#include "localportal/bazaar/figures.h"
#include "localportal/bazaar/stock.h"

namespace {

struct Person {
  localportal::Clothes wears;
  FIELDS(wears)
};

std::string TextOf(const char* path) {
  QFile file(QString::fromUtf8(path));
  if (!file.open(QIODevice::ReadOnly)) qFatal("cannot read %s", path);
  return file.readAll().toStdString();
}

}  // namespace

int main(int count, char** words) {
  if (count != 5) qFatal("busts CATALOGUE.json RESIDENTS.json LAYERS FOLDER");
  const localportal::Stock stock(TextOf(words[1]));
  std::map<std::string, Person> people;
  if (!rules::FromJson(TextOf(words[2]), people)) qFatal("cannot read %s", words[2]);
  for (const auto& [gender, clothes] : stock.Listed().newcomers) people["newcomer-" + gender] = {clothes};
  const QString layers = QString::fromUtf8(words[3]), folder = QString::fromUtf8(words[4]);
  QThreadPool pool;
  for (const auto& [key, person] : people)
    pool.start([&, &key = key, &person = person] {
      const QString file = folder + QStringLiteral("/") + QString::fromStdString(key) + QStringLiteral(".png");
      if (!localportal::DrawBust(rules::outfit::Drawn(stock.Dress(person.wears)), layers).save(file))
        qFatal("cannot write %s", qPrintable(file));
    });
  pool.waitForDone();
}
