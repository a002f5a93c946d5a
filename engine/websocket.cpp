#include "engine/websocket.h"

#include <QtCore/QElapsedTimer>
#include <QtCore/QTimer>
#include <QtCore/QUrl>
#include <QtNetwork/QNetworkRequest>
#include <QtWebSockets/QWebSocket>

#include "engine/guard.h"
#include "engine/loop.h"
#include "engine/pulse.h"
#include "engine/transit.h"

namespace engine {
namespace {

constexpr int Broken = 1006;  // RFC 6455: the line ended without a goodbye

bool IsLine(const QUrl& url) {
  return url.isValid() && !url.host().isEmpty() &&
         (url.scheme() == QStringLiteral("ws") || url.scheme() == QStringLiteral("wss"));
}

}  // namespace

struct WebSocket::State : std::enable_shared_from_this<WebSocket::State> {
  void Open(const QUrl& url, const WebPairs& headers, double patience, double longestSilence) {
    Parcel = Transit::Watch().Send("WebSocket " + url.path().toStdString());
    QNetworkRequest request(url);
    for (const auto& [name, value] : headers)
      request.setRawHeader(QByteArray::fromStdString(name), QByteArray::fromStdString(value));
    if (Parcel) request.setRawHeader(Transit::Header, QByteArray::number(qulonglong(Parcel)));

    Line = std::make_unique<QWebSocket>();
    const std::weak_ptr<State> weak = weak_from_this();
    const auto with = [weak](auto call) {
      return [weak, call](auto&&... told) {
        if (const auto self = weak.lock()) call(*self, std::forward<decltype(told)>(told)...);
      };
    };
    QObject::connect(Line.get(), &QWebSocket::connected, Line.get(), with([](State& self) { self.Opened(); }));
    QObject::connect(Line.get(), &QWebSocket::textMessageReceived, Line.get(),
                     with([](State& self, const QString& text) { self.Heard(text); }));
    // Either side sent the frame that ends the line.
    QObject::connect(Line.get(), &QWebSocket::aboutToClose, Line.get(),
                     with([](State& self) { self.HasSaidGoodbye = true; }));
    QObject::connect(Line.get(), &QWebSocket::disconnected, Line.get(), with([](State& self) { self.Closed(); }));
    QObject::connect(Line.get(), QOverload<QAbstractSocket::SocketError>::of(&QWebSocket::error), Line.get(),
                     with([](State& self, QAbstractSocket::SocketError) { self.Failed(); }));
    QObject::connect(Line.get(), &QWebSocket::pong, Line.get(),
                     with([](State& self, auto&&...) { self.Pulse.Hear(); }));
    // By the real clock, as gRPC does it: the other side answers by that.
    Pulse = engine::Pulse(longestSilence / 2);
    auto* beat = new QTimer(Line.get());
    QObject::connect(beat, &QTimer::timeout, Line.get(), with([](State& self, auto&&...) { self.Ping(); }));
    beat->start(int(longestSilence * 1000 / 2));
    SincePing.start();
    Line->open(request);
    const double latest = Loop::Current().RealTime() + patience;
    Loop::Current().Once(
        Phase::Updates, Life, [latest] { return Loop::Current().RealTime() >= latest; }, with([](State& self) {
          if (!self.IsOpen) self.End(Broken, "the server is silent");
        }),
        latest,
        [weak] {
          const auto self = weak.lock();
          return !self || self->IsOpen || self->HasEnded;
        });
  }

  void Opened() {
    // A server in this process that knows of parcels has laid this one to rest by now. Nobody counts for another.
    if (!Transit::Watch().Rests(Parcel)) Transit::Watch().End(std::exchange(Parcel, 0));
    IsOpen = true;
    Tell(Handler.OnOpen);
    Transit::Watch().Handled(Parcel);
  }
  void Ping() {
    const double seconds = double(SincePing.restart()) / 1000;
    if (!IsOpen) return;
    if (!Pulse.Beats(seconds)) return End(Broken, "the line is silent");
    Line->ping();
  }
  void Heard(const QString& text) {
    Pulse.Hear();
    Tell(Handler.OnText, text.toStdString());
    Transit::Watch().Handled(Parcel);
  }
  void Closed() {
    if (HasSaidGoodbye)
      End(Line->closeCode(), Line->closeReason().toStdString());
    else
      End(Broken, "the line broke");
  }
  void Failed() {
    // After an open line breaks, `disconnected` follows; before that nothing else would come.
    if (!IsOpen) End(Broken, Line->errorString().toStdString());
  }

  void End(int code, const std::string& reason) {
    if (std::exchange(HasEnded, true)) return;
    IsOpen = false;
    Transit::Watch().End(Parcel);
    Tell(Handler.OnClose, code, reason);
    Release();
  }

  // Without a word to the handlers: the owner has ended.
  void Drop() {
    if (std::exchange(HasEnded, true)) return;
    IsOpen = false;
    Transit::Watch().End(Parcel);
    Line->flush();  // the last words still go out
    Release();
  }

  void Release() {
    Handler = {};
    Line->disconnect();
    Line->abort();
    Line.release()->deleteLater();  // it may be the one that calls
    Self.reset();
  }

  template <class... Told>
  void Tell(const std::function<void(Told...)>& handler, const std::type_identity_t<Told>&... told) {
    const auto call = handler;
    if (call && !Life.Ended()) Guarded("WebSocket", [&] { call(told...); });
  }

  WebSocketHandler Handler;
  Owner::Life Life;
  std::unique_ptr<QWebSocket> Line;
  uint64_t Parcel = 0;
  bool IsOpen = false;
  engine::Pulse Pulse;
  QElapsedTimer SincePing;
  bool HasSaidGoodbye = false;
  bool HasEnded = false;
  std::shared_ptr<State> Self;  // until it ends, whoever holds it
};

WebSocket WebSocket::Open(const std::string& url, WebSocketHandler handler, const WebPairs& headers, double patience,
                          double longestSilence) {
  const auto state = std::make_shared<State>();
  state->Life = handler.Owner->LifeOf();
  const QUrl address(QString::fromStdString(url), QUrl::StrictMode);
  if (!IsLine(address)) {
    state->HasEnded = true;
    // Not before the caller holds the line.
    Loop::PostIfRunning([life = state->Life, closed = std::move(handler.OnClose)] {
      if (!life.Ended() && closed) closed(Broken, "neither ws nor wss");
    });
    return WebSocket(state);
  }
  handler.Owner->AtEnd([weak = std::weak_ptr(state)] {
    if (const auto self = weak.lock()) self->Drop();
  });
  state->Handler = std::move(handler);
  state->Self = state;
  state->Open(address, headers, patience, longestSilence);
  return WebSocket(state);
}

bool WebSocket::IsOpen() const { return m_state && m_state->IsOpen; }

bool WebSocket::Send(const std::string& text) const {
  if (!IsOpen()) return false;
  Transit::Watch().Pushed(m_state->Parcel);
  m_state->Line->sendTextMessage(QString::fromStdString(text));
  return true;
}

void WebSocket::Close(int code, const std::string& reason) const {
  if (!m_state || m_state->HasEnded) return;
  if (!m_state->IsOpen) return m_state->End(code, reason);
  Transit::Watch().Travel(m_state->Parcel);
  m_state->Line->close(QWebSocketProtocol::CloseCode(code), QString::fromStdString(reason));
}

}  // namespace engine
