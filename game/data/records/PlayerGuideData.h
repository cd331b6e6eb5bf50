#pragma once

#include "game/data/records/BFServerBaseData.h"
#include "game/data/records/ExtraData.h"
#include "game/data/records/UserAssetData.h"

namespace DataModule {

struct GlobalTutorialInfo;

// An unlocked feature.
struct UserFeatureUnlockData : UserDataBase {
  RECORD(UserFeatureUnlockData, UserDataBase);
  STORED(isUnlock, bool) = false;
  // What the feature's rule keeps between starts; the keys are FeatureExtraDataId.
  STORED(extraData, ExtraData);

  bool HasExtraData(std::string_view extraDataId) const { return extraData.Has(extraDataId); }
  bool RemoveExtraData(std::string_view extraDataId) { return extraData.Remove(extraDataId); }
  void ClearExtraData() { extraData.Clear(); }
  template <class T>
  void SetExtraData(std::string_view extraDataId, const T& value) {
    extraData.Set(extraDataId, value);
  }
  template <class T>
  T GetExtraData(std::string_view extraDataId, T defaultValue = T()) const {
    return extraData.Get<T>(extraDataId).value_or(std::move(defaultValue));
  }
};

// A step of a tutorial.
struct UserTutorialData {
  RECORD(UserTutorialData);
  STORED(Id, std::string);
  STORED(IsComplete, bool) = false;

  UserTutorialData() = default;
  explicit UserTutorialData(const GlobalTutorialInfo& info);
  UserTutorialData(std::string id, bool isComplete) : Id(std::move(id)), IsComplete(isComplete) {}
  bool operator==(const UserTutorialData&) const = default;
  std::string ToString() const;
};

// How far the player has been guided.
struct PlayerGuideData : BFServerBaseData {
  RECORD(PlayerGuideData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerGuideData";
  // The first battle is not finished yet.
  STORED_AS(isFirstThroghGame, "iftg", bool) = false;
  STORED_AS(PLayerWonED, "pwed", bool) = false;
  // Of an older form.
  STORED_AS(tutorialDataDic, "tdd", engine::OrderedMap<std::string, int>);
  STORED(UserTutorialDataList, std::vector<UserTutorialData>);
  // By feature.
  STORED(UserUnlockFeatureList, SharedMap<UserFeatureUnlockData>);
  STORED_AS(isTrainingComplete, "itc", bool) = false;
  STORED_AS(trainingGameIndex, "tgi", int) = 0;
  STORED_AS(trainingGroupVariant, "tgv", int) = 0;
  STORED(hadClaimTrainingCompleteReward, bool) = false;
  // Guides that a player of an earlier version has still to see: 1 the gold mine, 2 the legendary tile, 3 both.
  STORED_AS(pendingOldPlayerFeatureGuideKind, "opfgk", int) = 0;
  // 0 not decided yet, 1 a new player, 2 one of an earlier version.
  STORED_AS(oldPlayerFeatureGuideUserType, "opfgt", int) = 0;
  STORED_AS(oldPlayerFeatureGuideCoveredGoldMineRevamp, "opfgcg", bool) = false;
  STORED_AS(oldPlayerFeatureGuideCoveredLegendaryTile, "opfgcl", bool) = false;

  void InitFromDefaults() override;

 private:
  void ReadOver(const Read& read) override;
};

}  // namespace DataModule
