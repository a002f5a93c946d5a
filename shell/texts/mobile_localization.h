#pragma once
#include <QtCore/QLocale>
#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/app.h"
#include "engine/routine.h"
#include "engine/signal.h"
#include "shell/texts/text_table.h"

namespace shell {

// On the UI bus: the app speaks another language now. Sent after every screen has its new texts.
struct OnLanguageChanged {};

// The app's texts by key, in the player's language. They lie in ROOM/packed/texts/*.json, each key with its text in
// all six languages. In QML use Texts, which writes the labels anew when the language changes.
class MobileLocalization : public engine::Service {
 public:
  static constexpr std::array Languages = {"en", "es", "it", "fr", "pt", "de"};
  static constexpr const char *EN = "en", *ES = "es", *IT = "it", *FR = "fr", *PT = "pt", *DE = "de";
  static constexpr int LANGUAGES_AMOUNT = Languages.size();

  MobileLocalization();

  // The text of a key; empty if there is none. {0}, {1} … stand for the arguments. A number is written as the
  // language does, and the first one chooses between singular and plural.
  //   MobileLocalization::Get("WIN_CHIPS", 1500, name)
  template <class... Arguments>
  static std::string Get(std::string_view key, Arguments&&... arguments) {
    return engine::App::Current().Get<MobileLocalization>().Find(key, {TextArgument(arguments)...});
  }
  std::string Find(std::string_view key, const std::vector<TextArgument>& arguments = {}) const;

  // For names of what may be newer than the app: what to say if it has no text for it.
  static std::string GetOr(std::string_view key, std::string otherwise);

  // For texts that may be a key or ready to be shown. A key is in upper case; one that no table holds gives nothing,
  // unless it is a single word: then the backend may mean it, as in "VIP".
  static std::string GetOrText(const std::string& keyOrText);

  // One of the texts whose keys begin so, any of them as likely as another; empty if there is none.
  std::string FindAny(std::string_view beginning) const;

  // One of the six codes, in lower case. Any other is kept as it is, and the texts stay in the language before.
  void SetLanguage(const std::string& language);
  const std::string& CurrentLanguage() const { return m_language; }
  int CurrentLanguageIndex() const { return m_index; }
  static std::vector<std::string> GetLanguages() { return {Languages.begin(), Languages.end()}; }
  static int GetTotalLanguages() { return LANGUAGES_AMOUNT; }
  // For dates and the marks in numbers. English is Britain's.
  QLocale Locale() const {
    return CurrentLanguageIndex() == 0 ? QLocale(QLocale::English, QLocale::UnitedKingdom)
                                       : QLocale(QString::fromLatin1(Languages[size_t(m_index)]));
  }
  // "en-US", "es-ES" …, as the slots' backend wants it.
  std::string GetCurrentLanguageKlavionFormat() const;

  // Takes up more texts, from a file that came later: {"entries": [{"key", "texts": [{"lang", "text"}]}]}. Those
  // that the app was packed with stay. From the first such file on, the localization counts as initialized.
  void ParseLocalizationData(const std::string& fileText, bool extended = false);
  bool Initialized() const { return m_isInitialized; }

  // The texts have changed. Screens in QML need not ask for it. Before the localization is initialized, only
  // OnLanguageChanged on the UI bus tells of a new language.
  void OnLanguageChange(engine::Owner* owner, std::function<void()> action) { m_changed.Add(owner, std::move(action)); }

 private:
  using Piece::Get;
  engine::Routine TakeFromAccount();

  TextTable m_table;
  std::string m_language = ES;
  int m_index = 1;
  bool m_isInitialized = false;
  engine::Signal<> m_changed;
};

}  // namespace shell
