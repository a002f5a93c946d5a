#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QPointF>
#include <QtCore/QStringList>
#include <QtGui/QColor>
#include <QtQuick/QQuickItem>
#include <random>
#include <vector>

#include "engine/app.h"
#include "engine/routine.h"

namespace shell {

// Small pictures that fly: chips, stars, confetti. They are part of the screen like any other item, lie where the scene
// says and are drawn by every renderer. They start all over the item, so a small one is a fountain and a wide one a
// rain. Confetti and ChipBurst are ready to use.
class UiParticles : public QQuickItem, public engine::Piece {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QStringList pictures MEMBER m_pictures)  // names in art/; each particle is one of them …
  Q_PROPERTY(QVariantList colors MEMBER m_colors)     // … in one of these colours, if there are any
  Q_PROPERTY(double rate READ Rate WRITE SetRate)     // new ones each second, for as long as it is above 0
  Q_PROPERTY(double life MEMBER m_life)               // seconds
  Q_PROPERTY(double size MEMBER m_size)
  Q_PROPERTY(double speed MEMBER m_speed)      // units each second
  Q_PROPERTY(double direction MEMBER m_angle)  // in degrees: 0 is up, 90 to the right
  Q_PROPERTY(double spread MEMBER m_spread)    // degrees to either side
  Q_PROPERTY(double gravity MEMBER m_gravity)  // units each second each second, downwards
  Q_PROPERTY(double spin MEMBER m_spin)        // degrees each second, to either side
  Q_PROPERTY(bool turns MEMBER m_turns)        // over and over as they fly, like paper and coins
  // A picture may be a sheet of frames, which play once in each life, row by row.
  Q_PROPERTY(int columns MEMBER m_columns)
  Q_PROPERTY(int rows MEMBER m_rows)
  // Sparks and rain point where they fly, and are drawn out by so many seconds of their way.
  Q_PROPERTY(double stretch MEMBER m_stretch)
  // How much speed, size and life differ from one to the next: 0 not at all, 0.5 by half.
  Q_PROPERTY(double variety MEMBER m_variety)

 public:
  explicit UiParticles(QQuickItem* parent = nullptr);
  ~UiParticles() override { EndLife(); }

  // So many at once.
  Q_INVOKABLE void burst(int count);

  int Flying() const { return int(m_particles.size()); }

 protected:
  QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

 private:
  struct Particle {
    int Look;  // picture and colour
    QPointF At, Speed;
    double Size, Turn, Spin, Age, Life;
  };
  class Node;

  double Rate() const { return m_rate; }
  void SetRate(double rate);
  double Vary(double value) { return value * (1 + m_variety * Random(-1, 1)); }
  double Random(double from, double to) { return std::uniform_real_distribution(from, to)(m_random); }
  void Add();
  void Fly();
  engine::Routine Run();
  void Step(double seconds);

  QStringList m_pictures;
  QVariantList m_colors;
  double m_rate = 0, m_life = 1.2, m_size = 48, m_speed = 700, m_angle = 0, m_spread = 30, m_gravity = 1400,
         m_spin = 180, m_variety = 0.3;
  bool m_turns = false;
  int m_columns = 1, m_rows = 1;
  double m_stretch = 0;

  std::minstd_rand m_random;  // its own: what the game draws is not changed by it
  std::vector<Particle> m_particles;
  double m_due = 0;  // particles that the rate owes
  bool m_isRunning = false;
};

}  // namespace shell
