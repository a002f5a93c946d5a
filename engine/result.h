#pragma once
#include <string>
#include <string_view>

namespace engine {

// How a call ended. The numbers are gRPC's.
enum class Status {
  Ok = 0,
  Cancelled = 1,
  Unknown = 2,
  InvalidArgument = 3,
  DeadlineExceeded = 4,
  NotFound = 5,
  AlreadyExists = 6,
  PermissionDenied = 7,
  ResourceExhausted = 8,
  FailedPrecondition = 9,
  Aborted = 10,
  OutOfRange = 11,
  Unimplemented = 12,
  Internal = 13,
  Unavailable = 14,
  DataLoss = 15,
  Unauthenticated = 16,
  Replaced = 17,  // not gRPC's: the player has wished otherwise since, and hears of that instead
};

std::string_view NameOf(Status status);

// The outcome of a call: its answer, or why there is none.
template <class T>
struct Result {
  bool Ok = false;
  T Data{};
  std::string Error;  // the status's name and the other side's own words; empty on success
  Status Code = Status::Unknown;
  // It failed here, and may have been done there all the same: an answer to it got lost.
  bool MayHaveHappened = false;

  static Result Success(T data) { return {true, std::move(data), {}, Status::Ok, false}; }
  static Result Failure(Status code, std::string error) { return {false, T{}, std::move(error), code, false}; }
  // The same failure as that of a call with another answer.
  template <class Other>
  static Result Failure(const Result<Other>& other) {
    return {false, T{}, other.Error, other.Code, other.MayHaveHappened};
  }
  explicit operator bool() const { return Ok; }
};

struct Nothing {};

}  // namespace engine
