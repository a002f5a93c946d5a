#pragma once
#include <optional>
#include <string>

#include "core/game_names.h"
#include "engine/latest.h"
#include "engine/signal.h"
#include "friends/presence_session.h"
#include "shell/popup/question.h"
#include "tables/record/match_data.h"
#include "tables/service/group_service.h"

namespace social {

// Leads the player to a friend, from wherever they are: asks whether they may leave, fetches the game, opens it and
// sits them down. One way at a time; a new one takes the place of the last.
class FriendJoining : public engine::Service {
 public:
  FriendJoining();

  // Where the friend plays now.
  void Join(const std::string& friendId);
  // Where the friend invites the player by now; to any free seat, if the one that was offered is taken. They are asked
  // first, unless it is the table of which they have read what a seat costs.
  void Accept(const std::string& friendId, const std::string& pricedTable = {}, bool isAnySeat = false);
  void Decline(const std::string& friendId);
  bool IsOnTheWay() const { return m_going.IsRunning() || m_sitting.IsRunning(); }

  // The game is not on the device: the player is asked whether to fetch it.
  struct Download {
    std::string FriendId;
    std::string Game;  // its name
    int Megabytes = 0;
    int Percent = -1;  // below 0: the player has not said yes
  };
  // None for anybody to whom no way leads now.
  const Download* DownloadFor(const std::string& friendId) const;
  const Download* WantedDownload() const { return m_download ? &*m_download : nullptr; }
  void AcceptDownload();
  void DeclineDownload();
  void OnDownload(engine::Owner* owner, std::function<void()> action) { m_changed.Add(owner, std::move(action)); }

  // Whether there is a table to sit down at where a friend plays. Else their game can only be opened.
  static bool HasTable(core::GameType type, const std::string& table);

  // What the portal calls the game inside.
  static std::string GetInternalId(core::GameType type, const std::string& originalInternalId);
  // The game that a friend invites to, as players read it.
  static std::string NameOfGame(const friends::FriendsActivityInvitationModel& invitation);

 private:
  struct Target {
    std::string FriendId;
    core::GameType Type = core::liveops_api::GAME_TYPE_INVALID;
    std::string InternalId, Table;
    std::optional<friends::FriendsActivityInvitationModel> Seat;
    bool IsPriceKnown = false;
  };
  void Begin(Target to);
  void Stop();
  engine::Routine Go(Target to);
  engine::Routine LookAtTable(Target to, engine::Reply<engine::Nothing> isWanted);
  shell::Question AskAboutRoom(const Target& to);
  engine::Routine OpenGame(Target to, std::shared_ptr<core::liveops_api::OpenGame> game);
  void Arrive(Target to);
  engine::Routine Sit(Target to);
  bool IsInGame(const Target& to) const;
  std::string RefusalAt(const tables::group::Group& table, const tables::MatchData& match, const Target& to);
  void SetDownload(std::optional<Download> download);
  static void CloseScreens();

  engine::Latest m_going, m_looking, m_sitting;
  std::optional<Download> m_download;
  std::string m_awaited;  // the game that opens, by what the portal calls it inside
  bool m_isGameReady = false, m_isAtTable = false;
  engine::Signal<> m_changed;
};

}  // namespace social
