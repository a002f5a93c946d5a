#pragma once
#include <QtCore/QString>

#include "engine/component.h"
#include "login/klavion/f7n_step.h"

namespace login {

// For whoever builds a game: put into its first scene, it signs a player in and goes on to the next scene, without the
// start-up and its screens. It works only with the setting "development"; a player's app takes no notice of it.
class VeltraAppGameInitializer : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(login::F7N_StartupElement::VedidoZavoviConfig config MEMBER m_config NOTIFY changed)
  Q_PROPERTY(QString userName MEMBER m_userName NOTIFY changed)  // without one, the guest of this device
  Q_PROPERTY(QString password MEMBER m_password NOTIFY changed)
  Q_PROPERTY(QString nextSceneToLoad MEMBER m_nextSceneToLoad NOTIFY changed)

 public:
  using Component::Component;

 private:
  void Start() override;
  engine::Routine LoginVeltrajuegos();

  F7N_StartupElement::VedidoZavoviConfig m_config = F7N_StartupElement::F7N;
  QString m_userName, m_password, m_nextSceneToLoad;
};

}  // namespace login
