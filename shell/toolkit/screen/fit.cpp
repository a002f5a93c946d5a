#include "shell/toolkit/screen/fit.h"

#include <QtGui/QGuiApplication>
#include <QtGui/QInputMethod>

#include "engine/device.h"
#include "engine/scenes.h"

namespace shell {
namespace {

const engine::Scenes& Scenes() { return engine::App::Current().Get<engine::Scenes>(); }
QQuickWindow& Window() { return engine::App::Current().Get<engine::Scenes>().Window(); }

// Units in one of the window's lengths, and in one of the screen's pixels.
double Unit() { return Scenes().Units().width() / std::max(1, Window().width()); }
double Pixel() { return Unit() / Window().effectiveDevicePixelRatio(); }

const QMarginsF& Insets() { return engine::App::Current().Get<engine::Device>().Facts().Insets; }

}  // namespace

Fit::Fit() {
  connect(&Window(), &QWindow::widthChanged, this, &Fit::changed);
  connect(&Window(), &QWindow::heightChanged, this, &Fit::changed);
  connect(QGuiApplication::inputMethod(), &QInputMethod::keyboardRectangleChanged, this, &Fit::changed);
}

double Fit::Aspect() const {
  const QSizeF units = Scenes().Units();
  return units.width() / std::max(1.0, units.height());
}
double Fit::Left() const { return Insets().left() * Pixel(); }
double Fit::Top() const { return Insets().top() * Pixel(); }
double Fit::Right() const { return Insets().right() * Pixel(); }
double Fit::Bottom() const { return Insets().bottom() * Pixel(); }
double Fit::KeyboardHeight() const { return QGuiApplication::inputMethod()->keyboardRectangle().height() * Unit(); }

}  // namespace shell
