#pragma once
#include <QtGui/QColor>
#include <QtGui/QImage>

namespace engine {

// One of several pictures of the same size that lie over one another, without the empty space around what it shows.
struct PictureLayer {
  PictureLayer() = default;
  explicit PictureLayer(const QImage& whole);

  QImage Picture;
  QPoint At;    // its place in the whole
  QSize Whole;  // empty if there is no such picture
  // Where anything is seen, each side from 0 to 1.
  QRectF Extent() const;
};

// Such pictures over one another, each in a colour of its own: a figure and what it wears.
class Stacked {
 public:
  // Only this part of them is kept, each side from 0 to 1; beyond them there is nothing.
  explicit Stacked(const QRectF& part = {0, 0, 1, 1}) : m_part(part) {}

  // The colour multiplies: white takes it, shadows stay dark. None leaves the picture as it is.
  void Add(const PictureLayer& layer, const QColor& tint = {});
  const QImage& Picture() const { return m_picture; }

 private:
  const QRectF m_part;
  QSizeF m_whole;
  QImage m_picture;
};

}  // namespace engine
