#include "roulette/solo/solo_user.h"

#include <cstdlib>

#include "content/csv_reader.h"
#include "core/storage/player_pref_service.h"
#include "engine/packed.h"

namespace roulette {

SoloUser::SoloUser() {
  const auto kept = Get<core::PlayerPrefService>().GetString(Key);
  if (kept.empty() || !core::FromJson(kept, m_record)) Save();
  ReadTexts();
}

void SoloUser::Save() {
  Get<core::PlayerPrefService>().SetString(Key, core::ToJson(m_record));
  Get<core::PlayerPrefService>().Save();
}

// Older versions wrote a float: "1E+07".
int64_t SoloUser::Chips() const {
  const std::string& text = m_record.current_chips;
  if (text.find_first_of(".eE") == text.npos) return std::atoll(text.c_str());
  return int64_t(std::strtod(text.c_str(), nullptr));
}

void SoloUser::AddChips(int64_t chips) {
  m_record.current_chips = std::to_string(Chips() + chips);
  Save();
}

int SoloUser::SpinSeconds() const { return std::max(5, std::atoi(m_record.spin_timer.c_str())); }
SoloLanguage SoloUser::Language() const {
  return m_record.language == "1" ? SoloLanguage::English : SoloLanguage::Spanish;
}

void SoloUser::ChangeLanguage(SoloLanguage language) {
  m_record.language = std::to_string(int(language));
  Save();
}

void SoloUser::Reset() {
  m_record = Record();
  Save();
}

// The first line names the languages from its third column on; each other one has a key, a note and the texts.
void SoloUser::ReadTexts() {
  const auto grid = content::CSVReader::SplitCsvGrid(engine::Packed::Read("solo.csv").Data);
  for (size_t column = 2; column < grid.Columns(); ++column) {
    const std::string language = grid.Text(column, 0);
    if (language.empty()) continue;
    for (size_t row = 1; row < grid.Rows(); ++row)
      if (const std::string key = grid.Text(0, row); !key.empty()) m_texts[language][key] = grid.Text(column, row);
  }
}

std::string SoloUser::Text(const std::string& key) const {
  const auto texts = m_texts.find(Language() == SoloLanguage::English ? "en" : "es");
  if (texts == m_texts.end()) return key;
  const auto found = texts->second.find(key);
  return found == texts->second.end() ? key : found->second;
}

}  // namespace roulette
