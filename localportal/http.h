#pragma once
#include <QtCore/QPointer>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/owner.h"
#include "engine/routine.h"
#include "localportal/portal.h"

class QTcpSocket;

namespace localportal {

using HttpPairs = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
  std::string Method;  // "GET"
  std::string Path;    // decoded, without the query: "/files/general.json"
  HttpPairs Query;
  HttpPairs Headers;
  std::string Body;

  std::string Header(const std::string& name) const;  // any letter case
  HttpPairs Form() const;                             // the fields of a form post, in their order
};

struct HttpAnswer {
  int Status = 200;
  std::string Body;
  std::string Type = "application/octet-stream";
  HttpPairs Headers;
  std::function<HttpAnswer()> Later = {};  // the answer itself, if it takes long to make: beside the main thread
};

// The portal's web server, on loopback: `portal.Get<Http>().On("/whitelist_games.json", […](const HttpRequest&) {…})`.
// Handlers run on the main thread. HEAD is answered from the handler of GET.
class Http : public engine::Owner {
 public:
  using Handler = std::function<HttpAnswer(const HttpRequest&)>;

  explicit Http(Portal& portal);
  ~Http();

  // "http://127.0.0.1:PORT", without a slash at the end. The port is the one after the portal's, if that was chosen.
  std::string Address() const;
  int Port() const { return m_port; }

  // A path that ends with a slash stands for all below it; the longest that fits answers.
  void On(const std::string& path, Handler handler);
  void Serve(const std::string& path, std::string body, std::string type = "application/octet-stream");
  // With the mark by which an app knows whether it has this text already.
  static HttpAnswer Marked(std::string body, std::string type);

  // What goes wrong, by path as it was asked for; an empty path means every request.
  void Fail(const std::string& path, int status, int times = 1, std::string body = {});
  void Cut(const std::string& path, size_t afterBytes, int times = 1);  // the line breaks in the middle of the body
  void Delay(const std::string& path, double seconds);                  // 0 takes it back
  void Slow(const std::string& path, size_t bytesPerSecond);            // 0 takes it back
  void ClearSwitches();

  const std::vector<HttpRequest>& Requests() const { return m_requests; }
  std::vector<HttpRequest> RequestsOf(const std::string& path) const;

  void Stop();
  void Start();  // on the same port

 private:
  struct Server;
  friend struct Server;
  struct Fault {
    int Status = 0;
    std::string Body;
    int64_t CutAfter = -1;
    int Times = 0;
  };
  void Arrived(HttpRequest request, QTcpSocket* socket, uint64_t parcel);
  engine::Routine AnswerLater(double seconds, HttpRequest request, QPointer<QTcpSocket> socket, uint64_t parcel);
  void Write(const HttpRequest& request, QTcpSocket* socket, uint64_t parcel);
  void Send(const HttpRequest& request, const HttpAnswer& answer, const Fault& fault, QTcpSocket* socket,
            uint64_t parcel);
  engine::Routine WriteSlowly(std::string body, size_t bytesPerSecond, QPointer<QTcpSocket> socket, uint64_t parcel);
  HttpAnswer Answer(const HttpRequest& request);
  Fault TakeFault(const std::string& path);

  const Switches& m_switches;
  const bool m_isObserved;
  std::map<std::string, Handler> m_handlers;
  std::multimap<std::string, Fault> m_faults;
  std::map<std::string, double> m_delays;
  std::map<std::string, size_t> m_speeds;
  std::vector<HttpRequest> m_requests;
  std::unique_ptr<Server> m_server;
  int m_port = 0;
};

}  // namespace localportal
