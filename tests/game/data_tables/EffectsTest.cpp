/*
 * Checks how the arguments of talent effects are filled from a table row and from named text
 * parameters. Each test sets up a row, parameters or both, passes them through the Read helper and
 * looks at the typed result. Together they fix the order of precedence: a parameter first, then
 * the cell, then the effect's own default.
 */
#include "game/battle/talents/EffectArguments.h"
#include "game/data/tables/GlobalCardTalentV3TalentInfo.h"

namespace GameModule {
namespace {

using DataModule::GlobalCardTalentV3TalentInfo;

template <class Arguments>
Arguments Read(const GlobalCardTalentV3TalentInfo& row, const EffectParameters& parameters = {}) {
  Arguments arguments;
  arguments.Read(row, parameters);
  return arguments;
}

TEST(EffectArguments, ComeFromCellsAndParametersByName) {
  GlobalCardTalentV3TalentInfo row;
  row.value1 = 0.25f;
  row.statKey = "Range";
  row.triggerCount = 4;
  EffectParameters more;
  // The switch is expected to be understood with a capital letter too.
  more.Set("applyByBaseStat", "False");
  const auto stacks = Read<Arguments::StackPermanentSelfStatBuff>(row, more);
  EXPECT_EQ(stacks.raise, 0.25f);
  EXPECT_EQ(stacks.stat, Stat::AttackRange);
  EXPECT_EQ(stacks.most, 4);
  EXPECT_FALSE(stacks.ofBase);
  more.Set("maxStacks", "6");
  EXPECT_EQ(Read<Arguments::StackPermanentSelfStatBuff>(row, more).most, 6) << "the parameter goes before the cell";

  row.value2 = -1;
  EXPECT_EQ(Read<Arguments::PeriodicPiercingProjectile>(row).enemies, -1) << "where less than nothing has a meaning";
}

TEST(EffectArguments, AreWhatIsUsualWhereARowIsSilent) {
  const GlobalCardTalentV3TalentInfo row;
  EffectParameters broken;
  // Text that is no number counts as silence, as does an empty one: the distance stays 10 and the
  // interval 0.5.
  broken.Set("dashDistance", "far");
  broken.Set("reacquireTargetEachDash", "1");
  broken.Set("dashInterval", "");
  const auto dash = Read<Arguments::PeriodicRepeatDashPathDamage>(row, broken);
  EXPECT_EQ(dash.interval, 20);
  EXPECT_EQ(dash.seconds, 3);
  EXPECT_EQ(dash.dashDistance, 10);
  EXPECT_EQ(dash.dashInterval, 0.5f);
  EXPECT_TRUE(dash.reacquireTargetEachDash);
  EXPECT_EQ(Read<Arguments::PeriodicSummonFromPool>(row).pool, "UndeadBluePurple");
}

TEST(EffectArguments, HoldLists) {
  EffectParameters more;
  // The bare 5 is no object and is passed over, so three entries give two buffs. Without
  // useBaseStat a buff is of the base value.
  more.Set("buffs", R"([{"statKey":"Attack","percent":0.2},5,{"statKey":"MoveSpeed","useBaseStat":false}])");
  const auto heal = Read<Arguments::PeriodicHealLowestAlly>({}, more);
  ASSERT_EQ(heal.buffs.size(), 2u);
  EXPECT_EQ(heal.buffs[0].stat, Stat::Attack);
  EXPECT_EQ(heal.buffs[0].raise, 0.2f);
  EXPECT_TRUE(heal.buffs[0].ofBase);
  EXPECT_FALSE(heal.buffs[1].ofBase);
  // A list that can't be parsed gives no buffs at all.
  more.Set("buffs", "[{");
  EXPECT_TRUE(Read<Arguments::PeriodicHealLowestAlly>({}, more).buffs.empty());
}

}  // namespace
}  // namespace GameModule
