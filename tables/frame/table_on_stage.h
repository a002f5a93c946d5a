#pragma once
#include <QtQml/qqml.h>

#include "core/table_lobby.h"
#include "localportal/http.h"
#include "quillongames/api/game/group/chat/chat_g.rpc.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"
#include "tables/frame/stand_in_game.h"
#include "tables/frame/table_friends.h"
#include "tables/service/group_service.h"

namespace standin {

using namespace stage::literals;
namespace group = tables::group;

// Stands for the games' lobby, and notes who comes back to it.
struct LobbyBehind : core::ITableLobby {
  bool IsGameLoaded(const std::string&) const override { return true; }
  void UnloadGameJoinLobbies(const std::string& game, engine::Reply<engine::Nothing> reply) override {
    Left = game;
    reply.Succeed({});
  }
  std::string Left;
};

// The portal says here what a story wants to see, and the stand-in game shows it.
class TableOnStage : public stage::Story {
 protected:
  void SetUp() override {
    m_me = stage::SignIn(stage).UserId;
    auto& portal = stage.Portal();
    portal.OnWatch<rpc::Grouping::Watch>([this](const auto&, const auto&, auto line) { m_lines.assign(1, line); });
    portal.On<rpc::Grouping::Join>([this](const auto&, const auto&) {
      group::JoinResponse response;
      *response.mutable_group() = Record;
      return response;
    });
    portal.On<rpc::Grouping::Sync>([this](const auto&, const group::SyncRequest& request) {
      group::SyncEvent event;
      event.set_request_id(request.request_id());
      *event.mutable_group() = Record;
      event.mutable_match()->PackFrom(Game);
      Tell(event);
      if (Repeats) Repeats();
      return group::SyncResponse();
    });
    portal.On<rpc::Grouping::Ready>([](const auto&, const auto&) { return group::ReadyResponse(); });
    portal.On<rpc::Grouping::ChangeMeta>([](const auto&, const auto&) { return group::ChangeMetaResponse(); });
    portal.On<rpc::Grouping::Conclude>([](const auto&, const auto&) { return group::ConcludeResponse(); });
    portal.On<rpc::Rummy::ReadyForNextRound>([](const auto&, const auto&) { return ReadyForNextRoundResponse(); });
    portal.On<rpc::Rummy::SubmitRematchVote>([](const auto&, const auto&) { return SubmitRematchVoteResponse(); });
    portal.On<rpc::Grouping::ChangeOptions>([](const auto&, const auto&) { return group::ChangeOptionsResponse(); });
    portal.On<rpc::GroupChat::SendMessage>([this](const auto&, const group::chat::SendMessageRequest& request) {
      Chat(request.sender(), request.content());
      return group::chat::SendMessageResponse();
    });
    Seat(4);
    Begin();
  }

  // Who sits there, and whether they play.
  void Seat(int seated) {
    Record = {};
    Record.set_id(Id);
    Record.set_game_id("rummy");
    (*Record.mutable_meta())["game_metakey_selected_bet"] = "1000";
    MatchDescriptor descriptor;
    descriptor.mutable_options()->set_points(100);
    Record.mutable_match_descriptor()->PackFrom(descriptor);
    Game = {};
    Game.mutable_options()->set_max_members(4);
    Game.mutable_options()->mutable_turn_time()->set_seconds(30);
    Game.set_reward(seated * 1000);
    const std::vector<std::string> names = {"Lucy M.", "Grandma Pilar", "Marco_77", "João"};
    for (int i = 0; i < seated; ++i) {
      auto& member = *Record.add_members();
      member.set_position(uint32_t(i));
      member.mutable_player()->set_id(Who(i));
      member.mutable_player()->set_name(names[size_t(i)]);
      member.mutable_player()->set_avatar_url(stage.Portal().Get<localportal::Http>().Address() + "/art/face" +
                                              std::to_string(i + 1) + ".png");
      *Record.add_players() = member.player();
      (*Game.mutable_positions())[uint32_t(i)] = Who(i);
    }
  }
  void Begin() { Game.set_started(true); }
  TurnChangedEvent TurnOf(int seat, uint32_t seconds = 0) const {
    TurnChangedEvent event;
    event.set_player_id(Who(seat));
    event.set_seconds(seconds);
    return event;
  }
  std::string Who(int seat) const { return seat == 0 ? m_me : "p" + std::to_string(seat); }

