// Emoji in colour, wherever players write them: without this a plainer font that has some of them comes first.
#include <QtGui/QFont>

namespace {

[[maybe_unused]] const bool isKnown = [] {
  for (const auto* font : {"Fredoka SemiBold", "Fredoka Medium"})
    QFont::insertSubstitution(QString::fromLatin1(font), QStringLiteral("Noto Color Emoji"));
  return true;
}();

}  // namespace
