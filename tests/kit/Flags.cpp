#include "tests/kit/Flags.h"

#include <unistd.h>

#include <filesystem>

#include "engine/storage/Files.h"
#include "game/core/abtest/ABTestManager.h"

namespace kit {
namespace {

void Use(const std::string& file, const std::string& json) {
  ASSERT_TRUE(engine::Files::Write(file, json));
  SDKModule::ABTestManager::UseFile(file);
  SDKModule::ABTestManager::Instance().Init().Take();
}

// Whatever flags a test has set, the next one in this process begins without any.
class NoneLeft : public testing::EmptyTestEventListener {
  void OnTestEnd(const testing::TestInfo&) override { Flags("{}"); }
};
const bool listening = [] {
  testing::UnitTest::GetInstance()->listeners().Append(new NoneLeft);
  return true;
}();

}  // namespace

Flags::Flags(const std::string& json) : file_(testing::TempDir() + "/flags" + std::to_string(getpid()) + ".json") {
  Use(file_, json);
}

Flags::~Flags() {
  Use(file_, "{}");
  SDKModule::ABTestManager::UseFile("");
  std::filesystem::remove(file_);
}

}  // namespace kit
