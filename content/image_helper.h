#pragma once
#include <string>

namespace content {

enum class ImageSize { small = 0, medium = 1, large = 2 };

// The addresses at which the backend has a picture in other sizes.
struct ImageHelper {
  static std::string GetSmallImage(const std::string& path) { return path + "/small"; }
  static std::string GetMediumImage(const std::string& path) { return path + "/medium"; }
  static std::string GetLargeImage(const std::string& path) { return path + "/large"; }
  // Those who ask for a medium one get the large one.
  static std::string GetImage(const std::string& path, ImageSize size) {
    return size == ImageSize::medium || size == ImageSize::large ? GetLargeImage(path) : GetSmallImage(path);
  }
};

}  // namespace content
