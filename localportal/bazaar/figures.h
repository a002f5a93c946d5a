#pragma once
#include <QtCore/QString>
#include <QtGui/QImage>
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "rules/outfit.h"

namespace localportal {

// A figure as far as the waist, as large as seats and profiles need it. The folder holds the pictures of all that can
// be worn.
QImage DrawBust(const std::vector<rules::outfit::Picture>& pictures,
                const QString& folder = QStringLiteral(":/figures"));

// Draws each figure once, and keeps the last ones. Any thread may ask; whoever asks meanwhile waits.
class Busts {
 public:
  QImage Of(const std::vector<rules::outfit::Picture>& pictures);

 private:
  std::mutex m_lock;
  std::map<std::string, QImage> m_drawn;
};

// The pictures of all that can be worn as files, in so many hundredths of their full size: each is made once. Any
// thread may ask.
class FigureFiles {
 public:
  // One that is missing for a face is the plain one. Empty if there is neither.
  std::string Get(const std::string& name, int percent);

 private:
  std::mutex m_lock;
  std::map<std::string, std::string> m_files;
};

}  // namespace localportal
