#pragma once
#include <QtCore/QVariantMap>

#include "engine/component.h"
#include "engine/latest.h"
#include "engine/reply.h"

namespace tables {

// What the player can do with somebody who sits at a table. The menu comes once it is known how they stand to one
// another; AvatarMenu.qml shows it.
class AvatarOptionsController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(QVariantMap player MEMBER m_player NOTIFY changed)  // id, name, avatar
  Q_PROPERTY(bool isFriend MEMBER m_isFriend NOTIFY changed)
  Q_PROPERTY(bool isBlackListed MEMBER m_isBlackListed NOTIFY changed)

 public:
  explicit AvatarOptionsController(QObject* parent = nullptr) : Component(parent) {}

  void Show(const std::string& id, const std::string& name, const std::string& avatar);
  void Hide();

 private:
  void Awake() override;
  engine::Routine ReadRelation();
  void Vote(bool isLike);
  // Tells how it went, by name, and closes the menu.
  template <class Response>
  engine::Reply<Response> Told(const char* done, const char* failed);

  std::string m_id, m_name;
  QVariantMap m_player;
  bool m_isShown = false, m_isFriend = false, m_isBlackListed = false;
  engine::Latest m_reading;
};

}  // namespace tables
