#pragma once
#include "core/lobby_events.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "quillongames/api/game/rooms/rooms.pb.h"
#include "tables/frame/game_on_stage.h"
#include "tables/service/group_service.h"

namespace tables {

// The lobby of rummy, with residents at its tables.
struct TableLobby : stage::Story {
  TableLobby() { SignIn(); }
  void SignIn() {
    Me = stage::SignIn(stage).UserId;
    stage.Portal().Get<localportal::Residents>().Wake();
  }
  void Open(const std::string& language = "en") {
    stage.Get<shell::MobileLocalization>().SetLanguage(language);
    OpenLobby(stage, liveops_api::GAME_TYPE_RUMMY, "rummy");
  }
  // The app begins anew, and the lobby asks about the seat.
  void ComeBack() {
    stage.Restart();
    SignIn();
    Open();
    stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, {5});
    stage.Run({0.5});
  }
  // The app begins anew, and the player stays at home.
  void ComeHome() {
    stage.Restart();
    SignIn();
    stage.Get<shell::MobileLocalization>().SetLanguage("en");
    stage.Get<core::UiBus>().Send(core::OnLobbyInitialized{});
    stage.Run({2});
  }
  // Where a match is played.
  std::string SitDown() {
    Open();
    stage.Click("BTN_Play");
    stage.RunUntil([&] { return IsAtTable(); }, {5});
    stage.Get<GroupService>().Ready({});
    const auto& table = *stage.Portal().Get<localportal::Tables>().Find(Table().id());
    stage.RunUntil([&] { return !table.IsGathering(); });
    return table.Id();
  }
  std::string ComeBackToASeat() {
    const std::string table = SitDown();
    ComeBack();
    return table;
  }
  void NameRoom(const std::string& password = "sesame") {
    stage.Type("FLD_RoomName", "The den");
    stage.Type("FLD_RoomPassword", password);
  }
  bool IsAtTable() { return stage.IsOpen("ProbeScene") && !stage.IsOpen(core::SceneUtils::LobbiesScene); }
  void Pay(int64_t chips) {
    stage.Portal().Get<localportal::Accounts>().Pay(std::stoll(Me), chips);
    stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = chips});
  }
  static rooms::Room PublicRoom(const std::string& id, const std::string& name) {
    rooms::Room room;
    room.set_id(id);
    room.set_name(name);
    return room;
  }
  const group::Group& Table() { return stage.Get<GroupService>().currentGroup; }

  std::string Me;
};

}  // namespace tables
