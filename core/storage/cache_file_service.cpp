#include "core/storage/cache_file_service.h"

#include <QtCore/QDebug>
#include <algorithm>
#include <array>

#include "engine/files.h"
#include "engine/web.h"

namespace core {

using engine::Files;
using engine::WebAnswer;

namespace {

constexpr std::string_view Extension = ".txt";
constexpr size_t LongestVersion = 64;

// "RemoteConfig-", with which the name of each of its copies begins.
std::string PrefixOf(CacheFileType type) {
  static constexpr std::array Names = {"None", "ForceUpdate", "RemoteConfig", "ABTestConfig", "TournamentsConfig"};
  return std::string(Names.at(size_t(type))) + '-';
}

std::string PathOf(const std::string& name) { return std::string(CacheFileService::CACHE_FILES_FOLDER) + '/' + name; }

// It becomes part of a file's name.
std::string LettersAndDigits(std::string text) {
  std::erase_if(text, [](unsigned char letter) { return letter >= 0x80 || !std::isalnum(letter); });
  return text.substr(0, LongestVersion);
}

// What tells one version of a file from another: its size, and the server's own mark, since a version number may
// change without the size.
std::string HeaderValueOf(const WebAnswer& answer) {
  auto size = LettersAndDigits(answer.Header("Content-Length"));
  auto mark = LettersAndDigits(answer.Header("ETag"));
  if (mark.empty()) mark = LettersAndDigits(answer.Header("Last-Modified"));
  if (size.empty()) size = "None";
  return mark.empty() ? size : size + '-' + mark;
}

// The text of a copy; nothing if a failing disk has cut it short. Its name tells how much the server sent, which may
// have been packed tighter.
std::string WholeTextOf(const std::string& name, CacheFileType type) {
  const auto text = engine::App::Current().Get<Files>().Read(PathOf(name));
  const size_t sent = std::strtoull(name.c_str() + PrefixOf(type).size(), nullptr, 10);
  return text && text.Data.size() >= sent ? text.Data : std::string();
}

std::vector<std::string> CopiesOf(CacheFileType type) {
  auto names = engine::App::Current().Get<Files>().List(CacheFileService::CACHE_FILES_FOLDER);
  std::erase_if(names, [prefix = PrefixOf(type)](const std::string& name) {
    return !name.starts_with(prefix) || !name.ends_with(Extension);
  });
  return names;
}

void KeepOnly(CacheFileType type, const std::string& name) {
  for (const auto& copy : CopiesOf(type))
    if (copy != name) engine::App::Current().Get<Files>().Delete(PathOf(copy));
}

}  // namespace

void CacheFileService::GetFile(const std::string& url, CacheFileType type, engine::Reply<std::string> reply) {
  const auto ahead = m_ahead.extract(url);
  if (!ahead) return void(Fetch(url, type, std::move(reply)));
  if (const auto& answer = ahead.mapped()->Answer) return reply(*answer);
  ahead.mapped()->Waiting = std::move(reply);
}

void CacheFileService::FetchAhead(const std::string& url, CacheFileType type) {
  const auto ahead = std::make_shared<Ahead>();
  m_ahead[url] = ahead;
  Fetch(url, type, {this, [ahead](const engine::Result<std::string>& answer) {
                      ahead->Answer = answer;
                      ahead->Waiting(answer);
                    }});
}

engine::Routine CacheFileService::Fetch(std::string url, CacheFileType type, engine::Reply<std::string> reply) {
  const auto head = co_await engine::Answer<WebAnswer>(
      [&](engine::Reply<WebAnswer> answer) { Get<engine::Web>().Head(url, std::move(answer), {.Patience = TIMEOUT}); });
  if (!head) qWarning("[CacheFileService] ERROR: Couldn't get headerValue from file at: %s", url.c_str());
  const std::string headerValue = head ? HeaderValueOf(head.Data) : std::string();

  const auto copies = CopiesOf(type);
  const std::string wanted = PrefixOf(type) + headerValue + std::string(Extension);
  const auto found = head ? std::find(copies.begin(), copies.end(), wanted) : copies.begin();
  if (found != copies.end()) {
    if (const auto text = WholeTextOf(*found, type); !text.empty()) {
      KeepOnly(type, *found);
      reply.Succeed(text);
      co_return;
    }
  }
  if (!head) {
    reply.Fail(head.Code, head.Error);
    co_return;
  }

  const auto file = co_await engine::Answer<WebAnswer>(
      [&](engine::Reply<WebAnswer> answer) { Get<engine::Web>().Get(url, std::move(answer), {.Patience = TIMEOUT}); });
  if (!file || file.Data.Body.empty()) {
    qWarning("[CacheFileService] ERROR: Couldn't download the file at: %s", url.c_str());
    reply.Fail(file ? engine::Status::DataLoss : file.Code, file.Error);
    co_return;
  }
  // The old copy goes when the new one is there.
  if (const auto written = Get<Files>().Write(PathOf(wanted), file.Data.Body))
    KeepOnly(type, wanted);
  else
    qWarning("[CacheFileService] The file %s cannot be kept: %s", wanted.c_str(), written.Error.c_str());
  reply.Succeed(file.Data.Body);
}

void CacheFileService::Forget(CacheFileType type) const { KeepOnly(type, {}); }

}  // namespace core
