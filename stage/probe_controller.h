#pragma once
#include "engine/component.h"

namespace stage {

// Writes down what the engine does to it.
class ProbeController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString tag MEMBER Tag NOTIFY changed)
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)

 public:
  struct Arguments {
    std::string Title;
  };
  void Given(const Arguments& arguments) { m_title = QString::fromStdString(arguments.Title); }

  // The steps of all probes of this process, for example "first.Awake".
  static std::vector<std::string>& Diary();

  QString Tag;
  int Pressed = 0;
  int Updates = 0;

  engine::Routine WaitAndWrite(double seconds, std::string what);

 private:
  void Awake() override;
  void Start() override { Write("Start"); }
  void Update(double) override { ++Updates; }
  void Destroyed() override { Write("Destroyed"); }
  void Write(const std::string& step);

  QString m_title;
};

}  // namespace stage
