/*
 * Gives board tests their base: the assets open once for each suite, every test gets a fresh
 * BoardWorld, and failed lookups count as failures.
 */
#pragma once

#include <gtest/gtest.h>

#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "tests/game/board/BoardWorld.h"

namespace kit {

using engine::Vec3;
using EventModule::EventManager;
using StrConstants::Events;

class BoardTest : public testing::Test, protected BoardWorld {
 protected:
  static void SetUpTestSuite() {
    const auto opened = Open();
    ASSERT_TRUE(opened) << opened.Error();
  }
  // A failed ASSERT leaves only this helper; the test itself runs on.
  static void StartBattle(GameType gameType = GameType::PVP) { ASSERT_TRUE(BoardWorld::StartBattle(gameType)); }

  static HexBehaviour& At(float x, float z) {
    HexBehaviour* hex = HexManager::TryGetHexAt({x, 0, z});
    EXPECT_TRUE(hex) << x << " " << z;
    return *hex;
  }
};

}  // namespace kit
