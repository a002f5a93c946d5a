#include "engine/bundle_index.h"

#include <QtCore/QtEndian>

namespace engine {
namespace {

enum Flag { Compressed = 1, Folder = 2 };
constexpr int DeepestFolder = 32;

// The container: a header, then data, names and a tree of entries, each found by its offset from the start.
class Index {
 public:
  explicit Index(QByteArrayView bytes) : m_bytes(bytes) {}

  bool Read() {
    if (!m_bytes.startsWith("qres") || !Number(4, m_version) || m_version < 1 || m_version > 3) return false;
    return Number(8, m_tree) && Number(12, m_data) && Number(16, m_names) && ReadFolder(0, {}, 0);
  }
  std::vector<std::string> Paths;

 private:
  template <class Value>
  bool Number(uint64_t at, Value& value) const {
    if (at + sizeof(Value) > uint64_t(m_bytes.size())) return false;
    value = qFromBigEndian<Value>(m_bytes.data() + at);
    return true;
  }

  uint64_t PlaceOf(uint32_t entry) const { return m_tree + uint64_t(entry) * EntrySize(); }
  uint64_t EntrySize() const { return m_version >= 2 ? 22 : 14; }

  bool ReadFolder(uint32_t entry, const std::string& path, int depth) {
    uint16_t flags = 0;
    uint32_t count = 0, first = 0;
    const uint64_t at = PlaceOf(entry);
    if (depth > DeepestFolder || !Number(at + 4, flags) || !(flags & Folder)) return false;
    if (!Number(at + 6, count) || !Number(at + 10, first)) return false;
    if (count > 0 && first <= entry) return false;  // a folder's entries come after it: no circles
    for (uint32_t i = 0; i < count; ++i)
      if (uint64_t(first) + i > UINT32_MAX || !ReadEntry(first + i, path, depth)) return false;
    return true;
  }

  bool ReadEntry(uint32_t entry, const std::string& folder, int depth) {
    const uint64_t at = PlaceOf(entry);
    uint16_t flags = 0;
    std::string name;
    if (at + EntrySize() > uint64_t(m_bytes.size()) || !Number(at + 4, flags) || !ReadName(at, name)) return false;
    if (flags & Folder) return ReadFolder(entry, folder + name + "/", depth + 1);
    uint32_t offset = 0, size = 0;
    if (!Number(at + 10, offset) || !Number(uint64_t(m_data) + offset, size)) return false;
    if (uint64_t(m_data) + offset + 4 + size > uint64_t(m_bytes.size())) return false;
    if ((flags & Compressed) && size < 4) return false;
    Paths.push_back(folder + name);
    return Paths.size() <= uint64_t(m_bytes.size()) / 14;  // more than fit: entries shared by several folders
  }

  bool ReadName(uint64_t entry, std::string& name) const {
    uint32_t offset = 0;
    uint16_t length = 0;
    if (!Number(entry, offset) || !Number(uint64_t(m_names) + offset, length)) return false;
    const uint64_t start = uint64_t(m_names) + offset + 6;
    if (length == 0 || start + uint64_t(length) * 2 > uint64_t(m_bytes.size())) return false;
    QString text(length, Qt::Uninitialized);
    for (int i = 0; i < length; ++i) text[i] = QChar(qFromBigEndian<uint16_t>(m_bytes.data() + start + i * 2));
    name = text.toStdString();
    return name.find('/') == std::string::npos;
  }

  QByteArrayView m_bytes;
  uint32_t m_version = 0, m_tree = 0, m_data = 0, m_names = 0;
};

}  // namespace

std::optional<std::vector<std::string>> ReadBundleIndex(QByteArrayView container) {
  Index index(container);
  if (!index.Read()) return std::nullopt;
  return std::move(index.Paths);
}

bool IsBundleContent(const std::string& path, QByteArrayView beginning) {
  struct Kind {
    std::string_view Ending;
    QByteArrayView Start;  // empty: a text
  };
  static constexpr Kind Kinds[] = {{".png", "\x89PNG"}, {".jpg", "\xFF\xD8"}, {".jpeg", "\xFF\xD8"}, {".webp", "RIFF"},
                                   {".gif", "GIF8"},    {".wav", "RIFF"},     {".ogg", "OggS"},      {".json", ""},
                                   {".csv", ""},        {".txt", ""}};
  return std::any_of(std::begin(Kinds), std::end(Kinds),
                     [&](const Kind& kind) { return path.ends_with(kind.Ending) && beginning.startsWith(kind.Start); });
}

}  // namespace engine
