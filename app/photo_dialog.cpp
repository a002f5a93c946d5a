#include "photo_dialog.h"

#include <QtCore/QDir>
#include <QtCore/QStandardPaths>
#include <QtGui/QImageReader>
#include <QtGui/QWindow>

#include "engine/scenes.h"

void PhotoDialog::Pick(const std::string& title, engine::Reply<std::string> reply) {
  if (m_dialog) return reply.Fail(engine::Status::Cancelled, "it is open already");
  QStringList kinds;
  const auto readable = QImageReader::supportedImageFormats();
  for (const char* format : {"jpg", "jpeg", "png", "webp", "heic", "bmp"})
    if (readable.contains(format)) kinds += QStringLiteral("*.") + QString::fromLatin1(format);
  const QString pictures = QStandardPaths::writableLocation(QStandardPaths::PicturesLocation);
  const QString folder = QDir(pictures).exists() ? pictures : QDir::homePath();
  m_dialog = new QFileDialog(nullptr, QString::fromStdString(title), folder, kinds.join(QLatin1Char(' ')));
  m_dialog->setAttribute(Qt::WA_DeleteOnClose);
  m_dialog->setFileMode(QFileDialog::ExistingFile);
  m_dialog->winId();  // so that it has a window, which stays above the app's
  m_dialog->windowHandle()->setTransientParent(&Get<engine::Scenes>().Window());
  QObject::connect(m_dialog, &QDialog::finished, m_dialog, [dialog = m_dialog.data(), reply](int result) {
    const QStringList chosen = dialog->selectedFiles();
    if (result == QDialog::Accepted && !chosen.isEmpty()) return reply.Succeed(chosen.front().toStdString());
    reply.Fail(engine::Status::Cancelled, "nothing was chosen");
  });
  m_dialog->open();
}
