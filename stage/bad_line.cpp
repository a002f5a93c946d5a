#include "stage/bad_line.h"

#include <QtNetwork/QHostAddress>

namespace stage {

BadLine::BadLine(int portalPort) : m_portalPort(portalPort) {
  QObject::connect(&m_server, &QTcpServer::newConnection, &m_server, [this] {
    while (auto* app = m_server.nextPendingConnection()) Join(app);
  });
  m_server.listen(QHostAddress::LocalHost);
}

std::string BadLine::Address() const { return "127.0.0.1:" + std::to_string(m_server.serverPort()); }

void BadLine::Join(QTcpSocket* app) {
  auto* portal = new QTcpSocket(app);
  std::erase_if(m_pairs, [](const Pair& pair) { return !pair.App; });
  m_pairs.push_back({app, portal});
  const auto pass = [](QTcpSocket* from, QTcpSocket* to) {
    QObject::connect(from, &QTcpSocket::readyRead, to, [from, to] { to->write(from->readAll()); });
    // The one end closes when the other has.
    QObject::connect(from, &QTcpSocket::disconnected, to, [to] { to->disconnectFromHost(); });
  };
  pass(app, portal);
  pass(portal, app);
  QObject::connect(portal, &QTcpSocket::errorOccurred, app, [app] { app->disconnectFromHost(); });
  QObject::connect(app, &QTcpSocket::disconnected, app, &QObject::deleteLater);
  portal->connectToHost(QHostAddress::LocalHost, quint16(m_portalPort));
}

void BadLine::Cut() {
  for (const auto& pair : m_pairs)
    if (pair.App) pair.App->abort();
}

void BadLine::Silence() {
  for (const auto& pair : m_pairs) Stop(pair.Portal);
}

void BadLine::Lose() {
  for (const auto& pair : m_pairs) {
    Stop(pair.App);
    Stop(pair.Portal);
  }
}

void BadLine::Stop(QTcpSocket* from) {
  if (!from) return;
  QObject::disconnect(from, &QTcpSocket::readyRead, nullptr, nullptr);
  // What arrives is read and forgotten.
  QObject::connect(from, &QTcpSocket::readyRead, from, [from] { from->readAll(); });
}

}  // namespace stage
