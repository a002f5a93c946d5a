#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"
#include "engine/result.h"

class QNetworkAccessManager;

namespace engine {

using WebPairs = std::vector<std::pair<std::string, std::string>>;

// A field of a form that carries files.
struct WebPart {
  std::string Name, Content;
  std::string FileName = {}, Type = {};  // of a file
};

// What a web server said. It is there for refusals too, so that their body can be read.
struct WebAnswer {
  int Status = 0;  // HTTP's; 0 if no whole answer came
  std::string Body;
  WebPairs Headers;

  bool WasReached() const { return Status != 0; }
  // Any letter case; empty if there is none.
  std::string Header(std::string_view name) const;
};

struct WebOptions {
  WebPairs Headers;
  double Patience = 30;  // seconds without a byte from the other side, after which it ends
  std::function<void(int64_t received, int64_t total)> OnProgress;  // total is -1 while unknown
  int64_t LongestBody = 64 << 20;                                   // for answers that are kept in memory
};

// A request on its way; to hold it is not needed.
class WebCall {
 public:
  struct State;
  WebCall() = default;
  bool IsRunning() const;
  void Abort() const;  // it ends as cancelled

 private:
  friend class Web;
  explicit WebCall(std::shared_ptr<State> state) : m_state(std::move(state)) {}
  std::shared_ptr<State> m_state;
};

// HTTP. An answer is Ok when the status is one of the 200s. A refusal is a failure whose Data holds status and
// body; if no server was reached, Data.Status is 0. Only http and https addresses are asked, also after a redirect.
class Web : public Service {
 public:
  Web();
  ~Web() override;

  WebCall Head(const std::string& url, Reply<WebAnswer> reply, WebOptions options = {});
  WebCall Get(const std::string& url, Reply<WebAnswer> reply, WebOptions options = {});
  // Decoded beside the main thread, and made smaller there if the shorter side is longer than wanted. What cannot be
  // read as a picture fails as DataLoss.
  WebCall GetPicture(const std::string& url, Reply<QImage> reply, int wanted = 0);
  // A form: the fields in their order, percent-encoded.
  WebCall PostForm(const std::string& url, const WebPairs& fields, Reply<WebAnswer> reply, WebOptions options = {});
  WebCall PostParts(const std::string& url, std::vector<WebPart> parts, Reply<WebAnswer> reply,
                    WebOptions options = {});
  // Bytes of the type that the header "Content-Type" names.
  WebCall Post(const std::string& url, std::string bytes, Reply<WebAnswer> reply, WebOptions options = {});
  WebCall Put(const std::string& url, std::string bytes, Reply<WebAnswer> reply, WebOptions options = {});
  WebCall Delete(const std::string& url, Reply<WebAnswer> reply, WebOptions options = {});
  // Into a file of the data folder, which stays as it was unless all of it arrived.
  WebCall Download(const std::string& url, const std::string& file, Reply<WebAnswer> reply, WebOptions options = {});

  // Whether an address is one that the app may ask or open: http or https, with a host.
  static bool IsAddress(const std::string& url);

 private:
  friend class WebCall;
  struct Request;
  WebCall Send(Request request);
  Result<Nothing> OpenTarget(WebCall::State& state);
  void EndSilent();
  void Close();

  std::unique_ptr<QNetworkAccessManager> m_network;
  std::vector<std::weak_ptr<WebCall::State>> m_running;
  bool m_isClosed = false;
};

}  // namespace engine
