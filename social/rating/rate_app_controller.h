#pragma once
#include "shell/callback.h"
#include "shell/module_controller.h"

namespace social {

// Asks for one to five stars. Whoever is pleased is taken to the store.
class RateAppController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int stars MEMBER m_rating NOTIFY changed)
  Q_PROPERTY(bool isThanking MEMBER m_isThanking NOTIFY changed)

 public:
  using ModuleController::ModuleController;

 private:
  void Awake() override;
  void Rate();
  void Close();

  shell::Callback<> m_ratedUp;
  int m_rating = 0;
  bool m_isThanking = false;
};

// A few words beside the stars, which go to the statistics.
class OpinionController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool hasWords MEMBER m_hasWords NOTIFY changed)

 public:
  using ModuleController::ModuleController;

 private:
  void Awake() override;
  void Close();

  std::string m_words;
  bool m_hasWords = false;
};

}  // namespace social
