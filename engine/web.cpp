#include "engine/web.h"

#include <QtCore/QMetaEnum>
#include <QtCore/QSaveFile>
#include <QtNetwork/QHttpMultiPart>
#include <QtNetwork/QNetworkAccessManager>
#include <QtNetwork/QNetworkReply>

#include "engine/background.h"
#include "engine/files.h"
#include "engine/safe_write.h"
#include "engine/transit.h"
#include "engine/web_form.h"

namespace engine {
namespace {

constexpr int MostRedirects = 10;

Status StatusOf(int http) {
  switch (http) {
    case 400:
      return Status::InvalidArgument;
    case 401:
      return Status::Unauthenticated;
    case 403:
      return Status::PermissionDenied;
    case 404:
    case 410:
      return Status::NotFound;
    case 409:
      return Status::AlreadyExists;
    case 429:
      return Status::ResourceExhausted;
    case 501:
      return Status::Unimplemented;
    case 502:
    case 503:
    case 504:
      return Status::Unavailable;
    default:
      return http >= 500 ? Status::Internal : Status::Unknown;
  }
}

bool IsGood(int http) { return http >= 200 && http < 300; }

// Goes with the reply.
QNetworkReply* SendParts(QNetworkAccessManager& network, const QNetworkRequest& wire,
                         const std::vector<WebPart>& parts) {
  auto* form = new QHttpMultiPart(QHttpMultiPart::FormDataType);
  for (const auto& part : parts) {
    QByteArray place = "form-data; name=\"" + QByteArray::fromStdString(part.Name) + '"';
    if (!part.FileName.empty()) place += "; filename=\"" + QByteArray::fromStdString(part.FileName) + '"';
    QHttpPart field;
    field.setHeader(QNetworkRequest::ContentDispositionHeader, place);
    if (!part.Type.empty()) field.setHeader(QNetworkRequest::ContentTypeHeader, QByteArray::fromStdString(part.Type));
    field.setBody(QByteArray::fromStdString(part.Content));
    form->append(field);
  }
  auto* reply = network.post(wire, form);
  form->setParent(reply);
  return reply;
}

std::string Describe(Status status, const std::string& what) { return std::string(NameOf(status)) + ": " + what; }

// Without the address, which may hold a token: errors are logged.
std::string Describe(QNetworkReply::NetworkError error) {
  return QMetaEnum::fromType<QNetworkReply::NetworkError>().valueToKey(error);
}

}  // namespace

std::string WebAnswer::Header(std::string_view name) const {
  const auto wanted = QByteArrayView(name.data(), qsizetype(name.size()));
  for (const auto& [key, value] : Headers)
    if (wanted.compare(QByteArrayView(key), Qt::CaseInsensitive) == 0) return value;
  return {};
}

struct Web::Request {
  QByteArray Method;
  std::string Url;
  engine::Reply<WebAnswer> Reply;
  WebOptions Options;
  std::string Body;
  std::string File;  // where the answer goes; empty keeps it in memory
  std::vector<WebPart> Parts;
};

// One request until it ended. Qt's reply holds it.
struct WebCall::State : std::enable_shared_from_this<WebCall::State> {
  explicit State(Web::Request request) : Request(std::move(request)) {}

  void Follow(QNetworkReply* reply) {
    Reply = reply;
    LastSign = Loop::Current().RealTime();
    const auto self = shared_from_this();
    QObject::connect(reply, &QNetworkReply::readyRead, reply, [self] { self->Read(); });
    QObject::connect(reply, &QNetworkReply::uploadProgress, reply, [self] { self->SawSign(); });
    QObject::connect(reply, &QNetworkReply::downloadProgress, reply, [self](qint64 received, qint64 total) {
      self->SawSign();
      if (self->Request.File.empty()) self->Tell(received, total);
    });
    QObject::connect(reply, &QNetworkReply::finished, reply, [self] { self->Finish(); });
  }

  void Tell(qint64 received, qint64 total) const {
    // Whoever does not wait for the answer any more does not want to hear of its progress either.
    if (Request.Options.OnProgress && total != 0 && Request.Reply.IsWanted())
      Guarded("Web", [&] { Request.Options.OnProgress(received, total); });
  }

  void SawSign() { LastSign = Loop::Current().RealTime(); }
  int HttpStatus() const { return Reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt(); }

  void Read() {
    SawSign();
    const QByteArray bytes = Reply->readAll();
    Received += bytes.size();
    Transit::Watch().Handled(Parcel, bytes.size());
    if (!Request.File.empty() && IsGood(HttpStatus())) {
      if (Target->write(bytes) != bytes.size())
        return End(Status::ResourceExhausted, Target->errorString().toStdString());
      // Qt tells of its own progress ten times a second, which is too little to see a bar move.
      const auto length = Reply->header(QNetworkRequest::ContentLengthHeader);
      return Tell(Received, length.isValid() ? length.toLongLong() : -1);
    }
    Answer.Body.append(bytes.constData(), size_t(bytes.size()));
    if (int64_t(Answer.Body.size()) > Request.Options.LongestBody)
      End(Status::ResourceExhausted, "the answer is too long");
  }

