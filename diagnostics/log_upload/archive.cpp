#include "diagnostics/log_upload/archive.h"

#include <zip.h>

namespace diagnostics {

constexpr zip_uint32_t Effort = 3;  // of 9: a log shrinks to a tenth in no time

std::string Pack(const std::vector<std::pair<std::string, std::string>>& files) {
  zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  if (!target) return {};
  zip_source_keep(target);  // it is read after the archive has closed
  zip_t* zip = zip_open_from_source(target, ZIP_TRUNCATE, nullptr);
  bool isWhole = zip != nullptr;
  if (!zip) zip_source_free(target);
  for (const auto& [name, text] : files) {
    if (!isWhole) break;
    zip_source_t* source = zip_source_buffer(zip, text.data(), text.size(), 0);
    const zip_int64_t index = source ? zip_file_add(zip, name.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
    if (source && index < 0) zip_source_free(source);
    isWhole = index >= 0 && zip_set_file_compression(zip, zip_uint64_t(index), ZIP_CM_DEFLATE, Effort) == 0;
  }
  if (zip && (!isWhole || zip_close(zip) != 0)) {
    zip_discard(zip);
    isWhole = false;
  }
  std::string archive;
  if (zip_stat_t stat; isWhole && zip_source_stat(target, &stat) == 0 && zip_source_open(target) == 0) {
    archive.resize(stat.size);
    if (zip_source_read(target, archive.data(), archive.size()) != zip_int64_t(archive.size())) archive.clear();
    zip_source_close(target);
  }
  zip_source_free(target);
  return archive;
}

}  // namespace diagnostics
