#include "roulette/solo/solo_menu_controller.h"

#include "core/navigation.h"
#include "roulette/solo/solo_user.h"
#include "tables/frame/table_sounds.h"

namespace roulette {

constexpr double SplashSeconds = 3;

void GoOn(const std::string& from, const std::string& to) {
  auto& navigation = engine::App::Current().Get<core::INavigationService>();
  navigation.LoadScene(to);
  navigation.UnloadScene(from);
}

engine::Routine SoloLoadingController::Wait() {
  co_await engine::Seconds(SplashSeconds);
  GoOn("SoloLoadingScene", "SoloMenuScene");
}

void SoloMenuController::Awake() {
  auto& user = Get<SoloUser>();
  m_chips = user.Chips();
  m_language = int(user.Language());
  m_hasZoom = user.HasZoom;
  const auto press = [](std::function<void()> action) {
    return [action] {
      engine::App::Current().Get<tables::GenericAudioManager>().Play("click");
      action();
    };
  };
  On("BTN_Home", press([this] { Unload(); }));
  On("BTN_QuickPlay", press([] { GoOn("SoloMenuScene", "SoloTableScene"); }));
  On("BTN_Language", press([this] { Set(m_choosesLanguage, !m_choosesLanguage); }));
  On("BTN_English", press([this] { Take(SoloLanguage::English); }));
  On("BTN_Spanish", press([this] { Take(SoloLanguage::Spanish); }));
  On("BTN_Zoom", press([this] { Set(m_hasZoom, Get<SoloUser>().HasZoom = !m_hasZoom); }));
  On("BTN_Reset", press([this] {
       Get<SoloUser>().Reset();
       GoOn("SoloMenuScene", "SoloLoadingScene");
     }));
}

void SoloMenuController::Take(SoloLanguage language) {
  Get<SoloUser>().ChangeLanguage(language);
  GoOn("SoloMenuScene", "SoloLoadingScene");
}

QString SoloMenuController::say(const QString& key) const {
  return QString::fromStdString(Get<SoloUser>().Text(key.toStdString()));
}

}  // namespace roulette