  // Ends it early, for a reason of ours.
  void End(Status code, const std::string& why) {
    if (!Reply || EarlyEnd != Status::Ok) return;
    EarlyEnd = code;
    EarlyReason = why;
    Reply->abort();
  }

  void Finish() {
    if (!Reply) return;
    if (EarlyEnd == Status::Ok) Read();
    if (!Reply) return;  // what was read last ended it
    auto* reply = std::exchange(Reply, nullptr);
    reply->deleteLater();
    const auto outcome = Outcome(*reply);
    Transit::Watch().End(Parcel);
    const auto answer = std::exchange(Request.Reply, {});
    Request.Options = {};
    answer(outcome);
  }

  Result<WebAnswer> Outcome(const QNetworkReply& reply) {
    const int http = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    const auto failed = [this](Status code, const std::string& why) {
      return Result<WebAnswer>{false, std::move(Answer), Describe(code, why), code};
    };
    if (EarlyEnd != Status::Ok) return Answer = {}, failed(EarlyEnd, EarlyReason);
    // Qt reports a refusal as an error too; an error after a good status means that the line broke.
    const bool hasBroken = http == 0 || (reply.error() != QNetworkReply::NoError && http < 300);
    if (hasBroken || !IsWhole(reply)) return Answer = {}, failed(Status::Unavailable, Describe(reply.error()));
    Answer.Status = http;
    for (const auto& [name, value] : reply.rawHeaderPairs())
      Answer.Headers.emplace_back(name.toStdString(), value.toStdString());
    if (!IsGood(http)) return failed(StatusOf(http), "HTTP " + std::to_string(http));
    if (Target && !CommitWhole(*Target))
      return Answer = {}, failed(Status::ResourceExhausted, Target->errorString().toStdString());
    return Result<WebAnswer>::Success(std::move(Answer));
  }

  bool IsWhole(const QNetworkReply& reply) const {
    if (Request.File.empty()) return true;  // may have been packed on the way: Qt has checked it
    const auto length = reply.header(QNetworkRequest::ContentLengthHeader);
    return !length.isValid() || length.toLongLong() == Received;
  }

  Web::Request Request;
  QNetworkReply* Reply = nullptr;
  std::unique_ptr<QSaveFile> Target;
  WebAnswer Answer;
  int64_t Received = 0;
  double LastSign = 0;
  uint64_t Parcel = 0;
  Status EarlyEnd = Status::Ok;
  std::string EarlyReason;
};

bool WebCall::IsRunning() const { return m_state && m_state->Reply; }

void WebCall::Abort() const {
  if (m_state) m_state->End(Status::Cancelled, "aborted");
}

bool Web::IsAddress(const std::string& url) {
  const QUrl address(QString::fromStdString(url), QUrl::StrictMode);
  return address.isValid() && !address.host().isEmpty() &&
         (address.scheme() == QStringLiteral("http") || address.scheme() == QStringLiteral("https"));
}

Web::Web() : m_network(std::make_unique<QNetworkAccessManager>()) {
  App::Current().AtQuit(this, [this] { Close(); });
  Loop::Current().Each(Phase::Updates, this, [this] { EndSilent(); });
}

Web::~Web() { Close(); }

void Web::Close() {
  m_isClosed = true;
  for (const auto& call : std::exchange(m_running, {}))
    if (const auto state = call.lock()) state->End(Status::Cancelled, "the app quits");
}

void Web::EndSilent() {
  std::erase_if(m_running, [](const auto& call) { return call.expired(); });
  const double now = Loop::Current().RealTime();
  for (const auto& call : std::vector(m_running)) {
    const auto state = call.lock();
    if (state && state->Reply && now - state->LastSign >= state->Request.Options.Patience)
      state->End(Status::DeadlineExceeded, "the server is silent");
  }
}

WebCall Web::Send(Request request) {
  if (m_isClosed) return request.Reply.Fail(Status::Cancelled, "Cancelled: the app quits"), WebCall();
  if (!IsAddress(request.Url))
    return request.Reply.Fail(Status::InvalidArgument, "InvalidArgument: neither http nor https"), WebCall();

  const auto state = std::make_shared<WebCall::State>(std::move(request));
  const auto& sent = state->Request;
  if (!sent.File.empty()) {
    const auto refusal = OpenTarget(*state);
    if (!refusal) return sent.Reply.Fail(refusal.Code, refusal.Error), WebCall();
  }

  const QUrl url(QString::fromStdString(sent.Url));
  QNetworkRequest wire(url);
  wire.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::NoLessSafeRedirectPolicy);
  wire.setMaximumRedirectsAllowed(MostRedirects);
  // Packed on the way, a length would not be the file's.
  if (!sent.File.empty() || sent.Method == "HEAD") wire.setRawHeader("Accept-Encoding", "identity");
  if (sent.Method.startsWith('P') && sent.Parts.empty()) wire.setRawHeader("Content-Type", "application/octet-stream");
  for (const auto& [name, value] : sent.Options.Headers)
    wire.setRawHeader(QByteArray::fromStdString(name), QByteArray::fromStdString(value));
  state->Parcel = Transit::Watch().Send(sent.Method.toStdString() + " " + url.path().toStdString());
  if (state->Parcel) wire.setRawHeader(Transit::Header, QByteArray::number(qulonglong(state->Parcel)));

