#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/owner.h"
#include "engine/web.h"

namespace engine {

// Who listens to a WebSocket. Whatever happens, OnClose is the last and comes once.
struct WebSocketHandler {
  engine::Owner* Owner = nullptr;
  std::function<void()> OnOpen;
  std::function<void(const std::string& text)> OnText;
  // The code of the close frame, for example 1000; 1006 if the line broke or was never there.
  std::function<void(int code, const std::string& reason)> OnClose;
};

// A line that carries text frames both ways. It ends with its owner; a copy is the same line.
class WebSocket {
 public:
  struct State;
  WebSocket() = default;
  // Only ws and wss addresses; any other closes at once. So many seconds may pass until it is open, and later without a
  // sign of life: a phone that has lost its network is told by nobody.
  static WebSocket Open(const std::string& url, WebSocketHandler handler, const WebPairs& headers = {},
                        double patience = 30, double longestSilence = 10);

  bool IsOpen() const;
  // Whether the frame could be sent; it cannot before OnOpen.
  bool Send(const std::string& text) const;
  // Says goodbye to the other side; OnClose follows.
  void Close(int code = 1000, const std::string& reason = {}) const;

 private:
  explicit WebSocket(std::shared_ptr<State> state) : m_state(std::move(state)) {}
  std::shared_ptr<State> m_state;
};

}  // namespace engine
