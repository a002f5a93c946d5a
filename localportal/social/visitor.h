#pragma once
#include <any>
#include <memory>
#include <string>
#include <vector>

#include "localportal/accounts/accounts.h"
#include "net/grpc_carrier.h"
#include "stage/stage.h"

namespace localportal {

// A player without an app, for tests: speaks the real messages over a line of their own.
class Visitor : public engine::Owner {
 public:
  Visitor(stage::Stage& stage, const std::string& name)
      : m_stage(stage),
        m_line({.Target = stage.Portal().Address()}),
        m_account(stage.Portal().Get<Accounts>().Create(name, false)),
        m_token(stage.Portal().Get<Accounts>().NewToken(m_account.Id)) {}

  int64_t Id() const { return m_account.Id; }
  std::string IdText() const { return m_account.IdText(); }

  template <class Method>
  engine::Result<typename Method::Response> Ask(const typename Method::Request& request) {
    std::optional<engine::Result<std::string>> answer;
    const auto running =
        m_line.Call({Method::Path, request.SerializeAsString(), Beside()}, [&](const auto& given) { answer = given; });
    m_stage.RunUntil([&] { return answer.has_value(); });
    engine::Result<typename Method::Response> result{answer->Ok, {}, answer->Error, answer->Code};
    if (answer->Ok) result.Data.ParseFromString(answer->Data);
    return result;
  }

  // What a stream has pushed so far. It ends with the last copy of what this returns, or with Cut.
  template <class Message>
  struct Stream {
    std::vector<Message> Heard;
    std::optional<engine::Status> End;
    std::shared_ptr<net::Carrier::Running> Running;
    void Cut() { Running->Cancel(); }
  };
  template <class Method>
  std::shared_ptr<Stream<typename Method::Response>> Watch(const typename Method::Request& request) {
    const auto stream = std::make_shared<Stream<typename Method::Response>>();
    const std::weak_ptr known = stream;
    stream->Running = m_line.Watch({Method::Path, request.SerializeAsString(), Beside()},
                                   {[known](const std::string& bytes) {
                                      if (const auto alive = known.lock())
                                        alive->Heard.emplace_back().ParseFromString(bytes);
                                    },
                                    [known](engine::Status status, const std::string&) {
                                      if (const auto alive = known.lock()) alive->End = status;
                                    },
                                    [] {}});
    m_stage.Run({0.1});
    return stream;
  }

 private:
  net::MetadataPairs Beside() const { return {{"authorization", m_token}}; }

  stage::Stage& m_stage;
  net::GrpcCarrier m_line;
  Account m_account;
  std::string m_token;
};

}  // namespace localportal
