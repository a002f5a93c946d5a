#pragma once
#include <QtCore/QVariant>

#include "engine/component.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace portal {

namespace liveops_api = quillongames::api::liveops;

// What can stand above a lobby: banners that take turns, and a tile for each kind of game. MainHeader draws it; each
// banner and tile is a shortcut that leads on by itself.
class MainHeaderWidget : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList banners MEMBER m_banners NOTIFY changed)        // { shortcut, title }
  Q_PROPERTY(QVariantList categories MEMBER m_categories NOTIFY changed)  // each a Shortcut

 public:
  using Component::Component;

  void SetData(const liveops_api::Carousel& carousel, const liveops_api::GameCategories& gameCategories);

 private:
  QVariantList m_banners, m_categories;
};

}  // namespace portal
