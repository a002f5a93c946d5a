#pragma once
#include <google/protobuf/text_format.h>

#include <string>
#include <utility>
#include <vector>

#include "core/event_bus.h"
#include "engine/scenes.h"
#include "liveops/live_ops_service.h"
#include "portal/lobby/lobby_events.h"
#include "stage/sign_in.h"
#include "stage/stage.h"

namespace portal {

// A player who has just signed in, below or above one of the portal's bars.
struct BarStory : stage::Story {
  void Open(const std::string& scene) {
    stage::SignIn(stage);
    const auto opening = stage.Scenes().Load(scene);
    stage.RunUntil([&] { return opening.IsDone(); });
    EnterLobby();
  }
  void EnterLobby() {
    Send(OnLobbyInitialized{});
    stage.Run({1});
  }
  template <class Event>
  void Send(const Event& event) {
    stage.Get<core::UiBus>().Send(event);
  }
  // New live-ops content for the bottom bar, in protobuf's text form; one string for each element.
  void FillBar(const std::vector<std::string>& elements) {
    std::string bar;
    for (const auto& element : elements) bar += " bottom_bar_element {" + element + "}";
    quillongames::api::liveops::Liveops content;
    const std::string text =
        "ops { key: 'OnLobby' value { operations { show_lobby { main_lobby { bottom_bar {" + bar + "} } } } } }";
    if (!google::protobuf::TextFormat::ParseFromString(text, &content)) throw std::runtime_error(text);
    stage.Get<liveops::LiveOpsService>().SetLiveops({content});
    EnterLobby();
  }
  std::string TextOf(const std::string& control) {
    const auto* item = stage.Find(control);
    return item ? item->property("text").toString().toStdString() : "not there";
  }
  std::string BadgeOf(const std::string& control) {
    const auto* item = stage.Find(control);
    return item ? item->property("badge").toString().toStdString() : "not there";
  }
};

}  // namespace portal
