#include "profile/public_page.h"

#include <QtCore/QUrl>
#include <array>

#include "engine/preferences.h"
#include "engine/web.h"

namespace profile {
namespace {

constexpr std::array Locales = {"en", "es", "it", "fr", "pt", "de"};
constexpr const char *ReputationKey = "tmp_reputation", *DescriptionKey = "tmp_description";

// What stands between two marks, the first one sought from a place on; empty if a mark is missing.
std::string Between(const std::string& page, size_t from, const std::string& start, const std::string& end) {
  if (from == page.npos) return {};
  const size_t begin = page.find(start, from);
  if (begin == page.npos) return {};
  const size_t close = page.find(end, begin + start.size());
  return close == page.npos ? std::string() : page.substr(begin + start.size(), close - begin - start.size());
}

std::string Without(std::string text, const std::string& mark) {
  for (size_t at = 0; (at = text.find(mark, at)) != text.npos;) text.erase(at, mark.size());
  return text;
}

std::string ReputationIn(const std::string& page, const std::string& name) {
  const std::string after = Between(page, 0, "/player/" + name + "/reputation/", "</a>");
  for (const char* mark : {"<strong class='rep-pos'>", "<strong class='rep-neg'>"})
    if (after.find(mark) != after.npos) return Between(after, 0, mark, "</strong>");
  const size_t tag = after.find('>');
  return tag == after.npos ? std::string() : after.substr(tag + 1);
}

}  // namespace

int PublicPage::GetLocaleIdx(const std::string& locale) {
  for (size_t i = 0; i < Locales.size(); ++i)
    if (locale == Locales[i]) return int(i);
  return 0;
}

void PublicPage::LoadFakeData(engine::Owner* owner, std::function<void()> isFinished, const std::string& username,
                              const std::string& locale) {
  qWarning("FAKE DATA!!!! : THIS DATA MUST BE COLLECTED FROM GRPC");
  const std::string site =
      engine::App::Current().Setting(std::string("public-page-") + Locales[size_t(GetLocaleIdx(locale))]);
  const std::string name = QUrl::toPercentEncoding(QString::fromStdString(username)).toStdString();
  Get<engine::Web>().Get(site + "player/" + name,
                         {owner, [name, isFinished = std::move(isFinished)](const auto& answer) {
                            const std::string page = answer ? answer.Data.Body : std::string();
                            const std::string description = Between(page, page.find("globoB gris"), "<p>", "</div>");
                            auto& preferences = Get<engine::Preferences>();
                            preferences.SetString(DescriptionKey, Without(Without(description, "<p>"), "</p>"));
                            preferences.SetString(ReputationKey, ReputationIn(page, name));
                            preferences.Save();
                            isFinished();
                          }});
}

std::string PublicPage::Reputation() const { return Get<engine::Preferences>().GetString(ReputationKey); }
std::string PublicPage::Description() const { return Get<engine::Preferences>().GetString(DescriptionKey); }

}  // namespace profile
