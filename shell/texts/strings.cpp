/*
 * Cuts, filters, tags and compares texts. Where characters count, the UTF-8 that comes in is
 * turned into a QString, worked on in UTF-16 units and turned back at the end, and WholeLength
 * keeps cuts out of surrogate pairs. GetEmojiText and GetPlainText are counterparts: one writes
 * characters beyond U+FFFF as sprite tags, the other reads such tags through LetterOf and leaves
 * those it doesn't know as they stand. Nothing is kept between calls but the compiled patterns.
 */
#include "shell/texts/strings.h"

#include <QtCore/QRegularExpression>
#include <QtCore/QString>
#include <QtCore/QStringList>
#include <array>
#include <nlohmann/json.hpp>
#include <optional>
#include <stdexcept>

#include "shell/texts/emojis.h"

namespace shell {
namespace {

// Bytes that are no text become U+FFFD.
QString ToQt(std::string_view text) { return QString::fromUtf8(text.data(), qsizetype(text.size())); }

// The first characters, one fewer where the cut would fall into one.
qsizetype WholeLength(const QString& text, qsizetype length) {
  if (length >= text.size()) return text.size();
  // A high surrogate as the last unit means that its other half lies behind the cut. For two emoji
  // and a length of 1 the result is 0, so callers must cope with an empty cut.
  return length > 0 && text[length - 1].isHighSurrogate() ? length - 1 : length;
}

// What a sprite's tag stands for: a number in the list of emoji, a name there, or a character's own number.
std::optional<char32_t> LetterOf(const QRegularExpressionMatch& tag) {
  if (const QString place = tag.captured(1); !place.isEmpty()) {
    // The pattern lets through at most four digits, so this can't overflow; only the end of the
    // list has to be checked.
    const size_t number = place.toUInt();
    return number < Emojis.size() ? std::optional(Emojis[number].Letter) : std::nullopt;
  }
  const QString name = tag.captured(2);
  // Names go before numbers, since a name made only of the letters a to f would also read as a
  // hexadecimal number.
  for (const auto& [known, letter] : Emojis)
    if (name == QLatin1String(known)) return letter;
  bool isNumber = false;
  const char32_t letter = name.toUInt(&isNumber, 16);
  if (!isNumber) return std::nullopt;
  // Six hexadecimal digits reach up to ffffff, beyond the last code point 10ffff, and may also
  // name half a pair.
  return letter > QChar::LastValidCodePoint || QChar::isSurrogate(letter) ? char32_t(QChar::ReplacementCharacter)
                                                                          : letter;
}

std::optional<std::array<int, 3>> Numbers(std::string_view version) {
  const QStringList parts = ToQt(version).split(u'.');
  if (parts.size() != 3) return std::nullopt;
  std::array<int, 3> numbers{};
  for (int i = 0; i < 3; ++i) {
    bool isNumber = false;
    // Spaces around a number don't count, but "3-beta" is no number and makes the whole version
    // incomparable.
    numbers[size_t(i)] = parts[i].trimmed().toInt(&isNumber);
    if (!isNumber) return std::nullopt;
  }
  return numbers;
}

}  // namespace

std::string TruncateWithEllipsis(std::string_view source, int maxCharacters) {
  const QString text = ToQt(source);
  if (text.size() <= maxCharacters) return std::string(source);
  return text.left(WholeLength(text, maxCharacters)).toStdString() + "...";
}

std::vector<std::string> SplitInParts(std::string_view text, int partLength) {
  if (partLength < 1) throw std::invalid_argument("Part length has to be positive.");
  std::vector<std::string> parts;
  for (QString rest = ToQt(text); !rest.isEmpty();) {
    // A character that takes two units stays whole even in parts of one.
    const qsizetype length = std::max<qsizetype>(WholeLength(rest, partLength), rest[0].isHighSurrogate() ? 2 : 1);
    parts.push_back(rest.left(length).toStdString());
    // At least one unit goes in each round, so the loop ends.
    rest.remove(0, length);
  }
  return parts;
}

std::string RemoveSpecialCharacters(std::string_view text) {
  std::string kept;
  for (const char letter : text)
    if ((letter >= '0' && letter <= '9') || (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z'))
      kept += letter;
  return kept;
}

std::map<std::string, std::string> ToDictionary(std::string_view source) {
  return nlohmann::json::parse(source).get<std::map<std::string, std::string>>();
}

std::string GetEmojiText(std::string_view text) {
  QString written;
  // toUcs4 joins surrogate pairs, so an emoji is one number here and not two halves below 0xFFFF.
  for (const uint letter : ToQt(text).toUcs4()) {
    if (letter > 0xFFFF)
      written += QStringLiteral("<sprite name=\"%1\">").arg(letter, 0, 16);
    else
      written += QChar(letter);
  }
  return written.toStdString();
}

std::string GetPlainText(std::string_view message) {
  static const QRegularExpression sprite(
      QStringLiteral("<sprite(?:=([0-9]{1,4})|(?:=\"[^\"<>]{1,40}\")? name=\"([0-9a-fA-F]{1,6}|[a-z]{1,20})\")>"));
  const QString text = ToQt(message);
  QString plain;
  qsizetype end = 0;
  for (auto all = sprite.globalMatch(text); all.hasNext();) {
    const auto one = all.next();
    const auto letter = LetterOf(one);
    // The end mark stays where it is, so an unknown tag is copied unchanged with the next stretch
    // of text or with the rest.
    if (!letter) continue;
    plain += QStringView(text).mid(end, one.capturedStart() - end);
    plain += QString::fromUcs4(&*letter, 1);
    end = one.capturedEnd();
  }
  plain += QStringView(text).mid(end);
  return plain.toStdString();
}

std::string SplitStringByLines(std::string_view text, int line) {
  // value() gives an empty string for a line that doesn't exist, where an index would not be
  // allowed.
  return ToQt(text).split(u'\n').value(line).toStdString();
}

std::string ColorizeNumbersInText(std::string_view text, const std::string& color) {
  static const QRegularExpression number(QStringLiteral("([0-9]+)"));
  // Escaping comes first, or it would also escape the tags added below. The entities it writes
  // contain no digits, so the pattern finds only numbers of the text itself.
  QString written = ToQt(text).toHtmlEscaped();
  written.replace(number, QStringLiteral("<font color=\"%1\">\\1</font>").arg(QString::fromStdString(color)));
  return written.replace(u'\n', QStringLiteral("<br>")).toStdString();
}

VersionCompare::Result VersionCompare::Compare(std::string_view version0, std::string_view version1) {
  const auto first = Numbers(version0), second = Numbers(version1);
  if (!first || !second) return Result::CANT_COMPARE;
  // Arrays compare from the left, and the first difference decides: for 1.10.0 and 1.9.3 that is
  // 10 against 9.
  if (*first == *second) return Result::EQUAL;
  return *first > *second ? Result::BIGGER : Result::SMALLER;
}

}  // namespace shell
