#pragma once
#include <QtCore/QVariant>

#include "rules/offer.h"

namespace tables {

// What is played at a table, in rows that can be shown: sign, name (a text key) and text. Only what is known is there.
// Where stakes are free, `access` is the least that a seat takes.
QVariantList TellRules(const rules::Choice& choice, int64_t bet, int64_t access);
// Whether whoever has read them knows what the seat costs.
bool TellPrice(const QVariantList& rules);

}  // namespace tables
