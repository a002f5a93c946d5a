/*
 * Turns a chat message and its sender's name into styled text in which only the tags added here
 * count as markup.
 */
#include "shell/toolkit/chat/safe_text.h"

#include "shell/texts/strings.h"

namespace shell {
namespace {

QString Escaped(const QString& text) { return text.toHtmlEscaped().replace(u'\n', QStringLiteral("<br>")); }

}  // namespace

QString SafeText::chat(const QString& sender, const QColor& senderColor, const QString& message) const {
  // Emoji tags are read before escaping, which would turn their brackets into &lt; and hide them
  // from the pattern.
  const QString said = Escaped(QString::fromStdString(GetPlainText(message.toStdString())));
  if (sender.isEmpty()) return said;
  // One arg() call fills all places at once, so a "%3" in a name stays text.
  return QStringLiteral("<font color=\"%1\">%2</font>&nbsp; %3").arg(senderColor.name(), Escaped(sender), said);
}

}  // namespace shell
