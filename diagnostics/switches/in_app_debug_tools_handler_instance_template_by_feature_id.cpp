/*
 * Creates the tool from the template when the feature opens and deletes it when the feature
 * closes.
 */
#include "diagnostics/switches/in_app_debug_tools_handler_instance_template_by_feature_id.h"

#include "diagnostics/switches/in_app_debug_tools_configuration_handler.h"

namespace diagnostics {

void InAppDebugToolsHandler_InstanceTemplateByFeatureID::Awake() {
  Get<InAppDebugToolsConfigurationHandler>().AddListener(this, m_featureID.toStdString(),
                                                         [this](bool isOpen) { EnableDebugMode(isOpen); });
}

void InAppDebugToolsHandler_InstanceTemplateByFeatureID::EnableDebugMode(bool isEnabled) {
  if (!m_template) return qCritical("The debug feature %s has no template", qPrintable(m_featureID));
  // The QPointer is null by itself if something else has deleted the tool.
  if (m_tool) m_tool->deleteLater();
  m_tool = isEnabled ? m_template->create(m_template->creationContext()) : nullptr;
  if (!m_tool) return;
  m_tool->setParent(Holder());
  // The QObject parent owns the tool, but an item is drawn only under a visual parent, which has
  // to be set separately.
  if (auto* item = qobject_cast<QQuickItem*>(m_tool.data())) item->setParentItem(Holder());
}

}  // namespace diagnostics
