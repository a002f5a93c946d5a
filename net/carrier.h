#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/result.h"
#include "net/metadata.h"

namespace net {

// Carries messages, already encoded, to one backend and back. All functions handed to it are called on
// the main thread. The native carrier speaks gRPC; the browser's posts gRPC-Web.
class Carrier {
 public:
  using Bytes = std::string;
  using Answered = std::function<void(const engine::Result<Bytes>&)>;

  struct Sending {
    std::string Path;
    Bytes Message;
    MetadataPairs Metadata;
    double Deadline = 0;  // seconds; 0 waits for as long as the line lives
  };
  struct Receiver {
    std::function<void(const Bytes&)> Message;
    std::function<void(engine::Status, const std::string& error)> End;  // once, after the last message
    std::function<void()> Open;  // the backend has accepted; with its first message if it is silent before
  };
  // A call on its way. Cancel it and it ends as cancelled.
  class Running {
   public:
    virtual ~Running() = default;
    virtual void Cancel() = 0;
  };

  virtual ~Carrier() = default;
  virtual std::shared_ptr<Running> Call(Sending sending, Answered answered) = 0;
  virtual std::shared_ptr<Running> Watch(Sending sending, Receiver receiver) = 0;

  // Whether the line to the backend stands now.
  virtual bool IsReady() const = 0;
  // Tries to reach the backend at once, however long it would have waited for the next attempt.
  virtual void Connect() = 0;
};

}  // namespace net