  const QByteArray body = QByteArray::fromStdString(sent.Body);
  state->Follow(!sent.Parts.empty()       ? SendParts(*m_network, wire, sent.Parts)
                : sent.Method == "HEAD"   ? m_network->head(wire)
                : sent.Method == "GET"    ? m_network->get(wire)
                : sent.Method == "POST"   ? m_network->post(wire, body)
                : sent.Method == "DELETE" ? m_network->deleteResource(wire)
                                          : m_network->put(wire, body));
  m_running.push_back(state);
  return WebCall(state);
}

Result<Nothing> Web::OpenTarget(WebCall::State& state) {
  const auto place = Piece::Get<Files>().Locate(state.Request.File);
  if (!place) return Result<Nothing>::Failure(Status::PermissionDenied, "PermissionDenied: " + state.Request.File);
  std::error_code ignored;
  std::filesystem::create_directories(place->parent_path(), ignored);
  state.Target = std::make_unique<QSaveFile>(QString::fromStdString(place->string()));
  if (state.Target->open(QIODevice::WriteOnly)) return Result<Nothing>::Success({});
  return Result<Nothing>::Failure(Status::ResourceExhausted,
                                  Describe(Status::ResourceExhausted, state.Target->errorString().toStdString()));
}

WebCall Web::Head(const std::string& url, Reply<WebAnswer> reply, WebOptions options) {
  return Send({"HEAD", url, std::move(reply), std::move(options)});
}

WebCall Web::Get(const std::string& url, Reply<WebAnswer> reply, WebOptions options) {
  return Send({"GET", url, std::move(reply), std::move(options)});
}

WebCall Web::GetPicture(const std::string& url, Reply<QImage> reply, int wanted) {
  return Get(url, {this, [url, reply, wanted](const Result<WebAnswer>& answer) {
                     if (!answer) return reply.Fail(answer.Code, answer.Error);
                     InBackground<QImage>(
                         "Decode " + url,
                         [bytes = answer.Data.Body, wanted] {
                           auto picture = QImage::fromData(QByteArrayView(bytes.data(), qsizetype(bytes.size())));
                           if (picture.isNull()) return Result<QImage>::Failure(Status::DataLoss, "it is no picture");
                           picture.convertTo(QImage::Format_ARGB32_Premultiplied);  // as it is drawn
                           if (wanted > 0 && std::min(picture.width(), picture.height()) > wanted)
                             picture = picture.scaled(wanted, wanted, Qt::KeepAspectRatioByExpanding,
                                                      Qt::SmoothTransformation);
                           return Result<QImage>::Success(std::move(picture));
                         },
                         reply);
                   }});
}

WebCall Web::PostForm(const std::string& url, const WebPairs& fields, Reply<WebAnswer> reply, WebOptions options) {
  options.Headers.emplace_back("Content-Type", "application/x-www-form-urlencoded");
  return Send({"POST", url, std::move(reply), std::move(options), Encoded(fields)});
}

WebCall Web::PostParts(const std::string& url, std::vector<WebPart> parts, Reply<WebAnswer> reply, WebOptions options) {
  return Send({"POST", url, std::move(reply), std::move(options), {}, {}, std::move(parts)});
}

WebCall Web::Post(const std::string& url, std::string bytes, Reply<WebAnswer> reply, WebOptions options) {
  return Send({"POST", url, std::move(reply), std::move(options), std::move(bytes)});
}

WebCall Web::Put(const std::string& url, std::string bytes, Reply<WebAnswer> reply, WebOptions options) {
  return Send({"PUT", url, std::move(reply), std::move(options), std::move(bytes)});
}

WebCall Web::Delete(const std::string& url, Reply<WebAnswer> reply, WebOptions options) {
  return Send({"DELETE", url, std::move(reply), std::move(options)});
}

WebCall Web::Download(const std::string& url, const std::string& file, Reply<WebAnswer> reply, WebOptions options) {
  return Send({"GET", url, std::move(reply), std::move(options), {}, file});
}

}  // namespace engine
