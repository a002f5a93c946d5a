#include "shell/ui/painted.h"

#include <QtGui/QPainter>
#include <QtQuick/QSGImageNode>
#include <QtQuick/QSGRendererInterface>
#include <cmath>
#include <vector>

namespace shell {
namespace {

// Without a graphics card Qt divides for each pixel of what is stretched 256 times or more, which takes far longer.
constexpr int MostStretched = 128;

// What was drawn, as the renderer has it: in one piece, or the edges and what is stretched between them.
class Canvas : public QSGNode {
 public:
  struct Piece {
    QRectF Place, Shown;
    bool IsSmooth = true;
  };
  void Show(const QImage& image, const std::vector<Piece>& pieces, QQuickWindow& window) {
    std::unique_ptr<QSGTexture> texture(window.createTextureFromImage(image));
    while (childCount() < int(pieces.size())) {
      auto* node = window.createImageNode();
      node->setFlag(OwnedByParent);
      node->setTexture(texture.get());  // the renderer asks for it at once
      appendChildNode(node);
    }
    auto* node = static_cast<QSGImageNode*>(firstChild());
    for (const auto& piece : pieces) {
      node->setTexture(texture.get());
      node->setFiltering(piece.IsSmooth ? QSGTexture::Linear : QSGTexture::Nearest);
      node->setSourceRect(piece.Shown);
      node->setRect(piece.Place);
      node = static_cast<QSGImageNode*>(node->nextSibling());
    }
    m_texture = std::move(texture);  // only now does no piece show the one before
  }

 private:
  std::unique_ptr<QSGTexture> m_texture;
};

}  // namespace

Painted::Painted(QQuickItem* parent) : QQuickItem(parent) {
  setFlag(ItemHasContents);
  connect(this, &Painted::changed, this, [this] {
    if (isVisible()) update();
  });
}

void Painted::SetPixels(const QSize& pixels) {
  if (pixels == m_pixels) return;
  m_pixels = pixels;
  update();
}

void Painted::itemChange(ItemChange change, const ItemChangeData& data) {
  QQuickItem::itemChange(change, data);
  if (change == ItemVisibleHasChanged) update();
  if (change != ItemSceneChange) return;
  if (m_shownIn) disconnect(m_shownIn, nullptr, this, nullptr);
  m_shownIn = data.window;
  if (!m_shownIn) return;
  connect(m_shownIn, &QWindow::widthChanged, this, &Painted::FitToWindow);
  connect(m_shownIn, &QWindow::heightChanged, this, &Painted::FitToWindow);
  FitToWindow();
}

QSGNode* Painted::updatePaintNode(QSGNode* node, UpdatePaintNodeData*) {
  auto* canvas = static_cast<Canvas*>(node);
  if (!isVisible() || m_pixels.isEmpty() || size().isEmpty()) {
    delete canvas;
    return nullptr;
  }
  int edge = Edge() > 0 ? int(std::ceil(Edge() * m_density)) + 1 : 0;  // with one column of what is between
  const int between = 1 + m_pixels.width() / MostStretched;
  if (2 * edge + between >= m_pixels.width()) edge = 0;
  if (canvas && canvas->childCount() != (edge > 0 ? 3 : 1)) delete std::exchange(canvas, nullptr);
  if (!canvas) canvas = new Canvas;  // with all its pieces: a later one would stand in the window's corner
  const QImage image = Draw(edge, between);
  const QSizeF shown = QSizeF(m_pixels) / m_density;  // whole pixels stay sharp
  if (edge == 0) {
    canvas->Show(image, {{{{}, shown}, image.rect()}}, *window());
    return canvas;
  }
  // Without a graphics card a smooth stretch takes longer, and shows the same if no row is scaled.
  const bool isPlain = window()->rendererInterface()->graphicsApi() == QSGRendererInterface::Software &&
                       std::abs(m_density - ScaleOnScreen()) < 0.001;
  const qreal side = edge / m_density, high = image.height();
  canvas->Show(image,
               {{{0, 0, side, shown.height()}, {0, 0, qreal(edge), high}},
                {{side, 0, shown.width() - 2 * side, shown.height()}, {qreal(edge), 0, qreal(between), high}, !isPlain},
                {{shown.width() - side, 0, side, shown.height()}, {qreal(edge + between), 0, qreal(edge), high}}},
               *window());
  return canvas;
}

QImage Painted::Draw(int edge, int between) {
  const int columns = edge > 0 ? 2 * edge + between : m_pixels.width();
  QImage image(columns, m_pixels.height(), QImage::Format_ARGB32_Premultiplied);
  image.fill(Qt::transparent);
  const auto draw = [&](int from, int to, int shift) {
    QPainter painter(&image);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::TextAntialiasing | QPainter::SmoothPixmapTransform);
    if (edge > 0) painter.setClipRect(from, 0, to - from, image.height());
    painter.translate(-shift, 0);
    painter.scale(m_pixels.width() / width(), m_pixels.height() / height());
    paint(&painter);
  };
  draw(0, columns - edge, 0);
  if (edge > 0) draw(columns - edge, columns, m_pixels.width() - columns);
  return image;
}

void Painted::geometryChange(const QRectF& now, const QRectF& before) {
  QQuickItem::geometryChange(now, before);
  if (now.size() != before.size()) FitToWindow();
}

qreal Painted::ScaleOnScreen() const {
  const QPointF unit = mapToScene({0, 1}) - mapToScene({0, 0});
  return std::hypot(unit.x(), unit.y()) * m_shownIn->effectiveDevicePixelRatio();
}

void Painted::FitToWindow() {
  if (!m_shownIn) return;
  // In steps, so that an item that grows or shrinks in passing keeps its texture.
  m_density = std::clamp(std::ceil(ScaleOnScreen() * 2 - 0.01) / 2, 0.5, 4.0);
  SetPixels((size() * m_density).toSize());
}

}  // namespace shell
