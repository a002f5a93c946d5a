#pragma once
#include <optional>

#include "core/described.h"
#include "engine/app.h"

namespace roulette {

enum class SoloLanguage { English = 1, Spanish = 2 };

// What the game alone keeps on the device, apart from the portal: its chips, its language, the seconds for betting.
class SoloUser : public engine::Service {
 public:
  static constexpr const char* Key = "player_prefs_user_data";

  SoloUser();

  int64_t Chips() const;
  void AddChips(int64_t chips);  // negative: takes them
  int SpinSeconds() const;
  SoloLanguage Language() const;
  void ChangeLanguage(SoloLanguage language);
  void Reset();

  // In the game's own language; the key if there is no such text.
  std::string Text(const std::string& key) const;

  bool HasZoom = false;  // the view follows the play; not kept

 private:
  struct Record {
    std::string language = "2", current_chips = "10000000", spin_timer = "25";
    FIELDS(language, current_chips, spin_timer)
  };
  void Save();
  void ReadTexts();

  Record m_record;
  std::map<std::string, std::map<std::string, std::string>> m_texts;  // by language, then key
};

}  // namespace roulette
