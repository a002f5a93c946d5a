#include "core/popup_body.h"

namespace core {

void PopupBody::SetPopupView(NoModelPopupView& view) {
  m_view = &view;
  view.SetPopupModel(m_model);
  view.Init();
  view.Open();
  view.OnCloseButtonPressed.Add(this, [this] { Close(); });
}

void PopupBody::Open() {
  Opening();
  m_hasOpened = true;
  if (m_isToClose) Closing();
}

void PopupBody::Close() {
  if (std::exchange(m_isToClose, true) || !m_hasOpened) return;
  Closing();
}

engine::Routine PopupBody::Opening() {
  m_model->OnPopupBeginOpen(*m_model);
  m_view->SetIsOpen(true);
  if (m_view->Seconds() > 0) co_await engine::RealSeconds(m_view->Seconds());
  if (!m_isToClose) m_model->OnPopupOpened(*m_model);
}

engine::Routine PopupBody::Closing() {
  m_model->OnPopupBeginClose(*m_model);
  m_view->SetIsOpen(false);
  if (m_view->Seconds() > 0) co_await engine::RealSeconds(m_view->Seconds());
  m_model->OnPopupClosed(*m_model);
  OnClosed();
}

}  // namespace core
