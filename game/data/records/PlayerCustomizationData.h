#pragma once

#include "game/data/records/BFServerBaseData.h"
#include "game/data/records/Enums.h"
#include "game/data/records/UserAssetData.h"

namespace DataModule {

struct PlayerSkinData {
  RECORD(PlayerSkinData);
  STORED(HaveBanner, std::vector<std::string>);
  STORED(UseBanner, std::string);
};

struct PlayerExpressionData {
  RECORD(PlayerExpressionData);
  STORED(HaveExpression, std::vector<std::string>);
  // On the battle's emote bar, in order.
  STORED(UseExpression, std::vector<std::string>);
};

// What kind of player this is; steers offers and opponents.
struct UserLableData {
  RECORD(UserLableData);
  // In percent.
  STORED(RecentWinRate, float) = 0;
  STORED(near20GameSituation, std::vector<int>);
  STORED(CurrentWinStreak, int) = 0;
  STORED(CurrentLoseStreak, int) = 0;
  STORED(HasPaid, bool) = false;
  STORED(HasWatchedAd, bool) = false;
  STORED(LastLoginTime, engine::DateTime);
  // Battles left against easier opponents: after coming back, and after a purchase.
  STORED(InactiveUserGameBuff, int) = 0;
  STORED(JustNowPaid, bool) = false;
  STORED(JustNowPaidGameBuff, int) = 0;
  STORED(IsFirstMatchToday, bool) = false;
  STORED(UserAllLables, std::vector<UserLable>);
  STORED(UserCategoryLevelDict, engine::OrderedMap<UserLable, int>);
};

// Settings and appearance. The services that own the parts make them.
struct PlayerCustomizationData : BFServerBaseData {
  RECORD(PlayerCustomizationData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerCustomizationData";
  STORED_AS(isAudioBgmEnable, "bgm", bool) = true;
  STORED_AS(isAudioSfxEnable, "sfx", bool) = true;
  // Opponents may send emotes.
  STORED_AS(oepnAiSendEmoji, "emoji", bool) = true;
  STORED_AS(playerName, "pn", std::string);
  STORED_AS(HeadShotID, "hsid", std::string) = "1003";
  STORED(userLableData, std::shared_ptr<UserLableData>);
  STORED(playerSkinData, std::shared_ptr<PlayerSkinData>);
  STORED(playerExpressionData, std::shared_ptr<PlayerExpressionData>);

  void InitFromDefaults() override;
};

}  // namespace DataModule
