// The portal's pages for a browser, where the app's links to help, terms and the store lead.
#include <QtCore/QDir>
#include <QtCore/QFile>
#include <QtCore/QRegularExpression>
#include <nlohmann/json.hpp>

#include "localportal/http.h"

namespace localportal {
namespace {

using Page = nlohmann::ordered_json;

QString Packed(const QString& name) {
  QFile file(QStringLiteral(":/packed/pages/") + name);
  return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
}

const std::vector<Page>& AllPages() {
  static const auto pages = [] {
    std::vector<Page> read;
    for (const auto& name : QDir(QStringLiteral(":/packed/pages")).entryList({QStringLiteral("*.json")}, QDir::Files))
      read.push_back(Page::parse(Packed(name).toStdString()));
    return read;
  }();
  return pages;
}

HttpAnswer Write(const Page& page, const std::string& wished) {
  const Page& first = page["parts"][0];
  const std::string language = first["title"].contains(wished) ? wished : "en";
  const auto said = [&](const Page& text) {
    static const QRegularExpression tied(QStringLiteral(" (?=[!?:;»])|(?<=«) "));  // French: no line ends there
    return QString::fromStdString(text[language]).toHtmlEscaped().replace(tied, QStringLiteral("&nbsp;"));
  };
  QString parts, others;
  for (const auto& part : page["parts"])
    if (&part != &first)
      parts += QStringLiteral("<section><h2>%1</h2><p>%2</p></section>\n").arg(said(part["title"]), said(part["text"]));
  for (const auto& other : AllPages())
    if (&other != &page)
      others += QStringLiteral("<a href=\"%1\">%2</a>\n")
                    .arg(QString::fromStdString("/" + language + std::string(other["paths"][0])),
                         said(other["parts"][0]["title"]));
  return {.Body = Packed(QStringLiteral("page.html"))
                      .replace(QLatin1String("{language}"), QString::fromStdString(language))
                      .replace(QLatin1String("{picture}"), QString::fromStdString(page["picture"]))
                      .replace(QLatin1String("{title}"), said(first["title"]))
                      .replace(QLatin1String("{text}"), said(first["text"]))
                      .replace(QLatin1String("{parts}"), parts)
                      .replace(QLatin1String("{others}"), others)
                      .toStdString(),
          .Type = "text/html; charset=utf-8"};
}

HttpAnswer PageAt(std::string path, const std::string& language) {
  if (path.ends_with('/')) path.pop_back();
  for (const auto& page : AllPages())
    if (std::ranges::count(page["paths"], Page(path))) return Write(page, language);
  return {.Status = 404};
}

const Serves pages([](Portal& portal) {
  auto& http = portal.Get<Http>();
  for (const std::string language : {"en", "es", "it", "fr", "pt", "de"})
    for (const auto& path : {"/" + language, "/" + language + "/"})
      http.On(path, [language](const HttpRequest& request) { return PageAt(request.Path.substr(3), language); });
  // These addresses name no language: the browser does.
  http.On("/store/", [](const HttpRequest& request) {
    return PageAt(request.Path, request.Header("Accept-Language").substr(0, 2));
  });
});

}  // namespace
}  // namespace localportal
