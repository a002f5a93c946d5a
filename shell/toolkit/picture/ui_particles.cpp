#include "shell/toolkit/picture/ui_particles.h"

#include <QtQuick/QQuickWindow>
#include <QtQuick/QSGImageNode>
#include <algorithm>
#include <cmath>
#include <memory>

#include "shell/ui/pictures.h"

namespace shell {
namespace {

constexpr double FadeOut = 0.25;  // the last part of a life
constexpr size_t Most = 400;

}  // namespace

// Draws on the render thread; it owns what the particles look like. The software renderer knows where a new child lies
// only below a node that moves or fades: below a plain one, particles fly out of the window's corner.
class UiParticles::Node : public QSGTransformNode {
 public:
  std::vector<std::unique_ptr<QSGTexture>> Looks;
  QStringList Names;
  QVariantList Colors;
  double Density = 0;
};

UiParticles::UiParticles(QQuickItem* parent) : QQuickItem(parent) { setFlag(ItemHasContents); }

void UiParticles::SetRate(double rate) {
  m_rate = rate;
  if (rate > 0) Fly();
}

void UiParticles::burst(int count) {
  for (int i = 0; i < count; ++i) Add();
  Fly();
}

void UiParticles::Add() {
  if (m_pictures.isEmpty() || m_particles.size() >= Most) return;
  const int looks = int(m_pictures.size() * std::max(qsizetype(1), m_colors.size()));
  const double angle = (m_angle + Random(-m_spread, m_spread)) * M_PI / 180;
  const double speed = Vary(m_speed);
  m_particles.push_back({.Look = std::uniform_int_distribution(0, looks - 1)(m_random),
                         .At = {Random(0, width()), Random(0, height())},
                         .Speed = {speed * std::sin(angle), -speed * std::cos(angle)},
                         .Size = Vary(m_size),
                         .Turn = m_spin != 0 ? Random(0, 360) : 0,
                         .Spin = Random(-m_spin, m_spin),
                         .Age = 0,
                         .Life = Vary(m_life)});
}

void UiParticles::Fly() {
  if (!m_isRunning) Run();
}

engine::Routine UiParticles::Run() {
  m_isRunning = true;
  while (m_rate > 0 || !m_particles.empty()) {
    co_await engine::NextFrame();
    Step(engine::Loop::Current().FrameTime());
    update();
  }
  m_isRunning = false;
}

void UiParticles::Step(double seconds) {
  for (auto& particle : m_particles) {
    particle.Age += seconds;
    particle.Speed.ry() += m_gravity * seconds;
    particle.At += particle.Speed * seconds;
    particle.Turn += particle.Spin * seconds;
  }
  std::erase_if(m_particles, [](const auto& particle) { return particle.Age >= particle.Life; });
  if (m_rate <= 0 || !isVisible()) return;
  for (m_due += m_rate * seconds; m_due >= 1; --m_due) Add();
}

QSGNode* UiParticles::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
  auto* node = static_cast<Node*>(old);
  const double density =
      std::max(1.0, std::ceil(2 * mapRectToScene({0, 0, 1, 1}).width()) / 2) * window()->effectiveDevicePixelRatio();
  if (node && (node->Names != m_pictures || node->Colors != m_colors || node->Density != density)) {
    delete node;
    node = nullptr;
  }
  if (m_particles.empty()) {
    delete node;
    return nullptr;
  }
  if (!node) {
    node = new Node;
    node->Names = m_pictures;
    node->Colors = m_colors;
    node->Density = density;
    const int pixels = int(std::ceil(m_size * density));
    for (const auto& name : m_pictures)
      for (const auto& color : m_colors.isEmpty() ? QVariantList{QColor(Qt::white)} : m_colors)
        node->Looks.emplace_back(window()->createTextureFromImage(
            Pictures::Read(name, {pixels * m_columns, pixels * m_rows}, color.value<QColor>())));
  }
  while (node->childCount() > int(m_particles.size())) delete node->lastChild();
  while (node->childCount() < int(m_particles.size())) {
    auto* opacity = new QSGOpacityNode;
    auto* place = new QSGTransformNode;
    auto* picture = window()->createImageNode();
    picture->setFiltering(QSGTexture::Linear);
    picture->setTexture(node->Looks.front().get());  // one without a texture crashes the software renderer
    place->appendChildNode(picture);
    opacity->appendChildNode(place);
    node->appendChildNode(opacity);
  }
  auto* next = static_cast<QSGOpacityNode*>(node->firstChild());
  for (const auto& particle : m_particles) {
    auto* place = static_cast<QSGTransformNode*>(next->firstChild());
    auto* picture = static_cast<QSGImageNode*>(place->firstChild());
    auto* look = node->Looks[size_t(particle.Look)].get();
    if (picture->texture() != look) picture->setTexture(look);
    const QSizeF frame(look->textureSize().width() / m_columns, look->textureSize().height() / m_rows);
    const int frames = m_columns * m_rows;
    const int shown = std::min(int(particle.Age / particle.Life * frames), frames - 1);
    picture->setSourceRect({{shown % m_columns * frame.width(), shown / m_columns * frame.height()}, frame});
    QSizeF size = frame.scaled(particle.Size, particle.Size, Qt::KeepAspectRatio);
    const double way = std::hypot(particle.Speed.x(), particle.Speed.y()) * m_stretch;
    size.rheight() += way;
    picture->setRect(QRectF(QPointF(-size.width(), -size.height()) / 2, size));
    QMatrix4x4 matrix;
    matrix.translate(float(particle.At.x()), float(particle.At.y()));
    const double ahead = std::atan2(particle.Speed.x(), -particle.Speed.y()) * 180 / M_PI;
    matrix.rotate(float(way > 0 ? ahead : particle.Turn), 0, 0, 1);
    if (m_turns) matrix.scale(1, float(std::cos(particle.Age * 7 + particle.Look + particle.Life * 9)));
    place->setMatrix(matrix);
    next->setOpacity(std::clamp((particle.Life - particle.Age) / (FadeOut * particle.Life), 0.0, 1.0));
    next = static_cast<QSGOpacityNode*>(next->nextSibling());
  }
  return node;
}

}  // namespace shell
