// Turns a folder of PNG files into pixels as the renderer takes them: width, height, format and a row's bytes, then the
// rows. A list of all names and sizes tells how large a picture is before it is unpacked.
#include <QtCore/QDir>
#include <QtGui/QImage>
#include <algorithm>
#include <cstdio>

namespace {

// Renderers copy what covers all that lies below, and skip that. It needs no fourth byte.
bool IsOpaque(const QImage& image) {
  for (int y = 0; y < image.height(); ++y) {
    const auto* row = reinterpret_cast<const QRgb*>(image.constScanLine(y));
    if (std::any_of(row, row + image.width(), [](QRgb pixel) { return qAlpha(pixel) != 255; })) return false;
  }
  return true;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc != 4) return std::fprintf(stderr, "pixels FROM TO LIST\n"), 2;
  const QDir from(QString::fromLocal8Bit(argv[1])), to(QString::fromLocal8Bit(argv[2]));
  to.mkpath(QStringLiteral("."));
  QByteArray sizes;
  for (const auto& file : from.entryInfoList({QStringLiteral("*.png")})) {
    QImage image(file.filePath());
    image.convertTo(QImage::Format_ARGB32_Premultiplied);
    if (IsOpaque(image)) image.convertTo(QImage::Format_RGB888);
    const qint32 head[] = {image.width(), image.height(), image.format(), qint32(image.bytesPerLine())};
    QFile out(to.filePath(file.completeBaseName()));
    const bool isWritten = !image.isNull() && out.open(QIODevice::WriteOnly) &&
                           out.write(reinterpret_cast<const char*>(head), sizeof head) == sizeof head &&
                           out.write(reinterpret_cast<const char*>(image.constBits()), image.sizeInBytes()) > 0;
    if (!isWritten) return std::fprintf(stderr, "%s cannot be packed\n", qPrintable(file.filePath())), 1;
    sizes +=
        file.completeBaseName().toUtf8() + ' ' + QByteArray::number(head[0]) + ' ' + QByteArray::number(head[1]) + '\n';
  }
  QFile list(QString::fromLocal8Bit(argv[3]));
  return list.open(QIODevice::WriteOnly) && list.write(sizes) == sizes.size() ? 0 : 1;
}
