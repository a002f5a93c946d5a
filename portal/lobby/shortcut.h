#pragma once
#include <QtCore/QMetaType>
#include <QtCore/QString>
#include <memory>
#include <string>

#include "quillongames/api/liveops/operation.pb.h"

namespace portal {

// One tile of the lobby, as QML lays it out: what it leads to, and how it looks. Its control is named like its
// picture's address, by which tutorials and statistics know it.
struct Shortcut {
  Q_GADGET
  Q_PROPERTY(QString name MEMBER Name)
  Q_PROPERTY(QString picture MEMBER Picture)
  Q_PROPERTY(QString effect MEMBER Effect)
  Q_PROPERTY(QString hue MEMBER Hue)
  Q_PROPERTY(QString address MEMBER Address)

 public:
  bool operator==(const Shortcut&) const = default;

  QString Name;     // its control's
  QString Picture;  // one of the app's own, until the one at the address has arrived
  QString Effect;   // a second one, where there is room
  QString Hue;
  QString Address;
  std::string TitleKey;
  quillongames::api::liveops::GameType GameType = quillongames::api::liveops::GAME_TYPE_INVALID;
  std::shared_ptr<const quillongames::api::liveops::LobbyElement> Element;
};

}  // namespace portal
