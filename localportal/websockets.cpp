#include "localportal/websockets.h"

#include <QtNetwork/QHostAddress>
#include <QtNetwork/QNetworkRequest>
#include <QtWebSockets/QWebSocket>
#include <QtWebSockets/QWebSocketServer>

#include "engine/guard.h"
#include "engine/loop.h"
#include "engine/transit.h"

namespace localportal {

using engine::Transit;

namespace {

constexpr size_t MostLines = 1'000;
constexpr int MostMessages = 200;  // from one line in a second
constexpr quint64 LongestMessage = 64 * 1024;
constexpr qint64 MostUnread = 8 << 20;  // bytes

}  // namespace

struct SocketLine::State {
  QPointer<QWebSocket> Socket;
  std::string Path;
  std::map<std::string, std::string> Headers;  // in small letters
  uint64_t Parcel = 0;
  int Messages = 0;  // in the second that began then
  double Since = 0;

  bool MayAsk() {
    if (const double now = engine::Loop::Current().RealTime(); now >= Since + 1) Since = now, Messages = 0;
    return ++Messages <= MostMessages;
  }
};

bool SocketLine::IsOpen() const { return m_state->Socket && m_state->Socket->isValid(); }

void SocketLine::Send(const std::string& text) const {
  if (!IsOpen()) return;
  if (m_state->Socket->bytesToWrite() > MostUnread) return Cut();
  Transit::Watch().Pushed(m_state->Parcel);
  m_state->Socket->sendTextMessage(QString::fromStdString(text));
}

void SocketLine::Close(int code, const std::string& reason) const {
  if (!IsOpen()) return;
  Transit::Watch().Travel(m_state->Parcel);
  m_state->Socket->close(QWebSocketProtocol::CloseCode(code), QString::fromStdString(reason));
}

void SocketLine::Cut() const {
  if (!m_state->Socket) return;
  Transit::Watch().Travel(m_state->Parcel);
  m_state->Socket->abort();
}

const std::string& SocketLine::Path() const { return m_state->Path; }

std::string SocketLine::Header(const std::string& name) const {
  const auto found = m_state->Headers.find(QString::fromStdString(name).toLower().toStdString());
  return found == m_state->Headers.end() ? std::string() : found->second;
}

WebSockets::WebSockets(Portal& portal)
    : m_server(std::make_unique<QWebSocketServer>(QStringLiteral("portal"), QWebSocketServer::NonSecureMode)) {
  const int port = portal.Options().SocketPort;
  if (!m_server->listen(QHostAddress::LocalHost, quint16(port)))
    engine::ReportFault("Local portal", "no WebSocket server: port " + std::to_string(port) + " is taken");
  QObject::connect(m_server.get(), &QWebSocketServer::newConnection, m_server.get(), [this] {
    while (auto* socket = m_server->nextPendingConnection()) Arrived(socket);
  });
}

WebSockets::~WebSockets() {
  CutAll();  // so that a test waits until the players know
  EndLife();
}

std::string WebSockets::Address() const { return "ws://127.0.0.1:" + std::to_string(m_server->serverPort()); }

void WebSockets::Arrived(QWebSocket* socket) {
  const auto state = std::make_shared<SocketLine::State>();
  const QNetworkRequest request = socket->request();
  state->Socket = socket;
  state->Path = request.url().path().toStdString();
  for (const auto& name : request.rawHeaderList())
    state->Headers[name.toLower().toStdString()] = request.rawHeader(name).toStdString();
  const SocketLine line(state);
  state->Parcel = std::strtoull(line.Header(Transit::Header).c_str(), nullptr, 10);
  Transit::Watch().Rest(state->Parcel);
  Transit::Watch().Pushed(state->Parcel);  // the other side must still learn that it is open

  const auto known = m_handlers.find(state->Path);
  if (known == m_handlers.end() || m_lines.size() >= MostLines) {
    known == m_handlers.end() ? line.Close(1008, "the local portal has no " + state->Path)
                              : line.Close(1013, "too many are here");
    QObject::connect(socket, &QWebSocket::disconnected, socket, &QObject::deleteLater);
    return;
  }
  socket->setMaxAllowedIncomingFrameSize(LongestMessage);
  socket->setMaxAllowedIncomingMessageSize(LongestMessage);
  m_lines.push_back(line);
  const SocketHandler handler = known->second;
  QObject::connect(socket, &QWebSocket::textMessageReceived, socket, [line, handler](const QString& text) {
    if (!line.m_state->MayAsk()) return line.Close(1008, "too many messages");
    if (handler.OnText) engine::Guarded(line.Path(), [&] { handler.OnText(line, text.toStdString()); });
    Transit::Watch().Handled(line.m_state->Parcel);
  });
  QObject::connect(socket, &QWebSocket::disconnected, socket, [this, socket, line, handler] {
    std::erase(m_lines, line);
    if (handler.OnClose) engine::Guarded(line.Path(), [&] { handler.OnClose(line); });
    socket->deleteLater();
  });
  if (handler.OnOpen) engine::Guarded(line.Path(), [&] { handler.OnOpen(line); });
}

void WebSockets::CutAll() {
  for (const auto& line : std::vector(m_lines)) line.Cut();
}

}  // namespace localportal
