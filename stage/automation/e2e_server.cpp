#include "stage/automation/e2e_server.h"

#include <QtHttpServer/QAbstractHttpServer>
#include <QtHttpServer/QHttpServerRequest>
#include <QtNetwork/QTcpSocket>

namespace stage {

namespace {

// A page in a browser on this machine could press the app's buttons. Browsers say which site asks.
bool IsFromAnotherSite(const QHttpServerRequest& request) {
  const QByteArray site = request.value("Sec-Fetch-Site");
  return site.isEmpty() ? !request.value("Origin").isEmpty() : site != "none" && site != "same-origin";
}

}  // namespace

struct E2EServer::Listener : QAbstractHttpServer {
  explicit Listener(std::deque<Request>& waiting) : Waiting(waiting) {}
  bool handleRequest(const QHttpServerRequest& request, QTcpSocket* socket) override {
    if (IsFromAnotherSite(request)) {
      socket->write("HTTP/1.1 403 Forbidden\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
      socket->disconnectFromHost();
      return true;
    }
    Waiting.push_back({request.url().path(QUrl::FullyDecoded).toStdString(), socket});
    return true;
  }
  void missingHandler(const QHttpServerRequest&, QTcpSocket*) override {}
  std::deque<Request>& Waiting;
};

E2EServer::E2EServer(E2E& app, int port) : m_app(app), m_listener(std::make_unique<Listener>(m_waiting)) {
  m_port = m_listener->listen(QHostAddress::LocalHost, quint16(port));
}

E2EServer::~E2EServer() = default;

void E2EServer::Serve() {
  while (!m_waiting.empty()) {
    const Request request = m_waiting.front();
    m_waiting.pop_front();
    Answer(request);
  }
}

void E2EServer::Answer(const Request& request) {
  std::string status = "200 OK", type = "application/json", body;
  try {
    body = m_app.Answer(request.Path).ToJson();
  } catch (const std::exception& error) {
    status = "500 Internal Server Error";
    type = "text/plain";
    body = error.what();
  }
  if (!request.Socket) return;
  const std::string head = "HTTP/1.1 " + status + "\r\nCache-Control: private, no-store\r\nContent-Type: " + type +
                           "\r\nContent-Length: " + std::to_string(body.size()) + "\r\nConnection: close\r\n\r\n";
  request.Socket->write(QByteArray::fromStdString(head + body));
  request.Socket->disconnectFromHost();
}

}  // namespace stage
