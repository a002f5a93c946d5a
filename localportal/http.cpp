#include "localportal/http.h"

#include <QtCore/QCryptographicHash>
#include <QtCore/QMetaEnum>
#include <QtCore/QPointer>
#include <QtCore/QUrlQuery>
#include <QtHttpServer/QAbstractHttpServer>
#include <QtHttpServer/QHttpServerRequest>
#include <QtNetwork/QHostAddress>
#include <QtNetwork/QTcpServer>
#include <QtNetwork/QTcpSocket>

#include "engine/background.h"
#include "engine/guard.h"
#include "engine/transit.h"

namespace localportal {
namespace {

using engine::Transit;

HttpPairs PairsOf(const QUrlQuery& query) {
  HttpPairs pairs;
  for (const auto& [name, value] : query.queryItems(QUrl::FullyDecoded))
    pairs.emplace_back(name.toStdString(), value.toStdString());
  return pairs;
}

HttpRequest Read(const QHttpServerRequest& wire) {
  HttpRequest request;
  request.Method = QByteArray(QMetaEnum::fromType<QHttpServerRequest::Method>().valueToKey(int(wire.method())))
                       .toUpper()
                       .toStdString();
  request.Path = wire.url().path(QUrl::FullyDecoded).toStdString();
  request.Query = PairsOf(wire.query());
  for (const auto& [name, value] : wire.headers())
    request.Headers.emplace_back(name.toStdString(), value.toStdString());
  request.Body = wire.body().toStdString();
  return request;
}

constexpr qint64 LargestRequest = 16 << 20;
constexpr qsizetype MostLines = 100;

// Opens lines for Qt, which would read a request of any size, and keep any number of them.
struct Door : QTcpServer {
  using QTcpServer::QTcpServer;

  void incomingConnection(qintptr descriptor) override {
    auto lines = findChildren<QTcpSocket*>(Qt::FindDirectChildrenOnly);
    lines.removeIf([](const QTcpSocket* line) { return line->state() == QAbstractSocket::UnconnectedState; });
    if (lines.size() >= MostLines) lines.first()->abort();
    auto* line = new QTcpSocket(this);
    line->setSocketDescriptor(descriptor);
    connect(line, &QTcpSocket::readyRead, line, [line, size = qint64(0)]() mutable {
      size += line->bytesAvailable();  // Qt takes all of it each time
      if (size <= LargestRequest) return;
      line->readAll();
      QMetaObject::invokeMethod(line, &QTcpSocket::abort, Qt::QueuedConnection);
    });
    addPendingConnection(line);
  }
};

}  // namespace

std::string HttpRequest::Header(const std::string& name) const {
  for (const auto& [key, value] : Headers)
    if (QByteArrayView(key).compare(QByteArrayView(name), Qt::CaseInsensitive) == 0) return value;
  return {};
}

HttpPairs HttpRequest::Form() const {
  return PairsOf(QUrlQuery(QString::fromStdString(Body).replace(QLatin1Char('+'), QStringLiteral("%20"))));
}

// Qt reads the requests; the answers are written here, since some of them are wrong on purpose.
struct Http::Server : QAbstractHttpServer {
  explicit Server(Http& http) : m_http(http) {}

  bool handleRequest(const QHttpServerRequest& wire, QTcpSocket* socket) override {
    HttpRequest request = Read(wire);
    const uint64_t parcel = std::strtoull(request.Header(Transit::Header).c_str(), nullptr, 10);
    std::erase_if(request.Headers, [](const auto& header) { return header.first == Transit::Header; });
    m_http.Arrived(std::move(request), socket, parcel);
    return true;
  }
  void missingHandler(const QHttpServerRequest&, QTcpSocket*) override {}

