#include "slots/platform/locale_texts.h"

#include "core/event_bus.h"
#include "engine/guard.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/translator.h"
#include "slots/platform/account.h"
#include "slots/platform/platform.h"

namespace slots {

LocaleTexts::LocaleTexts() {
  Get<core::UiBus>().On<shell::OnLanguageChanged>(this, [this](const auto&) { FollowLanguage(); });
}

void LocaleTexts::Take(const GetLocaleTexts::Answer& told) {
  if (!told.Strings) return;
  m_texts.clear();
  const auto language = size_t(Get<shell::MobileLocalization>().CurrentLanguageIndex());
  for (const auto& text : *told.Strings)
    if (!text.TextId.empty()) m_texts[text.MachineId].Add(text.TextId, language, text.Text);
  OnChanged();
}

std::string LocaleTexts::Find(int32_t machine, const std::string& key,
                              const std::vector<shell::TextArgument>& arguments) const {
  const auto& packed = Get<shell::MobileLocalization>();
  for (const int32_t table : {machine, Common}) {
    const auto texts = m_texts.find(table);
    if (texts == m_texts.end() || !texts->second.Has(key)) continue;
    return texts->second.Find(key, size_t(packed.CurrentLanguageIndex()), arguments);
  }
  return packed.Find(key, arguments);
}

// Until the platform's new texts are there, the app's own are shown. It hears of one language after the other, so that
// the last one stays. Whoever isn't signed in yet brings theirs along.
engine::Routine LocaleTexts::FollowLanguage() {
  m_texts.clear();
  OnChanged();
  if (!Get<login::KlavionService>().LoginResponse || std::exchange(m_isFollowing, true)) co_return;
  const auto& packed = Get<shell::MobileLocalization>();
  std::string told;
  while (told != packed.GetCurrentLanguageKlavionFormat()) {
    told = packed.GetCurrentLanguageKlavionFormat();
    const ChangeBrandUserLocale call{told};
    const auto done = co_await Get<Platform>().Ask(call);
    if (!done || told != packed.GetCurrentLanguageKlavionFormat()) continue;
    const auto texts = co_await Get<Platform>().Ask(GetLocaleTexts{});
    if (texts && told == packed.GetCurrentLanguageKlavionFormat()) Take(texts.Data);
  }
  m_isFollowing = false;
  Get<Account>().RefreshLobby();  // it names the missions
}

MachineTranslator::MachineTranslator() {
  Get<LocaleTexts>().OnChanged.Add(this, [this] {
    ++m_version;
    Q_EMIT changed();
  });
}

QString MachineTranslator::find(int machine, const QString& key, const QVariantList& arguments) const {
  if (key.isEmpty()) return {};
  const std::string text =
      Get<LocaleTexts>().Find(machine, key.toStdString(), shell::Translator::ToArguments(arguments));
  if (text.empty()) engine::ReportFault("MachineTexts", "No text for '" + key.toStdString() + "'");
  return QString::fromStdString(text);
}

}  // namespace slots
