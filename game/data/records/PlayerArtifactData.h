#pragma once

#include "game/data/records/BFServerBaseData.h"
#include "game/data/records/UserPropData.h"

namespace DataModule {

// What a player has under one set of rules.
struct ArtifactGroupState {
  RECORD(ArtifactGroupState);
  STORED(userPropDataList, SharedList<UserPropData>);
  STORED(userEquipPropID, std::string);
};

// The artifacts. They follow one of two sets of rules, A and B, by a test flag. Each has a state of its own, so that a
// player who changes sides finds back what was theirs; the working list is always that of the present rules.
struct PlayerArtifactData : BFServerBaseData {
  RECORD(PlayerArtifactData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerArtifactData";
  // Look entries up by infoId.
  STORED_AS(userPropDataList, "updl", SharedList<UserPropData>);
  // The equipped artifact's row.
  STORED_AS(userEquipPropID, "uepid", std::string);

  static constexpr std::string_view kFirstArtifact = "3001";

  void InitFromDefaults() override;
  void Init() override;

  // What the older levels had cost came back, and nobody has told the player yet.
  STORED(refundIsNews, bool) = false;

  static bool IsBGroup();
  // Takes the working list over into the state of its rules. Done before every save.
  void PrepareForSaveCurrentGroup() { SyncActiveToGroupMergeFromCurrentAb(); }
  void SyncActiveToGroupMergeFromCurrentAb();

 private:
  void ReadOver(const Read& read) override;

  // An older form had each group's parts beside each other.
  void TakeListA(SharedList<UserPropData> list) { legacyA_.userPropDataList = std::move(list); }
  void TakeListB(SharedList<UserPropData> list) { legacyB_.userPropDataList = std::move(list); }
  void TakeEquippedA(std::string id) { legacyA_.userEquipPropID = std::move(id); }
  void TakeEquippedB(std::string id) { legacyB_.userEquipPropID = std::move(id); }
  void TakeMigrated(bool migrated) { legacyMigrated_ = migrated; }
  void TakeRefunded(bool refunded) { legacyRefunded_ = refunded; }

  ArtifactGroupState& GetGroupState(bool isB) { return isB ? groupB : groupA; }
  void MergeLegacyKeysToGroupsIfNeeded();
  void TryMigrateAToBOnFirstEnter();
  void RefundMaterialsOnFirstAToB();
  void LoadActiveFromGroup(bool isB);
  static void AddCrystalRefundToPlayerData(const engine::BigInt& crystalCount);

  STORED_AS(groupA, "ag", ArtifactGroupState);
  STORED_AS(groupB, "bg", ArtifactGroupState);
  // The one-time move from A to B has run, and has been paid for.
  STORED_AS(hadMigratedOldToB, "hmob", bool) = false;
  STORED_AS(hadRefundedOnAToB, "hrob", bool) = false;
  ONLY_READ("updla", TakeListA, SharedList<UserPropData>);
  ONLY_READ("updlb", TakeListB, SharedList<UserPropData>);
  ONLY_READ("uepida", TakeEquippedA, std::string);
  ONLY_READ("uepidb", TakeEquippedB, std::string);
  ONLY_READ("abmig", TakeMigrated, bool);
  ONLY_READ("abrefund", TakeRefunded, bool);

  ArtifactGroupState legacyA_, legacyB_;
  bool legacyMigrated_ = false, legacyRefunded_ = false;
};

}  // namespace DataModule
