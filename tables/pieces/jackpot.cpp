#include "tables/pieces/jackpot.h"

#include "engine/ask.h"
#include "liveops/jackpot_service.h"
#include "net/session_service.h"
#include "profile/profile_service.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/text_table.h"
#include "shell/toolkit/player/player_name.h"

namespace tables {

using shell::operator""_text;

namespace {

constexpr double SecondsBetweenReadings = 10, SecondsOfNews = 5;

engine::Answer<profile::UserProfile> ProfileOf(const std::string& player) {
  profile::api::GetProfileRequest request;
  request.set_user_id(player);
  return engine::Ask(&profile::ProfileService::GetProfile, request);
}

}  // namespace

void Jackpot::Read(const std::string& id) { m_reading = KeepReading(id); }

engine::Routine Jackpot::KeepReading(std::string id) {
  quillongames::api::jackpot::ReadRequest request;
  request.set_jackpot_id(id);
  while (true) {
    const auto answer = co_await engine::Ask(&liveops::JackpotService::Read, request);
    if (answer) {
      const auto& pot = answer.Data.jackpot();
      Take(int64_t(pot.amount()), m_seen.isHot);
      if (const std::string winner = pot.has_last_win() ? pot.last_win().winner() : ""; winner != m_seen.winner)
        m_naming = ShowLast(winner);
    }
    co_await engine::RealSeconds(SecondsBetweenReadings);
  }
}

void Jackpot::Take(int64_t amount, bool isHot) {
  if (m_seen.amount == amount && m_seen.isHot == isHot) return;
  m_seen.amount = amount;
  m_seen.isHot = isHot;
  m_changed();
}

engine::Routine Jackpot::ShowLast(std::string player) {
  m_seen.winner = player;
  m_seen.lastWinner = m_seen.avatar = "";
  if (!player.empty()) {
    const auto profile = co_await ProfileOf(player);
    m_seen.lastWinner = shell::PlayerName(player, profile.Data.Username);
    m_seen.avatar = profile.Data.Avatar;
  }
  m_changed();
}

void Jackpot::TellWinner(const std::string& player) { m_telling = ShowNews(player); }

engine::Routine Jackpot::ShowNews(std::string player) {
  std::string name;
  if (!player.empty()) name = shell::PlayerName((co_await ProfileOf(player)).Data.Username);
  m_seen.isMine = player == Get<net::SessionService>().UserId();
  m_seen.news = name.empty() ? shell::MobileLocalization::Get("JACKPOT_SOMEBODY"_text) : name;
  m_changed();
  co_await engine::RealSeconds(SecondsOfNews);
  m_seen.news.clear();
  m_changed();
}

}  // namespace tables
