#pragma once
#include <optional>
#include <set>
#include <string>

#include "core/storage/player_pref_utils.h"
#include "core/storage/store_key_value_controller.h"
#include "engine/app.h"
#include "engine/latest.h"

namespace core {

// All that the app remembers for the player: flags, counters, settings. Once somebody has signed in, the values
// follow their account to its other devices. Credentials go into the device's keyring by themselves;
// PlayerPrefUtils tells which keys those are.
class PlayerPrefService : public engine::Service {
 public:
  static constexpr double DELAY_TIME_SAVE = 1;
  static constexpr double LongestReading = 5;  // that somebody should wait for, in seconds

  PlayerPrefService();

  int64_t GetInt(const std::string& key, int64_t defaultValue = 0) const;
  double GetFloat(const std::string& key, double defaultValue = 0) const;
  std::string GetString(const std::string& key, std::string defaultValue = {}) const;
  bool GetBool(const std::string& key, bool defaultValue = false) const;
  bool HasKey(const std::string& key) const;

  // Each asks for a save, which comes once no other change has for a second.
  void SetInt(const std::string& key, int64_t value);
  void SetFloat(const std::string& key, double value);
  void SetString(const std::string& key, const std::string& value);
  void SetBool(const std::string& key, bool value);

  void Save();
  void DeleteKey(const std::string& key);  // from the account with the next save
  void DeleteAll();

  // Takes up the values of the account, whose answer comes later. Until it has, nothing is saved there.
  void SignIn(const std::string& userId);
  // Saves, and leaves the account alone from then on: what is set now belongs to the device.
  void SignOut();
  bool IsReading() const { return m_account == Account::Reading; }
  // Whether all that the account has is here. What is set before that takes the place of what still comes.
  bool IsComplete() const { return m_userId.empty() || m_account == Account::Read; }

 private:
  using Values = IStoreKeyValueController::Values;
  enum class Account { Unread, Reading, Read };

  std::string PlayerPrefsID() const { return "PlayerPrefs_" + m_userId; }
  template <class Value>
  std::optional<Value> Cached(const std::string& key) const;
  bool Keep(const char* type, const std::string& key, const std::string& text);
  void LeaveOutLastPlayer(const std::string& userId);
  void ReadFromServer();
  void Confirm(const Values& saved);
  engine::Routine DelayedSave();

  std::string m_userId;
  Values m_cache;                   // the account's, as text; they count before the device's
  std::set<std::string> m_unsaved;  // of them: changed, and not known to have reached the account
  std::set<std::string> m_deleted;  // while the account was being read
  Account m_account = Account::Unread;
  int m_reads = 0;
  bool m_isSaveDue = false;
  bool m_hasQuit = false;
  engine::Latest m_delayedSave;
};

}  // namespace core
