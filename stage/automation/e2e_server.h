#pragma once
#include <QtCore/QPointer>
#include <deque>
#include <memory>

#include "stage/automation/e2e.h"

class QTcpSocket;

namespace stage {

// Lets programs on this machine use the app: GET http://localhost:8086/press%7CBTN_Home. Each answer is the screen as
// JSON. Requests wait for one another, and for Serve.
class E2EServer {
 public:
  static constexpr int Port = 8086;

  // 0 takes a free port.
  explicit E2EServer(E2E& app, int port = Port);
  ~E2EServer();

  int ListensAt() const { return m_port; }  // 0 if the port is taken
  // Answers what has come, between two frames.
  void Serve();

 private:
  struct Listener;
  struct Request {
    std::string Path;
    QPointer<QTcpSocket> Socket;
  };
  void Answer(const Request& request);

  E2E& m_app;
  std::deque<Request> m_waiting;
  std::unique_ptr<Listener> m_listener;
  int m_port = 0;
};

}  // namespace stage
