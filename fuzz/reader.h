#pragma once
#include <google/protobuf/any.pb.h>

#include <array>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>

#include "core/described.h"
#include "engine/app.h"

// One of the app's readers of what comes from outside, in an `x_fuzz.cpp` beside the code that reads. Each introduces
// itself under a name, by which the fuzzer and the tests find it and the inputs in inputs/NAME/. It needs a running
// App, and takes any bytes whatever.
class Reader {
 public:
  using Read = std::function<void(const std::string& bytes)>;
  Reader(const char* name, Read read) { All()[name] = std::move(read); }

  static std::map<std::string, Read>& All() {
    static std::map<std::string, Read> all;  // filled before main
    return all;
  }
};

template <class Service>
Service& Get() {
  return engine::App::Current().Get<Service>();
}

inline void Demand(bool isSo, const char* what) {
  if (!isSo) throw std::logic_error(what);
}

// What was read must be written in a form that reads the same.
template <class Record>
void ReadRecord(const std::string& bytes) {
  Record record, again;
  if (!core::FromJson(bytes, record)) return;
  const std::string text = core::ToJson(record);
  Demand(core::FromJson(text, again) && core::ToJson(again) == text, "the record changes when it is written");
  core::ToLog(record);
}

// The first byte names one of the records that the app knows, the rest is its content.
template <size_t Count>
google::protobuf::Any RecordIn(const std::string& bytes,
                               const std::array<const google::protobuf::Descriptor*, Count>& known) {
  google::protobuf::Any any;
  if (bytes.empty()) return any;
  any.set_type_url("type.googleapis.com/" + known[uint8_t(bytes[0]) % known.size()]->full_name());
  any.set_value(bytes.substr(1));
  return any;
}
