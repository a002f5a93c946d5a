// Part of the build: names every text that the code of any room asks for and some language lacks.
//   texts_check ROOT STAMP   writes STAMP when all is well, and in STAMP.d what it has read
#include <algorithm>
#include <array>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

namespace {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

constexpr std::array Languages = {"en", "es", "it", "fr", "pt", "de"};
// A literal is a key when it is the first thing that one of these is called with …
constexpr std::array Readers = {"Texts.get", "MobileLocalization::Get", "Text"};
// … or what one of these fields is set to. Everywhere else it is marked: "KEY"_text.
constexpr std::array Fields = {"title", "description", "hint", "decline", "success"};

int faults = 0;
void Report(const std::string& where, const std::string& what) {
  std::cerr << where << ": " << what << "\n";
  ++faults;
}

std::string Read(const fs::path& file) {
  std::stringstream text;
  text << std::ifstream(file, std::ios::binary).rdbuf();
  return text.str();
}

bool IsKey(std::string_view text) {
  return text.size() > 1 && std::isupper(text[0]) && std::all_of(text.begin(), text.end(), [](unsigned char c) {
           return std::isupper(c) || std::isdigit(c) || c == '_';
         });
}

bool EndsWithOne(std::string_view text, const auto& names) {
  while (!text.empty() && std::isspace((unsigned char)text.back())) text.remove_suffix(1);
  return std::any_of(names.begin(), names.end(), [&](std::string_view name) {
    if (!text.ends_with(name)) return false;
    const size_t before = text.size() - name.size();
    return before == 0 || !(std::isalnum((unsigned char)text[before - 1]) || text[before - 1] == '_');
  });
}

// Goes through C++ or QML and tells each key with its line.
class Source {
 public:
  explicit Source(std::string text) : m_text(std::move(text)) {}

  template <class Tell>
  void EachKey(Tell tell) {
    struct Bracket {
      char Kind;
      bool IsReader;
      bool HasComma = false;
    };
    std::vector<Bracket> open;
    for (m_at = 0; m_at < m_text.size(); ++m_at) {
      const char c = m_text[m_at];
      if (SkipComment()) continue;
      if (c == '(' || c == '[' || c == '{') {
        open.push_back({c, c == '(' && EndsWithOne(Before(m_at), Readers)});
      } else if (c == ')' || c == ']' || c == '}') {
        if (!open.empty()) open.pop_back();
      } else if (c == ',') {
        if (!open.empty()) open.back().HasComma = true;
      } else if (c == '"' || (c == '\'' && !IsDigitSeparator())) {
        const size_t start = m_at;
        const std::string literal = SkipLiteral(c);
        if (!IsKey(literal)) continue;
        auto around = open.rbegin();
        while (around != open.rend() && around->Kind == '[') ++around;
        const bool isRead = around != open.rend() && around->IsReader && !around->HasComma;
        if (isRead || IsField(start) || m_text.compare(m_at + 1, 5, "_text") == 0)
          tell(literal, 1 + std::count(m_text.begin(), m_text.begin() + long(start), '\n'));
      }
    }
  }

 private:
  std::string_view Before(size_t at) const {
    return std::string_view(m_text).substr(at > 64 ? at - 64 : 0, at > 64 ? 64 : at);
  }
  bool IsDigitSeparator() const { return m_at > 0 && std::isalnum((unsigned char)m_text[m_at - 1]); }
  bool IsField(size_t start) const {
    auto before = Before(start);
    while (!before.empty() && std::isspace((unsigned char)before.back())) before.remove_suffix(1);
    if (!before.ends_with('=')) return false;
    before.remove_suffix(1);
    return EndsWithOne(before, Fields);
  }
  bool SkipComment() {
    const auto ahead = std::string_view(m_text).substr(m_at, 2);
    if (ahead != "//" && ahead != "/*") return false;
    const size_t end = ahead == "//" ? m_text.find('\n', m_at) : m_text.find("*/", m_at + 2);
    m_at = end == std::string::npos ? m_text.size() : end + (ahead == "/*");
    return true;
  }
  // Leaves m_at on the closing mark.
  std::string SkipLiteral(char mark) {
    if (m_at > 0 && m_text[m_at - 1] == 'R') {  // R"name(…)name"
      const size_t bracket = m_text.find('(', m_at);
      const std::string end = ")" + m_text.substr(m_at + 1, bracket - m_at - 1) + "\"";
      m_at = std::min(m_text.find(end, bracket), m_text.size() - end.size()) + end.size() - 1;
      return {};
    }
    const size_t start = ++m_at;
    while (m_at < m_text.size() && m_text[m_at] != mark && m_text[m_at] != '\n') m_at += m_text[m_at] == '\\' ? 2 : 1;
    return m_text.substr(start, m_at - start);
  }

