#include "telemetry/deeplinks/deep_link.h"

#include <QtCore/QRegularExpression>
#include <QtCore/QString>
#include <algorithm>
#include <array>
#include <optional>

#include "core/described.h"

namespace telemetry {
namespace {

constexpr std::string_view Hidden = "***";

using Parameters = std::vector<std::pair<std::string, std::string>>;

// None if a key stands there twice: nobody could tell which of the two is meant.
std::optional<Parameters> Parse(const std::string& uri) {
  Parameters parameters;
  const size_t query = uri.find('?');
  if (query == uri.npos || query == 0) return parameters;
  for (size_t start = query + 1; start <= uri.size();) {
    const size_t end = std::min(uri.find('&', start), uri.size());
    const std::string piece = uri.substr(start, end - start);
    const size_t equals = piece.find('=');
    const std::string key = piece.substr(0, equals);
    if (std::any_of(parameters.begin(), parameters.end(), [&](const auto& known) { return known.first == key; }))
      return std::nullopt;
    parameters.emplace_back(key, equals == piece.npos ? piece : piece.substr(equals + 1));
    start = end + 1;
  }
  return parameters;
}

bool IsSame(const std::string& one, const std::string& other) {
  return QString::fromStdString(one).compare(QString::fromStdString(other), Qt::CaseInsensitive) == 0;
}

struct WithToken {
  std::string token;
  FIELDS(token)
};

}  // namespace

DeepLink::DeepLink(std::string rawQuery, std::string uri)
    : m_queryRaw(std::move(rawQuery)), m_deepLinkValue(std::move(uri)) {
  auto parameters = Parse(m_deepLinkValue);
  if (!parameters) return;
  m_parameters = std::move(*parameters);
  const auto set = [this](DeepLinkType type, const char* first, const char* second) {
    const std::string* level1 = Parameter(first);
    if (!level1) return false;
    m_type = type;
    m_level1 = *level1;
    if (const std::string* level2 = Parameter(second)) m_level2 = *level2;
    return true;
  };
  if (!set(DeepLinkType::Open, KEY_OPEN, KEY_SUBLEVEL)) set(DeepLinkType::Play, KEY_PLAY, KEY_SUBGAME);
}

DeepLink::DeepLink(DeepLinkType type, std::string level1, std::string level2)
    : m_type(type), m_level1(std::move(level1)), m_level2(std::move(level2)) {}

const std::string* DeepLink::Parameter(const char* key) const {
  const auto found =
      std::find_if(m_parameters.begin(), m_parameters.end(), [key](const auto& known) { return known.first == key; });
  return found == m_parameters.end() ? nullptr : &found->second;
}

bool DeepLink::IsResetPassword() const { return m_type == DeepLinkType::Open && m_level1 == KEY_RESET_PASSWORD; }

std::string DeepLink::GetToken() const {
  if (const std::string* token = Parameter(KEY_TOKEN)) return *token;
  WithToken raw;  // attribution data are JSON
  core::FromJson(m_queryRaw, raw);
  return raw.token;
}

std::string DeepLink::ToString() const {
  static constexpr std::array Names = {"None", "Play", "Open", "Support"};
  std::string text = "[DeepLink]: Model { Type: " + std::string(Names[size_t(m_type)]) + "; Level1: " + m_level1 +
                     "; Level2: " + m_level2 + "; DeepLinkValue: " + m_deepLinkValue + "; QueryRaw: " + m_queryRaw +
                     "; }";
  // Whoever wrapped the link may have called the token something else.
  if (const std::string token = GetToken(); !token.empty())
    for (size_t at = 0; (at = text.find(token, at)) != text.npos; at += Hidden.size())
      text.replace(at, token.size(), Hidden);
  return WithoutToken(text);
}

bool DeepLink::operator==(const DeepLink& other) const {
  return m_type == other.m_type && IsSame(m_level1, other.m_level1) && IsSame(m_level2, other.m_level2);
}

std::string WithoutToken(const std::string& text) {
  // As it stands in an address, in one that is encoded once or more, and in JSON, also in JSON within JSON.
  static const QRegularExpression token(
      QStringLiteral(R"((token\\*"?\s*(?:=|:|%(?:25)*3D|\\+u003d)\s*\\*"?)(?:[^&"\s,}\\]|\\+/)+)"),
      QRegularExpression::CaseInsensitiveOption);
  return QString::fromStdString(text).replace(token, QStringLiteral("\\1***")).toStdString();
}

}  // namespace telemetry
