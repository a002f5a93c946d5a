#pragma once
#include <QtCore/QVariant>
#include <concepts>
#include <string>
#include <string_view>

#include "core/described.h"

namespace shell {

// A record as QML reads it: its FIELDS by name, so that a row says `cell.name`.
template <class Value>
QVariant CellValue(const Value& value) {
  if constexpr (core::Described<Value>) {
    QVariantMap fields;
    core::described::EachField(value, [&](std::string_view name, const auto& field) {
      fields.insert(QString::fromUtf8(name.data(), qsizetype(name.size())), CellValue(field));
    });
    return fields;
  } else if constexpr (core::described::IsList<Value>) {
    QVariantList items;
    for (const auto& item : value) items.append(CellValue(item));
    return items;
  } else if constexpr (std::convertible_to<Value, std::string_view>) {
    const std::string_view text = value;
    return QString::fromUtf8(text.data(), qsizetype(text.size()));
  } else if constexpr (std::is_enum_v<Value>) {
    return int(value);
  } else if constexpr (std::integral<Value> && !std::same_as<Value, bool>) {
    return qlonglong(value);
  } else {
    return QVariant::fromValue(value);
  }
}

}  // namespace shell
