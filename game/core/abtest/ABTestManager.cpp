/*
 * Reads one set of test parameters at Init and answers from it until the next Init. UseFile and
 * UseArt store their choice in two variables shared by the whole program, which Init alone reads,
 * so a call after Init changes nothing until Init runs again. The getters generated in the header
 * compare the stored numbers on each call. Before Init these numbers are all -1, which leaves the
 * remote tests off, while the concluded tests answer from constants at any time.
 */
#include "game/core/abtest/ABTestManager.h"

#include <optional>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "engine/json/Json.h"
#include "engine/storage/Files.h"
#include "engine/storage/Shipped.h"

namespace SDKModule {

namespace {

constexpr const char* kShipped = "flags/newest.json";
// Empty means that no local file was chosen, and Fetch goes straight to the shipped flags.
std::string file;
// Unset leaves ArtVisualV1 as the flags give it; true or false overrides it.
std::optional<bool> art;

// Takes further arguments because the remote list passes a condition after the name, which is
// dropped here. FLAG(CardIsBTest) becomes {"CardIsBTest", &ABTestManager::CardIsBTest}, with the
// comma that joins it to the next entry.
#define FLAG(name, ...) {#name, &ABTestManager::name},
// The concluded tests are static functions and the remote ones const methods, so the table takes
// both plain function pointers and member pointers. A getter added to one of the three lists gets
// its name here by itself.
const ToolModule::ServiceMembers<ABTestManager> members{ABTEST_ALWAYS_ON(FLAG) ABTEST_ALWAYS_OFF(FLAG)
                                                            ABTEST_REMOTE(FLAG)};
#undef FLAG

// Tries the chosen local file first and falls back to the shipped flags, so a mistake in a local
// file costs the developer a notice but doesn't stop the start.
RemoteParameters Fetch() {
  RemoteParameters parameters;
  if (!file.empty()) {
    const engine::Result<std::string> text = engine::Files::Read(file);
    // Turns a file that can't be read into the same kind of failure as bad JSON, so that one check
    // covers both.
    const engine::Result<> read = text ? engine::ReadJson(*text, parameters) : engine::Failure{text.Error()};
    if (read) return parameters;
    // It is somebody's own work, with a mistake in it.
    engine::Notices::Tell("The test flags in " + file + " are not used. " + read.Error());
    // Drops whatever the failed read may have set, so that no local value mixes with the shipped
    // ones.
    parameters = {};
  }
  const engine::Result<std::string> text = engine::Shipped::Read(kShipped);
  const engine::Result<> read = text ? engine::ReadJson(*text, parameters) : engine::Failure{text.Error()};
  // Only logged: the parameters are returned all the same. If the text itself could not be read,
  // the numbers are still -1 and no remote getter says true.
  if (!read) engine::Log::Error("The shipped test flags cannot be read: " + read.Error());
  return parameters;
}

}  // namespace

void ABTestManager::UseFile(std::string path) {
  file = std::move(path);
  // A forced art doesn't carry over to another file. UseArt therefore has to come after UseFile,
  // or its choice is lost.
  art.reset();
}
void ABTestManager::UseArt(bool newest) {
  art = newest;
}

engine::Task<> ABTestManager::Init() {
  // Replaces the whole set, so a second Init keeps nothing from the first.
  parameters_ = Fetch();
  // Has to follow Fetch, which would overwrite it. True is stored as 1 and passes the getter's ">
  // 0"; false is stored as 0 and fails it just as -1 does.
  if (art) parameters_.ArtVisualV1 = *art;
  // Set even when no flags could be read: it tells that Init has run, not that it found values.
  hadGetAbTestValue = true;
  // Nothing is awaited above; this statement is what makes the body a coroutine, as the Task
  // return type requires.
  co_return;
}

// Two tests give four panels: BattleOverhaulV1 decides the talents and ArtVisualV1 the look. With
// the values 1 and 0, for example, the second check answers with the old look and new talents. The
// three conditions exclude each other, so their order doesn't matter. The same paths stand as
// constants in PanelPaths and have to change together with these.
std::string_view ABTestManager::UpgradeCardPanelPath() const {
  if (ShouldUseUpgradeCardPanelNewUI()) {
    return "Prefabs/UI/NewPanels/UpgradeCardPanel/UpgradeCardPanel_NewUI_NewTalent.prefab";
  }
  if (ShouldUseUpgradeCardPanelNewTalent()) return "Prefabs/UI/Panels/UpgradeCardPanel_NewTalent.prefab";
  if (ShouldUseUpgradeCardPanelNewUIOldTalent()) {
    return "Prefabs/UI/NewPanels/UpgradeCardPanel/UpgradeCardPanel_NewUI_OldTalent.prefab";
  }
  return "Prefabs/UI/Panels/UpgradeCardPanel.prefab";
}

// Looks only in the list of cohorts, not at the numbered parameters, so a test can be on for its
// own getter and still be absent here. An empty list gives false for every name.
bool ABTestManager::GetTestVariantIsOpen(std::string_view testName) const {
  const auto& all = parameters_.cohorts;
  return std::find(all.begin(), all.end(), testName) != all.end();
}

void ABTestManager::ShowAllAB() const {
  // Kept by hand, unlike the table of members: a new remote test shows in the log only once it
  // gets a line here. The version is a mere label for the log and decides nothing.
  const struct {
    std::string_view version, name;
    bool isBTest;
  } all[] = {{"2.17.1", "NewArtifactsPlayIsBTest", NewArtifactsPlayIsBTest()},
             {"2.18.1", "NewCardsV2IsB", NewCardsV2IsB()},
             {"2.18.x", "ChestImprove01IsBTest", ChestImprove01IsBTest()},
             {"2.19.1", "BattleOverhaulV1IsBTest", BattleOverhaulV1IsBTest()},
             {"2.19.1", "PerformanceImproveV1IsBTest", PerformanceImproveV1IsBTest()},
             {"2.19.1", "LegendaryImproveV1IsBTest", LegendaryImproveV1IsBTest()},
             {"2.20.1", "NewArtifactsPlayV2IsBTest", NewArtifactsPlayV2IsBTest()},
             {"2.20.1", "ArenaBalanceV1IsBTest", ArenaBalanceV1IsBTest()},
             {"2.20.1", "ArtifactsUnlockV1IsBTest", ArtifactsUnlockV1IsBTest()},
             {"2.20.1", "NewTutorialV3IsBTest", NewTutorialV3IsBTest()},
             {"2.21.1", "ArtVisualV1IsBTest", ArtVisualV1IsBTest()},
             {"2.21.1", "SurrenderFeatureIsBTest", SurrenderFeatureIsBTest()},
             {"2.21.1", "SummonChanceImproveV1IsBTest", SummonChanceImproveV1IsBTest()}};
  for (const auto& [version, name, isBTest] : all) {
    engine::Log::Info(engine::Format("{0} - {1} = {2}", version, name, isBTest));
  }
}

}  // namespace SDKModule
