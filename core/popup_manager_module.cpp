#include "core/popup_manager_module.h"

#include <map>

#include "core/game_manager.h"

namespace core {
namespace {

std::map<PopupType, std::string>& Shown() {
  static std::map<PopupType, std::string> shown;  // filled before main
  return shown;
}

const char* NameOf(PopupType type) { return type == PopupType::UserProfile ? "UserProfile" : "None"; }

}  // namespace

PopupConfig::PopupConfig(PopupType type, std::string scene) { Shown().emplace(type, std::move(scene)); }

std::string PopupConfig::GetPopupViewTemplateByType(PopupType type) {
  const auto found = Shown().find(type);
  return found == Shown().end() ? std::string() : found->second;
}

void PopupManagerModule::OpenPopup(std::shared_ptr<PopupModel> model, engine::Reply<engine::Nothing> onPopupLoaded) {
  const auto type = model->PopupType();
  if (!model->AllowMultipleInstances)
    if (const auto open = BodyOf(*model)) DestroyPopup(open);

  const auto scene = PopupConfig::GetPopupViewTemplateByType(type);
  if (scene.empty()) {
    qWarning("[PopupManagerModule] Popup view for type %s not found", NameOf(type));
    return onPopupLoaded.Fail(engine::Status::NotFound, "NotFound: no scene shows this popup");
  }
  const auto body = m_popupsOpened.emplace_back(std::make_shared<PopupBody>(std::move(model)));
  m_scenes.Begin(scene, [body](engine::Scene& loaded) { body->SetScene(loaded); })
      .Then(this, [this, body, onPopupLoaded] { Show(body, onPopupLoaded); });
}

void PopupManagerModule::Show(const Body& body, const engine::Reply<engine::Nothing>& onPopupLoaded) {
  auto* view = body->Scene() ? engine::Scenes::FindIn<NoModelPopupView>(body->Scene()) : nullptr;
  const bool isWanted = std::find(m_popupsOpened.begin(), m_popupsOpened.end(), body) != m_popupsOpened.end();
  if (!isWanted || !view) {
    if (isWanted)
      qWarning(
          "[PopupManagerModule] The popup from template popup %s cannot be instantiates, maybe it doesnt have the "
          "component 'PopupView' or 'NoModelPopupView' in the root ",
          NameOf(body->PopupModel().PopupType()));
    Leave(body);
    return onPopupLoaded.Fail(engine::Status::Internal, "Internal: the popup cannot be shown");
  }
  const auto leave = [this, life = LifeOf(), open = std::weak_ptr(body)] {
    if (const auto left = open.lock(); left && !life.Ended()) Leave(left);
  };
  body->OnClosed.Add(this, leave);
  view->AtEnd(leave);  // others may unload its scene, for example a restart
  body->SetPopupView(*view);
  Get<GameManager>().SetNewState(GameState::Popup);
  body->Open();
  onPopupLoaded.Succeed({});
}

void PopupManagerModule::ClosePopup(const PopupModel& model) {
  if (const auto body = BodyOf(model)) body->Close();
}

PopupManagerModule::Body PopupManagerModule::BodyOf(const PopupModel& model) const {
  const auto found = std::find_if(m_popupsOpened.begin(), m_popupsOpened.end(),
                                  [&](const auto& body) { return &body->PopupModel() == &model; });
  return found == m_popupsOpened.end() ? nullptr : *found;
}

bool PopupManagerModule::DestroyPopup(const Body& body) {
  if (body->Scene()) Get<engine::Scenes>().Unload(*body->Scene());
  return std::erase(m_popupsOpened, body) > 0;
}

void PopupManagerModule::Leave(const Body& body) {
  if (!DestroyPopup(body)) return;
  // Another scene may have moved the player on under the popup.
  auto& game = Get<GameManager>();
  if (!IsAnyPopupOpened() && game.GameState() == GameState::Popup) game.ReturnToLastState();
}

}  // namespace core
