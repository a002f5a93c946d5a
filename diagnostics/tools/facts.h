#pragma once
#include <QtCore/QVariant>
#include <string>

#include "engine/app.h"
#include "engine/doors/recorder.h"

namespace diagnostics {

// What helps to understand a problem: the build, whoever plays, the device. By their names, in order. Nothing in it
// signs anybody in.
engine::TextPairs Facts();

// What the slot machines' own platform knows of the player, for the spy panel.
class ISlotsFacts : public engine::Service {
 public:
  virtual engine::TextPairs Read() const = 0;
};

// "Name: value", one a line.
std::string ToLines(const engine::TextPairs& facts);

// { name, value } of each, for a FactList.
QVariantList ForQml(const engine::TextPairs& facts);

// The first letters of a digest: enough to tell two secrets apart.
std::string MarkOf(const std::string& secret);

}  // namespace diagnostics
