// Turns a folder of PNG files into pixels as the renderer takes them: width, height and format, then the rows.
#include <QtCore/QDir>
#include <QtGui/QImage>
#include <cstdio>

int main(int argc, char** argv) {
  if (argc != 3) return std::fprintf(stderr, "pixels FROM TO\n"), 2;
  const QDir from(QString::fromLocal8Bit(argv[1])), to(QString::fromLocal8Bit(argv[2]));
  to.mkpath(QStringLiteral("."));
  for (const auto& file : from.entryInfoList({QStringLiteral("*.png")})) {
    QImage image(file.filePath());
    image.convertTo(image.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
    const qint32 head[] = {image.width(), image.height(), image.format(), 0};
    QFile out(to.filePath(file.completeBaseName()));
    const bool isWritten = !image.isNull() && out.open(QIODevice::WriteOnly) &&
                           out.write(reinterpret_cast<const char*>(head), sizeof head) == sizeof head &&
                           out.write(reinterpret_cast<const char*>(image.constBits()), image.sizeInBytes()) > 0;
    if (!isWritten) return std::fprintf(stderr, "%s cannot be packed\n", qPrintable(file.filePath())), 1;
  }
}
