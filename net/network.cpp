#include "net/network.h"

#include <QtCore/QDebug>
#include <QtCore/QUuid>
#include <algorithm>

#include "core/configuration/ferronide_core.h"
#include "core/event_bus.h"
#include "engine/loop.h"
#include "net/grpc_carrier.h"
#include "net/grpc_web_carrier.h"
#include "net/introduction.h"
#include "net/session_service.h"

namespace net {

using engine::Result;
using engine::Status;

namespace {

constexpr const char* MaxRetriesMessage = "MAXIMUM RETRIES REACHED";

constexpr double NoPauses[] = {0, 0, 0, 0, 0};
constexpr double EvenPauses[] = {0.5, 0.5, 0.5, 0.5, 0.5};
constexpr double GrowingPauses[] = {0.25, 0.25, 0.5, 1, 1, 1};
constexpr double LongPauses[] = {1, 1, 2, 5, 5, 5, 5, 5, 5, 5};
constexpr double PausesByHand[] = {0.5, 1, 2.5, 4, 0};
constexpr double LongestByHand = 8;

bool MayRecover(Status status) {
  return status == Status::Unavailable || status == Status::DataLoss || status == Status::Unknown;
}

// Whether the line has failed, on the way there or back, and not the backend refused.
bool IsLost(Status status) {
  return MayRecover(status) || status == Status::Cancelled || status == Status::DeadlineExceeded;
}

// The session's, which a Bearer's is not.
std::string TokenIn(const MetadataPairs& beside) {
  const auto found = std::ranges::find(beside, "Authorization", [](const auto& pair) { return pair.first; });
  return found == beside.end() ? std::string() : found->second;
}

std::string At(const std::string& host, int port) { return host + ":" + std::to_string(port); }

// Where the configuration's environment has this backend.
Line PackedLine(Backend backend) {
  const auto& core = engine::App::Current().Get<core::FerronideCore>();
  const auto& environment = core.GetEnvironment();
  switch (backend) {
    case Backend::Push:
      return {environment.urlPushes, true, core.PushCertificate()};
    case Backend::Chat:
      return {At(environment.urlMbass, environment.portMbass), environment.secure, core.Certificate()};
    default:
      return {At(environment.url, environment.port), environment.secure, core.Certificate()};
  }
}

// A page reaches its backends by their names alone, always encrypted. None of them is for pushes.
std::string PackedAddress(Backend backend) {
  const auto& environment = engine::App::Current().Get<core::FerronideCore>().GetEnvironment();
  return "https://" + (backend == Backend::Chat ? environment.urlMbass : environment.url);
}

std::unique_ptr<Carrier> CarrierTo(Backend backend) {
  // A portal that the app was started with, for example this machine's own, stands for all three backends.
  static constexpr std::array<const char*, 3> Settings = {"portal", "push", "chat"};
  const auto& app = engine::App::Current();
  const std::string given = app.Setting(Settings[size_t(backend)], app.Setting("portal"));
  if (IsBrowser()) return std::make_unique<GrpcWebCarrier>(given.empty() ? PackedAddress(backend) : "http://" + given);
  Line line = given.empty() ? PackedLine(backend) : Line{given};
  if (const int longest = std::atoi(app.Setting("reconnect-ms").c_str()); longest > 0)
    line.LongestPauseMilliseconds = longest;
  if (const int longest = std::atoi(app.Setting("silence-ms").c_str()); longest > 0)
    line.LongestSilenceMilliseconds = longest;
  return std::make_unique<GrpcCarrier>(std::move(line));
}

}  // namespace

std::string NewCallId() {
  static const std::string start = QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString();
  static uint64_t calls = 0;
  return start + '-' + std::to_string(++calls);
}

CallOptions ByHand(std::string about, std::string words) {
  const auto& player = engine::App::Current().Get<SessionService>().UserId();
  return {.Tries = {.Pauses = PausesByHand, .Longest = LongestByHand},
          .About = player + ' ' + about,
          .Words = std::move(words)};
}

Retry Retry::AtOnce() { return {NoPauses}; }
Retry Retry::WithPause() { return {EvenPauses}; }
Retry Retry::Growing() { return {GrowingPauses, true}; }
Retry Retry::GrowingLong() { return {LongPauses, true}; }
Retry Retry::Never() { return {std::span(NoPauses, 1), true}; }

bool Stream::State::Close() {
  if (!std::exchange(IsOpen, false)) return false;
  if (!Life.Ended()) OwnedBy->ForgetAtEnd(Ending);
  return true;
}

void Stream::Stop() const {
  if (m_state && m_state->Close() && m_state->Running) m_state->Running->Cancel();
}

Network::Network() {
  engine::App::Current().AtQuit(this, [this] { Quit(); });
}

Network::~Network() { Quit(); }

Carrier& Network::To(Backend backend) {
  auto& carrier = m_carriers[size_t(backend)];
  if (!carrier) carrier = CarrierTo(backend);
  return *carrier;
}

void Network::Connect(Backend backend, std::unique_ptr<Carrier> carrier) {
  CancelOn(backend);
  m_carriers[size_t(backend)] = std::move(carrier);
}

void Network::Shutdown() {
  for (const auto backend : {Backend::Main, Backend::Push, Backend::Chat}) Connect(backend, nullptr);
}

void Network::CancelOn(Backend backend) {
  // What is cancelled may end at once, and leaves the list.
  for (const auto& sending : std::set(m_sendings))
    if (sending->Options.To == backend && sending->Running) sending->Running->Cancel();
  for (const auto& stream : std::set(m_streams))
    if (stream->To == backend && stream->Running) stream->Running->Cancel();
}

void Network::Send(Sending sending) {
  const auto kept = std::make_shared<Sending>(std::move(sending));
  if (m_isClosed) return kept->Answered(Result<std::string>::Failure(Status::Cancelled, "Cancelled: the app quits"));
  kept->CallId = IdOf(*kept);
  m_sendings.insert(kept);
  Try(kept);
}

std::string Network::IdOf(const Sending& sending) {
  const auto& options = sending.Options;
  if (!options.Id.empty()) return options.Id;
  if (options.About.empty()) return NewCallId();
  // Their hash is kept in their place: they may be a password, or a large photo.
  const std::string said = sending.Path + ' ' + (options.Words.empty() ? sending.Message : options.Words);
  const std::string words = std::to_string(std::hash<std::string>()(said));
  Wish& last = m_wishes[options.About];
  const bool isOther = last.Words != words;
  if (!isOther && engine::Loop::Current().RealTime() < last.InDoubtUntil) return last.Id;
  last = {words, NewCallId()};
  const std::string id = last.Id;
  if (isOther) EndOlder(options.About);
  return id;
}

// Tried on, it would arrive last, and hold.
void Network::EndOlder(const std::string& about) {
  for (const auto& older : std::set(m_sendings))
    if (older->Options.About == about) End(older, Status::Replaced, "the player has changed their mind");
}

void Network::KeepWish(const Sending& sending, bool isInDoubt) {
  const auto wish = m_wishes.find(sending.Options.About);
  if (wish == m_wishes.end() || wish->second.Id != sending.CallId) return;  // there is another by now
  if (isInDoubt)
    wish->second.InDoubtUntil = engine::Loop::Current().RealTime() + SecondsInDoubt;
  else
    m_wishes.erase(wish);
}

void Network::Try(const Kept& sending) {
  if (!m_sendings.contains(sending)) return;
  ++sending->Attempts;
  auto beside = sending->Beside.Read();
  sending->Token = TokenIn(beside);
  beside.emplace_back("x-call-id", sending->CallId);
  sending->Running = To(sending->Options.To)
                         .Call({sending->Path, sending->Message, std::move(beside)},
                               [this, life = LifeOf(), sending](const Result<std::string>& answer) {
                                 if (!life.Ended()) Judge(sending, answer);
                               });
}

void Network::Judge(const Kept& sending, const Result<std::string>& answer) {
  const Retry& tries = sending->Options.Tries;
  if (!answer.Ok && IsLost(answer.Code)) {
    sending->IsAnswerLost = true;
    KeepWish(*sending, true);
  }
  if (answer.Ok || m_isClosed || !(tries.AfterAnyFailure || MayRecover(answer.Code))) return Finish(sending, answer);
  auto& loop = engine::Loop::Current();
  if (sending->Attempts == 1) sending->FailedAt = loop.RealTime();
  const bool isLate = loop.RealTime() - sending->FailedAt > tries.Longest;
  const auto next = [this, sending, answer, tries, isLate] {
    if (sending->Attempts < tries.Pauses.size() && !isLate) return Try(sending);
    Finish(sending, tries.AfterAnyFailure ? answer
                                          : Result<std::string>::Failure(
                                                Status::Cancelled, std::string("Cancelled: ") + MaxRetriesMessage));
  };
  // Who tries a wish again that was refused, as for a photo, has no line to wait for.
  const bool isWaiting = sending->Options.About.empty() || IsLost(answer.Code);
  const double pause = isWaiting && !isLate ? tries.Pauses[sending->Attempts - 1] : 0;
  if (pause <= 0) return next();
  loop.Once(
      engine::Phase::Routines, LifeOf(),
      [&loop, end = loop.RealTime() + pause] { return loop.RealTime() >= end - 1e-9; }, next);
}

void Network::Finish(const Kept& sending, const Result<std::string>& answer) {
  if (m_sendings.erase(sending) == 0) return;
  KeepWish(*sending, !answer.Ok && sending->IsAnswerLost);
  const auto answered = std::exchange(sending->Answered, nullptr);
  if (answered && answer.Ok) answered(answer);
  if (answered && !answer.Ok) {
    auto failure = answer;
    failure.MayHaveHappened = sending->IsAnswerLost;
    answered(failure);
  }
  if (sending->Options.IsIntercepted && !answer.Ok)
    Get<core::F7nBus>().Send(OnErrorIntercepted{answer.Error, answer.Code});
  if (!answer.Ok) TellIfRefused(answer.Code, sending->Token);
}

// Before its answer: nobody knows what has become of it.
void Network::End(const Kept& sending, Status why, const std::string& words) {
  sending->IsAnswerLost = true;
  Finish(sending, Result<std::string>::Failure(why, std::string(engine::NameOf(why)) + ": " + words));
  if (sending->Running) sending->Running->Cancel();
}

void Network::TellIfRefused(Status status, const std::string& token) {
  if (status == Status::Unauthenticated) Get<SessionService>().WasRefused(token);
}

Stream Network::Open(Carrier::Sending sending, engine::Owner* owner, Backend to, Carrier::Receiver receiver) {
  const auto state = std::make_shared<Stream::State>();
  const Stream stream(state);
  if (m_isClosed) {
    state->IsOpen = false;
    return stream;
  }
  state->To = to;
  state->OwnedBy = owner;
  state->Life = owner->LifeOf();
  state->Ending = owner->AtEnd([stream] { stream.Stop(); });
  state->Receiver = std::move(receiver);
  m_streams.insert(state);
  const std::string token = TokenIn(sending.Metadata);
  state->Running =
      To(to).Watch(std::move(sending), {[state](const std::string& bytes) {
                                          if (state->IsOpen)
                                            engine::Guarded("Stream", [&] { state->Receiver.Message(bytes); });
                                        },
                                        [this, life = LifeOf(), state, token](Status status, const std::string& error) {
                                          if (!life.Ended()) m_streams.erase(state);
                                          if (state->Close() && state->Receiver.End)
                                            engine::Guarded("Stream", [&] { state->Receiver.End(status, error); });
                                          state->Receiver = {};
                                          if (!life.Ended()) TellIfRefused(status, token);
                                        },
                                        [state] {
                                          if (state->IsOpen && state->Receiver.Open)
                                            engine::Guarded("Stream", [&] { state->Receiver.Open(); });
                                        }});
  return stream;
}

void Network::Quit() {
  if (std::exchange(m_isClosed, true)) return;
  for (const auto& sending : std::set(m_sendings)) End(sending, Status::Cancelled, "the app quits");
  for (const auto& state : std::exchange(m_streams, {})) Stream(state).Stop();
}

void Network::LogUnreadable(const char* path) { qWarning("[Network] A pushed message cannot be read: %s", path); }

}  // namespace net
