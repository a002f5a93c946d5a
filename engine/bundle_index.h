#pragma once
#include <QtCore/QByteArrayView>
#include <optional>
#include <string>
#include <vector>

namespace engine {

// The paths of all files in a resource container. None if it is cut or damaged: Qt reads such a file without
// looking, and goes wherever its numbers lead.
std::optional<std::vector<std::string>> ReadBundleIndex(QByteArrayView container);

// Whether a file of this name and beginning is a picture, a sound or a table.
bool IsBundleContent(const std::string& path, QByteArrayView beginning);

}  // namespace engine