  void SitDown() {
    auto& groups = stage.Get<tables::GroupService>();
    groups.Watch(Id, {});
    group::JoinRequest request;
    request.set_group_id(Id);
    groups.Join(request, {});
    const auto opening = stage.Scenes().Load("ProbeScene");
    stage.RunUntil([&] { return opening.IsDone() && groups.currentGroupId == Id && !m_lines.empty(); });
    static const int type = qmlRegisterType<Controller>("standin", 1, 0, "StandInController");
    ASSERT_GE(type, 0);
    QQmlComponent component(&stage.Scenes().Qml());
    component.setData(R"(
import QtQuick
import tables
import standin
Item {
    anchors.fill: parent
    StandInController { id: controller }
    MatchFrame { controller: controller }
})",
                      QUrl(QStringLiteral("qrc:/rooms/tables/StandIn.qml")));
    auto* item = qobject_cast<QQuickItem*>(component.beginCreate(stage.Scenes().Qml().rootContext()));
    ASSERT_TRUE(item) << component.errorString().toStdString();
    item->setParent(opening.Loaded());
    item->setParentItem(opening.Loaded());
    component.completeCreate();
    stage.Run(1_s);
  }

  struct Friends : tables::ITableFriends {
    std::vector<tables::OnlineFriend> Online() const override {
      return {{"f1", "Carmen", {}, {}, {}}, {"f2", "Amélie", {}, "Belote", "t2"}, {"f3", "Carl", {}, {}, Id}};
    }
    void InvitePlayerToTable(const std::string& who, int position, bool,
                             engine::Reply<engine::Nothing> reply) override {
      Asked.push_back(who + " to " + std::to_string(position));
      Asked.size() == 1 ? reply.Fail(engine::Status::Unavailable, "gone") : reply.Succeed({});
    }
    std::vector<std::string> Asked;
  };
  Friends& PutFriends() {
    return static_cast<Friends&>(stage.App().Put<tables::ITableFriends>(std::make_unique<Friends>()));
  }

  LobbyBehind& PutLobby() {
    return static_cast<LobbyBehind&>(stage.App().Put<core::ITableLobby>(std::make_unique<LobbyBehind>()));
  }

  template <class Event>
  void Tell(const Event& event) {
    group::WatchResponse pushed;
    pushed.set_group_id(Id);
    pushed.mutable_event()->PackFrom(event);
    m_lines.back()(pushed);
  }
  template <class Event>
  void Push(const Event& event) {
    Tell(event);
    stage.Run(0.1_s);
  }
  void Chat(const std::string& sender, const std::string& text) {
    group::chat::Message message;
    message.set_sender(sender);
    message.set_content(text);
    Tell(message);
  }
  void EndLine(engine::Status status, const std::string& why) { m_lines.back().End(status, why); }
  RoundEndedEvent RoundOver(int out = -1) const {
    RoundEndedEvent event;
    event.set_winner(Who(0));
    for (int i = 0; i < 4; ++i) {
      (*event.mutable_round_points())[Who(i)] = uint32_t(i * 10);
      (*event.mutable_match_points())[Who(i)] = uint32_t(20 + i * 10);
    }
    if (out >= 0) event.add_ko_players(Who(out));
    return event;
  }
  void EndRound(int out = -1) { Push(RoundOver(out)); }
  void Speak(const char* language) {
    stage.Get<shell::MobileLocalization>().SetLanguage(language);
    stage.Run(0.1_s);
  }

  static inline const std::string Id = "01J8QZ7F3K";
  group::Group Record;
  Match Game;
  std::function<void()> Repeats;  // what the snapshot does not tell

 private:
  std::string m_me;
  std::vector<localportal::PushTo<group::WatchResponse>> m_lines;
};

}  // namespace standin
