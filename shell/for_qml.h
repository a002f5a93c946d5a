#pragma once
#include <QtCore/QVariant>
#include <concepts>
#include <string>
#include <string_view>

#include "core/described.h"

namespace shell {

// A value as QML reads it. A record becomes its FIELDS by name, so that nobody writes keys by hand:
//   struct Hand {
//     std::vector<std::string> cards;
//     bool isMine = false;
//     FIELDS(cards, isMine)
//   };
//   Set(m_hands, shell::ForQml(hands));  // a QVariantList; `hands[0].isMine` in QML
template <class Value>
auto ForQml(const Value& value) {
  if constexpr (core::Described<Value>) {
    QVariantMap fields;
    core::described::EachField(value, [&](std::string_view name, const auto& field) {
      fields.insert(QString::fromUtf8(name.data(), qsizetype(name.size())), ForQml(field));
    });
    return fields;
  } else if constexpr (core::described::IsList<Value>) {
    QVariantList items;
    for (const auto& item : value) items.push_back(QVariant(ForQml(item)));
    return items;
  } else if constexpr (requires { value.first, value.second; }) {
    return QVariantList{QVariant(ForQml(value.first)), QVariant(ForQml(value.second))};
  } else if constexpr (core::described::IsOptional<Value>) {
    return value ? QVariant(ForQml(*value)) : QVariant();
  } else if constexpr (std::convertible_to<Value, std::string_view>) {
    const std::string_view text = value;
    return QString::fromUtf8(text.data(), qsizetype(text.size()));
  } else if constexpr (std::is_enum_v<Value>) {
    return int(value);
  } else if constexpr (std::integral<Value> && !std::same_as<Value, bool>) {
    return qlonglong(value);
  } else {
    return value;
  }
}

}  // namespace shell
