#include "diagnostics/tools/game_console_view.h"

#include <QtGui/QFontMetricsF>

#include "diagnostics/logging/local_time.h"
#include "diagnostics/logging/log_capturer.h"
#include "diagnostics/tools/debug_keys.h"

namespace diagnostics {
namespace {

constexpr int FingersToOpen = 3;
constexpr double CollapsedSize = 60;
constexpr qsizetype LongestShown = 20'000;  // letters of one line

const char* KindOf(LogCapturer::Level level) {
  if (level == LogCapturer::Level::Warning) return "warning";
  return level > LogCapturer::Level::Warning ? "error" : "info";
}

}  // namespace

void GameConsoleView::Awake() {
  auto& keys = Get<DebugKeys>();
  keys.OnRelease(this, [this](const QKeyEvent& key) {
    if (key.key() == Qt::Key_1 && !m_isOpened) SetOpened(true);
  });
  keys.OnFingers(this, [this](int fingers) {
    if (fingers >= FingersToOpen && !m_isOpened) SetOpened(true);
  });
  On("BTN_ConsoleClose", [this] { SetOpened(false); });
  On("BTN_ConsoleSend", [this] { Send(); });
  On("FLD_Console", [this] { Send(); });
  OnText("FLD_Console", [this](const std::string& text) {
    m_input = QString::fromStdString(text);
    Filter();
  });
  On("BTN_ConsoleCommands", [this] {
    Set(m_isListing, !m_isListing);
    Filter();
  });
  OnSelect("BTN_ConsoleCommand", [this](int index) {
    Set(m_isListing, false);
    Set(m_input, m_commands.value(index).toMap().value(QStringLiteral("name")).toString());
  });
  OnSelect("BTN_ConsoleMessage", [this](int row) {
    const uint64_t line = Get<LogCapturer>().Count() - 1 - uint64_t(row);
    if (!m_expanded.erase(line)) m_expanded.insert(line);
    ShowMessages(false);
  });
}

void GameConsoleView::Update(double) {
  if (m_isOpened && m_shown != Get<LogCapturer>().Count()) ShowMessages(false);
}

void GameConsoleView::SetOpened(bool isOpened) {
  Set(m_isOpened, isOpened);
  Set(m_isListing, false);
  if (isOpened)
    ShowMessages(true);
  else
    m_messages.ClearRows();
}

// The newest line is the first row, at the bottom.
void GameConsoleView::ShowMessages(bool isAnew) {
  const auto& lines = Get<LogCapturer>().Lines();
  m_shown = Get<LogCapturer>().Count();
  m_expanded.erase(m_expanded.begin(), m_expanded.lower_bound(m_shown - lines.size()));
  const auto bind = [this, &lines](int row) {
    const auto& line = *(lines.rbegin() + row);
    return QVariantMap{
        {QStringLiteral("text"), QString::fromStdString(line.Text).left(LongestShown)},
        {QStringLiteral("kind"), QLatin1String(KindOf(line.How))},
        {QStringLiteral("time"), QString::fromStdString(LocalTime(QStringLiteral("HH:mm:ss"), line.When))},
        {QStringLiteral("isExpanded"), m_expanded.contains(m_shown - 1 - uint64_t(row))}};
  };
  const auto size = [this, &lines](int row) {
    return m_expanded.contains(m_shown - 1 - uint64_t(row)) ? ExpandedSize((lines.rbegin() + row)->Text)
                                                            : CollapsedSize;
  };
  isAnew ? m_messages.SetRows(int(lines.size()), bind, size) : m_messages.UpdateRows(int(lines.size()), bind, size);
}

double GameConsoleView::ExpandedSize(const std::string& text) const {
  QFont font(QStringLiteral("Fredoka Medium"));
  font.setPixelSize(m_textSize);
  const QRectF needed = QFontMetricsF(font).boundingRect(QRectF(0, 0, m_textWidth, 1e7), Qt::TextWrapAnywhere,
                                                         QString::fromStdString(text).left(LongestShown));
  return std::max(CollapsedSize, needed.height() + CollapsedSize - m_textSize);
}

void GameConsoleView::Send() {
  if (m_input.isEmpty()) return;
  const auto outcome = Get<GameConsole>().CheckCommand(m_input.toStdString());
  if (outcome == GameConsole::Outcome::Unknown) return;
  Set(m_input, "");
  if (outcome == GameConsole::Outcome::ExecutedAndCloses) SetOpened(false);
}

void GameConsoleView::Filter() {
  QVariantList commands;
  for (const auto& command : Get<GameConsole>().CommandsList())
    if (const QString name = QString::fromStdString(command.Command); name.contains(m_input, Qt::CaseInsensitive))
      commands.append(QVariantMap{{QStringLiteral("name"), name},
                                  {QStringLiteral("help"), QString::fromStdString(command.HelpText)}});
  Set(m_commands, commands);
}

}  // namespace diagnostics
