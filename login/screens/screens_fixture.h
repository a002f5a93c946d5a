#pragma once
#include <gmock/gmock.h>

#include <string>

#include "login/director/mobile_director.h"
#include "stage/stage.h"

namespace login {

// A player on the sign-in's screens, who reads what stands at each field.
struct ScreensStory : stage::Story, engine::Owner {
  void SetUp() override { Ask(); }
  // Anew after a restart of the device's app, too.
  void Ask() {
    using namespace stage::literals;
    auto& director = stage.Get<MobileDirector>();
    director.OnLoginComplete.Remove(this);
    director.OnLoginComplete.Add(this, [this] { ++SignIns; });
    director.Show();
    stage.Run(1_s);
  }
  void GoTo(const char* button) {
    using namespace stage::literals;
    stage.Click(button);
    stage.Run(0.5_s);
  }
  std::string ErrorAt(const char* field) { return Property(field, "error"); }
  std::string TextIn(const char* field) { return Property(field, "text"); }
  // Where the cursor is.
  std::string Written() {
    for (auto* item = stage.Scenes().Window().activeFocusItem(); item; item = item->parentItem())
      if (item->objectName().startsWith(QStringLiteral("INP_"))) return item->objectName().mid(4).toStdString();
    return "nowhere";
  }
  // Instead of what stands there.
  void Write(const char* field, const std::string& text) {
    const std::string name = std::string("INP_") + field;
    if (!TextIn(field).empty()) {
      stage.Click(name);
      stage.Press(Qt::Key_End);
      while (!TextIn(field).empty()) stage.Press(Qt::Key_Backspace);
    }
    if (!text.empty()) stage.Type(name, text);
  }
  template <class Method>
  size_t Sent() {
    return stage.Portal().template ArrivalsOf<Method>().size();
  }

  int SignIns = 0;

 private:
  std::string Property(const char* field, const char* property) {
    auto* item = stage.Find(std::string("INP_") + field);
    return item ? item->property(property).toString().toStdString() : "there is no such field";
  }
};

}  // namespace login
