#include "core/storage/player_pref_service.h"

#include <QtCore/QDebug>
#include <charconv>
#include <nlohmann/json.hpp>

#include "core/described.h"
#include "engine/preferences.h"
#include "engine/secrets.h"

namespace core {
namespace {

bool IsSecret(const std::string& key) { return PlayerPrefUtils::HowKept(key) == Kept::Secretly; }
bool FollowsTheAccount(const std::string& key) { return PlayerPrefUtils::HowKept(key) == Kept::Everywhere; }

// The shortest text that reads as the same number, whatever the device's language is: 1.0 is "1".
std::string TextOf(double number) {
  char text[32];
  return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

}  // namespace

PlayerPrefService::PlayerPrefService() {
  Get<engine::Preferences>();  // go after this service
  Get<engine::Secrets>();
  engine::App::Current().AtQuit(this, [this] { m_hasQuit = true; });
}

template <class Value>
std::optional<Value> PlayerPrefService::Cached(const std::string& key) const {
  const auto found = m_cache.find(key);
  Value value{};
  if (found == m_cache.end() || !described::Read(Json(found->second), value)) return std::nullopt;
  return value;
}

int64_t PlayerPrefService::GetInt(const std::string& key, int64_t defaultValue) const {
  if (const auto cached = Cached<int64_t>(key)) return *cached;
  return Get<engine::Preferences>().GetInt(key, defaultValue);
}

double PlayerPrefService::GetFloat(const std::string& key, double defaultValue) const {
  if (const auto cached = Cached<double>(key)) return *cached;
  return Get<engine::Preferences>().GetFloat(key, defaultValue);
}

std::string PlayerPrefService::GetString(const std::string& key, std::string defaultValue) const {
  if (IsSecret(key)) return HasKey(key) ? Get<engine::Secrets>().Get(key) : defaultValue;
  if (const auto cached = Cached<std::string>(key)) return *cached;
  return Get<engine::Preferences>().GetString(key, std::move(defaultValue));
}

bool PlayerPrefService::GetBool(const std::string& key, bool defaultValue) const {
  if (const auto cached = Cached<std::string>(key)) return *cached == "1";
  return Get<engine::Preferences>().GetInt(key, defaultValue) == 1;
}

bool PlayerPrefService::HasKey(const std::string& key) const {
  if (IsSecret(key)) return Get<engine::Secrets>().Has(key);
  return m_cache.contains(key) || Get<engine::Preferences>().Has(key);
}

void PlayerPrefService::SetInt(const std::string& key, int64_t value) {
  if (Keep("Int", key, std::to_string(value))) Get<engine::Preferences>().SetInt(key, value);
}

void PlayerPrefService::SetBool(const std::string& key, bool value) {
  if (Keep("Bool", key, value ? "1" : "0")) Get<engine::Preferences>().SetInt(key, value);
}

void PlayerPrefService::SetFloat(const std::string& key, double value) {
  if (Keep("Float", key, TextOf(value))) Get<engine::Preferences>().SetFloat(key, value);
}

void PlayerPrefService::SetString(const std::string& key, const std::string& value) {
  if (Keep("String", key, value)) Get<engine::Preferences>().SetString(key, value);
}

// False if the value is a credential, which the device's own preferences must not hold.
bool PlayerPrefService::Keep(const char* type, const std::string& key, const std::string& text) {
  if (IsSecret(key)) {
    Get<engine::Secrets>().Set(key, text);
    return false;
  }
  qInfo("[PlayerPrefService] Set %s {Key: %s, Value: %s}", type, key.c_str(), text.c_str());
  if (!m_userId.empty() && FollowsTheAccount(key)) {
    m_cache[key] = text;
    m_unsaved.insert(key);
  }
  m_delayedSave.Stop();
  if (!m_hasQuit) m_delayedSave = DelayedSave();
  return true;
}

engine::Routine PlayerPrefService::DelayedSave() {
  co_await engine::RealSeconds(DELAY_TIME_SAVE);
  Save();
}

void PlayerPrefService::Save() {
  if (m_hasQuit) return;
  m_delayedSave.Stop();
  Get<engine::Preferences>().Save();
  if (m_userId.empty()) return;
  // A save replaces all that the account has. Without having read that, it would lose what other devices wrote.
  m_isSaveDue = m_account != Account::Read;
  if (m_account == Account::Unread) ReadFromServer();
  if (m_isSaveDue) return;
  Get<IStoreKeyValueController>().Save(PlayerPrefsID(), m_cache,
                                       {this, [this, userId = m_userId, saved = m_cache](const auto& answer) {
                                          if (!answer) return qWarning("[PlayerPrefService] Error while saving!!");
                                          qInfo("[PlayerPrefService] Saved successfully !!");
                                          if (userId == m_userId) Confirm(saved);
                                        }});
}

void PlayerPrefService::Confirm(const Values& saved) {
  std::erase_if(m_unsaved, [&](const std::string& key) {
    const auto found = saved.find(key);
    return found != saved.end() && found->second == m_cache[key];  // else it has changed again
  });
}

void PlayerPrefService::DeleteKey(const std::string& key) {
  m_cache.erase(key);
  m_unsaved.erase(key);
  if (IsReading()) m_deleted.insert(key);
  IsSecret(key) ? Get<engine::Secrets>().Delete(key) : Get<engine::Preferences>().Delete(key);
}

void PlayerPrefService::DeleteAll() {
  m_cache.clear();
  m_unsaved.clear();
  Get<engine::Preferences>().DeleteAll();
  for (const auto& preference : PlayerPrefUtils::All)
    if (preference.Where == Kept::Secretly) Get<engine::Secrets>().Delete(std::string(preference.Key));
  if (m_userId.empty()) return;
  ++m_reads;  // what is on its way is deleted, too
  m_account = Account::Read;
  Get<IStoreKeyValueController>().Delete(PlayerPrefsID(), {PlayerPrefsID()},
                                         {this, [](const auto& answer) {
                                            if (!answer)
                                              qWarning("[PlayerPrefService] Error while deleting ALL keys!!");
                                          }});
}

void PlayerPrefService::SignIn(const std::string& userId) {
  if (userId != m_userId) m_unsaved.clear();
  // What the player changed just before, for example the language before a restart, counts more than what is stored.
  std::erase_if(m_cache, [this](const auto& value) { return !m_unsaved.contains(value.first); });
  if (userId != m_userId) LeaveOutLastPlayer(userId);
  m_userId = userId;
  m_isSaveDue = !m_unsaved.empty();
  ReadFromServer();
}

// What this device has copied from another account is not for this one.
void PlayerPrefService::LeaveOutLastPlayer(const std::string& userId) {
  auto& device = Get<engine::Preferences>();
  const std::string last = device.GetString(PlayerPrefUtils::LastPlayerKey);
  if (last == userId) return;
  device.SetString(PlayerPrefUtils::LastPlayerKey, userId);
  if (last.empty()) return;
  for (const auto& key : device.Keys())
    if (FollowsTheAccount(key) && !PlayerPrefUtils::OutlastsPlayer(key)) device.Delete(key);
}

void PlayerPrefService::SignOut() {
  if (m_userId.empty()) return;
  if (!m_unsaved.empty()) Save();
  m_userId.clear();
  m_cache.clear();
  m_unsaved.clear();
  m_account = Account::Unread;
  ++m_reads;
}

void PlayerPrefService::ReadFromServer() {
  m_account = Account::Reading;
  m_deleted.clear();
  Get<IStoreKeyValueController>().Read(PlayerPrefsID(),
                                       {this, [this, read = ++m_reads](const engine::Result<Values>& answer) {
                                          if (read != m_reads) return;  // somebody else has signed in meanwhile
                                          m_account = answer ? Account::Read : Account::Unread;
                                          engine::Loop::Current().Hasten();
                                          if (!answer) return;
                                          for (const auto& [key, value] : answer.Data)
                                            if (FollowsTheAccount(key) && !m_deleted.contains(key))
                                              m_cache.emplace(key, value);
                                          if (m_isSaveDue) Save();
                                        }});
}

}  // namespace core
