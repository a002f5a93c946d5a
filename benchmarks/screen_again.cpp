// Opens and closes one screen as many times as it is told, and prints a line.
#include <malloc.h>

#include <QtGui/QGuiApplication>
#include <cstdio>

#include "shell/popup/question.h"
#include "stage/stage.h"

using namespace stage::literals;

int main(int argc, char** argv) {
  QGuiApplication application(argc, argv);
  const int times = argc > 1 ? std::atoi(argv[1]) : 1;
  stage::Stage stage;
  stage.Scenes().Window().resize(480, 270);
  for (int i = 0; i < times; ++i) {
    shell::Ask({.title = "POPUP_ERROR_TITLE", .description = "ACCEPT", .success = "ACCEPT"});
    stage.Run(0.3_s);
    stage.Click("BTN_Success");
    stage.RunUntil([&] { return !stage.IsOpen("QuestionScene"); });
  }
  malloc_trim(0);
  std::puts("ready");
  std::fflush(stdout);
  std::getchar();
}
