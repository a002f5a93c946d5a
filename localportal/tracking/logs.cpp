#include "localportal/tracking/logs.h"

#include <zip.h>

#include <QtCore/QUrl>
#include <nlohmann/json.hpp>

#include "engine/safe_write.h"
#include "localportal/accounts/accounts.h"
#include "localportal/http.h"

namespace localportal {
namespace {

constexpr const char* Logs = "/logs/";
constexpr const char* Folder = "support";
constexpr zip_uint64_t MostUnpacked = 16 << 20;

// The fields of a multipart form by their names.
std::map<std::string, std::string> FieldsOf(const HttpRequest& form) {
  std::map<std::string, std::string> fields;
  const std::string type = form.Header("Content-Type");
  const size_t at = type.find("boundary=");
  if (at == type.npos) return fields;
  std::string boundary = type.substr(at + 9);
  std::erase(boundary, '"');
  const std::string mark = "--" + boundary;
  for (size_t start = form.Body.find(mark); start != form.Body.npos;) {
    const size_t next = form.Body.find("\r\n" + mark, start), content = form.Body.find("\r\n\r\n", start);
    if (next == form.Body.npos || content == form.Body.npos || content > next) break;
    const std::string heads = form.Body.substr(start, content - start);
    constexpr std::string_view key = " name=\"";
    if (const size_t name = heads.find(key); name != heads.npos)
      fields[heads.substr(name + key.size(), heads.find('"', name + key.size()) - name - key.size())] =
          form.Body.substr(content + 4, next - content - 4);
    start = next + 2;
  }
  return fields;
}

// A player's log: the words are for support, the rest lies in the archive that the letter names.
HttpAnswer TakeLog(Portal& portal, const HttpRequest& request) {
  if (request.Method != "PUT") return {.Status = 405};
  const std::string path = request.Path.substr(std::string_view(Logs).size());
  const size_t slash = path.find('/');
  const std::string player = path.substr(0, slash), name = slash == path.npos ? "" : path.substr(slash + 1);
  std::string words;
  for (const auto& [file, text] : SupportDesk::Unpack(request.Body, "userReport_")) words = text;
  auto& desk = portal.Get<SupportDesk>();
  const bool isAgain = desk.Has({player, name});  // its answer got lost
  if (!desk.Keep({player, name}, request.Body)) return {.Status = 400};
  if (!isAgain) portal.Get<Accounts>().Send({.To = "support", .Text = player + "/" + name + "\n" + words});
  return {};
}

// A tester's picture opens a thread, whose stamp the answer names; the log follows there.
HttpAnswer TakePicture(Portal& portal, const HttpRequest& request) {
  const auto fields = FieldsOf(request);
  if (!fields.contains("file") || !fields.contains("channels") || !fields.contains("token"))
    return {.Status = 400, .Body = R"({"ok":false})"};
  auto& desk = portal.Get<SupportDesk>();
  const std::string& channel = fields.at("channels");
  const std::string thread = desk.NewName(channel);
  const std::string text = fields.contains("initial_comment") ? fields.at("initial_comment") : "";
  if (!desk.Keep({channel, thread, "report.txt"}, text) ||
      !desk.Keep({channel, thread, "screenshot.png"}, fields.at("file")))
    return {.Status = 400, .Body = R"({"ok":false})"};
  portal.Get<Accounts>().Send({.To = "support", .Text = channel + "/" + thread + "\n" + text});
  const nlohmann::ordered_json answer = {
      {"ok", true}, {"file", {{"name", "screenshot.png"}, {"shares", {{"public", {{channel, {{{"ts", thread}}}}}}}}}}};
  return {.Body = answer.dump(), .Type = "application/json"};
}

HttpAnswer TakeThreadsLog(Portal& portal, const HttpRequest& request) {
  const auto fields = FieldsOf(request);
  auto& desk = portal.Get<SupportDesk>();
  for (const char* field : {"channels", "thread_ts", "file", "token"})
    if (!fields.contains(field)) return {.Status = 400, .Body = R"({"ok":false})"};
  const bool isKept = desk.Keep({fields.at("channels"), fields.at("thread_ts"), "log.txt"}, fields.at("file"));
  return {
      .Status = isKept ? 200 : 400, .Body = isKept ? R"({"ok":true})" : R"({"ok":false})", .Type = "application/json"};
}

// The other company's service for reports takes them as JSON.
HttpAnswer TakeReport(Portal& portal, const HttpRequest& request) {
  const auto report = nlohmann::json::parse(request.Body, nullptr, false);
  if (!report.is_object()) return {.Status = 400};
  auto& desk = portal.Get<SupportDesk>();
  const std::string name = desk.NewName("reports", ".json");
  if (!desk.Keep({"reports", name}, request.Body)) return {.Status = 500};
  portal.Get<Accounts>().Send({.To = "support", .Text = "reports/" + name + "\n" + report.value("summary", "")});
  return {};
}

const Serves supportDesk([](Portal& portal) {
  auto& http = portal.Get<Http>();
  const auto serve = [&](const char* path, HttpAnswer (*take)(Portal&, const HttpRequest&)) {
    http.On(path, [&portal, take](const HttpRequest& request) { return take(portal, request); });
  };
  serve(Logs, TakeLog);
  serve("/reports/picture", TakePicture);
  serve("/reports/log", TakeThreadsLog);
  serve("/reports/service", TakeReport);
  http.On("/reports/ping/", [](const HttpRequest&) { return HttpAnswer(); });
});

}  // namespace

// Whatever a player is called, it is one folder's name.
std::optional<std::filesystem::path> SupportDesk::PlaceOf(const std::vector<std::string>& path) const {
  std::filesystem::path place = std::filesystem::path(m_portal.Options().Folder) / Folder;
  for (const auto& part : path) {
    const std::string plain = QUrl::toPercentEncoding(QString::fromStdString(part)).toStdString();
    if (plain.empty() || plain.starts_with('.')) return std::nullopt;
    place /= plain;
  }
  return place;
}

std::string SupportDesk::NameOf(const std::vector<std::string>& path) {
  std::string name;
  for (const auto& part : path) name += (name.empty() ? "" : "/") + part;
  return name;
}

bool SupportDesk::Has(const std::vector<std::string>& path) const {
  const auto place = PlaceOf(path);
  std::error_code none;  // what can't be a file isn't there
  if (!m_portal.Options().Folder.empty()) return place && std::filesystem::exists(*place, none);
  const auto kept = m_kept.lower_bound(NameOf(path));
  return kept != m_kept.end() && kept->first.starts_with(NameOf(path));
}

bool SupportDesk::Keep(const std::vector<std::string>& path, std::string bytes) {
  const auto place = PlaceOf(path);
  if (!place) return false;
  if (!m_portal.Options().Folder.empty()) return bool(engine::WriteSafely(*place, bytes));
  m_kept[NameOf(path)] = std::move(bytes);
  return true;
}

std::string SupportDesk::NewName(const std::string& folder, const std::string& ending) const {
  for (int number = 0;; ++number) {
    const std::string name = std::to_string(Database::Now()) + "." + std::to_string(number) + ending;
    if (!Has({folder, name})) return name;
  }
}

std::map<std::string, std::string> SupportDesk::Unpack(const std::string& archive, const std::string& beginning) {
  std::map<std::string, std::string> files;
  zip_source_t* source = zip_source_buffer_create(archive.data(), archive.size(), 0, nullptr);
  zip_t* zip = source ? zip_open_from_source(source, ZIP_RDONLY, nullptr) : nullptr;
  if (!zip) {
    if (source) zip_source_free(source);
    return files;
  }
  zip_uint64_t left = MostUnpacked;
  for (zip_int64_t i = 0; i < zip_get_num_entries(zip, 0); ++i) {
    zip_stat_t stat;
    if (zip_stat_index(zip, zip_uint64_t(i), 0, &stat) != 0 || !std::string_view(stat.name).starts_with(beginning) ||
        stat.size > left)
      continue;
    left -= stat.size;
    zip_file_t* file = zip_fopen_index(zip, zip_uint64_t(i), 0);
    if (!file) continue;
    std::string text(stat.size, '\0');
    if (zip_fread(file, text.data(), text.size()) == zip_int64_t(text.size())) files[stat.name] = std::move(text);
    zip_fclose(file);
  }
  zip_discard(zip);
  return files;
}

}  // namespace localportal
