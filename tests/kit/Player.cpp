/*
 * Loads a test's flags into the flag manager by way of a short-lived file.
 */
#include "tests/kit/Player.h"

#include <unistd.h>

#include <filesystem>

#include "engine/storage/Files.h"
#include "game/core/abtest/ABTestManager.h"

namespace kit {

void Player::UseFlags(const std::string& json) {
  flagsAreSet_ = true;
  const std::string file = testing::TempDir() + "/flags" + std::to_string(getpid()) + ".json";
  // A failed write ends only this method; the calling test runs on.
  ASSERT_TRUE(engine::Files::Write(file, json));
  SDKModule::ABTestManager::UseFile(file);
  SDKModule::ABTestManager::Instance().Init().Take();
  SDKModule::ABTestManager::UseFile("");
  std::filesystem::remove(file);
}

}  // namespace kit
