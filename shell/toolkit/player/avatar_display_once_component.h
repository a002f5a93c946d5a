#pragma once
#include <QtGui/QImage>

#include "engine/component.h"
#include "engine/latest.h"
#include "shell/toolkit/player/avatars_manager.h"

namespace shell {

// Loads one player's picture and shows the profile when the player is touched. It may be given another player at any
// time, as happens in the rows of a list: a picture that comes too late is dropped. UserAvatar draws it.
class AvatarDisplayOnceComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  // Without any of the three it is the signed-in player. A list may know no ids.
  Q_PROPERTY(QString userId MEMBER m_userId NOTIFY bound)
  Q_PROPERTY(QString userName MEMBER m_userName NOTIFY bound)
  Q_PROPERTY(QString avatarUrl MEMBER m_avatarUrl NOTIFY bound)
  Q_PROPERTY(int display MEMBER m_display NOTIFY bound)    // an AvatarDisplay
  Q_PROPERTY(QString origin MEMBER m_origin NOTIFY bound)  // goes with the wish for a profile: "CHAT"
  // For lists that know no addresses: finds out the player's own.
  Q_PROPERTY(bool looksUp MEMBER m_looksUp NOTIFY bound)
  // None while it is on its way, or if there is none.
  Q_PROPERTY(QImage photo MEMBER m_photo NOTIFY changed)
  // Whoever has no photo gets one of the app's pictures, always the same; empty until that is known.
  Q_PROPERTY(QString standIn MEMBER m_standIn NOTIFY changed)

 public:
  explicit AvatarDisplayOnceComponent(QObject* parent = nullptr);

 Q_SIGNALS:
  void bound();

 private:
  struct User {
    std::string Id, Name, AvatarUrl;
    bool IsKnown = true;  // else the address is being looked up
    bool operator==(const User&) const = default;
    std::string Key() const;  // one for each player, whatever a list knows of them
  };
  void Awake() override;
  void Update(double) override;
  User Bound() const;
  void Load(const User& user);
  engine::Routine Fetch(User user);
  void OpenProfile() const;

  QString m_userId, m_userName, m_avatarUrl, m_origin;
  int m_display = int(AvatarDisplay::HD);
  bool m_looksUp = false;
  QImage m_photo;
  QString m_standIn;
  User m_shown;
  engine::Latest m_loading;
  bool m_isToLoad = true;
};

}  // namespace shell
