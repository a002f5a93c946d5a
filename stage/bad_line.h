#pragma once
#include <QtCore/QPointer>
#include <QtNetwork/QTcpServer>
#include <QtNetwork/QTcpSocket>
#include <string>
#include <vector>

namespace stage {

// A line between the app and the portal that can go bad as only real ones do. Each new connection is a good one.
class BadLine {
 public:
  explicit BadLine(int portalPort);

  // What the app reaches the portal by, for the setting "portal".
  std::string Address() const;

  void Cut();      // both ends learn of it
  void Silence();  // nothing comes from the portal any more, though it hears the app
  void Lose();     // nothing passes any more, either way, and nobody is told

 private:
  struct Pair {
    QPointer<QTcpSocket> App, Portal;
  };
  void Join(QTcpSocket* app);
  void Stop(QTcpSocket* from);

  const int m_portalPort;
  QTcpServer m_server;
  std::vector<Pair> m_pairs;
};

}  // namespace stage
