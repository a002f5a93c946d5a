#pragma once
#include <cstdint>
#include <map>
#include <mutex>
#include <string>

namespace engine {

// Knows what is on its way between the app and a backend in the same process, so that a test waits for
// exactly that and not for the clock. Each call is a parcel: it travels, or rests where somebody holds
// it on purpose. Used from any thread; does nothing until somebody watches.
class Transit {
 public:
  static Transit& Watch();

  // The metadata entry, or HTTP header, that tells a backend in this process the parcel's number.
  static constexpr const char* Header = "x-parcel";

  void Start(bool watched);
  bool IsWatched() const;

  uint64_t Send(std::string what);  // the app sent a call or opened a stream
  void Rest(uint64_t parcel);       // the backend holds it: a stream, a delayed answer
  void Travel(uint64_t parcel);     // … and lets go of it
  // A stream's message left the backend, and was handled by the app; or so many bytes of a slow answer.
  void Pushed(uint64_t parcel, int64_t count = 1);
  void Handled(uint64_t parcel, int64_t count = 1);
  void End(uint64_t parcel);  // the app knows how it ended
  // A backend that must learn of a cancelled call too says when it took the parcel, and when it was done with it.
  void Take(uint64_t parcel);
  void Leave(uint64_t parcel);
  bool Rests(uint64_t parcel) const;

  // What still travels, for a message; empty when all has arrived.
  std::string Travelling() const;

 private:
  struct Parcel {
    std::string What;
    bool Rests = false;
    int64_t OnTheWay = 0;
    bool IsTaken = false;
    bool IsOver = false;
  };
  template <class Change>
  void With(uint64_t parcel, Change change);

  mutable std::mutex m_mutex;
  bool m_watched = false;
  uint64_t m_last = 0;
  std::map<uint64_t, Parcel> m_parcels;
};

}  // namespace engine
