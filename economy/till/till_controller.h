#pragma once
#include "engine/doors/store.h"
#include "shell/module_controller.h"

namespace economy {

// Where the player pays with play money: the store's own window, on devices that have no store.
class TillController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(qlonglong chips MEMBER m_chips NOTIFY changed)  // 0 if it is something else
  Q_PROPERTY(QString price MEMBER m_price NOTIFY changed)

 public:
  using Arguments = engine::StoreItem;
  using ModuleController::ModuleController;
  void Given(const engine::StoreItem& item);

  // Opens it for whatever is bought in the store, if that has no window of its own.
  static void Keep(engine::Store& store);

 private:
  void Awake() override;
  void Destroyed() override;
  void Leave(bool isPaid);

  QString m_price;
  qlonglong m_chips = 0;
  bool m_isDone = false;
};

}  // namespace economy
