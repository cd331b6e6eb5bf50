#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/BigInt.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Vec.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/records/UserPropData.h"
#include "game/data/tables/Enums.h"
#include "game/meta/loop/ThrottleTrigger.h"

namespace DataModule {
struct GlobalArtifactsForgeInfo;
// Column attrType of the traits.
NAMED_ENUM(ArtifactTraitAttrType, AttackPercent = 1, HpPercent = 2, LegendarySummonChancePercent = 3);
}  // namespace DataModule

namespace GameModule {

// Of what a description shows the gain.
enum class PropDesHint { None = 0, Level = 1, Star = 2, Both = 3 };

// The artifacts: each side fires one in a battle, and around the battles the player collects them.
class PropManager : public ToolModule::ManagerBase<PropManager> {
 public:
  engine::Task<> Init() override;

  // --- In battle. A side's first use and its later ones are artifacts of their own, with values of their own.
  // Both sides' artifacts are made ready.
  void StartGame();
  // By the newer rules a side may fire its artifact once more at each of these numbers of opened tiles.
  static constexpr int flipChargeThresholds[] = {5, 15, 30};
  // Fire what the side came with; nothing for any other id. The player's goes where the player aimed last.
  void PlayerTriggerProp(std::string_view propID);
  void EnemyTriggerProp(std::string_view propID, std::optional<engine::Vec3> releasePos = {});
  void SetLastPlayerPropReleaseWorldPos(engine::Vec3 place) { LastPlayerPropReleaseWorldPos = place; }
  // Later uses that still last.
  int PropCount(bool isEnemy) const;
  void RemovePropRecord(const PropBase& prop);
  // Whose artifacts raise the dead in this battle.
  bool playerHasNecroBook() const { return Carries(false, "3004"); }
  bool enemyHasNecroBook() const { return Carries(true, "3004"); }
  // How many units a side's artifact calls or takes; 0 for one that it doesn't carry.
  int CountOf(std::string_view propID, bool isEnemy) const;
  // What the traits of the player's artifact add for a faction, from 0 to 1.
  float GetEquippedArtifactTraitPercent(DataModule::CardFettersType fettersType,
                                        DataModule::ArtifactTraitAttrType attrType) const;

  // --- The collection, PropCollection.cpp. What is asked for without the means tells so and answers false.
  using Artifact = std::shared_ptr<DataModule::UserPropData>;
  // By its row's id; none for one that the player's record doesn't know.
  Artifact GetPropData(std::string_view id) const;
  bool IsPropSSSR(std::string_view propId) const;
  void EquipArtifact(DataModule::UserPropData& artifact);
  bool ArtifactUpgrade(DataModule::UserPropData& artifact);
  bool ArtifactUpgradeStar(DataModule::UserPropData& artifact);
  // By the older rules a level takes copies too. The old art's quick panel keeps to them under the newer ones.
  struct LevelPrice {
    int copies, crystals;
  };
  static LevelPrice LegacyPrice(const DataModule::UserPropData& artifact);
  static bool CanLegacyUpgrade(const DataModule::UserPropData& artifact);
  bool LegacyUpgrade(DataModule::UserPropData& artifact);
  // Copies that the player got.
  void GetPropReward(std::string_view id, int count);

  // Levels that bring a trait.
  static constexpr int TraitUnlockLevels[] = {10, 20, 30};
  // The id of another trait of this level, paid for in gems; the player may keep it. Empty when there is none.
  static constexpr int kForgePrice = 100;
  std::string ForgeArtifactTrait(int forgingLevel, std::string_view excludeTraitId);
  // Into the slot of its level. Whoever changed it tells the screens.
  bool SaveArtifactTrait(DataModule::UserPropData& artifact, std::string_view newTraitId);
  const DataModule::GlobalArtifactsForgeInfo* GetRandomArtifactTrait(int level, std::string_view excludeTraitId) const;
  const DataModule::GlobalArtifactsForgeInfo* GetArtifactTraitConfig(std::string_view traitId) const;
  std::string GetArtifactTraitDes(std::string_view traitId) const;
  std::string GetPropDes(const DataModule::GlobalPropInfo& info, int level, int starLevel,
                         PropDesHint hint = PropDesHint::None) const;

  // --- Summons, PropLottery.cpp
  // Draws, gives and shows. The first battle's player gets a certain one among them.
  void Lottery(int num, std::string_view customPropId = {}, bool isHundredSummon = false);
  // What gems buy: ten at once, by the newer rules also a hundred.
  struct SummonOffer {
    int draws, price;
    bool isHundred;
  };
  static SummonOffer GemSummon(bool isHundred);
  // Takes the gems and draws. When they don't suffice it tells so, leads to where they are sold and answers false.
  bool SummonForGems(bool isHundred);
  // The free ten; the next ones have to wait.
  void SummonForFree();
  // How far the player is within the level of his summons.
  struct SummonProgress {
    int level;
    engine::BigInt gained, needed;
    // From 0 to 1.
    float share;
    // There is no further level.
    bool isHighest;
  };
  static SummonProgress GetSummonProgress();
  engine::Task<> ShowSummonPanel();
  // The next ten are a gift.
  bool freeSummon = false;
  // One for an advertisement, every six hours.
  bool IsAdSummonReady() const;
  // Until the next one, "5h 59m"; empty when it is ready.
  std::string AdSummonTimeLeft() const;
  void RestartAdSummonTimer();

  // Who left the game over his first summons still hears how an artifact comes into battle, once he sees them.
  void GoOnWithEquipTutorial();

  // Once in a while the red dot is counted anew.
  void AskForRedDot();
  void OnTick() override;

 private:
  struct Use {
    std::unique_ptr<PropBase> prop;
    // A later one that still lasts.
    bool listed = false;
  };
  struct Side {
    std::string propId;
    std::vector<Use> uses;
    bool used = false;
  };

  std::unique_ptr<PropBase> CreateProp(std::string_view id, bool isEnemy);
  void Trigger(std::string_view propID, bool isEnemy, std::optional<engine::Vec3> aim);
  bool Carries(bool isEnemy, std::string_view id) const { return sides_[isEnemy].propId == id; }
  void GameEnd();

  void InitCollection();
  void CheckRedDot();
  void TryAutoAssignTraitOnLevelUp(DataModule::UserPropData& artifact);
  void Save();
  void SaveChanged();
  void TellChanged();
  void OfferFreeSummon();
  void CheckEquipPropTutorial(bool shown);

  Side sides_[2];
  // In the middle of the board until the player has aimed.
  engine::Vec3 LastPlayerPropReleaseWorldPos;

  std::unique_ptr<Pipwork::ThrottleTrigger> redDotThrottleTrigger;
  bool adSummonRefreshEnd = false;
};

}  // namespace GameModule
