#pragma once
#include <QtCore/QPointer>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/owner.h"
#include "localportal/portal.h"

class QWebSocket;
class QWebSocketServer;

namespace localportal {

// One line to a player, seen from the backend. A copy is the same line.
class SocketLine {
 public:
  struct State;
  explicit SocketLine(std::shared_ptr<State> state) : m_state(std::move(state)) {}

  bool IsOpen() const;
  void Send(const std::string& text) const;
  void Close(int code = 1000, const std::string& reason = {}) const;
  void Cut() const;  // without a goodbye
  const std::string& Path() const;
  std::string Header(const std::string& name) const;
  bool operator==(const SocketLine&) const = default;

 private:
  friend class WebSockets;
  std::shared_ptr<State> m_state;
};

struct SocketHandler {
  std::function<void(SocketLine)> OnOpen;
  std::function<void(SocketLine, const std::string& text)> OnText;
  std::function<void(SocketLine)> OnClose;
};

// The portal's WebSocket server, on loopback: `portal.Get<WebSockets>().On("/bingo", {.OnText = …})`.
class WebSockets : public engine::Owner {
 public:
  explicit WebSockets(Portal& portal);
  ~WebSockets();

  // "ws://127.0.0.1:PORT", without a slash at the end. The port is the second after the portal's, if that was chosen.
  std::string Address() const;
  // Lines to other paths are closed at once.
  void On(const std::string& path, SocketHandler handler) { m_handlers[path] = std::move(handler); }

  const std::vector<SocketLine>& Lines() const { return m_lines; }
  void CutAll();

 private:
  void Arrived(QWebSocket* socket);

  std::map<std::string, SocketHandler> m_handlers;
  std::vector<SocketLine> m_lines;
  std::unique_ptr<QWebSocketServer> m_server;
};

}  // namespace localportal
