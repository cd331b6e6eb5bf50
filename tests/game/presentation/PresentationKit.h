#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "BuildPaths.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/UiSources.h"

// Everything that the build has made, and an empty scene.
class Presentation : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    const auto opened = engine::UiSources::Open(BF_BUILD_DIR "/assets");
    ASSERT_TRUE(opened) << opened.Error();
  }
  ~Presentation() override { engine::Scene::Clear(); }

  static void Seconds(double seconds) {
    for (double passed = 0; passed < seconds - 1e-6; passed += 0.05) engine::MainLoop::SteppedFrame(0.05);
  }
};

// The lines that are logged while it lives, in place of the log.
class LogLines {
 public:
  LogLines() {
    before_ = engine::Log::SetHandler(
        [this](engine::LogLevel, std::string_view text, std::string_view) { all.emplace_back(text); });
  }
  ~LogLines() { engine::Log::SetHandler(before_); }
  std::vector<std::string> all;

 private:
  engine::Log::Handler before_;
};
