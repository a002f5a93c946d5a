#include "shell/ui/fonts.h"

#include <QtGui/QFont>
#include <QtGui/QFontMetricsF>

namespace shell {
namespace {

// Emoji in colour, wherever players write them: without this a plainer font that has some of them comes first.
[[maybe_unused]] const bool isKnown = [] {
  for (const auto* font : {"Fredoka SemiBold", "Fredoka Medium"})
    QFont::insertSubstitution(QString::fromLatin1(font), QStringLiteral("Noto Color Emoji"));
  return true;
}();

}  // namespace

void OpenFonts() {
  const auto open = [](const char* family, std::initializer_list<int> sizes) {
    QFont font;
    font.setFamily(QString::fromLatin1(family));
    for (const int size : sizes) {
      font.setPixelSize(size);
      QFontMetricsF(font).height();
    }
  };
  open("Fredoka SemiBold", {25, 28, 34, 36, 38, 40, 42, 44, 92});
  open("Phosphor-Fill", {52, 55});
  open("Phosphor-Bold", {42});
}

}  // namespace shell
