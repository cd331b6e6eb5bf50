// The asset keys that code names. Keys that only tables and layouts name stand there.
#pragma once

#include "game/core/constants/Constants.h"

namespace StrConstants {

struct PanelPaths {
  CONSTANTS(ArenaProgressPanel = "Prefabs/UI/Panels/ArenaProgressPanel.prefab",
            ArtifactDetailsPanel = "Prefabs/UI/Panels/ArtifactDetailsPanel.prefab",
            ArtifactEntryRefreshPanel = "Prefabs/UI/Panels/ArtifactEntryRefreshPanel.prefab",
            ArtifactStarUpPanel = "Prefabs/UI/Panels/ArtifactStarUpPanel.prefab",
            ArtifactTraitReforgeIntroPanel = "Prefabs/UI/Panels/ArtifactTraitReforgeIntroPanel.prefab",
            ArtifactsSummonPanel = "Prefabs/UI/Panels/ArtifactsSummonPanel.prefab",
            BackpackView = "04MetaGameBundle/Prefabs/UI/Panels/CollectModule/BackpackView.prefab",
            BattleResultPanel = "Prefabs/UI/Panels/BattleResultPanel.prefab",
            BetPanel = "Prefabs/UI/Panels/BetPanel.prefab",
            BuyArtifactGiftTwoSurePanel = "Prefabs/UI/Panels/BuyArtifactGiftTwoSurePanel.prefab",
            BuyGiftPackTwoSurePanel = "Prefabs/UI/Panels/BuyGiftPackTwoSurePanel.prefab",
            CardDeckChangePanel = "Prefabs/UI/Panels/CardDeckChangePanel.prefab",
            CheatPanel = "Prefabs/UI/Panels/CheatPanel.prefab",
            ChooseArenaProgressRewardPanel = "Prefabs/UI/Panels/ChooseArenaProgressRewardPanel.prefab",
            ChooseBoxToUnlockPanel = "Prefabs/UI/Panels/ChooseBoxToUnlockPanel.prefab",
            CollectTweenPanel = "04MetaGameBundle/Prefabs/UI/Panels/CollectTweenPanel.prefab",
            ConfirmPanel = "Prefabs/UI/Panels/ConfirmPanel.prefab",
            CustomSelectCardPanel = "Prefabs/UI/Panels/CustomSelectCardPanel.prefab",
            FloatingTextPanel = "04MetaGameBundle/Prefabs/UI/Panels/FloatingTextPanel.prefab",
            FoundEnemyPanel = "Prefabs/UI/Panels/FoundEnemyPanel.prefab",
            GamePanel = "Prefabs/UI/Panels/GamePanel.prefab",
            GoldCardAnimationPanel = "Prefabs/UI/Panels/GoldCardAnimationPanel.prefab",
            HexDescribesPanel = "Prefabs/UI/Panels/HexDescribesPanel.prefab",
            MainReadyPanel = "01FirstBundle/Prefabs/UI/Panels/MainReadyPanel.prefab",
            MetaSwitchPanel = "01FirstBundle/Prefabs/UI/Panels/MetaSwitchPanel.prefab",
            MultistageNewcomerPackagePanel = "Prefabs/UI/Panels/MultistageNewcomerPackagePanel.prefab",
            NewArtifactDetailsPanel = "Prefabs/UI/NewPanels/NewArtifactDetailsPanel.prefab",
            NewArtifactEntryRefreshPanel = "Prefabs/UI/NewPanels/NewArtifactEntryRefreshPanel.prefab",
            NewArtifactStarUpPanel = "Prefabs/UI/NewPanels/NewArtifactStarUpPanel.prefab",
            NewBattleResultPanel = "Prefabs/UI/NewPanels/BattleResultPanel/NewBattleResultPanel.prefab",
            NewBuyArtifactGiftTwoSurePanel = "Prefabs/UI/NewPanels/NewBuyArtifactGiftTwoSurePanel.prefab",
            NewCardDeckChangePanel = "Prefabs/UI/NewPanels/NewCardDeckChangePanel.prefab",
            NewChooseArenaProgressRewardPanel = "Prefabs/UI/NewPanels/NewChooseArenaProgressRewardPanel.prefab",
            NewCollectTweenPanel = "Prefabs/UI/NewPanels/NewCollectTweenPanel/NewCollectTweenPanel.prefab",
            NewGamePanel = "Prefabs/UI/NewPanels/GamePanel/NewGamePanel.prefab",
            NewOldPropFastPanel = "Prefabs/UI/NewPanels/NewOldPropFastPanel.prefab",
            NewPlayerLevelUpPanel = "Prefabs/UI/NewPanels/NewPlayerLevelUpPanel.prefab",
            NewPropFastPanel = "Prefabs/UI/NewPanels/NewPropFastPanel.prefab",
            NewSeasonPassPanel = "Prefabs/UI/NewPanels/Season/NewSeasonPassPanel.prefab",
            NewSettingsPanel = "Prefabs/UI/NewPanels/NewSettingsPanel.prefab",
            NewTimingPushGiftPackPanel = "Prefabs/UI/NewPanels/NewTimingPushGiftPackPanel.prefab",
            NewTrophyProgressPanel = "Prefabs/UI/NewPanels/NewTrophyProgressPanel.prefab",
            NewUnLockArenaTipPanel = "Prefabs/UI/NewPanels/NewUnLockArenaTipPanel.prefab",
            NewUpgradeRewardsPreviewPanel = "Prefabs/UI/NewPanels/NewUpgradeRewardsPreviewPanel.prefab",
            NewUserResourcesPanel = "Prefabs/UI/NewPanels/MetaSwitch/NewUserResourcesPanel.prefab",
            NewWeeklyCardActivityPanel = "Prefabs/UI/NewPanels/NewWeeklyCardActivityPanel.prefab",
            NewWeeklyGoldCardGiftPackPanel = "Prefabs/UI/NewPanels/NewWeeklyGoldCardGiftPackPanel.prefab",
            OpenBoxAnimationPanel = "Prefabs/UI/Panels/OpenBoxAnimationPanel.prefab",
            OpenBoxPanel = "Prefabs/UI/Panels/OpenBoxPanel.prefab",
            OutsiderCheatPanel = "Prefabs/UI/Panels/OutsiderCheatPanel.prefab",
            PlayerLevelUpPanel = "Prefabs/UI/Panels/PlayerLevelUpPanel.prefab",
            PropDetailsPanel = "Prefabs/UI/Panels/PropDetailsPanel.prefab",
            PropFastPanel = "Prefabs/UI/Panels/PropFastPanel.prefab",
            SettingsPanel = "Prefabs/UI/Panels/SettingsPanel.prefab",
            SummonOddDesPanel = "Prefabs/UI/Panels/SummonOddDesPanel.prefab",
            TimingPushGiftPackPanel = "Prefabs/UI/Panels/TimingPushGiftPackPanel.prefab",
            TrophyProgressPanel = "Prefabs/UI/Panels/TrophyProgressPanel.prefab",
            UnLockArenaTipPanel = "Prefabs/UI/Panels/UnLockArenaTipPanel.prefab",
            UnLockV3TalentPanel = "Prefabs/UI/NewPanels/UnLockV3TalentPanel.prefab",
            UnLockV3TalentPanelOldUI = "Prefabs/UI/Panels/UnLockV3TalentPanelOldUI.prefab",
            UpgradeRewardsPreviewPanel = "Prefabs/UI/Panels/UpgradeRewardsPreviewPanel.prefab",
            UserResourcesPanel = "01FirstBundle/Prefabs/UI/Panels/UserResourcesPanel.prefab",
            WeeklyCardActivityPanel = "Prefabs/UI/Panels/WeeklyCardActivityPanel.prefab",
            WeeklyClashGuidePanel = "Prefabs/UI/Panels/WeeklyClashGuidePanel.prefab",
            WeeklyClashPanel = "Prefabs/UI/Panels/WeeklyClashPanel.prefab",
            WeeklyClashRewardPreviewPanel = "Prefabs/UI/Panels/WeeklyClashRewardPreviewPanel.prefab",
            WeeklyClashSettlementPopupPanel = "Prefabs/UI/Panels/WeeklyClashSettlementPopupPanel.prefab",
            WeeklyGoldCardGiftPackPanel = "Prefabs/UI/Panels/WeeklyGoldCardGiftPackPanel.prefab");
};

// Panels of the second art variant.
struct NewPanelPaths {
  CONSTANTS(NewBattleResultPanel = "Prefabs/UI/NewPanels/BattleResultPanel/NewBattleResultPanel.prefab",
            NewChooseArenaProgressRewardPanel = "Prefabs/UI/NewPanels/NewChooseArenaProgressRewardPanel.prefab",
            NewCollectTweenPanel = "Prefabs/UI/NewPanels/NewCollectTweenPanel/NewCollectTweenPanel.prefab",
            NewConfirmPanel = "Prefabs/UI/NewPanels/NewConfirmPanel.prefab",
            NewFoundEnemyPanel = "Prefabs/UI/NewPanels/NewFoundEnemyPanel.prefab",
            NewGamePanel = "Prefabs/UI/NewPanels/GamePanel/NewGamePanel.prefab",
            NewGoldCardAnimationPanel = "Prefabs/UI/NewPanels/NewGoldCardAnimationPanel.prefab",
            NewHexDescribesPanel = "Prefabs/UI/NewPanels/NewHexDescribesPanel.prefab",
            NewOpenBoxPanel = "Prefabs/UI/NewPanels/NewOpenBoxPanel.prefab",
            NewSeasonPassPanel = "Prefabs/UI/NewPanels/Season/NewSeasonPassPanel.prefab",
            NewUnLockArenaTipPanel = "Prefabs/UI/NewPanels/NewUnLockArenaTipPanel.prefab",
            NewUserResourcesPanel = "Prefabs/UI/NewPanels/MetaSwitch/NewUserResourcesPanel.prefab",
            NewWeeklyCardActivityPanel = "Prefabs/UI/NewPanels/NewWeeklyCardActivityPanel.prefab",
            NewWeeklyClashGuidePanel = "Prefabs/UI/NewPanels/NewWeeklyClashGuidePanel.prefab",
            NewWeeklyClashPanel = "Prefabs/UI/NewPanels/NewWeeklyClashPanel.prefab",
            NewWeeklyClashRewardPreviewPanel = "Prefabs/UI/NewPanels/NewWeeklyClashRewardPreviewPanel.prefab",
            NewWeeklyClashSettlementPopupPanel = "Prefabs/UI/NewPanels/NewWeeklyClashSettlementPopupPanel.prefab",
            NewWeeklyGoldCardGiftPackPanel = "Prefabs/UI/NewPanels/NewWeeklyGoldCardGiftPackPanel.prefab",
            UnLockV3TalentPanel = "Prefabs/UI/NewPanels/UnLockV3TalentPanel.prefab");
};

// Templates of things in the scene and of pieces of panels.
struct AssetsPaths {
  CONSTANTS(RoleElfPriestRed = "02CoreGameBundle/Prefabs/CoreGame/Character/Role_ElfPriest_Red.prefab",
            PropLotteryItem = "Prefabs/UI/PanelElements/PropLotteryItem.prefab",
            NatureLake = "04MetaGameBundle/Prefabs/Tile/Nature/NatureLake.prefab",
            MagicBuffGreen = "EffectsBundle/Effects/MagicBuffGreen.prefab",
            MagicBuffBlue = "EffectsBundle/Effects/MagicBuffBlue.prefab",
            MagicBuffPurple = "EffectsBundle/Effects/MagicBuffPurple.prefab",
            MagicBuffYellow = "EffectsBundle/Effects/MagicBuffYellow.prefab",
            OpenBoxRewardItem = "Prefabs/UI/PanelElements/OpenBoxRewardItem.prefab",
            ImgIAPCardItem = "Prefabs/UI/PanelElements/ImgIAPCardItem.prefab",
            PropItem = "Prefabs/UI/PanelElements/PropItem.prefab",
            UnLockV3TalentPanel = "Prefabs/UI/NewPanels/UnLockV3TalentPanel.prefab");
};

struct AssetsPathsManual {
  CONSTANTS(PlayerSkinMat = "Materials/PlayerSkin.mat", EnemySkinMat = "Materials/EnemySkin.mat");
};

// Settings.
struct ConfigPaths {
  CONSTANTS(GameGlobalConfig = "01FirstBundle/Config/GameGlobalConfig.asset",
            DamageTextBgConfig = "01FirstBundle/Config/DamageText/DamageTextBgConfig.asset",
            DamageTextConfig = "01FirstBundle/Config/DamageText/DamageTextConfig.asset",
            DamageTextFontConfig = "01FirstBundle/Config/DamageText/DamageTextFontConfig.asset");
};

struct AudioClipPath {
  CONSTANTS(ButtonClick = "AudiosBundle/SFX/ButtonClick.mp3", Coin = "AudiosBundle/SFX/Coin.mp3",
            Put = "AudiosBundle/SFX/Put.mp3", Put2 = "AudiosBundle/SFX/Put2.mp3", Put4 = "AudiosBundle/SFX/Put4.mp3",
            Shoot1 = "AudiosBundle/SFX/Shoot1.mp3", Spawn = "AudiosBundle/SFX/Spawn.mp3",
            Upgrade = "AudiosBundle/SFX/Upgrade.mp3", UpgradeCard = "AudiosBundle/SFX/UpgradeCard.mp3",
            Win = "AudiosBundle/SFX/Win.mp3", Reward1 = "AudiosBundle/SFX/Reward1.mp3",
            Reward2 = "AudiosBundle/SFX/Reward2.mp3", Reward3 = "AudiosBundle/SFX/Reward3.mp3",
            Lose = "AudiosBundle/SFX/Lose.mp3", RareSummon1 = "AudiosBundle/SFX/RareSummon1.mp3",
            BuildComplete = "AudiosBundle/SFX/BuildComplete.mp3", Build = "AudiosBundle/SFX/Build.mp3",
            Explosion1 = "AudiosBundle/SFX/Explosion1.mp3", Explosion2 = "AudiosBundle/SFX/Explosion2.mp3",
            Hit1 = "AudiosBundle/SFX/Hit1.mp3", Hit2 = "AudiosBundle/SFX/Hit2.mp3",
            BuildDead = "AudiosBundle/SFX/BuildDead.mp3", BattleStart = "AudiosBundle/SFX/BattleStart.mp3",
            TapChest = "AudiosBundle/SFX/TapChest.mp3", ChestOpenStart = "AudiosBundle/SFX/ChestOpenStart.mp3",
            ChestOpened = "AudiosBundle/SFX/ChestOpened.mp3", GetEpicCard = "AudiosBundle/SFX/GetEpicCard.mp3",
            GetLegendaryCard = "AudiosBundle/SFX/GetLegendaryCard.mp3",
            CollectStart = "AudiosBundle/SFX/CollectStart.mp3", CollectEnd = "AudiosBundle/SFX/CollectEnd.mp3",
            StoneWallDestroy = "AudiosBundle/SFX/StoneWallDestroy.mp3", HitBuild = "AudiosBundle/SFX/HitBuild.wav",
            Bgm1 = "AudiosBundle/BGM/Bgm1.mp3", Battle1 = "AudiosBundle/BGM/Battle1.mp3",
            LaBa = "AudiosBundle/SFX/laba.mp3", KuLouBing = "AudiosBundle/SFX/Showup/Kuloubing_Showup.mp3",
            Bingfengbao = "AudiosBundle/SFX/PropSFX/Bingfengbao.mp3",
            Chongjifazhang = "AudiosBundle/SFX/PropSFX/Chongjifazhang.mp3",
            Meihuo = "AudiosBundle/SFX/PropSFX/Meihuo.mp3", Sangzhong = "AudiosBundle/SFX/PropSFX/Sangzhong.mp3",
            Shandianfazhang = "AudiosBundle/SFX/PropSFX/Shandianfazhang.mp3",
            Shijieshu = "AudiosBundle/SFX/PropSFX/Shijieshu.mp3",
            Shishenmao = "AudiosBundle/SFX/PropSFX/Shishenmao.mp3", Tuteng = "AudiosBundle/SFX/PropSFX/Tuteng.mp3",
            Xianjibishou = "AudiosBundle/SFX/PropSFX/Xianjibishou.mp3");
};

struct ArtVisualAssetPaths {
  CONSTANTS(CoreGameSpriteUiFolder = "02CoreGameBundle/Prefabs/CoreGame/SpriteUI/",
            CoreGameNewSpriteUiFolder = "02CoreGameBundle/Prefabs/CoreGame/NewSpriteUI/");

  // The second art variant's form of an element on the board, where that variant is played; any other path as it is.
  static std::string GetCoreGameSpriteUIPath(std::string_view path);
};

// What changes with the season, by its number.
struct LoadingBackgroundPaths {
  static std::string GetSeasonBackgroundSpinePath(int season);
  static std::string GetSeasonBackgroundSpineFolderPath(int season);
  static std::string GetSeasonBackgroundSpritePath(int season);
  static std::string GetSeasonPassIconPath(int season);
  static std::string GetSeasonPassIconSpinePath(int season);
  static std::string GetSeasonPassIconSpineFolderPath(int season);
  // The portrait of the season's unit; empty for a season that the tables lack.
  static std::string GetSeasonPassCharacterIllustrationPath(int season);
};

}  // namespace StrConstants
