#include "engine/web_form.h"

#include <QtCore/QUrl>

namespace engine {

std::string Encoded(const WebPairs& fields) {
  std::string all;
  const auto encode = [](const std::string& text) {
    return QUrl::toPercentEncoding(QString::fromStdString(text)).toStdString();
  };
  for (const auto& [name, value] : fields) all += (all.empty() ? "" : "&") + encode(name) + "=" + encode(value);
  return all;
}

}  // namespace engine
