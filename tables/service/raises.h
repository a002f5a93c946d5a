#pragma once
#include <map>

#include "core/event_bus.h"
#include "net/any.h"

namespace tables {

// Which event on the "f7n" bus a pushed message becomes: filled by whoever declares the events, by the message's name.
struct Routes {
  using Raise = void (*)(const google::protobuf::Any&);
  // Asked for its name only when something has been pushed: until then no game's messages need be unpacked.
  using Type = const google::protobuf::Descriptor* (*)();
  // Whether it is known. One that cannot be read is logged and dropped.
  static bool Follow(const google::protobuf::Any& pushed);
  static void Add(Type message, Raise raise);
};

//   struct OnPlayed : core::GrpcEvent<PlayedEvent> {};
//   const tables::Raises<OnPlayed, …> events;
template <class... Event>
struct Raises {
  Raises() { (Add<Event>(), ...); }

 private:
  template <class One>
  static void Add() {
    using Message = decltype(One::Data);
    Routes::Add(&Message::descriptor, [](const google::protobuf::Any& any) {
      if (auto message = net::ConvertFromAny<Message>(any))
        engine::App::Current().Get<core::F7nBus>().Send(One{{std::move(*message)}});
    });
  }
};

}  // namespace tables