  std::string m_text;
  size_t m_at = 0;
};

// The places that a text leaves for values: {0}, {PRICE} …
std::set<std::string> PlacesIn(const std::string& text) {
  std::set<std::string> places;
  for (size_t at = 0; (at = text.find('{', at)) != text.npos; ++at)
    places.insert(text.substr(at, std::min(text.find('}', at), text.size()) - at));
  return places;
}

void CheckText(const std::string& where, const Json& texts) {
  if (!texts.is_object()) return Report(where, "holds no texts by language");
  std::map<std::string, std::set<std::string>> places;
  for (const auto& [language, text] : texts.items()) {
    if (std::find(Languages.begin(), Languages.end(), language) == Languages.end())
      Report(where, "has a text in \"" + language + "\", which is no language of the app");
    std::vector<std::string> forms;
    for (const auto& form : text.is_array() ? text : Json::array({text}))
      if (form.is_string()) forms.push_back(form.get<std::string>());
    if (text.is_array() ? forms.size() != 2 : forms.size() != 1)
      Report(where, "needs a text in \"" + language + "\", or two: for one and for more");
    else
      places[language] = PlacesIn(forms.back());
    if (std::any_of(forms.begin(), forms.end(), [](const auto& form) { return form.empty(); }))
      Report(where, "has an empty text in \"" + language + "\"");
  }
  for (const std::string language : Languages) {
    if (!texts.contains(language))
      Report(where, "has no text in \"" + language + "\"");
    else if (places[language] != places.begin()->second)
      Report(where, "has other places for values in \"" + language + "\" than in \"" + places.begin()->first + "\"");
  }
}

}  // namespace

int main(int, char** argv) {
  const fs::path root = argv[1], stamp = argv[2];
  std::ofstream read(stamp.string() + ".d");
  read << stamp.string() << ":";
  std::vector<fs::path> tables, sources;
  for (auto entry = fs::recursive_directory_iterator(root); entry != fs::recursive_directory_iterator(); ++entry) {
    const auto name = entry->path().filename().string();
    const auto kind = entry->path().extension();
    if (entry->is_directory()) {
      if (name.starts_with('.') || name == "build" || name == "node_modules")
        entry.disable_recursion_pending();
      else
        read << " " << entry->path().string();  // it changes when a file is added
    } else if (kind == ".json" && entry->path().parent_path().filename() == "texts") {
      tables.push_back(entry->path());
    } else if ((kind == ".cpp" || kind == ".h" || kind == ".qml") && !name.ends_with("_test.cpp") &&
               !name.ends_with("_story.cpp")) {
      sources.push_back(entry->path());
    }
  }
  for (const auto& files : {tables, sources})
    for (const auto& file : files) read << " " << file.string();
  const auto shown = [&](const fs::path& file) { return file.lexically_relative(root).string(); };

  std::map<std::string, std::string> keys, files;
  for (const auto& table : tables) {
    const auto [other, isNew] = files.emplace(table.filename().string(), shown(table));
    if (!isNew) Report(shown(table), "has the name of " + other->second + "; give it one of its own");
    // A key that stands twice in a file would silently lose its first text.
    std::set<std::string> inFile;
    const auto callback = [&](int depth, Json::parse_event_t event, Json& parsed) {
      if (depth == 1 && event == Json::parse_event_t::key && !inFile.insert(parsed.get<std::string>()).second)
        Report(shown(table), parsed.get<std::string>() + " stands there twice");
      return true;
    };
    try {
      const Json all = Json::parse(Read(table), callback);
      for (const auto& [key, texts] : all.items()) {
        const auto [first, isNewKey] = keys.emplace(key, shown(table));
        if (!isNewKey) Report(shown(table), key + " stands in " + first->second + " too");
        CheckText(shown(table) + ": " + key, texts);
      }
    } catch (const Json::exception& error) {
      Report(shown(table), error.what());
    }
  }

  for (const auto& source : sources)
    Source(Read(source)).EachKey([&](const std::string& key, long line) {
      // "GAME_" begins keys that the code puts together.
      const auto first = keys.lower_bound(key);
      const bool isKnown =
          first != keys.end() && (key.ends_with('_') ? first->first.starts_with(key) : first->first == key);
      if (!isKnown) Report(shown(source) + ":" + std::to_string(line), key + " has no text in any language");
    });
  if (faults) {
    std::cerr << "Texts lie in ROOM/packed/texts/*.json, each key with its text in all six languages.\n";
    return 1;
  }
  std::ofstream(stamp).put('\n');
  return 0;
}