 private:
  Http& m_http;
};

Http::Http(Portal& portal)
    : m_switches(portal.Switches()), m_isObserved(portal.Options().IsObserved), m_port(portal.Options().WebPort) {
  Start();
}

Http::~Http() { EndLife(); }

void Http::Start() {
  if (m_server) return;
  m_server = std::make_unique<Server>(*this);
  auto* door = new Door(m_server.get());
  const bool isOpen = door->listen(QHostAddress::LocalHost, quint16(m_port));
  if (isOpen)
    m_server->bind(door);
  else
    engine::ReportFault("Local portal", "no web server: port " + std::to_string(m_port) + " is taken");
  m_port = door->serverPort();
}

void Http::Stop() { m_server.reset(); }

std::string Http::Address() const { return "http://127.0.0.1:" + std::to_string(m_port); }

void Http::On(const std::string& path, Handler handler) { m_handlers[path] = std::move(handler); }

HttpAnswer Http::Marked(std::string body, std::string type) {
  const auto tag = QCryptographicHash::hash(QByteArray::fromStdString(body), QCryptographicHash::Md5).toHex();
  return {200, std::move(body), std::move(type), {{"ETag", '"' + tag.toStdString() + '"'}}};
}

void Http::Serve(const std::string& path, std::string body, std::string type) {
  On(path, [answer = Marked(std::move(body), std::move(type))](const HttpRequest&) { return answer; });
}

void Http::Fail(const std::string& path, int status, int times, std::string body) {
  m_faults.emplace(path, Fault{.Status = status, .Body = std::move(body), .Times = times});
}
void Http::Cut(const std::string& path, size_t afterBytes, int times) {
  m_faults.emplace(path, Fault{.CutAfter = int64_t(afterBytes), .Times = times});
}
void Http::Delay(const std::string& path, double seconds) { m_delays[path] = seconds; }
void Http::Slow(const std::string& path, size_t bytesPerSecond) { m_speeds[path] = bytesPerSecond; }
void Http::ClearSwitches() {
  m_speeds.clear();
  m_faults.clear();
  m_delays.clear();
}

std::vector<HttpRequest> Http::RequestsOf(const std::string& path) const {
  std::vector<HttpRequest> found;
  std::copy_if(m_requests.begin(), m_requests.end(), std::back_inserter(found),
               [&](const HttpRequest& request) { return request.Path == path; });
  return found;
}

void Http::Arrived(HttpRequest request, QTcpSocket* socket, uint64_t parcel) {
  if (m_isObserved) m_requests.push_back(request);
  double delay = 0;
  for (const auto& path : {std::string(), request.Path})
    if (const auto found = m_delays.find(path); found != m_delays.end()) delay = found->second;
  if (delay > 0)
    AnswerLater(delay, std::move(request), socket, parcel);
  else
    Write(request, socket, parcel);
}

engine::Routine Http::AnswerLater(double seconds, HttpRequest request, QPointer<QTcpSocket> socket, uint64_t parcel) {
  Transit::Watch().Rest(parcel);
  co_await engine::RealSeconds(seconds);
  Transit::Watch().Travel(parcel);
  if (socket) Write(request, socket, parcel);
}

Http::Fault Http::TakeFault(const std::string& path) {
  for (const auto& key : {path, std::string()}) {
    const auto found = m_faults.find(key);
    if (found == m_faults.end()) continue;
    const Fault fault = found->second;
    if (--found->second.Times <= 0) m_faults.erase(found);
    return fault;
  }
  return {};
}

HttpAnswer Http::Answer(const HttpRequest& request) {
  const Handler* handler = nullptr;
  size_t longest = 0;
  for (const auto& [path, candidate] : m_handlers) {
    const bool fits = path == request.Path || (path.ends_with('/') && request.Path.starts_with(path));
    if (fits && path.size() >= longest) handler = &candidate, longest = path.size();
  }
  if (!handler) return {404, "the local portal has no " + request.Path, "text/plain", {}};
  HttpAnswer answer{500, "the handler failed", "text/plain", {}};
  engine::Guarded(request.Path, [&] { answer = (*handler)(request); });
  return answer;
}

void Http::Write(const HttpRequest& request, QTcpSocket* socket, uint64_t parcel) {
  const Fault fault = TakeFault(request.Path);
  const HttpAnswer answer = fault.Status ? HttpAnswer{fault.Status, fault.Body, "text/plain", {}} : Answer(request);
  if (!answer.Later) return Send(request, answer, fault, socket, parcel);
  engine::InBackground<HttpAnswer>(
      request.Path, [make = answer.Later] { return engine::Result<HttpAnswer>::Success(make()); },
      {this, [this, request, fault, parcel, at = QPointer(socket)](const engine::Result<HttpAnswer>& made) {
         if (at) Send(request, made ? made.Data : HttpAnswer{500, made.Error, "text/plain", {}}, fault, at, parcel);
       }});
}

void Http::Send(const HttpRequest& request, const HttpAnswer& answer, const Fault& fault, QTcpSocket* socket,
                uint64_t parcel) {
  std::string whole = fault.Status ? answer.Body : m_switches.Garbled(answer.Body);
  if (fault.CutAfter == 0 && whole.empty()) whole = " ";  // or nothing would be missing
  std::string head = "HTTP/1.1 " + std::to_string(answer.Status) + " -\r\nContent-Type: " + answer.Type +
                     "\r\nContent-Length: " + std::to_string(whole.size()) + "\r\nConnection: close\r\n";
  for (const auto& [name, value] : answer.Headers) head += name + ": " + value + "\r\n";
  socket->write(QByteArray::fromStdString(head + "\r\n"));
  const size_t size = fault.CutAfter >= 0 ? size_t(fault.CutAfter) : whole.size();
  const std::string body = request.Method == "HEAD" ? std::string() : whole.substr(0, size);
  const auto speed = m_speeds.find(request.Path);
  if (speed != m_speeds.end() && speed->second > 0) {
    WriteSlowly(body, speed->second, socket, parcel);
    return;
  }
  socket->write(QByteArray::fromStdString(body));
  socket->disconnectFromHost();
}

engine::Routine Http::WriteSlowly(std::string body, size_t bytesPerSecond, QPointer<QTcpSocket> socket,
                                  uint64_t parcel) {
  constexpr size_t PartsPerSecond = 10;
  const size_t part = std::max<size_t>(1, bytesPerSecond / PartsPerSecond);
  for (size_t sent = 0; sent < body.size() && socket; sent += part) {
    const auto bytes = QByteArray::fromStdString(body.substr(sent, part));
    socket->write(bytes);
    Transit::Watch().Pushed(parcel, bytes.size());
    Transit::Watch().Rest(parcel);
    co_await engine::RealSeconds(1.0 / PartsPerSecond);
    Transit::Watch().Travel(parcel);
  }
  if (socket) socket->disconnectFromHost();
}

}  // namespace localportal
