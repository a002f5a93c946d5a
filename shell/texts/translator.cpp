/*
 * Carries texts and amounts between QML and the localization. Values from QML become
 * TextArguments, which MobileLocalization fills into the text of the current language, and results
 * go back as QString. A language change arrives on the UiBus and leaves as the signal
 * languageChanged, on which QML reads the language again.
 */
#include "shell/texts/translator.h"

#include <cmath>

#include "core/event_bus.h"
#include "engine/guard.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"

namespace shell {
namespace {

TextArgument ToArgument(const QVariant& value) {
  const double number = value.toDouble();
  const bool isNumber = value.typeId() != QMetaType::QString && value.canConvert<double>();
  // Only whole numbers go on as integers, which can choose between singular and plural: 3.0
  // becomes 3, but 2.5 goes on as text. A string "3" stays text as well.
  if (isNumber && number == std::floor(number)) return value.toLongLong();
  return value.toString().toStdString();
}

}  // namespace

Translator::Translator() {
  Get<core::UiBus>().On<OnLanguageChanged>(this, [this](const auto&) { Q_EMIT languageChanged(); });
}

QString Translator::Language() const { return QString::fromStdString(Get<MobileLocalization>().CurrentLanguage()); }

std::vector<TextArgument> Translator::ToArguments(const QVariantList& values) {
  std::vector<TextArgument> all;
  for (const auto& value : values) all.push_back(ToArgument(value));
  return all;
}

QString Translator::find(const QString& key, const QVariantList& arguments) const {
  // An empty key quietly gives an empty text; only a key that was named and not found is reported.
  if (key.isEmpty()) return {};
  const std::string text = Get<MobileLocalization>().Find(key.toStdString(), ToArguments(arguments));
  if (text.empty()) engine::ReportFault("Texts", "Localization key not found: '" + key.toStdString() + "'");
  return QString::fromStdString(text);
}

QString Translator::findOr(const QString& key, const QString& otherwise) const {
  return QString::fromStdString(MobileLocalization::GetOr(key.toStdString(), otherwise.toStdString()));
}

QVariant Translator::pick(const QVariantMap& alternatives, const QVariant& otherwise) const {
  // The keys of the alternatives have to be spelled exactly like the current language, or the
  // other value is taken.
  return alternatives.value(Language(), otherwise);
}

QString Translator::amount(double number, int decimals) const {
  return QString::fromStdString(ToQuantityFormatString(number, decimals));
}
// The defaults apply: at most two decimals, with separators.
QString Translator::shortAmount(double number) const { return QString::fromStdString(ToShortcutFormatString(number)); }

}  // namespace shell
