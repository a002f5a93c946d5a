#pragma once
#include "rules/described.h"

// Records and their JSON, as the rooms of the client call them.
namespace core {

using rules::Described;
using rules::FromJson;
using rules::Json;
using rules::ReadJson;
using rules::ToJson;
using rules::ToLog;
namespace described = rules::described;

}  // namespace core
