#include "fuzz/reader.h"
#include "stage/automation/e2e_tester.h"

namespace {

const Reader testFile("test-file", ReadRecord<stage::E2ETests>);

}  // namespace
