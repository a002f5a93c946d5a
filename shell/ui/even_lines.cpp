#include "shell/ui/even_lines.h"

#include <QtGui/QFont>
#include <QtGui/QTextLayout>
#include <cmath>

namespace shell {
namespace {

int LinesAt(QTextLayout& layout, qreal width) {
  int lines = 0;
  layout.beginLayout();
  for (auto line = layout.createLine(); line.isValid(); line = layout.createLine(), ++lines) line.setLineWidth(width);
  layout.endLayout();
  return lines;
}

}  // namespace

qreal EvenLines::width(const QString& text, const QString& family, int pixelSize, qreal room) const {
  QFont font(family);
  font.setPixelSize(pixelSize);
  QString breaks = text;
  QTextLayout layout(breaks.replace(u'\n', QChar::LineSeparator), font);
  QTextOption option;
  option.setUseDesignMetrics(true);  // as QML measures
  layout.setTextOption(option);

  const int lines = LinesAt(layout, room);
  if (lines < 2) return room;
  qreal tooNarrow = 0, enough = room;
  while (enough - tooNarrow > 4) {
    const qreal middle = (tooNarrow + enough) / 2;
    (LinesAt(layout, middle) > lines ? tooNarrow : enough) = middle;
  }
  return std::min(room, std::ceil(enough) + 2);
}

}  // namespace shell
