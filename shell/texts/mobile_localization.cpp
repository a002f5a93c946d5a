#include "shell/texts/mobile_localization.h"

#include <QtCore/QRandomGenerator>
#include <algorithm>

#include "content/language_provider_service.h"
#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "engine/guard.h"
#include "net/login_event.h"
#include "profile/texts.h"

namespace shell {
namespace {

constexpr const char* Locales[] = {"en-US", "es-ES", "it-IT", "fr-FR", "pt-PT", "de-DE"};

struct TranslationContentTextEntry {
  std::string lang, text;
  FIELDS(lang, text)
};
struct TranslationContentEntry {
  std::string key;
  std::vector<TranslationContentTextEntry> texts;
  FIELDS(key, texts)
};
struct TranslationContent {
  std::vector<TranslationContentEntry> entries;
  FIELDS(entries)
};

class TextsForServices : public profile::ITexts {
  std::string Text(const std::string& key) const override { return MobileLocalization::Get(key); }
  std::string Language() const override { return Get<MobileLocalization>().CurrentLanguage(); }
};
const engine::Provides<profile::ITexts, TextsForServices> provides;

int IndexOf(std::string_view language) {
  const auto& all = MobileLocalization::Languages;
  const auto found = std::find(all.begin(), all.end(), language);
  return found == all.end() ? -1 : int(found - all.begin());
}

}  // namespace

MobileLocalization::MobileLocalization() {
  m_table.AddPacked();
  Get<core::F7nBus>().On<net::OnLoginEvent>(this, [this](const auto&) { TakeFromAccount(); });
}

engine::Routine MobileLocalization::TakeFromAccount() {
  const auto& preferences = Get<core::PlayerPrefService>();
  co_await engine::Until([&preferences] { return !preferences.IsReading(); });
  const std::string language = preferences.GetString(core::PlayerPrefUtils::LanguageKey, m_language);
  if (language == m_language || IndexOf(language) < 0) co_return;
  SetLanguage(language);
  Get<content::LanguageProviderService>().SetLanguage(language);
}

std::string MobileLocalization::Find(std::string_view key, const std::vector<TextArgument>& arguments) const {
  return m_table.Find(key, size_t(m_index), arguments);
}

std::string MobileLocalization::GetOr(std::string_view key, std::string otherwise) {
  std::string text = Get(key);
  return text.empty() ? otherwise : text;
}

std::string MobileLocalization::FindAny(std::string_view beginning) const {
  const auto keys = m_table.KeysWith(beginning);
  return keys.empty() ? std::string() : Find(keys[QRandomGenerator::global()->bounded(uint32_t(keys.size()))]);
}

std::string MobileLocalization::GetOrText(const std::string& keyOrText) {
  const bool isKey = std::all_of(keyOrText.begin(), keyOrText.end(), [](unsigned char letter) {
    return std::isupper(letter) || std::isdigit(letter) || letter == '_';
  });
  if (!isKey) return keyOrText;
  const std::string text = Get(keyOrText);
  return text.empty() && keyOrText.find('_') == keyOrText.npos ? keyOrText : text;
}

void MobileLocalization::SetLanguage(const std::string& language) {
  m_language = language;
  if (const int index = IndexOf(language); index >= 0) m_index = index;
  if (m_isInitialized) m_changed();
  Get<core::UiBus>().Send(OnLanguageChanged());
}

std::string MobileLocalization::GetCurrentLanguageKlavionFormat() const {
  const int index = IndexOf(m_language);
  return index >= 0 ? Locales[index] : Locales[1];
}

void MobileLocalization::ParseLocalizationData(const std::string& fileText, bool) {
  TranslationContent content;
  if (!core::FromJson(fileText, content)) {
    engine::ReportFault("MobileLocalization", "The text file is malformed; the texts stay as they are");
    return;
  }
  for (const auto& entry : content.entries)
    for (const auto& text : entry.texts)
      if (const int language = IndexOf(text.lang); language >= 0) m_table.Add(entry.key, size_t(language), text.text);
  m_isInitialized = true;
  m_changed();
}

}  // namespace shell
