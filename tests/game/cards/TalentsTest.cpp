// The newer talent system outside of battles, and the switch between it and the older one.
#include "engine/base/Errors.h"
#include "game/data/tables/DifficultyByTrophyInfos.h"
#include "game/data/tables/EnemyDifficultLevelInfos.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalCardTalentV3CardUnlockInfo.h"
#include "game/data/tables/GlobalCardTalentV3TalentInfo.h"
#include "game/data/tables/GlobalGoldTalentVariantLevelParamInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalUpgradeTalentPriceInfo.h"
#include "game/meta/cards/CardTalentV3EnemyService.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3PowerService.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/cards/CardTalentV3RedDotService.h"
#include "game/meta/cards/GoldTalentSummonPoolService.h"
#include "game/meta/cards/GoldTalentVariantResolver.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "tests/kit/Player.h"

namespace GameModule {
namespace {

using DataModule::GlobalCardTalentV3CardUnlockInfo;
using DataModule::GlobalCardTalentV3TalentInfo;
using DataModule::GlobalHeroCardInfo;
using DataModule::TalentSystemVersion;
using testing::ElementsAre;
using testing::IsEmpty;

// With this flag the router decides for the newer system, and without it for the older one.
constexpr const char* kV3 = R"({"BattleOverhaulV1": 1})";

// Tests go through a fixed order: flags, tables, player, then CardTalentV3Manager's Init. Init
// reads all three: it creates the services, gives owned cards their first talent and pays the
// refund for older talents, so whatever a test wants it to see must be in place before.
class Talents : public kit::Player {
 protected:
  // A hero and a common card, which both learn four talents at the levels 1, 3, 5 and 7.
  void FillSmallTables() {
    std::vector<GlobalHeroCardInfo> cards;
    std::vector<GlobalCardTalentV3CardUnlockInfo> entries;
    for (const std::string card : {"1002", "1013"}) {
      cards.push_back(
          Make<GlobalHeroCardInfo>(card, [&](auto& row) { row.rareLevel = card == "1013" ? "SSSR" : "R"; }));
      for (int n = 1; n <= 4; ++n) {
        // Ids run from 1002-1 to 1002-4 and then from 1013-1 to 1013-4.
        // OneWrongRowKeepsTheSystemFromStarting changes rows by their index and depends on this
        // order.
        entries.push_back(Make<GlobalCardTalentV3CardUnlockInfo>(card + "-" + std::to_string(n), [&](auto& row) {
          row.cardId = card;
          row.sequence = n;
          row.unlockCardLevel = 2 * n - 1;
          row.talentId = "T" + std::to_string(n);
          row.costType = "AbilityStone";
          // Every row has a price, also the first of each card, which is nevertheless given for
          // nothing.
          row.costValue = 30;
        }));
      }
    }
    std::vector<GlobalCardTalentV3TalentInfo> talents;
    for (const char* id : {"T1", "T2", "T3", "T4"}) {
      // The colour is in lower case here, while the shipped table is searched for Blue elsewhere.
      // The counts must find it either way.
      talents.push_back(Make<GlobalCardTalentV3TalentInfo>(id, [](auto& row) { row.talentColor = "blue"; }));
    }
    Fill(Tables().heroCardInfos, std::move(cards));
    Fill(Tables().globalCardTalentV3CardUnlockInfos, std::move(entries));
    Fill(Tables().globalCardTalentV3TalentInfos, std::move(talents));
    // 20018 is the resource that holds the stones. Its default of 0 lets a new player start with
    // none, so every count in the tests comes from SetStones or a refund.
    Fill(Tables().baseAssetInfos,
         {Make<DataModule::GlobalAssetInfo>("20018", [](auto& row) { row.defaultValue = 0; })});
  }
  // Sets the count and does not add to it: 19 and then 25 leaves 25.
  static void SetStones(int count) {
    DataModule::DataManager::newUserData->playerResourcesData->ChangeResourceCount("20018", count);
  }
  // Follows the service pointer without a check, so it may be called only after Init has run with
  // the newer system chosen.
  static CardTalentV3ProgressService& Progress() { return *CardTalentV3Manager::Instance().ProgressService(); }
};

TEST_F(Talents, TheFirstQuestionDecidesTheSystemOfTheRun) {
  UseFlags(kV3);
  // Instance() does not decide anything: the flag is already set, but until Decided() is asked the
  // answer stays no.
  EXPECT_FALSE(TalentSystemRouter::Instance().IsBattleOverhaulV1());
  EXPECT_TRUE(TalentSystemRouter::Decided().IsBattleOverhaulV1());
  // Taking the flag away later has no effect, so a run cannot change systems halfway.
  UseFlags("{}");
  EXPECT_TRUE(TalentSystemRouter::Decided().IsBattleOverhaulV1());
  // A new session is what reads the flags again, and now the older system is chosen.
  TalentSystemRouter::Instance().RefreshVersionForNewSession(true);
  EXPECT_TRUE(TalentSystemRouter::Instance().IsLegacyTalentV2());
  // Under the older system Init still completes but creates no config service, so callers must
  // expect a null pointer.
  CardTalentV3Manager::Instance().Init().Take();
  EXPECT_EQ(CardTalentV3Manager::Instance().ConfigService(), nullptr);
}

TEST_F(Talents, EveryShippedCardLearnsThem) {
  UseFlags(R"({"BattleOverhaulV1": 1, "NewCardsV2": 1})");
  UseShippedTables();
  NewPlayer();
  CardTalentV3Manager::Instance().Init().Take();
  for (const GlobalHeroCardInfo& card : Tables().heroCardInfos) {
    // Checked in both directions: every card of the table has progress except 1001, which must
    // have none.
    EXPECT_EQ(Progress().TryGetCardProgress(card.id) != nullptr, card.id != "1001") << card.id;
  }
  // A new player's 1002 begins with one entry, the free first one.
  EXPECT_THAT(Progress().TryGetCardProgress("1002")->unlockedEntryIds, testing::SizeIs(1));
}

TEST_F(Talents, OneWrongRowKeepsTheSystemFromStarting) {
  FillSmallTables();
  // Fill takes a whole list, so the rows are copied, spoiled and put back.
  std::vector<GlobalCardTalentV3CardUnlockInfo> rows(Tables().globalCardTalentV3CardUnlockInfos.begin(),
                                                     Tables().globalCardTalentV3CardUnlockInfos.end());
  // Rows 0 to 3 belong to 1002 and rows 4 to 7 to 1013. The fourth entry of 1002 now claims place
  // 5, which leaves a gap after 3.
  rows[3].sequence = 5;
  rows[4].costType = "Money";
  rows[5].talentId = "T9";
  // The hero table has no 1999. This row leaves no message of its own in the list below.
  rows[6].cardId = "1999";
  // Repeats the id of row 4, so two entries share one key.
  rows[7].entryId = rows[7].id = "1013-1";
  Fill(Tables().globalCardTalentV3CardUnlockInfos, std::move(rows));
  // The service is created on an object of its own, without the manager, so that its exception
  // reaches the test.
  auto* config = engine::SceneObject::Create()->Add<CardTalentV3ConfigService>();
  EXPECT_THROW(config->EnsureInitialized(), engine::InvalidOperation);
  // All faults are collected before the throw. Those of single rows come first in row order, from
  // rows 4, 5 and 7, and the gap in the sequence of 1002 comes last although it is in row 3.
  EXPECT_THAT(config->ValidationErrors(),
              ElementsAre(testing::HasSubstr("costType 非法：Money"), testing::HasSubstr("talentId=T9"),
                          testing::HasSubstr("id=1013-1"), testing::HasSubstr("expected=4，actual=5")));
  // After a failed start queries throw as well, so nobody can work with half a table.
  EXPECT_THROW(config->GetConfiguredCardIds(), engine::InvalidOperation);
}

TEST_F(Talents, AreLearntOneAfterTheOtherTheFirstForNothing) {
  UseFlags(kV3);
  FillSmallTables();
  auto& cards = *NewPlayer().playerCardData;
  CardTalentV3Manager::Instance().Init().Take();
  const auto unlock = [](std::string_view card) { return Progress().TryUnlockNext(card).errorCode; };
  using Codes = TalentV3ProgressErrorCodes;
  // The small tables have no 1001, so there is no card data to find.
  EXPECT_EQ(unlock("1001"), Codes::CardDataNotFound);
  // Level 0 means that the card is not unlocked, which is reported before level or price is looked
  // at.
  cards.userHeroCardDataDic.Get("1013")->level = 0;
  EXPECT_EQ(unlock("1013"), Codes::CardLocked);

  auto& card = *cards.userHeroCardDataDic.Get("1002");
  // T1 is there although the player has no stones and its row asks for 30.
  EXPECT_THAT(Progress().TryGetCardProgress("1002")->unlockedTalentIdsCache, ElementsAre("T1"));
  // The card is at level 1 and the second entry needs level 3.
  EXPECT_EQ(unlock("1002"), Codes::CardLevelNotEnough);
  // The context is built for a supposed level 3 and leaves the card itself at level 1. With the
  // level met, the next check is the price.
  EXPECT_TRUE(Progress().CanUnlockNext(*Progress().TryGetCardContext("1002", 3)).errorCode ==
              Codes::AbilityStoneNotEnough);
  card.level = 5;
  // The credit counts together with the stones: 10 + 19 = 29 is one short of 30.
  cards.TalentV3MigrationState.migrationCredit = 10;
  SetStones(19);
  EXPECT_EQ(unlock("1002"), Codes::AbilityStoneNotEnough);
  EXPECT_FALSE(CardTalentV3Manager::Instance().HasAnyCardRedDot());
  // Now 10 + 25 = 35 covers the price of 30, and the red dot appears.
  SetStones(25);
  EXPECT_TRUE(CardTalentV3Manager::Instance().HasCardRedDot("1002"));
  EXPECT_THAT(CardTalentV3Manager::Instance().RedDotService()->GetAllUpgradeableCardIds(), ElementsAre("1002"));
  // Reachable looks at the level alone: at 5 the entries for levels 1, 3 and 5 count, learnt or
  // not. The next one to unlock is still T2, since entries go in sequence.
  EXPECT_EQ(Progress().GetReachableEntriesByCardLevel("1002", 5).size(), 3u);
  EXPECT_EQ(Progress().GetNextUnlockEntry("1002")->talentId, "T2");
  EXPECT_EQ(unlock("1002"), Codes::None);
  // The credit is spent first. It pays 10 of the 30, the stones pay the other 20, and 25 - 20 = 5
  // remain.
  EXPECT_EQ(UserResourcesManager::Instance().AbilityStone(), 5);
  EXPECT_EQ(cards.TalentV3MigrationState.migrationCreditConsumed, 10);
  EXPECT_EQ(Progress().TryGetCardContext("1002")->unlockedCounts.blue, 2);
  // A preview's copy has none.
  const auto copy = card;
  const auto& power = *CardTalentV3Manager::Instance().PowerService();
  EXPECT_EQ(power.TryGetPlayerTalentCounts(card)->blue, 2);
  // The copy has the same id and level as the player's card, so the service must tell them apart
  // by the object and not by the id.
  EXPECT_FALSE(power.TryGetPlayerTalentCounts(copy));

  // What the tables no longer have goes, and a card that comes later has its first one at the next look.
  auto& progress = *cards.UserHeroCardTalent3Data.Get("1002");
  // A repeated entry, an unknown one and a wrong order at once. After the repair each known entry
  // is there once, in sequence order, and the last unlocked one is the last that was kept.
  progress.unlockedEntryIds = {"1002-2", "gone", "1002-1", "1002-2"};
  progress.lastUnlockedEntryId = "gone";
  Progress().EnsurePlayerCardTalentV3Data();
  EXPECT_THAT(progress.unlockedEntryIds, ElementsAre("1002-1", "1002-2"));
  EXPECT_EQ(progress.lastUnlockedEntryId, "1002-2");
  cards.userHeroCardDataDic.Get("1013")->level = 1;
  // Asking for the progress is enough to give the free entry; no second Init is needed.
  EXPECT_THAT(Progress().TryGetCardProgress("1013")->unlockedEntryIds, ElementsAre("1013-1"));
}

TEST_F(Talents, TheNewerSystemGivesBackWhatTheOlderOneCostOnce) {
  UseFlags(kV3);
  FillSmallTables();
  std::vector<DataModule::GlobalUpgradeTalentPriceInfo> prices;
  for (int slot = 1; slot <= 3; ++slot) {
    prices.push_back(Make<DataModule::GlobalUpgradeTalentPriceInfo>(std::to_string(slot), [&](auto& row) {
      row.cardIndex = slot;
      // A talent's refund adds up the prices of its levels: 100, 200 and 300 in every slot.
      row.levelOnePrice = 100, row.levelTwoPrice = 200, row.levelTherePrice = 300;
    }));
  }
  Fill(Tables().upgradeTalentPriceInfos, std::move(prices));
  // The dictionary is separate from the list and has to be filled too, with the slot as its key.
  Tables().upgradeTalentPriceDic.Begin("test", 3);
  for (const auto& row : Tables().upgradeTalentPriceInfos) Tables().upgradeTalentPriceDic.AddNew(row.cardIndex, row);
  auto& cards = *NewPlayer().playerCardData;
  // Writes older talents straight into the record. This has to happen before Init, which reads
  // them for the refund.
  const auto add = [&](const std::string& card, int level, int slot) {
    auto talent = std::make_shared<DataModule::Talent2Data>();
    talent->id = "T", talent->baseId = "B", talent->level = level, talent->talentIndex = slot;
    cards.UserHeroCardTalent2Data[card].push_back(std::move(talent));
  };
  // Level 3 in slot 1 gives back 100 + 200 + 300 = 600. The talent in slot 0 has no price row and
  // adds nothing.
  add("1002", 3, 1);
  add("1002", 1, 0);
  // Of a hero's skill only what was paid.
  add("1013", 2, 3);
  // 600 for 1002 and 200 for 1013, whose first level was not paid for, make 800 stones.
  CardTalentV3Manager::Instance().Init().Take();
  EXPECT_EQ(UserResourcesManager::Instance().AbilityStone(), 800);
  // Per card the text holds the refund and then base id, id, level and slot of each talent. The
  // talents are sorted: the one added second comes first, so the order in the record does not
  // matter.
  EXPECT_EQ(cards.TalentV3MigrationState.legacyProfileHash, "1002:600:B|T|1|0,B|T|3|1;1013:200:B|T|2|3;");
  // The refund is paid at once, but telling the player is still to come.
  EXPECT_FALSE(cards.TalentV3MigrationState.hadShownRefundPopup);
  // Clearing the scene stands for a restart. The player's record survives it with the migration
  // state, and so the second Init pays nothing.
  engine::Scene::Clear();
  CardTalentV3Manager::Instance().Init().Take();
  EXPECT_EQ(UserResourcesManager::Instance().AbilityStone(), 800);
}

TEST_F(Talents, OpponentsHaveThemByTheirStrength) {
  UseFlags(kV3);
  FillSmallTables();
  // Fills either table with three rows whose key equals their rule, so the difficulty passed below
  // is also the rule that is tested.
  const auto fill = [&](auto& list, auto& dictionary) {
    using Row = std::remove_cvref_t<decltype(list[0])>;
    std::vector<Row> rows;
    for (const char* rule : {"0", "1", "2"}) {
      rows.push_back(Make<Row>(std::to_string(rows.size()), [&](auto& row) { row.enemyTalent3LevelWeight = rule; }));
    }
    Fill(list, std::move(rows));
    dictionary.Begin("test", 3);
    for (int i = 0; i < 3; ++i) dictionary.AddNew(i, list[static_cast<std::size_t>(i)]);
  };
  fill(Tables().enemyDifficultLevelInfoList, Tables().enemyDifficultLevelInfoDic);
  fill(Tables().difficultyByTrophyInfosList, Tables().difficultyByTrophyInfosDic);
  NewPlayer();
  CardTalentV3Manager::Instance().Init().Take();
  const auto talents = [](int difficulty, std::string_view trophyRow = {}) {
    // 1001 is in the deck but learns no talents, so two profiles come back for three cards. All
    // are at level 5, which allows T1 to T3 but not T4, since that needs level 7.
    const auto profiles = CardTalentV3Manager::Instance().EnemyService()->BuildEnemyTalentProfile(
        {"1001", "1002", "1013"}, {{"1001", 5}, {"1002", 5}, {"1013", 5}}, difficulty, "PVP", trophyRow);
    EXPECT_EQ(profiles.size(), 2u);
    return std::pair(profiles.Find("1002")->unlockedTalentIdsCache, profiles.Find("1013")->unlockedTalentIdsCache);
  };
  const std::vector<std::string> all = {"T1", "T2", "T3"};
  EXPECT_EQ(talents(1), std::pair(all, all));
  // There is no row for 9, and the result is the same as for rule 1: all that the level allows.
  EXPECT_EQ(talents(9), std::pair(all, all));
  // A hero always has its skill.
  EXPECT_THAT(talents(2).first, IsEmpty());
  // Without the arena flag the trophy row is ignored and rule 2 of the difficulty holds: nothing
  // but the hero's first talent.
  EXPECT_THAT(talents(2, "1").second, ElementsAre("T1"));
  std::set<std::size_t> sizes;
  // Rule 0 draws how many talents are known, from none to all three. A hundred draws give every
  // size ample chance to turn up.
  for (int i = 0; i < 100; ++i) sizes.insert(talents(0).first.size());
  EXPECT_THAT(sizes, ElementsAre(0, 1, 2, 3));
  // With the arena flag the trophy row decides: its rule 1 gives all three talents although the
  // difficulty still says 2. The flag works without a new Init.
  UseFlags(R"({"BattleOverhaulV1": 1, "ArenaBalanceV1": 1})");
  EXPECT_EQ(talents(2, "1"), std::pair(all, all));
}

TEST_F(Talents, AGoldSkillTakesTheFormThatTheTestGives) {
  UseFlags(R"({"BattleOverhaulV1": 1, "NewCardsV2": 1})");
  UseShippedTables();
  // Turns a request into the letter of the form it gets, with none for a skill that has no forms.
  const auto tag = [](const GoldTalentVariantResolveRequest& request) {
    const auto resolved = GoldTalentVariantResolver::TryResolve(request);
    return resolved ? resolved->VariantTag : "none";
  };
  constexpr auto kNewer = TalentSystemVersion::BattleOverhaulV1;
  // Three ways to name the same skill: by card, by talent series and by the older system's id.
  // They must agree on the form.
  const GoldTalentVariantResolveRequest byCard{.CardId = "1034", .TalentSystemVersion = kNewer, .V3TalentLevel = 2};
  const GoldTalentVariantResolveRequest bySeries{
      .TalentSystemVersion = kNewer, .V3TalentSeriesId = "4_SiWangGuangHuan", .V3TalentLevel = 2};
  const GoldTalentVariantResolveRequest older{.LegacyBaseTalentId = "40321", .LegacyTalentLevel = 2};
  // A level beyond the table takes the talent's own figures.
  const GoldTalentVariantResolveRequest beyond{
      .TalentSystemVersion = kNewer, .V3TalentId = "40331", .V3TalentLevel = 9};
  for (const auto& request : {byCard, bySeries, older}) EXPECT_EQ(tag(request), "A");
  EXPECT_EQ(tag(beyond), "Canonical");
  // 1002 has no forms, so nothing is resolved.
  EXPECT_EQ(tag({.CardId = "1002"}), "none");
  // Form A keeps the talent's own name and figures, so there is nothing to override on screen.
  EXPECT_FALSE(
      GoldTalentVariantResolver::ResolveV3UiOverride("1034", "40332", "4_SiWangGuangHuan", 2).HasAnyOverride());

  // The flag changes between two requests and the answers change with it, so the resolver must not
  // keep an earlier choice.
  UseFlags(R"({"BattleOverhaulV1": 1, "NewCardsV2": 1, "LegendaryImproveV1": 1})");
  for (const auto& request : {byCard, bySeries, older}) EXPECT_EQ(tag(request), "B");
  const auto shown = GoldTalentVariantResolver::ResolveV3UiOverride("1034", "40332", "4_SiWangGuangHuan", 2);
  EXPECT_EQ(shown.NameKey, "Skill_DeathKnight_DeathAura_B");
  // The expected figure is read from the shipped table, so rebalancing does not break the test.
  // The row itself has to exist, because the result of the search is used unchecked.
  const auto figures = std::ranges::find_if(Tables().globalGoldTalentVariantLevelParamInfos, [](const auto& row) {
    return row.variantId == "DeathKnight_DeathAura_B" && row.v3TalentId == "40332";
  });
  EXPECT_EQ(*shown.Value2, figures->value2);
  EXPECT_TRUE(GoldTalentVariantResolver::ResolveLegacyUiOverride("1034", "40323", "", 0).HasAnyOverride());
  // The card is the right one but the talent is of another series: the card id alone must not
  // bring the override to its other talents.
  EXPECT_FALSE(GoldTalentVariantResolver::ResolveV3UiOverride("1034", "10041", "1_Other", 1).HasAnyOverride());

  // By any one id, and as somebody forces it.
  using Resolver = GoldTalentVariantResolver;
  const auto form = [](const Resolver::Found& found) { return found ? found->VariantTag : "none"; };
  const auto forms = [&] {
    return std::vector{form(Resolver::TryResolveByCardId("1034")),
                       form(Resolver::TryResolveBySkillVariantKey("", "DeathKnight_DeathAura")),
                       form(Resolver::TryResolveByLegacyBaseTalentId("", "40321")),
                       form(Resolver::TryResolveByV3TalentId("", "40331")),
                       form(Resolver::TryResolveByV3TalentSeriesId("", "4_SiWangGuangHuan"))};
  };
  EXPECT_THAT(forms(), testing::Each("B"));
  // The spaces around the key are deliberate: they are trimmed, and the clearing call below finds
  // the entry without them. The id of form B is resolved while the flag is still on, since
  // afterwards the card would give A.
  Resolver::SetRuntimeForcedVariant(" DeathKnight_DeathAura ", Resolver::TryResolveByCardId("1034")->VariantId);
  UseFlags(R"({"BattleOverhaulV1": 1, "NewCardsV2": 1})");
  // The flag now asks for A, but the forced form wins over it for every kind of id.
  EXPECT_THAT(forms(), testing::Each("B"));
  Resolver::ClearRuntimeForcedVariant("DeathKnight_DeathAura");
  // With the force gone the flag decides again.
  EXPECT_THAT(forms(), testing::Each("A"));
}

TEST_F(Talents, TheQueensCourtGrowsWithHerTalent) {
  UseShippedTables();
  using DataModule::RareLevel;
  // The highest rarity that each level of the talent may bring.
  const std::pair<int, RareLevel> levels[] = {{1, RareLevel::R}, {2, RareLevel::SR}, {3, RareLevel::SSR}};
  for (const auto& [level, most] : levels) {
    RareLevel seen = RareLevel::R;
    // The pool's name is accepted with spaces around it. 200 picks give the highest rarity ample
    // chance to appear, so the comparison after the loop checks both that nothing above it comes
    // and that it does come.
    for (const auto& pick : GoldTalentSummonPoolService::TryPickMultiple(" UndeadBluePurple ", level, 200)) {
      EXPECT_EQ(pick.FetterType, DataModule::CardFettersType::Undead);
      EXPECT_FALSE(pick.RoleInfoId.empty());
      seen = std::max(seen, pick.RareLevel);
    }
    EXPECT_EQ(seen, most);
  }
  // An unknown pool gives no picks and no failure.
  EXPECT_THAT(GoldTalentSummonPoolService::TryPickMultiple("nobody", 1, 2), IsEmpty());
}

}  // namespace
}  // namespace GameModule
