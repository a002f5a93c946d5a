#pragma once
#include "shell/module_controller.h"

namespace portal {

// Offers guests chips for an account that they keep: with an e-mail address, or one that they have at another company.
class RewardAdController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(qlonglong emailChips MEMBER m_emailChips NOTIFY changed)  // what each way brings
  Q_PROPERTY(qlonglong facebookChips MEMBER m_facebookChips NOTIFY changed)
  Q_PROPERTY(qlonglong googleChips MEMBER m_googleChips NOTIFY changed)
  Q_PROPERTY(bool hasEmail MEMBER m_hasEmail NOTIFY changed)
  Q_PROPERTY(bool hasFacebook MEMBER m_hasFacebook NOTIFY changed)
  Q_PROPERTY(bool hasGoogle MEMBER m_hasGoogle NOTIFY changed)

 public:
  using ModuleController::ModuleController;

 private:
  void Awake() override;
  void Close();
  engine::Routine Convert(std::string loginType);

  qlonglong m_emailChips = 0, m_facebookChips = 0, m_googleChips = 0;
  bool m_hasEmail = false, m_hasFacebook = false, m_hasGoogle = false;
  bool m_isConverting = false;
};

}  // namespace portal
