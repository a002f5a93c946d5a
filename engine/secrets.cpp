#include "engine/secrets.h"

#include <qt6keychain/keychain.h>

#include <QtCore/QCoreApplication>
#include <QtCore/QDeadlineTimer>
#include <QtCore/QDebug>
#include <QtCore/QElapsedTimer>
#include <QtCore/QPointer>
#include <QtCore/QTimer>
#include <QtDBus/QDBusConnection>
#include <QtDBus/QDBusConnectionInterface>
#include <QtDBus/QDBusMessage>
#include <QtDBus/QDBusMetaType>
#include <QtDBus/QDBusPendingReply>
#include <nlohmann/json.hpp>
#include <set>

namespace engine {
namespace {

constexpr int LongestGoodbye = 2000, LongestLook = 2000, LongestSilence = 8000;  // milliseconds

constexpr auto Replace = nlohmann::json::error_handler_t::replace;
const QString AppName = QStringLiteral("veltra");
const QString KWallet = QStringLiteral("org.kde.kwalletd5"), SecretService = QStringLiteral("org.freedesktop.secrets");

bool IsThere(const QString& service) {
  const auto* bus = QDBusConnection::sessionBus().interface();
  return bus && bus->isServiceRegistered(service);
}

}  // namespace

// All credentials of this device are one entry of the keyring: it can be read at once, and lists no names.
class Secrets::Ring : public std::enable_shared_from_this<Secrets::Ring> {
 public:
  void UseSandbox(std::shared_ptr<Sandbox> sandbox) {
    m_sandbox = std::move(sandbox);
    if (!m_sandbox->IsLocked) OpenSandbox();
  }

  // On Plasma, KWallet may have to begin first. Another keyring would be read in its place.
  void Open() {
    if (!QDBusConnection::sessionBus().isConnected()) return Read();  // which fails at once: no question is answered
    LookForLife(KWallet, QStringLiteral("/modules/kwalletd5"), true);
    LookForLife(SecretService, QStringLiteral("/org/freedesktop/secrets"), false);
  }

  void Read() {
    auto* job = new QKeychain::ReadPasswordJob(AppName);
    job->setKey(Entry());
    QObject::connect(job, &QKeychain::Job::finished, [self = shared_from_this()](QKeychain::Job* done) {
      const auto* read = static_cast<QKeychain::ReadPasswordJob*>(done);
      if (self->m_isRead) return;
      if (read->error() == QKeychain::EntryNotFound) return self->LookForLock();
      // KWallet's question still stands, but a call doesn't wait for as long as a player may.
      if (IsThere(KWallet) && read->errorString().contains(QDBusError::errorString(QDBusError::NoReply)))
        return self->Read();
      self->Found(Parse(read->binaryData().toStdString()), read->error() == QKeychain::NoError, read->errorString());
    });
    job->start();
  }

  // Whoever waits for the player's answer still answers others. A keyring that doesn't must not hold the start.
  void LookForLife(const QString& service, const QString& path, bool isToRead) {
    auto ask = QDBusMessage::createMethodCall(service, path, QStringLiteral("org.freedesktop.DBus.Properties"),
                                              QStringLiteral("Get"));
    ask << QStringLiteral("org.freedesktop.Secret.Service") << QStringLiteral("Collections");
    ask.setAutoStartService(isToRead && qEnvironmentVariableIsSet("KDE_FULL_SESSION"));
    const QDeadlineTimer patience(LongestSilence / 2);
    auto* asking = new QDBusPendingCallWatcher(QDBusConnection::sessionBus().asyncCall(ask, LongestSilence));
    QObject::connect(asking, &QDBusPendingCallWatcher::finished, [=, self = shared_from_this()] {
      asking->deleteLater();
      if (self->m_isRead) return;
      // Any other error is a word, too, and so is a farewell: a KWallet that is switched off ends at once.
      if (asking->error().type() == QDBusError::NoReply && patience.hasExpired())
        return self->Found({}, false, QStringLiteral("it is silent"));
      if (isToRead) self->Read();
      QTimer::singleShot(LongestLook, [=] { self->LookForLife(service, path, false); });
    });
  }

  // Nothing is found in a keyring that the player has left closed, either. Its entry must outlast that.
  void LookForLock() {
    using Attributes = QMap<QString, QString>;
    using Items = QList<QDBusObjectPath>;
    qDBusRegisterMetaType<Attributes>();
    auto ask =
        QDBusMessage::createMethodCall(SecretService, QStringLiteral("/org/freedesktop/secrets"),
                                       QStringLiteral("org.freedesktop.Secret.Service"), QStringLiteral("SearchItems"));
    ask << QVariant::fromValue(Attributes{{QStringLiteral("user"), Entry()}});
    auto* asking = new QDBusPendingCallWatcher(QDBusConnection::sessionBus().asyncCall(ask, LongestLook));
    QObject::connect(asking, &QDBusPendingCallWatcher::finished, [self = shared_from_this(), asking] {
      const QDBusPendingReply<Items, Items> found = *asking;  // in open keyrings, and in locked ones
      asking->deleteLater();
      // Some keyrings look only once the player has opened them, and are silent until then.
      const bool isLocked =
          found.isError() ? found.error().type() == QDBusError::NoReply : !found.argumentAt<1>().isEmpty();
      // Without an entry, the keyring is opened, or made, when the first one is kept.
      self->Found({}, !isLocked, QStringLiteral("it is locked"));
    });
  }

