#pragma once
#include <QtGui/QImage>
#include <QtQml/QQmlEngine>
#include <optional>

#include "engine/app.h"
#include "engine/latest.h"

namespace shell {

// Fetches a picture from the web for whoever shows it:
//   RemotePicture { id: remote; address: element.imgUrl }
//   PaintedPicture { image: remote.image }
// Another address drops the picture, also one that is still on its way. What live ops have fetched is there at once.
class RemotePicture : public QObject, public engine::Piece {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString address READ Address WRITE SetAddress NOTIFY changed)
  // How high and wide it is shown at most; no more is kept than that needs on the finest screen. 0 keeps all of it.
  Q_PROPERTY(int shownSize MEMBER m_shownSize)
  Q_PROPERTY(int retries MEMBER m_retries)  // after a failure, each after a pause
  // None until it is there, or if there is none.
  Q_PROPERTY(QImage image MEMBER m_image NOTIFY changed)
  Q_PROPERTY(bool isMissing MEMBER m_isMissing NOTIFY changed)  // there is none, and nobody looks for it any more
  Q_PROPERTY(QSize size READ Size NOTIFY changed)

 public:
  static constexpr double PauseBeforeRetry = 3;
  static constexpr int LeastPixels = 8;  // servers send such a dot in place of a picture that is gone

  using QObject::QObject;
  ~RemotePicture() override { EndLife(); }

  QString Address() const { return m_address; }
  void SetAddress(const QString& address);
  QSize Size() const { return m_image.size(); }

 Q_SIGNALS:
  void changed();

 private:
  engine::Routine Load(std::string address);

  QString m_address;
  int m_shownSize = 0;
  int m_retries = 0;
  bool m_isMissing = false;
  QImage m_image;
  engine::Latest m_loading;
};

}  // namespace shell
