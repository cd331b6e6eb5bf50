// The asset keys that code names. Keys that only tables and layouts name stand there.
#pragma once

#include "game/core/constants/Constants.h"

namespace StrConstants {

// Panels that only the second art variant has.
struct NewPanelPaths {
  // Most names are those of an old panel with "New" in front, even where the old name has that
  // word already: AllNewArtifactView becomes NewAllNewArtifactView. Some put the difference at the
  // end instead, as UpgradeTalentPanelNewUI does for UpgradeTalentPanel, and some, like
  // ConfirmPurchasePanel, have no old partner. The folders follow no rule that code could apply:
  // NewShopPanel lies directly in MetaSwitch, NewFundPanel in a folder of its own, and
  // NewSpecialOfferGiftPackPanel under NewPanelElements. So a path can't be derived from the old
  // one; both are written out, and PathInArt chooses between them.
  CONSTANTS(
      ArtifactLoopItem = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/ArtifactLoopItem.prefab",
      ConfirmPurchasePanel = "Prefabs/UI/NewPanels/ConfirmPurchasePanel/ConfirmPurchasePanel.prefab",
      DecorationSwitchPanel = "Prefabs/UI/NewPanels/PersonalInfo/DecorationSwitchPanel.prefab",
      LegacyArtifactLoopItem = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/LegacyArtifactLoopItem.prefab",
      NewADSBreakPanel = "Prefabs/UI/NewPanels/NewADSBreakPanel/NewADSBreakPanel.prefab",
      NewAdRemovalPassPanel = "Prefabs/UI/NewPanels/MonthPass/NewAdRemovalPassPanel.prefab",
      NewAllNewArtifactView = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/NewAllNewArtifactView.prefab",
      NewAlliancePanel = "Prefabs/UI/NewPanels/MetaSwitch/Alliance/NewAlliancePanel.prefab",
      NewArenaGiftPackPanel = "Prefabs/UI/NewPanels/ArenaGiftPackPanel/NewArenaGiftPackPanel.prefab",
      NewArtifactDetailsPanel = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/NewArtifactDetailsPanel.prefab",
      NewArtifactEntryRefreshPanel =
          "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/NewArtifactEntryRefreshPanel.prefab",
      NewArtifactStarUpPanel = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/NewArtifactStarUpPanel.prefab",
      NewArtifactTraitReforgeIntroPanel =
          "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/NewArtifactTraitReforgeIntroPanel.prefab",
      NewAvatarItem = "Prefabs/UI/NewPanels/PersonalInfo/NewAvatarItem.prefab",
      NewBackpackItem = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewBackpack/NewBackpackItem.prefab",
      NewBackpackView = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewBackpack/NewBackpackView.prefab",
      NewBattleResultPanel = "Prefabs/UI/NewPanels/BattleResultPanel/NewBattleResultPanel.prefab",
      NewBenefitValueItem = "Prefabs/UI/NewPanels/Common/NewBenefitValueItem.prefab",
      NewBoxItem = "Prefabs/UI/NewPanels/MetaSwitch/MainReady/NewBoxItem.prefab",
      NewBuyArtifactGiftTwoSurePanel =
          "Prefabs/UI/NewPanels/BuyArtifactGiftTwoSurePanel/NewBuyArtifactGiftTwoSurePanel.prefab",
      NewCardDeckChangePanel = "Prefabs/UI/NewPanels/NewCardDeckChangePanel/NewCardDeckChangePanel.prefab",
      NewChooseArenaProgressRewardPanel =
          "Prefabs/UI/NewPanels/NewTrophyProgressPanel/NewChooseArenaProgressRewardPanel.prefab",
      NewCollectTweenPanel = "Prefabs/UI/NewPanels/NewCollectTweenPanel/NewCollectTweenPanel.prefab",
      NewConfirmPanel = "Prefabs/UI/NewPanels/NewConfirmPanel/NewConfirmPanel.prefab",
      NewCustomSelectCardPanel = "Prefabs/UI/NewPanels/NewCustomSelectCardPanel/NewCustomSelectCardPanel.prefab",
      NewElitePackGiftPackPanel = "Prefabs/UI/NewPanels/GameGiftPack/NewElitePackGiftPackPanel.prefab",
      NewExpressionView = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewExpression/NewExpressionView.prefab",
      NewExpressionViewLoopItem =
          "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewExpression/NewExpressionViewLoopItem.prefab",
      NewExpressionViewUsingItem =
          "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewExpression/NewExpressionViewUsingItem.prefab",
      NewFoundEnemyPanel = "Prefabs/UI/NewPanels/FoundPanel/NewFoundEnemyPanel.prefab",
      NewFundPanel = "Prefabs/UI/NewPanels/FundPanel/NewFundPanel.prefab",
      NewGamePanel = "Prefabs/UI/NewPanels/GamePanel/NewGamePanel.prefab",
      NewGeneralCardExchangePanel2 =
          "Prefabs/UI/NewPanels/GeneralCardExchangePanel/NewGeneralCardExchangePanel2.prefab",
      NewGetNewCardPanel = "Prefabs/UI/NewPanels/GetNewCardPanel/NewGetNewCardPanel.prefab",
      NewGoldCardAnimationPanel = "Prefabs/UI/NewPanels/GoldCardAnimationPanel/NewGoldCardAnimationPanel.prefab",
      NewGoldCardWeeklyStageRewardRoot =
          "Prefabs/UI/NewPanels/WeeklyCardActivity/NewGoldCardWeeklyStageRewardRoot.prefab",
      NewHeadShotDetailPanel = "Prefabs/UI/NewPanels/PersonalInfo/NewHeadShotDetailPanel.prefab",
      NewHeroCardItem = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewHeroCard/NewHeroCardItem.prefab",
      NewHeroCardPanel = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewHeroCardPanel.prefab",
      NewHeroCardView = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewHeroCard/NewHeroCardView.prefab",
      NewHexDescribesPanel = "Prefabs/UI/NewPanels/HexDescribesPanel/NewHexDescribesPanel.prefab",
      NewLegacyArtifactDetailsPanel =
          "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/NewLegacyArtifactDetailsPanel.prefab",
      NewLegacyArtifactView = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/NewLegacyArtifactView.prefab",
      NewMainCityEventPanel = "Prefabs/UI/NewPanels/MetaSwitch/MainCity/NewMainCityEventPanel.prefab",
      NewMainCityIdleRewardPanel = "Prefabs/UI/NewPanels/MetaSwitch/MainCity/NewMainCityIdleRewardPanel.prefab",
      NewMainCityLevelUpPanel = "Prefabs/UI/NewPanels/MetaSwitch/MainCity/NewMainCityLevelUpPanel.prefab",
      NewMainReadyPanel = "Prefabs/UI/NewPanels/MetaSwitch/MainReady/NewMainReadyPanel.prefab",
      NewMetaSwitchBtn = "Prefabs/UI/NewPanels/MetaSwitch/NewMetaSwitchBtn.prefab",
      NewMetaSwitchPanel = "Prefabs/UI/NewPanels/MetaSwitch/NewMetaSwitchPanel.prefab",
      NewMonthPassPanel = "Prefabs/UI/NewPanels/MonthPass/NewMonthPassPanel.prefab",
      NewMultistageNewcomerPackageV1Panel =
          "Prefabs/UI/NewPanels/NewMultistageNewcomerPackage/NewMultistageNewcomerPackageV1Panel.prefab",
      NewMysteriousStoreAffirmPanel = "Prefabs/UI/NewPanels/MysteriousStore/NewMysteriousStoreAffirmPanel.prefab",
      NewMysteriousStoreItem = "Prefabs/UI/NewPanels/MysteriousStore/NewMysteriousStoreItem.prefab",
      NewMysteriousStorePanel = "Prefabs/UI/NewPanels/MysteriousStore/NewMysteriousStorePanel.prefab",
      NewMysteriousStoreVipPanel = "Prefabs/UI/NewPanels/MysteriousStore/NewMysteriousStoreVipPanel.prefab",
      NewOldPropFastPanel = "Prefabs/UI/NewPanels/NewPropFastPanel/NewOldPropFastPanel.prefab",
      NewOpenBoxPanel = "Prefabs/UI/NewPanels/OpenBox/NewOpenBoxPanel.prefab",
      NewPlayerFeedbackPanel = "Prefabs/UI/NewPanels/Settings/NewPlayerFeedbackPanel.prefab",
      NewPlayerLevelUpPanel = "Prefabs/UI/NewPanels/NewPlayerLevelUpPanel/NewPlayerLevelUpPanel.prefab",
      NewPropFastPanel = "Prefabs/UI/NewPanels/NewPropFastPanel/NewPropFastPanel.prefab",
      NewPropLotteryItem = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/NewPropLotteryItem.prefab",
      NewPropLotteryPanel = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/NewPropLotteryPanel.prefab",
      NewRemoveADPanel = "Prefabs/UI/NewPanels/NewRemoveADPanel/NewRemoveADPanel.prefab",
      NewRewardItemUI = "Prefabs/UI/NewPanels/Common/NewRewardItemUI.prefab",
      NewRewardPanel = "Prefabs/UI/NewPanels/NewRewardPanel/NewRewardPanel.prefab",
      NewSeasonPassEntranceBtn = "Prefabs/UI/NewPanels/Season/NewSeasonPassEntranceBtn.prefab",
      NewSeasonPassPanel = "Prefabs/UI/NewPanels/Season/NewSeasonPassPanel.prefab",
      NewSettingsPanel = "Prefabs/UI/NewPanels/Settings/NewSettingsPanel.prefab",
      NewShopPanel = "Prefabs/UI/NewPanels/MetaSwitch/NewShopPanel.prefab",
      NewSpecialOfferGiftPackPanel =
          "Prefabs/UI/NewPanelElements/SpecialOfferGiftPackPanel/NewSpecialOfferGiftPackPanel.prefab",
      NewSummonOddDesPanel = "Prefabs/UI/NewPanels/MetaSwitch/Collect/NewArtifact/NewSummonOddDesPanel.prefab",
      NewTimingPushGiftPackPanel = "Prefabs/UI/NewPanels/GameGiftPack/NewTimingPushGiftPackPanel.prefab",
      NewTrophyProgressItemArena = "Prefabs/UI/NewPanels/NewTrophyProgressPanel/NewTrophyProgressItem_Arena.prefab",
      NewTrophyProgressItemDefault = "Prefabs/UI/NewPanels/NewTrophyProgressPanel/NewTrophyProgressItem_Default.prefab",
      NewTrophyProgressItemExpression =
          "Prefabs/UI/NewPanels/NewTrophyProgressPanel/NewTrophyProgressItem_Expression.prefab",
      NewTrophyProgressItemTraining =
          "Prefabs/UI/NewPanels/NewTrophyProgressPanel/NewTrophyProgressItem_Training.prefab",
      NewTrophyProgressPanel = "Prefabs/UI/NewPanels/NewTrophyProgressPanel/NewTrophyProgressPanel.prefab",
      NewUnLockArenaTipPanel = "Prefabs/UI/NewPanels/NewTrophyProgressPanel/NewUnLockArenaTipPanel.prefab",
      NewUpgradeMainTowerPanel = "Prefabs/UI/NewPanels/MetaSwitch/MainCity/NewUpgradeMainTowerPanel.prefab",
      NewUpgradeRewardsItem = "Prefabs/UI/NewPanels/UpgradeRewards/NewUpgradeRewardsItem.prefab",
      NewUpgradeRewardsPreviewPanel = "Prefabs/UI/NewPanels/UpgradeRewards/NewUpgradeRewardsPreviewPanel.prefab",
      NewUserResourcesPanel = "Prefabs/UI/NewPanels/MetaSwitch/NewUserResourcesPanel.prefab",
      NewWeeklyCardActivityPanel = "Prefabs/UI/NewPanels/WeeklyCardActivity/NewWeeklyCardActivityPanel.prefab",
      NewWeeklyCardDailyTaskUIItem = "Prefabs/UI/NewPanels/WeeklyCardActivity/NewWeeklyCardDailyTaskUIItem.prefab",
      NewWeeklyClashGuidePanel = "Prefabs/UI/NewPanels/Season/NewWeeklyClashGuidePanel.prefab",
      NewWeeklyClashPanel = "Prefabs/UI/NewPanels/Season/NewWeeklyClashPanel.prefab",
      NewWeeklyClashRewardPreviewPanel = "Prefabs/UI/NewPanels/Season/NewWeeklyClashRewardPreviewPanel.prefab",
      NewWeeklyClashSettlementPopupPanel = "Prefabs/UI/NewPanels/Season/NewWeeklyClashSettlementPopupPanel.prefab",
      NewWeeklyGoldCardGiftPackPanel = "Prefabs/UI/NewPanels/WeeklyCardActivity/NewWeeklyGoldCardGiftPackPanel.prefab",
      RewardDetailsPanel = "Prefabs/UI/NewPanels/RewardDetailsPanel/RewardDetailsPanel.prefab",
      UnLockV3TalentPanel = "Prefabs/UI/NewPanels/UpgradeCardPanel/UnLockV3TalentPanel.prefab",
      UpgradeCardPanelNewUINewTalent = "Prefabs/UI/NewPanels/UpgradeCardPanel/UpgradeCardPanel_NewUI_NewTalent.prefab",
      UpgradeCardPanelNewUIOldTalent = "Prefabs/UI/NewPanels/UpgradeCardPanel/UpgradeCardPanel_NewUI_OldTalent.prefab",
      UpgradeTalentPanelNewUI = "Prefabs/UI/NewPanels/UpgradeCardPanel/UpgradeTalentPanel_NewUI.prefab");
};

// All panels.
struct PanelPaths : NewPanelPaths {
  // Inherits the new panels, so that both halves of a pair are reached through this one type:
  // PanelPaths::ShopPanel and PanelPaths::NewShopPanel can go to PathInArt side by side, the old
  // one first. A constant added here under a name that the base already has would hide the base's.
  // The leading folder is part of the key and differs from panel to panel: MainReadyPanel starts
  // with "01FirstBundle/", ShopPanel with "04MetaGameBundle/", and RewardPanel directly with
  // "Prefabs/". Panels such as CheatPanel, LegalPanel and MaskPanel have no new partner and look
  // the same in both variants' code.
  CONSTANTS(
      ADSBreakPanel = "04MetaGameBundle/Prefabs/UI/Panels/ADSBreakPanel.prefab",
      AdRemovalPassPanel = "Prefabs/UI/Panels/AdRemovalPassPanel.prefab",
      AllNewArtifactView = "04MetaGameBundle/Prefabs/UI/Panels/CollectModule/AllNewArtifactView.prefab",
      AlliancePanel = "04MetaGameBundle/Prefabs/UI/Panels/AlliancePanel.prefab",
      ArenaGiftPackPanel = "Prefabs/UI/Panels/ArenaGiftPackPanel.prefab",
      ArenaProgressPanel = "04MetaGameBundle/Prefabs/UI/Panels/ArenaProgressPanel.prefab",
      ArtifactDetailsPanel = "Prefabs/UI/Panels/ArtifactDetailsPanel.prefab",
      ArtifactEntryRefreshPanel = "04MetaGameBundle/Prefabs/UI/Panels/ArtifactEntryRefreshPanel.prefab",
      ArtifactStarUpPanel = "04MetaGameBundle/Prefabs/UI/Panels/CollectModule/Artifact/ArtifactStarUpPanel.prefab",
      ArtifactTraitReforgeIntroPanel =
          "04MetaGameBundle/Prefabs/UI/Panels/CollectModule/Artifact/ArtifactTraitReforgeIntroPanel.prefab",
      ArtifactView = "04MetaGameBundle/Prefabs/UI/Panels/CollectModule/ArtifactView.prefab",
      ArtifactsSummonPanel = "04MetaGameBundle/Prefabs/UI/Panels/ArtifactsSummonPanel.prefab",
      BackpackView = "04MetaGameBundle/Prefabs/UI/Panels/CollectModule/BackpackView.prefab",
      BannerPanel = "Prefabs/UI/Panels/BannerPanel.prefab",
      BattleResultPanel = "Prefabs/UI/Panels/BattleResultPanel.prefab", BetPanel = "Prefabs/UI/Panels/BetPanel.prefab",
      BuyArtifactGiftTwoSurePanel = "Prefabs/UI/Panels/BuyArtifactGiftTwoSurePanel.prefab",
      BuyBoxSlotPanel = "04MetaGameBundle/Prefabs/UI/Panels/BuyBoxSlotPanel.prefab",
      BuyGiftPackTwoSurePanel = "Prefabs/UI/Panels/BuyGiftPackTwoSurePanel.prefab",
      BuyResCardTwoSurePanel = "Prefabs/UI/Panels/BuyResCardTwoSurePanel.prefab",
      CardDeckChangePanel = "01FirstBundle/Prefabs/UI/Panels/CardDeckChangePanel.prefab",
      CheatPanel = "Prefabs/UI/Panels/CheatPanel.prefab",
      ChooseArenaProgressRewardPanel = "Prefabs/UI/Panels/ChooseArenaProgressRewardPanel.prefab",
      ChooseBoxToUnlockPanel = "04MetaGameBundle/Prefabs/UI/Panels/ChooseBoxToUnlockPanel.prefab",
      ClimbRankPanel = "Prefabs/UI/Panels/ClimbRankPanel.prefab",
      CollectTweenPanel = "04MetaGameBundle/Prefabs/UI/Panels/CollectTweenPanel.prefab",
      ConfirmPanel = "Prefabs/UI/Panels/ConfirmPanel.prefab",
      CongratulationsGetGiftPackPanel = "Prefabs/UI/Panels/CongratulationsGetGiftPackPanel.prefab",
      CustomSelectCardPanel = "Prefabs/UI/Panels/CustomSelectCardPanel.prefab",
      ElitePackGiftPackPanel = "04MetaGameBundle/Prefabs/UI/Panels/ElitePackGiftPackPanel.prefab",
      ExpressionView = "04MetaGameBundle/Prefabs/UI/Panels/CollectModule/ExpressionView.prefab",
      FloatingTextPanel = "04MetaGameBundle/Prefabs/UI/Panels/FloatingTextPanel.prefab",
      FoundEnemyPanel = "04MetaGameBundle/Prefabs/UI/Panels/FoundEnemyPanel.prefab",
      FundPanel = "04MetaGameBundle/Prefabs/UI/Panels/IAPModule/FundPanel.prefab",
      GamePanel = "04MetaGameBundle/Prefabs/UI/Panels/GamePanel.prefab",
      GeneralCardExchangePanel = "Prefabs/UI/Panels/GeneralCardExchangePanel.prefab",
      GeneralCardExchangePanel2 = "Prefabs/UI/Panels/GeneralCardExchangePanel2.prefab",
      GetNewCardPanel = "Prefabs/UI/Panels/GetNewCardPanel.prefab",
      GiftChainPanel = "04MetaGameBundle/Prefabs/UI/Panels/GiftChainPanel.prefab",
      GiftChainPanel2 = "04MetaGameBundle/Prefabs/UI/Panels/GiftChainPanel2.prefab",
      GoldCardAnimationPanel = "04MetaGameBundle/Prefabs/UI/Panels/GoldCardAnimationPanel.prefab",
      HeadShotDetailPanel = "Prefabs/UI/Panels/HeadShotDetailPanel.prefab",
      HeroCardPanel = "04MetaGameBundle/Prefabs/UI/Panels/HeroCardPanel.prefab",
      HeroCardView = "04MetaGameBundle/Prefabs/UI/Panels/CollectModule/HeroCardView.prefab",
      HexDescribesPanel = "04MetaGameBundle/Prefabs/UI/Panels/HexDescribesPanel.prefab",
      MainCityEventPanel = "04MetaGameBundle/Prefabs/UI/Panels/MainCityEventPanel.prefab",
      MainCityIdleRewardPanel = "04MetaGameBundle/Prefabs/UI/Panels/MainCityIdleRewardPanel.prefab",
      MainCityLevelUpPanel = "04MetaGameBundle/Prefabs/UI/Panels/MainCityLevelUpPanel.prefab",
      LegalPanel = "Prefabs/UI/Panels/LegalPanel.prefab",
      MainReadyPanel = "01FirstBundle/Prefabs/UI/Panels/MainReadyPanel.prefab",
      MaskPanel = "Prefabs/UI/Panels/MaskPanel.prefab",
      MetaSwitchPanel = "01FirstBundle/Prefabs/UI/Panels/MetaSwitchPanel.prefab",
      MonthPassPanel = "Prefabs/UI/Panels/MonthPassPanel.prefab",
      MultistageNewcomerPackagePanel = "Prefabs/UI/Panels/MultistageNewcomerPackagePanel.prefab",
      MultistageNewcomerPackageV1Panel = "Prefabs/UI/Panels/MultistageNewcomerPackageV1Panel.prefab",
      MysteriousStoreAffirmPanel = "Prefabs/UI/Panels/MysteriousStoreAffirmPanel.prefab",
      MysteriousStorePanel = "Prefabs/UI/Panels/MysteriousStorePanel.prefab",
      MysteriousStoreVipPanel = "Prefabs/UI/Panels/MysteriousStoreVipPanel.prefab",
      NoInternetPanel = "01FirstBundle/Prefabs/UI/Panels/NoInternetPanel.prefab",
      OpenBoxAnimationPanel = "Prefabs/UI/Panels/OpenBoxAnimationPanel.prefab",
      OpenBoxPanel = "Prefabs/UI/Panels/OpenBoxPanel.prefab",
      OutsiderCheatPanel = "Prefabs/UI/Panels/OutsiderCheatPanel.prefab",
      PlayerFeedbackPanel = "Prefabs/UI/Panels/PlayerFeedbackPanel.prefab",
      PlayerLevelUpPanel = "Prefabs/UI/Panels/PlayerLevelUpPanel.prefab",
      PropDetailsPanel = "Prefabs/UI/Panels/PropDetailsPanel.prefab",
      PropFastPanel = "01FirstBundle/Prefabs/UI/Panels/PropFastPanel.prefab",
      PropLotteryPanel = "Prefabs/UI/Panels/PropLotteryPanel.prefab",
      RemoveADPanel = "04MetaGameBundle/Prefabs/UI/Panels/RemoveADPanel.prefab",
      RewardPanel = "Prefabs/UI/Panels/RewardPanel.prefab",
      SeasonPassPanel = "04MetaGameBundle/Prefabs/UI/Panels/SeasonPassPanel.prefab",
      SettingsPanel = "Prefabs/UI/Panels/SettingsPanel.prefab",
      ShopPanel = "04MetaGameBundle/Prefabs/UI/Panels/ShopPanel.prefab",
      SpecialOfferGiftPackPanel = "04MetaGameBundle/Prefabs/UI/Panels/SpecialOfferGiftPackPanel.prefab",
      SubMetaEntryButtonsPanel = "Prefabs/UI/Panels/SubMetaEntryButtonsPanel.prefab",
      SummonOddDesPanel = "Prefabs/UI/Panels/SummonOddDesPanel.prefab",
      TimingPushGiftPackPanel = "Prefabs/UI/Panels/TimingPushGiftPackPanel.prefab",
      TrophyProgressPanel = "04MetaGameBundle/Prefabs/UI/Panels/TrophyProgressPanel.prefab",
      TutorialPanel = "04MetaGameBundle/Prefabs/UI/Panels/TutorialPanel.prefab",
      UnLockArenaTipPanel = "04MetaGameBundle/Prefabs/UI/Panels/UnLockArenaTipPanel.prefab",
      UnLockV3TalentPanelOldUI = "Prefabs/UI/Panels/UnLockV3TalentPanel_OldUI.prefab",
      UpgradeCardPanel = "Prefabs/UI/Panels/UpgradeCardPanel.prefab",
      UpgradeCardPanelNewTalent = "Prefabs/UI/Panels/UpgradeCardPanel_NewTalent.prefab",
      UpgradeMainTowerPanel = "04MetaGameBundle/Prefabs/UI/Panels/UpgradeMainTowerPanel.prefab",
      UpgradeRewardsPreviewPanel = "Prefabs/UI/Panels/UpgradeRewardsPreviewPanel.prefab",
      UpgradeTalentPanel = "Prefabs/UI/Panels/UpgradeTalentPanel.prefab",
      UserResourcesPanel = "01FirstBundle/Prefabs/UI/Panels/UserResourcesPanel.prefab",
      WeeklyCardActivityPanel = "04MetaGameBundle/Prefabs/UI/Panels/WeeklyCardActivityPanel.prefab",
      WeeklyClashGuidePanel = "Prefabs/UI/Panels/WeeklyClashGuidePanel.prefab",
      WeeklyClashPanel = "Prefabs/UI/Panels/WeeklyClashPanel.prefab",
      WeeklyClashRewardPreviewPanel = "Prefabs/UI/Panels/WeeklyClashRewardPreviewPanel.prefab",
      WeeklyClashSettlementPopupPanel = "Prefabs/UI/Panels/WeeklyClashSettlementPopupPanel.prefab",
      WeeklyGoldCardGiftPackPanel = "04MetaGameBundle/Prefabs/UI/Panels/WeeklyGoldCardGiftPackPanel.prefab");
};

// The one that the player's art variant has.
std::string PathInArt(std::string_view oldArt, std::string_view newArt);

// Templates of things in the scene and of pieces of panels.
struct AssetsPaths {
  // The struct's name matters when one of these is used, because UnLockV3TalentPanel also exists
  // in NewPanelPaths with another path: there it lies in the UpgradeCardPanel folder, here
  // directly in NewPanels. PropLotteryItem is the old half of a pair whose new half,
  // NewPropLotteryItem, stands in NewPanelPaths. A constant's name need not equal the asset's:
  // RoleElfPriestRed stands for "Role_ElfPriest_Red", so the text can't be built from the name.
  // The four MagicBuff effects do share a pattern and differ only in their colour.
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

// Holds one skin material for each side of a battle, apart from the prefabs above.
struct AssetsPathsManual {
  // Both keys start directly with "Materials/", without a bundle folder in front, unlike the
  // effects and the board's pieces in AssetsPaths. The extension belongs to the key as it does
  // everywhere here.
  CONSTANTS(PlayerSkinMat = "Materials/PlayerSkin.mat", EnemySkinMat = "Materials/EnemySkin.mat");
};

// Settings.
struct ConfigPaths {
  // All four lie in the first bundle under "Config/". The three for damage texts share a
  // subfolder, "DamageText/", while GameGlobalConfig lies directly in "Config/", so moving that
  // subfolder touches three keys and leaves the fourth alone.
  CONSTANTS(GameGlobalConfig = "01FirstBundle/Config/GameGlobalConfig.asset",
            DamageTextBgConfig = "01FirstBundle/Config/DamageText/DamageTextBgConfig.asset",
            DamageTextConfig = "01FirstBundle/Config/DamageText/DamageTextConfig.asset",
            DamageTextFontConfig = "01FirstBundle/Config/DamageText/DamageTextFontConfig.asset");
};

// Keys of sounds and music, told apart by folder: "BGM/" has the two pieces of music, Bgm1 and
// Battle1, and "SFX/" the short sounds, with "PropSFX/" and "Showup/" below it.
struct AudioClipPath {
  // The text has to be copied exactly, since the names don't always give it away. HitBuild is the
  // one ".wav" among ".mp3" files; LaBa stands for "laba.mp3" in small letters, and KuLouBing for
  // "Kuloubing_Showup.mp3" in a subfolder. Numbers are parts of names and not a range to count
  // through: there is Put, Put2 and Put4, but no Put3, whereas Reward1 to Reward3 are complete.
  // The sounds in "PropSFX/" do have the same name as their constant.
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

// Unlike the other structs here, this one has a rule instead of a list: elements on the board have
// no constant for each variant, as their new path is computed from the old one. That works only
// while the new folder holds each element under its old name with "New" in front. A new element
// added under any other name would not be found by GetCoreGameSpriteUIPath.
struct ArtVisualAssetPaths {
  // Both end with a slash, and GetCoreGameSpriteUIPath relies on it. It cuts off the first by its
  // length and joins the second straight to the name, so without the slash in the first the
  // remainder would begin with "/" and get "New" before that, and without the one in the second
  // the folder and the name would run together. The old folder is no beginning of the new one,
  // since "SpriteUI/" and "NewSpriteUI/" differ right after "CoreGame/"; this is how converted
  // paths are recognised and left alone.
  CONSTANTS(CoreGameSpriteUiFolder = "02CoreGameBundle/Prefabs/CoreGame/SpriteUI/",
            CoreGameNewSpriteUiFolder = "02CoreGameBundle/Prefabs/CoreGame/NewSpriteUI/");

  // The second art variant's form of an element on the board, where that variant is played; any other path as it is.
  static std::string GetCoreGameSpriteUIPath(std::string_view path);
};

}  // namespace StrConstants
