#include "tables/lobby/bets.h"

#include <QtCore/QDebug>
#include <QtCore/QRegularExpression>
#include <algorithm>
#include <array>

#include "core/configuration/remote_config_service.h"
#include "core/storage/player_pref_service.h"
#include "engine/result.h"
#include "net/lower.h"
#include "shell/neighbours.h"
#include "shell/texts/mobile_localization.h"

namespace tables {

using shell::operator""_text;

namespace {

constexpr int64_t LeastSuperVipBet = 5'000'000;
constexpr int VipConfirmations = 2;

}  // namespace

TableCategory GetTableCategory(const GameRecord& game, int64_t bet) {
  if (!game.IsVip(bet)) return TableCategory::Normal;
  return bet < LeastSuperVipBet ? TableCategory::VIP : TableCategory::SUPERVIP;
}

std::pair<int64_t, int64_t> GetVipRange(TableCategory category) {
  if (category == TableCategory::VIP) return {500'000, 2'500'000};
  if (category == TableCategory::SUPERVIP) return {LeastSuperVipBet, 10'000'000};
  return {};
}

bool IsVipRoom(const std::string& roomId) { return roomId.find("vip") != roomId.npos; }

bool MayWatch(const GameRecord& game) {
  const auto games =
      engine::App::Current().Get<core::RemoteConfigService>().GetConfig("spectate_game", std::map<std::string, bool>());
  return std::any_of(games.begin(), games.end(),
                     [&](const auto& one) { return one.second && net::Lower(one.first) == game.Id; });
}

std::string GetErrorCodeKey(const std::string& error) {
  static const QRegularExpression code(QStringLiteral("code\\((\\d+)\\)"));
  const auto found = code.match(QString::fromStdString(error));
  return found.hasMatch() ? "ERROR_CODE_" + found.captured(1).toStdString() : "ERROR_DESC";
}

bool IsLineDead(const std::string& error) {
  using engine::Status;
  constexpr std::array dead = {Status::Unavailable, Status::DeadlineExceeded, Status::Cancelled, Status::DataLoss};
  return std::ranges::any_of(dead, [&](Status status) { return error.starts_with(engine::NameOf(status)); });
}

void TellFailure(const std::string& error) {
  qWarning("[Tables] %s", error.c_str());
  auto* toasts = engine::App::Current().Find<shell::IToasts>();
  if (!toasts) return;
  const bool isPrivate = error.starts_with(engine::NameOf(engine::Status::PermissionDenied));
  const auto text = shell::MobileLocalization::Get(IsLineDead(error) ? "LOADER_CONNECTION_PROBLEMS_DESCRIPTION"_text
                                                   : isPrivate       ? "PRIVATE_GAME_JOIN_TOAST_DESCRIPTION"_text
                                                                     : GetErrorCodeKey(error));
  toasts->ShowToast(text.empty() ? shell::MobileLocalization::Get("ERROR_DESC") : text, false);
}

bool TakeVipConfirmation(VipConfirmationFrom from) {
  auto& preferences = engine::App::Current().Get<core::PlayerPrefService>();
  const std::string key =
      std::string("VipConfirmationShows_") + (from == VipConfirmationFrom::QuickPlay ? "QuickPlay" : "RoomsList");
  const auto shown = preferences.GetInt(key);
  if (shown >= VipConfirmations) return false;
  preferences.SetInt(key, shown + 1);
  preferences.Save();
  return true;
}

}  // namespace tables
