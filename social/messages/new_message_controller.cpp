#include "social/messages/new_message_controller.h"

#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "shell/scene_management.h"
#include "shell/toolkit/player/player_name.h"
#include "social/messages/letter_drafts.h"
#include "social/people/names.h"

namespace social {
namespace {

constexpr const char *ToMessageUserId = "ToMessageUserId", *ToMessageUserName = "ToMessageUserName";

}  // namespace

void NewMessage::WriteTo(const std::string& userId, const std::string& userName, const std::string& backTo,
                         std::function<void()> closed) {
  auto& preferences = Get<core::PlayerPrefService>();
  preferences.SetString(ToMessageUserId, userId);
  preferences.SetString(ToMessageUserName, userName);
  const char* scene = core::SceneUtils::NewMessageScene;
  if (!backTo.empty()) Get<shell::SceneManagement>().OpenSceneWhenAllPopupsClosed(backTo, scene);
  Get<core::INavigationService>().LoadScene(scene, [this, closed = std::move(closed)](engine::Scene& letter) {
    if (closed) engine::Scenes::FindIn<NewMessageController>(&letter)->OnModuleClosed(this, closed);
  });
}

void NewMessageController::Awake() {
  const auto& preferences = Get<core::PlayerPrefService>();
  m_to = preferences.GetString(ToMessageUserId);
  m_addressee = QString::fromStdString(shell::PlayerName(preferences.GetString(ToMessageUserName)));
  for (const char* way : {"BTN_ClosePopup", "BTN_Background"}) On(way, [this] { Unload(); });
  Set(m_text, Get<LetterDrafts>().To(m_to));
  OnText("FLD_Message", [this](const std::string& text) {
    Set(m_text, QString::fromStdString(text));
    Get<LetterDrafts>().Keep(m_to, m_text);
  });
  On("BTN_Send", [this] { Send(); });
  if (Get<LetterDrafts>().IsOnItsWay(m_to, m_text)) Send();
  TrackDeed("feature.messaging.editor.open");
}

void NewMessageController::Destroyed() { TrackDeed("feature.messaging.editor.close"); }

void NewMessageController::Send() {
  if (m_isSending || IsClosing() || !CanSend()) return;
  Set(m_isSending, true);
  Get<LetterDrafts>().Send(m_to, m_text, {this, [this](const friends::OnSendMessage& answer) {
                                            Set(m_isSending, false);
                                            if (answer) Unload();
                                          }});
}

}  // namespace social
