/*
 * Holds the texts of all languages and fills in their arguments. AddPacked reads the JSON tables
 * from the app's resources and writes over what is there, while Add only fills gaps, so packed
 * texts win. Both pass texts through Tied on the way in, so Find has only to choose between the
 * singular and the plural form and let Filled put the arguments in place. Languages are indices
 * into MobileLocalization::Languages, and the forms of a key are stored in the same order.
 */
#include "shell/texts/text_table.h"

#include <QtCore/QDirIterator>
#include <QtCore/QFile>
#include <nlohmann/json.hpp>

#include "engine/guard.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"

namespace shell {
namespace {

using Json = nlohmann::ordered_json;
const QString Folder = QStringLiteral(":/packed/texts");

// Singular only for one; the French also say it of nothing.
bool IsOne(int64_t number, size_t language) {
  const bool isFrench = std::string_view(MobileLocalization::Languages[language]) == MobileLocalization::FR;
  return number == 1 || (number == 0 && isFrench);
}

// The French put a space before such signs, at which no line may end.
std::string Tied(std::string text, size_t language) {
  if (std::string_view(MobileLocalization::Languages[language]) != MobileLocalization::FR) return text;
  // The sign itself stays and only the space before it is replaced: "Prêt !" keeps its look but
  // can't break before the mark.
  for (const char* sign : {" !", " ?", " :", " ;"})
    for (size_t at = 0; (at = text.find(sign, at)) != text.npos; ++at) text.replace(at, 1, "\u00a0");
  return text;
}

std::string Written(const TextArgument& argument) {
  if (const auto* text = std::get_if<std::string>(&argument.Value)) return *text;
  // Numbers get separators, so 1234567 becomes 1.234.567 in Spanish. Whoever wants bare digits has
  // to pass them as text.
  return ToQuantityFormatString(std::get<int64_t>(argument.Value));
}

std::string Filled(const std::string& text, const std::vector<TextArgument>& arguments) {
  std::string filled;
  for (size_t i = 0; i < text.size(); ++i) {
    // Places have a single digit, so {0} to {9} are found and {10} is ordinary text.
    const bool isPlace = text[i] == '{' && i + 2 < text.size() && text[i + 2] == '}' && std::isdigit(text[i + 1]);
    // The count of arguments stands for "no such argument"; a place without one then stays in the
    // text as written.
    const size_t number = isPlace ? size_t(text[i + 1] - '0') : arguments.size();
    if (number < arguments.size()) {
      filled += Written(arguments[number]);
      // With the loop's own step this passes all three characters. What was filled in is not
      // searched again, so an argument that contains "{1}" appears just so.
      i += 2;
    } else {
      filled += text[i];
    }
  }
  return filled;
}

}  // namespace

void TextTable::AddPacked() {
  for (QDirIterator files(Folder, {QStringLiteral("*.json")}, QDir::Files); files.hasNext();) {
    QFile file(files.next());
    const std::string name = file.fileName().toStdString();
    engine::Guarded(name, [&] {
      if (!file.open(QIODevice::ReadOnly)) throw std::runtime_error("cannot be read");
      const Json table = Json::parse(file.readAll().toStdString());
      for (const auto& [key, texts] : table.items()) {
        // A key that occurs in several tables has the forms of the one read last.
        auto& forms = m_texts[key];
        for (size_t i = 0; i < Languages; ++i) {
          // at() throws if a language is missing, which ends the reading of this table; keys
          // before it have already been stored.
          const auto& text = texts.at(MobileLocalization::Languages[i]);
          if (text.is_array())
            forms[i] = {Tied(text.at(0).get<std::string>(), i), Tied(text.at(1).get<std::string>(), i)};
          else
            forms[i] = {{}, Tied(text.get<std::string>(), i)};
        }
      }
    });
  }
}

void TextTable::Add(const std::string& key, size_t language, std::string text) {
  // The plural form tells whether there is a text, since one without a singular has only that.
  auto& known = m_texts[key][language].Many;
  if (!known.empty()) return;
  // A backslash followed by n, as two characters, becomes a real line break.
  for (size_t at = 0; (at = text.find("\\n", at)) != text.npos;) text.replace(at, 2, "\n");
  known = Tied(std::move(text), language);
}

std::vector<std::string> TextTable::KeysWith(std::string_view beginning) const {
  std::vector<std::string> keys;
  // The map has no order, so neither have the keys returned.
  for (const auto& [key, forms] : m_texts)
    if (key.starts_with(beginning)) keys.push_back(key);
  return keys;
}

// The language has to be below Languages, as it is used as an index. The result is also empty if
// the key is known but has no text in this language.
std::string TextTable::Find(std::string_view key, size_t language, const std::vector<TextArgument>& arguments) const {
  const auto found = m_texts.find(key);
  if (found == m_texts.end()) return {};
  const Forms& forms = found->second[language];
  // The first whole number decides the form, wherever it stands: with "Ana", 1 and 5 it is the 1.
  const auto number = std::find_if(arguments.begin(), arguments.end(),
                                   [](const auto& one) { return std::holds_alternative<int64_t>(one.Value); });
  const bool isOne =
      !forms.One.empty() && number != arguments.end() && IsOne(std::get<int64_t>(number->Value), language);
  return Filled(isOne ? forms.One : forms.Many, arguments);
}

}  // namespace shell
