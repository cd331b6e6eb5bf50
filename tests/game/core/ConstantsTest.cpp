/*
 * Checks that the game's constants work both as plain texts and as tables searched by name, and
 * that two small helpers for prefab paths and pack ids give the right results. Nothing is started
 * or shared, so the tests can run in any order.
 */
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/core/constants/SharedTexts.h"
#include "game/ui/bindings/UIEvents.h"

namespace {

using namespace StrConstants;

// The tables are searched by a constant's name and give its value.
// "EnemyMainTowerDestroyCameraShake" leads to "CameraShake", while searching for that value finds
// nothing. Each ASSERT guards the pointer used right after it.
TEST(Constants, AreTextsAndTables) {
  EXPECT_EQ("a" + CommonSymbols::Separator + "b" + CommonSymbols::Dot, "a:b.");
  const std::string copy = ResourcesId::OutSideCoin;
  EXPECT_EQ(copy, "20005");

  ASSERT_TRUE(TutorialIds::All().Find("YinDaoStep15A"));
  EXPECT_EQ(*TutorialIds::All().Find("YinDaoStep15A"), "1015a");
  ASSERT_TRUE(StrConstants::Events::All().Find("EnemyMainTowerDestroyCameraShake"));
  EXPECT_EQ(*StrConstants::Events::All().Find("EnemyMainTowerDestroyCameraShake"), "CameraShake");
  EXPECT_EQ(StrConstants::Events::All().Find("CameraShake"), nullptr);
  EXPECT_EQ(UIEvents::OnLoadingPanelPlayerFeedbackBtnClicked, "OnLoadingPanelPlayerFeedbackBtnClicked");
  // Name and value differ here, so an event raised with the name written out as text would miss
  // those who listen through the constant.
  EXPECT_EQ(UIEvents::OnAlliancePanelChangeActive, "OnRankPanelChangeActive");
  // Values with the characters that separate a declaration's parts.
  EXPECT_EQ(*CommonSymbols::All().Find("Comma"), CommonSymbols::Comma);
  EXPECT_EQ(*CommonSymbols::All().Find("EqualSign2"), CommonSymbols::EqualSign2);
  // The table must hold a real line break, not a backslash and an n.
  EXPECT_EQ(*CommonSymbols::All().Find("NewLine"), "\n");
}

// Only names ending in _Red or _Blue get _B before the extension. A path that already has it,
// another colour, no colour or an empty path comes back unchanged.
TEST(Constants, VariantPathsAndPackIds) {
  const std::pair<std::string, std::string> paths[] = {{"a/Role_Red.prefab", "a/Role_Red_B.prefab"},
                                                       {"a/Role_Blue.prefab", "a/Role_Blue_B.prefab"},
                                                       {"a/Role_Blue_B.prefab", "a/Role_Blue_B.prefab"},
                                                       {"a/Role_Gray.prefab", "a/Role_Gray.prefab"},
                                                       {"a/Role.prefab", "a/Role.prefab"},
                                                       {"", ""}};
  for (const auto& [from, to] : paths) EXPECT_EQ(Common::GetBattleOverhaulVariantPrefabPath(from), to);

  // An old id becomes the current one and a current id stays as it is, so normalizing twice does
  // no harm.
  EXPECT_EQ(IApId::NormalizeRuneStonePackId(IApId::OldRuneStonePack2), IApId::RuneStonePack2);
  EXPECT_EQ(IApId::NormalizeRuneStonePackId(IApId::RuneStonePack2), IApId::RuneStonePack2);
  // Old ids are recognized without being normalized first.
  EXPECT_TRUE(IApId::IsRuneStonePack(IApId::OldRuneStonePack3));
  EXPECT_FALSE(IApId::IsRuneStonePack(IApId::Gem1));
}

}  // namespace
