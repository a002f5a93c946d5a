// What nearly every file of every room includes. Qt only: protobuf and gRPC would slow those that don't need them.
#pragma once
#include <QtCore/QtCore>
#include <QtGui/QColor>
#include <QtGui/QImage>
#include <QtQml/QQmlEngine>
#include <QtQuick/QQuickItem>

#include <algorithm>
#include <chrono>
#include <coroutine>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>
