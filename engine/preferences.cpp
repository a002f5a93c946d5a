#include "engine/preferences.h"

#include <QtCore/QDebug>
#include <charconv>
#include <cmath>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/safe_write.h"
#include "engine/system.h"

namespace engine {
namespace {

using Json = nlohmann::json;
constexpr const char* FileName = "preferences.txt";

std::filesystem::path File() { return App::Current().Options().DataFolder / FileName; }

// A number at the start of a text, as C writes it whatever the device's language is.
template <class Number>
std::optional<Number> Parse(std::string_view text) {
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

std::optional<int64_t> Whole(double number) {
  if (!(std::abs(number) < 9.2e18)) return std::nullopt;
  return int64_t(number);
}

std::string Text(double number) {
  char text[32];
  return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

// One entry: its name and value in a list of their own, so that a damaged line costs only itself.
std::string LineOf(const std::string& name, const Preferences::Value& value) {
  Json line = Json::array({name});
  std::visit(
      [&line](const auto& one) {
        if constexpr (std::is_same_v<std::decay_t<decltype(one)>, double>)
          line.push_back({{"float", Text(one)}});  // keeps its type and every digit, also of the infinite
        else
          line.push_back(one);
      },
      value);
  return line.dump(-1, ' ', false, Json::error_handler_t::replace) + "\n";
}

std::optional<std::pair<std::string, Preferences::Value>> ReadLine(const std::string& text) {
  const Json line = Json::parse(text, nullptr, false);
  if (!line.is_array() || line.size() != 2 || !line[0].is_string()) return std::nullopt;
  const auto name = line[0].get<std::string>();
  const Json& value = line[1];
  if (value.is_boolean()) return {{name, value.get<bool>()}};
  if (value.is_number_integer()) return {{name, value.get<int64_t>()}};
  if (value.is_string()) return {{name, value.get<std::string>()}};
  if (value.is_object() && value.contains("float") && value["float"].is_string())
    if (const auto number = Parse<double>(value["float"].get<std::string>())) return {{name, *number}};
  return std::nullopt;
}

}  // namespace

Preferences::Preferences() {
  Read();
  // Phones end an app in the background without a word.
  Get<System>().OnPause(this, [this](bool isPaused) {
    if (isPaused) Save();
  });
}

Preferences::~Preferences() { Save(); }

void Preferences::Read() {
  const auto path = File();
  std::error_code error;
  if (!std::filesystem::exists(path, error) && !error) return;
  std::ifstream file(path, std::ios::binary);
  m_wasDamaged = !file;
  int lost = 0;
  for (std::string line; std::getline(file, line);) {
    if (auto entry = ReadLine(line))
      m_values.insert_or_assign(std::move(entry->first), std::move(entry->second));
    else
      ++lost;
  }
  m_wasDamaged = m_wasDamaged || file.bad() || lost > 0;
  if (m_wasDamaged) qWarning("Preferences: %d entries cannot be read; a copy of the file is kept", lost);
}

int64_t Preferences::GetInt(const std::string& name, int64_t otherwise) const {
  const auto found = m_values.find(name);
  if (found == m_values.end()) return otherwise;
  if (const auto* number = std::get_if<int64_t>(&found->second)) return *number;
  if (const auto* number = std::get_if<double>(&found->second)) return Whole(*number).value_or(otherwise);
  if (const auto* flag = std::get_if<bool>(&found->second)) return *flag;
  return Parse<int64_t>(std::get<std::string>(found->second)).value_or(otherwise);
}

double Preferences::GetFloat(const std::string& name, double otherwise) const {
  const auto found = m_values.find(name);
  if (found == m_values.end()) return otherwise;
  if (const auto* number = std::get_if<double>(&found->second)) return *number;
  if (const auto* number = std::get_if<int64_t>(&found->second)) return double(*number);
  if (const auto* flag = std::get_if<bool>(&found->second)) return *flag;
  return Parse<double>(std::get<std::string>(found->second)).value_or(otherwise);
}

std::string Preferences::GetString(const std::string& name, std::string otherwise) const {
  const auto found = m_values.find(name);
  if (found == m_values.end()) return otherwise;
  if (const auto* text = std::get_if<std::string>(&found->second)) return *text;
  if (const auto* number = std::get_if<int64_t>(&found->second)) return std::to_string(*number);
  if (const auto* number = std::get_if<double>(&found->second)) return Text(*number);
  return std::get<bool>(found->second) ? "true" : "false";
}

bool Preferences::GetBool(const std::string& name, bool otherwise) const {
  const auto found = m_values.find(name);
  if (found == m_values.end()) return otherwise;
  if (const auto* flag = std::get_if<bool>(&found->second)) return *flag;
  if (const auto* text = std::get_if<std::string>(&found->second)) {
    if (*text == "true") return true;
    if (*text == "false") return false;
  }
  return GetInt(name, otherwise) != 0;
}

void Preferences::Set(const std::string& name, Value value) {
  const auto found = m_values.find(name);
  if (found != m_values.end() && found->second == value) return;
  m_values[name] = std::move(value);
  m_hasChanged = true;
}

void Preferences::Delete(const std::string& name) { m_hasChanged |= m_values.erase(name) > 0; }

void Preferences::DeleteAll() {
  m_hasChanged |= !m_values.empty();
  m_values.clear();
}

std::vector<std::string> Preferences::Keys() const {
  std::vector<std::string> keys;
  for (const auto& [name, value] : m_values) keys.push_back(name);
  return keys;
}

Result<Nothing> Preferences::Save() {
  if (!m_hasChanged) return Result<Nothing>::Success({});
  if (m_wasDamaged) {
    std::error_code ignored;
    std::filesystem::rename(File(), File().replace_extension(".damaged"), ignored);
    m_wasDamaged = false;
  }
  std::string text;
  for (const auto& [name, value] : m_values) text += LineOf(name, value);
  const auto written = WriteSafely(File(), text);
  if (written)
    m_hasChanged = false;
  else
    qWarning("Preferences: %s", written.Error.c_str());
  return written;
}

}  // namespace engine
