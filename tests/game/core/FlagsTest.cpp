/*
 * Checks how ABTestManager answers from a JSON file of flags, and what the art paths make of one
 * of them. The fixture's With() writes the JSON into a temporary folder, points the manager at
 * that file, loads it and hands back the shared instance. The chosen file is static state, so the
 * destructor goes back to the default before it deletes the folder.
 */
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Notices.h"
#include "engine/storage/Files.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"

namespace SDKModule {

namespace {

class Flags : public testing::Test {
 protected:
  Flags() { std::filesystem::create_directories(folder); }
  ~Flags() override {
    ABTestManager::UseFile({});
    std::filesystem::remove_all(folder);
  }
  ABTestManager& With(const std::string& json) {
    const std::string file = folder + "/flags.json";
    // The temporary stream closes at the end of this statement, so the text is written out before
    // Init() reads it.
    std::ofstream(file) << json;
    ABTestManager::UseFile(file);
    engine::Task<> init = ABTestManager::Instance().Init();
    EXPECT_TRUE(init.Done());
    return ABTestManager::Instance();
  }
  const std::string folder = testing::TempDir() + "/flags" + std::to_string(getpid());
};

TEST_F(Flags, FollowEachTestsOwnRule) {
  ABTestManager& first = With("{}");
  EXPECT_FALSE(first.NewCardsV2IsB() || first.ArtVisualV1IsBTest() || first.ShouldUseUpgradeCardPanelNewUIOldTalent());
  EXPECT_EQ(first.UpgradeCardPanelPath(), "Prefabs/UI/Panels/UpgradeCardPanel.prefab");
  EXPECT_EQ(first.seasonConfigZandor().GetSeason1StartTime(), engine::DateTime(2025, 10, 27));

  // ArtVisualV1 at 3 counts as B while UnitsCountLimit at 2 does not, so a number other than 0 is
  // not enough. Cohort names are compared with their case.
  ABTestManager& some = With(R"({"ArtVisualV1": 3, "UnitsCountLimit": 2, "NewArtifactsPlay": 1, "cohorts": ["Blue"],
                                 "SeasonConfigZandor": {"Season1StartTime": "2026_1_5"}})");
  EXPECT_TRUE(some.ArtVisualV1IsBTest());
  EXPECT_FALSE(some.UnitsCountIsBTest());
  EXPECT_TRUE(some.NewArtifactsPlayIsBTest());
  EXPECT_FALSE(some.NewArtifactsPlayV2IsBTest());
  EXPECT_TRUE(some.GetTestVariantIsOpen("Blue"));
  EXPECT_FALSE(some.GetTestVariantIsOpen("blue"));
  EXPECT_EQ(some.seasonConfigZandor().GetSeason1StartTime(), engine::DateTime(2026, 1, 5));
  EXPECT_EQ(some.UpgradeCardPanelPath(),
            "Prefabs/UI/NewPanels/UpgradeCardPanel/UpgradeCardPanel_NewUI_OldTalent.prefab");
}

TEST_F(Flags, AFileWithAMistakeStaysAsItIsAndTheShippedOneHolds) {
  // Empties the notices of earlier tests, since the last check expects exactly one.
  engine::Notices::Take();
  // When the file cannot be parsed the shipped flags answer, not an empty set: ArtVisualV1 is off
  // under "{}" but on here.
  ABTestManager& newest = With("{damaged");
  EXPECT_TRUE(newest.ArtVisualV1IsBTest() && newest.NewCardsV2IsB() && newest.ShouldUseUpgradeCardPanelNewUI());
  EXPECT_FALSE(newest.NewInterstitialAbIsOn());
  EXPECT_EQ(*engine::Files::Read(folder + "/flags.json"), "{damaged");
  EXPECT_THAT(engine::Notices::Take(), testing::ElementsAre(testing::HasSubstr("line 1, column")));
}

TEST_F(Flags, AnswerConfiguredTextsByName) {
  With(R"({"ChestImprove01": 1})");
  const ToolModule::Service* service = ToolModule::Service::Find("SDKModule.ABTestManager");
  ASSERT_TRUE(service);
  // ArenaIsBTest is true although the JSON has no entry for it.
  for (const char* on : {"ChestImprove01IsBTest", "ArenaIsBTest"}) EXPECT_TRUE(std::any_cast<bool>(service->Ask(on)));
  for (const char* off : {"ArtVisualV1IsBTest", "CardIsBTest"}) EXPECT_FALSE(std::any_cast<bool>(service->Ask(off)));
}

TEST_F(Flags, ChooseTheArtOfElementsOnTheBoard) {
  using StrConstants::ArtVisualAssetPaths;
  const std::string old = ArtVisualAssetPaths::CoreGameSpriteUiFolder,
                    now = ArtVisualAssetPaths::CoreGameNewSpriteUiFolder;
  With("{}");
  EXPECT_EQ(ArtVisualAssetPaths::GetCoreGameSpriteUIPath(old + "Tip.prefab"), old + "Tip.prefab");
  With(R"({"ArtVisualV1": 1})");
  EXPECT_EQ(ArtVisualAssetPaths::GetCoreGameSpriteUIPath(old + "Tip.prefab"), now + "NewTip.prefab");
  // A name that already begins with New gets no second one, and a path already in the new folder,
  // or outside the old one, comes back as it is.
  EXPECT_EQ(ArtVisualAssetPaths::GetCoreGameSpriteUIPath(old + "NewTip.prefab"), now + "NewTip.prefab");
  EXPECT_EQ(ArtVisualAssetPaths::GetCoreGameSpriteUIPath(now + "NewTip.prefab"), now + "NewTip.prefab");
  EXPECT_EQ(ArtVisualAssetPaths::GetCoreGameSpriteUIPath("Tip.prefab"), "Tip.prefab");
}

}  // namespace

}  // namespace SDKModule