  void Change(const std::string& name, std::optional<std::string> value) {
    if (value)
      Values[name] = std::move(*value);
    else
      Values.erase(name);
    m_touched.insert(name);
    Keep();
  }

  void Clear() {
    Values.clear();
    m_isCleared = true;
    Keep();
  }

  void Keep() {
    if (!IsKept()) return;
    if (m_sandbox)
      m_sandbox->Secrets = Values;
    else
      Write();
  }

  void Write() {
    m_hasChanged = true;
    if (m_isWriting) return;
    m_isWriting = true;
    m_hasChanged = false;
    auto* job = new QKeychain::WritePasswordJob(AppName);
    job->setKey(Entry());
    job->setBinaryData(QByteArray::fromStdString(nlohmann::json(Values).dump(-1, ' ', false, Replace)));
    QObject::connect(job, &QKeychain::Job::finished, [self = shared_from_this()](QKeychain::Job* done) {
      self->m_isWriting = false;
      if (done->error() != QKeychain::NoError) {
        self->m_isKept = false;
        qWarning("The keyring refuses to keep credentials: %s", qPrintable(done->errorString()));
      } else if (self->m_hasChanged) {
        self->Write();
      }
    });
    job->start();
  }

  void FinishWriting() const {
    QElapsedTimer waiting;
    waiting.start();
    while (m_isWriting && waiting.elapsed() < LongestGoodbye)
      QCoreApplication::processEvents(QEventLoop::AllEvents, 50);
  }

  bool IsRead() {
    if (!m_isRead && m_sandbox && !m_sandbox->IsLocked) OpenSandbox();
    return m_isRead;
  }
  bool IsKept() const { return m_isKept; }
  bool IsClosed() const {
    if (m_isKept) return false;
    if (m_sandbox) return App::Current().Setting("keyring") == "closed";
    return IsThere(KWallet) || IsThere(SecretService);
  }

  std::map<std::string, std::string> Values;

 private:
  using Stored = std::map<std::string, std::string>;

  // There may be "none", or one that stays "closed".
  void OpenSandbox() { Opened(IsClosed() ? Stored() : m_sandbox->Secrets, App::Current().Setting("keyring").empty()); }

  void Found(const Stored& stored, bool isKept, const QString& problem) {
    if (m_isRead) return;  // it answers after all, too late
    if (!isKept)
      qWarning("Credentials are kept only until the app ends: this machine has no keyring that opens (%s)",
               qPrintable(problem));
    Opened(stored, isKept);
  }

  void Opened(const Stored& stored, bool isKept) {
    if (!m_isCleared)
      for (const auto& [name, value] : stored)
        if (!m_touched.contains(name)) Values[name] = value;
    m_isKept = isKept;
    m_isRead = true;
    if (Loop::IsRunning()) Loop::Current().Hasten();
    if (m_isCleared || !m_touched.empty()) Keep();
  }

  // Two copies of the app with folders of their own are two devices.
  QString Entry() const { return QStringLiteral("device ") + m_folder; }

  static Stored Parse(const std::string& text) {
    Stored stored;
    if (const auto json = nlohmann::json::parse(text, nullptr, false); json.is_object())
      for (const auto& [name, value] : json.items())
        if (value.is_string()) stored[name] = value.get<std::string>();
    return stored;
  }

  const QString m_folder = QString::fromStdString(App::Current().Options().DataFolder.string());
  std::shared_ptr<Sandbox> m_sandbox;
  std::set<std::string> m_touched;  // changed since the start: newer than what the keyring says
  bool m_isRead = false, m_isKept = false, m_isWriting = false, m_hasChanged = false, m_isCleared = false;
};

Secrets::Secrets() : m_ring(std::make_shared<Ring>()) {
  if (const auto& sandbox = App::Current().Options().Sandbox)
    m_ring->UseSandbox(sandbox);
  else
    m_ring->Open();
}

Secrets::~Secrets() { m_ring->FinishWriting(); }

bool Secrets::IsReady() const { return m_ring->IsRead(); }

When Secrets::Ready() const {
  return When([ring = m_ring] { return ring->IsRead(); });
}

bool Secrets::Has(const std::string& name) const { return m_ring->Values.contains(name); }

std::string Secrets::Get(const std::string& name) const {
  const auto found = m_ring->Values.find(name);
  return found == m_ring->Values.end() ? std::string() : found->second;
}

void Secrets::Set(const std::string& name, std::string value) { m_ring->Change(name, std::move(value)); }
void Secrets::Delete(const std::string& name) { m_ring->Change(name, std::nullopt); }

void Secrets::DeleteAll() { m_ring->Clear(); }

bool Secrets::AreKept() const { return m_ring->IsKept(); }
bool Secrets::IsKeyringClosed() const { return m_ring->IsClosed(); }

}  // namespace engine
